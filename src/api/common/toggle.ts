import { api } from '@/core/server/http';
import { asNothing } from '@/core/server/reply';

/** Blocks or archives a record, or takes that back: the server has a command for either way. It may wait. */
export const toggle = (record: string, command: 'block' | 'archive', on: boolean, waits: string, body?: object) =>
  api.patch(`${record}/${on ? command : `un${command}`}`, body, { waits }).then(asNothing);
