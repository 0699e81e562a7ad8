/*
 * Defines the draft behind the upload form and the rules for it: how a new document changes it,
 * when it can be sent and which fields the server receives. Amounts stay text while the user types
 * and become numbers only in `buildDocumentReviewEdit`. Drafts are replaced, never altered,
 * because other code compares them by identity to notice edits.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { numberErrorMessage, parseAmountInput } from '@/core/money/amountTyping';
import { businessDay } from '@/core/time/businessTime';
import type { PickerChoice } from '@/ui/typeahead/choicePickerProps';

import type { DocumentReview } from './documentReview';

/** The ways to post a document. */
export const ACCOUNTING_ACTIONS = [
  { id: 'supplier_topup', label: 'Supplier Payment / Top-up' },
  { id: 'balance_transfer', label: 'Supplier → Supplier' },
  { id: 'personal_expense', label: 'Personal Expense' },
  { id: 'route_expense', label: 'Route truck expense' },
  { id: 'monthly_expense', label: 'Indirect truck expense' },
] as const;

/** What the user has typed and chosen for a document. */
export interface DocumentReviewDraft {
  readonly action: (typeof ACCOUNTING_ACTIONS)[number]['id'] | '';
  readonly amount: string;
  readonly bank: PickerChoice;
  readonly fromSupplier: PickerChoice;
  readonly toSupplier: PickerChoice;
  readonly truck: PickerChoice;
  readonly person: PickerChoice;
  readonly route: PickerChoice;
  readonly expenseType: PickerChoice;
  readonly usdAmount: string;
  readonly rate: string;
  readonly tzsAmount: string;
}

export const EMPTY_RECORD_CHOICE: PickerChoice = { id: '', label: '' };

/**
 * `UploadReview` compares against this very object to see whether the form was touched, so an
 * untouched form has to hold it and not a copy.
 */
export const EMPTY_REVIEW_DRAFT: DocumentReviewDraft = {
  action: '',
  amount: '',
  bank: EMPTY_RECORD_CHOICE,
  fromSupplier: EMPTY_RECORD_CHOICE,
  toSupplier: EMPTY_RECORD_CHOICE,
  truck: EMPTY_RECORD_CHOICE,
  person: EMPTY_RECORD_CHOICE,
  route: EMPTY_RECORD_CHOICE,
  expenseType: EMPTY_RECORD_CHOICE,
  usdAmount: '',
  rate: '',
  tzsAmount: '',
};

/**
 * A new document replaces the amounts, but not the chosen records, nor amounts that the user has typed since `before`,
 * while it was uploading.
 */
export function withExtractedAmounts(
  entry: DocumentReviewDraft,
  { extracted }: DocumentReview,
  before = entry,
): DocumentReviewDraft {
  // A field equal to its value in `before` wasn't edited and takes what was read; the dollar
  // fields have nothing read for them and become empty. If `before` is left out, each field equals
  // itself, so all four are replaced.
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
export function isReviewDraftComplete({ action, amount, usdAmount, rate, tzsAmount }: DocumentReviewDraft): boolean {
  return action !== '' && [amount, usdAmount, rate, tzsAmount].every((text) => numberErrorMessage(text) === null);
}

/** The fields to send. If there is a dollar amount, the document counts as one in dollars. */
export function buildDocumentReviewEdit(entry: DocumentReviewDraft, { extracted }: DocumentReview): JsonRecord {
  // The USD amount alone decides this. With "1,200" typed, a document read as TZS is sent with USD
  // as both its currency and its bank currency.
  const inDollars = entry.usdAmount.trim() !== '';
  // A blank optional amount is sent as null, not as a number, so the server can tell "not given"
  // from zero.
  const numberOrNull = (text: string) => (text.trim() ? parseAmountInput(text) : null);
  // An empty id becomes null. The bank takes precedence in `paid_from`: with bank b and supplier s
  // both chosen, it says "bank", yet both ids are sent. A route left over from another action is
  // dropped for `monthly_expense`, although the form still holds it. A document without a date
  // gets the current business day.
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
