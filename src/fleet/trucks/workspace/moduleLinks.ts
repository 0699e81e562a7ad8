/*
 * Opens other modules on a record, a search or a route. The links for records and routes check the
 * id first and show an alert if it can't be used.
 */
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { showAlert } from '@/platform/dialogs';

/** Opens an invoice or expense in its own module, with all details. */
export function openRecordInModule(moduleId: 'invoices' | 'expenses', recordId: string): void {
  // An id of spaces only counts as missing, so the module isn't opened without a record to show.
  const itemId = recordId.trim();
  if (itemId) navigateCeoModuleOpen(moduleId, { itemId });
  else void showAlert('Haipatikani', 'Kumbukumbu hii haina kitambulisho cha kufungua taarifa kamili.');
}

export function openExpenseSearch(truckId: string): void {
  navigateCeoModuleOpen('expense-search-by-truck', { query: truckId });
}

export function openInvoiceModuleForRoute(routeId: string): void {
  // An id that isn't shaped like a UUID gets the alert and is never passed on as `createRouteId`.
  if (looksLikeUuid(routeId)) navigateCeoModuleOpen('invoices', { createRouteId: routeId });
  else void showAlert('Invoice haijawekwa', 'Hatukuweza kuitambua route hii. Tengeneza invoice kwenye Invoices.');
}

export function openExpenseModuleForRoute(routeId: string): void {
  if (looksLikeUuid(routeId)) navigateCeoModuleOpen('expenses', { createRouteId: routeId });
  else void showAlert('Expense haijawekwa', 'Hatukuweza kuitambua route hii. Ongeza gharama kwenye Expenses.');
}
