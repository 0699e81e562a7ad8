import { readCostKind } from '../expenses/costKind';
import { readWeekdayDate } from './sheetDates';

/** A message copied from a chat, such as "[19/10, 18:02] Saidi Tunduma: parking 15,000". */
const SENT =
  /^\[?(\d{1,2}[/.]\d{1,2}(?:[/.]\d{2,4})?),? +\d{1,2}[:.]\d{2}(?:[:.]\d{2})?(?: ?[ap]m)?\]?(?: ?-)? [^:]{2,40}: ?(.*)$/i;
/** Words before a cost, as in "Leo nimelipa parking" (today I have paid for parking). */
const TOLD = /^(?:(?:leo|jana|na|pia|halafu|ni|(?:ni|tu)me(?:lipa|toa|nunua))\s+)+/i;
const DAY_AT_END = /^(.*\S)\s*\((\d{1,2}[/.-]\d{1,2})\)\W*$|^(.*\d{3}(?:\/=?)?)\s+(\d{1,2}\/(?:0?[1-9]|1[0-2]))$/;
/** Amounts with the unit first, such as "elfu 10" (10,000) or "laki 2" (200,000). */
const UNIT_FIRST = /\b(elfu|laki|milioni)\s+(\d{1,3}(?:\.\d)?)\b(?![,./-]\d)/gi;
const UNITS: Readonly<Record<string, number>> = { elfu: 1e3, laki: 1e5, milioni: 1e6 };

/** A plate with its halves swapped, such as "DVG 321". */
const TURNED_PLATE = /(?<!\d ?)\b(?!AGO|ACC|ADV|BAG|BOX|CHQ|DAR|DAY|DSM)([A-E][A-Z]{2}) ?(\d{3})\b(?![,.]\d)(?=\D+\d)/g;

/** Puts the date first, and the digits of a plate before its letters. */
export function normalizeNoteLine(numbered: string): string {
  const line = numbered.replace(/^\d{1,3}[.)]\s+(?=\D)/, '');
  const [, sentOn, said] = SENT.exec(line) ?? [];
  const [, inBrackets, dayThere, plain, dayHere] = DAY_AT_END.exec(line) ?? [];
  const [text, day] = [inBrackets ?? plain, dayThere ?? dayHere];
  // A number alone answers somebody's question. It isn't a cost.
  if (sentOn && !/[a-z]/i.test(said ?? '')) return '';
  const ordered = sentOn ? `${sentOn} ${said?.replace(TOLD, '')}` : day ? `${day} ${text}` : line;
  // Text in capitals comes from a printed document, where "AGO 330" isn't a plate.
  if (!/[a-z]{3}/.test(ordered)) return ordered;
  const inDigits = (_: string, unit: string, count: string) => String(Number(count) * (UNITS[unit.toLowerCase()] ?? 1));
  return ordered.replace(TURNED_PLATE, 'T $2 $1').replace(UNIT_FIRST, inDigits);
}

/**
 * True if the line contains only a date, such as "Jumatatu 19" (Monday 19) or "19/10". It applies to the lines below.
 */
export function isDateLine(line: string): boolean {
  return /^(?:tarehe |date )?\d{1,2}[/.-](?:0?[1-9]|1[0-2])\W*$/i.test(line) || readWeekdayDate(line) !== null;
}

const BETWEEN_COSTS = /(?<=\d{3}|\dk)\s*(?:[,;+&]|\bna\b)\s+(?=[a-z]{3})/i;
const IN_FRONT = /^(?:\d{1,2}[/.-]\d{1,2}(?:[/.-]\d{2,4})?\s+)?(?:T ?\d{3} ?[A-Z]{3}\s+)?/;

/** Splits a line with several costs, such as "T810DVD pancha 30,000 na parking 15,000" (puncture and parking). */
export function splitCostsInLine(line: string): readonly string[] {
  const [front = ''] = IN_FRONT.exec(line) ?? [];
  const parts = line.slice(front.length).split(BETWEEN_COSTS);
  const areCosts = parts.every((part) => readCostKind(part) !== null && /\d{2}/.test(part));
  return parts.length > 1 && areCosts ? parts.map((part) => front + part) : [line];
}
