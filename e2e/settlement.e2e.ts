import { deepEqual, equal } from 'node:assert/strict';

import type { BrowserTest } from './kit/browserTest';

const EXECUTE = '/payments/selcom/settlement/execute';

const test: BrowserTest = async ({ step, openTestPage, service }) => {
  const [order] = service.live.records.stockOrders;
  if (!order) throw new Error('The review service has no order.');
  const page = await openTestPage('payments?section=settlement', { size: 'desktop' });
  const choose = (name: string) => page.getByRole('button', { name, exact: true }).press('Enter');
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

  await step('orders whose payment got no answer are booked once, whatever is pressed next', async () => {
    await choose('Pay orders');
    await firstAmount.fill('1,000');
    await payFrom('Fuel float');
    service.faults.add({ path: EXECUTE, fault: { kind: 'lost reply' } });
    await choose('Confirm payment');
    await page.getByText(/^It is not known whether this payment was recorded/).waitFor();
    await choose('Confirm payment');
    await page.getByText(/^It is not known whether this payment was recorded/).waitFor();

    // The orders are read again when the form closes; while that fails, they still look unpaid.
    service.faults.add({ path: '/stock-orders', fault: { kind: 'status', status: 500 } });
    await choose('Close');
    await page.getByText('Read again: 1').waitFor();
    await choose('Pay orders');
    await firstAmount.fill('2,000');
    await payFrom('HARBO LOGISTICS operations');
    service.faults.clear();
    await choose('Confirm payment');
    await page.getByRole('dialog', { name: 'Look at the orders' }).getByRole('button', { name: 'OK' }).click();
    await page.getByText(`${order.order_number} owes ${owed - 1000}`).waitFor();
    // Each press sent it once.
    deepEqual([sent, booked(), order.unpaid_amount], [3, 1, owed - 1000]);
  });

  await step('the next payment is another one; Selcom needs a preview of just these figures', async () => {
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
    await page.getByText(`${order.order_number} owes ${owed - 1600}`).waitFor();
    equal(booked(), 2);
  });
};

export default test;
