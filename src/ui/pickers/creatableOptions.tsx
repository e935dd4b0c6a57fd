import { useState } from 'react';
import type { SelectOption } from '@/ui/fields/options';
import { QuickCreateSheet, type QuickCreateStart } from './QuickCreateSheet';
import type { QuickCreatedEntity, QuickCreateKind } from './quickCreateKinds';

type OnCreated = (entity: QuickCreatedEntity) => void;
type Extra = Omit<QuickCreateStart, 'initialTitle'>;

/** One sheet for records of any kind: the element to place in the view, and what opens it. */
export function useQuickCreate(organizationId: string) {
  const [opening, setOpening] = useState<QuickCreateStart & { kind: QuickCreateKind; onCreated: OnCreated }>();
  const open = (kind: QuickCreateKind, onCreated: OnCreated, initialTitle?: string, extra?: Extra) =>
    setOpening({ ...extra, kind, onCreated, initialTitle });
  const close = () => setOpening(undefined);
  const element =
    opening && organizationId ? (
      <QuickCreateSheet visible {...opening} organizationId={organizationId} onClose={close} />
    ) : null;
  return [element, open] as const;
}

interface Creatable<Row> {
  organizationId: string;
  kind: QuickCreateKind;
  /** The loaded records. */
  base: readonly Row[];
  toOption: (row: Row) => SelectOption;
  /** Null leaves the record out; without it the option is made of the id and the title. */
  toCreatedOption?: (entity: QuickCreatedEntity) => SelectOption | null;
}

const plainOption = ({ id, title }: QuickCreatedEntity): SelectOption | null => ({ value: id, label: title });

/** The options of a picker that can create what it misses: the loaded records, then those created through it. */
export function useCreatableOptions<Row>(picker: Creatable<Row>) {
  const { organizationId, kind, base, toOption, toCreatedOption = plainOption } = picker;
  const [created, setCreated] = useState<QuickCreatedEntity[]>([]);
  const [element, openSheet] = useQuickCreate(organizationId);
  const open = (onCreated: OnCreated, initialTitle?: string, extra?: Extra) => {
    const add: OnCreated = (entity) => {
      setCreated((before) => [...before, entity]);
      onCreated(entity);
    };
    openSheet(kind, add, initialTitle, extra);
  };
  const options = [...base.map(toOption), ...created.map(toCreatedOption).filter((option) => option !== null)];
  return { options, open, element };
}
