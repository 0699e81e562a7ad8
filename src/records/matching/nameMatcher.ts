import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { normalizeAssistantText } from './assistantText';
import { type BestMatch, findBestMatch } from './bestMatch';

/** How typed names are looked up. Suppliers, customers and truck owners have different rules. */
export interface NameRules {
  /** Words of a request that aren't names, such as "please". */
  readonly fillers: ReadonlySet<string>;
  readonly displayName: (row: JsonRecord) => string;
  readonly haystack: (row: JsonRecord) => string;
  readonly points: {
    readonly everyWord: number;
    readonly wordInName: number;
    readonly wholeName: number;
  };
  readonly shortestPhrase: number;
  /** If the request has words of three letters or more, one of them must match. */
  readonly needsLongWord?: boolean;
}

export interface NameMatch<Row> extends BestMatch<Row> {
  /** How many words of the request were searched for. */
  readonly words: number;
}

export interface NameMatcher {
  readonly score: (row: JsonRecord, query: string) => number;
  readonly best: <Row extends JsonRecord>(rows: readonly Row[], query: string) => NameMatch<Row> | null;
}

const WORD_POINTS = 12;
const PHRASE_POINTS = 25;
const LONG_WORD = 3;

interface AskedName {
  readonly whole: string;
  readonly words: readonly string[];
  readonly phrase: string;
}

export function createNameMatcher(rules: NameRules): NameMatcher {
  const { points } = rules;
  const textsOf = memoizeByObject((row: JsonRecord) => ({
    haystack: rules.haystack(row),
    name: normalizeAssistantText(rules.displayName(row)),
  }));

  function readQuery(query: string): AskedName {
    const whole = normalizeAssistantText(query);
    const words = whole.split(/[\s,;!?()]+/).filter((word) => word.length > 1 && !rules.fillers.has(word));
    return { whole, words, phrase: words.join(' ') };
  }

  function score(row: JsonRecord, { whole, words, phrase }: AskedName): number {
    const { haystack, name } = textsOf(row);
    const found = words.filter((word) => haystack.includes(word));
    if (found.length === 0) return 0;
    if (rules.needsLongWord && words.some(isLong) && !found.some(isLong)) return 0;

    let total = WORD_POINTS * found.length;
    if (found.length === words.length) total += points.everyWord;
    total += points.wordInName * found.filter((word) => name.includes(word)).length;
    if (name === whole) total += points.wholeName;
    if (phrase.length >= rules.shortestPhrase && name.includes(phrase)) total += PHRASE_POINTS;
    return total;
  }

  return {
    score: (row, query) => score(row, readQuery(query)),
    best(rows, query) {
      const asked = readQuery(query);
      if (asked.words.length === 0) return null;
      const match = findBestMatch(rows, (row) => score(row, asked));
      return match && { ...match, words: asked.words.length };
    },
  };
}

function isLong(word: string): boolean {
  return word.length >= LONG_WORD;
}

/** True if the best match is clearly ahead. For three words or more, any lead is enough. */
export function isClearMatch({ lead, words }: NameMatch<unknown>): boolean {
  return lead >= 8 || (words >= 3 && lead > 0);
}

/** The first records' names, as suggestions if nobody was found. */
export function formatNameSuggestions(
  rows: readonly JsonRecord[],
  displayName: (row: JsonRecord) => string,
  limit: number,
): string {
  return rows.slice(0, limit).map(displayName).filter(Boolean).join(', ');
}
