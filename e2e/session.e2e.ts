import { equal } from 'node:assert/strict';

import { SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { openModule } from '../test/browser/openModule';
import { expectUser, signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const tab = await page.context().newPage();

  await step('a session survives a server that is down', async () => {
    await signInAs(page, service, 'Accountant');
    await expectUser(page, 'Grace Lyimo');
    await page.route('**/api/**', (request) => request.abort());
    await page.reload();
    await expectUser(page, 'Grace Lyimo');
    await page.unrouteAll();
  });

  await step('the tabs of a browser share one session', async () => {
    await tab.goto(page.url());
    await expectUser(tab, 'Grace Lyimo');
    await tab.getByRole('button', { name: 'Log out' }).click();
    await signInAs(page, service, 'Truck Owner');
    await expectUser(tab, 'Mariam Shayo');
  });

  await step('after the session has expired, the user signs in again without losing the form', async () => {
    const desktop = await openApp({ size: 'desktop' });
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Modules' }).click();
    const asked = desktop.waitForRequest('**/api/expenses**');
    await desktop.getByPlaceholder('Search modules by name…').fill('Expenses');
    await desktop.getByRole('button', { name: 'Expenses', exact: true }).last().click();
    const { authorization = '' } = await (await asked).allHeaders();
    await desktop.getByRole('button', { name: '+ Add expense' }).click();
    const description = desktop.getByRole('textbox', { name: /^Description/ });
    await description.fill('Two tyres');
    await fetch(`http://localhost:${service.port}/api/logout`, { method: 'POST', headers: { authorization } });
    await desktop.getByText('Load', { exact: true }).click();
    // The list that couldn't load shows this message, too.
    const notice = desktop.getByRole('alert').filter({ hasText: /^Session expired\./ });
    await notice.first().waitFor();
    await desktop.getByRole('button', { name: 'Sign in again' }).click();
    await desktop.getByRole('textbox', { name: 'Nenosiri / Password' }).fill(SIGN_IN_PASSWORD);
    await desktop.getByRole('button', { name: 'Log in' }).click();
    await until(async () => (await notice.count()) === 0);
    equal(await description.inputValue(), 'Two tyres');
  });

  await step('the user can sign in again inside a window that covers the page', async () => {
    const phone = await openApp();
    const asked = phone.waitForRequest('**/api/planner/**');
    await signInAs(phone, service, 'Admin');
    await openModule(phone, 'Tasks & Reminders');
    const { authorization = '' } = await (await asked).allHeaders();
    await phone.getByRole('button', { name: '+ Add Task' }).click();
    const title = phone.getByLabel('TASK TITLE');
    await title.fill('Order tyres');
    await fetch(`http://localhost:${service.port}/api/logout`, { method: 'POST', headers: { authorization } });
    await phone.getByRole('button', { name: 'Save Task' }).click();
    await phone.getByRole('dialog').getByRole('button', { name: 'Sign in again' }).click();
    await phone.getByRole('textbox', { name: 'Nenosiri / Password' }).fill(SIGN_IN_PASSWORD);
    await phone.getByRole('button', { name: 'Log in' }).click();
    await phone.getByRole('button', { name: 'Sign in again' }).first().waitFor({ state: 'detached' });
    equal(await title.inputValue(), 'Order tyres');
    await phone.getByRole('button', { name: 'Save Task' }).click();
    await phone.getByText('Task saved.').waitFor();
  });

  await step('signing out works without a network', async () => {
    const phone = await openApp();
    await signInAs(phone, service, 'Driver');
    // Waits for the icons of the tabs, because they load last.
    await phone.locator('[role=tab] path[d]').first().waitFor({ state: 'attached' });
    await phone.context().setOffline(true);
    await phone.getByRole('tab', { name: 'More' }).click();
    await phone.getByRole('button', { name: 'Log out' }).click();
    await phone.getByRole('button', { name: 'Ingia / Log in' }).waitFor();
  });
};

export default test;
