import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { hasInvoiceTransactionData, readInvoiceTransactions, transactionDateYmd } from './paymentLines';

/** A payment that was sent, and the form it was sent from. */
export interface PaymentAttempt {
  readonly form: string;
  readonly fields: JsonRecord;
}

/** An invoice before a payment was sent. Later, the difference shows whether the payment was booked. */
export interface InvoiceSnapshot {
  readonly unpaid: DualAmount;
  /** Ids of the invoice's payments. Null if the server didn't send them. */
  readonly payments: readonly string[] | null;
}

/** A payment that the server may have booked or not. */
export interface UnconfirmedPayment {
  /** All attempts with the same key, of which the server books at most one. If two are equal, it's the first. */
  readonly tries: readonly PaymentAttempt[];
  readonly before: InvoiceSnapshot;
}

/** Reads what was saved on the device. */
export function readInvoiceSnapshot(stored: unknown): InvoiceSnapshot | null {
  if (!isJsonRecord(stored) || !isJsonRecord(stored.unpaid)) return null;
  const { tzs, usd } = stored.unpaid;
  return {
    unpaid: { tzs: parseMoneyDigitsOnly(tzs), usd: parseMoneyDigitsOnly(usd) },
    payments: Array.isArray(stored.payments) ? stored.payments.map(fieldText) : null,
  };
}

export function buildInvoiceSnapshot(invoice: JsonRecord): InvoiceSnapshot {
  const ids = readInvoiceTransactions(invoice).map(({ id }) => fieldText(id));
  return { unpaid: unpaidAmounts(invoice), payments: hasInvoiceTransactionData(invoice) ? ids : null };
}

/** The attempt that was booked, as the invoice shows. Null if none was. */
export function findBookedAttempt({ tries, before }: UnconfirmedPayment, invoice: JsonRecord): PaymentAttempt | null {
  const { payments, unpaid } = before;
  const isNew = ({ id }: JsonRecord) => !payments?.includes(fieldText(id));
  const added = payments && hasInvoiceTransactionData(invoice) ? readInvoiceTransactions(invoice).filter(isNew) : null;
  // No payment was added, so a lower balance has another reason.
  if (added?.length === 0) return null;
  const left = unpaidAmounts(invoice);
  return (
    findMatchingAttempt(tries, added ?? []) ??
    tries.find(({ fields }) => hasFallenBy(readPaymentAmounts(fields), unpaid, left)) ??
    null
  );
}

/** The attempt that the server's payment records are about. */
export function findMatchingAttempt(
  tries: readonly PaymentAttempt[],
  records: readonly JsonRecord[],
): PaymentAttempt | undefined {
  return (
    tries.find(({ fields }) => records.some((payment) => matchesSentPayment(payment, fields))) ??
    tries.find(({ fields }) =>
      records.some((payment) => isSameDualAmount(readPaymentAmounts(payment), readPaymentAmounts(fields))),
    )
  );
}

/** True if the payment record has everything that was sent. */
export function matchesSentPayment(payment: JsonRecord, sent: JsonRecord): boolean {
  const texts = ['account_id', 'supplier_id', 'description'] as const;
  return (
    isSameDualAmount(readPaymentAmounts(payment), readPaymentAmounts(sent)) &&
    transactionDateYmd(payment) === fieldText(sent.payment_date) &&
    texts.every((name) => !(name in sent) || fieldText(payment[name]) === fieldText(sent[name]))
  );
}

/** True if the balance has fallen by the paid amount. A currency in which nothing was owed doesn't count. */
function hasFallenBy(paid: DualAmount, before: DualAmount, now: DualAmount): boolean {
  const telling = (['tzs', 'usd'] as const).filter((currency) => paid[currency] > 0 && before[currency] > 0);
  return (
    telling.length > 0 && telling.every((currency) => now[currency] === Math.max(0, before[currency] - paid[currency]))
  );
}

export function readPaymentAmounts({ amount_paid, amount_paid_usd }: JsonRecord): DualAmount {
  return { tzs: parseMoneyDigitsOnly(amount_paid), usd: parseMoneyDigitsOnly(amount_paid_usd) };
}

function unpaidAmounts({ unpaid_amount, unpaid_amount_usd }: JsonRecord): DualAmount {
  return { tzs: parseMoneyDigitsOnly(unpaid_amount), usd: parseMoneyDigitsOnly(unpaid_amount_usd) };
}

export function isSameDualAmount(a: DualAmount, b: DualAmount): boolean {
  return a.tzs === b.tzs && a.usd === b.usd;
}
