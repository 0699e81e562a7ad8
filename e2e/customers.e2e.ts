import { deepEqual, equal } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read, utils } from '@e965/xlsx';
import type { Locator, Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { customers, invoices } = service.live.records;
  const card = (name: string) => page.locator('[data-row]').filter({ hasText: name });
  const own = invoices.filter(({ customer_name }) => customer_name === 'Kopa Ridge Mining');

  await step('a customer is added on a phone, and an incomplete form keeps its entries', async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Customers');
    await page.getByRole('button', { name: '+ Create customer' }).click();
    await page.getByRole('combobox', { name: 'Customer name' }).fill('Simba Salt');
    await page.getByRole('textbox', { name: 'Phone Number' }).fill('0700100100');
    await page.getByRole('button', { name: 'Company', exact: true }).click();
    await page.getByRole('button', { name: 'Create Customer', exact: true }).click();
    await answer(page, 'Missing details');
    await page.getByText('Contact name is required for company.').waitFor();
    await page.getByRole('button', { name: 'Personal / Individual' }).click();
    await page.getByRole('textbox', { name: 'Location / Address' }).fill('Tanga');
    await page.getByRole('button', { name: 'Create Customer', exact: true }).click();
    await answer(page, 'Success');
  });

  await step('a customer is corrected, deactivated and deleted', async () => {
    await card('Simba Salt').getByRole('button', { name: 'Details' }).click();
    await card('Simba Salt').getByRole('button', { name: 'Edit Customer' }).click();
    await card('Simba Salt').getByRole('textbox', { name: 'Email' }).fill('salt@simba.example');
    await card('Simba Salt').getByRole('button', { name: 'Save Changes' }).click();
    await answer(page, 'Success');
    await card('Simba Salt').getByRole('button', { name: 'Deactivate Customer' }).click();
    await page.getByRole('button', { name: 'Deactivate', exact: true }).click();
    await answer(page, 'Success');
    const { email, status } = customers.find(({ customer_name }) => customer_name === 'Simba Salt') ?? {};
    deepEqual([email, status], ['salt@simba.example', 'inactive']);
    await card('Simba Salt').getByRole('button', { name: 'Delete Customer' }).click();
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
    await answer(page, 'Success');
    equal(await card('Simba Salt').count(), 0);
  });

  await step("a customer's statement is exported with every invoice", async () => {
    await card('Kopa Ridge Mining').getByRole('button', { name: 'Details' }).click();
    const { Invoices } = await download(page, card('Kopa Ridge Mining').getByText('Export statement Excel'));
    const cells = new Set(Invoices?.flat());
    deepEqual(
      own.filter(({ invoice_number }) => !cells.has(invoice_number)),
      [],
    );
  });

  await step('the unpaid invoices are exported with VAT, in both currencies', async () => {
    await card('Kopa Ridge Mining').getByRole('button', { name: 'Receive payment' }).click();
    await page.getByRole('button', { name: 'Filters and exports' }).click();
    await page.getByRole('button', { name: 'All unpaid TZS' }).click();
    const { Summary = [] } = await download(page, page.getByRole('button', { name: 'Excel', exact: true }));
    const unpaid = own.filter(({ status }) => status !== 'paid');
    const sum = (name: 'unpaid_amount' | 'unpaid_amount_usd') =>
      unpaid.reduce((total, invoice) => total + invoice[name], 0);
    const [name, count, ...sums] = Summary.at(-1) ?? [];
    deepEqual([name, count], ['TOTAL (all customers)', unpaid.length]);
    deepEqual([sums[2], sums[5], sums[6]], [sum('unpaid_amount'), sum('unpaid_amount_usd'), sum('unpaid_amount')]);
  });
};

/** Returns the rows of each sheet in the exported workbook. */
async function download(page: Page, button: Locator): Promise<Readonly<Record<string, unknown[][]>>> {
  const [file] = await Promise.all([page.waitForEvent('download'), button.click()]);
  const { Sheets } = read(await readFile(await file.path()));
  return Object.fromEntries(
    Object.entries(Sheets).map(([name, sheet]) => [name, utils.sheet_to_json(sheet, { header: 1 })]),
  );
}

export default test;
