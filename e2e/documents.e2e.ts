import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const LOGO = join(__dirname, '../assets/images/harbo-logo.png');

const test: BrowserTest = async ({ step, openTestPage }) => {
  const page = await openTestPage('documents');

  const download = async (name: string) => {
    const [file] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name, exact: true }).click(),
    ]);
    return readFile(await file.path());
  };
  const expectLines = async (name: string, wanted: readonly (string | RegExp)[]) => {
    const lines = (await readPdfLines(await download(name))).flat();
    const missing = wanted.filter((text) => !lines.some((line) => line.match(text)));
    if (missing.length > 0) throw new Error(`${name} lacks ${missing.join(', ')}: ${lines.join(' | ')}`);
  };

  await step('vouchers show what was transferred', async () => {
    await expectLines('Balance transfer voucher', ['SUPPLIER BALANCE TRANSFER', /^TZS [\d,]+\.00$/, /^BT-\d{8}-\d+$/]);
    await expectLines('Cash transfer voucher', ['CASH TRANSFER', /^USD [\d,]+\.\d\d$/, 'From account']);
  });
  await step('a proof of payment from another server appears on the voucher and its picture', async () => {
    const headers = { 'Access-Control-Allow-Origin': '*' };
    await page.route('**/receipt.png', (route) => route.fulfill({ status: 404, headers }));
    const withoutProof = await download('Personal expense voucher');
    await page.route('**/receipt.png', (route) => route.fulfill({ path: LOGO, headers }));
    const withProof = await download('Personal expense voucher');
    if (withProof.length <= withoutProof.length) throw new Error('The voucher has no proof.');
    await download('Personal expense picture');
  });
  await step('an invoice shows its company, its truck and the bank account in its currency', async () => {
    const common = ['HARBO LOGISTICS', 'Bill To', /^TRUCK: T \d{3} [A-Z]{3}$/, 'Payment Details'];
    await expectLines('Dollar invoice', [...common, /^Amount \(USD\)$/, /^USD [\d,]+$/, /^TZS [\d,]+$/, 'USD']);
    await expectLines('Shilling invoice with VAT', [...common, /^Subtotal \(TZS\)$/, 'VAT 18%', 'TZS']);
  });
  await step("a truck's report begins with totals, followed by each trip", async () => {
    await expectLines('Truck report', [/^Lori: T \d{3}/, /^Jumla ya ripoti/, 'Routes na invoices', /^Transactions/]);
    await download('Truck workbook');
  });
  await step("each page of an order shows the order's number", async () => {
    const pages = await readPdfLines(await download('Long purchase order'));
    const feet = pages.map((lines) => lines.slice(-2).join(' '));
    const wanted = pages.map((_, index) => `HARBO ZIRIVUDER LIMITED SO-0118 / ${index + 1} of ${pages.length}`);
    if (pages.length < 2 || feet.join() !== wanted.join()) throw new Error(`The pages end in ${feet.join(' | ')}`);
  });
};

export default test;
