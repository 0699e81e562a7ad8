import { createDesk, type Desk } from '@/core/desks/desk';
import { sendOnce } from '@/core/desks/postOnce';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import type { KeyedOnce } from '@/core/http/submissionMemory';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { someNames } from '@/core/text/someNames';
import type { HrMessage } from '@/hr/shell/hrShell';
import { askChoice } from '@/platform/dialogs';
import { readPickedFileBase64 } from '@/platform/pickedFile';
import { pickWorkbook } from '@/platform/workbookPicker';
import { readWorkspaceRow } from '@/records/employees/workspaceRow';
import { counted } from '@/records/payroll/payrollAmounts';
import { base64ToBytes } from '@/reports/writers/base64';
import { crc32 } from '@/reports/writers/crc32';

import { workbookWithout } from './workbookWithout';

/** A row as the server has read it. */
export interface CheckedRow {
  readonly number: string;
  readonly facts: string;
  readonly note: string;
  /** What is wrong with it; empty for one that is ready. */
  readonly issues: string;
  /** Somebody with the same full name: it may be the same person. */
  readonly twin?: Twin;
}

interface Twin {
  readonly name: string;
  /** An employee's code, or another row of the workbook. */
  readonly holder: string;
  /** The first of several rows: it stays when the doubles go. */
  readonly isFirst: boolean;
}

export interface WorkbookState {
  readonly rows: readonly CheckedRow[];
  /** The workbook that was checked: just this one is used. */
  readonly workbook: string;
}

interface Check {
  readonly path: string;
  readonly takes?: RegExp;
  readonly done: string;
  readonly failed: string;
  readRows(rows: readonly JsonRecord[]): readonly CheckedRow[] | Promise<readonly CheckedRow[]>;
}

export interface WorkbookDesk extends Desk<WorkbookState> {
  check(): Promise<void>;
  /** The same for a workbook that is there already, as base64 text. */
  examine(workbook: string): Promise<void>;
}

const UNNAMED = 'employees.xlsx';
/** The server reads the whole workbook. */
const TIMEOUT_MS = 60_000;
const UNCHECKED: WorkbookState = { rows: [], workbook: '' };

/** Has the server check a workbook of the user. */
function createWorkbookDesk(token: string, onMessage: HrMessage, check: Check): WorkbookDesk {
  const desk = createDesk(UNCHECKED, (sentence, isError) => onMessage(sentence, isError ? 'err' : 'ok'));
  const { setState } = desk.store;
  async function examine(workbook: string): Promise<void> {
    const answer = await sendWorkbook(token, check.path, workbook);
    const rows = await check.readRows(recordsIn(isJsonRecord(answer) ? answer.rows : null));
    setState({ rows, workbook });
  }
  return {
    ...desk,
    examine,
    async check() {
      // Some browsers never say that their chooser was closed: nothing waits for it.
      const picked = await pickWorkbook(UNNAMED);
      if (!picked) return;
      if (check.takes && !check.takes.test(picked.name)) return onMessage('Choose an Excel .xlsx file.');
      await desk.press(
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

function sendWorkbook(token: string, path: string, workbook: string, once?: KeyedOnce): Promise<unknown> {
  return mutateAuthedResource('POST', path, token, { file_base64: workbook }, { ...once, timeoutMs: TIMEOUT_MS });
}

export interface OnboardingDesk extends WorkbookDesk {
  create(): Promise<void>;
  /** Goes on without these rows. */
  takeOut(rows: readonly CheckedRow[]): Promise<void>;
}

/** New employees by workbook: checked first, then created from just that workbook. */
export function createOnboardingDesk(token: string, onMessage: HrMessage): OnboardingDesk {
  const desk = createWorkbookDesk(token, onMessage, {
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
    ...desk,
    async takeOut(rows) {
      const { workbook } = desk.store.getState();
      await desk.press(
        'workbook',
        async () => {
          const gone = rows.flatMap(({ number, twin }) => (twin ? { number, text: twin.name } : []));
          await desk.examine(await workbookWithout(workbook, gone));
          return `${counted(gone.length, 'row')} taken out. The rest was checked again, and nobody was created.`;
        },
        'These rows could not be taken out.',
        'take out',
      );
    },
    async create() {
      const { rows, workbook } = desk.store.getState();
      if (!canCreate({ rows, workbook })) return;
      const doubles = doublesIn(rows);
      if (doubles.length > 0 && !(await confirmDoubles(doubles))) return;
      await desk.press(
        'workbook',
        async () => {
          // Until a clear answer, the same workbook creates the same employees.
          const { answer } = await sendOnce(`onboarding ${crc32(base64ToBytes(workbook))}`, (once) =>
            sendWorkbook(token, '/hr/employees/onboarding/approve', workbook, once),
          );
          desk.store.setState(UNCHECKED);
          return createdWords(answer);
        },
        (error) => {
          if (!isUnclearWriteError(error)) return parseApiError(error, 'No employees were created.');
          // Sent again, those without a code would get another one, and be there twice.
          desk.store.setState(UNCHECKED);
          return 'It is not known whether the employees were created. Look for them in the list of employees, then check the workbook again.';
        },
        'create',
      );
    },
  };
}

/** Without them, each name is there once. */
export function doublesIn(rows: readonly CheckedRow[]): readonly CheckedRow[] {
  return rows.filter(({ twin }) => twin && !twin.isFirst);
}

function confirmDoubles(doubles: readonly CheckedRow[]): Promise<boolean> {
  const names = someNames(doubles.flatMap(({ twin }) => (twin ? `${twin.name} (${twin.holder})` : [])));
  const question = `${names}: these names are there already. They would be there a second time, with new codes.`;
  return askChoice('Create them again?', question, [
    { label: 'No', value: false, tone: 'cancel' },
    { label: 'Create again', value: true, tone: 'destructive' },
  ]);
}

/** The codes of all employees by their names, also of those who have left. */
async function fetchStaff(token: string): Promise<ReadonlyMap<string, string>> {
  const reply = await fetchAuthedResource('/hr/employee-workspace?include_archived=1', token);
  const rows = recordsIn(isJsonRecord(reply) ? reply.rows : []).map(readWorkspaceRow);
  return new Map(rows.map(({ fullName, employeeCode }) => [nameKey(fullName), employeeCode]));
}

function nameKey(name: string): string {
  return name.trim().toLowerCase().replace(/\s+/g, ' ');
}

/** Everybody or nobody: one row with an issue holds back all. */
export function canCreate({ rows, workbook }: WorkbookState): boolean {
  return workbook !== '' && rows.length > 0 && rows.every(({ issues }) => !issues);
}

function createdWords(answer: unknown): string {
  const { employees, created } = isJsonRecord(answer) ? answer : {};
  const names = recordsIn(employees).map(
    (row) => `${fieldText(row.full_name) || 'Employee'} ${fieldText(row.employee_code)}`,
  );
  const who = names.join(', ') || `${Array.isArray(created) ? created.length : 0} employee(s)`;
  return `Created ${who}. Account roles were not changed.`;
}

/** A sheet with truck allocations. It is only checked: the split is entered elsewhere. */
export function createAllocationSheetDesk(token: string, onMessage: HrMessage): WorkbookDesk {
  return createWorkbookDesk(token, onMessage, {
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
