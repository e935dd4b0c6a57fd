import { useRef } from 'react';
import type { Id } from '@/api/common/types';
import { type ActBody, buildRentalAct, createRentalAct, type RentalAct } from '@/api/equipment/rentals';
import type { RentalLists } from './useRentalLists';

export type BuildRentalAct = ReturnType<typeof useActDrafts>;

/**
 * A rental act takes two requests: the draft, then its lines. A draft whose lines failed is kept, so that asking for
 * the same contract and period again doesn't leave a second one behind.
 */
export function useActDrafts({ acts, load }: RentalLists) {
  const unbuilt = useRef(new Map<string, RentalAct>());

  return async (org: Id, body: ActBody) => {
    const key = JSON.stringify(body);
    const kept = unbuilt.current.get(key);
    const isDealtWith = acts.some(({ id, status }) => id === kept?.id && status !== 'draft');
    const draft = kept && !isDealtWith ? kept : await createRentalAct(org, body);
    unbuilt.current.set(key, draft);
    const { act, created } = await buildRentalAct(org, draft.id).catch((failure) => {
      // The empty draft belongs into the list.
      void load.reload();
      throw failure;
    });
    unbuilt.current.delete(key);
    return { id: draft.id, number: act?.number ?? draft.number ?? '', created };
  };
}
