import { useState } from 'react';
import type { OrgUser } from '@/api/admin/admin';
import type { Choices } from '@/core/screen/useList';

export interface TabProps {
  /** The tab's create button was pressed: the form of a new record is open. */
  creating: boolean;
  onClose: () => void;
  search: string;
  onSearch: (text: string) => void;
}

/** The tabs that follow the daily work also know everybody whom their records point to. */
export interface OpsTabProps extends TabProps {
  users: Choices<OrgUser>;
}

/** Whether the form is open: for a new record, or for the one that is edited. */
export function useEdited<Item>({ creating, onClose }: TabProps) {
  const [edited, setEdited] = useState<Item>();
  // The late reply to another press must not put its record under what is typed by now.
  const edit = (item: Item) => setEdited((open) => open ?? item);
  const close = () => {
    setEdited(undefined);
    onClose();
  };
  // A form of a new record that is open stays one, though the reply to an earlier press names a record.
  return { open: creating || edited !== undefined, edited: creating ? undefined : edited, edit, close };
}
