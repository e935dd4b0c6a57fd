import { ScrollView, Text, View } from 'react-native';
import { createStyles } from '@/core/theme';
import { IconButton } from '@/ui/IconButton';
import { Sheet } from '@/ui/Sheet';
import { MenuTree } from './MenuTree';

export function MenuSheet({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  return (
    <Sheet onClose={onClose} closeLabel="Закрыть меню" style={styles.sheet}>
      <View style={styles.head}>
        <Text style={styles.title} role="heading">
          Меню
        </Text>
        <IconButton icon="close" label="Закрыть" onPress={onClose} />
      </View>
      <ScrollView>
        <MenuTree collapsible onNavigate={onClose} />
      </ScrollView>
    </Sheet>
  );
}

const useStyles = createStyles(({ colors }) => ({
  sheet: { maxHeight: '75%' },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 17, fontWeight: '700', color: colors.text },
}));
