import type { Id } from '@/api/common/types';
import type { CardAction, OperationCardModel } from '@/ui/cards/operationCardModel';

export interface DocumentStep extends Pick<CardAction, 'key' | 'label' | 'icon' | 'tone'> {
  /** Answers the text of its toast. */
  send: (org: Id, id: Id) => Promise<string>;
}

/** A document as its card shows it, with what can be done to it in its state. */
export interface DocumentView {
  model: OperationCardModel;
  steps: DocumentStep[];
  canCancel: boolean;
}

/** All that tells the card of a rental contract from that of an act. */
export interface DocumentKind<Records> {
  title: string;
  read: (org: Id, id: Id) => Promise<Records>;
  fail: string;
  /** What the user judges by before a step: the document alone, since what is read beside it may fail. */
  seen: (records: Records) => unknown;
  toView: (records: Records, reload: () => unknown) => DocumentView;
  cancel: {
    title: string;
    submit: string;
    send: (org: Id, id: Id, reason: string) => Promise<unknown>;
    done: string;
    fail: string;
  };
  pdf: { label: string; read: (org: Id, id: Id) => Promise<Blob>; notice: string };
}
