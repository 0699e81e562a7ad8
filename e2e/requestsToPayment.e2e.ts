import { equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

/** Follows requests from the person who makes them to their approval and payment, and back. */
const test: BrowserTest = async ({ step, openApp, service }) => {
  const { hr, ownerRequests, notifications, accounts } = service.live.records;
  const juma = accountWithRole(accounts, 'Driver');
  const accountant = accountWithRole(accounts, 'Accountant');
  const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const fill = (page: Page, label: string, text: string) => page.getByRole('textbox', { name: label }).fill(text);

  const driver = await openApp();
  await signInAs(driver, service, 'Driver');
  const owner = await openApp();
  await signInAs(owner, service, 'Truck Owner');
  const office = await openApp({ size: 'desktop' });
  await signInAs(office, service, 'Accountant');
  const openOffice = async (module: string) => {
    await office.getByPlaceholder(/^Search modules, actions/).fill(module);
    await office.getByText(module, { exact: true }).first().click();
  };
  const decide = async (category: string, purpose: string, label: string) => {
    await press(office, new RegExp(`^${category} \\(`));
    await office.getByPlaceholder(/^Filter by requester/).fill(purpose);
    await press(office, /^▸ .* · /);
    await office
      .getByRole('group', { name: /^Request / })
      .getByRole('button', { name: label, exact: true })
      .click();
  };
  const payFromAccount = async () => {
    await press(office, 'Cash/Bank');
    await office.getByRole('combobox', { name: /^Pay from · Cash/ }).fill('Fuel float');
    await office.getByRole('option').first().click();
    await press(office, 'Confirm payment');
    await office
      .getByRole('group', { name: 'Payment results' })
      .getByText(/· Paid$/)
      .waitFor();
  };

  await step("a truck owner's request is approved and paid, and the owner sees it", async () => {
    await press(owner, 'Request money');
    await press(owner, 'Use My phone');
    await press(owner, /^Confirm intended recipient: /);
    await fill(owner, 'Amount (TZS)', '90,000');
    await fill(owner, 'Purpose / description', 'Wedding gift');
    await press(owner, 'Review');
    await press(owner, 'Submit request');
    await owner.getByText(/^Request submitted\./).waitFor();

    await openOffice('Requests & Approvals');
    await decide('Owner personal / withdrawal', 'Wedding gift', 'Approve & Pay');
    await payFromAccount();
    equal(ownerRequests[0]?.paid_amount, 90_000);
    await owner.reload();
    await press(owner, 'My requests');
    await press(owner, /^(Paid|Settled|Completed)/);
    await owner.getByRole('group', { name: /· Wedding gift$/ }).waitFor();
  });

  await step("a mileage request that HR may have paid already isn't paid again", async () => {
    await driver.getByRole('tab', { name: 'Mileage' }).click();
    // On a slow connection, the payout account loads after the stages.
    await driver.getByText('Default / Chaguo-msingi').waitFor();
    await driver.getByRole('group', { name: 'Due now' }).getByRole('button').click();
    await press(driver, 'Send');
    await driver.getByText('Mileage requested. It is not approved or paid.').waitFor();
    const stage = hr.mileage.find(({ status, truck }) => status === 'requested' && truck.driver_id === juma.id);
    if (!stage) throw new Error('Nothing was asked for.');

    await press(office, 'Request payment');
    await press(office, 'Refresh');
    const reference = `RQ-${stage.id.slice(0, 6).toUpperCase()}`;
    await decide('Mileage / overstay', reference, 'Approve');
    await office.getByText(/^Status: Approved/).waitFor();
    equal(stage.status, 'approved');

    const [like] = notifications;
    if (!like) throw new Error('There is no notice.');
    const notice = { title: 'Mileage to pay', screen: 'mileage', record_id: stage.id, read_at: null };
    notifications.unshift({ ...like, id: 'mileage-notice', user_id: accountant.id, ...notice });
    await office.reload();
    await press(office, /Notifications/);
    await office.getByText('Mileage to pay').first().click();
    await press(office, `Preview ${stage.name}`);
    service.faults.add({ path: `/mileage/requests/${stage.id}/pay`, fault: { kind: 'no connection' }, times: 1 });
    await press(office, 'Pay');
    await office.getByText(/^We're not sure whether the payment was recorded/).waitFor();
    await openOffice('Make payment (approved)');
    const row = office.getByRole('group', { name: new RegExp(`${reference}$`) });
    await row.getByText(/An earlier payment isn't confirmed yet/).waitFor();
    equal(await row.getByRole('checkbox').count(), 0);
  });
};

export default test;
