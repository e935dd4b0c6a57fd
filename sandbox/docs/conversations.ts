/*
 * Runs the conversations in which an assistant gathers what a plan needs and then makes the plan.
 * No timer works here: a pending reply or a document being read just carries the time it is due,
 * and caughtUp finishes it when a request next looks. Routes therefore reach a conversation
 * through talkOf or openTalkOf, never straight from the db. The status moves between active and
 * ready as facts come and go, and ends as plan_ready or closed.
 */
import type { Context, Hono } from 'hono';
import { bodyOf, find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import type { Subject } from '../subject';
import { caughtUp, knowsEnough, type StoredConversation } from './assistantScript';
import { makeConversations } from './demo/conversations';
import { parsedItems } from './demo/estimates';
import { receiveDocument, worksOf } from './estimates';
import { makePlan } from './planDraft';
import { remove } from './plans';

const REPLY_MS = 1500;
const READING_MS = 3000;

/**
 * The due time is counted from the call, so each reply needs a fresh one.
 */
const thinking = () => ({ status: 'pending', due: Date.now() + REPLY_MS });

/**
 * Steps follow the length of the array, from 1 up. Messages must not be taken out, since caughtUp
 * finds the answer to a reply at the step before it.
 */
function addMessage({ messages }: StoredConversation, message: { role: string; status: string; text?: string }) {
  messages.push({ id: newId('message'), step: messages.length + 1, ...message });
}

function addConversations(api: Hono, db: Db) {
  const talkOf = (c: Context) => caughtUp(find(db.conversations, c.req.param('talk')));
  function openTalkOf(c: Context) {
    const talk = talkOf(c);
    if (talk.status === 'closed') throw new Refusal(409, 'Диалог уже закрыт');
    return talk;
  }

  // Catching up comes before the heads are taken, as it may change the status they show.
  api.get('/planning_conversations/', (c) =>
    c.json(db.conversations.map(caughtUp).map(({ messages, documents, ...head }) => head)),
  );
  api.post('/planning_conversations/', async (c) => {
    const body = await bodyOf(c);
    const talk: StoredConversation = {
      id: newId('conversation'),
      organization_id: String(body.organization_id),
      work_object_id: body.work_object_id ? find(db.objects, body.work_object_id).id : null,
      title: String(body.title ?? ''),
      status: 'active',
      plan_id: null,
      created_at: new Date().toISOString(),
      slots: {},
      messages: [],
      documents: [],
    };
    // No answer comes before step 1, so when this falls due the assistant asks its first question.
    addMessage(talk, { role: 'assistant', ...thinking() });
    db.conversations.unshift(talk);
    return c.json(talk, 201);
  });

  const TALK = '/planning_conversations/:talk';
  api.get(TALK, (c) => c.json(talkOf(c)));
  api.post(`${TALK}/close`, (c) => c.json(Object.assign(openTalkOf(c), { status: 'closed' })));
  api.post(`${TALK}/generate_plan`, (c) => {
    const talk = talkOf(c);
    if (talk.status === 'plan_ready' || talk.status === 'generating') throw new Refusal(409, 'План уже сформирован');
    // Enough means that each question has its answer and at least one document has been read.
    if (!knowsEnough(talk)) throw new Refusal(409, 'Для плана не хватает данных');
    const { organization_id, work_object_id, slots } = talk;
    const title = slots.project_title ?? talk.title;
    // The works come from the demo estimate, whatever documents were attached.
    const plan_id = makePlan(db, { title, organization_id, work_object_id, works: worksOf(parsedItems()) }).id;
    // caughtUp changes just active and ready, so this status stays.
    Object.assign(talk, { status: 'plan_ready', plan_id });
    return c.json({ plan_id });
  });

  // With after_step=2 the list starts at step 3. Without it all messages come.
  api.get(`${TALK}/messages`, (c) =>
    c.json(talkOf(c).messages.filter(({ step }) => step > Number(c.req.query('after_step') ?? 0))),
  );
  api.post(`${TALK}/messages`, async (c) => {
    const text = String((await bodyOf(c)).text ?? '').trim();
    // Nothing is awaited from here on, so no other request can slip in between the pending check
    // and the two messages added after it.
    const talk = openTalkOf(c);
    if (!text) throw invalid('Введите сообщение');
    if (talk.messages.at(-1)?.status === 'pending') throw new Refusal(409, 'Дождитесь ответа ассистента');
    addMessage(talk, { role: 'user', status: 'success', text });
    addMessage(talk, { role: 'assistant', ...thinking() });
    return c.json(null, 201);
  });
  api.post(`${TALK}/messages/:id/retry`, (c) => {
    const message = find(openTalkOf(c).messages, c.req.param('id'));
    if (message.status !== 'failed') throw new Refusal(409, 'Этот шаг не нужно повторять');
    // The message keeps its step, so the new reply is made from the same answer.
    return c.json(Object.assign(message, thinking()));
  });

  api.post(`${TALK}/documents`, async (c) => {
    const { fields, name, readable } = await receiveDocument(c, /\.(xlsx?|docx?|pdf|txt|jpe?g|png)$/i);
    const document = { id: newId('document'), title: name, kind: String(fields.kind), status: 'extracting' };
    // The db gets a copy with two more fields, which the response leaves out. Once due, the
    // document becomes extracted if it was readable, else failed.
    openTalkOf(c).documents.push({ ...document, readable, due: Date.now() + READING_MS });
    return c.json(document, 201);
  });
  // Without its last extracted document, a ready conversation falls back to active at the next
  // look.
  api.delete(`${TALK}/documents/:id`, (c) => remove(c, talkOf(c).documents));
}

declare module '../kit/db' {
  interface Db {
    conversations: StoredConversation[];
  }
}

export const conversationsSubject: Subject = {
  records: () => ({ conversations: makeConversations() }),
  routes: addConversations,
};
