/*
 * Lists what clients owe, one row per debt, with the accrued and paid sums beneath the name.
 */
import type { ServiceDebt } from '@/api/money/soldServices';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { sumsText } from './soldServiceRules';

/**
 * The key falls back from the client's id to the name and then to 'x', so at most one row may lack
 * both. The title also replaces an empty name, which the key doesn't.
 */
export function DebtsTab({ debts }: { debts: Loaded<ServiceDebt[]> }) {
  return (
    <LoadedList
      load={debts}
      data={debts.data ?? []}
      keyExtractor={(row) => row.counterparty_id ?? row.counterparty_name ?? 'x'}
      renderItem={(row) => (
        <RecordRow
          title={row.counterparty_name || 'Без клиента'}
          texts={[sumsText(row)]}
          amount={money(row.debt)}
          amountColor="danger"
        />
      )}
      expandTitle="Долги"
      emptyText="Долгов клиентов нет"
    />
  );
}
