import { isJsonRecord } from './jsonRecord';
import type { MergedList } from './mergeListWithLatest';
import { changedFields } from './sentFields';

/** The user's changes, laid over the record as it is on the server now. */
interface LaidOver<Fields> {
  readonly fields: Fields;
  /** Fields that a colleague has changed too, to another value. While there are any, nothing may be sent. */
  readonly clashes: readonly string[];
}

type FieldGroups<Fields> = readonly (readonly (keyof Fields & string)[])[];

export interface MergeRules<Fields> {
  /** Fields that only make sense together, such as quantity and price: a change of one counts as a change of all. */
  readonly groups?: FieldGroups<Fields>;
  /**
   * Lists whose entries count one by one, such as the lines of an order, with a function that calls
   * `mergeListWithLatest`.
   */
  readonly lists?: { readonly [Name in keyof Fields]?: MergeList<Fields[Name]> };
}

type MergeList<List> = (opened: List, typed: List, latest: List) => MergedList<List>;

/**
 * For servers that accept only whole records. A form that was opened before a colleague's correction must not undo it.
 */
export function mergeWithLatest<Fields extends object>(
  opened: Fields,
  typed: Fields,
  latest: Fields,
  { groups = [], lists = {} }: MergeRules<Fields> = {},
): LaidOver<Fields> {
  const changedByUser = changedNames(opened, typed, groups);
  const changedByOthers = changedNames(opened, latest, groups);
  const news = Object.entries(latest).filter(([name]) => changedByOthers.has(name) && !changedByUser.has(name));
  const fields = { ...typed, ...Object.fromEntries(news) };
  const clashes = new Set(
    [...changedNames(latest, typed)].filter((name) => changedByUser.has(name) && changedByOthers.has(name)),
  );
  for (const name in lists) {
    const merged = clashes.has(name) && lists[name]?.(opened[name], typed[name], latest[name]);
    if (!merged) continue;
    fields[name] = merged.list;
    if (!merged.hasClash) clashes.delete(name);
  }
  return { fields, clashes: [...clashes] };
}

function changedNames<Fields extends object>(
  before: Fields,
  now: Fields,
  groups: FieldGroups<Fields> = [],
): ReadonlySet<string> {
  const changed = Object.keys(changedFields(withoutLabels(before), withoutLabels(now)));
  return new Set([...changed, ...groups.filter((group) => group.some((name) => changed.includes(name))).flat()]);
}

/** The label of a choice, such as a supplier's name, may load later, so only the id is compared. */
function withoutLabels(fields: object): object {
  const entries = Object.entries(fields).map(([name, value]) => {
    const isChoice = isJsonRecord(value) && 'id' in value && 'label' in value;
    return [name, isChoice ? value.id : value];
  });
  return Object.fromEntries(entries);
}

/** Shown if a correction wasn't sent because the latest version of the record couldn't be loaded. */
export const LATEST_NOT_LOADED =
  "Nothing was saved, because we couldn't check whether a colleague has changed this meanwhile. Try again in a moment.";

/** A colleague has changed the same fields since the form was opened. Nothing was sent. */
export class ChangedByColleagueError extends Error {
  override readonly name = 'ChangedByColleagueError';

  /** `newValues` has the new value of each field, as people read it. */
  constructor(readonly newValues: Readonly<Record<string, string>>) {
    const values = [...new Set(Object.values(newValues))].filter(Boolean).join(', ');
    super(
      `A colleague has changed this meanwhile${values && `: ${values}`}. What you typed is still here. Save again to use it.`,
    );
  }
}

/** Shown below a field that a colleague has changed. */
export function changedByColleagueText(newValue: string): string {
  return newValue
    ? `A colleague has changed this to ${newValue}. Save again to use yours.`
    : 'A colleague has emptied this field. Save again to use yours.';
}
