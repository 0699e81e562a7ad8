import { parseApiError } from '@/core/http/errorSentences';
import { outcomeWords } from '@/core/http/outcomeWords';
import { isClearRefusal } from '@/core/http/submissionKey';
import type { Outcome } from '@/core/http/submissionMemory';

import type { OrderPlansDesk } from './orderPlansDesk';
import { canWrite, type PlansFocus } from './plansState';

/** What the writes of the panel need of whoever shows it. */
export interface PlansHost {
  /** The supplier's name, or what was typed for it. */
  readonly supplierName: string;
  /** Something was saved or paid. */
  onPosted?(): void;
}

/** One write at a time, from its question to the last reading after it: a second press does nothing. */
export async function whilePosting(desk: OrderPlansDesk, work: (focus: PlansFocus) => Promise<void>): Promise<void> {
  const focus = desk.focus();
  if (!focus?.token || !canWrite(desk.store.getState())) return;
  desk.store.setState({ isPosting: true });
  try {
    await work(focus);
  } finally {
    desk.store.setState({ isPosting: false });
  }
}

/** A write that the server refused, or whose end nobody knows. */
export interface FailedWrite {
  readonly isUnclear: boolean;
  readonly sentence: string;
}

export function failedWrite(error: unknown, fallback: string): FailedWrite {
  return { isUnclear: !isClearRefusal(error), sentence: parseApiError(error, fallback) };
}

/** The same for what is booked once; null when the books hold it. */
export function failedOutcome(outcome: Outcome, fallback: string): FailedWrite | null {
  if (outcome.status === 'booked' || outcome.status === 'booked before') return null;
  return { isUnclear: outcome.status === 'unknown', sentence: outcomeWords(outcome, fallback)[1] };
}

/** Reads everything again. After a write without a clear answer, nothing else is written before that has worked. */
export async function readAgain(desk: OrderPlansDesk, failures: readonly FailedWrite[] = []): Promise<void> {
  if (failures.some(({ isUnclear }) => isUnclear)) desk.doubt();
  await desk.reload();
}

export const NOT_READ_AGAIN =
  'Plans, orders and funds could not be read again. Nothing can be paid until that has worked.';
