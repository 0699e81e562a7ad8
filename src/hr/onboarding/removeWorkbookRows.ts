import type { CellObject, WorkSheet } from '@e965/xlsx';

/** A row number, counted from 1 as in Excel, and a text that the row contains. */
export interface WorkbookRow {
  readonly number: string;
  readonly text: string;
}

/** Removes rows from a workbook (base64 text) and moves the rows below them up. */
export async function removeWorkbookRows(workbook: string, rows: readonly WorkbookRow[]): Promise<string> {
  const { read, utils, write } = await import('@e965/xlsx');
  const book = read(workbook, { type: 'base64', cellNF: true });
  const gone = new Set(rows.map(({ number }) => Number(number) - 1));

  function cellsOf(sheet: WorkSheet) {
    return Object.keys(sheet)
      .filter((address) => !address.startsWith('!'))
      .map((address) => {
        const cell: CellObject = sheet[address];
        return { ...utils.decode_cell(address), cell };
      });
  }
  const holds = (sheet: WorkSheet) => {
    const cells = cellsOf(sheet);
    return rows.every(({ number, text }) =>
      cells.some(({ r, cell }) => r === Number(number) - 1 && String(cell.v).trim() === text),
    );
  };
  // Finds the sheet that contains these rows. A workbook may have other sheets, such as one with instructions.
  const name = book.SheetNames.find((each) => holds(book.Sheets[each] ?? {}));
  const sheet = name === undefined ? undefined : book.Sheets[name];
  if (name === undefined || !sheet) throw new Error('Delete these rows in Excel, then check the workbook again.');

  const kept = cellsOf(sheet).filter(({ r }) => !gone.has(r));
  const rowAbove = (r: number) => r - [...gone].filter((each) => each < r).length;
  book.Sheets[name] = {
    ...Object.fromEntries(kept.map(({ r, c, cell }) => [utils.encode_cell({ r: rowAbove(r), c }), cell])),
    '!ref': sheet['!ref'],
  };
  return write(book, { type: 'base64', bookType: 'xlsx' });
}
