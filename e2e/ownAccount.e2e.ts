import { equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { accountWithRole } from '../review-service/records/accounts';
import { fillSignIn, signInAs } from '../test/browser/signIn';
import { agree } from './kit/agree';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';

const PEOPLE = ['Clerk', 'Truck Owner', 'Employee', 'Driver'] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { accounts, contactNumbers, payoutDestinations } = service.live.records;
  const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
  const closeAlert = async (page: Page, title: string) => {
    await page.getByRole('heading', { name: title, exact: true }).waitFor();
    await press(page, 'OK');
  };
  const openProfile = async (page: Page) => {
    const tab = page.getByRole('tab', { name: /^(Profile|More)$/ });
    await tab.click();
    if ((await tab.textContent())?.includes('More')) await press(page, 'Account');
    await page.getByRole('button', { name: 'Email', exact: true }).waitFor();
  };

  await step('users of every role change their contact details and password, and sign in again', async () => {
    await Promise.all(
      PEOPLE.map(async (role, index) => {
        const page = await openApp();
        const account = accountWithRole(accounts, role);
        const before = { ...account };
        await signInAs(page, service, role);
        await openProfile(page);

        // An administrator has corrected the last name since the user signed in.
        if (role === 'Clerk') account.last_name = 'Omari Juma';
        await press(page, 'Email');
        await page.getByLabel('Email address').fill('nobody@here');
        await press(page, 'Save email');
        await page.getByText('Enter a valid email address.').waitFor();
        await page.getByLabel('Email address').fill(`person${index}@harbo.example`);
        await press(page, 'Save email');
        await closeAlert(page, 'Saved');
        equal(account.email, `person${index}@harbo.example`);
        equal(account.last_name, role === 'Clerk' ? 'Omari Juma' : before.last_name);

        await press(page, 'Contact numbers');
        await press(page, 'Add number');
        await press(page, 'Save');
        await page.getByText('Enter the number, or remove this card.').waitFor();
        await page.getByLabel('Phone number').last().fill('700100777');
        await press(page, 'Save');
        await closeAlert(page, 'Saved');
        equal(contactNumbers.get(account.id)?.at(-1)?.nationalNumber, '700100777');

        await press(page, 'Password');
        await page.getByLabel('Current password').fill(account.password);
        await page.getByLabel(/^New password/).fill(`pita ${index} sasa`);
        await page.getByLabel('Confirm new password').fill(`pita ${index} sasa`);
        await press(page, 'Save new password');
        await closeAlert(page, 'Success');
        await press(page, 'Log out');
        await fillSignIn(page, account.email, `pita ${index} sasa`);
        await openProfile(page);
        await page.context().close();
      }),
    );
  });

  const phone = await openApp({ colorScheme: 'dark' });
  const driver = accountWithRole(accounts, 'Driver');
  const numbers = contactNumbers.get(driver.id);
  driver.password = 'karibu';

  await step("phone numbers that couldn't load are never overwritten", async () => {
    await fillSignIn(phone, driver.phone_number);
    await openProfile(phone);
    service.faults.add({ path: '/me/contact-numbers', fault: { kind: 'status', status: 500 }, times: 1 });
    await press(phone, 'Contact numbers');
    await phone.getByRole('button', { name: 'Retry' }).waitFor();
    equal(await phone.getByRole('button', { name: 'Save', exact: true }).count(), 0);
    await press(phone, 'Retry');
    await phone.getByRole('button', { name: 'Save', exact: true }).waitFor();
    await press(phone, 'Cancel');
    equal(contactNumbers.get(driver.id), numbers);
    await expectAccessible(phone);
  });

  const defaults = () =>
    payoutDestinations
      .filter(({ owner_id, is_default }) => owner_id === driver.id && is_default)
      .map((row) => row.nickname);

  await step('a driver learns that changing the default account has failed, and retries', async () => {
    const path = '/payments/selcom/destinations';
    service.faults.add({ path, method: 'PATCH', fault: { kind: 'refused write', message: 'Not today.' }, times: 1 });
    await press(phone, 'Set default: Family');
    await phone.getByText('Not today.').waitFor();
    equal(defaults().join(), 'My phone');
    await press(phone, 'Set default: Family');
    await phone.getByText('Family · Default').waitFor();
    equal(defaults().join(), 'Family');
  });

  await step("a new account is saved once despite a lost answer, and doesn't become the default", async () => {
    await press(phone, 'Add new destination / Ongeza');
    await phone.getByRole('combobox', { name: /^Choose mobile network/ }).fill('voda');
    await phone.getByRole('option', { name: 'Vodacom M-pesa' }).click();
    await phone.getByRole('textbox', { name: /^Mobile number/ }).fill('0655 555 666');
    await phone.getByRole('textbox', { name: /^Nickname/ }).fill('New phone');
    service.faults.add({
      path: '/payments/selcom/destinations',
      method: 'POST',
      fault: { kind: 'lost reply' },
      times: 1,
    });
    await press(phone, 'Use this destination');
    await phone.getByText('New phone', { exact: true }).waitFor();
    await phone.getByRole('button', { name: 'Use this destination' }).waitFor({ state: 'detached' });
    equal(payoutDestinations.filter(({ nickname }) => nickname === 'New phone').length, 1);
    equal(defaults().join(), 'Family');
  });

  await step("a disabled user can't sign in", async () => {
    const remove = () => press(phone, 'Delete account');
    await agree(phone, remove, { asks: 'Delete this login?', yes: 'Disable my login' });
    await fillSignIn(phone, driver.phone_number);
    await phone.getByText('This login is disabled.').waitFor();
  });
};

export default test;
