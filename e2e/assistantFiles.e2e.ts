import { equal, match, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read, utils } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp({ size: 'desktop' });
  const open = () => page.getByRole('menuitem', { name: 'Assistant' }).click();
  const fileAfter = async (press: () => Promise<void>) => {
    const [file] = await Promise.all([page.waitForEvent('download'), press()]);
    return file;
  };

  await step('a table from the chat can be exported after a reload, with all its rows', async () => {
    await signInAs(page, service, 'Admin');
    await open();
    await say(page, 'Nipe data ya wateja');
    await page.getByText(`📊 Customers — ${records.customers.length} mstari`).waitFor();
    await page.reload();
    await open();
    const file = await fileAfter(() => page.getByRole('button', { name: 'Toa Excel' }).click());
    const { Sheets } = read(await readFile(await file.path()));
    const rows = utils.sheet_to_json<Record<string, string>>(Sheets.Customers ?? {});
    equal(rows.length, records.customers.length);
    ok(rows.some((row) => row['customer name'] === records.customers[0]?.customer_name));
  });

  await step('bank details for a customer are saved as a picture', async () => {
    const account = records.bankAccounts.find(({ currency }) => currency === 'USD');
    const words = `Export bank details picture ya ${account?.bank_name} USD kwa WhatsApp`;
    const file = await fileAfter(() => say(page, words));
    match(file.suggestedFilename(), /^bank-details-.*\.png$/);
    await page.getByText(`${account?.account_number} · USD`).waitFor();
    equal(await page.getByText('share sheet').count(), 0);
  });

  await step('a planned report is offered when it is due, and created with one press', async () => {
    const now = new Date(Date.now() + 3 * 60 * 60 * 1000);
    const time = `${now.getUTCHours()}:${String(now.getUTCMinutes()).padStart(2, '0')}`;
    await say(page, `Weka ratiba kila siku ${time} nitumie unpaid invoices pdf`);
    await page.getByText('Ratiba imewekwa').waitFor();
    await page.reload();
    await open();
    const chip = page.getByRole('button', { name: 'Export unpaid invoices pdf' });
    const file = await fileAfter(() => chip.click());
    equal(file.suggestedFilename(), 'invoices_unpaid.pdf');
  });
};

async function say(page: Page, words: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.getByRole('button', { name: 'Send message' }).click();
}

export default test;
