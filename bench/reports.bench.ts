import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { addTrips } from './manyTrips';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const ROWS = 10_000;
const ROWS_PER_TRIP = 5;
const RECORD_LONG_TASKS = `window.tasks = [];
new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' });`;
const LONGEST_TASK = 'Math.max(0, ...tasks.splice(0).map(({ duration }) => duration))';
/** Browsers report long tasks late, so that we wait this long before we read them. */
const TOLD_MS = 500;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const { records } = seat.service.live;
    addTrips(records, ROWS / ROWS_PER_TRIP, ROWS_PER_TRIP);
    for (const [index, expense] of records.expenses.entries()) records.expenses[index] = { ...expense, is_qa: false };
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Accountant');
    await openModule(page, 'Reports Center');
    const processor = await page.context().newCDPSession(page);
    await page.evaluate(RECORD_LONG_TASKS);
    const figures: number[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const change = page.getByRole('button', { name: 'Change Report' });
      if (await change.isVisible()) await change.click();
      const pressed = Date.now();
      await page.getByRole('button', { name: 'Expenses Report', exact: true }).click();
      await page.getByText('Loading report...').waitFor({ state: 'detached' });
      await page.getByText(`Records: ${ROWS.toLocaleString('en-US')}`).waitFor();
      const shown = Date.now() - pressed;
      await page.waitForTimeout(TOLD_MS);
      const waitForRows = await page.evaluate<number>(LONGEST_TASK);

      const asked = Date.now();
      const file = page.waitForEvent('download');
      await page.getByRole('button', { name: 'Export Excel' }).click();
      await file;
      const written = Date.now() - asked;
      await page.waitForTimeout(TOLD_MS);
      figures.push([shown, waitForRows, written, await page.evaluate<number>(LONGEST_TASK)]);
    }
    const labels = [
      'from the press on the report to its rows, ms',
      'longest delay of a tap meanwhile, ms (aim: 100)',
      'from "Export Excel" to the CSV file, ms',
      'longest delay of a tap meanwhile, ms (aim: 100)',
    ];
    return {
      title: `A report of ${ROWS} rows, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]?.toFixed(0)).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

export default bench;
