export type InvoiceFilter = 'all' | 'unpaid' | 'paid';
export type TruckDocumentFilter = 'all' | 'expiring' | 'expired' | 'missing';

interface NamedRecord {
  readonly id: string;
  readonly label: string;
}

/** One open tab of the module workspace. */
export interface ModuleTab {
  readonly key: string;
  readonly moduleId: string;
  readonly initialQuery: string;
  readonly focusItemId: string;
  readonly invoiceFilter: InvoiceFilter;
  readonly truckDocumentFilter: TruckDocumentFilter;
  readonly expenseWorkflow: string;
  readonly createRouteId: string;
  readonly openAction: string;
  /** Whose balance transfers are shown. */
  readonly transferSupplier?: NamedRecord;
  /** Another one for each request, so that the same one works a second time. */
  readonly opening: string;
  /**
   * Another text for each number, alert or link that opens the module: the screen then clears the search and the
   * filters of the earlier visit. Undefined when the user only comes back, by a menu or the catalogue.
   */
  readonly newVisit?: string;
}

/** How any screen says what a module shall show when it opens. */
export interface ModuleOpenOptions {
  readonly query?: string;
  readonly focusId?: string;
  readonly invoiceFilter?: string;
  readonly truckDocumentFilter?: string;
  readonly expenseWorkflow?: string;
  readonly createRouteId?: string;
  readonly openAction?: string;
  readonly transferSupplier?: NamedRecord;
  /** Clears the search and the filters that an earlier visit has left in the module. */
  readonly isNewVisit?: boolean;
}

export type OpenModule = (moduleId: string, options?: ModuleOpenOptions) => void;

/** The parameters of the "Modules" tab route: the road by which screens outside the workspace open a module. */
export interface ModulesRouteParams {
  readonly openModuleId?: string;
  readonly openSearchQuery?: string;
  readonly openItemId?: string;
  readonly openInvoiceFilter?: string;
  readonly openTruckDocumentFilter?: string;
  readonly openWorkflow?: string;
  readonly openCreateRouteId?: string;
  readonly openAction?: string;
  /** Keeps the search and the filters of the earlier visit. */
  readonly openAsLeft?: boolean;
}

/** What the screen of the active tab lends to the toolbar above it. */
export interface EmbeddedModuleActions {
  readonly reload?: () => void;
  readonly scrollToTop?: () => void;
  readonly openInlineCreate?: () => void;
  readonly postingFocus?: boolean;
  readonly hasUnsavedPosting?: () => boolean;
}

export type ReportModuleActions = (actions: EmbeddedModuleActions | null) => void;

/** What the HR module opens first, handed over from a notification. */
export interface HrNotice {
  readonly screen: string;
  readonly recordId: string;
  readonly eventType: string;
  readonly employeeId: string | null;
}
