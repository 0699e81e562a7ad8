import type { ModuleId } from '@/core/navigation/moduleIds';

export type InvoiceFilter = 'all' | 'unpaid' | 'paid';
export type TruckDocumentFilter = 'all' | 'expiring' | 'expired' | 'missing';

interface NamedRecord {
  readonly id: string;
  readonly label: string;
}

/** One open tab of the module workspace. */
export interface ModuleTab {
  readonly key: string;
  readonly moduleId: ModuleId;
  readonly initialQuery: string;
  readonly focusItemId: string;
  readonly invoiceFilter: InvoiceFilter;
  readonly truckDocumentFilter: TruckDocumentFilter;
  readonly expenseWorkflow: string;
  readonly createRouteId: string;
  readonly openAction: string;
  /** Shows only the balance transfers of this supplier. */
  readonly transferSupplier?: NamedRecord;
  /** Changes with each request to open the module, so that the same request works again. */
  readonly opening: string;
  /**
   * Changes each time a number, an alert or a link opens the module. The screen then clears the search and filters of
   * the last visit. Undefined if the user returns through a menu or the catalogue.
   */
  readonly newVisit?: string;
}

/** What a module shows when it opens. */
export interface ModuleOpenOptions {
  readonly query?: string;
  readonly focusId?: string;
  readonly invoiceFilter?: string;
  readonly truckDocumentFilter?: string;
  readonly expenseWorkflow?: string;
  readonly createRouteId?: string;
  readonly openAction?: string;
  readonly transferSupplier?: NamedRecord;
  /** Clears the search and filters of the last visit. */
  readonly isNewVisit?: boolean;
}

export type OpenModule = (moduleId: ModuleId, options?: ModuleOpenOptions) => void;

/** Parameters of the "Modules" tab, with which other screens open a module. */
export interface ModulesRouteParams {
  readonly openModuleId?: ModuleId;
  readonly openSearchQuery?: string;
  readonly openItemId?: string;
  readonly openInvoiceFilter?: string;
  readonly openTruckDocumentFilter?: string;
  readonly openWorkflow?: string;
  readonly openCreateRouteId?: string;
  readonly openAction?: string;
  /** Keeps the search and filters of the last visit. */
  readonly openAsLeft?: boolean;
}

/** What the toolbar can do with the screen of the active tab. */
export interface EmbeddedModuleActions {
  readonly reload?: () => void;
  readonly scrollToTop?: () => void;
  readonly openInlineCreate?: () => void;
  readonly postingFocus?: boolean;
  readonly hasUnsavedPosting?: () => boolean;
  /** What `hasUnsavedPosting` is about. By default, an expense. */
  readonly posting?: 'expense' | 'invoice';
}

export type ModuleActionsListener = (actions: EmbeddedModuleActions | null) => void;

/** The notification that the HR module opens. */
export interface HrNotice {
  readonly screen: string;
  readonly recordId: string;
  readonly eventType: string;
  readonly employeeId: string | null;
}
