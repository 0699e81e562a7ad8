import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { normalizeSearchCompact, parseMultiSearchTerms, type SearchTermOptions } from '@/records/matching/looseSearch';
import type { Row } from '@/resource-list/contract/row';
import type { KindStages } from '@/resource-list/engine/visibleRows';
import { rowSearchText } from '@/resource-list/labels/rowSearchText';

type RowTest = (row: Row) => boolean;

const FOCUS_KEY = fieldList('id', 'uuid', 'user_id', 'owner_id', 'supplier_id', 'customer_id');

/** Blanks never tell two texts apart here, so none are kept. */
const searchedText = oncePer((row: Row) => normalizeSearchCompact(rowSearchText(row)));

/** The search of a list in all texts of a row. */
export function rowSearchTest(text: string, options?: SearchTermOptions): RowTest {
  const terms = parseMultiSearchTerms(text, options).map(normalizeSearchCompact);
  return (row) => {
    const searched = searchedText(row);
    return terms.length === 0 || terms.some((term) => searched.includes(term));
  };
}

/** A search in some texts of a row alone: typed, it is one text with its blanks aside. */
export function searchIn(readText: (row: Row) => string): (text: string) => RowTest {
  const searched = oncePer((row: Row) => normalizeSearchCompact(readText(row)));
  return (text) => {
    const term = normalizeSearchCompact(text);
    return (row) => searched(row).includes(term);
  };
}

/** Makes the texts of some rows ready before anybody types. */
export function* prepareSearch(rows: readonly Row[]): Generator<void, void> {
  for (const row of rows) {
    searchedText(row);
    yield;
  }
}

/** Stage 1: what the kinds leave out, then the record that the list was opened for, then the typed search. */
export function foundRows(
  rows: readonly Row[],
  kinds: readonly KindStages[],
  focusId: string,
  query: string,
  searchedFor: string,
): readonly Row[] {
  const kept = kinds.reduce((left, { stages, inputs }) => stages.narrow?.(left, inputs) ?? left, rows);
  const isFocused = focusId ? focusTest(kinds, focusId) : null;
  // What the server has found for this very text may stand in fields that the row doesn't carry.
  const matches = query && query !== searchedFor ? searchTest(kinds, query) : null;
  if (!isFocused) return matches ? kept.filter(matches) : kept;
  return kept.filter((row) => isFocused(row) || (query !== '' && (matches?.(row) ?? true)));
}

function focusTest(kinds: readonly KindStages[], focusId: string): RowTest | null {
  for (const { stages, inputs } of kinds) {
    const own = stages.focus?.(focusId, inputs);
    if (own !== undefined) return own;
  }
  return isRowWithKey(focusId);
}

export function isRowWithKey(key: string): RowTest {
  const wanted = key.toLowerCase();
  return (row) => firstPresentText(row, FOCUS_KEY).toLowerCase() === wanted;
}

function searchTest(kinds: readonly KindStages[], query: string): RowTest | null {
  for (const { stages, inputs } of kinds) {
    const own = stages.search?.(query, inputs);
    if (own !== undefined) return own;
  }
  return rowSearchTest(query);
}
