import { wholeFigures } from '@/records/documents/expenseFileRow';

import { type ExpenseImportSession, lineAt } from './importTypes';
import { editRow } from './lineEdits';
import { trucksOf } from './sharedCost';

type Open = ExpenseImportSession;

/** The line stays with its first truck; the others get lines of their own behind the last one. */
export async function splitLine(open: Open, position: number, token: string): Promise<Open> {
  const row = open.rows[position];
  const [, ...others] = row ? trucksOf(row) : [];
  if (!row) return open;
  const { total, currency } = row.file;
  const share = wholeFigures({ qty: 1, unitPrice: 0, total: total / (others.length + 1) }, currency);
  const left = { qty: 1, unitPrice: total - share.total * others.length, total: total - share.total * others.length };
  const ofOne = { ...row, file: { ...row.file, ...left, doubt: undefined, sharedBy: undefined }, unheard: undefined };
  let now: Open = { ...open, rows: open.rows.map((each) => (each === row ? ofOne : each)) };
  for (const truck of others) {
    const last = Math.max(...now.rows.map((_, at) => lineAt(now.rows, at)));
    const added = { ...ofOne, file: { ...ofOne.file, ...share }, ...(row.line !== undefined && { line: last + 1 }) };
    now = { ...now, rows: [...now.rows, added] };
    now = (await editRow(now, now.rows.length - 1, `lori ${truck}`, token))?.session ?? now;
  }
  return now;
}
