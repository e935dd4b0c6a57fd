/*
 * Asks for a title and an optional work object and creates a plan in the current organization.
 * useSheetAction supplies the run, the error and the common sheet props, while the id of the
 * created plan goes to the caller, who decides where to go next.
 */
import { createPlan } from '@/api/docs/plans';
import type { Lead } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextField } from '@/ui/fields/fields';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

interface NewPlanSheetProps {
  onClose: () => void;
  /** Gets no id when the reply had none, or the plan waits for a connection. */
  onCreated: (id: string | undefined, lead: Lead) => unknown;
}

export function NewPlanSheet({ onClose, onCreated }: NewPlanSheetProps) {
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  const form = useForm({ title: '', object: '' });
  const { run, setError, sheet } = useSheetAction({ onClose });

  const save = () => {
    const title = form.values.title.trim();
    // A title of spaces alone is empty after trimming and stops here. So does a session without an
    // organization, since the request needs its id.
    if (!title || !hasOrganization) return setError('Укажите название плана');
    return run({
      send: (organization_id) => createPlan({ organization_id, title, work_object_id: form.values.object || null }),
      done: 'План создан',
      fail: 'Не удалось создать план',
      // The lead is passed on untouched, so that the caller can open the new plan through it.
      then: (plan, lead) => onCreated(plan?.id, lead),
    });
  };

  return (
    <FormSheet {...sheet} title="Новый план" submit="Создать план" onSubmit={save}>
      <TextField {...form.text('title')} label="Название" required placeholder="например: Ремонт узла ХВС" />
      <ObjectPicker {...form.pick('object')} placeholder="не выбран" creatable={false} />
    </FormSheet>
  );
}
