/*
 * Draws one machine as a card with its photo, title, summary line and action buttons. It keeps no
 * data of its own: opening the card goes to the machine's address, and the other actions are
 * handed to the callbacks of the list.
 */
import { Text, View } from 'react-native';
import type { Equipment } from '@/api/equipment/equipment';
import { openAddress } from '@/core/screen/addresses';
import { money } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { RecordCard } from '@/ui/cards/RecordCard';
import { Badge } from '@/ui/controls/Badge';
import { IconButton } from '@/ui/controls/IconButton';
import { machineLine } from './machineRows';

interface MachineRowProps {
  machine: Equipment;
  /**
   * Gets the address of the pressed photo, so the list can show it without looking up the machine.
   */
  onPhoto: (uri: string) => void;
  onEdit: () => void;
  onReadings: () => void;
  /**
   * Called for both directions; the row only turns the arrow of the icon by `is_archived`, while
   * the label stays the same.
   */
  onArchive: () => unknown;
}

export function MachineRow({ machine, onPhoto, onEdit, onReadings, onArchive }: MachineRowProps) {
  // A price of 0 or null leaves its line out. The check is a ternary because `&&` would hand a
  // bare 0 to the card, and React Native fails on a number outside `Text`.
  const { id, title, photo_url, rental_available, purchase_price, is_archived } = machine;
  const styles = useStyles();
  // Shared by the card and its chevron, so both lead to the same place.
  const open = () => openAddress('/equipment/[id]', { id });
  return (
    <RecordCard
      photoUrl={photo_url}
      photoAccessibilityLabel={`Фото: ${title}`}
      onPhotoPress={onPhoto}
      onPress={open}
      accessibilityLabel={`Техника: ${title} — открыть карточку`}
      actions={
        <>
          <IconButton icon="chevron-right" label={`Открыть карточку: ${title}`} wayOut onPress={open} />
          <IconButton icon="pencil-outline" label="Изменить" onPress={onEdit} />
          <IconButton icon="speedometer" label="Показания" wayOut onPress={onReadings} />
          <IconButton
            icon={is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline'}
            label="Архив"
            onPress={onArchive}
          />
        </>
      }
    >
      <View style={styles.head}>
        <Text style={styles.title}>{title}</Text>
        {rental_available && <Badge label="Аренда" icon="key-outline" tone="primary" />}
      </View>
      <Text style={styles.line}>{machineLine(machine)}</Text>
      {purchase_price ? <Text style={styles.line}>цена покупки: {money(purchase_price)}</Text> : null}
    </RecordCard>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
}));
