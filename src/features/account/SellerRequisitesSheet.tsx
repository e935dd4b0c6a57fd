import { useState } from 'react';
import { Text } from 'react-native';
import { getSellerRequisites } from '@/api/account/sellerRequisites';
import { type SellerRequisites, updateSellerRequisites } from '@/api/materials/saleDocuments';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { TextField, type TextFieldProps } from '@/ui/fields/TextField';
import { FormSheet } from '@/ui/sheets/FormSheet';

type Field = Pick<TextFieldProps, 'placeholder' | 'multiline'> & { name: keyof SellerRequisites; label: string };

const FIELDS: readonly Field[] = [
  { name: 'kpp', label: 'КПП', placeholder: '123456789' },
  { name: 'ogrn', label: 'ОГРН', placeholder: '1234567890123' },
  { name: 'legal_address', label: 'Юридический адрес', multiline: true },
  { name: 'bank_name', label: 'Банк' },
  { name: 'bank_bik', label: 'БИК' },
  { name: 'bank_account', label: 'Расчётный счёт' },
  { name: 'corr_account', label: 'Корр. счёт' },
  { name: 'director_name', label: 'Руководитель' },
  { name: 'chief_accountant_name', label: 'Главный бухгалтер' },
  { name: 'signatory_position', label: 'Должность подписанта', placeholder: 'Директор' },
];

/** What the printed forms say of the organization. */
export function SellerRequisitesSheet({ onClose }: { onClose: () => void }) {
  const styles = useStyles();
  const stored = useLoad([], getSellerRequisites, 'Не удалось загрузить реквизиты');
  const [typed, setTyped] = useState<Partial<SellerRequisites>>({});
  const action = useAction();
  const [error, setError] = useState<string>();

  const textOf = (name: keyof SellerRequisites) => typed[name] ?? stored.data?.[name] ?? '';
  const filled = (name: keyof SellerRequisites) => textOf(name).trim() || null;

  const save = () =>
    action.run({
      send: (org) =>
        updateSellerRequisites(org, {
          kpp: filled('kpp'),
          ogrn: filled('ogrn'),
          legal_address: filled('legal_address'),
          bank_name: filled('bank_name'),
          bank_bik: filled('bank_bik'),
          bank_account: filled('bank_account'),
          corr_account: filled('corr_account'),
          director_name: filled('director_name'),
          chief_accountant_name: filled('chief_accountant_name'),
          signatory_position: filled('signatory_position'),
        }),
      done: 'Реквизиты сохранены',
      fail: 'Не удалось сохранить реквизиты',
      showError: setError,
      then: onClose,
    });

  return (
    <FormSheet
      title="Реквизиты организации"
      submit="Сохранить"
      onSubmit={save}
      onClose={onClose}
      busy={action.busy !== undefined}
      busyText="Секунду…"
      disabled={!stored.data}
      error={error}
    >
      <Text style={styles.text}>Нужны для печати УПД и ТОРГ-12. ИНН и название берутся из карточки организации.</Text>
      {stored.loading && <Loading />}
      {!stored.data && stored.error && <ErrorState text={stored.error} onRetry={stored.reload} />}
      {stored.data &&
        FIELDS.map(({ name, ...field }) => (
          <TextField
            key={name}
            {...field}
            value={textOf(name)}
            onChangeText={(text) => setTyped((before) => ({ ...before, [name]: text }))}
          />
        ))}
    </FormSheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  text: { fontSize: fonts.sm, color: colors.textSecondary },
}));
