import type { StyleProp, ViewStyle } from 'react-native';
import type { LabelProps } from '@/ui/fields/Label';
import { useTyped } from '@/ui/fields/useTyped';
import { TimeBox } from './TimeBox';
import type { TimePickerOptions } from './TimePickerSheet';
import { formatTimeParts, parseTimeParts, timeProblem } from './timeParts';

interface TimeFieldProps extends LabelProps, TimePickerOptions {
  value: string;
  /** Gets each typed text, and the time as HH:MM once the box is left. */
  onChangeText: (text: string) => void;
  /** Stands in place of what the field itself finds wrong. */
  error?: string;
  placeholder?: string;
  /** Where the drums start when the box holds no time. */
  fallbackTime?: string;
  /** "seconds" hands times up as HH:MM:00. */
  output?: 'short' | 'seconds';
  disabled?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
}

function read(value: string) {
  const time = parseTimeParts(value);
  return { text: time ? formatTimeParts(time) : value, isWrong: false };
}

/** A time of day that is typed or picked on drums. */
export function TimeField({ fallbackTime = '09:00', output = 'short', ...props }: TimeFieldProps) {
  const { label, value, onChangeText, required = false, error, accessibilityLabel = label ?? 'Время', ...box } = props;
  const [{ text, isWrong }, show] = useTyped(value, read);

  const hand = (shown: string, handed = shown) => {
    show({ text: shown, isWrong: false }, handed);
    onChangeText(handed);
  };
  const handTime = (time: string) => hand(time, output === 'seconds' ? `${time}:00` : time);
  const leave = () => {
    const time = parseTimeParts(text);
    if (time) handTime(formatTimeParts(time));
    else if (text.trim() || required) show({ text, isWrong: true }, value);
    else hand('');
  };

  return (
    <TimeBox
      {...box}
      label={label}
      required={required}
      value={text}
      onChangeText={(typed) => hand(typed)}
      onBlur={props.disabled ? undefined : leave}
      onPick={handTime}
      error={error || (isWrong ? timeProblem(text) : undefined)}
      fallback={fallbackTime}
      accessibilityLabel={accessibilityLabel}
      accessibilityHint="Можно ввести вручную или выбрать барабаном"
      buttonLabel={`Выбрать время: ${accessibilityLabel}`}
    />
  );
}
