import { createListeners } from '@/platform/listeners';

import { isNotFoundError } from './errorTests';
import { isClearRefusal, isRefusedSubmission } from './submissionKey';

/** Calls its listeners with the address of each write after which screens have to reload data. */
export const writeEndListeners = createListeners<[address: string]>();

let underWay = 0;

export const isWriteInProgress = () => underWay > 0;

/** Counts a write until it ends, and then tells `writeEndListeners`. */
export async function trackWrite<Reply>(address: string, writing: Promise<Reply>): Promise<Reply> {
  underWay += 1;
  let isStale = true;
  try {
    return await writing;
  } catch (error) {
    isStale = !isClearRefusal(error) || showsOldRecord(error);
    throw error;
  } finally {
    underWay -= 1;
    if (isStale) writeEndListeners.tell(address);
  }
}

/**
 * A refused write often means that a colleague was faster. If the record is gone (404), nothing is reloaded: that
 * would close its form, with everything typed in it.
 */
function showsOldRecord(error: unknown): boolean {
  return isRefusedSubmission(error) && !isNotFoundError(error);
}
