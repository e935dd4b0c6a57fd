/*
 * Shows the income total of the period above two fixed hints on how an income is entered and what
 * it is credited to. It loads and saves nothing.
 */
import { Text, View } from 'react-native';
import type { Kopecks } from '@/api/common/types';
import { kopecks } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';

/**
 * `total` may be undefined, for instance while the caller has no figure yet; it goes to `kopecks`
 * as it is, with no zero put in its place.
 */
export function IncomesTab({ total }: { total?: Kopecks }) {
  const styles = useStyles();
  return (
    <View style={styles.page}>
      <Text style={styles.total}>Поступления за период: {kopecks(total)}</Text>
      <TextLine text="Внести поступление — кнопка сверху" kind="muted" />
      <TextLine
        text="Поступление зачисляется на организацию, объект или наряд (уровень выбирается в форме)."
        kind="muted"
      />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  page: { gap: 8, padding: sizes.screenPadding },
  total: { fontSize: fonts.lg, fontWeight: '600', color: colors.text },
}));
