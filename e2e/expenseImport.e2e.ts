import { deepEqual } from 'node:assert/strict';
import { utils, write } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { drawSlip } from './kit/drawSlip';
import { say } from './kit/say';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { routes, expenses, suppliers } = service.live.records;
  const driven = routes.filter(({ status }) => status === 'closed').slice(0, 300);
  const countOf = (litres: number) => expenses.filter(({ item_number }) => item_number === litres).length;
  const lineOf = (at: number, figures: string) => {
    const { start_date = '', truck_registration_number = '' } = driven[at] ?? {};
    return `${start_date} ${truck_registration_number} Diesel ${figures}`;
  };

  await step('a sheet of 300 expenses is booked once, despite a reload and a second upload', async () => {
    const desktop = await openApp({ size: 'desktop' });
    await signInAs(desktop, service, 'Accountant');
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    const lines = driven.map((route, at) => [route.start_date, route.truck_registration_number, 4001 + at, 3000]);
    const book = utils.book_new();
    utils.book_append_sheet(book, utils.aoa_to_sheet([['DATE', 'TRUCK', 'LITERS', 'RATE'], ...lines]), 'March');
    const sheet = { name: 'Diesel.xlsx', mimeType: '', buffer: write(book, { type: 'buffer', bookType: 'xlsx' }) };
    await handOver(desktop, 'Ingiza gharama kutoka faili', 'Import expense', sheet);
    await desktop.getByText('✗ not posted: 300').waitFor();
    await say(desktop, 'diesel expense', '→ zinaweza kuchapishwa: 300');
    // Gives the device time to save the chat before the reload.
    await desktop.getByRole('menuitem', { name: 'Profile' }).click();
    await desktop.getByRole('heading', { name: 'Grace' }).first().waitFor();
    await desktop.reload();
    await desktop.getByRole('menuitem', { name: 'Assistant' }).click();
    service.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'lost reply' }, times: 2 });
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    // Waits for each hundred lines, because all 300 may take longer than `until` waits.
    for (const at of [99, 199, 299]) await until(() => countOf(4001 + at) > 0);
    await desktop.getByText('Hatuna uhakika kama zimerekodiwa 2:').waitFor();
    await desktop.getByRole('button', { name: 'ndio', exact: true }).click();
    await desktop.getByText('Ukaguzi umekamilika — posted: 300').waitFor();
    await handOver(desktop, 'Ingiza gharama kutoka faili', 'Import expense', sheet);
    await desktop.getByText('✓ posted OK: 300').waitFor();
    deepEqual(
      lines.filter((_, at) => countOf(4001 + at) !== 1),
      [],
    );
  });

  await step('a PDF and a photographed statement are booked on a phone', async () => {
    const paper = await openApp({ size: 'desktop' });
    await paper.setContent(`<pre>${lineOf(0, '5001 L 3,000 15,003,000')}</pre>`);
    const pdf = { name: 'fuel.pdf', mimeType: 'application/pdf', buffer: await paper.pdf() };
    const buffer = await drawSlip(paper, ['STATEMENT', lineOf(1, '502 L 3,000 1,506,000')]);
    const photo = { name: 'IMG_7.jpg', mimeType: 'image/jpeg', buffer };

    const phone = await openApp({ colorScheme: 'dark' });
    await signInAs(phone, service, 'Accountant');
    await phone.getByRole('tab', { name: 'Assistant' }).click();
    await handOver(phone, 'Ingiza gharama kutoka faili', 'Import expense', pdf);
    await phone.getByText('✗ not posted: 1,').waitFor();
    await say(phone, 'post zote', '→ zinaweza kuchapishwa: 1');
    await say(phone, 'ndio', 'Ukaguzi umekamilika — posted: 1');

    const { supplier_name = '', id } = suppliers.find(({ supplier_type }) => supplier_type === 'Fuel') ?? {};
    await handOver(phone, 'Pakia taarifa ya msambazaji', 'Supplier statement', photo);
    await phone.getByText('Ni statement ya supplier gani?').waitFor();
    await say(phone, supplier_name, `Supplier statement: ${supplier_name}`);
    await say(phone, 'post zote', `Supplier: ${supplier_name} (itaonekana chini ya supplier huyu)`);
    await phone.getByRole('button', { name: 'ndio', exact: true }).click();
    await phone.getByText('zitaonekana chini ya supplier huyu.').last().waitFor();
    deepEqual([countOf(5001), countOf(502)], [1, 1]);
    deepEqual(expenses.find(({ item_number }) => item_number === 502)?.supplier_id, id);
  });
};

async function handOver(
  page: Page,
  button: string,
  intent: string,
  file: { readonly name: string; readonly mimeType: string; readonly buffer: Buffer },
): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button }).click();
  await (await chooser).setFiles(file);
  await page.getByRole('button', { name: intent, exact: true }).click();
}

export default test;
