import { equal, match } from 'node:assert/strict';
import type { Page } from 'playwright-core';

import { signInAs } from '../test/browser/signIn';
import type { BrowserTest } from './kit/browserTest';
import { until } from './kit/until';

/** Each module that opens as a list, with the text of its first card. */
const MODULES = [
  ['Suppliers', /active.*0700.*Outstanding balance: TZS/],
  ['Customers', /active.*0700/],
  ['Creditors', /Balance: TZS [\d,]+ Paid: TZS/],
  ['Debtors', /Unpaid: TZS [\d,]+ · USD [\d,]+ Paid: TZS/],
  ['Ripoti: Invoices', /^[A-Z]{2}-\d{4} · T \d{3}/],
  ['Ripoti: Trips', /^\d{4} .*Truck: T \d{3}/],
  ['Ripoti: Trucks', /^T \d{3} .*Driver: /],
  ['Ripoti: Expenses', /TZS [\d,]+ Supplier: .*Truck: T \d{3}/],
  ['Ripoti: Personal expenses', /TZS [\d,]+ .*\d+ \w+ \d{4}/],
  ['Ripoti: Orders', /^Order SO-\d+ /],
  ['Ripoti: Truck indirect', /TZS [\d,]+ .*Truck: T \d{3}/],
  ['Ripoti: Route expenses', /TZS [\d,]+ Truck: T \d{3}/],
  ['Ripoti: Tracking', /^Trip \d+ T \d{3}/],
  ['Ripoti: Stocks', /^Air hose/],
  ['Trucks', /^T \d{3} .*Owner: .*Net profit: TZS/],
  ['Trailers', /^T \d{3} .*Thamani: TZS/],
  ['Invoices', /^[A-Z]{2}-\d{4} · T \d{3}/],
  ['Bank Accounts', /^Fuel float · Ziwa Commercial Bank active TZS [\d,]+/],
  ['Balance Transfers', / → .* TZS [\d,]+/],
  ['Cash Transfers', / → .* (TZS|USD) [\d,]+/],
  ['Cash Deposits', /TZS [\d,]+ \d{4}-\d\d-\d\d · Bank transfer/],
  ['Cash Withdraws', /TZS [\d,]+ \d{4}-\d\d-\d\d · Bank transfer/],
  ['Supplier Topups', /completed TZS [\d,]+/],
  ['Supplier Balances', /TZS [\d,]+/],
  ['Expense Payments', /paid TZS [\d,]+/],
  ['Transactions', /^Payment of [A-Z]{2}-\d{4} Show TZS [\d,]+/],
  ['Monthly expenses', /TZS [\d,]+ .*Truck: T \d{3}/],
  ['Expenses', /TZS [\d,]+ Supplier: .*Truck: T \d{3}/],
  ['Expense Types', /^Border clearance active/],
  ['Personal Revenue', /(TZS|USD) [\d,]+ .*\d+ \w+ \d{4}/],
  ['Personal Expenses', /TZS [\d,]+ .*\d+ \w+ \d{4}/],
  ['Users', /(Driver|Truck Owner) · 0700/],
  ['Roles', /^Accountant$/],
  ['Employees', /active.*0700/],
  ['Guarantors', /0700/],
  ['Brands', /^Kibo Trailers trailer/],
  ['Designations', /^Border officer Clears/],
  ['Registration Names', /^HARBO CARRIERS .*TIN: /],
  ['Sales by registration', /^Trip \d+ T \d{3}.* Profit: TZS/],
  ['P/L by registration', /^Trip \d+ T \d{3}.* Profit: TZS/],
  ['Payment Types', /^Bank transfer active/],
  ['Document Types', /^COMESA TRAILER active/],
  ['Truck Positions', /Truck: T \d{3}/],
  ['Permit Providers', /^Bima Salama Insurance active/],
  ['Permit Provider Brands', /^Comprehensive cover active/],
  ['Tracking Summaries', /^Summary (GO|RT)-\d+/],
  ['Stock Items (catalog)', /^Air hose active/],
  ['Stocks (inventory)', /^Air hose · On hand now: \d+/],
  ['Stock Orders', /^Order SO-\d+ /],
  ['Order Payments', /^Order SO-\d+ · Paid: TZS [\d,]+/],
  ['Route Documents', /^Delivery note \d+ .*open/],
  ['Trailer Documents', / · T \d{3}/],
  ['Open Routes', /^Trip \d+ T \d{3}/],
  ['All Routes', /^Trip \d+ T \d{3}/],
  ['Monthly Expense Payments', /paid.*Truck: T \d{3}/],
  ['Owner Asset Values', /^Total trucks 64/],
  ['System Stats', /^Total invoices \d+/],
  ['Truck models', /^T \d{3} /],
] as const;

const test: BrowserTest = async ({ step, openApp, service }) => {
  const amounts = new Map<string, string>();
  for (const style of ['plain', 'loose'] as const) {
    await step(`every list module shows its records, as a ${style} server sends them`, async () => {
      service.live.style = style;
      // Two devices each check half of the modules.
      await Promise.all(
        [0, 1].map(async (half) => {
          const page = await openApp();
          await signInAs(page, service, 'Admin');
          await page.getByRole('tab', { name: 'Menu' }).click();
          for (const [title, card] of MODULES.filter((_, index) => index % 2 === half)) {
            const text = await firstCard(page, title, card);
            match(text, card, title);
            const told = String(text.match(/(TZS|USD) [\d.,]+/g));
            equal(told, amounts.get(title) ?? told, title);
            amounts.set(title, told);
            await page.getByRole('button', { name: 'Back to module list' }).click();
          }
        }),
      );
    });
  }
};

/** Waits for the complete card, because its totals load after the rows. */
async function firstCard(page: Page, title: string, whole: RegExp): Promise<string> {
  await page.getByPlaceholder('Search modules by name…').fill(title);
  await page.getByRole('button', { name: title, exact: true }).first().click();
  const card = page.locator('[data-row]:visible').first();
  let text = '';
  await until(async () => {
    text = (await card.innerText()).replace(/\s+/g, ' ').trim();
    return whole.test(text);
  }).catch(() => {});
  return text;
}

export default test;
