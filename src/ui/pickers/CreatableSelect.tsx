import { type ComponentProps, useState } from 'react';
import { type Choices, useList } from '@/core/screen/useList';
import type { ReadList } from '@/core/server/lastLists';
import { useSessionStore } from '@/core/session/sessionStore';
import type { SelectOption } from '@/ui/fields/options';
import { useQuickCreate } from './creatableOptions';
import { LoadedSelect } from './LoadedSelect';
import type { QuickCreateStart } from './QuickCreateSheet';
import type { QuickCreatedEntity, QuickCreateKind } from './quickCreateKinds';

/** An option that knows its record's bare title, where the label says more. */
type TitledOption = SelectOption & { title?: string };

export const titleOption = ({ id, title }: { id: string; title: string }): SelectOption => ({
  value: id,
  label: title,
});

export interface RecordFieldProps extends Omit<ComponentProps<typeof LoadedSelect>, 'list' | 'toOption' | 'onCreate'> {
  /** Told the title with each choice, for requests that carry it beside the id. */
  onTitle?: (title: string) => void;
  /** Gets a record that was created here, after it was chosen. */
  onCreated?: (entity: QuickCreatedEntity) => void;
}

interface CreatableProps<Row> extends RecordFieldProps {
  /** Null leaves the record out. */
  toOption: (row: Row) => TitledOption | null;
  /** What the row `createLabel` creates; without it nothing can be created. */
  kind?: QuickCreateKind;
  /** What the form of a new record starts from, besides the search text. */
  start?: Omit<QuickCreateStart, 'initialTitle'>;
  /** Its title when nothing was searched for. */
  untypedTitle?: string;
  toCreatedOption?: (entity: QuickCreatedEntity) => TitledOption;
  /** False turns a created record down: it is neither offered nor chosen. */
  accepts?: (entity: QuickCreatedEntity) => boolean;
}

/** Picks one of a list that the screen holds, or creates the missing record, chooses it and reads the list again. */
export function CreatableSelect<Row>(props: CreatableProps<Row> & { list: Choices<Row> }) {
  const { list, toOption, kind, start, untypedTitle, toCreatedOption = titleOption, ...select } = props;
  const { onTitle, onCreated, accepts, ...field } = select;
  const organizationId = useSessionStore((session) => session.organizationId);
  const [sheet, openSheet] = useQuickCreate(organizationId ?? '');
  // Kept beside the list, so that the choice shows before the list is read again, and also when that fails.
  const [created, setCreated] = useState<TitledOption[]>([]);

  const loaded = (list.data ?? []).map(toOption).filter((option) => option !== null);
  const options = [...loaded, ...created];

  const choose = (option: TitledOption = { value: '', label: '' }) => {
    field.onChange(option.value);
    onTitle?.(option.title ?? option.label);
  };
  const take = (entity: QuickCreatedEntity) => {
    if (accepts && !accepts(entity)) return void list.reload();
    const option = toCreatedOption(entity);
    setCreated((before) => [...before, option]);
    choose(option);
    onCreated?.(entity);
    void list.reload();
  };

  return (
    <>
      <LoadedSelect
        {...field}
        list={{ ...list, data: list.data || created.length ? options : undefined }}
        toOption={(option) => option}
        onChange={(value) => choose(options.find((option) => option.value === value))}
        onCreate={kind && ((text) => openSheet(kind, take, text || untypedTitle, start))}
      />
      {sheet}
    </>
  );
}

interface RecordSelectProps<Row> extends CreatableProps<Row> {
  read: ReadList<Row>;
  /** Shown when the list can't be read and the server gives no text of its own. */
  fail: string;
}

/** A `CreatableSelect` that reads its list itself, by `useList`. */
export function RecordSelect<Row>({ read, fail, ...select }: RecordSelectProps<Row>) {
  const list = useList([], read, fail);
  return <CreatableSelect {...select} list={list} />;
}
