import { amountValue } from './amounts';
import { groupThousands } from './moneyText';

/** What a form shows under an amount that can't be read. */
export const UNREADABLE_AMOUNT = 'Enter the amount in digits, such as 50,000.';

const COMMA_FOR_THOUSANDS = 'Use a comma for thousands';
const NO_WHOLE_NUMBER = 'Enter a whole number, such as 50,000.';

const AMOUNT = /^(-?(?=.*\d)[\d,\s]*(\.\d*)?)?$/;

/** The point of "Tsh." belongs to the word. */
const WORDS = /[a-z]+\.?/gi;

/** As in 1.250.000 and in 50.000,75; or a point slipped into 1,250,000. */
const GROUPED_BY_POINTS = /^\D*\d{1,3}(\.\d{3}){2,}|\..*,\s*\d/;

/** The value of a typed amount. An empty one is 0; NaN means that it can't be read. */
export function parseAmountInput(text: string | null | undefined): number {
  const typed = text?.trim() ?? '';
  const value = AMOUNT.test(typed) ? amountValue(typed) : Number.NaN;
  // Beyond that, the number would differ from the digits in the field.
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER ? value : Number.NaN;
}

export function parseWholeAmountInput(text: string | null | undefined): number {
  return Math.round(parseAmountInput(text));
}

/**
 * The live form of a whole amount. A typed point stays and holds off the digits behind it: were it dropped
 * too, 50,000.50 would become five million.
 */
export function formatWholeAmountTyping(text: string | null | undefined): string {
  // The next 0 may show that 50.00 is on its way to 50.000.
  if (text && (isRefused(text) || SMALL_WITH_ZEROS.test(text))) return text;
  const typed = text?.replaceAll('-', '') ?? '';
  return /\d/.test(typed) ? formatDecimalAmountTyping(typed, 0) : '';
}

/**
 * The live form of an amount with decimals; a negative maximum lets all of them stand. What can't be read
 * stays as it was typed, so that nothing is lost and the form can say so.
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

/** Stands before a text that a field has refused: nothing typed is lost, and no form reads "50.000" as 50. */
const REFUSED = '?';

const CURRENCY = /tzs|tsh\.?|usd|\$|\/[=-]/gi;
const NUMBER = /^-?[\d,\s]*\.?\d*$/;
const POINT_FOR_THOUSANDS = /^-?\d{1,3}\.\d{3}$/;
// From 1,000 on, the comma tells that the point is not another one.
const SMALL_WITH_DECIMALS = /^\d{1,3}\.\d*[1-9]\d*$/;
const SMALL_WITH_ZEROS = /^\d{1,3}\.0{1,2}$/;

function isRefused(text: string): boolean {
  return text.startsWith(REFUSED);
}

/**
 * Whole numbers are pieces and shillings; amounts are money and kilometres, where a point before three digits is
 * none; a quantity, such as of litres, may well be 12.500.
 */
export type NumberKind = 'whole' | 'amount' | 'quantity';

/** What a number field hands to its form. */
export function checkedNumber(typed: string, kind: NumberKind): string {
  const text = typed.replace(CURRENCY, '').trim();
  const isWrong =
    !NUMBER.test(text) ||
    (kind !== 'quantity' && POINT_FOR_THOUSANDS.test(text)) ||
    (kind === 'whole' && SMALL_WITH_DECIMALS.test(text));
  return isWrong ? REFUSED + typed : typed;
}

/** What the field shows of the form's text. */
export function typedNumber(text: string): string {
  return isRefused(text) ? text.slice(REFUSED.length) : text;
}

/** What is wrong with the number in a field, in words. */
export function numberComplaint(text: string): string | null {
  if (!Number.isNaN(parseAmountInput(text))) return null;
  if (/\.\d{3}(?!\d)/.test(text)) return COMMA_FOR_THOUSANDS;
  return SMALL_WITH_DECIMALS.test(typedNumber(text)) ? NO_WHOLE_NUMBER : UNREADABLE_AMOUNT;
}
