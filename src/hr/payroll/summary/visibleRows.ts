/*
 * Sorts the plan's employees and keeps those that pass every active filter. The search looks in a
 * text prepared once for each row, in two forms: lower case, and letters and digits only. Two
 * search words, "office" and "unallocated", test the allocation instead of the text. Sorting is
 * remembered separately from filtering, so typing a search doesn't sort the list again.
 */
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { memoizeLast } from '@/core/json/memoizeLast';
import { compareTexts } from '@/core/text/compareTexts';
import type { InstallmentChoice } from '@/records/payroll/installmentNames';
import { type PayrollPayClass, payClass } from '@/records/payroll/payEligibility';
import { isPayrollQaRow } from '@/records/payroll/payrollScopes';
import { allocationHeadline, type PayrollPlanRow } from '@/records/payroll/planRow';

export type PayrollPaymentFilter = 'all' | Extract<PayrollPayClass, 'paid' | 'partial' | 'unpaid'>;
export type PayrollSort = 'name' | 'allocation';

/** Filters for the list of employees. Its counts, exports and selections use the same filters. */
export interface PayrollFilters {
  /**
   * Searches all texts on a card. "office" finds employees whose cost the office carries, and "unallocated" those
   * without an allocation.
   */
  readonly search: string;
  readonly sort: PayrollSort;
  readonly onlyMissingSalary: boolean;
  readonly withQa: boolean;
  readonly payFilter: PayrollPaymentFilter;
  readonly installment: InstallmentChoice;
}

interface SearchedText {
  readonly lower: string;
  readonly compact: string;
}

function searched(texts: readonly string[]): SearchedText {
  const lower = texts.join(' ').toLowerCase();
  return { lower, compact: compactSearch(lower) };
}

/** Makes "T 123 ABC" and "t123abc" match as the same plate. */
function compactSearch(text: string): string {
  return text.toLowerCase().replace(/[^a-z0-9]+/g, '');
}

function places(row: PayrollPlanRow): readonly string[] {
  return [row.assignedTruck, row.workbookTruck, row.allocationGroup, row.allocationLabel];
}

/**
 * Remembered by row object, so a changed employee needs a new row object and not an edit in place.
 */
const textOf = memoizeByObject((row: PayrollPlanRow) =>
  searched([row.employeeCode, row.employeeName, row.jobTitle, ...places(row), row.stage, ...row.flags]),
);
const qaMark = memoizeByObject((row: PayrollPlanRow) => ({ isQa: isPayrollQaRow(row) }));

type Test = (row: PayrollPlanRow) => boolean;

/**
 * Expects trimmed text in lower case, as `visibleRows` passes it. Otherwise "Office" would miss
 * its special case.
 */
function searchTest(text: string): Test {
  if (text === 'unallocated') return (row) => !row.allocationLabel && !row.assignedTruck && !row.allocationGroup;
  if (text === 'office') return (row) => /office|company/i.test(`${row.allocationGroup} ${row.allocationLabel}`);
  const compact = compactSearch(text);
  return (row) => {
    const texts = textOf(row);
    // Either form is enough. The search "t-123" isn't in "t 123 abc", but its compact form "t123"
    // is in "t123abc".
    return texts.lower.includes(text) || texts.compact.includes(compact);
  };
}

const sorted = memoizeLast((rows: readonly PayrollPlanRow[], sort: PayrollSort) => {
  const textOfRow = sort === 'name' ? (row: PayrollPlanRow) => row.employeeName : allocationHeadline;
  // `toSorted` returns a copy, so the plan keeps its own order, on which other code relies.
  return rows.toSorted((a, b) => compareTexts(textOfRow(a), textOfRow(b)));
});

export function visibleRows(rows: readonly PayrollPlanRow[], filters: PayrollFilters): readonly PayrollPlanRow[] {
  const { installment, payFilter } = filters;
  const search = filters.search.trim().toLowerCase();
  const tests: readonly (Test | false)[] = [
    !filters.withQa && ((row) => !qaMark(row).isQa),
    filters.onlyMissingSalary && ((row) => row.configuredSalary === null),
    search !== '' && searchTest(search),
    payFilter !== 'all' && ((row) => payClass(row, installment) === payFilter),
  ];
  // An inactive filter is `false` and is dropped here. With none left, `every` is true for each
  // row and the whole list stays.
  const asked = tests.filter((test) => test !== false);
  return sorted(rows, filters.sort).filter((row) => asked.every((test) => test(row)));
}
