import type { ModuleId } from '@/core/navigation/moduleIds';

import type { InvoiceFilter, ModuleOpenOptions, ModuleTab, TruckDocumentFilter } from './moduleTab';

export interface ModuleWorkspaceState {
  /** In the order of the tab strip. */
  readonly tabs: readonly ModuleTab[];
  /** Null while the catalogue is on screen. */
  readonly activeTabKey: string | null;
}

/** What a tab shows, whatever its module is. */
export type ModuleTabTarget = Omit<ModuleTab, 'key' | 'moduleId' | 'opening'>;

export interface ModuleOpenAction extends ModuleTabTarget {
  readonly type: 'append' | 'replaceActive';
  readonly moduleId: ModuleId;
}

export type ModuleWorkspaceAction =
  | ModuleOpenAction
  | { readonly type: 'selectTab'; readonly key: string | null }
  /** Sent by the screen of the tab with this key. Ignored if another tab is active by then. */
  | { readonly type: 'clearFocusOnActive'; readonly key: string }
  | { readonly type: 'keepOnlyModule'; readonly moduleId: ModuleId }
  | { readonly type: 'closeTab'; readonly key: string };

/** Modules for recording expenses. They share one tab, so that users can't fill in two forms at once. */
export const EXPENSE_POSTING_MODULE_IDS: readonly ModuleId[] = [
  'expenses',
  'personal-expenses',
  'monthly-expenses',
  'staff-expenses',
];

const INVOICE_FILTERS: readonly InvoiceFilter[] = ['all', 'unpaid', 'paid'];
const TRUCK_DOCUMENT_FILTERS: readonly TruckDocumentFilter[] = ['all', 'expiring', 'expired', 'missing'];

export function isExpensePostingModule(moduleId: ModuleId): boolean {
  return EXPENSE_POSTING_MODULE_IDS.includes(moduleId);
}

export function normalizeOpenOptions(options: ModuleOpenOptions = {}): ModuleTabTarget {
  return {
    initialQuery: options.query ?? '',
    focusItemId: options.focusId ?? '',
    invoiceFilter: INVOICE_FILTERS.find((filter) => filter === options.invoiceFilter) ?? 'all',
    truckDocumentFilter: TRUCK_DOCUMENT_FILTERS.find((filter) => filter === options.truckDocumentFilter) ?? 'all',
    expenseWorkflow: options.expenseWorkflow ?? '',
    createRouteId: options.createRouteId?.trim() ?? '',
    openAction: options.openAction?.trim() ?? '',
    transferSupplier: options.transferSupplier,
    newVisit: options.isNewVisit ? newTabKey() : undefined,
  };
}

export function newTabKey(): string {
  return `tab-${Date.now()}-${Math.random().toString(36).slice(2, 9)}`;
}

export function tabFromAction(key: string, action: Omit<ModuleTab, 'key' | 'opening'>): ModuleTab {
  return {
    key,
    moduleId: action.moduleId,
    initialQuery: action.initialQuery,
    focusItemId: action.focusItemId,
    invoiceFilter: action.invoiceFilter,
    truckDocumentFilter: action.truckDocumentFilter,
    expenseWorkflow: action.expenseWorkflow,
    createRouteId: action.createRouteId,
    openAction: action.openAction,
    transferSupplier: action.transferSupplier,
    newVisit: action.newVisit,
    opening: newTabKey(),
  };
}

/** Makes the tab's key unique, because the key identifies its screen. */
function withOwnKey(tab: ModuleTab, others: readonly ModuleTab[]): ModuleTab {
  let { key } = tab;
  while (others.some((other) => other.key === key)) key += '-posting';
  return { ...tab, key };
}

function withLast(tabs: readonly ModuleTab[], candidate: ModuleTab): ModuleWorkspaceState {
  const last = withOwnKey(candidate, tabs);
  return { tabs: [...tabs, last], activeTabKey: last.key };
}

/** Shows the candidate in its module's tab, or in a new one if the module isn't open. */
export function reuseExistingModuleTab(tabs: readonly ModuleTab[], candidate: ModuleTab): ModuleWorkspaceState {
  const existing = tabs.find(({ moduleId }) => moduleId === candidate.moduleId);
  return existing ? withReplaced(tabs, { ...candidate, key: existing.key }) : withLast(tabs, candidate);
}

function withReplaced(tabs: readonly ModuleTab[], next: ModuleTab): ModuleWorkspaceState {
  return { tabs: tabs.map((tab) => (tab.key === next.key ? next : tab)), activeTabKey: next.key };
}

/** Shows the candidate in the shared tab for recording expenses, which moves to the end. */
export function mergeExpensePostingTabs(tabs: readonly ModuleTab[], candidate: ModuleTab): ModuleWorkspaceState {
  const others = tabs.filter(({ moduleId }) => !isExpensePostingModule(moduleId));
  const posting = tabs.find(({ moduleId }) => isExpensePostingModule(moduleId));
  return withLast(others, { ...candidate, key: posting?.key ?? candidate.key });
}

export function switchNativeModuleTabs(tabs: readonly ModuleTab[], candidate: ModuleTab): ModuleWorkspaceState {
  const join = isExpensePostingModule(candidate.moduleId) ? mergeExpensePostingTabs : reuseExistingModuleTab;
  return join(tabs, candidate);
}

function replaceActive(state: ModuleWorkspaceState, action: ModuleOpenAction): ModuleWorkspaceState {
  const candidate = tabFromAction(state.activeTabKey ?? newTabKey(), action);
  if (isExpensePostingModule(action.moduleId)) return mergeExpensePostingTabs(state.tabs, candidate);
  const active = state.tabs.some(({ key }) => key === candidate.key);
  return active ? withReplaced(state.tabs, candidate) : withLast(state.tabs, { ...candidate, key: newTabKey() });
}

function keepOnlyModule(state: ModuleWorkspaceState, moduleId: ModuleId): ModuleWorkspaceState {
  const tabs = state.tabs.filter((tab) => tab.moduleId === moduleId);
  const [first] = tabs;
  if (!first) return withLast([], tabFromAction(newTabKey(), { moduleId, ...normalizeOpenOptions() }));
  const keepsActive = tabs.some(({ key }) => key === state.activeTabKey);
  if (keepsActive && tabs.length === state.tabs.length) return state;
  return { tabs, activeTabKey: keepsActive ? state.activeTabKey : first.key };
}

function closeTab(state: ModuleWorkspaceState, key: string): ModuleWorkspaceState {
  const index = state.tabs.findIndex((tab) => tab.key === key);
  if (index < 0) return state;
  const tabs = state.tabs.filter((tab) => tab.key !== key);
  if (state.activeTabKey !== key) return { ...state, tabs };
  return { tabs, activeTabKey: (tabs[index] ?? tabs.at(-1))?.key ?? null };
}

function clearFocus(state: ModuleWorkspaceState, asking: string): ModuleWorkspaceState {
  const active = state.tabs.find(({ key }) => key === state.activeTabKey && key === asking);
  return active?.focusItemId ? withReplaced(state.tabs, { ...active, focusItemId: '' }) : state;
}

export function workspaceReducer(state: ModuleWorkspaceState, action: ModuleWorkspaceAction): ModuleWorkspaceState {
  switch (action.type) {
    case 'append':
      return switchNativeModuleTabs(state.tabs, tabFromAction(newTabKey(), action));
    case 'replaceActive':
      return replaceActive(state, action);
    case 'selectTab':
      return { ...state, activeTabKey: action.key };
    case 'clearFocusOnActive':
      return clearFocus(state, action.key);
    case 'keepOnlyModule':
      return keepOnlyModule(state, action.moduleId);
    case 'closeTab':
      return closeTab(state, action.key);
  }
}
