/*
 * Makes the documents in employees' HR files and finds which required ones are missing. Seeding
 * draws for each employee whether there is a contract and, for drivers, a licence, and makes a PDF
 * for each one. `missingPapers` looks for the same two types among the papers it is given.
 */
import { addCalendarDays } from '@/core/time/calendarDays';

import { pdfOf } from '../madeFiles';
import type { HrEmployee } from './hrStaff';
import type { Seed } from './seed';

export interface StoredFile {
  readonly name: string;
  readonly mime: string;
  readonly content: Buffer<ArrayBuffer>;
}

/** A document in an employee's HR file. */
export interface HrPaper extends StoredFile {
  readonly id: string;
  readonly employeeId: string;
  readonly type: string;
  readonly uploadedOn: string;
  readonly expiryDate: string | null;
  /** Whether the employee can see the document too. */
  readonly isVisible: boolean;
}

/**
 * `HrPaper.type` is a plain string, so the compiler doesn't hold it to this list.
 */
export const PAPER_TYPES = [
  'employment_contract',
  'nida_passport',
  'driving_licence',
  'nssf',
  'tin',
  'certificate',
  'bank',
  'training',
  'warning',
  'promotion',
  'other',
] as const;

/** Most employees have a contract on file. Some drivers also have a licence. */
export function seedHrPapers(seed: Seed, employees: readonly HrEmployee[]): HrPaper[] {
  const dice = seed.dice('hr paper');
  return employees.flatMap((employee, index) => {
    const uploadedOn = employee.joined_on ?? seed.daysAgo(90);
    const paper = (type: string, expiryDate: string | null): HrPaper => ({
      id: seed.id(`hr paper ${type}`, index),
      employeeId: employee.id,
      type,
      name: `${type}-${employee.employee_code}.pdf`,
      uploadedOn,
      expiryDate,
      isVisible: type === 'employment_contract',
      mime: 'application/pdf',
      content: pdfOf([[type.replaceAll('_', ' ')], [employee.full_name, employee.employee_code]]),
    });
    // A draw of -10 gives a licence that expired ten days ago, so a seeded licence can be out of
    // date already.
    const licenceEnds = addCalendarDays(seed.daysAgo(0), dice.whole(-40, 500));
    return [
      ...(dice.happens(0.8) ? [paper('employment_contract', null)] : []),
      ...(employee.job_title === 'Driver' && dice.happens(0.7) ? [paper('driving_licence', licenceEnds)] : []),
    ];
  });
}

/** The required documents that an employee's file doesn't have yet. */
export function missingPapers(employee: HrEmployee, papers: readonly HrPaper[]): readonly string[] {
  const wanted = ['employment_contract', ...(employee.job_title === 'Driver' ? ['driving_licence'] : [])];
  // Only the employee and the type count here, not `expiryDate`, so an expired licence is still on
  // file. A driver with just a licence gets `['employment_contract']`.
  return wanted.filter((type) => !papers.some((paper) => paper.employeeId === employee.id && paper.type === type));
}
