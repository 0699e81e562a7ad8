/*
 * Records one repair bill for each of three trucks in a single batch, lets two of the three
 * submissions go wrong, and then retries. The first step leaves one bill refused and one stored
 * without a confirmation, both still in the form. The second step posts that same form again and
 * expects the books to hold three bills, so it can't run without the first.
 */
import { deepEqual } from 'node:assert/strict';

import { formatLocalYmd } from '@/core/time/deviceDay';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const page = await openApp();
  const { faults } = service;
  const { records } = service.live;
  const lastMonth = new Date();
  // Day 0 is the last day of the previous month, also across a year: from 15 January this gives 31
  // December. The bills use that month because they take their dates from routes started in it.
  lastMonth.setDate(0);
  const month = formatLocalYmd(lastMonth).slice(0, 7);
  const started = records.routes.filter(({ start_date }) => start_date.startsWith(month));
  // The set removes repeated plates, since a truck may have started several routes in the month.
  const plates = [...new Set(started.map((route) => route.truck_registration_number))].slice(0, 3);
  const supplier = records.suppliers.find(({ supplier_type }) => supplier_type === 'Tyres');
  if (!supplier || plates.length < 3) throw new Error('The review service has too few records.');
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  // Reduces each expense to the compared values and sorts them, so the order of booking doesn't
  // matter. Expected lists must be sorted the same way.
  const booked = () =>
    records.expenses
      .filter(({ description }) => description === 'Tyre repair')
      .map((row) => [row.truck_registration_number, row.supplier_id, row.total_amount, row.expense_date.slice(0, 7)])
      .sort();
  // Two pieces at 45,000 make the 90,000 expected for each truck.
  const bill = (plate: string | undefined) => [plate, supplier.id, 90_000, month];

  await step("a month's bills are recorded together, and failed ones stay in the form with their reason", async () => {
    await signInAs(page, service, 'Accountant');
    await openModule(page, 'Suppliers');
    await page.getByPlaceholder('Search suppliers...').fill(supplier.supplier_name);
    await page.getByRole('button', { name: 'View Details' }).first().click();
    await press('Batch post (multi-truck)');
    await page.getByRole('textbox', { name: /^Month/ }).fill(month);
    for (const plate of plates) {
      await page.getByRole('textbox', { name: /^Trucks/ }).fill(plate);
      // Matching unpressed buttons only means that a click selects a route and can't undo an
      // earlier choice.
      await page.getByRole('button', { name: new RegExp(`^${plate} · Route start`), pressed: false }).click();
    }
    await press('Add selected (route start date)');
    await page.getByRole('combobox', { name: /^Expense type/ }).fill('Tyres');
    await page.getByRole('option').filter({ hasText: 'Tyres' }).first().click();
    await page.getByRole('textbox', { name: /^Qty/ }).fill('2');
    await page.getByRole('textbox', { name: /^Unit price/ }).fill('45000');
    await page.getByRole('textbox', { name: /^Description/ }).fill('Tyre repair');

    // Counts the submissions for both faults below. The first condition increments it and the
    // second only reads it, so they must be added in this order. Submission 1 succeeds, submission
    // 2 is refused with 422, and from submission 3 on the reply is lost, including any repeats.
    let sent = 0;
    const post = { path: '/expenses', method: 'POST' };
    faults.add({ ...post, fault: { kind: 'status', status: 422, message: 'Locked.' }, when: () => ++sent === 2 });
    faults.add({ ...post, fault: { kind: 'lost reply' }, when: () => sent > 2 });
    await press('Post batch');
    await answer(page, /3 line\(s\) will be posted.*TZS 90,000/s, 'Post');
    await answer(page, /Created 1 expense\(s\)\. Failed or unconfirmed 2:/);
    await page.getByRole('group', { name: 'Line 1' }).getByText('Locked.').waitFor();
    await page
      .getByRole('group', { name: 'Line 2' })
      .getByText(/It is not known whether this was saved/)
      .waitFor();
    // The third truck's bill is in the books although the form calls it unknown. Only the refused
    // one is missing.
    deepEqual(booked(), [bill(plates[0]), bill(plates[2])].sort());
  });

  await step('a retry books the remaining bills without duplicates', async () => {
    // The conditions have no limit on their number of uses, so without this the retry would lose
    // its replies too.
    faults.clear();
    await agree(page, () => press('Post batch'), { asks: '2 line(s) will be posted', yes: 'Post' });
    await answer(page, /Created 2 supplier expense\(s\) — TZS 90,000 on each line/);
    await page.getByRole('button', { name: '+ Add expense', exact: true }).waitFor();
    // The message counts two bills, but one of them was already booked. Three rows in total prove
    // that the retry didn't store it again.
    deepEqual(booked(), plates.map(bill).sort());
  });
};

export default test;
