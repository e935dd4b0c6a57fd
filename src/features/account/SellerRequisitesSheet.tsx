/*
 * Loads the organization's requisites, shows each as a text field and sends the whole set back on
 * save. Typed texts are held separately and win over the loaded values, so a field nobody touched
 * shows and sends what was read. Texts stay on screen exactly as typed and are trimmed on the way
 * out.
 */
import { useState } from 'react';
import { getSellerRequisites } from '@/api/account/sellerRequisites';
import { type SellerRequisites, updateSellerRequisites } from '@/api/materials/saleDocuments';
import { useLoad } from '@/core/screen/useLoad';
import { TextLine } from '@/ui/cards/TextLine';
import { TextField, type TextFieldProps } from '@/ui/fields/TextField';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

type Field = Pick<TextFieldProps, 'placeholder' | 'multiline'> & { name: keyof SellerRequisites; label: string };

/**
 * The order here is the order on screen. Saving lists the names on its own, so a field added here
 * must be added there too or its text won't be sent.
 */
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
  const stored = useLoad([], getSellerRequisites, 'Не удалось загрузить реквизиты');
  const [typed, setTyped] = useState<Partial<SellerRequisites>>({});
  const { run, sheet } = useSheetAction({ onClose });

  // Null and absent values show as an empty text; a field the user has cleared stays '' and
  // doesn't fall back to the stored value.
  const textOf = (name: keyof SellerRequisites) => typed[name] ?? stored.data?.[name] ?? '';
  // Blank text is sent as null: '   ' trims to '' and `||` turns that into null, while ' 402701999
  // ' goes out as '402701999'.
  const filled = (name: keyof SellerRequisites) => textOf(name).trim() || null;

  const save = () =>
    run({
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
    });

  return (
    <FormSheet
      {...sheet}
      title="Реквизиты организации"
      submit="Сохранить"
      onSubmit={save}
      load={{ ...stored, settle: stored.renew }}
    >
      <TextLine text="Нужны для печати УПД и ТОРГ-12. ИНН и название берутся из карточки организации." kind="muted" />
      {FIELDS.map(({ name, ...field }) => (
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
