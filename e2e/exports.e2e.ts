import { readFile } from 'node:fs/promises';
import { read } from '@e965/xlsx';
import { unzipSync } from 'fflate';

import type { BrowserTest } from './kit/browserTest';
import { readPdfLines } from './kit/readPdfLines';

const test: BrowserTest = async ({ step, openTestPage }) => {
  const page = await openTestPage('exports');

  const download = async (name: string) => {
    const [file] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name, exact: true }).click(),
    ]);
    return { name: file.suggestedFilename().replace(/\d{13}/, 'T'), bytes: await readFile(await file.path()) };
  };
  const expectSame = (found: unknown, wanted: unknown) => {
    if (JSON.stringify(found) !== JSON.stringify(wanted)) throw new Error(`Found ${JSON.stringify(found)}`);
  };

  await step('workbooks are saved and can be read', async () => {
    const payments = await download('Workbook');
    expectSame(payments.name, 'Supplier_payments-T.xlsx');
    expectSame(read(payments.bytes).Sheets.Payments?.D7.w, '1,630,500');
    const tracking = await download('Tracking workbook');
    expectSame(read(tracking.bytes).Sheets.Tracking?.C1.v, 'HARBO ZIRIVUDER LIMITED');
  });
  await step('a ZIP holds each workbook', async () => {
    const { bytes } = await download('Workbook ZIP');
    expectSame(Object.keys(unzipSync(bytes)), [
      'Owner_summary.xlsx',
      'Trucks/T_123_ABC.xlsx',
      'Trucks/t_123_abc (2).xlsx',
    ]);
  });
  await step('texts and attachments are saved as they are', async () => {
    const csv = await download('CSV');
    expectSame(csv.bytes.toString('utf8').split('\r\n')[5]?.split(',').at(-1), `"'=SUM(D5:D6)"`);
    const attachment = await download('Attachment');
    expectSame([attachment.name, ...attachment.bytes], ['Taarifa 3_2026.bin', 1, 2, 3]);
  });
  await step("a PDF contains every row, and each page has the title and the table's header", async () => {
    const { name, bytes } = await download('PDF');
    expectSame(name, 'Payments_3_26.pdf');
    const pages = await readPdfLines(bytes);
    const [first = [], ...others] = pages;
    expectSame(first.includes('Dar es Salaam → Lubumbashi'), true);
    expectSame(first.includes('TZS −1,250,000'), true);
    expectSame(first.includes('Paid in part — balance due in April…'), true);
    expectSame(
      others.map((lines) => lines.slice(0, 3).join(' ')),
      others.map(() => 'S/N Date Invoice number'),
    );
    expectSame(
      pages.map((lines) => lines.at(-1)),
      pages.map((_, index) => `Supplier payments, March 2026 / ${index + 1} of ${pages.length}`),
    );
    const invoices = pages.flat().filter((line) => line.startsWith('INV-'));
    expectSame(
      invoices,
      Array.from({ length: 130 }, (_, index) => `INV-2026-${String(index).padStart(6, '0')}`),
    );
  });
  await step("a table with many columns doesn't split its numbers", async () => {
    const { bytes } = await download('PDF of many columns');
    const amounts = (await readPdfLines(bytes)).flat().filter((line) => /^[\d,]+$/.test(line));
    expectSame(amounts.slice(-10), [
      ...['9,320,881', '9,328,800', '9,336,719', '9,344,638', '9,352,557'],
      ...['9,360,476', '9,368,395', '9,376,314', '9,384,233', '9,392,152'],
    ]);
  });
  await step('a report too long for a PDF says so', async () => {
    await page.getByRole('button', { name: 'PDF of too many pages' }).click();
    await page.getByText(/This report is 2\d\d pages\. Export Excel/).waitFor();
  });
  await step('pictures are saved in full size', async () => {
    const sizeOf = async (name: string) => {
      const { bytes } = await download(name);
      return [bytes.readUInt32BE(16), bytes.readUInt32BE(20)];
    };
    expectSame(await sizeOf('Voucher picture'), [600, 444]);
    expectSame(await sizeOf('Details picture'), [560, 310]);
    const [width] = await sizeOf('Report picture');
    expectSame(width, 1120);
  });
};

export default test;
