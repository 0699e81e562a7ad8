import { LOADING, type Loaded } from '@/core/actions/loaded';
import { createDesk, type Desk } from '@/core/desks/desk';
import { postOnce } from '@/core/desks/postOnce';
import { inWords, readInto } from '@/core/desks/readInto';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, fetchAuthedResourcePost } from '@/core/http/authedCalls';
import { storeOnce } from '@/core/http/storeOnce';
import { takeStep, unclearStepWords } from '@/core/http/takeStep';
import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { isWholeMonth } from '@/records/payroll/payrollMonth';
import { NOTHING_TOLD, type Told } from '@/ui/pages/Notice';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { firstOfMonth } from '../groups/groupEntries';
import {
  type AllocationSplit,
  allocationParts,
  isComplete,
  readAllocationPreview,
  SALARY_ALLOCATION_METHODS,
  type SalaryAllocation,
  type SalaryAllocationPreview,
} from './salaryAllocation';

/** For whom and for what the server was asked. */
interface Asked extends AllocationSplit {
  readonly employeeId: string;
  readonly month: string;
}

export interface AllocationState extends Asked {
  readonly effectiveOn: string;
  /** Null until somebody is chosen. */
  readonly reply: Loaded<{ readonly asked: Asked; readonly answer: SalaryAllocationPreview } | null>;
  readonly reason: string;
  /** Made here, and not yet in the host's list. */
  readonly created: readonly JsonRecord[];
  readonly newName: string;
  readonly told: Told;
}

export interface AllocationDesk extends Desk<AllocationState> {
  change(part: Partial<Pick<AllocationState, 'employeeId' | 'month' | 'method' | 'trucks'>>): void;
  applySuggestion(trucks: readonly TypeaheadOption[]): void;
  createEmployee(): Promise<void>;
  save(): Promise<void>;
  reconcile(): Promise<void>;
  correct(): Promise<void>;
}

export const ALLOCATION = 'allocation';
const PATH = '/hr/salary-allocations';
const TYPING_MS = 250;
const NOT_CREATED = 'The employee was not created. The name you typed is still here.';

export function createAllocationDesk(token: string, isShared: boolean): AllocationDesk {
  const first: AllocationState = {
    employeeId: '',
    month: businessDay().slice(0, 7),
    effectiveOn: firstOfMonth(),
    method: isShared ? 'company' : 'one_truck',
    trucks: [],
    reply: LOADING,
    reason: '',
    created: [],
    newName: '',
    told: NOTHING_TOLD,
  };
  const desk = createDesk(first, (text, isError) => setState({ told: { text, isError } }));
  const { getState, setState } = desk.store;
  let typing: ReturnType<typeof setTimeout> | undefined;

  const read = readInto<AllocationState, 'reply'>(desk, 'reply', {
    of: [PATH],
    async ask() {
      const { employeeId, month, method, trucks } = getState();
      const asked = { employeeId, month, method, trucks };
      if (!employeeId || !isWholeMonth(month)) return null;
      const body = {
        hr_employee_id: employeeId,
        payroll_month: month,
        ...(isComplete(asked) && { method, parts: allocationParts(asked) }),
      };
      const reply = await inWords(
        fetchAuthedResourcePost(`${PATH}/preview`, token, body, { onlyReads: true, priority: true }),
        'Could not preview this salary allocation.',
      );
      return { asked, answer: readAllocationPreview(reply) };
    },
  });

  /** What the server holds of this employee and month, whatever is chosen by now. */
  async function readStored(employeeId: string, month: string): Promise<SalaryAllocation | null> {
    const query = new URLSearchParams({ hr_employee_id: employeeId, payroll_month: month });
    return readAllocationPreview(await fetchAuthedResource(`${PATH}?${query}`, token)).existing;
  }

  async function takeAllocationStep(existing: SalaryAllocation, step: string, body: JsonRecord): Promise<void> {
    const { employeeId, month } = getState();
    const end = await takeStep(
      token,
      {
        record: `cost-month:${month} ${employeeId}`,
        path: `${apiPath`/hr/salary-allocations/${existing.id}`}/${step}`,
        body,
        title: `"${step}" for ${month}`,
      },
      () => readStored(employeeId, month),
    );
    if (end.status !== 'unclear') return;
    const standing = end.now ? `The allocation of ${month} is now version ${end.now.version}: ${end.now.status}.` : '';
    throw new Error(unclearStepWords(end, standing));
  }

  const change: AllocationDesk['change'] = (part) => {
    const isOther = part.employeeId !== undefined && part.employeeId !== getState().employeeId;
    setState({ ...part, told: NOTHING_TOLD, ...(isOther && { reason: '', reply: LOADING }) });
    clearTimeout(typing);
    typing = setTimeout(() => void read(), TYPING_MS);
  };

  return {
    ...desk,
    change,
    applySuggestion(options) {
      const { suggestion } = currentAnswer(getState()) ?? {};
      const method = SALARY_ALLOCATION_METHODS.find(({ id }) => id === suggestion?.method)?.id;
      if (!suggestion || !method) return;
      const trucks = recordsIn(suggestion.parts).map((part) => {
        const id = fieldText(part.truckId);
        const label = options.find((option) => String(option.id) === id)?.label ?? id;
        const share = method === 'percent' ? part.percent : method === 'fixed' ? part.amount : '';
        return { id, label, share: fieldText(share) };
      });
      change({ method, trucks: method === 'company' ? [] : trucks });
    },
    async createEmployee() {
      const name = getState().newName.trim();
      if (name.length < 2) {
        return setState({ told: { text: 'Enter the full name. No employee was created.', isError: true } });
      }
      await desk.press(
        'employee',
        async () => {
          const reply = await postOnce(token, '/hr/employees', { full_name: name });
          const employee = isJsonRecord(reply) ? reply : {};
          if (!fieldText(employee.id)) throw new Error(NOT_CREATED);
          const row = { full_name: name, ...employee };
          setState((now) => ({
            created: [row, ...now.created],
            newName: now.newName.trim() === name ? '' : now.newName,
          }));
          change({ employeeId: fieldText(employee.id) });
          return `${name} was created with no salary. Select the new employee and enter a salary separately. No amount was assumed.`;
        },
        NOT_CREATED,
      );
    },
    async save() {
      const state = getState();
      const { employeeId, month, method, effectiveOn } = state;
      if (!maySave(state)) return;
      await desk.press(
        ALLOCATION,
        async () => {
          let stored: SalaryAllocation | null = null;
          const end = await storeOnce(
            token,
            {
              path: PATH,
              content: {
                hr_employee_id: employeeId,
                payroll_month: month,
                effective_on: effectiveOn,
                method,
                parts: allocationParts(state),
              },
              form: `${employeeId} ${month}`,
              title: `The salary allocation of ${month}`,
            },
            {
              alike: () => (stored ? [stored] : []),
              idOf: ({ id }) => id,
              async readAgain() {
                stored = await readStored(employeeId, month);
              },
            },
          );
          if (end.status === 'found' && !end.isAsSent) {
            throw new Error(
              'An earlier split was saved, when no answer came. It is shown below: correct it if it is another.',
            );
          }
          return 'Saved. The salary cost is allocated. No expense or salary payment was created.';
        },
        'Could not save this salary allocation.',
        'save',
      );
    },
    async reconcile() {
      const existing = currentAnswer(getState())?.existing;
      if (!existing) return;
      await desk.press(
        ALLOCATION,
        async () => {
          await takeAllocationStep(existing, 'reconcile', {});
          return 'Reconciled to the payroll employer cost. The previous version was kept.';
        },
        'Could not reconcile this allocation.',
        'reconcile',
      );
    },
    async correct() {
      const state = getState();
      const existing = currentAnswer(state)?.existing;
      if (!existing || !mayCorrect(state)) return;
      const { method, reason } = state;
      await desk.press(
        ALLOCATION,
        async () => {
          await takeAllocationStep(existing, 'correct', {
            expected_version: existing.version,
            reason: reason.trim(),
            method,
            parts: allocationParts(state),
          });
          setState((now) => ({ reason: now.reason === reason ? '' : now.reason }));
          return 'Corrected. The previous version was kept. No salary payment was created.';
        },
        'Could not correct this allocation.',
        'correct',
      );
    },
  };
}

/** What the server says of the chosen employee, month and split; null while it says something of others. */
export function currentAnswer({
  reply,
  employeeId,
  month,
  method,
  trucks,
}: AllocationState): SalaryAllocationPreview | null {
  if (reply.status !== 'ready' || !reply.value) return null;
  const { asked, answer } = reply.value;
  const isSame =
    asked.employeeId === employeeId && asked.month === month && asked.method === method && asked.trucks === trucks;
  return isSame ? answer : null;
}

export function maySave(state: AllocationState): boolean {
  const answer = currentAnswer(state);
  return isComplete(state) && answer !== null && answer.preview !== null && answer.existing === null;
}

export function mayCorrect(state: AllocationState): boolean {
  const answer = currentAnswer(state);
  return isComplete(state) && Boolean(answer?.existing?.id) && state.reason.trim().length >= 8;
}
