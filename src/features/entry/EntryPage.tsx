import type { PropsWithChildren } from 'react';
import { Pressable, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { createStyles } from '@/core/theme/theme';
import { showLogin } from './showLogin';

interface EntryPageProps extends PropsWithChildren {
  title: string;
  /** A line under the title. */
  text?: string;
  /** Caption of the link to the sign-in screen; none without one. */
  link?: string | false;
}

/** The frame of the screens that help people in: a narrow column with the way back to the sign-in at its foot. */
export function EntryPage({ title, text, link = 'Вернуться ко входу', children }: EntryPageProps) {
  const styles = useStyles();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <KeyboardAwareScrollView
      contentContainerStyle={[styles.column, { paddingTop: top + 24, paddingBottom: bottom + 24 }]}
      keyboardShouldPersistTaps="handled"
      bottomOffset={24}
    >
      <Text style={styles.title} role="heading">
        {title}
      </Text>
      {text ? <Text style={styles.text}>{text}</Text> : null}
      {children}
      {link ? (
        <Pressable {...tapsOnce} role="link" style={styles.link} onPress={showLogin}>
          <Text style={styles.linkText}>{link}</Text>
        </Pressable>
      ) : null}
    </KeyboardAwareScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  column: {
    width: '100%',
    maxWidth: 520,
    alignSelf: 'center',
    paddingHorizontal: sizes.screenPadding,
    gap: sizes.gap,
  },
  title: { fontSize: fonts.xxl, fontWeight: '700', color: colors.text },
  text: { fontSize: fonts.md, color: colors.textSecondary },
  link: { minHeight: sizes.touchTarget, alignItems: 'center', justifyContent: 'center' },
  // The theme's blue can hardly be read on the dark ground.
  linkText: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
}));
