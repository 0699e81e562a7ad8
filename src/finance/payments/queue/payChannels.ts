import type { SettlementFunding } from '../settlement/settlementRequest';
import { hasVerifiedSelcomDestination, type ObligationKind, type PaymentQueueItem } from './queueItem';

/** Selcom pays approved requests; stock orders are settled in the books. */
export function isSelcomObligationKind(kind: ObligationKind): boolean {
  return kind === 'payment_request' || kind === 'owner_payout';
}

export function selcomReviewSelection(items: readonly PaymentQueueItem[]) {
  return {
    requestIds: items.filter(({ kind }) => isSelcomObligationKind(kind)).map(({ id }) => id),
    /** Something of the selection is nothing that Selcom pays. */
    orderMix: items.some(({ kind }) => !isSelcomObligationKind(kind)),
    obligationKinds: [...new Set(items.map(({ kind }) => kind))],
  };
}

/** The channel with which the review of an item opens. */
export function defaultPayFromChannel(item: PaymentQueueItem): SettlementFunding {
  if (isSelcomObligationKind(item.kind) && hasVerifiedSelcomDestination(item)) return 'selcom_disbursement';
  return item.supplierId ? 'supplier_available_funds' : 'cash_bank';
}
