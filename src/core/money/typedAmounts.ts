import { roundedToCents } from './amounts';
import { formatDecimalAmountTyping, parseAmountInput, parseWholeAmountInput } from './amountTyping';

/** Typed amounts that only count above 0. Null: none was typed, or what was typed can't be read. */
function aboveZero(amount: number): number | null {
  return amount > 0 ? amount : null;
}

export function parseExpenseWholeAmount(typed: string): number | null {
  return aboveZero(parseWholeAmountInput(typed));
}

/** Shillings for one dollar. */
export function parseFxTzsPerUsd(typed: string): number | null {
  return aboveZero(parseAmountInput(typed));
}

/** Dollars are booked in cents. */
export function parsePersonalUsdBookAmount(typed: string): number | null {
  return aboveZero(roundedToCents(parseAmountInput(typed)));
}

export function formatPersonalUsdBookAmount(dollars: number): string {
  return formatDecimalAmountTyping(String(roundedToCents(dollars)));
}
