import { memoizeByObject } from '@/core/json/memoizeByObject';
import { levenshtein } from './editDistance';

/** What a name in a text can stand for. A bank is found by its own name, or by that of one of its accounts. */
export type NameKind =
  | 'customer'
  | 'supplier'
  | 'bank'
  | 'owner'
  | 'driver'
  | 'company'
  | 'employee'
  /** A job title. */
  | 'job'
  /** An item in the store. */
  | 'item'
  /** The maker of a truck. */
  | 'make'
  /** A place. With "from" or "to" beside it, it is the start or end of a route. */
  | 'place'
  | 'origin'
  | 'destination';

export interface NamedEntity {
  readonly kind: NameKind;
  readonly name: string;
  readonly id: string;
  /** The name's side in a transfer: "Kutoka Fundi kwenda Nuru" (from Fundi to Nuru). */
  readonly side?: 'from' | 'to';
}

export interface KnownName extends NamedEntity {
  readonly words: readonly string[];
}

/** A word of a text in lower case, and its position. */
export interface TextWord {
  readonly word: string;
  readonly from: number;
  readonly to: number;
}

/** A part of a text that names somebody or something, with everything that it may mean. */
export interface NameMention {
  readonly from: number;
  readonly to: number;
  readonly meant: readonly NamedEntity[];
  /** Longer names with these words: "QIM" is a supplier, but can also mean QIM TRANSPORT. */
  readonly also?: readonly NamedEntity[];
}

const EACH_WORD = /[\p{L}\d]+(?:['’]\p{L}+)?/gu;

export function findWordPositions(text: string): readonly TextWord[] {
  return [...text.matchAll(EACH_WORD)].map(({ 0: word, index }) => ({
    word: word.toLowerCase(),
    from: index,
    to: index + word.length,
  }));
}

/** Allows one letter to be missing, added, wrong or swapped, and two in long words: "slaio" is "salio" (balance). */
export function isSimilarWord(typed: string, known: string): boolean {
  if (typed === known) return true;
  if (typed.length < 4 || known.length < 4 || typed[0] !== known[0] || /\d/.test(typed)) return false;
  const limit = typed.length >= 8 ? 2 : 1;
  return levenshtein(typed, known, limit) <= limit || isSwapped(typed, known);
}

/** "Karanga Oil" means Karanga Oils, though "Oil" is too short for `isSimilarWord`. */
const isSameButForS = (typed: string, known: string) => `${typed}s` === known || `${known}s` === typed;

function isSwapped(typed: string, known: string): boolean {
  const at = [...typed].findIndex((letter, place) => letter !== known[place]);
  const swapped = typed.slice(0, at) + (typed[at + 1] ?? '') + (typed[at] ?? '') + typed.slice(at + 2);
  return swapped === known;
}

const byWordOf = memoizeByObject((names: readonly KnownName[]) => {
  const byWord = new Map<string, KnownName[]>();
  for (const name of names) {
    for (const word of new Set(name.words)) byWord.set(word, [...(byWord.get(word) ?? []), name]);
  }
  return byWord;
});

/**
 * Finds the names in a text. `isCommon` words name nobody alone: "Diesel" isn't Morogoro Diesel. With `isHasty`,
 * misspelt names count too.
 */
export function findNameMentions(
  words: readonly TextWord[],
  names: readonly KnownName[],
  isCommon: (word: string) => boolean,
  isHasty = false,
): readonly NameMention[] {
  const byWord = byWordOf(names);
  const mentions: NameMention[] = [];
  for (let at = 0; at < words.length; ) {
    const found = mentionAt(words.slice(at), byWord, isCommon, isHasty);
    if (found) mentions.push(found.mention);
    at += found?.length ?? 1;
  }
  return mentions;
}

const JOINS = /^[ywlz]a$/;

function mentionAt(
  words: readonly TextWord[],
  byWord: ReadonlyMap<string, readonly KnownName[]>,
  isCommon: (word: string) => boolean,
  isHasty: boolean,
): { readonly mention: NameMention; readonly length: number } | null {
  const [first] = words;
  // Names don't begin with "ya" (of): "Simu ya Pwani" (phone of Pwani) isn't "Benki ya Pwani".
  if (!first || JOINS.test(first.word) || (isHasty && isCommon(first.word))) return null;
  const keys = isHasty ? [...byWord.keys()].filter((word) => isSimilarWord(first.word, word)) : [first.word];
  // A misspelt name must begin with its first word: "good" isn't "Household Goods".
  const starting = keys.flatMap((key) =>
    (byWord.get(key) ?? [])
      .map((name) => ({ name, next: name.words.indexOf(key) + 1 }))
      .filter(({ next }) => !isHasty || next === 1),
  );
  let [length, matched, meant] = [1, 1, starting];
  while (length < words.length) {
    const [next, behind] = [words[length]?.word ?? '', words[length + 1]?.word ?? ''];
    const goOnWith = (word: string) =>
      meant.flatMap(({ name, next: from }) => {
        const place = name.words.findIndex(
          (own, index) => index >= from && (isSimilarWord(word, own) || isSameButForS(word, own)),
        );
        return place < 0 ? [] : { name, next: place + 1 };
      });
    const following = goOnWith(next);
    // Skips "ya" (of), as in "Petty cash ya Tunduma".
    const joined = following.length === 0 && JOINS.test(next) ? goOnWith(behind) : [];
    if (following.length + joined.length === 0) break;
    length += following.length > 0 ? 1 : 2;
    matched += 1;
    meant = following.length > 0 ? following : joined;
  }
  const taken = words.slice(0, length);
  const last = taken.at(-1);
  const whole = meant.filter(({ name }) => name.words.length === matched);
  const isName = !taken.every(({ word }) => isCommon(word)) || (length > 1 && whole.length > 0);
  if (meant.length === 0 || !last || !isName) return null;
  // Complete names first: "QIM" is the supplier, not an account whose name only begins with QIM.
  const namesIn = (found: typeof meant) => [
    ...new Map(found.map(({ name: { kind, name, id } }) => [[kind, name, id].join(), { kind, name, id }])).values(),
  ];
  const [meantNames, also] =
    whole.length > 0 ? [namesIn(whole), namesIn(meant.filter((name) => !whole.includes(name)))] : [namesIn(meant), []];
  return { mention: { from: first.from, to: last.to, meant: meantNames, also }, length };
}
