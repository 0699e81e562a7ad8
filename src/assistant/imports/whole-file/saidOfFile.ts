import { rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { type ExpenseImportSession, isRowAlreadyPosted, lineAt } from '@/assistant/imports/importTypes';
import { readSupplierCommand } from '@/assistant/imports/importWords';
import {
  commandIn,
  isLineOrder,
  linesToldOf,
  ordersIn,
  skipsIn,
  someNamed,
  sortedIn,
} from '@/assistant/imports/line-orders/lineCommand';
import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { asksOfAccount, isCashAlone, payerPlacesIn, saysWhichCash } from '@/assistant/imports/payers/linePayer';
import { eachPaid, payersOfSome, saysOfSome } from '@/assistant/imports/payers/payersOfSome';
import { withReceivedSaid } from '@/assistant/imports/payers/receivedSaid';
import { costsAdded } from '@/assistant/imports/split-join/addedCosts';
import { isSameTruck, plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { asksForRecords, hasQuestionWord } from '@/assistant/language/questionTests';
import { ratesApart } from '@/assistant/reading/amounts-days/foreignRate';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { businessDay } from '@/core/time/businessTime';
import { costKindIn } from '@/records/expenses/costKind';
import { areOfOneBill, paidSomehow } from './saidOfBill';
import { isOfFile, LIMITS, namesOf, OF_SOME, putsIn, wordsIn } from './wordsOfFile';

export const POST_ALL = 'post zote';
/** Before the day that it tells of lines without any. */
export const OF_DAY = 'zote tarehe: ';
/** Before the truck, and before the kind, of all lines that name none. */
export const TRUCK_OF_ALL = 'zote lori: ';
export const KIND_OF_ALL = 'zote aina: ';
/** What has paid that line alone */
const OF_ONE_LINE = /^mstari \d+ malipo [^,;]+$/i;
/** Before what a message says of the accounts that have paid. */
export const PAID_BY = 'zote malipo: ';

/** Before what a message says of costs that the file lacks. */
export const ADDS_COSTS = 'gharama zaidi: ';

/** Before how somebody says that all of it was paid, without the account. */
export const PAID_SOMEHOW = 'zote zimelipwa: ';

/** The file's own total is wrong, and not what was read of it. */
export const ALL_RIGHT = 'zote ni sahihi';
const ARE_RIGHT =
  /^(?:(?:mistari|gharama|lines|costs)\s+)?(?:yote|zote|hizi|all)\s+(?:(?:lines|costs|ni|[zy]i?ko|are)\s+)+(?:sahihi|sawa|right|correct|ok)$/i;

const CLAUSES = /(?:[;!?]|,(?!\d))\s*|\.(?=\s|$)|\s+(?:and|halafu|kisha|then)\s+/i;

/** "Luku na toner ziache": the same for each that it names. */
function ordersOfBoth(clause: string, open: ExpenseImportSession): readonly string[] {
  const [, first = '', second = '', rest = ''] = /^(\S+(?: \S+)?) (?:na|and) (\S+) (.+)$/i.exec(clause) ?? [];
  const orders = [first, second].flatMap((name) => (name ? linesOrdered(`${name} ${rest}`, open) : []));
  return orders.length > 1 ? orders : [];
}

function linesOrdered(clause: string, open: ExpenseImportSession): readonly string[] {
  const orders = ordersIn(clause, open).map((order) => commandIn(order, open));
  return orders.every((order) => isLineOrder(order)) ? orders : [];
}

const OF_TRUCK = /^(?:(?:zote|yote|hizi|hii|ni|za|ya|all|are|is|it'?s|these|this|for|of|lori|gari|truck)\b\s*)*\W*$/i;

/** "Ni za T 632 DFU", where lines have no truck of the company; "supplier is Ulinzi". */
function ownersSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const supplier = readSupplierCommand(clause);
  if (supplier) return [`supplier ${supplier}`];
  const [plate, another] = platesIn(clause);
  if (!plate || another || !OF_TRUCK.test(clause.replace(plate, ''))) return [];
  return rows.flatMap(({ file, unknownPlate }, at) =>
    plateOfLine(file) && !unknownPlate ? [] : `mstari ${lineAt(rows, at)} lori ${plate}`,
  );
}

const ARE = /^(?:(?:hizi|hizo|zote|yote|these|they|all)\s+)+(?:ni|are|zilikuwa|were)\s+(?:za\s+)?(.+)$/i;

/** "Hizi ni parking", where no line says what it is for. */
function typeSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const kind = ARE.exec(clause)?.[1] ?? '';
  const at = rows.findIndex(({ status }) => status === 'missing_type');
  return at >= 0 && costKindIn(kind) ? [`mstari ${lineAt(rows, at)} aina ${kind}`] : [];
}

/** "Border clearance T 202 DMW", below one bill of that truck: the type that one of its lines has is that of all. */
function typeOfAll(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const [truck = ''] = platesIn(words);
  const isOfBill = rows.every((row) => row.supplierId && (!truck || isSameTruck(plateOfLine(row.file), truck)));
  const said = words
    .replace(truck, '')
    .replace(/^[\s,.]+|(?:\s+(?:ya|za|for))?[\s,.!]*$/g, '')
    .toLowerCase();
  const isType = rows.some(({ expenseTypeLabel = '' }) => expenseTypeLabel.toLowerCase() === said);
  if (rows.length < 2 || !areOfOneBill(rows) || !isOfBill || !isType) return [];
  const others = rows.flatMap((row, at) =>
    row.expenseTypeLabel?.toLowerCase() === said || row.isSkipped || isRowAlreadyPosted(row) ? [] : lineAt(rows, at),
  );
  return others.length > 0 ? others.map((line) => `mstari ${line} aina ${said}`) : [POST_ALL];
}

/** "T 876 DPT is in Ndola. Drop that one": the only line that a truck points to, and what shall become of it. */
function pointedBefore(clauses: readonly string[], open: ExpenseImportSession): readonly string[] {
  const [ordering = '', order] = clauses.flatMap((clause) => {
    const found = platesIn(clause).length > 0 ? null : orderIn(clause);
    return found ? [clause, found] : [];
  });
  const [plate, another] = clauses.flatMap(platesIn);
  // "Vocha usiweke. Parking ni ya T 103 DQC" leaves out what it names itself.
  const isPointed = order === 'ruka' && linesOrdered(ordering, open).length === 0;
  return isPointed && plate && !another ? linesOrdered(`${plate} ruka`, open) : [];
}

/** "Pancha hazikuwepo, toa": each of them, where there are several. */
function leftOfKind(
  [told = '', order = '', ...others]: readonly string[],
  open: ExpenseImportSession,
): readonly string[] {
  const isLeft = others.length === 0 && !/\d/.test(told) && orderIn(order) === 'ruka';
  return isLeft ? linesToldOf(told, open).map((line) => `mstari ${line} ruka`) : [];
}

/** "Za Oktoba tu, si jumla" */
const NOT_TOTAL = /^(?:si|sio|siyo|not)\s+(?:the\s+)?(?:jumla|total)$/i;
const OF_COSTS = /\b(?:gharama|matumizi|expenses?|costs?|(?:zi|i)(?:me|na|ta)(?:sha)?lipwa|paid)\b/i;

// "Matumizi ya petty cash" asks what it has paid.
const isRequest = (words: string) =>
  beginsWithCommand(words.replace(/^matumizi ya (?!petty|cash|akaunti)/i, '')) ||
  asksForRecords({ text: words, words });

/** "Gharama za njiani, petty cash Dar", "parking na posho, …": it speaks of costs as the file has them, and asks for nothing. */
function namesCosts(words: string, { rows }: ExpenseImportSession): boolean {
  const kinds = new Set(rows.map(({ expenseTypeLabel }) => costKindIn(expenseTypeLabel)));
  const isOfKind = wordsIn(words).some((word) => costKindIn(word) !== null && kinds.has(costKindIn(word)));
  return (OF_COSTS.test(words) || isOfKind) && !isRequest(words);
}

const POINTING = /\b(?:hizi|hizo|hii|hiyo|hapa|hapo|haya|hayo|huyu|huyo|hawa|hao|huku|huko|hela|haraka)\b/gi;
/** "Petty cash Tunduma haina hela", "… didn't pay" */
const DENIES = /(?<!\p{L})(?:h[aiu]\p{L}{2,}|\p{L}+n['’]t|never|no|hakuna)(?!\p{L})/iu;

/** "Jackson katumia hela ya petty cash Tunduma": whatever else it tells, the only account that it names has paid all of them. */
function namesPayerOfAll(besides: string, open: ExpenseImportSession): boolean {
  const isTold = besides.trim().includes(' ') && !isRequest(besides) && !DENIES.test(besides.replace(POINTING, ' '));
  return isTold && someNamed(besides, open).length === 0;
}

interface Clause {
  /** Orders to book what the file has. */
  readonly puts: boolean;
  readonly orders: readonly string[];
  readonly isKnown: boolean;
  /** It says nothing that could change a line. */
  readonly isReason: boolean;
}

function readClause(clause: string, open: ExpenseImportSession): Clause {
  const puts = putsIn(clause, open);
  const ofSeveral = [ownersSaid, typeSaid, ordersOfBoth].map((read) => (puts ? [] : read(clause, open)));
  const orders = ofSeveral.find(({ length }) => length > 0) ?? (puts ? [] : linesOrdered(clause, open));
  const isKnown = puts || orders.length > 0 || isOfFile(clause, open);
  const mayChange = /\d/.test(clause) || LIMITS.test(clause) || leaves(clause);
  return { puts, orders, isKnown, isReason: NOT_TOTAL.test(clause) || !mayChange };
}

/** "Hizi za jana", of lines to which nothing else has given a day. */
function daySaid(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const [named, another] = dayPlacesIn(words);
  if (!named || another || named.day > businessDay() || beginsWithCommand(words)) return [];
  const others = rows.filter(({ file }) => file.expenseDate !== named.day);
  return others.length > 0 && others.every(({ file }) => file.isUndated) ? [OF_DAY + named.day] : [];
}

/** "Zimelipwa cash, petty cash Tunduma", "… cash kutoka petty cash Tunduma": how it was paid, before the account that tells more. */
const IN_CASH =
  /(?<=lip(?:a|wa)|paid)\s+(?:(?:kwa|in|by)\s+)?(?:cash|keshi|taslimu)(?=\s*[,;.]\s|\s+(?:kutoka|toka|kwenye|from|out of)\s)/giu;

/**
 * The orders in what a message says of all of the file: that it shall be booked, or what has paid it. Beside that it may
 * speak of single lines, or give a reason. None where it only says what the file is, null where it says something else.
 */
export function saidOfFile(heard: string, open: ExpenseImportSession): readonly string[] | null {
  const typed = withReceivedSaid(heard, open);
  if (asksOfAccount(typed, open.payers ?? [])) return null;
  const isTold = payerPlacesIn(typed, open.payers ?? []).length > 0;
  if (isTold && open.rows.length > 1 && OF_SOME.test(typed)) return null;
  const words = withOwnFunds(isTold ? typed.replace(IN_CASH, '') : typed, open);
  const paid = paidSomehow(words);
  // "Ni cash" may be said of one line of a list.
  if (paid?.isSaid || (paid && areOfOneBill(open.rows))) return [PAID_SOMEHOW + words];
  // "Post" may mean the one line that is shown, and "zote mbili" the lines that are asked about.
  if (!/\s/.test(words.trim()) || OF_ONE_LINE.test(words) || (open.heldEdit ?? open.heldWords)) return null;
  const added = costsAdded(typed, open);
  if (added) {
    const others = added.rest ? linesOrdered(added.rest, open) : [];
    return [ADDS_COSTS + typed, ...(others.length > 0 || !added.rest ? others : [added.rest])];
  }
  if (ARE_RIGHT.test(words.trim()) && open.rows.some(({ file }) => file.doubt === 'total')) return [ALL_RIGHT];
  const ofAll = typeOfAll(words, open);
  if (ofAll.length > 0) return ofAll;
  const clauseByClause = () => eachPaid(words, open, (rest) => saidOfFile(rest, open));
  const ofSome = payersOfSome(words, open) ?? (saysOfSome(words, open) ? clauseByClause() : null);
  if (ofSome) return ofSome;
  const hasCash = open.rows.some(({ supplierLabel = '' }) => isCashAlone(supplierLabel));
  if (hasCash && !hasQuestionWord(words) && saysWhichCash(words, open.payers ?? [])) return [PAID_BY + words];
  const places = payerPlacesIn(words, open.payers ?? []);
  const clauses = places
    .reduceRight((left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`, words)
    .split(CLAUSES)
    .flatMap(ratesApart)
    .map((clause) => readOpening(clause).rest.trim())
    .filter(Boolean);
  // "Hizo zote ziwekwe?" asks, and orders nothing.
  if (words.trimEnd().endsWith('?')) return null;
  const sorted = sortedIn(clauses.join(', '), open);
  const skips = sorted ? skipsIn(sorted, open) : [];
  const isOnlyOrder = sorted?.now === 'all' && clauses.length === 1;
  if (sorted?.unknown.length === 0 && (skips.length > 0 || isOnlyOrder)) {
    return [...sorted.told, ...skips, places.length > 0 ? PAID_BY + words : POST_ALL];
  }
  const read = clauses.map((clause) => readClause(clause, open));
  const puts = read.some((each) => each.puts);
  // "Any new ones? Add what is missing" asks nothing.
  if (!puts && (words.includes('?') || hasQuestionWord(words))) return null;
  const pointed = pointedBefore(clauses, open);
  if (pointed.length > 0) return [...pointed, ...(puts ? [POST_ALL] : [])];
  // "Ulinzi hatukulipa sisi, toa. Zingine weka"
  const besides = clauses.filter((clause) => !putsIn(clause, open));
  const unknown = clauses.filter((_, at) => !read[at]?.isKnown);
  const isWhole = !puts && places.length === 0;
  const said = besides.length > 1 ? ordersIn(isWhole ? words : besides.join(', '), open) : [];
  const left = said.length > 0 && said.every(isLineOrder) ? said : leftOfKind(unknown, open);
  if (places.length > 0 && left.length > 0) return [...left, PAID_BY + words];
  const ofLines = read.flatMap(({ orders }) => orders);
  // "Faini hatulipi sisi, itoe": alone, the last clause would be about nothing.
  const isMore = ofLines.length > 0 && said.length > ofLines.length;
  if ((puts || isMore) && said.some(isLineOrder)) return puts && said.every(isLineOrder) ? [...said, POST_ALL] : said;
  const rates = clauses.filter((clause) => rateFor(clause, open));
  const areOfAll = clauses.every((clause) => rates.includes(clause) || isOfFile(clause, open));
  if (rates.length > 0 && areOfAll && clauses.length + places.length > 1)
    return [...rates, ...(places.length > 0 ? [PAID_BY + words] : [])];

  const isAllKnown = read.every(({ isKnown }) => isKnown);
  const changesNone = read.every(({ isKnown, isReason }) => isKnown || isReason);
  const isOfAll = places.length === 1 && namesPayerOfAll(clauses.join(', '), open);
  const orders = [...ofLines, ...(isAllKnown || isOfAll ? daySaid(words, open) : [])];
  const isSaid = isAllKnown || (changesNone && (namesCosts(words, open) || isOfAll));
  if (places.length > 0) return isSaid ? [...orders, PAID_BY + words] : clauseByClause();
  if (!changesNone) return null;
  if (puts) return [...orders, POST_ALL];
  // A single order is read as said of its line.
  if (orders.length > 0) return clauses.length > 1 || ofLines.length === 0 ? orders : null;
  const isNamed = wordsIn(words).some((word) => namesOf(open).has(word) || costKindIn(word) !== null);
  return isAllKnown && isNamed && !beginsWithCommand(words) ? [] : null;
}
