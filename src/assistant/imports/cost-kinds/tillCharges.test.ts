/*
 * Holds a line paid from an account against one booked payment of the same day and amount, and
 * checks the status that comes out.
 */
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { withPaymentsCompared } from './tillCharges';

const DAY = '2026-03-04';
const WITHDRAWN = { accountId: 'bank', day: DAY, amount: 500_000 };
const MOVED = { ...WITHDRAWN, to: 'Petty cash Tunduma' };

// A payment with `to` went to a place of its own, so it proves only the line that names it.
// Photocopies then need no truck, and go from missing_route to not_posted.
test.each([
  ['Photocopies', WITHDRAWN, 'posted_ok'],
  ['Photocopies', MOVED, 'not_posted'],
  ['Cash to Petty cash Tunduma', MOVED, 'posted_ok'],
  // Whose it is, nobody knows yet: what was taken out may be anything.
  ['Cash to Petty cash Tunduma', WITHDRAWN, 'missing_route'],
])('"%s", where the books have %j, is %s', (description, booked, status) => {
  const file = {
    expenseDate: DAY,
    description,
    expenseTypeName: description,
    truckHint: '',
    routeHint: '',
    total: 500_000,
  };
  const paidBy = { id: 'bank', label: 'Operations', isCash: false };
  const row = { file, paidBy, status: 'missing_route' } as unknown as ExpenseImportRow;
  expect(withPaymentsCompared([row], { payments: [booked] })[0]?.status).toBe(status);
});
