/*
 * Shows one return to a supplier with its facts and history, and offers the steps that its status
 * allows. `STEPS` maps the status to a step onward and a step back, and `take` carries out
 * whichever is pressed through one shared action. After a step the reply is merged into the loaded
 * return, the owner is told, and the return is read again. The step back first swaps the buttons
 * for a reason field, which stays open only while the status is the one it was opened in.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  cancelReturn,
  confirmReturn,
  getReturn,
  type MaterialReturn,
  postReturnFinance,
  recallReturn,
  submitReturn,
} from '@/api/materials/returns';
import type { ConfirmOptions } from '@/core/feedback/confirm';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts } from '@/core/text/text';
import { Box } from '@/ui/cards/Box';
import { TextLine } from '@/ui/cards/TextLine';
import { FieldError } from '@/ui/fields/FieldError';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { Sheet } from '@/ui/sheets/Sheet';
import { ReturnFacts, ReturnHistory } from './ReturnFacts';
import { SHORTEST_REASON } from './returnDraft';
import { returnSeen } from './returnTexts';

/**
 * One step as data. `title` is the button's text and also the key of the running action, so two
 * steps shown together must not share a title, or both would show the spinner.
 */
interface Step {
  title: string;
  ask?: ConfirmOptions;
  /** Gives nothing when the step is made but the return couldn't be read after it. */
  send: (org: Id, id: Id, reason: string) => Promise<MaterialReturn | undefined>;
  done: string;
}

/**
 * A step that can't go without a reason; `heading` stands above the field where it is typed.
 */
type ReasonedStep = Step & { heading: string };

const SUBMIT: Step = {
  title: 'Отправить на согласование',
  send: submitReturn,
  done: 'Возврат отправлен на согласование',
};

const CONFIRM: Step = {
  title: 'Подтвердить',
  ask: {
    title: 'Подтвердить возврат?',
    message: 'Материал уйдёт со склада/объекта, долг поставщику уменьшится, расход будет сторнирован частично.',
    confirmText: 'Подтвердить',
  },
  send: confirmReturn,
  done: 'Возврат подтверждён',
};

const RETRY_FINANCE: Step = {
  title: 'Повторить проводку',
  // The `catch` hangs on the second read alone. A failed posting still rejects and is reported as
  // a failure, while a failed read gives undefined, so the step counts as made and can't be
  // mistaken for one to repeat.
  send: (org, id) => postReturnFinance(org, id).then(() => getReturn(org, id).catch(() => undefined)),
  done: 'Проводка сторно повторена',
};

const RECALL: ReasonedStep = {
  heading: 'Причина отзыва',
  title: 'Отозвать',
  send: recallReturn,
  done: 'Возврат отозван',
};

/**
 * Serves both a draft and a confirmed return; the button that opens the reason names which of the
 * two it is, through `backTitle`.
 */
const CANCEL: ReasonedStep = {
  heading: 'Причина отмены',
  title: 'Отменить возврат',
  send: cancelReturn,
  done: 'Возврат отменён, склад и долг восстановлены',
};

/** By status: the step onward, and the one back with the button that asks for its reason. */
const STEPS: Record<string, { onward?: Step; back: ReasonedStep; backTitle: string }> = {
  draft: { onward: SUBMIT, back: CANCEL, backTitle: 'Отменить черновик' },
  waiting: { onward: CONFIRM, back: RECALL, backTitle: 'Отозвать на доработку' },
  confirmed: { back: CANCEL, backTitle: 'Отменить возврат (сторно)' },
};

/**
 * `as const` keeps `kind` as the literal 'error' instead of widening it to string.
 */
const MONEY_FAILED = { text: 'Склад проведён, но расход не сторнирован — см. карточку', kind: 'error' } as const;

interface ReturnCardSheetProps {
  returnId: Id;
  onClose: () => void;
  onChanged: () => void;
}

export function ReturnCardSheet({ returnId, onClose, onChanged }: ReturnCardSheetProps) {
  const load = useLoad([], (org) => getReturn(org, returnId), 'Не удалось загрузить возврат', { about: returnId });
  /** The status in which the reason was asked for: in another one the step back is another step. */
  const [askedIn, setAskedIn] = useState<string>();
  const [reason, setReason] = useState('');
  const [error, setError] = useState<string>();
  const action = useAction();
  const document = load.data;
  const isBusy = action.busy !== undefined;
  // Derived by comparison, not stored as a flag. If the reason was asked for in `waiting` and a
  // reload brings `confirmed`, this turns false and the buttons return, so a text meant for a
  // recall isn't sent as a cancellation. Before the first load both sides are undefined and it is
  // true, which is why the markup also checks `steps`.
  const asksReason = askedIn === document?.status;

  // Runs any step, with or without a reason: `send` is always handed the trimmed reason, which is
  // an empty string when none was typed.
  const take = ({ title, ask, send, done }: Step) =>
    action.run({
      key: title,
      ask,
      send: (org) => asShown(load, returnSeen, () => send(org, returnId, reason.trim())),
      // The first entry is false unless the reply says that the finance part failed; a missing
      // reply also gives false.
      done: (reply) => [reply?.finance_status === 'failed' && MONEY_FAILED, done],
      fail: 'Не удалось выполнить действие',
      showError: setError,
      // Clears the reason before the new status is shown, so the next step back starts with an
      // empty field.
      then: (reply) => {
        setAskedIn(undefined);
        // The reply is spread over the old document, so its fields win and those it lacks are
        // kept. With no reply the old document stays until the reload.
        setReason('');
        // Should the reload fail, the card still doesn't offer the step that was just made.
        if (reply) load.set({ ...document, ...reply });
        // The owner is told before the reload, so its list is refreshed even if this card can't be
        // read again. The reload's promise is returned for the action to wait on.
        onChanged();
        return load.reload();
      },
    });
  // Props shared by the step buttons. The spinner shows on the one whose title is the busy key,
  // while a running step disables them all; `isOff` adds a reason of its own, such as a text that
  // is still too short.
  const button = (step: Step, isOff = false) => ({
    title: step.title,
    loading: action.busy === step.title,
    disabled: isBusy || isOff,
    onPress: () => take(step),
  });

  // Undefined while nothing is loaded and for a status that `STEPS` doesn't hold; the card then
  // shows no buttons for moving the return on or back.
  const steps = document && STEPS[document.status];
  // Closing is disabled during a step, in line with `locked` on the sheet, so the error of a
  // failing step still has a place to appear.
  const foot = (
    <>
      <FieldError text={error} />
      <PrimaryButton title="Закрыть" variant="secondary" wayOut disabled={isBusy} onPress={onClose} />
    </>
  );
  return (
    <Sheet
      scroll
      title={joinParts(['Возврат', document?.number], ' ')}
      load={load}
      foot={foot}
      locked={isBusy}
      onClose={onClose}
    >
      {document && (
        <ReturnFacts document={document}>
          {document.finance_status === 'failed' && document.status === 'confirmed' && (
            <PrimaryButton variant="secondary" {...button(RETRY_FINANCE)} />
          )}
        </ReturnFacts>
      )}
      {steps && !asksReason && (
        <>
          {steps.onward && <PrimaryButton {...button(steps.onward)} />}
          <PrimaryButton
            title={steps.backTitle}
            variant="secondary"
            disabled={isBusy}
            onPress={() => setAskedIn(document.status)}
          />
        </>
      )}
      {steps && asksReason && (
        <Box fields>
          <TextLine kind="strong" text={steps.back.heading} />
          <TextField
            label="Причина"
            required
            placeholder="не короче 3 символов"
            value={reason}
            onChangeText={setReason}
          />
          <PrimaryButton {...button(steps.back, reason.trim().length < SHORTEST_REASON)} />
          <PrimaryButton
            title="Не отменять"
            variant="secondary"
            wayOut
            disabled={isBusy}
            onPress={() => setAskedIn(undefined)}
          />
        </Box>
      )}
      {document && <ReturnHistory history={document.history} />}
    </Sheet>
  );
}
