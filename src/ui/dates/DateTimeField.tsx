import { useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import type { LabelProps } from '@/ui/fields/Label';
import { useTyped } from '@/ui/fields/useTyped';
import { DateField } from './DateField';
import { joinMoment, type MomentTexts, momentProblems, splitMoment } from './localDateTime';
import { TimeBox } from './TimeBox';
import { formatTimeParts, parseTimeParts } from './timeParts';

interface DateTimeFieldProps extends LabelProps {
  /** A text that begins with YYYY-MM-DD, with or without a time, or the empty text. */
  value: string;
  /**
   * Gets YYYY-MM-DDTHH:MM:00, or the empty text. When that is empty because something typed doesn't read or is 31.02,
   * `problem` says so: a form where the moment may be left out stops its save by it.
   */
  onChangeText: (moment: string, problem?: string) => void;
  error?: string;
  /** The time shown while the value has none. */
  defaultTime?: string;
  style?: StyleProp<ViewStyle>;
}

/** A moment by the device's clock: a date and a time side by side. */
export function DateTimeField(props: DateTimeFieldProps) {
  const { value, onChangeText, label = 'Дата и время', required, error, defaultTime = '18:00', style } = props;
  const styles = useStyles();
  const [moment, show] = useTyped(value, (given) => splitMoment(given, defaultTime));
  const [isDateLeft, setDateLeft] = useState(false);
  const problems = momentProblems(moment);

  const change = (part: Partial<MomentTexts>) => {
    const next = { ...moment, ...part };
    const joined = joinMoment(next);
    const { date, time } = momentProblems(next);
    show(next, joined);
    onChangeText(joined, date ?? time);
  };
  const changeDate = (date: string) => {
    setDateLeft(false);
    change({ date });
  };
  const leaveTime = () => {
    const time = parseTimeParts(moment.time);
    if (time) change({ time: formatTimeParts(time) });
  };

  return (
    <View style={[styles.row, style]}>
      <DateField
        label={label}
        required={required}
        value={moment.date}
        onChangeText={changeDate}
        onBlur={() => setDateLeft(true)}
        error={error || (isDateLeft ? problems.date : undefined)}
        style={styles.date}
      />
      <TimeBox
        label="Время"
        value={moment.time}
        onChangeText={(time) => change({ time })}
        onBlur={leaveTime}
        onPick={(time) => change({ time })}
        error={problems.time}
        fallback={defaultTime}
        buttonLabel="Выбрать время"
        style={styles.time}
      />
    </View>
  );
}

const useStyles = createStyles(() => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 10 },
  date: { flexGrow: 1, flexBasis: 180 },
  time: { width: 132 },
}));
