import { READ_ADDRESSES } from './dashboardReads';
import type { DashboardAnswers, DashboardRead } from './knownDashboard';

/** What shows while every part of the home screen is closed. */
const FIGURES: readonly DashboardRead[] = ['stats', 'assetValues', 'ceoSummary', 'summary', 'documentCounts'];

/** Knows of each read who needs it, and which run has brought the newest answer. Runs are numbered from 1. */
export function createReadBook() {
  const needs = new Set([FIGURES]);
  /** The newest run that has brought each answer: older ones don't replace it. */
  const broughtBy = new Map<string, number>();
  /** The newest run that is still reading it. */
  const readBy = new Map<string, number>();
  /** The last run whose answer to each read may lack what was written since. */
  const outdatedRun = new Map<string, number>();
  let lastRun = 0;

  function isNewest(read: string, run: number): boolean {
    if (run < (broughtBy.get(read) ?? 0)) return false;
    broughtBy.set(read, run);
    return true;
  }

  return {
    /** Gives the function that ends the need. */
    need(reads: readonly DashboardRead[]): () => void {
      needs.add(reads);
      return () => needs.delete(reads);
    },
    needed: (): readonly DashboardRead[] => [...needs].flat(),
    /** Nobody has brought it yet, or is about to, since it was last another. */
    isDue: (read: DashboardRead) =>
      Math.max(broughtBy.get(read) ?? 0, readBy.get(read) ?? 0) <= (outdatedRun.get(read) ?? 0),
    markOld(addresses: readonly string[]): void {
      for (const [read, address] of Object.entries(READ_ADDRESSES)) {
        if (addresses.includes(address)) outdatedRun.set(read, lastRun);
      }
    },

    startRun(): number {
      lastRun += 1;
      return lastRun;
    },
    begin(read: DashboardRead, run: number): void {
      readBy.set(read, run);
    },
    /** Without those that a newer run has brought. */
    newestOf(answers: DashboardAnswers, run: number): DashboardAnswers {
      return Object.fromEntries(Object.entries(answers).filter(([read]) => isNewest(read, run)));
    },
    endRun(run: number): void {
      for (const [read, reader] of readBy) if (reader === run) readBy.delete(read);
    },
    isReading: () => readBy.size > 0,
  };
}
