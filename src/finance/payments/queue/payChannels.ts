import type { SettlementFunding } from '../settlement/settlementRequest';
import { hasVerifiedSelcomDestination, type ObligationKind, type PaymentQueueItem } from './queueItem';

/** Selcom pays approved requests, but not stock orders. */
export function isSelcomObligationKind(kind: ObligationKind): boolean {
  return kind === 'payment_request' || kind === 'owner_payout';
}

export function selcomReviewSelection(items: readonly PaymentQueueItem[]) {
  return {
    requestIds: items.filter(({ kind }) => isSelcomObligationKind(kind)).map(({ id }) => id),
    /** True if the selection contains stock orders, which Selcom can't pay. */
    orderMix: items.some(({ kind }) => !isSelcomObligationKind(kind)),
    obligationKinds: [...new Set(items.map(({ kind }) => kind))],
  };
}

/** The payment channel that is preselected in an item's review. */
export function defaultPayFromChannel(item: PaymentQueueItem): SettlementFunding {
  if (isSelcomObligationKind(item.kind) && hasVerifiedSelcomDestination(item)) return 'selcom_disbursement';
  return item.supplierId ? 'supplier_available_funds' : 'cash_bank';
}
