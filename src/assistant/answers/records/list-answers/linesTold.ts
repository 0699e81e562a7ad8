import { firstLines, WHOLE_LIST } from '@/assistant/answers/reading/answerTexts';
import {
  EACH,
  isNameKind,
  type RecordList,
  type Said,
  type Subject,
  TIMES,
} from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { Meaning } from '@/assistant/requests/meanings';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { joinFilled } from '@/core/json/recordFields';
import { type Column, withColumnsTold } from './columns';
import { sumsOf, waited } from './recordGroups';

export const MOST_LINES = 10;
const FEW_LINES = 4;
const MOST_SUMS = 8;

const saysAny = (says: Said, words: readonly Meaning[]) => words.some((word) => says.includes(word));

/** "Ngapi?" and "kiasi gani?" are answered by the first line. */
function asksOnlySum(says: Said): boolean {
  return saysAny(says, ['count', 'amount', 'share']) && !saysAny(says, ['which', 'who', 'each', 'where']);
}

/** Who asks which ones there are wants the whole list, and who asks for the largest only its beginning. */
export function asksForList({ says, areAllTold, columns, orderedBy }: AskedRecords): boolean {
  const asksWhich = saysAny(says, ['which', 'who', 'each', 'where', 'trucks', 'drivers']);
  return (
    areAllTold === true ||
    columns !== undefined ||
    orderedBy !== undefined ||
    (asksWhich && !asksOnlySum(says) && !saysAny(says, ['most', 'least', 'longest']))
  );
}

/** How many of the lines are told: all that were asked for, where somebody can still read them. */
export function linesFor(lines: readonly unknown[], asked: AskedRecords, areSums: boolean): number {
  if (asked.first !== undefined) return asked.first;
  if (asksForList(asked) && lines.length <= WHOLE_LIST) return WHOLE_LIST;
  if (areSums) return MOST_SUMS;
  return asksOnlySum(asked.says) ? FEW_LINES : MOST_LINES;
}

/** "Nani wamemaliza safari?" */
function whoIsMeant<Row>({ fields = {} }: Pick<RecordList<Row>, 'fields'>, says: Said): Said {
  const isNamed = EACH.some(([word, subject]) => isNameKind(subject) && says.includes(word));
  return isNamed || !says.includes('who')
    ? []
    : Object.entries(fields).flatMap(([name, field]) => (field?.by?.includes('who') ? name : []));
}

/** "Ni ya kampuni gani?", "ni ya safari gani?": what is asked of a few rows, where their lines don't tell it anyway. */
function lineWithAsked<Row>(list: RecordList<Row>, row: Row, said: Said): string {
  const { of = {}, lineOf } = list;
  const says = [...said, ...whoIsMeant(list, said)];
  const line = lineOf(row, said);
  const asked = EACH.flatMap(([word, subject, , called]) => {
    const value = says.includes(word) && !TIMES.includes(subject) ? (of[subject]?.(row, says)[0] ?? '') : '';
    return value && !line.toLowerCase().includes(value.toLowerCase()) ? `${called} ${value}` : [];
  });
  return joinFilled([line, ...asked], ' · ');
}

const IN_BRIEF = ['where', 'contact'];
/** What is asked of each, and neither stands in a brief line nor is added to it: "na trailer zao". */
const asksForMore = <Row>({ fields = {} }: RecordList<Row>, says: Said) =>
  Object.keys(fields).some(
    (field) => says.includes(field) && !IN_BRIEF.includes(field) && !EACH.some(([word]) => word === field),
  );

/** Whose they all are, the title says: "Invoice hazijalipwa — Kopa Ridge Mining". */
function withoutTitled(line: string, { names, plate, plates = plate ? [plate] : [] }: AskedRecords): string {
  const titled = [...new Set(names.flatMap(({ kind, name }) => (isPlace(kind) ? [] : name))), ...plates];
  const parts = line.split(' · ');
  const others = parts.filter((part) => part !== titled[0]);
  return titled.length === 1 && others.length > 1 ? others.join(' · ') : line;
}

/** Of each subject, what it comes to. */
export const linesOfSums = <Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  subjects: readonly Subject[],
  asked: AskedRecords,
  columns: readonly Column<Row>[],
) =>
  subjects.flatMap((subject) => {
    const lines = sumsOf(list, rows, subject, asked.says, columns);
    return ['', ...firstLines(lines, linesFor(lines, asked, true), '', asked.first !== undefined)];
  });

/** `isAnswered`: above them stands already what was asked of a single one. */
export function linesOfRows<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: AskedRecords,
  isAnswered: boolean,
  columns: readonly Column<Row>[] = [],
): readonly string[] {
  const { says } = asked;
  const isAlone = rows.length === 1;
  const most = linesFor(rows, asked, false);
  const isLong = Math.min(rows.length, most) > MOST_LINES && !asksForMore(list, says);
  const told = { ...list, lineOf: (isLong && list.briefOf) || list.lineOf };
  const lines = rows.map((row) => {
    const line = lineWithAsked(told, row, says);
    const since = isAlone && isAnswered ? '' : waited(list, [row], says);
    return `• ${withColumnsTold(isAlone ? line : withoutTitled(line, asked), [row], columns)}${since}`;
  });
  return firstLines(list.isTold && isAlone ? [] : lines, most);
}
