import { reserveUniqueName, safeExportFileName } from './exportNames';

const WORKBOOK_EXTENSION = '.xlsx';

/** Makes a valid name for one folder or file in a ZIP archive. */
export function safeZipSegment(text: string | null | undefined, limit = 80): string {
  return safeExportFileName(text, limit);
}

/** A safe path for a workbook in a ZIP archive. Keeps its folders, but never leads out of the archive. */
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
  // A path that is too long is cut before the extension, because programs need the extension to open the file.
  return (names.join('/') || 'export').slice(0, limit - WORKBOOK_EXTENSION.length) + WORKBOOK_EXTENSION;
}

/** Path of a workbook in a ZIP archive, including folders if the name has any. */
export function workbookZipEntryName(name: string): string {
  if (name.includes('/')) return safeZipEntryPath(name);
  return safeExportFileName(withoutWorkbookExtension(name), 80) + WORKBOOK_EXTENSION;
}

/** Files with the same name would overwrite each other when unpacked, so the second becomes "name (2).xlsx". */
export function uniqueZipEntryNames(names: readonly string[]): readonly string[] {
  const taken = new Set<string>();
  return names.map((name) =>
    reserveUniqueName(taken, (suffix) => withoutWorkbookExtension(name) + suffix + WORKBOOK_EXTENSION),
  );
}

function withoutWorkbookExtension(name: string): string {
  return name.replace(/\.xlsx$/i, '');
}

/** Names of the ZIP archive and its files for an owner's full report, before they are built. */
export function previewTruckOwnerFullZipLayout(
  ownerName: string | null | undefined,
  truckNames: readonly string[],
  fromYmd: string | null | undefined,
  toYmd: string | null | undefined,
): { readonly zipBase: string; readonly entries: readonly string[] } {
  const period = `${fromYmd || 'all'}_${toYmd || 'time'}`.replaceAll('-', '');
  return {
    zipBase: `${safeZipSegment(ownerName || 'Truck_owner', 60)}_Full_Report_${safeZipSegment(period, 40)}`,
    entries: uniqueZipEntryNames([
      `Owner_Summary${WORKBOOK_EXTENSION}`,
      ...truckNames.map((truck) => `Trucks/${safeZipSegment(truck, 40)}_Full_Report${WORKBOOK_EXTENSION}`),
    ]),
  };
}
