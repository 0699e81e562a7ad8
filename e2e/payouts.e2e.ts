import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';

/**
 * Payment requests without a payout account, and the account that each gets. The payment provider never answers for
 * them.
 */
const PAYOUTS = [
  { reference: 'PR-0015', channel: 'Mobile Money', institution: 'Vodacom', account: '0754 123 456' },
  { reference: 'PR-0016', channel: 'Bank', institution: 'NMB', account: '0123-456-789' },
  { reference: 'PR-0017', channel: 'Bank', favourite: /^My account/ },
] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const request = (reference: string) => {
    const found = records.paymentRequests.find((one) => one.reference === reference);
    if (!found) throw new Error(`The review service lacks ${reference}.`);
    return found;
  };
  const page = await openApp({ size: 'desktop' });
  const sends: string[] = [];
  page.on('request', (sent) => {
    if (sent.method() === 'POST' && sent.url().endsWith('execute')) sends.push(sent.url());
  });
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click();
  const row = (reference: string) => page.getByRole('group', { name: new RegExp(`${reference}$`) });
  const pay = (reference: string) => row(reference).getByRole('button', { name: /^Pay / }).click();
  const account = page.getByRole('textbox', { name: /number/i });

  await signInAs(page, service, 'Accountant');
  await page.getByPlaceholder(/^Search modules, actions/).fill('make payment');
  await page.getByText('Make payment (approved)').click();

  await step('each request gets the account that was entered for it', async () => {
    await pay('PR-0005');
    await press('Add destination');
    await enterAccount(page, PAYOUTS[0]);
    await press('Back');
    for (const payout of PAYOUTS) {
      await pay(payout.reference);
      await press('Add destination');
      equal(await account.inputValue(), '');
      await press(payout.channel);
      if ('favourite' in payout) await press(payout.favourite);
      else {
        await enterAccount(page, payout);
        await press('Look up name');
      }
      await press(/^Confirm intended recipient: /);
      await press('Save destination');
      await page.getByText('Payout destination saved. This did not pay the request.').waitFor();
      await press('Back');
    }
    const favourite = records.payoutDestinations.find(({ nickname }) => nickname === 'My account');
    deepEqual(
      ['PR-0005', ...PAYOUTS.map(({ reference }) => reference)].map((one) => request(one).destination?.account),
      [undefined, '255754123456', '0123456789', favourite?.account_or_msisdn],
    );
  });

  await step('unconfirmed payouts are checked with the provider until they are confirmed', async () => {
    const before = records.selcom.available;
    for (const { reference } of PAYOUTS) {
      await pay(reference);
      await press('Verify recipient');
      await page.getByRole('button', { name: 'Confirm payment' }).dblclick();
      await page.getByText(/· Pending · We don't know yet whether this was paid/).waitFor();
      await press('New payment');
    }
    await page.reload();
    await page.getByRole('tab', { name: 'Payment history' }).click();
    for (const { reference } of PAYOUTS) {
      const check = row(reference).getByRole('button', { name: /^Check status/ });
      await check.click();
      await row(reference)
        .getByText(/The provider has not confirmed it yet/)
        .waitFor();
      await check.click();
      await page
        .getByRole('group', { name: 'Paid receipt' })
        .getByText(/^Receipt SLC/)
        .waitFor();
      await press('New payment');
    }
    await page.getByRole('tab', { name: 'Payment requests' }).click();
    const sums = PAYOUTS.map(({ reference }) => request(reference).approved_amount + 1_500);
    deepEqual([sends.length, before - records.selcom.available], [3, sums.reduce((sum, one) => sum + one, 0)]);
  });

  await step("an owner's request is sent once from its own review", async () => {
    // Before the list of requests has loaded, the app doesn't know that this request has its own review.
    await row('PR-0014')
      .getByText(/named Owner/)
      .waitFor();
    await pay('PR-0014');
    await page.getByRole('button', { name: 'Confirm payment' }).dblclick();
    const check = page.getByRole('button', { name: 'Check status' });
    await check.click();
    await page.getByText('Awaiting provider confirmation', { exact: true }).first().waitFor();
    await check.click();
    await page
      .getByRole('group', { name: 'Paid receipt' })
      .getByText(/^Receipt SLC/)
      .waitFor();
    await press('Back to payment queue');
    await row('PR-0014').waitFor({ state: 'detached' });
    equal(sends.length, 4);
  });
};

async function enterAccount(page: Page, { institution, account }: { institution: string; account: string }) {
  await page.getByRole('combobox', { name: /^Choose (bank|mobile)/ }).fill(institution);
  await page.getByRole('option').first().click();
  await page.getByRole('textbox', { name: /number/i }).fill(account);
}

export default test;
