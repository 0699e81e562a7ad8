/*
 * Renders the detailed parts of the printed owner report as HTML: trucks, expenses, outstanding
 * invoices, and the final position with the asset valuation. The exported functions share no state
 * and can be called in any order, each returning finished HTML. They take parsed figures, and the
 * raw root only where breakdowns or counts are read from it. Values become metric lines and lines
 * become cards, which mostly stand three to a line. The metric helper escapes labels but not
 * values, so free text such as names must go through escapeHtml here.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { amountsMatch, groupExpenseBreakdown } from '@/records/owners/ownerExpenses';
import { currentPositionLabel, PROJECTED_POSITION_LABEL, profitLoss } from '@/records/owners/ownerPositions';
import { daysOutstanding } from '@/records/owners/ownerReportDates';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import { formatAmount, invoicePaymentStatus, valuationDisplay } from '@/records/owners/ownerReportLabels';
import type { OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';
import {
  invoiceCustomerDisplay,
  invoiceTruckDisplay,
  type OwnerUnpaidInvoice,
  ownerUnpaidInvoiceLineAmounts,
  readOwnerInvoiceAmounts,
} from '@/records/owners/ownerUnpaidInvoices';
import { pickNumber } from '@/records/owners/reportFields';
import { escapeHtml } from '@/reports/writers/htmlText';

import {
  cardHtml,
  formatPdfDate,
  metricHtml,
  moneyHtml,
  paragraphHtml,
  positionCardHtml,
  sectionHtml,
  sideBySideHtml,
} from './ownerReportBlocks';

const NEW_PAGE = { startsPage: true };
/**
 * The date of the invoice comes first, and the day it was created is used only without it.
 */
const INVOICE_DATE = fieldList('invoice_date', 'created_at');

export function truckPerformanceHtml(trucks: readonly OwnerTruckSummary[]): string {
  const explanation = paragraphHtml(
    'Direct expenses are expenses recorded on the truck trip or route. Indirect expenses are monthly expenses already assigned to the truck. Status is the current on-trip flag stored for the truck.',
  );
  const cards = trucks.map((truck) => {
    // The label depends on the result, so it comes together with the amount instead of being fixed
    // like the other labels.
    const { label, amount } = profitLoss(truck.netProfit);
    return cardHtml(`TRUCK: ${truck.registrationNumber}`, [
      metricHtml('Registration name', escapeHtml(truck.registrationName)),
      metricHtml('Brand', escapeHtml(truck.brandName)),
      metricHtml('Trailer', escapeHtml(truck.trailerReg)),
      metricHtml('Status', truck.onTrip),
      metricHtml('Income', moneyHtml(truck.income)),
      metricHtml('Direct expenses', moneyHtml(truck.directExpenses)),
      metricHtml('Indirect expenses', moneyHtml(truck.indirectExpenses)),
      metricHtml(label, moneyHtml(amount)),
      metricHtml('Outstanding', `${moneyHtml(truck.unpaidAmount)} (${truck.unpaidCount})`),
    ]);
  });
  // No cards give empty text, which is falsy, so the sentence takes their place.
  const content = sideBySideHtml(cards, 3) || paragraphHtml('No trucks are recorded for this owner.');
  return sectionHtml('Truck performance', explanation + content, NEW_PAGE);
}

export function ownerExpensesHtml(root: JsonRecord, { directExp, indirectExp }: TruckOwnerReportFigures): string {
  // Direct expenses are grouped into categories before they are printed, while indirect ones below
  // keep one line for each row sent.
  const groups = groupExpenseBreakdown(
    readRecords(root.expense_breakdown).map(({ truck, type_name, txn_count, amount }) => ({
      truck: fieldText(truck),
      typeName: fieldText(type_name),
      count: txn_count,
      amount,
    })),
  );
  // Each group is reduced to its finished line, plus the truck for choosing a card and the plain
  // amount for the check against the total.
  const direct = groups.map(({ truck, category, transactions, amount }) => ({
    truck,
    line: metricHtml(`${category} (${transactions} transactions)`, moneyHtml(amount)),
    amount,
  }));
  const indirect = readRecords(root.indirect_breakdown).map((row) => {
    const [count, amount] = [pickNumber(row, ['txn_count']), pickNumber(row, ['amount'])];
    // The default replaces only null or a missing name. An empty name stays empty.
    const type = fieldText(row.type_name ?? 'Monthly allocation');
    return {
      truck: fieldText(row.truck ?? '—'),
      line: metricHtml(`${type} (${count} transactions)`, moneyHtml(amount)),
      amount,
    };
  });
  // The parts are joined in this order, and those with nothing to say are empty text. Each check
  // follows the lines it is about.
  const content = [
    paragraphHtml(
      'Direct expenses are the expense records on the truck trip or route. Categories group those same records. An expense payment is not counted again. Indirect expenses are monthly expenses assigned to the truck by the existing calculation.',
    ),
    metricHtml('Total direct expenses', moneyHtml(directExp)),
    metricHtml('Total indirect expenses', moneyHtml(indirectExp)),
    linesByTruck(direct, 'expense breakdown'),
    direct.length > 0
      ? metricHtml('Category total', moneyHtml(sumOf(direct)))
      : paragraphHtml('No expense category rows were returned for this owner.', 'note'),
    mismatch(direct, directExp, 'Category total does not match direct expenses. The direct expense total'),
    linesByTruck(indirect, 'indirect expenses'),
    mismatch(
      indirect,
      indirectExp,
      'Indirect description total does not match indirect expenses. The indirect expense total',
    ),
  ];
  return sectionHtml('Expense analysis', content.join(''), NEW_PAGE);
}

interface TruckExpense {
  readonly truck: string;
  /**
   * Finished HTML, which linesByTruck puts into a card without escaping it again.
   */
  readonly line: string;
  readonly amount: number;
}

/** Keeps the order of the expenses, and starts a new card whenever the truck changes. */
function linesByTruck(expenses: readonly TruckExpense[], what: string): string {
  // Only neighbours are merged: expenses of T 1, T 1, T 2 and T 1 give three cards, two of them
  // for T 1. Rows of one truck must therefore arrive together to share a card.
  const cards: { readonly truck: string; readonly lines: string[] }[] = [];
  for (const { truck, line } of expenses) {
    // Undefined for the first expense, which equals no truck name and so starts a card.
    const last = cards.at(-1);
    if (last?.truck === truck) last.lines.push(line);
    else cards.push({ truck, lines: [line] });
  }
  return sideBySideHtml(
    cards.map(({ truck, lines }) => cardHtml(`${truck} — ${what}`, lines)),
    3,
  );
}

function sumOf(expenses: readonly TruckExpense[]): number {
  return expenses.reduce((sum, { amount }) => sum + amount, 0);
}

/**
 * The words must end in the middle of a sentence, because the text added below completes it.
 */
function mismatch(expenses: readonly TruckExpense[], total: number, words: string): string {
  // Without rows there is nothing to compare, and a sum of 0 would otherwise warn about every
  // total above zero. For rows that add up to 70, a total of 70.02 brings the warning and 70.01
  // doesn't.
  if (expenses.length === 0 || amountsMatch(sumOf(expenses), total)) return '';
  return paragraphHtml(`${words} remains the accounting total.`, 'warning');
}

export function outstandingInvoicesHtml(
  { unpaidInvoices, unpaidAmount }: TruckOwnerReportFigures,
  asOf: string,
): string {
  // Without invoices the whole section is left out, and with it the page it would start.
  if (unpaidInvoices.length === 0) return '';
  // Dollars are added up separately and never converted. One invoice of USD 500 and no shilling
  // amount gives "TZS 0.00 and USD 500.00".
  const inDollars = unpaidInvoices.map(readOwnerInvoiceAmounts).filter(({ currency }) => currency === 'USD');
  const dollars = inDollars.reduce((sum, { unpaid }) => sum + unpaid, 0);
  const alsoDollars = dollars > 0 ? ` and ${moneyHtml(dollars, 'USD')}` : '';
  const total = metricHtml('Outstanding invoice total', moneyHtml(unpaidAmount) + alsoDollars);
  const cards = unpaidInvoices.map((invoice) => invoiceCard(invoice, asOf));
  return sectionHtml('Outstanding invoices', total + sideBySideHtml(cards, 3), NEW_PAGE);
}

function invoiceCard(invoice: OwnerUnpaidInvoice, asOf: string): string {
  const { currency, total, paid, unpaid } = readOwnerInvoiceAmounts(invoice);
  const { unpaidUsd } = ownerUnpaidInvoiceLineAmounts(invoice);
  // Only for shilling invoices, because the lines of a dollar invoice already show dollars. An
  // invoice with USD 500 unpaid besides its shillings reads "TZS and USD 500.00 outstanding".
  const alsoDollars = currency === 'TZS' && unpaidUsd > 0 ? ` and USD ${formatAmount(unpaidUsd)} outstanding` : '';
  // The same text is used for the printed date and for counting days. If the days can't be counted
  // a dash is printed, while zero days stay "0".
  const date = firstPresentText(invoice, INVOICE_DATE);
  return cardHtml(`INVOICE ${fieldText(invoice.invoice_number) || '—'}`, [
    metricHtml('Customer', escapeHtml(invoiceCustomerDisplay(invoice))),
    metricHtml('Truck', escapeHtml(invoiceTruckDisplay(invoice))),
    metricHtml('Invoice amount', moneyHtml(total, currency)),
    metricHtml('Paid', moneyHtml(paid, currency)),
    metricHtml('Outstanding', moneyHtml(unpaid, currency)),
    metricHtml('Currency', currency + alsoDollars),
    metricHtml('Invoice date', formatPdfDate(date)),
    metricHtml('Days outstanding', String(daysOutstanding(date, asOf) ?? '—')),
    metricHtml('Payment status', invoicePaymentStatus(paid, unpaid)),
    metricHtml('Last payment date', formatPdfDate(fieldText(invoice.payment_date))),
  ]);
}

export function finalPositionHtml(root: JsonRecord, figures: TruckOwnerReportFigures): string {
  // Passed to both position cards and to the label of the second, so that all of them speak of the
  // same period.
  const from = figures.reportPeriodFrom;
  const { label, amount } = profitLoss(figures.netProfit);
  // The lines follow the calculation from top to bottom: income less expenses, then the personal
  // amounts, then the first position, and after the outstanding invoices the second. Nothing is
  // calculated here, so a changed formula for the figures needs the same change in these lines and
  // their order.
  const position = [
    paragraphHtml('These lines use the existing report calculation. They explain the figures.'),
    metricHtml('Total income', moneyHtml(figures.income)),
    metricHtml('Minus direct expenses', moneyHtml(figures.directExp)),
    metricHtml('Minus indirect expenses', moneyHtml(figures.indirectExp)),
    metricHtml(`Net operating result (${label})`, moneyHtml(amount)),
    metricHtml('Plus personal revenue', moneyHtml(figures.personalRev)),
    metricHtml('Minus personal expenses', moneyHtml(figures.personalExp)),
    positionCardHtml(PROJECTED_POSITION_LABEL.toUpperCase(), figures.balPaid, from),
    metricHtml('Minus outstanding invoices', moneyHtml(figures.unpaidAmount)),
    positionCardHtml(currentPositionLabel(from).toUpperCase(), figures.ownerAmount, from),
  ];
  // The number of trucks or trailers stands apart from the number with a valuation, since a
  // recorded value may cover only some of them.
  const assets = [
    metricHtml('Total trucks', String(figures.totalTrucks)),
    metricHtml('Trucks with recorded valuation', String(pickNumber(root, ['trucks_with_recorded_value']))),
    metricHtml('Recorded truck value', valuation(root, 'trucks_with_recorded_value', figures.totalTrucksValue)),
    metricHtml('Total trailers', String(figures.totalTrailers)),
    metricHtml('Trailers with recorded valuation', String(pickNumber(root, ['trailers_with_recorded_value']))),
    metricHtml('Recorded trailer value', valuation(root, 'trailers_with_recorded_value', figures.totalTrailerValue)),
    paragraphHtml(
      'A blank valuation is shown as not recorded. A stored zero stays zero. Market value is not estimated.',
      'note',
    ),
  ];
  // Only the first section starts a page, so the valuation follows on the same one if there is
  // room.
  return (
    sectionHtml('Owner final position', narrow(position), NEW_PAGE) + sectionHtml('Asset valuation', narrow(assets))
  );
}

/** Short lines are hard to read when they are as wide as the page. */
function narrow(lines: readonly string[]): string {
  return `<div class="narrow">${lines.join('')}</div>`;
}

/** Older servers don't send this count. */
function valuation(root: JsonRecord, counted: string, value: number): string {
  // Checks that the field exists, not its value. A count of 0 still goes on to valuationDisplay,
  // while without the field the plain amount is printed.
  if (!(counted in root)) return moneyHtml(value);
  const { text, swahili } = valuationDisplay(pickNumber(root, [counted]), value);
  // The Swahili text is added only where there is one, so that no slash is left at the end.
  return swahili ? `${text} / ${swahili}` : text;
}
