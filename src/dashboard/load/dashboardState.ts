import type { DashboardData } from './dashboardData';
import type { MergedDashboardData } from './mergedDashboardData';

export interface DashboardLoadState {
  readonly data: DashboardData;
  /** There is nothing to show yet. */
  readonly loading: boolean;
  readonly refreshing: boolean;
  /** A missing list may still arrive. */
  readonly isReading: boolean;
  /** What the user should know about the last load. Empty if everything has loaded. */
  readonly message: string;
}

/** The same state, with what is needed to merge later answers. */
export interface MergedDashboardState extends DashboardLoadState {
  readonly data: MergedDashboardData;
}
