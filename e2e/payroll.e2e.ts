import { deepEqual, equal, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { businessDay } from '@/core/time/businessTime';

import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const PLAN = '/hr/payroll/plan';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr } = service.live.records;
  const booked = (path: string) => service.live.bookings.filter((booking) => booking.path === path).length;
  const press = async (page: Page, name: string | RegExp) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name, exact: true }).first().click();
  };
  const openPayroll = async (page: Page, role: string) => {
    await signInAs(page, service, role);
    await page.getByText('Pay salaries').first().click();
    await page.getByRole('group', { name: 'Employees', exact: true }).waitFor();
  };
  const shownMonth = (page: Page) => page.getByLabel('Payroll month', { exact: true }).inputValue();

  await step('HR calculates and approves a month, despite a lost answer', async () => {
    const page = await openApp({ size: 'desktop' });
    await openPayroll(page, 'HR Manager');
    const known = hr.periods.length;
    await press(page, 'Next');
    await press(page, 'Next');
    await page.getByText('Not calculated').first().waitFor();
    const month = await shownMonth(page);
    await press(page, /^Payroll preparation/);
    await press(page, 'Prepare all ready');
    await page.getByText(/^Prepared \d+ employees\. Skipped/).waitFor();
    const period = hr.periods.at(-1);
    deepEqual([hr.periods.length, period?.month], [known + 1, month]);
    ok((period?.lines.length ?? 0) > 500);

    const status = `/hr/payroll/periods/${period?.id}/status`;
    await press(page, 'Mark reviewed');
    service.faults.add({ path: status, fault: { kind: 'lost reply' }, times: 1 });
    await press(page, 'Confirm Mark reviewed');
    await page.getByText(/wasn't confirmed\. Reviewed\./).waitFor();
    await press(page, 'Approve payroll');
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Confirm Approve payroll' }).dblclick();
    await page.getByText('Payroll approved. This is not a payment.').waitFor();
    deepEqual([period?.step, booked(status)], ['approved', 2]);
    await expectAccessible(page);
    await page.close();
  });

  await step("while another month is loading, the shown month can't be changed", async () => {
    const page = await openApp({ size: 'desktop' });
    await openPayroll(page, 'Accountant');
    const first = await shownMonth(page);
    await press(page, /^Payroll preparation/);
    service.faults.add({ path: PLAN, fault: { kind: 'slow', ms: 1500 }, times: 1 });
    await press(page, 'Next');
    await page.getByText(/^Still showing/).waitFor();
    ok(await page.getByRole('button', { name: 'Prepare all ready' }).isDisabled());
    ok(
      await page
        .getByRole('button', { name: /^Pay [A-Z]/ })
        .first()
        .isDisabled(),
    );
    await press(page, 'Previous');
    await page
      .getByRole('button', { name: /^Pay [A-Z]/, disabled: false })
      .first()
      .waitFor();
    await page.waitForTimeout(2000);
    equal(await shownMonth(page), first);
    equal(await page.getByText(/^Still showing/).count(), 0);
    await page.close();
  });

  await step("on a phone, the remaining lines are approved, and one employee's amount is corrected", async () => {
    const page = await openApp();
    await openPayroll(page, 'Accountant');
    const period = hr.periods.find(({ month }) => month === hr.monthCosts[0]?.month);
    const drafts = () => period?.lines.filter((line) => line.status === 'calculated') ?? [];
    const [draft] = drafts();
    const employee = hr.employees.find(({ id }) => id === draft?.employeeId);
    if (!period || !draft || !employee) throw new Error('The review service has no line that was left over.');
    const search = page.getByLabel('Search payroll by name, employee number, or truck');
    await search.fill(employee.employee_code);
    await page.getByRole('checkbox', { name: `Select ${employee.full_name}` }).click();
    await press(page, 'Payroll tools');
    await press(page, 'Owner-confirmed correction');
    await page.getByText(`Selected: ${employee.employee_code} ${employee.full_name}`).waitFor();
    await press(page, 'advance');
    await page.getByLabel('Confirmed amount').fill('12,500');
    await press(page, 'Save confirmed value');
    await page.getByText('Record why the owner confirmed this value.').waitFor();
    await page.getByLabel('Owner confirmation note').fill('Paid back in cash');
    await press(page, 'Save confirmed value');
    await page.getByText(/^Owner-confirmed value saved/).waitFor();
    const [correction] = period.corrections;
    deepEqual([correction?.employeeId, correction?.field, correction?.newValue], [employee.id, 'advance', 12_500]);

    await search.fill('');
    const left = drafts().length;
    await press(page, /^Payroll preparation/);
    await press(page, 'Select visible calculated draft lines');
    service.faults.add({ path: `${PLAN}/approve-lines`, fault: { kind: 'status', status: 422 }, times: 1 });
    await press(page, 'Approve selected draft lines');
    await page.getByText(`Selected draft lines: ${left}.`, { exact: false }).waitFor();
    await press(page, 'Confirm Approve selected draft lines');
    await page.getByRole('alert').filter({ hasText: /\w/ }).last().waitFor();
    equal(drafts().length, left);
    await press(page, 'Confirm Approve selected draft lines');
    await page.getByText(`Approved ${left} payroll line(s). This is not a payment.`).waitFor();
    equal(drafts().length, 0);
    await page.close();
  });

  await step('a salary is paid in two parts, and the first payment is reversed', async () => {
    const page = await openApp();
    await openPayroll(page, 'Accountant');
    await press(page, '15th installment');
    const pay = page.getByRole('button', { name: /^Pay [A-Z]/ });
    const payable = page.getByRole('group', { name: /^HB-/ }).filter({ has: pay }).nth(1);
    const [code] = (await payable.getAttribute('aria-label'))?.split(' ') ?? [];
    const card = page.getByRole('group', { name: new RegExp(`^${code} `) });
    const employee = hr.employees.find(({ employee_code }) => employee_code === code);
    const month = hr.periods.find((each) => each.month === businessDay().slice(0, 7));
    const line = month?.lines.find(({ employeeId }) => employeeId === employee?.id);
    const installment = line?.installments.find(({ label }) => label === '15th');
    if (!installment) throw new Error(`${code} has no first installment.`);
    await card.getByRole('button', { name: /^Pay / }).click();
    await page.getByRole('textbox', { name: /^Pay now/ }).fill('5000');
    const method = employee?.payout_method === 'cash' ? 'Bank' : 'Cash';
    const methods = page.getByRole('group', { name: /^Payment method/ });
    await methods.getByRole('button', { name: method }).click();
    await press(page, 'Change account');
    await page.getByRole('combobox', { name: /^Bank account/ }).fill('operations');
    await page.getByRole('option', { name: /operations/ }).click();
    const record = async () => {
      await press(page, 'Review Payment');
      await press(page, 'Confirm and record salary payments');
      await page.getByText('Payment recorded', { exact: true }).waitFor();
    };
    // The next review has to wait for the new balance.
    service.faults.add({ path: PLAN, fault: { kind: 'slow', ms: 1500 }, times: 1 });
    await record();
    const [part] = installment.payments;
    deepEqual(
      [part?.amount, part?.method, part?.fundingSourceName],
      [5000, method.toLowerCase(), 'HARBO LOGISTICS operations'],
    );
    await record();
    deepEqual(
      installment.payments.map(({ amount }) => amount),
      [5000, installment.amount - 5000],
    );

    // A payment can still be reversed later.
    await press(page, 'Done');
    await press(page, 'Payment history');
    await page.getByRole('textbox', { name: 'Reason for reversal' }).fill('The wrong employee');
    const payment = page.getByRole('group', { name: /^Payment of/ }).filter({ hasText: 'TZS 5,000 ' });
    await agree(page, () => payment.getByRole('button').click(), { asks: 'Reverse this payment?', yes: 'Reverse' });
    await page
      .getByText(/^The payment is reversed\./)
      .first()
      .waitFor();
    deepEqual(
      installment.payments.map(({ isReversed }) => isReversed),
      [true, undefined],
    );
    await page.getByRole('button', { name: 'Review Payment', exact: true }).waitFor();
    equal(await page.getByText(/^(Payment recorded|All selected installments are paid\..*)$/).count(), 0);
    await page.close();
  });

  await step('a payslip opens, and the export contains the listed employees', async () => {
    const page = await openApp({ size: 'desktop' });
    await openPayroll(page, 'Accountant');
    await page.getByLabel('Search payroll by name, employee number, or truck').fill('mechanic');
    await press(page, /^Payslip 15th of/);
    await page.getByRole('heading', { name: 'Payslip' }).waitFor();
    await press(page, 'Close');
    await press(page, /^Payroll totals/);
    const shown = /includes all (\d+) employees/.exec(
      (await page
        .getByText(/^Scope: current/)
        .last()
        .textContent()) ?? '',
    );
    for (const [button, format] of [
      ['PDF', 'pdf'],
      ['Excel', 'xlsx'],
    ] as const) {
      const [file] = await Promise.all([
        page.waitForEvent('download'),
        press(page, `${button} · Full monthly payroll`),
      ]);
      ok(file.suggestedFilename().endsWith(`-full.${format}`));
      await page.getByText(/The file contains the employees named above\./).waitFor();
    }
    const mechanics = hr.employees.filter(
      (each) => each.job_title === 'Mechanic' && each.employment_status === 'active',
    );
    equal(Number(shown?.[1]), mechanics.length);
    const inView = (label: string) =>
      page.waitForFunction((name) => {
        const box = document.querySelector(`[aria-label="${name}"]`)?.getBoundingClientRect();
        return box !== undefined && box.top > 0 && box.bottom < innerHeight;
      }, label);
    const drawn = page.getByRole('button', { name: /^Pay [A-Z]/ }).last();
    const label = (await drawn.getAttribute('aria-label')) ?? '';
    await press(page, label);
    await inView('Payment steps');
    await press(page, 'Cancel');
    await inView(label);
    await page.close();
  });

  await step("an installment's card opens the payment of its employees, and a month is prepared once", async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'HR Manager');
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    const card = page.getByRole('group', { name: '15th installment' });
    const [, people] = /Outstanding (\d+) /.exec((await card.textContent()) ?? '') ?? [];
    // The cards are always about the current month. While the list shows another month, they offer no payment.
    const month = page.getByLabel(/^Month/).first();
    const today = await month.inputValue();
    await month.fill('2025-12-01');
    await page.getByText(/The list below shows December 2025\./).waitFor();
    equal(await card.getByRole('button', { name: /^Pay / }).count(), 0);
    await month.fill(today);
    await press(page, 'Pay 15th installment');
    await page.getByText(`${people} employees. Amount`, { exact: false }).waitFor();
    await press(page, /^Payroll preparation/);
    await press(page, 'Prepare all ready');
    await page
      .getByRole('alert')
      .getByText(/^Nothing was prepared\./)
      .waitFor();
    await page.close();
  });

  await step('a shared cost is saved once although the answer is lost', async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'HR Manager');
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await page.getByRole('group', { name: '15th installment' }).waitFor();
    await press(page, 'Advanced');
    await press(page, 'Mgao / Truck cost');
    const [group] = hr.groups;
    await press(page, `View amount sources for ${group?.name}`);
    await page.getByLabel(`New cost name for ${group?.name}`).fill('Boots');
    await page.getByLabel(`New cost amount for ${group?.name}`).fill('120,000');
    service.faults.add({ method: 'POST', path: '/hr/payroll-shared-costs', fault: { kind: 'lost reply' }, times: 1 });
    await press(page, `Add cost to ${group?.name}`);
    await page.getByText(`Boots added to ${group?.name}. No salary payment was recorded.`).waitFor();
    const boots = hr.monthCosts.filter(({ name }) => name === 'Boots');
    deepEqual(
      boots.map(({ amount, destination }) => [amount, destination]),
      [[120_000, group?.name]],
    );
    const before = group?.trucks.length ?? 0;
    await press(page, /^Remove T /);
    await press(page, `Save trucks for ${group?.name}`);
    await page.getByText(`Saved ${before - 1} trucks for ${group?.name}.`, { exact: false }).waitFor();
    equal(group?.trucks.length, before - 1);
    await page.close();
  });
};

export default test;
