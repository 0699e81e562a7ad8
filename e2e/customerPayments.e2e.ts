import { deepEqual, equal } from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const BROKE_DOWN = { kind: 'broke down', message: 'An unexpected error occurred.' } as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { invoices, invoicePayments, bankAccounts } = service.live.records;
  const unpaid = invoices.filter(({ paid_amount }) => paid_amount === 0);
  const [shillings, another] = unpaid.filter(({ invoice_type }) => invoice_type === 'tzs');
  const dollars = unpaid.find(({ invoice_type }) => invoice_type === 'usd');
  const account = bankAccounts.find(({ currency }) => currency === 'TZS');
  if (!shillings || !another || !dollars || !account) throw new Error('The service lacks unpaid invoices.');
  const card = ({ invoice_number }: { readonly invoice_number: string }) =>
    page.locator('[data-row]:visible').filter({ hasText: invoice_number });
  const paidOn = (invoice: { readonly id: string }) =>
    invoicePayments.filter(({ invoice_id }) => invoice_id === invoice.id).map(({ amount_paid }) => amount_paid);
  const press = (name: string, within: Page | Locator = page) =>
    within.getByRole('button', { name, exact: true }).last().click();
  const openInvoices = async () => {
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Invoices');
  };
  const chooseAccount = async () => {
    await page.getByRole('combobox', { name: 'Bank account' }).fill(account.account_name);
    await page.getByRole('option').first().click();
  };

  await step('a payment is found in the books although the server crashed while saving it', async () => {
    await signInAs(page, service, 'Admin');
    await openInvoices();
    await press('Pay', card(shillings));
    await page.getByLabel('Amount (TZS / TSh) *').fill('500000');
    await press('Submit payment');
    await answer(page, 'Select a bank account.');
    await chooseAccount();
    service.faults.add({ path: '/transactions', method: 'POST', fault: BROKE_DOWN });
    await press('Submit payment');
    await answer(page, 'Payment recorded.');
    service.faults.clear();
    deepEqual(paidOn(shillings), [500_000]);
  });

  await step('after a reload, an unconfirmed payment is reported before the invoice can be paid again', async () => {
    let reads = 0;
    const isAfterPayment = () => {
      reads += 1;
      return reads > 1;
    };
    service.faults.add({ path: '/transactions', method: 'POST', fault: BROKE_DOWN });
    service.faults.add({
      path: `/invoices/${shillings.id}`,
      method: 'GET',
      when: isAfterPayment,
      fault: { kind: 'status', status: 403 },
    });
    await press('Pay', card(shillings));
    await page.getByLabel('Amount (TZS / TSh) *').fill('300000');
    await chooseAccount();
    await press('Submit payment');
    await answer(page, /It is not known whether this was saved/);
    equal(await page.getByLabel('Amount (TZS / TSh) *').inputValue(), '300,000');
    service.faults.clear();
    await page.reload();
    await openInvoices();
    await press('Pay', card(shillings));
    await answer(page, /The payment of TZS 300,000 had already been saved/);
    const left = (shillings.total_amount - 800_000).toLocaleString('en');
    equal(await page.getByLabel('Amount (TZS / TSh) *').inputValue(), left);
    await press('Cancel');
    deepEqual(paidOn(shillings), [500_000, 300_000]);
  });

  await step("payments are corrected and deleted in the invoice's history", async () => {
    await press('Details', card(shillings));
    await press('Edit payment 1', card(shillings));
    await page.getByLabel('Amount (TZS / TSh) *').fill('450000');
    await press('Submit payment');
    await answer(page, 'Payment updated.');
    await card(shillings).getByText('Paid: TZS 450,000').waitFor();
    const remove = () => press('Delete payment 2', card(shillings));
    await agree(page, remove, { asks: 'Delete payment', yes: 'Delete' });
    await answer(page, /Removed payment on invoice/);
    deepEqual(paidOn(shillings), [450_000]);
    await press('Hide', card(shillings));
  });

  await step('a dollar invoice can be paid in shillings', async () => {
    await press('Pay', card(dollars));
    await page.getByLabel('Amount (TSH)').fill('1000000');
    await chooseAccount();
    await press('Submit payment');
    await answer(page, 'Payment recorded.');
    deepEqual(paidOn(dollars), [1_000_000]);
  });

  await step('a payment for several invoices names the one that was refused', async () => {
    service.faults.add({
      path: `/transactions/${another.id}`,
      fault: { kind: 'status', status: 422, message: 'This invoice is locked.' },
    });
    for (const invoice of [dollars, another]) await press('Select', card(invoice));
    await press('Pay 2 selected invoices');
    await page.getByText('Selected invoices: 2').waitFor();
    // The invoices have different currencies, so that each needs its own amount.
    await press('Split total');
    await press('Use sum unpaid');
    await chooseAccount();
    await press('Pay selected');
    await answer(page, `Paid 1 invoice(s). Failed to post: ${another.invoice_number}`);
    deepEqual([paidOn(dollars), paidOn(another)], [[1_000_000, dollars.total_amount - 1_000_000], []]);
    await card(dollars).waitFor({ state: 'detached' });
  });
};

export default test;
