import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { normalizeSearchCompact, parseMultiSearchTerms, type SearchTermOptions } from '@/records/matching/looseSearch';
import type { Row } from '@/resource-list/contract/row';
import type { KindRowPipeline } from '@/resource-list/engine/visibleRows';
import { rowSearchText } from '@/resource-list/labels/rowSearchText';

type RowTest = (row: Row) => boolean;

const FOCUS_KEY = fieldList('id', 'uuid', 'user_id', 'owner_id', 'supplier_id', 'customer_id');

/** Searches ignore spaces, so they are removed here. */
const searchedText = memoizeByObject((row: Row) => normalizeSearchCompact(rowSearchText(row)));

/** All rows as one text, because searching each row separately takes ten times as long. */
const searchedTexts = memoizeByObject((rows: readonly Row[]) => {
  const texts = rows.map(searchedText);
  let end = -1;
  return { all: texts.join('\n'), ends: Uint32Array.from(texts, ({ length }) => (end += length + 1)) };
});

/** The rows that contain at least one of the typed terms. */
export function filterRowsByText(rows: readonly Row[], text: string, options?: SearchTermOptions): readonly Row[] {
  const terms = parseMultiSearchTerms(text, options).map(normalizeSearchCompact);
  if (terms.length === 0) return rows;
  const { all, ends } = searchedTexts(rows);
  const isFound = new Uint8Array(rows.length);
  for (const term of terms) {
    let index = 0;
    let at = all.indexOf(term);
    while (at >= 0) {
      while (at >= (ends[index] ?? all.length)) index += 1;
      isFound[index] = 1;
      at = all.indexOf(term, ends[index]);
    }
  }
  return rows.filter((_row, index) => isFound[index]);
}

/** Searches one text of each row. What was typed counts as a single term, and spaces are ignored. */
export function createTextSearch(readText: (row: Row) => string): (text: string) => RowTest {
  const searched = memoizeByObject((row: Row) => normalizeSearchCompact(readText(row)));
  return (text) => {
    const term = normalizeSearchCompact(text);
    return (row) => searched(row).includes(term);
  };
}

/** Prepares the texts of all rows before anybody types. */
export function* prepareSearchTexts(rows: readonly Row[]): Generator<void, void> {
  for (const row of rows) {
    searchedText(row);
    yield;
  }
  // Search once now, so that the code is compiled before the first typed letter.
  filterRowsByText(rows, 'a');
}

/** Removes what the kinds leave out, then finds the record that the list was opened for and the hits of the search. */
export function applySearchAndFocus(
  rows: readonly Row[],
  kinds: readonly KindRowPipeline[],
  focusId: string,
  query: string,
  serverQuery: string,
): readonly Row[] {
  const kept = kinds.reduce((left, { stages, inputs }) => stages.narrow?.(left, inputs) ?? left, rows);
  // The server may have found rows by a field that they don't contain, so its hits aren't searched again.
  const found = query && query !== serverQuery ? search(kept, kinds, query) : kept;
  const isFocused = focusId ? focusTest(kinds, focusId) : null;
  if (!isFocused) return found;
  const hits = new Set(query ? found : []);
  return kept.filter((row) => isFocused(row) || hits.has(row));
}

function search(rows: readonly Row[], kinds: readonly KindRowPipeline[], query: string): readonly Row[] {
  for (const { stages, inputs } of kinds) {
    const own = stages.search?.(rows, query, inputs);
    if (own) return own;
  }
  return filterRowsByText(rows, query);
}

function focusTest(kinds: readonly KindRowPipeline[], focusId: string): RowTest | null {
  for (const { stages, inputs } of kinds) {
    const own = stages.focus?.(focusId, inputs);
    if (own !== undefined) return own;
  }
  return createRowKeyTest(focusId);
}

export function createRowKeyTest(key: string): RowTest {
  const wanted = key.toLowerCase();
  return (row) => firstPresentText(row, FOCUS_KEY).toLowerCase() === wanted;
}
