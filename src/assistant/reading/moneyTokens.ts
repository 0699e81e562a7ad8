import { type Currency, findCurrencyMentions } from '@/core/money/currencyMentions';
import { NUMBER_UNITS, type NumberWord, readNumberWord } from '@/core/money/numberWords';
import { memoizeByText } from '@/core/text/memoizeByText';

import { ANY_MONTH_PATTERN } from './readReplyDate';

/** A word, number or sign of a text. Numbers of the kind "other" aren't money: they count or name something. */
export type MoneyToken = { readonly from: number; readonly to: number; readonly text: string } & (
  | NumberWord
  | { readonly kind: 'currency'; readonly currency: Currency }
  | { readonly kind: 'figure' | 'other' }
);

/** Replaces each letter of a currency, so that the number in "75000tzs" ends before it. */
const IN_CURRENCY = '\u00a4';
const JOINED = String.raw`\w*(?:[-_/:.]\w+(?:,\d{3}(?!\d))*)*`;
const GLUED_UNIT = `(?:${NUMBER_UNITS.join('|')})(?!\\w)`;

/** Matches one token. Only phone numbers contain blanks, so the search stays fast for any text. */
const EACH_PIECE = new RegExp(
  [
    String.raw`\+?255(?:[ -]?\d{3}){3}(?!\d)|0\d{3}(?:[ -]\d{3}){2}(?!\d)|0\d{3,}(?![.,]?\d)${JOINED}`,
    String.raw`\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d(?!\d)`,
    String.raw`((?:\d+(?:[.,]\d+)*|(?<!\w)\.\d+)(?:(?![.,]?\d|\w|[-/:]\w)|(?=${GLUED_UNIT})))`,
    String.raw`\d+(?:[.,]\d+)*${JOINED}`,
    String.raw`(?:${NUMBER_UNITS.join('|')}|mia|kiasi)(?=\d)|[a-z]+(?!\w|[-_/]\w*\d)`,
    String.raw`\w${JOINED}|${IN_CURRENCY}+|\S`,
  ].join('|'),
  'gi',
);

const OF_COUNTRY =
  /^ [yz]a (?:ki)?(?:tanzania|kenya|uganda|zambia|malawi|kongo|congo|rwanda|burundi|marekani|msumbiji|uingereza)\b/i;
const LONGEST_COUNTRY = 20;

/** Matches the hyphens in "twenty-five" and "1.5-million", which are read as blanks. */
const HYPHEN_IN_AMOUNT = new RegExp(String.raw`(?<=[a-z])-(?=[a-z])|(?<=\d)-(?=${GLUED_UNIT})`, 'gi');

function piecesOf(words: string): readonly MoneyToken[] {
  const currencies = new Map<number, Currency>();
  let masked = '';
  for (const { currency, from, to } of findCurrencyMentions(words)) {
    // "PUMA-TZS" is the name of an account, not an amount.
    if (from < masked.length || /[-_]/.test(words[from - 1] ?? '')) continue;
    const [country = ''] = OF_COUNTRY.exec(words.slice(to, to + LONGEST_COUNTRY)) ?? [];
    masked += words.slice(masked.length, from) + IN_CURRENCY.repeat(to - from + country.length);
    currencies.set(from, currency);
  }
  masked = (masked + words.slice(masked.length)).replace(HYPHEN_IN_AMOUNT, ' ');
  const pieces: MoneyToken[] = [];
  for (const { 0: piece, 1: figure, index: from } of masked.matchAll(EACH_PIECE)) {
    const text = piece.toLowerCase();
    const place = { from, to: from + piece.length, text };
    const currency = currencies.get(from);
    if (currency) pieces.push({ ...place, kind: 'currency', currency });
    else if (figure) pieces.push({ ...place, kind: 'figure' });
    // "M2" means 2 million, like "2m".
    else if (text === 'm' && /\d/.test(masked[place.to] ?? ''))
      pieces.push({ ...place, kind: 'unit', value: 1e6, canPrecedeNumber: true });
    else pieces.push({ ...place, ...(readNumberWord(text) ?? { kind: 'other' }) });
  }
  return pieces;
}

const setOf = (words: string): ReadonlySet<string> => new Set(words.split(' '));

/** Words such as "invoice" or "tarehe" (date): the number after them isn't an amount. */
const NUMBERED = setOf(
  'mwezi month mwaka year tarehe date route safari trip mstari line namba nambari number no invoice inv ankara akaunti ' +
    'account ref reference rejea risiti receipt stakabadhi simu phone lpo',
);
const BEFORE_NUMBER = setOf('ni iwe wa namba nambari number no . # :');
const MEASURES = setOf(
  'lita litre litres liter liters ltr ltrs l km kms kilomita kilometres kilometers kg kgs kilo tani ton tons tonnes ' +
    'siku days wiki weeks masaa saa hours pcs pieces asilimia percent %',
);
/** Matches the rim size in tyre sizes such as "12.00 R20". */
const RIM = /^r\d\d(?:\.5)?$/;
const IS_MONTH = new RegExp(`^(?:${ANY_MONTH_PATTERN})$`);
/** Numbers this long belong to accounts, phones or payments. */
const LONG_NUMBER = /^\d{11,}$/;
const DAY_OR_YEAR = /^(?:[12]?\d|3[01]|20\d\d)$/;

export function isNumber(token: MoneyToken | undefined): boolean {
  return token?.kind === 'figure' || token?.kind === 'number' || token?.kind === 'hundred';
}

/**
 * Whether a number isn't money but a date, a quantity or part of a plate: "tarehe 5" (the 5th), "200 lita", "12 Jan" or
 * "T 103 DQC".
 */
function countsOther(tokens: readonly MoneyToken[], at: number): boolean {
  const [before, number, after, next] = [tokens[at - 1], tokens[at], tokens[at + 1], tokens[at + 2]];
  const text = number?.text ?? '';
  if (LONG_NUMBER.test(text) || (after && (MEASURES.has(after.text) || RIM.test(after.text)))) return true;
  // "Invoice 2 milioni" is an amount. In "invoice 2 milioni 5", 2 is the invoice number, and 5 million the amount.
  const isMoney = after?.kind === 'currency' || after?.kind === 'unit';
  if (!before || (isMoney && !isNumber(next))) return false;
  // "Lita 1,000" is a quantity, but "posho ya wiki 150,000" (a week's allowance) is an amount.
  if (/[.,]\d{3}/.test(text)) return /^(?:lita|litres?)$/.test(before.text) && !isNumber(tokens[at - 2]);
  if (DAY_OR_YEAR.test(text) && [before, after].some((beside) => beside && IS_MONTH.test(beside.text))) return true;
  if (
    (MEASURES.has(before.text) && !isNumber(tokens[at - 2])) ||
    (/^[a-z]$/.test(before.text) && before.kind === 'other' && /^\d{2,4}$/.test(text))
  )
    return true;
  for (let label = at - 1; label >= at - 4; label--) {
    const word = tokens[label]?.text ?? '';
    if (NUMBERED.has(word)) return true;
    if (!BEFORE_NUMBER.has(word)) return false;
  }
  return false;
}

function withoutOthers(tokens: readonly MoneyToken[]): readonly MoneyToken[] {
  let isOther = false;
  return tokens.map((token, at) => {
    // A date may have several words: "mwezi wa kumi na mbili" (the twelfth month). A number in digits after it is a new
    // one.
    const goesOn = isOther && (token.kind === 'and' || (isNumber(token) && token.kind !== 'figure'));
    isOther = goesOn || (isNumber(token) && countsOther(tokens, at));
    return isOther ? { from: token.from, to: token.to, text: token.text, kind: 'other' } : token;
  });
}

/** Matches thousands that are separated by blanks: "1 350 000", or "1,350 000" where the last group is "000". */
const JOINED_DIGITS = /^[1-9]\d{0,2}(?:(?: \d{3}){1,3}|(?:[, ]\d{3}){0,2} 000)(?:\.\d\d)?$/;

/** Joins numbers such as "1 350 000", except after a unit: "milioni 1 350 000" is two numbers. */
function withJoinedDigits(tokens: readonly MoneyToken[]): readonly MoneyToken[] {
  const joined: MoneyToken[] = [];
  for (const token of tokens) {
    const last = joined.at(-1);
    const isBeside = last?.kind === 'figure' && token.kind === 'figure' && token.from === last.to + 1;
    const text = isBeside ? `${last.text} ${token.text}` : '';
    if (last && JOINED_DIGITS.test(text) && joined.at(-2)?.kind !== 'unit')
      joined[joined.length - 1] = { kind: 'figure', from: last.from, to: token.to, text };
    else joined.push(token);
  }
  return joined;
}

export const moneyTokens = memoizeByText((words): readonly MoneyToken[] =>
  withJoinedDigits(withoutOthers(piecesOf(words))),
);
