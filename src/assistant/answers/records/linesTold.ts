import { joinFilled } from '@/core/json/recordFields';
import type { AskedRecords } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { firstLines } from '../reading/answerTexts';
import { sumsOf, waited } from './recordGroups';
import { EACH, type RecordList, type Said, type Subject, TIMES } from './recordList';

export const MOST_LINES = 10;
const WHOLE_LIST = 25;
const FEW_LINES = 4;
export const MOST_SUMS = 8;

/** "Ngapi?" and "kiasi gani?" are answered by the first line. */
function asksOnlySum(says: Said): boolean {
  const isAsked = (words: readonly Meaning[]) => words.some((word) => says.includes(word));
  return isAsked(['count', 'amount', 'share']) && !isAsked(['which', 'who', 'each']);
}

/** Who asks which ones there are is told of all, where somebody can still read them. */
export function linesFor(rows: readonly unknown[], says: Said, first = 0): number {
  const asksWhich = ['which', 'who', 'each', 'trucks', 'drivers'].some((word) => says.some((said) => said === word));
  const most = asksOnlySum(says) ? FEW_LINES : asksWhich && rows.length <= WHOLE_LIST ? WHOLE_LIST : MOST_LINES;
  return Math.max(most, first);
}

/** "Ni ya kampuni gani?", "ni ya safari gani?": what is asked of a few rows, where their lines don't tell it anyway. */
function lineWithAsked<Row>({ of = {}, lineOf }: RecordList<Row>, row: Row, says: Said): string {
  const line = lineOf(row, says);
  const asked = EACH.flatMap(([word, subject, , called]) => {
    const value = says.includes(word) && !TIMES.includes(subject) ? (of[subject]?.(row, says)[0] ?? '') : '';
    return value && !line.toLowerCase().includes(value.toLowerCase()) ? `${called} ${value}` : [];
  });
  return joinFilled([line, ...asked], ' · ');
}

/** Whose they all are, the title says: "Invoice hazijalipwa — Kopa Ridge Mining". */
function withoutTitled(line: string, { names, plate, plates = plate ? [plate] : [] }: AskedRecords): string {
  const titled = [...new Set(names.map(({ name }) => name)), ...plates];
  const parts = line.split(' · ');
  const others = parts.filter((part) => part !== titled[0]);
  return titled.length === 1 && others.length > 1 ? others.join(' · ') : line;
}

/** Of each subject, what it comes to. */
export const linesOfSums = <Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subjects: readonly Subject[],
  { says, first }: AskedRecords,
) => subjects.flatMap((subject) => ['', ...sumsOf(list, rows, subject, says, first ?? MOST_SUMS)]);

/** `isAnswered`: above them stands already what was asked of a single one. */
export function linesOfRows<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: AskedRecords,
  isAnswered: boolean,
): readonly string[] {
  const { says, first } = asked;
  const isAlone = rows.length === 1;
  const lines = rows.map((row) => {
    const line = lineWithAsked(list, row, says);
    const since = isAlone && isAnswered ? '' : waited(list, [row], says);
    return `• ${isAlone ? line : withoutTitled(line, asked)}${since}`;
  });
  return firstLines(list.isTold && isAlone ? [] : lines, linesFor(rows, says, first));
}
