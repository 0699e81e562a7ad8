/*
 * Checks the HTML that `shareReportPdf` sends to the printer and the files it hands to the share
 * sheet, with test versions of both platform services. The `print` helper shares one report and
 * returns the HTML printed last, so most tests pass rows in and compare markup. The lists
 * `printedDocuments` and `sharedFiles` are shared by the tests, which is why both services are set
 * up again before each one.
 */
import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import type { ReportSection, ShareExportOptions } from './reportModel';
import { shareReportPdf } from './reportPdf';

const ID = '0F8FAD5B-D9CB-469F-A165-70867728950E';

beforeEach(() => {
  setShareSheet();
  setHtmlPrinter();
});

/**
 * Puts the rows in the first of two sections. The second has no rows, so each report also has an
 * empty section and a place for a page break.
 */
async function print(
  rows: ReportSection['rows'],
  options?: ShareExportOptions,
  fileBase = 'Payments',
): Promise<string> {
  await shareReportPdf(
    'Payments',
    [
      { heading: 'First', rows },
      { heading: 'Second', rows: [] },
    ],
    fileBase,
    options,
  );
  return printedDocuments.at(-1)?.html ?? '';
}

it('prints every value as text on one line', async () => {
  const html = await print([['Name'], [' <b>"Juma" & Co</b>\r\nKariakoo\u0007 '], [null], [0]]);
  expect(html).toContain('<td>&lt;b&gt;&quot;Juma&quot; &amp; Co&lt;/b&gt; Kariakoo</td>');
  // The null prints as an empty cell, but 0 is a value and prints as an amount.
  expect(html).toContain(
    '<tr><td></td></tr><tr><td class="figure amount">0</td></tr></tbody></table><h2>Second</h2><p>No data.</p>',
  );
});

it('shortens ids, also in a text, only in columns that may be shortened', async () => {
  // Column indexes count from 0 in the rows as passed in, so 2 is "Key", whose id must stay whole.
  const html = await print(
    [
      ['Id', 'Note', 'Key'],
      [` ${ID} `, `see ${ID}`, ID],
    ],
    {
      compactUuids: true,
      compactUuidSkipColumnIndexes: [2],
    },
  );
  expect(html).toMatch(/>0F8FAD5B…<.*>see 0F8FAD5B…<.*>0F8FAD5B-D9CB/);
});

it('sets amounts and totals off from texts, and breaks no figure', async () => {
  // "Total Haulage" is a name and must not make its row a total, because only whole labels such as
  // "TOTAL" count. The dash is no figure, but it keeps the alignment of its amount column.
  const html = await print([
    ['Paid on', 'Amount', 'Note'],
    ['2026-12-23', 'TZS 3,900,000', 'TZS 5 came on 2026-12-24'],
    ['2026-12-24', '—', 'Total Haulage'],
    ['Total Haulage', 1250, ''],
    ['TOTAL', '', ''],
  ]);
  expect(html).toContain(
    [
      '<tr><td class="figure">2026-12-23</td><td class="figure amount">TZS 3,900,000</td>',
      '<td>TZS\u00A05 came on <span class="figure">2026-12-24</span></td></tr>',
      '<tr><td class="figure">2026-12-24</td><td class="amount">—</td><td>Total Haulage</td></tr>',
      '<tr><td>Total Haulage</td><td class="figure amount">1,250</td><td></td></tr>',
      '<tr class="total"><td>TOTAL</td>',
    ].join(''),
  );
});

it('leaves out what no row says, but no value of a fact', async () => {
  // Notes and Trailer hold only blanks: an empty text, null, a space or a dash. A table headed
  // "Field", "Value" keeps its empty value, because the missing phone is itself information.
  const html = await print([
    ['Truck', 'Notes', 'Trailer'],
    ['T 1', '', '—'],
    ['T 2', null, ' '],
  ]);
  expect(html).toContain('<thead><tr><th>Truck</th></tr></thead>');
  expect(
    await print([
      ['Field', 'Value'],
      ['Phone', ''],
    ]),
  ).toContain('<th>Value</th>');
});

it('turns the page for many columns, and writes below a record what has no room beside it in readable type', async () => {
  const amounts = Array.from({ length: 12 }, (_, place) => `Total TZS ${place}`);
  // These 15 columns are more than the 7 that fit upright. The amounts stay in the table, without
  // the currency that their headers name, and the other texts move to a row below the record.
  const html = await print([
    ['Invoice', 'Customer', 'Notes', ...amounts],
    ['A', 'Juma', '', ...amounts.map(() => 'TZS 3,900,000,000')],
    ['B', 'Ali', 'Late', ...amounts.map(() => 'TZS 0')],
  ]);
  expect(html).toContain('size: landscape');
  // A table without a font size of its own counts as 10, which passes.
  expect(Number(/<table style="font-size: ([\d.]+)px">/.exec(html)?.[1] ?? 10)).toBeGreaterThanOrEqual(9.4);
  expect(html).toMatch(/<th>Invoice<\/th><th>Total TZS 0<\/th>/);
  expect(html).toMatch(
    /<td class="figure amount">3,900,000,000<\/td><\/tr><tr class="rest"><td colspan="\d+"><b>Customer:<\/b> Juma/,
  );
  expect(html).toContain('<b>Customer:</b> Ali · <b>Notes:</b> Late');
});

it.each([
  [
    'a landscape report that is easy to read',
    { landscape: true, readablePrint: true },
    'size: landscape; margin: 8mm 8mm 14mm 8mm',
    1,
    792,
  ],
  ['an easy to read one', { readablePrint: true }, 'size: A4; margin: 12mm 12mm 14mm 12mm', 1, undefined],
  ['an ordinary one', {}, 'size: auto; margin: 8mm 8mm 14mm 8mm', 0, undefined],
])('lays out %s', async (_name, options, pageRule, newPages, pageWidth) => {
  // With a single column, only the options can turn the page.
  const html = await print([['A']], options);
  expect(/@page \{ (size: \w+; [^;]*)/.exec(html)?.[1] ?? '').toBe(pageRule);
  expect(html.match(/<h2 class="new-page">/g) ?? []).toHaveLength(newPages);
  expect(printedDocuments.at(-1)?.page?.width).toBe(pageWidth);
});

it('prints without the logo when the printer refuses it, and reports the first failure', async () => {
  setHtmlPrinter((html) => (html.includes('<img') ? new Error('No room for the picture') : undefined));
  expect(await print([['A']])).toContain('<header><div>HARBO ZIRIVUDER LIMITED</div></header>');
  expect(sharedFiles).toHaveLength(1);

  // Both attempts fail here, with and without the logo. The error of the first one must reach the
  // caller, and no second file may be shared.
  setHtmlPrinter((html) => new Error(html.includes('<img') ? 'First' : 'Second'));
  await expect(print([['A']])).rejects.toThrow('First');
  expect(sharedFiles).toHaveLength(1);
});

it('names the file for the report and never just "export"', async () => {
  await print([['A']], { shareTarget: 'whatsapp' }, 'Payments 3/2026');
  // Nothing of "…" can be used in a file name, so the name falls back to "report".
  await print([['A']], {}, '…');
  expect(sharedFiles).toMatchObject([
    { location: 'file:///cache/Payments_3_2026.pdf', dialogTitle: 'WhatsApp — Payments (PDF)' },
    { location: 'file:///cache/report.pdf', dialogTitle: 'report.pdf', mimeType: 'application/pdf' },
  ]);
});
