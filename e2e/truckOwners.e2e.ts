/*
 * Checks the list of truck owners and its Excel export against figures worked out from the same
 * records by `ownersWithStatus` and `ownerFinances`. The steps share one page and build on each
 * other: the owner taken out of the export in the first step is still left out in the second,
 * which is why its active count is one lower. The last step checks the scroll position and the
 * inactive owners.
 */
import { deepEqual } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read, utils } from '@e965/xlsx';

import { ownerFinances, ownersWithStatus } from '../review-service/reports/ownerFinances';
import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { comesIntoSight } from './kit/comesIntoSight';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const owners = ownersWithStatus(records, 'active');
  const page = await openApp();
  // Waits for both numbers in one text: the owners that the search and status leave, and those of
  // them that will be exported.
  const counts = (found: number, active: number) =>
    page.getByText(`Owners found: ${found} · Active for list export: ${active}`).waitFor();

  await step('the chosen owners are exported with their totals', async () => {
    const [wanted] = owners;
    const namesakes = owners.filter(({ last_name }) => last_name === wanted?.last_name);
    // The excluded owner must not share the wanted last name. With Juma A, Salum B and Juma C, the
    // wanted owner is Juma A, Salum B is excluded, and `others` holds both Jumas, whom the search
    // by last name will find.
    const [excluded, ...others] = [...owners.filter((owner) => !namesakes.includes(owner)).slice(0, 1), ...namesakes];
    await signInAs(page, service, 'Admin');
    await openModule(page, 'Truck Owners');
    await counts(owners.length, owners.length);
    await page
      .getByRole('checkbox', { name: `In export: ${excluded?.full_name}` })
      .first()
      .click();
    await counts(owners.length, owners.length - 1);
    await expectAccessible(page);
    await page.getByPlaceholder('Search truck owner by name…').fill(wanted?.last_name ?? '');
    await counts(others.length, others.length);
    // The start date comes from the invoice halfway through the list, at index 5 of 11. The same
    // date goes to `ownerFinances`, so the screen and the expected sums cover one period.
    const from = records.invoices[Math.floor(records.invoices.length / 2)]?.invoice_date;
    await page.getByLabel(/^From\./).fill(from ?? '');

    const button = page.getByRole('button', { name: 'Export active Excel' });
    // The wait for the download begins together with the click, as a quick download could
    // otherwise be missed.
    const [file] = await Promise.all([page.waitForEvent('download'), button.click()]);
    const sheet = read(await readFile(await file.path())).Sheets.Owners;
    // `header: 1` returns each row as an array of cells, so the first row holds the headings and
    // the last one the totals.
    const rows = utils.sheet_to_json<unknown[]>(sheet ?? {}, { header: 1 });
    const outstanding = others.map((owner) => ownerFinances(records, owner, { from }).unpaid_invoices_amount);
    // Both lists are sorted, because this compares which owners are exported and not their order.
    deepEqual(
      rows
        .slice(1, -1)
        .map(([name]) => name)
        .sort(),
      others.map(({ full_name }) => full_name).sort(),
    );
    deepEqual(
      rows.at(-1)?.[3],
      outstanding.reduce((sum, amount) => sum + amount, 0),
    );
  });

  await step("owners are shown although another list couldn't load", async () => {
    await page.getByRole('button', { name: 'Clear search' }).click();
    service.faults.add({ path: '/reports/truck-owners', fault: { kind: 'status', status: 403 } });
    await page.getByRole('button', { name: 'Refresh Owners' }).click();
    await page
      .getByRole('alert')
      .getByText(/^Some owners may be missing/)
      .waitFor();
    await counts(owners.length, owners.length - 1);
    service.faults.clear();
    await page.getByRole('button', { name: 'Refresh Owners' }).click();
    await page.getByRole('alert').waitFor({ state: 'detached' });
  });

  await step('the list of owners keeps its position after an owner was opened', async () => {
    const drawn = page.getByRole('button', { name: /^Load owner report: / }).last();
    // The list may show more owners when the user comes back, so that we look for this name.
    const name = (await drawn.getAttribute('aria-label')) ?? '';
    // The full name is fixed here, because `drawn` would point to another owner once the list has
    // grown.
    const last = page.getByRole('button', { name, exact: true }).last();
    await last.click();
    await page.getByText('FULL TRUCK OWNER SUMMARY').waitFor();
    await page.goBack();
    await comesIntoSight(last);
    const inactive = ownersWithStatus(records, 'inactive').length;
    await page.getByRole('button', { name: 'Inactive', exact: true }).click();
    await counts(inactive, inactive);
  });
};

export default test;
