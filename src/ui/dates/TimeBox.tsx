import { useState } from 'react';
import { FieldWithButton, type FieldWithButtonProps } from '@/ui/fields/FieldWithButton';
import { type TimePickerOptions, TimePickerSheet } from './TimePickerSheet';

interface TimeBoxProps extends TimePickerOptions, Omit<FieldWithButtonProps, 'icon' | 'onOpen'> {
  /** Where the drums start when the box holds no time. */
  fallback: string;
  /** Gets the time picked on the drums as HH:MM. */
  onPick: (time: string) => void;
}

/** The box of a time with its drums; what is typed is judged by the field that holds it. */
export function TimeBox(props: TimeBoxProps) {
  const { fallback, onPick, presets, showNow, minuteStep, onOpenChange, ...field } = props;
  const [open, setOpen] = useState(false);
  const pick = (time: string) => {
    onPick(time);
    setOpen(false);
  };
  return (
    <>
      <FieldWithButton
        placeholder="ЧЧ:ММ"
        maxLength={8}
        {...field}
        icon="clock-time-four-outline"
        onOpen={() => setOpen(true)}
      />
      <TimePickerSheet
        visible={open}
        value={field.value}
        fallback={fallback}
        presets={presets}
        showNow={showNow}
        minuteStep={minuteStep}
        onOpenChange={onOpenChange}
        onCancel={() => setOpen(false)}
        onConfirm={pick}
      />
    </>
  );
}
