import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { formatUnconfirmedStep, sendStepOnce } from '@/core/http/sendStepOnce';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

import type { SalaryEventBody } from './salaryDraft';
import { readSalaryEvents, readSalaryProfile, type SalaryEvent, type SalaryProfile } from './salaryProfile';

/** The employee's salary after a new one was recorded. */
interface RecordedSalary {
  /** The salary that applies today. Null if the server doesn't say. */
  readonly current: number | null;
  readonly laterEvents: readonly SalaryEvent[];
  /** False if a later salary event applies instead. Null if the server doesn't say. */
  readonly isCurrent: boolean | null;
}

export async function fetchSalaryProfile(token: string, employeeId: string): Promise<SalaryProfile> {
  return readSalaryProfile(await fetchAuthedResource(apiPath`/hr/employees/${employeeId}/profile/salary`, token));
}

/**
 * Records a new salary. `supersedesLater` ends later salary events, so that this salary applies today. The server
 * ignores idempotency keys here, so after a lost answer the employee's record shows whether the salary was saved.
 */
export async function recordSalaryEvent(
  token: string,
  employeeId: string,
  event: SalaryEventBody,
  { supersedesLater = false } = {},
): Promise<RecordedSalary> {
  const end = await sendStepOnce(
    token,
    {
      record: `employee:${employeeId}`,
      path: apiPath`/hr/employees/${employeeId}/salary`,
      body: supersedesLater ? { ...event, supersede_later: true } : { ...event },
      title: `The salary of ${formatMoneyWhole(event.salary_amount)} from ${event.effective_on}`,
    },
    () => fetchSalaryProfile(token, employeeId),
  );
  if (end.status === 'taken') {
    const answer = isJsonRecord(end.answer) ? end.answer : {};
    return {
      current: amountOrNull(answer.current_salary) ?? amountOrNull(answer.salary_amount),
      laterEvents: readSalaryEvents(answer.later_events),
      isCurrent: typeof answer.applies_as_current === 'boolean' ? answer.applies_as_current : null,
    };
  }
  const { amount, schedule, laterEvents, lastRecorded } = end.currentState;
  const isThere =
    lastRecorded?.amount === event.salary_amount &&
    lastRecorded.effectiveOn === event.effective_on &&
    schedule === event.payment_schedule;
  if (!isThere) {
    const standing = lastRecorded
      ? `The last salary recorded is ${formatMoneyWhole(lastRecorded.amount)} from ${lastRecorded.effectiveOn}.`
      : 'No salary is recorded for this employee.';
    throw new Error(formatUnconfirmedStep(end, standing));
  }
  return { current: amount, laterEvents, isCurrent: laterEvents.length === 0 };
}
