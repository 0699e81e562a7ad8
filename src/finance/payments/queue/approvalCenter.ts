/*
 * Turns the approvals inbox into one flat list and supplies the rules and wording around it: which
 * requests may be approved together, what state a request is in, and why paying is unavailable.
 * Every function works on its arguments alone, so a screen can call them in any order. Rows flow
 * from flattenInboxCategories into the filter, the count and the correction prefill, while the
 * selected categories go to mixedBulkApprovalIssue. Functions that look for an obstacle return a
 * sentence to show, or null when they find none; payConfirmDisabledReason is the exception and
 * returns a sentence every time.
 */
import { fieldText, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';

/** A request as the approvals list it, with its category set. */
export interface ApprovalInboxItem extends JsonRecord {
  readonly id: string;
  readonly category: string;
}

export const APPROVAL_CENTER_CATEGORIES = [
  { id: 'all', label: 'All requests' },
  { id: 'salary_payment', label: 'Salary payment requests' },
  { id: 'salary_advance', label: 'Salary advances' },
  { id: 'mileage_overstay', label: 'Mileage / overstay' },
  { id: 'diesel_fuel', label: 'Diesel requests' },
  { id: 'expense_approval', label: 'Truck / staff expenses' },
  { id: 'supplier_payment', label: 'Supplier payments' },
  { id: 'supplier_transfer', label: 'Supplier transfers' },
  { id: 'owner_payout', label: 'Owner personal / withdrawal' },
] as const;

export const FINANCIAL_STEPS = [
  { id: 'request', label: 'Request' },
  { id: 'review', label: 'Review' },
  { id: 'approval', label: 'Required approval' },
  { id: 'pay', label: 'Pay' },
  { id: 'receipt', label: 'Verified receipt' },
] as const;

/**
 * Except for the empty id, each id needs an entry in KIND_SIGNS. matchesKindFilter lets every item
 * through for an id without one.
 */
export const PERSONAL_RENT_FILTERS = [
  { id: '', label: 'All kinds' },
  { id: 'personal', label: 'Personal expenses' },
  { id: 'rent', label: 'Rent' },
  { id: 'maintenance', label: 'Maintenance' },
] as const;

/**
 * Categories whose requests may be approved in bulk. One that is missing here is refused, so a new
 * category stays single until it is added.
 */
const TOGETHER = new Set([
  'expense_approval',
  'supplier_payment',
  'supplier_transfer',
  'owner_payout',
  'mileage_overstay',
  'diesel_fuel',
]);
/**
 * These get their own refusal text. mixedBulkApprovalIssue checks them before TOGETHER, so adding
 * a salary category there would not lift the refusal.
 */
const SALARIES = ['salary_payment', 'salary_advance'];
const KIND_TEXTS = fieldList(
  'kind',
  'classification',
  'classification_label',
  'expense_type',
  'purpose',
  'linked_expense_label',
);
/**
 * Tested against lower-case text, so the patterns must be lower case too. The word boundaries
 * around "rent" keep "current" from counting as rent.
 */
const KIND_SIGNS: Readonly<Record<string, RegExp>> = {
  personal: /personal/,
  rent: /\brent\b/,
  maintenance: /maintenance|service request|work order/,
};
const PAYEE = fieldList('supplier_name', 'payee');

/** The requests of every category in one list. One that stands under two categories is there twice. */
export function flattenInboxCategories(
  categories: Readonly<Record<string, unknown>> | null | undefined,
): readonly ApprovalInboxItem[] {
  const items = new Map<string, ApprovalInboxItem>();
  for (const [name, rows] of Object.entries(categories ?? {})) {
    // Rows under "all" would get keys of their own and be listed a second time beside their real
    // category.
    if (name === 'all') continue;
    for (const row of recordsIn(rows)) {
      const id = fieldText(row.id);
      // The key contains the category's name, so a repeated id is dropped only within one
      // category, where the first row wins. Rows without an id are left out.
      const key = `${name} ${id}`;
      if (id && !items.has(key)) items.set(key, { ...row, id, category: fieldText(row.category) || name });
    }
  }
  return [...items.values()];
}

export function matchesKindFilter(item: JsonRecord, filter: string | null | undefined): boolean {
  // No filter, an empty one or an unknown one finds no sign, and then every item matches.
  const sign = KIND_SIGNS[filter ?? ''];
  return !sign || sign.test(fieldTexts(item, KIND_TEXTS).join(' ').toLowerCase());
}

/** How many the signed-in user may approve now. */
export function pendingApprovalCount(items: readonly JsonRecord[]): number {
  // Only a real true counts; the text "true" does not.
  return items.filter(({ eligible }) => eligible === true).length;
}

export function bulkApprovalSupported(category: string): boolean {
  return TOGETHER.has(category);
}

/** Why the selected requests can't be approved together, or null. */
export function mixedBulkApprovalIssue(categories: readonly string[]): string | null {
  // Empty categories and repeats fall away first: "diesel_fuel", "", "diesel_fuel" leaves one
  // category and no others. With "owner_payout" added, others has one entry and the selection
  // counts as mixed.
  const [category, ...others] = new Set(categories.filter(Boolean));
  if (others.length > 0) return 'Approve one request type at a time. Mixed selections stay off.';
  if (!category) return 'Select at least one request awaiting approval.';
  if (SALARIES.includes(category)) {
    return 'Salary requests cannot be approved together from this list. Approve each salary request on its own. Approval is not a payment.';
  }
  return bulkApprovalSupported(category) ? null : 'These requests cannot be approved together from this list.';
}

interface FinancialState {
  readonly currentStatus: string;
  readonly paymentState: string;
  /** Null while nobody knows. */
  readonly moneyDelivered: boolean | null;
}

/** The first case that applies names the state. */
export function financialStateLabel({ currentStatus, paymentState, moneyDelivered }: FinancialState): string {
  // Makes spellings comparable: "Waiting Approval" and "waiting-approval" both become
  // "waiting_approval". The payment state is only put in lower case, so it must already have its
  // underscores.
  const status = currentStatus.toLowerCase().replace(/[\s-]+/g, '_');
  const payment = paymentState.toLowerCase();
  const either = (...states: readonly string[]) => states.includes(status) || states.includes(payment);
  if (status === 'draft') return 'Draft';
  // Any status containing "reject" counts, such as "rejected_by_owner", but the payment state must
  // match exactly.
  if (status.includes('reject') || payment === 'rejected') return 'Rejected';
  // Failure, an unknown outcome and processing are checked before paid, so a status of "paid" with
  // a payment state of "failed" shows as failed.
  if (either('failed')) return 'Failed';
  if (['unknown', 'outcome_unknown'].includes(payment)) return 'Outcome unknown';
  if (either('processing')) return 'Processing';
  if (either('paid') || status === 'settled') {
    // Only a definite false says that the money wasn't sent. Null, when nobody knows, still reads
    // "Paid".
    return moneyDelivered === false ? 'Posted internally · money not sent' : 'Paid';
  }
  if (['authorised', 'approved'].includes(status) || payment === 'approved_awaiting_payment')
    return 'Ready for payment';
  const isPending = ['submitted', 'requested', 'waiting_approval', 'pending'].includes(status);
  // "Submitted" is the fallback for a status not recognised above, even an empty one. The status
  // "submitted" itself reads "Pending approval".
  return isPending ? 'Pending approval' : 'Submitted';
}

/** What a rejected request is corrected from; null for any other. */
export function requestCorrectionPrefill(item: JsonRecord) {
  if (!fieldText(item.current_status).toLowerCase().includes('reject')) return null;
  // The form gets a whole amount: 1499.6 becomes "1500". Zero, negative and unusable amounts leave
  // the field empty, and so does 0.4, which rounds to 0.
  const amount = Math.round(amountValue(item.requested_amount));
  return {
    canCorrect: true,
    purpose: fieldText(item.purpose),
    amount: amount > 0 && Number.isFinite(amount) ? String(amount) : '',
    truck: fieldText(item.truck),
    payee: firstFilledText(item, PAYEE),
    currency: fieldText(item.currency) || 'TZS',
  } as const;
}

export function paySelectedLabel(count: number, totals: string): string {
  return count > 0 ? `Pay selected (${count} · ${totals})` : 'Pay selected';
}

interface SelcomState {
  readonly selcomChannel: boolean;
  /** Null while the server hasn't said. */
  readonly configured: boolean | null;
  readonly liveSendAllowed: boolean;
  readonly sandboxProcessEnabled: boolean;
  readonly selectedCount: number;
}

/**
 * Checks the connection first, then sending, then the number selected, so the most basic obstacle
 * is the one shown. Null means that Selcom isn't the chosen channel or that nothing here stands in
 * the way.
 */
export function selcomPayUnavailableCopy(state: SelcomState): string | null {
  if (!state.selcomChannel) return null;
  // Null passes this check, so the screen doesn't claim a missing connection before the server has
  // answered.
  if (state.configured === false) {
    return 'Selcom is not connected. Confirm stays off. Choose Cash/Bank or supplier funds, or finish Selcom setup.';
  }
  // Either live sending or the sandbox is enough to go on.
  if (!state.liveSendAllowed && !state.sandboxProcessEnabled) {
    return 'Selcom send is not enabled on this server. Confirm stays off. Nothing was sent.';
  }
  // An empty selection passes too; payConfirmDisabledReason has the text for that.
  if (state.selectedCount <= 1) return null;
  return 'Selcom Confirm is one request at a time. Cash/Bank and supplier funds can pay several selected items together.';
}

interface ConfirmState {
  readonly busy: boolean;
  readonly selectedCount: number;
  readonly extra: string;
  readonly nextAction: string;
}

/**
 * Returns a text even when nothing is wrong, so it can explain a disabled button but can't decide
 * whether to disable it.
 */
export function payConfirmDisabledReason({ busy, selectedCount, extra, nextAction }: ConfirmState): string {
  if (busy) return ALREADY_WORKING;
  if (selectedCount <= 0) return 'Select at least one unpaid approved request.';
  // The extra reason wins over the next action, and one made only of spaces counts as empty.
  return extra.trim() || nextAction.trim() || 'Confirm stays off until review is complete.';
}

/**
 * Declared below its user, which works because payConfirmDisabledReason reads it only when called,
 * after the module has loaded.
 */
export const ALREADY_WORKING = 'Already working. Wait. Nothing extra was sent.';
