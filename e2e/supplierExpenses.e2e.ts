/*
 * Replaces the service's expenses with 400 bills of one supplier and pays them off in the browser.
 * The bills are built so that their numbers can be predicted: 60 unpaid, one overpaid and the rest
 * settled. The steps use these up in order: 30 are paid in a batch with lost replies, the other 30
 * after a refused batch, and the overpayment is corrected last. Counts and amounts in each step
 * therefore depend on the earlier ones having run.
 */
import { deepEqual, equal, ok } from 'node:assert/strict';

import { formatMoneyWhole } from '@/core/money/moneyText';

import type { Expense } from '../review-service/records/expenses';
import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const BILLS = 400;
const UNPAID = 60;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { expenses, suppliers, bankAccounts } = service.live.records;
  const supplier = suppliers.find(({ supplier_type }) => supplier_type === 'Tyres');
  const [known] = expenses;
  if (!supplier || !known || bankAccounts.length === 0) throw new Error('The review service has too few records.');
  // Far more than the 600,000 owed in total, so a lack of funds can't be the reason why a payment
  // fails.
  supplier.available_amount = 1_000_000_000;
  // The position decides each bill's role. Bills 0 to 59 are unpaid, the first 30 dated in March
  // and the next 30 in February. Bill 60 has 25,000 paid on a total of 10,000, and the others are
  // paid exactly. Odd positions are called "Valve", which makes 200 of them.
  const bills = Array.from({ length: BILLS }, (_, index): Expense => {
    const paid_amount = index < UNPAID ? 0 : index === UNPAID ? 25_000 : 10_000;
    return {
      ...known,
      id: `0b6f2d9c-cccc-4c3e-9d5e-${String(index).padStart(12, '0')}`,
      supplier_id: supplier.id,
      supplier_name: supplier.supplier_name,
      account_id: null,
      is_qa: false,
      description: index % 2 ? 'Valve' : 'Patch',
      expense_date: index < UNPAID / 2 ? '2026-03-05' : '2026-02-05',
      total_amount: 10_000,
      paid_amount,
      unpaid_amount: 10_000 - paid_amount,
      status: paid_amount > 0 ? 'paid' : 'unpaid',
    };
  });
  // Exchanges the contents but keeps the array itself, because the service holds the same one.
  // Assigning a new array would leave its records unchanged.
  expenses.splice(0, expenses.length, ...bills);
  // The overpaid bill has an unpaid amount of -15,000 and so isn't counted.
  const unpaid = () => expenses.filter(({ unpaid_amount }) => unpaid_amount > 0).length;
  const press = (name: string | RegExp) =>
    page
      .getByRole('button', { name, exact: typeof name === 'string' })
      .first()
      .click();
  // The button's name contains the count, so a wrong number of selected expenses makes this press
  // fail.
  const pay = async (count: number) => {
    await press(`Pay ${count} selected expenses`);
    await press('Record payments');
  };

  await step('all expenses of a supplier can be searched and filtered', async () => {
    await signInAs(page, service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Suppliers');
    await page.getByPlaceholder('Search suppliers...').fill(supplier.supplier_name);
    const card = page.locator('[data-row]:visible').filter({ hasText: supplier.supplier_name });
    await card.getByRole('button', { name: 'View Details' }).click();
    await page.getByText(`showing ${BILLS} (${BILLS} total)`).waitFor();
    await page.getByPlaceholder('Search type, name').fill('valve');
    await page.getByText('Total: 200 matching expenses across 1 truck').waitFor();
    // The count follows the search: half of the 60 unpaid bills are valves, hence 30. With the
    // search emptied, it returns to 60.
    await press(`Unpaid (${UNPAID / 2})`);
    await page.getByPlaceholder('Search type, name').fill('');
    await page.getByRole('button', { name: `Unpaid (${UNPAID})` }).waitFor();
  });

  await step('unconfirmed payments are found in the books', async () => {
    await page.getByLabel('From (expense date)').fill('2026-03-01');
    // Both buttons leave out the expenses before the chosen date.
    for (const name of ['Select all unpaid', 'Select unpaid in range']) {
      // Without clearing first, the second button could pass on the selection left by the first.
      // The expected 300,000 is 30 March bills of 10,000.
      await press('Clear selection');
      await press(name);
      await page.getByText(`Selected to pay: ${formatMoneyWhole(300_000)} (30)`).waitFor();
    }
    // No limit is set, so replies stay lost until the faults are cleared. The app can't learn the
    // outcome from a repeated request and has to find the payments in the records.
    service.faults.add({ path: '/expense-payments', method: 'POST', fault: { kind: 'lost reply' } });
    await pay(30);
    await answer(page, /the payments were recorded\. 30 payment\(s\) recorded — TZS 300,000 total/);
    service.faults.clear();
    equal(unpaid(), UNPAID - 30);
    // With the date filter gone, the 30 February bills show up as the remaining debt.
    await press('Clear dates');
    await page.getByRole('button', { name: `Unpaid (${UNPAID - 30})` }).waitFor();
  });

  await step('the back button and "Cancel" ask before a typed description is lost', async () => {
    const description = page.getByRole('textbox', { name: 'Description (optional)' });
    await press('Select all unpaid');
    await press('Pay 30 selected expenses');
    await description.fill('March tyres');
    await page.goBack();
    await answer(page, 'Discard unsaved payment?', 'Keep editing');
    // Going back must leave both the form and its text in place once the user chooses to keep
    // editing.
    equal(await description.inputValue(), 'March tyres');
    await press('Cancel');
    await answer(page, 'Discard unsaved payment?', 'Discard');
    await description.waitFor({ state: 'detached' });
  });

  await step('after a refused batch, each expense is paid once by itself', async () => {
    // The last of the February bills, so it is among the 30 selected below.
    const locked = bills[UNPAID - 1];
    ok(locked);
    const refused = { kind: 'status', status: 422, message: 'This expense is locked.' } as const;
    // The batch is refused once, after which the bills are sent one by one. The refusal of the
    // single bill has no limit, so that bill stays unpaid until the faults are cleared.
    service.faults.add({ path: '/expense-payments', method: 'POST', fault: refused, times: 1 });
    service.faults.add({ path: `/expense-payments/${locked.id}`, method: 'POST', fault: refused });
    await press('Select all unpaid');
    await pay(30);
    await answer(page, /This expense is locked\..*payment\(s\) recorded — TZS/s);
    service.faults.clear();
    const left = unpaid();
    // How many single payments succeed isn't fixed. At least the locked bill must be left, and at
    // least one other must have been paid.
    ok(left >= 1 && left < 30);
    // The form still holds the unpaid bills, so nothing is selected again. With one left, the
    // message must name 10,000.
    await press('Record payments');
    await answer(page, new RegExp(`${left} payment\\(s\\) recorded — ${formatMoneyWhole(left * 10_000)} total`));
    // Any bill paid twice or not at all would differ from 10,000. Only the bill that was overpaid
    // from the start may appear here.
    deepEqual(
      expenses.filter(({ paid_amount }) => paid_amount !== 10_000).map(({ id }) => id),
      [bills[UNPAID]?.id],
    );
  });

  await step("payments above an expense's total are corrected", async () => {
    // The excess is 25,000 - 10,000 = 15,000, on one expense.
    await press(/^Extra payments \(1 · TZS 15,000\)/);
    await press('Fix to exact amount');
    await answer(page, /Set paid to exact expense total TZS 10,000\?/, 'Fix to exact');
    await answer(page, 'Expense payments now match the exact total.');
    await page.getByText('Hakuna rekodi za malipo ya ziada').waitFor();
    ok(expenses.every(({ paid_amount }) => paid_amount === 10_000));
  });
};

export default test;
