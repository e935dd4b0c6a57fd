import type { Id } from '@/api/types';
import { lockButton, type RowButton } from './rowButtons';

/** The lock of the tabs that follow the daily work: it names what it blocks, and always asks. */
export function opsLock(
  record: { id: Id; is_blocked?: boolean },
  what: string,
  message: string,
  send: (id: Id, block: boolean) => Promise<unknown>,
): RowButton {
  const lock = lockButton(record, { send, ask: { what, message }, fail: 'Не удалось изменить' });
  return {
    ...lock,
    icon: record.is_blocked ? 'lock-open-variant' : 'lock-outline',
    label: `${lock.label} ${what}`,
  };
}
