import { levenshtein } from '@/records/matching/editDistance';
import type { Mention, TextWord } from '@/records/matching/mentions';
import { isTown } from '../../answers/logistics/places';
import { smallNumber } from '../askedLimits';
import { consonantsOf, isSpelledWell, isVerb, nearestInPhrases, nearestWord } from '../askedWords';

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

/** "Servce contracts", "nmba ya akaunt": also phrases, and not only words, are known when they are spelled as they were meant. */
export function withNearestWords(words: string, strange: readonly TextWord[]): string {
  return strange.toReversed().reduce((text, { word, from, to }) => {
    // "Tano" is no misspelt "take".
    const meant = smallNumber(word) === undefined ? (nearestWord(word) ?? nearestInPhrases(word)) : undefined;
    return meant === undefined ? text : text.slice(0, from) + meant + text.slice(to);
  }, words);
}
