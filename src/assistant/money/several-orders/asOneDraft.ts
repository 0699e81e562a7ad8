import { asBatch } from '@/assistant/money/batch-payment/batchDraft';
import { batchPayment } from '@/assistant/money/batch-payment/batchPayment';
import { readPaymentDraft } from '@/assistant/money/invoice-payment/paymentDraft';
import { readMonthlyDraft } from '@/assistant/money/monthly-expense/monthlyDraft';
import { monthlyExpense } from '@/assistant/money/monthly-expense/monthlyExpense';
import { asOnePayment } from '@/assistant/money/monthly-expense/paidCosts';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';

const SLOTS = ['invoicePaymentDraft', 'monthlyExpenseDraft'] as const;
type Slot = (typeof SLOTS)[number];

/** Of which kind is an open draft that others can join? */
export const joinedSlotIn = (session: AssistantSession | undefined) => SLOTS.find((each) => session?.[each]);

/** Null where they differ in more than what is paid. */
type SumUp = (drafts: readonly JsonRecord[], turn: Turn) => Promise<AssistantTurnResult> | null;

/** The kinds of which one draft may hold several. */
const KINDS: Readonly<Record<Slot, SumUp>> = {
  invoicePaymentDraft(drafts, turn) {
    const batch = asBatch(drafts.map(readPaymentDraft));
    return batch && batchPayment.sumUp(batch, turn);
  },
  monthlyExpenseDraft(drafts, turn) {
    const payment = asOnePayment(drafts.map(readMonthlyDraft));
    return payment && monthlyExpense.goOn(payment, turn);
  },
};

/** Payments that were ordered each for itself become one draft, with one summary and one yes. */
export const asOneDraft = (slot: Slot, drafts: readonly JsonRecord[], { session, options }: Turn) =>
  KINDS[slot](drafts, createTurn('', session, options));
