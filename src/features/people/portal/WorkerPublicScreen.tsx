import { type ComponentRef, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getWorkerCard, type PortalWorker } from '@/api/people/workerPortal';
import { PAYMENT_TYPE_LABELS, personName } from '@/api/people/workers';
import { LoadingScreen } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { useLoad } from '@/core/screen/useLoad';
import { labelOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { useCardStyles } from '@/features/people/reports/cardStyles';
import { TextLink } from '@/ui/controls/TextLink';
import { FieldError } from '@/ui/fields/FieldError';
import { useParam } from '@/ui/hooks/useParams';
import { createPortal, type PageLines } from './portal';
import { dropPortalToken, readPortalToken } from './portalToken';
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
  const opening: Opening = {};
  if (!link) return { error: BAD_LINK };
  try {
    opening.worker = (await getWorkerCard(link))?.worker;
    opening.token = await readPortalToken(link);
  } catch {
    opening.error = BAD_LINK;
  }
  return opening;
}

/** A worker's own page, opened from the link in an SMS. It knows nothing of a staff sign-in. */
export function WorkerPublicScreen() {
  const link = useParam('token');
  const { data: opening } = useLoad([link], () => openLink(link), BAD_LINK, { personal: true });
  if (opening) return <WorkerPage key={link} link={link} opening={opening} />;
  return <LoadingScreen />;
}

function WorkerPage({ link, opening }: { link?: string; opening: Opening }) {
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
}));
