import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { truckCostIn } from '@/assistant/reading/costs/truckCost';
import { type DraftSlot, openDrafts } from '@/assistant/turn/draftSlots';
import type { Turn } from '@/assistant/turn/turn';

/** They pay for no truck. */
const OF_OTHERS: readonly DraftSlot[] = [
  'invoicePaymentDraft',
  'supplierTopupDraft',
  'supplierBalanceAddDraft',
  'balanceTransferDraft',
  'personalFinanceDraft',
];

/** "Parking 15,000 T 879 DTL leo, petty cash Tunduma", below a customer's payment: an order that says all of its own changes nothing. */
export async function ordersCostBeside(turn: Turn): Promise<boolean> {
  const { words, session } = turn;
  const [slot] = openDrafts(session);
  // While its amount is asked for, the reply may tell it.
  const isOther = slot && OF_OTHERS.includes(slot) && session[slot]?.amount;
  if (!isOther || hasQuestionWord(words) || !truckCostIn(words)) return false;
  return piecesIn(words, await partyNames(turn)).some(({ party }) => party?.sorts.includes('account'));
}
