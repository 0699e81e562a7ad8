import { WHOLE_LIST } from '@/assistant/answers/reading/answerTexts';
import {
  bySize,
  EACH,
  inShillings,
  isNameKind,
  type Money,
  RANKS,
  type RecordList,
  type Said,
  type Subject,
  subjectsIn,
  TIMES,
} from '@/assistant/answers/records/recordList';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import { MOST_LINES } from './linesTold';
import { isOfSeveral } from './meantOfList';
import { eachOf, groupsOf } from './recordGroups';

/** The rows that fit a question, and which of them are told. */
export interface ChosenRows<Row> {
  readonly list: RecordList<Row>;
  readonly asked: AskedRecords;
  readonly found: readonly Row[];
  /** All of them, those first that were asked for. */
  readonly rows: readonly Row[];
  readonly shown: readonly Row[];
  /** How many were asked for, if not all. */
  readonly most: number | undefined;
  /** The largest or the smallest come first. */
  readonly isRanked: boolean;
  /** "Ya mwisho", and not the largest of the last. */
  readonly isLast: boolean;
  /** What "kila" is said of. */
  readonly subjects: readonly Subject[];
  /** Those of which the sums are told, and not the rows. */
  readonly summed: readonly Subject[];
}

export const OF_SUMS: Said = [...RANKS, 'count', 'amount', 'compare', 'share', 'average'];

/** Who only asks which ones there are reads them himself, if they are few. */
function asksSums(asked: AskedRecords): boolean {
  const limitsSums = asked.limit !== undefined && !asked.limit.isOfEach;
  return OF_SUMS.some((said) => asked.says.includes(said)) || limitsSums || isOfSeveral(asked);
}

/** "Ya zamani zaidi" is the oldest, and not the largest. */
const isRankedBy = <Row>({ moneyOf }: RecordList<Row>, says: Said) =>
  moneyOf !== undefined && !says.includes('longest') && (says.includes('least') || says.includes('most'));

function inOrder<Row>(list: RecordList<Row>, found: readonly Row[], says: Said): readonly Row[] {
  const { dayOf, moneyOf, unitOf } = list;
  const isWaiting = list.isOldestFirst || list.isAged?.(says);
  const isOldFirst = says.includes('longest') || (isWaiting && !says.includes('last'));
  // "Zilizochukua siku nyingi": of those that are over, how long they took.
  const isOfTime = ['longest', 'lasts'].some((word) => says.includes(word));
  const took = (row: Row) => (isOfTime && list.daysOf?.(row)) || 0;
  const bySizeAsked = bySize(list, says);
  // The lowest price is no smallest sum.
  const sizeOf = (row: Row, money: Money) =>
    unitOf && says.includes('perUnit') ? inShillings(unitOf([row]).price) : money;
  return [...found].sort((a, b) => {
    const order =
      moneyOf && isRankedBy(list, says) ? bySizeAsked(sizeOf(a, moneyOf(a, says)), sizeOf(b, moneyOf(b, says))) : 0;
    const later = dayOf ? dayOf(b, says).localeCompare(dayOf(a, says)) : 0;
    return took(b) - took(a) || order || (isOldFirst ? -later : later);
  });
}

/** By what people would call them first, in the order of that name or day. */
function orderedBy<Row>(list: RecordList<Row>, rows: readonly Row[], by: string, says: Said): readonly Row[] {
  const { of = {}, oneFor, dayOf } = list;
  const called = EACH.find(([word]) => word === by)?.[1];
  const [asked] = EACH.flatMap(([word, subject]) => (says.includes(word) && subject in of ? subject : []));
  const subject = called ?? asked ?? oneFor ?? subjectsIn(of).find(isNameKind);
  if (by === 'newest') return orderedBy(list, rows, 'when', says).toReversed();
  const keyOf = (row: Row) => (by === 'when' ? dayOf?.(row, says) : subject && of[subject]?.(row, says)[0]) ?? '';
  // What has no name stands last.
  return rows.toSorted((a, b) => Number(!keyOf(a)) - Number(!keyOf(b)) || keyOf(a).localeCompare(keyOf(b)));
}

/** "The last payment" is one, "the five biggest" are five. */
function mostOf<Row>(list: RecordList<Row>, rows: readonly Row[], { says, first }: AskedRecords): number | undefined {
  if (first !== undefined || !says.includes('last') || says.includes('each')) return first;
  const { isOneADay, dayOf } = list;
  const lastDay = isOneADay && dayOf && rows[0] ? dayOf(rows[0], says) : '';
  return lastDay && dayOf ? rows.filter((row) => dayOf(row, says) === lastDay).length : 1;
}

export function chosenRows<Row>(list: RecordList<Row>, found: readonly Row[], asked: AskedRecords): ChosenRows<Row> {
  const { says } = asked;
  const inRank = inOrder(list, found, says);
  const isInRank = ['most', 'least', 'longest', 'last'].some((rank) => says.includes(rank));
  const rows = asked.orderedBy && !isInRank ? orderedBy(list, inRank, asked.orderedBy, says) : inRank;
  // "Posho ya mwisho ya dereva" is one, and no sum of his.
  const isLast = says.includes('last') && !says.includes('most') && !says.includes('least');
  const subjects = eachOf(list, asked).filter((subject) => !isLast || TIMES.includes(subject));
  const areTold = found.length <= MOST_LINES && !asksSums(asked);
  // Sums of one row each say less than the rows, but whoever has two may come before the largest one, and "kila dereva" asks for them.
  const fewest = found.length * (RANKS.some((rank) => says.includes(rank)) ? 1 : 0.9);
  const isSum = (subject: Subject) =>
    TIMES.includes(subject) || (!areTold && groupsOf(list, found, subject, says).length < fewest);
  // "Maombi ya Mkuki ni ya nini?": only each of them tells it.
  const areExplained = says.includes('details') && list.fields?.details !== undefined && found.length <= WHOLE_LIST;
  // "Kila moja na gari yake": more is told of each row, unless "kila gari" says of what the sums are.
  const areRows = asked.columns !== undefined && !EACH.some(([word]) => says.includes(word));
  // "Oldest first" below what each customer owes: only the invoices have a day.
  const isByDay = asked.orderedBy === 'when' || asked.orderedBy === 'newest';
  const sums = areExplained || areRows ? [] : subjects.filter((of) => isSum(of) && (!isByDay || TIMES.includes(of)));
  // Where each has a row of its own, the rows tell whose they are besides.
  const isOfEach = says.includes('each') && !says.includes('most') && !says.includes('least');
  const summed = isOfEach && sums.length < subjects.length ? [] : sums;
  const most = mostOf(list, rows, asked);
  const shown = summed.length === 0 && most !== undefined ? rows.slice(0, most) : rows;
  return { list, asked, found, rows, shown, most, isRanked: isRankedBy(list, says), isLast, subjects, summed };
}
