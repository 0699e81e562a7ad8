import type { Columns } from '@/records/documents/columns/columnHeadings';
import { plateNamedIn } from '@/records/trucks/plates';
import type { TableLine } from './expenseTables';

/** Where so many lines have their own truck or day for each without one, none stands for others. */
const OWN = 4;

const areOwn = (count: number, all: number) => count >= (all - count) * OWN;

const isNumbered = ({ ownNumber, text }: TableLine) => ownNumber !== undefined || text('document') !== '';

/** Once more the same thing on the same day: no truck needs it twice. */
function isAsAbove(line: TableLine, above: TableLine | undefined): boolean {
  const what = ({ text }: TableLine) => `${text('type')} ${text('description')}`.trim().toLowerCase();
  return line.day !== null && line.day === above?.day && what(line) !== '' && what(line) === what(above);
}

/**
 * A truck that is written once stands for the lines below it, up to the next one. Where a plate comes twice in a row, each
 * line has its own, and one without is of no truck; so is one with a text in front of the empty cell, unless its day stands
 * above, too. Where a truck comes again, a line with its own day is also of no other; so is one that is counted or has a
 * voucher, where nearly all lines have their truck. Where half of them have it, what such a line has cost tells. Where day and truck are written together, above what belongs to them, the same
 * day once more, without a truck, begins what is of none.
 */
export function withTrucksAbove(
  lines: readonly TableLine[],
  { truck, date, description, type }: Columns,
): readonly TableLine[] {
  const isWrittenOnce = lines.every((line, at) => !line.truck || line.truck !== lines[at - 1]?.truck);
  if (truck === undefined || !lines[0]?.truck || !isWrittenOnce) return lines;
  const isInFront = Math.min(description ?? truck, type ?? truck) >= truck;
  const named = lines.flatMap((line) => line.truck || []);
  const comesAgain = new Set(named).size < named.length && date !== undefined && date < truck;
  const haveOwn = areOwn(named.length, lines.length);
  const areTogether =
    lines.some((line) => !line.truck && line.day === null) && lines.every((line) => !line.truck || line.day !== null);
  let last = '';
  return lines.map((line, at) => {
    const isOfOffice = line.words.some((text) => /\b(?:ofisi(?:ni)?|office)\b/.test(text));
    const isOther = isNumbered(line) || isAsAbove(line, lines[at - 1]);
    const dayAbove = lines.slice(0, at).findLast(({ day }) => day !== null)?.day;
    const isApart = areTogether && line.day !== null && line.day === dayAbove;
    const isAlone = isOfOffice || isApart || (haveOwn && (line.day !== null || date === undefined) && isOther);
    const isBelow =
      !isAlone && ((isInFront && !(comesAgain && line.day !== null)) || (date !== undefined && line.day === null));
    // "STORE SO-0119" stands for what was ordered with it, and for no line of another day.
    last = line.truck || (isBelow && (line.day === null || plateNamedIn(last)) ? last : '');
    const mayLackTruck = line.day !== null && named.length * 2 >= lines.length;
    const ofAbove = { isTruckAbove: true as const, ...(mayLackTruck && { mayLackTruck }) };
    return { ...line, truck: last, ...(last !== line.truck && ofAbove) };
  });
}

/**
 * A day that is written once stands for the lines below it. Where it comes again right below itself, each line has its own:
 * one without is asked for it, unless both lines around it are of the same day.
 */
export function withDaysAsked(lines: readonly TableLine[], { date }: Columns): readonly TableLine[] {
  const dated = lines.filter(({ day }) => day !== null);
  const comesAgain = lines.some(({ day }, at) => day !== null && day === lines[at - 1]?.day);
  if (date === undefined || !comesAgain || !areOwn(dated.length, lines.length)) return lines;
  return lines.map((line, at) => {
    const isKnown = line.day !== null || line.titleDay !== null || lines[at - 1]?.day === lines[at + 1]?.day;
    return isKnown ? line : { ...line, doubt: line.doubt ?? 'no day' };
  });
}
