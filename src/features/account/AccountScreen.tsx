/*
 * Draws the account screen: the profile, the theme, and rows that open a sheet or the install
 * page. useLoad reads the profile, and a loading view stands in for the cards meanwhile. If the
 * reading fails with nothing to show, only the profile's card gives way to an error, so the other
 * rows and the sign-out stay within reach. The sheets that need an organization are opened through
 * a check of the session, which is read first if the user isn't known yet.
 */
import { type ComponentProps, useState } from 'react';
import { ScrollView } from 'react-native';
import { getProfile } from '@/api/account/profile';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { useToast } from '@/core/feedback/toasts';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { loadSession, NO_ORGANIZATION } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles } from '@/core/theme/theme';
import { EntryCard } from '@/features/shell/EntryCard';
import { PageShell } from '@/features/shell/PageShell';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { AccountCard } from './AccountCard';
import { LeaveButton } from './LeaveButton';
import { PasswordSheet } from './PasswordSheet';
import { ProfileCards } from './ProfileCards';
import { RecordControlSheet } from './RecordControlSheet';
import { SellerRequisitesSheet } from './SellerRequisitesSheet';
import { ThemeCard } from './ThemeCard';

export function AccountScreen() {
  const styles = useStyles();
  const toast = useToast();
  // Taken through the hook, so the organization card comes and goes with the roles held in the
  // store.
  const { isConvener, isSuperuser } = useSessionStore();
  const profile = useLoad([], getProfile, 'Не удалось загрузить профиль', { personal: true });
  // Its fields are a form, which opens with every return.
  useReloadOnReturn(profile.reload);
  // One name for all sheets, so no two are drawn at once; undefined means that none is open.
  const [sheet, setSheet] = useState<'requisites' | 'records' | 'password'>();
  const close = () => setSheet(undefined);

  const sessionRead = useAction();
  // With an organization it opens the sheet, and for a known user without one it says so. If
  // neither id is known it reads the session and calls itself again. That second call ends in one
  // of the first two cases, because send throws unless a user id has come. The return type is
  // written out since a function that returns its own result can't have it inferred.
  const openForOrganization = (name: 'requisites' | 'records'): unknown => {
    // Read from the store at each call: values taken from the drawing would still be the old ones
    // when this runs again after loadSession.
    const { userId, organizationId } = useSessionStore.getState();
    // A sheet opened while the session was being read stays: if 'password' is open by then, the
    // late answer doesn't replace it.
    if (organizationId) return setSheet((open) => open ?? name);
    if (userId !== undefined) return toast(NO_ORGANIZATION);
    // After a sign-in on a bad network it isn't known yet who this is.
    return sessionRead.run({
      send: async () => {
        await loadSession();
        // Turns a reading that ended without a user into a failure, so that the user gets the
        // message. Otherwise `then` would find the id still unknown and start the reading over and
        // over.
        if (useSessionStore.getState().userId === undefined) throw new Error('The session can’t be read');
      },
      fail: 'Не удалось загрузить профиль',
      then: () => openForOrganization(name),
    });
  };

  return (
    <PageShell maxWidth={820}>
      {profile.loading ? (
        <Loading />
      ) : (
        <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
          <RetryLine text={profile.data && profile.error} onRetry={profile.reload} />
          {profile.data ? (
            <ProfileCards profile={profile.data} load={profile} />
          ) : (
            <AccountCard title="Профиль">
              <ErrorState text={profile.error ?? ''} onRetry={profile.reload} />
            </AccountCard>
          )}
          <ThemeCard />
          <AccountCard title="Документы">
            <Row
              icon="domain"
              title="Реквизиты организации"
              text={sessionRead.busy === undefined ? 'КПП, ОГРН, адрес и банк для УПД/ТОРГ-12' : 'Секунду…'}
              label="Реквизиты организации для УПД"
              onPress={() => openForOrganization('requisites')}
            />
          </AccountCard>
          {(isConvener || isSuperuser) && (
            <AccountCard title="Организация">
              <Row
                icon="shield-edit-outline"
                title="Контроль записей"
                text="Окна правки и требование выделения средств"
                label="Контроль записей организации"
                onPress={() => openForOrganization('records')}
              />
            </AccountCard>
          )}
          <AccountCard title="Приложение">
            <Row
              icon="qrcode-scan"
              title="Установить на телефон"
              text="QR-код, APK для Android или веб-версия"
              label="Установить приложение"
              onPress={() => openAddress('/install')}
            />
          </AccountCard>
          <AccountCard title="Безопасность">
            <Row
              icon="lock-reset"
              title="Сменить пароль (по SMS)"
              label="Сменить пароль"
              onPress={() => setSheet('password')}
            />
            <LeaveButton />
          </AccountCard>
        </ScrollView>
      )}
      {sheet === 'requisites' && <SellerRequisitesSheet onClose={close} />}
      {sheet === 'records' && <RecordControlSheet onClose={close} />}
      {sheet === 'password' && <PasswordSheet onClose={close} />}
    </PageShell>
  );
}

/**
 * An entry without border or padding of its own, since the card around it has both. The arrow and
 * the style come after the spread and are left out of the props' type, so a caller can't change
 * them.
 */
function Row(props: Omit<ComponentProps<typeof EntryCard>, 'endIcon' | 'style'>) {
  const styles = useStyles();
  return <EntryCard {...props} endIcon="chevron-right" style={styles.row} />;
}

const useStyles = createStyles(({ sizes }) => ({
  content: { padding: sizes.screenPadding, paddingTop: 8, gap: sizes.gap },
  row: { minHeight: 48, padding: 0, borderWidth: 0 },
}));
