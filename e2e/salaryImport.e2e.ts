import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { pickWorkbook } from '../test/browser/pickWorkbook';
import { signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { employees, imports } = service.live.records.hr;
  const importPath = () => `/hr/salary-imports/${imports.at(-1)?.id}`;
  const [first, second, third] = employees.filter(
    ({ full_name, salaries }) =>
      salaries.length > 0 && employees.filter((other) => other.full_name === full_name).length === 1,
  );
  if (!first || !second || !third) throw new Error('The review service has no employees.');
  const settled = (page: Page) => page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
  const press = async (page: Page, name: string | RegExp) => {
    await settled(page);
    await page.getByRole('button', { name, exact: true }).click();
  };
  const open = async (role: string, size: 'phone' | 'desktop') => {
    const page = await openApp({ size });
    await signInAs(page, service, role);
    if (size === 'phone') await page.getByRole('tab', { name: 'Menu' }).click();
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await press(page, 'Advanced');
    await press(page, 'Import');
    return page;
  };
  const salaryOf = ({ salaries }: typeof first) => salaries.at(-1)?.amount;

  await step('HR decides on unclear rows, and only checked rows are imported, once', async () => {
    const page = await open('HR Manager', 'desktop');
    await pickWorkbook(page, 'Upload Excel', [
      [first.full_name, '', 811_000],
      ['Nobody Of That Name', '', 822_000],
      ['Somebody Who Left', '', 833_000],
    ]);
    await page.getByText('2 row(s) still need a decision or must be excluded.').waitFor();
    await page.getByRole('button', { name: /^To decide/ }).click();
    await page
      .getByRole('combobox', { name: /^Choose the employee/ })
      .first()
      .fill(second.employee_code);
    await page.getByRole('option').first().click();
    await page.getByText('1 row(s) still need a decision or must be excluded.').waitFor();
    await press(page, 'Exclude row 4');
    await page.getByText('Every remaining row can be applied.').waitFor();
    const approve = page.getByRole('button', { name: 'Approve & Apply' });
    const confirm = page.getByRole('checkbox', { name: /I have reviewed this file/ });
    await confirm.click();
    await settled(page);
    equal(await approve.isEnabled(), true);

    // Because this check fails, the server doesn't know the user's last decision.
    service.faults.add({
      path: `${importPath()}/review`,
      method: 'POST',
      fault: { kind: 'status', status: 422 },
      times: 1,
    });
    await page.getByRole('button', { name: /^All rows/ }).click();
    await press(page, 'Include row 4');
    await page.getByText(/Press Check again\./).waitFor();
    await confirm.click();
    equal(await approve.isEnabled(), false);
    await press(page, 'Exclude row 4');
    await page.getByText('Every remaining row can be applied.').waitFor();
    await settled(page);
    await confirm.click();
    await expectAccessible(page);

    service.faults.add({ path: `${importPath()}/approve`, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    const asks = 'Apply 2 salary change(s) from salaries.xlsx?';
    await agree(page, () => approve.click(), { asks, yes: 'Approve & Apply' });
    await page.getByText(/wasn't confirmed\. The workbook still has 0 salary change\(s\) to apply/).waitFor();
    deepEqual([first, second, third].map(salaryOf), [811_000, 822_000, salaryOf(third)]);
    await page.close();
  });

  await step("a workbook that replaces the month needs a second person's approval", async () => {
    const lines = [[third.full_name, '', 944_000]] as const;
    for (const [role, size, said] of [
      ['Accountant', 'phone', /^Workbook prepared\./],
      ['Admin', 'desktop', /^The workbook was saved\./],
    ] as const) {
      const before = salaryOf(third);
      const page = await open(role, size);
      await pickWorkbook(page, 'Preview replacement workbook', lines);
      await press(page, 'Apply reviewed workbook');
      await page.getByText(/^Save the reviewed workbook of this payroll month\?/).waitFor();
      equal(salaryOf(third), before);
      await page.getByRole('button', { name: 'Confirm and save workbook' }).dblclick();
      await page.getByText(said).waitFor();
      equal(salaryOf(third), role === 'Admin' ? 944_000 : before);
      await page.close();
    }
  });
};

export default test;
