import { Text, View } from 'react-native';
import type { Kopecks } from '@/api/common/types';
import { kopecks } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';

export function IncomesTab({ total }: { total?: Kopecks }) {
  const styles = useStyles();
  return (
    <View style={styles.page}>
      <Text style={styles.total}>Поступления за период: {kopecks(total)}</Text>
      <Text style={styles.hint}>Внести поступление — кнопка сверху</Text>
      <Text style={styles.hint}>
        Поступление зачисляется на организацию, объект или наряд (уровень выбирается в форме).
      </Text>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  page: { gap: 8, padding: sizes.screenPadding },
  total: { fontSize: fonts.lg, fontWeight: '600', color: colors.text },
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
}));
