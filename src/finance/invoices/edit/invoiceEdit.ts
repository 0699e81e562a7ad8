import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { changedFields } from '@/core/json/sentFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import type { InvoiceCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { buildInvoicePostAmounts } from '@/records/invoices/new-invoices/manualInvoice';

/** The fields of an invoice that users can edit. */
export interface InvoiceEditDraft {
  readonly invoice_number: string;
  readonly invoice_type: InvoiceCurrency;
  readonly amount: string;
  readonly amount_tzs: string;
  readonly invoice_date: string;
  readonly status: string;
}

const TOTAL = fieldList('total_amount', 'amount');
const DATE = fieldList('invoice_date', 'date');

export function buildInvoiceEditDraft(invoice: JsonRecord): InvoiceEditDraft {
  const invoice_type = readInvoiceCurrency(invoice);
  const total = firstPresent(invoice, TOTAL);
  const shillings = amountText(total);
  return {
    invoice_number: fieldText(invoice.invoice_number),
    invoice_type,
    // A missing USD amount stays empty and is never filled with the TZS amount.
    ...(invoice_type === 'usd'
      ? { amount: amountText(invoice.total_amount_usd), amount_tzs: shillings }
      : { amount: shillings || fieldText(total), amount_tzs: '' }),
    invoice_date: firstPresentText(invoice, DATE),
    status: fieldText(invoice.status ?? 'open'),
  };
}

function amountText(value: unknown): string {
  const amount = amountOrZero(value);
  return amount > 0 ? formatWhole(amount) : '';
}

/** Only what the user has changed, so that no colleague's change is undone. */
export function buildInvoiceEditRequest(opened: InvoiceEditDraft, draft: InvoiceEditDraft): JsonRecord {
  const changes = changedFields(fieldsOf(opened), fieldsOf(draft));
  // Some TZS invoices repeat their amount in the USD field, which would now be wrong.
  const hasOtherShillings = draft.invoice_type === 'tzs' && 'total_amount' in changes;
  return hasOtherShillings ? { ...changes, total_amount_usd: 0 } : changes;
}

/** Every invoice needs a date and a status. If the user clears one, the saved value stays. */
function fieldsOf(draft: InvoiceEditDraft): JsonRecord {
  const [invoice_date, status] = [draft.invoice_date.trim(), draft.status.trim()];
  return {
    invoice_number: draft.invoice_number.trim(),
    invoice_type: draft.invoice_type,
    ...buildInvoicePostAmounts(draft),
    ...(invoice_date && { invoice_date }),
    ...(status && { status }),
  };
}
