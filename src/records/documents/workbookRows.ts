import type { CellObject } from '@e965/xlsx';

import { runInSlices } from '@/core/actions/runInSlices';
import { formatWhole } from '@/core/money/moneyText';
import { createSlicePause } from '@/platform/pauseForTaps';
import { readAssetArrayBuffer } from '@/platform/pickedFile';

import type { PickedFileAsset } from './pickedFile';
import { findOnlyCurrency } from './sheetCells';

export type SheetCell = string | number;

/**
 * The rows of a sheet, each up to its last cell. Empty cells are ''. There may be a million empty rows, so skip them
 * first.
 */
export type SheetGrid = readonly (readonly SheetCell[])[];

const SAYS_CURRENCY = /[^\d\s.,()%-]/;
const CURRENCIES = /\b(?:tzs|tshs?|usd)\b/gi;

/** A workbook with 100,000 lines has about 60 MB when unpacked. */
const MOST_BYTES = 150_000_000;
const MOST_CELLS = 10_000_000;
/** Finding the costs in so many lines takes some seconds. */
const MOST_JUDGED = 30_000;

const TOO_LARGE =
  'Faili hii ni kubwa mno kufunguliwa hapa. Weka kila sheet kwenye faili yake, au nakili mistari unayohitaji kwenye faili mpya, kisha pakia tena.';
const NOT_OPENED =
  'Faili hii haifunguki: imeharibika au ina nenosiri. Ihifadhi upya kama Excel (.xlsx) bila nenosiri, kisha ipakie tena.';
const TOO_LONG = `Faili hii ina mistari zaidi ya ${formatWhole(MOST_JUDGED)}: ni mingi mno kusomwa kwa pamoja. Igawanye, mfano kwa miezi, kisha ipakie tena.`;

export interface WorkbookSheet {
  readonly name: string;
  readonly rows: SheetGrid;
}

/**
 * Reads the visible sheets of an XLSX, XLS or CSV file. Dates are the numbers by which workbooks store them, and
 * foreign amounts are texts such as "USD 50". A merged truck or date is in each of its rows. CSV values stay as
 * written.
 */
export async function readWorkbook(file: PickedFileAsset): Promise<readonly WorkbookSheet[]> {
  if (!file.file && !file.uri.trim()) return [];
  const data = await readAssetArrayBuffer(file);
  if (isZip(data) && (await orRefused(() => unpackedSize(data))) > MOST_BYTES) throw new Error(TOO_LARGE);
  if (isPaper(data) || isOtherSheet(data)) throw new Error(NOT_OPENED);
  const { read, SSF } = await import('@e965/xlsx');
  // `nodim` ignores the size that the file states. It may say a million rows and have three.
  const options = { raw: true, nodim: true, cellNF: true, dense: true, sheetRows: 2 ** 20 };
  const open = () =>
    isText(data) ? read(textIn(data), { ...options, type: 'string' }) : read(data, { ...options, type: 'array' });
  const { SheetNames, Sheets, Workbook } = await orRefused(open);

  const isDay = ({ t, z }: CellObject) => t === 'n' && SSF.is_date(String(z));
  const asCell = (cell: CellObject): SheetCell => {
    const value = cell.t === 'e' ? '' : cell.v;
    if (typeof value !== 'number') return String(value ?? '');
    const currency = SAYS_CURRENCY.test(String(cell.w)) && !isDay(cell) ? findOnlyCurrency(String(cell.w)) : null;
    return currency && currency !== 'TZS' ? `${currency} ${value}` : value;
  };
  /** False for amounts: in a merged cell, they are the sum of all its rows, and must not be copied. */
  const isOfEachRow = (cell: CellObject) => isDay(cell) || /[a-z]/i.test(String(cell.v).replace(CURRENCIES, ''));

  const shown = SheetNames.filter((_, at) => !Workbook?.Sheets?.[at]?.Hidden);
  const sheets: WorkbookSheet[] = [];
  for (const name of shown) {
    const sheet = Sheets[name];
    const filled = filledRows(sheet?.['!data']);
    for (const { s: first, e: last } of sheet?.['!merges'] ?? []) {
      const cell = filled.get(first.r)?.get(first.c);
      if (!cell || !isOfEachRow(cell)) continue;
      const isShort = last.r - first.r < filled.size;
      const below = isShort ? Array.from({ length: last.r - first.r }, (_, at) => first.r + 1 + at) : filled.keys();
      for (const at of below) if (at > first.r && at <= last.r) filled.get(at)?.set(first.c, cell);
    }
    sheets.push({ name, rows: await runInSlices(gridOf(filled, asCell)) });
  }
  return sheets;
}

/** Throws if the list is too long to find the costs in it. */
export async function readListWorkbook(file: PickedFileAsset): Promise<readonly WorkbookSheet[]> {
  const workbook = await readWorkbook(file);
  const lines = workbook.reduce((sum, { rows }) => sum + rows.filter(({ length }) => length > 0).length, 0);
  if (lines > MOST_JUDGED) throw new Error(TOO_LONG);
  return workbook;
}

type FilledRows = ReadonlyMap<number, Map<number, CellObject>>;

/** Skips empty cells, because a sheet may have a single cell in its millionth row. */
function filledRows(data: readonly (readonly (CellObject | undefined)[] | undefined)[] = []): FilledRows {
  const rows = new Map<number, Map<number, CellObject>>();
  data.forEach((row, at) => {
    const cells = new Map<number, CellObject>();
    row?.forEach((cell, column) => {
      if (cell) cells.set(column, cell);
    });
    if (cells.size > 0) rows.set(at, cells);
  });
  return rows;
}

const EMPTY_ROW: readonly SheetCell[] = [];

function* gridOf(filled: FilledRows, asCell: (cell: CellObject) => SheetCell): Generator<void, SheetGrid> {
  const widths = new Map([...filled].map(([at, cells]) => [at, lastOf(cells.keys()) + 1]));
  if ([...widths.values()].reduce((sum, width) => sum + width, 0) > MOST_CELLS) throw new Error(TOO_LARGE);
  const rows = new Array<readonly SheetCell[]>(lastOf(filled.keys()) + 1).fill(EMPTY_ROW);
  for (const [at, cells] of filled) {
    yield;
    const row = new Array<SheetCell>(widths.get(at) ?? 0).fill('');
    for (const [column, cell] of cells) row[column] = asCell(cell);
    rows[at] = row;
  }
  return rows;
}

function lastOf(places: Iterable<number>): number {
  let last = -1;
  for (const place of places) last = Math.max(last, place);
  return last;
}

async function orRefused<Read>(open: () => Read | Promise<Read>): Promise<Read> {
  try {
    return await open();
  } catch {
    throw new Error(NOT_OPENED);
  }
}

/** The unpacked size that a ZIP file states. Throws if there is more, because that could crash the app. */
async function unpackedSize(data: ArrayBuffer): Promise<number> {
  const { unzipSync, Unzip, UnzipInflate } = await import('fflate');
  const bytes = new Uint8Array(data);
  let [said, held] = [0, 0];
  const add = ({ name, originalSize }: { readonly name: string; readonly originalSize: number }) => {
    // Only OpenDocument sheets have this file: see `isOtherSheet`.
    if (name === 'content.xml') throw new Error('Not an Excel workbook.');
    said += originalSize;
    return false;
  };
  unzipSync(bytes, { filter: add });
  const unzip = new Unzip((part) => {
    part.ondata = (_, piece) => {
      held += piece?.length ?? 0;
    };
    part.start();
  });
  unzip.register(UnzipInflate);
  const pause = createSlicePause();
  for (let at = 0; at < bytes.length && said <= MOST_BYTES; at += CHUNK) {
    unzip.push(bytes.subarray(at, at + CHUNK));
    if (held > said) throw new Error('The file contains more than it states.');
    await pause();
  }
  return said;
}

const CHUNK = 0x8000;

/** Old office programs save one byte for each letter. Then "Péage" isn't valid UTF-8. */
function textIn(data: ArrayBuffer): string {
  const text = new TextDecoder().decode(data);
  if (!text.includes('\uFFFD')) return text;
  const bytes = new Uint8Array(data);
  const parts: string[] = [];
  for (let at = 0; at < bytes.length; at += CHUNK) {
    parts.push(String.fromCharCode(...bytes.subarray(at, at + CHUNK)));
  }
  return parts.join('');
}

function beginsWith(data: ArrayBuffer, ...bytes: readonly number[]): boolean {
  const start = new Uint8Array(data, 0, Math.min(bytes.length, data.byteLength));
  return bytes.every((byte, at) => start[at] === byte);
}

const isZip = (data: ArrayBuffer) => beginsWith(data, 0x50, 0x4b);

/** True for a photo or PDF that is named like a workbook. Text never contains a byte of 0. */
function isPaper(data: ArrayBuffer): boolean {
  const isPdf = beginsWith(data, 0x25, 0x50, 0x44, 0x46);
  return isPdf || (isText(data) && new Uint8Array(data).subarray(0, CHUNK).includes(0));
}

/**
 * True for SYLK and OpenDocument sheets. Reading a small one may take minutes, because it can claim millions of cells.
 */
const isOtherSheet = (data: ArrayBuffer) =>
  isText(data) && /^\W*ID;P|<office:document/.test(new TextDecoder().decode(data.slice(0, CHUNK)));

/** False for workbooks, and for text with two bytes per letter, which some banks save as ".xls". */
const isText = (data: ArrayBuffer) => !isZip(data) && !beginsWith(data, 0xd0, 0xcf) && !beginsWith(data, 0xff, 0xfe);
