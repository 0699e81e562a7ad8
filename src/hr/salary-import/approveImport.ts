import { apiPath } from '@/core/http/apiPath';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import type { ViewModel } from '@/core/view-models/viewModel';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { markSalaryChangesApplied, salaryImportApprovedMessage } from './salaryImport';
import {
  buildImportDecisions,
  canApproveSalaryImport,
  SALARY_IMPORT_BUSY_KEY,
  type SalaryImportState,
  WORKBOOK_CHECK_TIMEOUT_MS,
} from './salaryImportState';

/** `check` has the server check the workbook again. */
export async function approveImport(
  token: string,
  viewModel: ViewModel<SalaryImportState>,
  check: () => Promise<void>,
): Promise<void> {
  const { getState, setState } = viewModel.store;
  const { open, summary } = getState();
  if (!open || !summary || !canApproveSalaryImport(getState())) return;
  const isSure = await confirmAction(
    'Approve salary import',
    `Apply ${summary.salaryChanges} salary change(s) from ${open.filename}? Loans, advances, and payroll stay unchanged.`,
    { confirmText: 'Approve & Apply' },
  );
  // A check may have ended while the dialog was open.
  if (!isSure || getState().open !== open || !canApproveSalaryImport(getState())) return;
  const decisions = buildImportDecisions(getState());
  await viewModel.runAction(
    SALARY_IMPORT_BUSY_KEY,
    async () => {
      const end = await sendStepOnce(
        token,
        {
          record: `salary-import:${open.id}`,
          path: apiPath`/hr/salary-imports/${open.id}/approve`,
          body: { confirm: true, ...decisions },
          title: `The approval of ${open.filename}`,
          timeoutMs: WORKBOOK_CHECK_TIMEOUT_MS,
        },
        check,
      );
      const now = getState().summary;
      if (end.status === 'unclear') {
        const left = `The workbook still has ${now?.salaryChanges ?? 0} salary change(s) to apply.`;
        throw new Error(formatUnconfirmedStep(end, left));
      }
      if (now && getState().open === open) setState({ summary: markSalaryChangesApplied(now) });
      return salaryImportApprovedMessage(end.answer, open.filename, open.uploadedAt);
    },
    'The salary import was not applied.',
    'approve',
  );
}
