/*
 * Draws the collapsible block of totals and actions. The caller's buttons come first, then a bar
 * of totals, then the cards of a limit when one is given. The totals arrive ready as a prop:
 * totalItems turns them into bar items, and flow settles which sign an amount gets. While totals
 * are undefined the buttons still stand, but the bar and the count in the heading are left out.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Kopecks } from '@/api/common/types';
import type { OperationTotals } from '@/api/money/financeRecords';
import { kopecks, signedKopecks } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import type { TargetLimit } from '@/features/money/rules/operationTotals';
import { FigureCards } from '@/features/money/tabs/FigureCards';
import { limitFigures } from '@/features/money/tabs/figures';
import { CollapseSection } from '@/ui/controls/CollapseSection';
import { SummaryBar, type SummaryItem } from '@/ui/lists/SummaryBar';

interface OperationsSummaryProps {
  buttons: ReactNode;
  /** Unknown until the list is read. */
  totals?: OperationTotals;
  /** The totals were added up from the rows shown. */
  ofDevice: boolean;
  /**
   * With null the limit's cards and their padding are left out altogether.
   */
  limit: TargetLimit | null;
}

/** An amount with the sign of its column; reversals may have turned it round. */
const flow = (amount: Kopecks, incoming: boolean) => signedKopecks(amount, amount >= 0 ? incoming : !incoming);

/**
 * An expense of 500 goes through flow(500, false) and keeps the outgoing sign; one of -500 makes
 * flow pass true instead, so it is signed as incoming. The tone stays that of the column either
 * way.
 */
function totalItems({ count, income, expense, balance, waiting, allocated }: OperationTotals) {
  const items: SummaryItem[] = [
    { key: 'count', label: 'Операций', value: String(count) },
    { key: 'income', label: 'Поступления', value: flow(income, true), tone: 'income' },
    { key: 'expense', label: 'Расходы', value: flow(expense, false), tone: 'expense' },
    {
      key: 'balance',
      label: 'Денежный поток',
      value: signedKopecks(balance),
      tone: balance < 0 ? 'expense' : 'income',
    },
  ];
  // Zero adds no item here or in the next line, so the bar holds between four and six of them. The
  // first four stand even at zero.
  if (waiting) items.push({ key: 'waiting', label: 'Ожидает', value: kopecks(waiting), tone: 'warning' });
  if (allocated) items.push({ key: 'allocated', label: 'Выделено', value: kopecks(allocated) });
  return items;
}

export function OperationsSummary({ buttons, totals, ofDevice, limit }: OperationsSummaryProps) {
  const styles = useStyles();
  // Totals with a count of 0 are still an object, so the heading then reads «Операций: 0» and the
  // bar is drawn; only undefined totals hide both.
  return (
    <CollapseSection title="Сводка и действия" summary={totals && `Операций: ${totals.count}`} desktopBreakpoint={1024}>
      <View style={styles.buttons}>{buttons}</View>
      {totals && (
        <SummaryBar
          items={totalItems(totals)}
          note={ofDevice ? 'Сводка по загруженным операциям — серверная недоступна' : undefined}
        />
      )}
      {limit && (
        <View style={styles.limit}>
          <FigureCards small figures={limitFigures(limit, (name) => `Лимит: ${name}`)} />
        </View>
      )}
    </CollapseSection>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingVertical: 8,
  },
  limit: { paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
}));
