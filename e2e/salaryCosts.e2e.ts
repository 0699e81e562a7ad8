import { deepEqual, equal, ok } from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';

import { businessDay } from '@/core/time/businessTime';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, trucks, monthlyExpenses } = service.live.records;
  const loseReply = (path: string) =>
    service.faults.add({ method: 'POST', path, fault: { kind: 'lost reply' }, times: 1 });
  const press = (place: Page | Locator, name: string | RegExp) =>
    place.getByRole('button', { name, exact: true }).first().click();
  const openHr = async (page: Page, role: string, tab: string) => {
    await signInAs(page, service, role);
    await page.getByText('Pay salaries').first().click();
    await press(page, 'Advanced');
    await press(page, tab);
  };
  const monthStart = `${businessDay().slice(0, 7)}-01`;
  const [first, second] = trucks.filter(({ is_active }) => is_active);
  const free = hr.employees.filter(
    ({ id, truckId, employment_status, salaries }) =>
      !truckId &&
      employment_status === 'active' &&
      salaries.length > 0 &&
      !hr.groups.some(({ members }) => members.some(({ employeeId }) => employeeId === id)),
  );
  const [ada, ben, cleo] = free;
  if (!first || !second || !ada || !ben || !cleo) throw new Error('The review service has nobody to allocate.');

  await step('a cost group of each method is saved once as typed, despite a lost answer', async () => {
    const page = await openApp({ size: 'desktop' });
    await openHr(page, 'HR Manager', 'Shared costs');
    const panel = page.getByRole('group', { name: 'Shared Costs' });
    const shares = { Equal: null, Percentage: 'Percent', Weight: 'Weight', 'Fixed amount': 'Amount' } as const;
    for (const [method, field] of Object.entries(shares)) {
      await press(panel, 'Create group');
      await panel.getByRole('textbox', { name: 'Group name' }).fill(`By ${method}`);
      await press(panel, method);
      for (const { registration_number: plate } of [first, second]) {
        await panel.getByRole('searchbox', { name: 'Search trucks' }).fill(plate.replaceAll(' ', '-'));
        await panel.getByRole('checkbox', { name: new RegExp(`^${plate}`) }).click();
        const share = plate === first.registration_number ? '40.5' : '30';
        if (field) await panel.getByRole('textbox', { name: `${field} for ${plate}` }).fill(share);
      }
      await panel.getByRole('searchbox', { name: 'Search employees' }).fill(ada.employee_code);
      await panel.getByRole('checkbox', { name: new RegExp(ada.employee_code) }).click();
      await panel.getByRole('textbox', { name: /^Allocation share for/ }).fill('20');
      await press(panel, 'Preview employer-cost allocation');
      await panel.getByText(/^Before saving · /).waitFor();
      if (method === 'Percentage') loseReply('/hr/salary-cost-groups');
      await press(panel, 'Save Changes');
      await panel.getByText(`Saved By ${method} with 1 employee and 2 trucks.`, { exact: false }).waitFor();
      await press(panel, 'Back to groups');
    }
    const made = hr.groups.filter(({ name }) => name.startsWith('By '));
    deepEqual(
      made.map(({ method, trucks: own, members }) => [
        method,
        own.map((each) => each.percent ?? each.weight),
        members.map(({ employeeId, percent }) => [employeeId, percent]),
      ]),
      [
        ['equal', [null, null], [[ada.id, 20]]],
        ['percent', [40.5, 30], [[ada.id, 20]]],
        ['weight', [40.5, 30], [[ada.id, 20]]],
        ['fixed', [null, null], [[ada.id, 20]]],
      ],
    );
    deepEqual(
      made[3]?.members[0]?.fixed?.map(({ truckId, amount }) => [truckId, amount]),
      [
        [first.id, 40.5],
        [second.id, 30],
      ],
    );
    await expectAccessible(page);

    // After each change, the editor shows what the server has saved.
    const [one, other] = [first.registration_number, second.registration_number];
    const changes: readonly (readonly [string, Readonly<Record<string, string>>])[] = [
      ['By Equal', { [`Allocation share for ${ada.full_name}`]: '15' }],
      ['By Percentage', { [`Percent for ${one}`]: '60', [`Percent for ${other}`]: '25' }],
      ['By Weight', { [`Weight for ${one}`]: '3', [`Weight for ${other}`]: '2' }],
      ['By Fixed amount', { [`Amount for ${one}`]: '60,000', [`${other} amount for ${ada.full_name}`]: '5,000' }],
    ];
    for (const [name, typed] of changes) {
      await press(panel, `Edit ${name}`);
      for (const [field, text] of Object.entries(typed)) {
        await panel.getByRole('textbox', { name: field, exact: true }).fill(text);
      }
      await press(panel, 'Save Changes');
      await panel.getByText(`Saved ${name} with 1 employee and 2 trucks. Effective date ${monthStart}.`).waitFor();
      await press(panel, 'Back to groups');
      await press(panel, `Edit ${name}`);
      for (const [field, text] of Object.entries(typed)) {
        const shown = panel.getByRole('textbox', { name: field, exact: true });
        equal(await shown.inputValue(), text);
      }
      await press(panel, 'Cancel group edit');
    }
    deepEqual(
      made.map((group) => [
        group.trucks.map((each) => each.percent ?? each.weight),
        group.members.at(-1)?.percent,
        group.members.at(-1)?.fixed?.map(({ amount }) => amount),
      ]),
      [
        [[null, null], 15, []],
        [[60, 25], 20, []],
        [[3, 2], 20, []],
        [[null, null], 20, [60_000, 5_000]],
      ],
    );

    // Adds an employee to the group and renames it. The answer is lost.
    await press(panel, 'Edit By Weight');
    // The editor is taller than the window, but has to open with its title visible.
    await page.waitForFunction(() => {
      const title = [...document.querySelectorAll('h1')].find(({ textContent }) => textContent === 'Editing By Weight');
      const { x, y } = title?.getBoundingClientRect() ?? { x: 0, y: 0 };
      return title?.contains(document.elementFromPoint(x + 9, y + 9));
    });
    await panel.getByRole('textbox', { name: 'Group name' }).fill('By load');
    await panel.getByRole('searchbox', { name: 'Search employees' }).fill(ben.employee_code);
    await panel.getByRole('checkbox', { name: new RegExp(ben.employee_code) }).click();
    loseReply(`/hr/salary-cost-groups/${made[2]?.id}/members`);
    await press(panel, 'Save Changes');
    await panel.getByText(/^Saved By load with 2 employees and 2 trucks\./).waitFor();
    equal(made[2]?.members.filter(({ employeeId }) => employeeId === ben.id).length, 1);
    await page.close();
  });

  await step('a recorded month is corrected for the chosen employee only', async () => {
    const page = await openApp();
    await openHr(page, 'HR Manager', 'Shared costs');
    const panel = page.getByRole('group', { name: 'Company / office salary cost' });
    const choose = async ({ employee_code: code }: { readonly employee_code: string }) => {
      await panel.getByRole('searchbox').fill(code);
      await press(panel, new RegExp(code));
    };
    await choose(cleo);
    loseReply('/hr/salary-allocations');
    await press(panel, 'Save salary allocation');
    await panel.getByText(/^Saved\. The salary cost is allocated/).waitFor();
    equal(hr.costs.allocations.length, 1);

    await panel.getByRole('textbox', { name: 'Correction reason' }).fill('It belongs to a truck');
    await press(panel, 'One truck');
    await panel.getByRole('combobox', { name: /^Truck/ }).fill(first.registration_number);
    await page.getByRole('option').first().click();
    // While the next employee is loading, nothing can be saved for either.
    service.faults.add({
      method: 'POST',
      path: '/hr/salary-allocations/preview',
      fault: { kind: 'slow', ms: 1500 },
      times: 1,
    });
    await choose(ada);
    equal(await panel.getByRole('button', { name: 'Save audited correction' }).count(), 0);
    await choose(cleo);
    await panel.getByRole('textbox', { name: 'Correction reason' }).fill('It belongs to a truck');
    await press(panel, 'Save audited correction');
    await panel.getByText(/^Corrected\./).waitFor();
    deepEqual(
      hr.costs.allocations.map(({ employeeId, version, parts }) => [employeeId, version, parts[0]?.truckId]),
      [[cleo.id, 2, first.id]],
    );
    await page.close();
  });

  await step('one person submits salary costs, another approves them, and the trucks show them', async () => {
    const page = await openApp({ size: 'desktop' });
    await openHr(page, 'HR Manager', 'Mgao / Truck cost');
    const batch = page.getByRole('group', { name: 'Monthly cost batch', exact: true });
    const monthField = batch.getByRole('textbox', { name: /^Payroll month/ });
    const month = await monthField.inputValue();
    const earlier = new Date(Date.now() - 40 * 86_400_000).toISOString().slice(0, 7);
    for (const each of [earlier, month]) {
      await monthField.fill(each);
      await press(batch, '1. Prepare');
      await batch.getByText(`Monthly cost batch · ${each}`).waitFor();
    }
    await batch.getByText('Prepared. Review, then submit.').waitFor();
    loseReply('/hr/monthly-cost-batch/submit');
    await press(batch, '2. Submit (preparer)');
    await batch.getByText(/wasn't confirmed\. The batch of .* is now: Awaiting approval/).waitFor();
    await press(batch, '3. Approve & post (other person)');
    await batch.getByText('A different authorized person must approve this batch.').waitFor();
    await page.close();
    service.live.refused.length = 0;

    const before = monthlyExpenses.length;
    const desktop = await openApp({ size: 'desktop' });
    await openHr(desktop, 'Accountant', 'Mgao / Truck cost');
    await press(batchOf(desktop), '3. Approve & post (other person)');
    await batchOf(desktop)
      .getByText(/^Posted inserted/)
      .waitFor();
    ok(monthlyExpenses.length > before);
    deepEqual(
      hr.costs.batches.map((each) => [each.month, each.status]),
      [
        [earlier, 'Prepared'],
        [month, 'Posted'],
      ],
    );
    const costs = desktop.getByRole('group', { name: 'Monthly truck cost' });
    await press(costs, new RegExp(first.registration_number));
    await costs.getByText(/salary · \w+ \w+ · TZS /).waitFor();
    await desktop.close();

    const owner = await openApp({ size: 'desktop' });
    await signInAs(owner, service, 'Admin');
    await openTruck(owner, first.registration_number);
    await press(owner, 'Salaries and monthly costs');
    await owner.getByText(/^Counted in this truck’s month TZS [1-9]/).waitFor();
    await owner.close();
  });

  await step('new employees are assigned to a truck or a cost group, once each', async () => {
    const page = await openApp();
    await signInAs(page, service, 'HR Manager');
    await page.getByText('Pay salaries').first().click();
    await press(page, 'Wafanyakazi');
    await press(page, 'Add Employee');
    await page.getByLabel('Full name *').fill('Neema Kessy');
    await press(page, 'Direct Truck Assignment');
    await page.getByRole('combobox', { name: /^Truck/ }).fill(second.registration_number);
    await page.getByRole('option').first().click();
    await press(page, 'Helper');
    await press(page, 'Save');
    await page
      .getByText(new RegExp(`Assigned to ${second.registration_number} from`))
      .first()
      .waitFor();
    const neema = hr.employees.find(({ full_name }) => full_name === 'Neema Kessy');
    equal(neema?.truckId, second.id);
    equal(hr.costs.directs.find(({ employeeId }) => employeeId === neema?.id)?.role, 'Helper');

    // Saving a new employee also adds them to the cost group. Without a chosen group, nothing is saved.
    const yard = hr.groups.find(({ name }) => name === 'Yard');
    const chooseYard = async () => {
      await press(page, 'Truck Cost Group');
      await page.getByRole('combobox', { name: /^Allocation group/ }).fill('Yard');
      await page.getByRole('option', { name: /Yard/ }).click();
      await page.getByText(/^Yard: equal across/).waitFor();
    };
    await press(page, 'Add another employee');
    await page.getByLabel('Full name *').fill('Zawadi Kessy');
    await press(page, 'Truck Cost Group');
    await press(page, 'Save');
    await page
      .getByText(/^Choose a truck cost group/)
      .first()
      .waitFor();
    equal(
      hr.employees.some(({ full_name }) => full_name === 'Zawadi Kessy'),
      false,
    );
    await chooseYard();
    await press(page, 'Save');
    await page.getByText(`Added to Yard from ${monthStart}.`, { exact: false }).first().waitFor();
    const zawadi = hr.employees.find(({ full_name }) => full_name === 'Zawadi Kessy');
    deepEqual(
      yard?.members.filter(({ employeeId }) => employeeId === zawadi?.id).map(({ from }) => from),
      [monthStart],
    );

    await page.getByPlaceholder('Search name, code, truck, or group').fill(cleo.employee_code);
    await press(page, `View ${cleo.full_name}`);
    await page.getByRole('tab', { name: 'Allocation' }).click();
    await chooseYard();
    await page.getByRole('textbox', { name: /^Employee share/ }).fill('40');
    await press(page, 'Review group assignment');
    loseReply(`/hr/salary-cost-groups/${yard?.id}/members`);
    await press(page, 'Confirm group assignment');
    await page
      .getByText(/^Yard assigned\./)
      .first()
      .waitFor();
    deepEqual(
      yard?.members.filter(({ employeeId }) => employeeId === cleo.id).map(({ percent }) => percent),
      [40],
    );

    await press(page, 'Truck Owner Personal Expense');
    const panel = page.getByRole('group', { name: 'Truck Owner Personal Expense' });
    await panel.getByRole('combobox', { name: /^Truck owner/ }).click();
    await page.getByRole('option').nth(1).click();
    await panel.getByRole('combobox', { name: /^Truck \(optional\)/ }).click();
    const option = page.getByRole('option').first();
    const plate = await option.innerText();
    await option.click();
    await panel.getByRole('textbox', { name: /^Allocated amount/ }).fill('75,000');
    await press(panel, 'Save truck owner personal expense');
    await page
      .getByText(/^Truck owner personal expense saved\./)
      .first()
      .waitFor();
    const truck = trucks.find(({ registration_number }) => registration_number === plate.trim());
    deepEqual(
      hr.costs.ownerAllocations.map((line) => [line.employeeId, line.ownerId, line.truckId, line.amount]),
      [[cleo.id, truck?.owner_id, truck?.id, 75_000]],
    );
    await page.close();
  });
};

async function openTruck(page: Page, plate: string): Promise<void> {
  await page.getByRole('menuitem', { name: 'Modules' }).click();
  await page.getByPlaceholder('Search modules by name…').waitFor();
  await openModule(page, 'Trucks');
  await page.getByPlaceholder('Search trucks...').and(page.locator(':visible')).fill(plate);
  await page.locator('[data-row]:visible').getByText(plate, { exact: true }).first().click();
  await page.getByRole('heading', { name: plate, exact: true }).waitFor();
}

function batchOf(page: Page): Locator {
  return page.getByRole('group', { name: 'Monthly cost batch', exact: true });
}

export default test;
