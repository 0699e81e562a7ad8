import { monthIn } from '@/assistant/reading/amounts-days/months';
import { readShillings } from '@/assistant/reading/amounts-days/readReplyAmount';
import { isCostCalled } from '@/assistant/reading/costs/standingCosts';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normTruckPlate } from '@/records/trucks/plates';
import type { Turn } from '../../turn/turn';
import type { MonthlyExpenseDraft } from './monthlyDraft';
import { hydrateMonthlyExpenseFromRow } from './monthlySearch';
import { readMonthlyExpenses } from './resolveMonthly';

const LIKE =
  /(?<!\p{L})(?:kama|sawa na|same as)\s+(?:(?:ile|hiyo|that|the one)\s+)?(?:ya|cha|mwezi|of|in|for|last)\s/iu;
const THE_SAME = /(?<!\p{L})(?:hiyo hiyo|hicho hicho|ile ile|kile kile|the same|same)(?!\p{L})/iu;

/** "Iwe hiyo hiyo ya mwezi wa tisa", once that month was asked about: what it cost then, and no cost of that month. */
export async function asMuchAsIn(draft: MonthlyExpenseDraft, turn: Turn) {
  const { rest } = readNote(turn.words);
  const month = monthIn(rest);
  const isMeant = LIKE.test(rest) || (turn.session.isSummaryPast && THE_SAME.test(rest));
  if (draft.mode !== 'create' || !isMeant || month === null || month === draft.month) return null;
  if (readShillings(rest).amount) return null;
  const { truckLabel, expenseName = '' } = draft;
  const costs = truckLabel ? (await readMonthlyExpenses(turn)).map(hydrateMonthlyExpenseFromRow) : [];
  const alike = costs.filter(
    (cost) =>
      cost.month === month &&
      normTruckPlate(cost.plate) === normTruckPlate(truckLabel) &&
      isCostCalled(cost.name, expenseName),
  );
  const [amount, another] = new Set(alike.map((cost) => cost.amount));
  if (!amount || another) {
    return {
      draft,
      message: `Sijui kiasi cha mwezi ${month}. Andika kiasi, mfano "kiasi 100000", au "month ${month}".`,
    };
  }
  return { draft: { ...draft, amount }, note: `Kiasi ni kama cha mwezi ${month}: ${formatMoneyWhole(amount)}.` };
}
