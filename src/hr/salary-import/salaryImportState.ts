import { LOADING, type Loaded } from '@/core/actions/loaded';
import { isSameData } from '@/core/json/isSameData';
import { businessDay } from '@/core/time/businessTime';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { ReplacementWorkbookPreview } from './replacementWorkbook';
import type { ImportDecisions, SalaryImportRow, SalaryImportSummary } from './salaryImport';

interface OpenImport {
  readonly id: string;
  readonly filename: string;
  readonly uploadedAt: string;
}

interface SentFile {
  readonly filename: string;
  readonly file_base64: string;
}

interface Replacement {
  readonly preview: ReplacementWorkbookPreview;
  /** The previewed file. Only this file can be saved. */
  readonly file: SentFile;
  /** The user has seen the question, so the next press saves the workbook. */
  readonly isArmed: boolean;
}

export interface SalaryImportState {
  readonly open: OpenImport | null;
  readonly effectiveOn: string;
  readonly rows: readonly SalaryImportRow[];
  readonly summary: SalaryImportSummary | null;
  readonly excluded: readonly number[];
  /** The employees that the user has chosen, by row number. */
  readonly resolutions: ReadonlyMap<number, string>;
  readonly employees: Loaded<readonly TypeaheadOption[]>;
  /** The user has confirmed a review of the rows on screen. */
  readonly isReviewed: boolean;
  /** The decisions that the server checked last. */
  readonly checked: ImportDecisions | null;
  readonly replacement: Replacement | null;
}

export const NO_OPEN_IMPORT = { open: null, rows: [], summary: null, checked: null, isReviewed: false } as const;

export function createInitialSalaryImportState(): SalaryImportState {
  return {
    ...NO_OPEN_IMPORT,
    effectiveOn: businessDay(),
    excluded: [],
    resolutions: new Map(),
    employees: LOADING,
    replacement: null,
  };
}

/** Timeout for checking a workbook. */
export const WORKBOOK_CHECK_TIMEOUT_MS = 60_000;
/** Shared by all actions, so that only one runs at a time. */
export const SALARY_IMPORT_BUSY_KEY = 'workbook';

export function buildImportDecisions({
  effectiveOn,
  excluded,
  resolutions,
}: Pick<SalaryImportState, 'effectiveOn' | 'excluded' | 'resolutions'>): ImportDecisions {
  return {
    effective_on: effectiveOn,
    excluded_rows: excluded,
    resolutions: [...resolutions]
      .sort(([a], [b]) => a - b)
      .map(([row_number, employee_id]) => ({ row_number, employee_id })),
  };
}

/** Whether the server has checked exactly these decisions. Otherwise they can't be applied. */
export function hasCheckedDecisions(state: SalaryImportState): boolean {
  return isSameData(state.checked, buildImportDecisions(state));
}

export function canApproveSalaryImport(state: SalaryImportState): boolean {
  return state.isReviewed && state.summary?.unresolved === 0 && hasCheckedDecisions(state);
}
