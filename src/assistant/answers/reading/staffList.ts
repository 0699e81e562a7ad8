import { failedWithStatus } from '@/core/http/errorTests';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { cachedRead } from './cachedRead';
import { readList } from './companyLists';

export interface Employee {
  readonly id: string;
  readonly name: string;
  /** By which HR tells namesakes apart. */
  readonly code: string;
  readonly job: string;
  readonly department: string;
  /** "permanent", "contract" or "casual"; empty where only HR is told. */
  readonly terms: string;
  readonly joined: string;
  readonly phone: string;
  readonly email: string;
  /** Such as "suspended". */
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

/** Only there stand departments, terms and the day on which somebody joined. */
export const IN_HR = 'hr';

/** HR's own records tell more than the list that everybody may read. */
async function readStaff(token: string, from: string): Promise<readonly JsonRecord[]> {
  try {
    return await readList('/hr/employees', token);
  } catch (error) {
    // In all other cases the shorter list would pass for all who work here.
    if (from === IN_HR || !failedWithStatus(error, 403)) throw error;
    return readList('/employees', token);
  }
}

/** Who works here. */
export const loadStaff = cachedRead(
  ['/hr/employees', '/employees'],
  60_000,
  async (token, from): Promise<readonly Employee[]> => {
    const rows = await readStaff(token, from);
    return rows.filter((row) => !LEFT.test(fieldText(row.employment_status ?? row.status))).map(readEmployee);
  },
);
