import { roundToCents } from './amounts';
import { formatDecimalAmountTyping, parseAmountInput, parseWholeAmountInput } from './amountTyping';

/** For typed amounts that have to be above 0. Null if the amount is missing, 0 or can't be read. */
function aboveZero(amount: number): number | null {
  return amount > 0 ? amount : null;
}

export function parseExpenseWholeAmount(typed: string): number | null {
  return aboveZero(parseWholeAmountInput(typed));
}

/** Shillings per dollar. */
export function parseFxTzsPerUsd(typed: string): number | null {
  return aboveZero(parseAmountInput(typed));
}

/** Dollars are rounded to cents. */
export function parsePersonalUsdBookAmount(typed: string): number | null {
  return aboveZero(roundToCents(parseAmountInput(typed)));
}

export function formatPersonalUsdBookAmount(dollars: number): string {
  return formatDecimalAmountTyping(String(roundToCents(dollars)));
}
