import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { setShareSheet, sharedFiles } from '../../../test/platform/shareSheet';
import type { ReportSection, ShareExportOptions } from './reportModel';
import { shareReportPdf } from './reportPdf';

const ID = '0F8FAD5B-D9CB-469F-A165-70867728950E';

beforeEach(() => {
  setShareSheet();
  setHtmlPrinter();
});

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
  expect(html).toContain(
    '<tr><td></td></tr><tr><td class="figure">0</td></tr></tbody></table><h2>Second</h2><p>No data.</p>',
  );
});

it('shortens ids only where they fill a cell of a column that may be shortened', async () => {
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
  expect(html).toContain(`<td class="figure">0F8FAD5B…</td><td>see ${ID}</td><td>${ID}</td>`);
});

it.each([
  [
    'a landscape report that is easy to read',
    { landscape: true, readablePrint: true },
    'size: landscape; margin: 8mm',
    1,
    792,
  ],
  ['an easy to read one', { readablePrint: true }, 'size: A4; margin: 12mm', 1, undefined],
  ['an ordinary one', {}, 'margin: 8mm', 0, undefined],
])('lays out %s', async (_name, options, pageRule, newPages, pageWidth) => {
  const html = await print([['A']], options);
  expect(/@page \{ (.*) \}/.exec(html)?.[1] ?? '').toBe(pageRule);
  expect(html.match(/<h2 class="new-page">/g) ?? []).toHaveLength(newPages);
  expect(printedDocuments.at(-1)?.page?.width).toBe(pageWidth);
});

it('prints without the logo when the printer refuses it, and reports the first failure', async () => {
  setHtmlPrinter((html) => (html.includes('<img') ? new Error('No room for the picture') : undefined));
  expect(await print([['A']])).toContain('<header><div>HARBO ZIRIVUDER LIMITED</div></header>');
  expect(sharedFiles).toHaveLength(1);

  setHtmlPrinter((html) => new Error(html.includes('<img') ? 'First' : 'Second'));
  await expect(print([['A']])).rejects.toThrow('First');
  expect(sharedFiles).toHaveLength(1);
});

it('names the file for the report and never just "export"', async () => {
  await print([['A']], { shareTarget: 'whatsapp' }, 'Payments 3/2026');
  await print([['A']], {}, '…');
  expect(sharedFiles).toMatchObject([
    { location: 'file:///cache/Payments_3_2026.pdf', dialogTitle: 'WhatsApp — Payments (PDF)' },
    { location: 'file:///cache/report.pdf', dialogTitle: 'report.pdf', mimeType: 'application/pdf' },
  ]);
});
