import { fieldText } from '@/core/json/jsonRecord';
import { isTruckOwnerRole, type RoleNames } from '@/core/roles/roles';

/**
 * An endpoint in the three forms that the flags below test. They treat the query and trailing slashes differently, and
 * the flags depend on it: don't swap the forms.
 */
interface EndpointForms {
  /** Trailing slashes are cut before the query, so "/users/?x=1" becomes "/users/". */
  readonly path: string;
  /** The query is cut before trailing slashes, so "/users/?x=1" becomes "/users". */
  readonly cleanPath: string;
  /** The whole endpoint, with its query. */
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

export function endpointIsMonthlyExpenseList(endpoint: string): boolean {
  const path = beforeQuery(endpoint).replace(CLOSING_SLASHES, '').toLowerCase();
  const isMonthly = path.includes('/monthly-expenses') && !path.includes('monthly-expense-payment');
  return isMonthly || path.includes('/reports/truck-indirect-expenses');
}

export function endpointIsFinancialExpenseExport(lowerEndpoint: string): boolean {
  return lowerEndpoint.includes('/reports/expenses') && lowerEndpoint.includes('mode=expense_type_export');
}

/** True if a truck owner must not see this list: they see only their own reports and their trucks' invoices. */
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

/**
 * What kind of list an endpoint is, for the table of kinds and the frame. Questions about one kind's records belong in
 * that kind's folder.
 */
export function readEndpointFlags(endpoint: string) {
  const known = flagsByEndpoint.get(endpoint);
  if (known) return known;
  const flags = readFlags(endpoint);
  flagsByEndpoint.set(endpoint, flags);
  return flags;
}

export type EndpointFlags = ReturnType<typeof readFlags>;

const flagsByEndpoint = new Map<string, EndpointFlags>();

const BANK_FLOWS = ['/balance-transfer', '/cash-transfer', '/cash-deposit', '/cash-withdraw', '/supplier-topup'];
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
const MONEY_LISTS = [
  '/expenses',
  '/invoices',
  '/payments',
  '/transactions',
  '/monthly-expenses',
  '/reports/truck-indirect-expenses',
  'personal-',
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

function readFlags(endpoint: string) {
  const { path, cleanPath, lower } = endpointForms(endpoint);
  const isSuppliersEndpoint = lower.includes('/suppliers');
  const isCustomersEndpoint = lower.includes('/customers');
  const isTrackingEndpoint = lower.includes('/tracking') && !lower.includes('tracking-summaries');
  const isRoutesEndpoint = lower.includes('/routes') && !lower.includes('documents');
  const isMoneyListEndpoint = hasAny(lower, MONEY_LISTS);
  const isIndirectExpensesEndpoint =
    cleanPath === '/monthly-expenses' ||
    cleanPath.startsWith('/monthly-expenses/trucks/') ||
    cleanPath === '/reports/truck-indirect-expenses';
  return {
    endpoint,
    path,
    cleanPath,
    lower,
    isSuppliersEndpoint,
    isSupplierBalancesList: lower.trim().endsWith('/supplier-balances'),
    isCustomersEndpoint,
    /** A single record with company-wide figures. */
    isFigureSummary: path === '/stats' || path === '/dashboard/owners/asset-values',
    isDebtReport: hasAny(lower, ['/reports/debtors', '/reports/creditors']),
    isTruckDocumentsEndpoint: lower.includes('/trucks/documents'),
    isUsersEndpoint: path === '/users',
    isTrailersEndpoint: path === '/trailers',
    isTrucksEndpoint: endpoint.replace(CLOSING_SLASHES, '').toLowerCase() === '/trucks',
    isOrdersListEndpoint: path === '/stock-orders' || path === '/reports/orders',
    isOrderPaymentsEndpoint: path === '/order-payments',
    isStocksEndpoint: path.endsWith('/stocks') && !path.includes('/reports/stocks'),
    isInvoicesEndpoint: lower.includes('/invoices'),
    isRouteExpensesEndpoint: lower.includes('/expenses') && !hasAny(lower, ['/expenses/suppliers', 'personal-']),
    isExpenseLikeEndpoint:
      isIndirectExpensesEndpoint ||
      (path.includes('/expenses') && !hasAny(path, ['/expenses/suppliers', 'personal-', 'expense-payment'])),
    isIndirectExpensesEndpoint,
    isFinancialExpenseExport: endpointIsFinancialExpenseExport(lower),
    isPersonalEndpoint: lower.includes('personal-'),
    /** Expenses or revenues, but no other personal records. */
    isPersonalList: hasAny(lower, ['/personal-expenses', '/personal-revenues']),
    isBankFlowEndpoint: hasAny(lower, BANK_FLOWS),
    isBalanceTransferList: isBalanceTransferLikeEndpoint(endpoint),
    isBankAccountsEndpoint: lower.includes('/bank-accounts'),
    isTransactionsListExact: cleanPath === '/transactions',
    isMasterDataEndpoint: hasAny(lower, MASTER_DATA),
    isRegistrationNamesList: path === '/registration-names',
    isRegistrationSalesReport: REGISTRATION_SALES.includes(path),
    isTrackingEndpoint,
    /** Routes, but not their documents. */
    isRoutesEndpoint,
    isTripLikeEndpoint: isTrackingEndpoint || isRoutesEndpoint || lower.includes('/trips'),
    isTrackingSummariesEndpoint: path.endsWith('/tracking-summaries'),
    isMoneyListEndpoint,
    usesListDateFilter: isMoneyListEndpoint || isSuppliersEndpoint || isCustomersEndpoint,
  };
}
