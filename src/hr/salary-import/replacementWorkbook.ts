import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, nestedRecord } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { getBuildSetting } from '@/platform/buildConfig';

import { formatWorkbookAmount, readNonEmptyTexts } from './salaryImport';

/** The contents of a payroll workbook, before or after it is saved. */
export interface ReplacementWorkbookPreview {
  readonly isSaved: boolean;
  readonly lines: readonly string[];
  readonly checks: readonly { readonly isPassed: boolean; readonly text: string }[];
  readonly people: string;
  readonly rows: readonly { readonly id: string; readonly text: string }[];
}

const NAMED = fieldList('namedRows', 'savedRows');
const FIFTEENTH = fieldList('plannedFifteenth', 'scheduledFifteenth');

export function readReplacementPreview(reply: unknown): ReplacementWorkbookPreview {
  const found = isJsonRecord(reply) ? reply : {};
  const money = (value: unknown) => formatWorkbookAmount(amountOrNull(value) ?? 0);
  const listed = (value: unknown) => readNonEmptyTexts(value).join(', ') || 'none';
  const people = Array.isArray(found.people) ? found.people.length : 0;
  return {
    isSaved: isYesValue(found.saved),
    lines: [
      `Named rows ${fieldText(firstPresent(found, NAMED)) || 0} · gross ${money(found.gross)} · NSSF ${money(found.nssf)}`,
      `Scheduled 15th ${money(firstPresent(found, FIFTEENTH))} · scheduled month-end ${money(found.scheduledMonthEnd)}`,
      `ADVANCE 15 ${money(found.advance15)} · loan deduction ${money(found.loanDeduction)}`,
      `Loan opening ${money(found.loanOpening)} · new loans ${money(found.loanNew)} · closing ${money(found.loanClosing)}`,
      `FINAL 30 ${money(found.final30)} · unresolved ${listed(found.unresolvedSchedule)}`,
      `Unmatched plates ${listed(found.unmatchedPlates)}`,
    ],
    checks: readRecords(found.checks).map(({ name, pass, expected, actual }) => ({
      isPassed: pass === true,
      text: `${pass === true ? 'PASS' : 'BLOCKED'} ${fieldText(name)} · expected ${fieldText(expected)} · actual ${fieldText(actual)}`,
    })),
    people: `People ${people}. Payments recorded by this save: ${isYesValue(found.recordsPayments)}.`,
    rows: readRecords(found.rows).map((row) => ({ id: fieldText(row.excelRow), text: rowText(row) })),
  };
}

function rowText(row: JsonRecord): string {
  const text = (name: string) => fieldText(row[name]);
  const money = (name: string) => formatWorkbookAmount(amountOrNull(row[name]) ?? 0);
  const orBlank = (name: string) => (text(name) ? money(name) : 'blank');
  const allocation = nestedRecord(row, 'allocation') ?? {};
  const place = fieldText(allocation.plate) || fieldText(allocation.group) || text('allocationText');
  return [
    `${text('excelNo')} ${text('name')}`,
    text('recordKind'),
    `salary ${money('salary')}`,
    row.nssfBlank === true ? 'NSSF blank — no deduction' : `NSSF ${money('nssf')}`,
    `advance ${orBlank('advance15')}`,
    `loan opening ${money('loanOpening')} deduction ${orBlank('loanDeduct')} closing ${money('loanClosing')}`,
    `${fieldText(allocation.kind)} ${place}`.trim(),
    text('schedule'),
  ].join(' · ');
}

/** The build settings can replace this question, for example to name the rows to look at. */
export function replacementConfirmationMessage(): string {
  return (
    getBuildSetting('replacementWorkbookQuestion') ||
    'Save the reviewed workbook of this payroll month? Look at the employees on trucks and at the yard schedules first. This does not record payments.'
  );
}
