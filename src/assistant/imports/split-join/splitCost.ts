import { readList } from '@/assistant/imports/books/books';
import { truckWithPlate } from '@/assistant/imports/from-files/readLine';
import { changeRow, type ExpenseImportSession } from '@/assistant/imports/importTypes';
import { editRow } from '@/assistant/imports/line-orders/editRow';
import { withPayerSaid } from '@/assistant/imports/payers/linePayer';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { withLine } from './addLines';
import { type Split, sharersNamed, trucksOf, withoutSharing } from './sharedCost';

type Open = ExpenseImportSession;

/** As much as a share pays for: litres as they come, and of anything else whole pieces. */
function figuresOfShare({ description, currency }: ExpenseFileRow, total: number, unitPrice: number) {
  const qty = unitPrice > 0 ? total / unitPrice : 1;
  const isCounted = qty > 1 && (costKindIn(description) === 'fuel' || Math.abs(qty - Math.round(qty)) < 0.01);
  return isCounted ? wholeFigures({ qty, unitPrice, total }, currency) : { qty: 1, unitPrice: total, total };
}

/** The line stays with its first truck; the others get lines of their own behind the last one. */
async function splitLine(open: Open, { position, shares, unitPrice }: Split, token: string): Promise<Open> {
  const row = open.rows[position];
  if (!row) return open;
  const withShare = (share = 0) => {
    const figures = figuresOfShare(row.file, share, unitPrice ?? row.file.unitPrice);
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

/** What is said beside it has paid each part. */
export async function splitLines(open: Open, splits: readonly Split[], said: string, token: string): Promise<Open> {
  let now = open;
  for (const split of splits) {
    const paid = changeRow(now, split.position, (row) => withPayerSaid(row, withoutSharing(said), now.payers));
    now = await splitLine(paid, split, token);
  }
  return now;
}

/** The import with the trucks among which a message shares a cost, if it does: their trailers are none of them. */
export async function withSharersNamed(open: Open, words: string, token: string): Promise<Open> {
  const named = sharersNamed(words, open);
  if (!named) return open;
  const all = await readList(token, '/trucks').catch(() => []);
  const sharedBy = named.trucks.filter((plate) => truckWithPlate(all, plate));
  const [first, another] = sharedBy;
  const ofFirst = another ? await editRow(open, named.position, `lori ${first}`, token) : null;
  if (!ofFirst) return open;
  return changeRow(ofFirst.session, named.position, (row) => ({
    ...row,
    file: { ...row.file, doubt: 'several trucks', sharedBy },
  }));
}
