/*
 * Shows a small read-only box in place of free editing for a mark that is closed or approved. It
 * works only from the mark it is given, keeps no state and calls nothing.
 */
import { Text, View } from 'react-native';
import type { WorkDay } from '@/api/people/timesheet';
import { dateRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';

/** Says why a mark can only be corrected, who approved it and what it was last corrected for. */
export function LockNotice({ mark }: { mark: WorkDay }) {
  const styles = useStyles();
  // The flag is_locked alone picks the title, so a mark that is both approved and in a closed
  // period is titled by the period. The approver and the correction reason each get a line only
  // when filled in.
  const { is_locked, approved_by_name, approved_at, correction_reason } = mark;
  return (
    <View style={styles.box}>
      <Text style={styles.title}>{is_locked ? 'Период закрыт' : 'Отметка утверждена'}</Text>
      {approved_by_name ? (
        <Text style={styles.text}>утвердил: {joinParts([approved_by_name, approved_at && dateRu(approved_at)])}</Text>
      ) : null}
      {correction_reason ? (
        <Text style={styles.text} numberOfLines={2}>
          корректировка: {correction_reason}
        </Text>
      ) : null}
      <Text style={styles.text}>Изменение — только корректировкой с причиной; исходная запись остаётся в истории.</Text>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  box: { gap: 2, padding: sizes.gap, borderRadius: sizes.radiusSm, backgroundColor: colors.taskNew },
  title: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  text: { fontSize: fonts.sm, color: colors.text },
}));
