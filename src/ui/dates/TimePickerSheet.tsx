/*
 * Lets a time be turned on two drums or taken from a chip, and hands it up only on confirmation.
 * `time` is what would be confirmed, while `start` is where the drums were last sent; a chip sets
 * both, and a turned drum changes only its half of `time`. This state lives in a component that is
 * mounted only while the sheet is visible, so each opening begins from the value given then.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Pressable, ScrollView, Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { FilterChips } from '@/ui/filters/FilterChips';
import { Sheet } from '@/ui/sheets/Sheet';
import { Drum } from './Drum';
import { formatTimeParts, HOURS, MINUTES, parseTimeParts, type TimeParts } from './timeParts';

export interface TimePickerOptions {
  /** Times offered as chips. */
  presets?: readonly string[];
  /** Offers the current time as a chip. */
  showNow?: boolean;
  /**
   * 1 or less keeps every minute. With 5 and a start at 09:07 the drum holds 00, 05, 07, 10 and so
   * on, so that the start has a row to stand on.
   */
  minuteStep?: number;
  /** Told true when the sheet opens, and false when it closes: a state to set, not events to count. */
  onOpenChange?: (open: boolean) => void;
}

interface TimePickerSheetProps extends TimePickerOptions {
  /**
   * Held by the caller: `onCancel` and `onConfirm` hide the sheet only if the caller sets this to
   * false in them.
   */
  visible: boolean;
  value?: string;
  /** Where the drums start when `value` gives no time. */
  fallback?: string;
  title?: string;
  onCancel: () => void;
  /** Gets HH:MM. */
  onConfirm: (time: string) => void;
}

const NOW = 'now';

function readClock(): TimeParts {
  const now = new Date();
  return { hours: now.getHours(), minutes: now.getMinutes() };
}
const isNow = (time: string) => time === formatTimeParts(readClock());

/** The minutes on the drum; one that is off the step has its place among them. */
const stepMinutes = (step: number, own: number) =>
  step > 1 ? MINUTES.filter((minute) => minute % step === 0 || minute === own) : MINUTES;

/** Two drums and some chips to pick a time of day with. */
export const TimePickerSheet = ({ visible, ...props }: TimePickerSheetProps) =>
  visible ? <OpenTimePicker {...props} /> : null;

function OpenTimePicker(props: Omit<TimePickerSheetProps, 'visible'>) {
  const { value, fallback = '09:00', title = 'Выбор времени', onCancel, onConfirm } = props;
  const { presets = [], showNow = true, minuteStep = 1, onOpenChange } = props;
  const styles = useStyles();
  const { colors } = useTheme();
  // The drums watch this object's identity: a new one makes them jump, even to the same time. A
  // value that doesn't read gives way to the fallback, and that to 9:00.
  const [start, setStart] = useState<TimeParts>(
    () => parseTimeParts(value) ?? parseTimeParts(fallback) ?? { hours: 9, minutes: 0 },
  );
  // After a jump both drums may report before the next render, so their updates build on the state
  // before them; spreading `time` itself could undo the other half.
  const [time, setTime] = useState(start);
  const text = formatTimeParts(time);

  // Calls the latest `onOpenChange` without making the effect depend on it, so the effect follows
  // mounting and unmounting alone. Its clean-up is what reports the closing after a confirmed
  // time.
  const tell = useEffectEvent((open: boolean) => onOpenChange?.(open));
  useEffect(() => {
    tell(true);
    return () => tell(false);
  }, []);

  // Reports the closing before the caller hears of the cancel; the clean-up reports false once
  // more when the sheet goes.
  const dismiss = () => {
    onOpenChange?.(false);
    onCancel();
  };
  // `time` is set here at once, because the drums reach the new start only later, in a timer.
  const jumpTo = (chip: string) => {
    const wanted = (chip === NOW ? undefined : parseTimeParts(chip)) ?? readClock();
    setStart(wanted);
    setTime(wanted);
  };

  const times = presets.filter((preset) => parseTimeParts(preset));
  const chips = [
    ...(showNow ? [{ value: NOW, label: 'Сейчас' }] : []),
    ...times.map((preset) => ({ value: preset, label: preset })),
  ];
  // A preset is marked only when it is written just as `text` is, as HH:MM. If it is also the
  // current time, the preset wins over the chip for now.
  const chosen = times.includes(text) ? text : isNow(text) ? NOW : '';

  return (
    <Sheet title={title} closeLabel="Закрыть выбор времени" onClose={dismiss} style={styles.sheet}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.blocks}>
        {chips.length > 0 && <FilterChips options={chips} value={chosen} onChange={jumpTo} padded={false} />}
        <View style={styles.drums}>
          <Drum
            label="Часы"
            values={HOURS}
            value={time.hours}
            start={start}
            startAt={start.hours}
            onChange={(hours) => setTime((before) => ({ ...before, hours }))}
          />
          <Text style={styles.colon}>:</Text>
          <Drum
            label="Минуты"
            values={stepMinutes(minuteStep, start.minutes)}
            value={time.minutes}
            start={start}
            startAt={start.minutes}
            onChange={(minutes) => setTime((before) => ({ ...before, minutes }))}
          />
        </View>
      </ScrollView>
      <View style={styles.actions}>
        <Pressable role="button" accessibilityLabel="Отмена выбора времени" style={styles.action} onPress={dismiss}>
          <Text style={styles.cancel}>Отмена</Text>
        </Pressable>
        <Pressable role="button" style={[styles.action, styles.done]} onPress={() => onConfirm(text)}>
          <Icon name="check" size={18} color={colors.buttonText} />
          <Text style={styles.doneText}>Готово</Text>
        </Pressable>
      </View>
    </Sheet>
  );
}

/**
 * The scroller may shrink and the buttons stand outside it, so in a low window the drums scroll
 * and the buttons keep their place.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  sheet: { maxWidth: 420, maxHeight: '92%' },
  scroller: { flexGrow: 0, flexShrink: 1 },
  blocks: { gap: 12 },
  drums: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  // Level with the chosen numbers, which stand below the middle by half a caption.
  colon: { marginTop: 20, fontSize: 22, fontWeight: '700', color: colors.text },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8, marginTop: 12 },
  action: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 16,
  },
  cancel: { fontSize: fonts.md, color: colors.textSecondary },
  done: { borderRadius: sizes.radiusSm, backgroundColor: colors.button },
  doneText: { fontSize: fonts.md, fontWeight: '600', color: colors.buttonText },
}));
