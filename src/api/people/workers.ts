import { download } from '@/api/common/download';
import { toggle } from '@/api/common/toggle';
import type { Id, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';
import { joinParts } from '@/core/text/text';

export const PAYMENT_TYPE_LABELS = {
  per_shift: 'За смену',
  per_hour: 'По часам',
  hourly: 'По часам',
  daily: 'За день',
  monthly: 'За месяц',
  piecework: 'Сдельно',
};

export const PAYMENT_TYPE_OPTIONS = [
  { value: 'per_hour', label: 'Повременно (₽/час)' },
  { value: 'per_shift', label: 'За смену (₽/день)' },
  { value: 'piecework', label: 'Сдельно' },
] as const;

export const WORKER_FIELD_LABELS = {
  name: 'Имя',
  surname: 'Фамилия',
  patronymic: 'Отчество',
  phone_number: 'Телефон',
  email: 'E-mail',
  payment_type: 'Режим оплаты',
  hourly_rate: 'Ставка',
};

export interface PersonName {
  surname?: string | null;
  name?: string | null;
  patronymic?: string | null;
}

/** All names that a person has; empty for somebody without any. */
export const personName = ({ surname, name, patronymic }: PersonName) =>
  joinParts(
    [surname, name, patronymic].map((part) => part?.trim()),
    ' ',
  );

/** An off-staff worker: paid by the timesheet, without a login of their own. */
export interface TimesheetWorker extends PersonName {
  id: Id;
  organization_id?: Id;
  phone_number?: string | null;
  email?: string | null;
  /** A value of PAYMENT_TYPE_OPTIONS; old records hold others. */
  payment_type?: string | null;
  /** For an hour or for a shift, as the payment type says. */
  hourly_rate?: Roubles | null;
  is_archived?: boolean;
  is_blocked?: boolean;
  /** Opens the worker's own page, /worker/<token>. */
  view_token?: string | null;
}

/** A worker as a choice for a crew, where the patronymic is left out. */
export const workerOption = ({ id, surname, name, phone_number }: TimesheetWorker) => ({
  value: id,
  label: personName({ surname, name }) || phone_number || 'Работник',
});

export interface WorkerBody {
  organization_id: Id;
  name: string;
  surname?: string | null;
  patronymic?: string | null;
  phone_number: string | null;
  email?: string | null;
  payment_type: string;
  hourly_rate?: Roubles | null;
}

export interface WorkerHistoryEntry {
  id: Id;
  field_name?: string | null;
  action?: string | null;
  old_value?: string | null;
  new_value?: string | null;
  actor_name?: string | null;
  created_at?: string | null;
}

interface WorkerDocument {
  id: Id;
}

export const createWorker = (body: WorkerBody) =>
  api.post<TimesheetWorker>('timesheet_workers/', body, { waits: 'Работник' }).then(asCreated);

/** The days marked before a new rate are paid by the old one. */
export const updateWorker = (id: Id, body: WorkerBody) =>
  api
    .patch(path`timesheet_workers/${id}`, body, {
      waits: 'Работник',
      after: [{ what: ['Отметка в табеле', 'Исправление табеля'] }],
    })
    .then(asNothing);

export const blockWorker = (id: Id, block: boolean) =>
  toggle(path`timesheet_workers/${id}`, 'block', block, 'Работник');

export const archiveWorker = (id: Id, archive: boolean) =>
  toggle(path`timesheet_workers/${id}`, 'archive', archive, 'Работник');

/** The server texts the worker the link to their own page: now or not at all. */
export const sendWorkerSmsLink = (id: Id) => api.post(path`timesheet_workers/${id}/send_sms_link`).then(asNothing);

export const getWorkerHistory = (id: Id) =>
  api.get(path`timesheet_workers/${id}/history`).then(asList<WorkerHistoryEntry>);

/** The list for a site pass, as a file. */
export const downloadPassList = (organization_id: Id, worker_ids: Id[]) =>
  download('timesheet_workers/pass_list', { body: { organization_id, worker_ids } });

export const getWorkerDocuments = (worker_id: Id) =>
  api.get('worker_documents/', { params: { worker_id } }).then(asList<WorkerDocument>);
