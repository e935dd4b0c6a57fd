/*
 * Lays out the inputs of a shift and holds no values itself. Each input is wired by asking the
 * caller's field function for its value and change handler, so the caller's form stays the only
 * owner of the texts.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { TimeField } from '@/ui/dates/TimeField';
import { LunchField } from './LunchField';
import { END_TIME_PRESETS, type ShiftTexts, START_TIME_PRESETS } from './workRange';

interface ShiftFieldsProps {
  /**
   * Called during render with "start", "end" and "lunch"; the result is spread onto the input.
   */
  field: (name: keyof ShiftTexts) => { value: string; onChangeText: (text: string) => void };
  /**
   * Hints only: they are not put into the form, so an empty time stays empty.
   */
  placeholders: { start: string; end: string };
  /** The drums of either time open or close. */
  onOpenChange?: (open: boolean) => void;
}

/** Arrival, leaving and lunch of a worked day. */
export function ShiftFields({ field, placeholders, onOpenChange }: ShiftFieldsProps) {
  const styles = useStyles();
  return (
    <>
      <View style={styles.times}>
        <TimeField
          {...field('start')}
          label="Приход"
          accessibilityLabel="Время прихода"
          placeholder={placeholders.start}
          presets={START_TIME_PRESETS}
          onOpenChange={onOpenChange}
          style={styles.time}
        />
        <TimeField
          {...field('end')}
          label="Уход"
          accessibilityLabel="Время ухода"
          placeholder={placeholders.end}
          presets={END_TIME_PRESETS}
          fallbackTime="18:00"
          onOpenChange={onOpenChange}
          style={styles.time}
        />
      </View>
      <LunchField {...field('lunch')} />
    </>
  );
}

/**
 * The two times share a row and grow equally from 130 wide; where both do not fit, the second
 * wraps below.
 */
const useStyles = createStyles(({ sizes }) => ({
  times: { flexDirection: 'row', flexWrap: 'wrap', gap: sizes.gap },
  time: { flexGrow: 1, flexBasis: 130 },
}));
