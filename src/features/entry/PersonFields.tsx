/*
 * Draws the personal fields of an account from one table: `FIELDS` holds the order and the input
 * settings, while values, handlers and errors come from the caller's `text`.
 */
import { TextField, type TextFieldProps } from '@/ui/fields/TextField';

/**
 * `as const` keeps the names literal, and the type of `text` is derived from them, so a new row
 * also asks callers to supply a value under its name.
 */
const FIELDS = [
  { name: 'name', label: 'Имя', required: true, autoComplete: 'given-name' },
  { name: 'surname', label: 'Фамилия', required: true, autoComplete: 'family-name' },
  { name: 'patronymic', label: 'Отчество', autoComplete: 'additional-name' },
  {
    name: 'phone',
    label: 'Телефон',
    required: true,
    autoComplete: 'tel',
    keyboardType: 'phone-pad',
    placeholder: '+7 999 000-00-00',
  },
  {
    name: 'email',
    label: 'E-mail',
    required: true,
    autoComplete: 'email',
    keyboardType: 'email-address',
    autoCapitalize: 'none',
    autoCorrect: false,
  },
] as const;

interface PersonFieldsProps {
  text: (name: (typeof FIELDS)[number]['name']) => Pick<TextFieldProps, 'value' | 'onChangeText' | 'error'>;
  /** People fill in their own: the device may offer what it knows of them. */
  own?: boolean;
}

/** Who an account belongs to. */
export const PersonFields = ({ text, own = false }: PersonFieldsProps) =>
  FIELDS.map(({ name, autoComplete, ...field }) => (
    <TextField key={name} {...field} {...text(name)} autoComplete={own ? autoComplete : 'off'} />
  ));
