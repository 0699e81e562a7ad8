import { utils, write } from '@e965/xlsx';

import { readWorkbook } from './workbookRows';

const DAY = { t: 'n', v: 46085, z: 'yyyy-mm-dd' };

function workbook(bookType: 'xlsx' | 'biff8'): File {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Last year']]), 'Hidden');
  utils.book_set_sheet_visibility(book, 'Hidden', 1);
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Date', 'Total'], [], [DAY, 5000.5]]), 'March');
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Ngũgĩ']]), 'Names');
  return new File([write(book, { type: 'array', bookType })], 'book');
}

it.each(['xlsx', 'biff8'] as const)('reads the sheets of a workbook that are shown, as stored (%s)', async (type) => {
  const rows = [
    ['Date', 'Total'],
    ['', ''],
    [46085, 5000.5],
  ];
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

it('says in words that a damaged workbook, or one with a password, stays shut', async () => {
  const file = new File([new Uint8Array([0x50, 0x4b, 3, 4, 9, 9])], 'locked.xlsx');
  await expect(readWorkbook({ uri: '', file })).rejects.toThrow(/^Faili hii haifunguki/);
});

it('leaves what stands in a CSV file as it was written', async () => {
  const file = new File(['\ufeffDate;Name;Total\n05/03/2026;Ngũgĩ;"250,000"'], 'diesel.csv');
  const [sheet] = await readWorkbook({ uri: '', file });
  expect(sheet?.rows).toEqual([
    ['Date', 'Name', 'Total'],
    ['05/03/2026', 'Ngũgĩ', '250,000'],
  ]);
});
