import { useConfirm } from '@/core/confirm';
import { labelOf } from '@/core/text';
import { applyConflictValues, applyRecognizedFields, type MergeOptions } from './mergeFields';

/**
 * Gives the merge of a form's texts with recognised ones: empty fields are filled, and the user is asked before typed
 * ones are replaced. `names` are the fields that may change, as the question calls them.
 */
export function useRecognizedFields() {
  const confirm = useConfirm();
  return async (
    current: Record<string, unknown>,
    recognized: Record<string, unknown>,
    names: Record<string, string>,
    options?: Pick<MergeOptions, 'mapping' | 'defaults'>,
  ) => {
    const merged = applyRecognizedFields(current, recognized, { ...options, onlyFields: Object.keys(names) });
    if (merged.conflicts.length === 0) return merged.values;
    const changed = merged.conflicts.map((field) => labelOf(names, field)).join(', ');
    const replace = await confirm({
      title: 'Заменить введённые данные?',
      message: `Распознаны другие значения: ${changed}. Заменить их распознанными?`,
      confirmText: 'Заменить',
      cancelText: 'Оставить мои',
    });
    return replace ? applyConflictValues(merged.values, merged.conflictValues) : merged.values;
  };
}
