import { formatMoneyWhole } from '@/core/money/moneyText';

export function tzs(amount: number): string {
  return formatMoneyWhole(amount);
}

export function usd(amount: number): string {
  return formatMoneyWhole(amount, 'USD');
}

/** For example "TZS 500,000 + USD 1,200". The two currencies are never added up. */
export function moneyPair(shillings: number, dollars: number): string {
  if (shillings > 0 && dollars > 0) return `${tzs(shillings)} + ${usd(dollars)}`;
  return dollars > 0 ? usd(dollars) : tzs(shillings);
}

export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => number): number {
  return rows.reduce((sum, row) => sum + amountOf(row), 0);
}

/** The first `most` lines, followed by how many more there are. */
export function truncateLines(lines: readonly string[], most: number, after = ''): readonly string[] {
  const more = lines.length - most;
  return more > 0 ? [...lines.slice(0, most), `… na ${more} zaidi.${after}`] : lines;
}

/** An empty query matches everything. */
export function includesQuery(query: string, ...texts: readonly string[]): boolean {
  const wanted = query.trim().toLowerCase();
  return texts.some((text) => text.toLowerCase().includes(wanted));
}

export function formatEnglishCount(count: number, thing: string): string {
  return `${count} ${thing}${count === 1 ? '' : 's'}`;
}
