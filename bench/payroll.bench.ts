import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes, timePress, timeUntil } from './pageTimes';

const EMPLOYEES = 1_000;
const RUNS = 5;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    hireMore(seat.service.live.records);
    const figures: string[][] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      const page = await seat.openApp({ size: 'desktop' });
      await signInAs(page, seat.service, 'Accountant');
      const open = page.getByRole('button', { name: 'Pay salaries' }).first();
      await open.waitFor();
      await slowDown(await page.context().newCDPSession(page), rate);
      const opened = await timeUntil(open, '[role=checkbox]');
      const search = page.getByLabel('Search payroll by name, employee number, or truck');
      const keystroke = await timeKeystrokes(page, search, 'juma');
      await search.fill('');
      const selected: number[] = [];
      for (let run = 0; run < RUNS; run += 1) {
        selected.push(await timePress(page.getByRole('button', { name: 'Select All Eligible Employees' })));
        await page.getByRole('button', { name: 'Clear selection' }).click();
      }
      figures.push([opened.toFixed(0), keystroke, median(selected).toFixed(0)]);
      await page.close();
    }
    const labels = [
      'from "Pay salaries" to the first cards, ms',
      'from a keystroke in the search to its result, ms',
      'from "Select All Eligible Employees" to the drawn selection, ms',
    ];
    return {
      title: `The payroll of ${EMPLOYEES} employees, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

function hireMore({ hr }: Records): void {
  const active = hr.employees.filter(({ employment_status: status }) => status === 'active');
  for (let place = active.length; place < EMPLOYEES; place += 1) {
    const like = active[place % active.length];
    if (!like) throw new Error('The review service has no employees.');
    const id = `${like.id}-${place}`;
    hr.employees.push({ ...like, id, employee_code: `HB-${place + 5000}`, user_id: null });
    for (const { lines } of hr.periods) {
      const line = lines.find(({ employeeId }) => employeeId === like.id);
      if (line) lines.push({ ...line, employeeId: id });
    }
  }
}

export default bench;
