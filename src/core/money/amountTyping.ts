import { amountValue } from './amounts';
import { groupThousands } from './moneyText';

/** Shown below an amount that can't be read. */
export const UNREADABLE_AMOUNT = 'Enter the amount in digits, such as 50,000.';

const COMMA_FOR_THOUSANDS = 'Use a comma for thousands';
const POINT_FOR_DECIMALS = 'Use a point for decimals';
const NO_WHOLE_NUMBER = 'Enter a whole number, such as 50,000.';

const AMOUNT = /^(-?(?=.*\d)[\d,\s]*(\.\d*)?)?$/;

/** In "Tsh.", the point belongs to the word. */
const WORDS = /[a-z]+\.?/gi;

/** Such as 1.250.000 and 50.000,75, or 1.250,000 with one wrong point. */
const GROUPED_BY_POINTS = /^\D*\d{1,3}(\.\d{3}){2,}|\..*,\s*\d/;

/** The value of a typed amount. An empty text is 0. NaN means that the amount can't be read. */
export function parseAmountInput(text: string | null | undefined): number {
  const typed = text?.trim() ?? '';
  const value = AMOUNT.test(typed) ? amountValue(typed) : Number.NaN;
  // Larger numbers aren't exact, so they would differ from the digits in the field.
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER ? value : Number.NaN;
}

export function parseWholeAmountInput(text: string | null | undefined): number {
  return Math.round(parseAmountInput(text));
}

/**
 * Formats a whole amount while the user types. Drops digits after a point, but keeps the point: otherwise 50,000.50
 * would become five million.
 */
export function formatWholeAmountTyping(text: string | null | undefined): string {
  // Keep "50.00" as it is, because the user may be typing "50.000".
  if (text && (isRefused(text) || SMALL_WITH_ZEROS.test(text))) return text;
  const typed = text?.replaceAll('-', '') ?? '';
  return /\d/.test(typed) ? formatDecimalAmountTyping(typed, 0) : '';
}

/**
 * Formats an amount while the user types. If `maxDecimals` is negative, all decimals stay. A text that can't be read
 * stays as it is, so that the form can show what is wrong.
 */
export function formatDecimalAmountTyping(text: string | null | undefined, maxDecimals = 2): string {
  if (text && isRefused(text)) return text;
  const typed = text?.replace(WORDS, '').trim() ?? '';
  if (GROUPED_BY_POINTS.test(typed)) return typed;
  const [whole = '', ...rest] = typed.replace(/[^\d.]/g, '').split('.');
  const decimals = rest.join('');
  const digits = whole.replace(/^0+(?=\d)/, '') || (decimals && '0');
  const point = rest.length > 0 ? '.' : '';
  const kept = maxDecimals < 0 ? decimals : decimals.slice(0, maxDecimals);
  return (typed.startsWith('-') ? '-' : '') + groupThousands(digits) + point + kept;
}

/** Put before a text that a field has refused. The text stays in the field, and no form reads "50.000" as 50. */
const REFUSED = '?';

const CURRENCY = /tzs|tsh\.?|usd|\$|\/[=-]/gi;
const NUMBER = /^-?[\d,\s]*\.?\d*$/;
const POINT_FOR_THOUSANDS = /^-?\d{1,3}\.\d{3}$/;
// From 1,000 on, the comma shows that the point is a decimal point.
const SMALL_WITH_DECIMALS = /^\d{1,3}\.\d*[1-9]\d*$/;
const SMALL_WITH_ZEROS = /^\d{1,3}\.0{1,2}$/;
const COMMA_FOR_DECIMALS = /^(.*,)\d{1,2}$/;
const GROUPS = /^-?\d{1,3}(,\d{3})*,$/;

function isRefused(text: string): boolean {
  return text.startsWith(REFUSED);
}

/**
 * "whole" is for pieces and shillings, "amount" for money and kilometres, "quantity" for litres and the like. Only a
 * quantity may have three decimals: elsewhere, 12.500 may mean thousands.
 */
export type NumberKind = 'whole' | 'amount' | 'quantity';

/**
 * True for "2500,50". False if the form has put the comma there to group the digits `before`, and the user has deleted
 * some of them: "2,500" becomes "2,50".
 */
function hasDecimalComma(text: string, before: string): boolean {
  const start = COMMA_FOR_DECIMALS.exec(text)?.[1];
  if (!start) return false;
  if (isRefused(before) || !GROUPS.test(start)) return true;
  const isGrouped = before.startsWith(start) && before.length > start.length;
  // After quick deletions on a phone, the form has already grouped the digits anew, but the field hasn't.
  const isShorter = digitsOf(before).slice(0, -1).startsWith(digitsOf(text));
  return !isGrouped && !isShorter;
}

function digitsOf(text: string): string {
  return text.replace(/\D/g, '');
}

/**
 * What a number field gives to its form, which had the text `before` until now. Wrong numbers are marked as refused.
 */
export function markWrongNumber(typed: string, kind: NumberKind, before: string): string {
  const text = typed.replace(CURRENCY, '').trim();
  const isWrong =
    !NUMBER.test(text) ||
    hasDecimalComma(text, before) ||
    (kind !== 'quantity' && POINT_FOR_THOUSANDS.test(text)) ||
    (kind === 'whole' && SMALL_WITH_DECIMALS.test(text));
  return isWrong ? REFUSED + typed : typed;
}

/** What the field shows for the form's text. */
export function removeWrongNumberMark(text: string): string {
  return isRefused(text) ? text.slice(REFUSED.length) : text;
}

/** Says what is wrong with the number in a field. Null if it is correct. */
export function numberErrorMessage(text: string, kind: NumberKind = 'amount'): string | null {
  if (!Number.isNaN(parseAmountInput(text))) return null;
  if (/\.\d{3}(?!\d)/.test(text)) return COMMA_FOR_THOUSANDS;
  if (COMMA_FOR_DECIMALS.test(text)) return kind === 'whole' ? NO_WHOLE_NUMBER : POINT_FOR_DECIMALS;
  return SMALL_WITH_DECIMALS.test(removeWrongNumberMark(text)) ? NO_WHOLE_NUMBER : UNREADABLE_AMOUNT;
}
