/*
 * Loads one tool by the id in the address and shows its card, with a wide-window journal below.
 * The card is read first; its movements, issues and balances are asked for once it has come, and
 * each may fail without hiding the rest. What was read goes through buildToolCardModel into
 * OperationCard, while the names of the failed lists go to the summary bar. The action buttons
 * only lead to the register.
 */
import { getToolIssues } from '@/api/tools/toolIssues';
import { getTool, getToolBalances, getToolMovements } from '@/api/tools/tools';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts } from '@/core/text/text';
import { useIsWide } from '@/core/theme/layout';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { SummaryBar } from '@/ui/lists/SummaryBar';
import { usePagedList } from '@/ui/lists/usePagedList';
import { SourceFiles } from './SourceFiles';
import { ToolMovementsTable } from './ToolMovementsTable';
import { buildToolCardModel, toolFigures } from './toolCardModel';

const TITLE = 'Карточка инструмента';

/** The card changes nothing itself: the register opens the sheet that a key names, and knows what is possible. */
const ACTIONS: Omit<CardAction, 'onPress'>[] = [
  { key: 'issue', label: 'Выдать', icon: 'account-arrow-right-outline' },
  { key: 'move', label: 'Переместить', icon: 'swap-horizontal' },
  { key: 'edit', label: 'Изменить', icon: 'pencil-outline' },
  { key: 'write_off', label: 'Списать', icon: 'archive-arrow-down-outline', tone: 'danger' },
];

export function ToolCardScreen() {
  const isWide = useIsWide();
  // A missing id becomes an empty string, which keeps the tool request switched off; loading then
  // stays true, because the line that works it out tests the id too.
  const tool_id = useParam('id') ?? '';
  const tool = useLoad([], (org) => getTool(org, tool_id), 'Не удалось открыть карточку инструмента', {
    about: tool_id,
    enabled: tool_id !== '',
  });
  const card = tool.data;

  // Each list may fail by itself; its error is then its name.
  const list = { enabled: card !== undefined, fixedError: true };
  // Pages of 20 with no upper limit, so the journal can be read to its end. The same loaded rows
  // feed the short section of the model and the full table, and the count in the section title
  // grows as pages arrive.
  const movements = usePagedList([tool_id], (org, page) => getToolMovements(org, { tool_id, ...page }), 'движения', {
    ...list,
    size: 20,
    most: Infinity,
  });
  const issues = useLoad([tool_id], (org) => getToolIssues(org, { tool_id }), 'выдачи', list);
  const balances = useLoad([tool_id], (org) => getToolBalances(org, { tool_id }), 'остатки', list);

  // One flag covers all four requests, so the card counts as loading until the slowest of them has
  // finished.
  const loading = !tool_id || [tool, movements, issues, balances].some((part) => part.loading);
  // With fixedError each error is just the name of its list, so two failures read "выдачи,
  // остатки". With no failure the text is empty, and toolFigures leaves the figure out.
  const unread = joinParts([movements.error, issues.error, balances.error], ', ');
  const model =
    card && buildToolCardModel({ card, movements: movements.data, issues: issues.data, balances: balances.data });
  // Each button carries the tool and its own key in the address, for example
  // /tools?tool_id=tool-1&action=write_off. A key renamed here must be renamed wherever the
  // register reads it.
  const actions = ACTIONS.map((action) => ({
    ...action,
    onPress: () => openAddress('/tools', { tool_id, action: action.key }),
  }));

  // An error of the tool request has two places: above the card when a model is there to show, and
  // inside the card when there is none. Both retry with the same reload.
  return (
    <PageShell title={TITLE} backMode="history" backTo="/tools" backLabel="Инструменты">
      <CardPage>
        {model && <RetryLine text={tool.error} onRetry={tool.reload} padded={false} />}
        {model && <SummaryBar items={toolFigures(model, unread)} overCard />}
        <OperationCard
          {...(model ?? { title: TITLE, sections: [] })}
          actions={model && actions}
          loading={loading}
          error={model ? undefined : tool.error}
          onRetry={tool.reload}
        >
          {card?.source_document && <SourceFiles document={card.source_document} />}
          {isWide && <ToolMovementsTable movements={movements} />}
        </OperationCard>
      </CardPage>
    </PageShell>
  );
}
