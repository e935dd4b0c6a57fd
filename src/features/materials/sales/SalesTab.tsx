/*
 * Lists the sales that match a search text and one filter chip. Both go into the query of the
 * request, so the rows aren't filtered again on the device. The search and the chip are the tab's
 * own state, while dataVersion comes from the parent and is handed to the loader as its version. A
 * tapped row only passes the sale's id up through onOpenSale.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { listSaleDocuments, type SaleDocument, type SaleQuery } from '@/api/materials/saleDocuments';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu, money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { FilterChips } from '@/ui/filters/FilterChips';
import { SearchInput } from '@/ui/filters/SearchInput';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { rowBadges } from './saleStates';

/**
 * The value only identifies the chip on the screen; what reaches the request is query. A chip
 * without a query, such as 'all', adds no condition.
 */
const CHIPS: { value: string; label: string; query?: SaleQuery }[] = [
  { value: 'all', label: 'Все' },
  { value: 'unpaid', label: 'Не оплачены', query: { payment_status: 'unpaid' } },
  { value: 'credit', label: 'В долг', query: { payment_mode: 'credit' } },
  { value: 'offset', label: 'Взаимозачёт', query: { payment_mode: 'offset' } },
  { value: 'failed', label: 'С ошибкой', query: { tryton_state: 'failed' } },
];

export function SalesTab({ dataVersion, onOpenSale }: { dataVersion: number; onOpenSale: (id: Id) => void }) {
  const [search, setSearch] = useState('');
  const [chip, setChip] = useState('all');
  const typed = search.trim();
  // With the chip 'unpaid' and the text ' РН ' this is { limit: 200, q: 'РН', payment_status:
  // 'unpaid' }. A blank search gives an undefined q. No further page is requested, so sales beyond
  // the 200 have to be reached by narrowing the query.
  const query = { limit: 200, q: typed || undefined, ...CHIPS.find(({ value }) => value === chip)?.query };
  // The loading function closes over query, so what query is made of is named in the options too:
  // the chip as filter, the text as typed. A new condition has to be added in both places.
  const sales = useLoad([], (org) => listSaleDocuments(org, query), 'Не удалось загрузить продажи', {
    filter: [chip],
    typed,
    pause: 300,
    version: dataVersion,
  });
  return (
    <>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: номер, покупатель, объект…" />
      <FilterChips scrollable options={CHIPS} value={chip} onChange={setChip} />
      <LoadedList
        load={sales}
        data={sales.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={(sale) => <SaleRow sale={sale} onPress={() => onOpenSale(sale.id)} />}
        emptyText="Продаж пока нет"
        filteredEmptyText="Ничего не найдено по фильтру"
        hasFilter={search.trim() !== '' || chip !== 'all'}
      />
    </>
  );
}

/**
 * The title adds the buyer to the number, or a general word when the sale has no buyer's name; the
 * label keeps to the number.
 */
function SaleRow({ sale, onPress }: { sale: SaleDocument; onPress: () => void }) {
  const { number, counterparty_name, sale_date, total_amount, vat_amount, work_object_title } = sale;
  return (
    <RecordRow
      title={`${number} · ${counterparty_name || 'Покупатель'}`}
      texts={[joinParts([dateRu(sale_date), money(total_amount), `НДС ${money(vat_amount)}`, work_object_title])]}
      badges={rowBadges(sale)}
      badgesBelow
      label={`Продажа ${number}`}
      onPress={onPress}
    />
  );
}
