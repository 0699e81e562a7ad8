/** Storage keys of the screens' snapshots. In their own file, so that `sessionWipe.ts` doesn't import more. */
export const DASHBOARD_SNAPSHOT_KEY = 'qim_dashboard_cache:v1';
export const DASHBOARD_LISTS_KEY = 'qim_dashboard_lists:v1';
export const REPORT_ROWS_PREFIX = 'qim_report_rows:v1:';
export const OWNERS_SNAPSHOT_KEY = 'qim_reports_owners_snapshot:v1';
export const TRIPS_SNAPSHOT_KEY = 'qim_trips_screen_snapshot:v1';
