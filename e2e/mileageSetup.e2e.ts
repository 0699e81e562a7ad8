import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { until } from './kit/until';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, accounts, routes, trucks } = service.live.records;
  const { mileageSetup } = hr;
  const driver = accountWithRole(accounts, 'Driver');
  const truck = trucks.find(({ driver_id }) => driver_id === driver.id);
  const route = routes.find(({ truck_id }) => truck_id === truck?.id);
  if (!route) throw new Error('The driver is on no trip.');
  const { initial_location: from, final_location: to } = route;
  const settled = (page: Page) => page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
  const press = async (page: Page, name: string | RegExp) => {
    await settled(page);
    await page.getByRole('button', { name, exact: true }).click();
  };
  const loseReply = (path: string) =>
    service.faults.add({ method: 'POST', path, fault: { kind: 'lost reply' }, times: 1 });

  await step('the office creates a mileage template once although answers are lost', async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'HR Manager');
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await press(page, 'Advanced');
    await press(page, 'Mileage');
    const field = (name: string | RegExp) => page.getByRole('textbox', { name });
    await page.getByText(/^4 shown/).waitFor();
    await press(page, 'Save template');
    await page.getByText('Template name is required.').last().waitFor();

    await field(/^Template name/).fill('The way of the driver');
    // The answer is lost, but the app finds the new place in the list.
    loseReply('/mileage/locations');
    await field(/^Add a stored location/).fill('Kwa Mzee');
    await press(page, 'Add location');
    await page.getByText('Stored location Kwa Mzee. Added as a destination chip.').waitFor();
    equal(mileageSetup.places.filter(({ name }) => name === 'Kwa Mzee').length, 1);
    await press(page, 'Remove Kwa Mzee');
    // The user types the places without choosing an option. The app finds them on saving.
    await page.getByRole('combobox', { name: /^From \/ Origin/ }).fill(from);
    await page.getByRole('combobox', { name: /^To \/ Destination/ }).fill(to);
    await page.getByRole('combobox', { name: /^Expense allocation supplier/ }).fill('Mkuki');
    await page.getByRole('option', { name: /Mkuki/ }).first().click();
    await field(/^Stage \/ location name/).fill('Kupakia');
    await press(page, 'Percentage (%)');
    await field(/^Percentage of template total/).fill('62.5');
    await press(page, '+ Add stage');
    await field(/^Stage \/ location name/)
      .last()
      .fill('Kushusha');
    await field(/^Percentage of template total/)
      .last()
      .fill('37.5');
    await field(/^Template total/).fill('400000');
    await expectAccessible(page);
    loseReply('/mileage/templates');
    await page.getByRole('button', { name: 'Save template' }).dblclick();
    await page
      .getByText(/^Saved\. 1 pair\(s\) stored\./)
      .first()
      .waitFor();
    const stored = mileageSetup.templates.filter(({ name }) => name === 'The way of the driver');
    deepEqual(
      stored.map(({ total_amount, stages }) => [total_amount, ...stages.map(({ value }) => value)]),
      [[400_000, 62.5, 37.5]],
    );

    // The user opens another template during the save. That template must stay unchanged.
    await field(/^Template total/).fill('480000');
    service.faults.add({ method: 'PUT', path: '/mileage/templates', fault: { kind: 'held' } });
    await press(page, 'Save changes');
    const other = mileageSetup.templates[3];
    await page.getByRole('button', { name: `View / Edit ${other?.name}` }).click();
    await until(async () => (await field(/^Template name/).inputValue()) === other?.name);
    service.faults.clear();
    await page.getByText(/^Saved\. 1 pair\(s\) kept this template\./).waitFor();
    equal(await field(/^Template name/).inputValue(), other?.name);
    deepEqual([stored[0]?.total_amount, mileageSetup.templates.length], [480_000, 5]);

    // This driver gets more for stage 2, and is paid for waiting by the hour.
    const [, person] = hr.employees;
    await page.getByRole('combobox', { name: /^Driver/ }).fill(person?.employee_code ?? '');
    await page.getByRole('option').first().click();
    await field(/^Stage number/).fill('2');
    await field(/^Amount \(TZS\)/).fill('175000');
    await press(page, 'Save driver rate');
    await page.getByText('Driver-specific rate stored. Existing trip snapshots were not changed.').waitFor();
    deepEqual(
      mileageSetup.rates.map((rate) => [rate.templateId, rate.employeeId, rate.stage, rate.amount]),
      [[other?.id, person?.id, 2, 175_000]],
    );
    await press(page, 'Overstay settings');
    await field(/^Location name/).fill('Kasumbalesa');
    await press(page, 'Completed 24-hour periods');
    await press(page, 'Save overstay settings');
    await page.getByText('Kasumbalesa · Active · rate missing per hour').waitFor();
    await page.close();
  });

  await step("the driver requests the mileage of the new template's first stage", async () => {
    const own = hr.employees.find(({ user_id }) => user_id === driver.id);
    hr.mileage.splice(0, hr.mileage.length, ...hr.mileage.filter(({ employeeId }) => employeeId !== own?.id));
    const page = await openApp();
    await signInAs(page, service, 'Driver');
    await page.getByRole('tab', { name: 'Mileage' }).click();
    await page.getByText('Kupakia').first().waitFor();
    // The account that receives the money loads separately.
    await page.getByText('Default / Chaguo-msingi').waitFor();
    await page.getByRole('group', { name: 'Due now' }).getByRole('button').click();
    await page
      .getByRole('button', { name: /^(Submit|Send|Tuma)/ })
      .first()
      .click();
    await page.getByText('Mileage requested. It is not approved or paid.').waitFor();
    deepEqual(
      hr.mileage.filter(({ employeeId }) => employeeId === own?.id).map(({ amount, status }) => [amount, status]),
      [
        [300_000, 'requested'],
        [180_000, 'waiting'],
      ],
    );
  });
};

export default test;
