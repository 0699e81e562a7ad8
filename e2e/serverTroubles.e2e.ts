import { equal } from 'node:assert/strict';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { bookings } = service.live;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();

  await step("users can sign in although the browser's storage is full", async () => {
    const browser = await page.context().newCDPSession(page);
    await browser.send('Storage.overrideQuotaForOrigin', { origin: new URL(page.url()).origin, quotaSize: 1 });
    await signInAs(page, service, 'Admin');
  });

  await step("a deposit with an empty answer isn't reported as recorded, and is booked once", async () => {
    await openModule(page, 'Bank Accounts');
    await page.getByRole('button', { name: 'Deposit' }).first().click();
    await page.getByLabel('Amount').last().fill('250000');
    service.faults.add({ path: '/cash-deposit', method: 'POST', times: 1, fault: { kind: 'no word', body: 'null' } });
    await press('Save');
    await answer(page, 'Not confirmed');
    await press('Save');
    await answer(page, 'Booked once');
    equal(bookings.filter(({ path }) => path === '/cash-deposit').length, 1);
  });

  await step("a list keeps its rows if the server's answer is empty", async () => {
    service.faults.add({ path: '/bank-accounts', fault: { kind: 'no word', body: '' } });
    await press('Load: reload this module');
    await page.getByText('The server answered without any data. Try again in a moment.').waitFor();
    await page.locator('[data-row]:visible').first().waitFor();
    service.faults.clear();
  });

  await step('a module that was opened without a connection loads once there is one', async () => {
    await page.context().setOffline(true);
    await openModule(page, 'Trucks');
    await page.getByText("Couldn't load this part of the app.", { exact: false }).waitFor();
    await page.context().setOffline(false);
    await page.locator('[data-row]:visible').first().waitFor();
  });

  await step('the app says when it will retry a busy server', async () => {
    service.faults.add({ fault: { kind: 'status', status: 429, retryAfter: 120 } });
    await openModule(page, 'Suppliers');
    await page.getByText(/^We'll try again in \d+ s\.$/).waitFor();
  });
};

export default test;
