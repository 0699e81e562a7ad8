import { comesBesides } from '@/assistant/money/draft-changes/additions';
import { NAMES_OTHER } from '@/assistant/money/talk/changeByReply';
import type { Open } from '@/assistant/money/talk/heldDrafts';
import { unheardIn } from '@/assistant/money/talk/unheard/everyPartHeard';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';

/**
 * Below the draft of a paper, "tengeneza invoice ya mzigo huu" and "Safina wamelipa QT-0342" order what lies open, as long
 * as they name nothing that the draft doesn't have. Returns the day that such an order says anew, and for an invoice that
 * is still to be written its amount; null where it is about something else, such as another amount than a slip has paid.
 */
export async function saidOfPaper(
  { draft, slips, papers }: Open<JsonRecord>,
  words: string,
  turn: Turn,
): Promise<readonly string[] | null> {
  const isPaid = slips.length > 0 || papers !== undefined;
  if (!(isPaid || draft.fromScan === true) || comesBesides(words) || NAMES_OTHER.test(words)) return null;
  const unheard = await unheardIn(words, { before: draft, now: draft }, turn);
  const isOfIt = unheard.every(({ is }) => is === 'day' || (is === 'amount' && !isPaid));
  return isOfIt ? unheard.map(({ text }) => text) : null;
}
