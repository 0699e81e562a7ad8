import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { readNote } from '../reading/readNote';
import { namePlacesIn } from '../reading/wordAccount';
import type { PartyNames, PartySort } from './knownNames';

const SORTS: readonly PartySort[] = ['account', 'supplier', 'owner'];

/** Whom a draft names: "fromAccountLabel" is an account. */
function namedIn(draft: JsonRecord, sort: PartySort): string {
  const labels = Object.keys(draft).filter((field) => field.toLowerCase().endsWith(`${sort}label`));
  return labels.map((field) => normalizeAssistantText(fieldText(draft[field]))).join(' ');
}

/**
 * Does a draft hold each name of an order as what the records know by it? "Kutoka QIM" is that supplier, though an account
 * of QIM TRANSPORT has the word in its name, too.
 */
export function holdsNamesRightly(words: string, draft: JsonRecord, names: PartyNames): boolean {
  const { rest } = readNote(words);
  // "Fundi amelipwa 50000" is about his work, and no company that has the word in its name.
  const isOnlyTrade = namePlacesIn(rest, names.trades).length > 0 && namePlacesIn(rest, names.supplier).length === 0;
  if (isOnlyTrade && namedIn(draft, 'supplier') && !/\bsupplier\s+(?!top)|\bsalio\b/i.test(rest)) return false;
  const holds = (sort: PartySort, name: string) => namedIn(draft, sort).includes(name);
  return SORTS.every((sort) =>
    namePlacesIn(rest, names[sort]).every(({ from, to }) => {
      const name = normalizeAssistantText(rest.slice(from, to));
      const meant = SORTS.filter((each) => names[each].has(name));
      return meant.some((each) => holds(each, name)) || !SORTS.some((each) => holds(each, name));
    }),
  );
}

/** "Toa 500000 QIM" can only mean an account; beside somebody else, such a name may be the other's. */
export function namesSeveral(draft: JsonRecord): boolean {
  return Object.keys(draft).filter((field) => field.endsWith('Label') && draft[field]).length > 1;
}
