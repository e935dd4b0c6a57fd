import type { PermissionResponse } from 'expo';

// A browser shows several prompts side by side, and says itself where a refusal is taken back.
export const askInTurn = <T>(ask: () => Promise<T>) => ask();

export const askPermission = async (
  _get: () => Promise<PermissionResponse>,
  request: () => Promise<PermissionResponse>,
) => (await request()).granted;
