import type { DailyMoneyAction } from '@/navigation/modules/dailyMoneyActions';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { runNativeHomeOpen } from '@/navigation/workspace/homeOpen';
import type { ModulesRouteParams } from '@/navigation/workspace/moduleTab';
import { showAlert } from '@/platform/dialogs';

/** Opens the module that belongs to an item of the home screen. */
export type OpenModuleFromHome = (request: ModulesRouteParams) => void;

export const openModuleFromHome: OpenModuleFromHome = (request) => openOrShowAlert(() => showModule(request));

export function openDailyMoneyAction(action: DailyMoneyAction): void {
  openOrShowAlert(() => runNativeHomeOpen(action, (_tab, request) => showModule(request)));
}

function showModule({ openModuleId, ...request }: ModulesRouteParams): void {
  if (!openModuleId) return;
  navigateCeoModuleOpen(openModuleId, {
    query: request.openSearchQuery,
    itemId: request.openItemId,
    invoiceFilter: request.openInvoiceFilter,
    truckDocumentFilter: request.openTruckDocumentFilter,
    expenseWorkflow: request.openWorkflow,
    createRouteId: request.openCreateRouteId,
    openAction: request.openAction,
  });
}

export function openOrShowAlert(open: () => void): void {
  try {
    open();
  } catch (error) {
    const reason = error instanceof Error ? error.message : '';
    showAlert('Could not open', reason || 'This action did not send a payment. Try again.');
  }
}
