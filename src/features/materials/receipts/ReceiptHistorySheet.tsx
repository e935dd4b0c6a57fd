import { Text, View } from 'react-native';
import { getReceiptHistory } from '@/api/materials/receipts';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts, labelOf } from '@/core/text/text';
import { useDocumentStyles } from '@/features/materials/import/documentStyles';
import type { DocumentRef } from '@/features/stock/documentRef';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';
import { ACTION_LABELS, changeSummary, entryMeta } from './receiptHistory';

export function ReceiptHistorySheet({ receipt, onClose }: { receipt: DocumentRef; onClose: () => void }) {
  const styles = useDocumentStyles();
  const history = useLoad([receipt.id], (org) => getReceiptHistory(org, receipt.id), 'Не удалось загрузить историю');
  return (
    <Sheet
      title={joinParts(['История', receipt.number])}
      scroll
      load={history}
      foot={<PrimaryButton title="Закрыть" variant="secondary" onPress={onClose} />}
      onClose={onClose}
    >
      {history.data?.length === 0 && <Text style={styles.note}>Записей пока нет</Text>}
      {history.data?.map((entry) => (
        <View key={entry.id}>
          <Text style={styles.heading}>{labelOf(ACTION_LABELS, entry.action)}</Text>
          <Text style={styles.note}>{entryMeta(entry)}</Text>
          {entry.reason ? <Text style={styles.text}>Причина: {entry.reason}</Text> : null}
          {changeSummary(entry.changes).map((line) => (
            <Text key={line} style={styles.note} numberOfLines={2}>
              {line}
            </Text>
          ))}
        </View>
      ))}
    </Sheet>
  );
}
