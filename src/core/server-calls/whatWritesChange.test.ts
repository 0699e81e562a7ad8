import { mayChangeAnswer } from './whatWritesChange';

it.each([
  // A payment changes suppliers, accounts, orders and trucks.
  [
    '/payments/selcom/settlement/execute',
    ['/suppliers', '/supplier-balances', '/bank-accounts/5', '/expenses?limit=80', '/stock-orders', '/trips/trucks/7'],
    ['/customers', '/planner/tasks', '/trucks?include_finance=0'],
  ],
  ['/order-payments', ['/stock-orders', '/suppliers/7/detail-summary', '/bank-accounts'], ['/invoices']],
  ['/balance-transfers', ['/supplier-balances', '/balance-transfer', '/stats'], ['/trucks']],
  // Only the list of trucks with their costs and income is outdated.
  ['/requests-approvals/4/approve', ['/trucks?include_finance=1'], ['/trucks', '/trucks?include_finance=0']],
  ['/invoices', ['/trucks?status=active&include_finance=1'], ['/trucks']],
  // A route with an invoice leaves the list of routes without one.
  ['/invoices/r1', ['/routes/without-invoice', '/invoices/customers/b', '/dashboard/summary'], ['/suppliers']],
  ['/transactions/i1', ['/invoices', '/bank-accounts'], ['/stock-orders']],
  ['/trips/change-driver/41/9', ['/trips?limit=800&include_routes=true', '/tracking'], ['/expenses']],
  ['/positions/r1', ['/positions', '/tracking-summaries', '/gps/operations'], ['/expenses']],
  ['/monthly-expense-payments/m', ['/monthly-expense-payments', '/registration-names/1/position'], ['/customers']],
  ['/registration-names/1', ['/trucks?include_finance=0', '/invoices'], ['/expenses']],
  ['/hr/pay-requests', ['/hr/pay-requests', '/hr/me/workspace'], ['/customers']],
  // A mileage request may name a new account for the money, which the server saves.
  ['/mileage/stages/7/request', ['/mileage/mine', '/payments/selcom/destinations'], ['/customers']],
  ['/trucks/documents/7', ['/trucks/documents', '/monthly-expenses', '/command-center'], ['/trucks']],
  ['/payments/selcom/settlement/preview', [], ['/suppliers', '/bank-accounts']],
  // A write that isn't in the table changes only the list at its own address.
  ['/brands/4', ['/brands'], ['/trucks', '/stats']],
])('%s makes old what it may have changed, and nothing else', (write, old, current) => {
  expect([...old, ...current].filter((read) => mayChangeAnswer(write, read))).toEqual(old);
});
