/*
 * Lets the user set the buyer's open services off against a sale. It keeps no state of its own:
 * the typed amounts live in the sale's filling under the id of each service, and every edit goes
 * back through `put`. The sum and what the buyer still owes are worked out anew on each render.
 */
import type { Roubles } from '@/api/common/types';
import type { CounterpartyService } from '@/api/money/counterpartyServices';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import type { SaleFilling } from './saleFilling';
import { offsetSum, serviceNumber } from './saleOffsets';

interface OffsetFieldsProps {
  sale: SaleFilling;
  /**
   * Merges the given fields into the filling. `offsetAmounts` is replaced whole, so the field
   * handler has to spread the other services' amounts into it.
   */
  put: (some: Partial<SaleFilling>) => void;
  /**
   * Data that is still undefined differs from an empty list: only the latter shows that the buyer
   * has no open services.
   */
  services: Loaded<CounterpartyService[]>;
  /**
   * The full sum of the sale, before any offset. What the buyer still owes is floored at zero: a
   * total of 100 with 120 typed shows 0, not −20.
   */
  total: Roubles;
}

/** The buyer's open services, and how much of each pays for the sale. */
export function OffsetFields({ sale, put, services, total }: OffsetFieldsProps) {
  const { offsetAmounts } = sale;
  // Until the services arrive it is worked out from an empty list, whatever amounts the filling
  // already holds.
  const sum = offsetSum(services.data ?? [], offsetAmounts);
  return (
    <Box fields>
      <TextLine kind="strong" text="Услуги контрагента к зачёту" />
      <TextLine
        kind="muted"
        text="Зачёт закрывает долг покупателя перед нами и наш долг по услугам. Продажа и акт услуг остаются на полные суммы."
      />
      {!sale.buyer && <TextLine text="Сначала выберите покупателя." />}
      {services.loading && <TextLine text="Загружаю услуги…" />}
      <RetryLine text={services.error} onRetry={services.reload} padded={false} />
      {services.data?.length === 0 && (
        <TextLine text="У покупателя нет открытых услуг. Заведите её в «Деньги → Услуги КА (входящие)»." />
      )}
      {services.data?.map((service) => (
        <Box key={service.id}>
          <TextLine kind="strong" text={joinParts([serviceNumber(service), service.counterparty_name])} />
          <TextLine
            kind="muted"
            text={joinParts([service.work_object_title, service.description, `остаток ${money(service.remaining)}`])}
          />
          <NumberField
            label="К зачёту, ₽"
            placeholder={`до ${Number(service.remaining ?? 0).toFixed(2)}`}
            value={offsetAmounts[service.id] ?? ''}
            onChangeText={(text) => put({ offsetAmounts: { ...offsetAmounts, [service.id]: text } })}
          />
        </Box>
      ))}
      <TextLine kind="strong" text={`К зачёту: ${money(sum)}`} />
      <TextLine text={`Сумма продажи ${money(total)} · остаток покупателя ${money(Math.max(0, total - sum))}`} />
      <TextField
        label="Комментарий к зачёту"
        placeholder="например: акт взаимозачёта от 20.10.2026"
        value={sale.offsetComment}
        onChangeText={(offsetComment) => put({ offsetComment })}
      />
    </Box>
  );
}
