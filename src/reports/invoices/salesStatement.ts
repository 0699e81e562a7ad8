/*
 * Builds the sales workbook of one registration name: a summary sheet, then a sheet per customer
 * with its payment lines and a footer on what is still owed. Invoices are normalized, grouped by
 * customer and passed to `customerSales`, which returns both the finished rows and a list of
 * figures. The summary is made from those figures, so its rows can only be built after all
 * customers are done, although its title is reserved first. VAT is taken on the invoice total of
 * shilling invoices, repeated on each payment line, but counted once per invoice in the sums.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatWhole } from '@/core/money/moneyText';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { parseMoneyForExport } from '@/records/invoices/invoiceCells';
import { normalizeInvoiceListRow } from '@/records/invoices/invoiceListRow';
import { readInvoiceNumberOrId } from '@/records/invoices/invoiceParties';
import {
  invoiceHasOutstanding,
  readInvoiceTransactionsWithFallback,
  sortTransactionsChrono,
  transactionDateYmd,
  transactionPaidViaKind,
  transactionPaidViaName,
  transactionPaymentLabel,
} from '@/records/invoices/payments/paymentLines';
import { formatExportDateCell, formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { amountCell, type ReportCell, type ReportRow, type ReportSheet } from '@/reports/writers/reportModel';

import {
  allocateUniqueExcelSheetTitle,
  computeInvoiceExportVatTzs,
  customerGroupKey,
  customerNameCell,
  groupInvoices,
  invoiceExportDate,
  routeFrom,
  routeName,
  routeTo,
  truckPlate,
} from './exportCells';

/** The invoices of one registration name. Days are YYYY-MM-DD. An empty day means no limit on that side. */
export interface SalesStatement {
  readonly items: readonly JsonRecord[];
  readonly registrationLabel: string;
  readonly dateFrom: string;
  readonly dateTo: string;
  /** Adds VAT to shilling invoices, only in the exported file. */
  readonly includeVatOnTzsInvoices: boolean;
}

/**
 * Worked out once per invoice and used twice: for the payment lines and for the footer.
 */
interface SoldInvoice {
  readonly invoice: JsonRecord;
  readonly number: string;
  readonly payments: readonly JsonRecord[];
  /** Amount without VAT, the VAT, and the total. Null for an invoice without VAT. */
  readonly vat: readonly [number, number, number] | null;
}

/**
 * `figures` is a plain list of numbers, so `added` can sum invoices into a customer and customers
 * into the total in the same way.
 */
interface CustomerSales {
  readonly name: string;
  /** Number of invoices, number of payment lines, then the sums of all amount columns. */
  readonly figures: readonly number[];
  readonly rows: readonly ReportRow[];
}

/**
 * The order must match `SUMMARY_HEADER` after its first three columns, because sums find their
 * column by position alone.
 */
const AMOUNTS = [
  'total_amount',
  'paid_amount',
  'unpaid_amount',
  'total_amount_usd',
  'paid_amount_usd',
  'unpaid_amount_usd',
];
const SUMMARY_HEADER = [
  'Customer',
  'Invoices',
  'Payment lines',
  'Invoice total TZS',
  'Paid TZS',
  'Unpaid TZS',
  'Invoice total USD',
  'Paid USD',
  'Unpaid USD',
];
const SUMMARY_VAT_HEADER = [
  'VAT base TZS (TZS invoices)',
  'VAT 18% TZS (export only)',
  'Total inc. VAT TZS (export only)',
];
/**
 * `VAT_HEADER` follows if VAT is on, then `PAYMENT_HEADER`. `paymentLines` has to fill its cells
 * in that order.
 */
const INVOICE_HEADER = ['Invoice date', 'Invoice number', 'Truck number', 'Customer', 'Route name', 'From', 'To'];
const VAT_HEADER = ['Invoice amount TZS', 'VAT 18% TZS (export only)', 'Total inc. VAT TZS (export only)'];
const PAYMENT_HEADER = [
  'Payment amount TZS',
  'Payment amount USD',
  'Payment date',
  'Payment type',
  'Paid via',
  'Bank / supplier name',
];
const OUTSTANDING_HEADER = [
  'Invoice number',
  'Invoice date',
  'Truck',
  'Outstanding TZS',
  'Outstanding USD',
  'Invoice total TZS',
  'Paid TZS',
];
const OUTSTANDING_PAYMENT_HEADER = [
  'Invoice number',
  'Payment date',
  'Amount paid TZS',
  'Amount paid USD',
  'Paid via',
  'Bank / supplier name',
  'Payment type',
];
const BLANK: ReportRow = ['', ''];
const NO_PAYMENTS = '(No payment rows on invoice)';

export function formatRegistrationInvoicesExportVatSetting(isOn: boolean): string {
  return isOn ? '18% VAT on TZS invoice totals — Amount / VAT / Total columns (export only, not saved)' : 'Off';
}

/** The workbook of a registration name: a summary, then a sheet for each customer with payments and unpaid invoices. */
export function* buildRegistrationInvoicesSheetsByCustomer(
  statement: SalesStatement,
): Generator<void, readonly ReportSheet[]> {
  const invoices = yield* normalizeSalesInvoices(statement.items);
  const titles = new Set<string>();
  // Reserved before the customers' titles, so the first sheet keeps this name even if a customer
  // is called "Summary" too.
  const summary = allocateUniqueExcelSheetTitle('Summary', titles);
  const customers: CustomerSales[] = [];
  for (const { name, invoices: own } of groupInvoices(invoices, customerGroupKey)) {
    // One customer after another: `yield*` passes on the pauses within a customer and then returns
    // its result.
    customers.push(yield* customerSales(name, own, statement));
  }
  return [
    { name: summary, rows: buildRegistrationInvoicesSummaryTable(statement, customers) },
    ...customers.map(({ name, rows }) => ({ name: allocateUniqueExcelSheetTitle(name, titles), rows })),
  ];
}

export function* normalizeSalesInvoices(items: readonly JsonRecord[]): Generator<void, readonly JsonRecord[]> {
  const invoices: JsonRecord[] = [];
  for (const item of items) {
    invoices.push(normalizeInvoiceListRow(item));
    // Pauses after each invoice, so that a caller such as `runInSlices` can spread the work.
    yield;
  }
  return invoices;
}

function buildRegistrationInvoicesSummaryTable(
  statement: SalesStatement,
  customers: readonly CustomerSales[],
): readonly ReportRow[] {
  const { items, registrationLabel, includeVatOnTzsInvoices: hasVat } = statement;
  // Starting from an empty list works because `added` treats a missing sum as 0. Without customers
  // the total stays empty, and its line shows two zeros and no amounts.
  const total = customers.reduce<readonly number[]>((sums, { figures }) => added(sums, figures), []);
  // Counts show even if they are 0, while amounts of 0 leave their cell empty.
  const lineOf = (name: string, [invoices = 0, payments = 0, ...amounts]: readonly number[]) => [
    name,
    figure(invoices),
    figure(payments),
    ...amounts.map(figureOrNothing),
  ];
  return [
    ['Registration name', registrationLabel],
    ...headRows(statement),
    ['Invoice rows', figure(items.length)],
    ['VAT on TZS invoices', formatRegistrationInvoicesExportVatSetting(hasVat)],
    BLANK,
    [...SUMMARY_HEADER, ...(hasVat ? SUMMARY_VAT_HEADER : [])],
    ...customers.map(({ name, figures }) => lineOf(name, figures)),
    BLANK,
    lineOf('TOTAL', total),
  ];
}

function headRows({ dateFrom, dateTo }: SalesStatement): readonly ReportRow[] {
  return [
    ['Date from', dateFrom || 'All dates'],
    ['Date to', dateTo || 'All dates'],
    ['Generated', formatExportGeneratedDate()],
  ];
}

function* customerSales(
  name: string,
  invoices: readonly JsonRecord[],
  statement: SalesStatement,
): Generator<void, CustomerSales> {
  const { registrationLabel, includeVatOnTzsInvoices: hasVat } = statement;
  const sold: SoldInvoice[] = [];
  // Collected from all invoices of the customer first, since payments are listed by day and not
  // invoice by invoice.
  const lines: { readonly key: string; readonly cells: ReportRow }[] = [];
  let figures: readonly number[] = [];
  for (const invoice of invoices) {
    const each = soldInvoice(invoice, hasVat);
    const own = paymentLines(each, hasVat);
    sold.push(each);
    lines.push(...own);
    // An invoice without VAT adds three zeros. `added` returns a list as long as its second
    // argument, so a shorter list would cut off the VAT summed so far.
    const vat = hasVat ? (each.vat ?? [0, 0, 0]) : [];
    // The second figure counts lines, so an invoice without payments adds 1 as well. VAT goes in
    // here once, however many payment lines repeat it.
    figures = added(figures, [1, own.length, ...AMOUNTS.map((field) => amountOf(invoice, field)), ...vat]);
    yield;
  }
  // Compares plain character codes. The tab after the number sorts before digits and letters, so
  // on the same day A-1 comes before A-10. Lines with equal keys keep the order of the payments.
  lines.sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0));
  const rows = [
    ['Registration name', registrationLabel],
    ['Customer', name],
    ...headRows(statement),
    ['VAT on TZS invoices', formatRegistrationInvoicesExportVatSetting(hasVat)],
    ['Payment lines', figure(lines.length)],
    BLANK,
    [...INVOICE_HEADER, ...(hasVat ? VAT_HEADER : []), ...PAYMENT_HEADER],
    ...lines.map(({ cells }) => cells),
    ...buildRegistrationInvoiceCustomerOutstandingFooter(sold, statement),
  ];
  // The rows go to the customer's sheet, the figures to the summary.
  return { name, figures, rows };
}

function soldInvoice(invoice: JsonRecord, hasVat: boolean): SoldInvoice {
  // The VAT base is the whole invoice total, whether paid or not; the invoice list takes the
  // unpaid amount instead.
  const base = amountOf(invoice, 'total_amount');
  // The currency check matters because a dollar invoice can have a shilling total too: one with
  // 2600 in `total_amount` and 1 in `total_amount_usd` gets no VAT.
  const isTaxed = hasVat && base > 0 && readInvoiceRowCurrency(invoice) === 'tzs';
  // Worked out in any case, but kept only if the invoice is taxed.
  const { vat, total } = computeInvoiceExportVatTzs(base);
  return {
    invoice,
    number: readInvoiceNumberOrId(invoice),
    payments: sortTransactionsChrono(readInvoiceTransactionsWithFallback(invoice)),
    vat: isTaxed ? [base, vat, total] : null,
  };
}

/** One line for each payment. An invoice without payments gets one line too. The lines are sorted by `key`. */
function paymentLines({ invoice, number, payments, vat }: SoldInvoice, hasVat: boolean) {
  // These cells repeat on each payment line of the invoice. With VAT on, an untaxed invoice gets
  // three empty cells, so the payment cells stay under their headers.
  const head = [
    invoiceExportDate(invoice),
    number,
    truckPlate(invoice),
    customerNameCell(invoice),
    routeName(invoice),
    routeFrom(invoice),
    routeTo(invoice),
    ...(hasVat ? (vat?.map(figure) ?? ['', '', '']) : []),
  ];
  const line = (day: string, type: string, [tzs, usd]: readonly ReportCell[], via: readonly string[]) => ({
    // Payments without a date come last.
    key: `${day || '9999-99-99'}\t${number}\t${type}`,
    cells: [...head, tzs, usd, day || '—', type, ...via],
  });
  // Empty amounts and not 0, as there is no payment to show. The empty day puts the line at the
  // end.
  if (payments.length === 0) return [line('', NO_PAYMENTS, ['', ''], ['', ''])];
  return payments.map((payment) =>
    line(
      paymentDay(payment),
      transactionPaymentLabel(payment),
      [figure(amountOf(payment, 'amount_paid')), figure(amountOf(payment, 'amount_paid_usd'))],
      [transactionPaidViaKind(payment), transactionPaidViaName(payment)],
    ),
  );
}

/** The customer's unpaid invoices and the payments on them. Empty if everything is paid. */
function buildRegistrationInvoiceCustomerOutstandingFooter(
  sold: readonly SoldInvoice[],
  { dateFrom, dateTo }: SalesStatement,
): readonly ReportRow[] {
  // An invoice can be open in dollars alone, so the count may include some that add nothing to the
  // shilling sum.
  const open = sold.filter(({ invoice }) => invoiceHasOutstanding(invoice));
  // An empty list adds no rows, so the sheet ends after its payment lines.
  if (open.length === 0) return [];
  // Sums only the open invoices. It can differ from the unpaid figure in the summary, which covers
  // all invoices of the customer.
  const owed = (field: string) => open.reduce((sum, { invoice }) => sum + amountOf(invoice, field), 0);
  return [
    BLANK,
    ['OUTSTANDING BALANCE SUMMARY', ''],
    ['Invoice date range', `${dateFrom || 'All dates'} → ${dateTo || 'All dates'}`],
    ['Invoices with outstanding balance', figure(open.length)],
    ['Total outstanding TZS', figureOrNothing(owed('unpaid_amount'))],
    ['Total outstanding USD', figureOrNothing(owed('unpaid_amount_usd'))],
    BLANK,
    OUTSTANDING_HEADER,
    ...open.map(({ invoice, number }) => [
      number,
      invoiceExportDate(invoice),
      truckPlate(invoice),
      ...['unpaid_amount', 'unpaid_amount_usd', 'total_amount', 'paid_amount'].map((field) =>
        figureOrNothing(amountOf(invoice, field)),
      ),
    ]),
    BLANK,
    ['PAYMENTS ON OUTSTANDING INVOICES', ''],
    ['Note', 'Each payment below shows date, amount, and bank or supplier when recorded.'],
    OUTSTANDING_PAYMENT_HEADER,
    ...open.flatMap(({ number, payments }): readonly ReportRow[] =>
      payments.length === 0
        ? [[number, '—', '', '', '—', '—', NO_PAYMENTS]]
        : payments.map((payment) => [
            number,
            paymentDay(payment) || '—',
            figureOrNothing(amountOf(payment, 'amount_paid')),
            figureOrNothing(amountOf(payment, 'amount_paid_usd')),
            transactionPaidViaKind(payment),
            transactionPaidViaName(payment),
            transactionPaymentLabel(payment),
          ]),
    ),
  ];
}

/**
 * An empty result means that no day is known. Callers put a dash in its place for display.
 */
function paymentDay(payment: JsonRecord): string {
  return formatExportDateCell(transactionDateYmd(payment));
}

/** A missing amount counts as 0. */
function amountOf(record: JsonRecord, field: string): number {
  return parseMoneyForExport(record[field]) ?? 0;
}

function added(sums: readonly number[], figures: readonly number[]): readonly number[] {
  // Adds position by position, and the length comes from `figures`: [] and [1, 4] give [1, 4];
  // then [1, 4] and [1, 2] give [2, 6].
  return figures.map((each, place) => each + (sums[place] ?? 0));
}

/** The column header names the currency. */
function figure(amount: number): ReportCell {
  return amountCell(formatWhole(amount), amount);
}

/**
 * Leaves the cell empty for 0, so a missing amount and a real 0 look the same here. `figure` is
 * used where a 0 should show.
 */
function figureOrNothing(amount: number): ReportCell {
  return amount === 0 ? '' : figure(amount);
}
