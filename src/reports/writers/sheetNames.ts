import { takeUniqueName } from './exportNames';

const SHEET_NAME_LENGTH = 31;

/** A name that every spreadsheet program takes. */
export function cleanSheetName(name: string): string {
  const clean = name
    .replace(/[:\\/?*[\]]/g, '_')
    .trim()
    .slice(0, SHEET_NAME_LENGTH);
  // Programs call a workbook damaged when a name begins or ends with an apostrophe.
  const valid = clean.replace(/^'|'$/g, '_') || 'Sheet';
  // Excel keeps this name for itself.
  return /^history$/i.test(valid) ? `${valid}_` : valid;
}

/** The clean name, with " (2)" and so on when the workbook has it already. */
export function uniqueSheetName(name: string, taken: Set<string>, suffixOf?: (copy: number) => string): string {
  const clean = cleanSheetName(name);
  return takeUniqueName(taken, (suffix) => clean.slice(0, SHEET_NAME_LENGTH - suffix.length) + suffix, suffixOf);
}

/** For sheets that others link to, before they are written: such as "Trip 7", then "Trip 7_2". */
export function reserveExcelSheetName(taken: Set<string>, name: string): string {
  return uniqueSheetName(name, taken, (copy) => `_${copy}`);
}
