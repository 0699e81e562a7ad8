/*
 * Decides which screen a module's tab shows and fills in its props. A module with its own `screen`
 * function makes the choice itself; for the others the generic list is built from the module's
 * entry and the tab. The remaining functions are building blocks for such `screen` functions: a
 * board for exceptions and a callback that opens a truck.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { workspaceTabNames } from '@/navigation/roles/workspaces';
import type { AppScreenChoice, AppScreenProps } from '@/navigation/screens/appScreens';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';

import type { ModuleScreenInput } from './moduleEntry';

/** The screen for a module's tab: the module's own, or the generic list. */
export function buildModuleScreen(input: ModuleScreenInput): AppScreenChoice {
  return input.module.screen?.(input) ?? buildRecordListScreen(input);
}

/**
 * Of the tab's open actions, only these two set the list's dates. Any other, such as
 * 'tiramis-check', gives undefined.
 */
const DATES = ['today', 'month'] as const;

/** The generic list, with additions from the module. */
export function buildRecordListScreen(
  { tab, module, isActive, onClearFocus, onOpenModule, onEmbeddedModuleActions }: ModuleScreenInput,
  additions: Partial<ResourceListScreenProps> = {},
): AppScreenChoice {
  // The additions are spread last and so replace the neutral values set here. That is how the
  // invoices come to start with the filter 'unpaid' instead of 'all'.
  return {
    name: 'ResourceListScreen',
    props: {
      title: module.title,
      endpoint: module.endpoint,
      primaryKey: module.primaryKey,
      secondaryKey: module.secondaryKey,
      initialQuery: tab.initialQuery,
      focusId: tab.focusItemId,
      onClearFocus,
      initialInvoiceStatusFilter: 'all',
      initialTruckDocumentFilter: 'all',
      initialOpenAction: '',
      initialExpenseWorkflow: tab.expenseWorkflow,
      initialDates: DATES.find((dates) => dates === tab.openAction),
      initialBalanceTransferSupplierFilter: tab.transferSupplier,
      initialCreateRouteId: tab.createRouteId,
      opening: tab.opening,
      newVisit: tab.newVisit,
      embedInModuleChrome: true,
      isModuleTabActive: isActive,
      onEmbeddedModuleActions,
      // Passes on just these six options, and the default lets the list open a module without any.
      onOpenModule: (moduleId, { query, focusId, invoiceFilter, expenseWorkflow, openAction, transferSupplier } = {}) =>
        onOpenModule(moduleId, { query, focusId, invoiceFilter, expenseWorkflow, openAction, transferSupplier }),
      ...additions,
    },
  };
}

/** Opens a truck's details. Undefined if the user has no "Trucks" tab, where they are. */
export function createTruckOpener({
  roles,
  onOpenTruck,
}: ModuleScreenInput): ResourceListScreenProps['onTruckOpenFullDetail'] {
  // Checked when the list is built and not on the tap, so the list can tell beforehand that
  // details can't be opened.
  if (!workspaceTabNames(roles).includes('Trucks')) return undefined;
  return (truck) => {
    // `id` wins over `uuid`. A truck with neither is ignored, because the details need an id to
    // load by.
    const truckId = fieldText(truck.id) || fieldText(truck.uuid);
    if (truckId) onOpenTruck(truckId, truck);
  };
}

type BoardExtras = Pick<AppScreenProps['ReadOnlyExceptionBoard'], 'onOpen' | 'exportFormats'>;

/**
 * The board reads its data from the module's endpoint. Extras come last, so they would win over a
 * prop of the same name.
 */
export function buildExceptionBoardScreen(
  { module, token, onEmbeddedModuleActions }: ModuleScreenInput,
  extras: BoardExtras = {},
): AppScreenChoice {
  return {
    name: 'ReadOnlyExceptionBoard',
    props: { token, path: module.endpoint, title: module.title, onEmbeddedModuleActions, ...extras },
  };
}
