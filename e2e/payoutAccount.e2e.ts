import { deepEqual, equal } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { openModule } from '../test/browser/openModule';
import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

const DAILY_WORK = '/requests-approvals/daily-work';
const FUNDING = '/payments/selcom/funding';

/** Each counter on the page, and the module that it opens. */
const COUNTERS = [
  [/^Awaiting approval/, 'Requests & Approvals'],
  [/^Approved unpaid/, 'Requests & Approvals'],
  [/^Ready to pay/, 'Requests & Approvals'],
  [/^Needs attention/, 'Requests & Approvals'],
  [/^Processing/, 'Requests & Approvals'],
  [/^View statement/, 'Selcom disbursement'],
  [/^Next salary payment/, 'HR & Payroll'],
] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const home = await openApp({ size: 'desktop' });
  await signInAs(home, service, 'Admin');

  await step('each counter opens its module, and a failed reload keeps the figures', async () => {
    await home.getByRole('tab', { name: 'Finance' }).click();
    const finance = home.getByRole('group', { name: 'Finance', exact: true });
    await finance.getByRole('button', { name: 'View reports' }).press('Enter');
    for (const [counter, title] of COUNTERS) {
      await finance.getByRole('button', { name: counter }).press('Enter');
      await home.getByRole('heading', { name: title, exact: true }).first().waitFor();
      await home.getByRole('menuitem', { name: 'Overview' }).click();
    }
    await finance.getByText(/^Updated/).waitFor();
    service.faults.add({ path: DAILY_WORK, fault: { kind: 'status', status: 403, message: 'Not now.' } });
    await finance.getByRole('button', { name: 'Retry finance', disabled: false }).press('Enter');
    await finance.getByText('Finance load failed').waitFor();
    await finance.getByRole('button', { name: 'Processing: Not now.' }).waitFor();
    await finance.getByRole('button', { name: /^Next salary payment: .* TZS \d/ }).waitFor();
    service.faults.clear();
  });

  const phone = await openApp();
  await signInAs(phone, service, 'Accountant');
  await openModule(phone, 'Selcom disbursement');
  const press = (name: string) => phone.getByRole('button', { name, exact: true }).first().tap();
  const { fundings } = service.live.records.selcom;
  const states = () => fundings.map(({ reference, amount, status }) => `${reference} ${amount} ${status}`).sort();

  const balance = async () => Number((await phone.getByText(/^Available balance/).innerText()).replace(/\D/g, ''));

  await step('a transfer is recorded once although the answer is lost, and confirmed after a restart', async () => {
    await fill(phone, /^Search bank/, 'operations', '12,000', 'PWANI-1');
    service.faults.add({ path: FUNDING, method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
    await press('Save pending');
    await phone.getByText(/^Pending\. This did not send money/).waitFor();
    await phone.reload();
    await press('Review transfer');
    await phone.getByText('This transfer is already recorded. Status: pending.').waitFor();
    const before = await balance();
    await press('Confirm received');
    await phone.getByText(/^Confirmed received\./).waitFor();
    deepEqual(states(), ['PWANI-1 12000 confirmed']);
    await until(async () => (await balance()) === before + 12_000);
    await phone.getByText('— · PWANI-1').waitFor();
  });

  await step('a transfer is confirmed in the list if the page was closed while recording it', async () => {
    await press('Supplier-held funds');
    await phone.getByRole('combobox', { name: /^Search supplier/ }).tap();
    await phone.getByText(/^Showing 8 of \d+ — type to search/).waitFor();
    await fill(phone, /^Search supplier/, 'nuru', '5,000', 'PWANI-2');
    service.faults.add({ path: FUNDING, method: 'POST', fault: { kind: 'no answer' } });
    await press('Save pending');
    await until(() => fundings.length === 2);
    service.faults.clear();
    await phone.reload();
    await phone.getByText('This transfer is already recorded. Status: pending.').waitFor();
    await phone.getByRole('group', { name: 'PWANI-2' }).getByRole('button', { name: 'Confirm received' }).tap();
    await phone.getByText(/^Confirmed received\./).waitFor();
    deepEqual(states(), ['PWANI-1 12000 confirmed', 'PWANI-2 5000 confirmed']);
  });

  await step('the statement contains each transfer once, and can be exported', async () => {
    await phone.getByRole('textbox', { name: /^Reference filter/ }).fill('PWANI');
    await phone.getByRole('textbox', { name: /^From date/ }).fill('');
    await phone.getByRole('textbox', { name: /^Recipient filter/ }).fill(' ');
    const lines = phone.getByText(/^— · /);
    await until(async () => (await lines.allTextContents()).join() === '— · PWANI-2,— · PWANI-1');
    const download = phone.waitForEvent('download');
    await press('Excel');
    equal((await download).suggestedFilename().endsWith('.xlsx'), true);
  });
};

/** Fills in a transfer and opens its review. */
async function fill(page: Page, search: RegExp, source: string, amount: string, reference: string): Promise<void> {
  const picker = page.getByRole('combobox', { name: search });
  await picker.fill(source);
  await page.getByRole('option').first().waitFor();
  // The page may still be scrolling, so that a tap could miss the option.
  await picker.press('ArrowDown');
  await picker.press('Enter');
  await page.getByRole('textbox', { name: 'Amount', exact: true }).fill(amount);
  await page.getByRole('textbox', { name: 'Reference required' }).fill(reference);
  await page.getByRole('button', { name: 'Review transfer' }).tap();
}

export default test;
