import { readCountWord } from '@/core/money/numberWords';
import { findWordPositions, type TextWord } from '@/records/matching/mentions';

import { readVerb } from '../../language/verbs';
import { canChangeMeaning } from '../../reading/findUnexplainedWords';
import { isWeekday } from '../../reading/readReplyDate';
import type { Meaning } from '../meanings';
import type { UnderstoodRequest } from '../readRequest';
import { isVerb, readFirstMeaning } from '../wordMeanings';
import { EXCLUDED_READING_COST } from './clauses';

/** A message without its unknown words, and the cost of ignoring them. */
export interface RequestWithoutUnknowns {
  readonly read: UnderstoodRequest;
  readonly cost: number;
  readonly untaken: readonly string[];
}

/** A word after one of these narrows the question, as in "for the roof". */
const CHOOSES_NEXT =
  /^(?:[ywzlk]a|cha|vya|kwa|na|au|kwenye|kutoka|toka|kwenda|mpaka|hadi|of|for|from|to|by|with|at|in|on|and|or|not|kama)$/;
/** After one of these comes a condition, as in "ngapi ni nyekundu?" (how many are red?). */
const IS_SO = /^(?:ni|si|is|are|was|were|be)$/;
/** These words reverse the question. */
const NEGATES = /n['’]?t$|^(?:no|never|none|nobody|hakuna|hamna|hapana)$/;
/** After one of these comes something to make or suggest, as in "a slogan". No record has that. */
const WANTED_NEXT = /^(?:an?|you|please|to|some|ni?saidie|naomba|tafadhali)$/;
const INFINITIVE = /^ku[a-z]{4,}$/;
/** The word before one of these is itself the question, as in "rangi gani?" (what colour?). */
const ASKS_FOR = /^(?:gani|ipi|upi|yupi|lipi|yapi|zipi|kipi|\w*ngapi)$/;
const ASKS_NEXT = /^(?:what|which|how|much|many|whats|what['’]s)$/;
const JOINS = /^(?:the|our|this|that|these|hii|hiyo|huyo|huyu|ile|yule|wetu|yetu|zetu)$/;
/** The word before one of these is what is asked for, as in "the law of …". */
const IS_OF = /^(?:[ywzl]a|cha|vya|of)$/;
/** Verbs that limit the question, as in "zilizopinduka" (that overturned) and "akikataa" (if he refuses). */
const LIMITS =
  /^(?:[a-z]{1,3}(?:li|na|si|taka)(?:yo|zo|lo|ye|cho|vyo|o)[a-z]{3,}|ha(?:i|zi|li|ya|wa|tu|m|u)?(?:ja|ku|ta)?[a-z]{4,}|(?:ni|u|a|tu|m|wa|i|zi|li|ya)(?:ki|nge)[a-z]{3,})$/;
/** Words about the future or a condition, as in "if we pay". No record has that. */
const NOT_YET =
  /(?<!\p{L})(?:(?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)ta(?!fadhali|yari)\p{L}{3,}|will|would|should|shall|might|if|ikiwa|iwapo|endapo|tuseme)(?!\p{L})/iu;
const DEED = /^(?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)(?:me|mesha|li|na)[a-z]{3,}$/;
/** Looks like a Swahili word. Swahili adjectives follow their noun, English ones come before it. */
const SWAHILI = /^(?!.*(?:tion|able|ible|ence|ance|ure|ate|ise|ize|ade|ide|ole|ore)$)[a-z]*[aeiou]$/;

const ASKS: readonly (Meaning | null | undefined)[] = [
  'which',
  'who',
  'count',
  'amount',
  'that',
  'where',
  'when',
  null,
  undefined,
];

const COSTS = { ofNamed: 0.9, deed: 0.6, beside: 0.6, alone: 0.4 } as const;
const MOST = 1;

/** Cost of ignoring a word. The closer it is to the subject of the question, the higher. */
function costOf(word: TextWord, all: readonly TextWord[], { words, names, plates }: UnderstoodRequest): number {
  const at = all.findIndex(({ from }) => from === word.from);
  const before = all.slice(0, at).findLast((each) => !JOINS.test(each.word));
  const next = all[at + 1];
  const isBeside = (other: TextWord | undefined) =>
    other !== undefined && /^\s+$/.test(words.slice(Math.min(other.to, word.to), Math.max(other.from, word.from)));
  const saysOf = (other: TextWord | undefined) => (other ? readFirstMeaning([other.word])?.says : null);
  const isThing = (other: TextWord | undefined) =>
    other !== undefined && isBeside(other) && !ASKS.includes(saysOf(other)) && !isVerb(other.word);
  if (
    /\d/.test(word.word) ||
    readCountWord(word.word) ||
    isWeekday(word.word) ||
    NEGATES.test(word.word) ||
    canChangeMeaning(word.word) ||
    LIMITS.test(word.word)
  )
    return EXCLUDED_READING_COST;
  if (INFINITIVE.test(word.word) || (before && WANTED_NEXT.test(before.word))) return EXCLUDED_READING_COST;
  if ((isBeside(next) && ASKS_FOR.test(next?.word ?? '')) || ASKS_NEXT.test(before?.word ?? ''))
    return EXCLUDED_READING_COST;
  if (before && isBeside(before) && IS_SO.test(before.word)) return EXCLUDED_READING_COST;
  // "Withdrawal ya Mariam ya kiwanja" (Mariam's withdrawal for a plot): the few withdrawals of one person can all be
  // shown.
  const isOfNamed = names.some(({ to }) => to < word.from) || plates.length > 0;
  if (before && isBeside(before) && CHOOSES_NEXT.test(before.word))
    return isOfNamed ? COSTS.ofNamed : EXCLUDED_READING_COST;
  if (isBeside(next) && next && IS_OF.test(next.word)) return EXCLUDED_READING_COST;
  if (DEED.test(word.word)) return COSTS.deed;
  // A message begins with what the user wants.
  if (at === 0 || readVerb(word.word)?.isWish) return EXCLUDED_READING_COST;
  if (isThing(SWAHILI.test(word.word) ? before : next)) return EXCLUDED_READING_COST;
  return isThing(before) || isThing(next) ? COSTS.beside : COSTS.alone;
}

/** The user's word for a meaning. Undefined if there is none, or if the question asks for it. */
function wordFor(meaning: Meaning, { words }: UnderstoodRequest): string | undefined {
  const all = findWordPositions(words);
  for (const [at, { from }] of all.entries()) {
    const found = readFirstMeaning(all.slice(at).map(({ word }) => word));
    const isAsked =
      ASKS_FOR.test(all[at + (found?.length ?? 1)]?.word ?? '') || ASKS_NEXT.test(all[at - 1]?.word ?? '');
    if (found?.says === meaning) return isAsked ? undefined : words.slice(from, all[at + found.length - 1]?.to);
  }
  return undefined;
}

/** The user's words for the meanings that an answer ignores. Null if one can't be found. */
export function findWordsForMeanings(meanings: readonly Meaning[], read: UnderstoodRequest): readonly string[] | null {
  const words = meanings.map((meaning) => wordFor(meaning, read));
  return words.every((word) => word !== undefined) ? words : null;
}

/** Removes the unknown words, if they hardly change the question. Null if one of them may ask for other records. */
export function removeUnknownWords(read: UnderstoodRequest): RequestWithoutUnknowns | null {
  if (NOT_YET.test(read.words)) return null;
  if (read.left.length === 0) return { read, cost: 0, untaken: [] };
  const all = findWordPositions(read.words);
  const unknown = read.left.map((left) => all.find(({ word }) => word === left));
  const cost = unknown.reduce((sum, word) => sum + (word ? costOf(word, all, read) : EXCLUDED_READING_COST), 0);
  return cost > MOST ? null : { read: { ...read, left: [] }, cost, untaken: read.left };
}
