import { equal } from 'node:assert/strict';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  await signInAs(page, service, 'Admin');
  const { boards, customers } = service.live.records;
  const sent = (path: string) => service.live.bookings.filter((booking) => booking.path.startsWith(path)).length;

  await step('a truck is allocated, released and allocated again to the same customer', async () => {
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Truck allocation board');
    const card = page
      .getByRole('group')
      .filter({ has: page.getByRole('button', { name: /^Allocate T/ }) })
      .first();
    const plate = (await card.getAttribute('aria-label')) ?? '';
    const allocate = async () => {
      await page.getByRole('button', { name: `Allocate ${plate} to customer` }).click();
      await page.getByRole('combobox', { name: 'Customer' }).fill(customers[0]?.customer_name ?? '');
      await page.getByRole('option').first().click();
      await page.getByRole('textbox', { name: 'Pickup' }).fill('Dar es Salaam');
      await page.getByRole('textbox', { name: 'Destination' }).fill('Ndola');
      await page.getByRole('button', { name: `Save allocation ${plate}` }).click();
    };
    await allocate();
    await page.getByRole('button', { name: `Cancel allocation ${plate}` }).click();
    await allocate();
    await page.getByRole('button', { name: `Cancel allocation ${plate}` }).waitFor();
    equal(sent('/trucks/allocation-board/allocate'), 2);
  });

  await step('a charge is booked once although the answer is lost', async () => {
    await openModule(page, 'Cargo jobs / subcontracts');
    await page.getByRole('button', { name: /^CJ-0001/ }).click();
    const charge = page.getByRole('group', { name: 'Customer charge' });
    await charge.getByRole('textbox', { name: 'Quantity' }).fill('10');
    await charge.getByRole('textbox', { name: 'Customer rate' }).fill('300000');
    service.faults.add({ path: '/cargo-jobs', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await charge.getByRole('button', { name: 'Add customer line' }).click();
    await page.getByRole('button', { name: 'OK' }).click();
    await charge.getByRole('button', { name: 'Add customer line' }).click();
    await page.getByRole('dialog', { name: 'Saved once' }).getByRole('button', { name: 'OK' }).click();
    await page.getByText('revenue 93,000,000', { exact: false }).waitFor();
    equal(boards.cargoJobs.at(-1)?.charges.length, 2);
  });

  await step('a reminder is written for the chosen registration name', async () => {
    await openModule(page, 'Registration Name 360°');
    await page.getByRole('button', { name: 'HARBO LOGISTICS', exact: true }).click();
    await page.getByRole('button', { name: 'customers', exact: true }).click();
    await page.getByRole('button', { name: 'Remind me to collect' }).first().click();
    await page.getByText('Collection follow-up created. The invoice was not changed.').waitFor();
  });

  await step('a delivery note is printed from an invoice', async () => {
    await openModule(page, 'Invoices');
    await page.locator('[data-row]').first().getByRole('button', { name: 'Details' }).click();
    await page.getByRole('button', { name: 'Print Delivery Note' }).click();
    await page.getByText('Missing stored fields: consignee address. Nothing was invented.').waitFor();
    await page.getByRole('textbox', { name: 'Consignee address' }).fill('Plot 7, Ndola');
    const [file] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name: 'PDF', exact: true }).last().click(),
    ]);
    equal(/delivery_note_.*\.pdf$/.test(file.suggestedFilename()), true);
    if (process.env.KEPT_FILES) await file.saveAs(`${process.env.KEPT_FILES}/note.pdf`);
  });
};

export default test;
