import { equal, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read, utils } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { ownerFinances } from '../review-service/reports/ownerFinances';
import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { comesIntoSight } from './kit/comesIntoSight';
import { expectAccessible } from './kit/expectAccessible';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const truck = records.trucks.find(({ id, owner_id }) => {
    return owner_id === records.owners[0]?.id && records.monthlyExpenses.some(({ truck_id }) => truck_id === id);
  });
  const owner = records.owners.find(({ id }) => id === truck?.owner_id);
  const cost = records.monthlyExpenses.find(({ truck_id }) => truck_id === truck?.id);
  ok(owner && truck && cost);
  const month = cost.expense_date.slice(0, 7);
  const [from, to] = [`${month}-01`, `${month}-28`];
  const report = ownerFinances(records, owner, { from, to });

  await step('an owner exports the statement for the chosen days', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Truck Owner');
    await page.getByRole('tab', { name: 'Report' }).click();
    await page.getByLabel(/^From\./).fill(from);
    await page.getByLabel(/^To\./).fill(to);
    const show = () => page.getByRole('button', { name: 'Show results' }).click();
    await show();
    const income = `TZS ${report.income.toLocaleString('en-US')}`;
    await page.getByText(income, { exact: true }).first().waitFor();
    await page.getByText('Result of the chosen days').waitFor();
    await expectAccessible(page);

    service.faults.add({ path: `/reports/truck-owners/${owner.id}`, fault: { kind: 'status', status: 400 } });
    await page.getByLabel(/^From\./).fill('');
    // On a window this low, the message is above the visible part of the page.
    await page.setViewportSize({ width: 360, height: 420 });
    await show();
    await comesIntoSight(page.getByRole('alert'));
    service.faults.clear();

    const pdf = await download(page, 'PDF');
    equal(pdf.name, `owner_statement_${from}_${to}.pdf`.replaceAll('-', '_'));
    const printed = (await readPdfLines(pdf.bytes)).flat().join(' ');
    ok(printed.includes(`${income}.00`), printed.slice(0, 600));
    ok(printed.includes(`(${report.net_profit < 0 ? 'LOSS' : 'PROFIT'})`));

    await page.getByRole('button', { name: truck.registration_number, exact: true }).click();
    await page.getByRole('heading', { name: 'Period income and costs · all owned trucks' }).waitFor();
    const workbook = await download(page, 'Excel');
    ok(workbook.name.startsWith(`owner-statement-${from}-${to}-`), workbook.name);
    const sheets = read(workbook.bytes).Sheets;
    const summary = utils.sheet_to_json<unknown[]>(sheets['Owner Summary'] ?? {}, { header: 1 });
    const cell = (field: string) => summary.find(([name]) => name === field)?.[1];
    equal(cell('Period from'), from);
    equal(cell('Invoiced revenue'), report.income);
    equal(cell('Net Profit / Loss (trucks)'), report.net_profit);
    equal(cell('Outstanding'), report.unpaid_invoices_amount);
    const listed = utils.sheet_to_json<unknown[]>(sheets['Truck Summary'] ?? {}, { header: 1 }).slice(1);
    // The last row contains the totals.
    equal(listed.length, report.total_trucks + 1);
  });

  await step("an administrator exports a truck's costs of a month as they are shown", async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'Admin');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Trucks');
    await page.getByPlaceholder('Search trucks...').and(page.locator(':visible')).fill(truck.registration_number);
    await page.locator('[data-row]:visible').getByText(truck.registration_number, { exact: true }).first().click();
    await page.getByRole('tab', { name: 'Owner', exact: true }).click();
    await page.getByRole('button', { name: 'Indirect costs' }).click();
    await page.getByRole('heading', { name: `Indirect costs · ${truck.registration_number}` }).waitFor();
    const [asked] = await Promise.all([
      page.waitForRequest((request) => request.url().includes(`from=${from}`)),
      page.getByRole('textbox', { name: 'Month' }).fill(month),
    ]);
    const query = new URL(asked.url()).searchParams;
    equal(query.get('ownerId'), owner.id);
    equal(query.get('truckId'), truck.id);
    const costs = records.monthlyExpenses.filter((row) => {
      return row.truck_id === truck.id && row.expense_date.startsWith(month);
    });
    await page.getByText(`${costs.length} lines`).waitFor();
    await expectAccessible(page);
    const { name, bytes } = await download(page, 'Excel');
    ok(name.startsWith('Owner_indirect_cost-'), name);
    const rows = utils.sheet_to_json<unknown[]>(read(bytes).Sheets['Indirect costs'] ?? {}, { header: 1 });
    equal(rows.length, costs.length + 2);
    equal(
      rows.at(-1)?.[4],
      costs.reduce((sum, { amount }) => sum + amount, 0),
    );
  });
};

async function download(page: Page, button: string) {
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: button, exact: true }).and(page.locator(':visible')).click(),
  ]);
  return { name: file.suggestedFilename(), bytes: await readFile(await file.path()) };
}

export default test;
