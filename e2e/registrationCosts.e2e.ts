import { deepEqual, equal, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read } from '@e965/xlsx';
import { unzipSync } from 'fflate';
import type { Page } from 'playwright-core';

import { formatMoneyWhole } from '@/core/money/moneyText';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp();

  await step('each cost is exported under the registration name that the truck had on that day', async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Financial Export');
    const names = [...new Set(records.trucks.map(({ registration_name }) => registration_name))].sort();
    const picker = page.getByPlaceholder('Add registration to ZIP export…');
    for (const name of names) {
      await picker.fill(name);
      await page.getByRole('option', { name: new RegExp(`^${name}`) }).click();
    }
    await page.getByRole('button', { name: 'Jan last year → today' }).click();
    await page.getByRole('button', { name: 'Reload this module' }).click();
    const zip = await download(page, /^Export ZIP/);
    await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();

    const costs = records.expenses.filter(({ is_qa }) => !is_qa);
    const nameOf = ({ truck_id, expense_date }: (typeof costs)[number]) =>
      records.registrationPeriods.find(
        (period) =>
          period.truck_id === truck_id &&
          period.effective_from <= expense_date &&
          (period.effective_to ?? expense_date) >= expense_date,
      )?.registration_name;
    const expected = names.map((name) => {
      const own = costs.filter((cost) => nameOf(cost) === name);
      return [name, own.length, own.reduce((sum, { total_amount }) => sum + total_amount, 0)];
    });
    const found = Object.values(unzipSync(zip)).map((file) => {
      const summary = read(file).Sheets.Summary;
      return [summary?.B3.v, summary?.B7.v, summary?.B8.v];
    });
    deepEqual(found, expected);
  });

  await step('overdue orders are paid as far as the funds allow, despite a lost answer', async () => {
    const open = () => records.stockOrders.filter(({ unpaid_amount }) => unpaid_amount > 0);
    const ids = [...new Set(open().map(({ supplier_id }) => supplier_id))];
    const suppliers = records.suppliers.filter(({ id }) => ids.includes(id)).slice(0, 2);
    const owed = suppliers.map(({ id }) =>
      open()
        .filter(({ supplier_id }) => supplier_id === id)
        .sort((a, b) => a.order_date.localeCompare(b.order_date))
        .map((order) => ({ order, amount: order.unpaid_amount })),
    );
    // Each supplier has enough funds for all orders except the last.
    for (const [index, supplier] of suppliers.entries()) {
      supplier.available_amount = (owed[index] ?? []).slice(0, -1).reduce((sum, { amount }) => sum + amount, 0);
    }
    const paid = owed.flatMap((orders) => orders.slice(0, -1));
    ok(paid.length > 0, 'No supplier waits for two orders.');

    await openModule(page, 'Long due orders');
    for (const [index, { supplier_name }] of suppliers.entries()) {
      await page.getByPlaceholder('Supplier name — type to pull the name').fill(supplier_name);
      await page.getByText(new RegExp(`^${owed[index]?.length} unpaid · \\d registration`)).waitFor();
      await page.getByRole('button', { name: 'Select all shown' }).click();
    }
    await page.getByRole('button', { name: 'Clear', exact: true }).click();
    service.faults.add({ path: '/order-payments', method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    // The second tap of a double tap must not press a button in the new dialog.
    await page.getByRole('button', { name: /^Pay selected orders \(/ }).dblclick({ delay: 100 });
    await page
      .getByRole('dialog', { name: /^Pay orders/ })
      .getByRole('button', { name: 'Pay' })
      .click();
    const voucher = await download(page, 'Export voucher');

    const total = paid.reduce((sum, { amount }) => sum + amount, 0);
    const lines = (await readPdfLines(voucher)).flat();
    ok(lines.includes(formatMoneyWhole(total)), `The voucher lacks ${total}.`);
    deepEqual(
      paid.map(({ order }) => order.unpaid_amount),
      paid.map(() => 0),
    );
    deepEqual(
      suppliers.map(({ available_amount }) => available_amount),
      [0, 0],
    );
    await page.getByText(new RegExp(`^${open().length} unpaid · `)).waitFor();
  });

  await step("a truck's costs can be searched by type", async () => {
    const [truck] = records.trucks;
    const fuel = records.expenses.filter(
      ({ truck_id, expense_name, is_qa }) => truck_id === truck?.id && expense_name === 'Diesel' && !is_qa,
    );
    await openModule(page, 'Search expenses by truck');
    await page.getByPlaceholder('Tafuta namba ya lori…').fill(truck?.registration_number ?? '');
    await page.getByRole('option').first().click();
    await page.getByRole('button', { name: 'Load expenses' }).click();
    await page.getByPlaceholder('Search type, supplier, narration, date…').fill('diesel');
    await page.getByText(`Route expenses (${fuel.length})`).waitFor();
    // The list draws only the visible rows.
    await page.getByRole('group', { name: 'Expense Diesel' }).first().waitFor();
    equal(await page.getByRole('group', { name: /^Expense (?!Diesel)/ }).count(), 0);
  });
};

async function download(page: Page, name: string | RegExp): Promise<Uint8Array> {
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name }).click()]);
  return readFile(await file.path());
}

export default test;
