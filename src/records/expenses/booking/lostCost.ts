import { isWhatWasSent, type OpenSubmission, storedForm } from '@/core/http/openSubmission';
import { openSubmissions } from '@/core/http/submissionMemory';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessClock, businessDay } from '@/core/time/businessTime';
import { askChoice } from '@/platform/dialogs';

const EXPENSES = '/expenses';

/**
 * A cost without an answer on the same route and day, with the same amount, out of another form. Each form says it in
 * fields of its own, so that the memory takes the two for different ones; what is just the same, it knows by itself.
 */
function lostCostLike(cost: JsonRecord, form: string): OpenSubmission | undefined {
  const { route_id, expense_date, total_amount } = cost;
  const latest = storedForm(cost);
  return openSubmissions().find(
    (open) =>
      open.path === EXPENSES &&
      open.form !== form &&
      !open.contents.some((sent) => isSameData(sent, latest)) &&
      open.contents.some((sent) => isWhatWasSent({ route_id, expense_date, total_amount }, sent)),
  );
}

/** Before a new cost goes out: false when its user thinks that it may be in the books already. */
export async function isAnotherCost(cost: JsonRecord, form: string): Promise<boolean> {
  const lost = lostCostLike(cost, form);
  if (!lost) return true;
  const amount = formatMoneyWhole(readableAmount(cost.total_amount));
  const sent = `${businessDay(lost.sentAt)} at ${businessClock(lost.sentAt)}`;
  return askChoice(
    'Recorded before?',
    `${lost.title || amount} on the same route and day was sent on ${sent} and had no clear answer. It may be in the books: look at the expenses of the route before you record another one.`,
    [
      { label: 'Cancel', value: false, tone: 'cancel' },
      { label: 'Record another', value: true },
    ],
  );
}
