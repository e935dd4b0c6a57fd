/*
 * Reads the history of one receipt and lists its entries, each with its action, its details, a
 * reason if one was given, and a summary of the changes. It only reads, so closing is all that the
 * foot offers.
 */
import { View } from 'react-native';
import { getReceiptHistory, HISTORY_ACTION_LABELS } from '@/api/materials/receipts';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts, labelOf } from '@/core/text/text';
import type { DocumentRef } from '@/features/stock/documentRef';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';
import { changeSummary, entryMeta } from './receiptHistory';

export function ReceiptHistorySheet({ receipt, onClose }: { receipt: DocumentRef; onClose: () => void }) {
  // The id is the key of the reading, so another receipt gets its own history.
  const history = useLoad([receipt.id], (org) => getReceiptHistory(org, receipt.id), 'Не удалось загрузить историю');
  // The note about no entries needs a loaded list of length 0; before that neither note nor
  // entries are drawn. Summary lines serve as their own keys, so they have to differ within one
  // entry.
  return (
    <Sheet
      title={joinParts(['История', receipt.number])}
      scroll
      load={history}
      foot={<PrimaryButton title="Закрыть" variant="secondary" wayOut onPress={onClose} />}
      onClose={onClose}
    >
      {history.data?.length === 0 && <TextLine kind="muted" text="Записей пока нет" />}
      {history.data?.map((entry) => (
        <View key={entry.id}>
          <TextLine kind="strong" text={labelOf(HISTORY_ACTION_LABELS, entry.action)} />
          <TextLine kind="muted" text={entryMeta(entry)} />
          <TextLine text={entry.reason && `Причина: ${entry.reason}`} />
          {changeSummary(entry.changes).map((line) => (
            <TextLine key={line} kind="muted" lines={2} text={line} />
          ))}
        </View>
      ))}
    </Sheet>
  );
}
