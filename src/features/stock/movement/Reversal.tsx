import { useState } from 'react';
import { Text } from 'react-native';
import type { Id } from '@/api/common/types';
import { type MaterialMovement, reverseMovement } from '@/api/stock/movements';
import { useAction } from '@/core/screen/useAction';
import { createStyles } from '@/core/theme/theme';
import { TextLink } from '@/ui/controls/TextLink';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { MovementLine } from './MovementLine';
import { offersReversal } from './movementLines';

interface ReverseLinkProps {
  movement: MaterialMovement;
  onReverse: (movement: MaterialMovement) => void;
}

export function ReverseLink({ movement, onReverse }: ReverseLinkProps) {
  if (!offersReversal(movement)) return null;
  return <TextLink title="Сторнировать" label="Сторнировать движение" danger onPress={() => onReverse(movement)} />;
}

interface ReversalSheetProps {
  movementId: Id;
  /** Names the movement, where it was picked among several. */
  subject?: string;
  message: string;
  busyText?: string;
  closeButton?: string;
  onClose: () => void;
  onReversed: () => unknown;
}

export function ReversalSheet(props: ReversalSheetProps) {
  const { movementId, subject, message, busyText, closeButton, onClose, onReversed } = props;
  const styles = useStyles();
  const action = useAction();
  const [error, setError] = useState<string>();

  const reverse = (reason: string) =>
    action.run({
      send: (org) => reverseMovement(org, movementId, reason),
      done: ({ finance_warning }) =>
        finance_warning ? { text: `Сторно проведено. ${finance_warning}`, kind: 'error' } : 'Сторно проведено',
      fail: 'Не удалось сторнировать',
      showError: setError,
      then: () => {
        onClose();
        return onReversed();
      },
    });

  return (
    <ReasonSheet
      centred
      title="Сторно движения"
      placeholder="например: не тот объект"
      submit="Сторнировать"
      busy={action.busy !== undefined}
      busyText={busyText ?? 'Секунду…'}
      error={error}
      closeButton={closeButton}
      onSubmit={reverse}
      onClose={onClose}
    >
      {subject ? <Text style={styles.subject}>{subject}</Text> : null}
      <MovementLine text={message} />
    </ReasonSheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  subject: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
}));
