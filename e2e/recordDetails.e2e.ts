import type { BrowserTest } from './kit/browserTest';
import { signInAs } from './kit/signIn';

const test: BrowserTest = async ({ step, openApp, service }) => {
  for (const size of ['phone', 'desktop'] as const) {
    await step(`the details of an invoice open and close on a ${size}`, async () => {
      const page = await openApp({ size });
      await signInAs(page, service, 'CEO');
      await page
        .getByRole(size === 'phone' ? 'tab' : 'menuitem', { name: size === 'phone' ? 'Menu' : 'Modules' })
        .click();
      await page.getByPlaceholder('Search modules by name…').fill('Invoices');
      await page.getByRole('button', { name: 'Invoices', exact: true }).click();

      const invoice = page.locator('[data-row]').first();
      const amount = invoice.getByText(/^Amount: TZS /);
      await invoice.getByRole('button', { name: 'Details' }).click();
      await amount.click();
      await invoice.getByRole('button', { name: 'Hide', expanded: true }).waitFor();
      await invoice.getByText(/^(HL|QT|HC)-/).click();
      await amount.waitFor({ state: 'detached' });
    });
  }
};

export default test;
