import { deepEqual, equal } from 'node:assert/strict';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { say } from './kit/say';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const invoiceOf = (number: string) => records.invoices.find(({ invoice_number }) => invoice_number === number);

  await step('on a phone, an invoice for a leg is created and paid in the chat', async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Accountant');
    await phone.getByRole('tab', { name: 'Assistant' }).click();
    await say(phone, 'unda invoice', 'Route gani?');
    const leg = phone.getByRole('button', { name: / · route / }).first();
    const number = / route (\S+) /.exec((await leg.textContent()) ?? '')?.[1];
    await leg.click();
    await phone.getByText('Invoice person ni nani?').waitFor();
    await phone.getByRole('button', { name: 'QIM TRANSPORT', exact: true }).click();
    await phone.getByText('Namba ya invoice?').waitFor();
    await say(phone, 'INV-7041', 'Kiasi cha invoice?');
    await say(phone, '3 milioni', 'Kiasi: TZS 3,000,000');
    await expectAccessible(phone);
    await phone.getByRole('button', { name: 'ndio', exact: true }).click();
    await phone.getByText('Invoice imeundwa kwa mafanikio.').waitFor();
    const invoice = invoiceOf('INV-7041');
    const billed = records.routes.find(({ id }) => id === invoice?.route_id)?.route_number;
    deepEqual([billed, invoice?.invoice_name, invoice?.unpaid_amount], [number, 'QIM TRANSPORT', 3_000_000]);

    // The customer paid 3,000,000 plus 18% VAT.
    await say(phone, 'Lipa invoice INV-7041 kiasi 3540000 benk Kilimo TZS', 'Kiasi: TZS 3,000,000');
    await phone.getByRole('button', { name: 'ndio', exact: true }).click();
    await phone.getByText('Malipo yamerekodiwa kwa mafanikio.').waitFor();
    equal(invoiceOf('INV-7041')?.status, 'paid');
  });

  await step("on a desktop, a customer's invoices are each paid once, despite a lost answer and a reload", async () => {
    const owed = records.invoices.filter(
      ({ customer_name, unpaid_amount }) => customer_name === 'Twiga Tiles' && unpaid_amount > 0,
    );
    const [first, second, third] = owed.map(({ invoice_number }) => invoice_number);
    const booked = service.live.bookings.length;
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'Accountant');
    const open = () => page.getByRole('menuitem', { name: 'Assistant' }).click();
    await open();
    await say(page, 'Lipa invoice zote za Twiga Tiles kutoka QIM', 'Thibitisha kwa ndio kuanza malipo ya kwanza');
    await say(page, 'ndio', `Malipo 1/${owed.length}: ${first}`);
    service.faults.add({ path: '/transactions', fault: { kind: 'lost reply' } });
    await say(page, 'ndio', `Malipo 2/${owed.length}: ${second}`);
    service.faults.clear();
    await page.reload();
    await open();
    await say(page, 'ndio', `Malipo 3/${owed.length}: ${third}`);
    await say(page, 'ghairi', `Malipo ya pamoja yamesitishwa: invoice 2 kati ya ${owed.length} zimelipwa.`);
    const paid = service.live.bookings.slice(booked).map(({ path }) => path.split('/').at(-1));
    deepEqual(
      paid,
      owed.slice(0, 2).map(({ id }) => id),
    );
  });
};

export default test;
