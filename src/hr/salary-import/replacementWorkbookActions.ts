import { fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, isYesValue } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { pickWorkbook } from '@/platform/workbookPicker';

import { readReplacementPreview, replacementConfirmationMessage } from './replacementWorkbook';
import { NO_OPEN_IMPORT, SALARY_IMPORT_BUSY_KEY, type SalaryImportState } from './salaryImportState';

const PREVIEW_MS = 120_000;
const SAVE_MS = 180_000;

/** `forgetChecks` cancels the checks of an import that is still open. */
export function createReplacementWorkbookActions(
  token: string,
  viewModel: ViewModel<SalaryImportState>,
  onMessage: ShowHrMessage,
  forgetChecks: () => void,
) {
  const { getState, setState } = viewModel.store;
  return {
    async previewReplacement(): Promise<void> {
      const picked = await pickWorkbook('payroll.xlsx');
      if (!picked) return;
      await viewModel.runAction(
        SALARY_IMPORT_BUSY_KEY,
        async () => {
          const file = { filename: picked.name, file_base64: await readPickedFileBase64(picked) };
          const reply = await fetchAuthedResourcePost('/hr/salary-imports/authoritative-preview', token, file, {
            onlyReads: true,
            timeoutMs: PREVIEW_MS,
          });
          forgetChecks();
          setState({
            ...NO_OPEN_IMPORT,
            replacement: { preview: readReplacementPreview(reply), file, isArmed: false },
          });
          return 'Replacement preview is ready. No employees, salaries, loans, allocations, or payments were changed.';
        },
        'The replacement workbook could not be previewed.',
        'preview',
      );
    },
    async applyReplacement(): Promise<void> {
      const { replacement, busy } = getState();
      if (!replacement || busy.has(SALARY_IMPORT_BUSY_KEY)) return;
      if (!replacement.isArmed) {
        setState({ replacement: { ...replacement, isArmed: true } });
        return onMessage(replacementConfirmationMessage(), 'ok');
      }
      await viewModel.runAction(
        SALARY_IMPORT_BUSY_KEY,
        async () => {
          const { file, preview } = replacement;
          const reply = await mutateAuthedResource(
            'POST',
            '/hr/salary-imports/authoritative-apply',
            token,
            { ...file, confirm: true },
            { timeoutMs: SAVE_MS },
          );
          const isPrepared = isJsonRecord(reply) && isYesValue(reply.prepared);
          setState({
            replacement: { file, isArmed: false, preview: isPrepared ? preview : readReplacementPreview(reply) },
          });
          return isPrepared
            ? 'Workbook prepared. Another Admin, CEO, or Accountant must upload the same file and save it. Nothing was saved yet.'
            : 'The workbook was saved. The totals below were read back from the saved records.';
        },
        'The workbook was not saved.',
        'save',
      );
    },
  };
}
