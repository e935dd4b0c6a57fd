/*
 * Joins the closed picker box with a sheet of all options, and holds whether that sheet is open. A
 * value that isn't offered shows as itself unless the owner gives `unlisted`.
 */
import { useState } from 'react';
import { OptionSheet } from './OptionSheet';
import { PickerBox, type PickerProps } from './PickerBox';

/** Picks one of a few. */
export function SelectField(props: PickerProps & { disabled?: boolean }) {
  const [open, setOpen] = useState(false);
  const pick = (value: string) => {
    props.onChange(value);
    // The sheet merely reports a pick, so it is closed here.
    setOpen(false);
  };
  return (
    <>
      <PickerBox
        unlisted={props.value ?? undefined}
        {...props}
        icon="chevron-down"
        iconSize={20}
        onOpen={() => setOpen(true)}
      />
      {open && (
        <OptionSheet
          title={props.label}
          options={props.options}
          value={props.value}
          emptyText="Нет вариантов"
          checked
          onPick={pick}
          onClose={() => setOpen(false)}
        />
      )}
    </>
  );
}
