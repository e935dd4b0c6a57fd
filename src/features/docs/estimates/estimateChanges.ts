import { deleteEstimate, reparseEstimate } from '@/api/docs/estimates';

/** By then the server has mostly parsed a file. Whoever waits for it looks again until it has. */
export const LOOK_AGAIN_MS = 3000;

// The three changes of an estimate, as far as they are alike on its card and in the sheet of its items.

export const PLANNING = { key: 'plan', done: 'План сформирован', fail: 'Не удалось сформировать план' };

export const reparsing = (id: string) => ({
  key: 'reparse',
  send: () => reparseEstimate(id),
  done: 'Разбор перезапущен',
  fail: 'Не удалось перезапустить разбор',
});

export const deleting = (id: string, message: string) => ({
  key: 'delete',
  ask: { title: 'Удалить смету?', message, confirmText: 'Удалить', destructive: true },
  send: () => deleteEstimate(id),
  done: 'Смета удалена',
  fail: 'Не удалось удалить смету',
});
