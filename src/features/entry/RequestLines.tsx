import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { FieldError } from '@/ui/fields/FieldError';

/** What came of a form's request, and what is wrong with it. */
export function RequestLines({ info, error }: { info?: string; error?: string }) {
  const styles = useStyles();
  return (
    <>
      {info ? <Text style={styles.info}>{info}</Text> : null}
      <FieldError text={error} />
    </>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  info: { fontSize: fonts.md, color: colors.textSecondary },
}));
