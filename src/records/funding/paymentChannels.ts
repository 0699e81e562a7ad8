/** Names of the payment sources on screens. */
export const DAILY_MONEY_CHANNEL_LABELS = {
  supplier_funds: 'Supplier funds',
  cash_bank: 'Cash/Bank',
  selcom_disbursement: 'Selcom disbursement',
} as const;

/** Steps of recording a payment, and of sending one. */
export const PAYMENT_FLOW_STEPS = ['Select', 'Review', 'Record payment'] as const;
export const PAY_NOW_FLOW_STEPS = ['Select', 'Required approval', 'Pay', 'Verified receipt'] as const;

/** Reasons with these words are too technical for users. */
const NOT_FOR_USERS = ['intent/reconcile', 'live send stays off', 'shared selcom'];

/** Why a payment method can't be used, or null if it can. */
export function paymentChannelIssue(channel: { readonly enabled?: unknown; readonly reason?: string }): string | null {
  if (channel.enabled !== false) return null;
  const reason = channel.reason?.trim() ?? '';
  const isForUsers = reason !== '' && !NOT_FOR_USERS.some((words) => reason.toLowerCase().includes(words));
  return isForUsers ? reason : 'This payment method is not available for the selected items.';
}
