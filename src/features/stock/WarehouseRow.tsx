/*
 * Draws a warehouse as a bordered row: title, optional details, and buttons to edit, archive or
 * restore, and open. It holds no state and makes no requests; presses go to the callbacks of the
 * list that owns the data.
 */
import { Text, View } from 'react-native';
import type { Warehouse } from '@/api/materials';
import { createStyles } from '@/core/theme';
import { IconButton } from '@/ui/IconButton';

interface WarehouseRowProps {
  warehouse: Warehouse;
  /**
   * Disables the archive button alone; editing and opening stay available meanwhile.
   */
  busy: boolean;
  onEdit: () => void;
  onArchive: () => void;
  onOpen: () => void;
}

export function WarehouseRow({ warehouse, busy, onEdit, onArchive, onOpen }: WarehouseRowProps) {
  const styles = useStyles();
  const { title, address, responsible_user_name, comment, is_archived, is_transit } = warehouse;
  // Object keys keep this order on screen, and each serves as its line's React key. The `&&`
  // passes an empty name through, so the label never stands without a person: with only an address
  // and a comment given, two lines are drawn.
  const lines = { address, responsible: responsible_user_name && `Ответственный: ${responsible_user_name}`, comment };
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {Object.entries(lines).map(([name, line]) =>
          line ? (
            <Text key={name} style={styles.line}>
              {line}
            </Text>
          ) : null,
        )}
      </View>
      <IconButton icon="pencil-outline" label="Изменить" onPress={onEdit} />
      <IconButton
        icon={is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline'}
        label={is_archived ? 'Вернуть из архива' : 'В архив'}
        disabled={busy}
        onPress={onArchive}
      />
      {!is_transit && <IconButton icon="chevron-right" label={`Открыть карточку склада ${title}`} onPress={onOpen} />}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
    backgroundColor: colors.card,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: fonts.lg, fontWeight: '600', color: colors.text },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
}));
