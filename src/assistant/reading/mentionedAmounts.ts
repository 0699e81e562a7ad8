import type { Currency } from '@/core/money/currencyMentions';
import { readCountWord } from '@/core/money/numberWords';

import { readAmount } from './amountGrammar';
import { isNumber, type MoneyToken, moneyTokens } from './moneyTokens';
import { removeDates } from './readReplyDate';

export interface MentionedAmount {
  /** Start of the amount. `words.slice(from, to)` includes the currency beside it. */
  readonly from: number;
  readonly to: number;
  /** Null if the amount is ambiguous, incomplete or has fractions of a shilling. */
  readonly value: number | null;
  readonly currency: Currency | null;
  /**
   * The number may also be something else, such as a year or a cheque number. Use it only if there is no other amount.
   */
  readonly isDoubtful: boolean;
}

/** Smaller numbers without a currency are typing errors or quantities. */
const SMALLEST = 100;
/** Years, small numbers and numbers that don't end in 0 are more likely to be serial numbers than amounts. */
const SERIAL = /^(?:20[23]\d|\d{1,3}|\d*[1-9]|\d{10,})$/;
const CHEQUE = /^(?:cheque|check|chaki|hundi)$/;
const AMOUNT = /^(?:kiasi|amount)$/;
const TOTAL = /^(?:jumla|total)$/;
const JOINING = /^(?:ni|iwe|cha|ya|[.:=])$/;

type Tokens = readonly MoneyToken[];

/** The word before an amount: "kiasi" (amount) in "kiasi ni 500", or the currency in "Tsh. 500". */
function labelOf(tokens: Tokens, at: number): MoneyToken | undefined {
  let label = at - 1;
  while (label > at - 3 && JOINING.test(tokens[label]?.text ?? '')) label--;
  return tokens[label];
}

/** Whether a minus sign belongs to the number, as in "-50000". In "PUMA - 50000", it's a dash. */
function isBelowZero(tokens: Tokens, at: number): boolean {
  const [token, sign] = [tokens[at], tokens[at - 1]];
  return sign?.text === '-' && sign.to === token?.from && tokens[at - 2]?.to !== sign.from;
}

const TIMES = /^[x×*@]$/;
const MOST_PIECES = 1000;

/** Finds the count in "3 x 600,000", "2 @ 720,000" or "600,000 x 3", and its token. */
function countBeside(tokens: Tokens, at: number, next: number): { readonly count: number; readonly at: number } | null {
  const places = [
    TIMES.test(tokens[at - 1]?.text ?? '') ? at - 2 : -1,
    TIMES.test(tokens[next]?.text ?? '') ? next + 1 : -1,
  ];
  const place = places.find((each) => tokens[each]?.kind === 'figure') ?? -1;
  const count = Number(tokens[place]?.text);
  return Number.isInteger(count) && count < MOST_PIECES ? { count, at: place } : null;
}

interface Beside {
  readonly currency: Currency | null;
  readonly from: number;
  readonly to: number;
  readonly next: number;
}

/** Finds the currency of an amount. In "NMB TZS 500 USD", TZS belongs to the account, so it's 500 dollars. */
function withCurrency(tokens: Tokens, at: number, next: number, taken: number): Beside {
  const [label, after] = [labelOf(tokens, at), tokens[next]];
  const before = label?.kind === 'currency' && label.from >= taken ? label : undefined;
  const isOfNext = before !== undefined && (isNumber(tokens[next + 1]) || tokens[next + 1]?.kind === 'unit');
  const [from, to] = [tokens[at]?.from ?? 0, tokens[next - 1]?.to ?? 0];
  if (after?.kind !== 'currency' || isOfNext)
    return { currency: before?.currency ?? null, from: before?.from ?? from, to, next };
  const isSame = before?.currency === after.currency;
  return { currency: after.currency, from: isSame ? before.from : from, to: after.to, next: next + 1 };
}

const LITRES =
  /\b(?:(?:lita|litres?|ltrs?)\s+(\d[\d,]*)|(\d[\d,]*)\s*(?:lita|litres?|ltrs?))(?:\s+\p{L}+){0,2}?\s+(kwa|at|(?:kwa )?bei(?: ya)?|[x×*@])\s*$/iu;
const PER_LITRE = /^\s+(?:per|kila|kwa|a) lit/i;
/** The lowest price of a litre of fuel, in shillings. */
const LITRE = 2000;
/**
 * Matches the count before "kila moja" (each). Trucks don't count, because a shared cost is recorded for each of them.
 */
const OF_EACH =
  /(?<!\b(?:(?:ma)?(?:gari|lori)|trucks?|wa|[yz]ote|both|mwezi|month)\s+)\b(\d{1,2}|\p{L}+)[\s,]+(?:kila moja|each)\s+$/iu;
/** In "2 tyres 650,000 each" or "two owners, 50,000 each", the total is unclear, so the user has to say it. */
const SOME_EACH = /\b(\d{1,2}|\p{L}+)\s+(?!(?:ma)?(?:gari|lori)|trucks?)\p{L}+[\s,]+(?:kila moja|each)\s+$/iu;
const FUEL = /\b(?:mafuta|di[ez]+[el]+|dizeli|petrol\w*|fuel)\b/i;
const MANY_LITRES = 50;
const EACH_BEFORE = /\b(?:kila moja|each)\s*$/i;
const EACH_BEHIND = /^\s+(?:kila moja|each)\b/i;
const LEFT_OUT = /\b(?:leave out|skip|ignore|ondoa|acha|usi\w+)\s+(?:the|that|ile|hiyo)\s+$/i;
const NEAR = 40;

/** How many times a price is paid: 300 in "lita 300 kwa 3120" (300 litres at 3120). 0 if that's unclear. */
function countAtPrice(words: string, { from, to }: Beside, price: number): number {
  const before = words.slice(Math.max(0, from - NEAR), from);
  if (LEFT_OUT.test(before)) return 0;
  const isOfLitre = PER_LITRE.test(words.slice(to, to + NEAR));
  const [, ahead, behind, joint] = LITRES.exec(isOfLitre ? before.replace(/[\s,]*$/, ' kwa') : before) ?? [];
  const litres = Number((ahead ?? behind)?.replaceAll(',', ''));
  const isFuel = litres >= MANY_LITRES || FUEL.test(words);
  if (litres && (/^[x×*@]$/i.test(joint ?? '') || (isFuel && price < litres * LITRE))) return litres;
  const [each = ''] = EACH_BEHIND.exec(words.slice(to, to + NEAR)) ?? [];
  if (!EACH_BEFORE.test(before + each)) return 1;
  // Without dates, so that "tarehe 5 kila moja 65,000" (on the 5th, 65,000 each) doesn't count 5 pieces.
  const said = `${removeDates(before + each)} `;
  const isUnsure = (readCountWord(SOME_EACH.exec(said)?.[1] ?? '') ?? 1) > 1;
  return readCountWord(OF_EACH.exec(said)?.[1] ?? '') ?? (isUnsure ? 0 : 1);
}

type Weighed = Pick<MentionedAmount, 'value' | 'isDoubtful'>;

/**
 * Decides whether a number without a unit or a currency is an amount. Null if it's only a quantity, such as in "lori 2"
 * (2 trucks).
 */
function weighBare(
  value: number | null,
  said: number,
  token: MoneyToken,
  label: string,
  inShillings: boolean,
): Weighed | null {
  const isLabelled = AMOUNT.test(label);
  const isFigure = token.kind === 'figure';
  // "2.5" may stand for 2.5 million, because quantities have no decimals.
  const hasParts = isFigure && /[.,]\d/.test(token.text);
  // "500000 au 600000" (or) has no single value, but isn't a small number either.
  const isFew = !(said >= SMALLEST) && !/^[1-9][\d ]{2,}$/.test(token.text);
  // Number words in sentences about dollars are rarely amounts: "dollars zote mbili" (both dollar accounts), "that
  // one".
  if (!inShillings && !isFigure && !isLabelled && said < SMALLEST) return null;
  if (inShillings && isFew) return isLabelled || hasParts ? { value: null, isDoubtful: false } : null;
  // "Mia tano" (500) may stand for 500,000.
  const meant = isFigure || !inShillings ? value : null;
  const mayCount = (!isFigure && meant === null) || SERIAL.test(token.text) || CHEQUE.test(label);
  return { value: meant, isDoubtful: !isLabelled && !hasParts && mayCount };
}

/** All amounts in a text, in their order. `unnamed` is the currency of amounts that don't name one. */
export function readMentionedAmounts(words: string, unnamed: Currency = 'TZS'): readonly MentionedAmount[] {
  const tokens = moneyTokens(words);
  const found: MentionedAmount[] = [];
  let parts = 0;
  for (let at = 0; at < tokens.length; at++) {
    const [token, read] = [tokens[at], readAmount(tokens, at)];
    if (!token || !read) continue;
    const beside = withCurrency(tokens, at, read.next, found.at(-1)?.to ?? 0);
    const { currency, from, to, next } = beside;
    const inShillings = (currency ?? unnamed) === 'TZS';
    const label = labelOf(tokens, at)?.text ?? '';
    const times = countBeside(tokens, at, next);
    const pieces = times ? 1 : countAtPrice(words, beside, read.value);
    const isPrice = label === '@' && !times && pieces === 1;
    const isWhole = read.value > 0 && (!inShillings || Number.isInteger(read.value));
    const value = isWhole && !isPrice && !isBelowZero(tokens, at) && pieces > 0 ? read.value * pieces : null;
    const isLoneUnit = token.kind === 'unit' && read.next === at + 1;
    const weighed =
      read.hasUnit || currency || isPrice || pieces !== 1
        ? { value, isDoubtful: isLoneUnit || isPrice || pieces === 0 }
        : weighBare(value, read.value, token, label, inShillings);
    // In "lita 200 kwa 3200 = 640000" (200 litres at 3200), only the total counts.
    if (TOTAL.test(label) || tokens[at - 1]?.text === '=') parts = found.length;
    const [count, counted] = times ? [times.count, tokens[times.at]] : [1, token];
    if (weighed) {
      const value = weighed.value && weighed.value * count;
      const place = { from: Math.min(from, counted?.from ?? from), to: Math.max(to, counted?.to ?? to) };
      found.push({ currency, ...weighed, value, ...place });
    }
    at = Math.max(next - 1, times?.at ?? 0);
  }
  return found.map((amount, index) => (index < parts ? { ...amount, isDoubtful: true } : amount));
}
