import { createOnce } from '@/core/desks/postOnce';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { changedFields } from '@/core/json/sentFields';

import { type PendingAllocation, postAllocation } from '../allocation/pendingAllocation';
import {
  draftFromEmployee,
  type Employee,
  type EmployeeDraft,
  employeeSavePayload,
  employmentStatusEffect,
  readEmployee,
} from '../record/employeeRecord';
import { fetchSalaryProfile, recordSalaryEvent } from '../salary/salaryCalls';
import type { CompensationIntent } from '../salary/salaryEntry';

export interface EmployeeToSave {
  /** Names the open form: whatever changes in it, it makes one employee. */
  readonly form: string;
  /** Whom it corrects, as the record was when the form opened; null for somebody new. */
  readonly opened: Employee | null;
  readonly draft: EmployeeDraft;
  /** From when a changed status counts. */
  readonly statusOn: string;
  readonly salary: CompensationIntent;
  /** Only the amount of the salary was changed. */
  readonly keepsSchedule: boolean;
  readonly allocation: PendingAllocation | null;
}

export interface SavedEmployee {
  readonly id: string;
  readonly isNew: boolean;
  readonly name: string;
  /** In words: what was saved, and what wasn't. */
  readonly note: string;
  /** The step that failed. Those after it weren't tried. */
  readonly unsaved: 'salary' | 'allocation' | null;
}

/** Saves an employee, then the salary, then who bears it. Fails only when the employee wasn't saved. */
export async function saveEmployee(token: string, sent: EmployeeToSave): Promise<SavedEmployee> {
  const { opened, draft, salary, allocation } = sent;
  const id = opened ? await correctEmployee(token, opened, sent) : await createEmployee(token, sent);
  const saved = { id, isNew: opened === null, name: draft.full_name.trim() };
  const unsaved = (step: 'salary' | 'allocation', note: string, error: unknown): SavedEmployee => ({
    ...saved,
    unsaved: step,
    note: [`The employee was saved, but ${note}`, parseApiError(error, ' ').trim()].filter(Boolean).join(' '),
  });
  try {
    if (salary.action === 'save') {
      // Each salary names a schedule: that of today, which a colleague may have changed since the form was opened.
      const now = sent.keepsSchedule && (await fetchSalaryProfile(token, id)).schedule;
      await recordSalaryEvent(token, id, { ...salary.body, ...(now && { payment_schedule: now }) });
    }
    if (salary.action === 'schedule') {
      const body = { payment_schedule: salary.schedule };
      await mutateAuthedResource('POST', apiPath`/hr/employees/${id}/schedule`, token, body);
    }
  } catch (error) {
    return unsaved('salary', 'the salary was not.', error);
  }
  try {
    const note = allocation ? ` ${await postAllocation(token, id, allocation)}` : '';
    return { ...saved, unsaved: null, note: savedWords(sent) + note };
  } catch (error) {
    const again = 'the truck or group allocation was not. Choose the truck again and press Save Changes.';
    return unsaved('allocation', again, error);
  }
}

function savedWords({ opened, draft, statusOn }: EmployeeToSave): string {
  if (!opened) return 'Employee saved.';
  const { employment_status: status } = draft;
  return status === opened.employment_status
    ? 'Employee details saved.'
    : `Employee details saved. ${employmentStatusEffect(status, statusOn)}`;
}

async function createEmployee(token: string, { form, draft }: EmployeeToSave): Promise<string> {
  const body = employeeSavePayload(draft);
  const correct = (id: string) => mutateAuthedResource('PUT', apiPath`/hr/employees/${id}`, token, body);
  const id = await createOnce(token, '/hr/employees', { body, form, keyField: 'idempotency_key', correct });
  if (!id) throw new Error('The employee may be saved, but the server did not say so. Look at the list.');
  return id;
}

/** The server takes whole records: what nobody changed here goes out as it has it now. */
async function correctEmployee(token: string, opened: Employee, { draft, statusOn }: EmployeeToSave): Promise<string> {
  const path = apiPath`/hr/employees/${opened.id}`;
  const now = draftFromEmployee(readEmployee(await fetchAuthedResource(`${path}/profile/employment`, token)));
  const changes = changedFields(draftFromEmployee(opened), draft);
  const body: JsonRecord = employeeSavePayload({ ...now, ...(hasPayout(changes) && payoutOf(draft)), ...changes });
  const status = 'employment_status' in changes && { employment_status_effective_on: statusOn };
  await mutateAuthedResource('PUT', path, token, { ...body, ...status });
  return opened.id;
}

/** The name of a bank and the number of an account belong together. */
function payoutOf(draft: EmployeeDraft): Partial<EmployeeDraft> {
  return Object.fromEntries(Object.entries(draft).filter(([name]) => isPayoutField(name)));
}

function hasPayout(changes: Partial<EmployeeDraft>): boolean {
  return Object.keys(changes).some(isPayoutField);
}

function isPayoutField(name: string): boolean {
  return /^(payout|bank|mobile)_/.test(name);
}
