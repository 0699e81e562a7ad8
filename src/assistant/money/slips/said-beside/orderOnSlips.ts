import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { BETWEEN_PARTIES, choose, lay } from '@/assistant/money/slips/fillChosen';
import type { SlipTaker } from '@/assistant/money/slips/fillDraft';
import { tellMoved } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { isSamePayee, namesIn, payeesOn, withNamesOfPapers } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { paidSupplier } from '@/assistant/money/slips/paid-for/paidAhead';
import {
  effectiveSlipBatchAmount,
  mergeSlipBatchFromText,
  onlyMeant,
  type SlipBatchDraft,
  sumSlipBatchAmounts,
} from '@/assistant/money/slips/slipBatch';
import type { SlipDrafts } from '@/assistant/money/slips/slipDrafts';
import {
  besidesChoice,
  namedLoosely,
  parseSlipBatchAction,
  SLIP_ACTIONS,
  slipFlows,
} from '@/assistant/money/slips/slipFlows';
import { withPaid } from '@/assistant/money/slips/slipsOfDraft';
import { eachOfOwner } from '@/assistant/money/slips/which-slips/eachSlip';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { onlyOpenWork } from '@/assistant/turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { fieldText } from '@/core/json/jsonRecord';
import { ownSidesOf } from './accountTold';
import { isSumOfEach, orderOfSlips, ownerExpenseOf, wereTakenOut } from './orderOfSlips';
import { ANY_AMOUNT } from './orderOnPapers';
import { partiesOnPapers } from './partiesOnSlips';
import { withoutFunds } from './slipPurpose';

/** With the amount of the slips, what is said of them is an order like any other; null where it isn't a whole one. */
export async function orderedWith(
  drafts: SlipDrafts,
  given: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const batch = onlyMeant(given);
  const amount = effectiveSlipBatchAmount(batch);
  const named = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const each = named.find(({ value }) => isSumOfEach(words, value ?? 0, amount))?.value ?? undefined;
  const isTheirs = named.every(({ value }) => value === amount || value === each);
  const cameIn = batch.items.some(({ into, invoices = [], hints }) => into || invoices.length > 0 || hints.isReceived);
  if (amount === 0 || cameIn || !isTheirs || !/\p{L}/u.test(words) || hasQuestionWord(words)) return null;
  const names = await partyNames(turn);
  // "Balance transfer", beside a paper that names both suppliers
  const action = parseSlipBatchAction(words);
  if (action && eachOfOwner(batch, action, words, names)) return choose(drafts, batch, action, turn);
  const isChoice = action === 'balance_transfer' && besidesChoice(words, action).trim() === '';
  if (isChoice && partiesOnPapers(batch, action, names).length > 0) return choose(drafts, batch, action, turn);
  const moved = wereTakenOut(batch.items, names)
    ? await tellMoved(createTurn(words, onlyOpenWork(session), options), {
        items: batch.items,
        ...ownSidesOf(batch.items),
        unsaid: 'till',
      })
    : null;
  if (moved) return moved;
  const isOfSupplier = batch.items.every((slip) => paidSupplier(slip, names));
  // Its slip says more of a withdrawal than the order would.
  if (namedLoosely(words) === 'cash_withdraw' && !isOfSupplier) return null;
  const read = async (whole: string) =>
    whole ? await drafts.order(createTurn(whole, onlyOpenWork(session), options)) : null;
  const takerFor = (asked: AssistantTurnResult | null, isWhole: boolean) =>
    drafts.takers().find(({ slot }) => asked?.session[slot] && (!isWhole || asked.session[slot]?.awaitingConfirmation));
  const said = await read(orderOfSlips(batch, words, amount, names));
  // Of a cost that is found, only the till may be open: "petty cash" is that of any town.
  const isWhole = takerFor(said, true) !== undefined || Boolean(said?.session.monthlyExpenseDraft?.expense);
  const ordered = isWhole ? said : await read(ownerExpenseOf(batch, words, amount, names));
  const taker = takerFor(ordered, isWhole) ?? takerFor(ordered, false);
  const { isFromFunds } = withoutFunds(batch, words, names);
  const ofOrder = { ...(each ? batch : mergeSlipBatchFromText(batch, words)), isFromFunds };
  // What a supplier holds for the company has paid his own bill, and no balance moves.
  if (taker?.slot === 'balanceTransferDraft' && isFromFunds && takesFromFunds(words))
    return choose(drafts, ofOrder, 'monthly_expense', turn);
  const isNoCash = taker?.slot === 'cashWithdrawDraft' && isOfSupplier;
  // What a slip shows has left an account: a balance doesn't grow by itself, and a supplier got no cash.
  // Each supplier gets his own money.
  const isOfSeveral = taker?.slot === 'supplierTopupDraft' && payeesOn(batch.items).length > 1;
  if (taker?.slot === 'supplierBalanceAddDraft' || isNoCash || isOfSeveral)
    return choose(drafts, ofOrder, 'supplier_topup', turn);
  return ordered && taker ? lay(ofOrder, taker, createTurn('', ordered.session, options), each) : null;
}

/** Do slips say whom they have paid, and an order names only others? */
function paysOthers({ items }: SlipBatchDraft, named: readonly string[]): boolean {
  const payees = payeesOn(items);
  const isPaid = (name: string) => payees.some((payee) => isSamePayee(payee, name));
  return payees.length > 0 && named.length > 0 && !named.some(isPaid);
}

/**
 * "Mwajuma Shirima. Ni shilingi za Kenya, …": while a draft of slips still asks whom it is for, a reply of several clauses is
 * read as the order that it is. Null where that isn't a whole one.
 */
export async function orderedAnew(
  drafts: SlipDrafts,
  taker: SlipTaker,
  batch: SlipBatchDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const { slot } = taker;
  const isRevenue = session[slot]?.kind === 'revenue';
  const action = SLIP_ACTIONS.find(
    (each) => slipFlows[each].slot === slot && (each === 'personal_revenue') === isRevenue,
  );
  // "Yote, jana, iliingia operations" is said of the invoice that is open.
  const invoice = invoiceRefsIn(words).length === 0 ? fieldText(session[slot]?.invoiceNumber) : '';
  const isOrder = action && (BETWEEN_PARTIES.includes(action) || invoice !== '');
  const isSaid = readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
  const meant = mergeSlipBatchFromText(batch, words);
  const amount = effectiveSlipBatchAmount(meant);
  // "Balance ya Kasumbalesa kwenda Rusumo 1,750,000" says it all, too, unless its slip is of other money.
  const names = await partyNames(turn);
  const isOfSlips =
    isSaid &&
    [0, amount].includes(sumSlipBatchAmounts(batch.items)) &&
    !paysOthers(batch, namesIn(words, names.supplier));
  if (!isOrder || (clausesOf(words).length < 2 && !isOfSlips) || hasQuestionWord(words)) return null;
  const said = withNamesOfPapers(batch, words, names);
  const before = action === 'balance_transfer' ? '' : fieldText(session[slot]?.description);
  const whole =
    `${slipFlows[action].opening} ${invoice} ${said} ${isSaid || invoice ? '' : amount || ANY_AMOUNT}`.trim();
  const ordered = await drafts.order(createTurn(whole, onlyOpenWork(session), options));
  const draft = ordered?.session[slot];
  if (!ordered || draft?.awaitingConfirmation !== true) return null;
  const noted = before ? { ...draft, description: before } : draft;
  const begun = { ...ordered.session, [slot]: withPaid(noted, undefined) };
  return lay(meant, taker, createTurn('', begun, options));
}
