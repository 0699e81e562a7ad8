import { runInSlices } from '@/core/actions/runInSlices';

import { base64ToBytes } from './base64';
import type { ReportRow } from './reportModel';
import { truncateCellText, widenColumns } from './reportSheetCells';
import type { CellStyle } from './workbookStyles';
import { createWorkbookWriter } from './workbookWriter';

/** Length of the signature at the beginning of every PNG file. */
const PNG_SIGNATURE_BYTES = 8;

/** First cell of the table's header. */
const TABLE_HEAD = 'S/N';

const LOGO_PLACE = { name: 'HARBOlogo', left: 80_000, top: 40_000, width: 1_645_920, height: 493_760 } as const;

/** The tracking workbook, with the company's logo and name at the top. All cells are texts. */
export function brandedTrackingWorkbookBytes(
  rows: readonly ReportRow[],
  pngBytes: Uint8Array | null,
): Promise<Uint8Array<ArrayBuffer>> {
  return runInSlices(writeTrackingWorkbook(rows, pngBytes));
}

function* writeTrackingWorkbook(
  reportRows: readonly ReportRow[],
  pngBytes: Uint8Array | null,
): Generator<void, Uint8Array<ArrayBuffer>> {
  const rows = reportRows.map((row) => row.map(truncateCellText));
  const columnWidths = [12, 12, 12];
  for (const row of rows) widenColumns(columnWidths, row, 12, 42);
  const headingRow = rows.findIndex(([first]) => first === TABLE_HEAD);
  const workbook = createWorkbookWriter();
  yield* workbook.add({
    name: 'Tracking',
    rows,
    columnWidths,
    rowHeights: new Map([42, 18].entries()),
    textStyle: (row, column) => textStyle(rows[row]?.[0], row, column),
    frozenRows: headingRow + 1,
    repeatedRow: headingRow < 0 ? null : headingRow,
    picture: pngBytes && pngBytes.length > PNG_SIGNATURE_BYTES ? { ...LOGO_PLACE, png: pngBytes } : undefined,
  });
  return yield* workbook.finish();
}

function textStyle(firstCell: string | undefined, row: number, column: number): CellStyle {
  if (column === 2 && row === 0) return 'title';
  if (column === 2 && row === 1) return 'subtitle';
  return firstCell === TABLE_HEAD ? 'header' : 'plain';
}

/** The bytes of a PNG data URI. Null for any other picture. */
export function pngBytesFromDataUri(uri: string | null | undefined): Uint8Array | null {
  const [, base64] = /^data:image\/png;base64,(.+)$/is.exec(uri ?? '') ?? [];
  if (!base64) return null;
  try {
    const bytes = base64ToBytes(base64);
    return bytes.length > PNG_SIGNATURE_BYTES ? bytes : null;
  } catch {
    return null;
  }
}
