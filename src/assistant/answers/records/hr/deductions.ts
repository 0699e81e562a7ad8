/*
 * Flattens a month's payroll plan into one row for each positive deduction of an employee, so that
 * a record list can filter, group and sum them by label. The plan gives the amounts and the staff
 * list helps to identify the person on each row. The loans list reads the same rows to find whose
 * salary pays a loan back.
 */
import type { AskedRecords } from '../../../requests/assistantAction';
import { tzs } from '../../reading/answerTexts';
import { loadStaff } from '../../reading/staffList';
import { inShillings, type RecordList } from '../recordList';
import { loadPlan, monthOf, type OfStaff, ofStaff, personOf, STAFF_KINDS, staffCells } from './staffRows';

interface Deduction extends OfStaff {
  readonly label: string;
  readonly amount: number;
}

export async function readDeductions(
  token: string,
  asked: Pick<AskedRecords, 'period'>,
): Promise<readonly Deduction[]> {
  const [rows, people] = await Promise.all([loadPlan(token, monthOf(asked)), loadStaff(token)]);
  // An employee with NSSF 20000 and a loan of 50000 gives two rows; null, zero and negative
  // amounts give none.
  return rows.flatMap(({ employeeId, employeeName, jobTitle, deductions }) =>
    deductions
      .filter(({ amount }) => (amount ?? 0) > 0)
      .map(({ label, amount }) => ({
        person: personOf(people, employeeId, employeeName, jobTitle),
        label,
        amount: amount ?? 0,
      })),
  );
}

export const isOfLoan = ({ label }: Deduction) => /loan|mkopo/i.test(label);

/** What is taken off the salaries of a month. */
export const deductions: RecordList<Deduction> = {
  title: 'Makato ya mishahara',
  moduleId: 'hr',
  read: readDeductions,
  state: ({ period }) => (period ? '' : 'ya mwezi huu'),
  only: [STAFF_KINDS, { loans: ['ya mikopo', isOfLoan], nssf: ['ya NSSF', ({ label }) => /nssf/i.test(label)] }],
  of: { ...ofStaff, kind: ({ label }) => [label] },
  moneyOf: ({ amount }) => inShillings(amount),
  // Grouped by label unless somebody is named.
  sums: ({ names }) => (names.length > 0 ? [] : ['kind']),
  lineOf: ({ person, label, amount }) => `${person.name} · ${label} · ${tzs(amount)}`,
  cellsOf: (row) => ({ ...staffCells(row), deduction: row.label, amount: row.amount }),
};
