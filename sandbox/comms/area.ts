import type { Subject } from '../subject';
import { callsSubject } from './calls';
import { deviceTokensSubject } from './deviceTokens';
import { chatsSubject } from './chats';

export const comms: Subject[] = [chatsSubject, callsSubject, deviceTokensSubject];
