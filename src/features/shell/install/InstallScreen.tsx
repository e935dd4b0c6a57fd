/*
 * Draws the page from which the app is installed: two cards that open the web edition and the APK,
 * two QR codes on wider layouts, the steps, and a footer. The state of the session decides where
 * the back button leads when there is no history, and which footer is shown. The cards take their
 * addresses from the server config, while the codes are pictures bundled with the app, so the two
 * have to agree at build time.
 */
import { router } from 'expo-router';
import { Image, type ImageSourcePropType, Pressable, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { replaceAddress } from '@/core/screen/addresses';
import { ANDROID_APK_URL, WEB_APP_URL } from '@/core/server/config';
import { useAuthStore } from '@/core/session/auth';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';
import { EntryCard } from '@/features/shell/EntryCard';
import { ThemeSwitch } from '@/features/shell/ThemeSwitch';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { openPage } from '@/ui/files/openPage';

// Made anew by every build from the addresses that it is given.
const webCode: ImageSourcePropType = require('../../../../assets/generated/install-qr-web.png');
/**
 * The bundler resolves `require` from a literal path, so each picture needs its own call and must
 * exist when the app is bundled.
 */
const apkCode: ImageSourcePropType = require('../../../../assets/generated/install-qr-apk.png');

/**
 * The icon shows the number of the step and is also its React key, so no two steps may share an
 * icon.
 */
const STEPS: readonly [icon: IconName, text: string][] = [
  ['numeric-1-circle-outline', 'На компьютере наведите камеру телефона на QR-код — откроется эта страница.'],
  [
    'numeric-2-circle-outline',
    'На Android скачайте APK и разрешите установку из этого источника, если система спросит.',
  ],
  ['numeric-3-circle-outline', 'На iPhone откройте веб-версию в Safari — её можно добавить на экран «Домой».'],
];

/**
 * Works with or without a session and draws its own top bar. The cards don't look at what
 * `openPage` returns, so a failure to open an address has to be dealt with there.
 */
export function InstallScreen() {
  const styles = useStyles();
  const { colors } = useTheme();
  // The codes are left out on a phone, which can't point its camera at its own screen; the two
  // cards above them lead to the same places.
  const isPhone = useIsPhone();
  // The insets are added to the page's own padding: with a top inset of 47 the content starts at
  // 55.
  const { top, bottom } = useSafeAreaInsets();
  // May be undefined. Both uses below test only whether it is truthy, so undefined counts as
  // signed out: back leads to the login and the footer offers registration.
  const isSignedIn = useAuthStore((auth) => auth.isAuthenticated);
  // A page opened straight from its address, as after scanning a code, may have no history to go
  // back to. It is then replaced by the home screen or the login, so it doesn't stay in the
  // history behind them.
  const back = () => (router.canGoBack() ? router.back() : router.replace(isSignedIn ? '/' : '/login'));
  return (
    <ScrollView contentContainerStyle={[styles.page, { paddingTop: top + 8, paddingBottom: bottom + 24 }]}>
      <View style={styles.bar}>
        <IconButton icon="arrow-left" label="Назад" onPress={back} />
        <Text style={styles.brand}>VELTRANIK CRM</Text>
        <ThemeSwitch />
      </View>
      <View style={styles.head}>
        <Icon name="cellphone-arrow-down" size={64} color={colors.link} />
        <Text style={styles.title} role="heading">
          Установить приложение
        </Text>
        <Text style={styles.text}>
          Один аккаунт для веб-версии и Android. Выберите удобный способ — данные и права те же.
        </Text>
      </View>
      <EntryCard
        icon="web"
        title="Открыть в браузере"
        text="Работает на телефоне и компьютере, ничего устанавливать не нужно"
        label="Открыть веб-версию"
        endIcon="chevron-right"
        onPress={() => openPage(WEB_APP_URL)}
      />
      <EntryCard
        icon="android"
        tint="#2E7D32"
        title="Скачать для Android"
        text="APK-файл · только для Android"
        label="Скачать APK для Android"
        endIcon="download"
        onPress={() => openPage(ANDROID_APK_URL)}
      />
      {!isPhone && (
        <View style={styles.codes}>
          <Code picture={webCode} title="Веб-версия" text="Наведите камеру телефона" />
          <Code picture={apkCode} title="Приложение Android" text="QR ведёт на скачивание APK" />
        </View>
      )}
      <View style={styles.card}>
        <Text style={styles.cardTitle} role="heading">
          Как установить
        </Text>
        {STEPS.map(([icon, text]) => (
          <View key={icon} style={styles.step}>
            <Icon name={icon} size={24} color={colors.link} />
            <Text style={styles.stepText}>{text}</Text>
          </View>
        ))}
      </View>
      {isSignedIn ? (
        <Footer text="Вы уже вошли — можно вернуться в приложение." link="Вернуться в приложение" to="/" />
      ) : (
        <Footer text="Ещё нет аккаунта? Зарегистрируйтесь." link="Зарегистрироваться" to="/register" />
      )}
    </ScrollView>
  );
}

/**
 * One QR code with its caption. The two cards stand in a row and share its width equally through
 * `flex: 1`. The title is also part of the picture's label, which tells the two codes apart for a
 * screen reader.
 */
function Code({ picture, title, text }: { picture: ImageSourcePropType; title: string; text: string }) {
  const styles = useStyles();
  return (
    <View style={[styles.card, styles.code]}>
      <View style={styles.ground}>
        <Image source={picture} style={styles.picture} accessibilityLabel={`QR-код: ${title}`} />
      </View>
      <Text style={styles.cardTitle}>{title}</Text>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

/**
 * The link replaces the page instead of stacking a new one on it, so going back from the target
 * doesn't return here.
 */
function Footer({ text, link, to }: { text: string; link: string; to: string }) {
  const styles = useStyles();
  return (
    <View style={styles.footer}>
      <Text style={styles.text}>{text}</Text>
      <Pressable {...tapsOnce} role="link" style={styles.link} onPress={() => replaceAddress(to)}>
        <Text style={styles.linkText}>{link}</Text>
      </Pressable>
    </View>
  );
}

/**
 * The page fills a narrow window and becomes a centred column of 760 in a wider one. `text` is
 * centred and shared by the head, the code cards and the footer; the steps have `stepText`, which
 * stays aligned to the start and takes the width left by the icon.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  page: {
    width: '100%',
    maxWidth: 760,
    alignSelf: 'center',
    paddingHorizontal: sizes.screenPadding,
    gap: sizes.gap,
  },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  brand: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  head: { alignItems: 'center', gap: 8, marginVertical: 12 },
  title: { fontSize: fonts.xxl, fontWeight: '700', textAlign: 'center', color: colors.text },
  text: { fontSize: fonts.md, textAlign: 'center', color: colors.textSecondary },
  codes: { flexDirection: 'row', gap: sizes.gap },
  card: { padding: 16, gap: 10, borderRadius: sizes.radius, backgroundColor: colors.card },
  cardTitle: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  code: { flex: 1, alignItems: 'center' },
  // A code is read only when it stands on white.
  ground: { borderRadius: sizes.radiusSm, overflow: 'hidden', backgroundColor: '#ffffff' },
  picture: { width: 190, height: 190 },
  step: { flexDirection: 'row', gap: 10 },
  stepText: { flex: 1, fontSize: fonts.md, lineHeight: 22, color: colors.text },
  footer: { alignItems: 'center', marginTop: 8 },
  link: { minHeight: sizes.touchTarget, justifyContent: 'center' },
  linkText: { fontSize: fonts.md, fontWeight: '600', color: colors.link },
}));
