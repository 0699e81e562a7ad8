import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const SETTLE = '/payments/selcom/settlement/execute';
const SEND = '/requests-approvals/awaiting-payment/execute';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records, bookings } = service.live;
  const booked = (path: string) => bookings.filter((booking) => booking.path === path).length;
  const request = (reference: string) => {
    const found = records.paymentRequests.find((one) => one.reference === reference);
    if (!found) throw new Error(`The review service lacks ${reference}.`);
    return found;
  };
  const page = await openApp({ size: 'desktop' });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const row = (reference: string) => page.getByRole('group', { name: new RegExp(`${reference}$`) });
  const pay = (reference: string) => row(reference).getByRole('button', { name: /^Pay / }).click();
  const result = (text: string | RegExp) =>
    page.getByRole('group', { name: 'Payment results' }).getByText(text).waitFor();

  await signInAs(page, service, 'Accountant');
  await page.getByPlaceholder(/^Search modules, actions/).fill('make payment');
  await page.getByText('Make payment (approved)').click();

  await step('an unconfirmed payment can only be retried, also from another module or tab', async () => {
    await page.getByRole('checkbox', { name: 'Select PR-0006' }).click();
    await page.getByLabel('Pay now PR-0006').fill('1200000');
    await press(/^Pay selected \(1 · TZS 1,200,000\)/);
    await payFromAccount(page);
    service.faults.add({ path: SETTLE, times: 1, fault: { kind: 'lost reply' } });
    await page.getByRole('button', { name: 'Confirm payment' }).dblclick();
    await page.getByText(/PR-0006 · TZS 1,200,000 isn't confirmed yet/).waitFor();
    deepEqual([booked(SETTLE), request('PR-0006').paid_amount], [1, 1_200_000]);

    // Opens the other payment module in a second browser tab.
    const other = await page.context().newPage();
    await other.goto(page.url());
    await other.getByPlaceholder(/^Search modules, actions/).fill('payment plans');
    await other.getByText('Payment Plans', { exact: true }).first().click();
    const held = other.getByRole('group', { name: /PR-0006$/ });
    const reason = held.getByText(/An earlier payment isn't confirmed yet/);
    await reason.waitFor();
    await other.reload();
    await reason.waitFor();
    equal(await held.getByRole('checkbox').count(), 0);
    await other.getByRole('button', { name: 'Settle it' }).click();
    await other.getByRole('button', { name: 'Send again' }).click();
    await other.getByRole('dialog', { name: 'Booked once' }).getByRole('button', { name: 'OK' }).click();
    deepEqual([booked(SETTLE), request('PR-0006').paid_amount], [1, 1_200_000]);
    await other.close();

    await row('PR-0006')
      .getByText(/remaining TZS 2,000,000/)
      .waitFor();
    await pay('PR-0006');
    await payFromAccount(page);
    await press('Confirm payment');
    await result(/· Paid$/);
    deepEqual([booked(SETTLE), request('PR-0006').paid_amount], [2, 3_200_000]);
    await press('New payment');
  });

  await step("a refused payment isn't shown as sent, and returns to the review", async () => {
    await pay('PR-0001');
    service.faults.add({
      path: SEND,
      times: 1,
      fault: { kind: 'status', status: 422, message: 'The provider is closed.' },
    });
    await press('Confirm payment');
    await result(/Not sent · The provider is closed\./);
    await press('Not sent — Review and confirm');
    await press('Confirm payment');
    await result(/· Paid/);
    equal(booked(SEND), 1);
    await press('New payment');
  });

  await step('an unconfirmed Selcom payment can only be checked, not sent again, also after a reload', async () => {
    const before = records.selcom.available;
    await pay('PR-0002');
    service.faults.add({ path: SEND, times: 1, fault: { kind: 'lost reply' } });
    await press('Confirm payment');
    await result(/· Pending · We don't know yet whether this was paid/);
    await page.reload();
    await page.getByRole('tab', { name: 'Payment history' }).click();
    const check = row('PR-0002').getByRole('button', { name: /^Check status/ });
    await check.click();
    await result(/· Pending · The provider has not confirmed it yet/);
    await check.click();
    await result(/· Paid/);
    deepEqual([booked(SEND), before - records.selcom.available], [2, request('PR-0002').approved_amount + 1_500]);
  });
};

async function payFromAccount(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Cash/Bank', exact: true }).click();
  await page.getByRole('combobox', { name: /^Pay from · Cash/ }).fill('Fuel float');
  await page.getByRole('option').first().click();
}

export default test;
