import { textOf } from '@/core/text/text';

type Texts = Record<string, string>;

export interface MergeOptions {
  /** The only form fields that may change. */
  onlyFields?: readonly string[];
  /** Form fields by the name under which they are recognised, where the two differ. */
  mapping?: Texts;
  /** What the form starts with: a field that still holds it counts as empty. */
  defaults?: Texts;
}

/** Fills a form's empty fields with what was recognised; where the user typed something else, that is a conflict. */
export function applyRecognizedFields(
  current: Record<string, unknown>,
  recognized: Record<string, unknown>,
  { onlyFields, mapping = {}, defaults = {} }: MergeOptions = {},
) {
  const values: Texts = Object.fromEntries(Object.entries(current).map(([field, value]) => [field, textOf(value)]));
  const conflictValues: Texts = {};
  const filled: string[] = [];
  for (const [name, value] of Object.entries(recognized)) {
    const field = mapping[name] ?? name;
    const found = textOf(value).trim();
    const typed = values[field];
    if (typed === undefined || !found || (onlyFields && !onlyFields.includes(field))) continue;
    if (!typed.trim() || typed === defaults[field]) {
      values[field] = found;
      filled.push(field);
    } else if (typed.trim() !== found) {
      conflictValues[field] = found;
    }
  }
  return { values, filled, conflicts: Object.keys(conflictValues), conflictValues };
}

/** Puts the recognised texts over the typed ones. */
export const applyConflictValues = (values: Texts, conflictValues: Texts): Texts => ({ ...values, ...conflictValues });
