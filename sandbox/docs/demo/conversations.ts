/*
 * Builds a fresh set of sample assistant conversations from a short table. Every row goes through
 * build, which lays its fields over an empty conversation and then plays the talk out message by
 * message. The replies come from replyTo, which is given the growing talk itself, so messages have
 * to be added in order.
 */
import { dayRu } from '@/core/text/format';
import { day, moment } from '../../kit/random';
import { ORG } from '../../kit/settings';
import { replyTo, type StoredConversation } from '../assistantScript';

interface Demo extends Partial<Pick<StoredConversation, 'status' | 'plan_id'>> {
  title: string;
  /** How many of the two questions are answered. */
  answered: number;
  documents?: [title: string, status: string][];
  /** The last reply never came. */
  failed?: boolean;
}

const CONTRACT: Demo['documents'] = [['Договор подряда.docx', 'extracted']];

const DEMOS: Demo[] = [
  { title: 'Ремонт насосной станции', answered: 1 },
  { title: 'Кровля котельной', answered: 2, status: 'ready', documents: [...CONTRACT, ['Скан ТЗ.tiff', 'failed']] },
  { title: 'Благоустройство двора', answered: 1, failed: true },
  { title: 'Кровля склада', answered: 2, status: 'generating', documents: CONTRACT },
  { title: 'Кровля детского сада', answered: 2, status: 'plan_ready', plan_id: 'plan-5', documents: CONTRACT },
  { title: 'Ограждение базы', answered: 0, status: 'closed' },
];

function build({ answered, documents = [], failed, ...head }: Demo, index: number) {
  const id = `conversation-${index + 1}`;
  const talk: StoredConversation = {
    id,
    organization_id: ORG,
    work_object_id: null,
    status: 'active',
    plan_id: null,
    created_at: moment(-1 - index * 3),
    slots: {},
    messages: [],
    documents: documents.map(([title, status], number) => ({ id: `${id}-document-${number + 1}`, title, status })),
    ...head,
  };
  const say = (role: string, text?: string) => {
    const step = talk.messages.length + 1;
    talk.messages.push({ id: `${id}-message-${step}`, role, text, step, status: text ? 'success' : 'failed' });
  };
  say('assistant', replyTo(talk));
  // The title doubles as the first answer and a date is the second; answered cuts the list. With
  // answered 2 the talk holds 1 + 2 × 2 = 5 messages, with 0 just the opening one.
  for (const answer of [head.title, `До ${dayRu(day(60))}`].slice(0, answered)) {
    say('user', answer);
    // An undefined text makes say store the message as failed.
    say('assistant', failed ? undefined : replyTo(talk, answer));
  }
  return talk;
}

export const makeConversations = () => DEMOS.map(build);
