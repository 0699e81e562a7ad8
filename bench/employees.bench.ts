import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes, timePress, timeUntil } from './pageTimes';

const EMPLOYEES = 2_000;
const RUNS = 5;
const ROW = '[aria-label^="Fungua taarifa"]';

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillPayroll(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Accountant');
    await page.getByText('Pay salaries').first().click();
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      figures.push([await timeOpening(page), await timeSearch(page), await timeFilter(page)]);
    }
    const labels = [
      'from the press on the tab to the first rows',
      'from a keystroke in the search to its result',
      'from the press on a filter to its result',
    ];
    return {
      title: `${EMPLOYEES} employees, in milliseconds at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Adds copies of the existing employees and their payroll lines. */
function fillPayroll({ hr }: Records): void {
  const known = [...hr.employees];
  for (let number = known.length; number < EMPLOYEES; number += 1) {
    const employee = known[number % known.length];
    if (!employee) return;
    const id = `0b6f2d9c-cccc-4c3e-9d5e-${String(number).padStart(12, '0')}`;
    hr.employees.push({ ...employee, id, employee_code: `HB-${number}`, employment_status: 'active' });
    for (const { lines } of hr.periods) {
      const line = lines.find(({ employeeId }) => employeeId === employee.id);
      if (line) lines.push({ ...line, employeeId: id });
    }
  }
}

/** Reloads the page before each run, because the app keeps an opened panel in memory. */
async function timeOpening(page: Page): Promise<string> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    await page.reload();
    const tab = page.getByRole('button', { name: 'Wafanyakazi' });
    await tab.waitFor();
    await page.waitForTimeout(3000);
    // Hides the employees that are on the page already, so that only new rows count.
    await page.evaluate(`document.querySelectorAll('${ROW}').forEach((row) => row.setAttribute('aria-label', ''))`);
    times.push(await timeUntil(tab, ROW));
  }
  return median(times).toFixed(0);
}

async function timeSearch(page: Page): Promise<string> {
  const search = page.getByPlaceholder('Search name, code, truck, or group');
  const time = await timeKeystrokes(page, search, 'mechanic');
  await search.fill('');
  return time;
}

async function timeFilter(page: Page): Promise<string> {
  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    times.push(await timePress(page.getByRole('button', { name: 'Cash', exact: true })));
    await page.getByRole('button', { name: 'Clear filters' }).click();
    await page.waitForTimeout(300);
  }
  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  return median(times).toFixed(0);
}

export default bench;
