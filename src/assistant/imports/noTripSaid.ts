/*
 * Decides whether a reply takes a lone receipt out of the trip costs, and if so builds its import
 * session again with that reply as the message. The test accepts a session of exactly one open
 * line, and the rebuild relies on this because it reads only the first row. The rebuild starts
 * from the line's file, so what was settled on the old row is carried over by hand.
 */
import { formatSystemTruckPlate } from '@/records/trucks/plates';

import { hasQuestionWord } from '../language/questionTests';
import { withWholePlates } from '../lists/wholePlates';
import { platesIn } from '../reading/readReplyPlate';
import { isInDoubt } from './books';
import { withRateSaid } from './dollarLines';
import { analyseRows } from './expenseComparison';
import { buildExpenseImportSession } from './importSession';
import { type ExpenseImportSession, isSettled } from './importTypes';
import { isConfirm } from './importWords';
import { HAS_NO_TRIP, mayHaveNoTrip, NOT_OF_TRIP, STANDING } from './monthlyLines';
import { plateOfLine } from './routeResolution';
import { inShillingsSaid } from './saidShillings';

/** "Haina safari", "monthly expense hii", "bima ya mwezi": a lone receipt is then no cost of a trip. */
export function saysNoTrip(words: string, { rows }: ExpenseImportSession): boolean {
  const [row, another] = rows;
  if (!row || another || isSettled(row) || isInDoubt(row) || hasQuestionWord(words)) return false;
  // A plain denial of a trip is enough, but a bare "yes" or a standing cost counts only where the
  // rows allow for no trip.
  return NOT_OF_TRIP.test(words) || (mayHaveNoTrip(rows) && (isConfirm(words) || STANDING.test(words)));
}

/** The receipt, read again with that beside it. */
export async function withNoTripSaid(
  said: string,
  open: ExpenseImportSession,
  token: string,
): Promise<ExpenseImportSession> {
  const [row] = open.rows;
  if (!row) return open;
  // What was recorded as a cost of the month stays one.
  const ofMonth = row.monthly && !row.monthly.isOffTrip ? [`monthly expense hii, ${row.monthly.name}`] : [];
  // A bare confirmation says nothing about trips, so the full phrase stands in for it.
  const words = [isConfirm(said) ? HAS_NO_TRIP : said, ...ofMonth].join(', ');
  const [plate = ''] = platesIn(await withWholePlates(words, token));
  // Who has paid is known by now, whatever its paper says.
  const { isFromDeposit: _, ...own } = inShillingsSaid(row.file, words);
  const file = {
    ...own,
    ...(row.paidBy && { paidFrom: undefined }),
    supplierName: row.supplierLabel ?? row.file.supplierName,
    truckHint: formatSystemTruckPlate(plate) || row.file.truckHint,
  };
  const read = await buildExpenseImportSession(token, open.fileName, [file], { words });
  // Dollars stay only while the total is unchanged; a total changed by the words no longer matches
  // them.
  const { dollars } = file.total === row.file.total ? row : {};
  const { isSkipped, isNew, possibleTrucks } = row;
  // A payer found in this reading wins over the earlier one.
  const rows = read.rows.map((now) => ({
    ...now,
    paidBy: now.paidBy ?? row.paidBy,
    ...(dollars && { dollars }),
    ...(isSkipped && { isSkipped }),
    ...(isNew && { isNew }),
    ...(possibleTrucks && !plateOfLine(now.file) && { possibleTrucks }),
  }));
  const compared = { ...read, rows, skipped: open.skipped };
  return withRateSaid(isNew ? analyseRows(compared) : compared, said).open;
}
