import type { JsonRecord } from '@/core/json/jsonRecord';
import { numberComplaint, parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import type { Choice } from '@/ui/typeahead/choicePickerProps';

import type { DocumentReview } from './documentReview';

/** The ways to post a document. */
export const ACTIONS = [
  { id: 'supplier_topup', label: 'Supplier Payment / Top-up' },
  { id: 'balance_transfer', label: 'Supplier → Supplier' },
  { id: 'personal_expense', label: 'Personal Expense' },
  { id: 'route_expense', label: 'Route truck expense' },
  { id: 'monthly_expense', label: 'Indirect truck expense' },
] as const;

/** What the user has typed and chosen for a document. */
export interface ReviewEntry {
  readonly action: (typeof ACTIONS)[number]['id'] | '';
  readonly amount: string;
  readonly bank: Choice;
  readonly fromSupplier: Choice;
  readonly toSupplier: Choice;
  readonly truck: Choice;
  readonly person: Choice;
  readonly route: Choice;
  readonly expenseType: Choice;
  readonly usdAmount: string;
  readonly rate: string;
  readonly tzsAmount: string;
}

export const NOBODY: Choice = { id: '', label: '' };

export const EMPTY_ENTRY: ReviewEntry = {
  action: '',
  amount: '',
  bank: NOBODY,
  fromSupplier: NOBODY,
  toSupplier: NOBODY,
  truck: NOBODY,
  person: NOBODY,
  route: NOBODY,
  expenseType: NOBODY,
  usdAmount: '',
  rate: '',
  tzsAmount: '',
};

/**
 * A new document replaces the amounts, but not the chosen records, nor amounts that the user has typed since `before`,
 * while it was uploading.
 */
export function entryForUpload(entry: ReviewEntry, { extracted }: DocumentReview, before = entry): ReviewEntry {
  const amountAt = (field: 'amount' | 'usdAmount' | 'rate' | 'tzsAmount', read = '') =>
    entry[field] === before[field] ? read : entry[field];
  return {
    ...entry,
    amount: amountAt('amount', extracted.amount),
    usdAmount: amountAt('usdAmount'),
    rate: amountAt('rate'),
    tzsAmount: amountAt('tzsAmount'),
  };
}

/** Each field shows the error in its own number. */
export function isComplete({ action, amount, usdAmount, rate, tzsAmount }: ReviewEntry): boolean {
  return action !== '' && [amount, usdAmount, rate, tzsAmount].every((text) => numberComplaint(text) === null);
}

/** The fields to send. If there is a dollar amount, the document counts as one in dollars. */
export function documentReviewEdit(entry: ReviewEntry, { extracted }: DocumentReview): JsonRecord {
  const inDollars = entry.usdAmount.trim() !== '';
  const numberOrNull = (text: string) => (text.trim() ? parseAmountInput(text) : null);
  return {
    amount: parseAmountInput(entry.amount),
    date: extracted.date || businessDay(),
    reference: extracted.reference,
    currency: inDollars ? 'USD' : extracted.currency || 'TZS',
    from_account_id: entry.bank.id || null,
    from_supplier_id: entry.fromSupplier.id || null,
    to_supplier_id: entry.toSupplier.id || null,
    to_owner_id: entry.person.id || null,
    truck_id: entry.truck.id || null,
    route_id: entry.action === 'monthly_expense' ? null : entry.route.id || null,
    expense_type_id: entry.expenseType.id || null,
    paid_from: entry.bank.id ? 'bank' : entry.fromSupplier.id ? 'supplier' : 'none',
    bank_currency: inDollars ? 'USD' : 'TZS',
    usd_amount: numberOrNull(entry.usdAmount),
    tzs_amount: numberOrNull(entry.tzsAmount),
    exchange_rate: numberOrNull(entry.rate),
    expense_name: 'Shared document',
  };
}
