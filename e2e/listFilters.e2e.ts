import { deepEqual, equal, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await step('invoices are found by their number', async () => {
    await signInAs(page, service, 'CEO');
    await openModule(page, 'Invoices');
    await page.locator('[data-row]').first().waitFor();
    const all = await records(page);
    const search = page.getByPlaceholder(/^Search invoice #/);
    await search.fill('0355');
    await page.getByText('Records: 1', { exact: true }).waitFor();
    await page.getByText(/^[A-Z]{2}-0355/).waitFor();
    await page.getByRole('button', { name: 'Clear search' }).click();
    await page.getByText(`Records: ${all}`, { exact: true }).waitFor();
  });

  await step('a filter chip shows as many invoices as it promises', async () => {
    const unpaid = service.live.records.invoices.filter(({ unpaid_amount }) => unpaid_amount > 0).length;
    ok(unpaid > 0);
    await page.getByRole('button', { name: `Unpaid (${unpaid})` }).click();
    await page.getByText(`Records: ${unpaid}`, { exact: true }).waitFor();
    equal(await page.locator('[data-row]').getByText('paid', { exact: true }).count(), 0);
  });

  await step('a date range filters the invoices, but not if its end is before its start', async () => {
    const unpaid = await records(page);
    await press('Filters and exports');
    await press('Custom');
    const day = (await page.locator('[data-row]').first().textContent())?.match(/\d{4}-\d\d-\d\d/)?.[0] ?? '';
    await page.getByLabel(/^From \(optional\)/).fill(day);
    await page.getByLabel(/^To \(optional\)/).fill(day);
    await page.getByText(`Records: ${unpaid}`, { exact: true }).waitFor({ state: 'detached' });
    const days = await page.locator('[data-row]').allTextContents();
    deepEqual([...new Set(days.map((text) => text.match(/\d{4}-\d\d-\d\d/)?.[0]))], [day]);
    // The collapsed filters show the chosen days, and still apply.
    await press('Filters and exports');
    await press(`Filters and exports: from ${day} to ${day}`);
    await page.getByLabel(/^To \(optional\)/).fill('2020-01-01');
    await page.getByText(/^Start date must be on or before end date/).waitFor();
    await page.getByText(`Records: ${unpaid}`, { exact: true }).waitFor();
  });

  await step('a customer is found by name, and the filters stay after visiting another screen', async () => {
    await openModule(page, 'Open Routes');
    await press('Filters and exports');
    const customer = page.getByRole('group', { name: 'Customers' }).getByRole('button').first();
    const text = (await customer.textContent()) ?? '';
    await customer.click();
    await page.getByText(`Records: ${countOn(text)}`, { exact: true }).waitFor();
    equal(await page.getByPlaceholder('Search truck number…').inputValue(), text.replace(/ \(\d+\)$/, ''));
    await page.getByRole('tab', { name: 'Invoices' }).click();
    await page.getByText(/^Start date must be on or before end date/).waitFor();
  });
};

/** The number of records, once all are loaded. Until then, a plus sign follows the number. */
async function records(page: Page): Promise<string> {
  return (await page.getByText(/^Records: \d+$/).textContent())?.replace('Records: ', '') ?? '';
}

/** The number on a filter chip, such as 12 for "Unpaid (12)". */
function countOn(chip: string | null): number {
  return Number(chip?.match(/\((\d+)\)$/)?.[1]);
}

export default test;
