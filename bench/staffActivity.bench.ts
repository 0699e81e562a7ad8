import type { Page } from 'playwright-core';

import type { Records } from '../review-service/records/records';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import type { Bench } from './figures';
import { median } from './median';
import { SLOWDOWN_FACTORS, slowDown } from './pageTimes';

const PEOPLE = 300;
const EVENTS = 5_000;
const RUNS = 5;
const FIRST_PEOPLE = ['Asha Kimaro', 'Baraka Komba'] as const;

const bench: Bench = async () => {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillDay(seat.service.live.records);
    const page = await seat.openApp({ size: 'desktop' });
    await signInAs(page, seat.service, 'Admin');
    await page.getByRole('navigation').getByText('Profile', { exact: true }).click();
    await page.getByRole('button', { name: 'Staff activity (by day)' }).waitFor();
    const processor = await page.context().newCDPSession(page);
    const figures: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) {
      await slowDown(processor, rate);
      figures.push(await timeDay(page));
    }
    const labels = ['from the press to the first rows', 'from the press on another person to their events'];
    return {
      title: `A day of ${PEOPLE} people and ${EVENTS} events, in ms, at normal speed / on a processor slowed six times`,
      lines: labels.map((label, index) => [label, figures.map((of) => of[index]).join(' / ')]),
    };
  } finally {
    await seat.close();
  }
};

function fillDay({ accounts, activityLogs }: Records): void {
  const [person] = accounts;
  const [event] = activityLogs;
  if (!person || !event) return;
  for (let number = accounts.length; number < PEOPLE; number += 1) {
    accounts.push({ ...person, id: `person-${number}`, first_name: `Person ${number}`, email: '', phone_number: '' });
  }
  const created_at = new Date().toISOString();
  activityLogs.length = 0;
  for (let number = 0; number < EVENTS; number += 1) {
    const user_id = accounts[number % PEOPLE]?.id ?? person.id;
    activityLogs.push({ ...event, id: `event-${number}`, user_id, created_at, summary_line: 'Work' });
  }
}

async function timeDay(page: Page): Promise<readonly string[]> {
  const [opened, chosen]: [number[], number[]] = [[], []];
  for (let run = 0; run < RUNS; run += 1) {
    opened.push(await timeTo(page, named('Staff activity (by day)'), named(FIRST_PEOPLE[0])));
    for (const name of FIRST_PEOPLE) chosen.push(await timeTo(page, named(name), '[aria-label^="Delete Work"]'));
    await page.getByRole('button', { name: 'Back to profile' }).click();
  }
  return [opened, chosen].map((times) => median(times).toFixed(0));
}

const named = (label: string) => `[aria-label="${label}"]`;

/** Time in ms from the press until a new element that matches `shown` is drawn. */
function timeTo(page: Page, pressed: string, shown: string): Promise<number> {
  return page.evaluate<number>(`new Promise((resolve) => {
    const old = document.querySelector('${shown}');
    const start = performance.now();
    document.querySelector('${pressed}').click();
    (function look() {
      const found = document.querySelector('${shown}');
      if (found && found !== old) setTimeout(() => resolve(performance.now() - start));
      else requestAnimationFrame(look);
    })();
  })`);
}

export default bench;
