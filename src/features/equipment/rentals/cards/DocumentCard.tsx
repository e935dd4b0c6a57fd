/*
 * Shows one document, a rental contract or an act, and runs what can be done to it. The kind
 * brings the reading, the texts, the steps and the requests; the card brings the loading, the busy
 * state, the reason sheet and the PDF download. Records go from kind.read through useLoad into
 * kind.toView, whose model, steps and canCancel decide what is drawn. After a step or a
 * cancellation the document is read again, so the buttons follow the state that the server
 * reports.
 */
import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { useWebDownload } from '@/core/files/useWebDownload';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { CardPage } from '@/ui/cards/CardPage';
import { OperationCard } from '@/ui/cards/OperationCard';
import type { CardAction } from '@/ui/cards/operationCardModel';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useParam } from '@/ui/hooks/useParams';
import { ReasonSheet } from '@/ui/sheets/ReasonSheet';
import type { DocumentKind, DocumentStep } from './documentKind';

/** The screen of the rental contract or act that the address names. */
export function DocumentCard<Records>({ kind }: { kind: DocumentKind<Records> }) {
  // The id is also the key of the card, so another document mounts a fresh one, without the last
  // one's open sheet or busy state.
  const id = useParam('id') ?? '';
  return (
    <PageShell title={kind.title} backMode="history" backTo="/equipment?tab=rental" backLabel="Аренда">
      <Card key={id} id={id} kind={kind} />
    </PageShell>
  );
}

function Card<Records>({ id, kind }: { id: Id; kind: DocumentKind<Records> }) {
  const action = useAction();
  const download = useWebDownload();
  const [isCancelling, setCancelling] = useState(false);
  const load = useLoad([], (org) => kind.read(org, id), kind.fail, {
    about: id,
    enabled: id !== '',
  });
  const { data, error, reload } = load;
  const { cancel, pdf } = kind;
  // Without data there is no view: the model falls back to the kind's title with no sections, and
  // neither steps nor cancelling are offered.
  const view = data && kind.toView(data, reload);
  const model = view?.model ?? { title: kind.title, sections: [] };

  const runAction = ({ key, send }: DocumentStep) =>
    action.run({
      key,
      // A step is held back when the document no longer matches what the user saw. In
      // cards.test.tsx an act gets a new line after it was opened, and the first press on
      // «Подтвердить» sends no POST.
      send: (org) => asShown(load, kind.seen, () => send(org, id)),
      done: (text) => text,
      fail: 'Действие не выполнено',
      then: () => reload(),
    });
  const doCancel = (reason: string) =>
    action.run({
      send: (org) => cancel.send(org, id, reason),
      done: cancel.done,
      fail: cancel.fail,
      then: () => {
        setCancelling(false);
        return reload();
      },
    });
  const savePdf = () =>
    download.run({
      read: (org) => pdf.read(org, id),
      name: `${model.title}.pdf`,
      notice: pdf.notice,
      fail: 'Не удалось скачать PDF',
    });

  const cancelling: CardAction = {
    key: 'cancel',
    label: 'Отменить',
    icon: 'close-circle-outline',
    tone: 'danger',
    onPress: () => setCancelling(true),
  };
  // The steps come first, then cancelling, then the PDF, which is in the list whatever the
  // document's state.
  const actions: CardAction[] = [
    ...(view?.steps ?? []).map((step) => ({
      ...step,
      loading: action.busy === step.key,
      onPress: () => runAction(step),
    })),
    ...(view?.canCancel ? [cancelling] : []),
    { key: 'pdf', label: pdf.label, icon: 'file-pdf-box', onPress: savePdf },
  ];
  // One action or download in flight disables every button, so a second can't be started beside
  // it. Only the pressed step shows itself as loading.
  const disabled = action.busy !== undefined || download.busy !== undefined;

  // An error beside data becomes a line above the card; without data it goes into the card itself.
  // The reason sheet needs canCancel as well as the flag, so it disappears once a fresh reading
  // says that the document can't be cancelled, even while the flag is still set.
  return (
    <>
      <CardPage>
        {data && <RetryLine text={error} onRetry={reload} padded={false} />}
        <OperationCard
          {...model}
          actions={actions.map((one) => ({ ...one, disabled }))}
          loading={!data && !error}
          error={data ? undefined : error}
          onRetry={reload}
        />
      </CardPage>
      {isCancelling && view?.canCancel && (
        <ReasonSheet
          title={cancel.title}
          placeholder="почему отменяем"
          missing="Укажите причину отмены"
          submit={cancel.submit}
          cancel="Не отменять"
          busy={action.busy !== undefined}
          onSubmit={doCancel}
          onClose={() => setCancelling(false)}
        />
      )}
    </>
  );
}
