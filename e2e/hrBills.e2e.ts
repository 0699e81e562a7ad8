import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { type HrBill, owedOnBill } from '../review-service/records/hrBills';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { until } from './kit/until';

const PATH = '/hr/payroll/unified-payments';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, bankAccounts } = service.live.records;
  const account = bankAccounts.find(
    ({ currency, account_name, bank_name }) =>
      currency === 'TZS' && account_name !== 'SALARY ACCOUNT' && bank_name !== 'Cash',
  );
  if (!account) throw new Error('The review service has no account that pays bills.');
  account.current_balance = 100_000_000;

  const press = async (page: Page, name: string) => {
    await page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
    await page.getByRole('button', { name, exact: true }).click();
  };
  const tick = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name }).click();
  const pays = async (page: Page, reference: string) => {
    await page.getByRole('combobox', { name: /^Bank account/ }).fill(account.account_number);
    await page.getByRole('option').first().click();
    await page.getByRole('textbox', { name: /^Reference/ }).fill(reference);
  };
  const review = async (page: Page, total: number) => {
    await press(page, 'Review payment');
    await page.getByText(`Ready TZS ${total.toLocaleString('en')} from ${account.account_name}`).waitFor();
  };
  const openViewModel = async (page: Page, isPhone: boolean) => {
    if (isPhone) await page.getByRole('tab', { name: 'Menu' }).click();
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await press(page, 'Mishahara');
  };
  const paidOf = (bill: HrBill | undefined) => bill?.payments.map(({ amount }) => amount);

  await step("an accountant pays a month's bills once although the answer is lost", async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'Accountant');
    await openViewModel(page, false);
    const month = await page.getByRole('textbox', { name: /^Month YYYY-MM/ }).inputValue();
    const bill = (name: string) => hr.bills.bills.find((each) => each.name === name && each.date.startsWith(month));
    const before = account.current_balance;
    await tick(page, /FIRST AID/);
    await page.getByText(/^FIRST AID is held/).waitFor();
    await tick(page, /· RENT YARD/);
    await tick(page, /· RENT OFFICE/);
    await pays(page, 'HR-BILLS');
    await review(page, 4_200_000);
    // After a change, the payment has to be reviewed again.
    await tick(page, /· YARD GUARDS/);
    equal(await page.getByRole('button', { name: 'Confirm payment' }).isDisabled(), true);
    await review(page, 5_100_000);
    service.faults.add({ path: PATH, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await page.getByRole('button', { name: 'Confirm payment' }).dblclick();
    await page
      .getByText(/^3 bills, TZS 5,100,000: this payment was recorded, although the connection dropped\./)
      .waitFor();
    await page.getByRole('checkbox', { name: 'Not payable · RENT YARD' }).waitFor();
    deepEqual(
      ['RENT YARD', 'RENT OFFICE', 'YARD GUARDS'].map((name) => paidOf(bill(name))),
      [[2_400_000], [1_800_000], [900_000]],
    );
    equal(before - account.current_balance, 5_100_000);
    await expectAccessible(page);
    await page.close();
  });

  await step('a clerk pays a personal expense in parts, despite lost answers and a reload', async () => {
    const expense = hr.bills.bills.find((each) => each.kind === 'personal_expense' && owedOnBill(each) > 200_000);
    if (!expense) throw new Error('The review service has no personal expense.');
    const rest = expense.amount - 100_000;
    const page = await openApp({ size: 'phone' });
    await signInAs(page, service, 'Clerk');
    const open = async () => {
      await page.getByText('Pay salaries').first().click();
      await press(page, 'Personal expenses');
      await page.getByPlaceholder('Search name, description, owner, or truck').fill(expense.date);
      await tick(page, new RegExp(expense.name));
      await press(page, 'Pay selected (1)');
      await pays(page, 'PART');
    };
    await open();
    await page.getByRole('textbox', { name: /^Amount, / }).fill('100000');
    await review(page, 100_000);
    // This payment never reaches the server. Confirming again sends it with the same key.
    service.faults.add({ path: PATH, method: 'POST', fault: { kind: 'no connection' }, times: 1 });
    await press(page, 'Confirm payment');
    await page
      .getByText(/^We're not sure whether the payment was recorded/)
      .first()
      .waitFor();
    await press(page, 'Confirm payment');
    await page
      .getByText(/^Payment recorded. TZS 100,000\./)
      .first()
      .waitFor();
    deepEqual(paidOf(expense), [100_000]);

    await tick(page, new RegExp(expense.name));
    await page.getByRole('textbox', { name: /^Amount, / }).fill(String(rest));
    await review(page, rest);
    service.faults.add({ path: PATH, method: 'POST', fault: { kind: 'no answer' }, times: 1 });
    await press(page, 'Confirm payment');
    await page.getByText(/^Recording the payment of /).waitFor();
    // While a payment is being recorded, no other can be reviewed.
    await page.getByRole('button', { name: 'HR monthly expenses', exact: true }).click();
    await page
      .getByRole('group', { name: 'HR monthly expenses' })
      .getByText(/^Recording the payment of /)
      .waitFor();
    equal(await page.getByRole('button', { name: 'Review payment' }).isDisabled(), true);
    await until(() => owedOnBill(expense) <= 0);
    await page.reload();
    await page.getByText('Pay salaries').first().click();
    await press(page, 'Personal expenses');
    await page.getByRole('checkbox').first().click();
    await pays(page, 'NEXT');
    await press(page, 'Review payment');
    await page
      .getByText(/this payment was recorded, although the connection dropped\./)
      .first()
      .waitFor();
    deepEqual(paidOf(expense), [100_000, rest]);
  });
};

export default test;
