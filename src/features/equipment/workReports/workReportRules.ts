/*
 * Holds the rules of work reports apart from the screen: how typed texts become a request body,
 * and how a stored report is filtered and put into a row. Sheet and body settle on the contract
 * through the same pair of functions, contractsFor and chosenContract, so what is shown as chosen
 * is also what is sent. The functions keep no state and make no requests.
 */
import type { Id } from '@/api/common/types';
import type { RentalContract } from '@/api/equipment/rentals';
import { WORK_REPORT_STATUS_LABELS, type WorkReport, type WorkReportPayload } from '@/api/equipment/workReports';
import { dayRu } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { type Reading, readAll, readDate, readNumber } from '@/core/text/read';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import type { RecordRowProps } from '@/ui/lists/RecordRow';

/**
 * With "as const" the value that reportBody finds here has one of three literal types instead of
 * any string.
 */
export const SHIFT_OPTIONS = [
  { value: 'day', label: 'День' },
  { value: 'night', label: 'Ночь' },
  { value: 'evening', label: 'Вечер' },
] as const;

/**
 * The labels also name the field in error messages: "40 л" typed as fuel_end gives "Остаток на
 * конец: укажите число". A new figure needs an entry here, a text in EMPTY_REPORT and a line in
 * reportBody.
 */
export const FIGURE_LABELS = {
  hour_meter_start: 'Моточасы на начало',
  hour_meter_end: 'Моточасы на конец',
  worked_hours: 'Отработано, ч',
  odometer_start: 'Одометр на начало',
  odometer_end: 'Одометр на конец',
  distance_km: 'Пробег, км',
  fuel_start: 'Остаток на начало',
  fuel_refueled: 'Заправлено',
  fuel_end: 'Остаток на конец',
};

export type Figure = keyof typeof FIGURE_LABELS;

/**
 * Numbers and dates are strings too, since the form keeps them as typed until reportBody reads
 * them.
 */
export const EMPTY_REPORT = {
  equipment_id: '',
  rental_contract_id: '',
  work_object_id: '',
  doc_date: '',
  shift_type: 'day',
  driver_name: '',
  hour_meter_start: '',
  hour_meter_end: '',
  worked_hours: '',
  odometer_start: '',
  odometer_end: '',
  distance_km: '',
  fuel_start: '',
  fuel_refueled: '',
  fuel_end: '',
  comment: '',
};

export type ReportTexts = typeof EMPTY_REPORT;

/** Those that a machine's work can be billed to; all of them until a machine is chosen. */
export const contractsFor = (contracts: readonly RentalContract[], machineId: Id) =>
  contracts.filter(({ equipment_id }) => !machineId || equipment_id === machineId);

/** A contract that was chosen for another machine doesn't count. */
export const chosenContract = (contracts: readonly RentalContract[], texts: ReportTexts) =>
  contractsFor(contracts, texts.equipment_id).find(({ id }) => id === texts.rental_contract_id);

/** The figures go as typed: hours, distance and fuel are the server's to work out. */
export function reportBody(texts: ReportTexts, contracts: readonly RentalContract[]): Reading<WorkReportPayload> {
  // An empty id means that nothing was chosen.
  const required = (id: Id, error: string): Reading<Id> => (id ? { value: id } : { error });
  const figure = (name: Figure) => readNumber(texts[name], FIGURE_LABELS[name]);
  // The order of the fields is the order of the errors: with neither machine nor object chosen,
  // the message is "Выберите технику". Machine and object are required, while an empty date or
  // figure is read as null. Otherwise "7,5" becomes 7.5 and "125 400" becomes 125400.
  const { value: typed, error } = readAll({
    equipment_id: required(texts.equipment_id, 'Выберите технику'),
    work_object_id: required(texts.work_object_id, 'Выберите объект работ'),
    doc_date: readDate(texts.doc_date, 'Дата'),
    hour_meter_start: figure('hour_meter_start'),
    hour_meter_end: figure('hour_meter_end'),
    worked_hours: figure('worked_hours'),
    odometer_start: figure('odometer_start'),
    odometer_end: figure('odometer_end'),
    distance_km: figure('distance_km'),
    fuel_start: figure('fuel_start'),
    fuel_refueled: figure('fuel_refueled'),
    fuel_end: figure('fuel_end'),
  });
  if (!typed) return { error };
  // Looked up again because the form may still hold a contract of another machine. With contract
  // "lease" for machine x but y chosen, nothing is found, and contract and customer both go as
  // null. The customer comes from the contract and can't be typed.
  const contract = chosenContract(contracts, texts);
  // A shift that isn't among the options falls back to "day", and a driver or comment made up of
  // spaces goes as null.
  return {
    value: {
      ...typed,
      rental_contract_id: contract?.id ?? null,
      customer_counterparty_id: contract?.customer_counterparty_id ?? null,
      shift_type: SHIFT_OPTIONS.find(({ value }) => value === texts.shift_type)?.value ?? 'day',
      driver_name: texts.driver_name.trim() || null,
      comment: texts.comment.trim() || null,
    },
  };
}

/**
 * Status and search both have to fit. The status is also searched, by its stored key such as
 * "draft" and not by the label on the badge.
 */
export function reportMatches(report: WorkReport, wanted: string, search: string) {
  const { number, equipment_title, inventory_number, work_object_title, driver_name, status } = report;
  return (
    (wanted === 'all' || status === wanted) &&
    matchesQuery([number, equipment_title, inventory_number, work_object_title, driver_name, status], search)
  );
}

/**
 * The first line says what, where, when and who, the second gives the figures. Since isGiven
 * decides, worked hours of 0 are shown and missing ones leave no gap. The norm stands right after
 * the actual fuel, so that the two can be compared.
 */
const reportLines = ({ worked_hours, distance_km, fuel_actual, fuel_norm, ...report }: WorkReport) => [
  joinParts([report.equipment_title, report.work_object_title, dayRu(report.doc_date), report.driver_name]),
  joinParts([
    isGiven(worked_hours) && `моточасы: ${worked_hours}`,
    isGiven(distance_km) && `пробег: ${distance_km} км`,
    isGiven(fuel_actual) && `ГСМ факт: ${fuel_actual}`,
    isGiven(fuel_norm) && `норма: ${fuel_norm}`,
  ]),
];

/** What its row says of a report. */
export const reportRow = (report: WorkReport): RecordRowProps => ({
  title: report.number || 'без номера',
  badges: [
    {
      label: labelOf(WORK_REPORT_STATUS_LABELS, report.status),
      tone: report.status === 'confirmed' ? 'success' : 'warning',
    },
  ],
  texts: reportLines(report),
});
