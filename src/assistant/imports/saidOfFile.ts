import { currenciesIn } from '@/core/money/namedCurrency';
import { costKindIn } from '@/records/expenses/costKind';

import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { isPolite, readOpening } from '../reading/readAnswer';
import { dayPlacesIn } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { rateFor } from './dollarLines';
import type { ExpenseImportSession } from './importTypes';
import { isPutIn, readLineNumber, readSupplierCommand } from './importWords';
import { commandIn, ordersIn } from './lineCommand';
import { orderIn } from './lineOrder';
import { payerPlacesIn } from './linePayer';
import { STANDING } from './monthlyLines';
import { plateOfLine } from './routeResolution';
import { takesUp } from './takesUp';

export const POST_ALL = 'post zote';
/** Before the day that it tells of lines without any. */
export const OF_DAY = 'zote tarehe: ';
/** Before what a message says of the accounts that have paid. */
export const PAID_BY = 'zote malipo: ';

const CLAUSES = /[,;!?]\s*|\.(?=\s|$)|\s+(?:and|halafu|kisha|then)\s+/i;
const PUTS =
  /^(?:(?:tu|u|ni|mu)?(?:i|zi|ku)?(?:wek|ingiz|rekod|chapish|post|ingi)(?:a|e|i|ie|eni)|put|post|book|enter|record|save|add|include)$/;
/** They join, are polite, or point at the file and at what it holds. */
const OF_FILE =
  /^(?:na|ya|za|wa|la|kwa|ni|the|of|for|from|by|with|on|in|to|our|my|ours|yao|yetu|zetu|langu|yangu|their|kutoka|kwenye|mfumo|vitabu|books?|tu|just|only|leo|jana|wiki|mwezi|today|yesterday|week|month|hii|huu|hizi|hizo|hiyo|zile|ile|this|these|those|that|zote|yote|all|both|ones?|other|others|mpya|new|any|kila|each|every|per|moja|two|three|four|five|mbili|tatu|nne|tano|nisaidie|naomba|haraka|fine|fail[ie]|files?|sheets?|excel|orodha|list|karatasi|daftari|gharama|matumizi?|expenses?|costs?|magari|gari|malori|lori|trucks?|safari|trips?|invoices?|ankara|bills?|bili|statements?|akaunti|accounts?|paid|unpaid|pesa|(?:zi|i|tu)me(?:sha)?(?:lipwa|lipa|toka|tolewa)|(?:ni|tu)me(?:sha)?lipa|lipa|(?:i|zi)(?:lipwe|toke)|simu|phone|mpesa|ha(?:zi|i)ja\w+|ha(?:zi|i)po|zili\w+|missing|check|kagua|against|what|is|date|tarehe|monthly|fees?|ada|sh|tzs|shilingi|dola|usd)$/;
/** "Hizo zote" */
const ALL_OF_THEM = /^(?:hizo|hizi|zile|zote|yote|all|of|them|these|those|both)$/;
const FORBIDS =
  /\b(?:si|sio|siyo|not|isipokuwa|kasoro|ila|except|but|bila|without|usi\w+|tusi\w+|don'?t|kabla|before|baada|after|kesho|tomorrow|baadaye|later|if|ikiwa)\b/i;

const wordsIn = (text: string) => text.toLowerCase().match(/[\p{L}\d'-]+/gu) ?? [];

function namesOf({ fileName, supplierLabel = '', rows }: ExpenseImportSession): ReadonlySet<string> {
  const types = new Set(rows.map(({ expenseTypeLabel }) => expenseTypeLabel));
  return new Set(wordsIn([fileName, supplierLabel, ...types].join(' ')));
}

/** Does a clause speak of nothing but the file and what it holds? */
function isOfFile(clause: string, open: ExpenseImportSession): boolean {
  const known = namesOf(open);
  const kinds = new Set(open.rows.map(({ expenseTypeLabel }) => costKindIn(expenseTypeLabel)));
  return wordsIn(clause).every((word) => {
    const kind = costKindIn(word);
    return (
      OF_FILE.test(word) ||
      STANDING.test(word) ||
      PUTS.test(word) ||
      known.has(word) ||
      isPolite(word) ||
      (kind !== null && kinds.has(kind))
    );
  });
}

const TAKEN = /\b(?:(?:i|zi)(?:toke|tolewe|lipwe)|paid|taken|come|from)\b/i;

/** "Ya dola itoke kwenye salio lao": what it is worth in shillings stands in the review. */
function isOfDollars(clause: string, { rows }: ExpenseImportSession): boolean {
  const named = currenciesIn(clause);
  return (
    TAKEN.test(clause) && !/\d/.test(clause) && rows.some(({ file }) => file.currency && named.includes(file.currency))
  );
}

/** "Weka kwa kila gari", "add what is missing" */
function putsIn(clause: string, open: ExpenseImportSession): boolean {
  if (/\d/.test(clause) || FORBIDS.test(clause)) return false;
  const words = wordsIn(clause);
  const isOrder = words.some((word) => PUTS.test(word)) && isOfFile(clause, open);
  if (words.length > 1 && words.every((word) => ALL_OF_THEM.test(word))) return true;
  return isOrder || isPutIn(clause) || takesUp(clause, open) || isOfDollars(clause, open);
}

/** "Luku na toner ziache": the same for each that it names. */
function ordersOfBoth(clause: string, open: ExpenseImportSession): readonly string[] {
  const [, first = '', second = '', rest = ''] = /^(\S+(?: \S+)?) (?:na|and) (\S+) (.+)$/i.exec(clause) ?? [];
  const orders = [first, second].flatMap((name) => (name ? linesOrdered(`${name} ${rest}`, open) : []));
  return orders.length > 1 ? orders : [];
}

/** As `orderIn` says it. */
const IS_ORDER = /^(?:ruka|rudisha|idadi|lori|aina|tarehe|lita|jumla|bei|malipo|supplier|maelezo|ni gharama)\b/;

function linesOrdered(clause: string, open: ExpenseImportSession): readonly string[] {
  const orders = ordersIn(clause, open).map((order) => commandIn(order, open));
  return orders.every((order) => IS_ORDER.test(readLineNumber(order)?.rest ?? '')) ? orders : [];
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

/**
 * The orders in what a message says of all of the file: that it shall be booked, or what has paid it. Beside that it may
 * speak of single lines, or give a reason. None where it only says what the file is, null where it says something else.
 */
export function saidOfFile(words: string, open: ExpenseImportSession): readonly string[] | null {
  // "Post" may mean the one line that is shown, and "zote mbili" the lines that are asked about.
  if (!/\s/.test(words.trim()) || (open.heldEdit ?? open.heldWords)) return null;
  const { payers = [] } = open;
  const places = payerPlacesIn(words, payers);
  const plain = places.reduceRight((left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`, words);
  const clauses = plain
    .split(CLAUSES)
    .map((clause) => readOpening(clause).rest.trim())
    .filter(Boolean);
  const read = clauses.map((clause) => {
    const puts = putsIn(clause, open);
    const orders = puts
      ? []
      : ([ownersSaid(clause, open), typeSaid(clause, open), ordersOfBoth(clause, open)].find(
          ({ length }) => length > 0,
        ) ?? linesOrdered(clause, open));
    const isKnown = puts || orders.length > 0 || isOfFile(clause, open);
    return { puts, orders, isKnown, isReason: !/\d/.test(clause) && !FORBIDS.test(clause) };
  });
  const puts = read.some((each) => each.puts);
  // "Add what is missing" asks nothing.
  if (words.trim().endsWith('?') || (/\?/.test(words) && !puts) || (hasQuestionWord(words) && !puts)) return null;
  const pointed = pointedBefore(clauses, open);
  if (pointed.length > 0) return [...pointed, ...(puts ? [POST_ALL] : [])];
  if (clauses.length > 1 && clauses.every((clause) => rateFor(clause, open))) return clauses;
  const isPaid = places.length > 0 && read.every(({ isKnown }) => isKnown);
  const orders = read.flatMap((each) => each.orders);
  const areKnown = read.every(({ isKnown, isReason }) => isKnown || isReason);
  if (areKnown && !puts && clauses.length > 1 && orders.length > 0 && places.length === 0) return orders;
  const [day, another] = dayPlacesIn(words);
  const isUndated = open.rows.every(({ file }) => file.isUndated || file.expenseDate === day?.day);
  const isDated = day && !another && isUndated && read.every(({ isKnown }) => isKnown) && !beginsWithCommand(words);
  const ofDay = isDated && open.rows.some(({ file }) => file.expenseDate !== day.day) ? [OF_DAY + day.day] : [];
  const isNamed = wordsIn(words).some((word) => namesOf(open).has(word) || costKindIn(word) !== null);
  const isOnlyNamed =
    isNamed && read.every(({ isKnown }) => isKnown) && orders.length === 0 && !beginsWithCommand(words);
  if (isOnlyNamed && !isPaid && !puts && ofDay.length === 0) return [];
  if (!isPaid && (places.length > 0 || !(puts || ofDay.length > 0) || !areKnown)) return null;
  return [...orders, ...ofDay, isPaid ? PAID_BY + words : POST_ALL];
}
