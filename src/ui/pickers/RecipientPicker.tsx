/*
 * Turns a single reference text such as "worker:17" into two controls, a row of type chips and a
 * select, and turns the user's choice back into such a text. The parent owns the value; the picker
 * keeps just the type in state, so the type outlives a cleared value. A pick in the select and a
 * record made in the creation sheet both go through `choose`, which joins the id with the type
 * shown. A value set from outside is parsed in an effect that moves the type along with it.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Text, View } from 'react-native';
import { getOrgUsers } from '@/api/admin/admin';
import type { RecipientType } from '@/api/common/types';
import { type Counterparty, getCounterparties } from '@/api/people/counterparties';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { useList } from '@/core/screen/useList';
import { joinParts } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { Label } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useCreatableOptions } from './creatableOptions';
import { LoadedSelect } from './LoadedSelect';
import type { EntityType, QuickCreatedEntity } from './quickCreateKinds';
import {
  parseRecipient,
  RECIPIENT_HINTS,
  RECIPIENT_TYPES,
  type RecipientRef,
  recipientTypeLabel,
  serializeRecipient,
  userDisplayName,
  workerDisplayName,
} from './recipientRefs';

/** What is known of a counterparty that the organization may not have yet, as from a receipt. */
export interface CounterpartySuggestion {
  title?: string;
  /**
   * Goes into the form as its `second` text, and the phone as its `third`: those are the names the
   * counterparty form gives these two inputs.
   */
  inn?: string;
  phone?: string;
  address?: string;
  entityType?: EntityType;
}

interface RecipientPickerProps {
  /**
   * Needed for creating records: with an empty one the creation sheet is not drawn. The list hooks
   * here are not given it.
   */
  organizationId: string;
  /**
   * Text that does not parse counts as no choice.
   */
  value: RecipientRef | null;
  /** Gets null when another type is tapped: the choice goes with its type. */
  onChange: (value: RecipientRef | null) => void;
  /** Told the type that is tapped, and that of each new value. */
  onTypeChange?: (type: RecipientType) => void;
  /**
   * The order matters: the first one is shown when there is no value or when its type is not among
   * these.
   */
  types?: readonly RecipientType[];
  label?: string;
  required?: boolean;
  /** Stands in place of what the type says about itself. */
  hint?: string;
  onOpenChange?: (open: boolean) => void;
  /** Fills the form of a counterparty created from here. */
  suggestedCounterparty?: CounterpartySuggestion;
  /** Stands in place of the loaded ones. */
  counterpartiesOverride?: readonly Counterparty[];
  /**
   * Runs after `onChange` has been given the new record.
   */
  onCounterpartyCreated?: () => void;
}

/** Picks whom goods, tools or money go to: first the type, then one of that type. */
export function RecipientPicker(props: RecipientPickerProps) {
  const { organizationId, value, onChange, onTypeChange, types = RECIPIENT_TYPES, label = 'Кому' } = props;
  const { suggestedCounterparty: suggested = {}, counterpartiesOverride } = props;
  const styles = useStyles();

  const chosen = parseRecipient(value);
  const [current, setCurrent] = useState(chosen?.type);
  // Derived on each render, not stored, so it stays within `types`. With types ['worker', 'user']
  // and the value 'counterparty:5', `current` is 'counterparty' but 'worker' is shown. An empty
  // `types` also gives 'worker'.
  const type = types.find((offered) => offered === current) ?? types[0] ?? 'worker';
  const changeType = (next: RecipientType) => {
    setCurrent(next);
    onTypeChange?.(next);
  };
  // Lets the effect call the latest `onTypeChange` without depending on it; as a dependency, a
  // callback made anew by the parent would rerun the effect on each of its renders.
  const follow = useEffectEvent(changeType);
  // Also runs on mount, so the parent hears the type of the starting value. A null is skipped:
  // that is what keeps the tapped type in place after the tap has cleared the value.
  useEffect(() => {
    const next = parseRecipient(value)?.type;
    if (next) follow(next);
  }, [value]);

  const workers = useList([], getTimesheetWorkers, 'Не удалось загрузить внештатных лиц');
  const users = useList([], getOrgUsers, 'Не удалось загрузить сотрудников');
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');

  // The filter touches loaded records alone; people created here are appended by the hook
  // afterwards.
  const workerOptions = useCreatableOptions({
    organizationId,
    kind: 'worker',
    base: (workers.data ?? []).filter((worker) => !worker.is_archived && !worker.is_blocked),
    toOption: (worker) => ({ value: worker.id, label: joinParts([workerDisplayName(worker), worker.phone_number]) }),
  });
  // An empty override still counts as given, since `??` passes over null and undefined only: the
  // picker then offers no loaded counterparties.
  const counterpartyOptions = useCreatableOptions({
    organizationId,
    kind: 'counterparty',
    base: (counterpartiesOverride ?? counterparties.data ?? []).filter(({ is_archived }) => !is_archived),
    toOption: ({ id, title }) => ({ value: id, label: title }),
  });
  const userOptions = (users.data ?? [])
    .filter(({ is_blocked }) => !is_blocked)
    .map((user) => ({ value: user.id, label: userDisplayName(user) }));

  // An empty id clears the choice. The sheet keeps the callback it was opened with, so a created
  // record gets the type that was shown at that moment.
  const choose = (id: string) => onChange(id ? serializeRecipient(type, id) : null);
  const createWorker = (text: string) => workerOptions.open(({ id }) => choose(id), text);
  const createCounterparty = (text: string) => {
    const { title, inn: second, phone: third, address, entityType } = suggested;
    const take = ({ id }: QuickCreatedEntity) => {
      choose(id);
      props.onCounterpartyCreated?.();
    };
    // Text typed in the search wins over the suggested title, which fills in when that text is
    // empty.
    counterpartyOptions.open(take, text || title, { initialValues: { second, third, address, entityType } });
  };

  // Dresses the override as a finished list, so that a pending or failed request for the loaded
  // counterparties neither blocks nor replaces it.
  const given = { ...counterparties, data: counterpartiesOverride, loading: false, error: undefined };
  // One entry is taken by type, and what is left in `select` goes to the select as props. The user
  // entry has no `createLabel` or `onCreate`, so users cannot be created from here.
  const { load, options, ...select } = {
    worker: {
      load: workers,
      options: workerOptions.options,
      createLabel: 'Создать человека',
      onCreate: createWorker,
    },
    user: { load: users, options: userOptions },
    counterparty: {
      load: counterpartiesOverride ? given : counterparties,
      options: counterpartyOptions.options,
      createLabel: 'Создать контрагента',
      onCreate: createCounterparty,
    },
  }[type];

  // The select is keyed by type, so a switch mounts a new one and no inner state carries over. Its
  // data stays undefined until the list has loaded or an option exists, which lets it tell "not
  // here yet" from "empty". Its value is null while the reference belongs to another type than the
  // one shown.
  return (
    <View>
      <Label label={label} required={props.required ?? true} />
      <FilterChips
        options={types.map((offered) => ({ value: offered, label: recipientTypeLabel(offered) }))}
        value={type}
        onChange={(next) => {
          changeType(next);
          // Without this the parent would keep a reference of the former type while the select
          // shows nothing chosen.
          onChange(null);
        }}
        padded={false}
        style={styles.chips}
      />
      <LoadedSelect
        key={type}
        {...select}
        list={{ ...load, data: load.data || options.length ? options : undefined }}
        toOption={(option) => option}
        label={recipientTypeLabel(type)}
        required={props.required ?? true}
        value={chosen?.type === type ? chosen.id : null}
        onChange={choose}
        onOpenChange={props.onOpenChange}
      />
      <Text style={styles.hint}>{props.hint || RECIPIENT_HINTS[type]}</Text>
      {workerOptions.element}
      {counterpartyOptions.element}
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  chips: { paddingBottom: 8 },
  hint: { marginTop: 6, fontSize: fonts.sm, color: colors.textSecondary },
}));
