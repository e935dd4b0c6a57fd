import { useState } from 'react';
import { downloadFuelReportCsv, getFuelReport } from '@/api/equipment/equipmentFuel';
import { useWebDownload } from '@/core/files/useWebDownload';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { readDate } from '@/core/text/read';

type Query = Parameters<typeof getFuelReport>[1];

/** The filter of the fuel report and what was built last; both outlast a look at the tab's other views. */
export function useFuelReport() {
  const form = useForm({ equipment_id: '', from: '', to: '' });
  const csv = useWebDownload();
  // Counted, so that the same filter is built anew too.
  const [asked, setAsked] = useState<{ query: Query; count: number }>({ query: {}, count: 0 });
  const load = useLoad([], (org) => getFuelReport(org, asked.query), 'Не удалось построить отчёт ГСМ', {
    filter: [asked],
    enabled: asked.count > 0,
  });
  const equipment_id = form.values.equipment_id || undefined;

  const build = () => {
    const days = form.read({ from: readDate(form.values.from, 'С даты'), to: readDate(form.values.to, 'По дату') });
    if (!days) return;
    const query = { equipment_id, date_from: days.from ?? undefined, date_to: days.to ?? undefined };
    setAsked({ query, count: asked.count + 1 });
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
