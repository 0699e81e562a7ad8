import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes, timeUntil } from './pageTimes';

const LEGS = 2_000;
const INVOICES = 20_000;
const RUNS = 3;
const MODULE = 'Going/return bila invoice';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillBooks(seat.service.live.records);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const openings: number[] = [];
      let page = await openCatalogue(seat, rate);
      for (let run = 1; ; run += 1) {
        const legs = page.getByRole('button', { name: MODULE, exact: true }).last();
        openings.push(await timeUntil(legs, '[aria-label="Create invoice for this route"]'));
        if (run === RUNS) break;
        // Opens the legs again, this time from the cached list.
        page = await openCatalogue(seat, rate);
      }
      const keystroke = await timeKeystrokes(page, page.getByPlaceholder(/^Mfano:/), 'T 12');
      await page.getByRole('button', { name: 'Futa vichujio / Clear filters' }).click();
      figures.push([median(openings).toFixed(0), keystroke, await timeSaving(page, rate)]);
    }
    const labels = [
      'from opening the legs to their first rows, ms',
      'from a keystroke in a filter to the drawn result, ms',
      'from "Save Invoice" to "Saved", ms',
    ];
    return {
      title: `${LEGS} legs without an invoice and ${INVOICES} invoices, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

function fillBooks({ routes, invoices }: Records): void {
  const [leg] = routes.filter(({ status }) => status === 'open');
  const [invoice] = invoices;
  if (!leg || !invoice) throw new Error('The review service has no records.');
  const trucks = routes.map(({ truck_registration_number, customer_name }) => ({
    truck_registration_number,
    customer_name,
  }));
  for (let place = 0; place < LEGS; place += 1) {
    const id = `0b6f2d9c-aaaa-4c3e-9d5e-${String(place).padStart(12, '0')}`;
    routes.push({ ...leg, ...trucks[place % trucks.length], id, route_number: `L-${place}`, invoice_number: null });
  }
  for (let place = invoices.length; place < INVOICES; place += 1) {
    invoices.push({ ...invoice, id: `old-${place}`, invoice_number: `OLD-${place}`, route_id: `old-${place}` });
  }
}

async function openCatalogue(seat: Seat, rate: number): Promise<Page> {
  const page = await seat.openApp({ size: 'desktop' });
  await signInAs(page, seat.service, 'Admin');
  await page.getByText('Modules', { exact: true }).first().click();
  await page.getByPlaceholder('Search modules by name…').fill(MODULE);
  await slowDown(await page.context().newCDPSession(page), rate);
  return page;
}

async function timeSaving(page: Page, rate: number): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    await page.getByRole('button', { name: 'Create invoice for this route' }).first().click();
    await page.getByText('Invoice person (auto from truck)').waitFor();
    await page.getByLabel('Invoice number').fill(`B-${rate}-${run}`);
    await page.getByLabel(/^Amount \(TZS\)/).fill('500000');
    times.push(await timeUntil(page.getByRole('button', { name: 'Save Invoice' }), '[role="alert"]'));
    while (await page.getByRole('dialog').isVisible()) {
      await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
      await page.waitForTimeout(1500);
    }
  }
  return median(times).toFixed(0);
}

export default bench;
