import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import type { CompanyName } from '@/records/matching/mentions';

import type { AskedRecords } from '../../requests/assistantAction';
import type { Meaning } from '../../requests/meanings';
import { isPlace } from '../../requests/placeRoles';
import { isTown } from '../logistics/places';
import { firstLines } from '../reading/answerTexts';
import { tellWithout } from './missingIn';
import {
  averageOf,
  countText,
  differenceOf,
  HOW_PAID,
  partsOf,
  shareOf,
  tellTimes,
  withTimeBefore,
} from './recordForms';
import {
  ageCell,
  eachOf,
  foundRows,
  groupsOf,
  isOfMany,
  sumCells,
  sumsOf,
  waited,
  withLimitMeant,
} from './recordGroups';
import {
  bySize,
  EACH,
  fieldsAsked,
  isNameKind,
  namesIn,
  RANKS,
  type RecordList,
  type Said,
  STANDINGS,
  type Subject,
  saidOf,
  subjectsIn,
  TIMES,
  withOneLess,
  withoutStandings,
  withTimes,
} from './recordList';
import { ofTruck, rowsBehind, type ShownRows, scopeOf, type TellRecords, type ToldOf } from './recordsAnswer';

const MOST_LINES = 10;
const WHOLE_LIST = 25;
const FEW_LINES = 4;
const MOST_SUMS = 8;

/** Whoever asks for dollars isn't told of shillings. */
function inAskedMoney<Row>(list: RecordList<Row>, currency: AskedRecords['currency']): RecordList<Row> {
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

/** "SO-0118 imelipwa?" asks how it stands: its line tells that, and nothing is left out. */
function ofOne<Row>({ only = [], oneFor, isOfTrip }: RecordList<Row>, asked: AskedRecords): AskedRecords {
  // "Diesel ya safari 1045" is a part of its costs, and "zimelipwa?" asks how they stand.
  if (isOfTrip && asked.number)
    return { ...asked, says: asked.says.filter((said) => !STANDINGS.some((state) => state === said)) };
  // "Invoice za dola 6,800 ambazo hazijalipwa kabisa": whoever leaves some out speaks of several.
  const isOfAmount = asked.limit?.exactly !== undefined && !asked.except?.length;
  const isOne = asked.number !== undefined || isOfAmount;
  const isNamed = oneFor === 'truck' ? ofTruck(asked) !== undefined : asked.names.some(({ kind }) => kind === oneFor);
  if (!isOne && !isNamed) return asked;
  const states = only.flatMap(Object.keys);
  const isOther = (said: string) => !states.includes(said);
  return { ...asked, says: asked.says.filter(isOther), except: asked.except?.filter(isOther) };
}

const PAID_OR_NOT = ['paid', 'unpaid', 'owed', 'owing', 'debt', 'balance'];

/** "Paid and unpaid" are all of them, with how much of each; what was paid by half, or twice, has a word of its own. */
export function ofBoth(asked: AskedRecords): AskedRecords {
  if (['half', 'overpaid'].some((state) => asked.says.includes(state)))
    return { ...asked, says: asked.says.filter((said) => said !== 'paid') };
  const said = asked.says.filter((each) => PAID_OR_NOT.includes(each));
  const isBoth = said.length > 1 && said.includes('paid');
  return isBoth ? { ...asked, says: [...asked.says.filter((each) => !said.includes(each)), HOW_PAID] } : asked;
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

const MOST_OTHERS = 4;

/** "Likizo ya Peter imeidhinishwa?", "imelipwa?": of the few that there are, their lines tell how they stand. */
async function withoutState<Row>(list: RecordList<Row>, token: string, asked: AskedRecords, none: string) {
  const { says, names, plate, number } = asked;
  const others = withoutStandings(list, says);
  // Of one's own, too, there are few.
  const isNamed = names.length > 0 || plate !== undefined || number !== undefined || list.isOwn === true;
  if (!isNamed || (others.length === says.length && !asked.currency)) return null;
  const whole = { ...asked, says: others, currency: undefined };
  const rows = await foundRows(list, token, whole);
  if (rows.length === 0 || (rows.length > MOST_OTHERS && !says.includes('last'))) return null;
  const told = await tellList(list)(token, whole);
  // Of a single one, that is the answer.
  const standing = rows.length === 1 ? fieldsAsked(list, rows, asked, asked) : '';
  const [head = '', ...lines] = told.message.split('\n');
  return standing
    ? { ...told, message: [head.replace(/(?<=: ).*/, standing), ...lines].join('\n') }
    : { ...told, message: `${none}\n\n${told.message}` };
}

function isOfSeveral({ names, plates = [] }: AskedRecords): boolean {
  return plates.length > 1 || names.some(({ kind, name }) => names[0]?.kind === kind && names[0].name !== name);
}

/** "Petty cash zote mbili, lini ziliwekewa hela mara ya mwisho?": the last one of each. */
function withEach(asked: AskedRecords): AskedRecords {
  const isLastOfThem = asked.says.includes('last') && isOfSeveral(asked) && asked.names.every(({ side }) => !side);
  return isLastOfThem && !asked.says.includes('each') ? { ...asked, says: [...asked.says, 'each'] } : asked;
}

/** "Malipo ya mwisho ya kila mteja" */
function lastOfEach<Row>(list: RecordList<Row>, rows: readonly Row[], asked: AskedRecords): readonly Row[] {
  const { dayOf } = list;
  const [subject] = eachOf(list, asked);
  if (!dayOf || !subject || !['each', 'last'].every((word) => asked.says.some((said) => said === word))) return rows;
  return groupsOf(list, rows, subject, asked.says).flatMap((group) => {
    const last = group.rows
      .map((row) => dayOf(row, asked.says))
      .sort()
      .at(-1);
    return group.rows.filter((row) => dayOf(row, asked.says) === last);
  });
}

/** "Mariam aliomba ngapi ya kiwanja cha Kibaha?": the town is what it was for, and no supplier who is called after it. */
function withTownSought(asked: AskedRecords): AskedRecords | null {
  const townOf = ({ name, kind }: AskedRecords['names'][number]) => {
    const [first = ''] = name.toLowerCase().split(' ');
    return !isPlace(kind) && isTown(first) ? first : '';
  };
  const others = asked.names.filter((name) => townOf(name) === '');
  const towns = [...new Set(asked.names.map(townOf).filter(Boolean))];
  return others.length > 0 && towns.length === 1 && !asked.search ? { ...asked, names: others, search: towns } : null;
}

const NOT_YET = 'siku hizo bado hazijafika, kwa hiyo hazina rekodi';

/** "Nani anamaliza mkopo mwezi ujao?": only papers, leave and the like are known before their day. */
async function isYetToCome<Row>({ read, dayOf }: RecordList<Row>, token: string, asked: AskedRecords) {
  const today = businessDay();
  if (!dayOf || !asked.period || asked.period.from <= today) return false;
  return !(await read(token, asked)).some((row) => dayOf(row, asked.says) > today);
}

/** "Invoice hazijalipwa — Twiga Tiles" */
function titleOf<Row>(list: RecordList<Row>, asked: AskedRecords): string {
  const scope = scopeOf(asked);
  return asked.names.length > 0 && list.titleOf
    ? list.titleOf(scope)
    : joinFilled([calledBy(list, asked), scope], ' — ');
}

function calledBy<Row>(list: RecordList<Row>, asked: AskedRecords): string {
  const { only = [] } = list;
  const states = only.flatMap((each) => saidOf(each, asked.says).map(([name]) => name));
  const left = only.flatMap((each) => saidOf(each, asked.except ?? []).map(([name]) => `bila ${name}`));
  const named = [...new Set([list.state?.(asked), ...states, ...left].filter(Boolean))].join(', ');
  return joinFilled([list.title, named], ' ');
}

/** Several conditions that nothing fits: what each of them has left out, so that "hakuna" says no more than it means. */
async function nearestTo<Row>(whole: RecordList<Row>, token: string, asked: AskedRecords): Promise<readonly string[]> {
  const lines = await Promise.all(
    withOneLess(whole, asked).map(async (less) => {
      const list = withTimes(inAskedMoney(whole, less.currency));
      const rows = await foundRows(list, token, less);
      return rows.length > 0 ? [`• ${titleOf(list, less)}: ${countText(list, rows, less.says)}`] : [];
    }),
  );
  return lines.flat();
}

/** Answers from a list: the rows of which all that was said holds, and what they come to. */
export function tellList<Row>(whole: RecordList<Row>): TellRecords {
  return async (token, question) => {
    const meant = whole.meant?.(question) ?? question;
    const timed = withEach(withTimeBefore(ofOne(whole, ofBoth(meant))));
    const list = withTimes(inAskedMoney(whole, timed.currency));
    const asked = await withLimitMeant(list, token, timed);
    const { moduleId, only = [], dayOf, moneyOf } = list;
    const { says, first, nth } = asked;
    const isOfState = only.some((each) => saidOf(each, says).length > 0);
    if (asked.periods && asked.periods.length > 1) return tellTimes(list, calledBy(list, asked), token, asked);
    const found = lastOfEach(list, await foundRows(list, token, asked), asked);
    const title = titleOf(list, { ...asked, names: namesIn(list, found, asked) });
    const without = says.includes('nothing') ? await tellWithout(list, title, found, token, asked) : null;
    if (without) return without;
    if (found.length === 0) {
      const ofTown = withTownSought(question);
      const told = ofTown && (await tellList(whole)(token, ofTown));
      if (told?.behind) return told;
      const isEarly = await isYetToCome(list, token, asked);
      const nothing = list.none ?? (list.isOwn ? 'hakuna kwenye rekodi zako' : 'hakuna');
      const none = `${title}: ${isEarly ? NOT_YET : nothing}.`;
      return (
        (await withoutState(whole, token, question, none)) ?? {
          message: none,
          nearest: isEarly ? [] : await nearestTo(whole, token, asked),
        }
      );
    }

    const isLeast = says.includes('least');
    // "Ya zamani zaidi" is the oldest, and not the largest.
    const isRanked = moneyOf !== undefined && !says.includes('longest') && (isLeast || says.includes('most'));
    const isWaiting = list.isOldestFirst || list.isAged?.(says);
    const isOldFirst = says.includes('longest') || (isWaiting && !says.includes('last'));
    // "Zilizochukua siku nyingi": of those that are over, how long they took.
    const isOfTime = ['longest', 'lasts'].some((word) => says.includes(word));
    const took = (row: Row) => (isOfTime && list.daysOf?.(row)) || 0;
    const inOrder = bySize(list, says);
    const rows = [...found].sort((a, b) => {
      const order = isRanked ? inOrder(moneyOf(a, says), moneyOf(b, says)) : 0;
      const later = dayOf ? dayOf(b, says).localeCompare(dayOf(a, says)) : 0;
      return took(b) - took(a) || order || (isOldFirst ? -later : later);
    });
    const average = ['average', 'lasts'].some((said) => says.includes(said)) ? averageOf(list, found, asked) : null;
    if (average && !RANKS.some((rank) => says.includes(rank)))
      return { message: `${title}, wastani: ${average}`, ...rowsBehind(moduleId, title, rows.map(list.cellsOf)) };
    // Sums of one row each say less than the rows.
    // "Posho ya mwisho ya dereva" is one, and no sum of his.
    const isLast = says.includes('last') && !['most', 'least'].some((rank) => says.includes(rank));
    const subjects = eachOf(list, asked).filter((subject) => !isLast || TIMES.includes(subject));
    const isTold = found.length <= MOST_LINES && !asksSums(asked);
    const isSum = (subject: Subject) =>
      TIMES.includes(subject) || (!isTold && groupsOf(list, found, subject, says).length < found.length * 0.9);
    const each = subjects.filter(isSum);
    // "The last payment" is one, "the five biggest" are five.
    const lastDay = list.isOneADay && dayOf && rows[0] ? dayOf(rows[0], says) : '';
    const ofLastDay = lastDay && dayOf ? rows.filter((row) => dayOf(row, says) === lastDay).length : 1;
    const most = first ?? (says.includes('last') && !says.includes('each') ? ofLastDay : undefined);
    const shown = each.length === 0 && most !== undefined ? rows.slice(0, most) : rows;
    const isOverview =
      shown.length > 1 && ((!isRanked && most === undefined && !says.includes('longest')) || says.includes('share'));
    const isPart = says.includes('share') && isOfState;
    // What can be told row by row needs no sums.
    const isLong = shown.length > MOST_LINES;
    const sums = isOverview && isLong && !isPart ? (list.sums?.(asked) ?? []).filter(isOfMany(asked)) : [];
    const groups = each.length > 0 ? each : sums;
    const share = says.includes('share') && groups.length === 0 ? await shareOf(list, found, token, asked) : '';
    const field = whatIsAsked(list, shown, meant, question);
    // "Tarehe na kiasi cha kila moja, na jumla": what they come to is asked for, too.
    const isSummed = moneyOf !== undefined && shown.length > 1 && says.includes('amount');
    const count = field && !isSummed ? field : joinFilled([countText(list, shown, says), share, field], ' · ');
    const parts = isOverview && each.length === 0 ? partsOf(list, shown, meant.says) : [];
    const lines =
      parts.length > 0 && moneyOf
        ? []
        : groups.length > 0
          ? groups.flatMap((subject) => ['', ...sumsOf(list, shown, subject, says, first ?? MOST_SUMS)])
          : firstLines(
              list.isTold && shown.length === 1
                ? []
                : shown.map((row) => {
                    const line = lineWithAsked(list, row, says);
                    if (shown.length > 1) return `• ${withoutTitled(line, asked)}${waited(list, [row], says)}`;
                    return `• ${line}${field ? '' : waited(list, [row], says)}`;
                  }),
              linesFor(shown, says, first),
            );
    const rank = (most === undefined || each.length > 0) && shown.length > 1 ? rankIn(says) : undefined;
    const fewOf = isLast ? 'ya mwisho' : rankIn(says);
    const filled = lines.filter(Boolean);
    // "Muhula wa tatu" below a single one is no place in the list.
    const ranked = nth && nth <= filled.length ? nth : undefined;
    const place = ranked ? ranked - 1 : 0;
    const best = filled[place] ?? '';
    const others = filled.toSpliced(place, 1);
    const [subject] = each;
    // "Wateja wangapi?" counts them, and not their invoices.
    const counted = says.includes('count') && EACH.find(([word, of]) => of === subject && says.includes(word))?.[2];
    const people = counted && subject && `${counted} ${groupsOf(list, shown, subject, says).length}`;
    const difference = differenceOf(list, subjects[0] ? groupsOf(list, shown, subjects[0], says) : parts, says);
    const sum = joinFilled([people, count], ' · ');
    const more = parts.length > 0 ? [] : (list.more?.(shown, asked) ?? []);
    // "Ipi imekaa zaidi?", and then "dereva wake?"
    const isOfOne = shown.length === 1 || (rank !== undefined && groups.length === 0);
    const told = isOfOne
      ? toldOf(list, shown.slice(place), says)
      : subject && (rank || ranked ? toldOf(list, shown, says, subject, place) : allTold(list, shown, says, subject));
    return {
      message:
        rank || ranked
          ? [
              `${joinFilled([title, rank], ', ')}${ranked ? ` (ya ${ranked})` : ''}:`,
              best,
              '',
              ...others,
              ...difference,
              `Jumla${first && each.length > 0 ? ' ya zote' : ''}: ${count}`,
              ...(average ? [`Wastani: ${average}`] : []),
            ].join('\n')
          : [
              joinFilled([`${title}:`, sum, !field && fewOf && shown.length < found.length && `(${fewOf})`], ' '),
              ...parts.map((part) => `• ${part.name}: ${countText(list, part.rows, part.says)}`),
              ...more,
              ...lines,
              ...difference,
            ].join('\n'),
      // The count of one kind alone says nothing of which ones they are.
      ...(subject && each.length === 1 && groupsOf(list, shown, subject, says).length > 1
        ? rowsBehind(
            moduleId,
            title,
            groupsOf(list, shown, subject, says)
              .slice(0, first)
              .map((group) => sumCells(list, group, says)),
          )
        : rowsBehind(
            moduleId,
            title,
            shown.map((row) => ({ ...list.cellsOf(row), ...ageCell(list, [row], says) })),
          )),
      sums: [sum, ...more],
      told,
      shown: onScreen(list, ranked || (parts.length > 0 && moneyOf) ? [] : shown, says, groups, first),
    };
  };
}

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
  if (whose.length !== 1 || rows.length > FEW_ROWS) return '';
  // What has chosen them, and what they come to, is told of all of them.
  const chose = [...(list.only ?? []).flatMap(Object.keys), ...OF_SUMS, 'paidOut'];
  return fieldsAsked(list, rows, { ...asked, says: says.filter((said) => !chose.includes(said)) }, question);
}

const OF_SUMS: Said = [...RANKS, 'count', 'amount', 'compare', 'share', 'average'];

/** Who only asks which ones there are reads them himself, if they are few. */
function asksSums(asked: AskedRecords): boolean {
  const limitsSums = asked.limit !== undefined && !asked.limit.isOfEach;
  return OF_SUMS.some((said) => asked.says.includes(said)) || limitsSums || isOfSeveral(asked);
}

/** Who asks for the largest is told of that one first. */
const RANK_NAMES = { most: 'kubwa zaidi', least: 'ndogo zaidi', longest: 'ya zamani zaidi' } as const;

const BY_NUMBER = { most: 'nyingi zaidi', least: 'chache zaidi' } as const;

function rankIn(says: Said): string | undefined {
  const [rank] = (['longest', 'least', 'most'] as const).filter((word) => says.includes(word));
  const names = says.includes('often') ? { ...RANK_NAMES, ...BY_NUMBER } : RANK_NAMES;
  return rank && names[rank];
}

/** "Ngapi?" and "kiasi gani?" are answered by the first line. */
function asksOnlySum(says: Said): boolean {
  const isAsked = (words: readonly Meaning[]) => words.some((word) => says.includes(word));
  return isAsked(['count', 'amount', 'share']) && !isAsked(['which', 'who', 'each']);
}

/** Who asks which ones there are is told of all, where somebody can still read them. */
function linesFor(rows: readonly unknown[], says: Said, first = 0): number {
  const asksWhich = ['which', 'who', 'each', 'trucks', 'drivers'].some((word) => says.some((said) => said === word));
  const most = asksOnlySum(says) ? FEW_LINES : asksWhich && rows.length <= WHOLE_LIST ? WHOLE_LIST : MOST_LINES;
  return Math.max(most, first);
}

const LABELS: { readonly [Of in Subject]?: string } = { owner: 'mmiliki ', driver: 'dereva ' };

/** "1108-2" is a trip on its way back. */
const ONE_WAY = /^\d+-\d$/;

/** What each line is called, and the trucks of all rows: of two kinds of sums, nobody knows which line is the last. */
function onScreen<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  says: Said,
  [subject, another]: readonly Subject[],
  first?: number,
): ShownRows {
  const { of = {}, oneFor, isOfTrip } = list;
  const named = (row: Row | undefined, kind: Subject | undefined) => {
    const name = (row && kind && of[kind]?.(row, says)[0]) ?? '';
    return name && `${(kind && LABELS[kind]) ?? ''}${name}`;
  };
  const rowName = (row: Row | undefined) => {
    const number = isOfTrip ? '' : named(row, 'number');
    return (/^\d/.test(number) ? `safari ${number}` : number) || named(row, oneFor ?? 'item');
  };
  // What belongs to nobody is in no ranking.
  const isRanked = says.includes('most') || says.includes('least');
  const parts = subject
    ? groupsOf(list, rows, subject, says).flatMap((group) => (group.name || !isRanked ? [group.rows] : []))
    : rows.map((row) => [row]);
  const lines = parts.slice(0, first ?? (subject ? MOST_SUMS : linesFor(rows, says)));
  const told = first ? lines.flat() : rows;
  return {
    lines:
      another || (subject && subject !== 'truck' && !isNameKind(subject))
        ? []
        : lines.map(([row]) => (subject ? named(row, subject) : rowName(row))),
    plates: [...new Set(told.flatMap((row) => of.truck?.(row, says)[0] || []))],
    trips: isOfTrip ? [] : rows.flatMap((row) => of.number?.(row, says).find((number) => ONE_WAY.test(number)) ?? []),
    names: partiesOf(list, told, says),
    few: first && !subject && !isOfTrip ? told.flatMap((row) => of.number?.(row, says)[0] || []) : [],
  };
}

const PARTIES = ['customer', 'supplier', 'owner', 'driver'] as const;

/** Everybody with whom the company deals in these rows, each of them once. */
function partiesOf<Row>({ of = {} }: RecordList<Row>, rows: readonly Row[], says: Said): readonly CompanyName[] {
  const all = PARTIES.flatMap((kind) =>
    rows.flatMap((row) => {
      const [name = '', id = ''] = of[kind]?.(row, says) ?? [];
      return name ? { kind, name, id } : [];
    }),
  );
  return [...new Map(all.map((each) => [`${each.kind} ${each.name} ${each.id}`, each])).values()];
}

/** "Funds zetu kwao?" below what is owed to several, where nobody asked who comes first: they are all meant. */
function allTold<Row>(list: RecordList<Row>, rows: readonly Row[], says: Said, subject: Subject): ToldOf {
  const each = groupsOf(list, rows, subject, says).flatMap((group) => toldOf(list, group.rows, says, subject) ?? []);
  return {
    names: each.flatMap(({ names }) => names),
    plates: each.flatMap(({ plates }) => plates),
    numbers: each.flatMap(({ numbers }) => numbers),
  };
}

/** Of a single row, everybody whom it names; of sums, whose is the first, or the one in another place. */
function toldOf<Row>(
  list: RecordList<Row>,
  rows: readonly Row[],
  says: Said,
  first?: Subject,
  place = 0,
): ToldOf | undefined {
  const { of = {} } = list;
  const row = first ? groupsOf(list, rows, first, says)[place]?.rows[0] : rows[0];
  if (row === undefined) return undefined;
  const asked = EACH.flatMap(([word, subject]) => (says.includes(word) && subject !== 'truck' ? subject : []));
  const subjects = subjectsIn(of).filter(
    (subject) => asked.length === 0 || !isNameKind(subject) || asked.includes(subject),
  );
  const named = (first ? [first] : subjects).map((subject) => ({ subject, texts: of[subject]?.(row, says) ?? [] }));
  const textOf = (wanted: Subject) => named.flatMap(({ subject, texts }) => (subject === wanted && texts[0]) || []);
  return {
    names: named.flatMap(({ subject, texts: [name = '', id = ''] }) =>
      name && isNameKind(subject) ? { kind: subject, name, id } : [],
    ),
    plates: textOf('truck'),
    numbers: textOf(first === 'trip' ? first : 'number'),
  };
}
