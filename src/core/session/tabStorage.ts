/** Keeps what belongs to a sign-in. */
export { default as tabStorage } from '@react-native-async-storage/async-storage';
export { exclusively, unlessRunning } from '@/core/queue/turns';

/** Whether somebody else may have changed what the device stores. */
export const isShared = false;

/** Tells when somebody else has stored something under the key, or deleted it; gives the way to stop it. */
export const onStored = (_key: string, _tell: () => void) => () => {};
