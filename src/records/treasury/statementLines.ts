import { fieldText, isJsonRecord, isNoValue, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero, amountValue, roundToCents } from '@/core/money/amounts';

import { readFirstTimestamp } from '../rowDates';
import { isInvoicePaymentCategory, normalizeStatementCategory } from './statementCategory';
import { mergeReferenceDisplayIntoBankRow, readReferenceDisplay } from './statementReference';

/** One line of a bank or cash account's statement, in the same form for all servers. */
export interface AccountStatementLine {
  /** The server's record, with the facts from its `reference_display` added. */
  readonly record: JsonRecord;
  readonly date: string;
  readonly category: string;
  readonly type: string;
  readonly status: string;
  readonly isInvoicePayment: boolean;
  readonly isCredit: boolean;
  /** Never negative, see `isCredit`. */
  readonly amount: number;
  /** The account's balance after this line. Null if the line isn't posted. */
  readonly balance: number | null;
  readonly customer: string;
  readonly invoiceNumber: string;
  readonly truck: string;
  readonly counterparty: string;
  readonly reference: string;
}

const DATE = fieldList('date', 'created_at');
const TYPE = fieldList('transaction_type', 'type');
const CUSTOMER = fieldList('customer_name', 'customerName');
const CUSTOMER_RECORD = fieldList('customer_name', 'customerName', 'name', 'company');
const INVOICE_NUMBER = fieldList('invoice_number', 'invoiceNumber', 'invoice.invoice_number', 'invoice.invoiceNumber');
const TRUCK = fieldList(
  'truck_registration_number',
  'truckRegistrationNumber',
  'truck_reg_number',
  'truck_number',
  'truck_no',
  'registration_number',
  'registrationNumber',
  'truck.registration_number',
  'truck.registrationNumber',
  'truck.truck_number',
  'truck.truckNumber',
  'truck.truck_no',
);
const REFERENCE = fieldList('reference');
const COUNTERPARTY_DETAIL = fieldList('counterparty_detail', 'counterpartyDetail');
const MONEY_OUT = ['withdraw', 'transfer_out', 'supplier_topup', 'bank_charge'];
const NOT_POSTED = ['pending', 'failed', 'fail', 'cancelled', 'canceled', 'rejected', 'void'];

/** Oldest first, each with the balance after it. If the server sends a balance, it replaces ours. */
export function readAccountStatementLines(
  lines: readonly JsonRecord[],
  openingBalance = 0,
): readonly AccountStatementLine[] {
  let balance = openingBalance;
  return sortBankStatementRowsForDisplay(lines).map((record) => {
    const isCredit = rowIsCredit(record);
    const amount = Math.abs(amountOrZero(record.amount));
    const isPosted = lineMovesBalance(record);
    if (isPosted) balance = serverBalance(record) ?? roundToCents(isCredit ? balance + amount : balance - amount);
    const line = {
      record,
      date: firstPresentText(record, DATE),
      category: fieldText(record.category),
      type: firstPresentText(record, TYPE),
      status: fieldText(record.status),
      isInvoicePayment: isInvoicePaymentCategory(record.category, record.type),
      isCredit,
      amount,
      balance: isPosted ? balance : null,
      customer: rowCustomerName(record),
      invoiceNumber: firstFilledText(record, INVOICE_NUMBER),
      truck: firstFilledText(record, TRUCK),
      counterparty: joinFilled([fieldText(record.supplier_name), firstFilledText(record, COUNTERPARTY_DETAIL)], ' · '),
    };
    return { ...line, reference: statementReference(line) };
  });
}

/** Lines of one day are sorted by when they were booked. Otherwise their balances would jump back and forth. */
export function sortBankStatementRowsForDisplay(lines: readonly JsonRecord[]): readonly JsonRecord[] {
  return lines
    .map((line) => ({
      record: mergeReferenceDisplayIntoBankRow(line),
      time: readFirstTimestamp(line, ['date', 'created_at']),
      booked: readFirstTimestamp(line, ['created_at']),
    }))
    .sort((a, b) => a.time - b.time || a.booked - b.booked)
    .map(({ record }) => record);
}

function rowIsCredit(line: JsonRecord): boolean {
  for (const direction of [line.transaction_type, line.type, line.direction]) {
    const word = String(direction).toLowerCase();
    if (word === 'credit' || word === 'debit') return word === 'credit';
  }
  // Some servers send neither a direction nor a minus sign, so the category counts too.
  return amountOrZero(line.amount) > 0 && !MONEY_OUT.includes(normalizeStatementCategory(line.category));
}

function lineMovesBalance({ affects_balance, posted, status }: JsonRecord): boolean {
  return !isNoValue(affects_balance) && !isNoValue(posted) && !NOT_POSTED.includes(fieldText(status).toLowerCase());
}

function serverBalance({ running_balance: balance }: JsonRecord): number | null {
  const value = fieldText(balance) ? amountValue(balance) : Number.NaN;
  return Number.isFinite(value) ? value : null;
}

function rowCustomerName(line: JsonRecord): string {
  const customer: unknown = Array.isArray(line.customer) ? line.customer[0] : line.customer;
  return firstFilledText(line, CUSTOMER) || firstFilledText(isJsonRecord(customer) ? customer : null, CUSTOMER_RECORD);
}

function statementReference(line: Omit<AccountStatementLine, 'reference'>): string {
  const display = readReferenceDisplay(line.record);
  // Ids mean nothing to users.
  const reference = firstFilledText(line.record, REFERENCE, looksLikeUuid);
  if (display || !line.isInvoicePayment) return display || reference;
  const { invoiceNumber, truck, customer } = line;
  const found = joinFilled([invoiceNumber && `Invoice ${invoiceNumber}`, truck && `Truck ${truck}`], ' · ');
  return found || (customer && `Customer: ${customer}`) || reference;
}
