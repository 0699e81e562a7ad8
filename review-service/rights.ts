import { createMiddleware } from 'hono/factory';

import { type Call, type CallEnvironment, pathOf, Refusal } from './call';
import type { Supplier } from './records/suppliers';
import type { Trailer } from './records/trailers';
import type { Truck } from './records/trucks';
import { UNRESTRICTED } from './records/userScopes';

const ADMINS = ['CEO', 'Super Admin', 'Admin'];
const MANAGERS = [...ADMINS, 'Management'];
const FINANCE = [...MANAGERS, 'Accountant', 'Finance'];
const BOOKKEEPERS = [...FINANCE, 'Clerk'];
const DECIDERS = [...BOOKKEEPERS, 'HR Manager'];
/** Roles that work with the whole company's records. */
const OFFICE = [...DECIDERS, 'Tracking', 'Supplier'];

/** Roles that see all salaries. */
const HR = [...ADMINS, 'Accountant', 'Finance', 'HR Manager'];

/** Every user can open these paths: their own menu, notifications, tasks, accounts and HR records. */
const OWN_ADDRESSES = [
  'user',
  'push-token',
  'me/(preferences|contact-numbers)',
  'auth/email',
  'change-password',
  'users/me/deletion-request',
  'notifications(/read-all|/[^/]+/open)?',
  'planner/.+',
  'requests-approvals/inbox',
  'payments/selcom/destinations.*',
  'hr/(me/workspace|pay-requests|loans/[^/]+/statement)',
  'mileage/(mine|stages/[^/]+/request)',
];
const OWN = new RegExp(`^\\w+ /(${OWN_ADDRESSES.join('|')})$`);

/** Paths that only some office roles can use. The first match counts. */
const RESERVED: readonly (readonly [address: RegExp, roles: readonly string[]])[] = [
  [/^GET \/dashboard\/ceo-/, FINANCE],
  [/^\w+ \/document-reviews\b/, FINANCE],
  [/^PUT \/command-center\/speed-monitor-settings$/, MANAGERS],
  [/^(POST|PUT) \/users\b/, ADMINS],
  [/^\w+ \/(activity-logs|settings\/integrations|settings\/tracking(?!\/profiles\/options))\b/, ADMINS],
  [/^POST \/expenses\/[^/]+\/transfer$/, ['Super Admin', 'Admin']],
  [/^(POST|PUT|DELETE) \/bank-accounts\b/, FINANCE],
  [/^POST .+\/execute$/, FINANCE],
  // Clerks record salaries and pay mileage after others have approved it. HR managers approve it, but never pay.
  [/^GET \/hr\/payroll\/(summary|funding-sources|expense-payments|hr-monthly-expenses)$/, [...HR, 'Clerk']],
  [/^\w+ \/hr\/payroll\/(payments.*|unified-\w+)$/, [...HR, 'Clerk']],
  [/^GET \/mileage\/(requests|configuration)/, [...HR, 'Clerk']],
  [/^POST \/mileage\/requests\/[^/]+\/pay$/, [...ADMINS, 'Accountant', 'Finance', 'Clerk']],
  [/^POST \/mileage\/requests\/[^/]+\/supplier$/, [...ADMINS, 'Accountant', 'Finance']],
  [/^\w+ \/(hr|mileage)\//, HR],
  // The roles "Tracking" and "Supplier" and HR managers can't change payments and balances.
  [
    /^(POST|PUT|DELETE) \/((cash|personal)-\w+|balance-transfers?|supplier-(balances|topups?)|transactions|[\w-]+-payments)\b/,
    BOOKKEEPERS,
  ],
  // The roles "Tracking" and "Supplier" can enter costs and send requests. Others approve and pay them.
  [/^\w+ \/(staff-expenses|fleet)\/.+\/(approve|reject|decide|post|settle|cancel|destination)$/, DECIDERS],
  [/^POST \/(requests-approvals|truck-owner\/payout-requests|payments\/selcom|[\w-]+-plans)\b/, DECIDERS],
  [/^(DELETE |POST \/expenses\/[^/]+\/admin-void$)/, [...DECIDERS, 'Tracking']],
];

/** Roles that approve only one category of requests. */
const APPROVERS: Readonly<Record<string, string>> = {
  'Expense Approval': 'expense_approval',
  'Payment Approval': 'supplier_payment',
  'Balance Transfer Approval': 'supplier_transfer',
};

/** Paths for roles outside the office. Without a line here, a new endpoint is only open to the office. */
const REACH: readonly (readonly [role: string, address: RegExp])[] = [
  ['Truck Owner', /^GET \/(trucks|trailers|suppliers|document-types|permit-providers|permit-provider-brands)$/],
  ['Truck Owner', /^GET \/trucks\/documents\b/],
  ['Truck Owner', /^POST \/trucks\/documents\/(extract-preview|[\da-f-]{36})$/],
  ['Truck Owner', /^GET \/(truck-owner\/finance-lines|reports\/truck-owners(\/[^/]+)?)$/],
  ['Truck Owner', /^\w+ \/truck-owner\/(command-center|payout-[\w-]+(\/[^/]+)?)$/],
  ['Truck Owner', /^POST \/truck-owner\/payout-requests\/[^/]+\/(cancel|accept-increase|destination)$/],
  ['Truck Owner', /^GET \/payments\/selcom\/proofs$/],
  ['Customer', /^GET \/(reports\/tracking|tracking\/vehicles\/live)$/],
  ['Driver', /^GET \/(trips\/(drivers\/me|location-shares)|fleet\/(mine|vehicles|faults)|tracking\/assigned-truck)$/],
  ['Driver', /^POST \/(trips|routes)\/[^/]+\/(start|complete)$/],
  ['Driver', /^\w+ \/mileage\/(overstay|loading-wait)\/(mine|request)$/],
  ['Driver', /^(GET|POST) \/fleet\/diesel-requests(\/mine)?$/],
  ['Driver', /^\w+ \/fleet\/(faults|service-requests)(\/.+)?$/],
  ['Driver', /^\w+ \/(trips\/location-shares(\/preview)?|delivery-evidence\/.+)$/],
  [
    'Maintenance Officer',
    /^(\w+ \/fleet\/(?!services\/[^/]+\/(approve|reject|post)$).+|GET \/(suppliers|users|trips\/location-shares))$/,
  ],
  ['Invoice Submission', /^GET \/((metadata\/)?registration-names|bank-accounts)$/],
  ['Invoice Submission', /^(GET \/invoices.*|\w+ \/invoices\/[^/]+\/(submission|follow-up|documents\/[^/]+))$/],
  ['Supplier Expense Entry', /^GET \/(suppliers|expense-types|staff-expenses.*)$/],
  ['Supplier Expense Entry', /^POST \/staff-expenses(\/payment-requests|\/transfers|(\/requests)?\/[^/]+\/submit)?$/],
  ['Expense Approval', /^(GET \/staff-expenses(\/inbox)?|POST \/staff-expenses\/[^/]+\/(approve|reject))$/],
  [
    'Payment Approval',
    /^\w+ \/requests-approvals\/(approve-only|approve-and-pay-preview|awaiting-payment(\/preview)?)$/,
  ],
  [
    'Payment Approval',
    /^GET \/payments\/selcom\/(settlement\/eligible|verification-status|funding(-dashboard)?|proofs)$/,
  ],
  ...['Expense Approval', 'Payment Approval', 'Balance Transfer Approval'].map(
    (role) => [role, /^POST \/requests-approvals\/bulk-approve$/] as const,
  ),
  [
    'Payment Approval',
    /^(GET \/staff-expenses(\/inbox)?|POST \/staff-expenses\/payment-requests\/[^/]+\/(approve|reject|settle))$/,
  ],
  [
    'Balance Transfer Approval',
    /^(GET \/staff-expenses(\/inbox)?|POST \/staff-expenses\/transfers\/[^/]+\/(approve|reject))$/,
  ],
];

export const checkRights = createMiddleware<CallEnvironment>(async (call, next) => {
  const { role_names: roles } = call.var.account;
  const address = `${call.req.method} ${pathOf(call)}`;
  const office = RESERVED.find(([reserved]) => reserved.test(address))?.[1] ?? OFFICE;
  const isAllowed =
    roles.some((role) => office.includes(role)) ||
    OWN.test(address) ||
    address === `PUT /users/${call.var.account.id}` ||
    REACH.some(([role, reached]) => roles.includes(role) && reached.test(address));
  if (!isAllowed) throw new Refusal(403, 'Your role does not have the right to do this.');
  await next();
});

export function isAdmin({ var: { account } }: Call): boolean {
  return account.role_names.some((role) => ADMINS.includes(role));
}

/** Other users get only what forms need, such as names, but no balances or contact details. */
export function isOfOffice({ var: { account } }: Call): boolean {
  return account.role_names.some((role) => OFFICE.includes(role));
}

/** Whether the user sees everybody's requests in a category. Other users only see their own. */
export function seesRequests({ var: { account } }: Call, category: string): boolean {
  return account.role_names.some((role) => DECIDERS.includes(role) || APPROVERS[role] === category);
}

/** Whether the user can approve requests in a category. Only HR roles approve payments to employees. */
export function canApprove(call: Call, category: string): boolean {
  const isPay = ['salary_payment', 'salary_advance', 'mileage_overstay'].includes(category);
  return isPay ? call.var.account.role_names.some((role) => HR.includes(role)) : seesRequests(call, category);
}

/** Whether the user can record payments, including those entered with a new cost. */
export function recordsPayments({ var: { account } }: Call): boolean {
  return account.role_names.some((role) => BOOKKEEPERS.includes(role));
}

/** Whether the user can send money. */
export function canSendMoney({ var: { account } }: Call): boolean {
  return account.role_names.some((role) => FINANCE.includes(role));
}

/** False for truck owners, customers and suppliers, who don't see the company's internal tasks. */
export function isColleague({ var: { account } }: Call): boolean {
  return !account.role_names.some((role) => ['Truck Owner', 'Customer', 'Supplier'].includes(role));
}

/**
 * Owners and drivers see their own trucks, customers those that carry their cargo, and staff all trucks or those
 * assigned to them.
 */
export function trucksFor({ var: { account, side } }: Call): readonly Truck[] {
  const { trucks, routes, customers, userScopes } = side.records;
  if (account.role_names.includes('Truck Owner')) return trucks.filter(({ owner_id }) => owner_id === account.id);
  if (account.role_names.every((role) => role === 'Driver')) {
    return trucks.filter(({ driver_id }) => driver_id === account.id);
  }
  if (account.role_names.includes('Customer')) {
    const own = customers.find(({ email }) => email === account.email);
    const open = routes.filter(({ customer_id, status }) => customer_id === own?.id && status === 'open');
    return trucks.filter(({ id }) => open.some(({ truck_id }) => truck_id === id));
  }
  const { truckIds } = userScopes.get(account.id) ?? UNRESTRICTED;
  return truckIds.length > 0 ? trucks.filter(({ id }) => truckIds.includes(id)) : trucks;
}

/** The trailers of the trucks that the user can see. Users who see all trucks also see unattached trailers. */
export function trailersFor(call: Call): readonly Trailer[] {
  const { trucks, trailers } = call.var.side.records;
  const own = trucksFor(call);
  return own === trucks ? trailers : trailers.filter(({ id }) => own.some(({ trailer_id }) => trailer_id === id));
}

/** The rows that belong to trucks the user can see. */
export function rowsOfVisibleTrucks<Row extends { readonly truck_id: string | null }>(
  call: Call,
  rows: readonly Row[],
): readonly Row[] {
  const trucks = trucksFor(call);
  if (trucks === call.var.side.records.trucks) return rows;
  return rows.filter(({ truck_id }) => trucks.some(({ id }) => id === truck_id));
}

export function suppliersFor({ var: { account, side } }: Call): readonly Supplier[] {
  const { suppliers, userScopes } = side.records;
  const { supplierIds, supplierListScope } = userScopes.get(account.id) ?? UNRESTRICTED;
  return supplierListScope === 'assigned' ? suppliers.filter(({ id }) => supplierIds.includes(id)) : suppliers;
}
