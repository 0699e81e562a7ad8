/*
 * Checks on generated texts that shortening keeps every invoice number of a long table, and
 * otherwise a beginning that ends at a word.
 */
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';

import { shortenLongMessage } from './longMessage';

const LONG = 50_000;

test('of a long table all invoice numbers are read, of anything else that is long only the beginning', () => {
  const rows = Array.from({ length: 900 }, (_, row) => `${row}\tINV-${3000 + row}\tT 123 ABC\tKOPEL\t1,180,000`);
  const table = ['Kagua invoice hizi', ...rows].join('\n');
  const { text, isCut } = shortenLongMessage(table);
  expect([findInvoiceNumbers(text), isCut]).toEqual([findInvoiceNumbers(table), false]);
  expect(text.length).toBeLessThan(table.length / 2);

  const prose = shortenLongMessage(`Salio la NMB? ${'Habari '.repeat(LONG / 7)}`);
  expect(prose).toMatchObject({ text: expect.stringMatching(/^Salio la NMB\? .*Habari$/), isCut: true });
  // The second text has no space or line end to stop at, so it is cut within the word and must
  // still be short.
  for (const each of [prose.text, shortenLongMessage('a'.repeat(LONG)).text])
    expect(each.length).toBeLessThan(LONG / 10);
});
