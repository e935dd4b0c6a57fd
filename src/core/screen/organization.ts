import { createContext, useContext, useEffect } from 'react';
import { useSessionStore } from '@/core/session/sessionStore';

/** Whether the server has said who is signed in, and has named no organization of theirs. */
export const useHasNoOrganization = () =>
  useSessionStore(({ userId, organizationId }) => userId !== undefined && !organizationId);

/** Tells whoever stands around a screen that it shows nothing without an organization. */
export const OrganizationNeeded = createContext(() => {});

/** A screen that needs an organization doesn't wait for ever: it gives way to a line that says so. */
export function useNeedsOrganization(isNeeded = true) {
  const tell = useContext(OrganizationNeeded);
  const isMissing = useHasNoOrganization() && isNeeded;
  useEffect(() => {
    if (isMissing) tell();
  }, [isMissing, tell]);
}
