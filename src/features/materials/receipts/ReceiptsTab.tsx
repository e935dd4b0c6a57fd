/*
 * Lists receipt documents with filters, a summary and paged rows. The raw filter values live here;
 * the specs turn them into query parameters, which are sent together with those of the page. The
 * loaded rows feed the summary bar, the found count and the list alike. A press on a row hands its
 * id and number to the parent, which decides what to open.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import type { Id } from '@/api/common/types';
import { getReceipts, type MaterialReceipt } from '@/api/materials/receipts';
import { dateRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import type { DocumentRef } from '@/features/stock/documentRef';
import { receiptsSummary } from '@/features/stock/rules/stockSums';
import { FilterMenu } from '@/ui/filters/FilterMenu';
import { activeFilterEntries, type FilterValues } from '@/ui/filters/filterSpecs';
import { foundCount } from '@/ui/lists/foundCount';
import { PagedList } from '@/ui/lists/PagedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { usePagedList } from '@/ui/lists/usePagedList';
import { receiptStatusLabel } from './documentStatus';
import { receiptFilterSpecs, receiptQuery } from './receiptFilters';
import { receiptPlace } from './receiptTexts';

/**
 * The limit given to the paged list. The summary note appears once this many documents are loaded,
 * and its text spells out 1000, so the two have to change together.
 */
const MOST_ROWS = 1000;

interface ReceiptsTabProps {
  counterparties?: readonly { id: Id; title: string }[];
  /**
   * Handed to the paged list as `version`, apart from the filters, so the parent can signal
   * changed data without touching them.
   */
  dataVersion: number;
  onOpenReceipt: (receipt: DocumentRef) => void;
}

export function ReceiptsTab({ counterparties = [], dataVersion, onOpenReceipt }: ReceiptsTabProps) {
  const styles = useStyles();
  const [values, setValues] = useState<FilterValues>({});
  const specs = receiptFilterSpecs(counterparties);
  const query = receiptQuery(values, specs);
  // The document number is blanked in `filter` and handed over trimmed as `typed`, so typing in
  // the search leaves the filter key as it was. The request itself uses the full query, number
  // included. The page parameters are spread last and win over equal names.
  const receipts = usePagedList(
    [],
    (org, page) => getReceipts(org, { ...query, ...page }),
    'Не удалось загрузить документы',
    {
      filter: [receiptQuery({ ...values, number: null }, specs)],
      typed: values.number?.trim() ?? '',
      version: dataVersion,
      fixedError: true,
      most: MOST_ROWS,
    },
  );
  // Counted from the loaded rows and not from a total of the server, which is why the note below
  // warns when the limit is reached.
  const { documents, positions } = receiptsSummary(receipts.data ?? []);
  // Builds on the previous values, so two changes in a row both survive. Null clears a filter, and
  // the search box sends null for an emptied text.
  const change = (key: string, value: string | null) => setValues((before) => ({ ...before, [key]: value }));

  return (
    <>
      <FilterMenu
        specs={specs}
        values={values}
        onChange={change}
        searchValue={values.number ?? ''}
        onSearchChange={(text) => change('number', text || null)}
        searchPlaceholder="ПН-N или № входящего документа…"
        searchInSheet
        resultCount={foundCount(receipts, receipts.data)}
        onReset={() => setValues({})}
      />
      <Text style={styles.hint}>
        Поиск по материалу и месту назначения — во вкладке «Движения → Поставки (приход)».
      </Text>
      {receipts.data && (
        <SummaryBar
          items={[
            { key: 'docs', label: 'Документов', value: String(documents) },
            { key: 'positions', label: 'Позиций', value: String(positions) },
          ]}
          note={documents >= MOST_ROWS ? 'Показаны последние 1000 документов — уточните период' : undefined}
        />
      )}
      <PagedList
        load={receipts}
        emptyText="Документов поступления пока нет"
        hasFilter={activeFilterEntries(values, specs).length > 0}
        renderItem={(receipt) => <ReceiptRow receipt={receipt} onOpen={onOpenReceipt} />}
      />
    </>
  );
}

function ReceiptRow({ receipt, onOpen }: { receipt: MaterialReceipt; onOpen: (receipt: DocumentRef) => void }) {
  const { id, number, supplier_doc_number } = receipt;
  return (
    <RecordRow
      title={joinParts([number, supplier_doc_number && `вх. ${supplier_doc_number}`])}
      titleLines={1}
      texts={[
        joinParts([dateRu(receipt.receipt_date), receipt.counterparty_name, receiptPlace(receipt)]),
        joinParts([`Позиций: ${receipt.items_count ?? 0}`, receiptStatusLabel(receipt.status), receipt.document_type]),
      ]}
      textLines={2}
      label={`Документ ${number}, открыть`}
      onPress={() => onOpen({ id, number })}
    />
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  hint: { paddingHorizontal: sizes.screenPadding, paddingBottom: 6, fontSize: fonts.sm, color: colors.textSecondary },
}));
