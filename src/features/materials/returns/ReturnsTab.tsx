/*
 * Lists the returns to suppliers with filters, a search, totals and a button that starts a new
 * one. The filters become a query for the server, which answers page by page, while the search
 * narrows the rows already loaded. The totals are counted over the loaded rows before the search,
 * so typing doesn't change them. Opening and creating are left to the owner through callbacks.
 */
import { useDeferredValue, useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import { getReturns, type MaterialReturn } from '@/api/materials/returns';
import { dateRu, money } from '@/core/text/format';
import { isGiven, sumRoubles } from '@/core/text/numbers';
import { containsQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { receiptStatusLabel, STATUS_LABELS } from '@/features/materials/receipts/documentStatus';
import { periodAndSupplierSpecs, receiptQuery } from '@/features/materials/receipts/receiptFilters';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { labelOptions } from '@/ui/fields/options';
import { FilterMenu } from '@/ui/filters/FilterMenu';
import type { FilterSpec, FilterValues } from '@/ui/filters/filterSpecs';
import { foundCount } from '@/ui/lists/foundCount';
import { PagedList } from '@/ui/lists/PagedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { usePagedList } from '@/ui/lists/usePagedList';
import { financeFailure, receiptText } from './returnTexts';

interface ReturnsTabProps {
  counterparties?: readonly { id: Id; title: string }[];
  /**
   * Handed to the paged list as its `version`, next to the query, so the owner can signal that
   * returns have changed elsewhere.
   */
  dataVersion: number;
  onOpenReturn: (id: Id) => void;
  onCreate: () => void;
}

/**
 * The empty key is the choice that sets no status. Being falsy, it also doesn't count as a filter
 * when the list picks its empty text.
 */
const STATUS_FILTER: FilterSpec = {
  key: 'status',
  label: 'Статус',
  axis: 'status',
  control: 'chips',
  apiParam: 'status',
  options: labelOptions({ '': 'Все статусы', ...STATUS_LABELS }),
};

/**
 * The first figure counts all the rows given, the other two the confirmed ones. For confirmed
 * returns of 100 and 50 and a draft of 70 it gives 3 documents, 2 confirmed and a sum of 150.
 */
function summaryOf(rows: readonly MaterialReturn[]) {
  const confirmed = rows.filter(({ status }) => status === 'confirmed');
  const sum = sumRoubles(confirmed, ({ total_gross }) => total_gross);
  return [
    { key: 'documents', label: 'Документов', value: String(rows.length) },
    { key: 'confirmed', label: 'Подтверждено', value: String(confirmed.length) },
    { key: 'sum', label: 'Сумма', value: money(sum) },
  ];
}

export function ReturnsTab({ counterparties = [], dataVersion, onOpenReturn, onCreate }: ReturnsTabProps) {
  const styles = useStyles();
  const [filters, setFilters] = useState<FilterValues>({});
  const [search, setSearch] = useState('');
  // The menu and the query are built from the same specs, so a filter added here appears on screen
  // and is also taken into account in the request.
  const specs = [STATUS_FILTER, ...periodAndSupplierSpecs(counterparties)];
  const query = receiptQuery(filters, specs);
  const returns = usePagedList(
    [],
    (org, page) => getReturns(org, { ...query, ...page }),
    'Не удалось загрузить возвраты',
    {
      filter: [query],
      version: dataVersion,
      fixedError: true,
    },
  );
  // Rows are filtered by a value that may lag behind the typing, which keeps the input responsive
  // on a long list.
  const wanted = useDeferredValue(search);
  // Matches on the return's number, the receipt's number or the supplier. A return on a page not
  // loaded yet can't be found this way. Before the first load the result is undefined, not an
  // empty list.
  const found = returns.data?.filter(({ number, receipt_number, counterparty_name }) =>
    containsQuery([number, receipt_number, counterparty_name], wanted),
  );
  // The search text lives apart from the filters, so a reset has to clear both.
  const reset = () => {
    setFilters({});
    setSearch('');
  };
  // The summary gets `returns.data` and the list gets `found`. `hasFilter` looks at the search as
  // typed and at any truthy filter value, which lets the list tell "no returns yet" from "nothing
  // matches".
  return (
    <>
      <FilterMenu
        specs={specs}
        values={filters}
        onChange={(key, value) => setFilters((before) => ({ ...before, [key]: value }))}
        searchValue={search}
        onSearchChange={setSearch}
        searchPlaceholder="№ ВП, № ПН или поставщик…"
        resultCount={foundCount(returns, found)}
        onReset={reset}
      />
      <View style={styles.create}>
        <PrimaryButton title="Оформить возврат" onPress={onCreate} />
      </View>
      {returns.data && <SummaryBar items={summaryOf(returns.data)} />}
      <PagedList
        load={returns}
        data={found}
        loadsAtEnd
        renderItem={(row) => <ReturnRow row={row} onPress={() => onOpenReturn(row.id)} />}
        emptyText="Возвратов поставщику пока нет"
        emptyHint="Возврат оформляется по подтверждённой ПН"
        filteredEmptyText="Ничего не найдено по фильтру"
        hasFilter={search !== '' || Object.values(filters).some(Boolean)}
        expandable
        expandTitle="Возвраты поставщику"
      />
    </>
  );
}

/**
 * One return as a row that opens its card. The count of lines is left out when it is missing or
 * zero, and the sum when it isn't given.
 */
function ReturnRow({ row, onPress }: { row: MaterialReturn; onPress: () => void }) {
  const { number, return_date, lines_count, total_gross } = row;
  // The failure is shown under the row's texts, so a return with a failed posting can be spotted
  // without opening it.
  const failure = financeFailure(row);
  return (
    <RecordRow
      title={`${number} · ${receiptText(row)}`}
      titleLines={1}
      textLines={2}
      texts={[
        joinParts([return_date && dateRu(return_date), row.counterparty_name]),
        joinParts([
          receiptStatusLabel(row.status),
          (lines_count ?? 0) > 0 && `позиций: ${lines_count}`,
          isGiven(total_gross) && money(total_gross),
        ]),
        row.reason,
      ]}
      label={`Возврат ${number}, открыть`}
      onPress={onPress}
    >
      {failure && <TextLine kind="danger" lines={2} text={failure} />}
    </RecordRow>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  create: { paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
