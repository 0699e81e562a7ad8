/**
 * Describes the reports of the report center: how each is named, where its rows come from and
 * whether it needs a record to be chosen first. The catalogue below holds one such entry per
 * report, and the search narrows a list of them by title. Other code recognises special reports by
 * the exported ids, not by title or endpoint, since several entries share a path.
 */
export interface ReportCatalogEntry {
  /**
   * Saved on the device as the last open report and used in the key of cached rows. After a
   * change, neither is found under the new id.
   */
  readonly id: string;
  readonly title: string;
  /**
   * May already hold a query, so dates have to be added with "&" in that case. The ending matters
   * too: rows from a path that ends with "expenses" get their overpayments worked out.
   */
  readonly endpoint: string;
  /** Set if the report is about a single trip or order, which the user has to choose. */
  readonly needsEntityId?: 'trip' | 'order';
}

export const OWNERS_REPORT_ID = 'rpt-truck-owners';
export const FINANCIAL_EXPORT_ID = 'rpt-expense-type-export';
/**
 * Rows of this report are loaded by a call of its own, which also returns a summary.
 */
export const CORRIDOR_REPORT_ID = 'rpt-corridor-expense-anomalies';

/** In the order in which the screen lists them. */
export const REPORT_CENTER_CATALOG: readonly ReportCatalogEntry[] = [
  { id: 'rpt-invoices', title: 'Invoices Report', endpoint: '/reports/invoices' },
  { id: 'rpt-trips', title: 'Trips Report', endpoint: '/reports/trips' },
  { id: 'rpt-trip-detail', title: 'Trip Detail', endpoint: '/reports/trips', needsEntityId: 'trip' },
  { id: OWNERS_REPORT_ID, title: 'Truck Owners Report', endpoint: '/reports/truck-owners' },
  { id: 'rpt-trucks', title: 'Trucks Report', endpoint: '/reports/trucks' },
  { id: 'rpt-expenses', title: 'Expenses Report', endpoint: '/reports/expenses' },
  { id: FINANCIAL_EXPORT_ID, title: 'Financial Export', endpoint: '/reports/expenses?mode=expense_type_export' },
  { id: 'rpt-personal-expenses', title: 'Personal Expenses Report', endpoint: '/reports/personal-expenses' },
  { id: 'rpt-route-expenses', title: 'Route Expenses Report', endpoint: '/reports/route-expenses' },
  { id: CORRIDOR_REPORT_ID, title: 'Corridor expense anomalies', endpoint: '/reports/corridor-expense-anomalies' },
  {
    id: 'rpt-truck-indirect-expenses',
    title: 'Truck Indirect Expenses Report',
    endpoint: '/reports/truck-indirect-expenses',
  },
  { id: 'rpt-tracking', title: 'Tracking Report', endpoint: '/reports/tracking' },
  { id: 'rpt-creditors', title: 'Creditors Report', endpoint: '/reports/creditors' },
  { id: 'rpt-debtors', title: 'Debtors Report', endpoint: '/reports/debtors' },
  { id: 'rpt-stocks', title: 'Stocks Report', endpoint: '/reports/stocks' },
  { id: 'rpt-orders', title: 'Orders Report', endpoint: '/reports/orders' },
  { id: 'rpt-order-detail', title: 'Order Detail', endpoint: '/reports/orders', needsEntityId: 'order' },
];

/**
 * Ignores case and outer spaces, and looks at titles only. An empty search returns all reports,
 * because every title includes the empty text. The order stays the same.
 */
export function searchReports(reports: readonly ReportCatalogEntry[], search: string): readonly ReportCatalogEntry[] {
  const text = search.trim().toLowerCase();
  return reports.filter(({ title }) => title.toLowerCase().includes(text));
}
