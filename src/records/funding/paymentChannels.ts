/** What screens call the channels that a payment can come from. */
export const DAILY_MONEY_CHANNEL_LABELS = {
  supplier_funds: 'Supplier funds',
  cash_bank: 'Cash/Bank',
  selcom_disbursement: 'Selcom disbursement',
} as const;

/** The steps of recording a payment, and of sending one. */
export const PAYMENT_FLOW_STEPS = ['Select', 'Review', 'Record payment'] as const;
export const PAY_NOW_FLOW_STEPS = ['Select', 'Required approval', 'Pay', 'Verified receipt'] as const;

/** Words of the server about its own inner working. */
const NOT_FOR_USERS = ['intent/reconcile', 'live send stays off', 'shared selcom'];

/** Why a channel can't be used, or null when it can. */
export function paymentChannelIssue(channel: { readonly enabled?: unknown; readonly reason?: string }): string | null {
  if (channel.enabled !== false) return null;
  const reason = channel.reason?.trim() ?? '';
  const isForUsers = reason !== '' && !NOT_FOR_USERS.some((words) => reason.toLowerCase().includes(words));
  return isForUsers ? reason : 'This payment method is not available for the selected items.';
}
