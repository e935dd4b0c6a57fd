import { create } from 'zustand';
import { createJSONStorage, persist } from 'zustand/middleware';
import { tabStorage } from './tabStorage';

/** Who is signed in, and what scopes and rights their requests have. Filled by `loadSession`. */
export interface SessionState {
  userId?: string | number;
  organizationId?: string;
  fullName?: string;
  photoUrl?: string;
  roleTitle?: string;
  isConvener: boolean;
  isSuperuser: boolean;
  permissions: string[];
  memberObjectIds: (string | number)[];
  /** The server has told the rights; until then there are none. */
  hasRights: boolean;
}

const nobody: SessionState = {
  userId: undefined,
  organizationId: undefined,
  fullName: undefined,
  photoUrl: undefined,
  roleTitle: undefined,
  isConvener: false,
  isSuperuser: false,
  permissions: [],
  memberObjectIds: [],
  hasRights: false,
};

export const useSessionStore = create<SessionState & { reset: () => void }>()(
  persist(
    (set) => ({
      ...nobody,
      reset: () => set(nobody),
    }),
    { name: 'crm-session', storage: createJSONStorage(() => tabStorage), skipHydration: true },
  ),
);

/** Reads the device's last session back, once; a storage that can't be read leaves nobody. */
export async function restoreSession() {
  if (!useSessionStore.persist.hasHydrated()) await useSessionStore.persist.rehydrate();
}
