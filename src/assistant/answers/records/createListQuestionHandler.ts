import { joinFilled } from '@/core/json/recordFields';

import type { RecordQuestionDetails } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { isPlace } from '../../requests/placeRoles';
import { truncateLines } from '../reading/answerTexts';
import { answerMissingRecordsQuestion } from './answerMissingRecordsQuestion';
import {
  buildGroupCells,
  createSeveralSubjectsCheck,
  findGroupingSubjects,
  formatGroupTotals,
  formatWaitingDays,
  groupRowsBySubject,
  loadRowsWithinLimit,
} from './recordGroups';
import {
  createAmountComparator,
  findMentionedStates,
  formatRequestedFields,
  GROUPING_WORDS,
  isNameKind,
  type QuestionMeanings,
  RANKING_WORDS,
  type RecordList,
  type RecordSubject,
  readListSubjects,
  removePaymentStates,
  TIME_SUBJECTS,
  withMonthAndDay,
} from './recordList';
import {
  answerPeriodComparison,
  countText,
  formatGroupDifference,
  formatRecordAverage,
  formatRecordPercentage,
  groupRowsByState,
  withPreviousPeriod,
} from './recordStatistics';
import { type AnswerSubjects, buildAnswerRows, formatQuestionScope, type RecordQuestionHandler } from './recordsAnswer';

const MOST_LINES = 10;
const FEW_LINES = 4;
const MOST_SUMS = 8;

/** If the question asks for one currency, leaves out amounts in the other. */
function inAskedMoney<Row>(list: RecordList<Row>, currency: RecordQuestionDetails['currency']): RecordList<Row> {
  const { moneyOf } = list;
  if (!currency || !moneyOf) return list;
  return {
    ...list,
    knowsRate: undefined,
    moneyOf(row, says) {
      const { tzs, usd, worth } = moneyOf(row, says);
      return currency === 'USD' ? { tzs: 0, usd, worth: usd } : { tzs, usd: 0, worth };
    },
  };
}

/** "SO-0118 imelipwa?" (is it paid?) asks for the state of one record, so "paid" doesn't filter. */
function ofOne<Row>({ only = [], oneFor }: RecordList<Row>, asked: RecordQuestionDetails): RecordQuestionDetails {
  const isOne = asked.number !== undefined || asked.limit?.exactly !== undefined;
  const isNamed = oneFor === 'truck' ? asked.plate !== undefined : asked.names.some(({ kind }) => kind === oneFor);
  if (!isOne && !isNamed) return asked;
  const states = only.flatMap(Object.keys);
  return { ...asked, says: asked.says.filter((said) => !states.includes(said)) };
}

const PAID_OR_NOT = ['paid', 'unpaid'];

/** "Paid and unpaid" means all records, and "half paid" doesn't mean paid. */
function ofBoth(asked: RecordQuestionDetails): RecordQuestionDetails {
  if (asked.says.includes('half')) return { ...asked, says: asked.says.filter((said) => said !== 'paid') };
  const isBoth = PAID_OR_NOT.every((state) => asked.says.includes(state));
  return isBoth ? { ...asked, says: asked.says.filter((said) => !PAID_OR_NOT.includes(said)) } : asked;
}

/**
 * Adds what the question asks about a row if its line doesn't say it: "ni ya kampuni gani?" (which company is it for?).
 */
function lineWithAsked<Row>({ of = {}, lineOf }: RecordList<Row>, row: Row, says: QuestionMeanings): string {
  const line = lineOf(row, says);
  const asked = GROUPING_WORDS.flatMap(([word, subject, , called]) => {
    const value = says.includes(word) && !TIME_SUBJECTS.includes(subject) ? (of[subject]?.(row, says)[0] ?? '') : '';
    return value && !line.toLowerCase().includes(value.toLowerCase()) ? `${called} ${value}` : [];
  });
  return joinFilled([line, ...asked], ' · ');
}

const MOST_OTHERS = 4;

/**
 * "Likizo ya Peter imeidhinishwa?" (is Peter's leave approved?): if none is approved, the answer shows his other
 * requests.
 */
async function withoutState<Row>(list: RecordList<Row>, token: string, asked: RecordQuestionDetails, none: string) {
  const { says, names, plate, number } = asked;
  const others = removePaymentStates(list, says);
  // A user's own records are few, too.
  const isNamed = names.length > 0 || plate !== undefined || number !== undefined || list.isOwn === true;
  if (!isNamed || (others.length === says.length && !asked.currency)) return null;
  const whole = { ...asked, says: others, currency: undefined };
  const rows = await loadRowsWithinLimit(list, token, whole);
  if (rows.length === 0 || (rows.length > MOST_OTHERS && !says.includes('last'))) return null;
  const told = await createListQuestionHandler(list)(token, whole);
  // If there is only one row, its status is the answer.
  const standing = rows.length === 1 ? formatRequestedFields(list, rows, asked, asked) : '';
  const [head = '', ...lines] = told.message.split('\n');
  return standing
    ? { ...told, message: [head.replace(/(?<=: ).*/, standing), ...lines].join('\n') }
    : { ...told, message: `${none}\n\n${told.message}` };
}

/** Answers a question from a list, with the rows that match it and their total. */
export function createListQuestionHandler<Row>(whole: RecordList<Row>): RecordQuestionHandler {
  return async (token, question) => {
    const meant = whole.meant?.(question) ?? question;
    const asked = withPreviousPeriod(ofOne(whole, ofBoth(meant)));
    const list = withMonthAndDay(inAskedMoney(whole, asked.currency));
    const { moduleId, only = [], dayOf, moneyOf } = list;
    const { says, first, nth } = asked;
    const states = only.flatMap((each) => findMentionedStates(each, says).map(([name]) => name));
    const left = only.flatMap((each) => findMentionedStates(each, asked.except ?? []).map(([name]) => `bila ${name}`));
    const named = [...new Set([list.state?.(asked), ...states, ...left].filter(Boolean))].join(', ');
    const called = joinFilled([list.title, named], ' ');
    if (asked.periods && asked.periods.length > 1) return answerPeriodComparison(list, called, token, asked);
    const found = await loadRowsWithinLimit(list, token, asked);
    const without = says.includes('nothing') ? await answerMissingRecordsQuestion(list, found, token, asked) : null;
    if (without) return without;
    const scope = formatQuestionScope(asked);
    const title = scope && list.titleOf ? list.titleOf(scope) : joinFilled([called, scope], ' — ');
    if (found.length === 0) {
      const none = `${title}: ${list.none ?? (list.isOwn ? 'hakuna kwenye rekodi zako' : 'hakuna')}.`;
      return (await withoutState(whole, token, question, none)) ?? { message: none };
    }

    const isLeast = says.includes('least');
    // "Ya zamani zaidi" (the oldest) doesn't ask for the largest amount.
    const isRanked = moneyOf !== undefined && !says.includes('longest') && (isLeast || says.includes('most'));
    const isWaiting = list.isOldestFirst || list.isAged?.(says);
    const isOldFirst = says.includes('longest') || (isWaiting && !says.includes('last'));
    // "Zilizochukua siku nyingi" (which took many days) sorts by duration.
    const isOfTime = ['longest', 'lasts'].some((word) => says.includes(word));
    const took = (row: Row) => (isOfTime && list.daysOf?.(row)) || 0;
    const inOrder = createAmountComparator(list, says);
    const rows = [...found].sort((a, b) => {
      const order = isRanked ? inOrder(moneyOf(a, says), moneyOf(b, says)) : 0;
      const later = dayOf ? dayOf(b, says).localeCompare(dayOf(a, says)) : 0;
      return took(b) - took(a) || order || (isOldFirst ? -later : later);
    });
    const average = ['average', 'lasts'].some((said) => says.includes(said))
      ? formatRecordAverage(list, found, asked)
      : null;
    if (average && !RANKING_WORDS.some((rank) => says.includes(rank)))
      return { message: `${title}, wastani: ${average}`, ...buildAnswerRows(moduleId, title, rows.map(list.cellsOf)) };
    // If most groups have only one row, the rows themselves say more than totals.
    const subjects = findGroupingSubjects(list, asked);
    const isTold = found.length <= MOST_LINES && !asksSums(asked);
    const isSum = (subject: RecordSubject) =>
      TIME_SUBJECTS.includes(subject) ||
      (!isTold && groupRowsBySubject(list, found, subject, says).length < found.length * 0.9);
    const each = subjects.filter(isSum);
    // "The last payment" asks for one row, "the five biggest" for five.
    const lastDay = list.isOneADay && dayOf && rows[0] ? dayOf(rows[0], says) : '';
    const ofLastDay = lastDay && dayOf ? rows.filter((row) => dayOf(row, says) === lastDay).length : 1;
    const most = first ?? (says.includes('last') ? ofLastDay : undefined);
    const shown = each.length === 0 && most !== undefined ? rows.slice(0, most) : rows;
    const isOverview =
      shown.length > 1 && ((!isRanked && most === undefined && !says.includes('longest')) || says.includes('share'));
    const isPart = says.includes('share') && states.length > 0;
    // A short list needs no totals.
    const isLong = shown.length > MOST_LINES;
    const sums =
      isOverview && isLong && !isPart ? (list.sums?.(asked) ?? []).filter(createSeveralSubjectsCheck(asked)) : [];
    const groups = each.length > 0 ? each : sums;
    const share =
      says.includes('share') && groups.length === 0 ? await formatRecordPercentage(list, found, token, asked) : '';
    const field = whatIsAsked(list, shown, meant, question);
    const count = field || joinFilled([countText(list, shown, says), share], ' · ');
    const parts = isOverview && each.length === 0 ? groupRowsByState(list, shown, meant.says) : [];
    const lines =
      parts.length > 0 && moneyOf
        ? []
        : groups.length > 0
          ? groups.flatMap((subject) => ['', ...formatGroupTotals(list, shown, subject, says, first ?? MOST_SUMS)])
          : truncateLines(
              list.isTold && shown.length === 1
                ? []
                : shown.map((row) => `• ${lineWithAsked(list, row, says)}${formatWaitingDays(list, [row], says)}`),
              Math.max(asksOnlySum(says) ? FEW_LINES : MOST_LINES, first ?? 0),
            );
    const rank = most === undefined && shown.length > 1 ? rankIn(says) : undefined;
    const filled = lines.filter(Boolean);
    // A number such as "wa tatu" (third) in "muhula wa tatu" (third term) isn't a position if the list is shorter.
    const ranked = nth && nth <= filled.length ? nth : undefined;
    const place = ranked ? ranked - 1 : 0;
    const best = filled[place] ?? '';
    const others = filled.toSpliced(place, 1);
    const [subject] = each;
    // "Wateja wangapi?" (how many customers?) counts customers, not their invoices.
    const counted =
      says.includes('count') && GROUPING_WORDS.find(([word, of]) => of === subject && says.includes(word))?.[2];
    const people = counted && subject && `${counted} ${groupRowsBySubject(list, shown, subject, says).length}`;
    // The user may go on with "dereva wake?" (its driver?), so we save which row came first.
    const isOfOne = shown.length === 1 || (rank !== undefined && groups.length === 0);
    const told = isOfOne
      ? toldOf(list, shown.slice(place), says)
      : subject && toldOf(list, shown, says, subject, place);
    return {
      message:
        rank || ranked
          ? [
              `${joinFilled([title, rank], ', ')}${ranked ? ` (ya ${ranked})` : ''}:`,
              best,
              '',
              ...others,
              `Jumla: ${count}`,
              ...(average ? [`Wastani: ${average}`] : []),
            ].join('\n')
          : [
              joinFilled([`${title}:`, joinFilled([people, count], ' · ')], ' '),
              ...parts.map((part) => `• ${part.name}: ${countText(list, part.rows, part.says)}`),
              ...(parts.length > 0 ? [] : (list.more?.(shown, asked) ?? [])),
              ...lines,
              ...formatGroupDifference(
                list,
                subjects[0] ? groupRowsBySubject(list, shown, subjects[0], says) : parts,
                says,
              ),
            ].join('\n'),
      // Totals are only exported if the question asks for them. Several names in it, or a single group, don't.
      ...(subject &&
      each.length === 1 &&
      !isOfSeveralNamed(asked, subject) &&
      groupRowsBySubject(list, shown, subject, says).length > 1
        ? buildAnswerRows(moduleId, title, groupRowsBySubject(list, shown, subject, says).map(buildGroupCells))
        : buildAnswerRows(moduleId, title, shown.map(list.cellsOf))),
      told,
    };
  };
}

/** True for "costs of T 103 DQC and T 504 DWS", where the answer has a total for each of them. */
const isOfSeveralNamed = ({ names, plates = [] }: RecordQuestionDetails, subject: RecordSubject) =>
  subject === 'truck' ? plates.length > 1 : names.filter(({ kind }) => kind === subject).length > 1;

const FEW_ROWS = 3;

/**
 * Tells what was asked about one record, or a few of the same truck, trip or person: "trip 1045 iliisha lini?" (when
 * did trip 1045 end?).
 */
function whatIsAsked<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  asked: RecordQuestionDetails,
  question: RecordQuestionDetails,
): string {
  if (rows.length === 1) return formatRequestedFields(list, rows, asked, question);
  const { names, plates = [asked.plate], numbers = [asked.number], says } = asked;
  const whose = [...plates, ...numbers, ...names.filter(({ kind }) => !isPlace(kind))].filter(Boolean);
  if (whose.length !== 1 || rows.length > FEW_ROWS) return '';
  // Words that select rows or ask for totals don't ask for a fact about each row.
  const chose = [...(list.only ?? []).flatMap(Object.keys), ...OF_SUMS];
  return formatRequestedFields(list, rows, { ...asked, says: says.filter((said) => !chose.includes(said)) }, question);
}

const OF_SUMS: QuestionMeanings = [...RANKING_WORDS, 'count', 'amount', 'compare', 'share', 'average'];

/** True if the question asks for totals. Otherwise, a short list is shown row by row. */
function asksSums({ says, limit, names, plates = [] }: RecordQuestionDetails): boolean {
  const isOfSeveral =
    plates.length > 1 || names.some(({ kind, name }) => names[0]?.kind === kind && names[0].name !== name);
  return OF_SUMS.some((said) => says.includes(said)) || limit !== undefined || isOfSeveral;
}

/** If the question asks for the largest or oldest, that row comes first, under this title. */
const RANK_NAMES = { most: 'kubwa zaidi', least: 'ndogo zaidi', longest: 'ya zamani zaidi' } as const;

function rankIn(says: QuestionMeanings): string | undefined {
  const [rank] = (['longest', 'least', 'most'] as const).filter((word) => says.includes(word));
  return rank && RANK_NAMES[rank];
}

/** "Ngapi?" (how many?) and "kiasi gani?" (how much?) are answered by the first line, so only a few rows follow. */
function asksOnlySum(says: QuestionMeanings): boolean {
  const isAsked = (words: readonly Meaning[]) => words.some((word) => says.includes(word));
  return isAsked(['count', 'amount', 'share']) && !isAsked(['which', 'who']);
}

/**
 * Names, plates and numbers that the next question may refer to: those in the first row, or the name of the group at
 * `place`.
 */
function toldOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  says: QuestionMeanings,
  first?: RecordSubject,
  place = 0,
): AnswerSubjects | undefined {
  const { of = {} } = list;
  const row = first ? groupRowsBySubject(list, rows, first, says)[place]?.rows[0] : rows[0];
  if (row === undefined) return undefined;
  const asked = GROUPING_WORDS.flatMap(([word, subject]) =>
    says.includes(word) && subject !== 'truck' ? subject : [],
  );
  const subjects = readListSubjects(of).filter(
    (subject) => asked.length === 0 || !isNameKind(subject) || asked.includes(subject),
  );
  const named = (first ? [first] : subjects).map((subject) => ({ subject, texts: of[subject]?.(row, says) ?? [] }));
  const textOf = (wanted: RecordSubject) =>
    named.flatMap(({ subject, texts }) => (subject === wanted && texts[0]) || []);
  return {
    names: named.flatMap(({ subject, texts: [name = '', id = ''] }) =>
      name && isNameKind(subject) ? { kind: subject, name, id } : [],
    ),
    plates: textOf('truck'),
    numbers: textOf('number'),
  };
}
