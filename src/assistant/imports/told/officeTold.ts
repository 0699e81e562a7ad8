import { OF_OFFICE_ORDER, saysOffice } from '@/assistant/imports/cost-kinds/officeCosts';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import type { ExpenseImportSession } from '../importTypes';
import type { Line, Lines } from './line';
import { linesOf } from './linesTold';
import { isCalled } from './sharesWord';

/** "… ni za ofisi", "… are office costs", "… weka ofisi": what stands before it */
const SUBJECT =
  /^\W*(.*?)\s+(?:(?:ni|zi?\p{L}{2,3}kuwa|is|are|was|were|(?:i|zi)?wek[ae]|(?:zi|i)we|put)\s|[yz]a\s+(?:ofisi|office))/iu;
const NAMES = /\s*,\s*|\s+(?:na|and|&)\s+/iu;
const NUMBERED = /^mstari (\d+)$/i;
const EACH_NUMBERED = /mstari \d+/gi;

const isNamed = (name: string, { row, line }: Line) =>
  Number(NUMBERED.exec(name)?.[1]) === line || isCalled(name, row.file.description);

function linesIn(clause: string, waiting: Lines): Lines {
  const [, subject = ''] = (saysOffice(clause.replace(EACH_NUMBERED, '')) && SUBJECT.exec(clause)) || [];
  const named = subject.split(NAMES).map((name) => waiting.filter((line) => isNamed(name, line)));
  return subject !== '' && named.every(({ length }) => length === 1) ? named.flat() : [];
}

/**
 * "Parking ni ya T 617 DAR. Chai na boda ni za ofisi": the lines that a clause names, each by words of its own, and what the others say.
 * One that may name several lines, or none, is left with them.
 */
export function officeTold(words: string, open: ExpenseImportSession) {
  const waiting = linesOf([], open).filter(({ row }) => plateOfLine(row.file) === '');
  const clauses = words.split(/(?<=[,;.!])\s+/).map((text) => ({ text, lines: linesIn(text, waiting) }));
  const others = clauses.filter(({ lines }) => lines.length === 0);
  return {
    orders: clauses.flatMap(({ lines }) => lines.map(({ line }) => `mstari ${line} ${OF_OFFICE_ORDER}`)),
    rest: others
      .map(({ text }) => text)
      .join(' ')
      .replace(/[,;.!]$/, ''),
  };
}
