import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { expectUser, fillSignIn, signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { email, phone_number } = accountWithRole(service.live.records.accounts, 'Accountant');
  const closeAlert = async (window: Page, text: string) => {
    const alert = window.getByRole('dialog');
    await alert.getByText(text).first().waitFor();
    await alert.getByRole('button').click();
  };

  await step("a wrong password shows the server's message", async () => {
    await fillSignIn(page, phone_number, 'wrong');
    await closeAlert(page, 'The phone number, e-mail address or password is wrong.');
  });
  await step('signing in is retried if the server is busy', async () => {
    service.faults.add({ path: '/login', fault: { kind: 'status', status: 429, retryAfter: 0.3 }, times: 1 });
    await fillSignIn(page, phone_number);
    await expectUser(page, 'Grace Lyimo');
  });
  await step('a reload keeps the session', async () => {
    await page.reload();
    await expectUser(page, 'Grace Lyimo');
  });
  await step('after signing out, the App Review server gets its own session', async () => {
    await page.getByRole('button', { name: 'Log out' }).click();
    await page.getByRole('tab', { name: 'App Review synthetic' }).click();
    await fillSignIn(page, email);
    await expectUser(page, 'Grace Lyimo');
    await page.getByText('App Review — synthetic records. Not company books.').waitFor();
  });
  await step("the last home screen's code loads before the next sign-in", async () => {
    await page.getByRole('button', { name: 'Log out' }).click();
    await page.getByRole('button', { name: 'Log in' }).waitFor();
    const homeScreen = page.waitForRequest(/DashboardScreen/);
    await page.reload();
    await homeScreen;
  });
  await step('a failing server and a missing network are explained plainly', async () => {
    const desktop = await openApp({ size: 'desktop', colorScheme: 'dark' });
    service.faults.add({ path: '/login', fault: { kind: 'page', status: 503, text: '503 Service Unavailable' } });
    await fillSignIn(desktop, email);
    await closeAlert(desktop, 'The server is not responding right now');
    service.faults.clear();
    await desktop.context().setOffline(true);
    await fillSignIn(desktop, email);
    await closeAlert(desktop, 'Could not reach the server.');
    await desktop.context().setOffline(false);
    await signInAs(desktop, service, 'Accountant');
  });
};

export default test;
