import type { ExpenseImportSession } from './importTypes';
import { withoutOtherUse } from './otherUse';
import { POST_ALL } from './saidOfFile';
import { withFeesLeft } from './tillCharges';
import { withTillOfPlace } from './tillOfPlace';

/** A message as the readers of costs need it: places have their names, and what changes no line is settled and gone. */
export function heardOfCosts(typed: string, costs: ExpenseImportSession) {
  const { open, rest } = withFeesLeft(costs, withoutOtherUse(withTillOfPlace(typed, costs), costs));
  const isSettled = rest === '' && typed !== '';
  return { open, words: isSettled ? POST_ALL : rest, isSettled };
}
