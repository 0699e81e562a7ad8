import type { ExpenseFileRow } from './expenseFileRow';
import { paidOfTotal } from './paidOfTotal';
import { isStatement } from './paperTitle';
import { figuresIn } from './printedFigures';
import { DAY_PIECE, dayReader } from './sheetDays';

export const sumOfRows = (rows: readonly ExpenseFileRow[]) => rows.reduce((sum, { total }) => sum + total, 0);

/** "Deposit received 27/12 (cash) -300,000", where the amount may have come onto a line of its own */
function dayOfPart(text: string, part: number): string | undefined {
  const lines = text.split(/[\n\f]/);
  const { line = 0 } = figuresIn(text).findLast(({ amount }) => amount === part) ?? {};
  const own = lines[line - 1] ?? '';
  const [day] = (/\p{L}{3}/u.test(own) ? own : (lines[line - 2] ?? '')).match(DAY_PIECE) ?? [];
  return (day && dayReader([day])(day)) || undefined;
}

type PartPaid = Pick<ExpenseFileRow, 'partPaid' | 'datedPart'>;

const partOf = (part: number, day: string | undefined): PartPaid => ({
  partPaid: part,
  ...(day && { datedPart: { part, day } }),
});

export function partPaidOn(text: string, total: number): PartPaid {
  const { whole, part } = paidOfTotal(text) ?? {};
  return whole === total && part !== whole && part ? partOf(part, dayOfPart(text, part)) : {};
}

/**
 * What was paid of a bill has paid one line after the other, as far as it goes: "Paid today 300,000" and "Deni 200,000", below
 * them, are none.
 */
export function withPartOfEach(rows: readonly ExpenseFileRow[], text: string): readonly ExpenseFileRow[] {
  const { whole = 0, part = 0, last } = isStatement(text) ? {} : (paidOfTotal(text) ?? {});
  // "Advance received 100,000" and "Paid today 250,000", below the only cost that they have paid
  const [only, another] = rows.filter(({ total }) => total === whole);
  if (last && only && !another) return [part === whole ? only : { ...only, partPaid: part }];
  const lastOf = (sum: number, end = rows.length) => rows.slice(0, end).findLastIndex(({ total }) => total === sum);
  const rest = sumOfRows(rows) === 2 * whole ? lastOf(whole - part) : -1;
  const payment = rest >= 0 || sumOfRows(rows) === whole + part ? lastOf(part, rest < 0 ? undefined : rest) : -1;
  const bought = rows.filter((_, at) => at !== payment && at !== rest);
  if (part === 0 || part === whole || sumOfRows(bought) !== whole) return rows;
  const left = (at: number) => Math.max(0, part - sumOfRows(bought.slice(0, at)));
  const day = dayOfPart(text, part);
  return bought.map((row, at) => ({ ...row, ...partOf(Math.min(row.total, left(at)), day) }));
}
