import { createLatestGate } from '@/core/actions/latestGate';
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, fetchAuthedResourcePost, mutateAuthedResource } from '@/core/http/authedCalls';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import type { HrMessage } from '@/hr/shell/hrShell';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { pickWorkbook } from '@/platform/workbookPicker';
import { downloadHrFile } from '@/reports/sharing/downloadHrFile';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { type ReplacementWorkbookPreview, readReplacement, replacementQuestion } from './replacementWorkbook';
import {
  appliedSummary,
  approvalWords,
  employeeOption,
  type ImportDecisions,
  momentWords,
  readImportRow,
  readImportSummary,
  type SalaryImportRow,
  type SalaryImportSummary,
} from './salaryImport';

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
  /** Just this file is saved. */
  readonly file: SentFile;
  /** The user has read the question: the next press saves. */
  readonly isArmed: boolean;
}

export interface SalaryImportState {
  readonly open: OpenImport | null;
  readonly effectiveOn: string;
  readonly rows: readonly SalaryImportRow[];
  readonly summary: SalaryImportSummary | null;
  readonly excluded: readonly number[];
  /** The chosen employee of a row. */
  readonly resolutions: ReadonlyMap<number, string>;
  readonly employees: Loaded<readonly TypeaheadOption[]>;
  /** The user has said so, of what is on view. */
  readonly isReviewed: boolean;
  /** What the server has checked last. */
  readonly checked: ImportDecisions | null;
  readonly replacement: Replacement | null;
}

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

const CHECK_MS = 60_000;
const PREVIEW_MS = 120_000;
const SAVE_MS = 180_000;
/** One file is worked on at a time. */
const WORK = 'workbook';
const NO_IMPORT = { open: null, rows: [], summary: null, checked: null, isReviewed: false } as const;

export function createSalaryImportDesk(token: string, onMessage: HrMessage): SalaryImportDesk {
  const first: SalaryImportState = {
    ...NO_IMPORT,
    effectiveOn: businessDay(),
    excluded: [],
    resolutions: new Map(),
    employees: LOADING,
    replacement: null,
  };
  const desk = createDesk(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState } = desk.store;
  const checks = createLatestGate();
  let count = 0;
  readInto<SalaryImportState, 'employees'>(desk, 'employees', {
    of: ['/hr/employees'],
    ask: async () => recordsIn(await fetchAuthedResource('/hr/employees', token)).map(employeeOption),
  });

  async function check(): Promise<void> {
    const { open } = getState();
    if (!open) return;
    const pass = checks.enter();
    const decisions = decisionsOf(getState());
    const reply = await fetchAuthedResourcePost(apiPath`/hr/salary-imports/${open.id}/review`, token, decisions, {
      onlyReads: true,
      timeoutMs: CHECK_MS,
    });
    if (pass.current) setState({ ...checkedPart(reply), checked: decisions, isReviewed: false });
  }

  /** Each change is checked by itself, and only the answer to the last one counts. */
  async function decide(part: Partial<SalaryImportState>, failure: string): Promise<void> {
    setState({ ...part, isReviewed: false });
    if (!getState().open) return;
    count += 1;
    await desk.press(
      `check ${count}`,
      async () => {
        await check();
        return undefined;
      },
      failure,
    );
  }

  return {
    ...desk,
    async download(path, failure) {
      await desk.press(path, async () => `Saved ${fieldText((await downloadHrFile(path, token)).filename)}.`, failure);
    },
    async upload() {
      const picked = await pickWorkbook('salaries.xlsx');
      if (!picked) return;
      const { name } = picked;
      if (!/\.xlsx$/i.test(name)) return onMessage('Choose an Excel .xlsx file.', 'err');
      await desk.press(
        WORK,
        async () => {
          const { effectiveOn } = getState();
          const body = { filename: name, file_base64: await readPickedFileBase64(picked), effective_on: effectiveOn };
          const reply = await fetchAuthedResourcePost('/hr/salary-imports/preview', token, body, {
            onlyReads: true,
            timeoutMs: CHECK_MS,
          });
          checks.enter();
          const found = isJsonRecord(reply) ? reply : {};
          setState({
            ...checkedPart(reply),
            open: {
              id: fieldText(found.id),
              filename: fieldText(found.filename) || name,
              uploadedAt: momentWords(found.uploaded_at),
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
    chooseDate(effectiveOn) {
      if (effectiveOn) void decide({ effectiveOn }, 'The review could not be refreshed.');
      // It is being typed.
      else setState({ effectiveOn, isReviewed: false });
    },
    toggleExcluded(row) {
      const { excluded } = getState();
      const next = excluded.includes(row) ? excluded.filter((each) => each !== row) : [...excluded, row];
      void decide({ excluded: next }, 'The row could not be updated.');
    },
    chooseEmployee(row, employeeId) {
      const resolutions = new Map(getState().resolutions).set(row, employeeId);
      void decide({ resolutions }, 'The employee match could not be saved.');
    },
    toggleReviewed: () => setState(({ isReviewed }) => ({ isReviewed: !isReviewed })),
    async approve() {
      const { open, summary } = getState();
      if (!open || !summary || !mayApprove(getState())) return;
      const isSure = await confirmAction(
        'Approve salary import',
        `Apply ${summary.salaryChanges} salary change(s) from ${open.filename}? Loans, advances, and payroll stay unchanged.`,
        { confirmText: 'Approve & Apply' },
      );
      // The dialog may have stood open while a check ended.
      if (!isSure || getState().open !== open || !mayApprove(getState())) return;
      const decisions = decisionsOf(getState());
      await desk.press(
        WORK,
        async () => {
          const end = await takeStep(
            token,
            {
              record: `salary-import:${open.id}`,
              path: apiPath`/hr/salary-imports/${open.id}/approve`,
              body: { confirm: true, ...decisions },
              title: `The approval of ${open.filename}`,
              timeoutMs: CHECK_MS,
            },
            check,
          );
          const now = getState().summary;
          if (end.status === 'unclear') {
            const left = `It was checked again: ${now?.salaryChanges ?? 0} salary change(s) are left to apply.`;
            throw new Error(unclearStepWords(end, left));
          }
          if (now && getState().open === open) setState({ summary: appliedSummary(now) });
          return approvalWords(end.answer, open.filename, open.uploadedAt);
        },
        'The salary import was not applied.',
        'approve',
      );
    },
    async previewReplacement() {
      const picked = await pickWorkbook('payroll.xlsx');
      if (!picked) return;
      await desk.press(
        WORK,
        async () => {
          const file = { filename: picked.name, file_base64: await readPickedFileBase64(picked) };
          const reply = await fetchAuthedResourcePost('/hr/salary-imports/authoritative-preview', token, file, {
            onlyReads: true,
            timeoutMs: PREVIEW_MS,
          });
          checks.enter();
          setState({ ...NO_IMPORT, replacement: { preview: readReplacement(reply), file, isArmed: false } });
          return 'Replacement preview is ready. No employees, salaries, loans, allocations, or payments were changed.';
        },
        'The replacement workbook could not be previewed.',
        'preview',
      );
    },
    async applyReplacement() {
      const { replacement, busy } = getState();
      if (!replacement || busy.has(WORK)) return;
      if (!replacement.isArmed) {
        setState({ replacement: { ...replacement, isArmed: true } });
        return onMessage(replacementQuestion(), 'ok');
      }
      await desk.press(
        WORK,
        async () => {
          const { file, preview } = replacement;
          const reply = await mutateAuthedResource(
            'POST',
            '/hr/salary-imports/authoritative-apply',
            token,
            { ...file, confirm: true },
            { timeoutMs: SAVE_MS },
          );
          const isPrepared = isJsonRecord(reply) && reply.prepared === true;
          setState({
            replacement: { file, isArmed: false, preview: isPrepared ? preview : readReplacement(reply) },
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

function checkedPart(reply: unknown): Pick<SalaryImportState, 'rows' | 'summary'> {
  const found = isJsonRecord(reply) ? reply : {};
  return { rows: recordsIn(found.rows).map(readImportRow), summary: readImportSummary(found.summary) };
}

function decisionsOf({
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

/** Whether the server has checked the workbook with just these decisions: nothing else is applied. */
export function isChecked(state: SalaryImportState): boolean {
  return isSameData(state.checked, decisionsOf(state));
}

export function mayApprove(state: SalaryImportState): boolean {
  return state.isReviewed && state.summary?.unresolved === 0 && isChecked(state);
}
