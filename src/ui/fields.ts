/** All that forms are made of, from one place. */
export { DateField } from './DateField';
export { DateTimeField } from './DateTimeField';
export { Label } from './Label';
export { NumberField } from './NumberField';
export { PasswordToggle } from './PasswordToggle';
export { PrimaryButton } from './PrimaryButton';
export { SearchableSelectField } from './SearchableSelectField';
export { SelectField } from './SelectField';
export { TextField } from './TextField';
export { TimeField } from './TimeField';
