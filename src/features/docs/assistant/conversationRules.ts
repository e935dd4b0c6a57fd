/*
 * Derives what the assistant's screens show and wait for from a conversation and its messages. The
 * readiness checks are the base: whether a plan may be made and what it is made of both follow
 * from them. The waiting rules tell the hook when to poll, and the merge joins messages that reach
 * the thread by different ways. These are pure functions that leave their arguments unchanged.
 */
import { CONVERSATION_STATUS_LABELS, type PlanningConversation, type PlanningMessage } from '@/api/docs/conversations';
import { dateRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeTone } from '@/ui/controls/Badge';

/**
 * A status without an entry, such as `closed`, gets an undefined tone.
 */
const TONES: Record<string, BadgeTone> = { active: 'primary', generating: 'warning', plan_ready: 'success' };

export const statusBadge = ({ status }: PlanningConversation) => ({
  label: labelOf(CONVERSATION_STATUS_LABELS, status),
  tone: TONES[status],
});

export const titleOf = ({ title }: PlanningConversation) => title || 'Без названия';

/** Under a conversation's title in the list. */
export function listLine({ created_at, slots }: PlanningConversation) {
  const known = Object.keys(slots ?? {}).length;
  return joinParts([created_at && dateRu(created_at), known > 0 && `вводных: ${known}`]);
}

/** What a plan needs, and whether it is there. */
export function readinessChecks({ slots, documents }: PlanningConversation) {
  // A slot passes when its value is truthy, so an empty text counts as missing. An `end_date` of
  // '2027-03-01' passes and is shown as it is.
  const slot = (name: string) => ({ passes: Boolean(slots?.[name]), value: String(slots?.[name] || '') });
  return [
    { key: 'title', label: 'Название проекта/работ', ...slot('project_title') },
    { key: 'end', label: 'Дата окончания работ', ...slot('end_date') },
    {
      key: 'doc',
      label: 'Распознанный документ (договор, ТЗ или смета)',
      passes: (documents ?? []).some(({ status }) => status === 'extracted'),
      value: documents?.length ? `${documents.length} загр.` : '',
    },
  ];
}

export const hasEnough = (conversation: PlanningConversation) =>
  readinessChecks(conversation).every(({ passes }) => passes);

/**
 * A closed conversation isn't ruled out here.
 */
export const mayGenerate = (conversation: PlanningConversation) =>
  hasEnough(conversation) && conversation.status !== 'plan_ready' && conversation.status !== 'generating';

/** What a plan is made of. */
export const planBasis = (conversation: PlanningConversation | null) =>
  conversation && [
    readinessChecks(conversation),
    conversation.documents?.map(({ title }) => title),
    conversation.plan_id,
  ];

export const isInWork = ({ status }: PlanningMessage) => status === 'pending' || status === 'running';

/** The last step isn't done yet, or the first question is still to come. */
export function awaitsAssistant({ status }: PlanningConversation, messages: PlanningMessage[]) {
  const last = messages.at(-1);
  // Without messages the first question is awaited, unless the conversation is closed.
  return last ? isInWork(last) : status !== 'closed';
}

export const awaitsDocuments = ({ documents }: PlanningConversation) =>
  (documents ?? []).some(({ status }) => status === 'uploaded' || status === 'extracting');

/** A received message takes the place of the one with its id; equal steps keep their order. */
export function mergeMessages(held: PlanningMessage[], received: PlanningMessage[]) {
  // A Map keeps a key at its first place but takes the later value: held 1, 2 (running) with
  // received 2 (success), 3 gives 1, 2 (success), 3. So the second argument wins; `afterRead`
  // passes the shown messages there, and they outlast a reading of the same turn.
  const byId = new Map([...held, ...received].map((message) => [message.id, message]));
  return [...byId.values()].sort((a, b) => a.step - b.step);
}
