import { useState } from 'react';
import { getIdDocument, type IdDocument } from '@/api/docs/idDocuments';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';

/** What the parts of an act's sheet share: the act, the red line, and the changes under way. */
export function useOpenAct(listed: IdDocument) {
  const load = useLoad([], () => getIdDocument(listed.id), 'Не удалось загрузить акт', { about: listed.id });
  const document = load.data ?? listed;
  const [error, showError] = useState<string>();
  const sending = useAction();
  // A photo can be taken or deleted while something else is still on its way.
  const adding = useAction();
  const deleting = useAction();
  const busy = sending.busy !== undefined || adding.busy !== undefined;
  return { document, load, error, showError, sending, adding, deleting, busy };
}

export type OpenAct = ReturnType<typeof useOpenAct>;
