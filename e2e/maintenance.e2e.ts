import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { maintenance, trucks } = service.live.records;
  const [truck] = trucks;
  if (!truck) throw new Error('There are no trucks.');
  const openMaintenance = async (role: string) => {
    const page = await openApp();
    await signInAs(page, service, role);
    await openModule(page, 'Maintenance, service & tyres');
    return page;
  };

  await step('a service is approved, and its cost is booked once although the answer is lost', async () => {
    const officer = await openMaintenance('Maintenance Officer');
    await choose(officer, 'Truck or trailer', truck.registration_number);
    await officer.getByLabel('Description').fill('Engine oil 15W-40');
    await officer.getByLabel('Unit price').fill('12000');
    await choose(officer, 'Supplier', 'Fundi Truck Spares');
    await press(officer, 'Save service draft');
    await officer.getByText('Draft saved.', { exact: false }).waitFor();
    await press(officer, 'Submit for approval');
    await officer.getByText('Sent for approval. No money moved.').waitFor();
    equal(await officer.getByRole('button', { name: 'Approve', exact: true }).count(), 0);

    const accountant = await openMaintenance('Accountant');
    await press(accountant, 'History');
    await press(accountant, 'Search history');
    await accountant.getByRole('button', { name: /tap to review/ }).click();
    await press(accountant, 'Approve');
    await accountant.getByText('Approved. No expense yet.').waitFor();
    service.faults.add({ path: '/fleet/services', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press(accountant, 'Post expense once');
    await accountant.getByText('It is not known whether this was saved.', { exact: false }).waitFor();
    await press(accountant, 'Post expense once');
    await accountant.getByText('Already posted.', { exact: false }).waitFor();
    deepEqual(
      maintenance.services.map(({ status }) => status),
      ['posted'],
    );
  });

  await step('a tyre from the stock is fitted at the tapped position', async () => {
    const page = await openMaintenance('Admin');
    await choose(page, 'Truck or trailer', truck.registration_number);
    await press(page, 'Tyres');
    await page.getByRole('button', { name: 'Rear 2 right outer: Empty' }).click();
    await page.getByPlaceholder('Search serial, brand, or size').fill('stock');
    await page
      .getByRole('button', { name: /^TY-.* stock/ })
      .first()
      .click();
    await agree(page, () => press(page, 'Fit to selected position'), { asks: /Confirm fit/, yes: 'Confirm' });
    await page.getByText('Fit stored. No purchase or payment was created.').waitFor();
    await page.getByRole('button', { name: 'Rear 2 right outer: On vehicle' }).waitFor();
  });

  await step("a trailer's fault is reported for the trailer", async () => {
    const page = await openMaintenance('Admin');
    const [trailer] = service.live.records.trailers;
    await choose(page, 'Truck or trailer', `Trailer ${trailer?.registration_number}`);
    await press(page, 'Faults');
    await page.getByLabel('Fault description').fill('The lights are out');
    await press(page, 'Report fault');
    await page.getByText('Fault reported').waitFor();
    deepEqual(service.live.bookings.at(-1)?.body, {
      kind: 'trailer',
      trailer_id: trailer?.id,
      description: 'The lights are out',
      client_request_key: service.live.bookings.at(-1)?.key,
    });
  });

  await step('a breakdown is assigned, repaired and closed by a supervisor', async () => {
    const page = await openMaintenance('Admin');
    await press(page, 'Faults');
    const fault = maintenance.breakdowns.find(({ truck_id }) => truck_id);
    const card = page.getByRole('group', { name: new RegExp(`^${fault?.truckPlate}`) });
    await card.getByRole('combobox', { name: /^Assign to/ }).fill('Zuberi Malima');
    await page.getByRole('option', { name: /Zuberi Malima/ }).click();
    await card.getByRole('button', { name: 'Assign', exact: true }).click();
    await card.getByText('Helping now: Zuberi Malima').waitFor();
    await card.getByLabel('Update or repair details').fill('New tyre fitted');
    await card.getByRole('button', { name: /^Work completed/ }).click();
    await card.getByLabel('Supervisor close reason (required)').fill('The driver has no signal');
    await card.getByRole('button', { name: /^Supervisor close/ }).click();
    await card.waitFor({ state: 'detached' });
    equal(fault?.status, 'resolved');
  });
};

async function press(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).last().click();
}

async function choose(page: Page, field: string, text: string): Promise<void> {
  await page
    .getByRole('combobox', { name: new RegExp(`^${field}`) })
    .first()
    .fill(text);
  await page.getByRole('option').first().click();
}

export default test;
