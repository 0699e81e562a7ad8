import { amountValue } from './amounts';
import { groupThousands } from './moneyText';

/** What a form shows under an amount that can't be read. */
export const UNREADABLE_AMOUNT = 'Enter the amount in digits, such as 50,000.';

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
  const typed = text?.replaceAll('-', '') ?? '';
  return /\d/.test(typed) ? formatDecimalAmountTyping(typed, 0) : '';
}

/**
 * The live form of an amount with decimals; a negative maximum lets all of them stand. What can't be read
 * stays as it was typed, so that nothing is lost and the form can say so.
 */
export function formatDecimalAmountTyping(text: string | null | undefined, maxDecimals = 2): string {
  const typed = text?.replace(WORDS, '').trim() ?? '';
  if (GROUPED_BY_POINTS.test(typed)) return typed;
  const [whole = '', ...rest] = typed.replace(/[^\d.]/g, '').split('.');
  const decimals = rest.join('');
  const digits = whole.replace(/^0+(?=\d)/, '') || (decimals && '0');
  const point = rest.length > 0 ? '.' : '';
  const kept = maxDecimals < 0 ? decimals : decimals.slice(0, maxDecimals);
  return (typed.startsWith('-') ? '-' : '') + groupThousands(digits) + point + kept;
}
