/*
 * Joins a text box and a calendar over one value that the parent holds: typing and picking both go
 * out through `onChangeText`, and the only state here is whether the calendar is open. The
 * calendar is mounted anew at each opening, so it starts from the text as it stands then.
 */
import { useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { FieldWithButton } from '@/ui/fields/FieldWithButton';
import type { LabelProps } from '@/ui/fields/Label';
import { CalendarSheet } from './CalendarSheet';

interface DateFieldProps extends LabelProps {
  /** As typed, normally DD.MM.YYYY; the form reads it with `parseDate`. */
  value: string;
  onChangeText: (text: string) => void;
  onBlur?: () => void;
  placeholder?: string;
  error?: string;
  style?: StyleProp<ViewStyle>;
}

/** A date that is typed or picked in a calendar. */
export function DateField({ placeholder = 'ДД.ММ.ГГГГ', ...props }: DateFieldProps) {
  const { label, value, onChangeText } = props;
  const [open, setOpen] = useState(false);
  // Clearing in the calendar comes this way too, with the empty text.
  const pick = (date: string) => {
    onChangeText(date);
    setOpen(false);
  };
  return (
    <>
      <FieldWithButton
        {...props}
        placeholder={placeholder}
        icon="calendar-month-outline"
        buttonLabel={label ? `Календарь: ${label}` : 'Открыть календарь'}
        onOpen={() => setOpen(true)}
      />
      {open && <CalendarSheet value={value} onPick={pick} onClose={() => setOpen(false)} />}
    </>
  );
}
