import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowInlineMessage } from '@/core/view-models/viewModelReads';
import { readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { isEmployeeArchived } from '../workforce/workforceFilter';

/** Whether the server allows an employee to be deleted, and if not, why. */
interface RemovalCheck {
  readonly canDelete: boolean;
  readonly message: string;
  readonly name: string;
  readonly code: string;
  readonly reasons: readonly string[];
}

interface RemovalState {
  readonly check: RemovalCheck | null;
  readonly error: string;
}

export interface EmployeeRemovalViewModel extends ViewModel<RemovalState> {
  /** Checks whether the employee can be deleted. Employees with a history can only be archived. */
  ask(): Promise<boolean>;
  remove(): Promise<boolean>;
  cancel(): void;
}

interface RemovalFor {
  readonly employeeId: string;
  /** Name and code from the list, in case the server doesn't send them. */
  readonly name: string;
  readonly code: string;
  onRemoved(): void;
}

/** Create a new view model for each employee, so that a late answer can't delete the wrong one. */
export function createEmployeeRemovalViewModel(
  token: string,
  { employeeId, name, code, onRemoved }: RemovalFor,
  showInlineMessage: ShowInlineMessage,
): EmployeeRemovalViewModel {
  const viewModel = createViewModel<RemovalState>({ check: null, error: '' }, (text, isError) => {
    if (isError) viewModel.store.setState({ error: text });
    else if (text) showInlineMessage(text, false);
  });
  const { getState, setState } = viewModel.store;

  async function standing(): Promise<'active' | 'archived' | 'gone'> {
    const reply = await fetchAuthedResource('/hr/employee-workspace?include_archived=1', token);
    if (!isJsonRecord(reply) || !Array.isArray(reply.rows)) throw new Error("Couldn't load the employee list.");
    const row = readRecords(reply.rows)
      .map(readEmployeeWorkspaceRow)
      .find(({ id }) => id === employeeId);
    if (!row) return 'gone';
    return isEmployeeArchived(row) ? 'archived' : 'active';
  }

  return {
    ...viewModel,
    cancel: () => setState({ check: null, error: '' }),
    ask: () =>
      viewModel.runAction(
        'removal',
        async () => {
          setState({ error: '' });
          const reply = await fetchAuthedResource(apiPath`/hr/employees/${employeeId}/removal`, token);
          const answer = isJsonRecord(reply) ? reply : {};
          const check: RemovalCheck = {
            canDelete: answer.canDelete === true,
            message: fieldText(answer.message) || 'Could not check whether this employee can be deleted.',
            name: fieldText(answer.name) || name,
            code: fieldText(answer.code) || code,
            reasons: Array.isArray(answer.reasons) ? answer.reasons.map(fieldText).filter(Boolean) : [],
          };
          setState({ check });
          return undefined;
        },
        'Could not check this employee. Nothing was deleted or archived.',
        'check',
      ),
    async remove() {
      const { check } = getState();
      if (!check) return false;
      const who = `${check.name} · ${check.code || 'no employee number'}`;
      const isConfirmed = check.canDelete
        ? await confirmAction('Delete Employee', `Delete ${who}? This cannot be undone.`, {
            confirmText: 'Delete Employee',
            destructive: true,
          })
        : await confirmAction('Archive / Deactivate', `Archive / Deactivate ${who}? History stays.`, {
            confirmText: 'Archive / Deactivate',
          });
      if (!isConfirmed) return false;
      const wanted = check.canDelete ? 'gone' : 'archived';
      const isDone = await viewModel.runAction(
        'removal',
        async () => {
          setState({ error: '' });
          const end = await sendStepOnce(
            token,
            {
              record: `employee:${employeeId}`,
              path: check.canDelete
                ? apiPath`/hr/employees/${employeeId}/delete`
                : apiPath`/hr/employees/${employeeId}/archive`,
              title: check.canDelete ? 'The deletion' : 'The archiving',
            },
            standing,
          );
          if (end.status === 'unclear' && end.currentState !== wanted) {
            throw new Error(
              formatUnconfirmedStep(
                end,
                `${check.name} is ${end.currentState === 'gone' ? 'deleted' : end.currentState} now.`,
              ),
            );
          }
          return check.canDelete
            ? `${who} was deleted.`
            : `${who} was archived. Future payroll and new assignments will not include them. Existing history was kept.`;
        },
        (error) =>
          parseApiError(
            error,
            check.canDelete
              ? 'This employee was not deleted. The record is still here.'
              : 'This employee was not archived. The record is unchanged.',
          ),
      );
      if (isDone) onRemoved();
      return isDone;
    },
  };
}
