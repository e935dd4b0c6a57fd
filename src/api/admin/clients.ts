import { toggle } from '@/api/common/toggle';
import type { Id, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';

export const APPEAL_STAGE_LABELS = {
  created: 'Создано',
  processing: 'В обработке',
  at_working: 'В работе',
  finished: 'Завершено',
} as const;

export const APPEAL_TYPE_LABELS = { site: 'Сайт', visit: 'Визит', call: 'Звонок', client_1c: 'Клиент 1С' } as const;

/** A client's request. */
export interface Appeal {
  id: Id;
  object?: string | null;
  info?: string | null;
  /** Missing counts as opened. */
  status?: 'opened' | 'closed';
  /** A key of `APPEAL_STAGE_LABELS`; missing counts as created. */
  stage?: string;
  /** A key of `APPEAL_TYPE_LABELS`. */
  type?: string;
  client_id?: Id;
  /** Whole roubles. */
  price?: Roubles | null;
  city?: string | null;
  street?: string | null;
  /** House and apartment. */
  apart?: string | null;
  created_at?: string | null;
}

export interface AppealBody {
  client_id: Id;
  object: string;
  info: string;
  price: Roubles;
  city: string;
  street: string;
  apart: string;
  type: string;
}

type Query = Record<string, string>;

export const getAppeals = (params: Query = {}) => api.get('appeals/', { params }).then(asList<Appeal>);

export const createAppeal = (appeal: AppealBody) =>
  api.post('appeals/', appeal, { waits: 'Обращение' }).then(asNothing);

/** Moves a request on from where it stands now, so it never waits for a connection. */
export const appealAction = (id: Id, action: 'process' | 'work' | 'finish' | 'close') =>
  api.patch(path`appeals/${id}/${action}`).then(asNothing);

/** What a client thinks of the work. The server calls these records estimates. */
export interface ClientRating {
  id: Id;
  /** 0 to 5, fractions allowed. */
  score?: number | null;
  client_id?: Id;
  positive?: string | null;
  negative?: string | null;
  created_at?: string | null;
  /** Hidden from clients. */
  is_blocked?: boolean;
}

export const getEstimates = (params: Query = {}) => api.get('estimates/', { params }).then(asList<ClientRating>);

export const createEstimate = (rating: {
  client_id: Id;
  score: number;
  positive: string | null;
  negative: string | null;
}) => api.post('estimates/', rating, { waits: 'Оценка' }).then(asNothing);

export const blockEstimate = (id: Id, block: boolean) => toggle(path`estimates/${id}`, 'block', block, 'Оценка');
