import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { businessDay } from '@/core/time/businessTime';

import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp({ size: 'desktop' });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const route = records.routes.find(({ status, route_type }) => status === 'open' && route_type === 'going');
  const expenses = () => records.expenses.filter(({ route_id }) => route_id === route?.id);
  const before = expenses().map(({ id }) => id);
  const posted = () => expenses().filter(({ id }) => !before.includes(id));
  /** The cards of the trip and of the route both show the server's total. */
  const expectTotals = async () => {
    const total = expenses().reduce((sum, { total_amount }) => sum + total_amount, 0);
    const money = `TZS ${total.toLocaleString('en-US')}`;
    await page
      .getByRole('button', { name: `Trip ${route?.trip_number}.` })
      .getByText(money)
      .waitFor();
    await page.getByText(`Total expenses: ${money}`).waitFor();
    await page.getByText(`Route expenses: ${money}`).last().waitFor();
  };

  await step('a cost is booked once despite lost answers, and the user sees the recorded amount', async () => {
    await signInAs(page, service, 'Admin');
    await page.getByRole('menuitem', { name: 'Trips', exact: true }).click();
    await page.getByRole('button', { name: `Trip ${route?.trip_number}.` }).click();
    await press('Add expense');
    await pick(page, 'Expense type', 'Road toll');
    await page.getByLabel('Expense date').fill('2026-03-02');
    await page.getByLabel('Qty (item number)').fill('2');
    await page.getByLabel('Amount (item price)').fill('25,000');
    service.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'lost reply' } });
    await press('Add expense');
    await answer(page, /It is not known whether this was saved/);
    service.faults.clear();
    await page.getByLabel('Amount (item price)').fill('30,000');
    await press('Add expense');
    await answer(page, /with TZS 50,000 instead of TZS 60,000/);
    deepEqual(
      posted().map(({ total_amount }) => total_amount),
      [50_000],
    );
    await expectTotals();
  });

  await step('a cost is corrected, and a second one with the same amount is booked separately', async () => {
    const toll = page.getByRole('group', { name: 'Expense Road toll' }).filter({ hasText: '50,000 TZS' });
    await toll.getByRole('button', { name: 'Edit' }).click();
    await page.getByLabel('Amount (item price)').fill('30000');
    await press('Save expense');
    await page.getByText('Total amount: 60,000 TZS').waitFor();
    await expectTotals();

    await press('Add expense');
    await pick(page, 'Expense type', 'Road toll');
    await page.getByLabel('Expense date').fill('2026-03-02');
    await page.getByLabel('Amount (item price)').fill('60000');
    await press('Add expense');
    await answer(page, 'Expense saved successfully.');
    equal(posted().length, 2);
    await expectTotals();
  });

  await step('a cost that was typed again after a lost answer is booked once', async () => {
    const type = async () => {
      await press('Add expense');
      await pick(page, 'Expense type', 'Road toll');
      await page.getByLabel('Expense date').fill('2026-03-02');
      await page.getByLabel('Amount (item price)').fill('41000');
      await press('Add expense');
    };
    service.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'lost reply' } });
    await type();
    await answer(page, /It is not known whether this was saved/);
    service.faults.clear();
    await press('Cancel new expense');
    await type();
    await answer(page, /recorded only once/);
    equal(posted().length, 3);
    await expectTotals();
  });

  await step("the checks compare the trip's costs with other trips", async () => {
    await press(/^Trip expense checks/);
    await page.getByText(/^Compared with \d+ similar completed routes/).waitFor();
  });

  await step('an invoice is created from the list of legs without one', async () => {
    await press('Show list');
    const title = page.getByText(/^GO\/RETURN Routes Missing Invoice \(active\) \(\d+\)$/);
    const count = Number(/\((\d+)\)$/.exec((await title.textContent()) ?? '')?.[1]);
    await page.getByRole('button', { name: 'Create Invoice' }).first().click();
    await pick(page, 'Issuing Registration Name', 'HARBO');
    await page.getByLabel('Invoice number').fill('T-1');
    await page.getByLabel('Tarehe ya invoice').fill('2026-03-02');
    await press('Save Invoice');
    await answer(page, 'Amount must be greater than 0.');
    // Reloading the trips doesn't clear the open form.
    service.faults.add({ method: 'GET', path: '/trips', fault: { kind: 'held' }, times: 1 });
    await press('Refresh');
    await page.getByText(/^GO\/RETURN Routes Missing Invoice \(active\) · Checking…$/).waitFor();
    await page.getByLabel('Kiasi (TZS)').fill('1,250,000');
    service.faults.clear();
    await press('Save Invoice');
    await page.getByText('Invoice T-1 saved.').waitFor();
    equal(records.invoices.find(({ invoice_number }) => invoice_number === 'T-1')?.total_amount, 1_250_000);
    await page.getByText(`GO/RETURN Routes Missing Invoice (active) (${count - 1})`).waitFor();
  });

  await step('an unconfirmed cost is recognised when it is typed again under Expenses', async () => {
    await answer(page, 'Thibitisha invoice person ni sahihi.');
    const before = posted().length;
    await press('Add expense');
    await pick(page, 'Expense type', 'Road toll');
    await page.getByLabel('Expense date').fill(businessDay());
    await page.getByLabel('Amount (item price)').fill('43000');
    service.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'lost reply' } });
    await press('Add expense');
    await answer(page, /It is not known whether this was saved/);
    service.faults.clear();

    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').fill('Expenses');
    await page.getByRole('button', { name: 'Expenses', exact: true }).last().click();
    await page.getByRole('button', { name: '+ Add expense' }).click();
    await pick(page, 'Truck', route?.truck_registration_number ?? '');
    await pick(page, 'Expense type', 'Road toll');
    await pick(page, 'Supplier', records.suppliers[0]?.supplier_name ?? '');
    await page.getByRole('textbox', { name: /^Amount/ }).fill('43000');
    const save = () => page.getByRole('button', { name: 'Save expense', exact: true }).first().click();
    await save();
    const question = page.getByRole('dialog').filter({ hasText: /^Recorded before\?Road toll · / });
    await question.getByRole('button', { name: 'Cancel' }).click();
    equal(posted().length, before + 1);
    await save();
    await question.getByRole('button', { name: 'Record another' }).click();
    await page.getByText(/^Saved expense /).waitFor();
    equal(posted().length, before + 2);
  });
};

async function pick(page: Page, field: string, name: string): Promise<void> {
  await page.getByRole('combobox', { name: new RegExp(`^${field}`) }).fill(name);
  await page.getByRole('option').filter({ hasText: name }).first().click();
}

export default test;
