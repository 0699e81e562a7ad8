import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { SendOnceOptions } from '@/core/http/submissionMemory';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { countWithNoun } from '@/core/text/countWithNoun';
import { formatNameList } from '@/core/text/formatNameList';
import { sendOnce } from '@/core/view-models/postOnce';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { showChoiceDialog } from '@/platform/dialogs';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { pickWorkbook } from '@/platform/workbookPicker';
import { readEmployeeWorkspaceRow } from '@/records/employees/workspaceRow';
import { base64ToBytes } from '@/reports/writers/base64';
import { crc32 } from '@/reports/writers/crc32';

import { removeWorkbookRows } from './removeWorkbookRows';

/** A workbook row after the server's check. */
export interface CheckedWorkbookRow {
  readonly number: string;
  readonly facts: string;
  readonly note: string;
  /** What is wrong with the row. Empty if it is ready. */
  readonly issues: string;
  /** An employee or another row with the same full name, possibly the same person. */
  readonly twin?: Twin;
}

interface Twin {
  readonly name: string;
  /** The employee's code, or the number of the other row. */
  readonly holder: string;
  /** The first of several rows with the same name. It stays when the duplicates are removed. */
  readonly isFirst: boolean;
}

export interface WorkbookState {
  readonly rows: readonly CheckedWorkbookRow[];
  /** The checked workbook as base64 text. Employees are created from exactly this file. */
  readonly workbook: string;
}

interface Check {
  readonly path: string;
  readonly takes?: RegExp;
  readonly done: string;
  readonly failed: string;
  readRows(rows: readonly JsonRecord[]): readonly CheckedWorkbookRow[] | Promise<readonly CheckedWorkbookRow[]>;
}

export interface WorkbookViewModel extends ViewModel<WorkbookState> {
  check(): Promise<void>;
  /** Checks a workbook that is already loaded, as base64 text. */
  examine(workbook: string): Promise<void>;
}

const UNNAMED = 'employees.xlsx';
/** Long, because the server checks the whole workbook before it answers. */
const TIMEOUT_MS = 60_000;
const UNCHECKED: WorkbookState = { rows: [], workbook: '' };

function createWorkbookViewModel(token: string, onMessage: ShowHrMessage, check: Check): WorkbookViewModel {
  const viewModel = createViewModel(UNCHECKED, (sentence, isError) => onMessage(sentence, isError ? 'err' : 'ok'));
  const { setState } = viewModel.store;
  async function examine(workbook: string): Promise<void> {
    const answer = await sendWorkbook(token, check.path, workbook);
    const rows = await check.readRows(readRecords(isJsonRecord(answer) ? answer.rows : null));
    setState({ rows, workbook });
  }
  return {
    ...viewModel,
    examine,
    async check() {
      // Outside `press`, because some browsers never report that the file dialog was closed. The button would stay
      // busy.
      const picked = await pickWorkbook(UNNAMED);
      if (!picked) return;
      if (check.takes && !check.takes.test(picked.name)) return onMessage('Choose an Excel .xlsx file.');
      await viewModel.runAction(
        'workbook',
        async () => {
          setState(UNCHECKED);
          await examine(await readPickedFileBase64(picked));
          return check.done;
        },
        check.failed,
        'check',
      );
    },
  };
}

function sendWorkbook(token: string, path: string, workbook: string, once?: SendOnceOptions): Promise<unknown> {
  return mutateAuthedResource('POST', path, token, { file_base64: workbook }, { ...once, timeoutMs: TIMEOUT_MS });
}

export interface OnboardingViewModel extends WorkbookViewModel {
  create(): Promise<void>;
  /** Removes these rows from the workbook and checks the rest again. */
  takeOut(rows: readonly CheckedWorkbookRow[]): Promise<void>;
}

export function createOnboardingViewModel(token: string, onMessage: ShowHrMessage): OnboardingViewModel {
  const viewModel = createWorkbookViewModel(token, onMessage, {
    path: '/hr/employees/onboarding/preview',
    takes: /\.xlsx$/i,
    done: 'Employee workbook checked. Nobody was created.',
    failed: 'The employee workbook could not be checked.',
    async readRows(rows) {
      const staff = await fetchStaff(token);
      const names = rows.map((row) => nameKey(fieldText(row.full_name)));
      return rows.map((row, index) => {
        const name = fieldText(row.full_name);
        const code = staff.get(nameKey(name));
        const first = names.indexOf(nameKey(name));
        const other = rows[first === index ? names.indexOf(nameKey(name), index + 1) : first];
        const holder = code ?? (other && `Row ${fieldText(other.row_number)}`);
        return {
          number: fieldText(row.row_number),
          facts: [
            name,
            fieldText(row.employee_code) || 'code on apply',
            fieldText(row.job_title) || 'no title',
            fieldText(row.joined_on) || 'no joining date',
          ].join(' · '),
          note: fieldText(row.code_note),
          issues: issuesOf(row),
          twin: holder && name ? { name, holder, isFirst: code === undefined && first === index } : undefined,
        };
      });
    },
  });
  return {
    ...viewModel,
    async takeOut(rows) {
      const { workbook } = viewModel.store.getState();
      await viewModel.runAction(
        'workbook',
        async () => {
          const gone = rows.flatMap(({ number, twin }) => (twin ? { number, text: twin.name } : []));
          await viewModel.examine(await removeWorkbookRows(workbook, gone));
          return `${countWithNoun(gone.length, 'row')} removed. The other rows were checked again. Nobody was created.`;
        },
        "Couldn't remove these rows.",
        'take out',
      );
    },
    async create() {
      const { rows, workbook } = viewModel.store.getState();
      if (!canCreateEmployees({ rows, workbook })) return;
      const doubles = findDuplicateWorkbookRows(rows);
      if (doubles.length > 0 && !(await confirmDoubles(doubles))) return;
      await viewModel.runAction(
        'workbook',
        async () => {
          // A retry with the same workbook has the same key, so that the server can recognise it.
          const { answer } = await sendOnce(`onboarding ${crc32(base64ToBytes(workbook))}`, (once) =>
            sendWorkbook(token, '/hr/employees/onboarding/approve', workbook, once),
          );
          viewModel.store.setState(UNCHECKED);
          return createdWords(answer);
        },
        (error) => {
          if (!isUnconfirmedWriteError(error)) return parseApiError(error, 'No employees were created.');
          // Clears the workbook. Sent a second time, employees without a code would get a new one and exist twice.
          viewModel.store.setState(UNCHECKED);
          return "We're not sure whether the employees were created. Look for them in the employee list, then check the workbook again.";
        },
        'create',
      );
    },
  };
}

/** The rows to remove so that every name occurs only once. */
export function findDuplicateWorkbookRows(rows: readonly CheckedWorkbookRow[]): readonly CheckedWorkbookRow[] {
  return rows.filter(({ twin }) => twin && !twin.isFirst);
}

function confirmDoubles(doubles: readonly CheckedWorkbookRow[]): Promise<boolean> {
  const names = formatNameList(doubles.flatMap(({ twin }) => (twin ? `${twin.name} (${twin.holder})` : [])));
  const question = `These names already exist: ${names}. They would be created a second time, with new codes.`;
  return showChoiceDialog('Create them again?', question, [
    { label: 'No', value: false, tone: 'cancel' },
    { label: 'Create again', value: true, tone: 'destructive' },
  ]);
}

/** The codes of all employees by name, including those who have left. */
async function fetchStaff(token: string): Promise<ReadonlyMap<string, string>> {
  const reply = await fetchAuthedResource('/hr/employee-workspace?include_archived=1', token);
  const rows = readRecords(isJsonRecord(reply) ? reply.rows : []).map(readEmployeeWorkspaceRow);
  return new Map(rows.map(({ fullName, employeeCode }) => [nameKey(fullName), employeeCode]));
}

function nameKey(name: string): string {
  return name.trim().toLowerCase().replace(/\s+/g, ' ');
}

/** All employees are created together, so a single row with an issue blocks the others. */
export function canCreateEmployees({ rows, workbook }: WorkbookState): boolean {
  return workbook !== '' && rows.length > 0 && rows.every(({ issues }) => !issues);
}

function createdWords(answer: unknown): string {
  const { employees, created } = isJsonRecord(answer) ? answer : {};
  const names = readRecords(employees).map(
    (row) => `${fieldText(row.full_name) || 'Employee'} ${fieldText(row.employee_code)}`,
  );
  const who = names.join(', ') || `${Array.isArray(created) ? created.length : 0} employee(s)`;
  return `Created ${who}. Account roles were not changed.`;
}

/** Checks a sheet with truck allocations. The allocations themselves are entered under "Truck cost". */
export function createAllocationSheetViewModel(token: string, onMessage: ShowHrMessage): WorkbookViewModel {
  return createWorkbookViewModel(token, onMessage, {
    path: '/hr/salary-allocations/sheet-preview',
    done: 'Allocation sheet checked. Save the split on Truck cost. Nothing was saved and no payment was recorded.',
    failed: 'The allocation sheet could not be checked.',
    readRows: (rows) =>
      rows.map((row) => ({
        number: fieldText(row.rowNumber),
        facts: [row.employeeCode, row.payrollMonth, row.method, fieldText(row.truck) || 'no truck']
          .map(fieldText)
          .join(' · '),
        note: '',
        issues: issuesOf(row),
      })),
  });
}

function issuesOf({ issues }: JsonRecord): string {
  return Array.isArray(issues) ? issues.map(fieldText).join(' ') : '';
}
