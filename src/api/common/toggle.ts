import { api } from '@/core/server/http';
import { asNothing } from '@/core/server/reply';

/** Blocks or archives a record, or takes that back: the server has a command for either way. */
export const toggle = (record: string, command: 'block' | 'archive', on: boolean, body?: object) =>
  api.patch(`${record}/${on ? command : `un${command}`}`, body).then(asNothing);
