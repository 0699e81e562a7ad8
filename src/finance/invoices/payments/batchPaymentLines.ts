import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { parseWholeAmountInput } from '@/core/money/amountTyping';
import { inferUsdToTshRateFromAmounts } from '@/core/money/exchange';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { calculateShillingVat, readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { readInvoiceCustomerName, readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import { invoiceListRowEligibleForBankVat18 } from '@/records/invoices/payments/invoicePayments';

import { readInvoiceId } from '../list/invoiceId';
import { calculateProportionalUsd, type DualAmountText, payableAmounts } from './paymentAmounts';
import { type InvoicePaymentLimit, splitTotalAmongInvoices } from './splitTotalAmongInvoices';

/** One of several invoices that are paid together. */
export interface InvoiceBatchPayRow extends InvoicePaymentLimit {
  readonly invoiceNo: string;
  readonly customer: string;
  readonly bankVat18Eligible: boolean;
  /** TZS invoices may repeat their amount in the USD field. The repeated amount is paid off in proportion. */
  readonly repeatedUsd: number;
}

export type BatchPaymentLines = Readonly<Record<string, DualAmountText>>;

const NOTHING: DualAmount = { tzs: 0, usd: 0 };

export function buildInvoiceBatchPayRow(invoice: JsonRecord): InvoiceBatchPayRow {
  const { tzs, usd } = payableAmounts(invoice);
  const isRepeated = usd === tzs && readInvoiceCurrency(invoice) === 'tzs';
  const id = readInvoiceId(invoice);
  return {
    id,
    invoiceNo: readInvoiceNumberOrId(invoice) || id,
    customer: readInvoiceCustomerName(invoice),
    tzs,
    usd: isRepeated ? 0 : usd,
    rate: inferUsdToTshRateFromAmounts(tzs, usd),
    repeatedUsd: isRepeated ? usd : 0,
    bankVat18Eligible: invoiceListRowEligibleForBankVat18(invoice),
  };
}

export function formatDualAmount({ tzs, usd }: DualAmount): DualAmountText {
  return { tzs: formatWhole(tzs), usd: formatWhole(usd) };
}

export function buildFullPaymentLines(rows: readonly InvoiceBatchPayRow[]): BatchPaymentLines {
  return Object.fromEntries(rows.map((row) => [row.id, formatDualAmount(row)]));
}

/** An empty field is 0. A text that isn't a number is NaN. */
export function parseLineAmounts(lines: BatchPaymentLines, { id }: InvoiceBatchPayRow): DualAmount {
  const { tzs, usd } = lines[id] ?? { tzs: '', usd: '' };
  return { tzs: parseWholeAmountInput(tzs), usd: parseWholeAmountInput(usd) };
}

export function calculateLinePayment(lines: BatchPaymentLines, row: InvoiceBatchPayRow): DualAmount {
  const { tzs, usd } = parseLineAmounts(lines, row);
  return row.repeatedUsd > 0
    ? { tzs, usd: calculateProportionalUsd(tzs, { tzs: row.tzs, usd: row.repeatedUsd }) }
    : { tzs, usd };
}

export function sumDualAmounts(amounts: readonly DualAmount[]): DualAmount {
  const sum = (values: readonly number[]) => values.reduce((all, value) => all + (value || 0), 0);
  return { tzs: sum(amounts.map(({ tzs }) => tzs)), usd: sum(amounts.map(({ usd }) => usd)) };
}

type Divided =
  | { readonly lines: BatchPaymentLines; readonly refusal?: undefined }
  | { readonly refusal: readonly [title: string, message: string] };

/** The typed total is divided exactly. The total in the other currency may be rounded. */
export function divideTypedTotal(
  rows: readonly InvoiceBatchPayRow[],
  typed: DualAmountText,
  typedIn: keyof DualAmount,
): Divided {
  const total = { tzs: parseWholeAmountInput(typed.tzs), usd: parseWholeAmountInput(typed.usd) };
  if (!(total.tzs > 0) && !(total.usd > 0)) {
    return { refusal: ['Enter a total', 'Type total TZS and/or total USD, then tap Divide to invoices.'] };
  }
  const caps = sumDualAmounts(rows);
  if (!(total.tzs <= caps.tzs && total.usd <= caps.usd)) {
    return { refusal: ['Total too high', `Cannot exceed combined unpaid (${formatPaymentLimit(caps)}).`] };
  }
  const shares = splitTotalAmongInvoices(rows, typedIn === 'tzs' ? { ...total, usd: 0 } : total);
  return { lines: Object.fromEntries(rows.map(({ id }) => [id, formatDualAmount(shares.get(id) ?? NOTHING)])) };
}

/** For example "TZS 3,750,000 · USD 1,500". */
export function formatPaymentLimit({ tzs, usd }: DualAmount): string {
  return joinFilled([formatMoneyWhole(tzs), usd > 0 && formatMoneyWhole(usd, 'USD')], ' · ');
}

/** Returns an error for the first invoice whose amount isn't a number or exceeds the unpaid balance. */
export function validateBatchPaymentLines(
  rows: readonly InvoiceBatchPayRow[],
  lines: BatchPaymentLines,
): string | null {
  for (const row of rows) {
    const { tzs, usd } = parseLineAmounts(lines, row);
    if (Number.isNaN(tzs) || Number.isNaN(usd)) return `Invoice ${row.invoiceNo}: enter valid amounts.`;
    if (tzs > row.tzs || usd > row.usd) {
      return `Invoice ${row.invoiceNo}: TZS/USD cannot exceed unpaid (TZS ${row.tzs}, USD ${row.usd}).`;
    }
  }
  return null;
}

/** Shows the total that will appear on the bank statement, and how much of it pays the invoices. */
export function invoiceBatchBankDepositNote(
  rows: readonly InvoiceBatchPayRow[],
  lines: BatchPaymentLines,
  withVat: boolean,
): readonly string[] {
  const amounts = rows.map((row) => parseLineAmounts(lines, row));
  const total = sumDualAmounts(amounts);
  if (total.tzs < 1 && total.usd < 1) return [];
  const eligible = sumDualAmounts(amounts.filter((_, place) => rows[place]?.bankVat18Eligible)).tzs;
  const hasVat = withVat && eligible > 0;
  const deposit = joinFilled(
    [
      `Bank deposit (statement credit) · ${formatMoneyWhole(total.tzs + (hasVat ? calculateShillingVat(eligible) : 0))}`,
      hasVat && `Net applied to TZS invoices: ${formatMoneyWhole(eligible)}`,
      total.usd > 0 && `USD on invoices: ${formatWhole(total.usd)}`,
    ],
    ' · ',
  );
  return [deposit, `Toward invoices · ${formatMoneyWhole(total.tzs)} · ${formatMoneyWhole(total.usd, 'USD')}`];
}
