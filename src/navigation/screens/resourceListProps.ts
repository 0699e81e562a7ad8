import type { ReactNode } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ModuleActionsListener, OpenModule, TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

export interface ListChoice {
  readonly id: string;
  readonly label: string;
}

/** Rows that the screen around the list loads. */
export interface ManagedListData {
  readonly rows: readonly JsonRecord[];
  readonly loading: boolean;
  readonly error: string | null;
  /** Says what is being loaded. */
  readonly progressLabel?: string;
  /** Runs when the user reloads the list. */
  readonly onReload?: () => void;
}

/**
 * Properties of the generic list. `endpoint` decides what the list can do. The others say what it shows first and what
 * is around it.
 */
export interface ResourceListScreenProps {
  readonly title: string;
  readonly endpoint: string;
  /** Fields for the title and subtitle of a row, unless its record kind has its own. */
  readonly primaryKey?: string;
  readonly secondaryKey?: string;

  readonly initialQuery?: string;
  /** The record that the list is opened for. */
  readonly focusId?: string;
  /** Returns from the record in `focusId` to the whole list. */
  readonly onClearFocus?: () => void;
  readonly initialStatusFilter?: string;
  /** If missing, the list shows all dates. */
  readonly initialDates?: 'today' | 'month';
  readonly initialInvoiceStatusFilter?: string;
  readonly initialTruckDocumentFilter?: TruckDocumentFilter;
  readonly initialBalanceTransferSupplierFilter?: ListChoice | null;
  readonly initialPersonalOwnerFilterId?: string;
  readonly initialPersonalOwnerFilterLabel?: string;
  readonly initialOpenAction?: string;
  readonly initialExpenseWorkflow?: string;
  readonly initialCreateRouteId?: string;
  /** Changes each time the list is opened, so that the initial search and filters apply again. */
  readonly opening?: string;
  /** See `newVisit` in `ModuleTab`. */
  readonly newVisit?: string;

  /** The screen around the list already shows the title and a toolbar. */
  readonly embedInModuleChrome?: boolean;
  readonly isModuleTabActive?: boolean;
  readonly toolbarCompact?: boolean;
  /** Shown at the very top of the list. */
  readonly listPreface?: ReactNode;
  readonly onEmbeddedModuleActions?: ModuleActionsListener;
  /** Opens another module in this tab, instead of the current one. */
  readonly onOpenModule?: OpenModule;
  readonly onTruckOpenFullDetail?: (truck: JsonRecord) => void;
  /** Runs after a payment or a personal record was created, changed or deleted. */
  readonly onListMutated?: () => void;

  readonly trackingExportCustomerLabel?: string;
  /** Number of routes in each state, including those that the list hasn't loaded. */
  readonly trackingRouteCounts?: Readonly<Record<'all' | 'planned' | 'completed' | 'cancelled', number>>;
  readonly trackingDataScope?: string;
  /** Loaded instead of the open routes if the user also wants to see closed ones. */
  readonly trackingClosedListEndpoint?: string;
  readonly trackingCustomerOptions?: readonly ListChoice[];
  readonly onTrackingCustomerSelect?: (id: string, label: string) => void;
  readonly trackingDateFrom?: string;
  readonly trackingDateTo?: string;

  /** Loads nothing until the user presses reload. */
  readonly deferListLoad?: boolean;
  readonly financialExportManagedLoad?: ManagedListData | null;
  readonly financialExportLedgerResolver?: (expenseType: string) => string;
  readonly financialExportRegistrationNames?: readonly string[];
}
