import { useSessionStore } from '@/core/session/sessionStore';

/** The signed-in user as the rules of tasks see them, with the id as a text. */
export function useViewer() {
  const id = useSessionStore((session) => session.userId);
  const isSuperuser = useSessionStore((session) => session.isSuperuser);
  return { userId: String(id ?? '') || undefined, isSuperuser };
}
