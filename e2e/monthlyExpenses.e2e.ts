import { deepEqual, equal } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const [truck] = records.trucks;
  const supplier = records.suppliers.find(({ supplier_type }) => supplier_type === 'Insurance');
  if (!truck || !supplier) throw new Error('The review service has too few records.');
  supplier.available_amount = 1_000_000;
  const booked = (name: string) => records.monthlyExpenses.filter(({ expense_name }) => expense_name === name);
  const page = await openApp();
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const type = (field: RegExp, text: string) => page.getByRole('textbox', { name: field }).fill(text);

  await step("a truck's permit is paid in two parts, the second once although the answer is lost", async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Monthly expenses');
    await press('Add indirect expense');
    await press(/^Save unpaid/);
    await answer(page, 'Missing details');
    await pick(page, 'Truck', truck.registration_number);
    await pick(page, 'Expense supplier', supplier.supplier_name);
    await type(/^Expense name/, 'Cross-border permit');
    await type(/^Amount/, '300000');
    await press(/^Save unpaid/);
    await answer(page, 'Success');

    const card = page.locator(`[data-row="${booked('Cross-border permit')[0]?.id}"]:visible`);
    await card.getByRole('button', { name: 'Details' }).click();
    await card.getByRole('textbox', { name: /^Amount to pay/ }).fill('100000');
    await card.getByRole('button', { name: 'Record payment' }).click();
    await answer(page, 'Success');
    await card.getByText('Unpaid balance: TZS 200,000').waitFor();
    service.faults.add({ path: '/monthly-expense-payments', method: 'POST', fault: { kind: 'lost reply' } });
    await card.getByRole('button', { name: 'Record payment' }).click();
    await answer(page, 'Not confirmed');
    await answer(page, 'Payment recorded');
    service.faults.clear();
    await card.getByText('Paid / Unpaid: 300000 / 0').waitFor();
    equal(await card.getByRole('button', { name: 'Record payment' }).count(), 0);
    equal(supplier.available_amount, 700_000);
  });

  await step("a company's insurance is divided exactly among its trucks except two", async () => {
    await press('Add indirect expense');
    await press('Registration name');
    await pick(page, 'Registration name', truck.registration_name);
    await page.getByText(/^Selected \d+ trucks$/).waitFor();
    const leftOut = records.trucks
      .filter(({ registration_name, is_active }) => is_active && registration_name === truck.registration_name)
      .slice(1, 3);
    for (const { registration_number } of leftOut) await press(`× Remove ${registration_number}`);
    await type(/^Expense name/, 'Fleet insurance');
    await type(/^Amount/, '1000001');
    await press(/^Save unpaid/);
    await answer(page, 'Success');
    const shares = booked('Fleet insurance');
    equal(
      shares.reduce((sum, { amount }) => sum + amount, 0),
      1_000_001,
    );
    deepEqual(
      shares.filter(({ truck_id }) => leftOut.some(({ id }) => id === truck_id)),
      [],
    );

    await press('Filters and exports');
    await page.getByRole('combobox', { name: /^Filter list by truck/ }).fill(truck.registration_number);
    await page.getByRole('option').first().click();
    const count = records.monthlyExpenses.filter(({ truck_id }) => truck_id === truck.id).length;
    await page.getByText(`Records: ${count}`, { exact: true }).waitFor();
    const [file] = await Promise.all([page.waitForEvent('download'), press('Export CSV')]);
    const lines = (await readFile(await file.path(), 'utf8')).split('\n');
    equal(lines.filter((line) => /Fleet insurance|Cross-border permit/.test(line)).length, 2);
  });
};

async function pick(page: Page, field: string, name: string): Promise<void> {
  await page
    .getByRole('combobox', { name: new RegExp(`^${field}`) })
    .first()
    .fill(name);
  await page.getByRole('option').filter({ hasText: name }).first().click();
}

export default test;
