import { deepEqual, equal, notEqual, ok } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { paidOf } from '../review-service/records/hrPayroll';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, bankAccounts, suppliers } = service.live.records;
  const account = bankAccounts.find(({ account_name }) => account_name === 'SALARY ACCOUNT');
  const supplier = suppliers.find(({ available_amount }) => available_amount > 5_000_000);
  const period = hr.periods.findLast(({ step: taken }) => taken === 'approved');
  const unpaid = (period?.lines ?? []).flatMap((line) => {
    const installment = line.installments.find(({ label }) => label === '15th');
    const employee = hr.employees.find(({ id }) => id === line.employeeId);
    const isOpen = installment && employee && line.status === 'approved' && paidOf(installment) === 0;
    return isOpen ? [{ employee, installment, reach: employee.bank_account ?? employee.mobile_phone ?? '' }] : [];
  });
  const held = unpaid.filter(({ employee }) => employee.isHeld);
  // Two employees who share their names with others, so that only a phone or account number identifies them.
  const [first, second] = unpaid.filter(({ employee, reach }) => {
    const namesakes = hr.employees.filter(({ full_name }) => full_name === employee.full_name);
    return reach && !employee.isHeld && namesakes.length > 1;
  });
  if (!account || !supplier || !first || !second) throw new Error('The review service has no salaries to pay.');

  const open = async (page: Page) => {
    await page.getByText('Pay salaries').first().click();
    await page.getByRole('heading', { name: 'Record salary payment' }).waitFor();
  };
  const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
  const choose = async (page: Page, field: RegExp, typed: string) => {
    await page.getByRole('combobox', { name: field }).fill(typed);
    await page
      .getByRole('option', { name: new RegExp(typed) })
      .first()
      .click();
  };
  const loseNext = () =>
    service.faults.add({ path: '/hr/payroll/payments', method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
  const page = await openApp({ size: 'phone' });
  await signInAs(page, service, 'Clerk');
  await open(page);

  await step('half a salary is recorded once despite a lost answer, and the other half despite a reload', async () => {
    const half = Math.floor(first.installment.amount / 2);
    const rest = first.installment.amount - half;
    const before = account.current_balance;
    await choose(page, /^Employee/, first.reach);
    await choose(page, /^Bank account/, 'SALARY ACCOUNT');
    const amount = page.getByRole('textbox', { name: /^Amount to record now/ });
    await amount.fill(String(half));
    await press(page, 'Record these payments');
    await page.getByText('Preview the payment before recording it.').first().waitFor();
    await press(page, 'Preview salary payment');
    await page.getByText('Preview ready. No balance was changed.').first().waitFor();
    loseNext();
    await page.getByRole('button', { name: 'Record these payments' }).dblclick();
    await page
      .getByText(/^Payment recorded successfully\./)
      .first()
      .waitFor();
    equal(paidOf(first.installment), half);

    // Pressing the button again must not pay the rest without a new preview.
    await press(page, 'Record these payments');
    await page.getByText('Preview the payment before recording it.').first().waitFor();
    await page.reload();
    await open(page);
    await choose(page, /^Employee/, first.reach);
    await choose(page, /^Bank account/, 'SALARY ACCOUNT');
    equal(await amount.inputValue(), rest.toLocaleString('en'));
    await press(page, 'Preview salary payment');
    await page.getByText('Preview ready. No balance was changed.').first().waitFor();
    service.faults.add({ path: '/hr/payroll/payments', method: 'POST', fault: { kind: 'no answer' }, times: 1 });
    await press(page, 'Record these payments');
    await page.getByText(/being recorded\./).waitFor();
    await until(() => paidOf(first.installment) !== half);
    await page.reload();
    await open(page);
    await choose(page, /^Employee/, first.reach);
    // After the reload, the app looks up the payment by itself.
    await page
      .getByText(/^Payment recorded successfully\./)
      .first()
      .waitFor();
    deepEqual(
      [paidOf(first.installment), before - account.current_balance],
      [first.installment.amount, first.installment.amount],
    );
  });

  await step("a supplier's funds pay too, and a changed amount needs another preview", async () => {
    const before = supplier.available_amount;
    await press(page, 'Selected employees');
    await page.getByRole('textbox', { name: 'Search employees' }).fill(second.reach);
    await page.getByRole('button', { name: new RegExp(`^${second.employee.full_name} · ${second.reach}`) }).click();
    await press(page, 'Supplier');
    await choose(page, /^Supplier name/, supplier.supplier_name);
    await press(page, 'Preview salary payment');
    await page.getByText(/^Batch total/).waitFor();
    await page.getByRole('textbox', { name: /^Amount to record now/ }).fill('70000');
    await page.getByText('Preview again before recording. The amounts or source changed.').waitFor();
    await press(page, 'Preview salary payment');
    await page.getByText(/^Batch total TZS 70,000/).waitFor();
    await press(page, 'Record these payments');
    await page
      .getByText(/^Succeeded: /)
      .first()
      .waitFor();
    deepEqual([paidOf(second.installment), before - supplier.available_amount], [70_000, 70_000]);
    notEqual(second.installment.payments.at(-1)?.fundingSourceName, 'SALARY ACCOUNT');
  });

  await step('an existing expense can be linked to one salary batch, but not to the next', async () => {
    const before = supplier.available_amount;
    await press(page, 'Find an existing expense payment');
    const linked = page.getByRole('combobox', { name: /^Existing expense payment/ });
    await linked.fill('tyre');
    await page
      .getByRole('option', { name: / · TZS [\d,]+ · \d{4}-/ })
      .nth(1)
      .click();
    for (const batch of ['with the expense', 'without']) {
      await page.getByRole('textbox', { name: /^Amount to record now/ }).fill('1000');
      await press(page, 'Preview salary payment');
      await page.getByText(/^Batch total TZS 1,000/).waitFor();
      await press(page, 'Record these payments');
      await page.getByText(/^Batch total/).waitFor({ state: 'detached' });
      equal(await linked.inputValue(), '', batch);
    }
    const paid = second.installment.payments.slice(-2);
    deepEqual(
      [paid.map(({ linkedId }) => Boolean(linkedId)), before - supplier.available_amount],
      [[true, false], 1000],
    );
  });

  await step("typing a month doesn't clear the rest of the form", async () => {
    const reference = page.getByRole('textbox', { name: 'Batch reference' });
    await reference.fill('CHQ 12');
    const month = page.getByLabel(/^Month\./);
    await month.focus();
    await page.keyboard.type('09152026', { delay: 50 });
    await page.getByText(/^Payroll month: September 2026\./).waitFor();
    deepEqual([await month.inputValue(), await reference.inputValue()], ['2026-09-15', 'CHQ 12']);
  });

  await step('one press pays everybody except employees on hold', async () => {
    const desktop = await openApp({ size: 'desktop' });
    await signInAs(desktop, service, 'Clerk');
    await open(desktop);
    await press(desktop, 'All with a balance');
    await choose(desktop, /^Bank account/, 'SALARY ACCOUNT');
    await desktop.getByText(/^Selected [1-9]\d* · total/).waitFor();
    await press(desktop, 'Preview salary payment');
    const reason = desktop.getByText(/^Temporarily excluded by owner .* Pay stays off until identity is confirmed: /);
    ok((await reason.textContent())?.includes(held[0]?.employee.full_name ?? '-'));
    await desktop.getByRole('button', { name: /^Record only the others/ }).dblclick();
    await desktop
      .getByText(/^Salary payments recorded\./)
      .first()
      .waitFor();
    deepEqual(
      unpaid.filter(({ installment }) => paidOf(installment) < installment.amount),
      held,
    );
  });
};

export default test;
