import type { ModuleId } from '@/core/navigation/moduleIds';
import { navigationRef, showMainScreens } from '@/core/navigation/navigationRef';
import { markDeepLinkConsumed, queueInAppOpen } from '@/core/startup/sessionNav';
import type { MainTabName } from '@/navigation/roles/workspaces';
import type { ModulesRouteParams } from '@/navigation/workspace/moduleTab';
import { newTabKey } from '@/navigation/workspace/tabModel';
import { getBrowserPage } from '@/platform/browserPage';

import { type CeoChromeAction, getDefaultChromeNavId, setLastCeoChromeNavId } from './chromeDestination';
import { applyCeoModuleSearch, ceoModuleUrlAction, type ModuleUrlOptions, readModuleIdFromUrl } from './moduleUrl';
import type { CeoAction } from './quickActions';

/** Event on the browser's window when the module in the address may have changed. */
export const OPEN_MODULE_EVENT = 'harbo-open-module';

export interface ModuleRequest {
  readonly query?: string;
  readonly itemId?: string;
  readonly invoiceFilter?: string;
  readonly truckDocumentFilter?: string;
  readonly expenseWorkflow?: string;
  /** Opens the form for a new record of this route. */
  readonly createRouteId?: string;
  readonly openAction?: string;
  /** For menu entries: returns to the module as the user left it, with its search and filters. */
  readonly asLeft?: boolean;
}

/** Opens a module in the "Modules" tab, from anywhere in the app. */
export function navigateCeoModuleOpen(openModuleId: ModuleId, request: ModuleRequest = {}): void {
  const record = { id: request.itemId, kind: request.query, workflow: request.expenseWorkflow };
  if (record.id?.trim()) syncCeoModuleUrl(openModuleId, record);
  else getBrowserPage()?.announce(OPEN_MODULE_EVENT);

  if (!navigationRef.isReady()) {
    queueInAppOpen(openModuleId, record);
    return;
  }
  // `params` have the whole request. Opening the record from the address as well would lose the filters.
  markDeepLinkConsumed(record.id ?? '');
  const params: ModulesRouteParams = {
    openModuleId,
    openSearchQuery: request.query,
    openItemId: request.itemId,
    openInvoiceFilter: request.invoiceFilter,
    openTruckDocumentFilter: request.truckDocumentFilter,
    openWorkflow: request.expenseWorkflow,
    openCreateRouteId: request.createRouteId,
    openAction: request.openAction,
    openAsLeft: request.asLeft,
  };
  showMainScreens('Modules', params);
}

/** For links, whose module and record are given as in an address. */
export function openCeoModule(moduleId: ModuleId, { id, kind, workflow }: ModuleUrlOptions = {}): void {
  navigateCeoModuleOpen(moduleId, { itemId: id, query: kind, expenseWorkflow: workflow });
}

export function navigateCeoAction(action: CeoAction): void {
  const { query, invoiceFilter, truckDocumentFilter, expenseWorkflow, openAction } = action;
  navigateCeoModuleOpen(action.moduleId, { query, invoiceFilter, truckDocumentFilter, expenseWorkflow, openAction });
}

export function navigateCeoChromeAction(action: CeoChromeAction, row?: { readonly id: string }): void {
  setLastCeoChromeNavId(row?.id || getDefaultChromeNavId(action));
  // The "Modules" entry always shows the catalogue, even while a module is open.
  if (action.type === 'tab' && action.tab === 'Modules') navigateCeoSearch('');
  else if (action.type === 'tab') showMainScreens(action.tab);
  else {
    const { moduleId, query, truckDocumentFilter } = action;
    navigateCeoModuleOpen(moduleId, { query, truckDocumentFilter, asLeft: true });
  }
}

export interface MainTabParams {
  /** See `ModuleTab`. */
  readonly newVisit?: string;
}

/**
 * Opens a main tab from a number, an alert or a link. Menu entries call `showMainScreens`, which keeps the tab's search
 * and filters.
 */
export function openMainTab(tab: MainTabName): void {
  const params: MainTabParams = { newVisit: newTabKey() };
  showMainScreens(tab, params);
}

/** Opens the module catalogue with this text in its search. */
export function navigateCeoSearch(text: string): void {
  const params: ModulesRouteParams = { openSearchQuery: text.trim() };
  showMainScreens('Modules', params);
}

export function navigateCeoProfile(): void {
  navigateCeoChromeAction({ type: 'tab', tab: 'Profile' });
}

/** Puts a module and its record into the web page's address. Null removes them. Does nothing on phones. */
export function syncCeoModuleUrl(moduleId: ModuleId | null, options?: ModuleUrlOptions): void {
  const page = getBrowserPage();
  if (!page) return;
  const address = page.address();
  const change = ceoModuleUrlAction(address, moduleId, options);
  const next = new URL(address).origin + applyCeoModuleSearch(address, moduleId, options);
  if (change === 'push') page.pushAddress(next);
  if (change === 'replace') page.replaceAddress(next);
  page.announce(OPEN_MODULE_EVENT);
}

/** The module named in the web page's address, or an empty text. */
export function ceoUrlOpenModule(): string {
  const page = getBrowserPage();
  return page ? readModuleIdFromUrl(page.address()) : '';
}
