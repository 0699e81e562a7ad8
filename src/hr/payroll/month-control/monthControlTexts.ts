/*
 * Turns a payroll month's summary into the English sentences that explain its figures. Each
 * function works only on the summary and values passed to it, does small sums and formats the
 * money; nothing is loaded or stored. The longer builders return one string per line and leave out
 * the optional lines whose data is absent, so their length varies.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';
import { type MonthControlSummary, personLine } from '@/records/payroll/monthControl';

/**
 * How many unresolved workbook rows are written out before the rest are only counted.
 */
const NAMED = 8;

/** The month's name without the year. */
export function monthNameWithoutYear({ period }: MonthControlSummary): string {
  // The limit of 1 keeps the text before the first space, so "March 2031" gives "March". A period
  // without a space comes back whole.
  return period.split(' ', 1)[0] ?? '';
}

/** Explains which salaries the cards include. */
export const MONTH_CARDS_SCOPE_HINT =
  'Scheduled and paid amounts include everybody on the installment. Outstanding amounts include only approved salaries that can be paid now.';

/** Explains which salaries the table of payment methods includes, and why its total differs from that of the cards. */
export function paymentMethodsHint({ cards }: MonthControlSummary, outstanding: number): string {
  // Monthly cards are left out of the sum because the table has no monthly salaries either.
  const split = cards.filter(({ kind }) => kind !== 'monthly');
  const approved = split.reduce((sum, card) => sum + card.outstandingAmount, 0);
  // With 900 outstanding in the table and 600 on the remaining cards, approved is 600 and others
  // is 300.
  const others = outstanding - approved;
  const scope = "This table includes everybody's 15th and month-end installments, but no monthly salaries.";
  // A negative rest can't be described as a part of the total, so only the scope sentence is
  // returned. A rest of exactly zero still gets the full text.
  if (others < 0) return scope;
  return `${scope} Of the outstanding ${formatMoneyWhole(outstanding)}, ${formatMoneyWhole(approved)} is on the first two cards, and ${formatMoneyWhole(others)} is planned, held back or not approved yet.`;
}

export function gapBanner({ scope }: MonthControlSummary): string {
  // The count in the banner comes from gapCount, not from the length of this list. With no people
  // listed, the banner ends after its fixed sentences.
  const people = scope.gapPeople.map((person) => `${personLine(person)} (difference ${formatMoneyWhole(person.gap)})`);
  return [
    `Installment totals and take-home still differ on ${scope.gapCount} people, ${formatMoneyWhole(scope.gap)}. Salaries were not changed to force a match.`,
    ...(people.length > 0 ? [people.join('; ')] : []),
  ].join(' ');
}

function gapVerdict({ gap, gapNssf }: MonthControlSummary['scope']): string {
  // Zero has to be tested first. If gap and gapNssf were both 0, the comparison below would report
  // an open difference that doesn't exist.
  if (gap === 0) return 'Installment totals match take-home in this check.';
  return gap === gapNssf
    ? 'The open difference equals NSSF stored twice on those lines. Installment amounts stay as scheduled. Take-home is the figure that must match them.'
    : 'Installment totals and take-home still use different deductions.';
}

/** Details of the salary workbook's import. */
export function buildWorkbookImportLines(summary: MonthControlSummary): readonly string[] {
  const { scope, workbook } = summary;
  const money = (amount: number) => formatMoneyWhole(amount);
  // A null header, or one equal to the schedule, adds no line about the printed header.
  const { workbookSchedule: schedule, workbookHeader: header } = scope;
  // With 11 unconfirmed rows, 8 are written out and further is 3. With 8 or fewer it is zero or
  // negative, and the closing line is dropped.
  const further = workbook.unconfirmed.length - NAMED;
  return [
    gapBanner(summary),
    gapVerdict(scope),
    `Workbook schedule ${money(schedule)}. Payroll lines with no workbook row ${money(scope.outsideScheduled)}. Gross on payroll with no workbook row ${money(workbook.outsideGross)}. Combined figure ${money(scope.mixedTotal)} is not a replacement total. Difference from the workbook schedule ${money(scope.mixedTotal - schedule)}.`,
    ...(header !== null && header !== schedule
      ? [
          `The printed workbook header ${money(header)} is not a live SUM of saved import rows (${scope.workbookRows} stored rows · schedule ${money(schedule)}). Saved planned installments ${money(scope.plannedSchedule)}. Both figures stay visible. Salaries were not changed to force a match.`,
        ]
      : []),
    `Installment rows ${workbook.installmentRows}: active ${workbook.activeRows}, superseded ${workbook.supersededRows}, duplicate labels ${workbook.duplicateLabels}. Unnamed workbook rows ${workbook.unnamedCount}: ${workbook.unnamedRows.join(', ')}.`,
    ...workbook.unconfirmed
      .slice(0, NAMED)
      .map(
        ({ excelRow, name, position, salary }) =>
          `Row ${excelRow} · ${name} · ${position || 'no position'} · ${money(salary)}`,
      ),
    ...(further > 0 ? [`${further} more unresolved rows are in the Excel and PDF summary.`] : []),
  ];
}

/** Saved amounts that the approved totals on the cards leave out. */
export function buildUnapprovedAmountLines(summary: MonthControlSummary): readonly string[] {
  const { payroll, scope, fifteenthBuckets: buckets, archivedPayable } = summary;
  const money = (amount: number) => formatMoneyWhole(amount);
  const scheduled = payroll.scheduledFifteenth + payroll.scheduledMonthEnd;
  // A ready mixedOutstanding wins even when it is 0, because ?? skips only null and undefined.
  // Otherwise 500 + 700 scheduled with 500 and 200 paid leaves 500.
  const left = scope.mixedOutstanding ?? scheduled - payroll.paidFifteenth - payroll.paidMonthEnd;
  return [
    'These are not the approved unpaid totals on the cards above. Salaries were not changed to force agreement.',
    `All saved 15th and month-end amounts minus recorded payments: ${money(left)}. ${scope.mixedNote || 'Includes planned and draft rows.'}`,
    `Saved 15th including planned and draft ${money(payroll.scheduledFifteenth)}. Saved month-end including planned and draft ${money(payroll.scheduledMonthEnd)}.`,
    ...(buckets
      ? [
          `15th drafts ${money(buckets.calculated)}. 15th planned ${money(buckets.planned)}. 15th historical ${money(buckets.archived)}.`,
        ]
      : []),
    `Workbook schedule ${money(scope.workbookSchedule)}.`,
    `Payroll lines with no workbook row ${money(scope.outsideScheduled)}. They stay listed and are not deleted.`,
    ...(archivedPayable.length > 0 ? [`Historical, not approved for payment: ${namesAndCodes(archivedPayable)}.`] : []),
  ];
}

export function testPayrollMessage({ payableExclusion }: MonthControlSummary): string {
  return payableExclusion.length > 0
    ? `Test payroll, excluded from company cards: ${namesAndCodes(payableExclusion)}.`
    : 'No test payroll in this period.';
}

function namesAndCodes(people: MonthControlSummary['payableExclusion']): string {
  // Semicolons separate the people, as in gapBanner.
  return people.map(({ name, code }) => `${name} (${code})`).join('; ');
}
