import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, readRecords } from '@/core/json/jsonRecord';
import type { ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { pickWorkbook } from '@/platform/workbookPicker';

import { approveImport } from './approveImport';
import { formatServerTime, readImportRow, readImportSummary } from './salaryImport';
import {
  buildImportDecisions,
  SALARY_IMPORT_BUSY_KEY,
  type SalaryImportState,
  WORKBOOK_CHECK_TIMEOUT_MS,
} from './salaryImportState';

export function createSalaryImportActions(
  token: string,
  viewModel: ViewModel<SalaryImportState>,
  onMessage: ShowHrMessage,
) {
  const { getState, setState } = viewModel.store;
  const checks = createLatestRequestGuard();
  let count = 0;

  async function check(): Promise<void> {
    const { open } = getState();
    if (!open) return;
    const pass = checks.enter();
    const decisions = buildImportDecisions(getState());
    const reply = await fetchAuthedResourcePost(apiPath`/hr/salary-imports/${open.id}/review`, token, decisions, {
      onlyReads: true,
      timeoutMs: WORKBOOK_CHECK_TIMEOUT_MS,
    });
    if (pass.current) setState({ ...checkedPart(reply), checked: decisions, isReviewed: false });
  }

  /** Saves a decision of the user and checks the workbook again. Only the answer to the latest check counts. */
  async function decide(part: Partial<SalaryImportState>, failure: string): Promise<void> {
    setState({ ...part, isReviewed: false });
    if (!getState().open) return;
    count += 1;
    await viewModel.runAction(
      `check ${count}`,
      async () => {
        await check();
        return undefined;
      },
      failure,
    );
  }

  return {
    /** Ignores the answers of checks that are still running, because the import is no longer on screen. */
    forgetChecks: checks.close,
    async upload(): Promise<void> {
      const picked = await pickWorkbook('salaries.xlsx');
      if (!picked) return;
      const { name } = picked;
      if (!/\.xlsx$/i.test(name)) return onMessage('Choose an Excel .xlsx file.', 'err');
      await viewModel.runAction(
        SALARY_IMPORT_BUSY_KEY,
        async () => {
          const { effectiveOn } = getState();
          const body = { filename: name, file_base64: await readPickedFileBase64(picked), effective_on: effectiveOn };
          const reply = await fetchAuthedResourcePost('/hr/salary-imports/preview', token, body, {
            onlyReads: true,
            timeoutMs: WORKBOOK_CHECK_TIMEOUT_MS,
          });
          checks.enter();
          const found = isJsonRecord(reply) ? reply : {};
          setState({
            ...checkedPart(reply),
            open: {
              id: fieldText(found.id),
              filename: fieldText(found.filename) || name,
              uploadedAt: formatServerTime(found.uploaded_at),
            },
            excluded: [],
            resolutions: new Map(),
            isReviewed: false,
            checked: { effective_on: effectiveOn, excluded_rows: [], resolutions: [] },
            replacement: null,
          });
          return 'Workbook checked. No salaries, loans, advances, or payroll were changed.';
        },
        'The Excel file could not be checked.',
        'upload',
      );
    },
    checkAgain: () => decide({}, 'The review could not be refreshed.'),
    chooseDate(effectiveOn: string): void {
      if (effectiveOn) void decide({ effectiveOn }, 'The review could not be refreshed.');
      // The user is still typing the date.
      else setState({ effectiveOn, isReviewed: false });
    },
    toggleExcluded(row: number): void {
      const { excluded } = getState();
      const next = excluded.includes(row) ? excluded.filter((each) => each !== row) : [...excluded, row];
      void decide({ excluded: next }, 'The row could not be updated.');
    },
    chooseEmployee(row: number, employeeId: string): void {
      const resolutions = new Map(getState().resolutions).set(row, employeeId);
      void decide({ resolutions }, 'The employee match could not be saved.');
    },
    toggleReviewed: () => setState(({ isReviewed }) => ({ isReviewed: !isReviewed })),
    approve: () => approveImport(token, viewModel, check),
  };
}

function checkedPart(reply: unknown): Pick<SalaryImportState, 'rows' | 'summary'> {
  const found = isJsonRecord(reply) ? reply : {};
  return { rows: readRecords(found.rows).map(readImportRow), summary: readImportSummary(found.summary) };
}
