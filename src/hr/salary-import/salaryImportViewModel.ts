import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { HrMessage } from '@/hr/shell/hrShell';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

import { createImportSteps } from './importSteps';
import { createReplacementSteps } from './replacementSteps';
import { employeeOption } from './salaryImport';
import { firstState, type SalaryImportState } from './salaryImportState';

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

export function createSalaryImportViewModel(token: string, onMessage: HrMessage): SalaryImportViewModel {
  const viewModel = createViewModel(firstState(), (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  autoLoadField<SalaryImportState, 'employees'>(viewModel, 'employees', {
    dependsOn: ['/hr/employees'],
    load: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).map(employeeOption),
  });
  const importing = createImportSteps(token, viewModel, onMessage);

  return {
    ...viewModel,
    ...importing,
    ...createReplacementSteps(token, viewModel, onMessage, importing.forgetChecks),
    async download(path, failure) {
      await viewModel.runAction(
        path,
        async () => `Saved ${fieldText((await downloadHrFile(path, token)).filename)}.`,
        failure,
      );
    },
  };
}
