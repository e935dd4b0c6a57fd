/*
 * Draws one bought service as a list row with its status, sums, error and invoice text. The
 * wording and the permitted actions come from the rules module, so the row only decides where they
 * go. Pressing a button hands the whole service to the caller's handler, and the row keeps no
 * state of its own.
 */
import type { CounterpartyService } from '@/api/money/counterpartyServices';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import type { IconName } from '@/ui/controls/Icon';
import { RecordRow } from '@/ui/lists/RecordRow';
import { invoiceText, SERVICE_STATUS_COLORS, serviceRights, serviceTexts } from './boughtServiceRules';

type Handler = (service: CounterpartyService) => unknown;

interface BoughtServiceRowProps {
  service: CounterpartyService;
  /** A change is under way. */
  actions: Record<'retryTryton' | 'markPaid' | 'edit' | 'cancel', Handler>;
}

export function BoughtServiceRow({ service, actions }: BoughtServiceRowProps) {
  const { number, status, finance_error } = service;
  const texts = serviceTexts(service);
  const { colors } = useTheme();
  const may = serviceRights(service);
  // The number of the service is joined to the label, so that the buttons of two numbered rows can
  // be told apart. The handler is wrapped to receive the service, not the press event.
  const button = (icon: IconName, label: string, run: Handler, color?: string) => ({
    icon,
    label: joinParts([label, number], ' '),
    color,
    onPress: () => run(service),
  });
  // Buttons depend on the rights: a right that is not given puts a false value in the list instead
  // of a button. The invoice text turns red under the same condition that offers the retry.
  return (
    <RecordRow
      title={texts.title}
      badges={[status && { label: texts.status, fill: SERVICE_STATUS_COLORS[status] }]}
      texts={[texts.about, texts.description]}
      buttons={[
        may.retry && button('refresh', 'Повторить Tryton', actions.retryTryton),
        may.pay && button('cash-check', 'Отметить оплату', actions.markPaid),
        may.change && button('pencil-outline', 'Изменить услугу', actions.edit),
        may.change && button('close-circle-outline', 'Отменить услугу', actions.cancel, colors.danger),
      ]}
    >
      <TextLine kind="muted" text={texts.sums} />
      <TextLine kind="danger" text={finance_error} />
      <TextLine kind={may.retry ? 'danger' : 'muted'} text={invoiceText(service)} />
    </RecordRow>
  );
}
