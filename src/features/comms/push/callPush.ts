import type { NotificationResponse } from 'expo-notifications';
import { dismissCallNotification } from './callNotification';
import { announcePendingCall, clearPendingCall, DEFAULT_RING_SECONDS, getPendingCall } from './pendingCall';
import { displayIncomingCall, endSystemCall, setupSystemCallScreenHeadless } from './systemCallScreen';

export type CallPush =
  | { kind: 'incoming'; callId: string; callerTitle: string; organizationId?: string; expiresIn: number }
  | { kind: 'canceled'; callId: string }
  | { kind: 'none' };

const fieldsOf = (value: unknown): Record<string, unknown> => (typeof value === 'object' ? { ...value } : {});

export function parseCallPush(data: unknown): CallPush {
  const outer = fieldsOf(data);
  const nested = fieldsOf(outer.data);
  const fields = nested.type || nested.call_id ? nested : outer;
  const type = String(fields.type ?? fields.notification_type ?? '');
  const callId = String(fields.call_id ?? '');

  if (callId && ['call.incoming', 'CALL_INCOMING'].includes(type)) {
    const seconds = Number(fields.expires_in);
    return {
      kind: 'incoming',
      callId,
      callerTitle: String(fields.caller_title || 'Сотрудник'),
      organizationId: fields.organization_id ? String(fields.organization_id) : undefined,
      expiresIn: seconds > 0 ? seconds : DEFAULT_RING_SECONDS,
    };
  }
  return callId && ['call.canceled', 'CALL_CANCELED'].includes(type) ? { kind: 'canceled', callId } : { kind: 'none' };
}

/** Rings for a call's push and stops for its cancellation; leaves every other notification alone. */
export async function handleNotificationData(data: unknown) {
  const push = parseCallPush(data);
  if (push.kind === 'incoming') {
    const { kind, ...call } = push;
    await announcePendingCall({ ...call, receivedAt: Date.now() });
    await setupSystemCallScreenHeadless();
    displayIncomingCall(call.callId, call.callerTitle);
  }
  if (push.kind === 'canceled') {
    // The system call may have outlived the run of the app that showed it.
    await setupSystemCallScreenHeadless();
    endSystemCall(push.callId);
    if ((await getPendingCall())?.callId === push.callId) await clearPendingCall();
  }
}

/** Gives "call:<id>" when the tap was on an incoming call, which opens no screen; else null. */
export async function handleNotificationResponse({ notification }: NotificationResponse): Promise<string | null> {
  const { data } = notification.request.content;
  const push = parseCallPush(data);
  // The app may not be in front yet, and mustn't notify of this call again.
  if (push.kind === 'incoming') dismissCallNotification(push.callId);
  await handleNotificationData(data);
  return push.kind === 'incoming' ? `call:${push.callId}` : null;
}
