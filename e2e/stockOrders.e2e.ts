/*
 * Follows one supplier's debt through the browser: stock is ordered, the debt is split into
 * payment plans, an installment is paid, and the remaining orders are settled from limited funds.
 * A last step starts monthly expense plans for three trucks and doesn't depend on the others. The
 * supplier object is the service's live record, so the steps both read its balance and set it.
 * Lost replies are injected before submissions, and the records then show that nothing was booked
 * twice. The order steps need the orders and plans left by the steps before them.
 */
import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, openTestPage, service }) => {
  const { records, bookings } = service.live;
  // Matches by prefix, so bookings on longer paths under the given one count too.
  const booked = (path: string) => bookings.filter((booking) => booking.path.startsWith(path)).length;
  const loseReply = (path: string) =>
    service.faults.add({ path, method: 'POST', times: 1, fault: { kind: 'lost reply' } });
  const supplier = records.suppliers.find(({ supplier_name }) => supplier_name === 'Kibaha Tyre Centre');
  if (!supplier) throw new Error('The review service lacks the supplier.');
  // Read again at each call, because orders leave this list as they are paid.
  const owed = () =>
    records.stockOrders.filter((order) => order.supplier_id === supplier.id && order.unpaid_amount > 0);

  await step('stock is ordered once although the answer is lost', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Stock Orders');
    // The supplier may already owe for other orders, so the check below counts the difference.
    const before = owed().length;
    // With a quantity of 2, these prices make orders of 600,000, 1,000,000 and 1,800,000. The
    // later steps calculate with these debts.
    for (const price of ['300000', '500000', '900000']) {
      await press(page, 'Unda agizo jipya la stock');
      await pick(page, /^Supplier/, 'Kibaha Tyre');
      await pick(page, /^Mtu wa kuagiza/, 'QIM');
      await pick(page, /^Aina ya gharama/, records.expenseTypes[0]?.type_name ?? '');
      await page.getByLabel('Idadi *').fill('2');
      await page.getByLabel('Bei *').fill(price);
      loseReply('/stock-orders');
      await press(page, 'Tuma agizo');
      await answer(page, 'Imefanikiwa');
    }
    // Three submissions with three lost replies must leave three new orders and three bookings.
    deepEqual([owed().length - before, booked('/stock-orders')], [3, 3]);

    // The latest order stands first in the records, as the price of 900,000 below confirms. The
    // `:visible` filter skips hidden elements that carry the same row id.
    const row = page.locator(`[data-row="${records.stockOrders[0]?.id}"]:visible`);
    await row.getByRole('button', { name: 'Edit' }).click();
    equal(await page.getByLabel('Bei *').inputValue(), '900,000');
    await page.getByLabel('Bei *').fill('800000');
    await press(page, 'Hifadhi mabadiliko');
    await answer(page, 'Imefanikiwa');
    // The edit lowers the price to 800,000, and 2 × 800,000 = 1,600,000.
    equal(records.stockOrders[0]?.unpaid_amount, 1_600_000);
    // The items load only when the order's details open.
    await row.getByRole('button', { name: 'Details' }).click();
    await row.getByRole('table', { name: 'Ordered items' }).getByText('1,600,000').waitFor();
  });

  await step("an order's debt gets payment plans, without a duplicate after a lost answer", async () => {
    const page = await openTestPage('order-plans', { size: 'desktop' });
    await pick(page, /^1\. Choose supplier/, 'Kibaha');
    await pick(page, /^Registration name/, 'QIM TRANSPORT');
    // The locator is evaluated again at each click. A selected order no longer matches it, so the
    // second click on the last match reaches another order, and two plans can be saved.
    const rows = page.getByRole('button', { name: 'Select order for plan', exact: true });
    await rows.last().click();
    await rows.last().click();
    loseReply('/order-payment-plans');
    await press(page, 'Save 2 payment plans');
    await answer(page, 'Review payment plan', 'Save plan');
    await answer(page, 'Payment plan saved');
    // The installments are a third of each debt, rounded up: 1,600,000 / 3 gives 533,334 and
    // 1,000,000 / 3 gives 333,334. Exactly two rows also show that the lost reply caused no
    // duplicate.
    deepEqual(
      records.orderPlans.map(({ installment_amount, installment_count }) => [installment_amount, installment_count]),
      [
        [533_334, 3],
        [333_334, 3],
      ],
    );
  });

  await step('an unconfirmed installment has to be looked up before the next payment', async () => {
    const page = await openTestPage('order-plans', { size: 'phone' });
    await pick(page, /^1\. Choose supplier/, 'Kibaha');
    // Copies the number now, since the payment will change the live supplier record.
    const funds = supplier.available_amount;
    loseReply('/order-payment-plans');
    service.faults.add({
      path: '/supplier-balances',
      times: 1,
      fault: { kind: 'status', status: 500 },
      // The two plans are already booked, so the condition becomes true once the installment is
      // the third booking. The balance loads normally until then and fails once afterwards, which
      // leaves the payment unconfirmed.
      when: () => booked('/order-payment-plans') > 2,
    });
    await page.getByRole('button', { name: 'Pay installment' }).first().click();
    await answer(page, 'Pay installment', 'Pay');
    await answer(page, 'Not confirmed');
    // While the outcome is unknown, further payments must stay blocked. The reload below finds the
    // first installment paid and enables the button again.
    equal(await page.getByRole('button', { name: 'Pay all due', disabled: true }).count(), 1);
    await press(page, 'Reload');
    await page.getByText(/Paid 1\/3/).waitFor();
    await page.getByRole('button', { name: 'Pay all due', disabled: false }).first().waitFor();
    // The fall in the supplier's funds must equal what the plans record as paid. A payment taken
    // twice but recorded once would break this.
    const paid = records.orderPlans.reduce((sum, plan) => sum + plan.paid_amount, 0);
    equal(funds - supplier.available_amount, paid);
    await press(page, 'Pay all due');
    await answer(page, 'Pay due installments', 'Pay all due');
    await answer(page, 'Paid');
  });

  await step('insufficient funds pay the oldest orders first, despite a lost answer', async () => {
    const page = await openTestPage('order-plans', { size: 'desktop' });
    await pick(page, /^1\. Choose supplier/, 'Kibaha');
    await press(page, 'Select all for plan');
    // Orders with a plan are paid by installment, so they are left out of the direct payment
    // below.
    const planned = new Set(records.orderPlans.map(({ order_id }) => order_id));
    // Sorted by date with the oldest first. The filter creates a new array, so sorting it doesn't
    // reorder the service's records.
    const open = owed()
      .filter(({ id }) => !planned.has(id))
      .sort((a, b) => a.order_date.localeCompare(b.order_date));
    const last = open.at(-1);
    const total = open.reduce((sum, order) => sum + order.unpaid_amount, 0);
    // One shilling short of the total, so every order except the newest can be paid.
    supplier.available_amount = total - 1;
    loseReply('/order-payments');
    await page.getByRole('button', { name: new RegExp(`^Pay selected \\(${open.length}\\) · TZS`) }).click();
    await answer(page, 'Pay selected orders', 'Pay');
    await page.getByText(new RegExp(`1 of these ${open.length} orders are still unpaid`)).waitFor();
    await press(page, 'OK');
    // What remains is the newest order's debt minus one. If it owes 600,000, then 599,999 is left,
    // and the order must be wholly unpaid instead of partly paid.
    deepEqual([last?.payment_status, supplier.available_amount], ['unpaid', (last?.unpaid_amount ?? 0) - 1]);

    // Now the funds cover the last order exactly, so the balance must end at zero.
    supplier.available_amount = last?.unpaid_amount ?? 0;
    const payLast = () => page.getByRole('button', { name: /^Pay selected \(1\) · TZS/ }).click();
    await agree(page, payLast, { asks: 'Pay selected orders', yes: 'Pay' });
    // The wait for the download starts together with the click. Started afterwards, it could miss
    // the event.
    const [voucher] = await Promise.all([page.waitForEvent('download'), answer(page, 'Paid', 'Export voucher')]);
    equal(voucher.suggestedFilename().endsWith('.pdf'), true);
    equal(supplier.available_amount, 0);
  });

  await step('a monthly cost of three trucks gets one payment plan for each truck', async () => {
    const page = await openTestPage('payments?section=expensePlans', { size: 'phone' });
    const trucks = records.trucks.slice(0, 3).map(({ registration_number }) => registration_number);
    for (const truck of trucks) await press(page, truck);
    await page.getByLabel(/^Expense name/).fill('Truck instalment');
    await page.getByLabel(/^Monthly amount/).fill('2870573');
    loseReply('/monthly-expense-installment-plans');
    await press(page, 'Start 3 installment plans');
    await answer(page, 'Partially saved');
    // The singular label shows that one plan is left to start after the partial save. Pressing it
    // must not repeat the plans that were already stored.
    await press(page, 'Start installment plan');
    await answer(page, 'Installment plan saved');
    await page.getByText('3 active plans', { exact: false }).waitFor();
    // As many distinct trucks as plans means that no truck has two. This and the count of 3 rely
    // on the records holding no expense plans before this step.
    deepEqual(new Set(records.expensePlans.map(({ truck_id }) => truck_id)).size, records.expensePlans.length);
    equal(records.expensePlans.length, 3);
  });
};

/**
 * Takes the last match in document order when several buttons share the name.
 */
async function press(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).last().click();
}

/**
 * Chooses the first option offered, so the text must be specific enough to bring the wanted entry
 * to the top.
 */
async function pick(page: Page, field: RegExp, text: string): Promise<void> {
  await page.getByRole('combobox', { name: field }).fill(text);
  await page.getByRole('option').first().click();
}

export default test;
