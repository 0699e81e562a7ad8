import { deepEqual, equal, match, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const REPORTS = [
  'Trips Report',
  'Trucks Report',
  'Expenses Report',
  'Personal Expenses Report',
  'Route Expenses Report',
  'Corridor expense anomalies',
  'Truck Indirect Expenses Report',
  'Tracking Report',
  'Creditors Report',
  'Debtors Report',
  'Stocks Report',
  'Orders Report',
  'Invoices Report',
];

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { invoices, stockOrders } = service.live.records;
  let from = '';
  let to = '';

  await step('an accountant can open every report of a month', async () => {
    await signInAs(page, service, 'Accountant');
    await openModule(page, 'Reports Center');
    await page.getByRole('button', { name: 'Last Month' }).click();
    from = await page.getByLabel('From. Optional').inputValue();
    to = await page.getByLabel('To. Optional').inputValue();
    for (const [index, report] of REPORTS.entries()) {
      if (index > 0) await page.getByRole('button', { name: 'Change Report' }).click();
      const answer = page.waitForResponse((reply) => reply.url().includes(`from=${from}&to=${to}`));
      await page.getByRole('button', { name: report, exact: true }).click();
      ok((await answer).ok(), report);
      await page.getByRole('heading', { name: report }).waitFor();
      await page.getByText('Loading report...').waitFor({ state: 'detached' });
    }
  });

  await step('the exported files contain the same days as the report', async () => {
    const own = invoices.filter(({ invoice_date: day }) => day >= from && day <= to);
    await page.getByText(`Records: ${own.length}`, { exact: true }).waitFor();
    await page.getByRole('button', { name: 'This Month' }).click();
    await page.getByText(`These rows are for ${from} → ${to}.`).waitFor();
    const excel = await download(page, 'Export Excel');
    const lines = excel.bytes.toString().split('\n');
    deepEqual(lines.slice(0, 3), ['Report,Invoices Report', `From,${from}`, `To,${to}`]);
    deepEqual(
      lines.slice(5).map((line) => line.split(',')[0]),
      own.map(({ invoice_number }) => invoice_number),
    );
    ok(excel.name.startsWith(`Invoices_Report_${from.replaceAll('-', '_')}_to_`), excel.name);
    const pdf = await download(page, 'Export PDF');
    const text = (await readPdfLines(pdf.bytes)).flat().join(' ');
    ok(text.includes(`| Records: ${own.length}`), text.slice(0, 300));
    const owed = own.reduce((sum, { unpaid_amount }) => sum + unpaid_amount, 0).toLocaleString('en-US');
    match(text, new RegExp(`TOTAL.* ${owed} .*Don't count the dollars twice: `));
  });

  await step('without a network, the cached report is shown', async () => {
    await page.getByRole('button', { name: 'Last Month' }).click();
    await page.context().setOffline(true);
    await page.getByRole('button', { name: 'Change Report' }).click();
    await page.getByRole('button', { name: 'Invoices Report', exact: true }).click();
    await page.getByText('Showing last saved data.').waitFor();
    await page.context().setOffline(false);
    await page.getByRole('button', { name: 'Load report' }).click();
    await page.getByText('Showing last saved data.').waitFor({ state: 'detached' });
  });

  await step("an order's report is found by the order's number", async () => {
    const [order] = stockOrders;
    await page.getByRole('button', { name: 'Change Report' }).click();
    await page.getByRole('button', { name: 'Order Detail' }).click();
    await page.getByRole('combobox', { name: /^Order/ }).fill(order?.order_number ?? '');
    await page.getByRole('option').first().click();
    await page.getByRole('button', { name: 'Load detail' }).click();
    await page.getByRole('cell', { name: order?.order_number, exact: true }).waitFor();
    equal(await page.getByText('Records: 1').count(), 1);
  });
};

async function download(page: Page, button: string) {
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: button }).click()]);
  return { name: file.suggestedFilename(), bytes: await readFile(await file.path()) };
}

export default test;
