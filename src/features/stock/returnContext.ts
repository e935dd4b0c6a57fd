import type { Id } from '@/api/common/types';
import { openAddress } from '@/core/screen/addresses';

export const MATERIALS_PATH = '/materials';

/** The materials screen that opened a card, and the tab that it showed. Several may stand in the stack. */
export interface ReturnTo {
  owner: string;
  tab?: string;
}

/** What the materials screen opens again when the user comes back from an address that a card led to. */
export interface ReturnContext extends ReturnTo {
  path: string;
  modal: { kind: 'receipt' | 'sale' | 'material'; id: Id; number?: string; title?: string };
}

let remembered: ReturnContext | undefined;

export function rememberReturnContext(context: ReturnContext) {
  remembered = context;
}

/** Takes the context that is meant for this screen; one of another screen stays. */
export function consumeReturnContext(path: string, owner: string): ReturnContext | undefined {
  const context = remembered;
  if (context?.path !== path || context.owner !== owner) return undefined;
  remembered = undefined;
  return context;
}

/** Follows a link of a card: the card closes, and is open again when the user is back. */
export function leaveCard(
  address: string,
  card: { modal: ReturnContext['modal']; returnTo?: ReturnTo; onClose: () => void },
) {
  if (card.returnTo) rememberReturnContext({ path: MATERIALS_PATH, ...card.returnTo, modal: card.modal });
  card.onClose();
  // A sheet that is still open would lie over the next screen.
  setTimeout(() => openAddress(address), 0);
}
