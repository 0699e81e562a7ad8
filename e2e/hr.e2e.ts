import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { isJsonRecord } from '@/core/json/jsonRecord';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, notifications, accounts, payoutDestinations, suppliers } = service.live.records;
  const booked = (path: string) => service.live.bookings.filter((booking) => booking.path === path).length;
  const loseReply = (path: string) =>
    service.faults.add({ method: 'POST', path, fault: { kind: 'lost reply' }, times: 1 });
  const settled = (page: Page) => page.locator('[aria-busy=true]').first().waitFor({ state: 'detached' });
  const press = async (page: Page, name: string | RegExp) => {
    await settled(page);
    await page.getByRole('button', { name, exact: true }).first().click();
  };

  await step('an employee requests an advance once although the answer is lost', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Employee');
    await page.getByText(/^Next payment: /).waitFor();
    await press(page, 'Salary');
    await page.getByRole('textbox', { name: 'Amount' }).fill('150000');
    await page.getByRole('textbox', { name: 'Reason' }).fill('School fees');
    loseReply('/hr/pay-requests');
    await press(page, 'Submit request');
    await page.getByText('Request sent. HR will review it. You have not been paid yet.').waitFor();
    equal(booked('/hr/pay-requests'), 1);
    const [asked] = hr.payRequests;
    deepEqual([asked?.kind, asked?.amount, asked?.status], ['salary', 150_000, 'requested']);
    await expectAccessible(page);
    await page.close();
  });

  await step("HR approves next month's payroll after seeing who gets how much", async () => {
    const page = await openApp({ size: 'desktop' });
    await signInAs(page, service, 'HR Manager');
    await page.getByText('HR & Payroll', { exact: true }).first().click();
    await press(page, 'Mishahara');
    await press(page, 'Employee payments');
    const next = hr.periods.at(-1);
    if (!next) throw new Error('The review service has no payroll.');
    await page.getByLabel('Payroll month', { exact: true }).fill(next.month);
    const path = `/hr/payroll/periods/${next.id}/status`;
    await press(page, /^▸ Payroll approval|^Payroll approval/);
    await press(page, 'Mark reviewed');
    loseReply(path);
    await press(page, 'Confirm Mark reviewed');
    await page.getByText(/wasn't confirmed. Reviewed\. Approve payroll/).waitFor();
    await press(page, 'Approve payroll');
    await page.getByRole('button', { name: 'Confirm Approve payroll' }).dblclick();
    await page.getByText('Payroll approved. A salary payment can now be recorded.').waitFor();
    deepEqual([next.step, booked(path)], ['approved', 2]);

    await press(page, 'Exports');
    const [file] = await Promise.all([page.waitForEvent('download'), press(page, 'Month-end PDF')]);
    equal(file.suggestedFilename(), `payroll-${next.month}-month_end.pdf`);
    await page.getByText(`Saved the payroll export: ${file.suggestedFilename()}.`).waitFor();

    await press(page, 'Advanced');
    await press(page, 'My HR');
    await press(page, 'Approve selected pending (not own)');
    const requester = hr.employees.find(({ user_id }) => user_id === hr.payRequests[0]?.requestedBy);
    await page.getByText(`${requester?.full_name}. Salary of TZS 150,000: School fees.`).waitFor();
    await press(page, 'Approve');
    await page.getByText('Request approved. Nothing was paid.').waitFor();
    equal(hr.payRequests[0]?.status, 'approved');

    const [first, second, third] = hr.mileage.filter(({ status }) => status === 'requested');
    await press(page, 'Mileage approvals');
    const requests = page.getByRole('group', { name: /^requested · / });
    const reject = requests.nth(1).getByRole('button', { name: 'Reject' });
    await reject.click();
    await page.getByRole('textbox', { name: 'Reject reason' }).fill('Not there yet');
    await reject.click();
    await page.getByText('Rejected.').waitFor();
    await requests.nth(1).getByRole('button', { name: 'Approve' }).click();
    await page.getByText('Approved. Not paid yet.').waitFor();
    deepEqual(
      [first, second, third].map((request) => request?.status),
      ['requested', 'rejected', 'approved'],
    );
    equal(second?.refusals.at(-1)?.reason, 'Not there yet');
    await page.close();
  });

  await step('a notice opens a mileage request, which is paid in two parts', async () => {
    const accountant = accounts.find(({ role_name }) => role_name === 'Accountant');
    const request = hr.mileage.find(({ status }) => status === 'approved');
    const [like] = notifications;
    if (!accountant || !request || !like) throw new Error('The review service has no approved mileage.');
    const notice = { user_id: accountant.id, title: 'Mileage to pay', screen: 'mileage', record_id: request.id };
    notifications.unshift({ ...like, id: 'mileage-notice', read_at: null, ...notice });
    const path = `/mileage/requests/${request.id}/pay`;
    const part = thirdOf(request.amount);

    const page = await openApp();
    await signInAs(page, service, 'Accountant');
    const follow = async () => {
      await page
        .getByRole('button', { name: /Notifications/ })
        .first()
        .click();
      await page.getByText('Mileage to pay').first().click();
      await page.getByRole('group', { name: `approved · ${request.name}` }).waitFor();
    };
    await follow();
    // The notice also works a second time.
    await press(page, 'requested');
    await page
      .getByRole('group', { name: /^requested · / })
      .first()
      .waitFor();
    await follow();
    await press(page, `Change supplier for ${request.name}`);
    const supplier = suppliers.findLast(({ id }) => id !== request.supplierId);
    const name = supplier?.supplier_name ?? '';
    await page.getByRole('combobox', { name: /^New supplier/ }).fill(name);
    await page.getByRole('option', { name }).first().click();
    await page.getByRole('textbox', { name: 'Reason for the supplier change' }).fill('Closer to the road');
    await press(page, `Change supplier for ${request.name}`);
    await page.getByText(/^Supplier changed\./).waitFor();
    equal(request.supplierId, supplier?.id);
    await press(page, `Preview ${request.name}`);
    const amount = page.getByRole('textbox', { name: /^Partial amount/ });
    await amount.fill(String(part));
    loseReply(path);
    await press(page, 'Pay');
    await page.getByText(/^We're not sure whether the payment was recorded/).waitFor();
    await settled(page);
    await page.getByRole('button', { name: 'Pay', exact: true }).dblclick();
    await page.getByText(/^Paid TZS .* outstanding TZS/).waitFor();
    deepEqual([request.payments.map((payment) => payment.amount), await amount.inputValue()], [[part], '']);
    await page.getByText(/^Still outstanding after the last payment: TZS [1-9]/).waitFor();
    await press(page, 'Pay');
    await page.getByText(/outstanding TZS 0/).waitFor();
    deepEqual([request.status, booked(path)], ['paid', 2]);
    await page.close();
  });

  await step('a driver requests the mileage of a stage, and the stages reload', async () => {
    const page = await openApp();
    await signInAs(page, service, 'Clerk, Driver');
    await page.getByRole('tab', { name: 'Menu' }).click();
    await press(page, 'HR & Payroll');
    await press(page, 'My Mileage');
    const stage = page.getByRole('group', { name: /^Due now/ });
    await stage.getByRole('button', { name: 'Request mileage / Omba mileage' }).click();
    await page.getByText('Requested the configured stage. It is not paid.').waitFor();
    await stage.waitFor({ state: 'detached' });
    await page.close();
  });

  await step("a driver's advance is requested for the default account", async () => {
    const page = await openApp();
    await signInAs(page, service, 'Driver');
    await page.getByRole('tab', { name: 'More' }).click();
    await page.getByText('My HR', { exact: true }).click();
    await page.getByText(/^Next payment: /).waitFor();
    await page.getByRole('textbox', { name: 'Amount' }).fill('20000');
    await page.getByRole('textbox', { name: 'Reason' }).fill('Rent');
    await page
      .getByText(/^My phone/)
      .first()
      .waitFor();
    await press(page, 'Submit request');
    await page.getByText('Request sent. HR will review it. You have not been paid yet.').waitFor();
    const own = payoutDestinations.findLast(({ is_default }) => is_default);
    const sent = service.live.bookings.findLast(({ path }) => path === '/hr/pay-requests')?.body;
    deepEqual(isJsonRecord(sent) && [sent.amount, sent.saved_destination_id], [20_000, own?.id]);
    await expectAccessible(page);
  });
};

/** Rounded down to whole shillings. */
function thirdOf(amount: number): number {
  return Math.floor(amount / 3);
}

export default test;
