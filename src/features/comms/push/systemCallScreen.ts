import { PermissionsAndroid } from 'react-native';
import RNCallKeep, { type InitialEvents } from 'react-native-callkeep';
import { askAndroid } from '@/core/files/permission';
import { dismissCallNotification, showCallNotification } from './callNotification';

export interface SystemCallHandlers {
  onAnswer: (callId: string) => void;
  onEnd: (callId: string) => void;
  onMute: (callId: string, muted: boolean) => void;
}

const TAG = '[system-call]';
const FOREGROUND_SERVICE = {
  channelId: 'crm_calls',
  channelName: 'Звонки CRM',
  notificationTitle: 'Звонок CRM',
  // Without an icon Android puts a notice of its own in this one's place. Drawn from the picture's outline.
  notificationIcon: 'ic_launcher_foreground',
};
const SETTINGS = {
  ios: { appName: 'VELTRANIK CRM' },
  android: {
    selfManaged: true,
    alertTitle: 'Звонки CRM',
    alertDescription: 'Разрешите приложению принимать звонки сотрудников.',
    cancelButton: 'Отмена',
    okButton: 'Разрешить',
    additionalPermissions: [],
    foregroundService: FOREGROUND_SERVICE,
  },
};

// One state for the process: the background task and the screens share it.
let configured = false;
let listenersAttached = false;
let handlers: SystemCallHandlers | undefined;
/** A call comes both by push and by socket. Shown twice, it would leave a system call that nothing can end. */
const shown = new Set<string>();
const answered = new Set<string>();
/** What the user did on the system's side before the app was there to hear it. */
const earlyActions: InitialEvents = [];

/** No failure of the phone's call service may stop the call itself. */
async function quietly(step: () => unknown) {
  try {
    await step();
  } catch {
    // The call goes on in the app's own card.
  }
}

async function ensureConfigured(): Promise<boolean> {
  if (configured) return true;
  // The set-up sends the early actions out and then forgets them, so the listeners come first.
  await quietly(attachListeners);
  try {
    await RNCallKeep.setup(SETTINGS);
  } catch (failure) {
    console.warn(`${TAG} setup failed:`, failure);
    return false;
  }
  await quietly(() => RNCallKeep.setForegroundServiceSettings(FOREGROUND_SERVICE));
  configured = true;
  return true;
}

function attachListeners() {
  if (listenersAttached) return;
  listenersAttached = true;
  RNCallKeep.addEventListener('didLoadWithEvents', (actions) => {
    earlyActions.push(...actions);
    void quietly(replayEarlyActions);
  });
  RNCallKeep.addEventListener('answerCall', ({ callUUID }) => handlers?.onAnswer(callUUID));
  RNCallKeep.addEventListener('endCall', ({ callUUID }) => handlers?.onEnd(callUUID));
  RNCallKeep.addEventListener('didPerformSetMutedCallAction', ({ callUUID, muted }) =>
    handlers?.onMute(callUUID, muted),
  );
  RNCallKeep.addEventListener('showIncomingCallUi', () => void quietly(() => RNCallKeep.backToForeground()));
  RNCallKeep.addEventListener('didDisplayIncomingCall', ({ error, errorCode }) => {
    if (error) console.warn(`${TAG} display error:`, error, errorCode);
  });
}

const askForCallLog = () =>
  askAndroid(
    PermissionsAndroid.PERMISSIONS.READ_CALL_LOG,
    'Доступ к журналу вызовов',
    'Нужен Android для системного экрана входящего звонка. Журнал не читаем.',
  );

function replayEarlyActions() {
  if (!handlers) return;
  for (const { name, data } of earlyActions.splice(0)) {
    if (!data || !('callUUID' in data) || !data.callUUID) continue;
    if (name === 'RNCallKeepPerformAnswerCallAction') handlers.onAnswer(data.callUUID);
    if (name === 'RNCallKeepPerformEndCallAction') handlers.onEnd(data.callUUID);
    if (name === 'RNCallKeepDidPerformSetMutedCallAction') handlers.onMute(data.callUUID, Boolean(data.muted));
  }
}

/** For a push that arrives while no screen runs: asks nothing of the user and sets no handlers. */
export const setupSystemCallScreenHeadless = ensureConfigured;

export async function setupSystemCallScreen(given: SystemCallHandlers): Promise<boolean> {
  handlers = given;
  await quietly(askForCallLog);
  if (!(await ensureConfigured())) return false;
  await quietly(replayEarlyActions);
  return true;
}

export function displayIncomingCall(callId: string, callerTitle?: string | null) {
  if (answered.has(callId)) return;
  const title = callerTitle || 'Сотрудник';
  showCallNotification(callId, title);
  if (!configured) return console.warn(`${TAG} displayIncomingCall до setup — пропущено`);
  if (shown.has(callId)) return;
  void quietly(() => {
    RNCallKeep.displayIncomingCall(callId, title, title, 'generic', false);
    shown.add(callId);
  });
}

export function setCallActive(callId: string) {
  answered.add(callId);
  dismissCallNotification(callId);
  if (configured) void quietly(() => RNCallKeep.setCurrentCallActive(callId));
}

export function endSystemCall(callId: string) {
  shown.delete(callId);
  answered.delete(callId);
  dismissCallNotification(callId);
  if (configured) void quietly(() => RNCallKeep.endCall(callId));
}

export function endUnansweredCall(callId: string) {
  if (!answered.has(callId)) endSystemCall(callId);
}
