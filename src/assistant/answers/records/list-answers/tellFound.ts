import { WHOLE_LIST } from '@/assistant/answers/reading/answerTexts';
import {
  EACH,
  fieldsAsked,
  RANKS,
  type RecordList,
  rowsOfNamed,
  type Said,
  type Subject,
  saidOf,
} from '@/assistant/answers/records/recordList';
import { type RecordsAnswer, rowsBehind } from '@/assistant/answers/records/recordsAnswer';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { joinFilled } from '@/core/json/recordFields';
import { type ChosenRows, chosenRows, OF_SUMS } from './chosenRows';
import { type Column, columnsAsked, columnsTold, withColumns } from './columns';
import { averageOf, countText, differenceOf, partsOf, shareOf } from './comparisons';
import { asksForList, linesOfRows, linesOfSums, MOST_LINES } from './linesTold';
import { allTold, onScreen, toldOf } from './onScreen';
import { ageCell, groupsOf, isOfMany, sumCells } from './recordGroups';
import { tellOfEach } from './tellOfEach';

const FEW_ROWS = 3;

/** What was asked of a single record, or of the few that one truck, trip or person has: "trip 1045 iliisha lini?" */
function whatIsAsked<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: AskedRecords,
  question: AskedRecords,
): string {
  if (rows.length === 1) return fieldsAsked(list, rows, asked, question);
  const { names, plates = [asked.plate], numbers = [asked.number], says } = asked;
  const whose = [...plates, ...numbers, ...names.filter(({ kind }) => !isPlace(kind))].filter(Boolean);
  // Each of them is told by its own row.
  if (whose.length !== 1 || rows.length > FEW_ROWS || says.includes('each')) return '';
  // What has chosen them, and what they come to, is told of all of them.
  const chose = [...(list.only ?? []).flatMap(Object.keys), ...OF_SUMS, 'paidOut'];
  // "Magari mangapi?" wants their number, and the rows tell which they are.
  if (says.includes('count') && !says.includes('which')) chose.push('trucks');
  return fieldsAsked(list, rows, { ...asked, says: says.filter((said) => !chose.includes(said)) }, question);
}

/** Who asks for the largest is told of that one first. */
const RANK_NAMES = { most: 'kubwa zaidi', least: 'ndogo zaidi', longest: 'ya zamani zaidi' } as const;

const BY_NUMBER = { most: 'nyingi zaidi', least: 'chache zaidi' } as const;

function rankIn(says: Said): string | undefined {
  const [rank] = (['longest', 'least', 'most'] as const).filter((word) => says.includes(word));
  const names = says.includes('often') ? { ...RANK_NAMES, ...BY_NUMBER } : RANK_NAMES;
  return rank && names[rank];
}

/** A question as it was asked, and as its list takes it. */
export interface Question {
  readonly token: string;
  readonly question: AskedRecords;
  readonly meant: AskedRecords;
  readonly asked: AskedRecords;
}

type Parts<Row> = ReturnType<typeof partsOf<Row>>;

/** What is told of the rows that were chosen. */
interface Told<Row> extends ChosenRows<Row> {
  readonly title: string;
  /** The subjects by which they are summed up. */
  readonly groups: readonly Subject[];
  /** What each part of them comes to: paid and unpaid, or of each sort. */
  readonly parts: Parts<Row>;
  /** These sums say all. */
  readonly areOnlyParts: boolean;
  /** The answer to what was asked of a single one. */
  readonly field: string;
  /** What they come to. */
  readonly count: string;
  readonly average: string | null;
  readonly lines: readonly string[];
  readonly difference: readonly string[];
  /** Of several who were named: how many each has, where that is asked, and who has none. */
  readonly ofNamed: readonly string[];
  readonly more: readonly string[];
}

/** Are several rows told as a whole, and not one by one? */
const isOverview = <Row>({ shown, isRanked, most, asked: { says } }: ChosenRows<Row>) =>
  shown.length > 1 && ((!isRanked && most === undefined && !says.includes('longest')) || says.includes('share'));

function groupsTold<Row>(chosen: ChosenRows<Row>): readonly Subject[] {
  const { list, asked, shown, summed } = chosen;
  if (summed.length > 0) return summed;
  // Whoever wants more told of each row wants the rows.
  if (asked.columns || asked.orderedBy) return [];
  const isOfState = (list.only ?? []).some((each) => saidOf(each, asked.says).length > 0);
  const isPart = asked.says.includes('share') && isOfState;
  // What can be told row by row needs no sums.
  const isLong = shown.length > (asked.areListed || asksForList(asked) ? WHOLE_LIST : MOST_LINES);
  if (!isOverview(chosen) || !isLong || isPart) return [];
  // One sum alone says no more than the title.
  const isParted = (subject: Subject) => groupsOf(list, shown, subject, asked.says).length > 1;
  return (list.sums?.(asked) ?? []).filter((subject) => isOfMany(asked)(subject) && isParted(subject));
}

/** "Wateja wangapi?" counts them, and not their invoices. */
function peopleCounted<Row>({ list, shown, summed: [subject], asked: { says } }: ChosenRows<Row>): string {
  // "Hizo ni safari ngapi?" below costs: they are never summed up by trip.
  const isCounted = (of: Subject) => of === subject || (of === 'trip' && 'trip' in (list.of ?? {}));
  const [, counted, called] =
    (says.includes('count') && EACH.find(([word, of]) => says.includes(word) && isCounted(of))) || [];
  if (!counted) return '';
  return `${called} ${groupsOf(list, shown, counted, says).filter(({ name }) => name).length}`;
}

/** "Mangapi yako Ndola, na mangapi Lubumbashi?": a list takes either, and its sum tells neither. */
function ofEachNamed<Row>({ list, asked, found }: ChosenRows<Row>, groups: readonly Subject[]): readonly string[] {
  const named = rowsOfNamed(list, found, asked);
  // Where each has a single row, the rows tell it.
  const isCounted =
    found.length > named.length &&
    ['count', 'compare'].some((word) => asked.says.some((said) => said === word)) &&
    !groups.some((subject) => asked.names[0]?.kind === subject);
  return named.flatMap(({ name, own }) =>
    own.length === 0 ? `• ${name}: hakuna` : isCounted ? `• ${name}: ${countText(list, own, asked.says)}` : [],
  );
}

async function toldRows<Row>(
  chosen: ChosenRows<Row>,
  title: string,
  average: string | null,
  { token, question, meant }: Question,
  columns: readonly Column<Row>[],
): Promise<Told<Row>> {
  const { list, asked, found, shown, subjects, summed } = chosen;
  const { says } = asked;
  const groups = groupsTold(chosen);
  const share = says.includes('share') && groups.length === 0 ? await shareOf(list, found, token, asked) : '';
  const field = whatIsAsked(list, shown, meant, question);
  // "Tarehe na kiasi cha kila moja, na jumla": what they come to is asked for, too.
  const isSummed = list.moneyOf !== undefined && shown.length > 1 && says.includes('amount');
  const parts = isOverview(chosen) && summed.length === 0 ? partsOf(list, shown, meant.says) : [];
  // "Order za spea na matairi ambazo hatujalipa" are asked for one by one, "diesel na posho ngapi?" by what they come to.
  const areOnlyParts =
    parts.length > 0 &&
    list.moneyOf !== undefined &&
    (groups.length > 0 || OF_SUMS.some((said) => says.includes(said)));
  // "Compare the trips of HARBO CARRIERS and QIM"
  const compared =
    parts.length > 0 ? parts : rowsOfNamed(list, found, asked).map(({ name, own: rows }) => ({ name, rows }));
  const litres = asked.isByLitre && list.litresOf ? `lita ${list.litresOf(shown)}` : '';
  const rowLines = () =>
    groups.length > 0
      ? linesOfSums(list, shown, groups, asked, columns)
      : linesOfRows(list, shown, asked, field !== '', columns);
  return {
    ...chosen,
    title,
    groups,
    parts,
    areOnlyParts,
    field,
    average,
    count: field && !isSummed ? field : joinFilled([litres, countText(list, shown, says), share, field], ' · '),
    lines: areOnlyParts ? [] : rowLines(),
    difference: differenceOf(list, subjects[0] ? groupsOf(list, shown, subjects[0], says) : compared, says),
    ofNamed: ofEachNamed(chosen, groups),
    more: parts.length > 0 ? [] : (list.more?.(shown, asked) ?? []),
  };
}

/** Which line was asked for: that of a rank comes first. */
interface Place {
  readonly rank: string | undefined;
  /** "Ya pili" */
  readonly nth: number | undefined;
}

function placeAsked<Row>({ shown, most, summed, lines, asked: { says, nth } }: Told<Row>): Place {
  const isRankTold = (most === undefined || summed.length > 0) && shown.length > 1;
  return {
    rank: isRankTold ? rankIn(says) : undefined,
    // "Muhula wa tatu" below a single one is no place in the list.
    nth: nth && nth <= lines.filter(Boolean).length ? nth : undefined,
  };
}

/** The one that was asked for, and then the others. */
function rankedMessage<Row>(told: Told<Row>, { rank, nth }: Place): string {
  const { title, lines, difference, count, average, summed, asked, ofNamed } = told;
  const filled = lines.filter(Boolean);
  const place = nth ? nth - 1 : 0;
  return [
    `${joinFilled([title, rank], ', ')}${nth ? ` (ya ${nth})` : ''}:`,
    filled[place] ?? '',
    '',
    ...filled.toSpliced(place, 1),
    ...difference,
    ...ofNamed,
    `Jumla${asked.first && summed.length > 0 ? ' ya zote' : ''}: ${count}`,
    ...(average ? [`Wastani: ${average}`] : []),
  ].join('\n');
}

function plainMessage<Row>(told: Told<Row>, sum: string): string {
  const { list, title, found, shown, field, isLast, parts, more, lines, difference, asked, ofNamed } = told;
  const fewOf = isLast ? 'ya mwisho' : rankIn(asked.says);
  return [
    joinFilled([`${title}:`, sum, !field && fewOf && shown.length < found.length && `(${fewOf})`], ' '),
    ...parts.map((part) => `• ${part.name}: ${countText(list, part.rows, part.says)}`),
    ...ofNamed,
    ...more,
    ...lines,
    ...difference,
  ].join('\n');
}

/** Whom the answer came down to. */
function toldOfRows<Row>({ list, shown, groups, summed, asked: { says } }: Told<Row>, { rank, nth }: Place) {
  const place = nth ? nth - 1 : 0;
  const [subject] = summed;
  const isOne = rank !== undefined || nth !== undefined;
  // "Ipi imekaa zaidi?", "ya tatu?", and then "dereva wake?"
  if (shown.length === 1 || (isOne && groups.length === 0)) return toldOf(list, shown.slice(place), says);
  if (!subject) return undefined;
  return isOne ? toldOf(list, shown, says, subject, place) : allTold(list, shown, says, subject);
}

const ASKS_SUMS: Said = OF_SUMS.filter((said) => said !== 'each');

/** What a file of the answer has. */
function listsBehind<Row>(
  { list, shown, summed, asked: { says, first } }: ChosenRows<Row>,
  title: string,
  columns: readonly Column<Row>[],
): Pick<RecordsAnswer, 'behind' | 'beside'> {
  const [subject, another] = summed;
  const groups = subject && !another ? groupsOf(list, shown, subject, says) : [];
  const told = columnsTold(columns, shown, list.cellsOf);
  const cellsOf = (row: Row) => ({
    ...withColumns(list.cellsOf(row), [row], columns, told),
    ...ageCell(list, [row], says),
  });
  // The count of one kind alone says nothing of which ones they are.
  if (groups.length < 2) return rowsBehind(list.moduleId, title, shown.map(cellsOf));
  const sums = groups.slice(0, first).map((group) => withColumns(sumCells(list, group, says), group.rows, columns));
  const isOfRows = ['file', 'each'].every((word) => says.some((said) => said === word));
  if (!isOfRows || ASKS_SUMS.some((said) => says.includes(said))) return rowsBehind(list.moduleId, title, sums);
  // "Gharama zote kwenye Excel, kila gari": the costs of each, and what they come to.
  const [, , , called = ''] = EACH.find(([, of]) => of === subject) ?? [];
  const { behind } = rowsBehind(list.moduleId, `${title}, jumla ya kila ${called}`, sums);
  const rows = groups.flatMap((group) => group.rows.map(cellsOf));
  return { ...rowsBehind(list.moduleId, title, rows), ...(behind && { beside: [behind] }) };
}

/** What the rows that fit a question come to, and the lines of those that were asked for. */
export async function tellFound<Row>(
  list: RecordList<Row>,
  found: readonly Row[],
  title: string,
  asking: Question,
): Promise<RecordsAnswer> {
  const { asked } = asking;
  const { says } = asked;
  const chosen = chosenRows(list, found, asked);
  if (asked.ofEach) return tellOfEach(chosen, title, asking.token, asked.ofEach);
  const isAverage = says.includes('average') || says.includes('lasts');
  const average = isAverage ? averageOf(list, found, asked) : null;
  if (average && !RANKS.some((rank) => says.includes(rank))) {
    const cells = chosen.rows.map(list.cellsOf);
    return { message: `${title}, wastani: ${average}`, ...rowsBehind(list.moduleId, title, cells) };
  }
  const columns = await columnsAsked(list, asking.token, asked);
  const told = await toldRows(chosen, title, average, asking, columns);
  const { shown, areOnlyParts, groups, more } = told;
  const place = placeAsked(told);
  const one = toldOfRows(told, place);
  const sum = joinFilled([peopleCounted(chosen), told.count], ' · ');
  return {
    message: place.rank || place.nth ? rankedMessage(told, place) : plainMessage(told, sum),
    ...listsBehind(chosen, title, columns),
    sums: [sum, ...more],
    told: one && place.nth ? { ...one, isOfPlace: true } : one,
    shown: onScreen(list, place.nth || areOnlyParts ? [] : shown, asked, groups),
  };
}
