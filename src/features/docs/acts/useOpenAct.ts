import { useState } from 'react';
import { getIdDocument, type IdDocument } from '@/api/docs/idDocuments';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { useSave } from '@/core/screen/useSave';

/** What the parts of an act's sheet share: the act, the red line, and the changes under way. */
export function useOpenAct(listed: IdDocument) {
  const load = useLoad([], () => getIdDocument(listed.id), 'Не удалось загрузить акт', { about: listed.id });
  const document = load.data ?? listed;
  const [error, showError] = useState<string>();
  const sending = useAction();
  // A photo can be taken or deleted while something else is still on its way.
  const adding = useAction();
  const deleting = useAction();
  // Shared by the signatories: until one is saved no other is, and the act isn't sent without it.
  const saving = useSave(load.renew, (save: () => unknown) => save());
  const busy = saving.waits || sending.busy !== undefined || adding.busy !== undefined;
  return { document, load, error, showError, saving, sending, adding, deleting, busy };
}

export type OpenAct = ReturnType<typeof useOpenAct>;
