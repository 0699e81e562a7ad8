import { isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, joinFilled, nestedRecord } from '@/core/json/recordFields';
import { readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import {
  invoiceCustomerDisplay,
  invoiceTruckDisplay,
  type OwnerUnpaidInvoice,
  ownerUnpaidInvoiceLineAmounts,
  readOwnerInvoiceAmounts,
} from '@/records/owners/ownerUnpaidInvoices';
import { pickNumber } from '@/records/owners/reportFields';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import { amountCell, type ReportRow, type ReportSheet } from '@/reports/writers/reportModel';

import { readOwnerReportFigures, readOwnerReportTrucks, type TruckOwnerReportInput } from './ownerReport';
import { ownerAmountCell, ownerSummaryRows } from './ownerSummaryRows';

const MOST_INVOICES = 500;

/** One truck owner's report as a workbook. Run it with `runInSlices`. */
export function* buildTruckOwnerReportXlsxSheets(
  input: TruckOwnerReportInput,
): Generator<void, readonly ReportSheet[]> {
  const { root } = input;
  const figures = readOwnerReportFigures(input);
  yield;
  const account = yield* statementRows(readRecords(nestedRecord(root, 'owner_statement')?.lines));
  return [
    { name: 'Owner Summary', rows: ownerSummaryRows(root, figures) },
    { name: 'Truck Summary', rows: truckRows(input, figures) },
    { name: 'Employee Loans', rows: loanRows(readRecords(root.employee_loans)) },
    { name: 'Unpaid Invoices', rows: invoiceRows(figures.unpaidInvoices) },
    { name: 'Transaction Details', rows: account },
    { name: 'Report info', rows: informationRows(figures) },
    { name: 'Owner details', rows: ownerRows(figures) },
  ];
}

/** Text columns, each with the fields that its text may come from. */
type TextColumns = readonly (readonly [header: string, fields: FieldList])[];

function headersOf(columns: TextColumns): readonly string[] {
  return columns.map(([header]) => header);
}

function textsOf(columns: TextColumns, record: JsonRecord): readonly string[] {
  return columns.map(([, fields]) => firstFilledText(record, fields) || '—');
}

const PLATE = fieldList('registration_number');

function truckRows(input: TruckOwnerReportInput, figures: TruckOwnerReportFigures): readonly ReportRow[] {
  const { truck_summaries, truck_summaries_grand_total } = input.root;
  const summaries = readRecords(truck_summaries);
  if (summaries.length > 0) {
    const [total] = readRecords([truck_summaries_grand_total]);
    return [
      [
        'S/N',
        'Truck registration',
        'Revenue (TZS)',
        'Received payments (TZS)',
        'Direct expenses (TZS)',
        'Indirect expenses (TZS)',
        'Total expenses (TZS)',
        'Net profit / loss (TZS)',
        'Unpaid invoice amount (TZS)',
        'Outstanding employee loans (TZS)',
      ],
      ...summaries.map((truck, index) => [
        index + 1,
        firstFilledText(truck, PLATE) || '—',
        ...summaryAmounts(truck).map(ownerAmountCell),
      ]),
      ...(total ? [['', 'GRAND TOTAL', ...summaryAmounts(total).map(ownerAmountCell)]] : []),
    ];
  }
  const trucks = readOwnerReportTrucks(input, figures);
  if (trucks.length === 0) return [['No truck rows']];
  return [
    [
      'S/N',
      'Truck registration',
      'Revenue (TZS)',
      'Direct expenses (TZS)',
      'Indirect expenses (TZS)',
      'Total expenses (TZS)',
      'Net profit / loss (TZS)',
      'Unpaid invoice amount (TZS)',
    ],
    ...trucks.map(
      ({ registrationNumber, income, directExpenses, indirectExpenses, netProfit, unpaidAmount }, index) => {
        const costs = directExpenses + indirectExpenses;
        const amounts = [income, directExpenses, indirectExpenses, costs, netProfit, unpaidAmount];
        return [index + 1, registrationNumber, ...amounts.map(ownerAmountCell)];
      },
    ),
  ];
}

function summaryAmounts(truck: JsonRecord): readonly number[] {
  const revenue = pickNumber(truck, ['revenue_tzs']);
  const unpaid = pickNumber(truck, ['unpaid_invoice_amount_tzs']);
  return [
    revenue,
    Math.max(0, revenue - unpaid),
    pickNumber(truck, ['direct_expenses_tzs']),
    pickNumber(truck, ['indirect_expenses_tzs']),
    pickNumber(truck, ['total_expenses_tzs']),
    pickNumber(truck, ['net_profit_loss_tzs']),
    unpaid,
    pickNumber(truck, ['outstanding_employee_loans_tzs']),
  ];
}

const LOAN_TEXTS: TextColumns = [
  ['Truck plate', fieldList('plate')],
  ['Registration name', fieldList('registration_name')],
  ['Employee', fieldList('employee_name')],
  ['Role', fieldList('employee_role')],
  ['Loan date', fieldList('loan_date')],
  ['Reference', fieldList('reference')],
];
const PAID_ON = fieldList('paid_on');
const SOURCE = fieldList('source_label', 'source');
const REFERENCE = fieldList('reference');

function loanRows(loans: readonly JsonRecord[]): readonly ReportRow[] {
  if (loans.length === 0) return [['No confirmed employee loans linked to this owner’s trucks']];
  return [
    [
      ...headersOf(LOAN_TEXTS),
      'Original (TZS)',
      'Repaid (TZS)',
      'Loan balance (TZS)',
      'Closed',
      'Repayment dates',
      'Repayment source',
      'Repayment refs',
    ],
    ...loans.map((loan) => {
      const repayments = readRecords(loan.repayments);
      const listed = (textOf: (repayment: JsonRecord) => string) => joinFilled(repayments.map(textOf), '; ');
      return [
        ...textsOf(LOAN_TEXTS, loan),
        ...['original_amount', 'repaid_amount', 'loan_balance'].map((name) =>
          ownerAmountCell(pickNumber(loan, [name])),
        ),
        isYesValue(loan.closed) ? 'Yes' : 'No',
        listed((repayment) => firstFilledText(repayment, PAID_ON)),
        listed((repayment) => firstFilledText(repayment, SOURCE)),
        listed((repayment) =>
          `${formatAmount(pickNumber(repayment, ['amount']))} ${firstFilledText(repayment, REFERENCE)}`.trim(),
        ),
      ];
    }),
  ];
}

const NUMBER = fieldList('invoice_number');
const INVOICE_DATE = fieldList('invoice_date', 'created_at');
const DUE_DATE = fieldList('due_date');
const TRIP = fieldList('trip_label', 'trip_number');
const INVOICE_STATUS = fieldList('display_status', 'status');
const CURRENCY = fieldList('original_currency');
const RATE = fieldList('exchange_rate');
const RATE_ISSUE = fieldList('fx_issue');

function invoiceRows(invoices: readonly OwnerUnpaidInvoice[]): readonly ReportRow[] {
  if (invoices.length === 0) return [['No unpaid invoices']];
  return [
    [
      'S/N',
      'Invoice #',
      'Customer',
      'Invoice date',
      'Due date',
      'Truck',
      'Trip',
      'Invoice amount (TZS)',
      'Amount paid (TZS)',
      'Outstanding (TZS)',
      'Status',
      'Prior-period debt',
      'Original currency',
      'Original amount',
      'Exchange rate',
      'FX issue',
    ],
    ...invoices.slice(0, MOST_INVOICES).map((invoice, index) => {
      const { currency, total, paid, unpaid } = readOwnerInvoiceAmounts(invoice);
      // Names any currency except shillings, which the column headers name.
      const money = (amount: number) =>
        currency === 'TZS' ? ownerAmountCell(amount) : amountCell(`${currency} ${formatAmount(amount)}`, amount);
      const named = firstFilledText(invoice, CURRENCY);
      const { totalUsd } = ownerUnpaidInvoiceLineAmounts(invoice);
      const isInDollars = totalUsd > 0 && (named || readInvoiceCurrency(invoice)).toUpperCase() === 'USD';
      return [
        index + 1,
        firstFilledText(invoice, NUMBER) || '—',
        invoiceCustomerDisplay(invoice),
        firstFilledText(invoice, INVOICE_DATE).slice(0, 10) || '—',
        firstFilledText(invoice, DUE_DATE) || '—',
        invoiceTruckDisplay(invoice),
        firstFilledText(invoice, TRIP) || '—',
        money(total),
        money(paid),
        money(unpaid),
        firstFilledText(invoice, INVOICE_STATUS) || '—',
        isYesValue(invoice.prior_period_debt) ? 'Yes' : 'No',
        named || (isInDollars ? 'USD' : currency),
        ownerAmountCell(pickNumber(invoice, ['original_amount'], isInDollars ? totalUsd : total)),
        firstFilledText(invoice, RATE) || '—',
        firstFilledText(invoice, RATE_ISSUE),
      ];
    }),
  ];
}

const LINE_TEXTS: TextColumns = [
  ['Date', fieldList('date')],
  ['Description', fieldList('description')],
  ['Category / bucket', fieldList('bucket')],
];
const STATUS = fieldList('status');
const DETAILS = fieldList('details');

function* statementRows(lines: readonly JsonRecord[]): Generator<void, readonly ReportRow[]> {
  if (lines.length === 0) {
    return [['No transaction breakdown lines on this payload — open Posted activity for line detail']];
  }
  const rows: ReportRow[] = [
    ['S/N', ...headersOf(LINE_TEXTS), 'Credit (TZS)', 'Debit (TZS)', 'Running balance (TZS)', 'Status', 'Details'],
  ];
  for (const [index, line] of lines.entries()) {
    rows.push([
      index + 1,
      ...textsOf(LINE_TEXTS, line),
      ownerAmountCell(pickNumber(line, ['creditTzs', 'credit_tzs'])),
      ownerAmountCell(pickNumber(line, ['debitTzs', 'debit_tzs'])),
      ownerAmountCell(pickNumber(line, ['runningBalanceTzs', 'running_balance_tzs'])),
      firstFilledText(line, STATUS) || '—',
      firstFilledText(line, DETAILS),
    ]);
    yield;
  }
  return rows;
}

function informationRows({
  ownerName,
  reportPeriodFrom,
  reportPeriodTo,
  unpaidInvoices,
}: TruckOwnerReportFigures): readonly ReportRow[] {
  const count = unpaidInvoices.length;
  return [
    ['Report', `${ownerName.toUpperCase()} REPORT`],
    ['From', reportPeriodFrom],
    ['To', reportPeriodTo],
    ['Trucks', 'All owned trucks'],
    ['Generated', formatExportGeneratedDate()],
    ...(count > MOST_INVOICES ? [['Unpaid invoices', `First ${MOST_INVOICES} of ${count}`]] : []),
  ];
}

function ownerRows(figures: TruckOwnerReportFigures): readonly ReportRow[] {
  const { ownerName, ownerPhone, ownerEmail, ownerGender, trucksCount, ownerStatus } = figures;
  return [
    ['S/N', 'Owner name', 'Phone number', 'Email', 'Gender', 'Total trucks', 'Status'],
    [1, ownerName.toUpperCase(), ownerPhone, ownerEmail.toUpperCase(), ownerGender, trucksCount, ownerStatus],
  ];
}
