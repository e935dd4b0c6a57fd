/*
 * Starts, answers and ends calls, and reads one call, the history of an organization and the
 * servers that a connection needs. The requests that act on a call are marked urgent, while the
 * reads are not.
 */
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asNothing, asRecord } from '@/core/server/reply';

export const CALL_STATUS_LABELS = {
  ringing: 'Звоним…',
  active: 'Разговор',
  ended: 'Завершён',
  rejected: 'Отклонён',
  missed: 'Пропущен',
  canceled: 'Отменён',
  busy: 'Занято',
};

interface CallParty {
  id?: string | number;
  title?: string | null;
}

export interface CallRecord {
  id: string;
  /**
   * Any text may come here, also one that CALL_STATUS_LABELS has no label for.
   */
  status?: string | null;
  caller?: CallParty | null;
  callee?: CallParty | null;
}

/**
 * Passed on as the server sends it, so a name or credential may be null and not just absent.
 */
export interface IceServer {
  urls: string | string[];
  username?: string | null;
  credential?: string | null;
}

interface NewCall {
  callee_id: string | number;
  task_id: string | number | null;
}

/** These act on a call that rings now: later they would mean nothing, or ring somebody out of the blue. */
const NOW = { urgent: true };

export const createCall = (org: string, body: NewCall) =>
  api.post<CallRecord>(path`organizations/${org}/calls`, body, NOW).then(asRecord);

export const getCall = (id: string) => api.get<CallRecord>(path`calls/${id}`).then(asRecord);

/**
 * The undefined holds the place of the body; without it NOW would be sent as data and the call
 * would not be urgent.
 */
export const acceptCall = (id: string) => api.post<CallRecord>(path`calls/${id}/accept`, undefined, NOW).then(asRecord);

export const rejectCall = (id: string) => api.post(path`calls/${id}/reject`, undefined, NOW).then(asNothing);

export const hangupCall = (id: string) => api.post(path`calls/${id}/hangup`, undefined, NOW).then(asNothing);

/**
 * An empty answer, or one without the list, gives an empty list.
 */
export const getIceServers = () =>
  api.get<{ ice_servers?: IceServer[] | null } | null>('calls/ice').then(({ data }) => data?.ice_servers ?? []);

export const getCallHistory = (org: string, limit = 50) =>
  api.get(path`organizations/${org}/calls`, { params: { limit } }).then(asArray<CallRecord>);
