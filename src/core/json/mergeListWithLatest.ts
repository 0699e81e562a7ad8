import { isSameData } from './isSameData';

interface EntryRules<Entry> {
  /** Tells entries apart, such as by their ids. */
  key(entry: Entry): string;
  /** What users can change in an entry. By default, everything. */
  value?(entry: Entry): unknown;
}

export interface MergedList<List> {
  readonly list: List;
  /** True if a colleague has changed the same entry as the user, but differently. Then nothing may be sent. */
  readonly hasClash: boolean;
}

/**
 * `mergeWithLatest` for lists. Puts only those entries into the latest list that the user has added or changed, and
 * takes only those out that the user has removed.
 */
export function mergeListWithLatest<Entry>(
  opened: readonly Entry[],
  typed: readonly Entry[],
  latest: readonly Entry[],
  { key, value = (entry) => entry }: EntryRules<Entry>,
): MergedList<readonly Entry[]> {
  const [before, mine, theirs] = [byKey(opened, key), byKey(typed, key), byKey(latest, key)];
  const isSame = (a: Entry | undefined, b: Entry | undefined) =>
    a === undefined || b === undefined ? a === b : isSameData(value(a), value(b));
  // The latest order stays, unless the user has added, removed or moved entries.
  const first = isSameData([...before.keys()], [...mine.keys()]) ? theirs : mine;
  const entries = [...new Set([...first.keys(), ...mine.keys(), ...theirs.keys()])].map((name) => {
    const [was, own, other] = [before.get(name), mine.get(name), theirs.get(name)];
    const isChanged = !isSame(was, own);
    return { entry: isChanged ? own : other, isClash: isChanged && !isSame(was, other) && !isSame(own, other) };
  });
  return {
    list: entries.flatMap(({ entry }) => (entry === undefined ? [] : [entry])),
    hasClash: entries.some(({ isClash }) => isClash),
  };
}

/** A key may occur twice, such as an item in two lines of an order. The entries are then told apart by their order. */
function byKey<Entry>(entries: readonly Entry[], key: (entry: Entry) => string): ReadonlyMap<string, Entry> {
  const found = new Map<string, Entry>();
  for (const entry of entries) {
    let name = key(entry);
    while (found.has(name)) name += ' again';
    found.set(name, entry);
  }
  return found;
}

/** For lists of ids. They have no clashes, because an id is either in a list or not. */
export function mergeIdsWithLatest(
  opened: readonly string[],
  typed: readonly string[],
  latest: readonly string[],
): MergedList<readonly string[]> {
  return mergeListWithLatest(opened, typed, latest, { key: (id) => id });
}
