/*
 * Shows the documents of one kind as rows, under a bar with their count and sum. The rows and the
 * bar are both fed from `found`, while `load` tells whether there is loaded data to sum up.
 * Pressing a row goes to the address of the card; its buttons download the document or hand it to
 * `onDetail`.
 */
import type { KsDocument, KsKind } from '@/api/docs/ksDocuments';
import { openAddress } from '@/core/screen/addresses';
import type { Loaded } from '@/core/screen/useLoad';
import { dateRu, money } from '@/core/text/format';
import { sumOf } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { ksName, periodText, statusLabel } from './ksTexts';
import { SumText } from './SumText';
import { useKsDocx } from './useKsDocx';

/**
 * Keyed by kind, so that the chosen pair can be spread into the list as its two text props.
 */
const EMPTY = {
  ks2: { emptyText: 'Актов КС-2 пока нет', emptyHint: 'Создайте акт: объект, период, позиции работ' },
  ks3: { emptyText: 'Справок КС-3 пока нет', emptyHint: 'Справка формируется из актов КС-2 за отчётный период' },
};

interface KsListProps {
  kind: KsKind;
  load: Loaded<KsDocument[]>;
  /** Those that pass the filters. */
  found: KsDocument[];
  hasFilter: boolean;
  onDetail: (document: KsDocument) => void;
}

/**
 * An act is summed up by its total, a certificate by its subtotal. With a subtotal of 100 and a
 * total of 120, the act reads "Итого" 120 and the certificate "За период" 100.
 */
function sumLine({ kind, total, subtotal, vat_amount }: KsDocument) {
  const sum = kind === 'ks2' ? { label: 'Итого', amount: total } : { label: 'За период', amount: subtotal };
  // `Number` makes 0 of null and NaN of undefined, so a missing VAT adds no tail, just like a zero
  // one.
  return <SumText {...sum} after={Number(vat_amount) ? ` · НДС ${money(vat_amount)}` : ''} />;
}

export function KsList({ kind, load, found, hasFilter, onDetail }: KsListProps) {
  const docx = useKsDocx('info');
  // The bar adds up `total` for both kinds, so for certificates with VAT it exceeds the sum of the
  // period amounts in the rows.
  const figures = [
    { key: 'count', label: 'Документов', value: String(found.length) },
    { key: 'total', label: 'Итого', value: money(sumOf(found, ({ total }) => total)) },
  ];
  return (
    <>
      {load.data && <SummaryBar items={figures} />}
      <LoadedList
        {...EMPTY[kind]}
        load={load}
        data={found}
        hasFilter={hasFilter}
        keyExtractor={({ id }) => id}
        renderItem={(document) => (
          <RecordRow
            title={document.number}
            badges={[
              document.status && {
                label: statusLabel(document),
                tone: document.status === 'signed' ? 'success' : 'warning',
              },
            ]}
            texts={[
              joinParts([document.work_object_title, document.doc_date && dateRu(document.doc_date)]),
              document.period_start && document.period_end && `Период: ${periodText(document)}`,
              sumLine(document),
            ]}
            label={`Открыть карточку ${ksName(document)}`}
            onPress={() => openAddress('/docs/ks/[id]', { id: document.id, kind: document.kind })}
            buttons={[
              { icon: 'file-download-outline', label: 'Скачать DOCX', onPress: () => docx.download(document) },
              { icon: 'chevron-right', label: 'Открыть документ', onPress: () => onDetail(document) },
            ]}
          />
        )}
      />
    </>
  );
}
