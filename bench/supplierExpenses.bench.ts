import type { Expense } from '../review-service/records/expenses';
import type { Records } from '../review-service/records/records';
import { createSeed } from '../review-service/records/seed';
import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const EXPENSES = 3_000;
const PAID = 500;
const BATCHES = 10;
const SPEED = 100;

/** Replaces all expenses with unpaid ones of one supplier, who has enough funds to pay them. */
function addExpenses({ expenses, suppliers }: Records, count: number) {
  const [supplier] = suppliers;
  const [known] = expenses;
  if (!supplier || !known) throw new Error('The service has too few records.');
  supplier.available_amount = 10_000_000_000;
  const bills = Array.from({ length: count }, (_, index): Expense => {
    const id = `0b6f2d9c-cccc-4c3e-9d5e-${String(index).padStart(12, '0')}`;
    const payee = { supplier_id: supplier.id, supplier_name: supplier.supplier_name, account_id: null };
    const owed = { total_amount: 10_000, paid_amount: 0, unpaid_amount: 10_000, status: 'unpaid' } as const;
    return { ...known, ...payee, ...owed, id, is_qa: false };
  });
  expenses.splice(0, expenses.length, ...bills);
  return { supplier, bills };
}

/** Resends each batch until all its payments are recorded. Sometimes the server refuses one. */
async function payOverBadLine() {
  const { service, headers } = await startSession();
  const { postExpensePayments } = await import('@/finance/suppliers/payments/postExpensePayments');
  const token = headers.Authorization.replace('Bearer ', '');
  const { records } = service.live;
  const { bills } = addExpenses(records, PAID);
  const dice = createSeed('live').dice('bad line');
  const path = '/expense-payments';
  const refusal = { kind: 'status', status: 422, message: 'Not now.' } as const;
  service.faults.add({ path, method: 'POST', fault: refusal, when: () => dice.happens(0.05) });
  makeRequestsFail(service, dice);
  await withFastClock(SPEED, async () => {
    for (let batch = 0; batch < BATCHES; batch += 1) {
      let left = bills
        .slice((batch * PAID) / BATCHES, ((batch + 1) * PAID) / BATCHES)
        .map(({ id }) => ({ id, unpaid: 10_000 }));
      for (let tries = 0; left.length > 0 && tries < 200; tries += 1) {
        const payments = { sort: 'route', rows: left, date: '2026-03-05', description: '' } as const;
        const { recorded } = await postExpensePayments(token, payments);
        const done = new Set(recorded.map(({ id }) => id));
        left = left.filter(({ id }) => !done.has(id));
      }
    }
  });
  await service.close();
  const times = bills.map(({ id }) => records.expensePayments.filter(({ expense_id }) => expense_id === id).length);
  return { once: times.filter((count) => count === 1).length, twice: times.filter((count) => count > 1).length };
}

async function timeLongLedger() {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const { supplier } = addExpenses(seat.service.live.records, EXPENSES);
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Admin');
    await openModule(page, 'Suppliers');
    await page.getByPlaceholder('Search suppliers...').fill(supplier.supplier_name);
    const card = page.locator('[data-row]:visible').filter({ hasText: supplier.supplier_name });
    const details = card.getByRole('button', { name: 'View Details' });
    await details.waitFor();
    const opened = Date.now();
    await details.click();
    await page.getByRole('group', { name: /^#1 / }).waitFor();
    const first = Date.now() - opened;
    await page.getByText('showing 3,000 (3,000 total)').waitFor();
    const all = Date.now() - opened;
    const button = page.getByRole('button', { name: 'Select all unpaid', exact: true });
    await button.waitFor();
    const pressed = Date.now();
    await button.click();
    await page.getByText(/^Selected to pay: .*\(3000\)/).waitFor();
    return { first, all, selected: Date.now() - pressed };
  } finally {
    await seat.close();
  }
}

const bench: Bench = async () => {
  const { once, twice } = await payOverBadLine();
  const { first, all, selected } = await timeLongLedger();
  return {
    title: `A supplier's expenses: ${PAID} paid over a bad connection, and a ledger of ${EXPENSES}`,
    lines: [
      ['booked once', String(once)],
      ['booked twice or more', String(twice)],
      ['from the press to the first expenses, ms', String(first)],
      ['from the press to all expenses, ms', String(all)],
      ['from "Select all unpaid" to the drawn sum, ms', String(selected)],
    ],
  };
};

export default bench;
