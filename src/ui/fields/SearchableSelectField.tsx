/*
 * Joins a closed picker box with a sheet that filters its options by a typed text and may offer to
 * create a missing record. The open state and the search live here, above the sheet, so the search
 * outlasts a plain closing and is cleared by a pick or a creation. Openings and closings go
 * through `show`, which keeps the owner informed.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Pressable, Text, TextInput } from 'react-native';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { nameOfId } from '@/core/queue/knownNames';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { useFieldStyles } from './fieldStyles';
import { OptionSheet } from './OptionSheet';
import { uniqueOptions } from './options';
import { PickerBox, type PickerProps } from './PickerBox';

interface SearchableSelectFieldProps extends PickerProps {
  searchPlaceholder?: string;
  emptyText?: string;
  /** Offers to create what is missing; gets the trimmed search text. */
  onCreate?: (text: string) => void;
  createLabel?: string;
  onOpenChange?: (open: boolean) => void;
}

/** Picks one of many by a search, or starts the creation of a missing one. */
export function SearchableSelectField(props: SearchableSelectFieldProps) {
  const {
    searchPlaceholder = 'Поиск…',
    emptyText = 'Ничего не найдено',
    onCreate,
    createLabel = 'Создать',
    onOpenChange,
  } = props;
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');

  const show = (next: boolean) => {
    setOpen(next);
    onOpenChange?.(next);
  };
  // A form that hides under the list must come back also when this field goes while it is open.
  const leave = useEffectEvent(() => {
    // Tells nothing when the list is already closed, since `show` has reported that.
    if (open) onOpenChange?.(false);
  });
  // Runs at unmounting alone; the effect event still sees the latest `open` and `onOpenChange`,
  // which a plain closure from the first render wouldn't.
  useEffect(() => () => leave(), []);
  const pick = (value: string) => {
    setSearch('');
    props.onChange(value);
    show(false);
  };
  const create = () => {
    setSearch('');
    show(false);
    // `search` is still the text of this render, so clearing the state above doesn't empty it;
    // "емкость " is handed over as "емкость".
    onCreate?.(search.trim());
  };

  // " КАТ " becomes "кат" and finds "Каток", but "емкость" doesn't find "Ёмкость", as е and ё stay
  // different letters. A blank search matches every option.
  const wanted = search.trim().toLowerCase();
  // Repeats go before the search, so the label of a dropped repeat can't be found. This full count
  // also decides on the tall sheet, which keeps its height while rows drop out.
  const options = uniqueOptions(props.options);
  const found = options.filter(({ label }) =>
    String(label ?? '')
      .toLowerCase()
      .includes(wanted),
  );
  return (
    <>
      <PickerBox
        {...props}
        unlisted={props.unlisted ?? (props.value ? nameOfId(props.value) : undefined)}
        icon="magnify"
        iconSize={18}
        onOpen={() => show(true)}
      />
      {open && (
        <OptionSheet
          title={props.label}
          options={found}
          value={props.value}
          emptyText={emptyText}
          tall={options.length > 8}
          onPick={pick}
          onClose={() => show(false)}
        >
          <TextInput
            autoFocus
            value={search}
            onChangeText={setSearch}
            placeholder={searchPlaceholder}
            placeholderTextColor={colors.placeholder}
            accessibilityLabel={searchPlaceholder}
            autoCorrect={false}
            style={field.input}
          />
          {onCreate && (
            <Pressable
              {...tapsOnce}
              style={styles.create}
              role="button"
              accessibilityLabel={createLabel}
              onPress={create}
            >
              <Text style={styles.createText}>＋ {createLabel}</Text>
              <Icon name="plus" size={20} color={colors.link} />
            </Pressable>
          )}
        </OptionSheet>
      )}
    </>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  create: { minHeight: 48, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  createText: { flexShrink: 1, fontSize: fonts.lg, fontWeight: '600', color: colors.link },
}));
