/*
 * Turns the state of a call into Russian lines, preferring the server's status labels and falling
 * back to fixed words.
 */
import { CALL_STATUS_LABELS } from '@/api/comms/calls';
import { two } from '@/core/text/format';
import type { CallSignal } from './callSignal';
import type { CurrentCall } from './lineState';

export const CALL_OVER = 'Звонок завершён';

const labels = new Map(Object.entries(CALL_STATUS_LABELS));

/** Until both talk. */
export const waitingText = ({ call, phase }: CurrentCall) =>
  phase === 'incoming' ? 'Входящий звонок' : (labels.get(call.status ?? '') ?? CALL_STATUS_LABELS.ringing);

/**
 * An empty status falls through to the frame's type: "call.ended" is looked up as "ended".
 */
export const endText = ({ type = '', call }: CallSignal) =>
  labels.get(call?.status || type.replace('call.', '')) ?? CALL_OVER;

export const talkText = (seconds: number) =>
  `${CALL_STATUS_LABELS.active} · ${two(Math.floor(seconds / 60))}:${two(seconds % 60)}`;
