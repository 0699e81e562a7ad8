import { equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { formatMoneyWhole } from '@/core/money/moneyText';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { expenses, routes } = service.live.records;
  const isUnpaid = (typeName: string) => (expense: (typeof expenses)[number]) =>
    expense.expense_type_name === typeName && expense.paid_amount === 0 && !expense.is_qa;
  const fuel = expenses.find(isUnpaid('Diesel'));
  const papers = expenses.find(isUnpaid('Border clearance'));
  if (!fuel || !papers) throw new Error('Nothing is unpaid.');
  const stored = (id: string) => expenses.find((expense) => expense.id === id);

  const openExpense = async (role: string, id: string) => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, role);
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Expenses');
    await cardOf(page, id).getByRole('button', { name: 'Details' }).click();
    return page;
  };
  /** Compares the totals above the list with the books. An overpaid expense counts as 0 unpaid. */
  const seeTotals = async (page: Page) => {
    const sum = (field: 'total_amount' | 'unpaid_amount') =>
      formatMoneyWhole(expenses.reduce((all, expense) => all + (expense.is_qa ? 0 : Math.max(0, expense[field])), 0));
    await page.getByText(`${sum('total_amount')} · unpaid ${sum('unpaid_amount')}`).waitFor();
  };

  await step('a clerk can only read an expense, and an accountant corrects it', async () => {
    const clerk = await openExpense('Clerk', fuel.id);
    await cardOf(clerk, fuel.id).getByText('Your role cannot edit or delete expenses.').waitFor();

    const page = await openExpense('Accountant', fuel.id);
    const card = cardOf(page, fuel.id);
    await card.getByRole('button', { name: 'Edit expense' }).click();
    await card.getByRole('textbox', { name: /^Qty/ }).fill('250.5');
    await card.getByRole('textbox', { name: 'Unit price' }).fill('');
    await card.getByRole('button', { name: 'Save Changes' }).click();
    await answer(page, 'Missing details');
    await card.getByRole('textbox', { name: 'Unit price' }).fill('3000');
    equal(await card.getByRole('textbox', { name: 'Total' }).inputValue(), '751,500');
    await card.getByRole('button', { name: 'Save Changes' }).click();
    await answer(page, 'Success');
    await card.getByText('Total: TZS 751,500').waitFor();
    await seeTotals(page);

    await card.getByRole('button', { name: 'Toggle Status' }).click();
    await answer(page, 'Success');
    await card.getByText('Status: open').waitFor();
    equal(stored(fuel.id)?.item_number, 250.5);
    equal(await card.getByRole('button', { name: 'Move expense' }).count(), 0);

    const other = cardOf(page, papers.id);
    await other.getByRole('button', { name: 'Details' }).click();
    await other.getByRole('button', { name: 'Delete expense' }).click();
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
    await answer(page, 'Success');
    await other.waitFor({ state: 'detached' });
    equal(stored(papers.id), undefined);
    await seeTotals(page);
  });

  await step('an expense is moved to another truck once although the answer is lost', async () => {
    const target = routes.find(({ truck_id, status }) => truck_id !== fuel.truck_id && status === 'open');
    const page = await openExpense('Admin', fuel.id);
    const card = cardOf(page, fuel.id);
    await card.getByRole('button', { name: 'Move expense' }).click();
    await pick(page, 'Destination truck', target?.truck_registration_number);
    await pick(page, 'Destination trip', `Trip ${target?.trip_number}`);
    await pick(page, 'Destination route', `Route ${target?.route_number}`);
    await page.getByLabel('Reason for moving expense').fill('Breakdown assistance');
    await page.getByRole('button', { name: 'Review move' }).click();
    service.faults.add({ path: '/expenses', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await page.getByRole('button', { name: 'Confirm move' }).click();
    await card.getByText(`Truck: ${target?.truck_registration_number}`, { exact: true }).waitFor();
    equal(stored(fuel.id)?.route_id, target?.id);
    equal(service.live.records.expenseMoves.length, 1);
    await seeTotals(page);
  });
};

function cardOf(page: Page, id: string) {
  return page.locator(`[data-row="${id}"]:visible`);
}

async function pick(page: Page, field: string, name = ''): Promise<void> {
  await page.getByRole('combobox', { name: new RegExp(`^${field}`) }).fill(name);
  await page.getByRole('option').filter({ hasText: name }).first().click();
}

export default test;
