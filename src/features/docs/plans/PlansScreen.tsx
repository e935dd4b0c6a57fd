/*
 * Lists the plans with a search and a status filter, and opens the sheet for a new one. The plans
 * are loaded once as a whole and filtered on the device, so typing or choosing a status sends no
 * request. The list is read again when the user returns to the screen. A created plan is opened
 * straight away if its id is known; otherwise the list is reloaded to show it.
 */
import { useDeferredValue, useState } from 'react';
import { getPlans, type Plan } from '@/api/docs/plans';
import { getWorkObjects } from '@/api/work/workObjects';
import { openAddress } from '@/core/screen/addresses';
import type { Lead } from '@/core/screen/useAction';
import { useSheetLists } from '@/core/screen/useList';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { NewPlanSheet } from './NewPlanSheet';
import { planBadges, planLine, statusOf } from './planTexts';

/**
 * The value all is no status of a plan but turns the status filter off; the others are compared
 * with what statusOf gives.
 */
const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'draft', label: 'Черновики' },
  { value: 'review', label: 'На согласовании' },
  { value: 'approved', label: 'Утверждены' },
];

const openPlan = (id: string) => openAddress('/docs/plans/[id]', { id });

export function PlansScreen() {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState('all');
  const [creating, setCreating] = useState(false);
  useSheetLists(getWorkObjects);
  const plans = useLoad([], getPlans, 'Не удалось загрузить планы');
  // The input shows each key at once, while the list is filtered by this deferred copy, so a long
  // list doesn't hold up typing.
  const query = useDeferredValue(search);
  useReloadOnReturn(plans.reload);

  // The card doesn't wait for the list, which is read on the way back anyway.
  const showCreated = (id: string | undefined, lead: Lead) => (id ? lead.on(() => openPlan(id)) : plans.reload());

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Новый план" onPress={() => setCreating(true)} />}>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, объект…" />
      <FilterChips options={STATUSES} value={status} onChange={setStatus} scrollable />
      <PlanList plans={plans} query={query} status={status} />
      {creating && <NewPlanSheet onClose={() => setCreating(false)} onCreated={showCreated} />}
    </PageShell>
  );
}

function PlanList({ plans, query, status }: { plans: Loaded<Plan[]>; query: string; status: string }) {
  // Both filters must pass. With draft chosen and a query typed, a plan in review is dropped
  // whatever its title, and a draft stays if the query matches its title, its object or its raw
  // status.
  const passes = (plan: Plan) =>
    (status === 'all' || statusOf(plan) === status) &&
    matchesQuery([plan.title, plan.work_object_title, plan.status], query);
  return (
    <LoadedList
      load={plans}
      data={(plans.data ?? []).filter(passes)}
      keyExtractor={({ id }) => id}
      renderItem={(plan) => (
        <RecordRow
          title={plan.title}
          badges={planBadges(plan)}
          texts={[planLine(plan)]}
          label={`План: ${plan.title}`}
          chevron
          onPress={() => openPlan(plan.id)}
        />
      )}
      hasFilter={query !== '' || status !== 'all'}
      emptyText="Планов пока нет"
      emptyHint="Создайте план работ по объекту"
    />
  );
}
