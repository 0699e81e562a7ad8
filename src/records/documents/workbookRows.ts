import { readAssetArrayBuffer } from '@/platform/pickedFile';

import type { PickedFileAsset } from './pickedFile';

export type SheetCell = string | number;

/** A sheet as it stands: each row with its cells, empty ones as ''. */
export type SheetGrid = readonly (readonly SheetCell[])[];

export interface WorkbookSheet {
  readonly name: string;
  readonly rows: SheetGrid;
}

/**
 * Raw cells hold what is stored: a day is its serial number. Shown ones are the texts that people see. What stands in
 * a CSV file is never interpreted: "05/03/2026" stays as it was written.
 */
export type CellReading = 'raw' | 'shown';

/** All sheets of an XLSX, XLS or CSV file, in their order. Fails for a file that is no workbook. */
export async function readWorkbook(
  file: PickedFileAsset,
  reading: CellReading = 'raw',
): Promise<readonly WorkbookSheet[]> {
  if (!file.file && !file.uri.trim()) return [];
  const data = await readAssetArrayBuffer(file);
  const { read, utils } = await import('@e965/xlsx');
  // The extent is that of the cells in it: a file may claim a million rows and hold three.
  const options = { raw: true, nodim: true };
  const { SheetNames, Sheets } = isText(data)
    ? read(new TextDecoder().decode(data), { ...options, type: 'string' })
    : read(data, { ...options, type: 'array' });
  return SheetNames.map((name) => {
    const sheet = Sheets[name];
    const rows = sheet
      ? utils.sheet_to_json<unknown[]>(sheet, { header: 1, raw: reading === 'raw', defval: '', blankrows: true })
      : [];
    return { name, rows: rows.map((row) => Array.from(row, asCell)) };
  });
}

/** The first sheet of a file; empty when it has none. */
export async function readRawSheetRowsFromAsset(file: PickedFileAsset, reading?: CellReading): Promise<SheetGrid> {
  return (await readWorkbook(file, reading))[0]?.rows ?? [];
}

/** Workbooks begin as a ZIP or, the old ones, as a compound file. */
function isText(data: ArrayBuffer): boolean {
  const [first, second] = new Uint8Array(data);
  return !(first === 0x50 && second === 0x4b) && !(first === 0xd0 && second === 0xcf);
}

function asCell(value: unknown): SheetCell {
  return typeof value === 'number' ? value : String(value ?? '');
}
