import type { JsonRecord } from '@/core/json/jsonRecord';
import { parseAmountInput, parseWholeAmountInput, UNREADABLE_AMOUNT } from '@/core/money/amountTyping';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { nameMatchScore } from '@/records/invoices/invoicePersons';
import { readCustomerFromDashboardRoute } from '@/records/routes/routeRows';

/** An invoice as the user types it, in any form. */
export interface ManualInvoiceDraft {
  /** Id of the registration name that issues the invoice. */
  readonly invoice_person: string;
  readonly invoice_person_label?: string;
  readonly invoice_number: string;
  /** As YYYY-MM-DD. */
  readonly invoice_date: string;
  readonly invoice_type: InvoiceCurrency;
  /** In the invoice's own currency. */
  readonly amount: string;
  /** The same amount in shillings, for an invoice in dollars. Its payments and balance are in shillings. */
  readonly amount_tzs?: string;
  readonly quantity?: string;
  readonly rate?: string;
}

export type InvoiceField = Exclude<keyof ManualInvoiceDraft, 'invoice_person_label'> | 'route_id';
/** In the order of the form. */
export type InvoiceFieldErrors = Readonly<Partial<Record<InvoiceField, string>>>;

/** One route in a batch of invoices. Missing fields come from the batch. */
export interface BatchInvoiceLine {
  readonly routeId: string;
  readonly routeLabel: string;
  readonly route?: JsonRecord;
  readonly selected?: boolean;
  readonly invoice_person?: string;
  readonly invoice_person_label?: string;
  readonly invoice_number: string;
  readonly amount: string;
  readonly amount_tzs: string;
}

export interface StoredInvoiceAmounts {
  readonly total_amount: number;
  readonly total_amount_usd: number;
}

type AmountFields = Pick<ManualInvoiceDraft, 'invoice_type' | 'amount' | 'amount_tzs'>;
type NumberAndAmounts = AmountFields & Pick<ManualInvoiceDraft, 'invoice_number'>;

const NUMBER_MISSING = { invoice_number: 'Invoice number is required.' };
const CUSTOMER_IS_PERSON = 40;

export function validateManualInvoiceDraft(draft: ManualInvoiceDraft): InvoiceFieldErrors {
  return {
    ...(!draft.invoice_person.trim() && { invoice_person: 'Invoice person is required.' }),
    ...(!draft.invoice_number.trim() && NUMBER_MISSING),
    ...(!isDay(draft.invoice_date) && { invoice_date: 'Invoice date is required.' }),
    ...amountErrors(draft),
    ...unreadableErrors(draft),
  };
}

/** Checks a corrected invoice. Without a registration name or a date, the saved ones stay. */
export function validateInvoiceFields(draft: NumberAndAmounts): InvoiceFieldErrors {
  return { ...(!draft.invoice_number.trim() && NUMBER_MISSING), ...amountErrors(draft) };
}

/** The form in the invoice list also asks for the route. */
export function validateInvoiceCreateForm(
  form: ManualInvoiceDraft & { readonly route_id: string },
): InvoiceFieldErrors {
  return {
    ...(!form.route_id.trim() && {
      route_id: 'Chagua route. Sahihi zaidi: Trips → Create Invoice kwenye route.',
    }),
    ...(!form.invoice_person.trim() && { invoice_person: 'Chagua invoice person kutoka orodha.' }),
    ...validateInvoiceFields(form),
    ...(!isDay(form.invoice_date) && { invoice_date: 'Tarehe inahitajika.' }),
    ...unreadableErrors(form),
  };
}

function amountErrors({ invoice_type, amount, amount_tzs }: AmountFields): InvoiceFieldErrors {
  return {
    ...(!isAboveZero(amount) && { amount: 'Amount must be greater than 0.' }),
    ...(invoice_type === 'usd' &&
      !isAboveZero(amount_tzs) && { amount_tzs: 'TZS amount is required for USD invoice.' }),
  };
}

function unreadableErrors({ quantity, rate }: ManualInvoiceDraft): InvoiceFieldErrors {
  return {
    ...(Number.isNaN(parseAmountInput(quantity)) && { quantity: UNREADABLE_AMOUNT }),
    ...(Number.isNaN(parseAmountInput(rate)) && { rate: UNREADABLE_AMOUNT }),
  };
}

function isDay(date: string): boolean {
  return date.trim() !== '' && readIsoDay(date) === date.trim();
}

/** Invoices are in whole shillings and dollars, so 0.4 counts as 0. */
function isAboveZero(amount: string | undefined): boolean {
  return parseWholeAmountInput(amount) > 0;
}

export function buildInvoicePostAmounts({ invoice_type, amount, amount_tzs }: AmountFields): StoredInvoiceAmounts {
  const [own, shillings] = [parseWholeAmountInput(amount), parseWholeAmountInput(amount_tzs)];
  return invoice_type === 'usd'
    ? { total_amount: shillings, total_amount_usd: own }
    : { total_amount: own, total_amount_usd: 0 };
}

/** The invoice as the server expects it. Quantity and rate don't change its amount. */
export function buildInvoiceCreateRequest(draft: ManualInvoiceDraft, invoiceNumber: string): JsonRecord {
  return {
    invoice_person: draft.invoice_person.trim(),
    invoice_number: invoiceNumber,
    ...buildInvoicePostAmounts(draft),
    invoice_date: draft.invoice_date.trim(),
    quantity: parseAmountInput(draft.quantity) || 1,
    rate: parseAmountInput(draft.rate) || 1,
    invoice_type: draft.invoice_type,
  };
}

/** True if the line has its number, its amount and its company. */
export function batchInvoiceLineReadyToPost(
  line: BatchInvoiceLine,
  invoiceType: InvoiceCurrency,
  sharedInvoicePerson = '',
): boolean {
  return (
    line.selected !== false &&
    (line.invoice_person?.trim() || sharedInvoicePerson.trim()) !== '' &&
    line.invoice_number.trim() !== '' &&
    isAboveZero(line.amount) &&
    (invoiceType !== 'usd' || isAboveZero(line.amount_tzs))
  );
}

/** Asks the user to check the invoice if the route's customer isn't the company on the invoice. */
export function invoicePersonRouteCustomerHint(
  route: JsonRecord | null | undefined,
  personLabel: string,
): string | null {
  const label = personLabel.trim();
  const customer = readCustomerFromDashboardRoute(route);
  if (!label || !customer || nameMatchScore(label, customer) >= CUSTOMER_IS_PERSON) return null;
  return `Mteja wa route (${customer}) ni tofauti na invoice person (${label}). Thibitisha invoice person ni sahihi.`;
}
