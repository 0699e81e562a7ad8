import type { MainTabName } from '@/navigation/roles/workspaces';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import type { CompanyName } from '@/records/matching/mentions';
import type { AskedFormat } from '@/reports/writers/tablesShare';

import type { Period } from '../language/askedPeriod';

export type ReportFormat = AskedFormat;
type MailFormat = 'pdf' | 'xlsx';
export type PaidOrNot = Exclude<InvoiceFilter, 'all'>;

interface ListRequest {
  readonly moduleId: string;
  readonly searchQuery?: string;
  readonly invoiceFilter?: PaidOrNot;
  /** Of these days only. */
  readonly period?: Period;
}

export interface InvoiceRequest {
  readonly invoiceFilter: InvoiceFilter;
  /** Whose invoices. */
  readonly searchQuery?: string;
  readonly period?: Period;
}

/** What a question about the records names, and what else its words say. */
export interface AskedRecords {
  /** What is left out: "bila diesel". */
  readonly except?: readonly string[];
  /** "Isipokuwa Kopa Ridge" */
  readonly leftOut?: readonly CompanyName[];
  readonly says: readonly string[];
  readonly names: readonly CompanyName[];
  readonly plate?: string;
  /** Of an invoice, an order or a trip. */
  readonly number?: string;
  readonly period?: Period;
  /** Where several are named, all of them. */
  readonly plates?: readonly string[];
  readonly numbers?: readonly string[];
  readonly periods?: readonly Period[];
  /** Words that the records themselves hold: "ya engine". */
  readonly search?: readonly string[];
  readonly currency?: 'TZS' | 'USD';
  readonly limit?: AmountLimit;
  /** "The five biggest": so many of them. */
  readonly first?: number;
  /** "Wa pili" */
  readonly nth?: number;
  /** Who asks, by the id of the account: "kazi zangu". */
  readonly asker?: string;
}

/** "Zaidi ya dola 5000" */
export interface AmountLimit {
  readonly over?: number;
  readonly under?: number;
  /** "Ile ya 17.68m" */
  readonly exactly?: number;
  /** So many records, and no money: "wenye invoice zaidi ya 10". */
  readonly isCount?: true;
  readonly currency?: 'TZS' | 'USD';
  /** As replies name it. */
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

export type RecordQuestion = AskedRecords & { readonly about: RecordTopic };

/** What a user may ask for, and what has to be known to do it. */
export interface ActionFields {
  help: object;
  /** A finished answer. */
  reply: { readonly message: string };
  list_modules: object;
  personal_brief: { readonly focus: 'activity' | 'payments' | 'all'; readonly date?: string };
  proactive_alerts: object;
  research_query: { readonly question: string; readonly compare: boolean; readonly periodHint?: string };
  audit_query: { readonly date?: string; readonly userQuery?: string };
  manage_schedule:
    | { readonly operation: 'list' }
    | { readonly operation: 'remove'; readonly removeIndex: number }
    /** No plan can hold what is to be refused, such as "kila mwezi". */
    | { readonly operation: 'add' | 'refuse'; readonly schedule: ReportSchedule };
  crud_create: {
    readonly entity: 'customer' | 'supplier';
    readonly name: string;
    readonly phone?: string;
    readonly location?: string;
    readonly email?: string;
    /** Whom to ask for. */
    readonly contact?: string;
    readonly tin?: string;
    /** What was said of them, and has no place in their record. */
    readonly unused?: string;
  };
  fleet_ops: {
    readonly operation: 'navirec_gps' | 'stale_positions' | 'offline_gps' | 'today_summary';
    readonly query: string;
  };
  /** Of the truck's open trip. */
  post_position: { readonly plate: string; readonly place: string; readonly day: string };
  truck_location: { readonly plateQuery: string };
  export_routes_without_invoice: { readonly format: ReportFormat };
  list_routes_without_invoice: object;
  /** The topic of a how-to guide. */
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
  export_module_list: { readonly moduleId: string; readonly format: ReportFormat; readonly searchQuery?: string };
  export_data: ListRequest & { readonly format: ReportFormat };
  fetch_data: ListRequest;
  tell_records: RecordQuestion;
  /** The rows of such an answer, as a file. */
  export_records: RecordQuestion & { readonly format: ReportFormat };
  /** The rows of the answer before it. */
  export_shown: { readonly format: ReportFormat };
  /** Any file, as a mail. */
  email_file: { readonly file: AssistantAction };
  /** The hint says why this module was chosen, and words the reply. */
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
  /** From 0, which is Sunday. */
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
