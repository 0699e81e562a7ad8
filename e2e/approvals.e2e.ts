import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const INBOX = '/requests-approvals';

/** Each category of requests, one request in it, and its approval button. */
const DECISIONS = [
  ['Salary payment requests', 'PR-0018', 'Approve'],
  ['Salary advances', 'PR-0019', 'Approve'],
  ['Mileage / overstay', 'PR-0020', 'Approve'],
  ['Supplier payments', 'PR-0021', 'Approve only'],
  ['Owner personal / withdrawal', 'PR-0023', 'Approve only'],
] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records, bookings } = service.live;
  const booked = (end: string) => bookings.filter(({ path }) => path.endsWith(end)).length;
  const request = (reference: string) => {
    const found = records.paymentRequests.find((one) => one.reference === reference);
    if (!found) throw new Error(`The review service lacks ${reference}.`);
    return found;
  };
  const lose = (path: string) => service.faults.add({ path, method: 'POST', times: 1, fault: { kind: 'lost reply' } });

  const phone = await openApp();
  await signInAs(phone, service, 'Admin');
  await openModule(phone, 'Requests & Approvals');

  await step('a manager approves a request of each kind once, despite a double tap and a lost answer', async () => {
    for (const [category, reference, label] of DECISIONS) {
      const card = await showRequest(phone, category, reference);
      // The app first sends a salary advance to another path, where it isn't found. That answer must arrive.
      if (category !== 'Salary advances') lose(request(reference).type === 'salary_payment' ? '/hr' : INBOX);
      await card.getByRole('button', { name: label, exact: true }).dblclick();
      await card.getByText(/^Status: Approved/).waitFor();
      equal(request(reference).is_approved, true);
      service.faults.clear();
    }
    deepEqual([booked('/approve-only'), booked('/decide')], [2, 3]);
  });

  await step('an amount is raised once although the answer is lost', async () => {
    const card = await showRequest(phone, 'Owner personal / withdrawal', 'PR-0010');
    await card.getByRole('button', { name: 'Amount change' }).tap();
    lose('/truck-owner');
    await card.getByRole('button', { name: 'Increase +100' }).tap();
    await card
      .getByText(/wasn't confirmed\. The request's status is now "Awaiting approval", with TZS 900,100 requested/)
      .waitFor();
    equal(request('PR-0010').approved_amount, 900_100);
  });

  const desktop = await openApp({ size: 'desktop' });
  await signInAs(desktop, service, 'Accountant');
  await desktop.getByPlaceholder(/^Search modules, actions/).fill('requests');
  await desktop.getByText('Requests & Approvals').first().click();

  await step('only the selected requests are approved together', async () => {
    await desktop.getByRole('button', { name: /^Truck \/ staff expenses/ }).click();
    await desktop.getByRole('button', { name: 'Select all awaiting approval' }).click();
    await desktop
      .getByRole('button', { name: /^▸ .* · / })
      .first()
      .click();
    const left = desktop.getByRole('group', { name: /^Request / }).filter({ has: desktop.getByRole('checkbox') });
    await left.first().getByRole('checkbox').click();
    await desktop.getByRole('button', { name: 'Review selected requests' }).click();
    await desktop.getByRole('button', { name: 'Approve selected requests' }).dblclick();
    await desktop.getByText('Approved 1 · failed 0 · skipped 0. Money was not sent.').waitFor();
    equal(booked('/bulk-approve'), 1);
    await desktop.getByRole('button', { name: 'Close', exact: true }).click();
    await left.first().getByText('☐ Select').waitFor();
  });

  await step('"Approve & Pay" leads to the payment of that request, and sends nothing', async () => {
    const card = await showRequest(desktop, 'Owner personal / withdrawal', 'PR-0010');
    await card.getByRole('button', { name: 'Approve & Pay' }).click();
    const review = desktop.getByRole('group', { name: 'Payment review' });
    const note = desktop.getByText('Approve & Pay opened the same payment review. Nothing was sent.');
    await review.filter({ has: note }).getByText('PR-0010', { exact: true }).waitFor();
    await review.getByRole('button', { name: 'Confirm payment' }).waitFor();
    deepEqual([request('PR-0010').is_approved, request('PR-0010').payment], [true, null]);
    await review.getByRole('button', { name: /^Back/ }).click();
    await review.waitFor({ state: 'detached' });
    equal(await note.count(), 0);
    await desktop.getByRole('button', { name: 'Request payment', exact: true }).click();
  });

  await step('the payments open again after they were closed', async () => {
    for (const _ of [1, 2]) {
      await desktop.getByPlaceholder(/^Search modules, actions/).fill('Make payment');
      await desktop.getByText('Make payment (approved)').first().click();
      await desktop.getByRole('heading', { name: 'Make payment' }).waitFor();
      await desktop.getByRole('button', { name: 'Request payment', exact: true }).click();
    }
  });

  await step("requests are settled once each, from a supplier's funds and from an account", async () => {
    const supplier = records.suppliers.find(({ id }) => id === request('PR-0021').supplier_id);
    const before = supplier?.available_amount ?? 0;
    const bill = await showRequest(desktop, 'Supplier payments', 'PR-0021');
    lose('/staff-expenses');
    await bill.getByRole('button', { name: 'Settle from supplier available funds' }).dblclick();
    await bill.getByText(/wasn't confirmed\. The request's status is now "Paid"/).waitFor();
    equal(before - (supplier?.available_amount ?? 0), request('PR-0021').approved_amount);

    const payout = await showRequest(desktop, 'Owner personal / withdrawal', 'PR-0023');
    await payout.getByRole('button', { name: 'Pay this owner request' }).click();
    await payout.getByRole('button', { name: 'Selcom send is off — preview' }).click();
    await payout.getByText('Total debit TZS 781,500').waitFor();
    await payout.getByRole('button', { name: 'Bank / Cash record' }).click();
    equal(await payout.getByText(/^Total debit/).count(), 0);
    await payout.getByRole('combobox', { name: 'Bank / Cash account' }).fill('Fuel float');
    await desktop.getByRole('option', { name: /Fuel float/ }).click();
    await payout.getByRole('button', { name: 'Confirm settlement' }).dblclick();
    await payout.getByText('Ledger recorded. Money was not sent. Do not resend.').waitFor();
    deepEqual([booked('/settle'), request('PR-0023').paid_amount], [2, 780_000]);
    const float = records.bankAccounts.find(({ account_name }) => account_name === 'Fuel float');
    equal(records.bankLines.find(({ amount }) => amount === 780_000)?.account_id, float?.id);
  });
};

/** Opens the category and the requester of a request, and returns its card. */
async function showRequest(page: Page, category: string, reference: string) {
  await page.getByRole('button', { name: new RegExp(`^${category} \\(`) }).click();
  await page.getByRole('button', { name: /^[▸▾]/ }).first().waitFor();
  const card = page.getByRole('group', { name: `Request ${reference}` });
  const closed = page.getByRole('button', { name: /^▸ .* · / });
  while (!(await card.isVisible())) await closed.first().click();
  return card;
}

export default test;
