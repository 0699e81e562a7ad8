/*
 * Reads an untyped payroll reply into plain numbers and display rows. For the summary, the record
 * that holds the figures is located first; each expected amount then comes from a nested group or,
 * failing that, from a flat field of the same record. Amounts pass through one rounding helper and
 * lists through one counting helper, so only a reply without figures gives null. The saved
 * assignments use the same rounding but turn an unusable reply into an empty list.
 */
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** A month's payroll cost and its allocation, in whole shillings. */
export interface PayrollCostSummary {
  readonly expected: number;
  readonly truck: number;
  readonly personal: number;
  readonly unallocated: number;
  readonly posted: number;
  readonly postedTruck: number;
  readonly postedPersonal: number;
  readonly missing: number;
  readonly missingCount: number;
  readonly unallocatedCount: number;
  readonly duplicateCount: number;
  readonly mismatchCount: number;
  readonly difference: number;
  /** The server's verdict. Don't calculate it from the amounts. */
  readonly balanced: boolean;
}

/** Null if the reply has no payroll figures. */
export function payrollCostFromPreview(reply: unknown): PayrollCostSummary | null {
  const source = figuresIn(reply);
  if (!source) return null;
  // The empty record makes each lookup undefined, which lets the flat fields take over. `??` skips
  // only null and undefined, so an `employer` of 0 stays 0 even if `payrollEmployerCost` is 500.
  const expected = nestedRecord(source, 'expected') ?? {};
  const posted = nestedRecord(source, 'posted') ?? {};
  // Serves both the sum and the count. Rows are rounded before they are added: three rows of 100.4
  // give 300, not 301.
  const missing = Array.isArray(source.missing) ? source.missing : [];
  return {
    expected: whole(expected.employer ?? source.payrollEmployerCost),
    truck: whole(expected.truck ?? source.truckPortion),
    personal: whole(expected.personal ?? source.personalPortion),
    unallocated: whole(expected.unallocated ?? source.unallocatedPortion),
    posted: whole(posted.amount),
    postedTruck: whole(posted.truck),
    postedPersonal: whole(posted.personal),
    missing: readRecords(missing).reduce((sum, row) => sum + whole(row.allocatedAmount), 0),
    missingCount: missing.length,
    unallocatedCount: countOf(source.unallocated ?? source.exceptions),
    duplicateCount: countOf(source.duplicates),
    mismatchCount: countOf(source.mismatches),
    difference: whole(source.difference),
    balanced: source.balanced === true,
  };
}

/** The figures are either in `payrollCost` or in the reply itself. */
function figuresIn(reply: unknown): JsonRecord | null {
  if (!isJsonRecord(reply)) return null;
  const own = nestedRecord(reply, 'payrollCost');
  if (own) return own;
  // A flat reply is recognised by either field. A null `payrollEmployerCost` still counts, because
  // only undefined is rejected.
  return reply.payrollEmployerCost !== undefined || isJsonRecord(reply.expected) ? reply : null;
}

/**
 * Halves round upwards, also below zero: 2.5 becomes 3 and -2.5 becomes -2.
 */
function whole(value: unknown): number {
  return Math.round(amountOrZero(value));
}

function countOf(list: unknown): number {
  return Array.isArray(list) ? list.length : 0;
}

interface SavedAssignment {
  readonly label: string;
  readonly amount: number;
  readonly detail: string;
}

/** Salaries assigned to persons, and balances that aren't assigned yet. */
export function readSavedAssignments(reply: unknown): readonly SavedAssignment[] {
  if (!isJsonRecord(reply)) return [];
  const { personalSalary, unresolvedBalances } = reply;
  // Both lists share this mapping and differ only in the detail. The id stands in as the label
  // when the name is empty.
  const read = (rows: unknown, detailOf: (row: JsonRecord) => string) =>
    readRecords(rows).map((row) => ({
      label: fieldText(row.employeeName) || fieldText(row.employeeId),
      amount: whole(row.amount),
      detail: detailOf(row),
    }));
  return [
    ...read(personalSalary, ({ ruleId }) => `Personal rule ${fieldText(ruleId)}`),
    ...read(unresolvedBalances, ({ reason }) => fieldText(reason)),
  ];
}
