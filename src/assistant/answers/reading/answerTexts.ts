import { formatMoneyWhole } from '@/core/money/moneyText';

export function tzs(amount: number): string {
  return formatMoneyWhole(amount);
}

export function usd(amount: number): string {
  return formatMoneyWhole(amount, 'USD');
}

/** Such as "TZS 500,000 + USD 1,200". The two are never one sum. */
export function moneyPair(shillings: number, dollars: number): string {
  if (shillings > 0 && dollars > 0) return `${tzs(shillings)} + ${usd(dollars)}`;
  return dollars > 0 ? usd(dollars) : tzs(shillings);
}

export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => number): number {
  return rows.reduce((sum, row) => sum + amountOf(row), 0);
}

/** The longest list that can still be read on a phone. */
export const WHOLE_LIST = 40;

/** The first lines, and how many there are beyond them. `isAsked`: somebody wants just so many. */
export function firstLines(lines: readonly string[], most: number, after = '', isAsked = false): readonly string[] {
  const more = lines.length - most;
  // A single one takes no more room than the words that tell of it.
  return more > (isAsked ? 0 : 1) ? [...lines.slice(0, most), `… na ${more} zaidi.${after}`] : lines;
}

/** Without a query everything fits. */
export function includesQuery(query: string, ...texts: readonly string[]): boolean {
  const wanted = query.trim().toLowerCase();
  return texts.some((text) => text.toLowerCase().includes(wanted));
}

export function countOf(count: number, thing: string): string {
  return `${count} ${thing}${count === 1 ? '' : 's'}`;
}
