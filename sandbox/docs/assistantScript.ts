import type { PlanningConversation, PlanningDocument, PlanningMessage } from '@/api/docs/conversations';
import { isoDate } from '@/core/text/text';

export interface StoredConversation extends PlanningConversation {
  organization_id: string;
  work_object_id: string | null;
  slots: Record<string, string>;
  /** `due` is when the server's work on one ends. */
  messages: (PlanningMessage & { due?: number })[];
  documents: (PlanningDocument & { due?: number; readable?: boolean })[];
}

/** What the assistant asks, in turn, and what it makes of an answer. */
const QUESTIONS: { slot: string; text: string; read: (answer: string) => string | undefined }[] = [
  { slot: 'project_title', text: 'Как называется проект или какие работы нужно выполнить?', read: (answer) => answer },
  {
    slot: 'end_date',
    text: 'К какой дате нужно закончить работы? Напишите её как ДД.ММ.ГГГГ.',
    read: (answer) => isoDate(/\d{1,2}[./-]\d{1,2}[./-]\d{4}/.exec(answer)?.[0] ?? ''),
  },
];

const openQuestion = ({ slots }: StoredConversation) => QUESTIONS.find(({ slot }) => !slots[slot]);

export const knowsEnough = (talk: StoredConversation) =>
  !openQuestion(talk) && talk.documents.some(({ status }) => status === 'extracted');

/** Takes in an answer, and gives what the assistant says next. */
export function replyTo(talk: StoredConversation, answer?: string | null) {
  const asked = openQuestion(talk);
  const value = answer && asked?.read(answer);
  if (asked && value) talk.slots[asked.slot] = value;
  if (knowsEnough(talk)) return 'Всё понятно, можно формировать план.';
  return openQuestion(talk)?.text ?? 'Прикрепите договор, техзадание или смету — и я соберу план.';
}

/** Time does its work when somebody looks: documents get read, replies written. */
export function caughtUp(talk: StoredConversation) {
  const isDue = ({ due }: { due?: number }) => due !== undefined && due <= Date.now();
  for (const document of talk.documents.filter(isDue)) {
    Object.assign(document, { status: document.readable ? 'extracted' : 'failed', due: undefined });
  }
  for (const message of talk.messages.filter(isDue)) {
    const answer = talk.messages.find(({ step }) => step === message.step - 1);
    Object.assign(message, { status: 'success', text: replyTo(talk, answer?.text), due: undefined });
  }
  if (talk.status === 'active' || talk.status === 'ready') talk.status = knowsEnough(talk) ? 'ready' : 'active';
  return talk;
}
