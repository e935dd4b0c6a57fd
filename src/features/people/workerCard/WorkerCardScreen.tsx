/*
 * Shows one worker's card for the current month or year. The id comes from the route and the
 * period from the chips; both go into one load, whose reply the model module turns into the
 * figures bar and the card below it. A part that could not be read travels as undefined, so the
 * screen can show it as unknown instead of zero. Old data is hidden when it belongs to another
 * period or when the load has failed.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { getFinanceOperationsSummary } from '@/api/money/finance';
import { getTimesheetWorker, getWorkDays } from '@/api/people/timesheet';
import { getWorkerReports } from '@/api/people/workerReports';
import { getWorkerDocuments } from '@/api/people/workers';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import {
  buildWorkerCardModel,
  type Period,
  periodRange,
  type WorkerCardData,
  workerFigures,
  workerPageAddress,
} from './workerCardModel';

const TITLE = 'Карточка работника';

const PERIODS = [
  { value: 'month', label: 'Месяц' },
  { value: 'year', label: 'Год' },
] as const;

/**
 * Turns a rejected request into undefined, which the model shows as a dash and not as a zero.
 */
const unknown = () => undefined;

/** The card needs its worker; each of the other parts may fail by itself. */
async function readCard(org: Id, id: Id, period: Period): Promise<WorkerCardData> {
  const { from, to, label } = periodRange(period);
  // Read first and alone: without a worker the load fails here, before the other four requests go
  // out.
  const worker = await getTimesheetWorker(id);
  if (!worker) throw new Error('The reply holds no worker');
  const [workDays, operations, reports, documents] = await Promise.all([
    getWorkDays(org, { workerId: id, startDate: from, endDate: to }).catch(unknown),
    getFinanceOperationsSummary(org, { counterparty_worker_id: id, start_date: from, end_date: to }),
    getWorkerReports({ author_worker_id: id }).catch(unknown),
    getWorkerDocuments(id).catch(unknown),
  ]);
  return {
    worker,
    workDays,
    money: operations?.totals ?? undefined,
    reportsCount: reports?.length,
    documentsCount: documents?.length,
    periodLabel: label,
  };
}

const pageAction = (token: string): CardAction => ({
  key: 'lk',
  label: 'Личный кабинет',
  icon: 'account-circle-outline',
  onPress: () => openAddress(workerPageAddress(token)),
});

export function WorkerCardScreen() {
  const styles = useStyles();
  // A missing id becomes an empty string, which turns the load off; the card then stays in its
  // loading look because of the check of the id below.
  const id = useParam('id') ?? '';
  const [period, setPeriod] = useState<Period>('month');
  const card = useLoad([], (org) => readCard(org, id, period), 'Не удалось открыть карточку работника', {
    about: id,
    filter: [period],
    enabled: id !== '',
  });
  // Data of an earlier load may still be held when a new one fails, so the error wins. Otherwise
  // the month's figures would stand under the year's chip.
  const model = card.data && !card.error ? buildWorkerCardModel(card.data) : undefined;
  // The label tells which period the held data is for. After a switch from month to year it is
  // still "текущий месяц" against "текущий год", so the card shows as loading; a refresh of the
  // same period keeps its figures in view.
  const isOtherPeriod = card.data?.periodLabel !== periodRange(period).label;
  const token = card.data?.worker.view_token;

  return (
    <PageShell title={TITLE} backMode="history" backTo="/people" backLabel="Люди">
      <CardPage>
        <FilterChips options={PERIODS} value={period} onChange={setPeriod} padded={false} style={styles.column} />
        {model && <SummaryBar items={workerFigures(model)} overCard />}
        <OperationCard
          {...(model ?? { title: TITLE, sections: [] })}
          actions={token ? [pageAction(token)] : undefined}
          loading={!id || card.loading || (card.refreshing && isOtherPeriod)}
          error={card.error}
          onRetry={card.reload}
        />
      </CardPage>
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // As wide as the card below.
  column: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center', marginHorizontal: 0, marginBottom: 0 },
}));
