import type { PropsWithChildren, ReactNode } from 'react';
import { ScrollView } from 'react-native';
import type { useForm } from '@/core/screen/useForm';
import { createStyles } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { DateField } from '@/ui/fields/fields';

export type PeriodForm = ReturnType<typeof useForm<{ from: string; to: string }>>;

interface ReportPageProps extends PropsWithChildren {
  period: PeriodForm;
  /** Stands above the dates. */
  head?: ReactNode;
}

/** A report for a period: its two dates, then what builds it and what it says. */
export function ReportPage({ period, head, children }: ReportPageProps) {
  const styles = useStyles();
  return (
    <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      {head}
      <SideBySide>
        <DateField {...period.text('from')} label="С даты" />
        <DateField {...period.text('to')} label="По дату" />
      </SideBySide>
      {children}
    </ScrollView>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // Any wider, and a label is too far from its value.
  content: {
    maxWidth: sizes.sheetMaxWidth,
    gap: sizes.gap,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: sizes.screenPadding,
  },
}));
