/*
 * Builds workbooks from report sheets and reads the bytes back, so the tests check what a
 * spreadsheet program would find. Cell values, formats, links and filters come from the parsed
 * workbook. Frozen panes, row heights, column widths and style numbers are looked up in the
 * unzipped XML.
 */
import { read, type WorkSheet } from '@e965/xlsx';
import { strFromU8, unzipSync } from 'fflate';

import { amountCell, type ReportSheet } from './reportModel';
import { buildReportWorkbookBytes } from './reportWorkbook';
import { CELL_STYLES } from './workbookStyles';

async function openSheets(...sheets: ReportSheet[]) {
  const bytes = await buildReportWorkbookBytes(sheets);
  const book = read(bytes, { cellNF: true });
  return {
    names: book.SheetNames,
    // An unknown name gives an empty sheet, so a wrong name shows up as missing values.
    sheet: (name: string): WorkSheet => book.Sheets[name] ?? {},
    parts: unzipSync(bytes),
  };
}

const values = (sheet: WorkSheet, ...cells: string[]) => cells.map((cell) => sheet[cell]?.v);

it('makes amounts numbers under their header and in total rows, and nothing else', async () => {
  // The third row is the header, because it names two amount columns, "Amount (TZS)" and "Paid",
  // while "Total 7" in the first row is only one. "amount_tzs" isn't matched as a word, and
  // "Invoice amount" is ruled out by "invoice".
  const { sheet } = await openSheets({
    name: 'Payments',
    rows: [
      ['Report', 'Total 7'],
      ['Generated', '2026-03-05'],
      ['Truck', 'Amount (TZS)', 'amount_tzs', 'Invoice amount', 'Paid'],
      [123, 'TZS 950', '1', '2', '1,250.75'],
      ['T 1', '(1,200)', '', '', '—'],
      ['T 2', '12345678901234567890', '', '', '-5'],
      [' Grand Total ', 'TZS 950', '1', '2', true],
    ],
  });
  const payments = sheet('Payments');
  expect(values(payments, 'A4', 'B4', 'C4', 'D4', 'E4')).toEqual(['123', 950, '1', '2', 1250.75]);
  expect(payments.E4.w).toBe('1,251');
  // Brackets and numbers of 20 digits don't parse as amounts, so these cells stay texts even in an
  // amount column.
  expect(values(payments, 'B5', 'E5', 'B6', 'E6')).toEqual(['(1,200)', '—', '12345678901234567890', -5]);
  // In a total row, every column after the label may hold a number, so "1" and "2" are converted
  // here but not in the rows above.
  expect(values(payments, 'A7', 'B7', 'C7', 'D7', 'E7')).toEqual([' Grand Total ', 950, 1, 2, 'true']);
});

it('keeps phone and account numbers whole', async () => {
  // The first three stay texts because of a leading zero, a plus sign and a 16th digit. The last
  // one has 13 digits without its commas and becomes a number.
  const numbers = ['0712345678', '+255712345678', '1234567890123456', '-5', '0.50', '1,250,000,000,000'];
  const { sheet } = await openSheets({
    name: 'Payments',
    rows: [['Balance', 'Paid to'], ...numbers.map((number) => [number, '20110012345'])],
  });
  const column = values(sheet('Payments'), 'A2', 'A3', 'A4', 'A5', 'A6', 'A7', 'B2');
  expect(column).toEqual([...numbers.slice(0, 3), -5, 0.5, 1_250_000_000_000, '20110012345']);
});

it('makes dollars numbers that name their currency, also among shillings', async () => {
  // The first column mixes currencies, so only the cell that names dollars gets the dollar format.
  // "Paid" holds nothing but dollars.
  const { sheet } = await openSheets({
    name: 'Orders',
    rows: [
      ['Total', 'Paid'],
      ['TZS 1,000', 'USD 5'],
      ['USD 1,000.50', 'USD 6'],
    ],
  });
  const orders = sheet('Orders');
  expect(values(orders, 'A2', 'A3', 'B2', 'B3')).toEqual([1000, 1000.5, 5, 6]);
  expect([orders.A2.w, orders.A3.w]).toEqual(['1,000', 'USD 1,000.50']);
});

it('takes the number of an amount, however the device writes it', async () => {
  // Reading the texts would give wrong numbers: "USD 250,00" without its comma is 25000, and "TZS
  // 850.000" is 850. The amount stored in the cell is used instead, even in the "Date" column.
  const { sheet } = await openSheets({
    name: 'Statement',
    rows: [
      ['Total', '', ''],
      ['Date', 'Debit', 'Balance'],
      ['2026-03-05', amountCell('USD 250,00', 250), amountCell('TZS 850.000', 850_000)],
      [amountCell('TZS 7.000', 7000), '', ''],
    ],
  });
  const statement = sheet('Statement');
  expect(values(statement, 'B3', 'C3', 'A4')).toEqual([250, 850_000, 7000]);
  expect([statement.B3.w, statement.C3.w]).toEqual(['USD 250.00', '850,000']);
});

it('keeps amounts as they are shown when the sheet asks for it', async () => {
  const { sheet } = await openSheets({
    name: 'A',
    rows: [['Amount'], [5], ['1,000']],
    preserveAmountDisplayStrings: true,
  });
  expect(values(sheet('A'), 'A2', 'A3')).toEqual(['5', '1,000']);
});

it('keeps any text as it was and runs no formula', async () => {
  // "_x0041_" is how workbook files escape the letter A, so it has to be escaped itself to come
  // back unchanged.
  const texts = ['=1+1', 'Juma & <Ali> "Dar"', ' blanks ', 'two\nlines', '_x0041_', 'Ngũgĩ 🚚'];
  const { sheet } = await openSheets({
    name: 'A',
    rows: [...texts.map((text) => [text]), ['bell\u0007'], ['x'.repeat(40_000)]],
  });
  const column = sheet('A');
  expect(values(column, 'A1', 'A2', 'A3', 'A4', 'A5', 'A6')).toEqual(texts);
  expect(column.A1.f).toBeUndefined();
  expect(column.A7.v).toBe('bell');
  // The cut text has 32,767 characters, the most a cell may hold, and the last one is the
  // ellipsis.
  expect(column.A8.v).toBe(`${'x'.repeat(32_766)}…`);
});

it('makes sheet names valid and unique', async () => {
  const long = 'n'.repeat(40);
  const sheets = ['Summary', 'summary', 'A/B: C', long, long, "'owner'", 'History', ' '].map((name) => ({
    name,
    rows: [['x']],
  }));
  // The sheet without rows is left out before names are given, so it doesn't take "Summary" from
  // the next one. Names are compared without regard to case, and a suffix counts towards the limit
  // of 31: 27 letters and " (2)".
  const { names } = await openSheets({ name: 'Summary', rows: [] }, ...sheets);
  expect(names).toEqual([
    'Summary',
    'summary (2)',
    'A_B_ C',
    'n'.repeat(31),
    `${'n'.repeat(27)} (2)`,
    '_owner_',
    'History_',
    'Sheet',
  ]);
});

it('freezes rows, filters and links between sheets', async () => {
  const { sheet, parts } = await openSheets(
    {
      name: 'Summary',
      rows: [
        ['Owner', 'Total'],
        ['Juma', 5],
      ],
      freezeRows: 1,
      autoFilter: true,
      hyperlinks: [{ r: 1, c: 0, targetSheet: "Juma's", tooltip: 'Open' }],
    },
    { name: "Juma's", rows: [['x']], autoFilter: true },
  );
  expect(sheet('Summary')['!autofilter']).toEqual({ ref: 'A1:B2' });
  // A sheet with a single row has nothing to filter.
  expect(sheet("Juma's")['!autofilter']).toBeUndefined();
  // Rows and columns of links count from 0, so row 1 and column 0 are A2. An apostrophe in a sheet
  // name is doubled inside the quotes.
  expect(sheet('Summary').A2.l).toMatchObject({ Target: "#'Juma''s'!A1", Tooltip: 'Open' });
  expect(strFromU8(parts['xl/worksheets/sheet1.xml'] ?? new Uint8Array())).toContain(
    '<pane ySplit="1" topLeftCell="A2" activePane="bottomLeft" state="frozen"/>',
  );
});

// The heading is the fourth row, below two lines of facts and an empty row. Column B gets its
// width of 12 from the amount: its 7 digits are padded to 10 to allow for separators, and 2 are
// added.
it('keeps the heading of its table in view and on each printed page', async () => {
  const rows = [
    ['Registration name', 'Acme'],
    ['Note', 'Each payment below shows its date and its amount.'],
    [],
    ['Payment date', 'Amount paid TZS (this payment)', 'Customer'],
    ['2026-03-05', amountCell('TZS 1,250,000', 1_250_000), 'Juma'],
    ['TOTAL', amountCell('TZS 1,250,000', 1_250_000), ''],
  ];
  const { parts } = await openSheets({ name: 'A', rows }, { name: 'B', rows, freezeRows: 0 });
  const [first, second, book] = ['worksheets/sheet1', 'worksheets/sheet2', 'workbook'].map((name) =>
    strFromU8(parts[`xl/${name}.xml`] ?? new Uint8Array()),
  );
  expect(first).toContain('<pane ySplit="4"');
  // `freezeRows: 0` turns off the frozen pane, but the heading is still repeated on printed pages.
  expect(second).not.toContain('<pane');
  expect(book?.match(/'[AB]'!\$4:\$4/g)).toHaveLength(2);
  // The long note continues over the next column.
  expect(first).toContain('<col min="2" max="2" width="12"');
  // Row 3 has no cells, and a plain cell carries no style number. The first row is bold as the
  // sheet's title.
  const styles = [...(first ?? '').matchAll(/<c r="B(\d)"(?: s="(\d+)")?/g)].map(([, row, style]) => `${row} ${style}`);
  expect(styles).toEqual([
    `1 ${CELL_STYLES.bold}`,
    '2 undefined',
    `4 ${CELL_STYLES.header}`,
    `5 ${CELL_STYLES.amount}`,
    `6 ${CELL_STYLES.boldAmount}`,
  ]);
});

it('cuts neither an amount beside a name nor a long text', async () => {
  const owed = 'HARBO owes this owner / HARBO inadaiwa na mwenye gari · TZS 4,180,000.00';
  const { parts } = await openSheets({
    name: 'A',
    rows: [
      ['Field', 'Amount', 'Notes'],
      ['MARIAM@HARBO.EXAMPLE', owed, 'Owner'],
      ['Truck profit', amountCell('TZS 50,500,000', 50_500_000)],
      ['A title runs on over the empty cells beside it'],
    ],
    preserveAmountDisplayStrings: true,
  });
  const sheet = strFromU8(parts['xl/worksheets/sheet1.xml'] ?? new Uint8Array());
  const widths = [...sheet.matchAll(/<col [^>]*width="(\d+)"/g)].map(([, width]) => Number(width));
  // The long text stops at the widest column, 52, and wraps to two lines of 15 points. The title
  // in the last row neither widens its column nor makes its row higher, because it continues over
  // the empty cells.
  expect(widths).toEqual([27, 52, 8]);
  expect([...sheet.matchAll(/<row r="(\d)" ht="(\d+)"/g)].map(([, row, height]) => [row, height])).toEqual([
    ['2', '30'],
  ]);
  expect(sheet).toContain(`<c r="B2" s="${CELL_STYLES.lines}"`);
});

it('says when there is no data', async () => {
  const { names, sheet } = await openSheets({ name: 'Payments', rows: [] });
  // The sheet takes the name "Empty" and not that of the report, because sheets without rows are
  // dropped first.
  expect(names).toEqual(['Empty']);
  expect(sheet('Empty').A1.v).toBe('No data');
});
