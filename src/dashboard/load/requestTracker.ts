import { DASHBOARD_REQUEST_PATHS } from './dashboardRequests';
import type { DashboardAnswers, DashboardRequest } from './mergedDashboardData';

/** Requests that are needed even if all sections of the home screen are closed. */
const FIGURES: readonly DashboardRequest[] = ['stats', 'assetValues', 'summary', 'documentCounts'];

/**
 * Knows which requests the home screen needs, and which load has the newest answer to each. Loads are numbered from 1.
 */
export function createDashboardRequestTracker() {
  const needs = new Set([FIGURES]);
  /** For each request, the newest load that has an answer. Older answers don't replace it. */
  const broughtBy = new Map<string, number>();
  /** For each request, the newest load that is waiting for it. */
  const readBy = new Map<string, number>();
  /** For each request, the last load before a write that may have changed the answer. */
  const outdatedRun = new Map<string, number>();
  let lastRun = 0;

  function isNewest(read: string, run: number): boolean {
    if (run < (broughtBy.get(read) ?? 0)) return false;
    broughtBy.set(read, run);
    return true;
  }

  return {
    /** Returns the function to call when these requests are no longer needed. */
    need(reads: readonly DashboardRequest[]): () => void {
      needs.add(reads);
      return () => needs.delete(reads);
    },
    needed: (): readonly DashboardRequest[] => [...needs].flat(),
    /** True if there is no up-to-date answer, and none is on its way. */
    isDue: (read: DashboardRequest) =>
      Math.max(broughtBy.get(read) ?? 0, readBy.get(read) ?? 0) <= (outdatedRun.get(read) ?? 0),
    markOld(addresses: readonly string[]): void {
      for (const [read, address] of Object.entries(DASHBOARD_REQUEST_PATHS)) {
        if (addresses.includes(address)) outdatedRun.set(read, lastRun);
      }
    },

    startRun(): number {
      lastRun += 1;
      return lastRun;
    },
    begin(read: DashboardRequest, run: number): void {
      readBy.set(read, run);
    },
    /** Leaves out answers that a newer load already has. */
    newestOf(answers: DashboardAnswers, run: number): DashboardAnswers {
      return Object.fromEntries(Object.entries(answers).filter(([read]) => isNewest(read, run)));
    },
    endRun(run: number): void {
      for (const [read, reader] of readBy) if (reader === run) readBy.delete(read);
    },
    isReading: () => readBy.size > 0,
  };
}
