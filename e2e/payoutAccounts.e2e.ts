import { equal } from 'node:assert/strict';

import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openTestPage, service }) => {
  const { suppliers, payoutDestinations } = service.live.records;
  const [first, second, third] = suppliers;
  const office = payoutDestinations.find(({ owner_id }) => owner_id === first?.id);
  if (!first || !second || !third || !office) throw new Error('The review service has too few suppliers.');

  const phone = await openTestPage('payments?section=expense', { colorScheme: 'dark' });
  const tap = (name: string) => phone.getByRole('button', { name, exact: true }).tap();
  const nobody = phone.getByText('Nobody', { exact: true });

  await step('an account can be chosen only if its whole number has loaded', async () => {
    await tap(`For ${first.supplier_name}`);
    await tap('With a payee');
    await tap('Post & Request payment');
    const path = `/suppliers/${first.id}/payout-destinations/${office.id}`;
    service.faults.add({ path, fault: { kind: 'status', status: 403 }, times: 1 });
    await tap('Office · Default');
    await phone.getByText(/^Couldn't choose Office: /).waitFor();
    await nobody.waitFor();
    await tap('Office · Default');
    await phone.getByText(`Office ${office.account_or_msisdn}`, { exact: true }).waitFor();
  });

  await step("late answers about another supplier are ignored, and a failed load isn't an empty list", async () => {
    service.faults.add({ path: `/suppliers/${second.id}`, fault: { kind: 'slow', ms: 1000 } });
    service.faults.add({ path: `/suppliers/${third.id}`, fault: { kind: 'status', status: 500 } });
    const late = phone.waitForResponse((reply) => reply.url().includes(`/suppliers/${second.id}`));
    await tap(`For ${second.supplier_name}`);
    await nobody.waitFor();
    await tap(`For ${third.supplier_name}`);
    await phone.getByRole('button', { name: 'Retry' }).waitFor();
    await late;
    equal(await phone.getByRole('button', { name: 'Office · Default' }).count(), 0);
    equal(await phone.getByText('No saved destination yet.').count(), 0);
    service.faults.clear();
    await tap('Retry');
    await phone.getByRole('button', { name: 'Office · Default' }).waitFor();
    // An account that was switched off isn't offered.
    equal(await phone.getByRole('button', { name: 'Old office' }).count(), 0);
  });

  const desktop = await openTestPage('payments?section=details', { size: 'desktop' });
  const press = (name: string) => desktop.getByRole('button', { name, exact: true, disabled: false }).press('Enter');
  const card = (name: string) => desktop.getByRole('group', { name, exact: true });

  await step('a supplier gets a new default account, found by another name of its bank', async () => {
    await press(first.supplier_name);
    await press('Add payment details');
    await press('Bank account');
    await desktop.getByRole('combobox', { name: /^Choose bank/ }).fill('tpb');
    await desktop.getByRole('option', { name: 'Tanzania Commercial Bank' }).click();
    await desktop.getByRole('textbox', { name: /^Account number/ }).fill('0123-4567 89');
    await press('Save favourite');
    await desktop.getByText('Account holder name is required for bank destinations.').waitFor();
    await desktop.getByRole('textbox', { name: /^Account holder name/ }).fill(first.supplier_name);
    await press('Save favourite');
    await card('Tanzania Commercial Bank favourite').getByText('Default destination').waitFor();
  });

  await step("an account that was switched off can't be used, and paused name checks wait", async () => {
    await card('Yard').getByRole('button', { name: 'Deactivate' }).press('Enter');
    await card('Yard').getByText('Deactivated').waitFor();
    const fault = { kind: 'refused write', message: 'Name checks are paused until noon.' } as const;
    service.faults.add({ path: `/suppliers/${first.id}`, fault, times: 1 });
    await card('Office').getByRole('button', { name: 'Verify name' }).press('Enter');
    await desktop.getByText(fault.message).waitFor();
    equal(await desktop.getByRole('button', { name: 'Verify paused', disabled: true }).count(), 4);
    await press('Only choose');
    equal(await desktop.getByRole('button', { name: 'Use this destination' }).count(), 2);
  });
};

export default test;
