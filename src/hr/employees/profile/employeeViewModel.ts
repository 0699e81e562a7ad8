import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';

import type { PendingAllocation } from '../allocation/pendingAllocation';
import { createEmployeeForm, type EmployeeForm } from '../form/employeeForm';
import type { SavedEmployee } from '../form/saveEmployee';
import { type Employee, readEmployee } from '../record/employeeRecord';
import { fetchSalaryProfile } from '../salary/salaryCalls';
import {
  createSalaryViewModel,
  isSalaryChanged,
  type SalaryFields,
  type SalaryViewModel,
} from '../salary/salaryViewModel';
import type { EmployeeProfileTab } from './profileTabs';

interface EmployeeState {
  readonly tab: EmployeeProfileTab;
  readonly record: Loaded<Employee>;
  /** Null unless the employee is being edited. */
  readonly form: EmployeeForm | null;
  /** Saved together with the employee. */
  readonly allocation: PendingAllocation | null;
  /** The loan form has an unsaved draft. */
  readonly isLoanTyped: boolean;
}

/**
 * Data and drafts of one employee. Create a new view model for each, so that a late answer can't be saved to the wrong
 * one.
 */
export interface EmployeeViewModel extends ViewModel<EmployeeState> {
  readonly id: string;
  /** Id of the record that a notification was about. */
  readonly focusId: string;
  readonly salary: SalaryViewModel;
  /** Shows a message about this employee. */
  readonly tell: ShowInlineMessage;
  showTab(tab: EmployeeProfileTab): void;
  /** Loads the employee's current record, then opens the form. */
  edit(): Promise<boolean>;
  endEdit(): void;
  /** The form and the Allocation tab share this choice. */
  holdAllocation(allocation: PendingAllocation | null, lacks: string): void;
  holdLoan(isTyped: boolean): void;
  /** True if closing would lose a draft. */
  isChanged(): boolean;
}

export interface OpenEmployeeOptions {
  readonly id: string;
  readonly tab?: EmployeeProfileTab;
  readonly focusId?: string;
  /** Drafts to continue with, such as a salary that couldn't be saved. */
  readonly typedSalary?: Partial<SalaryFields>;
  readonly allocation?: PendingAllocation | null;
}

interface Hears {
  onSaved(saved: SavedEmployee, form: EmployeeForm): void;
  onPreview(employeeId: string, preview: JsonRecord): void;
}

export function createEmployeeViewModel(
  token: string,
  { id, tab = 'overview', focusId = '', typedSalary, allocation = null }: OpenEmployeeOptions,
  { onSaved, onPreview }: Hears,
  showInlineMessage: ShowInlineMessage,
): EmployeeViewModel {
  const viewModel = createViewModel<EmployeeState>(
    { tab, record: LOADING, form: null, allocation, isLoanTyped: false },
    showInlineMessage,
  );
  const { getState, setState } = viewModel.store;
  const salary = createSalaryViewModel(
    token,
    { employeeId: id, typed: typedSalary, onPreview: (preview) => onPreview(id, preview) },
    showInlineMessage,
  );

  async function fetchRecord(of: 'overview' | 'employment'): Promise<Employee> {
    const record = readEmployee(await fetchAuthedResource(apiPath`/hr/employees/${id}/profile/${of}`, token));
    // Changes are always saved to the employee that was opened, whatever id the answer has.
    return { ...record, id };
  }

  const readRecord = autoLoadField(viewModel, 'record', {
    dependsOn: ['/hr/employees'],
    load: () =>
      withReadableError(
        fetchRecord(getState().tab === 'employment' ? 'employment' : 'overview'),
        'This profile tab is not available.',
      ),
  });

  return {
    ...viewModel,
    id,
    focusId,
    salary,
    tell: showInlineMessage,
    showTab(next) {
      const { tab: before } = getState();
      setState({ tab: next });
      if (next !== before && (next === 'employment' || next === 'overview')) void readRecord();
    },
    async edit() {
      return viewModel.runAction(
        'edit',
        async () => {
          const [opened, savedSalary] = await Promise.all([
            fetchRecord('employment'),
            fetchSalaryProfile(token, id).then(ready, (error: unknown) =>
              failed(salary.store.getState().profile, parseApiError(error, "Couldn't load the saved salary.")),
            ),
          ]);
          const form = createEmployeeForm(
            token,
            {
              opened,
              savedSalary,
              allocation: getState().allocation,
              onSaved(saved) {
                setState({ form: null, allocation: saved.unsaved ? getState().allocation : null });
                onSaved(saved, form);
              },
            },
            showInlineMessage,
          );
          setState({ form });
          return undefined;
        },
        'This employee could not be opened for editing.',
      );
    },
    // The form also shows the chosen allocation, so cancelling discards both.
    endEdit: () => setState({ form: null, allocation: null }),
    holdAllocation(next, lacks) {
      setState({ allocation: next });
      getState().form?.holdAllocation(next, lacks);
    },
    holdLoan: (isLoanTyped) => setState({ isLoanTyped }),
    isChanged() {
      const { form, allocation: held, isLoanTyped } = getState();
      return held !== null || isLoanTyped || form?.isChanged() === true || isSalaryChanged(salary.store.getState());
    },
  };
}
