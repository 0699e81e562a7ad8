import type { ModuleId } from '@/core/navigation/moduleIds';
import type { MainTabName } from '@/navigation/roles/workspaces';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import type { NamedEntity } from '@/records/matching/mentions';
import type { RequestedFileFormat } from '@/reports/writers/shareReportTables';

import type { Period } from '../language/periodRanges';

export type ReportFormat = RequestedFileFormat;
type MailFormat = 'pdf' | 'xlsx';
export type InvoicePaymentFilter = Exclude<InvoiceFilter, 'all'>;

interface ListRequest {
  readonly moduleId: ModuleId;
  readonly searchQuery?: string;
  readonly invoiceFilter?: InvoicePaymentFilter;
  /** Only records of these days. */
  readonly period?: Period;
}

export interface InvoiceRequest {
  readonly invoiceFilter: InvoiceFilter;
  /** Customer of the invoices. */
  readonly searchQuery?: string;
  readonly period?: Period;
}

/** What a question about the records asks for. */
export interface RecordQuestionDetails {
  /** Kinds to leave out, as in "without diesel". */
  readonly except?: readonly string[];
  /** Names to leave out, as in "except Kopa Ridge". */
  readonly leftOut?: readonly NamedEntity[];
  readonly says: readonly string[];
  readonly names: readonly NamedEntity[];
  readonly plate?: string;
  /** Number of an invoice, order or trip. */
  readonly number?: string;
  readonly period?: Period;
  /** All trucks, if several are named. The same goes for `numbers` and `periods`. */
  readonly plates?: readonly string[];
  readonly numbers?: readonly string[];
  readonly periods?: readonly Period[];
  /** Text to search for in the records, such as "engine". */
  readonly search?: readonly string[];
  readonly currency?: 'TZS' | 'USD';
  readonly limit?: AmountLimit;
  /** How many records are wanted, as in "the five biggest". */
  readonly first?: number;
  /** Place in the list: 2 for "the second one". */
  readonly nth?: number;
  /** Account id of the user, for questions such as "my tasks". */
  readonly asker?: string;
}

/** A limit such as "over 5000 dollars". */
export interface AmountLimit {
  readonly over?: number;
  readonly under?: number;
  /** For "the one of 17.68m". */
  readonly exactly?: number;
  /** True if the limit is a number of records, not an amount. */
  readonly isCount?: true;
  readonly currency?: 'TZS' | 'USD';
  /** Wording for replies, such as "zaidi ya 10" (more than 10). */
  readonly name: string;
}

export type RecordTopic =
  | 'invoices'
  | 'invoice'
  | 'received'
  | 'trips'
  | 'trucks'
  | 'drivers'
  | 'trailers'
  | 'banks'
  | 'bankDays'
  | 'supplierFunds'
  | 'owedToSupplier'
  | 'ownerPosition'
  | 'allDebts'
  | 'expenses'
  | 'monthlyExpenses'
  | 'result'
  | 'orders'
  | 'moves'
  | 'supplierTransfers'
  | 'personalExpenses'
  | 'payRequests'
  | 'dieselRequests'
  | 'stock'
  | 'breakdowns'
  | 'customers'
  | 'suppliers'
  | 'owners'
  | 'ownerBalances'
  | 'vehicleValues'
  | 'papers'
  | 'staff'
  | 'unbilled'
  | 'salaries'
  | 'deductions'
  | 'loans'
  | 'leave'
  | 'staffPapers'
  | 'guarantors'
  | 'bills'
  | 'tasks'
  | 'notices'
  | 'activity'
  | 'users'
  | 'board'
  | 'cargoJobs'
  | 'fittedTyres'
  | 'borderStays'
  | 'personalRevenues'
  | 'contacts';

export type RecordQuestion = RecordQuestionDetails & { readonly about: RecordTopic };

/** What the assistant can do, with the fields of each action. */
export interface ActionFields {
  help: object;
  /** An answer that is already written. */
  reply: { readonly message: string };
  list_modules: object;
  personal_brief: { readonly focus: 'activity' | 'payments' | 'all'; readonly date?: string };
  proactive_alerts: object;
  research_query: { readonly question: string; readonly compare: boolean; readonly periodHint?: string };
  audit_query: { readonly date?: string; readonly userQuery?: string };
  manage_schedule:
    | { readonly operation: 'list' }
    | { readonly operation: 'remove'; readonly removeIndex: number }
    /** "refuse" is for plans that can't be scheduled, such as "every month". */
    | { readonly operation: 'add' | 'refuse'; readonly schedule: ReportSchedule };
  crud_create: {
    readonly entity: 'customer' | 'supplier';
    readonly name: string;
    readonly phone?: string;
    readonly location?: string;
    readonly email?: string;
    /** Contact person. */
    readonly contact?: string;
    readonly tin?: string;
    /** Words about the customer or supplier that fit no field. */
    readonly unused?: string;
  };
  fleet_ops: {
    readonly operation: 'navirec_gps' | 'stale_positions' | 'offline_gps' | 'today_summary';
    readonly query: string;
  };
  /** Saves a position on the truck's open trip. */
  post_position: { readonly plate: string; readonly place: string; readonly day: string };
  truck_location: { readonly plateQuery: string };
  export_routes_without_invoice: { readonly format: ReportFormat };
  list_routes_without_invoice: object;
  /** Shows a how-to guide. */
  guide: { readonly topic: string };
  email_truck_owner_report: { readonly ownerQuery: string; readonly format: MailFormat };
  export_truck_owner_report: {
    readonly ownerQuery: string;
    readonly format: ReportFormat;
    readonly scope: 'owner' | 'all_balances';
  };
  export_bank_balance_report: {
    readonly bankQuery: string;
    readonly format: ReportFormat;
    readonly scope: 'account' | 'all';
  };
  export_supplier_balance_report: {
    readonly supplierQuery: string;
    readonly format: ReportFormat;
    readonly scope: 'supplier' | 'all';
  };
  email_invoices: InvoiceRequest & { readonly format: MailFormat };
  export_bank_pdf: { readonly bankQuery: string };
  export_bank_picture: { readonly bankQuery: string };
  export_invoices_excel: InvoiceRequest;
  export_invoices_picture: InvoiceRequest;
  export_invoices_pdf: InvoiceRequest;
  export_module_list: { readonly moduleId: ModuleId; readonly format: ReportFormat; readonly searchQuery?: string };
  export_data: ListRequest & { readonly format: ReportFormat };
  fetch_data: ListRequest;
  tell_records: RecordQuestion;
  /** The rows of `tell_records` as a file. */
  export_records: RecordQuestion & { readonly format: ReportFormat };
  /** The rows of the previous answer as a file. */
  export_shown: { readonly format: ReportFormat };
  /** Mails the file that another action makes. */
  email_file: { readonly file: AssistantAction };
  /** `hint` says why this module was chosen. The wording of the reply depends on it. */
  navigate_module: ListRequest & { readonly hint?: string };
  navigate_tab: { readonly tab: MainTabName };
  ops_brief: { readonly topic: OpsBriefTopic; readonly query: string };
  ask_question: { readonly question: string };
  ceo_intel: { readonly topic: string; readonly query: string };
  smart_query: { readonly query: string };
}

export interface ReportSchedule {
  readonly label: string;
  readonly command: string;
  /** 0 is Sunday. */
  readonly weekday?: number;
  readonly hour: number;
  readonly minute: number;
  readonly daily: boolean;
}

export type OpsBriefTopic =
  | 'installments'
  | 'long_due'
  | 'pay_fit'
  | 'customer_delay'
  | 'allocate_truck'
  | 'documents'
  | 'trip_watch'
  | 'unpaid_orders';

export type ActionKind = keyof ActionFields;
export type AssistantAction<Kind extends ActionKind = ActionKind> = {
  [K in Kind]: { readonly kind: K } & ActionFields[K];
}[Kind];
