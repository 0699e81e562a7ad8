import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { showAlert } from '@/platform/dialogs';

/** Shows an invoice or an expense in its module, where all of it can be seen and changed. */
export function openRecordInModule(moduleId: 'invoices' | 'expenses', recordId: string): void {
  const itemId = recordId.trim();
  if (itemId) navigateCeoModuleOpen(moduleId, { itemId });
  else void showAlert('Haipatikani', 'Kumbukumbu hii haina kitambulisho cha kufungua taarifa kamili.');
}

export function openExpenseSearch(truckId: string): void {
  navigateCeoModuleOpen('expense-search-by-truck', { query: truckId });
}

export function createInvoiceForRoute(routeId: string): void {
  if (looksLikeUuid(routeId)) navigateCeoModuleOpen('invoices', { createRouteId: routeId });
  else void showAlert('Invoice haijawekwa', 'Route hii haijatambulika. Unda invoice kutoka Invoices.');
}

export function createExpenseForRoute(routeId: string): void {
  if (looksLikeUuid(routeId)) navigateCeoModuleOpen('expenses', { createRouteId: routeId });
  else void showAlert('Expense haijawekwa', 'Route hii haijatambulika. Ongeza gharama kutoka Expenses.');
}
