/*
 * Runs the tool register: its tabs, the search, status and order of the inventory, and the sheets
 * that act on a tool. Rows, buttons and links in the address all end in one sheet state, so at
 * most one sheet is open at a time. The list, the summary and the sheets draw on the same load of
 * tools, and a saved change reloads it. The other two tabs load their own data.
 */
import { useDeferredValue, useState } from 'react';
import { getWarehouses } from '@/api/materials/materials';
import { getTools, TOOL_STATUS_LABELS, type Tool } from '@/api/tools/tools';
import { getWorkObjects } from '@/api/work/workObjects';
import { useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { todayRu } from '@/core/text/format';
import { PageShell } from '@/features/shell/PageShell';
import { ToolFormSheet } from '@/features/tools/form/ToolFormSheet';
import { IssueSheet } from '@/features/tools/sheets/IssueSheet';
import { JournalSheet } from '@/features/tools/sheets/JournalSheet';
import { MoveSheet } from '@/features/tools/sheets/MoveSheet';
import { StatusSheet } from '@/features/tools/sheets/StatusSheet';
import { SectionTabs } from '@/ui/controls/SectionTabs';
import { labelOptions } from '@/ui/fields/options';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { useOncePerValue, useParam } from '@/ui/hooks/useParams';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import type { TitleSort } from '@/ui/lists/titleSort';
import { RegistryImportSheet } from '@/ui/recognition/ImportSheet';
import { BalancesTab } from './BalancesTab';
import { InventorySummary } from './InventorySummary';
import { IssuesTab } from './IssuesTab';
import { ToolList } from './ToolList';
import type { ToolAction } from './ToolRow';

/**
 * The literal values give the tab state its type, so a tab added here is allowed there at once.
 */
const TABS = [
  { value: 'inventory', label: 'Инвентарь' },
  { value: 'issues', label: 'Выдачи' },
  { value: 'balances', label: 'Остатки' },
] as const;

/**
 * The empty value stands for no choice of status, and the code below tests for it as such.
 */
const STATUSES = [{ value: '', label: 'Все' }, ...labelOptions(TOOL_STATUS_LABELS)];

/** What "?tool_id=…&action=…" may ask for. */
const LINKED_ACTIONS: readonly ToolAction[] = ['issue', 'move', 'edit', 'write_off', 'broken'];

/**
 * Only the sheets that act on a tool carry one, which lets the render tell them apart by the
 * presence of that field.
 */
type OpenSheet = { kind: 'new' | 'import' } | { kind: ToolAction; tool: Tool };

export function ToolsScreen() {
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const [tab, setTab] = useState<(typeof TABS)[number]['value']>('inventory');
  const [status, setStatus] = useState('');
  const [search, setSearch] = useState('');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_tools', 'title_asc');
  // Passed as a function, so today is worked out once, at the first render. The date lives here
  // and not in the sheet, so one picked for an issue is still there when the next tool is issued.
  const [issueDate, setIssueDate] = useState(todayRu);
  const [sheet, setSheet] = useState<OpenSheet>();
  // The field shows each keystroke at once, while the filtering of a long list may follow a little
  // later.
  const query = useDeferredValue(search);
  useSheetLists(getWorkObjects, getWarehouses);
  // An empty status is sent as undefined, which asks for tools of any status. The load is enabled
  // only on the inventory tab.
  const tools = useLoad([], (org) => getTools(org, status || undefined), 'Не удалось загрузить данные', {
    filter: [status],
    sifted: 'all',
    enabled: tab === 'inventory',
  });
  // What the list and the summary show. The sheets and the link search tools.data itself, so a
  // tool outside the chosen status can still be found there. While nothing is loaded this stays
  // undefined.
  const ofStatus = tools.data?.filter((tool) => !status || tool.status === status);

  // These sheets all change the inventory, so that is what shows under them.
  const show = (next: OpenSheet) => {
    // A sheet may be asked for by the address while another tab is open; without this the
    // inventory would stay disabled beneath it.
    setTab('inventory');
    setSheet(next);
  };
  const act = (kind: ToolAction, tool: Tool) => show({ kind, tool });

  useOpenNewParam('tool', () => show({ kind: 'new' }));
  const toolId = useParam('tool_id');
  const action = useParam('action');
  // Undefined until the tools are read, and also when the id in the address is not among them.
  const linked = tools.data?.find(({ id }) => id === toolId);
  const followLink = () => {
    // Looking the text up in the list gives it the type of a known action. Anything else, journal
    // included, finds nothing and opens no sheet.
    const kind = LINKED_ACTIONS.find((known) => known === action);
    if (kind && linked) act(kind, linked);
  };
  // The pair is one value, such as '7|move', so the same tool with another action counts as a new
  // link. The last argument holds the link back until its tool is loaded. As a value is followed
  // once, the reload after saving doesn't open the sheet again.
  useOncePerValue(toolId && action && `${toolId}|${action}`, followLink, linked !== undefined);

  const close = () => setSheet(undefined);
  // Shared by the sheets that save: closing clears the sheet, and saving reads the tools again.
  const ending = { onClose: close, onSaved: tools.reload };
  const toolSheet = (kind: ToolAction, pressed: Tool) => {
    // As it was read last; a change may have taken it out of the shown status.
    const tool = tools.data?.find(({ id }) => id === pressed.id) ?? pressed;
    const props = { ...ending, tool };
    // The kind is part of the key because broken and write_off share StatusSheet; by the id alone,
    // one would inherit the state of the other.
    const key = `${tool.id}|${kind}`;
    // Moving from within the form replaces the edit sheet with the move sheet, since there is one
    // sheet state for both.
    if (kind === 'edit') return <ToolFormSheet key={key} {...props} onMove={() => act('move', tool)} />;
    if (kind === 'issue') return <IssueSheet key={key} {...props} date={issueDate} onDateChange={setIssueDate} />;
    if (kind === 'move') return <MoveSheet key={key} {...props} />;
    // The journal gets no onSaved, as nothing has to be reloaded after it.
    if (kind === 'journal') return <JournalSheet key={key} tool={tool} onClose={close} />;
    // Only broken and write_off get this far. A new ToolAction without a branch above would land
    // here too and be marked as broken.
    return <StatusSheet key={key} {...props} mark={kind === 'write_off' ? 'retired' : 'broken'} />;
  };

  // ToolFormSheet without a tool is the form for a new one. The import sheet stays mounted and is
  // shown by its visible flag, while the others exist only when open and so lose their state on
  // closing.
  return (
    <PageShell maxWidth={1100}>
      <FilterChips options={TABS} value={tab} onChange={setTab} />
      {tab === 'inventory' && (
        <>
          <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, инв. №…" />
          <SectionTabs label="Статус" options={STATUSES} value={status} onChange={setStatus} />
          <InventorySummary
            tools={ofStatus}
            sort={sort}
            onSort={setSort}
            onCreate={() => show({ kind: 'new' })}
            onImport={() => show({ kind: 'import' })}
          />
          <ToolList
            tools={{ ...tools, data: ofStatus }}
            query={query}
            sort={sort}
            narrowed={status !== ''}
            onAction={act}
          />
        </>
      )}
      {tab === 'issues' && <IssuesTab />}
      {tab === 'balances' && <BalancesTab />}
      {sheet && 'tool' in sheet && toolSheet(sheet.kind, sheet.tool)}
      {sheet?.kind === 'new' && <ToolFormSheet {...ending} />}
      <RegistryImportSheet
        visible={sheet?.kind === 'import'}
        organizationId={organizationId}
        kind="tool"
        onClose={close}
        onImported={tools.reload}
      />
    </PageShell>
  );
}
