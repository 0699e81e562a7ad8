import { costKindIn } from '@/records/expenses/costKind';

import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { readOpening } from '../reading/readAnswer';
import { dayPlacesIn } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { rateFor } from './dollarLines';
import type { ExpenseImportSession } from './importTypes';
import { readSupplierCommand } from './importWords';
import { commandIn, isLineOrder, ordersIn } from './lineCommand';
import { orderIn } from './lineOrder';
import { payerPlacesIn } from './linePayer';
import { plateOfLine } from './routeResolution';
import { isOfFile, LIMITS, namesOf, putsIn, wordsIn } from './wordsOfFile';

export const POST_ALL = 'post zote';
/** Before the day that it tells of lines without any. */
export const OF_DAY = 'zote tarehe: ';
/** What has paid that line alone */
const OF_ONE_LINE = /^mstari \d+ malipo [^,;]+$/i;
/** Before what a message says of the accounts that have paid. */
export const PAID_BY = 'zote malipo: ';

const CLAUSES = /[,;!?]\s*|\.(?=\s|$)|\s+(?:and|halafu|kisha|then)\s+/i;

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

/** "Ni za T 632 DFU", where lines have no truck; "supplier is Ulinzi". */
function ownersSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const supplier = readSupplierCommand(clause);
  if (supplier) return [`supplier ${supplier}`];
  const [plate, another] = platesIn(clause);
  if (!plate || another || !OF_TRUCK.test(clause.replace(plate, ''))) return [];
  return rows.flatMap((row, at) => (plateOfLine(row.file) ? [] : `mstari ${at + 1} lori ${plate}`));
}

const ARE = /^(?:(?:hizi|hizo|zote|yote|these|they|all)\s+)+(?:ni|are|zilikuwa|were)\s+(?:za\s+)?(.+)$/i;

/** "Hizi ni parking", where no line says what it is for. */
function typeSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const kind = ARE.exec(clause)?.[1] ?? '';
  const at = rows.findIndex(({ status }) => status === 'missing_type');
  return at >= 0 && costKindIn(kind) ? [`mstari ${at + 1} aina ${kind}`] : [];
}

/** "T 876 DPT is in Ndola. Drop that one": the only line that a truck points to, and what shall become of it. */
function pointedBefore(clauses: readonly string[], open: ExpenseImportSession): readonly string[] {
  const orders = clauses.flatMap((clause) => (platesIn(clause).length > 0 ? [] : (orderIn(clause) ?? [])));
  const [plate, another] = clauses.flatMap(platesIn);
  return orders[0] === 'ruka' && plate && !another ? linesOrdered(`${plate} ruka`, open) : [];
}

/** "Za Oktoba tu, si jumla" */
const NOT_TOTAL = /^(?:si|sio|siyo|not)\s+(?:the\s+)?(?:jumla|total)$/i;
const OF_COSTS = /\b(?:gharama|matumizi|expenses?|costs?|(?:zi|i)me(?:sha)?lipwa|paid)\b/i;

/** "Gharama za njiani, petty cash Dar", "parking na posho, …": it speaks of costs as the file has them, and asks for nothing. */
function namesCosts(words: string, { rows }: ExpenseImportSession): boolean {
  const kinds = new Set(rows.map(({ expenseTypeLabel }) => costKindIn(expenseTypeLabel)));
  const isOfKind = wordsIn(words).some((word) => costKindIn(word) !== null && kinds.has(costKindIn(word)));
  // "Matumizi ya petty cash" asks what it has paid.
  const isRequest = beginsWithCommand(words.replace(/^matumizi ya (?!petty|cash|akaunti)/i, ''));
  return (OF_COSTS.test(words) || isOfKind) && !isRequest;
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
  return { puts, orders, isKnown, isReason: NOT_TOTAL.test(clause) || (!/\d/.test(clause) && !LIMITS.test(clause)) };
}

/** "Hizi za jana", of lines to which nothing else has given a day. */
function daySaid(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const [named, another] = dayPlacesIn(words);
  if (!named || another || beginsWithCommand(words)) return [];
  const others = rows.filter(({ file }) => file.expenseDate !== named.day);
  return others.length > 0 && others.every(({ file }) => file.isUndated) ? [OF_DAY + named.day] : [];
}

/**
 * The orders in what a message says of all of the file: that it shall be booked, or what has paid it. Beside that it may
 * speak of single lines, or give a reason. None where it only says what the file is, null where it says something else.
 */
export function saidOfFile(words: string, open: ExpenseImportSession): readonly string[] | null {
  // "Post" may mean the one line that is shown, and "zote mbili" the lines that are asked about.
  if (!/\s/.test(words.trim()) || OF_ONE_LINE.test(words) || (open.heldEdit ?? open.heldWords)) return null;
  const places = payerPlacesIn(words, open.payers ?? []);
  const clauses = places
    .reduceRight((left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`, words)
    .split(CLAUSES)
    .map((clause) => readOpening(clause).rest.trim())
    .filter(Boolean);
  const read = clauses.map((clause) => readClause(clause, open));
  const puts = read.some((each) => each.puts);
  // "Any new ones? Add what is missing" asks nothing.
  if (words.trim().endsWith('?') || (!puts && (words.includes('?') || hasQuestionWord(words)))) return null;
  const pointed = pointedBefore(clauses, open);
  if (pointed.length > 0) return [...pointed, ...(puts ? [POST_ALL] : [])];
  if (clauses.length > 1 && clauses.every((clause) => rateFor(clause, open))) return clauses;

  const isAllKnown = read.every(({ isKnown }) => isKnown);
  const ofLines = read.flatMap(({ orders }) => orders);
  const orders = [...ofLines, ...(isAllKnown ? daySaid(words, open) : [])];
  const isSaid = isAllKnown || (read.every(({ isKnown, isReason }) => isKnown || isReason) && namesCosts(words, open));
  if (places.length > 0) return isSaid ? [...orders, PAID_BY + words] : null;
  if (!read.every(({ isKnown, isReason }) => isKnown || isReason)) return null;
  if (puts) return [...orders, POST_ALL];
  // A single order is read as said of its line.
  if (orders.length > 0) return clauses.length > 1 || ofLines.length === 0 ? orders : null;
  const isNamed = wordsIn(words).some((word) => namesOf(open).has(word) || costKindIn(word) !== null);
  return isAllKnown && isNamed && !beginsWithCommand(words) ? [] : null;
}
