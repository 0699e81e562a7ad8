import { readCostKind } from '@/records/expenses/costKind';

import { beginsWithCommand } from '../language/commandWords';
import { findNamedDays } from '../language/periodRanges';
import { isQuestionMessage } from '../language/questionChecks';
import { platesIn } from '../reading/readReplyPlate';
import { readReplyOpening } from '../reading/readYesOrNo';
import {
  hasOnlyImportWords,
  isBookFileRequest,
  LIMITING_WORDS,
  readImportNameWords,
  splitWords,
} from './bookFileRequest';
import { readSupplierCommand } from './importCommands';
import { readImportExchangeRate } from './importExchangeRates';
import type { ExpenseImportSession } from './importTypes';
import { convertToLineCommand, isLineCommand, splitLineCommands } from './lineCommand';
import { readCorrectionCommand } from './lineCorrections';
import { findPayerRanges } from './linePayer';
import { readLinePlate } from './routeResolution';

export const POST_ALL_COMMAND = 'post zote';
/** Beginning of a command that sets the date of all undated lines. */
export const DATE_COMMAND_PREFIX = 'zote tarehe: ';
/** Names the account that has paid a single line. */
const OF_ONE_LINE = /^mstari \d+ malipo [^,;]+$/i;
/** Beginning of a command that says which accounts have paid. */
export const PAYER_COMMAND_PREFIX = 'zote malipo: ';

const CLAUSES = /[,;!?]\s*|\.(?=\s|$)|\s+(?:and|halafu|kisha|then)\s+/i;

/** "Luku na toner ziache" (leave out Luku and toner) is an order for both. */
function ordersOfBoth(clause: string, open: ExpenseImportSession): readonly string[] {
  const [, first = '', second = '', rest = ''] = /^(\S+(?: \S+)?) (?:na|and) (\S+) (.+)$/i.exec(clause) ?? [];
  const orders = [first, second].flatMap((name) => (name ? linesOrdered(`${name} ${rest}`, open) : []));
  return orders.length > 1 ? orders : [];
}

function linesOrdered(clause: string, open: ExpenseImportSession): readonly string[] {
  const orders = splitLineCommands(clause, open).map((order) => convertToLineCommand(order, open));
  return orders.every((order) => isLineCommand(order)) ? orders : [];
}

const OF_TRUCK = /^(?:(?:zote|yote|hizi|hii|ni|za|ya|all|are|is|it'?s|these|this|for|of|lori|gari|truck)\b\s*)*\W*$/i;

/** "Ni za T 632 DFU" (they are for T 632 DFU) is about all lines without a truck. */
function ownersSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const supplier = readSupplierCommand(clause);
  if (supplier) return [`supplier ${supplier}`];
  const [plate, another] = platesIn(clause);
  if (!plate || another || !OF_TRUCK.test(clause.replace(plate, ''))) return [];
  return rows.flatMap((row, at) => (readLinePlate(row.file) ? [] : `mstari ${at + 1} lori ${plate}`));
}

const ARE = /^(?:(?:hizi|hizo|zote|yote|these|they|all)\s+)+(?:ni|are|zilikuwa|were)\s+(?:za\s+)?(.+)$/i;

/** "Hizi ni parking" (these are parking fees) is about lines without a type. */
function typeSaid(clause: string, { rows }: ExpenseImportSession): readonly string[] {
  const kind = ARE.exec(clause)?.[1] ?? '';
  const at = rows.findIndex(({ status }) => status === 'missing_type');
  return at >= 0 && readCostKind(kind) ? [`mstari ${at + 1} aina ${kind}`] : [];
}

/** "T 876 DPT is in Ndola. Drop that one" leaves out that truck's only line. */
function pointedBefore(clauses: readonly string[], open: ExpenseImportSession): readonly string[] {
  const orders = clauses.flatMap((clause) =>
    platesIn(clause).length > 0 ? [] : (readCorrectionCommand(clause) ?? []),
  );
  const [plate, another] = clauses.flatMap(platesIn);
  return orders[0] === 'ruka' && plate && !another ? linesOrdered(`${plate} ruka`, open) : [];
}

/** "Si jumla" (not the total) behind another order changes nothing. */
const NOT_TOTAL = /^(?:si|sio|siyo|not)\s+(?:the\s+)?(?:jumla|total)$/i;
const OF_COSTS = /\b(?:gharama|matumizi|expenses?|costs?|(?:zi|i)me(?:sha)?lipwa|paid)\b/i;

/** "Gharama za njiani, petty cash Dar" (costs on the road, petty cash Dar) describes the file and asks for nothing. */
function namesCosts(words: string, { rows }: ExpenseImportSession): boolean {
  const kinds = new Set(rows.map(({ expenseTypeLabel }) => readCostKind(expenseTypeLabel)));
  const isOfKind = splitWords(words).some((word) => readCostKind(word) !== null && kinds.has(readCostKind(word)));
  // "Matumizi ya petty cash" (expenses of petty cash) asks for a list.
  const isRequest = beginsWithCommand(words.replace(/^matumizi ya (?!petty|cash|akaunti)/i, ''));
  return (OF_COSTS.test(words) || isOfKind) && !isRequest;
}

interface Clause {
  readonly puts: boolean;
  readonly orders: readonly string[];
  readonly isKnown: boolean;
  /** The clause changes no line, so it may be a reason. */
  readonly isReason: boolean;
}

function readClause(clause: string, open: ExpenseImportSession): Clause {
  const puts = isBookFileRequest(clause, open);
  const ofSeveral = [ownersSaid, typeSaid, ordersOfBoth].map((read) => (puts ? [] : read(clause, open)));
  const orders = ofSeveral.find(({ length }) => length > 0) ?? (puts ? [] : linesOrdered(clause, open));
  const isKnown = puts || orders.length > 0 || hasOnlyImportWords(clause, open);
  return {
    puts,
    orders,
    isKnown,
    isReason: NOT_TOTAL.test(clause) || (!/\d/.test(clause) && !LIMITING_WORDS.test(clause)),
  };
}

/** "Hizi za jana" (these are from yesterday) is about undated lines. */
function daySaid(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const [day, another] = findNamedDays(words);
  if (!day || another || beginsWithCommand(words)) return [];
  const others = rows.filter(({ file }) => file.expenseDate !== day);
  return others.length > 0 && others.every(({ file }) => file.isUndated) ? [DATE_COMMAND_PREFIX + day] : [];
}

/**
 * The orders that a message gives for the whole file, such as to book it, or which account has paid. Empty if it only
 * describes the file, null if it is about something else.
 */
export function readFileCommands(words: string, open: ExpenseImportSession): readonly string[] | null {
  // "Post" may mean only the line on screen, and "zote mbili" (both) may answer which lines are meant.
  if (!/\s/.test(words.trim()) || OF_ONE_LINE.test(words) || (open.heldEdit ?? open.heldWords)) return null;
  const places = findPayerRanges(words, open.payers ?? []);
  const clauses = places
    .reduceRight((left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`, words)
    .split(CLAUSES)
    .map((clause) => readReplyOpening(clause).rest.trim())
    .filter(Boolean);
  const read = clauses.map((clause) => readClause(clause, open));
  const puts = read.some((each) => each.puts);
  // "Any new ones? Add what is missing" is an order, and not a question.
  if (words.trim().endsWith('?') || (!puts && (words.includes('?') || isQuestionMessage(words)))) return null;
  const pointed = pointedBefore(clauses, open);
  if (pointed.length > 0) return [...pointed, ...(puts ? [POST_ALL_COMMAND] : [])];
  if (clauses.length > 1 && clauses.every((clause) => readImportExchangeRate(clause, open))) return clauses;

  const isAllKnown = read.every(({ isKnown }) => isKnown);
  const ofLines = read.flatMap(({ orders }) => orders);
  const orders = [...ofLines, ...(isAllKnown ? daySaid(words, open) : [])];
  const isSaid = isAllKnown || (read.every(({ isKnown, isReason }) => isKnown || isReason) && namesCosts(words, open));
  if (places.length > 0) return isSaid ? [...orders, PAYER_COMMAND_PREFIX + words] : null;
  if (!read.every(({ isKnown, isReason }) => isKnown || isReason)) return null;
  if (puts) return [...orders, POST_ALL_COMMAND];
  // A single order for one line is handled as its correction.
  if (orders.length > 0) return clauses.length > 1 || ofLines.length === 0 ? orders : null;
  const isNamed = splitWords(words).some((word) => readImportNameWords(open).has(word) || readCostKind(word) !== null);
  return isAllKnown && isNamed && !beginsWithCommand(words) ? [] : null;
}
