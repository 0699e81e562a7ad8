import { safeExportFileName, timeStampedFileName } from './exportNames';
import type { ReportWorkbookFile } from './reportModel';
import { buildReportWorkbookBytes } from './reportWorkbook';
import { buildZipArchive, type PackedZipEntry, storedEntry } from './zipArchive';
import { uniqueEntryNames, workbookEntryName } from './zipNames';

export interface WorkbookZip {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly filename: string;
}

export async function buildReportXlsxZipBytes(
  files: readonly ReportWorkbookFile[],
  fileBase: string,
): Promise<WorkbookZip> {
  const names = uniqueEntryNames(files.map((file) => workbookEntryName(file.name)));
  const entries: PackedZipEntry[] = [];
  for (const [index, name] of names.entries()) {
    entries.push(storedEntry({ name, bytes: await buildReportWorkbookBytes(files[index]?.sheets ?? []) }));
  }
  return { bytes: buildZipArchive(entries), filename: timeStampedFileName(safeExportFileName(fileBase), '.zip') };
}
