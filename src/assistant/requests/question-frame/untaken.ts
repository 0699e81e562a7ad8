import { countWord } from '@/core/money/numberWords';
import { type TextWord, textWords } from '@/records/matching/mentions';

import { readVerb } from '../../language/verbs';
import { isWeekday } from '../../reading/readReplyDate';
import { turnsRound } from '../../reading/wordAccount';
import { isVerb, meaningAt } from '../askedWords';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { OUT } from './clauses';

/** A message without the words that nobody knows, and what speaks against answering it so. */
export interface WithoutUnknown {
  readonly read: ReadRequest;
  readonly cost: number;
  readonly untaken: readonly string[];
}

/** "… ya paa", "for the roof": whose or what kind something is chooses it, and so does what stands beside it. */
const CHOOSES_NEXT =
  /^(?:[ywzlk]a|cha|vya|kwa|na|au|kwenye|kutoka|toka|kwenda|mpaka|hadi|of|for|from|to|by|with|at|in|on|and|or|not|kama)$/;
/** "Ngapi ni nyekundu", "who of them are married": so they must be. */
const IS_SO = /^(?:ni|si|is|are|was|were|be)$/;
/** "Haven't", "no": they turn the question round. */
const NEGATES = /n['’]?t$|^(?:no|never|none|nobody|hakuna|hamna|hapana)$/;
/** "A slogan", "can you suggest", "kuzingatia": it shall be made or told, and lies in no record. */
const WANTED_NEXT = /^(?:an?|you|please|to|some|ni?saidie|naomba|tafadhali)$/;
const INFINITIVE = /^ku[a-z]{4,}$/;
/** "Rangi gani", "what colour", "how much VAT": it is itself what is asked. */
const ASKS_FOR = /^(?:gani|ipi|upi|yupi|lipi|yapi|zipi|kipi|\w*ngapi)$/;
const ASKS_NEXT = /^(?:what|which|how|much|many|whats|what['’]s)$/;
const JOINS = /^(?:the|our|this|that|these|hii|hiyo|huyo|huyu|ile|yule|wetu|yetu|zetu)$/;
/** "Bei ya …", "the law of …": what is asked for stands before it. */
const IS_OF = /^(?:[ywzl]a|cha|vya|of)$/;
/** "Zilizopinduka", "ambazo hazijakaguliwa", "akikataa": which ones, or only if. */
const LIMITS =
  /^(?:[a-z]{1,3}(?:li|na|si|taka)(?:yo|zo|lo|ye|cho|vyo|o)[a-z]{3,}|ha(?:i|zi|li|ya|wa|tu|m|u)?(?:ja|ku|ta)?[a-z]{4,}|(?:ni|u|a|tu|m|wa|i|zi|li|ya)(?:ki|nge)[a-z]{3,})$/;
/** "Itafika lini?", "if we pay": no record tells what will be, or would. */
const NOT_YET =
  /(?<!\p{L})(?:(?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)ta(?!fadhali|yari)\p{L}{3,}|will|would|should|shall|might|if|ikiwa|iwapo|endapo|tuseme)(?!\p{L})/iu;
const DEED = /^(?:ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi)(?:me|mesha|li|na)[a-z]{3,}$/;
/** Swahili describes a thing behind it, English before it. */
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

/** What the answer may lose without a word: more, the nearer the word stands to what is asked for. */
function costOf(word: TextWord, all: readonly TextWord[], { words, names, plates }: ReadRequest): number {
  const at = all.findIndex(({ from }) => from === word.from);
  const before = all.slice(0, at).findLast((each) => !JOINS.test(each.word));
  const next = all[at + 1];
  const isBeside = (other: TextWord | undefined) =>
    other !== undefined && /^\s+$/.test(words.slice(Math.min(other.to, word.to), Math.max(other.from, word.from)));
  const saysOf = (other: TextWord | undefined) => (other ? meaningAt([other.word])?.says : null);
  const isThing = (other: TextWord | undefined) =>
    other !== undefined && isBeside(other) && !ASKS.includes(saysOf(other)) && !isVerb(other.word);
  if (
    /\d/.test(word.word) ||
    countWord(word.word) ||
    isWeekday(word.word) ||
    NEGATES.test(word.word) ||
    turnsRound(word.word) ||
    LIMITS.test(word.word)
  )
    return OUT;
  if (INFINITIVE.test(word.word) || (before && WANTED_NEXT.test(before.word))) return OUT;
  if ((isBeside(next) && ASKS_FOR.test(next?.word ?? '')) || ASKS_NEXT.test(before?.word ?? '')) return OUT;
  if (before && isBeside(before) && IS_SO.test(before.word)) return OUT;
  // "Withdrawal ya Mariam ya kiwanja": all of hers are few enough.
  const isOfNamed = names.some(({ to }) => to < word.from) || plates.length > 0;
  if (before && isBeside(before) && CHOOSES_NEXT.test(before.word)) return isOfNamed ? COSTS.ofNamed : OUT;
  if (isBeside(next) && next && IS_OF.test(next.word)) return OUT;
  if (DEED.test(word.word)) return COSTS.deed;
  // What a message begins with is what it wants.
  if (at === 0 || readVerb(word.word)?.isWish) return OUT;
  if (isThing(SWAHILI.test(word.word) ? before : next)) return OUT;
  return isThing(before) || isThing(next) ? COSTS.beside : COSTS.alone;
}

/** As it was typed. */
function wordFor(meaning: Meaning, { words }: ReadRequest): string | undefined {
  const all = textWords(words);
  for (const [at, { from }] of all.entries()) {
    const found = meaningAt(all.slice(at).map(({ word }) => word));
    const isAsked =
      ASKS_FOR.test(all[at + (found?.length ?? 1)]?.word ?? '') || ASKS_NEXT.test(all[at - 1]?.word ?? '');
    if (found?.says === meaning) return isAsked ? undefined : words.slice(from, all[at + found.length - 1]?.to);
  }
  return undefined;
}

/** What an answer leaves out, in the user's words; null where it isn't known by which word it was said. */
export function wordsFor(meanings: readonly Meaning[], read: ReadRequest): readonly string[] | null {
  const words = meanings.map((meaning) => wordFor(meaning, read));
  return words.every((word) => word !== undefined) ? words : null;
}

/**
 * Each word that nobody knows is weighed by what it could change. One that may choose other records, or ask for something
 * else, leaves no answer: null.
 */
export function withoutUnknown(read: ReadRequest): WithoutUnknown | null {
  if (NOT_YET.test(read.words)) return null;
  if (read.left.length === 0) return { read, cost: 0, untaken: [] };
  const all = textWords(read.words);
  const unknown = read.left.map((left) => all.find(({ word }) => word === left));
  const cost = unknown.reduce((sum, word) => sum + (word ? costOf(word, all, read) : OUT), 0);
  return cost > MOST ? null : { read: { ...read, left: [] }, cost, untaken: read.left };
}
