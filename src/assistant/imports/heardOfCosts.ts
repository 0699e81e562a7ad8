import { withFactorsSaid } from '@/assistant/imports/amounts/factorsSaid';
import { withPaperRight } from '@/assistant/imports/amounts/paperRight';
import { faultsTotal } from '@/assistant/imports/amounts/provenLines';
import { withNoTruckAlone } from '@/assistant/imports/cost-kinds/officeCosts';
import { withFeesLeft } from '@/assistant/imports/cost-kinds/tillCharges';
import { namesLine } from '@/assistant/imports/line-orders/lineCommand';
import { withDayPaidApart } from '@/assistant/imports/payers/dayPaid';
import { withLaidOut } from '@/assistant/imports/payers/laidOut';
import { withTillOfPlace } from '@/assistant/imports/payers/tillOfTown';
import { withNoTripAgreed } from '@/assistant/imports/trucks/noTripSaid';
import { withOthersTruckNamed } from '@/assistant/imports/trucks/othersTrucks';
import { withoutWhatIsSo } from '@/assistant/imports/unheard/soAlready';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { ALL_RIGHT, POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { callsOff, doesOtherwise, readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

/** A message as the readers of costs need it: places have their names, and what changes no line is settled and gone. */
export function heardOfCosts(all: string, before: ExpenseImportSession) {
  const { open: costs, words: said } = withNoTripAgreed(all, before);
  if (faultsTotal(said, costs)) return { open: costs, words: ALL_RIGHT, isSettled: false };
  const typed = withPaperRight(withNoTruckAlone(said, costs), costs);
  const dated = withDayPaidApart(costs, typed);
  const told = withFactorsSaid(dated.open, dated.rest);
  const { open, rest } = withFeesLeft(
    told.open,
    withoutWhatIsSo(withOthersTruckNamed(withTillOfPlace(withLaidOut(told.rest, costs), costs), costs), costs),
  );
  const isSettled = rest === '' && typed !== '';
  return { open, words: isSettled ? POST_ALL : rest, isSettled };
}

/** "Sawa basi kama ipo iache", "leave it if it's there" */
const IF_IN_BOOKS =
  /[\s,]*(?<!\p{L})(?:(?:kama|ikiwa|maadam)\s+(?:ipo|iko|ime\p{L}{3,})|(?:if|since|as)\s+it(?:['’]?s| is| was| has been)(?:\s+already)?\s+(?:in|there|entered|booked|recorded))(?:\s+(?:tayari|already|there|kwenye mfumo|in the system))*[\s,]*/iu;

/** "Kumbe Halima alishaweka. Basi iache", "acha, nitamtumia jioni": nothing of a bill is left to be done. */
export function letsGo(typed: string, { rows }: ExpenseImportSession): boolean {
  const areInBooks = rows.length > 0 && rows.every(isRowAlreadyPosted);
  const words = areInBooks ? typed.replace(IF_IN_BOOKS, ' ').trim() : typed;
  const isEnd = callsOff(words) || doesOtherwise(words) || (words !== typed && readAnswer(words) === 'no');
  return (areInBooks || areOfOneBill(rows)) && isEnd && !namesLine(words);
}
