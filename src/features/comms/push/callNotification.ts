import * as Notifications from 'expo-notifications';
import { AppState } from 'react-native';

/** Not the channel of the call's foreground service, which is silent. */
const CHANNEL = 'crm_incoming_calls';

/** A call comes by push, by socket and by the tap on its own notification; it is posted for the first only. */
const postings = new Map<string, Promise<void>>();

const identifierOf = (callId: string) => `call:${callId}`;
const warn = (failure: unknown) => console.warn('[call-push] notification failed:', failure);

async function post(callId: string, callerTitle: string) {
  await Notifications.setNotificationChannelAsync(CHANNEL, {
    name: 'Входящие звонки',
    importance: Notifications.AndroidImportance.MAX,
    enableVibrate: true,
  });
  await Notifications.scheduleNotificationAsync({
    identifier: identifierOf(callId),
    content: {
      title: callerTitle,
      body: 'Входящий звонок',
      sound: true,
      priority: Notifications.AndroidNotificationPriority.MAX,
      // The same as in a call's push, so that the tap leads to the call's card.
      data: { type: 'call.incoming', call_id: callId, caller_title: callerTitle },
    },
    trigger: { channelId: CHANNEL },
  });
}

/** Android draws nothing for a self-managed call, and doesn't let an app in the background come forward. */
export function showCallNotification(callId: string, callerTitle: string) {
  if (AppState.currentState === 'active' || postings.has(callId)) return;
  postings.set(callId, post(callId, callerTitle).catch(warn));
}

/** Takes the call's notification away for good, also one that an earlier run of the app has posted. */
export function dismissCallNotification(callId: string) {
  const posted = postings.get(callId) ?? Promise.resolve();
  postings.set(callId, posted.then(() => Notifications.dismissNotificationAsync(identifierOf(callId))).catch(warn));
}
