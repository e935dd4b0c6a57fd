/*
 * Shows stock balances under a collapsible summary, and opens a material's card when a row is
 * pressed. Both parts use the same rows, so the summary follows the current filter and isn't the
 * total of the whole stock. The summary appears as soon as there is data; loading, failure and
 * emptiness are left to `LoadedList`.
 */
import type { Id } from '@/api/common/types';
import type { StockBalance } from '@/api/stock/stock';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { balancesSummary } from '@/features/stock/rules/stockSums';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { LoadedList } from '@/ui/lists/LoadedList';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { BalanceRow } from './BalanceRow';
import { sortBalances } from './balanceFilter';

export interface BalanceListProps {
  balances: Loaded<StockBalance[]>;
  /**
   * Tells whether the rows were narrowed, so an empty result can be worded as a failed search
   * instead of as empty stock.
   */
  hasFilter: boolean;
  onOpenMaterialCard: (material: { id: Id; title: string }) => void;
}

const NOTHING_FOUND =
  'Ничего не найдено — измените запрос или место. Остаток на объекте появляется после перемещения или приёмки на объект (выдача на объект остаток не создаёт).';

export function BalanceList({ balances, hasFilter, onOpenMaterialCard }: BalanceListProps) {
  const { data } = balances;
  return (
    <>
      {data && <Figures rows={data} />}
      <LoadedList
        load={balances}
        data={sortBalances(data ?? [])}
        keyExtractor={(row) => [row.material_id, row.location_type, row.location_id].join('-')}
        renderItem={(row) => (
          <BalanceRow
            balance={row}
            onPress={() => onOpenMaterialCard({ id: row.material_id, title: row.material_title })}
          />
        )}
        hasFilter={hasFilter}
        emptyText="Остатков пока нет"
        filteredEmptyText={NOTHING_FOUND}
        expandTitle="Остатки"
      />
    </>
  );
}

/**
 * Positions without a price are counted but add nothing to the sum, so the note must say so: with
 * 12 positions and 2 of them unpriced, it reports 2. At zero the note explains the pricing
 * instead.
 */
function Figures({ rows }: { rows: StockBalance[] }) {
  const { positions, total, withoutPrice } = balancesSummary(rows);
  return (
    <CollapseSection title="Сводка" summary={`Позиций: ${positions} · ${money(total)}`}>
      <SummaryBar
        items={[
          { key: 'positions', label: 'Позиций', value: String(positions) },
          { key: 'total', label: 'Сумма остатков', value: money(total) },
        ]}
        note={
          withoutPrice ? `Без цены: ${withoutPrice} поз. — в сумму не входят` : 'Сумма — по средней цене поступлений'
        }
      />
    </CollapseSection>
  );
}
