import { utils, write } from '@e965/xlsx';

import { readWorkbook } from './workbookRows';

const DAY = { t: 'n', v: 46085, z: 'yyyy-mm-dd' };

function workbook(bookType: 'xlsx' | 'biff8'): File {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Date', 'Total'], [], [DAY, 5000.5]]), 'March');
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Ngũgĩ']]), 'Names');
  return new File([write(book, { type: 'array', bookType })], 'book');
}

it.each(['xlsx', 'biff8'] as const)('reads all sheets of a workbook as stored (%s)', async (type) => {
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

it('leaves what stands in a CSV file as it was written', async () => {
  const file = new File(['\ufeffDate;Name;Total\n05/03/2026;Ngũgĩ;"250,000"'], 'diesel.csv');
  const [sheet] = await readWorkbook({ uri: '', file });
  expect(sheet?.rows).toEqual([
    ['Date', 'Name', 'Total'],
    ['05/03/2026', 'Ngũgĩ', '250,000'],
  ]);
});
