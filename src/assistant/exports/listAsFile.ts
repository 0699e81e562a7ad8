import type { Meaning } from '@/assistant/requests/meanings';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { CHOOSES as CHOOSING, countNamed, NO_SUBJECT, SENDS } from '@/assistant/requests/talkBefore';
import { tellRecords } from '../answers/answerActions';
import { EACH } from '../answers/records/recordList';
import { canTell } from '../answers/records/tellRecords';
import type { RecordQuestion } from '../requests/assistantAction';
import { OF_TWO } from '../requests/follow-ups/allOfThem';
import { listAbove, toldAnew } from '../requests/list-above/listAbove';
import { planIn } from '../schedules/planIn';
import type { AskedBefore } from '../turn/conversationMemory';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { asksForMail, asksToHandOut, withoutWay } from './handOutRequest';
import { handOutLastAnswer } from './lastAnswer';
import { CHOOSES, onlyTells } from './useOfFile';

const FORMAT = /(?<!\p{L})(?:pdf|e?xc?el|xlsx|csv|spreadsheet|picha)(?!\p{L})/iu;
/** Behind these stands what each row shall tell; "na" also joins lists. */
const TELLS_ALONG =
  '(?:with|including|showing|show|add|include|[yz]enye|(?:i|zi|ya)(?:we|kiwa|kionye?sha)|u?(?:ni)?wek(?:a|e|ee)|ongeza)';
const JOINT = `(?:${TELLS_ALONG}|na|and|pamoja)`;
/** "Excel with …", "iwe na …", "excel oldest first": where it may begin to say how the file shall be. */
const DETAILS_BEGIN = new RegExp(`(?<=${FORMAT.source})[\\s,.;]+(?=\\S)|[\\s,.;]+(?=${JOINT}\\s)`, 'giu');
const JOINS = new RegExp(`(?<!\\p{L})${JOINT}\\s`, 'iu');
const ALONG_BEGINS = new RegExp(`[\\s,.;]+(?=${TELLS_ALONG}\\s)`, 'giu');
const SORTED_BY = /(?<!\p{L})(?:sort(?:ed)?|order(?:ed)?|arranged?|(?:[iu]|zi|ya)?pang\p{L}+)\s+(?:by|kwa|kufuata)\s/iu;
const BY_NAME = /(?<!\p{L})(?:alfabeti|alphabet\p{L}*|a\s?-\s?z)(?!\p{L})/iu;
/** "Send me an excel of the orders" */
const FILE_OF = /^.*(?<!\p{L})(?:pdf|excel|xlsx|csv)\s+(?:ya|za|of)\s+/iu;
/** "Excel ya wateja" asks for another list. */
const OF_OTHERS = /^(?:[ywzl]a|cha|of|for)\s/i;
const POINTS = /(?<!\p{L})(?:h[aiy]\p{L}*[oiy]|hao|[zyl]ile|wale|those|these|that|this)(?!\p{L})/iu;

const RANKS: readonly Meaning[] = ['longest', 'last', 'least', 'most'];
const NO_COLUMN: readonly Meaning[] = [...RANKS, ...NO_SUBJECT, ...SENDS, 'each'];

/** What each row shall tell besides, and which one comes first. */
interface Details {
  readonly columns: readonly Meaning[];
  readonly rank?: Meaning;
  readonly sortedBy?: string;
}

const isNamed = ({ periods, amounts, except, leftOut, limit, currency, ...read }: ReadRequest) =>
  countNamed(read) + periods.length + amounts.length + except.length + leftOut.length > 0 ||
  limit !== undefined ||
  currency !== undefined;

/** "Bei tuliyolipa" is no "tu". */
const OUR_DOING = /(?<!\p{L})tu\p{L}+/giu;

/** Null where the words choose among the rows, or ask for others. */
async function detailsIn(said: string, turn: Turn): Promise<Details | null> {
  const isJoined = JOINS.test(said);
  if (CHOOSES.test(said.replace(OUR_DOING, '')) || said.includes('?')) return null;
  if (said === '' || (onlyTells(said) && !isJoined)) return { columns: [] };
  if (BY_NAME.test(said)) return { columns: [], sortedBy: 'name' };
  const read = await readPart(turn, said.replace(SORTED_BY, ' '));
  if (isNamed(read) || read.left.some((each) => !JOINS.test(`${each} `)) || read.says.has('open')) return null;
  const rank = RANKS.find((each) => read.says.has(each));
  const columns = [...read.says].filter((each) => !NO_COLUMN.includes(each));
  if (SORTED_BY.test(said)) return columns.length === 1 ? { columns: [], sortedBy: columns[0] } : null;
  // "Excel invoices" are all of them.
  return columns.length === 0 || isJoined ? { columns, rank } : null;
}

const BY_DAY: { readonly [Rank in Meaning]?: string } = { longest: 'when', last: 'newest' };

const isGroup = (said: string) => EACH.some(([word]) => word === said);

function withDetails(question: RecordQuestion, { columns, rank, sortedBy }: Details): RecordQuestion {
  const told = columns.filter((each) => canTell(question.about, [each]));
  // "For each truck, with kind and supplier": no sum tells these, but the rows of each truck do.
  const group = question.says.includes('each') ? question.says.find(isGroup) : undefined;
  const byDay = rank && BY_DAY[rank];
  const areRows = group !== undefined && told.some((each) => isGroup(each) && each !== group);
  const says = question.says.filter(
    (each) => !(areRows && (each === 'each' || each === group)) && !(byDay && RANKS.some((ranked) => ranked === each)),
  );
  const orderedBy = sortedBy ?? byDay ?? (areRows ? group : undefined);
  return {
    ...question,
    ...(told.length > 0 && { columns: [...new Set([...(question.columns ?? []), ...told])] }),
    ...(orderedBy && { orderedBy }),
    says: rank && !orderedBy ? [...new Set([...says, rank])] : says,
  };
}

/** "Those Gurudumu orders": the lists of which all of this was said, the last one first. */
async function listsPointedAt(said: string, turn: Turn): Promise<readonly AskedBefore[]> {
  const { lastAsked, listsTold = [] } = turn.session.conversationMemory;
  if (!POINTS.test(said)) return [];
  const read = await readPart(turn, said);
  const subject = [...read.says].filter((each) => !NO_COLUMN.includes(each));
  if (read.left.length > 0) return [];
  const lists = listsTold.filter(
    ({ says, names, plates, periods }) =>
      subject.length > 0 &&
      subject.every((each) => says.includes(each)) &&
      read.names.every(({ meant }) => meant.some(({ name }) => names.some((each) => each.name === name))) &&
      read.plates.every((plate) => plates.includes(plate)) &&
      read.periods.every(({ from }) => periods.some((each) => each.from === from)),
  );
  // "Hizo bill" below what a supplier is owed are its lines.
  const isOfLast =
    lastAsked && !isNamed(read) && !CHOOSES.test(said) && !subject.some((each) => CHOOSING.includes(each));
  return lists.length === 0 && isOfLast ? [lastAsked] : lists.toReversed();
}

const isPhone = (column: string) => /phone|simu|contact|namba/i.test(column);

/** What went out as a file at once was never told. */
function questionOf(before: AskedBefore): RecordQuestion | undefined {
  const list = listAbove(before);
  const { action } = (list && toldAnew(list, list.read, undefined))?.found ?? {};
  return action?.kind === 'tell_records' ? action : undefined;
}

/** The session in which just that was told, so that it is handed out. */
async function sessionWith(
  lists: readonly AskedBefore[],
  details: Details,
  { session, options }: Turn,
): Promise<AssistantSession | null> {
  const told: AssistantSession[] = [];
  for (const list of lists) {
    const answered = list.answered ?? questionOf(list);
    if (!answered) continue;
    const question = { kind: 'tell_records', ...withDetails(answered, details) } as const;
    const { dataSnapshot } = await tellRecords(question, options);
    if (!dataSnapshot) continue;
    const conversationMemory = { ...session.conversationMemory, lastAsked: list, rowsTold: list };
    const lacksPhones =
      details.columns.includes('contact') && !dataSnapshot.rows.some((row) => Object.keys(row).some(isPhone));
    const lastDataSnapshot = lacksPhones ? { ...dataSnapshot, lacking: ['namba za simu'] } : dataSnapshot;
    told.push({ ...session, conversationMemory, lastDataSnapshot, handsOut: { kind: 'rows' } });
    // A single row is no "those".
    if (dataSnapshot.rows.length > 1) return told.at(-1) ?? null;
  }
  return told[0] ?? null;
}

/** "Excel of the unpaid ones only", "pdf ya diesel peke yake": a file has nothing else anyway. */
const ONLY_THESE = new RegExp(
  String.raw`^(\W*${FORMAT.source}\s+(?:[ywzl]a|of|for)\s.*\S)\s+(?:only|tu|pekee|peke\s+y\p{L}+)\W*$`,
  'iu',
);

const THEIRS = /(?<!\p{L})(?:[yz]ao|their)(?!\p{L})/iu;
const OF_ALL = /(?<!\p{L})(?:wote|all)(?!\p{L})/iu;

/** "Invoice zao" below what each customer owes: those of which that is the sum, one by one. */
async function sessionWithRowsOfSums(turn: Turn): Promise<AssistantSession | null> {
  const { words, session } = turn;
  const { lastAsked: list } = session.conversationMemory;
  // What only an overview has told has shown no rows.
  const { each, names = [] } = list?.shown ?? {};
  const areSums = each !== undefined || list?.shown === undefined;
  const answered = list && areSums && THEIRS.test(words) ? (list.answered ?? questionOf(list)) : undefined;
  if (!list || !answered) return null;
  const read = await readPart(turn, words);
  const left = read.left.filter((word) => !asksToHandOut(`${word} pdf`));
  const subject = [...read.says].filter((said) => !NO_COLUMN.includes(said) && !isGroup(said));
  if (isNamed(read) || left.length > 0 || subject.join() !== answered.about) return null;
  const few = answered.first !== undefined && !OF_ALL.test(words) ? names.filter(({ kind }) => kind === each) : [];
  const rows = { ...answered, first: undefined, names: few.length > 0 ? few : answered.names };
  return sessionWith([{ ...list, answered: rows }], { columns: [], rank: 'longest' }, turn);
}

/**
 * "Excel pls, with truck and customer", "send me those orders in excel, oldest first": the rows that were told, and no others.
 * What each shall tell, and how they are ordered, is heeded in their file.
 */
export async function withListAsFile(asked: Turn): Promise<Turn> {
  const { session, options } = asked;
  const words = asked.words.replace(ONLY_THESE, '$1');
  const turn = words === asked.words ? asked : createTurn(words, session, options);
  const { handsOut, conversationMemory: memory } = session;
  const [format] = FORMAT.exec(words) ?? [];
  if (!format || !options.token || !handsOut || isAnythingOpen(session) || asksToHandOut(words) || planIn(words))
    return turn;
  // "Hizo mbili kwenye excel moja" are several lists.
  if (OF_TWO.test(words)) return turn;
  const ofSums = handsOut.isOlder ? null : await sessionWithRowsOfSums(turn);
  if (ofSums) return createTurn(`toa ${format}`, ofSums, options);
  const begins = [...words.matchAll(DETAILS_BEGIN)].map(
    ({ 0: joint, index }) => [index, index + joint.length] as const,
  );
  for (const [end, begin] of [...begins, [words.length, words.length] as const]) {
    const [head, said] = [words.slice(0, end), words.slice(begin)];
    // "Excel, ya zamani kwanza" says which comes first.
    const isOfOthers = OF_OTHERS.test(said) && !/[,.;]/.test(words.slice(end, begin));
    if (isOfOthers || !FORMAT.test(head)) continue;
    const isOfLast = asksToHandOut(head);
    const lists = isOfLast && memory.lastAsked ? [memory.lastAsked] : await listsPointedAt(head, turn);
    if (!isOfLast && lists.length === 0) continue;
    const details = await detailsIn(said, turn);
    if (!details) continue;
    const isAsTold = isOfLast && details.columns.length === 0 && !details.rank && !details.sortedBy;
    const next = isAsTold || handsOut.isOlder ? null : await sessionWith(lists, details, turn);
    const way = asksForMail(head) ? `nitumie ${format} kwa email` : `toa ${format}`;
    return createTurn(isOfLast ? head : way, next ?? session, options);
  }
  return turn;
}

/** "Excel of yesterday's costs, with truck and supplier": the list that would be told, in a file that tells this along. */
export async function answerAsFile(
  turn: Turn,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const [format] = FORMAT.exec(words) ?? [];
  if (!format) return null;
  for (const { 0: joint, index } of words.matchAll(ALONG_BEGINS)) {
    const question = withoutWay(words.slice(0, index)).replace(FILE_OF, 'orodha ya ');
    const details = question && !FORMAT.test(question) && (await detailsIn(words.slice(index + joint.length), turn));
    if (!details || details.columns.length === 0) continue;
    const told = await answer({ ...turn, words: question });
    const list = told?.session.conversationMemory.lastAsked;
    if (!told || !list || list === session.conversationMemory.lastAsked) return null;
    const answered = list.answered && { ...list.answered, says: [...list.answered.says, 'file'] };
    const next = await sessionWith([{ ...list, answered }], details, { ...turn, session: told.session });
    return next && handOutLastAnswer({ ...turn, words: `toa ${format}`, session: next });
  }
  return null;
}
