/*
 * Shows one operation as a card, with the actions that the server allows on it. The id from the
 * address loads the card; its data gives both the model to draw and the list of actions. A press
 * either runs the action at once or first opens a sheet for the reason, and both ways end in the
 * same run, which reloads the card afterwards. The state kept here is only which action is being
 * asked about and the error of its sheet.
 */
import { useState } from 'react';
import { getFinanceOperationCard } from '@/api/money/finance';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import { LinkedReceipt } from './LinkedReceipt';
import { ACTION_SPECS, type ActionKey, cardActions, changeOf, transferWaitingHint } from './operationActions';
import { buildOperationCardModel } from './operationCard';
import { useKindCatalog } from './useKindCatalog';

export function MoneyOperationScreen() {
  // A missing id becomes an empty string, which keeps the load below from starting.
  const id = useParam('id') ?? '';
  const card = useLoad([], (org) => getFinanceOperationCard(org, id), 'Не удалось открыть операцию', {
    about: id,
    enabled: id !== '',
  });
  const catalog = useKindCatalog();
  const action = useAction();
  // The action whose reason is being asked; undefined means that no sheet is open.
  const [asked, setAsked] = useState<ActionKey>();
  const [reasonError, setReasonError] = useState<string>();
  const operation = card.data;

  // asShown gets the same model builder that draws the card, so the newest record is put in the
  // form that the user is looking at.
  const checked = (step: () => Promise<unknown>) =>
    asShown(card, (newest) => buildOperationCardModel(newest, catalog), step);
  // Does nothing before the operation is loaded. A reason means that the sheet is open, so the
  // error goes to the sheet; without one showError stays undefined.
  const run = (key: ActionKey, reason?: string) =>
    operation &&
    action.run({
      ...changeOf(key, operation, checked, reason),
      fail: 'Не удалось выполнить действие',
      showError: reason === undefined ? undefined : setReasonError,
      // The sheet is closed here and not on submit, so it stays up, showing that it is busy, while
      // the action runs.
      then: () => {
        setAsked(undefined);
        return card.reload();
      },
    });
  // The old error is cleared first because closing the sheet leaves it in place; otherwise the
  // next sheet would open with the failure of the last one.
  const askReason = (key: ActionKey) => {
    setReasonError(undefined);
    setAsked(key);
  };

  // Rebuilt on each render, so a reload that changes the allowed actions changes the buttons too.
  // The presence of a reason title decides which way a press goes.
  const actions = cardActions(operation?.available_actions).map((key) => {
    const { label, icon, tone, reasonTitle } = ACTION_SPECS[key];
    const onPress = () => (reasonTitle ? askReason(key) : run(key));
    return { key, label, icon, tone, loading: action.busy === key, onPress };
  });
  const model = operation && buildOperationCardModel(operation, catalog);

  // The error is shown in one of two places: with data already there it is a retry line above the
  // card, and without data the empty card shows it. An open sheet can't be submitted once its
  // action is no longer among the allowed ones.
  return (
    <PageShell title="Операция" backMode="history" backTo="/money" backLabel="Деньги">
      <CardPage>
        {operation && <RetryLine text={card.error} onRetry={card.reload} padded={false} />}
        {model ? (
          <OperationCard {...model} note={transferWaitingHint(operation) ?? model.note} actions={actions} />
        ) : (
          <OperationCard
            title="Операция"
            sections={[]}
            loading={!card.error}
            error={card.error}
            onRetry={card.reload}
          />
        )}
        {operation?.receipt_id ? <LinkedReceipt id={operation.receipt_id} /> : null}
      </CardPage>
      {asked && (
        <ReasonSheet
          title={ACTION_SPECS[asked].reasonTitle ?? ''}
          closeButton="Закрыть"
          label="Комментарий"
          placeholder="Укажите причину"
          shortest={1}
          waitsForReason
          submit="Подтвердить"
          disabled={!actions.some(({ key }) => key === asked)}
          busyText="Отправка…"
          busy={action.busy !== undefined}
          error={reasonError}
          onSubmit={(reason) => run(asked, reason)}
          onClose={() => setAsked(undefined)}
        />
      )}
    </PageShell>
  );
}
