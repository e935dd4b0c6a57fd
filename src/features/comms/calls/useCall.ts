import { createContext, useContext } from 'react';

export interface CallContextValue {
  /** Rings a member of staff: `title` is the name to show, `task_id` the task that the call is about. Never fails. */
  startCall: (callee_id: string | number, title?: string | null, task_id?: string | number | null) => void;
  supported: boolean;
  /** A call is being placed, rings or runs. */
  busy: boolean;
}

export const CallContext = createContext<CallContextValue>({ startCall: () => {}, supported: false, busy: false });

/** Lets a screen start a call; the card, the toasts and the failures are the provider's business. */
export const useCall = () => useContext(CallContext);
