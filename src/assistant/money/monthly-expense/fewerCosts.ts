import { normTruckPlate } from '@/records/trucks/plates';

import { withoutLeaving } from '../../reading/leavesOut';
import { monthsIn, withoutMonth } from '../../reading/months';
import { readNote } from '../../reading/readNote';
import { readReplyDate } from '../../reading/readReplyDate';
import { leftOver } from '../../reading/wordAccount';
import type { Turn } from '../../turn/turn';
import { knownNames } from '../knownNames';
import { readTruckChanges } from './leftOutTrucks';
import { MONTHLY_PHRASES, type MonthlyExpenseDraft, totalOf } from './monthlyDraft';
import { owedCosts } from './owedCosts';
import { payingAll, readMonthlyExpenses } from './resolveMonthly';

type Draft = MonthlyExpenseDraft;

const COUNTS = 'zote, yote, mbili, mawili, tatu, matatu, nne, manne, both, all, two, three, four';

/** A figure or a name beside the trucks that join. */
export async function notTaken(draft: Draft, turn: Turn): Promise<string | undefined> {
  const names = await knownNames(turn);
  const result = { ...draft, total: totalOf(draft) };
  const left = leftOver(turn.words, { result, vocabulary: `${MONTHLY_PHRASES}, ${COUNTS}, kwanza, first`, names });
  const weighty = left.filter(({ isWeighty }) => isWeighty).map(({ text }) => `"${text}"`);
  return weighty.length > 0 ? `Sijachukua: ${weighty.join(', ')}.` : undefined;
}

/** "T 506 DAK iache kwanza", "ya september tu": the costs that are still to be paid, of several. */
export async function withoutCosts(draft: Draft, turn: Turn) {
  const changes = readTruckChanges(turn.words);
  const out = changes.out.map(normTruckPlate);
  const months = readReplyDate(turn.words) || readNote(turn.words).note ? [] : monthsIn(turn.words);
  if (out.length + months.length === 0) return null;
  const rest = withoutLeaving(changes.rest);
  const isOfMonth = ({ month }: { readonly month: number }) =>
    months.length === 0 || months.includes(month) !== (rest !== changes.rest);
  const paid = draft.payments?.map(({ expenseId }) => expenseId) ?? [];
  const costs = owedCosts(await readMonthlyExpenses(turn)).filter(({ id }) => paid.includes(id));
  const staying = costs.filter((cost) => !out.includes(normTruckPlate(cost.plate)) && isOfMonth(cost));
  if (staying.length === 0 || staying.length === costs.length) return null;
  const next = { ...draft, ...payingAll(staying) };
  return { draft: next, note: await notTaken(next, { ...turn, words: withoutMonth(rest) }) };
}
