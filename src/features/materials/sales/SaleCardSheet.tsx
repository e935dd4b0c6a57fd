/*
 * Shows one sale document and runs the actions on it: marking it paid, repeating its posting or an
 * offset, and refreshing its requisites. Actions that answer with the document put that reply
 * straight into the loaded data, while an offset's retry reloads the card. After either, the
 * parent is told through `onChanged`. All of them share one `useAction`, whose state locks the
 * sheet and the ways out of it while a request is being sent.
 */
import type { Id } from '@/api/common/types';
import {
  getSaleDocument,
  markSalePaid,
  type PaymentMethod,
  refreshSaleDocumentSnapshots,
  retrySaleDocument,
  type SaleDocument,
} from '@/api/materials/saleDocuments';
import { retryCounterpartyOffsetTryton } from '@/api/money/counterpartyServices';
import { mediaUrl } from '@/core/files/files';
import { asShown } from '@/core/screen/asShown';
import { type Change, useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import type { DocumentRef } from '@/features/stock/documentRef';
import { leaveCard, type ReturnTo } from '@/features/stock/returnContext';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { AttachmentList } from '@/ui/files/AttachmentList';
import { openLink } from '@/ui/files/openLink';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { Sheet } from '@/ui/sheets/Sheet';
import { OffsetFacts, SaleFacts } from './SaleFacts';
import { OffsetActs, SalePrinting } from './SalePrinting';
import { PaymentMethodSelect } from './saleSelects';
import { canMarkPaid, canRetry, offsetRetryNotice, offsetSeen, postingSeen, retryNotice, saleSeen } from './saleStates';

interface SaleCardSheetProps {
  saleId: Id;
  /**
   * Handed on when a link in the card is followed, so that the place the user came from isn't
   * lost.
   */
  returnTo: ReturnTo;
  /** Kept by the screen, since payments are often marked in a row. */
  paymentMethod: PaymentMethod;
  onPaymentMethod: (method: PaymentMethod) => void;
  onClose: () => void;
  /**
   * Called after the card has its new data, so that the parent can bring its own view up to date.
   */
  onChanged: () => void;
  onOpenRequisites: () => void;
  onShowMovements: (document: DocumentRef) => void;
}

export function SaleCardSheet(props: SaleCardSheetProps) {
  const { saleId: id, returnTo, paymentMethod, onClose, onChanged } = props;
  const load = useLoad([], (org) => getSaleDocument(org, id), 'Не удалось загрузить документ', { about: id });
  const action = useAction();
  const sale = load.data;
  // True as soon as any action is taken up. The offset buttons go by this, the others by
  // `action.sending`.
  const isBusy = action.busy !== undefined;
  // Empty until the document arrives; the sheet then falls back to a general title.
  const number = sale?.number ?? '';

  // For actions that answer with the whole document. `then` is left out of the type because it is
  // fixed here, and a step can't replace it and forget to update the card.
  const change = (step: Omit<Change<SaleDocument>, 'then'>) =>
    action.run({
      ...step,
      then: (reply) => {
        // Without a document in hand the card keeps what it shows, and the parent isn't told of a
        // change.
        if (!reply) return;
        load.set(reply);
        onChanged();
      },
    });
  // The only action here that asks first. The method sent is the one selected at the time, which
  // the parent holds.
  const markPaid = () =>
    change({
      key: 'paid',
      ask: {
        title: 'Отметить оплату?',
        message: `Документ ${number} будет отмечен оплаченным.`,
        confirmText: 'Оплачено',
      },
      // Goes through `asShown` with `saleSeen`, while the posting's retry uses `postingSeen`: each
      // action is tied to the facts it depends on, not to the whole document.
      send: (org) => asShown(load, saleSeen, () => markSalePaid(org, id, paymentMethod)),
      done: 'Оплата отмечена',
      fail: 'Не удалось отметить оплату',
    });
  const retry = () =>
    change({
      key: 'retry',
      send: (org) => asShown(load, postingSeen, () => retrySaleDocument(org, id)),
      done: retryNotice,
      fail: 'Не удалось повторить проводку',
    });
  const refresh = () =>
    change({
      key: 'refresh',
      // Sent without `asShown`, unlike the other actions, so it doesn't depend on what the card
      // was showing.
      send: (org) => refreshSaleDocumentSnapshots(org, id),
      done: 'Реквизиты обновлены',
      fail: 'Не удалось обновить реквизиты',
    });
  // Can't use `change`, since the reply isn't put into the card as a sale document. The action is
  // marked by the offset's id in `record`, which tells apart the several offsets a sale may have.
  const retryOffset = (offsetId: Id) =>
    action.run({
      record: offsetId,
      // Only the facts of this one offset are picked, so the other offsets don't count. If it is
      // no longer on the sale, the picked list is empty.
      send: (org) =>
        asShown(
          load,
          ({ offsets }) => offsets.filter((offset) => offset.id === offsetId).map(offsetSeen),
          () => retryCounterpartyOffsetTryton(org, offsetId),
        ),
      done: offsetRetryNotice,
      fail: 'Не удалось повторить зачёт Tryton',
      // The parent is told only after the reload is through, so the card is asked for first.
      then: () => load.reload().then(onChanged),
    });

  /** The card goes when it is left, so it stays while a change is on its way. */
  const unlessBusy = (leave: () => void) => {
    // Does nothing while a request is being sent: the press is dropped, not kept for later.
    if (!action.sending) leave();
  };
  // Names this card as the open modal, with its id and number, along with `returnTo`, so that the
  // way back can lead to it.
  const follow = (address: string) =>
    unlessBusy(() => leaveCard(address, { modal: { kind: 'sale', id, number }, returnTo, onClose }));
  // Also off while one of its offsets is sent again, which changes what they are judged by.
  const button = (key: string) => ({ loading: action.busy === key, disabled: action.sending });

  // The sheet is locked while sending, to match `unlessBusy`. The body is drawn only once there is
  // a document, so the parts inside can rely on `sale`. Of its files, only those of the kind
  // 'other' are listed at the end.
  return (
    <Sheet
      scroll
      title={number || 'Документ продажи'}
      closeButton="Закрыть"
      load={load}
      locked={action.sending}
      onClose={onClose}
    >
      {sale && (
        <>
          <TextLine kind="muted" text={load.refreshing && 'Загрузка…'} />
          <SaleFacts sale={sale} onFollow={follow} />
          {sale.offsets.length > 0 && <TextLine kind="heading" text="Взаимозачёты" />}
          {sale.offsets.map((offset) => (
            <ListedRecord key={offset.id} id={offset.id} load={load}>
              <OffsetFacts offset={offset}>
                {offset.status === 'active' && <OffsetActs sale={sale} offset={offset} />}
                {offset.tryton_state === 'failed' && (
                  <PrimaryButton
                    title="Повторить зачёт Tryton"
                    disabled={isBusy}
                    onPress={() => retryOffset(offset.id)}
                  />
                )}
              </OffsetFacts>
            </ListedRecord>
          ))}
          <SalePrinting sale={sale} onOpenRequisites={() => unlessBusy(props.onOpenRequisites)} />
          {canMarkPaid(sale) && (
            <>
              <PaymentMethodSelect label="Оплата" value={paymentMethod} onChange={props.onPaymentMethod} />
              <PrimaryButton title="Отметить оплату" onPress={markPaid} {...button('paid')} />
            </>
          )}
          {canRetry(sale) && <PrimaryButton title="Повторить проводку" onPress={retry} {...button('retry')} />}
          <PrimaryButton
            title="Движения документа"
            variant="secondary"
            wayOut
            disabled={action.sending}
            onPress={() => props.onShowMovements({ id, number })}
          />
          <PrimaryButton title="Обновить реквизиты" variant="secondary" onPress={refresh} {...button('refresh')} />
          <SaleFiles files={sale.files.filter(({ kind }) => kind === 'other')} />
        </>
      )}
    </Sheet>
  );
}

/**
 * With no files the heading goes too.
 */
function SaleFiles({ files }: Pick<SaleDocument, 'files'>) {
  if (!files.length) return null;
  return (
    <>
      <TextLine kind="heading" text="Файлы" />
      <AttachmentList
        items={files.map(({ id, file_name, file_path, created_by_name }) => ({
          key: id,
          name: file_name || 'Файл',
          subtitle: created_by_name ?? undefined,
          icon: 'file-document-outline',
          // The address is made on the press, not while the list is drawn.
          onOpen: () => openLink(mediaUrl(file_path)),
        }))}
      />
    </>
  );
}
