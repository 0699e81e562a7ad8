/*
 * Drives the supplier expense module in a browser, from draft to approval, installments and
 * transfers, and compares the outcome with the review service's live records. The steps share one
 * clerk page and build on each other: the two "Fan belt" lines saved in the second step are
 * approved or rejected in the third, and the posted one receives installments in the fourth.
 * Before most submissions a fault drops one reply, so the records show whether the app booked
 * something twice. The steps therefore have to run in this order.
 */
import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { isJsonRecord } from '@/core/json/jsonRecord';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { staffExpenses, paymentRequests, suppliers, trucks, expenses } = service.live.records;
  const [from, to] = suppliers;
  const [truck] = trucks;
  if (!from || !to || !truck) throw new Error('The review service has no suppliers or trucks.');
  // Compares the whole path, so bookings under longer paths such as an approval aren't counted.
  const sent = (path: string) => service.live.bookings.filter((booking) => booking.path === path).length;
  /** Waits until the lists have reloaded. Until then, the app ignores other presses. */
  const press = async (page: Page, name: string) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name, exact: true }).click();
  };
  // The accessible names of these text boxes end with a full stop, which the exact match needs.
  const field = (page: Page, name: string) => page.getByRole('textbox', { name: `${name}.`, exact: true });
  // Drops one reply to a POST on this path and then expires. A second submission in the same step
  // gets its answer normally.
  const loseNext = (path: string) =>
    service.faults.add({ path, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
  // Each call signs in on a page of its own, so clerk and approver can work side by side. The wait
  // for the approval heading keeps a step from starting before the module shows its lists.
  const open = async (role: string, size: 'phone' | 'desktop') => {
    const page = await openApp({ size });
    await signInAs(page, service, role);
    await openModule(page, 'Supplier expense entries');
    await page.getByText(/^Waiting expense approval/).waitFor();
    return page;
  };
  const clerk = await open('Supplier Expense Entry', 'desktop');
  // Filters the records again at each call, so it shows the state after the latest booking. The
  // steps find their own lines by this description.
  const lines = () => staffExpenses.lines.filter(({ item_description }) => item_description === 'Fan belt');

  await step("an incomplete expense names the missing fields, and isn't sent", async () => {
    await press(clerk, 'Save draft / start request');
    await clerk.getByText('Choose the truck this line charges.').waitFor();
    // The count is read after the message has appeared, when the app has already reacted to the
    // press. It also relies on no earlier expense having been posted.
    equal(sent('/staff-expenses'), 0);
  });

  await step('an expense is saved once although the answer is lost, and an identical one can follow', async () => {
    await clerk.getByRole('combobox', { name: /^Supplier/ }).fill(from.supplier_name.slice(0, 12));
    await clerk.getByRole('option', { name: new RegExp(from.supplier_name) }).click();
    await clerk.getByRole('combobox', { name: /^Truck/ }).fill(truck.registration_number);
    await clerk.getByRole('option').first().click();
    await field(clerk, 'Item description').fill('Fan belt');
    await field(clerk, 'Quantity').fill('2');
    await field(clerk, 'Unit price').fill('35000');
    loseNext('/staff-expenses');
    // The double click goes around the press helper on purpose: together with the lost reply, it
    // gives the app two chances to save the line twice.
    await clerk.getByRole('button', { name: 'Save draft / start request' }).dblclick();
    await clerk.getByText(/^Draft saved\./).waitFor();
    const [line] = lines();
    // One line must exist, with 2 × 35,000 = 70,000 as its total.
    deepEqual([lines().length, line?.line_total, line?.supplier_id, line?.truck_id], [1, 70_000, from.id, truck.id]);

    // The form still describes the same expense, so the app asks before it saves a second line.
    // Confirming makes this a wanted duplicate, unlike the one the double click could have caused.
    await press(clerk, 'Add line to request');
    await clerk.getByRole('dialog', { name: 'Save a second line?' }).getByRole('button', { name: 'OK' }).click();
    await clerk.getByRole('group', { name: 'Fan belt' }).nth(1).waitFor();
    // Two lines but a single distinct request_id: the second line joined the first one's request
    // instead of starting another.
    deepEqual([lines().length, new Set(lines().map(({ request_id }) => request_id)).size], [2, 1]);
    await press(clerk, 'Submit request');
    await clerk.getByText('Request submitted for line-level approval. No payment was created.').waitFor();
    deepEqual(new Set(lines().map(({ status }) => status)), new Set(['waiting_approval']));
  });

  await step("after a lost answer to an approval, the approver sees the expense's current status", async () => {
    const approver = await open('Expense Approval', 'phone');
    // The fault is tied to this line's id, so the first card on the approver's page has to be the
    // first record. Otherwise no reply is lost and the message below never appears.
    const [line] = lines();
    const card = approver.getByRole('group', { name: 'Fan belt' });
    loseNext(`/staff-expenses/${line?.id}/approve`);
    await card.first().getByRole('button', { name: 'Expense approval' }).click();
    await approver.getByText(/^The approval wasn't confirmed\. Fan belt is posted unpaid now\./).waitFor();
    // Index 1 is the second card. Once it is gone, the locator matches a single card, which the
    // click on "Reject expense" needs because Playwright refuses to click an ambiguous match.
    await card.nth(1).waitFor({ state: 'detached' });
    await card.getByRole('button', { name: 'Reject expense' }).click();
    await card.waitFor({ state: 'detached' });
    // Comparing sets leaves the order of the two lines open. One approval and one rejection must
    // produce exactly one expense, which the next check confirms.
    deepEqual(new Set(lines().map(({ status }) => status)), new Set(['posted', 'rejected']));
    deepEqual(expenses.filter(({ expense_name }) => expense_name === 'Fan belt').length, 1);
  });

  await step('an installment is recorded for its expense, and an identical one can follow', async () => {
    await press(clerk, 'Posted Unpaid');
    const card = clerk.getByRole('group', { name: 'Fan belt' });
    // A card of another expense, used to show that an amount typed for the fan belt doesn't appear
    // in its neighbour's field.
    const other = clerk.getByRole('group', { name: 'Diesel for the yard' });
    const amount = card.getByRole('textbox', { name: /^Later payment amount/ });
    await amount.fill('20000');
    equal(await other.getByRole('textbox', { name: /^Later payment amount/ }).inputValue(), '');
    await card.getByRole('button', { name: 'Where the money comes from' }).click();
    // Added once before the loop, so the first request loses its reply and the second one is
    // answered.
    loseNext('/staff-expenses/payment-requests');
    for (const channel of ['Cash/Bank', 'Selcom disbursement']) {
      await amount.fill('20000');
      await card.getByRole('button', { name: channel, exact: true }).click();
      await card.getByRole('button', { name: 'Request payment later' }).dblclick();
      await card.getByText(/^Payment request submitted/).waitFor();
      // The request button isn't pressed through the press helper, so the wait for the reload has
      // to be made here. Without it, the next pass could click while the app ignores presses.
      await clerk.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    }
    // Two requests of 20,000 must exist after four clicks and one lost reply. Fewer would mean
    // that the wanted repeat was swallowed, more that one was duplicated.
    const asked = paymentRequests.filter(({ purpose }) => purpose === 'Fan belt');
    deepEqual(
      asked.map(({ approved_amount, supplier_id }) => [approved_amount, supplier_id]),
      [
        [20_000, from.id],
        [20_000, from.id],
      ],
    );
    // Checks what was sent for each button: "Cash/Bank" becomes bank and "Selcom disbursement"
    // becomes mobile_money, in the order of the loop.
    const booked = service.live.bookings.filter(({ path }) => path === '/staff-expenses/payment-requests');
    deepEqual(
      booked.map(({ body }) => isJsonRecord(body) && body.payout_channel),
      ['bank', 'mobile_money'],
    );
  });

  await step('a transfer between the chosen suppliers is requested once', async () => {
    await press(clerk, `From ${from.supplier_name}`);
    await press(clerk, `To ${to.supplier_name}`);
    await field(clerk, 'Amount').fill('150000');
    await field(clerk, 'Reason').fill('Fuel in the south');
    loseNext('/staff-expenses/transfers');
    await clerk.getByRole('button', { name: 'Submit transfer request' }).dblclick();
    await clerk.getByText('Balance transfer request submitted. No money has moved.').waitFor();
    // The reason typed above identifies this transfer among any others in the records. A single
    // row must remain after the double click and the lost reply.
    const asked = staffExpenses.transfers.filter(({ reason }) => reason === 'Fuel in the south');
    deepEqual(
      asked.map((one) => [one.from_supplier_id, one.to_supplier_id, one.amount]),
      [[from.id, to.id, 150_000]],
    );
  });
};

export default test;
