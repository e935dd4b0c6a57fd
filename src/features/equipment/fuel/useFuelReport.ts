/*
 * Holds the state of the fuel report: a form with a machine and a period, the report built from
 * it, and the CSV download. Changing the form builds nothing by itself; that takes a call of
 * `build`.
 */
import { downloadFuelReportCsv, getFuelReport } from '@/api/equipment/equipmentFuel';
import { useWebDownload } from '@/core/files/useWebDownload';
import { useForm } from '@/core/screen/useForm';
import { readOpenPeriod, useReport } from '@/features/equipment/hub/useReport';

type Query = Parameters<typeof getFuelReport>[1];

/** The filter of the fuel report and what was built last; both outlast a look at the tab's other views. */
export function useFuelReport() {
  const form = useForm({ equipment_id: '', from: '', to: '' });
  const csv = useWebDownload();
  const load = useReport((org, query: Query) => getFuelReport(org, query), 'Не удалось построить отчёт ГСМ');
  // The empty choice in the form becomes undefined, so the report covers all machines.
  const equipment_id = form.values.equipment_id || undefined;

  const build = () => {
    const dates = readOpenPeriod(form);
    // Without dates from the form no request goes out and the report built before stays.
    if (dates) load.build({ equipment_id, ...dates });
  };

  const exportCsv = () =>
    csv.run({
      read: (org) => downloadFuelReportCsv(org, { equipment_id }),
      name: 'Отчёт ГСМ.csv',
      notice: 'Экспорт доступен в веб-версии',
      fail: 'Не удалось выгрузить CSV',
    });

  return { form, load, build, exportCsv, isExporting: csv.busy !== undefined };
}
