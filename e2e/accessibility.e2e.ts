import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const WINDOWS = [
  { size: 'desktop', colorScheme: 'light' },
  { size: 'phone', colorScheme: 'dark' },
] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  for (const window of WINDOWS) {
    const page = await openApp(window);
    const where = `on a ${window.colorScheme} ${window.size}`;

    await step(`everybody can sign in ${where}`, async () => {
      await page.getByRole('button', { name: 'Ingia / Log in' }).waitFor();
      await expectAccessible(page);
    });

    await step(`everybody can find a module ${where}`, async () => {
      await signInAs(page, service, 'Admin');
      await page.getByRole(window.size === 'phone' ? 'tab' : 'menuitem', { name: /^(Menu|Modules)$/ }).click();
      await page.getByPlaceholder('Search modules by name…').waitFor();
      await expectAccessible(page);
    });

    await step(`everybody can work with a list ${where}`, async () => {
      await openModule(page, 'Suppliers');
      await page.locator('[data-row]:visible').first().waitFor();
      await page.getByRole('button', { name: 'View Details' }).first().click();
      await expectAccessible(page);
    });
  }
};

export default test;
