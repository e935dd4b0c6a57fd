/*
 * Shows one found person as a form with a tick that says whether to create them. The card keeps
 * nothing itself: an edit or a tick builds a new candidate and hands it up with the card's index,
 * and the changed candidate comes back as a prop. Values stay as typed here; they are read and
 * checked only when the user creates the workers.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { FieldError } from '@/ui/fields/FieldError';
import { DateField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { type Candidate, candidateName } from './candidates';

/**
 * A code that isn't listed here, such as 'piecework', stays in the fields and is sent as it came
 * unless the user picks another.
 */
const PAYMENTS = labelOptions({ per_shift: 'За смену', per_hour: 'Почасовая' });

interface WorkerCandidateCardProps {
  candidate: Candidate;
  /** Its place in the list, so that one function serves all cards: typing in one then leaves the others alone. */
  index: number;
  onChange: (index: number, candidate: Candidate) => void;
}

export function WorkerCandidateCard({ candidate, index, onChange }: WorkerCandidateCardProps) {
  const styles = useStyles();
  const { fields, selected, sourceFiles, warnings } = candidate;
  // Copies the candidate with one field replaced: put('phone', '8 999') keeps the other fields,
  // the tick and the warnings.
  const put = (field: string, text: string) => onChange(index, { ...candidate, fields: { ...fields, [field]: text } });
  // A missing value shows as empty text, and a number such as 1985 as '1985'. After an edit the
  // field holds text, which candidateToWorker reads as well.
  const input = (field: string) => ({
    value: String(fields[field] ?? ''),
    onChangeText: (text: string) => put(field, text),
  });
  // Adds the half width for the short fields inside the wrapping row; the long ones below it use
  // `input` alone.
  const short = (field: string) => ({ ...input(field), style: styles.half });
  return (
    <View style={styles.card}>
      <TickBox
        label={selected ? 'создать' : 'пропустить'}
        accessibilityLabel={`Создать: ${candidateName(candidate)}`}
        checked={selected}
        onChange={() => onChange(index, { ...candidate, selected: !selected })}
      />
      <View style={styles.fields}>
        <TextField {...short('name')} label="Имя" required />
        <TextField {...short('phone')} label="Телефон" required keyboardType="phone-pad" />
        <TextField {...short('surname')} label="Фамилия" />
        <TextField {...short('patronymic')} label="Отчество" />
        <TextField {...short('birth_year')} label="Год рождения" />
        <TextField {...short('snils')} label="СНИЛС" />
        <TextField {...short('passport_series')} label="Серия паспорта" />
        <TextField {...short('passport_number')} label="Номер паспорта" />
      </View>
      <TextField {...input('passport_issued_by')} label="Кем выдан" />
      <DateField {...input('passport_issue_date')} label="Дата выдачи" />
      <TextField {...input('registration_address')} label="Адрес регистрации" />
      <SelectField
        label="Режим оплаты"
        options={PAYMENTS}
        value={String(fields.payment_type)}
        onChange={(code) => put('payment_type', code)}
      />
      {sourceFiles.length > 0 && <TextLine text={`Из файлов: ${sourceFiles.join(', ')}`} kind="muted" />}
      <FieldError text={warnings.join('; ')} />
    </View>
  );
}

/**
 * Two fields of 45% fit in a row with the gap between them and grow to fill it; a third wraps to
 * the next row.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  card: { gap: 8, padding: 12, borderWidth: 1, borderRadius: sizes.radius, borderColor: colors.border },
  fields: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  half: { flexGrow: 1, flexBasis: '45%' },
}));
