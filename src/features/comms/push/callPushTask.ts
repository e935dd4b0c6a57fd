import * as Notifications from 'expo-notifications';
import * as TaskManager from 'expo-task-manager';
import { handleNotificationData, parseCallPush } from './callPush';
import { endUnansweredCall } from './systemCallScreen';

export const CALL_PUSH_TASK = 'crm-call-push';

// Defined as the module loads: the system may start the app for a push alone, with no screen.
TaskManager.defineTask(CALL_PUSH_TASK, async ({ data, error }) => {
  if (error) return console.warn('[call-push] task error:', error);
  await handleNotificationData(data).catch(() => {});

  const push = parseCallPush(data);
  if (push.kind !== 'incoming') return;
  // No push tells that a call has rung out, and in the background a timer runs only while a task does.
  await new Promise((resolve) => setTimeout(resolve, push.expiresIn * 1000));
  endUnansweredCall(push.callId);
});

/** Has the task run for pushes that arrive while the app is closed or in the background. */
export async function registerCallPushTask(): Promise<boolean> {
  try {
    if (!(await TaskManager.isTaskRegisteredAsync(CALL_PUSH_TASK))) {
      await Notifications.registerTaskAsync(CALL_PUSH_TASK);
    }
    return true;
  } catch (failure) {
    console.warn('[call-push] registerTaskAsync failed:', failure);
    return false;
  }
}
