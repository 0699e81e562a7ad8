/*
 * Creates, changes and deactivates trucks and a trailer through the forms, and checks both the
 * screen and the stored records. The truck T 900 NEW carries the first four steps: it is created
 * with another truck's trailer, gets a new registration name, is deactivated, and is finally
 * counted in an export next to T 901 NEW. Those steps therefore can't be reordered. Some records
 * are changed directly in the service, as if a colleague had done it, to see what the app
 * overwrites and when it shows the change.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp();
  // Like `field` and `says`, this takes the last match in the document, since a form or dialog can
  // repeat a name that the page behind it also has.
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const field = (name: string) => page.getByLabel(name).last();
  const says = (text: string) => page.getByText(text, { exact: true }).last().waitFor();
  // Not every entry in this list has a `name`, so the others become empty text and keep their
  // place.
  const names = records.pickLists.registrationNames.map((row) => ('name' in row ? String(row.name) : ''));
  // Skips the first owner and takes two different ones: the second fills in the forms, the third
  // is the colleague's choice.
  const [, owner, colleaguesChoice] = records.owners;
  // Looks the truck up on each call, as it doesn't exist before the first step and changes
  // afterwards.
  const newTruck = () => records.trucks.find(({ registration_number }) => registration_number === 'T 900 NEW');
  const openRow = async (plate: string) => {
    // The short pattern fits the search fields of trucks and of trailers, so the last step can use
    // this function too.
    await page
      .getByPlaceholder(/^Search tr/)
      .last()
      .fill(plate);
    const row = page.locator('[data-row]:visible').filter({ hasText: plate });
    await row.getByRole('button', { name: 'Details' }).click();
  };

  await step("a new truck takes over another truck's trailer, and both show it at once", async () => {
    // The trailer has to be in use by an active truck, or the form wouldn't ask to remove it
    // there.
    const donor = records.trucks.find(({ trailer_id, is_active }) => trailer_id && is_active);
    ok(donor?.trailer_registration_number, 'No truck has a trailer.');
    const { trailer_id: trailerId, trailer_registration_number: trailer } = donor;
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Trucks');
    await press('+ Create truck');
    await pick(page, /^Brand \(truck\)/, 'Simba');
    await pick(page, /^Owner \(user\)/, owner?.full_name ?? '');
    await pick(page, /^Registration name/, names[0] ?? '');
    await field('Registration number (plate)').fill('T 900 NEW');
    await field('Truck value (number)').fill('150000000');
    await pick(page, /^Trailer \(optional\)/, trailer);
    await press('Remove & use here');
    // Waits until the field holds the trailer's plate; creating the truck earlier could send it
    // without the trailer.
    await page
      .getByLabel(/^Trailer \(optional\)/)
      .and(page.locator(`[value="${trailer}"]`))
      .waitFor();
    await press('Create truck');
    await answer(page, 'Truck T 900 NEW created.');
    deepEqual([newTruck()?.trailer_id, newTruck()?.truck_value], [trailerId, 150_000_000]);
    // The other truck must have lost its trailer on the screen too, without a reload in between.
    await openRow(donor.registration_number);
    await says('Trailer: -');
  });

  await step('a truck changes its registration name, and keeps the owner that a colleague chose', async () => {
    await openRow('T 900 NEW');
    await press('Edit owner & registration');
    // The record changes after the form was opened, so the form still holds the old owner. Saving
    // a new registration name must not write that owner back.
    Object.assign(newTruck() ?? {}, {
      owner_id: colleaguesChoice?.id,
      owner_display_name: colleaguesChoice?.full_name,
    });
    await pick(page, /^Registration name/, names[1] ?? '');
    // The transfer date is missing, so this attempt must be turned down before the date is filled
    // in.
    await press('Save changes');
    await answer(page, 'Choose owner and registration name.');
    await field('Transfer date (last day under old registration)').fill('2026-03-31');
    await press('Save changes');
    await answer(page, 'Truck owner and registration name updated.');
    await says(`Jina la usajili: ${names[1]}`);
    deepEqual([newTruck()?.registration_name, newTruck()?.owner_id], [names[1], colleaguesChoice?.id]);
  });

  await step("a deactivated truck stays so after a restart, and a reload shows a colleague's changes", async () => {
    await press('Deactivate');
    await answer(page, 'Deactivate', 'Deactivate');
    await answer(page, 'T 900 NEW is now inactive.');
    await says('Fleet status: Inactive');
    await page.reload();
    // The restarted page has to show what was saved here; the colleague's owner is expected only
    // after the module was reloaded.
    await openRow('T 900 NEW');
    await says('Fleet status: Inactive');
    await says(`Jina la usajili: ${names[1]}`);
    await page.getByRole('button', { name: 'Reload this module' }).click();
    await says(`Mwenye lori: ${colleaguesChoice?.full_name}`);
  });

  await step('an unconfirmed new truck is found in the list', async () => {
    await press('+ Create truck');
    await pick(page, /^Brand \(truck\)/, 'Simba');
    await pick(page, /^Owner \(user\)/, owner?.full_name ?? '');
    await pick(page, /^Registration name/, names[0] ?? '');
    await field('Registration number (plate)').fill('T 901 NEW');
    // The service saves the truck but its answer is lost, once. The app can't know the result and
    // has to say so.
    service.faults.add({ path: '/trucks', method: 'POST', times: 1, fault: { kind: 'lost reply' } });
    await press('Create truck');
    await answer(page, /The server may have saved truck T 901 NEW/);
    // The second click must find the saved truck instead of creating it again, which the count of
    // exactly 1 below confirms.
    await press('Create truck');
    await answer(page, /Plate: T 901 NEW/);
    await press('Hide');
    equal(records.trucks.filter(({ registration_number }) => registration_number === 'T 901 NEW').length, 1);
    // "NEW" matches the plates T 900 NEW and T 901 NEW, hence 2 records.
    await page.getByPlaceholder('Search trucks...').fill('NEW');
    await says('Records: 2');
    await press('Filters and exports');
    const [download] = await Promise.all([page.waitForEvent('download'), press('Export CSV')]);
    const lines = (await readFile(await download.path(), 'utf8')).split('\n');
    // One line of headings and one for each of the two trucks, with no line break at the end, as
    // that would make 4.
    equal(lines.length, 3);
    match(lines.find((line) => line.includes('T 900 NEW')) ?? '', /"inactive","0","0","0","0","0"$/);
  });

  await step("a trailer's value and then all its details are changed, and it is deleted", async () => {
    await openModule(page, 'Trailers');
    await press('+ Create trailer');
    await pick(page, /^Brand \(trailer\)/, 'Kibo');
    await pick(page, /^Owner \(user\)/, owner?.full_name ?? '');
    await pick(page, /^Registration name/, names[0] ?? '');
    await field('Registration number (plate)').fill('T 902 NEW');
    await press('Create trailer');
    await answer(page, 'Trailer created.');
    await openRow('T 902 NEW');
    // The value has its own button and is saved alone, before the full form is opened for the
    // other details.
    await field('Trailer value (number)').fill('45000000');
    await press('Save trailer value');
    await answer(page, 'Trailer value updated.');
    await says('Value: TZS 45,000,000');
    await press('Edit trailer');
    await field('Description').fill('For tanks');
    await press('Save changes');
    await answer(page, 'Trailer updated.');
    await press('Delete trailer');
    await press('Delete');
    await answer(page, 'Trailer deleted.');
    // The search still holds T 902 NEW, so 0 records means that this trailer is gone, not that
    // there are no trailers.
    await says('Records: 0');
  });
};

async function pick(page: Page, field: RegExp, text: string): Promise<void> {
  // Typing narrows the options. `hasText` looks for the text anywhere in an option and ignores
  // case, so a plate or name needs no escaping.
  await page.getByRole('combobox', { name: field }).last().fill(text);
  await page.getByRole('option').filter({ hasText: text }).first().click();
}

export default test;
