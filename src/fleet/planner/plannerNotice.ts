import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';

import { plannerSaveError } from './plannerTask';

/** The one line of the planner that says what became of a press, in any of its sections. */
export type PlannerNotice = StoreApi<{ readonly text: string; readonly isError: boolean }>;

export function createPlannerNotice(): PlannerNotice {
  return createStore(() => ({ text: '', isError: false }));
}

export function tellIn(notice: PlannerNotice) {
  return (text: string, isError: boolean) => notice.setState({ text, isError });
}

export function plannerFailure(error: unknown): string {
  return plannerSaveError(parseApiError(error, 'Request failed'));
}
