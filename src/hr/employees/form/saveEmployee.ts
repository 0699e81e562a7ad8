import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { createOnce } from '@/core/view-models/postOnce';

import { type PendingAllocation, savePendingAllocation } from '../allocation/pendingAllocation';
import {
  type Employee,
  type EmployeeDraft,
  employeeSavePayload,
  employmentStatusEffect,
} from '../record/employeeRecord';
import { fetchSalaryProfile, recordSalaryEvent } from '../salary/salaryCalls';
import type { CompensationIntent } from '../salary/salaryDraft';

export interface EmployeeToSave {
  /** Identifies the open form, so that a retry after changes doesn't create a second employee. */
  readonly form: string;
  /** The employee as it is on the server now. Null for a new one. */
  readonly opened: Employee | null;
  /** The server replaces the whole record, so this also contains what the user hasn't changed. */
  readonly draft: EmployeeDraft;
  /** The day from which a new employment status applies. */
  readonly statusOn: string;
  readonly salary: CompensationIntent;
  /** The user hasn't changed the payment schedule. */
  readonly keepsSchedule: boolean;
  readonly allocation: PendingAllocation | null;
}

export interface SavedEmployee {
  readonly id: string;
  readonly isNew: boolean;
  readonly name: string;
  /** Tells the user what was saved and what wasn't. */
  readonly note: string;
  /** The step that failed. Later steps weren't tried. */
  readonly unsaved: 'salary' | 'allocation' | null;
}

/** Saves the employee, then the salary, then the allocation. Throws only if the employee wasn't saved. */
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
      // Each salary is sent with a schedule. A colleague may have changed it since the form was opened.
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
    const note = allocation ? ` ${await savePendingAllocation(token, id, allocation)}` : '';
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
  if (!id)
    throw new Error("We're not sure whether the employee was saved. Check the employee list before you try again.");
  return id;
}

async function correctEmployee(token: string, opened: Employee, { draft, statusOn }: EmployeeToSave): Promise<string> {
  const isOtherStatus = draft.employment_status !== opened.employment_status;
  await mutateAuthedResource('PUT', apiPath`/hr/employees/${opened.id}`, token, {
    ...employeeSavePayload(draft),
    ...(isOtherStatus && { employment_status_effective_on: statusOn }),
  });
  return opened.id;
}
