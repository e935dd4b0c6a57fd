/*
 * Lays out the body of a receipt card from texts worked out in receiptTexts. It reads one thing
 * itself, the work object, whose title the receipt doesn't give here. Posting the expense goes
 * through the steps shared with the card, and links and rows that lead elsewhere go through
 * onLeave, so the parent decides whether the card may be left.
 */
import { View } from 'react-native';
import type { MaterialReceipt } from '@/api/materials/receipts';
import { getWorkObject } from '@/api/work/workObjects';
import { useLoad } from '@/core/screen/useLoad';
import { NONE } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { ReceiptSources } from './ReceiptSources';
import { moneyState, receiptCardLines, receiptFigures, receiptLinks, receiptMeta } from './receiptTexts';
import type { ReceiptSteps } from './useReceiptSteps';

interface ReceiptDetailsProps {
  receipt: MaterialReceipt;
  steps: ReceiptSteps;
  onLeave: (address: string) => void;
}

/** What the card says of its document: the head, the sums, the money, the lines and where it came from. */
export function ReceiptDetails({ receipt, steps, onLeave }: ReceiptDetailsProps) {
  const styles = useStyles();
  // A receipt without an object gives "", which turns the reading below off and makes the money
  // box say "не указан".
  const objectId = receipt.work_object_id ?? '';
  // The failure text is empty and no error is drawn: as long as there is no title, the box shows
  // "…" and the rest of the card works without it.
  const object = useLoad([objectId], () => getWorkObject(objectId), '', { enabled: objectId !== '' });
  // One flag rules both the red text and the button that posts the expense, so they come and go
  // together.
  const state = moneyState(receipt);
  // Any payment method other than "card" is shown as cash. A line can be pressed only if it has an
  // address; the others get no handler at all.
  return (
    <>
      <View>
        <TextLine kind="muted" text={receiptMeta(receipt)} />
        {receiptLinks(receipt).map(({ title, address }) => (
          <TextLink key={address} title={title} style={styles.link} onPress={() => onLeave(address)} />
        ))}
      </View>
      <SummaryBar {...receiptFigures(receipt)} style={styles.figures} />
      <Box>
        <TextLine kind="strong" text="Деньги" />
        <TextLine
          kind="muted"
          text={joinParts([
            `Объект расхода: ${objectId ? (object.data?.title ?? '…') : 'не указан'}`,
            `Статья: ${receipt.expense_category || NONE}`,
            receipt.payment_method === 'card' ? 'Карта' : 'Наличные',
          ])}
        />
        <TextLine kind={state.isDue ? 'danger' : 'muted'} text={state.text} />
        {state.isDue && <PrimaryButton title="Провести расход" loading={steps.busy} onPress={steps.postFinance} />}
      </Box>

      {receiptCardLines(receipt).map(({ key, text, address, ...row }) => (
        <RecordRow
          key={key}
          {...row}
          titleLines={2}
          texts={[text]}
          onPress={address ? () => onLeave(address) : undefined}
        />
      ))}
      <ReceiptSources receipt={receipt} />
    </>
  );
}

const useStyles = createStyles(() => ({
  link: { alignSelf: 'flex-start', maxWidth: '100%' },
  figures: { marginHorizontal: 0, marginVertical: 0 },
}));
