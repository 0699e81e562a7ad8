/*
 * Checks which line of a list `kindsOfLine` picks where the amount alone can't tell, as two lines
 * are of 80,000.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { kindsOfLine } from './splitLine';

const rows = ['Frank Makame', 'Amani Mkumbo', 'Thomas Mtui'].map((description, at) => ({
  file: { description, truckHint: '', total: at === 2 ? 60_000 : 80_000, qty: 1, expenseDate: '2026-12-30' },
  expenseTypeLabel: 'Driver allowance',
  status: 'not_posted',
}));
const costs = { rows, routesCatalog: [] } as unknown as ExpenseImportSession;

// The name decides between equal amounts. The third name stands on the line of 60,000, so 80,000
// said of it fits none.
test.each([
  ['80,000 ya Frank Makame, 20,000 ni parking, iliyobaki posho', 1],
  ['ya Amani Mkumbo 80,000: 50,000 posho na 30,000 parking', 2],
  ['80,000 ya Thomas Mtui, 20,000 ni parking, iliyobaki posho', undefined],
])('of several lines of one amount, "%s" shares out line %s', (said, line) => {
  expect(kindsOfLine(said, costs)?.line).toBe(line);
});
