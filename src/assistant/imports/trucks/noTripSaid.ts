/*
 * Decides whether someone's words say that costs belong to no trip, and puts that into the open
 * import. In a list the rows that lack only a trip are marked and nothing is read again. A single
 * receipt is instead built anew from its file and the words, and what was already settled about it
 * is then carried over. The session that comes in is not changed; a new one is returned where
 * something differs.
 */
import { withRateSaid } from '@/assistant/imports/amounts/exchangedLines';
import { inShillingsSaid } from '@/assistant/imports/amounts/saidShillings';
import { isInDoubt } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import {
  HAS_NO_TRIP,
  lacksOnlyTrip,
  mayHaveNoTrip,
  NOT_OF_TRIP,
  STANDING,
} from '@/assistant/imports/cost-kinds/monthlyLines';
import { buildExpenseImportSession } from '@/assistant/imports/importSession';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isSettled,
  positionOf,
} from '@/assistant/imports/importTypes';
import { isConfirm, isPostIntent, isPutIn, readLineNumber } from '@/assistant/imports/importWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { withWholePlates } from '@/assistant/lists/wholePlates';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { plateOfLine } from './routeResolution';

/** "Haya post" */
const isPost = (words: string) => isPostIntent(words) && /^\W*(?:\p{L}+\s+)?\p{L}+\W*$/u.test(words);

/** "Haina safari", "monthly expense hii", "bima ya mwezi": it is then no cost of a trip. Of what is left out, that only says why. */
export function saysNoTrip(words: string, { rows, asksIfOffTrip }: ExpenseImportSession): boolean {
  const [row, another] = rows;
  if (leaves(words)) return false;
  // In a list, a plain "ndio" or "haya post" counts only if the question was put; words that say
  // it outright count without it.
  if (another && rows.some(lacksOnlyTrip) && !hasQuestionWord(words))
    return NOT_OF_TRIP.test(words) || (asksIfOffTrip === true && [isConfirm, isPutIn, isPost].some((is) => is(words)));
  if (!row || another || isSettled(row) || isInDoubt(row) || hasQuestionWord(words)) return false;
  // For a single line a bare yes needs no such flag, but the row must be one that may have no
  // trip.
  return NOT_OF_TRIP.test(words) || (mayHaveNoTrip(rows) && (isConfirm(words) || STANDING.test(words)));
}

/**
 * Rows that lack something else, or aren't meant, stay the same objects.
 */
const withoutTrips = (
  open: ExpenseImportSession,
  isMeant: (row: ExpenseImportRow) => boolean,
): ExpenseImportSession => ({
  ...open,
  rows: open.rows.map((row) => (lacksOnlyTrip(row) && isMeant(row) ? { ...row, isOffTrip: true } : row)),
});

/** "Ndio, zimetoka petty cash Dar", where it was asked whether the trucks were on no trip: the yes answers that, whatever follows. */
export function withNoTripAgreed(words: string, open: ExpenseImportSession) {
  const { says, rest } = readOpening(words);
  // A bare "ndio" leaves nothing to hand on, so it is returned untouched, for saysNoTrip to judge.
  // "Ndio, ya pili iache" is left whole too, since its rest leaves a line out.
  const isAgreed = open.asksIfOffTrip === true && says === 'yes' && rest !== '' && !leaves(rest);
  return isAgreed ? { open: withoutTrips(open, () => true), words: rest } : { open, words };
}

/** The receipt, read again with that beside it. */
export async function withNoTripSaid(
  said: string,
  open: ExpenseImportSession,
  token: string,
): Promise<ExpenseImportSession> {
  const [row, another] = open.rows;
  if (!row) return open;
  if (another) {
    // Without a line number 0 is looked up; a negative position then means all rows that lack only
    // their trip.
    const position = positionOf(open.rows, readLineNumber(said)?.line ?? 0);
    return withoutTrips(open, (each) => position < 0 || each === open.rows[position]);
  }
  // What was recorded as a cost of the month stays one.
  const ofMonth = row.monthly && !row.monthly.isOffTrip ? [`monthly expense hii, ${row.monthly.name}`] : [];
  // A bare yes holds nothing that could be read from it, so the stock phrase stands in for it.
  const words = [isConfirm(said) ? HAS_NO_TRIP : said, ...ofMonth].join(', ');
  const [plate = ''] = platesIn(await withWholePlates(words, token));
  // Who has paid is known by now, whatever its paper says.
  const { isFromDeposit: _, ...own } = inShillingsSaid(row.file, words);
  // The supplier and truck found so far go in as if the paper had said them; a plate in the words
  // comes before the old one.
  const file = {
    ...own,
    ...(row.paidBy && { paidFrom: undefined }),
    supplierName: row.supplierLabel ?? row.file.supplierName,
    truckHint: formatSystemTruckPlate(plate) || row.file.truckHint,
  };
  const read = await buildExpenseImportSession(token, open.fileName, [file], { words });
  // The dollars belong to the old total, so they are dropped when the words have changed it.
  const { dollars } = file.total === row.file.total ? row : {};
  const { isSkipped, isNew, possibleTrucks } = row;
  // The rows are built afresh and know nothing of earlier answers. A payer found now wins over the
  // earlier one, and the possible trucks are kept only while the line still has no plate.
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
