import { hydrateMonthlyExpenseFromRow } from '@/assistant/money/monthly-expense/monthlySearch';
import { type OwedCost, owedCosts } from '@/assistant/money/monthly-expense/owedCosts';
import { readMonthlyExpenses } from '@/assistant/money/monthly-expense/resolveMonthly';
import { partyNames } from '@/assistant/money/names/knownNames';
import { accountIn } from '@/assistant/money/names/namedParties';
import { isSamePayee } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { saysPaid } from '@/assistant/money/slips/on-papers/noPayment';
import { withPapersHeld } from '@/assistant/money/slips/refused/heldPapers';
import { accountNamed, payingAccount } from '@/assistant/money/slips/said-beside/accountTold';
import { type SlipBatchDraft, type SlipBatchItem, sumSlipBatchAmounts } from '@/assistant/money/slips/slipBatch';
import { withSlips } from '@/assistant/money/slips/slipsOfDraft';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { fundsNamed, isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { onlyNamed } from '@/assistant/reading/words-left/wordAccount';
import { putsOff, readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { recordsIn } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { extractSlipDay } from '@/records/documents/slips/slipAmounts';
import { numberOfPlate } from '@/records/trucks/plates';
import { asCosts } from './slipCosts';

/** The one that is owed as much to whoever got the money. */
function costOf({ hints }: SlipBatchItem, owed: readonly OwedCost[]): OwedCost | undefined {
  const { amount, truckPlate, beneficiary, rawText } = hints;
  const [cost, another] = owed.filter(
    ({ unpaid, supplier, plate }) =>
      unpaid === amount &&
      isSamePayee(supplier, beneficiary ?? rawText) &&
      (!truckPlate || numberOfPlate(truckPlate) === numberOfPlate(plate)),
  );
  return another ? undefined : cost;
}

/** A bill or a cover note proves no payment: of a cost that the books have already, its user hears that it is still owed. */
export async function tellOwedOnBill(slips: readonly SlipBatchItem[], turn: Turn): Promise<AssistantTurnResult | null> {
  const [slip, another] = asCosts(slips);
  const cost = slip && !another && costOf(slip, owedCosts(await readMonthlyExpenses(turn).catch(() => [])));
  if (!cost) return null;
  const { name, plate, month, unpaid, supplier } = cost;
  const { rawText = '', date } = slip.hints;
  const payment = paymentOn(rawText);
  const source = accountNamed(payment, await partyNames(turn)) || `salio la ${supplier}`;
  const message =
    `${name} ya ${plate}, mwezi ${month}, imo tayari na inadaiwa ${formatMoneyWhole(unpaid)}: sijarekodi nyingine. ` +
    `Kama imelipwa, andika "kutoka ${source}".`;
  const paid = { ...slip, hints: { ...slip.hints, date: extractSlipDay(payment).date ?? date } };
  const session = withPapersHeld(turn.session, [paid], turn.words, 'asked');
  return { message, session, suggestions: [`kutoka ${source}`] };
}

/** "Received by bank transfer from HARBO LOGISTICS operations, 20/10/2026", on a bill of another day */
function paymentOn(text: string): string {
  const at = text.search(/\b(?:received|paid|imelipwa|yamepokelewa)\b/i);
  return at < 0 ? '' : text.slice(at).replace(/\s+/g, ' ');
}

/** "Toka operations", "ililipwa jana kwa balance yao": does a reply only say what has paid for these papers? */
export async function onlySaysWhatPaid({ items }: SlipBatchDraft, turn: Turn): Promise<boolean> {
  const { words } = turn;
  const account = accountIn(words, await partyNames(turn));
  // An account pays in the same words as what a supplier holds.
  const said = withoutDays(account ? words.replace(account, 'salio letu') : words);
  const clauses = clausesOf(said).filter((clause) => readAnswer(clause) !== 'yes');
  const [paper = ''] = items.map(({ hints }) => hints.rawText);
  return clauses.length > 0 && clauses.every((clause) => fundsNamed(clause, paper) !== null);
}

/** The answer to what was asked of a bill whose cost is owed; null for any other text. */
export async function answerOwed(
  held: SlipBatchDraft,
  turn: Turn,
  pay: (batch: SlipBatchDraft) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const isPaid = held.which === 'asked' ? await onlySaysWhatPaid(held, turn) : isPaidFromFunds(words);
  if (isPaid) return pay({ ...held, items: asCosts(held.items) });
  if (held.which !== 'asked' || clausesOf(words).length > 1) return null;
  if (putsOff(words)) return { message: 'Sawa, inabaki deni. Sijarekodi kitu.', session };
  return saysPaid(words) && platesIn(words).length === 0 ? tellOwedOnBill(held.items, turn) : null;
}

/** What the company's monthly costs are called, where all slips name the same one in full: "malipo ya Weighbridge subscription". */
export async function monthlyCostOn(items: readonly SlipBatchItem[], turn: Turn): Promise<string> {
  const rows = await readMonthlyExpenses(turn).catch(() => []);
  const names = [...new Set(rows.map((row) => hydrateMonthlyExpenseFromRow(row).name))].filter(Boolean);
  const [cost = '', another] = new Set(items.map(({ hints }) => onlyNamed(hints.rawText ?? '', names) ?? ''));
  return another === undefined ? cost : '';
}

/** Slips of costs that the books have as owed: one order pays them all. Null where one of them isn't. */
export async function payOwedOnSlips(
  batch: SlipBatchDraft,
  turn: Turn,
  order: (turn: Turn) => Promise<AssistantTurnResult | null>,
  sumUp: (turn: Turn) => Promise<AssistantTurnResult | null>,
  least = 2,
): Promise<AssistantTurnResult | null> {
  const { items } = batch;
  const owed = owedCosts(await readMonthlyExpenses(turn).catch(() => []));
  const costs = items.flatMap((slip) => costOf(slip, owed) ?? []);
  const [first] = costs;
  const days = new Set(items.map(({ hints }) => hints.date));
  const areAlike = costs.every(({ name, month }) => name === first?.name && month === first.month);
  if (!first || new Set(costs).size < items.length || items.length < least || !areAlike || days.size > 1) return null;
  const trucks = costs.map(({ plate }) => plate).join(' na ');
  const words = `lipa ${first.name} ya ${trucks}, mwezi ${first.month}, tarehe ${readReplyDate(turn.words) ?? [...days][0]}`;
  const next = await order({ ...turn, words, text: words, session: onlyOpenWork(turn.session) });
  const draft = next?.session.monthlyExpenseDraft;
  const { payments, amount: alone } = draft ?? {};
  const paid = items.length > 1 ? recordsIn(payments).map(({ amount }) => amountValue(amount)) : [amountValue(alone)];
  const sum = sumSlipBatchAmounts(items);
  if (!next || !draft || paid.reduce((total, amount) => total + amount, 0) !== sum) return null;
  const isFromFunds = isPaidFromFunds(turn.words) || (await onlySaysWhatPaid(batch, turn));
  const accountLabel = accountIn(turn.words, await partyNames(turn)) || (isFromFunds ? '' : payingAccount(items));
  const [{ uri: slipUri } = {}] = items;
  const paidFrom = { ...draft, slipUri, ...(accountLabel ? { accountLabel } : isFromFunds && { isFromFunds }) };
  const session = { ...next.session, monthlyExpenseDraft: withSlips(paidFrom, items, sum) };
  return sumUp(createTurn('', session, turn.options));
}
