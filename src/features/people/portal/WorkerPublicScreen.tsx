import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getWorkerCard, type PortalWorker } from '@/api/people/workerPortal';
import { PAYMENT_TYPE_LABELS, personName } from '@/api/people/workers';
import { ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { useLoad } from '@/core/screen/useLoad';
import { isRefusal } from '@/core/server/transport';
import { labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { TextLink } from '@/ui/controls/TextLink';
import { FieldError } from '@/ui/fields/FieldError';
import { useParam } from '@/ui/hooks/useParams';
import { createPortal, type PageLines } from './portal';
import { dropPortalToken, forgetPortalToken, onPortalToken, readPortalToken } from './portalToken';
import { SignInCard } from './SignInCard';
import { WorkerTabs } from './WorkerTabs';

const BAD_LINK = 'Ссылка недействительна или устарела';

const PAYMENT_LABELS = { ...PAYMENT_TYPE_LABELS, per_shift: 'оплата за смену' };

interface Opening {
  worker?: PortalWorker | null;
  token?: string | null;
  error?: string;
}

async function openLink(link?: string): Promise<Opening> {
  if (!link) return { error: BAD_LINK };
  try {
    const worker = (await getWorkerCard(link))?.worker;
    // A store that can't be read holds no sign-in: another code brings a new one.
    return { worker, token: await readPortalToken(link).catch(() => null) };
  } catch (failure) {
    if (isRefusal(failure)) return { error: BAD_LINK };
    throw failure;
  }
}

/** A worker's own page, opened from the link in an SMS. It knows nothing of a staff sign-in. */
export function WorkerPublicScreen() {
  const link = useParam('token');
  const styles = useStyles();
  const opening = useLoad([link], () => openLink(link), 'Не удалось загрузить данные', { personal: true });
  const [visit, setVisit] = useState(0);
  const startAnew = () => {
    opening.set({ worker: opening.data?.worker });
    setVisit(visit + 1);
  };
  if (opening.data) {
    return <WorkerPage key={`${link} ${visit}`} link={link} opening={opening.data} onLeft={startAnew} />;
  }
  if (opening.loading) return <LoadingScreen />;
  return (
    <View style={styles.failed}>
      <ErrorState text={opening.error ?? ''} onRetry={opening.reload} />
    </View>
  );
}

interface WorkerPageProps {
  link?: string;
  opening: Opening;
  /** The worker has signed out: the next one gets a page of their own, which late replies don't reach. */
  onLeft: () => void;
}

function WorkerPage({ link, opening, onLeft }: WorkerPageProps) {
  const styles = useStyles();
  const cards = useCardStyles();
  const { top, bottom } = useSafeAreaInsets();
  const page = useRef<ComponentRef<typeof KeyboardAwareScrollView>>(null);
  const [token, setToken] = useState(opening.token);
  // An object, so that the same failure twice is news twice.
  const [error, setError] = useState({ text: opening.error });
  const [info, setInfo] = useState<string>();
  const [worker] = useState(opening.worker);

  // The error line stands at the top, far from the foot of a checklist.
  useEffect(() => {
    if (error.text) page.current?.scrollTo({ y: 0 });
  }, [error]);

  useEffect(() => (link ? onPortalToken(link, setToken) : undefined), [link]);

  const lines: PageLines = { onError: (text) => setError({ text }), notify: setInfo };
  const signIn = (given: string) => {
    setInfo(undefined);
    setToken(given);
  };
  const signOut = (link: string, refused: string) => {
    setInfo(undefined);
    setToken((held) => (held === refused ? null : held));
    // A token that stays stored is only refused again at the next visit.
    dropPortalToken(link, refused).catch(() => {});
  };

  // The page stays open to whoever holds the device next, such as the foreman on whose phone the worker signed in.
  const leave = (link: string) => forgetPortalToken(link).then(onLeft, () => setError({ text: 'Не удалось выйти' }));

  return (
    <KeyboardAwareScrollView
      ref={page}
      contentContainerStyle={[styles.column, { paddingTop: top + 16, paddingBottom: bottom + 24 }]}
      keyboardShouldPersistTaps="handled"
      bottomOffset={24}
    >
      <View style={cards.card}>
        <Text style={styles.name} role="heading">
          {personName(worker ?? {}) || 'Работник'}
        </Text>
        <Text style={cards.line}>{labelOf(PAYMENT_LABELS, worker?.payment_type, 'табельный работник')}</Text>
        {link && token ? <TextLink title="Выйти" wayOut style={styles.leave} onPress={() => leave(link)} /> : null}
        <FieldError text={error.text} />
        {error.text && !worker ? (
          <TextLink title="Войти по логину и паролю →" onPress={() => openAddress('/login')} />
        ) : null}
      </View>
      {link && token ? (
        <WorkerTabs portal={createPortal(link, token, lines, () => signOut(link, token))} info={info} />
      ) : (
        <SignInCard link={link} lines={lines} info={info} onSignedIn={signIn} />
      )}
    </KeyboardAwareScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  column: { width: '100%', maxWidth: 720, alignSelf: 'center', paddingHorizontal: sizes.screenPadding, gap: sizes.gap },
  name: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  leave: { alignSelf: 'flex-start' },
  failed: { flex: 1, justifyContent: 'center', backgroundColor: colors.bgPrimary },
}));
