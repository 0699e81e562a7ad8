import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { openModule } from '../test/browser/openModule';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import {
  LONG_TASK_REPORT_MS,
  LONGEST_TASK,
  RECORD_LONG_TASKS,
  SLOWDOWN_FACTORS,
  slowDown,
  timeUntil,
} from './pageTimes';

const TRUCKS = 40;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const name = giveTrucks(seat.service.live.records);
    const page = await seat.openApp();
    await signInAs(page, seat.service, 'Admin');
    await openModule(page, 'Truck Owners');
    const processor = await page.context().newCDPSession(page);
    await page.evaluate(RECORD_LONG_TASKS);
    const figures: number[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      await page.getByRole('button', { name: 'Clear period' }).click();
      const open = page.getByRole('button', { name: `Load owner report: ${name}` });
      const summary = await timeUntil(open, '[aria-label="Owner report"]');
      const year = new Date().getFullYear();
      await page.getByLabel(/^From\./).fill(`${year}-01-01`);
      await page.getByRole('button', { name: /^4\. Transaction details/ }).waitFor();
      const posted = await timeUntil(page.getByRole('tab', { name: 'Posted' }), '[aria-label="Line items"]');
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      await page.evaluate(LONGEST_TASK);
      const asked = Date.now();
      const file = page.waitForEvent('download');
      await page.getByRole('button', { name: 'Export full report PDF' }).click();
      await file;
      const printed = Date.now() - asked;
      await page.waitForTimeout(LONG_TASK_REPORT_MS);
      figures.push([summary, posted, printed, await page.evaluate<number>(LONGEST_TASK)]);
      await page.getByRole('button', { name: 'Change truck owner' }).click();
    }
    const labels = [
      'from the press on the owner to the summary, ms',
      'from the press on "Posted" to the lines of a year, ms',
      'from "Export full report PDF" to the file, ms',
      'longest delay of a tap meanwhile, ms (aim: 100)',
    ];
    return {
      title: `The report of an owner with ${TRUCKS} trucks, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]?.toFixed(0)).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Gives `TRUCKS` trucks to the first owner, and returns the owner's name. */
function giveTrucks({ owners, trucks }: Records): string {
  const [owner] = owners;
  if (!owner) return '';
  for (const [place, truck] of trucks.slice(0, TRUCKS).entries()) trucks[place] = { ...truck, owner_id: owner.id };
  return owner.full_name;
}

export default bench;
