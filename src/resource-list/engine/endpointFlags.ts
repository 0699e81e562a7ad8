import { fieldText } from '@/core/json/jsonRecord';
import { isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';
import { isBankAccountDirectoryEndpoint } from '@/records/testRecords';

/**
 * An endpoint says what a list can do. Its questions read it in three forms, which differ where a query or
 * a closing slash is about; which form a question reads is part of the question.
 */
interface EndpointForms {
  /** Closing slashes are dropped before the query: "/users/?x=1" is "/users/". */
  readonly path: string;
  /** Closing slashes are dropped after the query: "/users/?x=1" is "/users". */
  readonly cleanPath: string;
  /** All of it, the query too. */
  readonly lower: string;
}

const CLOSING_SLASHES = /\/+$/;

function endpointForms(endpoint: string): EndpointForms {
  const typed = endpoint.trim();
  return {
    path: beforeQuery(typed.replace(CLOSING_SLASHES, '')).toLowerCase(),
    cleanPath: cleanPathOf(typed),
    lower: endpoint.toLowerCase(),
  };
}

function beforeQuery(text: string): string {
  return text.split('?', 1)[0] ?? '';
}

function cleanPathOf(endpoint: string): string {
  return beforeQuery(endpoint.trim()).replace(CLOSING_SLASHES, '').toLowerCase();
}

function hasAny(text: string, parts: readonly string[]): boolean {
  return parts.some((part) => text.includes(part));
}

export function isBalanceTransferLikeEndpoint(endpoint: string): boolean {
  return cleanPathOf(endpoint).replaceAll('_', '-').includes('balance-transfer');
}

/** Only the list itself: "/tracking/" is another one. */
export function isLiveTrackingListEndpoint(endpoint: string): boolean {
  return beforeQuery(endpoint.trim()).toLowerCase() === '/tracking';
}

export function isTrackingReportsListEndpoint(endpoint: string): boolean {
  return cleanPathOf(endpoint).endsWith('/reports/tracking');
}

export function readTrackingReportFilter(endpoint: string): string | undefined {
  const start = endpoint.indexOf('?');
  if (start < 0) return undefined;
  return new URLSearchParams(endpoint.slice(start + 1)).get('filter') ?? undefined;
}

export function endpointIsMonthlyExpenseList(endpoint: string): boolean {
  const path = beforeQuery(endpoint).replace(CLOSING_SLASHES, '').toLowerCase();
  const isMonthly = path.includes('/monthly-expenses') && !path.includes('monthly-expense-payment');
  return isMonthly || path.includes('/reports/truck-indirect-expenses');
}

export function endpointIsFinancialExpenseExport(lowerEndpoint: string): boolean {
  return lowerEndpoint.includes('/reports/expenses') && lowerEndpoint.includes('mode=expense_type_export');
}

export function shouldNormalizeInvoiceListRows(path: string): boolean {
  return path === '/invoices' || (path.startsWith('/invoices/') && !path.includes('/reports'));
}

/** Truck owners see no list of the whole company: only their own reports, and the invoices of their own trucks. */
export function truckOwnerBlockedCompanyList(role: RoleNames, endpoint: string, ownId = ''): boolean {
  if (!isTruckOwnerRole(role)) return false;
  const path = cleanPathOf(endpoint);
  const isOwnReport = path === '/reports/truck-owners' || path.startsWith('/reports/truck-owners/');
  return !isOwnReport && !isOwnInvoiceList(path, ownId);
}

function isOwnInvoiceList(path: string, ownId: string): boolean {
  const own = fieldText(ownId).toLowerCase();
  return own !== '' && path === `/invoices/owners/all/${encodeURIComponent(own).toLowerCase()}`;
}

/** What an endpoint is, as far as anybody asks. */
export function endpointFlags(endpoint: string) {
  const known = flagsByEndpoint.get(endpoint);
  if (known) return known;
  const flags = readFlags(endpoint);
  flagsByEndpoint.set(endpoint, flags);
  return flags;
}

export type EndpointFlags = ReturnType<typeof readFlags>;

const flagsByEndpoint = new Map<string, EndpointFlags>();

const BANK_FLOWS = [
  '/bank-transfers',
  '/balance-transfer',
  '/cash-transfer',
  '/cash-deposit',
  '/cash-withdraw',
  '/supplier-topup',
];
const MASTER_DATA = [
  '/stock-items',
  '/document-types',
  '/employees',
  '/guarantors',
  '/brands',
  '/designations',
  '/registration-names',
  '/payment-types',
  '/permit-providers',
  '/permit-provider-brands',
];
/** Master data whose fields the server calls by names of their own. */
const NAMED_MASTER_DATA = [
  '/payment-types',
  '/designations',
  '/registration-names',
  '/document-types',
  '/positions',
  '/permit-providers',
  '/permit-provider-brands',
] as const;
const WITH_ACTIVATION = [
  '/payment-types',
  '/stock-items',
  '/permit-providers',
  '/permit-provider-brands',
  '/tracking-summaries',
  '/document-types',
];
const MONEY_LISTS = [
  '/expenses',
  '/invoices',
  '/payments',
  '/transfers',
  '/transactions',
  '/monthly-expenses',
  '/reports/truck-indirect-expenses',
  '/personal-',
  '/bank-accounts',
  '/balance-transfer',
  '/cash-transfer',
  '/cash-deposit',
  '/cash-withdraw',
  '/supplier-topup',
  '/supplier-balances',
];
const REGISTRATION_SALES = [
  '/reports/pl-by-registration',
  '/reports/profit-loss-by-registration',
  '/reports/sales-by-registration',
];
const OPENS_COMPACT = ['/expenses', '/trucks', '/invoices', '/suppliers', '/tracking', '/trips'];

function readFlags(endpoint: string) {
  const { path, cleanPath, lower } = endpointForms(endpoint);
  const isBalanceTransferList = isBalanceTransferLikeEndpoint(endpoint);

  const isSuppliersEndpoint = lower.includes('/suppliers');
  const isCustomersEndpoint = lower.includes('/customers');
  const isTrucksEndpoint = endpoint.replace(CLOSING_SLASHES, '').toLowerCase() === '/trucks';
  const isStockOrdersEndpoint = path === '/stock-orders';
  const isReportsOrdersEndpoint = path === '/reports/orders';
  const isInvoicesEndpoint = lower.includes('/invoices');
  const isRouteExpensesEndpoint = lower.includes('/expenses') && !hasAny(lower, ['/expenses/suppliers', '/personal-']);
  const isIndirectExpensesEndpoint =
    cleanPath === '/monthly-expenses' ||
    cleanPath.startsWith('/monthly-expenses/trucks/') ||
    cleanPath === '/reports/truck-indirect-expenses';
  const isExpenseLikeEndpoint =
    isIndirectExpensesEndpoint ||
    (path.includes('/expenses') && !hasAny(path, ['/expenses/suppliers', '/personal-', 'expense-payment']));
  const isPersonalExpenses = lower.includes('/personal-expenses');
  const isPersonalRevenues = lower.includes('/personal-revenues');
  const isBankFlowEndpoint = hasAny(lower, BANK_FLOWS);
  const isCashDepositOrWithdraw = hasAny(lower, ['/cash-deposit', '/cash-withdraw']);
  const isTrackingEndpoint = lower.includes('/tracking') && !lower.includes('tracking-summaries');
  const isRoutesEndpoint = lower.includes('/routes') && !lower.includes('/documents');
  const isMoneyListEndpoint = hasAny(lower, MONEY_LISTS);
  const isUsersEndpoint = path === '/users';
  const isTrailersEndpoint = path === '/trailers';
  const isOrdersListEndpoint = isStockOrdersEndpoint || isReportsOrdersEndpoint;
  const isOrderPaymentsEndpoint = path === '/order-payments';
  const isBankAccountsEndpoint = lower.includes('/bank-accounts');
  const isPersonalEndpoint = lower.includes('/personal-');
  const isMasterDataEndpoint = hasAny(lower, MASTER_DATA);
  const isTrackingSummariesEndpoint = path.endsWith('/tracking-summaries');

  return {
    endpoint,
    path,
    cleanPath,
    lower,
    isSuppliersListExact: path === '/suppliers',
    isSuppliersEndpoint,
    isSupplierBalancesList: lower.trim().endsWith('/supplier-balances'),
    isCustomersEndpoint,
    /** One record with the figures of the whole company. */
    isFigureSummary: path === '/stats' || path.endsWith('/owners/asset-values'),
    isDebtReport: hasAny(lower, ['/reports/debtors', '/reports/creditors']),
    isTruckDocumentsEndpoint: lower.includes('/trucks/documents'),
    isUsersEndpoint,
    isTrailersEndpoint,
    isTrucksEndpoint,
    isTripsEndpoint: path === '/trips',
    isStockOrdersEndpoint,
    isReportsOrdersEndpoint,
    isOrdersListEndpoint,
    ordersModuleKey: isReportsOrdersEndpoint ? 'reports-orders' : 'stock-orders',
    isOrderPaymentsEndpoint,
    isStocksEndpoint: path.endsWith('/stocks') && !path.includes('/reports/stocks'),
    isInvoicesListExact: path === '/invoices',
    isInvoicesEndpoint,
    /** Its rows are invoices, not lines of a report about them. */
    hasInvoiceRows: shouldNormalizeInvoiceListRows(path),
    isInvoicePayableList: !path.includes('/reports/') && (path === '/invoices' || path.startsWith('/invoices/owners/')),
    isRouteExpensesListExact: path === '/expenses',
    isRouteExpensesEndpoint,
    isExpenseLikeEndpoint,
    usesSupplierPayTools: isExpenseLikeEndpoint || isSuppliersEndpoint,
    isMonthlyExpensesListExact: path === '/monthly-expenses',
    isIndirectExpensesEndpoint,
    isFinancialExpenseExport: endpointIsFinancialExpenseExport(lower),
    isPersonalListExact: path === '/personal-expenses' || path === '/personal-revenues',
    personalKind: path === '/personal-revenues' ? ('revenues' as const) : ('expenses' as const),
    isPersonalEndpoint,
    isPersonalExpenses,
    isPersonalRevenues,
    isPersonalList: isPersonalExpenses || isPersonalRevenues,
    personalRecordLabel: personalRecordLabel(lower),
    isBankFlowEndpoint,
    bankFlowLabel: bankFlowLabel(lower, isBalanceTransferList),
    isEditableBankFlow: isCashDepositOrWithdraw || isBalanceTransferList,
    isCashDepositOrWithdraw,
    isCashTransferEndpoint: lower.includes('/cash-transfer'),
    isSupplierTopupEndpoint: lower.includes('/supplier-topup'),
    isBalanceTransferList,
    /** The list itself, which hides test accounts. */
    isBankAccountDirectory: isBankAccountDirectoryEndpoint(endpoint),
    isBankAccountsEndpoint,
    isTransactionsListExact: cleanPath === '/transactions',
    isMasterDataEndpoint,
    masterDataList:
      cleanPath === '/brands' ? ('/brands' as const) : NAMED_MASTER_DATA.find((list) => lower.includes(list)),
    hasActivationRoutes: hasAny(lower, WITH_ACTIVATION),
    isRegistrationNamesList: path === '/registration-names',
    isRegistrationSalesReport: REGISTRATION_SALES.includes(path),
    isTrackingEndpoint,
    /** Routes themselves, not their documents. */
    isRoutesEndpoint,
    isLiveTrackingList: isLiveTrackingListEndpoint(endpoint),
    isTrackingReportsList: isTrackingReportsListEndpoint(endpoint),
    trackingReportFilter: readTrackingReportFilter(endpoint),
    /** Routes and tracked trucks: open ones come first. */
    showsOpenTripsFirst: isTrackingEndpoint || isRoutesEndpoint,
    isTrackingSummariesEndpoint,
    isTripLikeEndpoint: isTrackingEndpoint || isRoutesEndpoint || lower.includes('/trips'),
    isMoneyListEndpoint,
    usesListDateFilter: isMoneyListEndpoint || isSuppliersEndpoint || isCustomersEndpoint,
    /** Where the cards can be shown in two sizes. */
    hasViewModes: path !== '/trips' && !isBalanceTransferList,
    opensCompact: OPENS_COMPACT.includes(path),
    /** A row opens in its place. */
    hasRowDetails:
      isMoneyListEndpoint ||
      isSuppliersEndpoint ||
      isUsersEndpoint ||
      isTrailersEndpoint ||
      isCustomersEndpoint ||
      isTrucksEndpoint ||
      isOrdersListEndpoint ||
      isOrderPaymentsEndpoint ||
      isInvoicesEndpoint ||
      isRouteExpensesEndpoint ||
      isPersonalEndpoint ||
      isBankFlowEndpoint ||
      isBankAccountsEndpoint ||
      isTrackingEndpoint ||
      isTrackingSummariesEndpoint ||
      isMasterDataEndpoint,
  };
}

function personalRecordLabel(lower: string): string {
  if (lower.includes('revenue')) return 'Personal Revenue';
  return lower.includes('expense') ? 'Personal Expense' : 'Personal Record';
}

function bankFlowLabel(lower: string, isBalanceTransfer: boolean): string {
  if (lower.includes('cash-deposit')) return 'Cash Deposit';
  if (lower.includes('cash-withdraw')) return 'Cash Withdraw';
  if (lower.includes('supplier-topup')) return 'Supplier Topup';
  if (lower.includes('cash-transfer')) return 'Cash Transfer';
  return isBalanceTransfer ? 'Balance Transfer' : 'Bank Flow';
}
