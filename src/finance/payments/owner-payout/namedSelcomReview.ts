import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatShillingsOrDash } from '@/core/money/moneyText';

import { maskDestination, publicPaymentMessage } from '../queue/queueTexts';
import { namedSelcomReviewNext, type OwnerPayoutStep } from './ownerPayoutSteps';

/** The server's review of one owner's payout, as texts for the panel. */
export interface NamedSelcomReview {
  readonly step: OwnerPayoutStep;
  /** True if Selcom doesn't look up recipients at the moment. */
  readonly isPaused: boolean;
  readonly label: string;
  readonly payee: string;
  readonly amount: string;
  readonly destination: string;
  readonly fees: string;
  readonly totalDebit: string;
  /** Empty if the reply has no balance. */
  readonly availableBalance: string;
  readonly expectedBalance: string;
  readonly purpose: string;
  readonly feePayer: string;
  readonly note: string;
}

export const AWAITING_PROVIDER_STATE = 'awaiting_provider_confirmation';

const NOTE = fieldList('note', 'blocked');
const FEES = fieldList('provider_fee', 'fees');
const TOTAL = fieldList('total_disbursement_debit', 'total_debit');
const RECIPIENT = fieldList('recipient_name', 'verified_recipient');
const PAYEE = fieldList('requester_name', 'owner_name');
const AMOUNT = fieldList('outstanding', 'principal_received', 'principal', 'approved');
const NOT_QUOTED = 'not quoted — not treated as zero';
const LABELS: Readonly<Record<string, string>> = {
  completed: 'Completed',
  processing: 'Processing',
  [AWAITING_PROVIDER_STATE]: 'Awaiting provider confirmation',
  failed: 'Failed — not marked paid',
  ready_for_confirmation: 'Ready to confirm',
  quote_expired: 'Verification expired',
  lookup_paused: 'Verification paused',
  awaiting_quote: 'Verification needed',
};

/** Reads the reply to a preview, a payment or a status check. `reply` is null before the first one. */
export function readNamedSelcomReview(reply: JsonRecord | null): NamedSelcomReview {
  const review = reply ?? {};
  const step = namedSelcomReviewNext(reply);
  const state = fieldText(review.payment_workflow_state);
  const payee = firstFilledText(review, PAYEE) || firstFilledText(review, RECIPIENT) || 'Recipient';
  const total = firstPresent(review, TOTAL);
  const available = review.live_available_balance ?? null;
  const isPaid = review.money_sent === true || review.paid === true;
  return {
    step,
    isPaused: review.quote_complete !== true && (review.lookup_throttled === true || state === 'lookup_paused'),
    label: workflowLabel(isPaid ? 'completed' : state || (step.kind === 'confirm' ? 'ready_for_confirmation' : '')),
    payee,
    amount: shillings(firstPresent(review, AMOUNT)),
    destination: maskDestination(fieldText(review.recipient_account)),
    fees: quotedText(firstPresent(review, FEES)),
    totalDebit: quotedText(total),
    availableBalance: available === null ? '' : shillings(available),
    expectedBalance:
      available === null || (total ?? null) === null
        ? ''
        : formatShillingsOrDash(amountValue(available) - debit(total)),
    purpose: fieldText(review.purpose) || 'personal',
    feePayer: fieldText(review.fee_payer_label),
    note: publicPaymentMessage(firstFilledText(review, NOTE) || 'Review this payment. Pay does not send money.'),
  };
}

export function workflowLabel(state: string): string {
  return LABELS[state] ?? 'Awaiting authorisation';
}

function quotedText(money: unknown): string {
  if (!isJsonRecord(money)) return NOT_QUOTED;
  return money.known === true ? shillings(money.amount) : fieldText(money.note) || NOT_QUOTED;
}

function debit(total: unknown): number {
  return amountValue(isJsonRecord(total) ? (total.amount ?? Number.NaN) : total);
}

function shillings(amount: unknown): string {
  return formatShillingsOrDash(amountValue(amount));
}
