import { Children, type PropsWithChildren } from 'react';
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';

/** Fields or buttons that share a row in equal parts, and stand under each other where it is too narrow. */
export function SideBySide({ children }: PropsWithChildren) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      {Children.map(children, (child) => child && <View style={styles.part}>{child}</View>)}
    </View>
  );
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  part: { flexGrow: 1, flexBasis: 140 },
}));
