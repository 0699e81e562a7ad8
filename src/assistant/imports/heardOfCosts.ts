import { callsOff, doesOtherwise } from '../reading/readAnswer';
import { withFactorsSaid } from './factorsSaid';
import type { ExpenseImportSession } from './importTypes';
import { withLaidOut } from './laidOut';
import { namesLine } from './lineCommand';
import { withOthersTruckNamed } from './othersTrucks';
import { areOfOneBill } from './saidOfBill';
import { POST_ALL } from './saidOfFile';
import { withoutWhatIsSo } from './soAlready';
import { withFeesLeft } from './tillCharges';
import { withTillOfPlace } from './tillOfPlace';

/** A message as the readers of costs need it: places have their names, and what changes no line is settled and gone. */
export function heardOfCosts(typed: string, costs: ExpenseImportSession) {
  const told = withFactorsSaid(costs, typed);
  const { open, rest } = withFeesLeft(
    told.open,
    withoutWhatIsSo(withOthersTruckNamed(withTillOfPlace(withLaidOut(told.rest, costs), costs), costs), costs),
  );
  const isSettled = rest === '' && typed !== '';
  return { open, words: isSettled ? POST_ALL : rest, isSettled };
}

/** "Kumbe Halima alishaweka. Basi iache", "acha, nitamtumia jioni": nothing of a bill is left to be done. */
export const letsGo = (words: string, { rows }: ExpenseImportSession) =>
  areOfOneBill(rows) && (callsOff(words) || doesOtherwise(words)) && !namesLine(words);
