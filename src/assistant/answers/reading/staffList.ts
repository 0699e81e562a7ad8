import { hasErrorStatus } from '@/core/http/errorTests';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { loadApiRows } from './companyLists';
import { createCachedLoader } from './createCachedLoader';

export interface Employee {
  readonly id: string;
  readonly name: string;
  /** Employee code. HR uses it to tell employees with the same name apart. */
  readonly code: string;
  readonly job: string;
  readonly department: string;
  /** "permanent", "contract" or "casual". Empty if the user may not see HR's records. */
  readonly terms: string;
  readonly joined: string;
  readonly phone: string;
  readonly email: string;
  /** For example "suspended". */
  readonly status: string;
}

const LEFT = /^(?:inactive|archived)$/i;

function readEmployee(row: JsonRecord): Employee {
  const text = (...fields: readonly string[]) => fields.map((field) => fieldText(row[field])).find(Boolean) ?? '';
  return {
    id: text('id'),
    name: text('full_name', 'name'),
    code: text('employee_code'),
    job: text('job_title', 'designation_name'),
    department: text('department'),
    terms: text('employment_type').toLowerCase(),
    joined: text('joined_on'),
    phone: text('phone', 'phone_number'),
    email: text('email'),
    status: text('employment_status', 'status').toLowerCase(),
  };
}

/**
 * Pass this to `loadStaff` for questions about departments, employment terms or joining dates: only HR's list has them.
 */
export const HR_STAFF_SOURCE = 'hr';

/** Prefers HR's list, which has more fields than the one that everybody may see. */
async function readStaff(token: string, from: string): Promise<readonly JsonRecord[]> {
  try {
    return await loadApiRows('/hr/employees', token);
  } catch (error) {
    // Only users without access to HR get the short list. After any other failure, it would pass for the whole staff.
    if (from === HR_STAFF_SOURCE || !hasErrorStatus(error, 403)) throw error;
    return loadApiRows('/employees', token);
  }
}

/** Loads everyone who currently works for the company. */
export const loadStaff = createCachedLoader(
  ['/hr/employees', '/employees'],
  60_000,
  async (token, from): Promise<readonly Employee[]> => {
    const rows = await readStaff(token, from);
    return rows.filter((row) => !LEFT.test(fieldText(row.employment_status ?? row.status))).map(readEmployee);
  },
);
