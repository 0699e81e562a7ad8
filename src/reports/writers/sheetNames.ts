import { reserveUniqueName } from './exportNames';

const SHEET_NAME_LENGTH = 31;

/** Makes a sheet name that is valid in all spreadsheet programs. */
export function cleanSheetName(name: string): string {
  const clean = name
    .replace(/[:\\/?*[\]]/g, '_')
    .trim()
    .slice(0, SHEET_NAME_LENGTH);
  // Programs report a damaged workbook if a sheet name begins or ends with an apostrophe.
  const valid = clean.replace(/^'|'$/g, '_') || 'Sheet';
  // Excel reserves the name "History" for itself.
  return /^history$/i.test(valid) ? `${valid}_` : valid;
}

/** A valid sheet name. Gets " (2)" and so on if the workbook already has a sheet with this name. */
export function reserveSheetName(name: string, taken: Set<string>, suffixOf?: (copy: number) => string): string {
  const clean = cleanSheetName(name);
  return reserveUniqueName(taken, (suffix) => clean.slice(0, SHEET_NAME_LENGTH - suffix.length) + suffix, suffixOf);
}

/** Reserves a name for a sheet that others link to. A second "Trip 7" becomes "Trip 7_2". */
export function reserveExcelSheetName(taken: Set<string>, name: string): string {
  return reserveSheetName(name, taken, (copy) => `_${copy}`);
}
