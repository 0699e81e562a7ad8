import { equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { invoices } = service.live.records;
  const numbered = (number: string) => invoices.filter(({ invoice_number }) => invoice_number === number);
  const taken = invoices.find(({ invoice_number }) => invoice_number.startsWith('HL-'));
  const elsewhere = invoices.find(({ invoice_name }) => invoice_name !== taken?.invoice_name)?.invoice_number ?? '';
  // This number belongs to another registration name, so that the new invoice gets a 0 in front of it.
  const written = `0${elsewhere}`;

  await step('an invoice number that exists is refused, and the form keeps its entries', async () => {
    await signInAs(page, service, 'Accountant');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Invoices');
    await page.getByRole('button', { name: '+ Create invoice' }).click();
    await page.getByRole('combobox', { name: 'Route' }).click();
    await page.getByRole('option').first().click();
    await page.getByRole('combobox', { name: 'Issuing Registration Name' }).fill(taken?.invoice_name ?? '');
    await page.getByRole('option').first().click();
    await page.getByRole('textbox', { name: 'Amount (TZS)' }).fill('1250000');
    await sendNumber(page, taken?.invoice_number ?? '');
    await answer(page, 'Invoice haiwezi kuundwa');
    equal(await page.getByRole('textbox', { name: 'Amount (TZS)' }).inputValue(), '1,250,000');
  });

  await step('an invoice is created once although the answer is lost, and the next one can follow', async () => {
    service.faults.add({ path: '/invoices', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await sendNumber(page, elsewhere);
    await answer(page, 'Success');
    equal(numbered(written).length, 1);
    await page.getByText(`Invoice ${written} saved — create another below.`).waitFor();
    await page.getByRole('combobox', { name: 'Route' }).and(page.locator(':focus')).waitFor();
    await page.getByRole('button', { name: 'Hide' }).first().click();
  });

  const card = page.locator('[data-row]').filter({ hasText: written });

  await step('"Hide" keeps typed submission dates, and Escape asks before a typed payment is lost', async () => {
    const submitted = card.getByLabel('Invoice submitted date');
    await card.getByRole('button', { name: 'Details' }).click();
    await submitted.fill('2026-03-05');
    await card.getByRole('button', { name: 'Hide', exact: true }).click();
    await submitted.waitFor({ state: 'detached' });
    await card.getByRole('button', { name: 'Details' }).click();
    equal(await submitted.inputValue(), '2026-03-05');

    const amount = page.getByRole('dialog').getByRole('textbox', { name: 'Amount (TZS / TSh) *' });
    await card.getByRole('button', { name: 'Pay invoice' }).click();
    await amount.waitFor();
    await page.keyboard.press('Escape');
    await amount.waitFor({ state: 'detached' });
    await card.getByRole('button', { name: 'Pay invoice' }).click();
    await amount.fill('500000');
    await page.keyboard.press('Escape');
    await answer(page, 'Discard unsaved payment?', 'Keep editing');
    equal(await amount.inputValue(), '500,000');
    await page.keyboard.press('Escape');
    await answer(page, 'Discard unsaved payment?', 'Discard');
    await amount.waitFor({ state: 'detached' });
  });

  await step('an invoice is corrected and deleted', async () => {
    await card.getByRole('button', { name: 'Edit Invoice' }).click();
    const shillings = card.getByRole('textbox', { name: 'Amount (TZS)' });
    await card.getByRole('button', { name: 'USD', exact: true }).click();
    equal(await card.getByRole('textbox', { name: 'Amount (USD)' }).inputValue(), '');
    equal(await shillings.inputValue(), '1,250,000');
    await card.getByRole('button', { name: 'TZS', exact: true }).click();
    equal(await shillings.inputValue(), '1,250,000');
    await shillings.fill('1300000');
    // A colleague has recorded the payment since the form was opened.
    Object.assign(numbered(written)[0] ?? {}, { status: 'paid' });
    await card.getByRole('button', { name: 'Save Changes' }).click();
    await answer(page, 'Success');
    await card.getByText('Total amount: Original currency TZS 1,300,000').waitFor();
    equal(numbered(written)[0]?.status, 'paid');
    await card.getByRole('button', { name: 'Delete Invoice' }).click();
    await page.getByRole('button', { name: 'Delete', exact: true }).click();
    await answer(page, 'Success');
    equal(numbered(written).length, 0);
  });
};

async function sendNumber(page: Page, number: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Invoice Number' }).fill(number);
  await page.getByRole('button', { name: 'Create Invoice', exact: true }).click();
  await page.getByRole('button', { name: 'Save invoice', exact: true }).click();
}

export default test;
