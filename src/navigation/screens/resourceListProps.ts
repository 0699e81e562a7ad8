import type { ReactNode } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';
import type { OpenModule, ReportModuleActions, TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

export interface ListChoice {
  readonly id: string;
  readonly label: string;
}

/** Rows that the embedding screen loads itself. */
export interface ManagedLoad {
  readonly rows: readonly JsonRecord[];
  readonly loading: boolean;
  readonly error: string | null;
  /** What the embedding screen is loading just now. */
  readonly progressLabel?: string;
  /** The list's own reload asks the embedding screen. */
  readonly onReload?: () => void;
}

/**
 * What a screen asks of the generic list. `endpoint` alone chooses what the list can do; the rest says where it
 * starts and what surrounds it.
 */
export interface ResourceListScreenProps {
  readonly title: string;
  readonly endpoint: string;
  /** The fields that a row shows first and second, where its kind has no rule of its own. */
  readonly primaryKey?: string;
  readonly secondaryKey?: string;

  readonly initialQuery?: string;
  /** The record that the list is opened for. */
  readonly focusId?: string;
  /** Leaves that record for the whole list. */
  readonly onClearFocus?: () => void;
  readonly initialStatusFilter?: string;
  /** All dates when absent. */
  readonly initialDates?: 'today' | 'month';
  readonly initialInvoiceStatusFilter?: string;
  readonly initialTruckDocumentFilter?: TruckDocumentFilter;
  readonly initialBalanceTransferSupplierFilter?: ListChoice | null;
  readonly initialPersonalOwnerFilterId?: string;
  readonly initialPersonalOwnerFilterLabel?: string;
  readonly initialOpenAction?: string;
  readonly initialExpenseWorkflow?: string;
  readonly initialCreateRouteId?: string;
  /** Another one each time that somebody opens the list: what it is opened with then counts anew. */
  readonly opening?: string;
  /** See `ModuleTab`. */
  readonly newVisit?: string;

  /** The list stands in a frame that has its title and its toolbar. */
  readonly embedInModuleChrome?: boolean;
  readonly isModuleTabActive?: boolean;
  readonly toolbarCompact?: boolean;
  /** Stands above everything else. */
  readonly listPreface?: ReactNode;
  readonly onEmbeddedModuleActions?: ReportModuleActions;
  /** Opens another module in place of this one. */
  readonly onOpenModule?: OpenModule;
  readonly onTruckOpenFullDetail?: (truck: JsonRecord) => void;
  /** A payment or a personal record was written, changed or deleted. */
  readonly onListMutated?: () => void;

  readonly trackingExportCustomerLabel?: string;
  /** How many routes there are in each state, also in those that the list hasn't read. */
  readonly trackingRouteCounts?: Readonly<Record<'all' | 'planned' | 'completed' | 'cancelled', number>>;
  readonly trackingDataScope?: string;
  /** Loaded in place of the open routes while others are chosen as well. */
  readonly trackingClosedListEndpoint?: string;
  readonly trackingCustomerOptions?: readonly ListChoice[];
  readonly onTrackingCustomerSelect?: (id: string, label: string) => void;
  readonly trackingDateFrom?: string;
  readonly trackingDateTo?: string;

  /** Asks for nothing until somebody reloads. */
  readonly deferListLoad?: boolean;
  readonly financialExportManagedLoad?: ManagedLoad | null;
  readonly financialExportLedgerResolver?: (expenseType: string) => string;
  readonly financialExportRegistrationNames?: readonly string[];
}
