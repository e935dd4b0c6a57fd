import { Text } from 'react-native';
import { type CounterpartyService, SERVICE_STATUS_LABELS } from '@/api/money/counterpartyServices';
import { dateRu, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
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
  const styles = useStyles();
  const { colors } = useTheme();
  const may = serviceRights(service);
  const invoice = invoiceText(service);
  const vat = vat_rate === null || vat_rate === undefined ? 'без НДС' : `НДС ${vat_rate}%`;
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
      <Text style={styles.line}>
        {`Зачтено ${money(offset_amount)} · оплачено ${money(paid_amount)} · остаток ${money(remaining)} · ${vat}`}
      </Text>
      {service.finance_error ? <Text style={[styles.line, styles.failed]}>{service.finance_error}</Text> : null}
      {invoice && <Text style={[styles.line, may.retry && styles.failed]}>{invoice}</Text>}
    </RecordRow>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  line: { fontSize: fonts.sm, color: colors.textSecondary },
  failed: { color: colors.danger },
}));
