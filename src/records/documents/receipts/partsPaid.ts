import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { figuresIn, type PrintedFigure } from '@/records/documents/amounts/printedFigures';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { isStatement } from '@/records/documents/payment-proof/paperTitle';
import { DAY_PIECE, dayReader } from '@/records/documents/sheets/sheetDays';

export const sumOfRows = (rows: readonly ExpenseFileRow[]) => rows.reduce((sum, { total }) => sum + total, 0);

/** "Deposit received 27/12 (cash) -300,000", where the amount may have come onto a line of its own */
function dayOfPart(text: string, part: number): string | undefined {
  const lines = text.split(/[\n\f]/);
  // Where half was paid, the other half is still to be paid on another day.
  const isPaid = ({ amount, role }: PrintedFigure) => amount === part && role !== 'balance' && role !== 'due';
  const { line = 0 } = figuresIn(text).findLast(isPaid) ?? {};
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
 * What was paid of a bill has paid one line after the other, as far as it goes. What stands below those that come to all of it
 * is none: "Paid today 300,000", "Deni 200,000", "Warranty 3 months".
 */
export function withPartOfEach(rows: readonly ExpenseFileRow[], text: string): readonly ExpenseFileRow[] {
  const { whole = 0, part = 0, last } = isStatement(text) ? {} : (paidOfTotal(text) ?? {});
  // "Advance received 100,000" and "Paid today 250,000", below the only cost that they have paid
  const [only, another] = rows.filter(({ total }) => total === whole);
  if (last && only && !another) return [part === whole ? only : { ...only, partPaid: part }];
  const bought = rows.slice(0, rows.findIndex((_, at) => sumOfRows(rows.slice(0, at + 1)) === whole) + 1);
  if (part === 0 || part === whole || bought.length === 0) return rows;
  const left = (at: number) => Math.max(0, part - sumOfRows(bought.slice(0, at)));
  const day = dayOfPart(text, part);
  return bought.map((row, at) => ({ ...row, ...partOf(Math.min(row.total, left(at)), day) }));
}
