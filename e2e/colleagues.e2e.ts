import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const clerk = await openApp({ size: 'desktop' });
  const colleague = await openApp({ size: 'desktop' });
  const [supplier] = service.live.records.suppliers;
  if (!supplier) throw new Error('The review service has no supplier.');
  const card = (page: Page) => page.locator('[data-row]').filter({ hasText: supplier.supplier_name });
  const openModules = async (page: Page) => {
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
  };
  /** Adds funds to the supplier, and returns the new balance as text. */
  const addFunds = async (amount: string) => {
    await clerk.getByRole('button', { name: 'Add balance' }).click();
    await clerk.getByRole('textbox', { name: 'Kiasi (nambari tu) / Amount (whole number)' }).fill(amount);
    await clerk.getByRole('button', { name: 'Save entry', exact: true }).click();
    await clerk.getByText('Imefanikiwa', { exact: true }).waitFor();
    await clerk.getByRole('button', { name: 'OK', exact: true }).click();
    return `TZS ${supplier.available_amount.toLocaleString('en-US')}`;
  };

  await step('a colleague sees a new booking in a module that was already open', async () => {
    for (const [page, role] of [
      [clerk, 'Admin'],
      [colleague, 'Accountant'],
    ] as const) {
      await signInAs(page, service, role);
      await openModules(page);
      await openModule(page, 'Suppliers');
      await card(page).waitFor();
    }
    await openModule(colleague, 'Bank Accounts');
    await card(clerk).getByRole('button', { name: 'View Details' }).click();
    const funds = await addFunds('1234567');
    await colleague.clock.install();
    await colleague.clock.fastForward('01:00');
    await colleague.getByRole('tab', { name: /^Suppliers/ }).click();
    await card(colleague).getByText(funds).first().waitFor();
  });

  await step('another tab of the same browser updates by itself', async () => {
    const otherTab = await clerk.context().newPage();
    await otherTab.goto(clerk.url());
    await openModules(otherTab);
    await openModule(otherTab, 'Suppliers');
    await card(otherTab).waitFor();
    const funds = await addFunds('7000');
    await card(otherTab).getByText(funds).first().waitFor();
  });

  await step('a leg with an invoice leaves the work list', async () => {
    const waiting = (page: Page, count: number) =>
      page.getByRole('group', { name: 'Work needing action' }).getByText(String(count), { exact: true }).waitFor();
    const goHome = (page: Page) => page.getByRole('menuitem', { name: 'Overview' }).click();
    const routes = service.live.records.routes.filter((leg) => leg.status === 'open' && !leg.invoice_number).length;
    await goHome(clerk);
    await waiting(clerk, routes);
    await openModules(clerk);
    await openModule(clerk, 'Going/return bila invoice');
    await clerk.getByRole('button', { name: 'Create invoice for this route' }).first().click();
    await clerk.getByText('Invoice person (auto from truck)').waitFor();
    await clerk.getByLabel('Invoice number').fill('N-1');
    await clerk.getByLabel(/^Amount \(TZS\)/).fill('5000');
    await clerk.getByRole('button', { name: 'Save Invoice' }).click();
    for (const title of ['Customer', 'Saved']) {
      await clerk.getByText(title, { exact: true }).waitFor();
      await clerk.getByRole('button', { name: 'OK', exact: true }).click();
    }
    await goHome(clerk);
    await waiting(clerk, routes - 1);
  });
};

export default test;
