import type { Period } from '@/assistant/language/periods/calendarPeriods';
import type { MainTabName } from '@/navigation/roles/workspaces';
import type { InvoiceFilter } from '@/navigation/workspace/moduleTab';
import type { CompanyName } from '@/records/matching/mentions';
import type { AskedFormat } from '@/reports/writers/tablesShare';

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
  /** A statement also has what that customer has paid in these days. */
  readonly isStatement?: boolean;
}

/** What a question about the records names, and what else its words say. */
export interface AskedRecords {
  /** What is left out: "bila diesel". */
  readonly except?: readonly string[];
  /** "Isipokuwa Kopa Ridge" */
  readonly leftOut?: readonly CompanyName[];
  /** Only these rows of the list above, by their marks: a cost has no number of its own. */
  readonly rows?: readonly string[];
  /** Rows that were taken out of the list above. */
  readonly takenOut?: readonly PartOfList[];
  /** Rows that were put to them: "weka na zinazoisha Januari". */
  readonly broughtIn?: readonly PartOfList[];
  /** What each row shall tell besides: "ongeza namba za madereva". */
  readonly columns?: readonly string[];
  /** What is asked of each of these rows, where that is all that shall be told: "tangu lini?" */
  readonly ofEach?: { readonly says: readonly string[]; readonly names?: readonly CompanyName[] };
  /** "Kwa alfabeti", "sorted by customer": by "name", "when", or to whom they belong. */
  readonly orderedBy?: string;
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
  /** Words that the records themselves hold: "ya engine". Of "umeme/maji", either will do. */
  readonly search?: readonly string[];
  readonly currency?: 'TZS' | 'USD';
  readonly limit?: AmountLimit;
  /** "The five biggest": so many of them. */
  readonly first?: number;
  /** "Wa pili" */
  readonly nth?: number;
  /** "How many of them are closed?" of the trips that began in a month: their days stay those. */
  readonly daysBy?: readonly string[];
  /** "Invoice za leo": its day chooses, and doesn't only say when somebody asks. */
  readonly isOfThatDay?: true;
  /** How many litres they are was asked for. */
  readonly isByLitre?: true;
  /** Each of them is asked for, and no sums: "list all invoices". */
  readonly areListed?: true;
  /** The whole list is asked for, be it of records or of what each customer's come to. */
  readonly areAllTold?: true;
  /** Who asks, by the id of the account: "kazi zangu". */
  readonly asker?: string;
}

/** "Zilizo border za QIM": the rows of which all of this holds. */
export interface PartOfList extends AskedRecords {
  readonly about: RecordTopic;
  /** In the user's words. */
  readonly called: string;
}

/** "Zaidi ya dola 5000" */
export interface AmountLimit {
  readonly over?: number;
  readonly under?: number;
  /** "Ile ya 17.68m" */
  readonly exactly?: number;
  /** So many records, and no money: "wenye invoice zaidi ya 10". */
  readonly isCount?: true;
  /** Each record is held against it, and not what somebody's records come to: "invoice zaidi ya dola 6000". */
  readonly isOfEach?: true;
  /** All that is meant comes to so much, or it doesn't: "tumetumia zaidi ya milioni 400?" chooses nothing. */
  readonly isOfAll?: true;
  readonly currency?: 'TZS' | 'USD';
  /** As replies name it. */
  readonly name: string;
}

export type RecordTopic =
  | 'invoices'
  | 'invoice'
  | 'received'
  | 'payHabits'
  | 'trips'
  | 'trucks'
  | 'drivers'
  | 'trailers'
  | 'banks'
  | 'bankDays'
  | 'enough'
  | 'supplierFunds'
  | 'owedToSupplier'
  | 'ownerPosition'
  | 'allDebts'
  | 'expenses'
  | 'enteredExpenses'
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
  | 'creditors'
  | 'vehicleValues'
  | 'papers'
  | 'staff'
  | 'unbilled'
  | 'salaries'
  | 'deductions'
  | 'loans'
  | 'mileage'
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
  | 'idleTrucks'
  | 'exchanges'
  | 'locationShares'
  | 'personalRevenues'
  | 'contacts';

export type RecordQuestion = AskedRecords & { readonly about: RecordTopic };

/** Where a truck was on a day. */
export interface TruckPosition {
  readonly plate: string;
  readonly place: string;
  readonly day: string;
}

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
    | {
        readonly operation: 'add' | 'refuse';
        readonly schedule: ReportSchedule;
        /** The id of the plan whose place it takes. */
        readonly instead?: string;
      };
  crud_create: {
    readonly entity: 'customer' | 'supplier';
    readonly name: string;
    readonly phone?: string;
    readonly location?: string;
    readonly email?: string;
    /** Whom to ask for. */
    readonly contact?: string;
    readonly tin?: string;
    /** What a supplier sells: "wa mafuta". */
    readonly sells?: string;
    /** What was said of them, and has no place in their record. */
    readonly unused?: string;
  };
  fleet_ops: {
    readonly operation: 'navirec_gps' | 'stale_positions' | 'offline_gps' | 'today_summary';
    readonly query: string;
  };
  /** Of the truck's open trip. */
  post_position: { readonly positions: readonly TruckPosition[] };
  truck_location: { readonly plateQuery: string };
  export_routes_without_invoice: { readonly format: ReportFormat };
  list_routes_without_invoice: object;
  /** The topic of a how-to guide. */
  guide: { readonly topic: string };
  email_truck_owner_report: {
    readonly ownerQuery: string;
    readonly ownerId?: string;
    readonly format: MailFormat;
  };
  export_truck_owner_report: {
    readonly ownerQuery: string;
    /** Where it is known: two may have one name. */
    readonly ownerId?: string;
    readonly format: ReportFormat;
    readonly scope: 'owner' | 'all_balances';
    readonly period?: Period;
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
    readonly period?: Period;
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
