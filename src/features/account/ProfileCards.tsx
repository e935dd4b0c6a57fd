/*
 * Lets the user edit the profile. The form starts with the texts that were read, and the head
 * above shows the name as it is being typed. A press on the button goes through useSave, which
 * first renews the reading, so that a change made elsewhere isn't overwritten, and then calls
 * save. That sends the whole record, puts it into the held profile and has the session read again.
 */
import { useState } from 'react';
import type { Profile } from '@/api/account/profile';
import { updateProfile } from '@/api/account/profile';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { useLoad } from '@/core/screen/useLoad';
import { useSave } from '@/core/screen/useSave';
import { loadSession } from '@/core/session/session';
import { joinParts } from '@/core/text/text';
import { FieldError } from '@/ui/fields/FieldError';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { AccountCard } from './AccountCard';
import { ProfileHead } from './ProfileHead';

interface ProfileCardsProps {
  profile: Profile;
  /** Its reading; what is typed stays when that is repeated. */
  load: Pick<ReturnType<typeof useLoad<Profile>>, 'reload' | 'renew' | 'update'>;
}

/** The user's own record: who it is, and the fields to change it. */
export function ProfileCards({ profile, load }: ProfileCardsProps) {
  const action = useAction();
  const [error, setError] = useState<string>();
  // The fields need strings, so null opens as an empty text; save turns empty texts back into
  // null.
  const { values, text } = useForm({
    surname: profile.surname ?? '',
    name: profile.name ?? '',
    patronymic: profile.patronymic ?? '',
    phone: profile.phone_number ?? '',
    email: profile.email ?? '',
  });
  // Used by both the head and the saved body: ' Лунин ' gives 'Лунин', and '  ' gives null. The
  // form's own text isn't trimmed, or a space at the end would vanish before the next word could
  // be typed.
  const surname = values.surname.trim() || null;
  const name = values.name.trim() || null;
  const patronymic = values.patronymic.trim() || null;

  // Sends all five fields, changed or not, so an outdated one would overwrite the server's newer
  // value. That is why the button calls it through useSave and not directly.
  const save = () => {
    const body = {
      surname,
      name,
      patronymic,
      phone_number: values.phone.trim() || null,
      email: values.email.trim() || null,
    };
    return action.run({
      send: () => updateProfile(profile.id, body),
      done: 'Профиль сохранён',
      fail: 'Не удалось сохранить профиль',
      showError: setError,
      then: () => {
        // Else a text that is changed back would count as untouched, and the next save would keep this one.
        load.update((held) => ({ ...held, ...body }));
        // On a bad network this takes long, and nothing here needs it.
        void loadSession();
      },
    });
  };
  // While the renewed reading is awaited, `waits` keeps the button in its loading state. If the
  // screen is left during that time, the change goes out without the reading.
  const saving = useSave(load.renew, save);

  return (
    <>
      <ProfileHead
        profile={profile}
        name={joinParts([surname, name, patronymic], ' ') || (profile.username ?? '')}
        reload={load.reload}
      />
      <AccountCard title="Профиль">
        <TextField label="Фамилия" {...text('surname')} autoComplete="family-name" />
        <TextField label="Имя" {...text('name')} autoComplete="given-name" />
        <TextField label="Отчество" {...text('patronymic')} autoComplete="additional-name" />
        <TextField
          label="Телефон"
          {...text('phone')}
          placeholder="+7 999 000-00-00"
          keyboardType="phone-pad"
          autoComplete="tel"
        />
        <TextField
          label="E-mail"
          {...text('email')}
          placeholder="ivanov@example.ru"
          keyboardType="email-address"
          autoCapitalize="none"
          autoComplete="email"
        />
        <FieldError text={error} />
        <PrimaryButton
          title="Сохранить профиль"
          loading={action.busy !== undefined || saving.waits}
          onPress={saving.run}
        />
      </AccountCard>
    </>
  );
}
