/*
 * Holds the state of the allocation form and requests a server preview whenever the input changes.
 * `change` writes to the store at once, then waits for a pause before `read` posts the request.
 * Each answer is stored together with the input it was requested for, and
 * `getCurrentAllocationPreview` returns it only while the two still match.
 */
import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResourcePost } from '@/core/http/authedCalls';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel } from '@/core/view-models/viewModel';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';

import { getCurrentMonthStart } from '../groups/costGroupDraft';
import {
  buildAllocationParts,
  isAllocationSplitComplete,
  readAllocationPreview,
  type SalaryAllocationPreview,
  type SalaryAllocationSplit,
} from './salaryAllocation';

/** What the preview was requested for. */
interface Asked extends SalaryAllocationSplit {
  readonly employeeId: string;
  readonly month: string;
}

export interface SalaryAllocationState extends Asked {
  readonly effectiveOn: string;
  /** Null until an employee and a month are chosen. */
  readonly reply: Loaded<{ readonly asked: Asked; readonly answer: SalaryAllocationPreview } | null>;
  readonly reason: string;
  /** Employees created here, who aren't in the page's list yet. */
  readonly created: readonly JsonRecord[];
  readonly newName: string;
  readonly message: ShownMessage;
}

export const SALARY_ALLOCATIONS_PATH = '/hr/salary-allocations';
const TYPING_MS = 250;

export type SalaryAllocationInternals = ReturnType<typeof createSalaryAllocationInternals>;

/** Loads a preview for the chosen employee, month and split. */
export function createSalaryAllocationInternals(token: string, isShared: boolean) {
  // `isShared` only decides the method that the form starts with.
  const first: SalaryAllocationState = {
    employeeId: '',
    month: businessDay().slice(0, 7),
    effectiveOn: getCurrentMonthStart(),
    method: isShared ? 'company' : 'one_truck',
    trucks: [],
    reply: LOADING,
    reason: '',
    created: [],
    newName: '',
    message: NOTHING_TOLD,
  };
  // The callback uses `setState` from the next line, which works as long as it is first called
  // after that line has run.
  const viewModel = createViewModel(first, (text, isError) => setState({ message: { text, isError } }));
  const { getState, setState } = viewModel.store;
  let typing: ReturnType<typeof setTimeout> | undefined;

  const read = autoLoadField<SalaryAllocationState, 'reply'>(viewModel, 'reply', {
    dependsOn: [SALARY_ALLOCATIONS_PATH],
    async load() {
      const { employeeId, month, method, trucks } = getState();
      const asked = { employeeId, month, method, trucks };
      // Null is a normal result here. It means that there is nothing to preview yet.
      if (!employeeId || !isCompleteMonth(month)) return null;
      // An incomplete split is left out, but the request is still sent, so an answer can arrive
      // before the split is finished.
      const body = {
        hr_employee_id: employeeId,
        payroll_month: month,
        ...(isAllocationSplitComplete(asked) && { method, parts: buildAllocationParts(asked) }),
      };
      const reply = await withReadableError(
        fetchAuthedResourcePost(`${SALARY_ALLOCATIONS_PATH}/preview`, token, body, { onlyReads: true, priority: true }),
        'Could not preview this salary allocation.',
      );
      return { asked, answer: readAllocationPreview(reply) };
    },
  });

  function change(part: Partial<Asked>): void {
    // Another employee clears the reason and the old reply. After a change of month or split the
    // old reply stays in the store, and `getCurrentAllocationPreview` holds it back.
    const isOther = part.employeeId !== undefined && part.employeeId !== getState().employeeId;
    setState({ ...part, message: NOTHING_TOLD, ...(isOther && { reason: '', reply: LOADING }) });
    clearTimeout(typing);
    // `load` reads the state when it runs, so several quick changes end in one request with the
    // latest input.
    typing = setTimeout(() => void read(), TYPING_MS);
  }

  return { token, viewModel, change };
}

/** The preview, or null if the user has changed something since it was requested. */
export function getCurrentAllocationPreview({
  reply,
  employeeId,
  month,
  method,
  trucks,
}: SalaryAllocationState): SalaryAllocationPreview | null {
  if (reply.status !== 'ready' || !reply.value) return null;
  const { asked, answer } = reply.value;
  // `trucks` is compared by reference. An edit must therefore pass a new array, because changing
  // the old one in place would leave an outdated preview current.
  const isSame =
    asked.employeeId === employeeId && asked.month === month && asked.method === method && asked.trucks === trucks;
  return isSame ? answer : null;
}
