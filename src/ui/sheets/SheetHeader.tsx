import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';

interface SheetHeaderProps {
  title: string;
  closeLabel: string;
  onClose: () => void;
}

/** The head of a sheet that is closed by a button of its own. */
export function SheetHeader({ title, closeLabel, onClose }: SheetHeaderProps) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Text style={styles.title} role="heading">
        {title}
      </Text>
      <IconButton icon="close" label={closeLabel} onPress={onClose} />
    </View>
  );
}

const useStyles = createStyles(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, fontSize: 17, fontWeight: '700', color: colors.text },
}));
