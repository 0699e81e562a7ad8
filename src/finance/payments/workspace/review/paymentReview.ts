import { paymentChannelIssue } from '@/records/funding/paymentChannels';
import type { PayAttempt, PayResultClass } from '@/records/payouts/payAttempt';
import { isSelcomObligationKind, selcomReviewSelection } from '../../queue/payChannels';
import { hasVerifiedSelcomDestination, type PaymentQueueItem } from '../../queue/queueItem';
import {
  ALREADY_WORKING_MESSAGE,
  approvalRequiredCopy,
  missingSelcomDestinationCopy,
  payConfirmDisabledReason,
  selcomPayUnavailableCopy,
} from '../../queue/queueTexts';
import type { CurrencyTotals } from '../../queue/queueTotals';
import type { SettlementFunding } from '../../settlement/settlementRequest';
import {
  amountToPay,
  findSelectedPaymentSource,
  type PaymentState,
  paymentPreviewKey,
  selectedPayableItems,
  supplierFundingSources,
} from '../paymentState';
import type { PayPreview } from './payPreview';

export interface PaymentReviewFigures {
  /** Sums by currency. Null if an amount isn't above 0. */
  readonly principal: CurrencyTotals | null;
  /** The sum in shillings. Null if the payment includes other currencies. */
  readonly shillings: number | null;
  readonly fees: number | null;
  readonly totalDebit: number | null;
  readonly shortfall: number | null;
  readonly expectedBalance: number | null;
  /** What is missing on the account, once the fees are known. Any shortfall blocks the payment. */
  readonly confirmShortfall: number | null;
}

export interface PaymentReview {
  readonly items: readonly PaymentQueueItem[];
  readonly requestIds: readonly string[];
  /** Null if there is no preview of exactly this payment. */
  readonly preview: PayPreview | null;
  readonly lastAttempt: PayAttempt | null;
  readonly approval: ReturnType<typeof approvalRequiredCopy>;
  readonly missingDestination: string | null;
  /** The first request without an account that Selcom can pay to. Never a stock order, because Selcom can't pay those. */
  readonly requestWithoutAccount: PaymentQueueItem | null;
  readonly gate: PaymentReviewGateResult;
  readonly figures: PaymentReviewFigures;
  readonly channelIssue: string | null;
  /** True if the payment may already have been sent. Then the user can only check its status. */
  readonly onlyStatus: boolean;
  readonly canPreview: boolean;
  readonly canConfirm: boolean;
  readonly disabledReason: string;
}

const SELCOM_ONLY =
  'Selcom disbursement is for approved Owner payouts and staff payment requests. Unpaid stock orders use Cash/Bank or Supplier funds. This Owner request was not submitted as an unpaid order. Nothing was sent.';
const AMOUNT_MISSING = 'Every amount must be above 0. Go back and correct the amounts.';

export function buildPaymentReview(state: PaymentState): PaymentReview {
  const items = selectedPayableItems(state);
  const { funding, sourceId, running } = state;
  const isSelcom = funding === 'selcom_disbursement';
  const { requestIds, orderMix } = selcomReviewSelection(items);
  const preview = state.preview?.question === paymentPreviewKey(state) ? state.preview.value : null;
  const lastAttempt = preview?.lastAttempt ?? items.find((item) => item.lastAttempt)?.lastAttempt ?? null;
  const approval = items.map(approvalRequiredCopy).find((copy) => copy !== null) ?? null;
  const unreachable = items.filter((item) => !hasVerifiedSelcomDestination(item));
  const missingDestination = unreachable[0] ? missingSelcomDestinationCopy(unreachable[0]) : null;
  const figures = reviewFigures(state, items, preview);
  const gateInput = {
    funding,
    sourceId,
    supplierChoiceCount: supplierFundingSources(items).length,
    destMissing: missingDestination !== null,
    destMissingCopy: missingDestination,
    attemptClass: lastAttempt?.result ?? null,
  };
  const gate = paymentReviewGate({ ...gateInput, quoteComplete: preview?.quoteComplete ?? false });
  const mayReview = lastAttempt?.canRetryAfterReview ?? false;
  const isAllowed = figures.principal !== null && approval === null && !(isSelcom && orderMix);
  const selcomCanPay = preview?.quoteComplete === true && preview.canExecute && figures.confirmShortfall !== null;

  const canConfirm =
    isAllowed &&
    (running === null || running === 'preview') &&
    gate.allowConfirm &&
    !(figures.confirmShortfall !== null && figures.confirmShortfall > 0) &&
    !(lastAttempt?.blocksResend && !mayReview) &&
    (!isSelcom || selcomCanPay);
  const review = { items, preview, approval, missingDestination, figures };
  return {
    ...review,
    requestWithoutAccount: unreachable.find(({ kind }) => isSelcomObligationKind(kind)) ?? null,
    requestIds,
    lastAttempt,
    gate,
    channelIssue: paymentChannelIssue(state.lists.channels.find(({ id }) => id === funding) ?? {}),
    onlyStatus: !gate.allowChannelSwitch && !mayReview,
    canPreview: isAllowed && paymentReviewGate({ ...gateInput, quoteComplete: false }).allowPreview,
    canConfirm,
    disabledReason: canConfirm
      ? ''
      : payConfirmDisabledReason({
          busy: running === 'preview' ? isSelcom && preview === null : running !== null,
          selectedCount: items.length,
          extra: blockingReason(state, review),
          nextAction: gate.nextAction,
        }),
  };
}

function reviewFigures(
  state: PaymentState,
  items: readonly PaymentQueueItem[],
  preview: PayPreview | null,
): PaymentReviewFigures {
  const source = findSelectedPaymentSource(state);
  const principal = totalsOf(state, items);
  const isInShillings = principal !== null && [...principal.keys()].every((currency) => currency === 'TZS');
  const shillings = isInShillings && (source?.currency ?? 'TZS') === 'TZS' ? (principal.get('TZS') ?? 0) : null;
  // One supplier's balance doesn't cover the items of other suppliers.
  const paysAll = source?.kind !== 'supplier' || items.every(({ supplierId }) => supplierId === source.id);

  const fees = preview?.fees ?? null;
  const totalDebit = preview?.totalDebit ?? sum(shillings, fees);
  const available = preview?.availableFunds ?? (source && shillings !== null && paysAll ? source.available : null);
  const isCounted = totalDebit !== null && available !== null;
  const missing = isCounted ? Math.max(0, totalDebit - available) : null;
  return {
    principal,
    shillings,
    fees,
    totalDebit,
    shortfall: preview?.shortfall ?? missing,
    expectedBalance: preview?.expectedBalance ?? (isCounted ? available - totalDebit : null),
    confirmShortfall: fees === null ? null : missing,
  };
}

function totalsOf(state: PaymentState, items: readonly PaymentQueueItem[]): CurrencyTotals | null {
  const totals = new Map<string, number>();
  for (const item of items) {
    const amount = amountToPay(state, item);
    if (!(amount > 0)) return null;
    totals.set(item.currency, (totals.get(item.currency) ?? 0) + amount);
  }
  return totals;
}

function sum(one: number | null, other: number | null): number | null {
  return one === null || other === null ? null : one + other;
}

type Blocking = Pick<PaymentReview, 'items' | 'preview' | 'approval' | 'missingDestination' | 'figures'>;

/** The first reason that blocks the payment, apart from those in `paymentReviewGate`. */
function blockingReason({ funding, sourceId, verification }: PaymentState, review: Blocking): string {
  const { items, preview, approval, missingDestination, figures } = review;
  const isSelcom = funding === 'selcom_disbursement';
  if (items.length > 0 && figures.principal === null) return AMOUNT_MISSING;
  if (isSelcom && items.some(({ kind }) => !isSelcomObligationKind(kind))) return SELCOM_ONLY;
  const selcomIssue = selcomPayUnavailableCopy({
    selcomChannel: isSelcom,
    configured: preview?.selcomConfigured ?? null,
    // Without a preview, we don't know whether payments are switched off.
    liveSendAllowed: preview?.sendsLive ?? true,
    sandboxProcessEnabled: preview?.sendsSandbox ?? false,
    selectedCount: items.length,
  });
  if (selcomIssue) return selcomIssue;
  if (funding === 'cash_bank' && !sourceId) return 'Choose the Cash/Bank account first.';
  if (funding === 'supplier_available_funds' && !sourceId) return 'Choose the supplier funds source first.';
  if (approval) return `${approval.title}. ${approval.action}`;
  if (isSelcom && missingDestination) return missingDestination;
  if (verification.lookupPaused) return '';
  if (figures.confirmShortfall !== null && figures.confirmShortfall > 0) {
    return 'Funding is short. Refresh balance and deposit the shortfall before Confirm payment.';
  }
  if (!isSelcom) return '';
  if (figures.confirmShortfall === null) {
    return 'Refresh balance and verify fees first. Missing fees are not treated as zero.';
  }
  return preview?.quoteComplete ? '' : 'Verify the recipient and fees first. Missing fees are not treated as zero.';
}

export interface PaymentReviewGateInput {
  /** Empty if no payment channel is chosen. */
  readonly funding: SettlementFunding | '';
  /** Id of the supplier or account that pays. Empty if none is chosen. */
  readonly sourceId: string;
  readonly supplierChoiceCount: number;
  /** True if a recipient has no account that Selcom can pay to. */
  readonly destMissing: boolean;
  readonly destMissingCopy: string | null;
  /** Result of the last payment attempt. Null if there was none. */
  readonly attemptClass: PayResultClass | null;
  readonly quoteComplete: boolean;
  readonly busy?: boolean;
}

export interface PaymentReviewGateResult {
  readonly allowPreview: boolean;
  readonly allowVerify: boolean;
  readonly allowConfirm: boolean;
  readonly allowChannelSwitch: boolean;
  readonly showSupplierPicker: boolean;
  readonly showCashPicker: boolean;
  readonly showAddDestination: boolean;
  /** What the user has to do first. Empty if nothing blocks the payment. */
  readonly nextAction: string;
  /** Shown instead of the fees until they are known. */
  readonly feesCopy: string;
  readonly verifyCopy: string;
}

const FEES = {
  selcom_disbursement: 'Selcom fees appear after recipient verification. Missing fees are not treated as zero.',
  supplier_available_funds: 'Supplier funds have no Selcom disbursement fee. Pay from the chosen supplier balance.',
  cash_bank: 'Cash/Bank has no Selcom disbursement fee.',
  '': 'Choose the pay-from channel to see fees for that channel.',
} as const;

export const NO_SUPPLIER_FUND_MESSAGE = 'This request has no supplier fund. Choose Cash/Bank or Selcom disbursement.';

/** Decides which steps of a payment are possible. A step that isn't allowed here is never sent. */
export function paymentReviewGate(input: PaymentReviewGateInput): PaymentReviewGateResult {
  const { funding, sourceId, supplierChoiceCount, destMissing, attemptClass, quoteComplete, busy = false } = input;
  const isSelcom = funding === 'selcom_disbursement';
  const fromSupplier = funding === 'supplier_available_funds';
  const fromAccount = funding === 'cash_bank';
  const closed: PaymentReviewGateResult = {
    allowPreview: false,
    allowVerify: false,
    allowConfirm: false,
    allowChannelSwitch: false,
    showSupplierPicker: false,
    showCashPicker: false,
    showAddDestination: destMissing,
    nextAction: '',
    feesCopy: fromAccount && !sourceId ? `${FEES.cash_bank} Choose the cash or bank account first.` : FEES[funding],
    verifyCopy: verifyCopy(isSelcom, destMissing),
  };
  const pickers = { showSupplierPicker: fromSupplier, showCashPicker: fromAccount };

  if (attemptClass === 'pending' || attemptClass === 'sent_reconciling') {
    const nextAction = 'This payment is awaiting confirmation. Check status. Do not send again or change channel.';
    return { ...closed, nextAction };
  }
  if (attemptClass === 'completed') {
    return { ...closed, nextAction: 'This payment is already completed. Do not send again.' };
  }
  const open = { ...closed, ...pickers, allowChannelSwitch: true };
  if (funding === '') {
    return { ...open, nextAction: 'Choose Pay from Supplier funds, Cash/Bank, or Selcom disbursement first.' };
  }
  if (fromSupplier && supplierChoiceCount < 1) return { ...open, nextAction: NO_SUPPLIER_FUND_MESSAGE };
  if (fromSupplier && !sourceId) return { ...open, nextAction: 'Choose the supplier funds source first.' };
  if (fromAccount && !sourceId) return { ...open, nextAction: 'Choose the Cash/Bank account first.' };
  if (isSelcom && destMissing) {
    const usual = 'Add payout destination. Saving a new destination on an approved request requires reapproval.';
    return { ...open, nextAction: input.destMissingCopy?.trim() || usual };
  }
  if (busy) return { ...closed, ...pickers, nextAction: ALREADY_WORKING_MESSAGE };
  if (!isSelcom) return { ...open, allowPreview: true, allowConfirm: true };
  return {
    ...open,
    allowPreview: true,
    allowVerify: !quoteComplete,
    allowConfirm: quoteComplete,
    nextAction: quoteComplete ? '' : 'Verify the recipient and fees first. Missing fees are not treated as zero.',
  };
}

function verifyCopy(isSelcom: boolean, destMissing: boolean): string {
  if (!isSelcom) {
    return 'Recipient lookup is for Selcom disbursement only. This channel does not start Selcom verification.';
  }
  return destMissing
    ? 'Add a receiving destination, then verify the recipient. Saving a destination on an approved request requires reapproval.'
    : 'Verify the recipient and fees before Confirm payment. This does not send money.';
}
