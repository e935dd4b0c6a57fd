/** All that forms are made of, from one place. */

export { PrimaryButton } from '@/ui/controls/PrimaryButton';
export { DateField } from '@/ui/dates/DateField';
export { DateTimeField } from '@/ui/dates/DateTimeField';
export { TimeField } from '@/ui/dates/TimeField';
export { Label } from './Label';
export { NumberField } from './NumberField';
export { PasswordToggle } from './PasswordToggle';
export { SearchableSelectField } from './SearchableSelectField';
export { SelectField } from './SelectField';
export { TextField } from './TextField';
