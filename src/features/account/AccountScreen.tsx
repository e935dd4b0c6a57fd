import { type Href, router } from 'expo-router';
import { type ComponentProps, useState } from 'react';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import type { Profile } from '@/api/profile';
import { ErrorState, Loading } from '@/core/StateViews';
import { getMe } from '@/core/session';
import { useSessionStore } from '@/core/sessionStore';
import { createStyles } from '@/core/theme';
import { useToast } from '@/core/toasts';
import { useLoad } from '@/core/useLoad';
import { EntryCard } from '@/features/shell/EntryCard';
import { PageShell } from '@/features/shell/PageShell';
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
  const { organizationId, isConvener, isSuperuser } = useSessionStore();
  const profile = useLoad<Profile>([], getMe, 'Не удалось загрузить профиль', { personal: true });
  const [sheet, setSheet] = useState<'requisites' | 'records' | 'password'>();
  const close = () => setSheet(undefined);

  const openForOrganization = (name: 'requisites' | 'records') =>
    organizationId ? setSheet(name) : toast('Вы пока не состоите в организации');

  return (
    <PageShell maxWidth={820}>
      {profile.loading ? (
        <Loading />
      ) : (
        <KeyboardAwareScrollView
          contentContainerStyle={styles.content}
          keyboardShouldPersistTaps="handled"
          bottomOffset={24}
        >
          {profile.data ? (
            <ProfileCards profile={profile.data} />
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
              text="КПП, ОГРН, адрес и банк для УПД/ТОРГ-12"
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
              onPress={() => router.push('/install' as Href)}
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
        </KeyboardAwareScrollView>
      )}
      {sheet === 'requisites' && <SellerRequisitesSheet onClose={close} />}
      {sheet === 'records' && <RecordControlSheet onClose={close} />}
      {sheet === 'password' && <PasswordSheet onClose={close} />}
    </PageShell>
  );
}

function Row(props: Omit<ComponentProps<typeof EntryCard>, 'endIcon' | 'style'>) {
  const styles = useStyles();
  return <EntryCard {...props} endIcon="chevron-right" style={styles.row} />;
}

const useStyles = createStyles(({ sizes }) => ({
  content: { padding: sizes.screenPadding, paddingTop: 8, gap: sizes.gap },
  row: { minHeight: 48, padding: 0, borderWidth: 0 },
}));
