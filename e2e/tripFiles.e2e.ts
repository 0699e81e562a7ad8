import { deepEqual, equal, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';
import { read } from '@e965/xlsx';
import type { Locator } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp({ size: 'desktop' });
  const { routes, expenses } = service.live.records;
  const download = async (button: Locator) => {
    const [file] = await Promise.all([page.waitForEvent('download'), button.click()]);
    return readFile(await file.path());
  };

  await step('the trips that match the filters are exported', async () => {
    await signInAs(page, service, 'Tracking');
    const open = routes.find(({ status }) => status === 'open');
    const plate = open?.truck_registration_number ?? '';
    await page.getByPlaceholder(/^Search trip by customer/).fill(plate);
    const { Sheets } = read(await download(page.getByRole('button', { name: 'Export fleet trips Excel' })));
    equal(Sheets.Trips?.B2.v, plate);
    const [first = []] = await readPdfLines(
      await download(page.getByRole('button', { name: 'Export fleet trips PDF' })),
    );
    ok(first.includes(plate) && first.includes(`Filters: Status: open · Dates: all · Search: ${plate}`));
  });

  await step('a trip is exported with all its costs, also if its card has only just opened', async () => {
    const spent = routes.find(
      ({ id, status }) => status === 'open' && expenses.some(({ route_id }) => route_id === id),
    );
    await page.getByPlaceholder(/^Search trip by customer/).fill(spent?.trip_number ?? '');
    const trip = page.getByRole('button', { name: new RegExp(`^Trip ${spent?.trip_number}\\.`) });
    const row = page.locator('[data-row]').filter({ has: trip });
    await trip.click();
    const bytes = await download(row.getByRole('button', { name: 'Export Excel' }));
    const sheet = Object.values(read(bytes).Sheets)[0] ?? {};
    const costOf = (label: string) => {
      const [cell = ''] = Object.entries(sheet).find(([, { v }]) => v === label) ?? [];
      return sheet[cell.replace('A', 'B')]?.v;
    };
    const legs = routes.filter(({ trip_id }) => trip_id === spent?.trip_id).map(({ id }) => id);
    const lines = expenses.filter(({ route_id, is_qa }) => route_id && legs.includes(route_id) && !is_qa);
    deepEqual(
      [costOf('Route expenses'), costOf('Expense line count')],
      [lines.reduce((sum, { total_amount }) => sum + total_amount, 0), String(lines.length)],
    );
    ok((await readPdfLines(await download(row.getByRole('button', { name: 'Export PDF' })))).length > 1);
  });
};

export default test;
