import { partyNames } from '@/assistant/money/names/knownNames';
import {
  tellDeposit,
  tellMoved,
  tellTruckCost,
  tillsThatFilled,
} from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { tellOrderOfSum, tellOrderPaid } from '@/assistant/money/slips/led-elsewhere/ordersPaid';
import { amountChips, askOfDay, askOfPaid } from '@/assistant/money/slips/on-papers/slipDoubts';
import { askOfTwins } from '@/assistant/money/slips/on-papers/slipTwins';
import { paymentsOf } from '@/assistant/money/slips/paid-for/invoicesPaid';
import { isForBalance, paidSupplier, tellOfDebt } from '@/assistant/money/slips/paid-for/paidAhead';
import { accountNamed, onlyAccountIn, ownSidesOf } from '@/assistant/money/slips/said-beside/accountTold';
import { rateSaidOf } from '@/assistant/money/slips/said-beside/rateOfSlips';
import { likelyActionOf } from '@/assistant/money/slips/said-beside/slipPurpose';
import { askWhichMeant } from '@/assistant/money/slips/which-slips/meantSlips';
import { readShillings } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { formatSlipHintsSummary } from '@/records/documents/slipHints';
import { openDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../../turn/turn';
import { paragraphs } from '../talk/moneyTexts';
import { choose, inTurn } from './fillChosen';
import { formatSlipBatchSummary, hasLeft, questionOf, type SlipBatchDraft, sumSlipBatchAmounts } from './slipBatch';
import type { SlipDrafts } from './slipDrafts';
import { SLIP_ACTIONS, type SlipBatchAction, slipFlows } from './slipFlows';

/** Invoices are named by their number. */
const CHOICES = SLIP_ACTIONS.filter((action) => action !== 'invoice_payment').map((action) => slipFlows[action].label);

const INCOME: readonly string[] = [slipFlows.invoice_payment.label, slipFlows.personal_revenue.label];

/** Nobody earns what has left the company, nor spends what came in. */
const mayBe = (label: string, items: SlipBatchDraft['items']) =>
  !items.every(INCOME.includes(label) ? hasLeft : ({ into, hints }) => into !== undefined || hints.isReceived === true);

/** What a supplier may have got money for, where nobody has said it */
const OR_ELSE: readonly string[] = ['Ni gharama ya lori', slipFlows.monthly_expense.label];

const MOST_INVOICES = 3;

/** What were they for? */
export function askWhatFor(
  batch: SlipBatchDraft,
  session: AssistantSession,
  reply = '',
  likely: SlipBatchAction | null = null,
): AssistantTurnResult {
  const isTaken = batch.items.some(({ hints: { amount, currency = 'TZS' } }) => amount && currency !== 'TZS');
  const untaken = isTaken || rateSaidOf(batch.items, reply) ? '' : readShillings(readNote(reply).rest).untaken;
  const invoices = batch.items.flatMap((item) => item.invoices ?? []).slice(0, MOST_INVOICES);
  const mayBePaid = batch.items.some(({ into, isWayOpen, hints }) => into ?? isWayOpen ?? hints.isReceived)
    ? [slipFlows.invoice_payment.label]
    : [];
  const paid = invoices.length > 0 ? invoices.map((number) => `Lipa invoice ${number}`) : mayBePaid;
  const others = [...(likely ? [slipFlows[likely].label] : []), ...CHOICES].filter((label) =>
    mayBe(label, batch.items),
  );
  return {
    message: paragraphs(untaken && `Sijachukua ${untaken}.`, formatSlipBatchSummary(batch)),
    suggestions: [
      ...(batch.totalAmount ? [] : amountChips(batch.items, sumSlipBatchAmounts(batch.items))),
      ...(batch.isCost ? [] : new Set([...paid, ...others])),
    ],
    session: openDraft(session, 'slipBatchDraft', batch),
  };
}

/** Before all else: what was paid twice, in days to come, for several invoices, or nobody knows how much. */
export async function askFirst(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
  action: SlipBatchAction | null,
): Promise<AssistantTurnResult | null> {
  const isOfInvoice = action === null || action === 'invoice_payment';
  return (
    askOfTwins(batch, turn.session) ??
    askOfDay(batch, turn.session) ??
    (isOfInvoice ? await inTurn(drafts, batch.items, await paymentsOf(batch, turn), turn) : null) ??
    askOfPaid(batch, turn.session) ??
    askWhichMeant(batch, action, turn.session)
  );
}

/** A single slip with a clear purpose opens its draft, and all others wait for an answer what they were for. */
export async function goOn(
  drafts: SlipDrafts,
  batch: SlipBatchDraft,
  turn: Turn,
  chosen: SlipBatchAction | null,
): Promise<AssistantTurnResult> {
  const [only, another] = batch.items;
  const isSingle = only !== undefined && !another;
  const likely = isSingle && !batch.isCost ? likelyActionOf(only) : null;
  const names = await partyNames(turn);
  // Whom it has paid tells what for, where its user says nothing.
  const isUntold = isSingle && !chosen && !batch.isCost && hasLeft(only) && !/\p{L}/u.test(turn.words);
  const ofOrder = isUntold ? await tellOrderOfSum(only, turn) : null;
  if (ofOrder)
    return { ...ofOrder, suggestions: [...(ofOrder.suggestions ?? []), slipFlows.supplier_topup.label, ...OR_ELSE] };
  const isTopup =
    isSingle && !batch.isCost && (isUntold ? paidSupplier(only, names) : isForBalance(only, turn.words, names));
  // What was deposited may have been for anything.
  const action = chosen ?? (isTopup ? 'supplier_topup' : likely === 'supplier_topup' ? null : likely);
  // "Nimetoa fuel float nikaweka petty cash": its words tell more of a withdrawal than the account on its paper.
  const isOfOwn = action === 'cash_withdraw' || (action === null && isSingle && only.into !== undefined);
  const moved =
    isOfOwn && !chosen
      ? await tellMoved(turn, { items: batch.items, ...ownSidesOf(batch.items), unsaid: 'till' })
      : null;
  // "Kopa Ridge wamelipa, imeingia operations" says no more than the invoice on the slip, but where the money is.
  const account =
    accountNamed(turn.words, names) || (isSingle && only.hints.isReceived ? onlyAccountIn(turn.words, names) : '');
  const said = chosen ? turn : createTurn(account && `benk ${account}`, turn.session, turn.options);
  const likeliest = likely ?? (isSingle && paidSupplier(only, names) ? 'supplier_topup' : null);
  const next =
    moved ?? (await (action ? choose(drafts, batch, action, said) : askWhatFor(batch, turn.session, '', likeliest)));
  const cost =
    action || batch.isCost
      ? null
      : (tellDeposit(batch.items, turn) ??
        tellTruckCost(batch.items, turn) ??
        (await tellOrderPaid(batch.items, turn)));
  const filledFrom = isSingle && !action && !moved ? await tillsThatFilled(only, turn) : [];
  const read = isSingle ? formatSlipHintsSummary(only.hints) : '';
  const question = cost?.message ?? questionOf(batch);
  const answer = action || moved || !isSingle ? next.message.replace(questionOf(batch), question) : question;
  return {
    ...next,
    message: paragraphs(read, isTopup ? tellOfDebt(turn.words) : '', answer),
    suggestions: [
      ...filledFrom,
      ...(cost?.suggestions ?? []),
      ...(next.suggestions ?? []),
      ...(isTopup && isUntold ? OR_ELSE : []),
    ],
  };
}
