/*
 * Offers the reversal of a movement and carries it out. The link only reports which movement was
 * picked; whoever renders it opens the sheet, which asks for a reason, sends the request and
 * reports back through onReversed.
 */
import type { Id } from '@/api/common/types';
import { type MaterialMovement, reverseMovement } from '@/api/stock/movements';
import { TextLine } from '@/ui/cards/TextLine';
import { TextLink } from '@/ui/controls/TextLink';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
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
  /**
   * The result is not used here, so a reload that returns a promise fits as well.
   */
  onReversed: () => unknown;
}

export function ReversalSheet(props: ReversalSheetProps) {
  const { movementId, subject, message, busyText, closeButton, onClose, onReversed } = props;
  // The hook joins the request to the sheet: run sends it, and the sheet props are spread into
  // ReasonSheet below.
  const { run, sheet } = useSheetAction({ onClose, onSaved: onReversed });

  const reverse = (reason: string) =>
    run({
      send: (org) => reverseMovement(org, movementId, reason),
      // A finance warning comes with a reversal that did go through. It is shown as an error to be
      // noticed, but the text still says that the reversal is posted.
      done: ({ finance_warning }) =>
        finance_warning ? { text: `Сторно проведено. ${finance_warning}`, kind: 'error' } : 'Сторно проведено',
      fail: 'Не удалось сторнировать',
    });

  return (
    <ReasonSheet
      {...sheet}
      centred
      title="Сторно движения"
      placeholder="например: не тот объект"
      submit="Сторнировать"
      busyText={busyText}
      closeButton={closeButton}
      onSubmit={reverse}
    >
      <TextLine text={subject} kind="strong" />
      <MovementLine text={message} />
    </ReasonSheet>
  );
}
