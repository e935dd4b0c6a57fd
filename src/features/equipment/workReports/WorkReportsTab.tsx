/*
 * Lists the work reports, of one machine if a filter is set, and lets the user create, confirm,
 * cancel and download them. The reports are loaded once per filter and then narrowed on the device
 * by status and search text. Confirming and cancelling both end in reach, which changes the row in
 * memory before it reloads the list. The form and the active contracts are held here and handed to
 * the sheet, so they outlast its closing.
 */
import { useDeferredValue, useState } from 'react';
import type { Id } from '@/api/common/types';
import { getRentalContracts } from '@/api/equipment/rentals';
import {
  cancelWorkReport,
  confirmWorkReport,
  downloadWorkReportPdf,
  getWorkReports,
  type WorkReport,
} from '@/api/equipment/workReports';
import { useWebDownload } from '@/core/files/useWebDownload';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { remembered } from '@/core/server/lastLists';
import { todayRu } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { EquipmentFilterBanner } from '@/features/equipment/hub/EquipmentFilterBanner';
import { TabActions } from '@/features/equipment/hub/TabActions';
import { type FormTabProps, useLinkedForm } from '@/features/equipment/hub/useLinkedForm';
import { labelOptions } from '@/ui/fields/options';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { WorkReportSheet } from './WorkReportSheet';
import { EMPTY_REPORT, reportMatches, reportRow } from './workReportRules';

/**
 * Apart from "all", which reportMatches takes as no filter, the keys have to equal the stored
 * statuses. Canceled reports have no chip of their own and appear under "all".
 */
const STATUSES = labelOptions({ all: 'Все', draft: 'Черновики', confirmed: 'Подтверждены' });

/**
 * Wrapped at module level, so that one wrapper serves all renders. The limit bounds what the sheet
 * can offer: at most 200 contracts are asked for.
 */
const readActiveContracts = remembered((org: Id) => getRentalContracts(org, { status: 'active', limit: 200 }));

export function WorkReportsTab(props: FormTabProps) {
  const { equipment, objects, equipmentFilterId } = props;
  const { colors } = useTheme();
  const action = useAction();
  const pdf = useWebDownload();
  const form = useForm(EMPTY_REPORT);
  const [isOpen, setOpen] = useState(false);
  const [status, setStatus] = useState('all');
  const [typed, setTyped] = useState('');
  // The input follows what is typed at once, while the list is filtered by the deferred text, so
  // that a long list doesn't hold up typing. For a moment the list may still answer to the text
  // before.
  const search = useDeferredValue(typed);
  const reports = useLoad(
    [{ equipmentFilterId }],
    (org) => getWorkReports(org, { equipment_id: equipmentFilterId ?? undefined }),
    'Не удалось загрузить рапорты',
  );
  const contracts = useList([], readActiveContracts, 'Не удалось загрузить договоры аренды');

  // The button passes an empty id, which leaves the machine to be chosen on the sheet;
  // useLinkedForm gets the same function.
  const open = (equipment_id: Id) => {
    // Sets just these four texts anew. Figures, driver, comment and contract stay as they were
    // left when the sheet was closed.
    form.put({ equipment_id, work_object_id: '', doc_date: todayRu(), shift_type: 'day' });
    setOpen(true);
    // Contracts may have changed since the tab was opened, so each opening reads them again,
    // unless a reading is already under way.
    if (!contracts.shown.loading) void contracts.reload();
  };
  useLinkedForm(props, open);

  // The row takes its new state by itself, so that a failed reading doesn't offer the step again.
  const reach = (id: Id, next: string) => {
    // Only the status is known without asking the server; the other fields wait for the reload.
    reports.update((all) => all.map((one) => (one.id === id ? { ...one, status: next } : one)));
    return reports.reload();
  };
  const confirmReport = (row: WorkReport) =>
    action.run({
      record: row.id,
      // Confirming passes through rowAsShown together with what the row displays, whereas
      // cancelling goes out directly by id.
      send: (org) => rowAsShown(org, { row, seen: reportRow, list: reports }, confirmWorkReport),
      done: 'Рапорт подтверждён',
      fail: 'Не удалось подтвердить рапорт',
      then: () => reach(row.id, 'confirmed'),
    });
  const cancelReport = (id: Id) =>
    action.run({
      record: id,
      // The fixed text is sent as the reason for cancelling; the user isn't asked for one.
      send: (org) => cancelWorkReport(org, id, 'Отменён из мобильного клиента'),
      done: 'Рапорт отменён',
      fail: 'Не удалось отменить рапорт',
      then: () => reach(id, 'canceled'),
    });
  // The prefix keeps the key of a download apart from the bare id under which confirming and
  // cancelling run. A report with number 7 is named "Рапорт 7.pdf", one without a number
  // "Рапорт.pdf".
  const downloadPdf = ({ id, number }: WorkReport) =>
    pdf.run({
      record: `pdf ${id}`,
      read: (org) => downloadWorkReportPdf(org, id),
      name: `${joinParts(['Рапорт', number], ' ')}.pdf`,
      notice: 'Скачивание PDF доступно в веб-версии',
      fail: 'Не удалось скачать PDF',
    });

  // A false entry in the buttons stands for a step that isn't offered: a draft can be confirmed, a
  // confirmed report canceled, and a canceled one has just its PDF left. The number in each label
  // tells apart buttons that otherwise read the same.
  const row = (report: WorkReport) => {
    const number = report.number ?? '';
    return (
      <RecordRow
        {...reportRow(report)}
        buttons={[
          {
            icon: 'file-pdf-box',
            label: `PDF рапорта ${number}`,
            wayOut: true,
            onPress: () => downloadPdf(report),
          },
          report.status === 'draft' && {
            icon: 'check-circle-outline',
            label: `Подтвердить рапорт ${number}`,
            color: colors.income,
            onPress: () => confirmReport(report),
          },
          report.status === 'confirmed' && {
            icon: 'close-circle-outline',
            label: `Отменить рапорт ${number}`,
            color: colors.danger,
            onPress: () => cancelReport(report.id),
          },
        ]}
      />
    );
  };

  // The sheet is mounted only while open, so its own state starts afresh each time, unlike the
  // form. A search of nothing but spaces doesn't count as a filter when the list turns out empty.
  return (
    <>
      <TabActions buttons={[{ title: 'Новый рапорт (ЭСМ-2)', onPress: () => open('') }]} />
      <EquipmentFilterBanner {...props} />
      <SearchInput value={typed} onChangeText={setTyped} placeholder="Поиск: номер, техника, объект, водитель…" />
      <LoadedList
        load={reports}
        chips={<FilterChips options={STATUSES} value={status} onChange={setStatus} padded={false} />}
        data={(reports.data ?? []).filter((report) => reportMatches(report, status, search))}
        keyExtractor={({ id }) => id}
        renderItem={row}
        hasFilter={Boolean(search.trim()) || status !== 'all'}
        emptyText="Рапортов пока нет"
        emptyHint="Создайте рапорт работы техники"
      />
      {isOpen && (
        <WorkReportSheet
          form={form}
          contracts={contracts}
          equipment={equipment}
          objects={objects}
          onClose={() => setOpen(false)}
          onSaved={reports.reload}
        />
      )}
    </>
  );
}
