/*
 * Shows one counterparty on a single page: strips of figures on top, then a card with the
 * requisites and the sections of dealings. A single load brings everything, and the figures and
 * sections are derived from it on each render.
 */
import { useLoad } from '@/core/screen/useLoad';
import { moneyFigures } from '@/features/money/operation/moneyOnCards';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { buildCounterpartyHubModel } from '@/ui/cards/hubModels';
import { OperationCard } from '@/ui/cards/OperationCard';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { dealingSections, obligationFigures } from './counterpartyCard';
import { summarizeObligations } from './obligations';
import { readCounterparty } from './readCounterparty';

/** All that the organization has to do with one counterparty. It only reads. */
export function CounterpartyHubScreen() {
  const id = useParam('id') ?? '';
  // Without an id in the address nothing is loaded.
  const { data, error, reload } = useLoad([], (org) => readCounterparty(org, id), 'Не удалось открыть контрагента', {
    about: id,
    enabled: id !== '',
  });

  // While there is no data the lists count as empty and the sums are zero, so the strip of
  // services stays away.
  const obligations = summarizeObligations(data?.services, data?.offsets);
  // A strip without figures is dropped together with its note, so no caption stands above nothing.
  const strips = [
    { items: moneyFigures(data?.totals, 'Баланс'), note: 'Деньги по контрагенту' },
    { items: obligationFigures(obligations), note: `Услуги контрагента · открытых: ${obligations.openCount}` },
  ].filter(({ items }) => items.length > 0);
  const model = data ? buildCounterpartyHubModel(data.counterparty) : { title: 'Контрагент', sections: [] };

  // An error has two places. If data is already there, it stays on the screen with a retry line
  // above the card; if not, the card itself shows the error.
  return (
    <PageShell title="Контрагент" backMode="history" backTo="/people?tab=counterparties" backLabel="Люди и контрагенты">
      <CardPage>
        {data && <RetryLine text={error} onRetry={reload} padded={false} />}
        {strips.map((strip) => (
          <SummaryBar key={strip.note} {...strip} overCard />
        ))}
        <OperationCard
          {...model}
          sections={data ? [...model.sections, ...dealingSections(data)] : []}
          loading={!data && !error}
          error={data ? undefined : error}
          onRetry={reload}
        />
      </CardPage>
    </PageShell>
  );
}
