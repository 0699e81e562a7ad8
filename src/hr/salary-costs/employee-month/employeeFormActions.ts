/*
 * Posts the name typed in the form as a new employee, adds the reply to the store and selects the
 * new employee through `change`, which also requests a preview.
 */
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import { postOnce } from '@/core/view-models/postOnce';

import type { SalaryAllocationInternals } from './salaryAllocationInternals';

const NOT_CREATED = 'The employee was not created. The name you typed is still here.';

/** Creates an employee with the typed name, and selects them. */
export function createEmployeeFormActions({ token, viewModel, change }: SalaryAllocationInternals) {
  const { getState, setState } = viewModel.store;

  async function create(name: string): Promise<string> {
    const reply = await postOnce(token, '/hr/employees', { full_name: name });
    const employee = isJsonRecord(reply) ? reply : {};
    // A reply that isn't a record was replaced by `{}`, so it fails here too, before the store is
    // touched.
    if (!fieldText(employee.id)) throw new Error(NOT_CREATED);
    // The reply is spread last, so its `full_name` replaces the typed one.
    const row = { full_name: name, ...employee };
    // The field is cleared only if it still holds the name that was sent.
    setState((now) => ({
      created: [row, ...now.created],
      newName: now.newName.trim() === name ? '' : now.newName,
    }));
    change({ employeeId: fieldText(employee.id) });
    return `${name} was created with no salary. Select the new employee and enter a salary separately. No amount was assumed.`;
  }

  return {
    async createEmployee(): Promise<void> {
      const name = getState().newName.trim();
      if (name.length < 2) {
        return setState({ message: { text: 'Enter the full name. No employee was created.', isError: true } });
      }
      await viewModel.runAction('employee', () => create(name), NOT_CREATED);
    },
  };
}
