/*
 * Turns invoice records into the texts of a card, a payment history with running balances, and a
 * one-line preview. The card's own fields come from the normalized row, while the history is built
 * from the raw row. Payments are sorted by date before they are summed, because each balance
 * depends on those before it. The finished history then also supplies the card's line of payment
 * dates. The dash in NONE is both shown and compared against, so a missing value must use that
 * constant and no other text.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { SHORT_MONTHS } from '@/core/time/businessTime';

import { cell, moneyCellTzs, moneyCellUsd, parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import {
  readInvoiceCustomerName,
  readInvoiceDate,
  readInvoiceNumberOrId,
  readInvoicePersonDisplayName,
  readInvoiceTruckNumber,
} from '@/records/invoices/invoiceParties';
import {
  isSyntheticPayment,
  readInvoiceTransactionsWithFallback,
  sortTransactionsChrono,
  transactionDateYmd,
  transactionPaymentLabel,
} from './paymentLines';

/** One payment on an invoice, with what was paid and left after it. */
export interface RegistrationInvoiceUiPayment {
  /**
   * Counts from 1, in order of date.
   */
  readonly index: number;
  readonly dateDisplay: string;
  /**
   * A dash only when the amount is exactly zero, so a negative amount is shown.
   */
  readonly amountTzs: string;
  /**
   * A dash unless the amount is above zero.
   */
  readonly amountUsd: string;
  readonly paymentKind: string;
  readonly note: string;
  /**
   * The sum of this payment and those before it.
   */
  readonly cumulativeTzs: string;
  readonly cumulativeUsd: string;
  /**
   * Never below zero, and a dash if the invoice has no readable total.
   */
  readonly remainingTzs: string;
  readonly remainingUsd: string;
  /** Without an id, the payment can't be corrected or deleted. */
  readonly transactionId?: string;
  /**
   * Such an entry has no transactionId, and the list of payment dates leaves it out.
   */
  readonly synthetic: boolean;
}

/** The texts on an invoice's card. */
export interface RegistrationInvoiceUiCard {
  readonly titleLine: string;
  readonly subtitleLine: string;
  readonly customer: string;
  readonly truck: string;
  /**
   * Empty if both ends are unknown. If one is known, a dash stands for the other.
   */
  readonly routeLine: string;
  readonly billedToLine: string;
  readonly invoiceType: string;
  readonly totalTzs: string;
  readonly paidTzs: string;
  readonly unpaidTzs: string;
  readonly totalUsd: string;
  readonly paidUsd: string;
  readonly unpaidUsd: string;
  /**
   * Undefined when there is no list of payments to date and no single payment with a usable day on
   * the invoice.
   */
  readonly headlinePaymentDatesLine?: string;
  readonly payments: readonly RegistrationInvoiceUiPayment[];
}

const NONE = '—';
/**
 * The invoice's own fields for the day of payment, used only when there is no list of several
 * payments.
 */
const PAID_ON = fieldList('payment_date', 'paid_at');

export function buildRegistrationInvoiceUiCards(rows: readonly JsonRecord[]): readonly RegistrationInvoiceUiCard[] {
  return rows.map((row) => {
    const invoice = normalizeInvoiceListRow(row);
    const number = readInvoiceNumberOrId(invoice);
    const date = formatYmdOrIsoFriendly(readInvoiceDate(invoice));
    const status = cell(invoice, 'status');
    const [from, to] = [cell(invoice, 'route_from'), cell(invoice, 'route_to')];
    // Takes the raw row, not the normalized invoice that the other fields use.
    const payments = buildInvoicePaymentHistory(row);
    return {
      titleLine: joinFilled(['Invoice', number], ' '),
      subtitleLine:
        joinFilled([date !== NONE && `Invoice date: ${date}`, status && `Status: ${status}`], ' · ') || NONE,
      customer: readInvoiceCustomerName(invoice),
      truck: readInvoiceTruckNumber(invoice),
      routeLine: from || to ? `Route: ${from || NONE} → ${to || NONE}` : '',
      billedToLine: readInvoicePersonDisplayName(invoice),
      invoiceType: cell(invoice, 'invoice_type'),
      totalTzs: moneyCellTzs(invoice, 'total_amount') || NONE,
      paidTzs: moneyCellTzs(invoice, 'paid_amount') || NONE,
      unpaidTzs: moneyCellTzs(invoice, 'unpaid_amount') || NONE,
      totalUsd: moneyCellUsd(invoice, 'total_amount_usd') || NONE,
      paidUsd: moneyCellUsd(invoice, 'paid_amount_usd') || NONE,
      unpaidUsd: moneyCellUsd(invoice, 'unpaid_amount_usd') || NONE,
      headlinePaymentDatesLine: paidOnLine(invoice, payments),
      payments,
    };
  });
}

/** The payments on an invoice, the oldest first, each with the balance after it. */
export function buildInvoicePaymentHistory(invoice: JsonRecord): readonly RegistrationInvoiceUiPayment[] {
  // Null means that no total could be read, which differs from a total of zero: the first leaves
  // the balance as a dash, the second shows it as zero.
  const totalTzs = parseMoneyForExport(invoice.total_amount);
  const totalUsd = parseMoneyForExport(invoice.total_amount_usd);
  // Running sums that the callback below changes, so it has to go through the payments in sorted
  // order.
  let [paidTzs, paidUsd] = [0, 0];
  return sortTransactionsChrono(readInvoiceTransactionsWithFallback(invoice)).map((payment, place) => {
    // An unreadable amount counts as zero, so one bad payment doesn't spoil the sums after it.
    const tzs = parseMoneyForExport(payment.amount_paid) ?? 0;
    const usd = parseMoneyForExport(payment.amount_paid_usd) ?? 0;
    // With a total of 1,000 and payments of 400 and 700, the sums are 400 and 1,100, and what
    // remains is 600 and then 0.
    paidTzs += tzs;
    paidUsd += usd;
    const synthetic = isSyntheticPayment(payment);
    return {
      index: place + 1,
      dateDisplay: formatYmdOrIsoFriendly(transactionDateYmd(payment)),
      amountTzs: tzs === 0 ? NONE : formatMoneyWhole(tzs),
      amountUsd: usd > 0 ? formatMoneyWhole(usd, 'USD') : NONE,
      paymentKind: transactionPaymentLabel(payment),
      note: cell(payment, 'description'),
      cumulativeTzs: paidTzs > 0 ? formatMoneyWhole(paidTzs) : NONE,
      cumulativeUsd: paidUsd > 0 ? formatMoneyWhole(paidUsd, 'USD') : NONE,
      remainingTzs: totalTzs === null ? NONE : formatMoneyWhole(Math.max(0, totalTzs - paidTzs)),
      remainingUsd: totalUsd === null ? NONE : formatMoneyWhole(Math.max(0, totalUsd - paidUsd), 'USD'),
      transactionId: synthetic ? undefined : cell(payment, 'id') || undefined,
      synthetic,
    };
  });
}

function paidOnLine(invoice: JsonRecord, payments: readonly RegistrationInvoiceUiPayment[]): string | undefined {
  // Synthetic entries don't count towards several payments.
  const real = payments.filter(({ synthetic }) => !synthetic);
  if (real.length > 1) {
    // Unknown days are dropped, but two payments on the same day list it twice.
    const days = real.map(({ dateDisplay }) => dateDisplay).filter((day) => day !== NONE);
    return `Payments on: ${days.join('; ')}`;
  }
  // Ten characters hold the day and cut off a time behind it.
  const last = firstFilledText(invoice, PAID_ON).slice(0, 10);
  const isDay = /^\d{4}-\d\d-\d\d$/.test(last);
  // Counts all entries, so a single synthetic one is enough. The day comes from the invoice, not
  // from the payment. One real payment beside a synthetic one gives no line.
  return payments.length === 1 && isDay ? `Last recorded on invoice: ${formatYmdOrIsoFriendly(last)}` : undefined;
}

/** Formats 2026-03-05 as "5 Mar 2026". Other text stays as it is. */
export function formatYmdOrIsoFriendly(text: string): string {
  // Cuts "2026-03-05T10:00" to its day. Text that isn't a date is also trimmed and cut to ten
  // characters, and empty text becomes a dash.
  const day = text.trim().slice(0, 10);
  const [, year, month, date] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(day) ?? [];
  // Month 03 is at index 2. Month 00 or 13, or text that didn't match, finds no name, so the text
  // is returned undated.
  const name = SHORT_MONTHS[Number(month) - 1];
  // The length of the month isn't checked: 2026-02-31 becomes "31 Feb 2026".
  const isDate = name && Number(date) >= 1 && Number(date) <= 31;
  return isDate ? `${Number(date)} ${name} ${year}` : day || NONE;
}

/** An invoice in one line. */
export function formatInvoiceRowForRegistrationPreview(row: JsonRecord): string {
  const invoice = normalizeInvoiceListRow(row);
  const [total, unpaid] = [moneyCellTzs(invoice, 'total_amount'), moneyCellTzs(invoice, 'unpaid_amount')];
  // Number and day fall back on a dash, so those two places are always filled. The day stays as
  // 2026-03-05 here, and only the TZS amounts are given.
  return joinFilled(
    [
      readInvoiceNumberOrId(invoice) || NONE,
      readInvoiceDate(invoice).slice(0, 10) || NONE,
      readInvoiceCustomerName(invoice),
      readInvoiceTruckNumber(invoice),
      total && `Total ${total}`,
      unpaid && `Unpaid ${unpaid}`,
      cell(invoice, 'status'),
    ],
    '  ·  ',
  );
}
