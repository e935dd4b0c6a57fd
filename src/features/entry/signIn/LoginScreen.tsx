/*
 * Draws the sign-in screen: a card with two alternative forms, buttons for outside providers and
 * links to the neighbouring screens. The card's contents hold the state that both forms share, and
 * pass it down with callbacks, so either form can be unmounted without losing what was typed. A
 * change of mode restarts the messages and the SMS step but keeps the typed text. Window width
 * decides whether a brand panel stands beside the card, and the styles at the end serve all the
 * components here.
 */
import { useState } from 'react';
import { Pressable, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { OAUTH_PROVIDERS, oauthStartUrl } from '@/api/account/account';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { openAddress } from '@/core/screen/addresses';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { useSettingsStore } from '@/core/theme/settings';
import { createStyles, useTheme } from '@/core/theme/theme';
import { rememberOAuthStart } from '@/features/entry/oauthStart';
import { TextLine } from '@/ui/cards/TextLine';
import { openPage } from '@/ui/files/openPage';
import { FilterChips } from '@/ui/filters/FilterChips';
import { PasswordForm } from './PasswordForm';
import { SmsForm } from './SmsForm';
import { useSmsSignIn } from './useSmsSignIn';

/**
 * The width, inclusive, from which the screen has two columns. At 900 the panel takes 45%, or 405,
 * and leaves 495 for the side with the card, which is at most 420 wide; at 899 the panel is gone
 * and the card loses its raised look.
 */
const WIDE = 900;

const MODES = [
  { value: 'password', label: 'Логин и пароль' },
  { value: 'sms', label: 'По SMS' },
] as const;

/**
 * `to` is both the address to open and the React key, so it has to differ between entries. `quiet`
 * changes the text colour and nothing else.
 */
const LINKS: { title: string; to: string; quiet?: boolean }[] = [
  { title: 'Нет аккаунта? Зарегистрироваться', to: '/register' },
  { title: 'Забыли пароль?', to: '/recovery', quiet: true },
  { title: 'Забыли логин?', to: '/recover-username', quiet: true },
  { title: 'Установить приложение', to: '/install' },
];

export function LoginScreen() {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  // The insets are added to a fixed 16, so a top inset of 47 gives 63 of padding, and an edge
  // without an inset still keeps its 16.
  const { top, bottom } = useSafeAreaInsets();
  const wide = width >= WIDE;
  return (
    <View style={styles.screen}>
      {wide && <BrandPanel />}
      <KeyboardAwareScrollView
        style={styles.side}
        contentContainerStyle={[styles.centred, { paddingTop: top + 16, paddingBottom: bottom + 16 }]}
        keyboardShouldPersistTaps="handled"
        bottomOffset={24}
      >
        <View style={[styles.card, wide && styles.raised]}>
          <SignInForms />
        </View>
      </KeyboardAwareScrollView>
    </View>
  );
}

function SignInForms() {
  const styles = useStyles();
  const [mode, setMode] = useState<(typeof MODES)[number]['value']>('password');
  // What is typed stays over a change of mode; the messages and the requested code don't.
  const [credentials, setCredentials] = useState({ login: '', password: '' });
  // The hook lives here and not in the SMS form because that form is unmounted in password mode.
  // The phone and code would be lost with it, and a request still under way could no longer hold
  // back the password button through `busy`.
  const sms = useSmsSignIn();
  // Used as the password form's key. A new number makes React mount a fresh form, which drops the
  // validation error kept inside it; the typed login and password survive because they are held
  // above.
  const [turn, setTurn] = useState(0);

  // Going from password to SMS and back takes `turn` from 0 to 2, so the returning form has a new
  // key. `startOver` puts the SMS form back to its first step, where submitting asks for a code
  // again.
  const choose = (next: typeof mode) => {
    setMode(next);
    setTurn(turn + 1);
    sms.startOver();
  };

  // A provider's page opens after `rememberOAuthStart` has resolved, so whatever that call does is
  // finished before the user leaves for the provider. Keep the two chained: opening the page
  // beside it would lose that order.
  return (
    <>
      <View style={styles.head}>
        <Text style={styles.title} role="heading">
          Вход
        </Text>
        <ThemeButton />
      </View>
      <FilterChips options={MODES} value={mode} onChange={choose} padded={false} style={styles.modes} />
      {mode === 'password' ? (
        <PasswordForm key={turn} typed={credentials} onType={setCredentials} busy={sms.busy} />
      ) : (
        <SmsForm sms={sms} />
      )}
      <Text style={styles.or}>или войти через</Text>
      <View style={styles.providers}>
        {OAUTH_PROVIDERS.map(({ id, label }) => (
          <Pressable
            {...tapsOnce}
            key={id}
            role="button"
            style={styles.provider}
            onPress={() => void rememberOAuthStart().then(() => openPage(oauthStartUrl(id, 'mobile')))}
          >
            <TextLine text={label} kind="strong" />
          </Pressable>
        ))}
      </View>
      {LINKS.map(({ title, to, quiet }) => (
        <Pressable {...tapsOnce} key={to} role="link" style={styles.link} onPress={() => openAddress(to)}>
          <Text style={[styles.linkText, quiet && styles.quiet]}>{title}</Text>
        </Pressable>
      ))}
    </>
  );
}

function ThemeButton() {
  const styles = useStyles();
  const { mode } = useTheme();
  // The selector picks out just the function, so changes to other settings don't redraw the button
  // through this subscription. The icon shows the theme that a press leads to: a sun while the
  // mode is dark, a moon otherwise.
  const toggleTheme = useSettingsStore((settings) => settings.toggleTheme);
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel="Переключить тему"
      style={styles.theme}
      onPress={() => toggleTheme(mode)}
    >
      <Text style={styles.themeText}>{mode === 'dark' ? '☀\uFE0F' : '🌙'}</Text>
    </Pressable>
  );
}

function BrandPanel() {
  const styles = useStyles();
  return (
    <View style={styles.panel}>
      <Text style={styles.logo}>veltranik</Text>
      <Text style={styles.slogan}>Стройка под контролем</Text>
    </View>
  );
}

/**
 * The panel has literal colours, so it looks the same in either theme, while the rest follows the
 * theme. `centred` uses `flexGrow` so that a short card sits in the middle of the scroll view and
 * a tall one can still grow past it and scroll.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, flexDirection: 'row', backgroundColor: colors.bgPrimary },
  panel: {
    width: '45%',
    justifyContent: 'flex-end',
    alignItems: 'flex-start',
    padding: 40,
    backgroundColor: '#111418',
  },
  logo: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: sizes.radius,
    overflow: 'hidden',
    backgroundColor: 'rgba(255, 255, 255, 0.08)',
    fontSize: 34,
    fontWeight: '800',
    color: '#ffffff',
  },
  slogan: { marginTop: 16, fontSize: fonts.lg, color: '#C3C6CF' },
  side: { flex: 1 },
  centred: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: sizes.screenPadding },
  card: { width: '100%', maxWidth: 420 },
  raised: { padding: 24, borderRadius: sizes.radiusSheet, backgroundColor: colors.card },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: 12 },
  title: { fontSize: fonts.xxl, fontWeight: '700', color: colors.text },
  theme: { width: sizes.touchTarget, height: sizes.touchTarget, alignItems: 'center', justifyContent: 'center' },
  themeText: { fontSize: fonts.xl },
  modes: { paddingBottom: 16 },
  or: { marginTop: 20, marginBottom: 10, textAlign: 'center', fontSize: fonts.sm, color: colors.textSecondary },
  providers: { flexDirection: 'row', gap: 10, marginBottom: 12 },
  provider: {
    flex: 1,
    minHeight: sizes.buttonMinHeight,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.inputBorder,
  },
  link: { minHeight: sizes.touchTarget, alignItems: 'center', justifyContent: 'center' },
  linkText: { fontSize: fonts.md, color: colors.link },
  quiet: { color: colors.textSecondary },
}));
