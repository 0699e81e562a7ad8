import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import {
  draftMissingField,
  formatInvoicePaymentSummary,
  type InvoicePaymentDraft,
  paidText,
  readPaymentDraft,
} from '../invoice-payment/paymentDraft';

export type PaymentSource = Pick<
  InvoicePaymentDraft,
  'paymentType' | 'accountId' | 'accountLabel' | 'supplierId' | 'supplierLabel'
>;

/** By the number of an invoice. */
export type SourceOf = Readonly<Partial<Record<string, PaymentSource>>>;

/** Several invoices that one yes pays. What stands beside them holds for all. */
export type BatchPaymentDraft = PaymentSource & {
  readonly payments: readonly InvoicePaymentDraft[];
  /** "HL one into harbo dollars, QT one into QIM dollars" */
  readonly sourceOf?: SourceOf;
  readonly paymentDate: string;
  readonly note?: string;
};

/** Nothing is left of an account where a supplier has taken its place, and the other way round. */
export function sourceIn(draft: PaymentSource): PaymentSource {
  const { paymentType, accountId, accountLabel, supplierId, supplierLabel } = draft;
  const account = paymentType === 'supplier' ? {} : { accountId, accountLabel };
  const supplier = paymentType === 'bank' ? {} : { supplierId, supplierLabel };
  const nobody = { accountId: undefined, accountLabel: undefined, supplierId: undefined, supplierLabel: undefined };
  return { paymentType, ...nobody, ...account, ...supplier };
}

/** Each as if it were paid alone. */
export function paymentsOf(draft: BatchPaymentDraft): readonly InvoicePaymentDraft[] {
  const { payments, sourceOf = {}, paymentDate, note } = draft;
  return payments.map((payment) => ({
    ...payment,
    ...sourceIn(sourceOf[payment.invoiceNumber ?? ''] ?? draft),
    paymentDate,
    note,
  }));
}

const keyOf = ({ paymentType, accountId, accountLabel, supplierId, supplierLabel }: PaymentSource) =>
  [paymentType, accountId ?? accountLabel, supplierId ?? supplierLabel].join();

/** The draft with these payments, and with what is alike in them said once. */
export function withPayments(draft: BatchPaymentDraft, payments: readonly InvoicePaymentDraft[]): BatchPaymentDraft {
  const [first] = payments;
  const isOne = new Set(payments.map(keyOf)).size === 1;
  return isOne && first
    ? { ...draft, payments, ...sourceIn(first), sourceOf: undefined }
    : {
        ...draft,
        payments,
        sourceOf: Object.fromEntries(payments.map((each) => [each.invoiceNumber ?? '', sourceIn(each)])),
      };
}

export function readBatchPayment(stored: JsonRecord): BatchPaymentDraft {
  const { sourceOf } = stored;
  return {
    ...sourceIn(readPaymentDraft(stored)),
    payments: recordsIn(stored.payments).map(readPaymentDraft),
    sourceOf: isJsonRecord(sourceOf)
      ? Object.fromEntries(
          Object.entries(sourceOf).flatMap(([number, source]) =>
            isJsonRecord(source) ? [[number, sourceIn(readPaymentDraft(source))]] : [],
          ),
        )
      : undefined,
    paymentDate: fieldText(stored.paymentDate) || businessDay(),
    note: fieldText(stored.note) || undefined,
  };
}

export function missingOfBatch(draft: BatchPaymentDraft): string | null {
  const missing = paymentsOf(draft).map(draftMissingField);
  return missing.length === 0 ? 'invoice' : (missing.find(Boolean) ?? null);
}

/** "HL-0370 · Tanganyika Lake Traders — TZS 2,700,000". Of a part, with what is owed. */
export function paymentLine(payment: InvoicePaymentDraft): string {
  const { invoiceLabel = '', invoiceNumber } = payment;
  const [name, owed = ''] = invoiceLabel.split(' · salio ');
  const paid = paidText(payment);
  const isPart = owed !== '' && !paid.startsWith(owed);
  return `${name || invoiceNumber} — ${paid}${isPart ? ` (inadaiwa ${owed})` : ''}`;
}

function totalText(payments: readonly InvoicePaymentDraft[]): string {
  const sum = (amounts: readonly (number | undefined)[]) => amounts.reduce<number>((all, each) => all + (each ?? 0), 0);
  const shillings = sum(payments.map(({ amount, amountUsd }) => (amountUsd ? 0 : amount)));
  const dollars = sum(payments.map(({ amountUsd }) => amountUsd));
  return [shillings > 0 && formatMoneyWhole(shillings), dollars > 0 && formatMoneyWithCents(dollars, 'USD')]
    .filter(Boolean)
    .join(' + ');
}

/** What is paid, line by line: none is booked that isn't read here. */
export function formatBatchPayment(draft: BatchPaymentDraft): string {
  const payments = paymentsOf(draft);
  const [only, another] = payments;
  if (only && !another) return formatInvoicePaymentSummary(only);
  const isOne = new Set(payments.map(keyOf)).size === 1;
  const source = ({ paymentType, accountLabel, supplierLabel }: PaymentSource) =>
    paymentType === 'bank' ? `Benk: ${accountLabel}` : `Supplier: ${supplierLabel}`;
  return [
    `Malipo ya invoice ${payments.length}:`,
    ...payments.map((payment) => `• ${paymentLine(payment)}${isOne ? '' : ` → ${source(payment)}`}`),
    `Jumla: ${totalText(payments)}`,
    ...(isOne && only ? [source(only)] : []),
    `Tarehe: ${draft.paymentDate}`,
    ...(draft.note ? [`Maelezo: ${draft.note}`] : []),
  ].join('\n');
}

/** Payments that were ordered each for itself; null where a day or a note is only that of one. */
export function asBatch(payments: readonly InvoicePaymentDraft[]): BatchPaymentDraft | null {
  const [{ paymentDate, note } = { paymentDate: '' }] = payments;
  const isAlike = payments.every((payment) => payment.paymentDate === paymentDate && payment.note === note);
  const isEachOnce = new Set(payments.map(({ invoiceId }) => invoiceId)).size === payments.length;
  return isAlike && isEachOnce ? withPayments({ payments, paymentDate, note }, payments) : null;
}
