import { parseApiError } from '@/core/http/errorSentences';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { isClearRefusal } from '@/core/http/submissionKey';
import type { SubmissionOutcome } from '@/core/http/submissionMemory';
import { canStartPlanAction, type OrderPlansFilters } from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';

/** What the panel gets from the screen around it. */
export interface OrderPlansPanelOptions {
  /** The supplier's name, or the text typed to find it. */
  readonly supplierName: string;
  /** Called after something was saved or paid. */
  onPosted?(): void;
}

/** Runs only one write at a time. Further presses are ignored until it is done and everything is reloaded. */
export async function runPlanAction(
  viewModel: OrderPlansViewModel,
  work: (focus: OrderPlansFilters) => Promise<void>,
): Promise<void> {
  const focus = viewModel.focus();
  if (!focus?.token || !canStartPlanAction(viewModel.store.getState())) return;
  viewModel.store.setState({ isPosting: true });
  try {
    await work(focus);
  } finally {
    viewModel.store.setState({ isPosting: false });
  }
}

/** A write that was refused or is unconfirmed. */
export interface PlanActionFailure {
  readonly isUnclear: boolean;
  readonly sentence: string;
}

export function buildPlanActionFailure(error: unknown, fallback: string): PlanActionFailure {
  return { isUnclear: !isClearRefusal(error), sentence: parseApiError(error, fallback) };
}

/** Null if the submission was booked. */
export function readPlanActionFailure(outcome: SubmissionOutcome, fallback: string): PlanActionFailure | null {
  if (outcome.status === 'booked' || outcome.status === 'booked before') return null;
  return { isUnclear: outcome.status === 'unknown', sentence: formatOutcomeMessage(outcome, fallback)[1] };
}

/** After an unconfirmed write, nothing else can be sent until this has worked. */
export async function reloadAfterPlanAction(
  viewModel: OrderPlansViewModel,
  failures: readonly PlanActionFailure[] = [],
): Promise<void> {
  if (failures.some(({ isUnclear }) => isUnclear)) viewModel.doubt();
  await viewModel.reload();
}

export const PLANS_NOT_RELOADED_MESSAGE =
  "Couldn't reload the plans, orders and funds. Press Reload before you pay again.";
