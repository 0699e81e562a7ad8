import { deepEqual, equal, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read, utils } from '@e965/xlsx';

import { commandCenter } from '../review-service/reports/commandCenter';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const page = await openApp();
  const devtools = await page.context().newCDPSession(page);
  // The server's times are in UTC, three hours behind this device.
  await devtools.send('Emulation.setTimezoneOverride', { timezoneId: 'Africa/Dar_es_Salaam' });
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' });
  /** Waits until the refresh has ended. */
  const refresh = async () => {
    await button('Refresh fleet').click();
    await page.waitForFunction(() => !document.querySelector('[aria-label="Refresh fleet"][aria-disabled="true"]'));
  };
  const home = () => page.getByRole('tab', { name: 'Home' }).click();
  const { fleetIndex, lateTrips, expiringDocuments, longStops } = commandCenter(records, true);
  const moving = fleetIndex.filter(({ movement }) => movement === 'moving').length;

  await step("a fleet that couldn't load isn't shown as empty", async () => {
    service.faults.add({ path: '/command-center', fault: { kind: 'status', status: 404 }, times: 1 });
    await signInAs(page, service, 'Admin');
    await button('Moving —').waitFor();
    await button('Load fleet').click();
  });

  await step('each alert opens its record, and is then read', async () => {
    await button(`Moving ${moving}`).waitFor();
    await button(/^Needs attention \d/).click();
    const unread = page.getByText(/^Unread · /);
    await unread.first().waitFor();
    const before = await unread.count();
    const [trip] = lateTrips;
    await button(new RegExp(`Trip ${trip?.tripNumber} of `)).click();
    await page.getByRole('tab', { name: 'Menu', selected: true }).waitFor();
    // The list draws only the rows near the visible part.
    await page
      .locator('[data-row]')
      .filter({ hasText: `#${trip?.tripNumber}` })
      .waitFor();
    await home();
    equal(await unread.count(), before - 1);
    const paper = expiringDocuments.find(({ assetKind, reason }) => assetKind === 'truck' && reason === 'expired');
    await button(/^Documents \d/)
      .first()
      .click();
    await button(`Open document ${paper?.plate}`).first().click();
    await page.getByText(`Showing documents matching: ${paper?.plate}`).waitFor();
    await page.locator('[data-row]').filter({ hasText: paper?.documentName }).first().waitFor();
    await home();
  });

  await step('the list of stopped trucks keeps its search after a truck was opened', async () => {
    const stop = longStops.at(-1);
    await button(/^Stopped \d/)
      .first()
      .click();
    const list = page.getByRole('dialog', { name: 'Stopped trucks' });
    await list.getByRole('searchbox').fill(stop?.plate ?? '');
    await list.getByRole('button', { name: `Details ${stop?.plate}` }).click();
    await list.waitFor({ state: 'detached' });
    await page
      .locator('[data-row]')
      .filter({ hasText: stop?.plate })
      .filter({ hasText: 'Last known location' })
      .waitFor();
    await home();
    equal(await list.getByRole('searchbox').inputValue(), stop?.plate);
    await list.getByRole('button', { name: 'Close fleet list' }).click();
  });

  await step('unfinished checks are named, and a failed refresh keeps the figures', async () => {
    records.speedMonitor.unfinishedChecks.push('lateTrips');
    await refresh();
    await button('Late trips —').waitFor();
    await page.getByText('Some checks did not finish: late trips. An empty list here is not a clear day.').waitFor();
    records.speedMonitor.unfinishedChecks.length = 0;
    service.faults.add({ path: '/command-center', fault: { kind: 'status', status: 404 }, times: 1 });
    await refresh();
    await page
      .getByText(/^Command center could not be loaded/)
      .first()
      .waitFor();
    await button(`Moving ${moving}`).first().waitFor();
  });

  await step('the exported report contains only the chosen days', async () => {
    await refresh();
    await button('History and secondary analysis').click();
    const { fleetHistory } = commandCenter(records, true);
    const from = fleetHistory[5]?.at.slice(0, 10) ?? '';
    await page.getByLabel(/^From/).fill(from);
    const kept = fleetHistory.filter(({ at }) => at.slice(0, 10) >= from);
    const download = async (name: string) => {
      const [file] = await Promise.all([page.waitForEvent('download'), button(name).click()]);
      return { name: file.suggestedFilename(), bytes: await readFile(await file.path()) };
    };
    const workbook = await download('Excel');
    ok(/^harbo-operations-\d{14}\.xlsx$/.test(workbook.name), workbook.name);
    const { Sheets, SheetNames } = read(workbook.bytes);
    deepEqual(SheetNames, ['Summary', 'History', 'GPS signal', 'Delivery', 'Fuel', 'Follow-up']);
    const rowsOf = (name: string) => utils.sheet_to_json<unknown[]>(Sheets[name] ?? {}, { header: 1 });
    deepEqual(rowsOf('Summary')[3], ['Filters', `${from} to end not set`]);
    equal(rowsOf('History').length, kept.length + 1);
    equal(rowsOf('Fuel')[1]?.[2], 412.5);
    const [lines = []] = await readPdfLines((await download('PDF')).bytes);
    ok(lines.includes(`${from} to end not set`));
    ok(lines.join(' ').includes(`${kept[0]?.plate} ${kept[0]?.title}`));
  });

  await step("a new speed limit applies at once, and an empty one isn't sent", async () => {
    await button('Change speed monitoring').click();
    await page.getByLabel('Speed limit km/h').fill('');
    await button('Save speed monitoring').click();
    await page.getByText('Enter the limit in km/h, such as 80.').waitFor();
    await page.getByLabel('Speed limit km/h').fill('70');
    await button('Save speed monitoring').click();
    await page.getByText(/Limit 70 km\/h · Night 22:00–05:00/).waitFor();
    equal(records.speedMonitor.speedLimitKmh, 70);
  });
};

export default test;
