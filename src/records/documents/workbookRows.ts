import type { CellObject } from '@e965/xlsx';

import { readAssetArrayBuffer } from '@/platform/pickedFile';

import type { PickedFileAsset } from './pickedFile';

export type SheetCell = string | number;

/** A sheet as it stands: each row with its cells, empty ones as ''. */
export type SheetGrid = readonly (readonly SheetCell[])[];

const DOLLARS = /\$|\busd\b/i;
const CURRENCIES = /\b(?:tzs|tshs?|usd)\b/gi;

const NOT_OPENED =
  'Faili hii haifunguki: imeharibika au ina nenosiri. Ihifadhi upya kama Excel (.xlsx) bila nenosiri, kisha ipakie tena.';

export interface WorkbookSheet {
  readonly name: string;
  readonly rows: SheetGrid;
}

/**
 * All sheets of an XLSX, XLS or CSV file that its user sees, in their order. Fails for a file that is no workbook.
 *
 * Cells hold what is stored: a day is its serial number. An amount that its format shows in dollars is a text with its
 * sign, and a truck or a day that was merged over several rows stands in each of them. What stands in a CSV file is
 * never interpreted: "05/03/2026" stays as it was written.
 */
export async function readWorkbook(file: PickedFileAsset): Promise<readonly WorkbookSheet[]> {
  if (!file.file && !file.uri.trim()) return [];
  const data = await readAssetArrayBuffer(file);
  const { read, utils, SSF } = await import('@e965/xlsx');
  // The extent is that of the cells in it: a file may claim a million rows and hold three.
  const options = { raw: true, nodim: true, cellNF: true };
  const open = () =>
    isText(data)
      ? read(new TextDecoder().decode(data), { ...options, type: 'string' })
      : read(data, { ...options, type: 'array' });
  const { SheetNames, Sheets, Workbook } = orRefused(open);

  const isDay = ({ t, z }: CellObject) => t === 'n' && SSF.is_date(String(z));
  const asCell = (cell: CellObject | undefined): SheetCell => {
    const value = cell?.t === 'e' ? '' : cell?.v;
    if (!cell || typeof value !== 'number') return String(value ?? '');
    return DOLLARS.test(String(cell.w)) ? `USD ${value}` : value;
  };
  /** An amount that spans several rows is that of all of them together. */
  const isOfEachRow = (cell: CellObject) => isDay(cell) || /[a-z]/i.test(String(cell.v).replace(CURRENCIES, ''));

  const shown = SheetNames.filter((_, at) => !Workbook?.Sheets?.[at]?.Hidden);
  return shown.map((name) => {
    const sheet = Sheets[name];
    if (!sheet?.['!ref']) return { name, rows: [] };
    const { s: start, e: end } = utils.decode_range(sheet['!ref']);
    const merged = new Map<string, CellObject>();
    for (const { s: first, e: last } of sheet['!merges'] ?? []) {
      const cell: CellObject | undefined = sheet[utils.encode_cell(first)];
      if (!cell || !isOfEachRow(cell)) continue;
      for (let r = first.r; r <= Math.min(last.r, end.r); r += 1)
        merged.set(utils.encode_cell({ r, c: first.c }), cell);
    }
    const rows = Array.from({ length: end.r - start.r + 1 }, (_, row) =>
      Array.from({ length: end.c - start.c + 1 }, (__, column) => {
        const address = utils.encode_cell({ r: start.r + row, c: start.c + column });
        return asCell(merged.get(address) ?? sheet[address]);
      }),
    );
    return { name, rows };
  });
}

function orRefused<Read>(open: () => Read): Read {
  try {
    return open();
  } catch {
    throw new Error(NOT_OPENED);
  }
}

/** Workbooks begin as a ZIP or, the old ones, as a compound file. */
function isText(data: ArrayBuffer): boolean {
  const [first, second] = new Uint8Array(data);
  return !(first === 0x50 && second === 0x4b) && !(first === 0xd0 && second === 0xcf);
}
