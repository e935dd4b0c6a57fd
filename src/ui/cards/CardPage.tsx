import type { PropsWithChildren } from 'react';
import { ScrollView } from 'react-native';
import { createStyles } from '@/core/theme/theme';

/** The scrolling page of one record: its `OperationCard`, and what stands above and below that. */
export function CardPage({ children }: PropsWithChildren) {
  const styles = useStyles();
  return <ScrollView contentContainerStyle={styles.page}>{children}</ScrollView>;
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding },
}));
