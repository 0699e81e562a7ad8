import {
  consonantsOf,
  isSpelledWell,
  isVerb,
  nearestInPhrases,
  nearestWord,
  withoutVowels,
} from '@/assistant/requests/said-with/askedWords';
import { levenshtein } from '@/records/matching/editDistance';
import { isNearWord, type Mention, type TextWord } from '@/records/matching/mentions';
import { isTown } from '../../answers/logistics/places';
import { smallNumber } from './askedLimits';

/** Kabanga is a town, and no misspelt Karanga Oils. */
export function isNoName(word: string): boolean {
  return isVerb(word) || isTown(word) || isSpelledWell(word) || nearestWord(word) !== undefined;
}

const FIRST_LETTERS = 3;

const FEWEST_CONSONANTS = 2;

const BEGINNING = 5;

/** "Kold" sounds as "cold" does. */
const soundOf = (word: string) => consonantsOf(word).replace(/c/g, 'k').replace(/z/g, 's');

/** "Traders" as "tredas": the same consonants, or all but one of many. "Fertilaiza" begins as "Fertilisers" does. */
function isNearlySpelt(typed: string, known: string): boolean {
  if (typed.length > BEGINNING && known.startsWith(typed.slice(0, BEGINNING))) return true;
  const [written, meant] = [soundOf(typed), soundOf(known)];
  return written === meant || (written.length > FEWEST_CONSONANTS + 1 && levenshtein(written, meant, 1) <= 1);
}

/** "Tanganyika Lake Tredars", "Tanganika lek": the rest of a name that was known before its end. */
function endsName({ word, from }: TextWord, mentions: readonly Mention[], words: string): boolean {
  const isEndOf = (name: string, known: number) => {
    const [, ...rest] = name.toLowerCase().split(' ');
    // "Tanganika lake tredas": "lake" also says whose something is.
    const between = words.slice(known, from).toLowerCase().split(' ').filter(Boolean);
    return between.every((each) => rest.includes(each)) && rest.some((own) => isNearlySpelt(word, own));
  };
  return (
    consonantsOf(word).length >= FEWEST_CONSONANTS &&
    mentions.some(({ to, meant }) => to < from && meant.every(({ name }) => isEndOf(name, to)))
  );
}

/** "Mary Shayo", where there is a Mariam Shayo. */
function beginsName({ word, to }: TextWord, mentions: readonly Mention[]): boolean {
  const beginning = word.slice(0, FIRST_LETTERS);
  const isBegun = ({ name }: { readonly name: string }) =>
    name.toLowerCase().startsWith(beginning) && name.length > word.length;
  return (
    beginning.length === FIRST_LETTERS && mentions.some(({ from, meant }) => from === to + 1 && meant.every(isBegun))
  );
}

/** What stands beside a name, and is a part of it. */
export const isOfName = (word: TextWord, mentions: readonly Mention[], words: string): boolean =>
  beginsName(word, mentions) || endsName(word, mentions, words);

/** "Hw much", "how mny": what a word is too short to tell alone, the one beside it tells. */
function phraseWith({ from, to }: TextWord, words: string): { readonly typed: string; readonly meant: string } | null {
  const [before = ''] = /\p{L}+ $/u.exec(words.slice(0, from)) ?? [];
  const [behind = ''] = /^ \p{L}+/u.exec(words.slice(to)) ?? [];
  const word = words.slice(from, to);
  const pairs = [before && before + word, behind && word + behind].filter(Boolean);
  for (const typed of pairs) {
    const meant = withoutVowels(typed.toLowerCase());
    if (meant) return { typed, meant };
  }
  return null;
}

/** Beside "la", one wrong letter leaves no doubt: "dini" is "ya". */
const SAID_WITH_LA = ['deni', 'gari', 'jina', 'lori', 'salio'];
const LA = /^\s+la\s/i;

function nearest({ word, to }: TextWord, words: string): string | undefined {
  // "Tano" is no misspelt "take".
  if (smallNumber(word) !== undefined) return undefined;
  const ofLa = LA.test(words.slice(to)) ? SAID_WITH_LA.find((noun) => isNearWord(word, noun)) : undefined;
  return ofLa ?? nearestWord(word) ?? nearestInPhrases(word);
}

/** "Servce contracts", "nmba ya akaunt": also phrases, and not only words, are known when they are spelled as they were meant. */
export function withNearestWords(words: string, strange: readonly TextWord[]): string {
  const phrase = strange.map((word) => phraseWith(word, words)).find((found) => found !== null);
  if (phrase) return words.replace(phrase.typed, phrase.meant);
  return strange.toReversed().reduce((text, each) => {
    const meant = nearest(each, words);
    return meant === undefined ? text : text.slice(0, each.from) + meant + text.slice(each.to);
  }, words);
}
