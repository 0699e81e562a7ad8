import { getBuildSetting } from '@/platform/buildConfig';
import {
  currentPositionLabel,
  currentPositionNote,
  PROJECTED_POSITION_LABEL,
  profitLoss,
  WHEN_PAID_MEANING,
} from '@/records/owners/ownerPositions';
import {
  asOfDateYmd,
  formatReportDate,
  normalizeReportDate,
  type ReportPeriodPresentation,
  reportPeriodPresentation,
} from '@/records/owners/ownerReportDates';
import type { TruckOwnerReportFigures } from '@/records/owners/ownerReportFigures';
import type { OwnerTruckSummary } from '@/records/owners/ownerTruckSummaries';
import { pickNumber } from '@/records/owners/reportFields';
import { documentHtml } from '@/reports/documents/documentHtml';
import { escapeHtml } from '@/reports/writers/htmlText';
import type { PageLayout } from '@/reports/writers/pageLayout';
import { brandHeaderHtml, reportPageLayout } from '@/reports/writers/reportHtml';

import {
  readOwnerAccountFigures,
  readOwnerReportFigures,
  readOwnerReportTrucks,
  type TruckOwnerReportInput,
} from './ownerReport';
import {
  metricHtml,
  moneyHtml,
  OWNER_REPORT_STYLES,
  paragraphHtml,
  positionCardHtml,
  sectionHtml,
  sideBySideHtml,
} from './ownerReportBlocks';
import {
  finalPositionHtml,
  outstandingInvoicesHtml,
  ownerExpensesHtml,
  truckPerformanceHtml,
} from './ownerReportDetails';

export function ownerReportLayout(input: TruckOwnerReportInput): PageLayout {
  return reportPageLayout(titleOf(readOwnerReportFigures(input)), { landscape: true });
}

function titleOf({ ownerName }: TruckOwnerReportFigures): string {
  return `${ownerName.toUpperCase()} REPORT`;
}

export function buildTruckOwnerReportPrintHtml(input: TruckOwnerReportInput): string {
  const { root, logoDataUri = null } = input;
  const figures = readOwnerReportFigures(input);
  const trucks = readOwnerReportTrucks(input, figures);
  const [from, to] = [normalizeReportDate(figures.reportPeriodFrom), normalizeReportDate(figures.reportPeriodTo)];
  const today = formatReportDate(asOfDateYmd(''));
  const period = reportPeriodPresentation(from, to, today);
  const title = titleOf(figures);
  const content = [
    brandHeaderHtml(logoDataUri),
    `<div class="title"><div><h1>${escapeHtml(title)}</h1>${officeHtml()}</div><div class="days"><p>${today}</p><p><b>${period.title}</b></p><p>${escapeHtml(period.value)}</p></div></div>`,
    sectionHtml('FULL TRUCK OWNER SUMMARY (TZS)', summaryHtml(input, figures, trucks, period)),
    sideBySideHtml(
      [
        sectionHtml(
          currentPositionLabel(from, 'Current owner position'),
          positionCardHtml(currentPositionLabel(from).toUpperCase(), figures.ownerAmount, from) +
            paragraphHtml(currentPositionNote(from), 'note'),
        ),
        sectionHtml(
          PROJECTED_POSITION_LABEL,
          positionCardHtml(PROJECTED_POSITION_LABEL.toUpperCase(), figures.balPaid, from) +
            paragraphHtml(WHEN_PAID_MEANING, 'note'),
        ),
      ].map((section) => `<div>${section}</div>`),
      2,
    ),
    truckPerformanceHtml(trucks),
    ownerExpensesHtml(root, figures),
    outstandingInvoicesHtml(figures, asOfDateYmd(to)),
    finalPositionHtml(root, figures),
    `<footer>${escapeHtml(getBuildSetting('truckOwnerReportTagline'))}</footer>`,
  ];
  return documentHtml({
    title,
    layout: ownerReportLayout(input),
    paper: 'A4 landscape',
    styles: OWNER_REPORT_STYLES,
    content: content.join(''),
  });
}

function officeHtml(): string {
  const lines = getBuildSetting('truckOwnerOfficeLines').split('|').filter(Boolean);
  return lines.length > 0
    ? `<div class="office">${lines.map((line) => paragraphHtml(line.trim())).join('')}</div>`
    : '';
}

function summaryHtml(
  { root }: TruckOwnerReportInput,
  figures: TruckOwnerReportFigures,
  trucks: readonly OwnerTruckSummary[],
  period: ReportPeriodPresentation,
): string {
  const account = readOwnerAccountFigures(root);
  const onTrip = trucks.filter((truck) => truck.onTrip === 'ON TRIP').length;
  const result = profitLoss(figures.netProfit);
  const available = pickNumber(root, ['full_available_balance_tzs', 'available_balance'], figures.ownerAmount);
  const owner = [
    metricHtml('Report period', escapeHtml(`${period.title}: ${period.value}`)),
    metricHtml('Owner', escapeHtml(figures.ownerName)),
    metricHtml('Phone', escapeHtml(figures.ownerPhone)),
    metricHtml('Email', escapeHtml(figures.ownerEmail)),
    metricHtml('Status', escapeHtml(figures.ownerStatus)),
    metricHtml('Total trucks', String(figures.trucksCount)),
    metricHtml('Trucks on trip', String(onTrip)),
    metricHtml('Available / not on trip', String(trucks.length - onTrip)),
    metricHtml('Total Revenue / Income', moneyHtml(figures.income)),
    metricHtml('Total Direct Expenses', moneyHtml(figures.directExp)),
    metricHtml('Total Indirect Expenses', moneyHtml(figures.indirectExp)),
    metricHtml('Total Expenses', moneyHtml(figures.directExp + figures.indirectExp)),
  ];
  const money = [
    metricHtml('Net Profit / Loss (trucks)', `${result.label} ${moneyHtml(result.amount)}`),
    metricHtml('Total Personal Revenue', moneyHtml(figures.personalRev)),
    metricHtml('Total Personal Expenses', moneyHtml(figures.personalExp)),
    metricHtml('Total Payments to owner', moneyHtml(account.paymentsToOwner)),
    metricHtml('Opening Balance', moneyHtml(account.openingBalance)),
    metricHtml('Closing Balance', moneyHtml(account.closingBalance)),
    metricHtml('Available Balance', moneyHtml(available)),
    metricHtml('Available Balance Before Loan Hold', moneyHtml(account.beforeLoanHold)),
    metricHtml('Less: Outstanding Employee Loans', moneyHtml(account.employeeLoans)),
    metricHtml('Available for Payout After Loan Hold', moneyHtml(account.afterLoanHold)),
    metricHtml('Total Unpaid Invoice Amount', moneyHtml(figures.unpaidAmount)),
  ];
  const halves = [owner, money].map((lines) => `<div>${lines.join('')}</div>`);
  return (
    sideBySideHtml(halves, 2) +
    paragraphHtml(
      'All owned trucks are in this report. Personal revenue and expenses are separate from truck P&L. Available balance excludes unpaid invoices and subtracts reserved payout requests. Outstanding employee loans hold payout cash without changing truck P&L. Unpaid is outstanding as of the report end date.',
    )
  );
}
