import type { BrowserTest } from './kit/browserTest';
import { expectUser, signInAs } from './kit/signIn';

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
};

export default test;
