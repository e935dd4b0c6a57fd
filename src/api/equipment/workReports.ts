/*
 * Lists, creates, confirms and cancels the shift reports of machines, and downloads one as PDF.
 * Creating differs from the other calls: it alone passes a `waits` label and the order
 * AFTER_NORMS. That label is the same text that rentals.ts names in its `after` when a contract is
 * closed or cancelled, so the two must change together. Confirmed reports are what
 * `buildRentalAct` makes the lines of an act from.
 */
import { download } from '@/api/common/download';
import type { Id, IsoDate } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';
import type { EquipmentQuery } from './equipment';
import { AFTER_NORMS } from './equipmentFuel';

export const WORK_REPORT_STATUS_LABELS = {
  draft: 'Черновик',
  confirmed: 'Подтверждён',
  canceled: 'Отменён',
};

/**
 * Every key is required: an unknown reading is passed as null, while the machine, the object and
 * the shift admit no null.
 */
export interface WorkReportPayload {
  equipment_id: Id;
  work_object_id: Id;
  /** The contract that the work is billed to, and its customer. */
  rental_contract_id: Id | null;
  customer_counterparty_id: Id | null;
  doc_date: IsoDate | null;
  shift_type: 'day' | 'night' | 'evening';
  driver_name: string | null;
  hour_meter_start: number | null;
  hour_meter_end: number | null;
  worked_hours: number | null;
  odometer_start: number | null;
  odometer_end: number | null;
  distance_km: number | null;
  /** Litres. */
  fuel_start: number | null;
  fuel_refueled: number | null;
  fuel_end: number | null;
  comment: string | null;
}

/** What one machine did in one shift. */
export interface WorkReport {
  id: Id;
  number?: string | null;
  /** A key of WORK_REPORT_STATUS_LABELS. */
  status: string;
  equipment_id: Id;
  equipment_title?: string | null;
  inventory_number?: string | null;
  work_object_title?: string | null;
  doc_date?: IsoDate | null;
  driver_name?: string | null;
  worked_hours?: number | null;
  distance_km?: number | null;
  /** Litres burnt, and what the norm allows. */
  fuel_actual?: number | null;
  fuel_norm?: number | null;
}

export const getWorkReports = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/work-reports`, { params }).then(asList<WorkReport>);

export const createWorkReport = (org: Id, body: WorkReportPayload) =>
  api
    .post<WorkReport>(path`organizations/${org}/equipment/work-reports`, body, {
      waits: 'Рапорт о работе техники',
      after: AFTER_NORMS,
    })
    .then(asCreated);

/**
 * As with a create, the result is null when the server answers nothing, so a caller must not count
 * on getting the confirmed report back.
 */
export const confirmWorkReport = (org: Id, id: Id) =>
  api.post<WorkReport>(path`organizations/${org}/equipment/work-reports/${id}/confirm`, {}).then(asCreated);

export const cancelWorkReport = (org: Id, id: Id, reason: string) =>
  api.post(path`organizations/${org}/equipment/work-reports/${id}/cancel`, { reason }).then(asNothing);

export const downloadWorkReportPdf = (org: Id, id: Id) =>
  download(path`organizations/${org}/equipment/work-reports/${id}/pdf`);
