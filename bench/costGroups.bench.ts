import { createSeed } from '../review-service/records/seed';
import { exportWeb } from '../scripts/exportWeb';
import { APP_FOLDER, openSeat, type Seat } from '../test/browser/openSeat';
import { signInAs } from '../test/browser/signIn';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { fillFleet, idOf } from './manyTrucks';
import { SLOWDOWN_FACTORS, slowDown, timeKeystrokes, timePress, timeUntil } from './pageTimes';
import { startSession } from './startSession';

const PEOPLE = 300;
const EMPLOYEES = 1000;
const TRUCKS = 400;
const SPEED = 100;

const bench: Bench = async () => ({
  title: `Cost groups: ${PEOPLE} employees added over a bad connection, and an editor with ${EMPLOYEES} employees and ${TRUCKS} trucks`,
  lines: [...(await fillGroups()), ...(await timePickers())],
});

async function fillGroups(): Promise<readonly [string, string][]> {
  const { service, headers } = await startSession();
  const { fetchCostGroup } = await import('@/hr/salary-costs/groups/costGroups');
  const { openedGroupSelection } = await import('@/hr/salary-costs/groups/costGroupDraft');
  const { saveCostGroupChanges } = await import('@/hr/salary-costs/groups/saveCostGroup');
  const token = headers.Authorization.replace('Bearer ', '');
  const { hr } = service.live.records;
  for (const group of hr.groups) group.members = [];
  const people = hr.employees.slice(0, PEOPLE);
  const opened = await Promise.all(hr.groups.map(({ id }) => fetchCostGroup(token, id)));
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  const shownAsSaved = await withFastClock(SPEED, () =>
    runInParallel(opened.length, opened.length, async (index) => {
      const group = opened[index];
      const own = people.filter((_, at) => at % opened.length === index);
      if (!group) return [];
      const employees = own.map(({ id, full_name: label }) => ({ id, label, code: '', sharePercent: '40' }));
      const entries = { ...openedGroupSelection(group), employees };
      for (let tries = 0; tries < 200; tries += 1) {
        const saved = await saveCostGroupChanges(token, group, entries).catch(() => null);
        if (saved) return own.map(({ id }) => ({ id, groupId: group.id }));
      }
      return [];
    }),
  );
  await service.close();

  const timesIn = (groupId: string, employeeId: string) =>
    hr.groups.find(({ id }) => id === groupId)?.members.filter((member) => member.employeeId === employeeId).length ??
    0;
  const shown = shownAsSaved.flat();
  const members = hr.groups.flatMap((group) => group.members);
  return [
    ['shown as saved', String(shown.length)],
    ['added twice', String(members.length - new Set(members.map(({ employeeId }) => employeeId)).size)],
    [
      'shown as saved, but not in the group',
      String(shown.filter(({ id, groupId }) => timesIn(groupId, id) === 0).length),
    ],
  ];
}

async function timePickers(): Promise<readonly [string, string][]> {
  await exportWeb(APP_FOLDER);
  const seat = await openSeat();
  try {
    fillLists(seat);
    const times: (readonly string[])[] = [];
    for (const rate of SLOWDOWN_FACTORS) times.push(await timeEditor(seat, rate));
    const labels = [
      'from "Create group" to the first rows, ms',
      'from a keystroke in a picker to its result, ms',
      'from "Select all matching" to the drawn selection, ms',
    ];
    return labels.map((label, index) => [label, times.map((each) => each[index]).join(' / ')]);
  } finally {
    await seat.close();
  }
}

function fillLists({ service }: Seat): void {
  const { records } = service.live;
  fillFleet(records, TRUCKS);
  const known = [...records.hr.employees];
  for (let number = known.length; number < EMPLOYEES; number += 1) {
    const like = known[number % known.length];
    if (!like) return;
    const code = `HB-${number + 1}`;
    records.hr.employees.push({ ...like, id: idOf('cccc', number), employee_code: code, user_id: null });
  }
}

async function timeEditor(seat: Seat, rate: number): Promise<readonly string[]> {
  const page = await seat.openApp({ size: 'desktop' });
  await signInAs(page, seat.service, 'HR Manager');
  await page.getByText('Pay salaries').first().click();
  await page.getByRole('button', { name: 'Advanced' }).first().click();
  await page.getByRole('button', { name: 'Shared costs' }).first().click();
  await page.getByRole('button', { name: 'Edit Yard' }).waitFor();
  await page.waitForLoadState('networkidle');
  await slowDown(await page.context().newCDPSession(page), rate);
  const rows = await timeUntil(page.getByRole('button', { name: 'Create group' }), '[role=checkbox]');
  const letter = await timeKeystrokes(page, page.getByRole('searchbox', { name: 'Search employees' }), 'kimaro');
  await page.getByRole('searchbox', { name: 'Search employees' }).fill('');
  await page.waitForTimeout(500);
  const all = await timePress(page.getByRole('button', { name: 'Select all matching employees' }));
  await page.context().close();
  return [rows.toFixed(0), letter, all.toFixed(0)];
}

export default bench;
