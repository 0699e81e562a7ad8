/*
 * Changes which owed monthly costs a payment draft covers, and how much it pays of one, from the
 * words of a reply. Adding and leaving out work alike: the draft is turned into amounts by expense
 * id, the owed costs are read again, the chosen ones are picked, and the payments are rebuilt with
 * the earlier amounts put back. Changing one payment needs no such reading, as it works on the
 * draft's payments alone. Null tells the caller that the reply made no such change, while `left`
 * carries the weighty words that the new draft doesn't account for.
 */
import { comesBesides } from '@/assistant/money/draft-changes/additions';
import { amountOfOne } from '@/assistant/money/draft-changes/shareOfAmount';
import { knownNames } from '@/assistant/money/names/knownNames';
import { monthsDeniedIn, monthsIn, withoutMonth, withoutMonthsDenied } from '@/assistant/reading/amounts-days/months';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { costCalledIn, isCostCalled } from '@/assistant/reading/costs/standingCosts';
import { withoutLeaving } from '@/assistant/reading/left-out/leavesOut';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { type LeftWords, leftOver } from '@/assistant/reading/words-left/wordAccount';
import { normTruckPlate } from '@/records/trucks/plates';
import type { Turn } from '../../turn/turn';
import { totalOf } from './costShares';
import { readTruckChanges, trucksPaidAfter } from './leftOutTrucks';
import type { MonthlyExpenseDraft } from './monthlyDraft';
import { MONTHLY_PHRASES } from './monthlyNames';
import { type OwedCost, owedCosts } from './owedCosts';
import { payingAll, readMonthlyExpenses } from './resolveMonthly';

type Draft = MonthlyExpenseDraft;

const COUNTS = 'nayo, nalo, nazo, zote, yote, mbili, mawili, tatu, matatu, nne, manne, both, all, two, three, four';

const SAYS_WHICH = "but, no, not yet, yet, plus, don't, ibaki, zibaki, replace, swap, badilisha";

/** A figure or a name beside the trucks that join. */
export async function notTaken(draft: Draft, turn: Turn): Promise<readonly LeftWords[]> {
  const names = await knownNames(turn);
  const result = { ...draft, total: totalOf(draft) };
  const vocabulary = `${MONTHLY_PHRASES}, ${COUNTS}, ${SAYS_WHICH}, kwanza, first`;
  return leftOver(turn.words, { result, vocabulary, names }).filter(({ isWeighty }) => isWeighty);
}

/** What a draft pays of each cost. */
function amountsOf({ expense, amount, payments = [] }: Draft): ReadonlyMap<string, number> {
  // A single cost without an amount counts as paid in full. It goes into the map last, so it wins
  // over a payment with the same id.
  const ofOne = expense ? [[expense.id, amount ?? expense.unpaid] as const] : [];
  return new Map([...payments.map((payment) => [payment.expenseId, payment.amount] as const), ...ofOne]);
}

/** A part that is paid stays a part, whichever others come or go. */
function payingEach(costs: readonly OwedCost[], amounts: ReadonlyMap<string, number>): Partial<Draft> {
  const all = payingAll(costs);
  // payingAll sets the amounts anew, so those agreed before are put back by id. If 50,000 of a
  // cost was to be paid, it stays 50,000 when another joins; the newcomer isn't in the map and
  // keeps what payingAll gave it.
  const payments = all.payments?.map((each) => ({ ...each, amount: amounts.get(each.expenseId) ?? each.amount }));
  return { ...all, payments };
}

const ADDS = /^(?:(?:ndio|sawa|ok|yes)[\s,]+)?(?:ongeza|weka|add|include|jumuisha)(?!\p{L})/iu;
const CHANGES = /(?<!\p{L})(?:badil\p{L}*|change|tumia|use)(?!\p{L})/iu;

/** "And the october one too", "na latra yake pia": another cost of the trucks that are there. */
function addsCost(words: string, before: readonly OwedCost[]): boolean {
  // A month counts as another one only if no cost in the draft has it, and a name only if no cost
  // there is called by it.
  const isOther =
    monthsIn(words).some((month) => before.every((cost) => cost.month !== month)) ||
    (costCalledIn(words) !== '' && before.every(({ name }) => !isCostCalled(name, words)));
  const isSaid = (comesBesides(words) || ADDS.test(words)) && !CHANGES.test(words);
  // Words that leave something out, or a date, keep the reply from being read as an addition.
  return isOther && isSaid && withoutLeaving(words) === words && !readReplyDate(words);
}

/** "Na T 229 DFC pia", "not T 810 DVD, T 221 DVF", "only …": the same cost of these trucks is paid, and of no others. */
export async function withCostsOfTrucks(draft: Draft, turn: Turn) {
  const { rest } = readNote(turn.words);
  const amounts = amountsOf(draft);
  if (draft.mode !== 'pay' || draft.target === 'registration_name' || amounts.size === 0) return null;
  const named = platesIn(rest).map(normTruckPlate);
  if (named.length + monthsIn(rest).length === 0 && !costCalledIn(rest)) return null;
  const owed = owedCosts(await readMonthlyExpenses(turn));
  // A cost of the draft that is no longer among the owed ones drops out here.
  const before = owed.filter(({ id }) => amounts.has(id));
  const isOf = (plate: string) => (cost: OwedCost) => normTruckPlate(cost.plate) === normTruckPlate(plate);
  const paid = [...new Set(before.map(({ plate }) => normTruckPlate(plate)))];
  const after = named.length > 0 ? trucksPaidAfter(rest, paid) : null;
  // Additions are considered only where trucksPaidAfter settled nothing. If no truck is named, the
  // cost is added for all trucks that are being paid.
  const joining = !after && addsCost(rest, before) ? (named.length > 0 ? named : paid) : [];
  const plates = after ?? (joining.length > 0 ? paid : null);
  if (!plates) return null;
  const months = monthsIn(rest);
  // "Na weighbridge ya T 476 DMU"
  const said = costCalledIn(rest);
  const called = said || before[0]?.name || '';
  const found = plates.map((plate) => {
    const own = before.filter(isOf(plate));
    const others = owed.filter(
      (cost) =>
        !amounts.has(cost.id) &&
        isOf(plate)(cost) &&
        isCostCalled(cost.name, called) &&
        (months.length === 0 || months.includes(cost.month)),
    );
    // A truck that stays keeps its costs without a question. One that gains a cost needs exactly
    // one match: if it owes months 9 and 10 and no month was said, there are two, so isKnown is
    // false and the user is asked. With "october" only month 10 is left, and it is taken.
    return own.length > 0 && !joining.includes(plate)
      ? { plate, costs: own, isKnown: true }
      : { plate, costs: [...own, ...others], isKnown: others.length === 1 };
  });
  const none = found.find(({ isKnown }) => !isKnown);
  if (none) {
    // The plate is shown as the user typed it, else as the books have it, and only as a last
    // resort in its normalized form.
    const typed =
      platesIn(rest).find((plate) => normTruckPlate(plate) === none.plate) ?? none.costs[0]?.plate ?? none.plate;
    const owes = none.costs
      .filter(({ id }) => !amounts.has(id))
      .map(({ month }) => `mwezi ${month}`)
      .join(', ');
    const message = owes
      ? `${called} ya ${typed} inadaiwa ya ${owes}. Andika na mwezi wake, mfano "na ${typed} ${owes.split(',')[0]} pia".`
      : `Sikupata ${called} ya ${typed} inayodaiwa. Andika ndio kuona muhtasari tena.`;
    // One unclear truck holds up the whole change: the draft goes back as it was, even if the
    // other trucks were found.
    return { draft, message };
  }
  const all = found.flatMap(({ costs }) => costs);
  // The single cost and its amount are cleared because the payments now hold them. Left in place,
  // they would override the payment of that cost the next time amountsOf runs.
  const next = { ...draft, ...payingEach(all, amounts), expense: undefined, amount: undefined };
  const besides = platesIn(rest).reduce((words, plate) => words.replace(plate, ' '), turn.words);
  return { draft: next, left: await notTaken(next, { ...turn, words: withoutLeaving(besides) }) };
}

/** "Ya T 402 DAB iwe 100k": of several that are paid, only this one changes. */
export function withOwnPayment(draft: Draft, words: string): Draft | null {
  const [plate, another] = platesIn(words);
  const isOfTruck = (payment: { readonly plate: string }) => normTruckPlate(payment.plate) === normTruckPlate(plate);
  const [own, more] = draft.payments?.filter(isOfTruck) ?? [];
  // Exactly one plate and one payment of it are needed. A truck with two months in the draft gives
  // null, as the reply doesn't say which is meant.
  if (!plate || another || !own || more) return null;
  // "T 790 DAW punguza 50k"
  const amount = amountOfOne({ amount: own.amount }, plate, readNote(words).rest)?.value;
  // The limit is what the draft pays now, not what is owed: a payment of 250,000 can become
  // 100,000, but 300,000 gives null.
  if (!amount || amount > own.amount) return null;
  return { ...draft, payments: draft.payments?.map((each) => (each === own ? { ...own, amount } : each)) };
}

/** "T 402 DAB tayari imelipwa" */
const IS_PAID =
  /\s+(?:tayari\s+)?(?:i|li)(?:me|li)(?:sha)?lipwa(?:\s+(?:tayari|jana|juzi))?|\s+(?:(?:is|was|has been)\s+)?already\s+paid/iu;

/** "T 506 DAK iache kwanza", "ya september tu": the costs that are still to be paid, of several. */
export async function withoutCosts(draft: Draft, turn: Turn) {
  // A truck said to be paid already is reworded as one to take out: "T 402 DAB tayari imelipwa" is
  // read as "T 402 DAB itoe".
  const changes = readTruckChanges(turn.words.replace(IS_PAID, ' itoe'));
  const out = changes.out.map(normTruckPlate);
  // Beside a date or a note, a month isn't taken as a choice of costs.
  const isAboutMonths = !readReplyDate(turn.words) && !readNote(turn.words).note;
  const months = isAboutMonths ? monthsIn(turn.words) : [];
  const denied = isAboutMonths ? monthsDeniedIn(turn.words) : [];
  if (out.length + months.length + denied.length === 0) return null;
  const told = isAboutMonths ? withoutMonthsDenied(changes.rest) : changes.rest;
  const rest = withoutLeaving(told);
  // Denied months go in either case. If withoutLeaving removed something, the named months are
  // those that go; otherwise they are the only ones that stay. With months 9 and 10 in the draft,
  // naming 9 keeps 9 alone, but naming it with words of leaving out keeps 10.
  const isOfMonth = ({ month }: { readonly month: number }) =>
    !denied.includes(month) && (months.length === 0 || months.includes(month) !== (rest !== told));
  const amounts = amountsOf(draft);
  const costs = owedCosts(await readMonthlyExpenses(turn)).filter(({ id }) => amounts.has(id));
  const staying = costs.filter((cost) => !out.includes(normTruckPlate(cost.plate)) && isOfMonth(cost));
  // A change that would leave nothing to pay, or that takes nothing away, isn't made.
  if (staying.length === 0 || staying.length === costs.length) return null;
  const next = { ...draft, ...payingEach(staying, amounts) };
  return { draft: next, left: await notTaken(next, { ...turn, words: withoutMonth(rest) }) };
}
