/*
 * Builds the list of actions that the office search offers and finds the ones that match what the
 * user typed. A fixed table comes first, and the daily money actions for the user's roles are
 * converted to the same shape and added behind it. A search lower-cases and splits the text, drops
 * actions whose module is not visible, tests the remaining ones word by word and cuts the result
 * to a limit. Nothing is ranked, so the order of the list decides which matches survive the cut.
 * No state is kept between calls: the combined list is built anew for each search that has words.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { RoleNames } from '@/core/roles/roles';
import { dailyMoneyActionsForRole } from '@/navigation/modules/dailyMoneyActions';
import type { InvoiceFilter, TruckDocumentFilter } from '@/navigation/workspace/moduleTab';

/** An action that users find with the search of the office frame, such as "Post expense". */
export interface CeoAction {
  /**
   * Unique within the table. Ids of the daily money actions get the prefix `money-`, which no id
   * in the table uses, so the two sources cannot clash.
   */
  readonly id: string;
  /**
   * Searched, and also compared without regard to case to detect a daily money action that the
   * table already has.
   */
  readonly title: string;
  /**
   * Swahili title, searched together with the English one whatever language the user types in.
   * Daily money actions have none.
   */
  readonly titleSw?: string;
  /**
   * Takes part in the search as well, so rewording it changes which queries find the action.
   */
  readonly detail: string;
  /**
   * Extra search terms. An entry may hold several words, such as "cover note", because the search
   * joins all entries into one text.
   */
  readonly keywords: readonly string[];
  /**
   * The module that the action leads to, and the value checked against the visible modules.
   * Several actions may share one module and differ only in the optional fields below.
   */
  readonly moduleId: ModuleId;
  /**
   * In the table, only entries for `truck-documents` set this, next to a filter for the same
   * module.
   */
  readonly openAction?: string;
  readonly truckDocumentFilter?: TruckDocumentFilter;
  readonly invoiceFilter?: InvoiceFilter;
  /**
   * Not limited to the expenses module: in the table, the two entries that set it, "pay:requests"
   * and "request", both lead to `requests-approvals`. For daily money actions it carries their
   * `workflow`.
   */
  readonly expenseWorkflow?: string;
  /**
   * Text that goes along to the module, such as "mileage" for the mileage approvals. It is not
   * part of what the search looks through.
   */
  readonly query?: string;
}

/**
 * Only the default: a caller of the search can pass another limit.
 */
export const MAX_FOUND_ACTIONS = 10;

/**
 * The order matters, because the search keeps the first matches. With no `visible` set, "open"
 * matches more than ten entries, so the default limit ends the result at the cargo jobs and leaves
 * out later ones such as the planner. The table is the same for every role.
 */
const ACTIONS: readonly CeoAction[] = [
  {
    id: 'docs-review-renewals',
    title: 'Review renewals',
    titleSw: 'Pitia renewals',
    detail: 'Open Truck Documents · Expired and prepare batch renewals',
    keywords: ['renew', 'renewal', 'batch', 'document', 'expired', 'truck documents'],
    moduleId: 'truck-documents',
    openAction: 'batch-renew-preview',
    truckDocumentFilter: 'expired',
  },
  {
    id: 'docs-check-now',
    title: 'Check now',
    titleSw: 'Angalia sasa',
    detail: 'Open Truck Documents and run TIRAMIS cover-note check',
    keywords: ['check now', 'renew', 'renewal', 'tiramis', 'tira', 'insurance', 'cover note'],
    moduleId: 'truck-documents',
    openAction: 'tiramis-check',
    truckDocumentFilter: 'expired',
  },
  {
    id: 'docs-verify-tiramis',
    title: 'Verify in TIRAMIS',
    titleSw: 'Thibitisha TIRAMIS',
    detail: 'Open Truck Documents toolbar (TIRAMIS portal link)',
    keywords: ['verify', 'tiramis', 'portal', 'tira'],
    moduleId: 'truck-documents',
    openAction: 'verify-tiramis',
    truckDocumentFilter: 'expired',
  },
  {
    id: 'docs-missing-only',
    title: 'Missing Document only',
    titleSw: 'Nyaraka zinazokosekana',
    detail: 'Open Truck Documents filtered to missing Insurance / LATRA / COMESA',
    keywords: ['missing', 'document', 'latra', 'comesa', 'insurance'],
    moduleId: 'truck-documents',
    openAction: 'missing-document-only',
    truckDocumentFilter: 'missing',
  },
  {
    id: 'docs-expired',
    title: 'Expired documents',
    titleSw: 'Nyaraka zilizoisha',
    detail: 'Open Truck Documents · Expired (current cover)',
    keywords: ['expired', 'documents', 'expiry'],
    moduleId: 'truck-documents',
    truckDocumentFilter: 'expired',
  },
  {
    id: 'docs-expiring',
    title: 'Expiring documents',
    titleSw: 'Nyaraka zinazoisha',
    detail: 'Open Truck Documents · Expiring soon',
    keywords: ['expiring', 'soon', 'documents'],
    moduleId: 'truck-documents',
    truckDocumentFilter: 'expiring',
  },
  {
    id: 'docs-document-review',
    title: 'Document review inbox',
    titleSw: 'Kikapu cha review ya nyaraka',
    detail: 'Open Document review',
    keywords: ['document review', 'inbox', 'nyaraka', 'review'],
    moduleId: 'document-review',
  },
  {
    id: 'trips-open',
    title: 'Open trips',
    titleSw: 'Safari zilizo wazi',
    detail: 'Open Trips list',
    keywords: ['trip', 'trips', 'safari', 'open trips', 'fleet'],
    moduleId: 'trips',
  },
  {
    id: 'trips-allocation',
    title: 'Truck allocation board',
    titleSw: 'Bodi ya ugawaji wa magari',
    detail: 'Open truck allocation board',
    keywords: ['allocation', 'board', 'assign', 'truck'],
    moduleId: 'truck-allocation-board',
  },
  {
    id: 'trips-cargo-jobs',
    title: 'Cargo jobs / subcontracts',
    titleSw: 'Kazi za cargo',
    detail: 'Open cargo jobs',
    keywords: ['cargo', 'subcontract', 'job'],
    moduleId: 'cargo-jobs',
  },
  {
    id: 'trips-routes-needing-invoice',
    title: 'Routes needing invoice',
    titleSw: 'Routes zinazohitaji ankara',
    detail: 'Open routes that still need an invoice',
    keywords: ['route', 'invoice', 'needing', 'routes needing'],
    moduleId: 'routes-needing-invoice',
  },
  {
    id: 'trips-fleet-maintenance',
    title: 'Fleet maintenance',
    titleSw: 'Matengenezo ya magari',
    detail: 'Open maintenance, service and breakdowns',
    keywords: ['maintenance', 'breakdown', 'service', 'tyre', 'fleet'],
    moduleId: 'fleet-maintenance',
  },
  {
    id: 'trips-gps-ops',
    title: 'GPS / Navirec',
    titleSw: 'GPS / Navirec',
    detail: 'Open GPS operations',
    keywords: ['gps', 'navirec', 'tracking', 'live'],
    moduleId: 'gps-ops',
  },
  {
    id: 'trips-planner',
    title: 'Planner',
    titleSw: 'Mpangilio wa safari',
    detail: 'Open trip planner',
    keywords: ['planner', 'plan', 'schedule'],
    moduleId: 'planner',
  },
  {
    id: 'approvals-pending',
    title: 'Pending approvals',
    titleSw: 'Maombi yanayosubiri',
    detail: 'Open Requests & Approvals inbox (approve only — does not send money)',
    keywords: ['approval', 'request', 'pending', 'approve', 'inbox'],
    moduleId: 'requests-approvals',
  },
  {
    id: 'finance-make-payment',
    title: 'Make payment (approved)',
    titleSw: 'Lipa yaliyoidhinishwa',
    detail: 'Open Requests & Approvals pay flow for approved items',
    keywords: ['payment', 'pay', 'make payment', 'disburse', 'malipo'],
    moduleId: 'requests-approvals',
    expenseWorkflow: 'pay:requests',
  },
  {
    id: 'finance-request-payment',
    title: 'Request payment',
    titleSw: 'Omba malipo',
    detail: 'Ask for payment on an existing unpaid cost (no second expense)',
    keywords: ['request payment', 'omba', 'payment request'],
    moduleId: 'requests-approvals',
    expenseWorkflow: 'request',
  },
  {
    id: 'invoices-unpaid',
    title: 'Unpaid invoices',
    titleSw: 'Ankara zisizolipwa',
    detail: 'Open Invoices filtered to unpaid',
    keywords: ['invoice', 'unpaid', 'bill', 'ankara'],
    moduleId: 'invoices',
    invoiceFilter: 'unpaid',
  },
  {
    id: 'finance-post-expense',
    title: 'Post expense',
    titleSw: 'Rekodi gharama',
    detail: 'Open Expenses to record a Direct, Indirect or Personal cost',
    keywords: ['expense', 'post', 'gharama', 'record expense'],
    moduleId: 'expenses',
  },
  {
    id: 'finance-expense-payments',
    title: 'Expense payments',
    titleSw: 'Malipo ya gharama',
    detail: 'Open Expense Payments list',
    keywords: ['expense payment', 'payments', 'malipo'],
    moduleId: 'payments',
  },
  {
    id: 'bank-transfers',
    title: 'Bank / balance transfers',
    titleSw: 'Uhamisho wa salio',
    detail: 'Open Balance Transfers',
    keywords: ['bank', 'transfer', 'balance', 'uhamisho'],
    moduleId: 'bank-transfers',
  },
  {
    id: 'finance-supplier-balances',
    title: 'Supplier balances',
    titleSw: 'Salio la wasambazaji',
    detail: 'Open Supplier Balances',
    keywords: ['supplier', 'balance', 'salio'],
    moduleId: 'supplier-balances',
  },
  {
    id: 'finance-selcom',
    title: 'Selcom disbursement',
    titleSw: 'Selcom disbursement',
    detail: 'Open Selcom disbursement preview',
    keywords: ['selcom', 'disbursement', 'payout'],
    moduleId: 'selcom-disbursement',
  },
  {
    id: 'finance-stock-orders',
    title: 'Stock orders',
    titleSw: 'Oda za stoaki',
    detail: 'Open Stock orders',
    keywords: ['stock', 'order', 'purchase', 'oda'],
    moduleId: 'stock-orders',
  },
  {
    id: 'hr-payroll',
    title: 'Payroll / HR',
    titleSw: 'Payroll / HR',
    detail: 'Open HR workspace (salaries of the 15th and of month-end, deductions)',
    keywords: ['payroll', 'salary', 'hr', 'employee', 'mishahara'],
    moduleId: 'hr',
  },
  {
    id: 'hr-employees',
    title: 'Employee list',
    titleSw: 'Orodha ya wafanyakazi',
    detail: 'Open Employees',
    keywords: ['employee', 'staff', 'wafanyakazi'],
    moduleId: 'employees',
  },
  {
    id: 'hr-mileage-approvals',
    title: 'Mileage approvals',
    titleSw: 'Uidhinishaji wa mileage',
    detail: 'Open Requests & Approvals filtered to mileage',
    keywords: ['mileage', 'overstay', 'approve mileage'],
    moduleId: 'requests-approvals',
    query: 'mileage',
  },
  {
    id: 'reports-center',
    title: 'Reports Center',
    titleSw: 'Kituo cha ripoti',
    detail: 'Open every report you may use',
    keywords: ['report', 'reports', 'ripoti', 'center'],
    moduleId: 'reports-center',
  },
  {
    id: 'reports-trip-control',
    title: 'Trip control center',
    titleSw: 'Udhibiti wa safari',
    detail: 'Open trip control report',
    keywords: ['trip control', 'control center', 'safari'],
    moduleId: 'reports-trip-control',
  },
  {
    id: 'reports-truck-profit',
    title: 'Truck profit and loss',
    titleSw: 'Faida na hasara ya lori',
    detail: 'Open truck P&L report',
    keywords: ['profit', 'loss', 'pnl', 'truck profit'],
    moduleId: 'reports-truck-profit',
  },
  {
    id: 'reports-financial-exceptions',
    title: 'Financial reconciliation',
    titleSw: 'Upatanifu wa fedha',
    detail: 'Open financial exceptions / reconciliation',
    keywords: ['reconciliation', 'exception', 'financial'],
    moduleId: 'reports-financial-exceptions',
  },
  {
    id: 'reports-operating-expenses',
    title: 'Direct / Indirect expense report',
    titleSw: 'Ripoti ya gharama',
    detail: 'Open operating expense report',
    keywords: ['operating', 'direct', 'indirect', 'expense report'],
    moduleId: 'reports-operating-expenses',
  },
  {
    id: 'reports-creditors',
    title: 'Creditors',
    titleSw: 'Wadai',
    detail: 'Open creditors report',
    keywords: ['creditor', 'wadai'],
    moduleId: 'creditors',
  },
  {
    id: 'reports-debtors',
    title: 'Debtors',
    titleSw: 'Wadeni',
    detail: 'Open debtors report',
    keywords: ['debtor', 'wadeni'],
    moduleId: 'debtors',
  },
];

/**
 * Keeps the order in which the daily actions arrive. One is dropped only if an entry of the table
 * has both the same module and the same title, ignoring case. The same title for another module
 * stays, and so does another title for the same module. Renaming an entry of the table can
 * therefore bring a daily action back as a second result.
 */
function moneyActions(roles: RoleNames): readonly CeoAction[] {
  // The action's own id and its module id become keywords, so these actions can also be found by
  // them. Entries of the table are found by such an id only where their texts contain it.
  return dailyMoneyActionsForRole(roles)
    .map(({ id, label, help, moduleId, workflow, query }) => ({
      id: `money-${id}`,
      title: label,
      detail: help,
      keywords: [label, id, moduleId, help],
      moduleId,
      expenseWorkflow: workflow,
      query,
    }))
    .filter(
      ({ moduleId, title }) =>
        !ACTIONS.some((known) => known.moduleId === moduleId && known.title.toLowerCase() === title.toLowerCase()),
    );
}

/**
 * The roles affect only the daily money actions at the end. This list is not narrowed to the
 * modules that the user may see; `searchCeoActions` does that with `visible`.
 */
export function ceoActionRegistryForRole(roles: RoleNames): readonly CeoAction[] {
  return [...ACTIONS, ...moneyActions(roles)];
}

/** The first actions that contain every word of the text. `visible` has the modules that the user may see. */
export function searchCeoActions(
  text: string,
  roles: RoleNames,
  visible?: ReadonlySet<string>,
  limit = MAX_FOUND_ACTIONS,
): readonly CeoAction[] {
  // Spaces at the start or end of the text leave empty strings after the split, and an empty
  // string is contained in every text. Without the filter, they would count as words. "  Post
  // expense " becomes "post" and "expense".
  const words = text.toLowerCase().split(/\s+/).filter(Boolean);
  // Needed because `every` is true for an empty list: blank text would otherwise match each action
  // and return the first ten.
  if (words.length === 0) return [];
  // Without `visible`, no action is dropped for its module, while an empty set drops them all. The
  // cut comes last, so hidden or unmatched actions do not use up places in the limit.
  return ceoActionRegistryForRole(roles)
    .filter((action) => (visible?.has(action.moduleId) ?? true) && holdsWords(action, words))
    .slice(0, limit);
}

/**
 * Expects words that are already in lower case and not empty, as `searchCeoActions` prepares them.
 * The words may come in any order and from different fields: "renew tiramis" finds "Check now",
 * whose keywords hold both, but not "Review renewals", which lacks "tiramis".
 */
function holdsWords({ title, titleSw = '', detail, keywords }: CeoAction, words: readonly string[]): boolean {
  // The spaces keep the end of one field and the start of the next from forming a false match,
  // since no searched word contains a space.
  const searched = [title, titleSw, detail, ...keywords].join(' ').toLowerCase();
  // Parts of words count, so results appear while the user is still typing: "tyr" already finds
  // "Fleet maintenance" through "tyre".
  return words.every((word) => searched.includes(word));
}
