import { utils, write } from '@e965/xlsx';
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';

import { readListWorkbook, readWorkbook } from './workbookRows';

const DAY = { t: 'n', v: 46085, z: 'yyyy-mm-dd' };

function workbook(bookType: 'xlsx' | 'biff8'): File {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Last year']]), 'Hidden');
  utils.book_set_sheet_visibility(book, 'Hidden', 1);
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Date', 'Total'], [], [DAY, 5000.5]]), 'March');
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Ngũgĩ']]), 'Names');
  return new File([write(book, { type: 'array', bookType, compression: true })], 'book');
}

it.each(['xlsx', 'biff8'] as const)('reads the sheets of a workbook that are shown, as stored (%s)', async (type) => {
  const rows = [['Date', 'Total'], [], [46085, 5000.5]];
  expect(await readWorkbook({ uri: '', file: workbook(type) })).toEqual([
    { name: 'March', rows },
    { name: 'Names', rows: [['Ngũgĩ']] },
  ]);
});

it('gives each row what was merged over it, but no amount twice, and tells dollars by their format', async () => {
  const sheet = utils.aoa_to_sheet([
    [DAY, 'T 123 ABC', 'TZS 9,000', { t: 'n', v: 5000 }, { t: 'n', v: 500, z: '[$$-409]#,##0.00' }],
    ['', '', '', '', 7],
  ]);
  sheet['!merges'] = ['A1:A2', 'B1:B2', 'C1:C2', 'D1:D2'].map((range) => utils.decode_range(range));
  const book = utils.book_new(sheet);
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'book');
  expect((await readWorkbook({ uri: '', file }))[0]?.rows).toEqual([
    [46085, 'T 123 ABC', 'TZS 9,000', 5000, 'USD 500'],
    [46085, 'T 123 ABC', '', '', 7],
  ]);
});

it('keeps the places of a stray cell at the end of its sheet, and fills no rows that hold nothing', async () => {
  const sheet = utils.aoa_to_sheet([
    ['T 123 ABC', 'Diesel'],
    ['', '', 7],
  ]);
  sheet['!merges'] = [utils.decode_range('A1:A1048576')];
  const parts = unzipSync(new Uint8Array(write(utils.book_new(sheet), { type: 'array', bookType: 'xlsx' })));
  const name = 'xl/worksheets/sheet1.xml';
  const moved = strFromU8(parts[name] ?? new Uint8Array()).replace(/(<(?:row|c) r="[A-Z]?)2"/g, '$11048576"');
  const file = new File([zipSync({ ...parts, [name]: strToU8(moved) })], 'book');
  const rows = (await readWorkbook({ uri: '', file }))[0]?.rows ?? [];
  expect([rows.length, rows[1], rows.at(-1)]).toEqual([1_048_576, [], ['T 123 ABC', '', 7]]);
});

it.each([
  ['more than there is room for', 2_000_000_000, /^Faili hii ni kubwa mno/],
  ['more than it says', 1, /^Faili hii haifunguki/],
])('refuses a workbook that would unpack to %s', async (_, said, words) => {
  const bytes = new Uint8Array(write(utils.book_new(utils.aoa_to_sheet([['Total']])), { type: 'array' }));
  const view = new DataView(bytes.buffer);
  const [part, entry] = [0x04034b50, 0x02014b50];
  for (let at = 0; at + 28 < bytes.length; at += 1) {
    if (view.getUint32(at, true) === part) view.setUint32(at + 22, said, true);
    if (view.getUint32(at, true) === entry) view.setUint32(at + 24, said, true);
  }
  await expect(readWorkbook({ uri: '', file: new File([bytes], 'book') })).rejects.toThrow(words);
});

it.each([
  ['a damaged workbook, or one with a password', [0x50, 0x4b, 3, 4, 9, 9]],
  ['a photo', [0xff, 0xd8, 0xff, 0xe0, 0, 0x10, 0x4a, 0x46, 0x49, 0x46]],
  ['a PDF', [...Buffer.from('%PDF-1.7\nTotal 5,000')]],
  ['a SYLK sheet', [...Buffer.from('ID;PWXL;N;E\nC;Y9000000;X1;K5\nE')]],
  ['an OpenDocument sheet', [...zipSync({ 'content.xml': strToU8('<office:document-content/>') })]],
])('says in words that %s stays shut', async (_, bytes) => {
  const file = new File([new Uint8Array(bytes)], 'locked.xlsx');
  await expect(readWorkbook({ uri: '', file })).rejects.toThrow(/^Faili hii haifunguki/);
});

it('reads a workbook of any length, and refuses to judge more lines than the app can wait for', async () => {
  const file = new File(['Date,Total\n'.repeat(130_000)], 'costs.csv');
  expect((await readWorkbook({ uri: '', file }))[0]?.rows).toHaveLength(130_000);
  await expect(readListWorkbook({ uri: '', file })).rejects.toThrow(/zaidi ya 30,000/);
});

it('leaves what stands in a CSV file as it was written', async () => {
  const file = new File(['\ufeffDate;Name;Total\n05/03/2026;Ngũgĩ;"250,000"'], 'diesel.csv');
  const [sheet] = await readWorkbook({ uri: '', file });
  expect(sheet?.rows).toEqual([
    ['Date', 'Name', 'Total'],
    ['05/03/2026', 'Ngũgĩ', '250,000'],
  ]);
});
