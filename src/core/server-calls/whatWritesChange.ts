/** The list of trucks contains their costs and income only with this parameter. */
const TRUCKS_WITH_MONEY = '/trucks?include_finance=1';

/** What the server's answers are about, by how their addresses begin. One answer may be about several subjects. */
const TELLS_OF = {
  expenses: [
    '/expenses',
    '/expense-payments',
    '/monthly-expenses',
    '/monthly-expense-payments',
    '/monthly-expense-installment-plans',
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

/** One payment may settle bills and orders, reduce the balance of a supplier and an account, and close a request. */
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
 * What a write changes, by how its address begins. The first matching line counts, and the method doesn't matter. A
 * write that isn't listed changes only answers whose addresses begin with the same word.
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
  // Saving a document may also post its cost as an expense.
  [['/trucks/documents'], ['documents', 'expenses']],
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
  // This write adds the month's salaries to the costs of the trucks.
  [['/hr/monthly-cost-batch'], ['hr', 'trucks', ...MONEY_OUT]],
  [
    ['/hr/payroll', '/hr/loans', '/hr/salary-imports'],
    ['hr', ...MONEY_OUT],
  ],
  [['/users'], ['users', 'trucks']],
  // When a truck owner leaves, this changes the trucks.
  [['/reports/truck-owners'], ['trucks']],
];

/** These POSTs only ask for something or send a mail, so they change no data. */
const CHANGES_NOTHING = /\/(preview|settle-preview|preview-costing|extract-preview|payout-lookup|email)$/;

/** True if a write to the address `write` may change the server's answer to `read`. */
export function mayChangeAnswer(write: string, read: string): boolean {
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
