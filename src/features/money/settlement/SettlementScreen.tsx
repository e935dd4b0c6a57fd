/*
 * Shows the account with one supplier, whose id comes from the route, and lets the user pay,
 * search and download it. A single load of the statement feeds the payments, the figures, the
 * breakdowns and the entries, so they agree with one another. The period is applied by the server
 * and causes a new read, while the search only hides entries already loaded. The supplier's name
 * is a separate load that the rest doesn't depend on.
 */
import { useState } from 'react';
import { getSettlement, settlementExcelPath } from '@/api/money/settlement';
import { getCounterparty } from '@/api/people/counterparties';
import { downloadServerFile, safeFileName } from '@/core/files/files';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { todayIso } from '@/core/text/format';
import { containsQuery } from '@/core/text/search';
import { isoDate } from '@/core/text/text';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterMenu } from '@/ui/filters/FilterMenu';
import type { FilterSpec, FilterValues } from '@/ui/filters/filterSpecs';
import { useParam } from '@/ui/hooks/useParams';
import { LoadedList } from '@/ui/lists/LoadedList';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { SettlementPayments } from './SettlementPayments';
import { Breakdowns, EntryRow } from './SettlementRows';
import { settlementFigures } from './settlementRules';

/**
 * The keys are the ones under which the chosen dates are read back below, so they must change
 * together.
 */
const FILTERS: FilterSpec[] = [
  { key: 'dateFrom', label: 'Дата с', axis: 'when', control: 'date' },
  { key: 'dateTo', label: 'Дата по', axis: 'when', control: 'date' },
];

/** The statement of what the organization and one supplier owe each other. */
export function SettlementScreen() {
  const id = useParam('counterpartyId') ?? '';
  const [dates, setDates] = useState<FilterValues>({});
  const [search, setSearch] = useState('');
  // The same period goes into the statement and the workbook, so both cover the same days. The
  // search text goes into neither.
  const period = { date_from: isoDate(dates.dateFrom ?? ''), date_to: isoDate(dates.dateTo ?? '') };
  // Without an id both loads stay off, as there is no supplier to ask about.
  const enabled = id !== '';
  // The request reads `id` and `period` from the closure, and the dependency list is empty: they
  // are handed over in the options instead.
  const settlement = useLoad([], (org) => getSettlement(org, id, period), 'Не удалось загрузить сверку', {
    about: id,
    filter: [period],
    enabled,
  });
  // The error text is empty and only the title is used, so a failure here just leaves the general
  // word "Поставщик" in the heading and the statement stays usable.
  const counterparty = useLoad([id], () => getCounterparty(id), '', { enabled });
  const download = useAction();
  // Undefined until a read succeeds. The figures turn into dashes only if there is an error and no
  // statement; one that is still held keeps its figures.
  const statement = settlement.data;
  const title = counterparty.data?.title || 'Поставщик';

  // The text is looked for as one piece: "ЧАСТЬ АВ" finds "Часть аванса", "аванса часть" doesn't.
  // Figures and breakdowns keep describing the whole statement.
  const entries = (statement?.entries ?? []).filter((entry) =>
    containsQuery([entry.type_label, entry.document_number, entry.material_title, entry.comment], search),
  );

  // Reloading from the list renews the name too. A payment reloads the statement alone, since it
  // can't change the name.
  const reload = async () => {
    await Promise.all([settlement.reload(), counterparty.reload()]);
  };
  const reset = () => {
    setDates({});
    setSearch('');
  };
  const downloadExcel = () =>
    download.run({
      // The title is free text and may hold slashes, so the whole name is cleaned: "../А/Б" ends
      // up as ".._А_Б" and can't lead to another folder.
      send: (org) =>
        downloadServerFile(settlementExcelPath(org, id, period), safeFileName(`Сверка_${title}_${todayIso()}.xlsx`)),
      done: 'Excel сформирован',
      fail: 'Не удалось скачать Excel',
    });

  // Below, the id serves as the key of the payments: another supplier gets a fresh form, and
  // neither an open sheet nor a typed amount passes over to it.
  return (
    <PageShell title={`Сверка · ${title}`} backMode="history" backTo="/people" maxWidth={1100}>
      <FilterMenu
        specs={FILTERS}
        values={dates}
        onChange={(key, value) => setDates((before) => ({ ...before, [key]: value }))}
        searchValue={search}
        onSearchChange={setSearch}
        searchPlaceholder="Документ, материал, операция…"
        resultCount={statement && entries.length}
        onReset={reset}
      />
      <SettlementPayments key={id} counterpartyId={id} statement={settlement} onPaid={settlement.reload} />
      <SummaryBar {...settlementFigures(statement, !statement && Boolean(settlement.error))} />
      <LoadedList
        load={{ ...settlement, reload }}
        data={entries}
        keyExtractor={(entry) => entry.id}
        renderItem={(entry) => <EntryRow entry={entry} />}
        chips={
          <PrimaryButton
            title="Скачать Excel"
            variant="secondary"
            loading={download.busy !== undefined}
            onPress={downloadExcel}
          />
        }
        header={<Breakdowns statement={statement} />}
        expandTitle="Сверка с поставщиком"
        emptyText="Операций за период нет"
        hasFilter={Boolean(search.trim() || dates.dateFrom || dates.dateTo)}
      />
    </PageShell>
  );
}
