import { plateNamedIn } from '../trucks/plates';
import type { Columns } from './expenseColumns';
import type { TableLine } from './expenseTables';

/** Where so many lines have their own truck for each without one, none stands for others. */
const OWN_TRUCKS = 4;

const isNumbered = ({ ownNumber, text }: TableLine) => ownNumber !== undefined || text('document') !== '';

/**
 * A truck that is written once stands for the lines below it, up to the next one. Where a plate comes twice in a row, each
 * line has its own, and one without is of no truck; so is one with a text in front of the empty cell, unless its day stands
 * above, too. Where a truck comes again, a line with its own day is also of no other; so is one that is counted or has a
 * voucher, where nearly all lines have their truck.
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
  const areOwn = named.length >= (lines.length - named.length) * OWN_TRUCKS;
  let last = '';
  return lines.map((line) => {
    const isOfOffice = line.words.some((text) => /\b(?:ofisi(?:ni)?|office)\b/.test(text));
    const isAlone = isOfOffice || (areOwn && line.day !== null && isNumbered(line));
    const isBelow =
      !isAlone && ((isInFront && !(comesAgain && line.day !== null)) || (date !== undefined && line.day === null));
    // "STORE SO-0119" stands for what was ordered with it, and for no line of another day.
    last = line.truck || (isBelow && (line.day === null || plateNamedIn(last)) ? last : '');
    return { ...line, truck: last };
  });
}
