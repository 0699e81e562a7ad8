import { deepEqual, equal, ok } from 'node:assert/strict';
import { read } from '@e965/xlsx';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr } = service.live.records;
  const press = async (page: Page, name: string | RegExp) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name, exact: true }).first().click();
  };
  const openEmployees = async (page: Page, role: string) => {
    await signInAs(page, service, role);
    await page.getByText('Pay salaries').first().click();
    await press(page, 'Wafanyakazi');
    await page.getByText(/^Filtered \d+ of/).waitFor();
  };
  const search = (page: Page, text: string) => page.getByPlaceholder('Search name, code, truck, or group').fill(text);
  const salaryPayments = (installment: string) =>
    hr.periods
      .flatMap(({ lines }) => lines.flatMap(({ installments }) => installments))
      .filter(({ label }) => label === installment)
      .flatMap(({ payments }) => payments).length;
  const named = (name: string) => hr.employees.filter(({ full_name }) => full_name === name);

  await step('an employee is added once despite a lost answer, and a refused salary is reported', async () => {
    const page = await openApp({ size: 'desktop' });
    await openEmployees(page, 'HR Manager');
    await press(page, 'Add Employee');
    await press(page, 'Save');
    await page.getByText('Full name is required.').first().waitFor();
    await page.getByLabel('Full name *').fill('Neema Kessy');
    // Opening the reports doesn't clear the form.
    await press(page, 'Ripoti');
    await press(page, 'Wafanyakazi');
    equal(await page.getByLabel('Full name *').inputValue(), 'Neema Kessy');
    await page.getByLabel(/^Base salary/).fill('450000');
    await page.getByLabel(/^Effective date/).fill('2026-01-01');
    await press(page, 'Monthly');
    await expectAccessible(page);
    service.faults.add({ method: 'POST', path: '/hr/employees', fault: { kind: 'lost reply' }, times: 1 });
    await press(page, 'Save');
    await page.getByText(/not known whether this was saved/).waitFor();
    equal(named('Neema Kessy').length, 1);
    const [added] = named('Neema Kessy');
    const salary = `/hr/employees/${added?.id}/salary`;
    service.faults.add({
      path: salary,
      fault: { kind: 'status', status: 422, message: 'Payroll is closed.' },
      times: 1,
    });
    await press(page, 'Save');
    await page.getByText('The employee was saved, but the salary was not. Payroll is closed.').waitFor();
    equal(named('Neema Kessy').length, 1);
    await press(page, 'OK');

    // The employee's card now shows the unsaved salary. After a lost answer, the app looks the salary up.
    equal(await page.getByLabel('New base salary (TZS)').inputValue(), '450,000');
    service.faults.add({ path: salary, fault: { kind: 'lost reply' }, times: 1 });
    await press(page, 'Save salary & schedule');
    await page.getByText(/^Saved TZS 450,000 from 2026-01-01\./).waitFor();
    deepEqual([added?.salaries.length, added?.schedule], [1, 'monthly']);
    await page.close();
  });

  await step('on a slow connection, changes are saved for the employee whose form is open', async () => {
    const page = await openApp({ size: 'desktop' });
    await openEmployees(page, 'HR Manager');
    await search(page, 'mechanic');
    const [first, second] = hr.employees
      .filter((each) => each.job_title === 'Mechanic' && each.employment_status === 'active')
      .sort((a, b) => a.full_name.localeCompare(b.full_name));
    if (!first || !second) throw new Error('The review service has too few mechanics.');
    const phones = [first.phone, second.phone];
    const path = `/hr/employees/${first.id}/profile`;
    service.faults.add({ path, fault: { kind: 'slow', ms: 2500 }, times: 3 });
    await page
      .getByRole('button', { name: `Hariri, ${first.full_name}` })
      .first()
      .click();
    await page
      .getByRole('button', { name: `View ${second.full_name}` })
      .last()
      .click();
    await press(page, 'Edit Employee');
    await page.waitForTimeout(3000);
    equal(await page.getByLabel('Full name *').inputValue(), second.full_name);
    await page.getByLabel(/^Phone/).fill('0712 345 678');

    await page
      .getByRole('button', { name: `View ${first.full_name}` })
      .first()
      .click();
    await press(page, 'Stay');
    await press(page, 'Save Changes');
    await page.getByText('Employee details saved.').first().waitFor();
    deepEqual([first.phone, second.phone], [phones[0], '0712 345 678']);

    // Only the employee who is open now can be deleted.
    await press(page, `View ${first.full_name}`);
    await page.getByRole('button', { name: 'Delete Employee' }).waitFor();
    await press(page, `View ${second.full_name}`);
    await page.getByRole('region', { name: second.full_name }).waitFor();
    await press(page, 'Delete Employee');
    await page.getByRole('group', { name: 'Delete Employee' }).getByText(second.employee_code).waitFor();
    await page.close();
  });

  await step('on a phone, a new employee is deleted, and one with a history is archived', async () => {
    const page = await openApp();
    await openEmployees(page, 'HR Manager');
    await search(page, 'Neema Kessy');
    await press(page, 'View Neema Kessy');
    await press(page, 'Delete Employee');
    await page.getByText('This employee has no history and can be deleted.').waitFor();
    await press(page, 'Delete Employee');
    await page.getByText(/^Delete Neema Kessy · HB-\d+\? This cannot be undone\.$/).waitFor();
    await page.getByRole('button', { name: 'Delete Employee' }).last().click();
    await page.getByText(/^Neema Kessy · HB-\d+ was deleted\.$/).waitFor();
    equal(named('Neema Kessy').length, 0);

    const guard = hr.employees.find((each) => each.job_title === 'Guard' && each.employment_status === 'active');
    if (!guard) throw new Error('The review service has no guard.');
    await search(page, guard.employee_code);
    await press(page, `View ${guard.full_name}`);
    await page.getByRole('region', { name: guard.full_name }).waitFor();
    await page.goBack();
    await press(page, `View ${guard.full_name}`);
    await press(page, 'Delete Employee');
    await press(page, 'Archive / Deactivate');
    service.faults.add({ path: `/hr/employees/${guard.id}/archive`, fault: { kind: 'lost reply' }, times: 1 });
    await page.getByRole('button', { name: 'Archive / Deactivate' }).last().click();
    await page.getByText(/was archived\. Future payroll/).waitFor();
    equal(guard.employment_status, 'archived');
    await page.getByText('No employees match these filters.').waitFor();
    await press(page, 'Filter');
    await press(page, 'Archived');
    await page.getByText(`${guard.employee_code} · Guard · Archived`, { exact: false }).waitFor();
    await expectAccessible(page);
    await page.close();
  });

  await step('an allocation ends after a review of the changes', async () => {
    const page = await openApp({ size: 'desktop' });
    await openEmployees(page, 'HR Manager');
    const driver = hr.employees.find(({ truckId, employment_status }) => truckId && employment_status === 'active');
    if (!driver) throw new Error('The review service has no driver with a truck.');
    await search(page, driver.employee_code);
    const [file] = await Promise.all([page.waitForEvent('download'), press(page, 'Employee list as Excel')]);
    const { Sheets } = read(await file.path(), { type: 'file' });
    const codes = JSON.stringify(Sheets.Employees).match(/HB-\d+/g);
    deepEqual([...new Set(codes)], [driver.employee_code]);
    await press(page, `More actions, ${driver.full_name}`);
    await press(page, 'Allocation');
    await press(page, 'Review end allocation');
    await page.getByText('Choose the date this allocation ends.').waitFor();
    await page.getByLabel('Unallocated from').fill('2026-12-31');
    await press(page, 'Review end allocation');
    service.faults.add({
      path: `/hr/employee-workspace/${driver.id}/end-direct`,
      fault: { kind: 'status', status: 422, message: 'The truck is on a trip.' },
      times: 1,
    });
    await press(page, 'Confirm end allocation');
    await page.getByText('The truck is on a trip.').waitFor();
    ok(driver.truckId);
    await press(page, 'Confirm end allocation');
    await page.getByText('Allocation ended. No salary payment or expense was created.').waitFor();
    equal(driver.truckId, null);
    await page.getByText('Current allocation: Not allocated').waitFor();
    await page.close();
  });

  await step("a notice opens the employee's record", async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'HR Manager');
    await page
      .getByRole('button', { name: /Notifications/ })
      .first()
      .click();
    const notice = page.getByText(/asks for a loan\./).first();
    const name = (await notice.textContent())?.replace(' asks for a loan.', '') ?? '';
    await notice.click();
    await page.getByRole('region', { name }).waitFor();
    equal(await page.getByRole('tab', { name: 'Deductions & Loans' }).getAttribute('aria-selected'), 'true');
    await expectAccessible(page);
    await page.close();
  });

  await step('on a small screen, the whole table is visible beside the open sidebar', async () => {
    const page = await openApp({ size: 'desktop' });
    await openEmployees(page, 'HR Manager');
    await page.setViewportSize({ width: 1024, height: 768 });
    await press(page, 'Expand sidebar');
    await page.getByRole('button', { name: 'Collapse sidebar' }).waitFor();
    const table = page.getByRole('group', { name: 'Employees, table' });
    ok(await table.evaluate(({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth));
    await page.close();
  });

  await step('an accountant pays two employees from the list', async () => {
    const page = await openApp();
    await openEmployees(page, 'Accountant');
    const boxes = page.getByRole('checkbox', { name: /, 15th TZS/ });
    await boxes.nth(1).waitFor();
    const labels = await boxes.evaluateAll((found) => found.slice(0, 2).map((box) => box.getAttribute('aria-label')));
    for (const name of labels) await page.getByRole('checkbox', { name: name ?? '', exact: true }).click();
    const names = labels.map((label) => label?.split(',')[0]);
    await press(page, 'Pay selected (2)');
    await press(page, 'Review Payment');
    const before = salaryPayments('15th');
    await press(page, 'Confirm and record salary payments');
    await page.getByText('Payroll card, totals and funding were refreshed from saved payments.').waitFor();
    equal(salaryPayments('15th'), before + 2);
    await press(page, 'Close');
    for (const name of names)
      await page
        .getByRole('button', { name: `View 15th receipt, ${name}` })
        .first()
        .waitFor();

    const second = salaryPayments('Second installment');
    await press(page, `Pay Month-end, ${names[0]}`);
    await press(page, 'Review Payment');
    await press(page, 'Confirm and record salary payments');
    await page.getByText('Payroll card, totals and funding were refreshed from saved payments.').waitFor();
    equal(salaryPayments('Second installment'), second + 1);
    await page.close();
  });
};

export default test;
