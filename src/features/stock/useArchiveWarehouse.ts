/*
 * Sends the opposite of the warehouse's present archive flag, with its id as the action's key, and
 * hands over the caller's reload to bring the list up to date.
 */
import { archiveWarehouse, type Warehouse } from '@/api/materials';
import { useAction } from '@/core/useAction';

/** Moves a warehouse to the archive, or back from it. */
export function useArchiveWarehouse(reload: () => Promise<void>) {
  const action = useAction();
  const toggle = ({ id, is_archived }: Warehouse) =>
    action.run({
      key: id,
      send: (org) => archiveWarehouse(org, id, !is_archived),
      done: is_archived ? 'Склад возвращён из архива' : 'Склад в архиве',
      fail: 'Не удалось изменить',
      then: reload,
    });
  return { toggle, busy: action.busy };
}
