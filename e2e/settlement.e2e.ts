import { deepEqual, equal } from 'node:assert/strict';

import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const EXECUTE = '/payments/selcom/settlement/execute';

const test: BrowserTest = async ({ step, openTestPage, service }) => {
  const [order] = service.live.records.stockOrders;
  if (!order) throw new Error('The review service has no order.');
  const page = await openTestPage('payments?section=settlement', { size: 'desktop' });
  const choose = (name: string) => page.getByRole('button', { name, exact: true, disabled: false }).press('Enter');
  const owed = order.unpaid_amount;
  let sent = 0;
  page.on('request', (request) => {
    sent += request.url().endsWith(EXECUTE) ? 1 : 0;
  });
  const booked = () => service.live.bookings.filter(({ path }) => path === EXECUTE).length;
  const payFrom = async (account: string) => {
    await choose('Cash/Bank');
    await page.getByRole('combobox', { name: /^Cash\/Bank account/ }).fill(account);
    await page.getByRole('option').first().click();
  };
  const firstAmount = page.getByRole('textbox', { name: new RegExp(`^${order.order_number}`) });

  await step('order payments are booked once although the answer is lost, whatever the user presses next', async () => {
    await choose('Pay orders');
    await firstAmount.fill('1,000');
    await payFrom('Fuel float');
    service.faults.add({ path: EXECUTE, fault: { kind: 'lost reply' } });
    await choose('Confirm payment');
    const unanswered = page.getByText(/^Gurudumu Tyres · TZS .* isn't confirmed yet/);
    await unanswered.waitFor();
    await choose('Settle it');
    await choose('Send again');
    await page.getByRole('dialog', { name: 'Not confirmed' }).getByRole('button', { name: 'OK' }).click();

    // The orders reload when the form closes. Because this fails, the paid order still looks unpaid.
    service.faults.add({ path: '/stock-orders', fault: { kind: 'status', status: 500 } });
    await choose('Close');
    await page.getByText(/^Read again: /).waitFor();
    await choose('Pay orders');
    await unanswered.waitFor();
    equal(await firstAmount.count(), 0);
    service.faults.clear();
    await choose('Settle it');
    await choose('Send again');
    await page.getByRole('dialog', { name: 'Booked once' }).getByRole('button', { name: 'OK' }).click();
    await page.getByText(`${order.order_number} owes ${owed - 1000}`).waitFor();
    // Each of the three presses has sent the payment once.
    deepEqual([sent, booked(), order.unpaid_amount], [3, 1, owed - 1000]);
  });

  await step('the next payment is booked separately, and Selcom needs a preview of the current amounts', async () => {
    await choose('Pay orders');
    await firstAmount.fill('500');
    await choose('Preview before confirm');
    await choose('Refresh preview');
    await page.getByText(/Nothing was sent\.$/).waitFor();
    await firstAmount.fill('600');
    equal(await page.getByRole('button', { name: 'Confirm payment', disabled: true }).count(), 1);
    await choose('Refresh preview');
    await page.getByText(/Nothing was sent\.$/).waitFor();
    await choose('Confirm payment');
    await answer(page, 'The payment of TZS 600 to Gurudumu Tyres is now recorded.');
    await page.getByText(`${order.order_number} owes ${owed - 1600}`).waitFor();
    equal(booked(), 2);
  });

  await step('while one browser tab pays an order, another tab has to wait', async () => {
    const other = await page.context().newPage();
    await other.goto(page.url());
    await other.getByRole('button', { name: 'Pay orders' }).click();
    await choose('Pay orders');
    await firstAmount.fill('100');
    await choose('Supplier funds');
    service.faults.add({ path: EXECUTE, fault: { kind: 'held' } });
    await choose('Confirm payment');
    await other.getByText(/TZS 100 isn't confirmed yet/).waitFor();
    equal(await other.getByRole('button', { name: 'Confirm payment' }).count(), 0);
    service.faults.clear();
    await page.getByText(`${order.order_number} owes ${owed - 1700}`).waitFor();
    await other.getByRole('button', { name: 'Confirm payment' }).waitFor();
    equal(booked(), 3);
  });
};

export default test;
