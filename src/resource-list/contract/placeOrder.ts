/**
 * Every record kind, in the order in which they take their places. An endpoint may fit several: the
 * customer comes before the invoices on the list of one customer's invoices.
 */
const KIND_ORDER = [
  'suppliers',
  'supplierBalances',
  'users',
  'customers',
  'personal',
  'balanceTransfers',
  'bankFlows',
  'bankAccounts',
  'registrationNames',
  'masterData',
  'financialExport',
  'expenses',
  'indirectExpenses',
  'invoices',
  'trailers',
  'trucks',
  'orders',
  'orderPayments',
  'stocks',
  'transactions',
  'registrationSales',
  'debts',
  'figures',
  'trackingSummaries',
  'trips',
  'tracking',
] as const;

export type KindId = (typeof KIND_ORDER)[number];

/** Places where the invoices come before everybody else. */
const INVOICES_FIRST: ReadonlySet<string> = new Set(['exports']);

export function kindRank(id: KindId, place: string): number {
  return id === 'invoices' && INVOICES_FIRST.has(place) ? -1 : KIND_ORDER.indexOf(id);
}
