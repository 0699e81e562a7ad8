import { deepEqual, equal } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read } from '@e965/xlsx';
import { unzipSync } from 'fflate';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { invoices, invoicePayments, bankAccounts } = service.live.records;
  const names = [...new Set(invoices.map(({ invoice_name }) => invoice_name))].sort();
  const [name = '', other = ''] = names;
  const soldBy = (issuer: string) => invoices.filter(({ invoice_name }) => invoice_name === issuer);
  /** The number of invoices and their total, paid and unpaid amounts, as in the workbook's summary. */
  const totalsOf = (issuer: string) => {
    const sums = (['total_amount', 'paid_amount', 'unpaid_amount'] as const).map((field) =>
      soldBy(issuer).reduce((sum, invoice) => sum + invoice[field], 0),
    );
    return [soldBy(issuer).length, ...sums];
  };
  const page = await openApp();
  const press = (label: string | RegExp) => page.getByRole('button', { name: label, exact: true }).first().click();

  await step("a payment recorded on a registration name's statement appears there", async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Registration Names');
    await press('Details');
    await press('Load invoices');
    // The statement shows only the first 80 invoices.
    const shown = soldBy(name).slice(0, 80);
    const invoice = shown.find(({ paid_amount, invoice_type }) => paid_amount === 0 && invoice_type === 'tzs');
    const card = page.getByRole('group', { name: `Invoice ${invoice?.invoice_number}` });
    while ((await card.count()) === 0) {
      await page.getByText('Payments (chronological)').last().scrollIntoViewIfNeeded();
    }
    await card.getByRole('button', { name: /^Record payment/ }).click();
    await page.getByLabel('Amount (TZS / TSh) *').fill('250000');
    const account = bankAccounts.find(({ currency }) => currency === 'TZS');
    await page.getByRole('combobox', { name: 'Bank account' }).fill(account?.account_name ?? '');
    await page.getByRole('option').first().click();
    await press('Submit payment');
    await answer(page, 'Payment recorded.');
    await card.getByText('Paid on this date: TZS 250,000').waitFor();
    equal(invoicePayments.filter(({ invoice_id }) => invoice_id === invoice?.id).length, 1);
  });

  await step('the exported statement has the same totals as the books', async () => {
    const workbook = await download(page, 'Export selected Excel');
    deepEqual(summaryOf(workbook), totalsOf(name));
    await press('Hide');
    await page.getByText(/^Company: /).waitFor({ state: 'detached' });
  });

  await step('a ZIP is created only when the invoices of every registration name have loaded', async () => {
    await press('Filters and exports');
    await press('Export sales ZIP');
    await answer(page, 'Add at least one registration name');
    const picker = page.getByRole('combobox', { name: /^Add registration name/ });
    for (const each of [name, other]) {
      await picker.fill(each);
      await page.getByRole('option').first().click();
    }
    let reads = 0;
    const isSecond = () => {
      reads += 1;
      return reads === 2;
    };
    const refusal = { kind: 'status', status: 422, message: 'Too many invoices.' } as const;
    service.faults.add({ path: '/reports/invoices', fault: refusal, when: isSecond });
    await press('1. Load invoices');
    await answer(page, `${other}: Too many invoices.`);
    await press(/^2\. Export sales Excel ZIP/);
    await answer(page, 'Set From/To dates');
    service.faults.clear();
    await press('1. Load invoices');
    await page
      .getByText(/ready to export$/)
      .first()
      .waitFor();
    const zip = await download(page, /^2\. Export sales Excel ZIP/);
    await answer(page, 'ZIP downloaded with 2 Excel files');
    deepEqual(Object.values(unzipSync(zip)).map(summaryOf), [totalsOf(name), totalsOf(other)]);
  });
};

/** The totals in the last row of the summary, without the payment lines and dollars. */
function summaryOf(workbook: Uint8Array) {
  const { Summary } = read(workbook).Sheets;
  const last = Summary?.['!ref']?.replace(/.*\D/, '');
  return ['B', 'D', 'E', 'F'].map((column) => Summary?.[column + last]?.v);
}

async function download(page: Page, name: string | RegExp): Promise<Uint8Array> {
  const button = page.getByRole('button', { name }).first();
  const [file] = await Promise.all([page.waitForEvent('download'), button.click()]);
  return readFile(await file.path());
}

export default test;
