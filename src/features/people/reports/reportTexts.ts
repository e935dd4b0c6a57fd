import { REPORT_STATUS_LABELS, type WorkerReport } from '@/api/people/workerReports';
import { labelOf } from '@/core/text/text';

export const CLOSED_REPORT = 'Отчёт отправлен — кадры и удаление недоступны.';

export const statusOf = (report: WorkerReport) => report.status || 'draft';
export const isDraft = (report: WorkerReport) => statusOf(report) === 'draft';
export const statusLabel = (report: WorkerReport) => labelOf(REPORT_STATUS_LABELS, statusOf(report));

export const authorOf = (report: WorkerReport) => report.author_worker_name || report.author_user_name;

/** The filled and the required slots: "1/2", "1 из 2". */
export const framesCount = (report: WorkerReport, between: string) =>
  `${report.filled_count ?? 0}${between}${report.required_count ?? 0}`;

/** What a report is sent and made into an act by, as its card shows it. */
export const contentsOf = (report: WorkerReport | null) => [
  report && statusOf(report),
  report?.work_object_title,
  report?.work_order_title,
  report?.note,
  report?.photos?.map(({ id, checklist_slot }) => [id, checklist_slot]),
];

export const actMention = ({ converted_document_number: number }: WorkerReport) => number && `акт ${number}`;
