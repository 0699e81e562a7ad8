/** Only on request does the list of trucks say what they cost and earn. */
const TRUCKS_WITH_MONEY = '/trucks?include_finance=1';

/** What the server's answers tell of, by how their addresses begin. One answer may tell of several things. */
const TELLS_OF = {
  expenses: [
    '/expenses',
    '/expense-payments',
    '/monthly-expenses',
    '/monthly-expense-payments',
    '/monthly-expense-installment-plans',
    '/corridor-expense-anomalies',
    TRUCKS_WITH_MONEY,
  ],
  personal: ['/personal-expenses', '/personal-revenues'],
  orders: ['/stock-orders', '/order-payments', '/order-payment-plans', '/stocks', '/registration-names'],
  suppliers: ['/suppliers', '/supplier-balances', '/transactions/suppliers'],
  transfers: [
    '/balance-transfer',
    '/balance-transfers',
    '/cash-transfer',
    '/cash-deposit',
    '/cash-withdraw',
    '/supplier-topups',
  ],
  accounts: ['/bank-accounts', '/payments/selcom'],
  destinations: ['/payments/selcom/destinations'],
  requests: [
    '/requests-approvals',
    '/staff-expenses',
    '/fleet/diesel-requests',
    '/truck-owner',
    '/payments/selcom/settlement',
  ],
  invoices: [
    '/invoices',
    '/transactions',
    '/routes/without-invoice',
    '/routes/going-return-without-invoice',
    '/registration-names',
    TRUCKS_WITH_MONEY,
  ],
  customers: ['/customers'],
  trips: [
    '/trips',
    '/trip-routes',
    '/routes',
    '/tracking',
    '/tracking-summaries',
    '/positions',
    '/gps',
    '/delivery-evidence',
    '/trucks/allocation-board',
  ],
  trucks: ['/trucks', '/trailers', '/registration-names', '/metadata', '/reports/truck-owners'],
  documents: ['/trucks/documents', '/trailers/documents'],
  fleet: ['/fleet'],
  cargo: ['/cargo-jobs'],
  planner: ['/planner'],
  users: ['/users'],
  hr: ['/hr'],
  mileage: ['/mileage'],
  figures: ['/stats', '/dashboard', '/command-center', '/reports', '/planner/attention'],
} as const satisfies Readonly<Record<string, readonly string[]>>;

type Subject = keyof typeof TELLS_OF;

/** One payment may settle bills and orders, draw on a supplier's funds and on an account, and close a request. */
const MONEY_OUT: readonly Subject[] = [
  'expenses',
  'personal',
  'orders',
  'suppliers',
  'transfers',
  'accounts',
  'requests',
  'trips',
];

/**
 * What changes with a write, by how its address begins, whatever its method: the first line that fits counts. What
 * isn't here changes only what the server tells under the same first word.
 */
const CHANGES: readonly (readonly [addresses: readonly string[], subjects: readonly Subject[]])[] = [
  [['/expenses', '/expense-payments', '/monthly-expenses', '/monthly-expense-payments'], MONEY_OUT],
  [['/monthly-expense-installment-plans', '/personal-expenses', '/personal-revenues'], MONEY_OUT],
  [['/stock-orders', '/order-payments', '/order-payment-plans', '/document-reviews'], MONEY_OUT],
  [['/payments/selcom/destinations'], ['destinations']],
  [['/payments', '/requests-approvals', '/staff-expenses', '/truck-owner'], MONEY_OUT],
  [
    ['/hr/pay-requests', '/hr/advances', '/mileage'],
    ['hr', 'mileage', ...MONEY_OUT],
  ],
  [['/balance-transfer', '/balance-transfers', '/cash-transfer', '/cash-deposit', '/cash-withdraw'], MONEY_OUT],
  [['/supplier-topup', '/supplier-topups', '/supplier-balances', '/bank-accounts'], MONEY_OUT],
  [
    ['/invoices', '/transactions'],
    ['invoices', 'customers', 'accounts', 'trips'],
  ],
  [['/suppliers'], ['suppliers', 'expenses', 'orders']],
  [['/customers'], ['customers', 'invoices', 'trips']],
  [
    ['/trips', '/routes', '/tracking', '/positions', '/delivery-evidence', '/trucks/allocation-board'],
    ['trips', 'trucks', 'invoices'],
  ],
  [['/trucks/documents'], ['documents']],
  [
    ['/trucks', '/trailers', '/registration-names'],
    ['trucks', 'trips', 'documents', 'invoices'],
  ],
  [
    ['/fleet/services', '/fleet/diesel-requests'],
    ['fleet', ...MONEY_OUT],
  ],
  [['/fleet'], ['fleet']],
  [['/cargo-jobs'], ['cargo', 'invoices', ...MONEY_OUT]],
  [['/planner'], ['planner']],
  // It puts the month's salaries on trucks.
  [['/hr/monthly-cost-batch'], ['hr', 'trucks', ...MONEY_OUT]],
  [
    ['/hr/payroll', '/hr/loans', '/hr/salary-imports'],
    ['hr', ...MONEY_OUT],
  ],
  [['/users'], ['users', 'trucks']],
  // An owner who leaves.
  [['/reports/truck-owners'], ['trucks']],
];

/** These POSTs ask for something, or send it by mail: nothing is another afterwards. */
const CHANGES_NOTHING = /\/(preview|settle-preview|preview-costing|extract-preview|payout-lookup|email)$/;

/** Whether what the server answers to `read` may be another after a write to `write`. */
export function makesOld(write: string, read: string): boolean {
  const written = pathOf(write);
  if (CHANGES_NOTHING.test(written)) return false;
  const subjects = CHANGES.find(([addresses]) => beginsWith(written, addresses))?.[1];
  if (!subjects) return pathOf(read).split('/')[1] === written.split('/')[1];
  return [...subjects, 'figures' as const].some((subject) => beginsWith(read, TELLS_OF[subject]));
}

function pathOf(address: string): string {
  return address.split('?', 1)[0] ?? '';
}

function beginsWith(address: string, starts: readonly string[]): boolean {
  const path = pathOf(address);
  return starts.some((start) => {
    const [begin = '', asked = ''] = start.split('?');
    return (path === begin || path.startsWith(`${begin}/`)) && address.includes(asked);
  });
}
