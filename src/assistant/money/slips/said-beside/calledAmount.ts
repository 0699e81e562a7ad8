import type { PartyNames } from '@/assistant/money/names/knownNames';
import { isInFull, namesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { isWhatWasPaid } from '@/assistant/money/slips/which-slips/meantSlips';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { sharesOf } from '@/records/documents/amounts/paidAmount';
import { figuresIn } from '@/records/documents/amounts/printedFigures';

/** "Weka net", "share ya crane": what somebody calls an amount, and his paper too. */
const NET = 'net(?! weight)|halisi|take home|mkononi';
const CALLED = [NET, 'share|mgao|gawio', 'gross'].map((words) => ({
  said: new RegExp(String.raw`(?<!\p{L})(?:${words})(?!\p{L})`, 'giu'),
  isAlone: new RegExp(
    String.raw`^(?:(?:ni|iwe|weka|chukua|andika|tumia|use|take|only|just|ile|hiyo|the|ya)\s+)*(?:${words})(?:\s+(?:tu|pekee|yake|only|amount|(?:a|i|wa)liy?o?\p{L}+|paid))*\W*$`,
    'iu',
  ),
  isNet: words === NET,
}));
const IS_FIGURE = /^\W*(?:(?:tzs|tshs?|usd|kes|ksh)\W*)?\d[\d,. ]*\W*$/i;

/** Right behind the word: on its line, or alone below it. In a column of figures, nobody knows which is its own. */
function amountBeside(said: RegExp, text: string): number | undefined {
  const amounts = [...text.matchAll(said)].flatMap(({ 0: word, index }) => {
    const [line = '', next = '', afterNext = ''] = text.slice(index + word.length).split('\n');
    const [own] = figuresIn(line);
    if (own) return own.amount;
    return IS_FIGURE.test(next) && !IS_FIGURE.test(afterNext) ? figuresIn(next).map(({ amount }) => amount) : [];
  });
  const [amount, another] = new Set(amounts);
  return another ? undefined : amount;
}

/** "5,342,400, levy 160,272, paid to the farmer 5,182,128": what is left of a whole is its net, however the paper calls it. */
function netIn(text: string): number | undefined {
  const amounts = [...new Set(figuresIn(text).map(({ amount }) => amount))];
  const [net, another] = amounts.filter((part) =>
    amounts.some((whole) => whole > part && whole < 2 * part && amounts.includes(whole - part)),
  );
  return another ? undefined : net;
}

/** "2,900,000, partner share 50% 1,450,000": so many times it, or with what is off it, it comes to another amount there. */
function isPartOfWhole(part: number, text: string): boolean {
  const amounts = figuresIn(text).map(({ amount }) => amount);
  return amounts.some((whole) => whole > part && (whole % part === 0 || amounts.includes(whole - part)));
}

/**
 * The slip whose amount is in doubt with the one that its user calls as the paper does, where other figures there prove it.
 * "Weka net" is none of the others, even where it can't be read.
 */
export function withAmountCalled(slip: SlipBatchItem, words: string): SlipBatchItem {
  const { amount, isAmountGuessed, amountNeedsReview, amountsFound, ...hints } = slip.hints;
  const { rawText = '' } = hints;
  const called = CALLED.find(({ said }) => words.search(said) >= 0);
  const meant = called && (amountBeside(called.said, rawText) ?? (called.isNet ? netIn(rawText) : undefined));
  const isOpen = amountNeedsReview ?? isAmountGuessed;
  if (isOpen && meant && isPartOfWhole(meant, rawText)) return { ...slip, hints: { ...hints, amount: meant } };
  const isNetAsked = called?.isNet && clausesOf(words).some((clause) => called.isAlone.test(clause));
  const isOther = isNetAsked && !(amount && (meant === amount || isWhatWasPaid(slip)));
  return isOther ? { ...slip, hints: { ...hints, amountNeedsReview: true } } : slip;
}

/** "Nassoro Macha 35%": so many parts of the whole, where the paper has that amount, too. */
function shareBeside(owner: string, whole: number, text: string): number | undefined {
  const behind = text.slice(text.toLowerCase().indexOf(owner.toLowerCase())).split('\n')[0] ?? '';
  const share = (whole * Number(/(\d+(?:\.\d+)?)\s?%/.exec(behind)?.[1])) / 100;
  return sharesOf(whole, text).find((each) => each === share);
}

/** "Kassim Kapinga 3,000,000, Nassoro Macha 2,625,000": several owners, each with his own. */
function ownAmong(owner: string, text: string, names: PartyNames): number | undefined {
  const parts = text.split('\n').flatMap((line) => {
    const [name, other] = namesIn(line, names.owner).filter(isInFull);
    const [figure, another] = figuresIn(line);
    return name && figure && !other && !another ? { name: name.toLowerCase(), amount: figure.amount } : [];
  });
  const [own, again] = parts.filter(({ name }) => name === owner.toLowerCase());
  return own && !again && parts.length > 1 ? own.amount : undefined;
}

/** Of what was shared out, the only owner who is named gets his own part. */
export function withShareOf(slip: SlipBatchItem, words: string, names: PartyNames): SlipBatchItem {
  const [owner, another] = namesIn(words, names.owner).filter(isInFull);
  const { amount, amountNeedsReview, isAmountGuessed, amountsFound = [], ...hints } = slip.hints;
  const { rawText = '' } = hints;
  if (!owner || another || !rawText.toLowerCase().includes(owner.toLowerCase())) return slip;
  const whole = amount ?? Math.max(0, ...amountsFound);
  const share = shareBeside(owner, whole, rawText) ?? ownAmong(owner, rawText, names);
  return share && share !== amount ? { ...slip, hints: { ...hints, amount: share } } : slip;
}

/** "Weka net" tells only which amount is meant, and nothing of what for. */
export function withoutAmountCalled(words: string): string {
  const clauses = clausesOf(words);
  const others = clauses.filter((clause) => !CALLED.some(({ isAlone }) => isAlone.test(clause)));
  return others.length < clauses.length ? others.join(', ') : words;
}

/** "Share tu", below what was read of a lone slip */
export function amountCalled(words: string, [slip, another]: readonly SlipBatchItem[]): number | undefined {
  const isAlone = CALLED.some((called) => called.isAlone.test(words.trim()));
  return slip && !another && isAlone ? withAmountCalled(slip, words).hints.amount : undefined;
}
