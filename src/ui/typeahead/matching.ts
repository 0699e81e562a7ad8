import { compareTexts } from '@/core/text/compareTexts';

import type { TypeaheadOption } from './types';

/** The text of an option that is searched, in lower case. */
interface SearchedText {
  readonly words: string;
  /** `words` without spaces. */
  readonly compact: string;
}

interface IndexedOption extends SearchedText {
  readonly option: TypeaheadOption;
}

export interface FoundOptions {
  /** The matching options to draw. */
  readonly rows: readonly TypeaheadOption[];
  /** Number of all matching options. */
  readonly total: number;
}

interface Search {
  readonly options: readonly TypeaheadOption[];
  readonly value: string;
  readonly limit: number;
  readonly showInitialOnFocus: boolean;
  /** `options` are already the matches for `value`. */
  readonly filtered: boolean;
}

const PLATE_LIKE = /^(?=.*\d)[\p{L}\d\s-]+$/u;

const indexes = new WeakMap<readonly TypeaheadOption[], readonly IndexedOption[]>();

export function normTypeahead(text: string): string {
  return text.trim().toLowerCase();
}

export function findOptions({ options, value, limit, showInitialOnFocus, filtered }: Search): FoundOptions {
  const query = normTypeahead(value);
  if (!query && !showInitialOnFocus) return { rows: [], total: 0 };
  if (filtered) {
    const listed = options.filter(isListed);
    return { rows: listed.slice(0, limit), total: listed.length };
  }
  const matches = pickerTest(query);
  const rows: TypeaheadOption[] = [];
  let total = 0;
  for (const indexed of buildOptionIndex(options)) {
    if (!matches(indexed)) continue;
    total += 1;
    if (rows.length < limit) rows.push(indexed.option);
  }
  return { rows, total };
}

/** The option whose name is the typed text. Null if two options have this name. */
export function findOptionByName(options: readonly TypeaheadOption[], value: string): TypeaheadOption | null {
  const [named, ...others] = options.filter((option) => isListed(option) && isSameOptionName(option.label, value));
  return named && others.length === 0 ? named : null;
}

export function isSameOptionName(a: string, b: string): boolean {
  return withoutBlanks(normTypeahead(a)) === withoutBlanks(normTypeahead(b));
}

export function matchesTypeaheadQuery(query: string, label: string, subtitle?: string): boolean {
  return wordTest(normTypeahead(query))(searchedText(label, subtitle));
}

/** Sorts the best matches first: options whose label contains the query, then those that also need their subtitle. */
export function rankTypeaheadOptions(query: string, options: readonly TypeaheadOption[]): readonly TypeaheadOption[] {
  const wanted = lettersAndDigits(query);
  if (wanted.length < 2) return options;
  const score = ({ label, subtitle = '' }: TypeaheadOption) => {
    if (lettersAndDigits(label).includes(wanted)) return 2;
    return lettersAndDigits(`${label} ${subtitle}`).includes(wanted) ? 1 : 0;
  };
  return options
    .map((option) => ({ option, score: score(option) }))
    .sort((a, b) => b.score - a.score || compareTexts(a.option.label, b.option.label))
    .map(({ option }) => option);
}

/**
 * Sorts the options and prepares their search texts, once. Options that can't be chosen come later, and those marked
 * `comesLater` last.
 */
export function buildOptionIndex(options: readonly TypeaheadOption[]): readonly IndexedOption[] {
  const known = indexes.get(options);
  if (known) return known;
  const index = options
    .filter(isListed)
    .map((option) => ({ option, ...searchedText(option.label, option.subtitle) }))
    .sort((a, b) => rankOf(a.option) - rankOf(b.option) || compareTexts(a.option.label, b.option.label));
  indexes.set(options, index);
  return index;
}

function rankOf({ selectable = true, comesLater = false }: TypeaheadOption): number {
  return Number(!selectable) + 2 * Number(comesLater);
}

function isListed({ id, label }: TypeaheadOption): boolean {
  return Boolean(id && label);
}

function searchedText(label: string, subtitle = ''): SearchedText {
  const words = `${label} ${subtitle}`.toLowerCase();
  return { words, compact: withoutBlanks(words) };
}

/** Part of a number plate has to match in one piece, apart from spaces. "908 qr" finds T 908 QRZ, but not QRZ 908. */
function pickerTest(query: string): (text: SearchedText) => boolean {
  if (!PLATE_LIKE.test(query)) return wordTest(query);
  const plate = withoutBlanks(query);
  return ({ compact }) => compact.includes(plate);
}

function wordTest(query: string): (text: SearchedText) => boolean {
  const wanted = query.split(/\s+/);
  const joined = withoutBlanks(query);
  return ({ words, compact }) =>
    wanted.every((word) => words.includes(word)) || (joined.length >= 2 && compact.includes(joined));
}

function withoutBlanks(text: string): string {
  return text.replace(/\s+/g, '');
}

function lettersAndDigits(text: string): string {
  return normTypeahead(text).replace(/[^a-z0-9]/g, '');
}
