import type { Id } from '@/api/common/types';
import type { Change } from '@/core/screen/useAction';
import type { IconName } from '@/ui/controls/Icon';

export interface RowButton {
  icon: IconName;
  label: string;
  color?: string;
  /** What it changes. The list is read again afterwards, unless `then` says otherwise. */
  change?: Omit<Change<unknown>, 'record'>;
  /** The change goes by what the row says: it is made only while that still holds. */
  judges?: boolean;
  /** Or what else it does. */
  onPress?: () => unknown;
}

interface Blockable {
  id: Id;
  is_blocked?: boolean;
}

interface Lock {
  send: (id: Id, block: boolean) => Promise<unknown>;
  fail?: string;
  /** Asks first: whom or what it blocks, and what comes of it. */
  ask?: { what: string; message: string };
}

export const EDIT = { icon: 'pencil-outline', label: 'Изменить' } as const;

/** Blocks a record, or unblocks a blocked one. */
export function lockButton({ id, is_blocked = false }: Blockable, { send, fail = 'Ошибка', ask }: Lock): RowButton {
  const label = is_blocked ? 'Разблокировать' : 'Заблокировать';
  return {
    icon: is_blocked ? 'lock-open-variant-outline' : 'lock-outline',
    label,
    change: {
      ask: ask && {
        title: `${label} ${ask.what}?`,
        message: ask.message,
        confirmText: label,
        destructive: !is_blocked,
      },
      send: () => send(id, !is_blocked),
      fail,
    },
  };
}

/** The lock of the tabs that follow the daily work: it names what it blocks, and always asks. */
export function opsLock(record: Blockable, what: string, message: string, send: Lock['send']): RowButton {
  const lock = lockButton(record, { send, ask: { what, message }, fail: 'Не удалось изменить' });
  return {
    ...lock,
    icon: record.is_blocked ? 'lock-open-variant' : 'lock-outline',
    label: `${lock.label} ${what}`,
  };
}
