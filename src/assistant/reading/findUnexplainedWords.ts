import { isJsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { normTruckPlate } from '@/records/trucks/plates';

import { createExactPhraseRegex, phrasePattern } from '../language/phrases';
import { readMentionedAmounts } from './mentionedAmounts';
import { isMoneyVerbWithActor } from './moneyVerbs';
import { isOrdinaryWord } from './ordinaryWords';
import { findAllInvoiceReferences } from './readInvoiceReference';
import { readNote } from './readNote';
import { findDateRanges, isWeekday } from './readReplyDate';
import { findPlateRanges } from './readReplyPlate';
import { POLITE_WORDS } from './readYesOrNo';

/** What the assistant understood from a message. Words that it doesn't explain are reported to the user. */
export interface Explanation {
  /** The draft or action. Names are written as in the records. */
  readonly result: unknown;
  /** Phrases that belong to this kind of request. Phrases of other kinds count as unexplained. */
  readonly vocabulary: string;
  /** Matches the verbs of this kind of request, as whole words. */
  readonly verbs?: RegExp;
  /**
   * Names of all records, in lower case. If given, words that the note contains count as explained, except for these
   * names.
   */
  readonly names?: ReadonlySet<string>;
}

/** Words of a message that the result doesn't explain. */
export interface UnexplainedText {
  readonly text: string;
  /**
   * The words may change the meaning, such as a number, a truck, a name or "bila" (without). The user is asked about
   * them.
   */
  readonly mayChangeMeaning: boolean;
  /** The words have no special meaning, so they can become the note at the end of an order. */
  readonly canBeNote: boolean;
  /** The words are a clause of their own, so a single word in it can't change the order. */
  readonly isTold?: true;
}

const JOINING =
  'na, ya, wa, la, za, cha, vya, kwa, kwenye, katika, ni, iwe, iko, hii, hiyo, hivyo, yake, the, a, an, of, for, in, on, at, and, ' +
  'with, by, is, be, was, it, its, this, that, ile, yule, huyu, huyo, zile, ilikuwa, ilikua, zilikuwa, kwamba, kama, then, kisha, pia, also, me, us, my, our, ' +
  'yangu, yetu, mimi, sisi';
/** Words that may occur in a request for any kind of record. */
const RECORDING =
  'naomba, nataka, ninataka, tunataka, ningependa, nahitaji, nisaidie, want, need, i, we, would, like, can, could, you, let, lets, ' +
  'fanya, ifanye, rekodi, record, book, andika, post, posti, weka, ingiza, fanyia, pesa, fedha, hela, money, kiasi, amount, malipo, payment, jumla, ' +
  'shilingi, tzs, tsh, usd, dola, dollars, dollar, tarehe, date, maelezo, note, notes, badilisha, change, rekebisha, ' +
  'nimekosea, nilikosea, nimegeuza, nimechanganya, nilichanganya, kosa, badala, instead, make, to';
const SAYS_NOTHING = createExactPhraseRegex([JOINING, RECORDING, POLITE_WORDS.replaceAll(/ (?=\w)/g, ', ')].join(','));

/** Whether a word carries no information: it connects others, is polite, or occurs in any request. */
export const isFillerWord = (word: string) => SAYS_NOTHING.test(word);
/** Words that change the meaning of those beside them, such as "bila" (without), or that name a time. */
const TURNING =
  'bila, without, lakini, ila, but, sio, siyo, si, not, isipokuwa, ispokuwa, except, kasoro, nusu, half, robo, au, or, ama, badala, instead, kila, ' +
  'cancel, skip, already, ghairi, sitisha, futa, acha, stop, wait, subiri, kesho, keshokutwa, tomorrow, later, baadaye, ijayo, next, each, every, mara, twice, double, punguza, less, ondoa, toa, remove, usi';
const TURNS_ROUND = new RegExp(
  `^(?:usi(?!ku\\b)[a-z]{2,}|(?:i|zi|a|wa|tu|ya)si[a-z]+e|${phrasePattern(TURNING)})$`,
  'i',
);

/** "Robo mwaka" (quarterly) contains "robo" (quarter), but isn't a fraction. */
const PART_OF_YEAR = /(?<=\b[yz]a\s+)(?:robo|nusu)\s+(?=mwaka\b)/gi;

/** Whether the text contains a word that changes the meaning, such as "without". Such a text can't be a note. */
export function canChangeMeaning(words: string): boolean {
  return words
    .replace(PART_OF_YEAR, '')
    .split(/[^\p{L}\d]+/u)
    .some((word) => TURNS_ROUND.test(word));
}

/** Whether the word is a verb form that reports an action. Unknown verbs may change what the user wants. */
export function isActionVerb(word: string): boolean {
  return TELLS_DEED.test(word) || isMoneyVerbWithActor(word);
}

/** Matches "tumenunua" (we bought) and "hatujatoa" (we haven't withdrawn), but not "tuliyonunua" (that we bought). */
const TELLS_DEED =
  /^(?:(?:ni|a|tu|wa)(?:me|li(?!yo|ye|cho|vyo|po|zo|lo|ko|mo)|na|ta)|ha(?:tu|m|wa|i|zi)?(?:ja|ta|ku)|si(?:ja|ta))\p{L}{2,}[aeiu]$/iu;

/** Matches words such as "kutoka" (from) or "supplier". The word after them is a name. */
const NAMES_NEXT = createExactPhraseRegex(
  'kutoka, from, kwenda, to, benk, bank, akaunti, account, supplier, mmiliki, owner',
);
const NOTES: readonly string[] = ['description', 'notes', 'note', 'expenseName', 'untaken'];
const IS_DOLLARS = createExactPhraseRegex('usd, dola, dollar, dollars');
const LONGEST_NAME = 5;

interface Contents {
  readonly texts: Set<string>;
  readonly notes: Set<string>;
  readonly figures: Set<number>;
}

function wordsOf(text: string): readonly string[] {
  return (
    normalizeAssistantText(text)
      .replace(/\bbenki\b/g, 'benk')
      .match(/[\p{L}\d]+/gu) ?? []
  );
}

/**
 * Collects all texts and numbers of a result. Fields ending in "Query" only repeat what the user typed, and records in
 * lists are options to choose from, so both are skipped.
 */
function collect(value: unknown, field: string, into: Contents): Contents {
  if (typeof value === 'number') into.figures.add(value);
  else if (typeof value === 'string' && !/Query$/.test(field)) {
    const texts = NOTES.includes(field) ? into.notes : into.texts;
    texts.add(normTruckPlate(value));
    // The plate in a name such as "T 103 DQC QIM TRANSPORT" also counts alone.
    if (texts === into.texts) for (const { plate } of findPlateRanges(value)) texts.add(normTruckPlate(plate));
    for (const word of wordsOf(value)) texts.add(word);
    // `untaken` already tells the user about these amounts.
    if (field === 'untaken') for (const amount of readMentionedAmounts(value)) into.figures.add(amount.value ?? 0);
  } else if (Array.isArray(value)) for (const each of value) collect(isJsonRecord(each) ? null : each, field, into);
  else if (isJsonRecord(value)) for (const [name, each] of Object.entries(value)) collect(each, name, into);
  return into;
}

const SHORTEST_PART = 3;

/** Whether a typed word means a known one. It may be shortened, such as "insur", or misspelt. */
function isLike(typed: string, known: string): boolean {
  if (typed.length < SHORTEST_PART || known.length < SHORTEST_PART || /\d/.test(typed)) return typed === known;
  if (known.startsWith(typed) || typed.startsWith(known)) return true;
  const limit = typed.length >= 8 ? 2 : typed.length >= 4 ? 1 : 0;
  return levenshtein(typed, known, limit) <= limit;
}

const JOINS_NAME = createExactPhraseRegex('ya, la, wa, za, of, in');
const JOINS_GOODS = createExactPhraseRegex('ya, za, for, of');
const EACH_WORD = /[\p{L}\d]+(?:['’]\p{L}+)?/gu;

/** Where a text contains a complete name from `names`. */
export function findNameRanges(
  words: string,
  names: ReadonlySet<string>,
): readonly { readonly from: number; readonly to: number }[] {
  const each = [...words.matchAll(EACH_WORD)].map(({ 0: word, index }) => ({
    word: word.toLowerCase(),
    from: index,
    to: index + word.length,
  }));
  return each.flatMap(({ from }, at) =>
    each.slice(at, at + LONGEST_NAME).flatMap(({ to }, more) => {
      const name = each.slice(at, at + more + 1).map(({ word }) => word);
      // Without connecting words, so that "petty cash ya Dar" also finds "petty cash Dar".
      const short = name.filter((word, index) => index === 0 || index === more || !JOINS_NAME.test(word));
      return names.has(name.join(' ')) || names.has(short.join(' ')) ? { from, to } : [];
    }),
  );
}

/** The name that the text contains. Undefined if it contains none of them, or several. */
export function findOnlyMentionedName(words: string, names: readonly string[]): string | undefined {
  const found = names.filter((name) => findNameRanges(words, new Set([normalizeAssistantText(name)])).length > 0);
  const [only, another] = new Set(found);
  return another ? undefined : only;
}

interface Piece {
  readonly from: number;
  readonly to: number;
  readonly isTaken: boolean;
  readonly mayChangeMeaning: boolean;
  readonly canBeNote?: boolean;
}

/** Matches text between two unexplained words that only connects them, so that they're reported together. */
const JOINED = new RegExp(String.raw`^[\s,.-]*(?:(?:${JOINING.replaceAll(', ', '|')})\b[\s,.-]*)*$`, 'i');

/**
 * The words of a message that the result doesn't explain, in their order. If the note is saved, its words are
 * explained.
 */
export function findUnexplainedWords(
  words: string,
  { result, vocabulary, verbs, names }: Explanation,
): readonly UnexplainedText[] {
  const { texts, notes, figures } = collect(result, '', { texts: new Set(), notes: new Set(), figures: new Set() });
  const read = readNote(words);
  const isNoteTaken = wordsOf(read.note ?? '').every((word) => notes.has(word));
  const rest = isNoteTaken ? read.rest : words;
  const own = new Set(wordsOf(vocabulary));
  // In "gharama za mpaka" (costs of the border), "mpaka" doesn't mean "until".
  const isOwn = (word: string, before = '') => own.has(word) && !(JOINS_GOODS.test(before) && isOrdinaryWord(word));
  const isNamed = (word: string, before?: string) =>
    isOwn(word, before) || verbs?.test(word) === true || [...texts].some((known) => isLike(word, known));

  const whole: Piece[] = [
    ...findDateRanges(rest).map(({ day, ...place }) => ({
      ...place,
      isTaken: texts.has(normTruckPlate(day)),
      mayChangeMeaning: true,
    })),
    ...findPlateRanges(rest).map(({ plate, ...place }) => {
      const known = normTruckPlate(plate);
      return { ...place, isTaken: texts.has(known) || notes.has(known), mayChangeMeaning: true };
    }),
  ];
  for (const reference of findAllInvoiceReferences(rest)) {
    const from = rest.indexOf(reference);
    const isTaken = texts.has(normTruckPlate(reference));
    if (/\D/.test(reference) || isTaken)
      whole.push({ from, to: from + reference.length, isTaken, mayChangeMeaning: true });
  }
  const others = [...whole];
  // For an account in dollars, amounts without a currency are dollars: they may be small and have cents.
  const inDollars = isJsonRecord(result) && result.currency === 'USD';
  const inShillings = isJsonRecord(result) && result.currency === 'TZS';
  for (const { from, to, value, isDoubtful } of readMentionedAmounts(rest, inDollars ? 'USD' : undefined)) {
    const isApart = others.every((place) => to <= place.from || place.to <= from);
    const isTaken = value !== null && figures.has(value);
    if (isApart && (value !== null || !isDoubtful)) whole.push({ from, to, isTaken, mayChangeMeaning: !isDoubtful });
  }
  const isInside = (at: number) => whole.some(({ from, to }) => from <= at && at < to);
  const single = [...rest.matchAll(EACH_WORD)].filter(({ index }) => !isInside(index));
  const said = single.map(([word]) => word.toLowerCase());
  const places = names ? findNameRanges(rest, names) : [];
  const isNamePart = (index: number) => places.some(({ from, to }) => from <= index && index < to);
  const pieces = single.map(({ 0: word, index }, at): Piece => {
    const [typed = ''] = wordsOf(said[at] ?? '');
    // The user says dollars, but the result is in shillings.
    const isOtherMoney = inShillings && IS_DOLLARS.test(typed);
    const isTurning = isOtherMoney || (TURNS_ROUND.test(typed) && !own.has(typed));
    const isName = isNamePart(index) || NAMES_NEXT.test(said[at - 1] ?? '');
    const isDeed = isActionVerb(typed);
    const mayChangeMeaning = isTurning || isName || isDeed || isWeekday(typed) || /\d/.test(typed);
    const isInNote = names !== undefined && !mayChangeMeaning && notes.has(typed);
    // "Total amount" only introduces the amount. Elsewhere, Total is a name, as in "diesel Total Sinza".
    const isTotal = typed === 'total' && [said[at - 1], said[at + 1]].includes('amount');
    const isTaken =
      isTotal ||
      (!isTurning && SAYS_NOTHING.test(typed)) ||
      (!isOtherMoney && isNamed(typed, said[at - 1])) ||
      isInNote ||
      figures.has(Number(typed));
    const canBeNote = !isTurning && !isName && !isDeed;
    // A first word that isn't explained may be a verb that asks for something else.
    const isFirst = at === 0 && !isInside(0);
    return { from: index, to: index + word.length, isTaken, mayChangeMeaning: mayChangeMeaning || isFirst, canBeNote };
  });

  const left: UnexplainedText[] = [];
  let end = -1;
  for (const { from, to, isTaken, mayChangeMeaning, canBeNote = false } of [...whole, ...pieces].sort(
    (a, b) => a.from - b.from,
  )) {
    if (isTaken || from < end) continue;
    const before = left.at(-1);
    const isNext = before !== undefined && JOINED.test(rest.slice(end, from));
    if (isNext) {
      left[left.length - 1] = {
        text: rest.slice(end - before.text.length, to),
        mayChangeMeaning: mayChangeMeaning || before.mayChangeMeaning,
        canBeNote: canBeNote && before.canBeNote,
      };
    } else left.push({ text: rest.slice(from, to), mayChangeMeaning, canBeNote });
    end = to;
  }
  return left;
}
