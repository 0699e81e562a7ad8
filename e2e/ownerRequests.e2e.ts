import { deepEqual, equal } from 'node:assert/strict';

import { accountWithRole } from '../review-service/records/accounts';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

const REQUESTS = '/truck-owner/payout-requests';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records, refused } = service.live;
  const { ownerRequests } = records;
  const owner = accountWithRole(records.accounts, 'Truck Owner');
  const before = ownerRequests.length;
  const request = (purpose: string) => {
    const [found, ...others] = ownerRequests.filter((one) => one.purpose === purpose);
    if (!found || others.length > 0) throw new Error(`${purpose} is there ${others.length + (found ? 1 : 0)} times.`);
    return found;
  };
  const page = await openApp();
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const fill = (label: string | RegExp, text: string) => page.getByRole('textbox', { name: label }).fill(text);
  const card = (purpose: string) => page.getByRole('group', { name: new RegExp(`· ${purpose}$`) });
  const enter = async (purpose: string, amount: string) => {
    await fill('Amount (TZS)', amount);
    await fill('Purpose / description', purpose);
  };

  await signInAs(page, service, 'Truck Owner');

  await step('an owner finds a truck by its driver, with its trailer', async () => {
    const truck = records.trucks.find(({ owner_id, open_trip_number }) => owner_id === owner.id && open_trip_number);
    await press('My trucks');
    await page.getByRole('searchbox', { name: 'Search plate or driver' }).fill(truck?.driver_name ?? '');
    await press(truck?.registration_number ?? '');
    await page.getByText(`Trailer: ${truck?.trailer_registration_number}`).waitFor();
    await page.getByRole('tab', { name: 'Home' }).click();
  });

  await step('money is requested once despite a double tap and a lost answer', async () => {
    const [, truck] = records.trucks.filter(({ owner_id, is_active }) => owner_id === owner.id && is_active);
    await press('Request money');
    await press('Personal expense');
    await press(truck?.registration_number ?? '');
    await press('Bank');
    await enter('Fence', '250,000');
    await page.getByRole('combobox', { name: 'Choose bank' }).fill('NMB');
    await page.getByRole('option').first().click();
    await fill(/^Account number/, '0123-456-789');
    await press('Review');
    await page.getByText(/^Select Bank or Mobile Money, look up the account/).waitFor();
    await press('Look up name');
    await press(/^Confirm intended recipient: /);
    // After a change to the account number, the recipient has to be confirmed again.
    await fill(/^Account number/, '0123-456-788');
    await press('Look up name');
    await press(/^Confirm intended recipient: /);
    await press('Review');
    service.faults.add({ path: REQUESTS, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await page.getByRole('button', { name: 'Submit request' }).dblclick();
    await page.getByText(/^Request submitted\./).waitFor();
    await card('Fence').waitFor();
    const { kind, truck_id, destination, requested_amount } = request('Fence');
    deepEqual(
      [kind, truck_id, destination?.account, requested_amount, ownerRequests.length],
      ['personal_expense', truck?.id, '0123456788', 250_000, before + 1],
    );
  });

  await step("a request that was changed after a lost answer isn't taken for the first one", async () => {
    await press('New request');
    await press('Use My phone');
    await press(/^Confirm intended recipient: /);
    await enter('Seeds', '90,000');
    await press('Review');
    // The server saves the request, but its answer is lost and the list can't be loaded.
    service.faults.add({ path: REQUESTS, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    service.faults.add({ path: REQUESTS, method: 'GET', fault: { kind: 'status', status: 500 } });
    await press('Submit request');
    await page.getByText(/^The network timed out\. Check My requests/).waitFor();
    await press('Back');
    await enter('Seeds and tools', '120,000');
    await press('Review');
    service.faults.clear();
    await press('Submit request');
    await page.getByText(/^What you see here wasn't sent/).waitFor();
    equal(ownerRequests.length, before + 2);
    await press('Submit request');
    await page.getByText(/^Request submitted\./).waitFor();
    const phone = records.payoutDestinations.find(
      ({ owner_id, nickname }) => owner_id === owner.id && nickname === 'My phone',
    );
    deepEqual(
      ['Seeds', 'Seeds and tools'].map((purpose) => [
        request(purpose).requested_amount,
        request(purpose).destination?.account,
      ]),
      [
        [90_000, phone?.account_or_msisdn],
        [120_000, phone?.account_or_msisdn],
      ],
    );
  });

  await step('a refused request shows the reason below its field, and keeps its entries', async () => {
    await press('New request');
    await press('Keep on owner ledger');
    await enter('Land', '9,000,000,000');
    await press('Review');
    await page.getByText(/^Available to request is TZS .* Unpaid invoices are not cash\.$/).waitFor();
    await enter('Land', '70,000');
    await press('Review');
    const [large] = ownerRequests;
    if (!large) throw new Error('No request.');
    // The owner has requested so much money elsewhere that not enough is left.
    large.requested_amount += 1e12;
    await press('Submit request');
    await page.getByText(/^Fix the highlighted fields/).waitFor();
    equal(await page.getByRole('textbox', { name: 'Amount (TZS)' }).inputValue(), '70,000');
    large.requested_amount -= 1e12;
    equal(refused.splice(0).length, 1);
    await press('Cancel');
    await press('Discard');
  });

  await step('increases are answered and a request is cancelled, once each despite lost answers', async () => {
    const fence = request('Fence');
    Object.assign(fence, { status: 'waiting_owner_acceptance', proposed_amount: 300_000 });
    service.faults.add({ path: REQUESTS, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await card('Roof of the house').getByRole('button', { name: 'Accept increase TZS 5,000,000' }).dblclick();
    // The request is now listed under "Approved".
    await card('Roof of the house').waitFor({ state: 'detached' });
    const decline = card('Fence').getByRole('button', { name: 'Decline increase' });
    await decline.click();
    await decline.waitFor({ state: 'detached' });
    deepEqual([fence.status, fence.approved_amount], ['waiting_approval', null]);
    service.faults.add({ path: REQUESTS, method: 'POST', fault: { kind: 'slow', ms: 800 }, times: 1 });
    await card('Fence').getByRole('button', { name: 'Cancel and release reservation' }).dblclick();
    await card('Fence').waitFor({ state: 'detached' });
    const roof = request('Roof of the house');
    deepEqual([roof.status, roof.approved_amount, fence.status], ['authorised', 5_000_000, 'cancelled']);
  });

  await step('a request without a payout account gets one', async () => {
    await press('Approved awaiting payment');
    await card('Farm inputs').getByRole('button', { name: 'Add Bank / Mobile Money details' }).click();
    await page.getByRole('combobox', { name: 'Choose mobile network' }).fill('Vodacom');
    await page.getByRole('option').first().click();
    await fill(/^Mobile number/, '0754 123 456');
    await press('Look up name');
    await press(/^Confirm intended recipient: /);
    await press('Save destination');
    await card('Farm inputs').getByText('Payout details required').waitFor({ state: 'detached' });
    equal(request('Farm inputs').destination?.account, '255754123456');
  });
};

export default test;
