import { equal } from 'node:assert/strict';

import type { BrowserTest } from './kit/browserTest';

const test: BrowserTest = async ({ step, openTestPage, service }) => {
  const [first, second, third] = service.live.records.suppliers;
  if (!first || !second || !third) throw new Error('The review service has too few suppliers.');
  const page = await openTestPage('payments?section=expense', { size: 'desktop' });
  const choose = (name: string) => page.getByRole('button', { name, exact: true, disabled: false }).press('Enter');
  const balance = page.getByRole('group', { name: 'Supplier supplier balance' });

  await step("with the keyboard, an expense is paid from its supplier's funds", async () => {
    await choose(`For ${first.supplier_name}`);
    await choose('Post & Record payment');
    await page.getByText(`Supplier: ${first.supplier_name}`, { exact: true }).waitFor();
    await page.getByRole('textbox', { name: 'Amount of the cost' }).fill('');
    await page.getByRole('textbox', { name: 'Amount of the cost' }).pressSequentially('300000');
    await page.getByText('"payment_amount":300000').waitFor();
    await page.getByText(`"funding_source_id":"${first.id}"`).waitFor();
  });

  await step('a late balance of another supplier is ignored', async () => {
    service.faults.add({ path: `/supplier-balances/${second.id}`, fault: { kind: 'held' } });
    const late = page.waitForResponse((reply) => reply.url().includes(`/supplier-balances/${second.id}`));
    await choose(`For ${second.supplier_name}`);
    await balance.getByText('Loading balance…').waitFor();
    await choose(`For ${third.supplier_name}`);
    await balance.getByText(/^TZS available: TZS/).waitFor();
    const shown = await balance.innerText();
    service.faults.clear();
    await late;
    await page.waitForTimeout(100);
    equal(await balance.innerText(), shown);
  });

  await step("empty funds can't pay, and funds that couldn't load aren't shown as empty", async () => {
    third.available_amount = 0;
    service.faults.add({
      path: '/supplier-balances',
      fault: { kind: 'status', status: 500, message: 'The books are closed.' },
    });
    await balance.getByRole('button', { name: /^Refresh/ }).press('Enter');
    await balance.getByText('The books are closed.').waitFor();
    equal(await page.getByText(/has TZS 0 available/).count(), 0);
    service.faults.clear();
    await balance.getByRole('button', { name: 'Retry' }).press('Enter');
    await page.getByText(/has TZS 0 available; this payment needs TZS 300,000\./).waitFor();
  });

  await step("a dollar expense can't be paid from a shilling account", async () => {
    await choose('Dollars');
    await page.getByRole('textbox', { name: 'Amount of the cost' }).fill('3,000');
    await choose('Cash/Bank');
    const picker = page.getByRole('combobox', { name: /^Pay from/ });
    await picker.fill('HARBO LOGISTICS');
    await page.getByText('HARBO LOGISTICS operations is TZS; this expense is USD.').waitFor();
    await picker.press('ArrowDown');
    await picker.press('Enter');
    await page.getByText(/^USD available [\d,]+\. This is the funding source/).waitFor();
    await page.getByText('Exchange rate: 1 USD = 2,650 TZS').waitFor();
  });
};

export default test;
