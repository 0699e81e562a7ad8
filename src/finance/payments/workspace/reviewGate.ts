/*
 * Works out which steps of a payment review are open, which controls to show and what the user has
 * to do next. It is a pure function of its input and runs through a ladder of early returns: the
 * outcome of an earlier attempt, then missing choices, then running work, then the rules of the
 * channel. Each return starts from a closed or an open base result and changes only what differs.
 */
import { ALREADY_WORKING } from '../queue/approvalCenter';
import type { PayResultClass } from '../queue/payAttempt';
import type { SettlementFunding } from '../settlement/settlementRequest';

export interface PaymentReviewGateInput {
  /** Empty while no channel is chosen. */
  readonly funding: SettlementFunding | '';
  /** The supplier or the account that pays; empty while none is chosen. */
  readonly sourceId: string;
  readonly supplierChoiceCount: number;
  /** Selcom can't reach one of the payees. */
  readonly destMissing: boolean;
  readonly destMissingCopy: string | null;
  /** Null when nobody has tried to pay the selection yet. */
  readonly attemptClass: PayResultClass | null;
  /**
   * Matters for Selcom only; the other channels can be confirmed without a quote.
   */
  readonly quoteComplete: boolean;
  readonly busy?: boolean;
}

/** What a payment review allows at the moment. */
export interface PaymentReviewGateResult {
  readonly allowPreview: boolean;
  readonly allowVerify: boolean;
  readonly allowConfirm: boolean;
  readonly allowChannelSwitch: boolean;
  readonly showSupplierPicker: boolean;
  readonly showCashPicker: boolean;
  readonly showAddDestination: boolean;
  /** What blocks the review; empty when nothing does. */
  readonly nextAction: string;
  /** Stands in for the fees until they are quoted. */
  readonly feesCopy: string;
  readonly verifyCopy: string;
}

/**
 * The empty key serves the state in which no channel is chosen, so the look-up by funding finds a
 * text for every allowed value.
 */
const FEES = {
  selcom_disbursement: 'Selcom fees appear after recipient verification. Missing fees are not treated as zero.',
  supplier_available_funds: 'Supplier funds have no Selcom disbursement fee. Pay from the chosen supplier balance.',
  cash_bank: 'Cash/Bank has no Selcom disbursement fee. Choose the cash or bank account first.',
  '': 'Choose the pay-from channel to see fees for that channel.',
} as const;

export const NO_SUPPLIER_FUND = 'This request has no supplier fund. Choose Cash/Bank or Selcom disbursement.';

/** Decides before every step of a payment: one that it refuses is never sent. */
export function paymentReviewGate(input: PaymentReviewGateInput): PaymentReviewGateResult {
  const { funding, sourceId, supplierChoiceCount, destMissing, attemptClass, quoteComplete, busy = false } = input;
  const isSelcom = funding === 'selcom_disbursement';
  const fromSupplier = funding === 'supplier_available_funds';
  const fromAccount = funding === 'cash_bank';
  // The base for refusals: nothing is allowed and no picker is shown. A new permission should
  // start as false here, so that the early returns don't grant it by accident.
  const closed: PaymentReviewGateResult = {
    allowPreview: false,
    allowVerify: false,
    allowConfirm: false,
    allowChannelSwitch: false,
    showSupplierPicker: false,
    showCashPicker: false,
    showAddDestination: destMissing,
    nextAction: '',
    feesCopy: FEES[funding],
    verifyCopy: verifyCopy(isSelcom, destMissing),
  };
  const pickers = { showSupplierPicker: fromSupplier, showCashPicker: fromAccount };

  // Checked before the channel, because money may already be on its way. Even switching the
  // channel stays closed, as paying through another one could pay twice.
  if (attemptClass === 'pending' || attemptClass === 'sent_reconciling') {
    const nextAction = 'This payment is awaiting confirmation. Check status. Do not send again or change channel.';
    return { ...closed, nextAction };
  }
  if (attemptClass === 'completed') {
    return { ...closed, nextAction: 'This payment is already completed. Do not send again.' };
  }
  // From here on a missing choice can be put right, so the channel may be changed and the picker
  // that belongs to it is shown.
  const open = { ...closed, ...pickers, allowChannelSwitch: true };
  if (funding === '') {
    return { ...open, nextAction: 'Choose Pay from Supplier funds, Cash/Bank, or Selcom disbursement first.' };
  }
  // Having no fund at all is told apart from not having chosen one: a count of 0 gives
  // NO_SUPPLIER_FUND, a count of 2 with an empty sourceId asks for a choice.
  if (fromSupplier && supplierChoiceCount < 1) return { ...open, nextAction: NO_SUPPLIER_FUND };
  if (fromSupplier && !sourceId) return { ...open, nextAction: 'Choose the supplier funds source first.' };
  if (fromAccount && !sourceId) return { ...open, nextAction: 'Choose the Cash/Bank account first.' };
  // A missing destination stops only Selcom. Supplier funds and Cash/Bank go on, although
  // showAddDestination is still true for them.
  if (isSelcom && destMissing) {
    const usual = 'Add payout destination. Saving a new destination on an approved request requires reapproval.';
    return { ...open, nextAction: input.destMissingCopy?.trim() || usual };
  }
  // Built on `closed`, so the channel can't change under a running request, while the picker stays
  // visible. It comes after the missing choices, which are therefore named even when work is
  // running.
  if (busy) return { ...closed, ...pickers, nextAction: ALREADY_WORKING };
  if (!isSelcom) return { ...open, allowPreview: true, allowConfirm: true };
  // Verify and confirm exclude each other: without a complete quote only verification is open,
  // with one only confirmation. A preview is possible in both cases.
  return {
    ...open,
    allowPreview: true,
    allowVerify: !quoteComplete,
    allowConfirm: quoteComplete,
    nextAction: quoteComplete ? '' : 'Verify the recipient and fees first. Missing fees are not treated as zero.',
  };
}

/**
 * The channel is tested first, so a missing destination changes the text for Selcom only. No
 * chosen channel counts as not Selcom.
 */
function verifyCopy(isSelcom: boolean, destMissing: boolean): string {
  if (!isSelcom) {
    return 'Recipient lookup is for Selcom disbursement only. This channel does not start Selcom verification.';
  }
  return destMissing
    ? 'Add a receiving destination, then verify the recipient. Saving a destination on an approved request requires reapproval.'
    : 'Verify the recipient and fees before Confirm payment. This does not send money.';
}
