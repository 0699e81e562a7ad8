/*
 * Turns a batch of slips into one order for costs that the monthly expenses show as unpaid. Each
 * slip is matched with a cost, the matches are checked as a group, and a sentence built from them
 * goes to the `order` callback as if the user had typed it. The draft that comes back counts only
 * if its payments add up to the slips.
 */
import { recordsIn } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { onlyOpenWork } from '../../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { type OwedCost, owedCosts } from '../monthly-expense/owedCosts';
import { readMonthlyExpenses } from '../monthly-expense/resolveMonthly';
import { buildSlipBatchNarration, type SlipBatchDraft, type SlipBatchItem, sumSlipBatchAmounts } from './slipBatch';

const numberOf = (plate = '') => /\d{3}/.exec(plate)?.[0];

/** The one that is owed as much to whoever got the money. A photo spoils the letters of a plate first. */
function costOf({ hints }: SlipBatchItem, owed: readonly OwedCost[]): OwedCost | undefined {
  const { amount, truckPlate, beneficiary = '' } = hints;
  // Where two costs fit, say 300,000 owed to one supplier for each of two trucks and no plate on
  // the slip, neither is taken.
  const [cost, another] = owed.filter(
    ({ unpaid, supplier, plate }) =>
      unpaid === amount &&
      normalizeAssistantText(supplier) === normalizeAssistantText(beneficiary) &&
      (!truckPlate || numberOf(truckPlate) === numberOf(plate)),
  );
  return another ? undefined : cost;
}

/** Several slips, each of a cost that the books have as owed: one order pays them all. Null where one of them isn't. */
export async function payOwedOnSlips(
  batch: SlipBatchDraft,
  turn: Turn,
  order: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { items } = batch;
  const owed = owedCosts(await readMonthlyExpenses(turn).catch(() => []));
  const costs = items.flatMap((slip) => costOf(slip, owed) ?? []);
  const [first] = costs;
  const days = new Set(items.map(({ hints }) => hints.date));
  const areAlike = costs.every(({ name, month }) => name === first?.name && month === first.month);
  // The set holds cost objects, so it falls short of the batch when a slip found no cost and also
  // when two slips found the same one: 1 < 2 gives null.
  if (!first || new Set(costs).size < items.length || items.length < 2 || !areAlike || days.size > 1) return null;
  const trucks = costs.map(({ plate }) => plate).join(' na ');
  const words = `lipa ${first.name} ya ${trucks}, mwezi ${first.month}, tarehe ${[...days][0]} maelezo ${buildSlipBatchNarration(items)}`;
  const next = await order({ ...turn, words, text: words, session: onlyOpenWork(turn.session) });
  const paid = recordsIn(next?.session.monthlyExpenseDraft?.payments).map(({ amount }) => amountValue(amount));
  return paid.reduce((sum, amount) => sum + amount, 0) === sumSlipBatchAmounts(items) ? next : null;
}
