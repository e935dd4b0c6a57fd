/*
 * Shows the organization's summary as figure cards, or the error or loading state that stands in
 * for them. It starts no reading by itself: the owner of `summary` must call `read`, and here only
 * the retry button does.
 */
import { ScrollView } from 'react-native';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { createStyles } from '@/core/theme/theme';
import { FigureCards } from './FigureCards';
import { overviewFigures } from './figures';
import type { SummaryOnDemand } from './useFinanceSummary';

/** `objectId` is that of the operations' filter: its limit stands among the figures. */
export function OverviewTab({ summary, objectId }: { summary: SummaryOnDemand; objectId: string }) {
  const styles = useStyles();
  // The error is checked first, so it hides figures even if `data` is there.
  if (summary.error) return <ErrorState text={summary.error} onRetry={summary.read} />;
  if (!summary.data) return <Loading label="Загрузка сводки…" />;
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <FigureCards figures={overviewFigures(summary.data, objectId)} />
    </ScrollView>
  );
}

const useStyles = createStyles(({ sizes }) => ({ page: { padding: sizes.screenPadding, paddingTop: 4 } }));
