import { expectUser, signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const tab = await page.context().newPage();

  await step('a session goes on while the server is away', async () => {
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

  await step('signing out needs no network, nor a profile that was opened before', async () => {
    const phone = await openApp();
    await signInAs(phone, service, 'Driver');
    // The last that the main screens bring: the outlines of their icons.
    await phone.locator('[role=tab] path[d]').first().waitFor({ state: 'attached' });
    await phone.context().setOffline(true);
    await phone.getByRole('tab', { name: 'More' }).click();
    await phone.getByRole('button', { name: 'Log out' }).click();
    await phone.getByRole('button', { name: 'Log in', exact: true }).waitFor();
  });
};

export default test;
