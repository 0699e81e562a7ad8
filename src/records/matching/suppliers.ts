/*
 * Finds the supplier that a typed name means, by points for the words found in its fields, and
 * picks one only if it is clearly ahead. The company's own account is found differently: its whole
 * name must fit, and no points are involved.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText } from '@/core/json/recordFields';
import { normalizeAssistantText } from './assistantText';
import { createNameMatcher, formatNameSuggestions, isClearMatch } from './nameMatcher';

const NAME = fieldList('supplier_name', 'name', 'title');
const ID = fieldList('id', 'supplier_id', 'uuid');
const SEARCHED = fieldList('supplier_name', 'name', 'phone_number', 'location', 'id');

const OWNER_COMPANY = 'qim';

export function supplierDisplayName(row: JsonRecord): string {
  return firstPresentText(row, NAME);
}

export function readSupplierHaystack(row: JsonRecord): string {
  return fieldTexts(row, SEARCHED).join(' ').toLowerCase();
}

/**
 * Legal forms such as "ltd" are fillers, so they alone can't match a supplier. The points for the
 * whole name still compare the request with its fillers in place.
 */
const matcher = createNameMatcher({
  fillers: new Set(
    (
      'supplier suppliers wasambazaji msambazaji kutoka kwenda from to kwa the a balance transfer hamisha salio fanya ' +
      'please na and co ltd limited inc plc llc company corp corporation'
    ).split(' '),
  ),
  displayName: supplierDisplayName,
  haystack: readSupplierHaystack,
  points: { everyWord: 20, wordInName: 8, wholeName: 30 },
  shortestPhrase: 3,
  needsLongWord: true,
});

export const scoreSupplierMatch = matcher.score;

export function pickBestSupplier<Row extends JsonRecord>(rows: readonly Row[], query: string): Row | null {
  const match = matcher.best(rows, query);
  // "alpha" fits two Alpha suppliers equally, so the result is null, and the caller can offer the
  // hints instead.
  return match && isClearMatch(match) ? match.row : null;
}

export function supplierMatchHints(rows: readonly JsonRecord[], limit = 6): string {
  return formatNameSuggestions(rows, supplierDisplayName, limit);
}

/** The supplier account of the owner company, QIM. Null if several suppliers have that name. */
export function findQimSupplier(rows: readonly JsonRecord[]): { readonly id: string; readonly name: string } | null {
  // Keyed by id, so that a supplier listed twice still counts as one.
  const found = new Map<string, string>();
  for (const row of rows) {
    const id = firstPresentText(row, ID);
    const name = supplierDisplayName(row);
    // Blanks and letter case are evened out first, so "Supplier  QIM" becomes "supplier qim" and
    // then "qim".
    const plainName = normalizeAssistantText(name).replace(/^supplier /, '');
    if (id && plainName === OWNER_COMPANY && !found.has(id)) found.set(id, name);
  }
  // A second entry is enough to know that the name isn't unique.
  const [only, another] = found;
  return only && !another ? { id: only[0], name: only[1] } : null;
}
