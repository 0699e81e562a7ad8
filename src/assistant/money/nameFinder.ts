import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';

type Rows = readonly JsonRecord[];

/** How records of one type are named and found. */
interface Naming {
  /** What questions call them, such as "supplier". */
  readonly kind: string;
  readonly nameOf: (row: JsonRecord) => string;
  /** Details that tell records with the same name apart, the clearest first. */
  readonly factsOf: (row: JsonRecord) => readonly string[];
  readonly scoreOf: (row: JsonRecord, typed: string) => number;
  readonly pick: (rows: Rows, typed: string) => JsonRecord | null;
}

export interface LabeledRecord {
  readonly row: JsonRecord;
  /** Unique. If two people are called Kassim Kessy, a detail follows the name: "Kassim Kessy 0700100119". */
  readonly label: string;
}

export interface NameFinder {
  /** Null if several records fit. Money must never go to a guessed one. */
  find(rows: Rows, typed: string): LabeledRecord | null;
  /** The question to ask if several records fit. Otherwise null. */
  whichOne(rows: Rows, typed: string): string | null;
  /**
   * Names to suggest as answers, each of which finds exactly one record. If any of them resemble `typed`, only those.
   */
  names(rows: Rows, typed?: string): readonly string[];
}

const MOST_NAMES = 6;
const SHORTEST = 3;

/** "Pumma" is never taken for PUMA, but PUMA is suggested. */
function isNearly(typed: string, name: string): boolean {
  const limit = typed.length >= 8 ? 2 : 1;
  return typed.length >= 4 && [name, ...name.split(' ')].some((each) => levenshtein(typed, each, limit) <= limit);
}

/** Allows a wrong letter, as in "Nuru tundma", if another word of the name is right. */
function isSpelt(typed: string, name: string): boolean {
  const [words, known] = [typed.split(' '), name.split(' ')];
  return (
    words.some((word) => known.includes(word)) &&
    words.every((word) => known.some((each) => each === word || isNearly(word, each)))
  );
}

/** Does any typed word begin a word of the record? It needs at least three letters, so "us" doesn't find Arusha. */
export function hasWordStartingWith(record: string, typed: string): boolean {
  const known = ` ${normalizeAssistantText(record).replace(/[^\p{L}\d]+/gu, ' ')}`;
  const words = normalizeAssistantText(typed).split(/[^\p{L}\d]+/u);
  return words.some((word) => /\d/.test(word) || (word.length >= SHORTEST && known.includes(` ${word}`)));
}

export function createNameFinder({ kind, nameOf, factsOf, scoreOf, pick }: Naming): NameFinder {
  const keyOf = (row: JsonRecord) => normalizeAssistantText(nameOf(row));

  const isNamed = (row: JsonRecord, said: string) =>
    hasWordStartingWith([nameOf(row), ...factsOf(row), fieldText(row.id)].join(' '), said);

  /** The name, with the first detail that tells this record from all others with the same name. */
  function labelAmong(row: JsonRecord, namesakes: Rows): string {
    if (namesakes.length === 1) return nameOf(row);
    const facts = namesakes.map((each) => [...factsOf(each), fieldText(each.id).slice(0, 8)]);
    const own = facts[namesakes.indexOf(row)] ?? [];
    const telling = own.find(
      (fact, at) => fact && facts.filter((others) => !others[at] || others[at] === fact).length === 1,
    );
    return `${nameOf(row)} ${telling ?? ''}`.trim();
  }

  const labelled = memoizeByObject((rows: Rows): readonly LabeledRecord[] => {
    const byName = new Map<string, JsonRecord[]>();
    const ids = new Set<string>();
    for (const row of rows) {
      const id = fieldText(row.id);
      if (!nameOf(row) || (id && ids.has(id))) continue;
      ids.add(id);
      byName.set(keyOf(row), [...(byName.get(keyOf(row)) ?? []), row]);
    }
    return [...byName.values()].flatMap((namesakes) =>
      namesakes.map((row) => ({ row, label: labelAmong(row, namesakes) })),
    );
  });

  function alike(rows: Rows, typed: string): readonly LabeledRecord[] {
    const known = labelled(rows);
    const said = normalizeAssistantText(typed);
    const exact = known.filter(({ label }) => normalizeAssistantText(label) === said);
    if (exact.length > 0) return exact;
    // "Tu" is too short to mean Tunduma.
    if (said.length < SHORTEST) return [];
    const scores = known.map(({ row }) => (isNamed(row, said) ? scoreOf(row, typed) : 0));
    const best = scores.reduce((most, score) => Math.max(most, score), 1);
    const meant = known.filter((_, index) => scores[index] === best);
    const [only, another] = meant.filter(({ label }) => isSpelt(said, normalizeAssistantText(label)));
    if (only && !another) return [only];
    return meant.length > 0 ? meant : known.filter(({ label }) => isNearly(said, normalizeAssistantText(label)));
  }

  return {
    find(rows, typed) {
      const [only, another] = alike(rows, typed);
      if (!only || another) return null;
      const isKnown = isSpelt(normalizeAssistantText(typed), normalizeAssistantText(only.label));
      return isKnown || pick(rows, typed) === only.row ? only : null;
    },
    whichOne(rows, typed) {
      const labels = alike(rows, typed).map(({ label }) => label);
      const shown = labels.slice(0, MOST_NAMES).join(', ');
      return labels.length > 1 ? `"${typed}" ni ${kind} gani? Wapo ${labels.length}: ${shown}.` : null;
    },
    names(rows, typed = '') {
      const meant = typed ? alike(rows, typed) : [];
      return (meant.length > 0 ? meant : labelled(rows)).map(({ label }) => label).slice(0, MOST_NAMES);
    },
  };
}
