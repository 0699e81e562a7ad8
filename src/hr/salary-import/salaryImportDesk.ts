import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, recordsIn } from '@/core/json/jsonRecord';
import type { HrMessage } from '@/hr/shell/hrShell';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';

import { createImportSteps } from './importSteps';
import { createReplacementSteps } from './replacementSteps';
import { employeeOption } from './salaryImport';
import { firstState, type SalaryImportState } from './salaryImportState';

export interface SalaryImportDesk extends Desk<SalaryImportState> {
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

export function createSalaryImportDesk(token: string, onMessage: HrMessage): SalaryImportDesk {
  const desk = createDesk(firstState(), (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  readInto<SalaryImportState, 'employees'>(desk, 'employees', {
    of: ['/hr/employees'],
    ask: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).map(employeeOption),
  });
  const importing = createImportSteps(token, desk, onMessage);

  return {
    ...desk,
    ...importing,
    ...createReplacementSteps(token, desk, onMessage, importing.forgetChecks),
    async download(path, failure) {
      await desk.press(path, async () => `Saved ${fieldText((await downloadHrFile(path, token)).filename)}.`, failure);
    },
  };
}
