import { equal, match, ok } from 'node:assert/strict';
import { readFile } from 'node:fs/promises';

import { businessDay } from '@/core/time/businessTime';

import { ownerFinances, rowsOfOwner } from '../review-service/reports/ownerFinances';
import { signInAs } from '../test/browser/signIn';
import { answer } from './kit/answer';
import type { BrowserTest } from './kit/browserTest';
import { expectAccessible } from './kit/expectAccessible';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openApp, service }) => {
  const { records } = service.live;
  const account = records.bankAccounts.find(({ currency }) => currency === 'TZS');
  const owner = records.owners.find((each) => {
    const { trucks, invoices } = rowsOfOwner(records, each, {});
    return trucks.some(({ open_trip_count }) => open_trip_count > 0) && invoices.some(isUnpaidInShillings);
  });
  ok(owner && account);
  const invoice = rowsOfOwner(records, owner, {}).invoices.find(isUnpaidInShillings);
  ok(invoice);
  const page = await openApp({ size: 'desktop' });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const tab = (name: string) => page.getByRole('tab', { name, exact: true }).click();
  const unpaidTotal = () => {
    const { unpaid_invoices_amount: unpaid } = ownerFinances(records, owner, {});
    return `Total Unpaid Invoice Amount: ${money(unpaid)} — tap for invoice list`;
  };

  await step("after a payment is recorded, the owner report's summary updates", async () => {
    await signInAs(page, service, 'Admin');
    await page.getByRole('menuitem', { name: 'Truck Owners' }).click();
    await press(`Load owner report: ${owner.full_name}`);
    await page.getByText('FULL TRUCK OWNER SUMMARY').waitFor();
    await expectAccessible(page);
    await press(unpaidTotal());
    await page
      .locator('[data-row]:visible')
      .filter({ hasText: invoice.invoice_number })
      .getByRole('button', { name: 'Pay', exact: true })
      .click();
    await page.getByLabel('Amount (TZS / TSh) *').fill('500000');
    await page.getByRole('combobox', { name: 'Bank account' }).fill(account.account_name);
    await page.getByRole('option').first().click();
    await press('Submit payment');
    await page.getByText('Payment recorded.').waitFor();
    await press('OK');
    equal(records.invoices.find(({ id }) => id === invoice.id)?.paid_amount, 500_000);
    await tab('Summary');
    await page.getByRole('button', { name: unpaidTotal() }).waitFor();
    const own = records.personalExpenses.filter(({ owner_id }) => owner_id === owner.id).length;
    await tab('Personal Expenses');
    await page.getByText(new RegExp(`^Showing ${own} of ${own} matching expenses`)).waitFor();
    await tab('Summary');
  });

  await step("incomplete totals are shown as unknown, and can't be exported", async () => {
    await page.getByRole('button', { name: 'This Month' }).click();
    await page.getByRole('button', { name: /^4\. Transaction details/ }).waitFor();
    service.faults.add({ path: `/personal-expenses/person/${owner.id}`, fault: { kind: 'status', status: 403 } });
    await tab('Posted');
    await page.getByText('Missing: personal expenses.').waitFor();
    await page.getByRole('button', { name: /^Personal TZS/ }).waitFor({ state: 'detached' });
    ok(await page.getByRole('button', { name: 'Export PDF' }).isDisabled());
    service.faults.clear();
    await press('Retry');
    await page.getByRole('button', { name: /^Personal TZS/ }).waitFor();
    ok(await page.getByRole('button', { name: 'Export PDF' }).isEnabled());
    const to = businessDay();
    const { income } = ownerFinances(records, owner, { from: `${to.slice(0, 7)}-01`, to });
    await page.getByRole('button', { name: `Income TZS ${money(income).slice(4)}. Copy` }).waitFor();
    await expectAccessible(page);
  });

  await step("the exported PDF contains the chosen days, also if another period couldn't load", async () => {
    service.faults.add({ path: `/reports/truck-owners/${owner.id}`, fault: { kind: 'status', status: 403 } });
    await page.getByRole('button', { name: 'Clear period' }).click();
    await page.getByText(/Still shown: Report Period/).waitFor();
    service.faults.clear();
    const [file] = await Promise.all([page.waitForEvent('download'), press('Export full report PDF')]);
    const pages = (await readPdfLines(await readFile(await file.path()))).map((lines) =>
      lines.join(' ').replace(/\s+/g, ' '),
    );
    match(pages[0] ?? '', /RESULT OF THE CHOSEN DAYS, LESS UNPAID INVOICES TZS .*PROJECTED POSITION AFTER/);
    for (const [index, text] of pages.entries()) {
      ok(text.includes(`${owner.full_name.toUpperCase()} REPORT / ${index + 1} of ${pages.length}`), text);
    }
    const printed = pages.join(' ');
    const [shown = 'no days'] =
      /Report Period: [^.]* – [^.]*/.exec(await page.getByText(/Still shown/).innerText()) ?? [];
    ok(printed.includes(shown.trim()), shown);
  });

  await step('the ZIP contains the full report, and names missing parts', async () => {
    await press('Retry');
    await page.getByText(/Still shown/).waitFor({ state: 'detached' });
    service.faults.add({ path: `/personal-revenues/person/${owner.id}`, fault: { kind: 'status', status: 403 } });
    const nextFile = async (name: string) => {
      const [file] = await Promise.all([page.waitForEvent('download'), press(name)]);
      return file.suggestedFilename();
    };
    match(await nextFile('Export Full Report ZIP'), /^Partial_.*_Full_Report_all_time-\d+\.zip$/);
    await page.getByText('This is NOT a full-report PASS.').waitFor();
    service.faults.clear();
    match(await nextFile('Retry'), /^(?!Partial_).*_Full_Report_all_time-\d+\.zip$/);
    await page.getByText('Full Report ZIP ready').waitFor();
    await press('OK');
  });

  await step('an owner with open trips is deactivated only after a confirmation', async () => {
    await tab('Summary');
    await press('Set inactive');
    await page.getByText('Enter a short reason before changing owner status.').waitFor();
    await page.getByLabel('Status reason (required)').fill('Sold the trucks');
    await press('Set inactive');
    await answer(page, 'Set inactive', 'Set inactive');
    await press('Set inactive anyway');
    await press('OK');
    await page.getByText('Reason: Sold the trucks').waitFor();
    equal(owner.status, 'inactive');
    service.live.refused.length = 0;
  });
};

function isUnpaidInShillings(invoice: { readonly invoice_type: string; readonly paid_amount: number }): boolean {
  return invoice.invoice_type === 'tzs' && invoice.paid_amount === 0;
}

function money(amount: number): string {
  return `TZS ${amount.toLocaleString('en-US', { minimumFractionDigits: 2 })}`;
}

export default test;
