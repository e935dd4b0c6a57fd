import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';

interface SheetHeaderProps extends PropsWithChildren {
  title: string;
  closeLabel: string;
  onClose: () => void;
}

/** The head of a sheet that is closed by a button of its own. Further buttons stand before that one. */
export function SheetHeader({ title, closeLabel, onClose, children }: SheetHeaderProps) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Text style={styles.title} numberOfLines={3} role="heading">
        {title}
      </Text>
      {children}
      <IconButton icon="close" label={closeLabel} onPress={onClose} />
    </View>
  );
}

const useStyles = createStyles(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flex: 1, fontSize: 17, fontWeight: '700', color: colors.text },
}));
