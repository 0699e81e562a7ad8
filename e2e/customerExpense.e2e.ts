import { deepEqual } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { drawSlip } from './kit/drawSlip';
import { say } from './kit/say';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { routes, invoices } = service.live.records;
  /** Open routes with an unpaid invoice, whose trucks have no other open route. */
  const billed = (currency: string) =>
    invoices.flatMap((invoice) => {
      const route = routes.find(({ id }) => id === invoice.route_id);
      const own = routes.filter(({ truck_id, status }) => truck_id === route?.truck_id && status === 'open');
      const isFresh = invoice.invoice_type === currency && invoice.paid_amount === 0;
      return route && own[0] === route && own.length === 1 && isFresh && (route.tracking_date ?? '') >= route.start_date
        ? { route, invoice }
        : [];
    });
  const [inShillings] = billed('tzs');
  const [inDollars] = billed('usd');
  if (!inShillings || !inDollars) throw new Error('No open trip has an unpaid invoice.');
  const owed = ({ invoice }: typeof inShillings) => invoices.find(({ id }) => id === invoice.id);
  const before = [inShillings.invoice.unpaid_amount, inDollars.invoice.unpaid_amount_usd];

  await step('fuel from a PDF is deducted from the invoice once, as shown in the summary', async () => {
    const paper = await openApp({ size: 'desktop' });
    const { start_date, truck_registration_number } = inShillings.route;
    await paper.setContent(
      `<pre>Truck ${truck_registration_number}\nDelivery date: ${start_date}\nProduct: Diesel Tunduma\n200 L</pre>`,
    );
    const pdf = { name: 'form.pdf', mimeType: 'application/pdf', buffer: await paper.pdf() };
    const desktop = await openApp({ size: 'desktop' });
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    await handOver(desktop, pdf);
    await desktop.getByText('inahitajika: bei, jumla').waitFor();
    await say(desktop, 'bei 4399', 'Itakatwa kwenye invoice: TZS 879,800');
    service.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'lost reply' }, times: 1 });
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText('Hatuna uhakika kama imerekodiwa').waitFor();
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText('✓ Expense imechapishwa kwenye route.').waitFor();
    deepEqual(owed(inShillings)?.unpaid_amount, (before[0] ?? 0) - 879_800);
  });

  await step('a photographed form in dollars is booked on a phone', async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Accountant');
    await phone.getByRole('tab', { name: 'Assistant' }).click();
    const { start_date, truck_registration_number } = inDollars.route;
    const lines = [`Truck ${truck_registration_number}`, `Date ${start_date}`, 'Diesel 200 L', 'Total USD 230'];
    const buffer = await drawSlip(phone, lines);
    await handOver(phone, { name: 'form.jpg', mimeType: 'image/jpeg', buffer });
    await phone.getByText('Itakatwa kwenye invoice:').waitFor();
    await phone.getByRole('button', { name: 'ndio', exact: true }).click();
    await phone.getByText('✓ Expense imechapishwa kwenye route.').waitFor();
    deepEqual(owed(inDollars)?.unpaid_amount_usd, (before[1] ?? 0) - 230);
  });
};

async function handOver(
  page: Page,
  file: { readonly name: string; readonly mimeType: string; readonly buffer: Buffer },
): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Pakia slip ya malipo' }).click();
  await (await chooser).setFiles(file);
  await page.getByRole('button', { name: 'Customer expense (invoice)' }).click();
}

export default test;
