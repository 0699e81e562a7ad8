/*
 * Drives the trips screen through one browser page and compares what it shows with the records in
 * `service.live.records`. An open route with expenses is chosen before the first step, and the
 * first four steps look at its card through the shared locators `search`, `trip` and `row`. The
 * steps must run in order, because the first one signs in and sets the status filter, and the
 * later ones go on from there. A fault or a blocked request is removed in the step that added it,
 * before the retry that has to succeed.
 */
import { equal, ok } from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { comesIntoSight } from './kit/comesIntoSight';
import { untilStored } from './kit/untilStored';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { routes, expenses, invoices } = service.live.records;
  // The route must be open to pass the "Open" filter, and must have an expense because later steps
  // wait for a cost that begins with a digit from 1 to 9.
  const route = routes.find(
    ({ id, status, route_type }) =>
      status === 'open' && route_type === 'going' && expenses.some(({ route_id }) => route_id === id),
  );
  const { trip_number: number = '', truck_registration_number: plate = '', customer_name: customer = '' } = route ?? {};
  const search = page.getByPlaceholder(/^Search trip by customer/);
  const trip = tripCard(page, number);
  // Texts and buttons are looked up inside the `data-row` element that holds this trip's card, so
  // that another trip's amounts can't satisfy a check. A locator searches anew on each use, so it
  // still works after a reload.
  const row = page.locator('[data-row]').filter({ has: trip });

  await step('a dispatcher finds a trip by its truck, customer and status', async () => {
    await signInAs(page, service, 'Tracking');
    // The plate is typed without spaces and in lower case: "T 123 ABC" becomes "t123abc", and the
    // search has to find the trip all the same.
    for (const text of [plate.replaceAll(' ', '').toLowerCase(), customer]) {
      await search.fill(text);
      await trip.waitFor();
    }
    await page.getByRole('button', { name: 'Closed', exact: true }).click();
    await trip.waitFor({ state: 'detached' });
    await page.getByText(/^Showing: Closed trips only \(\d+\)/).waitFor();
    await page.getByRole('button', { name: 'Open', exact: true }).click();
  });

  await step("a trip's details show its routes with their costs and income", async () => {
    await trip.click();
    const details = row.getByRole('button', { name: /View details$/ }).first();
    // The pattern needs a first digit from 1 to 9, so a cost of 0 doesn't end the wait.
    await row
      .getByText(/Matumizi: [1-9]/)
      .first()
      .waitFor();
    await details.focus();
    await page.keyboard.press('Enter');
    const spent = await amountOf(row, 'Total expenses:');
    // All three amounts come from the screen here; the next line ties the expenses to the records,
    // leaving out those marked `is_qa`.
    equal(await amountOf(row, 'Profit:'), (await amountOf(row, 'Total income:')) - spent);
    equal(spent, sum(expenses.filter(({ route_id, is_qa }) => route_id === route?.id && !is_qa)));
    await row.getByRole('tab', { name: 'Summary' }).click();
    await row.getByText(/^Loading cargo · .* · Confirmed$/).waitFor();
  });

  await step("amounts that couldn't load aren't shown as zero", async () => {
    service.faults.add({ path: '/expenses', fault: { kind: 'status', status: 500 } });
    await page.reload();
    await search.fill(plate);
    await trip.click();
    await row.getByRole('alert').waitFor();
    await row
      .getByText(/Matumizi: Checking…/)
      .first()
      .waitFor();
    service.faults.clear();
    await row.getByRole('button', { name: 'Retry' }).click();
    await row
      .getByText(/Matumizi: [1-9]/)
      .first()
      .waitFor();
  });

  await step('without a network, the cached trips are shown and marked as such', async () => {
    // The device caches the trips at the very end of a load.
    await untilStored(page, 'qim_trips_screen_snapshot');
    // Just the trips request is aborted, as the page itself still has to load.
    await page.route('**/api/trips?*', (request) => request.abort());
    await page.reload();
    await search.fill(plate);
    await trip.waitFor();
    await page
      .getByRole('alert')
      .getByText(/^Showing last saved data/)
      .waitFor();
    await page.unroute('**/api/trips?*');
    await page.getByRole('button', { name: 'Retry' }).click();
    await page.getByRole('alert').waitFor({ state: 'detached' });
  });

  await step('on a phone, "View invoice" scrolls to the invoices', async () => {
    await page.setViewportSize({ width: 390, height: 844 });
    const billed = routes.find(
      ({ id, status }) => status === 'open' && invoices.some(({ route_id }) => route_id === id),
    );
    await search.fill(billed?.trip_number ?? '');
    await tripCard(page, billed?.trip_number ?? '').click();
    await page.getByRole('button', { name: 'View invoice' }).first().click();
    // Playwright calls an element visible even when it lies below the edge of the screen, so a
    // plain `waitFor` wouldn't prove that the page scrolled.
    await comesIntoSight(page.getByText(/^Invoices \(/).first());
  });
};

function tripCard(page: Page, number: string): Locator {
  // The dot after the number ends the match, so "Trip 12." doesn't also find "Trip 123.".
  return page.getByRole('button', { name: new RegExp(`^Trip ${number}\\.`) });
}

async function amountOf(row: Locator, label: string): Promise<number> {
  const text = await row.getByText(label, { exact: true }).locator('..').textContent();
  // "Total income:TZS 1,250,000" becomes 1250000. Text without an amount gives NaN, which can't
  // equal the sum from the records.
  return Number(text?.replace(/^.*TZS /, '').replaceAll(',', ''));
}

function sum(rows: readonly { readonly total_amount: number }[]): number {
  // Without rows the sum would be 0, and a screen that wrongly shows zero would pass.
  ok(rows.length > 0);
  return rows.reduce((total, row) => total + row.total_amount, 0);
}

export default test;
