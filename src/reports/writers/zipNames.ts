import { safeExportFileName, takeUniqueName } from './exportNames';

const WORKBOOK_EXTENSION = '.xlsx';

/** One folder or file name inside an archive. */
export function safeZipSegment(text: string | null | undefined, limit = 80): string {
  return safeExportFileName(text, limit);
}

/** The path of a workbook inside an archive; it keeps its folders and never climbs out. */
export function safeZipEntryPath(path: string | null | undefined, limit = 180): string {
  const pieces = (path ?? '')
    .replaceAll('\\', '/')
    .replace(/^\.+/, '')
    .trim()
    .split('/')
    .filter((piece) => piece !== '');
  const names = pieces.map((piece, index) =>
    safeZipSegment(withoutWorkbookExtension(piece), index === pieces.length - 1 ? 80 : 60),
  );
  // The extension stays on a path that is too long: without it no program opens the file.
  return (names.join('/') || 'export').slice(0, limit - WORKBOOK_EXTENSION.length) + WORKBOOK_EXTENSION;
}

/** The entry name of a workbook: a path where its name has folders, else one clean file name. */
export function workbookEntryName(name: string): string {
  if (name.includes('/')) return safeZipEntryPath(name);
  return safeExportFileName(withoutWorkbookExtension(name), 80) + WORKBOOK_EXTENSION;
}

/** Two workbooks of one name would overwrite each other when unpacked: the second becomes "name (2).xlsx". */
export function uniqueEntryNames(names: readonly string[]): readonly string[] {
  const taken = new Set<string>();
  return names.map((name) =>
    takeUniqueName(taken, (suffix) => withoutWorkbookExtension(name) + suffix + WORKBOOK_EXTENSION),
  );
}

function withoutWorkbookExtension(name: string): string {
  return name.replace(/\.xlsx$/i, '');
}

/** What the archive of a truck owner's full report will hold, before it is built. */
export function previewTruckOwnerFullZipLayout(
  ownerName: string | null | undefined,
  truckNames: readonly string[],
  fromYmd: string | null | undefined,
  toYmd: string | null | undefined,
): { readonly zipBase: string; readonly entries: readonly string[] } {
  const period = `${fromYmd || 'all'}_${toYmd || 'time'}`.replaceAll('-', '');
  return {
    zipBase: `${safeZipSegment(ownerName || 'Truck_owner', 60)}_Full_Report_${safeZipSegment(period, 40)}`,
    entries: uniqueEntryNames([
      `Owner_Summary${WORKBOOK_EXTENSION}`,
      ...truckNames.map((truck) => `Trucks/${safeZipSegment(truck, 40)}_Full_Report${WORKBOOK_EXTENSION}`),
    ]),
  };
}
