import { deepEqual, equal, match } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { bookings } = service.live;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const field = (name: string) => page.getByLabel(name);

  await step('a brand is added, changed and deleted in its list', async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Brands');
    await press('+ Create Brands');
    await page.getByPlaceholder('Type to search…').fill('Twiga Bodies');
    await press('Create Brands');
    await answer(page, 'Brands created successfully.');
    await page.getByText('twiga bodies', { exact: true }).waitFor();
    equal(bookings.at(-1)?.path, '/brands');

    await openRow(page, 'twiga bodies');
    await press('Edit Brands');
    await field('Note').fill('Trailers for tanks');
    await press('Save Changes');
    await answer(page, 'Brands updated successfully.');
    await press('Delete');
    await answer(page, 'Delete', 'Delete');
    await answer(page, 'Brands deleted successfully.');
    await page.getByText('twiga bodies', { exact: true }).waitFor({ state: 'detached' });
  });

  await step('a user who is refused keeps every field, with the reason below the one it is about', async () => {
    await openModule(page, 'Users');
    await press('+ Create user');
    await page.getByRole('button', { name: 'Clerk', exact: true }).click();
    await field('First name').fill('Asha');
    await field('Last name').fill('Juma');
    await field('Phone (10 digits)').fill(service.live.records.accounts[0]?.phone_number ?? '');
    await field('Password (min 6)').fill('karibu');
    await press('Create user');
    await answer(page, /Another user has this phone number/);
    await page.getByText('Another user has this phone number.', { exact: true }).waitFor();
    equal(service.live.refused.splice(0).length, 1);
    equal(await field('First name').inputValue(), 'Asha');
  });

  await step("a lost answer isn't reported as a failure, and the list reloads", async () => {
    await field('Phone (10 digits)').fill('0700999888');
    service.faults.add({ path: '/users', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press('Create user');
    await page.getByRole('heading', { name: 'Not confirmed' }).waitFor();
    await press('OK');
    equal(await field('First name').inputValue(), 'Asha');
    await press('Hide');
    await page.getByPlaceholder('Search users...').fill('0700999888');
    await page.getByText('Records: 1', { exact: true }).waitFor();
    equal(bookings.filter(({ path, method }) => path === '/users' && method === 'POST').length, 1);
  });

  await step('a list is exported as it is shown', async () => {
    await press('Filters and exports');
    const [download] = await Promise.all([page.waitForEvent('download'), press('Export CSV')]);
    const lines = (await readFile(await download.path(), 'utf8')).split('\n');
    deepEqual([lines.length, lines[0]], [2, 'Primary,Secondary,Meta,Date,Status,Amount']);
    match(lines[1] ?? '', /^"Asha Juma","Clerk · 0700999888/);
  });
};

async function openRow(page: Page, title: string): Promise<void> {
  const row = page.locator('[data-row]:visible').filter({ hasText: title });
  await row.getByRole('button', { name: 'Details' }).click();
}

export default test;
