import type { DashboardData } from './dashboardData';
import type { KnownDashboard } from './knownDashboard';

export interface DashboardLoadState {
  readonly data: DashboardData;
  /** There is nothing to show yet. */
  readonly loading: boolean;
  readonly refreshing: boolean;
  /** A list that is missing may still come. */
  readonly isReading: boolean;
  /** What the user should know of the last load; empty when it brought everything. */
  readonly message: string;
}

/** The same, with what the next answers are joined to. */
export interface KnownState extends DashboardLoadState {
  readonly data: KnownDashboard;
}
