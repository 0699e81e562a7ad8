import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { records, bookings } = service.live;
  const route = records.routes.find(({ status, border_name }) => status === 'open' && border_name !== null);
  const { id = '', truck_registration_number: plate = '' } = route ?? {};
  const row = page.locator('[data-row]').filter({ hasText: plate });
  const press = (name: string) => row.getByRole('button', { name, exact: true }).click();
  const postedPlace = () => records.routes.find((each) => each.id === id)?.current_position;

  await step("a refused position isn't saved, and one with a lost answer is shown as the server saved it", async () => {
    await signInAs(page, service, 'Tracking');
    await openTracking(page);
    await page.getByPlaceholder('Search truck number…').fill(plate);
    // The search result moves the rows.
    await page.getByText('Records: 1', { exact: true }).waitFor();
    await press('Update position');
    const place = row.getByLabel('Town or place, e.g. Tunduma');
    await place.fill('CHALINZE');
    await press('Moving');
    const path = `/positions/${id}`;
    const refusal = { kind: 'status', status: 422, message: 'Post the border first.' } as const;
    service.faults.add({ path, fault: refusal, times: 1 });
    await press('Post position');
    await answer(page, 'Post the border first.');
    equal(await place.inputValue(), 'CHALINZE(moving)');
    service.faults.add({ path, fault: { kind: 'lost reply' }, times: 1 });
    await press('Post position');
    await answer(page, 'Not confirmed');
    equal(postedPlace(), 'CHALINZE(moving)');
    await row.getByText(/Posted position: CHALINZE\(moving\)/).waitFor();
  });

  await step('border and stage times are saved as typed', async () => {
    await press('More actions');
    await press('Add border');
    await press('Nakonde');
    await row.getByLabel(/^Arrived, time/).fill('06:30');
    await press('Add this border');
    await answer(page, 'Border added');
    await row.getByText(/NAKONDE · Arrived .*, 06:30 Tanzania/).waitFor();
    await press('Details');
    const departure = row.getByRole('group', { name: 'Departure', exact: true });
    await departure.getByLabel(/time in Tanzania/).fill('7:05');
    await departure.getByRole('button', { name: 'Save Departure' }).click();
    await answer(page, 'Use Tanzania time as HH:MM');
    await departure.getByLabel(/time in Tanzania/).fill('07:05');
    await departure.getByRole('button', { name: 'Save Departure' }).click();
    await answer(page, 'Departure recorded.');
    // The next save changes the departure that the server has saved.
    await page.reload();
    await openTracking(page);
    await page.getByPlaceholder('Search truck number…').fill(plate);
    await press('Details');
    equal(await departure.getByLabel(/time in Tanzania/).inputValue(), '07:05');
    deepEqual(
      bookings.slice(-2).map(({ method }) => method),
      ['POST', 'PUT'],
    );
  });

  await step("the positions of a customer's trucks are e-mailed", async () => {
    const [customer] = records.customers;
    const picker = page.getByPlaceholder('Customer (optional)…');
    await picker.fill(customer?.customer_name ?? '');
    await page.getByRole('option').first().click();
    await page.getByRole('button', { name: 'Email this customer Excel' }).click();
    await answer(page, `Excel for ${customer?.customer_name} was sent`);
    deepEqual(bookings.at(-1)?.body, { customer_id: customer?.id });
    await picker.fill('');
  });

  await step('the map finds a truck by its driver, and works without a mouse', async () => {
    await page.getByRole('button', { name: 'Live map' }).click();
    await page.getByPlaceholder('Search plate, driver, customer, or trip').fill(route?.driver_name ?? '');
    const truck = page.locator('[data-row]').getByRole('button').filter({ hasText: plate });
    await truck.focus();
    await page.keyboard.press('Enter');
    await page
      .getByRole('region', { name: 'Map of the trucks' })
      .getByText(/^Last seen: /)
      .waitFor();
  });

  await step("a customer sees only trucks with their own goods, and can't change anything", async () => {
    const own = await openApp();
    await signInAs(own, service, 'Customer');
    await openTracking(own);
    const { email } = accountWithRole(records.accounts, 'Customer');
    const customer = records.customers.find((each) => each.email === email);
    const trucks = records.routes.filter(
      ({ status, customer_id }) => status === 'open' && customer_id === customer?.id,
    );
    await own.getByText(`Records: ${trucks.length}`, { exact: true }).waitFor();
    equal(await own.getByRole('button', { name: /^(Update position|Add border|Post All)/ }).count(), 0);
  });
};

/** A phone has tabs, a desktop has a menu at the side. */
async function openTracking(page: Page): Promise<void> {
  const tab = page.getByRole('tab', { name: 'Tracking' });
  await tab
    .or(page.getByRole('menuitem', { name: 'Tracking' }))
    .first()
    .click();
}

export default test;
