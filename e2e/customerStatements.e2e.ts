import { deepEqual, equal } from 'node:assert/strict';
import { utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { drawSlip } from './kit/drawSlip';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const unbilled = records.routes.filter(({ invoice_number }) => !invoice_number);
  const customer = records.customers.find(
    ({ id }) => unbilled.filter(({ customer_id }) => customer_id === id).length >= 5,
  );
  const legs = unbilled.filter(({ customer_id }) => customer_id === customer?.id);
  const name = customer?.customer_name ?? '';
  const held = records.invoices.find(({ customer_id }) => customer_id === customer?.id);
  const line = (at: number) => [legs[at]?.start_date ?? '', legs[at]?.truck_registration_number ?? ''] as const;
  const billed = (start: string) =>
    records.invoices
      .filter(({ invoice_number }) => invoice_number.startsWith(start))
      .map((invoice) => [
        invoice.invoice_number,
        legs.findIndex(({ id }) => id === invoice.route_id),
        invoice.total_amount,
        invoice.total_amount_usd,
      ])
      .sort();

  await step("a workbook's invoices are created once, despite a lost answer and a colleague", async () => {
    const desktop = await openApp({ size: 'desktop' });
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    const sheet = utils.aoa_to_sheet([
      [`Invoice statement ${name}`],
      ['Invoice No', 'Date', 'Truck', 'Amount TZS', 'Amount USD'],
      [held?.invoice_number, held?.invoice_date, '', 1_000_000, ''],
      ['CS-701', ...line(0), 3_900_000, 1500],
      ['CS-702', ...line(1), 2_000_000, ''],
      ['CS-703', ...line(2), 3_000_000, ''],
      ['CS-704', ...line(3), '4,000,000', ''],
      ['TOTAL', '', '', 13_900_000, 1500],
    ]);
    const book = utils.book_new();
    utils.book_append_sheet(book, sheet, 'Statement');
    await handOver(desktop, 'june.xlsx', write(book, { type: 'buffer' }));
    // The assistant finds the customer's name in the file.
    await desktop.getByText(`• Hazijapost kwa ${name}: 4`).waitFor();
    await desktop.getByRole('button', { name: /^Unda invoice CS-701 / }).click();
    await desktop.getByText('Kiasi: USD 1,500 · TZS 3,900,000').waitFor();
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText(`Bado invoice 3 za ${name} hazijapost.`).waitFor();

    if (held && legs[2]) {
      records.invoices.push({ ...held, id: 'by a colleague', invoice_number: 'CS-703', route_id: legs[2].id });
    }
    await say(desktop, 'Tumekubaliana', 'nitazilinganisha na route');
    service.faults.add({ path: '/invoices', method: 'POST', fault: { kind: 'lost reply' } });
    await say(desktop, 'Post zisizokuwa', 'Statement yote imepost — hakuna iliyobaki.');
    service.faults.clear();
    deepEqual(billed('CS-70'), [
      ['CS-701', 0, 3_900_000, 1500],
      ['CS-702', 1, 2_000_000, 0],
      ['CS-703', 2, held?.total_amount, held?.total_amount_usd],
      ['CS-704', 3, 4_000_000, 0],
    ]);
  });

  await step('on a phone, files are only checked, and pasted invoices are created after a yes', async () => {
    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Accountant');
    await phone.getByRole('tab', { name: 'Assistant' }).click();
    const lines = [`${held?.invoice_number} 1,000,000`, `CS-801 ${line(4).join(' ')} 5,000,000`];
    const photo = await drawSlip(phone, lines, { tilt: 1 });
    await handOver(phone, `${name}.jpg`, photo);
    await phone.getByText(`• Hazijapost kwa ${name}: 1`).waitFor();
    await expectAccessible(phone);

    const paper = await openApp();
    await paper.setContent(`<pre>${lines.join('\n')}\nTotal amount 6,000,000</pre>`);
    await handOver(phone, `${name}.pdf`, await paper.pdf());
    await phone.getByText(`• Hazijapost kwa ${name}: 1`).nth(1).waitFor();
    equal(billed('CS-80').length, 0);

    // Cells copied from a spreadsheet are separated by tabs.
    const cells = [
      ['CS-702', 2_000_000],
      [held?.invoice_number, 1_000_000],
      ['CS-801', ...line(4), 5_000_000],
    ];
    const pasted = [`Statement ya invoice ${name}`, ...cells.map((row) => row.join('\t'))];
    await say(phone, pasted.join('\n'), `Statement ya invoice — ${name} (3)`);
    await say(phone, 'Tumekubaliana', 'nitazilinganisha na route');
    await say(phone, 'Post zisizokuwa', 'Statement yote imepost');
    deepEqual(billed('CS-80'), [['CS-801', 4, 5_000_000, 0]]);
  });
};

async function handOver(page: Page, name: string, buffer: Buffer): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  const prompt = page.getByRole('button', { name: 'Statement mteja' });
  const more = page.getByRole('button', { name: 'More', exact: true });
  await prompt.or(more).first().waitFor();
  if (await more.isVisible()) await more.click();
  await prompt.click();
  await (await chooser).setFiles({ name, mimeType: '', buffer });
  await page.getByRole('button', { name: 'Customer invoice statement' }).click();
}

async function say(page: Page, words: string, reply: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await page.getByRole('button', { name: 'Send message' }).click();
  await page.getByText(reply).last().waitFor();
}

export default test;
