/*
 * Shows the number of work objects and a button to their own section. The request starts when the
 * tab is mounted, and PlacesScreen mounts it only while the objects tab is chosen. A failed load
 * puts a retry line in place of the count.
 */
import { Text, View } from 'react-native';
import { getWorkObjects } from '@/api/work/workObjects';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';

/** How many objects there are, and the way to them. */
export function ObjectsTab() {
  const styles = useStyles();
  // The count tests for data, not for its length, so an organization without objects reads 0 and
  // is not left at "Загрузка…".
  const objects = useLoad([], getWorkObjects, 'Не удалось загрузить данные');
  return (
    <View style={styles.tab}>
      {objects.error ? (
        <RetryLine text={objects.error} onRetry={objects.reload} />
      ) : (
        <Text style={styles.count}>
          {objects.data ? `Объектов в организации: ${objects.data.length}` : 'Загрузка…'}
        </Text>
      )}
      <TextLine text="Полный раздел объектов (дерево, бригады, статусы) — на этапе «Места и работы»." kind="muted" />
      <PrimaryButton title="Открыть объекты" onPress={() => openAddress('/objects')} style={styles.button} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  tab: { gap: sizes.gap, padding: sizes.screenPadding },
  count: { fontSize: fonts.lg, color: colors.text },
  button: { maxWidth: 240 },
}));
