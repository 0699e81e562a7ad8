import { createStore, type StoreApi } from 'zustand/vanilla';

import { parseApiError } from '@/core/http/errorSentences';

import { plannerSaveError } from './plannerTask';

/** The line that shows the result of the last action, in all sections of the planner. */
export type PlannerNoticeStore = StoreApi<{ readonly text: string; readonly isError: boolean }>;

export function createPlannerNoticeStore(): PlannerNoticeStore {
  return createStore(() => ({ text: '', isError: false }));
}

export function createPlannerNoticeSetter(notice: PlannerNoticeStore) {
  return (text: string, isError: boolean) => notice.setState({ text, isError });
}

export function plannerErrorMessage(error: unknown): string {
  return plannerSaveError(parseApiError(error, 'Request failed'));
}
