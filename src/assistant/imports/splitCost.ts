import { withLine } from './addLines';
import type { ExpenseImportSession } from './importTypes';
import { editRow } from './lineEdits';
import { type Split, trucksOf } from './sharedCost';

type Open = ExpenseImportSession;

/** The line stays with its first truck; the others get lines of their own behind the last one. */
async function splitLine(open: Open, { position, shares }: Split, token: string): Promise<Open> {
  const row = open.rows[position];
  if (!row) return open;
  const withShare = (share = 0) => {
    const figures = { qty: 1, unitPrice: share, total: share };
    return { ...row, file: { ...row.file, ...figures, doubt: undefined, sharedBy: undefined }, unheard: undefined };
  };
  let now: Open = { ...open, rows: open.rows.map((each) => (each === row ? withShare(shares[0]) : each)) };
  for (const [at, truck] of trucksOf(row).entries()) {
    if (at === 0) continue;
    now = withLine(now, withShare(shares[at]));
    now = (await editRow(now, now.rows.length - 1, `lori ${truck}`, token))?.session ?? now;
  }
  return now;
}

export async function splitLines(open: Open, splits: readonly Split[], token: string): Promise<Open> {
  let now = open;
  for (const split of splits) now = await splitLine(now, split, token);
  return now;
}
