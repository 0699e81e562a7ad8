import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { openModule } from './kit/openModule';
import { signInAs } from './kit/signIn';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });

  await step('everybody can sign in', async () => {
    await page.getByRole('button', { name: 'Log in', exact: true }).waitFor();
    await expectAccessible(page);
  });

  await step('everybody can find a module', async () => {
    await signInAs(page, service, 'Admin');
    await page.getByText('Modules', { exact: true }).first().click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await expectAccessible(page);
  });

  await step('everybody can work with a list', async () => {
    await openModule(page, 'Suppliers');
    await page.locator('[data-row]:visible').first().waitFor();
    await page.getByRole('button', { name: 'View Details' }).first().click();
    await expectAccessible(page);
  });
};

export default test;
