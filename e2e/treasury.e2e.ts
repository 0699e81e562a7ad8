import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { records, bookings } = service.live;
  const accountNamed = (name: string) => {
    const account = records.bankAccounts.find(({ account_name }) => account_name === name);
    if (!account) throw new Error(`There is no account ${name}.`);
    return account;
  };
  const balanceOf = (name: string) => accountNamed(name).current_balance;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const card = (name: string) => page.locator('[data-row]:visible').filter({ hasText: name });
  const written = (path: string) => bookings.filter((booking) => booking.path === path).length;

  await step('an account is added, and a deposit is booked once although the answer is lost', async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Bank Accounts');
    await press('+ Add Bank Details');
    await page.getByLabel('Bank Name').fill('Benki ya Ziwa');
    await page.getByLabel('Account Name').fill('Tyre fund');
    await page.getByLabel('Account Number').fill('0150-77');
    await page.getByLabel('Initial Balance').fill('1000000');
    await press('Save Bank Details');
    await answer(page, 'Bank account created successfully.');

    service.faults.add({ path: '/cash-deposit', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await card('Tyre fund').getByRole('button', { name: 'Deposit' }).click();
    await page.getByLabel('Amount').last().fill('250000');
    await press('Save');
    await answer(page, /It is not known whether this was saved/);
    await press('Cancel');

    // The user types the same deposit again in another browser tab.
    const other = await page.context().newPage();
    await other.goto(page.url());
    await openModule(other, 'Bank Accounts');
    await other.locator('[data-row]:visible').filter({ hasText: 'Tyre fund' }).getByText('Deposit').click();
    await other.getByLabel('Amount').last().fill('250000');
    await other.getByRole('button', { name: 'Save', exact: true }).last().click();
    await answer(other, /recorded only once/);
    await other.close();
    deepEqual([written('/cash-deposit'), balanceOf('Tyre fund')], [1, 1_250_000]);
    await card('Tyre fund').getByText('TZS 1,250,000').waitFor();
  });

  await step('a withdrawal that is changed after a lost answer corrects the first one', async () => {
    const { account_name: till } = records.bankAccounts.find(({ currency }) => currency === 'TZS') ?? {};
    if (!till) throw new Error('There is no account in shillings.');
    const before = balanceOf(till);
    service.faults.add({ path: '/cash-withdraw', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await card(till).getByRole('button', { name: 'Withdraw' }).first().click();
    await page.getByLabel('Amount').last().fill('50000');
    await press('Save');
    await answer(page, /It is not known whether this was saved/);
    await page.getByLabel('Amount').last().fill('40000');
    await press('Save');
    await page
      .getByRole('dialog', { name: 'Booked before' })
      .getByText(/TZS 50,000/)
      .waitFor();
    await press('Correct it');
    await answer(page, 'The record now matches what you just sent.');
    deepEqual([written('/cash-withdraw'), balanceOf(till) - before], [1, -40_000]);
  });

  await step('dollars are transferred to a shilling account once despite a double tap', async () => {
    const [before, dollars] = [balanceOf('Tyre fund'), balanceOf('HARBO LOGISTICS dollars')];
    await card('HARBO LOGISTICS dollars').getByRole('button', { name: 'Transfer' }).click();
    await pick(page, 'To account', 'Tyre fund');
    await page.getByLabel('Amount (USD) *').fill('100');
    await page.getByLabel('Exchange rate').fill('2650.5');
    await page.getByText('TZS account receives TZS 265,050').waitFor();
    await page.getByRole('button', { name: 'Transfer', exact: true }).last().dblclick();
    await answer(page, /Debit USD 100 · Credit TZS 265,050 · Rate 2651/);
    deepEqual([balanceOf('Tyre fund') - before, balanceOf('HARBO LOGISTICS dollars') - dollars], [265_050, -100]);
  });

  await step('a deposit is corrected in the statement, which then updates', async () => {
    await card('Tyre fund').getByRole('button', { name: 'Details' }).click();
    await page.getByText('2 transaction(s)').waitFor();
    await press('Edit');
    await page.getByLabel('Kiasi').fill('200000');
    await press('Hifadhi');
    await answer(page, 'Transaction imesasishwa.');
    await page.getByText('TZS 1,465,050.00').waitFor();
    equal(balanceOf('Tyre fund'), 1_465_050);

    const [deposit] = records.bankLines.filter(({ account_id }) => account_id === accountNamed('Tyre fund').id);
    await press('Import statement · Repair payments');
    await page.getByLabel('Statement lines').fill(`${deposit?.date},200000,credit\n${deposit?.date},7,debit`);
    await press('Preview match');
    await answer(page, /Matched 1, unmatched 1/);
    equal(bookings.at(-1)?.path, `/bank-accounts/${accountNamed('Tyre fund').id}/statement-import/preview`);
  });

  await step('funds are transferred between suppliers once although the answer is lost', async () => {
    const [from, to] = records.suppliers;
    if (!from || !to) throw new Error('There are no suppliers.');
    const [fromBefore, toBefore] = [from.available_amount, to.available_amount];
    await openModule(page, 'Balance Transfers');
    await press('+ Create Balance Transfer');
    await pick(page, 'From supplier', from.supplier_name);
    await pick(page, 'To supplier[.]', to.supplier_name);
    await page.getByLabel('Transfer date').fill('2026-03-05');
    await page.getByLabel('Transfer amount').fill('402001');
    await page.getByText(`From ${from.supplier_name}: TZS`).waitFor();
    service.faults.add({ path: '/balance-transfers', method: 'POST', times: 9, fault: { kind: 'lost reply' } });
    await press('Transfer balance');
    await page.getByText('Transfer complete').waitFor();
    await press('Show receiver');
    service.faults.clear();
    deepEqual([from.available_amount - fromBefore, to.available_amount - toBefore], [-402_001, 402_001]);

    // The server takes a transfer with the same date, amount and suppliers for a duplicate.
    await press('+ Create Balance Transfer');
    await pick(page, 'From supplier', from.supplier_name);
    await pick(page, 'To supplier[.]', to.supplier_name);
    await page.getByLabel('Transfer date').fill('2026-03-05');
    await page.getByLabel('Transfer amount').fill('402001');
    await page.getByText(`From ${from.supplier_name}: TZS`).waitFor();
    await press('Transfer balance');
    await answer(page, /What you sent now wasn't recorded/);
    equal(from.available_amount - fromBefore, -402_001);
  });
};

async function pick(page: Page, field: string, name: string): Promise<void> {
  const input = page.getByRole('combobox', { name: new RegExp(`^${field}`) }).first();
  await input.fill(name);
  await page.getByRole('option').filter({ hasText: name }).first().click();
}

export default test;
