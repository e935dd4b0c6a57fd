type Fields = Record<string, unknown>;

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const isSame = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

/** The items of a list by what names each: its `key`, its `id`, or itself where it is a text. None when one has no name. */
function named(list: unknown): Map<unknown, unknown> | undefined {
  if (!Array.isArray(list)) return undefined;
  const items = new Map(list.map((item) => [isFields(item) ? (item.key ?? item.id) : item, item]));
  return items.size === list.length && !items.has(undefined) ? items : undefined;
}

/**
 * A user's change of a value, carried over to what the record holds by now: only what they changed is theirs. In a list
 * whose items have a name, and in one of texts, that is told for each item; any other list is changed as a whole.
 */
export function mergeChange(before: unknown, changed: unknown, now: unknown): unknown {
  if (isSame(changed, before)) return now;
  if (isSame(now, before)) return changed;
  const [old, own, newest] = [named(before), named(changed), named(now)];
  if (old && own && newest) {
    const kept = [...newest].filter(([id]) => own.has(id) || !old.has(id));
    // What others have removed stays when the user has changed or added it.
    const more = [...own].filter(([id, item]) => !newest.has(id) && !isSame(item, old.get(id)));
    return [
      ...kept.map(([id, item]) => (own.has(id) ? mergeChange(old.get(id), own.get(id), item) : item)),
      ...more.map(([, item]) => item),
    ];
  }
  if (!isFields(before) || !isFields(changed) || !isFields(now)) return changed;
  const fields = Object.keys({ ...now, ...changed });
  return Object.fromEntries(fields.map((name) => [name, mergeChange(before[name], changed[name], now[name])]));
}
