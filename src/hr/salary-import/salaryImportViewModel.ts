import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, readRecords } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';
import { createReplacementWorkbookActions } from './replacementWorkbookActions';
import { readEmployeeOption } from './salaryImport';
import { createSalaryImportActions } from './salaryImportActions';
import { createInitialSalaryImportState, type SalaryImportState } from './salaryImportState';

export interface SalaryImportViewModel extends ViewModel<SalaryImportState> {
  download(path: string, failure: string): Promise<void>;
  upload(): Promise<void>;
  checkAgain(): Promise<void>;
  chooseDate(day: string): void;
  toggleExcluded(row: number): void;
  chooseEmployee(row: number, employeeId: string): void;
  toggleReviewed(): void;
  approve(): Promise<void>;
  previewReplacement(): Promise<void>;
  applyReplacement(): Promise<void>;
}

export function createSalaryImportViewModel(token: string, onMessage: ShowHrMessage): SalaryImportViewModel {
  const viewModel = createViewModel(createInitialSalaryImportState(), (text, isError) =>
    onMessage(text, isError ? 'err' : 'ok'),
  );
  autoLoadField<SalaryImportState, 'employees'>(viewModel, 'employees', {
    dependsOn: ['/hr/employees'],
    load: async () => readRecords(await fetchAuthedResource('/hr/employees', token)).map(readEmployeeOption),
  });
  const importing = createSalaryImportActions(token, viewModel, onMessage);

  return {
    ...viewModel,
    ...importing,
    ...createReplacementWorkbookActions(token, viewModel, onMessage, importing.forgetChecks),
    async download(path, failure) {
      await viewModel.runAction(
        path,
        async () => `Saved ${fieldText((await downloadHrFile(path, token)).filename)}.`,
        failure,
      );
    },
  };
}
