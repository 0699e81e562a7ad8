import { fieldText } from '@/core/json/jsonRecord';
import { isTruckOwnerRole } from '@/core/roles/roles';
import type { ModuleEntry } from '@/navigation/modules/registry';
import { workspaceTabNames } from '@/navigation/roles/workspaces';
import type { AppScreenChoice, AppScreenProps } from '@/navigation/screens/appScreens';

import { approvalsStart } from './approvalsStart';
import type { HrNotice, ModuleTab, OpenModule, ReportModuleActions } from './moduleTab';

type TruckRow = Readonly<Record<string, unknown>>;

export interface ModuleScreenInput {
  readonly tab: ModuleTab;
  readonly module: ModuleEntry;
  /** False for hidden tabs and while the catalogue shows. */
  readonly isActive: boolean;
  readonly showAllModules: boolean;
  readonly token: string;
  readonly roles: readonly string[];
  readonly hrNotice: HrNotice | null;
  readonly onEmbeddedModuleActions?: ReportModuleActions;
  readonly onClearFocus: () => void;
  /** Opens another module in the place of this one. */
  readonly onOpenModule: OpenModule;
  readonly onOpenTruck: (truckId: string, truck: TruckRow) => void;
}

/** What a tab shows: the module's own screen, or the generic list of its records. */
export function moduleScreen(input: ModuleScreenInput): AppScreenChoice {
  const { tab, module, roles, token, showAllModules, onEmbeddedModuleActions, onOpenModule } = input;
  const openWithoutOptions = (moduleId: string) => onOpenModule(moduleId);
  switch (module.id) {
    case 'gps-ops':
      return {
        name: 'GpsOpsScreen',
        props: { initialQuery: tab.initialQuery, opening: tab.opening, onEmbeddedModuleActions },
      };
    case 'document-review':
      return { name: 'DocumentReviewScreen', props: {} };
    case 'hr':
      return { name: 'HrScreen', props: { notice: input.hrNotice, initialQuery: tab.initialQuery, onOpenModule } };
    case 'selcom-disbursement':
      return { name: 'SelcomDisbursementScreen', props: {} };
    case 'fleet-maintenance':
      return {
        name: 'FleetMaintenanceScreen',
        props: { focusId: tab.focusItemId || undefined, onEmbeddedModuleActions },
      };
    case 'staff-expenses':
      return { name: 'StaffExpensePanel', props: { token, currentRole: roles } };
    case 'requests-approvals':
      return {
        name: 'RequestsApprovalsPanel',
        props: { token, focusId: tab.focusItemId, ...approvalsStart(tab), onOpenModule },
      };
    case 'planner':
      return {
        name: 'PlannerScreen',
        props: { initialSection: 'tasks', highlightQuery: tab.initialQuery, onOpenModule: openWithoutOptions },
      };
    case 'document-inbox':
      return {
        name: 'PlannerScreen',
        props: { initialSection: 'inbox', highlightQuery: '', onOpenModule: openWithoutOptions },
      };
    case 'registration-name-360':
      return { name: 'RegistrationName360Screen', props: { onEmbeddedModuleActions } };
    case 'reports-center':
      return { name: 'ReportsCenterScreen', props: { showAllModules } };
    case 'truck-owners':
      return isTruckOwnerRole(roles)
        ? { name: 'OwnerOwnStatementScreen', props: {} }
        : { name: 'ReportsCenterScreen', props: { initialReportId: 'rpt-truck-owners', showAllModules } };
    case 'truck-allocation-board':
      return { name: 'TruckAllocationBoardScreen', props: { onOpenModule, onEmbeddedModuleActions } };
    case 'cargo-jobs':
      return { name: 'CargoJobsScreen', props: { onOpenModule, onEmbeddedModuleActions } };
    case 'trips':
      return {
        name: 'TripsScreen',
        props: {
          initialExpandTripId: tab.focusItemId.trim() || undefined,
          onConsumedInitialExpandTripId: input.onClearFocus,
          embedInModules: true,
          onEmbeddedModuleActions,
        },
      };
    case 'routes':
      return {
        name: 'TrackingScreen',
        props: {
          initialQuery: tab.initialQuery,
          onOpenModule: (moduleId, { query, focusId, invoiceFilter } = {}) =>
            onOpenModule(moduleId, { query, focusId, invoiceFilter }),
          onEmbeddedModuleActions,
        },
      };
    case 'my-invoices':
      return { name: 'OwnerInvoicesScreen', props: { onEmbeddedModuleActions } };
    case 'routes-needing-invoice':
      return { name: 'RoutesNeedingInvoiceScreen', props: { onEmbeddedModuleActions } };
    case 'reports-operating-expenses':
      return { name: 'OperatingExpenseReportPanel', props: { token, onEmbeddedModuleActions } };
    case 'reports-financial-exceptions':
    case 'reports-trip-control':
      return exceptionBoard(input, { onOpen: openWithoutOptions });
    case 'reports-truck-profit':
      return exceptionBoard(input, { onOpen: openWithoutOptions, exportFormats: ['xlsx', 'pdf'] });
    case 'reports-diesel-duplicates':
      return exceptionBoard(input, {});
    case 'reports-expense-type-export':
      return { name: 'FinancialExportScreen', props: { module, embedInModuleChrome: true, onEmbeddedModuleActions } };
    case 'payment-plans':
      return {
        name: 'PaymentPlansScreen',
        props: { initialQuery: tab.initialQuery, embedInModuleChrome: true, onEmbeddedModuleActions },
      };
    case 'long-due-orders':
      return { name: 'LongDueOrdersScreen', props: {} };
    case 'expense-search-by-truck':
      return {
        name: 'ExpenseSearchScreen',
        props: { initialTruckId: tab.initialQuery.trim(), embedInModuleChrome: true, onEmbeddedModuleActions },
      };
    default:
      return recordList(input);
  }
}

type BoardExtras = Pick<AppScreenProps['ReadOnlyExceptionBoard'], 'onOpen' | 'exportFormats'>;

function exceptionBoard(input: ModuleScreenInput, extras: BoardExtras): AppScreenChoice {
  const { module, token, onEmbeddedModuleActions } = input;
  return {
    name: 'ReadOnlyExceptionBoard',
    props: { token, path: module.endpoint, title: module.title, onEmbeddedModuleActions, ...extras },
  };
}

function recordList(input: ModuleScreenInput): AppScreenChoice {
  const { tab, module, isActive, roles, onOpenModule, onOpenTruck, onEmbeddedModuleActions } = input;
  const showsTruckDocuments = module.id === 'truck-documents';
  // A truck's workspace stands in the Trucks tab, which not every seat has.
  const leadsToTrucks = module.id === 'trucks' && workspaceTabNames(roles).includes('Trucks');
  return {
    name: 'ResourceListScreen',
    props: {
      title: module.title,
      endpoint: module.endpoint,
      primaryKey: module.primaryKey,
      secondaryKey: module.secondaryKey,
      initialQuery: tab.initialQuery,
      focusId: tab.focusItemId,
      initialInvoiceStatusFilter: module.id === 'invoices' ? tab.invoiceFilter : 'all',
      initialTruckDocumentFilter: showsTruckDocuments ? tab.truckDocumentFilter : 'all',
      initialOpenAction: showsTruckDocuments ? tab.openAction : '',
      initialExpenseWorkflow: tab.expenseWorkflow,
      initialBalanceTransferSupplierFilter: tab.transferSupplier,
      initialCreateRouteId: tab.createRouteId,
      opening: tab.opening,
      embedInModuleChrome: true,
      isModuleTabActive: isActive,
      onEmbeddedModuleActions,
      onOpenModule: (moduleId, { query, focusId, invoiceFilter, expenseWorkflow, openAction, transferSupplier } = {}) =>
        onOpenModule(moduleId, { query, focusId, invoiceFilter, expenseWorkflow, openAction, transferSupplier }),
      onTruckOpenFullDetail: leadsToTrucks ? (truck) => openTruck(truck, onOpenTruck) : undefined,
    },
  };
}

function openTruck(truck: TruckRow, open: ModuleScreenInput['onOpenTruck']): void {
  const truckId = fieldText(truck.id) || fieldText(truck.uuid);
  if (truckId) open(truckId, truck);
}
