import { type CounterpartyService, SERVICE_STATUS_LABELS } from '@/api/money/counterpartyServices';
import { dateRu, money, unbroken } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import type { IconName } from '@/ui/controls/Icon';
import { RecordRow } from '@/ui/lists/RecordRow';
import { invoiceText, SERVICE_STATUS_COLORS, serviceRights } from './boughtServiceRules';

type Handler = (service: CounterpartyService) => unknown;

interface BoughtServiceRowProps {
  service: CounterpartyService;
  /** A change is under way. */
  locked: boolean;
  actions: Record<'retryTryton' | 'markPaid' | 'edit' | 'cancel', Handler>;
}

export function BoughtServiceRow({ service, locked, actions }: BoughtServiceRowProps) {
  const { number, amount, status, vat_rate, offset_amount, paid_amount, remaining } = service;
  const { colors } = useTheme();
  const may = serviceRights(service);
  const vat = isGiven(vat_rate) ? `НДС ${vat_rate}%` : 'без НДС';
  const button = (icon: IconName, label: string, run: Handler, color?: string) => ({
    icon,
    label: joinParts([label, number], ' '),
    color,
    disabled: locked,
    onPress: () => run(service),
  });
  return (
    <RecordRow
      title={joinParts([number, money(amount)])}
      badges={[status && { label: labelOf(SERVICE_STATUS_LABELS, status), fill: SERVICE_STATUS_COLORS[status] }]}
      texts={[
        joinParts([service.counterparty_name, service.work_object_title, dateRu(service.service_date)]),
        service.description,
      ]}
      buttons={[
        may.retry && button('refresh', 'Повторить Tryton', actions.retryTryton),
        may.pay && button('cash-check', 'Отметить оплату', actions.markPaid),
        may.change && button('pencil-outline', 'Изменить услугу', actions.edit),
        may.change && button('close-circle-outline', 'Отменить услугу', actions.cancel, colors.danger),
      ]}
    >
      <TextLine
        kind="muted"
        text={unbroken(
          `Зачтено ${money(offset_amount)} · оплачено ${money(paid_amount)} · остаток ${money(remaining)} · ${vat}`,
        )}
      />
      <TextLine kind="danger" text={service.finance_error} />
      <TextLine kind={may.retry ? 'danger' : 'muted'} text={invoiceText(service)} />
    </RecordRow>
  );
}
