import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedArrayQuiet } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { readInvoiceCustomerName, readInvoiceTruckNumber } from '@/records/invoices/invoiceParties';
import { isInvoicePaymentCategory } from '@/records/treasury/statementCategory';
import {
  mergeReferenceDisplayIntoBankRow,
  normalizeBankStatementReferenceKey,
} from '@/records/treasury/statementReference';

import { computeExpectedBankCreditFromInvoicePaymentTx, hasDepositVat } from './expectedBankCredit';

type ById = ReadonlyMap<string, JsonRecord>;

interface Sources {
  readonly payments: ById;
  readonly invoicesByNumber: ById;
  readonly invoicesById: ById;
}

const TRUCK = fieldList('truck_registration_number', 'truck_reg_number');
const INVOICE_ID = fieldList('id', 'invoice_id');

/**
 * Where to look for the details of a statement line: in the line itself, its payment, the payment's invoice and the
 * invoice list.
 */
const NUMBER_PLACES = fieldList(
  'line.invoice_number',
  'payment.invoice_number',
  'payment.invoice.invoice_number',
  'invoice.invoice_number',
);
const ID_PLACES = fieldList('line.invoice_id', 'payment.invoice_id', 'payment.invoice.id');
const SUPPLIER_PLACES = fieldList('line.supplier_name', 'payment.supplier.supplier_name');

/**
 * Adds to each customer payment on a statement what it was for, as far as the server knows, and corrects its amount to
 * what reached the bank.
 */
export async function enrichBankStatementRowsForExport(
  token: string,
  lines: readonly JsonRecord[],
): Promise<readonly JsonRecord[]> {
  const merged = lines.map(mergeReferenceDisplayIntoBankRow);
  const received = merged.filter(isInvoicePaymentLine);
  if (!token.trim() || received.length === 0) return merged;

  const listed = keyedPayments(await fetchAuthedArrayQuiet('/transactions', token));
  const needsInvoices = received.some((line) => lacksDetails(line) || !fieldText(line.invoice_id));
  const invoices = needsInvoices ? await fetchAuthedArrayQuiet('/reports/invoices', token) : [];
  const invoicesByNumber = keyed(invoices, ({ invoice_number: number }) => fieldText(number));

  // Only for payments missing from the list: one request for each invoice of a long statement would take minutes.
  const invoiceIds = received
    .filter(({ reference }) => !listed.has(normalizeBankStatementReferenceKey(reference)))
    .map((line) => {
      const known = invoicesByNumber.get(fieldText(line.invoice_number));
      return fieldText(line.invoice_id) || firstFilledText(known, INVOICE_ID);
    });
  const others = await Promise.all(
    [...new Set(invoiceIds)]
      .filter(Boolean)
      .map((id) => fetchAuthedArrayQuiet(apiPath`/transactions/invoices/${id}`, token)),
  );
  const sources = {
    payments: new Map([...listed, ...keyedPayments(others.flat())]),
    invoicesByNumber,
    invoicesById: keyed(invoices, (invoice) => firstFilledText(invoice, INVOICE_ID)),
  };
  return merged.map((line) => (isInvoicePaymentLine(line) ? completedLine(line, sources) : line));
}

function isInvoicePaymentLine({ category, type, transaction_type: direction }: JsonRecord): boolean {
  return isInvoicePaymentCategory(category, type ?? direction);
}

function lacksDetails(line: JsonRecord): boolean {
  return !fieldText(line.customer_name) || !fieldText(line.invoice_number) || !firstFilledText(line, TRUCK);
}

/** Finds records by their key. If two have the same key, the later one wins. Records without a key are left out. */
function keyed(records: readonly JsonRecord[], keyOf: (record: JsonRecord) => string): ById {
  return new Map(records.map((record) => [keyOf(record), record] as const).filter(([key]) => key));
}

function keyedPayments(payments: readonly JsonRecord[]): ById {
  return keyed(payments, ({ id }) => normalizeBankStatementReferenceKey(id));
}

function completedLine(line: JsonRecord, { payments, invoicesByNumber, invoicesById }: Sources): JsonRecord {
  const payment = payments.get(normalizeBankStatementReferenceKey(line.reference));
  const credited = payment ? withVatOfDeposit(line, payment) : line;
  if (!lacksDetails(line)) return credited;

  const known = { line, payment };
  const id = firstFilledText(known, ID_PLACES);
  const invoice = invoicesByNumber.get(firstFilledText(known, NUMBER_PLACES)) ?? invoicesById.get(id);
  const paid = payment && nestedRecord(payment, 'invoice');
  const ofInvoice = (read: (record: JsonRecord) => string) => (paid && read(paid)) || (invoice && read(invoice)) || '';
  const facts = {
    customer_name: fieldText(line.customer_name) || ofInvoice(readInvoiceCustomerName),
    invoice_number: firstFilledText({ ...known, invoice }, NUMBER_PLACES),
    invoice_id: id,
    truck_registration_number: firstFilledText(line, TRUCK) || ofInvoice(readInvoiceTruckNumber),
    supplier_name: firstFilledText(known, SUPPLIER_PLACES),
  };
  return { ...credited, ...Object.fromEntries(Object.entries(facts).filter(([, text]) => text)) };
}

/**
 * Adds the VAT only if the line shows the payment without VAT. Any other amount is already the full deposit, maybe in
 * another currency.
 */
function withVatOfDeposit(line: JsonRecord, payment: JsonRecord): JsonRecord {
  const expected = hasDepositVat(payment) ? computeExpectedBankCreditFromInvoicePaymentTx(payment) : null;
  const booked = Math.abs(amountOrZero(line.amount));
  const isWithoutVat = booked === 0 || Math.round(booked) === Math.round(amountOrZero(payment.amount_paid));
  return expected !== null && expected > booked && isWithoutVat ? { ...line, amount: expected } : line;
}
