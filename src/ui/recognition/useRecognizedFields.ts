import { useConfirm } from '@/core/feedback/confirm';
import { labelOf } from '@/core/text/text';
import { applyConflictValues, applyRecognizedFields, type MergeOptions } from './mergeFields';

interface FilledForm {
  values: Record<string, string>;
  put: (some: Record<string, string>) => void;
}

/**
 * Gives the function that puts recognised texts into a form: empty fields are filled at once, and the user is asked
 * before typed ones are replaced. `names` are the fields that may change, as the question calls them.
 */
export function useRecognizedFields() {
  const confirm = useConfirm();
  return async (
    form: FilledForm,
    recognized: Record<string, unknown>,
    names: Record<string, string>,
    options?: Pick<MergeOptions, 'mapping' | 'defaults'>,
  ) => {
    const onlyFields = Object.keys(names);
    const merged = applyRecognizedFields(form.values, recognized, { ...options, onlyFields });
    // Only what was recognised is put: the other fields go on following their record.
    const filled = Object.fromEntries(merged.filled.map((field) => [field, merged.values[field] ?? '']));
    form.put(filled);
    if (merged.conflicts.length === 0) return;
    const changed = merged.conflicts.map((field) => labelOf(names, field)).join(', ');
    const replace = await confirm({
      title: 'Заменить введённые данные?',
      message: `Распознаны другие значения: ${changed}. Заменить их распознанными?`,
      confirmText: 'Заменить',
      cancelText: 'Оставить мои',
    });
    if (replace) form.put(applyConflictValues(filled, merged.conflictValues));
  };
}
