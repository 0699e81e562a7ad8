import { printedDay } from './printedDay';

/** True for a day that the calendar has, in a year that a paper may name. */
export function realCalendarDate(text: string): boolean {
  const day = printedDay(text);
  return day >= '1990' && day < '2101';
}

const DATE = String.raw`(\d{1,2}[/.-](?:\d{1,2}|[a-z0-9]{3,9})[/.-]\d{2,4}|\d{4}-\d\d-\d\d)`;
/** Cards repeat their labels in French between label and date. */
const GAP = String.raw`\s*[:-]?(?:\s+[a-z\u00c0-\u017f']+){0,3}\s*`;

function after(labels: string): RegExp {
  return new RegExp(`(?:${labels})${GAP}${DATE}`, 'gi');
}

const FROM = after(String.raw`valid\s*from|start\s*date|date\s*of\s*issue|commencement`);
const ISSUED = after(String.raw`issue\s*date|issued`);
const TO = after(String.raw`valid\s*(?:to|until|till)|expir(?:y|es|ed)(?:\s*date)?|end\s*date`);
const RANGE = new RegExp(String.raw`${DATE}\s+(?:to|until|till)\s+${DATE}`, 'gi');

export interface ValidityDates {
  readonly from: readonly string[];
  readonly to: readonly string[];
}

/** From when and until when the papers of a text are valid, as printed and in their order. */
export function validityDates(text: string): ValidityDates {
  const dates = (pattern: RegExp, place = 1) =>
    [...text.matchAll(pattern)].map((found) => found[place] ?? '').filter(realCalendarDate);
  const firstFound = (...found: readonly (readonly string[])[]) => found.find(({ length }) => length > 0) ?? [];
  return {
    from: firstFound(dates(FROM), dates(ISSUED), dates(RANGE)),
    to: firstFound(dates(TO), dates(RANGE, 2)),
  };
}
