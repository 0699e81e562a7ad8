import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { memoizeByText } from '@/core/text/memoizeByText';

const PLATE = fieldList('registration_number', 'truck_registration_number', 'truck_no', 'registrationNumber');

/** Long lists are compared with all trucks, so the same plates are read again and again. */
const readPlate = memoizeByText((text) => text.toUpperCase().replace(/[^A-Z0-9]+/g, ''));

/** Plates are compared in this form: "t-123 abc" becomes "T123ABC". */
export function normTruckPlate(value: unknown): string {
  return readPlate(fieldText(value));
}

export function truckPlateLabel(row: JsonRecord): string {
  return firstPresentText(row, PLATE);
}

export function truckPlatesMatch(a: unknown, b: unknown): boolean {
  const [plateA, plateB] = [normTruckPlate(a), normTruckPlate(b)];
  return plateA !== '' && plateB !== '' && (plateA.includes(plateB) || plateB.includes(plateA));
}

/** "T 123 ABC", as the company writes Tanzanian plates. Others only become upper case. */
export function formatSystemTruckPlate(value: unknown): string {
  const plate = normTruckPlate(value);
  if (!plate) return '';
  const [, digits, letters] = /^T?(\d{2,3})([A-Z]{2,4})$/.exec(plate) ?? [];
  return digits && letters ? `T ${digits} ${letters}` : fieldText(value).toUpperCase().replace(/\s+/g, ' ');
}

/** Separates letters and digits with spaces. Text that isn't a plate stays as it is. */
export function formatPlateForDisplay(value: unknown): string {
  const typed = fieldText(value);
  const plate = typed.replace(/\s+/g, '').toUpperCase();
  if (plate.length < 4 || plate.length > 20) return typed;
  const groups = /^([A-Z]{1,3})(\d{2,4})([A-Z]{2,4})$/.exec(plate) ?? /^([A-Z]{2,10})(\d{1,3})$/.exec(plate);
  return groups ? groups.slice(1).join(' ') : typed;
}

/**
 * An optional space between a plate's digits and letters. These words are never the letters: "T 103 iko wapi" means
 * "Where is T 103?".
 */
export const OPTIONAL_PLATE_SPACE =
  '(?:\\s+(?!(?:i[kp]o|[lwyz][aiu][kp]o|ina|ni|na|ya|wa|za|la|kwa|leo|jana|is|has|was|at|in|on|for|free|who|get|got|did|had|are|and|the|can|not|yet|now|out|but)\\b))?';
const PLATE_IN_TEXT = new RegExp(
  String.raw`\b[a-z]\s*\d{2,4}${OPTIONAL_PLATE_SPACE}(?:[a-z]{2}\s+[a-z]|[a-z]{2,4})\b`,
  'i',
);

/** The first plate in a sentence, in upper case. */
export function extractTruckPlateFromText(text: string | null | undefined): string | null {
  const plate = PLATE_IN_TEXT.exec(text ?? '')?.[0];
  return plate === undefined ? null : plate.replace(/\s+/g, ' ').trim().toUpperCase();
}

/** Without a "T", a plate has exactly these numbers of digits and letters: "10 txns" are transactions. */
const WHOLE_PLATE = /^(?:T\d{2,4}[A-Z]{2,4}|\d{3}[A-Z]{3}|[A-Z]{1,3}\d{2,4}[A-Z]{1,4})$/;
/**
 * Plates from Kenya, Uganda and Rwanda can end with one letter, such as "KBZ 123A". Other texts like that are receipt
 * numbers, such as "BLT178K".
 */
const PLATE_AMONG_WORDS = /\b(?:T\s?\d{2,3}\s?[A-Z]{2,4}|[A-Z]{1,3}\d{3}[A-Z]{2,4}|[KUR][A-Z]{2}\d{3}[A-Z])\b/i;

/** Dates and quantities such as "18-Oct" and "8,840 Lt" (litres) aren't plates. */
const DAY_OR_COUNT =
  /^(?:\d{2}(?:JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEPT?|OCT|NOV|DEC)|\d+(?:LTR?S?|LITA|KGS?|PCS|KMS?|TZS|TSHS?|USD))$/;

/**
 * The plate in a table cell, or else in the text beside it. Must be complete: "DAR" is a place, not truck T 456 DAR.
 */
export function readCellPlate(cell: string, nearbyText = ''): string {
  const plate = normTruckPlate(cell);
  return WHOLE_PLATE.test(plate) && !DAY_OR_COUNT.test(plate)
    ? plate
    : normTruckPlate(PLATE_AMONG_WORDS.exec(`${cell} ${nearbyText}`)?.[0]);
}
