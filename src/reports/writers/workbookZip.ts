import { safeExportFileName, timeStampedFileName } from './exportNames';
import type { ReportWorkbookFile } from './reportModel';
import { buildReportWorkbookBytes } from './reportWorkbook';
import { buildUncompressedZipEntry, buildZipArchive, type PackedZipEntry } from './zipArchive';
import { uniqueZipEntryNames, workbookZipEntryName } from './zipNames';

export interface WorkbookZip {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly filename: string;
}

export async function buildReportXlsxZipBytes(
  files: readonly ReportWorkbookFile[],
  fileBase: string,
): Promise<WorkbookZip> {
  const names = uniqueZipEntryNames(files.map((file) => workbookZipEntryName(file.name)));
  const entries: PackedZipEntry[] = [];
  for (const [index, name] of names.entries()) {
    entries.push(
      buildUncompressedZipEntry({ name, bytes: await buildReportWorkbookBytes(files[index]?.sheets ?? []) }),
    );
  }
  return { bytes: buildZipArchive(entries), filename: timeStampedFileName(safeExportFileName(fileBase), '.zip') };
}
