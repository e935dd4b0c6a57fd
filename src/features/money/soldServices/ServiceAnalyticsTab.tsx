/*
 * Shows accrued sums and debts grouped by service, client or object. Nothing is loaded here: the
 * chips and the button both call onBuild, and the parent decides whether that means a first load,
 * another grouping or a repeat.
 */
import type { ServiceAnalyticsRow, ServiceGrouping } from '@/api/money/soldServices';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { sumsText } from './soldServiceRules';

const GROUPINGS = [
  { value: 'service', label: 'По услугам' },
  { value: 'client', label: 'По клиентам' },
  { value: 'object', label: 'По объектам' },
] as const;

interface ServiceAnalyticsTabProps {
  analytics: Loaded<ServiceAnalyticsRow[]>;
  grouping: ServiceGrouping;
  /**
   * Gets a newly chosen grouping from the chips, or the current one from the button, which makes
   * the button a way to repeat the same request.
   */
  onBuild: (grouping: ServiceGrouping) => void;
}

/**
 * Absent data and an empty answer have different texts: the first asks the user to build the
 * analytics, the second says that there are no accruals. Labels serve as keys, so they must be
 * unique within one grouping.
 */
export function ServiceAnalyticsTab({ analytics, grouping, onBuild }: ServiceAnalyticsTabProps) {
  return (
    <>
      <FilterChips options={GROUPINGS} value={grouping} onChange={onBuild} scrollable />
      <LoadedList
        load={analytics}
        data={analytics.data ?? []}
        keyExtractor={({ label }) => label}
        renderItem={(row) => (
          <RecordRow
            title={row.label}
            texts={[sumsText(row)]}
            amount={money(row.accrued)}
            amountNote={`долг ${money(row.debt)}`}
            amountNoteColor={row.debt > 0 ? 'danger' : undefined}
          />
        )}
        chips={<PrimaryButton title="Построить аналитику" onPress={() => onBuild(grouping)} />}
        expandTitle="Аналитика"
        emptyText={analytics.data ? 'Начислений услуг пока нет' : 'Нажмите «Построить аналитику»'}
      />
    </>
  );
}
