import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { localTodayYmd } from '@/core/time/deviceDay';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { faults } = service;
  const { records } = service.live;
  const [owner, other] = records.owners;
  if (!owner || !other) throw new Error('There are no owners.');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const spent = (description: string) => records.personalExpenses.filter((row) => row.description === description);
  const card = (text: string) => page.locator('[data-row]:visible').filter({ hasText: text }).first();
  const fillNew = async (description: string, amount: string) => {
    await page.getByLabel('Maelezo').fill(description);
    await pick(page, 'Truck owner', owner.full_name);
    await page.getByLabel('Kiasi (TZS)').fill(amount);
  };

  await step('an expense is paid out of a dollar account', async () => {
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Personal Expenses');
    await press('+ Ongeza Personal Expense');
    await press('Post unpaid');
    await answer(page, 'Tafadhali kamilisha sehemu zinazohitajika.');
    await fillNew('Paa la nyumba', '250000');
    await pickDay(page, 'Tarehe ya gharama');
    await pick(page, 'Funding source — bank', 'HARBO LOGISTICS dollars');
    await page.getByLabel('FX 1 USD').fill('2500');
    equal(await page.getByLabel('Kiasi benki (USD)').inputValue(), '100');
    await press('Post unpaid');
    await answer(page, /Personal expense saved unpaid \(\w{8}\)/);
    const [saved] = spent('Paa la nyumba');
    deepEqual([saved?.owner_id, saved?.amount, saved?.account_book_amount], [owner.id, 250_000, 100]);
  });

  await step('an expense is saved once, despite a lost answer, a reload and a changed amount', async () => {
    await press('+ Ongeza Personal Expense');
    await fillNew('Ada ya shule', '400000');
    await pickDay(page, 'Tarehe ya gharama');
    faults.add({ path: '/personal-expenses', method: 'POST', fault: { kind: 'lost reply' } });
    faults.add({ path: '/personal-expenses/match', fault: { kind: 'no connection' } });
    await press('Post unpaid');
    await answer(page, /It is not known whether this was saved/);
    faults.clear();
    await page.reload();
    await page.getByRole('button', { name: 'Post unpaid' }).waitFor();
    equal(await page.getByLabel('Kiasi (TZS)').inputValue(), '400,000');
    await page.getByLabel('Kiasi (TZS)').fill('450000');
    await press('Post unpaid');
    await page
      .getByRole('dialog', { name: 'Booked before' })
      .getByText(/TZS 400,000/)
      .waitFor();
    await press('Correct it');
    await answer(page, 'The record now matches what you just sent.');
    deepEqual(
      spent('Ada ya shule').map(({ amount }) => amount),
      [450_000],
    );
    await page.getByRole('button', { name: '+ Ongeza Personal Expense' }).waitFor();
  });

  await step('a record is corrected and deleted', async () => {
    await card('Ada ya shule').getByRole('button', { name: 'View Details' }).click();
    await press('Hariri Personal Expense');
    await page.getByLabel('Kiasi (TZS)').fill('450000');
    await pick(page, 'Truck owner', other.full_name);
    await press('Hifadhi');
    await answer(page, 'Personal Expense imesasishwa.');
    deepEqual(
      spent('Ada ya shule').map(({ amount, owner_id }) => [amount, owner_id]),
      [[450_000, other.id]],
    );
    await press('Delete');
    await answer(page, 'Delete', 'Delete');
    await answer(page, 'Personal Expense deleted successfully.');
    equal(spent('Ada ya shule').length, 0);
  });

  await step('a revenue can be resent without being booked twice', async () => {
    await openModule(page, 'Personal Revenue');
    await press('+ Ongeza Personal Revenue');
    await fillNew('Kodi ya duka', '90000');
    await pickDay(page, 'Tarehe ya mapato');
    faults.add({ path: '/personal-revenues', method: 'POST', fault: { kind: 'lost reply' } });
    await press('Hifadhi Personal Revenue');
    await answer(page, /It is not known whether this was saved/);
    faults.clear();
    await press('Hifadhi Personal Revenue');
    await answer(page, 'Personal Revenue imehifadhiwa.');
    equal(records.personalRevenues.filter(({ description }) => description === 'Kodi ya duka').length, 1);
  });
};

async function pick(page: Page, field: string, name: string): Promise<void> {
  const input = page.getByRole('combobox', { name: new RegExp(`^${field}`) }).first();
  await input.fill(name);
  await page.getByRole('option').filter({ hasText: name }).first().click();
}

/** Enters today's date, because the list shows the newest records first. */
async function pickDay(page: Page, field: string): Promise<void> {
  await page.getByLabel(field).fill(localTodayYmd());
}

export default test;
