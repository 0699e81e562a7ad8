import { createSessionCheck } from '@/core/http/sessionEpoch';
import { getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { joinFilled } from '@/core/json/recordFields';
import { inferUsdToTshRateFromAmounts } from '@/core/money/exchange';
import { formatWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import type { DualAmount } from '@/records/invoices/invoiceBalance';
import { bookInvoicePayment } from '@/records/invoices/payments/bookInvoicePayment';
import type { OpenList } from '@/resource-list/contract/openList';
import { createRecordForms, NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { type ExplainedFailure, sendForm } from '@/resource-list/forms/sendForm';

import {
  type BatchPaymentLines,
  buildFullPaymentLines,
  calculateLinePayment,
  divideTypedTotal,
  formatDualAmount,
  type InvoiceBatchPayRow,
  sumDualAmounts,
  validateBatchPaymentLines,
} from './batchPaymentLines';
import { type DualAmountText, updateDualAmountText } from './paymentAmounts';
import {
  buildPaymentSourceFields,
  createInitialPaymentSource,
  isVatIncludedInDeposit,
  PAYMENT_FIELD_NAMES,
  type PaymentSourceDraft,
  validatePaymentSource,
} from './paymentSource';
import { earlierPaymentMessage, showUnpaidInvoices } from './savePayment';

export interface BatchPaymentDraft extends PaymentSourceDraft {
  readonly rows: readonly InvoiceBatchPayRow[];
  readonly lines: BatchPaymentLines;
  readonly amountMode: 'full' | 'split';
  readonly total: DualAmountText;
  /** The currency in which the user typed the total. The other one is calculated. */
  readonly totalIn: keyof DualAmount;
  /** Why the typed total couldn't be divided among the invoices. Null if it was. */
  readonly undivided: readonly [title: string, message: string] | null;
}

const FAILED = 'Batch payment failed';
const NO_TOTAL = { total: { tzs: '', usd: '' }, totalIn: 'usd', undivided: null } as const;

export const batchPaymentForms = createRecordForms<BatchPaymentDraft>('invoiceBatchPayment', {
  ...createInitialPaymentSource(),
  rows: [],
  lines: {},
  amountMode: 'full',
  ...NO_TOTAL,
});

const formOf = (list: OpenList) => batchPaymentForms.getForm(list, NEW_RECORD_ID);

export function openBatchPaymentForm(list: OpenList, rows: readonly InvoiceBatchPayRow[]): void {
  formOf(list).open({
    ...createInitialPaymentSource(),
    ...NO_TOTAL,
    amountMode: 'full',
    rows,
    lines: buildFullPaymentLines(rows),
  });
}

export function fillInvoiceBatchFullUnpaid(list: OpenList): void {
  const { rows } = formOf(list).state.draft;
  formOf(list).updateDraft({ amountMode: 'full', lines: buildFullPaymentLines(rows), undivided: null });
}

/** The invoices' amounts stay until the user types or divides a total. */
export function startInvoiceBatchSplit(list: OpenList): void {
  const { rows, total } = formOf(list).state.draft;
  const caps = sumDualAmounts(rows);
  formOf(list).updateDraft({
    amountMode: 'split',
    total: { tzs: total.tzs || formatWhole(caps.tzs), usd: total.usd || (caps.usd > 0 ? formatWhole(caps.usd) : '') },
  });
}

export function fillUnpaidTotal(list: OpenList): void {
  typeTotals(list, formatDualAmount(sumDualAmounts(formOf(list).state.draft.rows)), 'usd');
}

export function calculateAverageExchangeRate(rows: readonly InvoiceBatchPayRow[]): number | null {
  const caps = sumDualAmounts(rows);
  return inferUsdToTshRateFromAmounts(caps.tzs, caps.usd);
}

/** Calculates the other total at the average rate of all invoices, and divides both among them. */
export function changeBatchPaymentTotal(list: OpenList, currency: keyof DualAmount, text: string): void {
  const { rows, total } = formOf(list).state.draft;
  typeTotals(list, updateDualAmountText(total, currency, text, calculateAverageExchangeRate(rows)), currency);
}

function typeTotals(list: OpenList, total: DualAmountText, totalIn: keyof DualAmount): void {
  const { rows } = formOf(list).state.draft;
  const { refusal: undivided = null, ...divided } = divideTypedTotal(rows, total, totalIn);
  formOf(list).updateDraft({ total, totalIn, undivided, ...divided });
}

export function divideInvoiceBatchTotals(list: OpenList): void {
  const { total, totalIn } = formOf(list).state.draft;
  typeTotals(list, total, totalIn);
  const { undivided } = formOf(list).state.draft;
  if (undivided) void showAlert(...undivided);
}

export function changeBatchPaymentLine(
  list: OpenList,
  row: InvoiceBatchPayRow,
  currency: keyof DualAmount,
  text: string,
): void {
  const { lines } = formOf(list).state.draft;
  const line = updateDualAmountText(lines[row.id] ?? formatDualAmount(row), currency, text, row.rate);
  formOf(list).updateDraft({ lines: { ...lines, [row.id]: line } });
}

type EarlierText = ReturnType<typeof earlierPaymentMessage>;

interface PaidBatch {
  readonly paid: number;
  /** Numbers of the invoices whose payment wasn't recorded. */
  readonly failed: readonly string[];
  /** Numbers of the invoices whose payment may have been recorded. */
  readonly unconfirmed: readonly string[];
  /** Messages about earlier unconfirmed payments that turned out to be saved. */
  readonly earlier: readonly EarlierText[];
}

/** Checks all amounts before anything is sent. One invalid amount stops the whole payment. */
function refusalOf(draft: BatchPaymentDraft): readonly [title: string, message: string] | null {
  const { rows, lines, amountMode, undivided } = draft;
  const [missing] = Object.values(validatePaymentSource(draft));
  if (missing) return ['Missing', missing];
  if (amountMode === 'split' && undivided) return undivided;
  const wrongLine = validateBatchPaymentLines(rows, lines);
  if (wrongLine) return ['Invalid amount', wrongLine];
  const isEmpty = !rows.some((row) => isPayment(calculateLinePayment(lines, row)));
  return isEmpty ? ['Nothing to pay', 'Selected invoices have no unpaid balance.'] : null;
}

export async function submitBatchPayment(list: OpenList): Promise<void> {
  const form = formOf(list);
  const { draft, isOpen } = form.state;
  if (!isOpen) return;
  form.showErrors(validatePaymentSource(draft));
  const refusal = refusalOf(draft);
  if (refusal) {
    void showAlert(...refusal);
    return;
  }
  const earlier: EarlierText[] = [];
  let nothingPaid: ExplainedFailure | undefined;
  await sendForm(list, {
    form,
    fieldNames: PAYMENT_FIELD_NAMES,
    async send(token, key): Promise<PaidBatch> {
      const result = await payInTurn(token, key, draft);
      if (result.paid + result.earlier.length > 0) return result;
      const [title, message] = describeBatch(result);
      nothingPaid = { title, message };
      // After an error, the window stays open.
      throw new Error(message);
    },
    // Also runs if only earlier payments were found, because the window's amounts don't include them.
    saved(result) {
      earlier.push(...result.earlier);
      showUnpaidInvoices(list);
    },
    success: describeBatch,
    explain: () => nothingPaid,
    failure: [FAILED, 'Could not record payment.'],
  });
  for (const text of earlier) void showAlert(...text);
}

function describeBatch({ paid, failed, unconfirmed }: PaidBatch): readonly [title: string, message: string] {
  if (failed.length + unconfirmed.length === 0) {
    return ['Success', `Batch payment completed. Paid ${paid} invoice(s).`];
  }
  const known = [
    paid > 0 && `Paid ${paid} invoice(s).`,
    failed.length > 0 && `${paid > 0 ? 'Failed to post' : 'Failed invoices'}: ${failed.join(', ')}`,
  ];
  const unknown =
    unconfirmed.length > 0 && `Unconfirmed: ${unconfirmed.join(', ')}. Look at the list before you pay again.`;
  const message = joinFilled([joinFilled(known, ' '), unknown], '\n');
  if (paid > 0) return ['Partial success', message];
  return [unknown ? 'Not confirmed' : FAILED, message];
}

function isPayment({ tzs, usd }: DualAmount): boolean {
  return tzs > 0 || usd > 0;
}

/** An earlier payment that is still unconfirmed keeps the invoice from being paid now. */
function hasUnconfirmedPayment({ id }: InvoiceBatchPayRow): boolean {
  return getUnconfirmedSubmissions().some(({ records }) => records.includes(`invoice:${id}`));
}

async function payInTurn(token: string, key: string, draft: BatchPaymentDraft): Promise<PaidBatch> {
  const checkSession = createSessionCheck();
  const shared = buildPaymentSourceFields(draft);
  const failed: string[] = [];
  const unconfirmed: string[] = [];
  const earlier: EarlierText[] = [];
  let paid = 0;
  for (const row of draft.rows) {
    const amounts = calculateLinePayment(draft.lines, row);
    if (!isPayment(amounts)) continue;
    checkSession();
    const fields = {
      ...shared,
      include_vat_on_bank_deposit: isVatIncludedInDeposit(draft) && row.bankVat18Eligible,
      amount_paid: amounts.tzs,
      amount_paid_usd: amounts.usd,
    };
    try {
      const booked = await bookInvoicePayment(token, row.id, {
        fields,
        file: null,
        form: `${key} ${row.id}`,
        invoiceName: row.invoiceNo,
      });
      if (booked.isEarlier) {
        failed.push(row.invoiceNo);
        earlier.push(earlierPaymentMessage(booked, row.invoiceNo));
      } else paid += 1;
    } catch (error) {
      // The key stays the same, so that a retry first checks whether this payment was saved.
      (isUnconfirmedWriteError(error) || hasUnconfirmedPayment(row) ? unconfirmed : failed).push(row.invoiceNo);
    }
  }
  return { paid, failed, unconfirmed, earlier };
}
