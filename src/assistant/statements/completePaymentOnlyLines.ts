import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';
import { addCalendarDays } from '@/core/time/calendarDays';
import type {
  CustomerStatementLine,
  PaymentOnAccount,
} from '@/records/invoices/customer-statements/customerStatementLines';
import {
  findInvoicesByNumberQueryStrict,
  normalizeInvoiceNumberKey,
} from '@/records/invoices/numbers/invoiceNumberMatch';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { toMatchRow } from './checkedInvoice';

type Lines = readonly CustomerStatementLine[];
type Rows = readonly JsonRecord[];

/** Customers and books may state dates that are some days apart. */
const DAYS_APART = 3;

/** Finds payments that the books lack. Each booked payment counts for only one of them, if possible on the same day. */
function lacking(payments: readonly PaymentOnAccount[], booked: Rows, field: string): readonly PaymentOnAccount[] {
  const left = [...booked];
  const isLacking = (daysApart: number) => (payment: PaymentOnAccount) => {
    const { paid, paidOn } = payment;
    const at = left.findIndex((each) => {
      const day = fieldText(each.payment_date).slice(0, 10);
      const isNear =
        !paidOn || (day >= addCalendarDays(paidOn, -daysApart) && day <= addCalendarDays(paidOn, daysApart));
      return isNear && Math.abs(amountOrZero(each[field]) - paid) < 1;
    });
    if (at >= 0) left.splice(at, 1);
    return at < 0;
  };
  return payments.filter(isLacking(0)).filter(isLacking(DAYS_APART));
}

interface PaymentsAlone {
  readonly lines: Lines;
  /** Payments for invoices that the books don't have for this customer. */
  readonly unknown: Lines;
}

/** If the list has payments without the invoice itself, adds its amounts from the books. */
export async function completePaymentOnlyLines(lines: Lines, invoices: Rows, token: string): Promise<PaymentsAlone> {
  if (!lines.some(({ payments }) => payments)) return { lines, unknown: [] };
  const booked = await loadInvoicePayments(token);
  const unknown: CustomerStatementLine[] = [];
  const known = lines.flatMap((line) => {
    const { invoiceNumber, payments } = line;
    if (!payments) return line;
    const [found] = findInvoicesByNumberQueryStrict(invoices, invoiceNumber);
    if (!found) {
      unknown.push(line);
      return [];
    }
    const { totalUsd = 0, totalTzs = 0, unpaidUsd, unpaidTzs } = toMatchRow(found);
    const isInDollars = totalUsd > 0;
    const [total, unpaid] = isInDollars ? [totalUsd, unpaidUsd] : [totalTzs, unpaidTzs];
    const key = normalizeInvoiceNumberKey(invoiceNumber);
    const own = booked.filter((each) => normalizeInvoiceNumberKey(fieldText(each.invoice_number)) === key);
    const missing = lacking(payments, own, isInDollars ? 'amount_paid_usd' : 'amount_paid');
    const sum = missing.reduce((all, { paid }) => all + paid, 0);
    // A much larger sum was paid in another currency.
    const isOfInvoice = sum > 0 && sum <= unpaid * 2;
    const { paidOn, paidInto } = missing.at(-1) ?? {};
    const amounts = isInDollars ? { amount: undefined, amountUsd: total } : { amount: total, amountUsd: undefined };
    const paid = isOfInvoice ? { paid: total - unpaid + sum, paidOn, paidInto } : { paid: undefined };
    return { ...line, ...amounts, lacksCurrency: undefined, ...paid };
  });
  return { lines: known, unknown };
}

export function unknownPaymentsText(unknown: Lines): string {
  if (unknown.length === 0) return '';
  const sums = unknown.map(({ invoiceNumber, payments = [] }) =>
    [invoiceNumber, payments.map(({ paid }) => formatWithCents(paid)).join(' + ')].join(': '),
  );
  return `\n\n⚠️ Mteja amelipa invoice ambazo hazipo kwenye vitabu kwa jina lake. Muulize ni za nini: ${sums.join(', ')}.`;
}
