import type { Page } from 'playwright-core';

import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { timePress } from './pageTimes';

const MODULES = [
  'Trips',
  'Expenses',
  'Invoices',
  'Suppliers',
  'Customers',
  'Trucks',
  'Bank Accounts',
  'Expense Payments',
  'Users',
  'Trailers',
];

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'CEO');
    await openModules(page);
    const devTools = await page.context().newCDPSession(page);
    const fast = await switchTabs(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 6 });
    const slow = await switchTabs(page);
    return {
      title: `Switching between two of ${MODULES.length} open module tabs`,
      lines: [
        ['From the press to the drawn module (aim: under 100 ms)', fast],
        ['The same on a processor slowed six times', slow],
      ],
    };
  } finally {
    await seat.close();
  }
};

async function openModules(page: Page): Promise<void> {
  await page.getByRole('menuitem', { name: 'Modules' }).click();
  for (const title of MODULES) {
    await page.getByPlaceholder('Search modules by name…').fill(title);
    await page.getByRole('button', { name: title, exact: true }).first().click();
    await page.getByRole('tab', { name: title, exact: true, selected: true }).waitFor();
    await page.getByRole('button', { name: 'Back to module list' }).click();
  }
}

async function switchTabs(page: Page): Promise<string> {
  const times: number[] = [];
  for (let round = 0; round < 3; round += 1) {
    for (const title of MODULES) {
      const tab = page.getByRole('tab', { name: title, exact: true });
      times.push(await timePress(tab));
    }
  }
  return `${median(times).toFixed(0)} ms, at worst ${Math.max(...times).toFixed(0)} ms`;
}

export default bench;
