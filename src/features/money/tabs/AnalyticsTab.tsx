/*
 * Shows finance totals and one row per value of the chosen dimension, costliest first. Choosing a
 * chip calls build, whose result comes back through the analytics prop; the tab keeps no state of
 * its own. Pressing a row turns it into a filter and hands that to the parent, which shows the
 * operations behind the row.
 */
import type { FinanceAnalytics, FinanceAnalyticsRow } from '@/api/money/financeRecords';
import type { WorkObject } from '@/api/work/workObjects';
import { EmptyState, Loading } from '@/core/feedback/StateViews';
import { DataList, FilterChips } from '@/ui/lists/DataList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { costliestFirst, DIMENSIONS, type RowFilter, rowFilter, rowSums, rowTitle } from './analyticsRows';
import { FigureCards } from './FigureCards';
import type { Analytics } from './useAnalytics';

interface AnalyticsTabProps {
  analytics: Analytics;
  objects?: WorkObject[];
  /** Shows the operations behind a row. */
  onOpen: (filter: RowFilter) => void;
}

/**
 * Totals may be absent from the answer: the four cards stay and get undefined amounts.
 */
const totalFigures = ({ totals }: FinanceAnalytics) => [
  { label: 'Поступило', amount: totals?.income },
  { label: 'Потрачено', amount: totals?.spent },
  { label: 'В ожидании', amount: totals?.waiting },
  { label: 'Выделено', amount: totals?.allocated },
];

export function AnalyticsTab({ analytics, objects = [], onOpen }: AnalyticsTabProps) {
  const { dimension, data, loading, build } = analytics;
  // The filter needs the dimension as well as the row, since the row alone doesn't tell what it is
  // grouped by. The objects help to find the title.
  const card = (row: FinanceAnalyticsRow) => {
    const title = rowTitle(row, objects);
    const open = () => onOpen(rowFilter(row, dimension));
    return <RecordRow title={title} texts={[rowSums(row)]} label={`Аналитика: ${title}`} onPress={open} />;
  };
  // The prompt to choose a dimension appears when there is neither data nor a load under way. Data
  // present during a load stays visible below the indicator. A row without a key is identified by
  // its place in the sorted list.
  return (
    <>
      <FilterChips options={DIMENSIONS} value={dimension} onChange={build} />
      {loading && <Loading />}
      {!loading && !data && <EmptyState text="Выберите измерение, чтобы построить аналитику." />}
      {data && (
        <DataList
          data={costliestFirst(data.rows)}
          keyExtractor={({ key }, index) => key ?? String(index)}
          renderItem={card}
          header={<FigureCards small figures={totalFigures(data)} />}
          expandable={false}
          emptyText="Данных за период нет."
        />
      )}
    </>
  );
}
