import { LOADING, type Loaded } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { newRequestKey } from '@/core/http/submissionKey';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { mergeWithLatest } from '@/core/json/mergeWithLatest';
import { changedFields } from '@/core/json/sentFields';
import { businessDay } from '@/core/time/businessTime';
import { mergeFormWithLatest, requireLatestRecord } from '@/core/view-models/mergeFormWithLatest';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';

import type { PendingAllocation } from '../allocation/pendingAllocation';
import { employeeFieldError, isRealCalendarDate } from '../record/employeeChecks';
import {
  draftFromEmployee,
  EMPTY_EMPLOYEE_DRAFT,
  type Employee,
  type EmployeeDraft,
  readEmployee,
} from '../record/employeeRecord';
import { compensationIntent, EMPTY_SALARY_DRAFT, type SalaryDraft } from '../salary/salaryDraft';
import type { SalaryProfile } from '../salary/salaryProfile';
import { EMPLOYEE_FORM_PARTS, PAYOUT_FIELDS } from './employeeFormParts';
import { type SavedEmployee, saveEmployee } from './saveEmployee';

const NO_SALARY_ERRORS = { salary_amount: '', effective_on: '', payment_schedule: '' };

interface EmployeeFormState {
  /** The employee as last loaded. Whatever differs from this in `draft` is a change by the user. */
  readonly stored: EmployeeDraft;
  readonly draft: EmployeeDraft;
  /** The day from which a new employment status applies. */
  readonly statusOn: string;
  readonly salary: SalaryDraft;
  readonly allocation: PendingAllocation | null;
  /** Says what is missing in an incomplete allocation. Empty if nothing is. */
  readonly allocationLacks: string;
  /** Error messages by field name. */
  readonly errors: Readonly<Record<string, string>>;
}

export interface EmployeeForm extends ViewModel<EmployeeFormState> {
  /** The employee being edited. Null for a new one. */
  readonly opened: Employee | null;
  /** The employee's current salary. */
  readonly savedSalary: Loaded<SalaryProfile>;
  /** Changes fields and clears their errors. */
  type(fields: Partial<EmployeeDraft>): void;
  typeSalary(entry: Partial<SalaryDraft>): void;
  holdAllocation(allocation: PendingAllocation | null, lacks: string): void;
  isChanged(): boolean;
  save(): Promise<boolean>;
}

interface EmployeeFormFor {
  readonly opened?: Employee;
  readonly savedSalary?: Loaded<SalaryProfile>;
  readonly allocation?: PendingAllocation | null;
  /** Called after saving, before the lists are reloaded. */
  onSaved(saved: SavedEmployee, form: EmployeeFormState): void;
}

/** Create a new form for each employee. */
export function createEmployeeForm(
  token: string,
  { opened, savedSalary = LOADING, allocation = null, onSaved }: EmployeeFormFor,
  showInlineMessage: ShowInlineMessage,
): EmployeeForm {
  const first = opened ? draftFromEmployee(opened) : EMPTY_EMPLOYEE_DRAFT;
  const schedule = savedSalary.value?.schedule ?? '';
  const salary = { ...EMPTY_SALARY_DRAFT, schedule };
  const viewModel = createViewModel<EmployeeFormState>(
    { stored: first, draft: first, statusOn: businessDay(), salary, allocation, allocationLacks: '', errors: {} },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const form = `employee ${newRequestKey()}`;

  function refuse(errors: Readonly<Record<string, string>>, message: string): never {
    setState({ errors });
    throw new Error(message);
  }

  /** Loads what colleagues have changed, and puts it into the form. */
  async function withLatest({ id }: Employee) {
    const path = apiPath`/hr/employees/${id}/profile/employment`;
    const now = readEmployee(await requireLatestRecord(fetchAuthedResource(path, token)));
    const latest = draftFromEmployee(now);
    const { stored, draft: typed } = getState();
    // If both have corrected the same kind of account, the form shows the colleague's number under the name typed here.
    // Otherwise, the next "Save" would bring back the old number.
    const groups = latest.payout_method === typed.payout_method ? [] : [PAYOUT_FIELDS];
    const draft = mergeWithLatest(stored, typed, latest, { groups }).fields;
    setState({ stored: latest, draft });
    mergeFormWithLatest(EMPLOYEE_FORM_PARTS, { opened: stored, typed, latest }).requireNoClash();
    return { opened: { ...now, id }, draft };
  }

  return {
    ...viewModel,
    opened: opened ?? null,
    savedSalary,
    type: (fields) =>
      setState(({ stored, draft, statusOn, errors }) => ({
        draft: { ...draft, ...fields },
        // The date field appears only with a new status. Until then, the date is today, even if the form stays open
        // overnight.
        statusOn: draft.employment_status === stored.employment_status ? businessDay() : statusOn,
        errors: Object.fromEntries(Object.entries(errors).filter(([name]) => !(name in fields))),
      })),
    typeSalary: (entry) =>
      setState((state) => ({
        salary: { ...state.salary, ...entry },
        errors: { ...state.errors, ...NO_SALARY_ERRORS },
      })),
    holdAllocation: (next, allocationLacks) =>
      setState(({ errors }) => ({ allocation: next, allocationLacks, errors: { ...errors, allocation: '' } })),
    isChanged() {
      const { stored, draft, salary: typed, allocation: held } = getState();
      return (
        held !== null || Object.keys({ ...changedFields(stored, draft), ...changedFields(salary, typed) }).length > 0
      );
    },
    save: () =>
      viewModel.runAction(
        'employee',
        async () => {
          const state = getState();
          const { stored, draft, statusOn } = state;
          const fault = employeeFieldError(draft);
          if (fault) refuse({ [fault.field]: fault.message }, fault.message);
          const isOtherStatus = opened && draft.employment_status !== stored.employment_status;
          if (isOtherStatus && !isRealCalendarDate(statusOn)) {
            const message = 'Employment status effective date must be a real calendar date.';
            refuse({ status_on: message }, message);
          }
          const intent = compensationIntent(state.salary, schedule);
          if (intent.action === 'error') refuse({ [intent.field]: intent.error }, intent.error);
          const { allocationLacks: lacks } = state;
          if (lacks) refuse({ allocation: lacks }, lacks);
          setState({ errors: {} });
          const sent = {
            form,
            ...(opened ? await withLatest(opened) : { opened: null, draft }),
            statusOn,
            salary: intent,
            keepsSchedule: opened !== undefined && state.salary.schedule === schedule,
            allocation: state.allocation,
          };
          const saved = await saveEmployee(token, sent);
          onSaved(saved, state);
          if (saved.unsaved) throw new Error(saved.note);
          return saved.note;
        },
        (error) => {
          const fields = parseApiValidationFieldMap(error);
          if (Object.keys(fields).length > 0) setState({ errors: fields });
          return parseApiError(error, 'The employee could not be saved.');
        },
      ),
  };
}
