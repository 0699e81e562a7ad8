/*
 * Holds what lists about staff share: every row carries a `person`, and the filters, match values
 * and cells here read just that. `personOf` and `readNamed` fill it from the staff list, while
 * `monthOf` gives a month in the form that `loadPlan` puts in its request.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { type PayrollPlanRow, readPlanRow } from '@/records/payroll/planRow';

import type { AskedRecords } from '../../../requests/assistantAction';
import { cachedRead } from '../../reading/cachedRead';
import { type Employee, loadStaff } from '../../reading/staffList';

/** Whose it is, and what they work as. */
export interface OfStaff {
  /**
   * `status` and `code` are optional because the fallback in `personOf` has neither.
   */
  readonly person: Pick<Employee, 'id' | 'name' | 'job' | 'department'> & Partial<Pick<Employee, 'status' | 'code'>>;
}

/** What any list about the staff can be asked for. */
export const ofStaff = {
  employee: ({ person }: OfStaff) => [person.name, person.id],
  job: ({ person }: OfStaff) => [person.job],
  department: ({ person }: OfStaff) => [person.department],
};

/**
 * Finds the word anywhere in the text and ignores case, so "Truck Driver" counts as a driver.
 */
export const STAFF_KINDS = {
  drivers: ['ya madereva', ({ person }: OfStaff) => /driver|dereva/i.test(person.job)],
  office: ['ya ofisi', ({ person }: OfStaff) => /office|ofisi/i.test(person.department)],
} as const;

/** "Amesimamishwa na bado ana mkopo?" */
export const SUSPENDED = {
  suspended: ['ya waliosimamishwa', ({ person }: OfStaff) => person.status === 'suspended'],
} as const;

export const staffCells = ({ person }: OfStaff): JsonRecord => ({
  name: person.name,
  job_title: person.job,
  department: person.department,
});

/**
 * The staff list wins over the given name and job. An unknown id gets an empty department and no
 * status, so it never passes the office or suspended filters.
 */
export const personOf = (people: readonly Employee[], id: string, name = '', job = ''): OfStaff['person'] =>
  people.find((person) => person.id === id) ?? { id, name, job, department: '' };

/** Of whoever drives, the trucks only tell the name. */
export async function readNamed(token: string, { names }: AskedRecords): Promise<readonly OfStaff['person'][]> {
  const people = await loadStaff(token);
  return names.flatMap(({ kind, id, name }) => {
    if (kind !== 'employee') return [];
    // An id gives exactly one person. A bare name gives everybody with that exact name, or nobody.
    return id ? personOf(people, id, name) : people.filter((person) => person.name === name);
  });
}

export const loadPlan = cachedRead(
  ['/hr/payroll'],
  60_000,
  async (token, month): Promise<readonly PayrollPlanRow[]> => {
    const plan = await fetchAuthedResource(`/hr/payroll/plan?month=${month}`, token, { priority: true });
    return isJsonRecord(plan) ? recordsIn(plan.rows).map(readPlanRow) : [];
  },
);

/**
 * Only the start counts: a period from 2025-03-28 gives "2025-03".
 */
export const monthOf = ({ period }: Pick<AskedRecords, 'period'>) => (period?.from ?? businessDay()).slice(0, 7);
