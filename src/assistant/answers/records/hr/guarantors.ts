/*
 * Lists who stands as guarantor for which employee, one line for each row the server returns.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import { readList } from '../../reading/companyLists';
import type { RecordList } from '../recordList';

const guarantorOf = (row: JsonRecord) => joinFilled([fieldText(row.first_name), fieldText(row.last_name)], ' ');

/** Who answers for an employee. */
export const guarantors: RecordList<JsonRecord> = {
  title: 'Wadhamini',
  fields: { contact: { called: 'simu', of: ({ phone_number }) => fieldText(phone_number) } },
  moduleId: 'guarantors',
  read: (token) => readList('/guarantors', token),
  of: {
    // An employee can be matched by name or by id, a driver by name alone, since these rows don't
    // say who drives.
    employee: (row) => [fieldText(row.employee_name), fieldText(row.employee_id)],
    driver: (row) => [fieldText(row.employee_name)],
  },
  lineOf: (row) => `${fieldText(row.employee_name)}: ${guarantorOf(row)} · ${fieldText(row.phone_number)}`,
  // Here `name` is the employee, and the guarantor has a column of his own.
  cellsOf: (row) => ({ name: row.employee_name, guarantor: guarantorOf(row), phone: row.phone_number }),
};
