import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';

import { hasQuestionWord } from '../language/questionTests';
import { invoiceRefsIn } from '../reading/readInvoiceReference';
import { readReplyDate } from '../reading/readReplyDate';
import { besideDrafts, hasClosableDraft } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { asBatch, paymentsOf, readBatchPayment } from './batch-payment/batchDraft';
import { batchPayment } from './batch-payment/batchPayment';
import type { MoneyStage } from './framedOrders';
import { invoicesOfTotal, whatEachGot } from './invoice-payment/customerPayment';
import { readPaymentDraft } from './invoice-payment/paymentDraft';
import { unpaidInvoicesFor } from './invoice-payment/unpaidInvoices';
import { partyNames } from './knownNames';
import { answerMoneyOrder } from './moneyOrders';
import { readMonthlyDraft } from './monthly-expense/monthlyDraft';
import { monthlyExpense } from './monthly-expense/monthlyExpense';
import { asOnePayment } from './monthly-expense/paidCosts';
import { withAccountOf } from './pointedOut';
import { mayBeBooked } from './postOnce';

/** What an order has passed over stands above its summary: nobody would read it above that of several. */
const PASSES_OVER = /Sijachukua|Sijaelewa/;

const SLOTS = ['invoicePaymentDraft', 'monthlyExpenseDraft'] as const;

/** Null where they differ in more than what is paid. */
type SumUp = (drafts: readonly JsonRecord[], turn: Turn) => Promise<AssistantTurnResult> | null;

/** The kinds of which one yes may book several. */
const KINDS: Readonly<Record<(typeof SLOTS)[number], SumUp>> = {
  invoicePaymentDraft(drafts, turn) {
    const batch = asBatch(drafts.map(readPaymentDraft));
    return batch && batchPayment.sumUp(batch, turn);
  },
  monthlyExpenseDraft(drafts, turn) {
    const payment = asOnePayment(drafts.map(readMonthlyDraft));
    return payment && monthlyExpense.goOn(payment, turn);
  },
};

/**
 * "HL-0370 2m na HL-0321 1.5m", "HL-0321 pia": payments that are ordered each for itself are summed up, and booked,
 * together. They join what is open of the same kind. Null where one of the orders is anything else.
 */
export async function payTogether(
  requests: readonly string[],
  turn: Turn,
  stages: readonly MoneyStage[],
): Promise<AssistantTurnResult | null> {
  const { session } = turn;
  const { batchInvoicePayDraft: batch } = session;
  let slot = batch ? 'invoicePaymentDraft' : SLOTS.find((each) => session[each]);
  const open = batch ?? (slot && session[slot]);
  if (!open && hasClosableDraft(session)) return null;
  // What may be in the books has its end before anything joins it.
  if (open && (recordsIn(open.booked).length > 0 || mayBeBooked(fieldText(open.postingId)))) return null;
  const drafts: JsonRecord[] = batch ? [...paymentsOf(readBatchPayment(batch))] : open ? [open] : [];
  const alone = besideDrafts(session).session;
  for (const words of requests) {
    const answered = await answerMoneyOrder(createTurn(words, alone, turn.options), stages, {
      start: () => true,
      ask: () => true,
    });
    const ordered = answered?.session;
    slot ??= SLOTS.find((each) => ordered?.[each]);
    const draft = slot && ordered?.[slot];
    if (draft?.awaitingConfirmation !== true || PASSES_OVER.test(answered?.message ?? '')) return null;
    drafts.push(draft);
  }
  return slot ? KINDS[slot](drafts, createTurn('', turn.session, turn.options)) : null;
}

/** "Ni za QT-0255 na QT-0315", where somebody has told what was paid, and is asked for the invoice. */
export async function payInvoicesNamed(turn: Turn, stages: readonly MoneyStage[]): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const { invoicePaymentDraft: open } = session;
  const { typedAmount, typedCurrency = 'tzs', invoiceQuery, paymentDate } = readPaymentDraft(open ?? {});
  const isAsked = open && typedAmount && !invoiceQuery;
  if (!isAsked || invoiceRefsIn(words).length < 2 || hasQuestionWord(words)) return null;
  const paid = `${typedCurrency.toUpperCase()} ${typedAmount}`;
  const day = readReplyDate(words) ? '' : `, tarehe ${paymentDate}`;
  const whole = await withAccountOf(open, { ...turn, words: `${paid}, ${words}${day}` });
  const orders = await invoicesOfTotal(whole, await partyNames(turn), () => unpaidInvoicesFor(turn));
  if (orders) return payTogether(orders, { ...turn, session: besideDrafts(session).session }, stages);
  const told = formatMoneyWithCents(typedAmount, typedCurrency === 'usd' ? 'USD' : 'TZS');
  return { message: whatEachGot(told, invoiceRefsIn(words)), session };
}
