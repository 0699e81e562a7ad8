import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { faults } = service;
  const { records } = service.live;
  const open = records.routes.filter(({ status }) => status === 'open');
  const [route] = open;
  const dollars = records.bankAccounts.find(({ currency }) => currency === 'USD');
  const supplier = records.suppliers.find(({ supplier_type }) => supplier_type === 'Tyres');
  if (!route || !dollars || !supplier) throw new Error('The review service has too few records.');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  const amount = page.getByRole('textbox', { name: /^Amount/ });
  const spent = (description: string) => records.expenses.filter((row) => row.description === description);
  const describe = (text: string) => page.getByRole('textbox', { name: /^Description/ }).fill(text);

  await step("an expense is recorded for a truck's open route, and the next one keeps the common fields", async () => {
    await signInAs(page, service, 'Accountant');
    await openModule(page, 'Expenses');
    await press('+ Add expense');
    await press('Save expense');
    await page.getByText('Amount must be a positive whole number.').waitFor();
    await pick(page, 'Truck', route.truck_registration_number);
    await pick(page, 'Expense type', 'Tyres');
    await pick(page, 'Supplier', supplier.supplier_name);
    await amount.fill('120000');
    await describe('Two tyres');
    await press('Save and add another expense');
    await page.getByText(/^Saved expense \w+ · TZS 120,000$/).waitFor();
    deepEqual(
      spent('Two tyres').map((row) => [row.route_id, row.total_amount, row.status]),
      [[route.id, 120_000, 'unpaid']],
    );
  });

  await step('an expense for three routes is booked once on each, despite a lost answer', async () => {
    await press('Multiple routes');
    for (const { truck_registration_number: plate } of open.slice(0, 3)) {
      await page.getByRole('textbox', { name: /Search matching truck/ }).fill(plate);
      await page.getByRole('button', { name: new RegExp(`^${plate} · .* Open$`), pressed: false }).click();
    }
    await amount.fill('100000');
    await describe('Escort');
    let lines = 0;
    const isAfterFirst = () => ++lines > 1;
    faults.add({ path: '/expenses', method: 'POST', fault: { kind: 'lost reply' }, when: isAfterFirst });
    await press('Save expense');
    await answer(page, /It is not known whether this was saved/);
    await page.getByText(/^Saved on 1 of 3 routes\./).waitFor();
    faults.clear();
    await press('Save expense');
    await answer(page, /recorded only once/);
    await page.getByText(/^Saved 3 expense\(s\) · allocated TZS 100,000/).waitFor();
    deepEqual(
      new Map(spent('Escort').map((row) => [row.route_id, row.total_amount])),
      new Map(open.slice(0, 3).map(({ id }, at) => [id, at === 0 ? 33_334 : 33_333])),
    );
    equal(spent('Escort').length, 3);
  });

  await step('after a lost answer, a corrected supplier reaches the books', async () => {
    const other = records.suppliers.find((one) => one.supplier_type === 'Tyres' && one !== supplier) ?? supplier;
    await press('+ Add expense');
    await pick(page, 'Truck', route.truck_registration_number);
    await pick(page, 'Expense type', 'Tyres');
    await pick(page, 'Supplier', supplier.supplier_name);
    await amount.fill('77000');
    await describe('Valves');
    faults.add({ path: '/expenses', method: 'POST', fault: { kind: 'lost reply' } });
    await press('Save expense');
    await answer(page, /It is not known whether this was saved/);
    faults.clear();
    await pick(page, 'Supplier', other.supplier_name);
    await press('Save expense');
    await page
      .getByRole('dialog', { name: 'Booked before' })
      .getByText(/TZS 77,000/)
      .waitFor();
    await press('Correct it');
    await answer(page, /The record now matches what you just sent/);
    deepEqual(
      spent('Valves').map((row) => [row.supplier_id, row.total_amount]),
      [[other.id, 77_000]],
    );
  });

  await step("an account without enough money can't pay, and a dollar account pays in dollars", async () => {
    const before = dollars.current_balance;
    await press('+ Add expense');
    await pick(page, 'Truck', route.truck_registration_number);
    await pick(page, 'Expense type', 'Border clearance');
    await press('USD');
    await page.getByRole('textbox', { name: /^Exchange rate/ }).fill('2600');
    await pick(page, 'Benki', dollars.account_name);
    await amount.fill('9000000');
    await describe('Permit');
    await press('Post & Record payment');
    await press('Save expense');
    await answer(page, new RegExp(`${dollars.account_name} has USD [\\d,]+ available`));
    equal(service.live.refused.splice(0).length, 1);
    await amount.fill('150');
    await press('Save expense');
    await page.getByText(/^Saved expense \w+ · USD 150$/).waitFor();
    deepEqual(
      spent('Permit').map((row) => [row.total_amount, row.total_amount_usd, row.status]),
      [[390_000, 150, 'paid']],
    );
    equal(before - dollars.current_balance, 150);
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
