/*
 * Works through the workspace of one truck, with a second one open beside it, and checks that its
 * costs stay right through failed reloads, corrections and a lost network. The truck is taken from
 * an unpaid expense, which the second step then edits. Expected costs are summed again from the
 * live records at each check, so a change made through the app counts at once. The steps share one
 * page and one truck, so each starts from the tab and data that the one before it left.
 */
import { equal, match, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read } from '@e965/xlsx';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp({ size: 'desktop' });
  // With two trucks open, the page may hold the same button for the one that isn't shown, so only
  // visible elements count.
  const button = (name: string) => page.getByRole('button', { name, exact: true }).and(page.locator(':visible'));
  const press = (name: string) => button(name).first().click();
  const tab = (name: string) => page.getByRole('tab', { name, exact: true }).click();
  const says = (text: string | RegExp) => page.getByText(text).and(page.locator(':visible')).first().waitFor();
  // Closes the message as well as waiting for it, so that its dialog doesn't cover the next click.
  const told = async (text: string) => {
    await says(text);
    await press('OK');
  };
  // The second step edits this expense, so it must be unpaid, not marked `is_qa`, and have both a
  // truck and a type.
  const expense = records.expenses.find(({ status, is_qa, truck_id, expense_type_id }) => {
    return status === 'unpaid' && !is_qa && truck_id && expense_type_id;
  });
  const truck = records.trucks.find(({ id }) => id === expense?.truck_id);
  const other = records.trucks.find(({ id }) => id !== truck?.id);
  // Stops at once if the records lack any of the three, and lets the code below use them without
  // further checks.
  ok(expense && truck && other);
  // A function and not a value, because the second step changes an amount and the total must
  // follow.
  const spent = () =>
    records.expenses
      .filter(({ truck_id }) => truck_id === truck.id)
      .reduce((sum, { total_amount }) => sum + total_amount, 0);
  // A sum of 1250000 is looked for as "TZS 1,250,000".
  const shownCosts = () => says(`Route expenses (TZS): TZS ${spent().toLocaleString('en-US')}`);
  const openTruck = async (plate: string) => {
    await page.getByPlaceholder('Search trucks...').and(page.locator(':visible')).fill(plate);
    await page.locator('[data-row]:visible').getByText(plate, { exact: true }).first().click();
    await page.getByRole('heading', { name: plate, exact: true }).waitFor();
  };

  await step('with two open trucks, a failed reload keeps all figures', async () => {
    await signInAs(page, service, 'Admin');
    await page.getByRole('menuitem', { name: 'Modules' }).click();
    await page.getByPlaceholder('Search modules by name…').waitFor();
    await openModule(page, 'Trucks');
    await openTruck(truck.registration_number);
    await shownCosts();
    await press('Ongeza lori nyingine');
    await openTruck(other.registration_number);
    await press(truck.registration_number);
    await shownCosts();
    // Unlike `button`, this selector also finds hidden buttons, so it waits for both trucks. The
    // faults below should hit a reload and not a first load that is still running.
    await page.waitForFunction(() => !document.querySelector('[aria-label="Hamisha Excel"][aria-disabled="true"]'));

    // Expenses can be requested for the truck or as a whole, so both paths have to fail.
    service.faults.add({ path: `/expenses/trucks/${truck.id}`, fault: { kind: 'status', status: 400 } });
    service.faults.add({ path: '/expenses', fault: { kind: 'status', status: 400 } });
    await press('Refresh');
    await page.getByRole('alert').waitFor();
    await shownCosts();
    // The old figures stay on the screen, but they can't be exported while the reload has failed.
    ok(await button('Hamisha Excel').isDisabled());
    service.faults.clear();
    await press('Jaribu tena');
    await page.getByRole('alert').waitFor({ state: 'detached' });
  });

  await step("a cost is found and corrected, and the truck's figures update", async () => {
    await tab('Expenses');
    const search = page.getByPlaceholder('Search type, name, narration, supplier…');
    await search.fill(expense.expense_name);
    await says(/^Route: \d+ match/);
    // Several expenses can have the same type, so the amount narrows the choice. The card is
    // looked up again on each use, which means the old amount has to stay in its text until "Save"
    // is clicked.
    const card = page
      .getByRole('group', { name: `Expense ${expense.expense_type_name}` })
      .filter({ hasText: expense.total_amount.toLocaleString('en-US') })
      .first();
    await card.getByRole('button', { name: 'Edit', exact: true }).click();
    await card.getByLabel('Amount').fill('9000000');
    await card.getByRole('button', { name: 'Save', exact: true }).click();
    await told('Expense updated.');
    equal(records.expenses.find(({ id }) => id === expense.id)?.total_amount, 9_000_000);
    // The total now contains 9,000,000 in place of the old amount, and the screen must show it
    // without a reload.
    await shownCosts();
    await search.fill('');
  });

  await step('a closed trip and its route are reopened from an expense', async () => {
    const closed = () => records.routes.filter(({ status }) => status === 'closed').length;
    const before = closed();
    // Collects the trips with at least one route that isn't closed. If trip A has a closed and an
    // open route and trip B only closed ones, the set holds A, so `ended` can only be a route of
    // B.
    const open = new Set(records.routes.flatMap(({ status, trip_id }) => (status === 'closed' ? [] : [trip_id])));
    const ended = records.routes.find(({ truck_id, trip_id }) => truck_id === truck.id && !open.has(trip_id));
    const past = records.expenses.find(({ route_id }) => route_id === ended?.id);
    ok(past);
    await page.getByPlaceholder('Search type, name, narration, supplier…').fill(past.expense_name);
    await page
      .getByRole('group', { name: `Expense ${past.expense_type_name}` })
      .filter({ hasText: past.total_amount.toLocaleString('en-US') })
      .getByRole('button', { name: 'Reopen route (optional)' })
      .click();
    // Reopening takes two confirmations: the route can't be opened while its trip is closed, so
    // the dialog then offers to reopen the trip.
    await page.getByRole('dialog').getByRole('button', { name: 'Reopen route' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Reopen trip' }).click();
    await told('Trip and route are open again. Expenses and payments were not changed.');
    // Exactly one route may change, even if the trip has other closed ones.
    equal(closed(), before - 1);
    // The first attempt was refused, as expected.
    service.live.refused.length = 0;
  });

  await step('a truck is deactivated, and its records of a period are exported', async () => {
    await tab('Overview');
    await agree(page, () => press('Deactivate'), { asks: 'Deactivate truck', yes: 'Deactivate' });
    await told('Truck is now inactive.');
    equal(records.trucks.find(({ id }) => id === truck.id)?.is_active, false);
    await page.getByLabel('Kutoka (From)').fill('2020-01-01');
    // After the period changes, the export stays disabled until the data of that period is loaded
    // with the next button.
    ok(await button('Hamisha Excel').isDisabled());
    await press('Pakia data ya kipindi');
    await says(/ndani ya kipindi From 2020-01-01/);
    const [download] = await Promise.all([page.waitForEvent('download'), press('Hamisha Excel')]);
    // The spaces of the plate become underscores: "T 123 ABC" is expected as "T_123_ABC" at the
    // start of the file name.
    match(download.suggestedFilename(), new RegExp(`^${truck.registration_number.replaceAll(' ', '_')}`));
    const { SheetNames: sheets } = read(await readFile(await download.path()));
    ok(sheets.includes('Summary') && sheets.some((name) => name.startsWith('Trip_')));
    // `shownCosts` adds up expenses of all dates, so the period has to be left before the next
    // step.
    await press('Wote');
  });

  await step('without a network, both trucks keep their figures', async () => {
    await page.context().setOffline(true);
    await press(other.registration_number);
    await page.getByRole('heading', { name: other.registration_number, exact: true }).waitFor();
    await press(truck.registration_number);
    await shownCosts();
    // The connection belongs to the whole browser context, so it is restored for whatever uses the
    // page next.
    await page.context().setOffline(false);
  });
};

export default test;
