import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { pickWorkbook, type SalaryLine } from '../test/browser/pickWorkbook';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes, waitToFind } from './pageTimes';

const ROWS = 1_000;
const RUNS = 5;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const { employees } = seat.service.live.records.hr;
    const lines = Array.from({ length: ROWS }, (_, at) => {
      const name = at % 10 === 0 ? `Unknown ${at}` : (employees[at % employees.length]?.employee_code ?? '');
      return [name, '', 400_000 + at * 100] as const;
    });
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'HR Manager');
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await page.getByRole('button', { name: 'Advanced', exact: true }).click();
    await page.getByRole('button', { name: 'Import', exact: true }).click();
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      const times: number[] = [];
      for (let run = 0; run < RUNS; run += 1) times.push(await timeRows(page, lines));
      const search = page.getByRole('combobox', { name: /^Choose the employee/ }).first();
      figures.push([median(times).toFixed(0), await timeKeystrokes(page, search, 'mwinyi')]);
      await search.fill('');
    }
    const labels = [
      'from the chosen file to the first rows',
      'from a keystroke in the search for an employee to its result',
    ];
    return {
      title: `A salary workbook of ${ROWS} rows, in milliseconds at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

/** Each workbook starts with a new name, which shows when the new rows are drawn. */
async function timeRows(page: Page, lines: readonly SalaryLine[]): Promise<number> {
  const name = `Unknown ${Date.now()}`;
  const chosenAt = await pickWorkbook(page, 'Upload Excel', [[name, '', 400_000], ...lines]);
  const row = `document.querySelector('[aria-label^="${name}"]')`;
  return (await waitToFind<number>(page, `${row} && Date.now()`)) - chosenAt;
}

export default bench;
