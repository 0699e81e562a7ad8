import { parseApiError } from '@/core/http/errorSentences';
import { outcomeWords } from '@/core/http/outcomeWords';
import { isClearRefusal } from '@/core/http/submissionKey';
import type { Outcome } from '@/core/http/submissionMemory';

import type { OrderPlansViewModel } from './orderPlansViewModel';
import { canWrite, type PlansFocus } from './plansState';

/** What the panel gets from the screen around it. */
export interface PlansHost {
  /** The supplier's name, or the text typed to find it. */
  readonly supplierName: string;
  /** Called after something was saved or paid. */
  onPosted?(): void;
}

/** Runs only one write at a time. Further presses are ignored until it is done and everything is reloaded. */
export async function whilePosting(
  viewModel: OrderPlansViewModel,
  work: (focus: PlansFocus) => Promise<void>,
): Promise<void> {
  const focus = viewModel.focus();
  if (!focus?.token || !canWrite(viewModel.store.getState())) return;
  viewModel.store.setState({ isPosting: true });
  try {
    await work(focus);
  } finally {
    viewModel.store.setState({ isPosting: false });
  }
}

/** A write that was refused or is unconfirmed. */
export interface FailedWrite {
  readonly isUnclear: boolean;
  readonly sentence: string;
}

export function failedWrite(error: unknown, fallback: string): FailedWrite {
  return { isUnclear: !isClearRefusal(error), sentence: parseApiError(error, fallback) };
}

/** Null if the submission was booked. */
export function failedOutcome(outcome: Outcome, fallback: string): FailedWrite | null {
  if (outcome.status === 'booked' || outcome.status === 'booked before') return null;
  return { isUnclear: outcome.status === 'unknown', sentence: outcomeWords(outcome, fallback)[1] };
}

/** After an unconfirmed write, nothing else can be sent until this has worked. */
export async function reloadAfterWrite(
  viewModel: OrderPlansViewModel,
  failures: readonly FailedWrite[] = [],
): Promise<void> {
  if (failures.some(({ isUnclear }) => isUnclear)) viewModel.doubt();
  await viewModel.reload();
}

export const NOT_READ_AGAIN = "Couldn't reload the plans, orders and funds. Press Reload before you pay again.";
