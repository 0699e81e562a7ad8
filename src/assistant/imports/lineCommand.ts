import { memoizeByObject } from '@/core/json/memoizeByObject';
import { memoizeByText } from '@/core/text/memoizeByText';
import { readCostKind } from '@/records/expenses/costKind';

import { isQuestionMessage } from '../language/questionChecks';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { ANY_MONTH_PATTERN, readReplyDate } from '../reading/readReplyDate';
import { platesIn } from '../reading/readReplyPlate';
import { readReplyOpening } from '../reading/readYesOrNo';
import { replaceOrdinalsByLineNumbers } from '../uploads/lineOrdinals';
import {
  type AmbiguousLineCommand,
  findCommandForFewestLines,
  findCommandForOneLine,
  findMentionedLines,
  MIN_LINE_AMOUNT,
  type SpokenLine,
} from '../uploads/spokenLine';
import { readLineNumber, readPayerCommand, removeYesBeforeCorrection } from './importCommands';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  readOriginalFigures,
} from './importTypes';
import { truckReplyToCommand } from './likelyTruck';
import { readCorrectionCommand, readNewName } from './lineCorrections';
import { readSingleLineCommand } from './readSingleLineCommand';
import { isRowEdit } from './rowEdits';

const spokenLines = memoizeByObject(({ rows }: ExpenseImportSession): readonly SpokenLine[] =>
  rows.map(({ file, expenseTypeLabel, supplierLabel = '' }, at) => ({
    line: at + 1,
    words: [file.description, expenseTypeLabel, file.routeHint, supplierLabel, file.beside].join(' '),
    kind: readCostKind(expenseTypeLabel) ?? readCostKind(file.description),
    amount: file.total,
    truck: file.truckHint,
    day: file.expenseDate,
  })),
);

function isOpenAt({ rows }: ExpenseImportSession, line: number): boolean {
  const row = rows[line - 1];
  return row !== undefined && !isRowAlreadyPosted(row);
}

/** "Ni ya 402, sio 381" (it's for 402, not 381) means the file's only truck with "402" in its plate. */
function otherTruck(part: string, rows: ExpenseImportSession['rows']): string | null {
  const trucks = rows.flatMap(({ file }) => (platesIn(file.truckHint).length > 0 ? file.truckHint : []));
  const [only, another] = new Set(trucks.filter((truck) => truck.split(' ').includes(part.toUpperCase())));
  return only && !another ? `lori ${only}` : null;
}

/** The part of a plate in "ni DPT" (it's DPT). */
function readPlatePart(rest: string): string | undefined {
  const said = rest.replace(/\b(?:si|sio|siyo|not)\s+(?:ya\s+)?\w+\s*$/i, '').trim();
  return /^(?:ni|iwe|is)\s+(?:(?:ya|ile|the)\s+)*(?:t\s?)?(\d{3}|[a-z]{3})\W*$/i.exec(said)?.[1];
}

/** "876 ni DPT" (876 is DPT) completes an incomplete plate. */
function wholePlate(rest: string, row: ExpenseImportRow | undefined, rows: ExpenseImportSession['rows']) {
  const part = readPlatePart(rest);
  const written = /^(?:T\s?)?(\d{3}|[A-Z]{3})$/i.exec(row?.file.truckHint ?? '')?.[1];
  if (!part || !written || /\d/.test(part) === /\d/.test(written)) return part && otherTruck(part, rows);
  return `lori T ${/\d/.test(written) ? `${written} ${part}` : `${part} ${written}`.toUpperCase()}`;
}

/** "Ile ya Iringa ni Morogoro" (the one from Iringa is Morogoro) changes the supplier or the description. */
function renamed(rest: string, name: string, row: ExpenseImportRow | undefined): string | null {
  const newName = readNewName(rest);
  const old = name.split(' ').at(-1)?.toLowerCase();
  if (!row || !newName || !old) return null;
  if (row.supplierLabel?.toLowerCase().includes(old)) return `supplier ${newName}`;
  const { description } = row.file;
  if (readCostKind(newName)) return null;
  const at = description.toLowerCase().indexOf(old);
  if (row.file.beside?.toLowerCase().includes(old)) return `maelezo ${description} ${newName}`;
  return at < 0 ? null : `maelezo ${description.slice(0, at)}${newName}${description.slice(at + old.length)}`;
}

function changesNothing(order: string, { file, isSkipped }: ExpenseImportRow): boolean {
  return (
    order === `lori ${file.truckHint}` ||
    order === `tarehe ${file.expenseDate}` ||
    (order === 'ruka' && isSkipped === true)
  );
}

/** Tells whether the words can be an order for any line. Without this check, files of 3,000 lines freeze phones. */
const canBeOrder = memoizeByText((rest) =>
  [readPlatePart, readCorrectionCommand, readNewName].some((read) => read(rest)),
);

const orderOfLine = (open: ExpenseImportSession) => (rest: string, line: number, name: string) => {
  if (!canBeOrder(rest)) return null;
  const row = open.rows[line - 1];
  const order =
    wholePlate(rest, row, open.rows) ??
    readCorrectionCommand(rest, row && readOriginalFigures(row)) ??
    renamed(rest, name, row);
  return order && row && !changesNothing(order, row) ? order : null;
};

/** "Toa ile ya repair" (take out the repair) means the only repair, preferably one that isn't booked yet. */
function byWords(words: string, open: ExpenseImportSession): string | null {
  const lines = spokenLines(open);
  const orderOf = orderOfLine(open);
  return (
    findCommandForOneLine(
      words,
      lines.filter(({ line }) => isOpenAt(open, line)),
      orderOf,
    ) ?? findCommandForOneLine(words, lines, orderOf)
  );
}

/** "Parking ni 10,000" (parking is 10,000) is unclear if the file has several parking fees. */
export function findAmbiguousLineCommand(words: string, open: ExpenseImportSession): AmbiguousLineCommand | null {
  const said = readReplyOpening(removeYesBeforeCorrection(words)).rest;
  const isClear =
    isQuestionMessage(words) ||
    splitLineCommands(words, open)[0] !== words ||
    convertToLineCommand(words, open) !== words;
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line) && !open.rows[line - 1]?.isSkipped);
  return isClear ? null : findCommandForFewestLines(said, lines, orderOfLine(open));
}

const ONLY_POINTS = /\b(?:ni|ile|hiyo|ya|za|wa|the|one|it'?s|mstari|line|kwa|for)\b|[^\p{L}\d]+/giu;

/** The answer to which line is meant: "3", "ya Mbeya" (the one from Mbeya), "zote mbili" (both). */
function heldOrders(words: string, open: ExpenseImportSession): readonly string[] {
  const { heldEdit, heldWords, heldLines = [] } = open;
  if (!heldEdit && !heldWords) return [];
  /** The same words may mean another change for each line. */
  const orderFor = (line: number): readonly string[] => {
    const own = spokenLines(open).filter((each) => each.line === line);
    const order = heldWords ? findCommandForOneLine(heldWords, own, orderOfLine(open)) : `mstari ${line} ${heldEdit}`;
    return order ? [order] : [];
  };
  const number = /^(?:(?:ni|ya)\s+)?(?:(?:mstari|line|row)\s+)?(\d{1,5})$/i.exec(
    replaceOrdinalsByLineNumbers(words).trim(),
  )?.[1];
  if (number) return orderFor(Number(number));
  if (words.replace(ALL, '').replace(ONLY_POINTS, '') === '') return heldLines.flatMap(orderFor);
  const lines = spokenLines(open).filter(({ line }) => heldLines.includes(line));
  const named = findMentionedLines(words, lines).find((each) => each.rest.replace(ONLY_POINTS, '') === '');
  const [only, another] = named?.lines ?? [];
  return only !== undefined && another === undefined ? orderFor(only) : [];
}

export function mentionsImportLine(words: string, open: ExpenseImportSession): boolean {
  return findMentionedLines(words, spokenLines(open)).some(
    ({ isPointed }) => isPointed || PROHIBITION_WORDS.test(words),
  );
}

/** We never ignore a message that forbids something, such as "usiweke" (don't book). */
export const PROHIBITION_WORDS = /\b(?:usi(?!ku\b)\p{L}{3,}|tusi\p{L}{3,}|don'?t|do not|exclude)\b/iu;

const ONLY = /\b(?:tu|pekee|peke yake|only|just)\b/gi;
const BOOKS =
  /\b(?:weka|post|posti|chapisha|rekodi|book|za|ya|wa|ile|the|please|tafadhali|ones?|mbili|two|lines?|mistari|bado|ndio|ndiyo|ndo|ha(?:zi|i)po|ha(?:zi|i)ja\w+|zimebaki|missing|are|is)\b|[^\p{L}\d]+/giu;

const NUMBERS = [
  'two|mbili|miwili|2',
  'three|(?:mi)?tatu|3',
  'four|(?:mi)?nne|4',
  'five|(?:mi)?tano|5',
  'six|sita|6',
].map((names) => new RegExp(`\\bfirst (?:${names})\\b|\\b(?:${names}) (?:za|ya) kwanza\\b`, 'i'));

const EXCEPT =
  /^(?:[^\d,;.]*\s)?(?:isipokuwa|kasoro|except(?:\s+for)?|apart from|(?<=\b(?:zote|yote|hizi|everything|these|all(?:\s+of\s+them)?)\s+)(?:ila|bila|but(?:\s+not)?))\s+(.+)$/i;
const OUT = /^(?:futa|toa|ondoa|ruka|acha|usiweke|remove|delete|skip|drop|leave out)\b/i;

const AND = /\s*(?:,|&|\bna\b|\band\b)\s*/i;

/** The exceptions in a message: "the repair" in "everything except the repair". */
export const readExceptionText = (words: string): string | undefined =>
  EXCEPT.exec(removeYesBeforeCorrection(words))?.[1];

/** Leaves out excluded lines: "futa mistari miwili ya kwanza" (delete the first two lines). */
function withoutThese(words: string, open: ExpenseImportSession): readonly string[] {
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line) && !open.rows[line - 1]?.isSkipped);
  const skip = (line: number) => `mstari ${line} ruka`;
  const count = OUT.test(words) ? NUMBERS.findIndex((first) => first.test(words)) + 2 : 0;
  if (count > 1) return lines.slice(0, count).map(({ line }) => skip(line));
  const named = (readExceptionText(words)?.split(AND) ?? []).map((part) =>
    findMentionedLines(part, lines).find(({ rest }) => rest.replace(BOOKS, '') === ''),
  );
  return named.every(Boolean) ? named.flatMap((each) => each?.lines.map(skip) ?? []) : [];
}

/** Commands that make sense for several lines. */
const SHARED = /^(?:tarehe|lori|supplier|malipo|ruka|rudisha)\b/;

/** "Posho zote usiweke" (don't book any allowances) is about all lines of a kind, truck or day. */
function ofTheseLines(words: string, open: ExpenseImportSession): readonly string[] {
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line));
  const areAll = ALL.test(words);
  const said = words.replace(ALL, ' ');
  const orders = findMentionedLines(said, lines).flatMap(({ lines: named, name, rest, isPointed }) => {
    const isGroup =
      areAll || (isPointed && !readMentionedAmounts(name).some(({ value }) => (value ?? 0) >= MIN_LINE_AMOUNT));
    const order = isGroup && named.length > (areAll ? 0 : 1) ? readCorrectionCommand(rest) : null;
    return order && SHARED.test(order) ? [{ named, order }] : [];
  });
  const [only, another] = orders;
  return only && !another ? only.named.map((line) => `mstari ${line} ${only.order}`) : [];
}

const PUTS = /^(?:(?:weka|ingiza|rekodi|chapisha|posti?|put|enter|book|add)\b\s*)+/i;

const MONTH = new RegExp(`\\b(?:${ANY_MONTH_PATTERN})\\b`, 'gi');
const BESIDE_MONTH = /\b(?:mwezi|month|of|for|(?:si|sio|not) (?:the )?(?:jumla|total))\b/gi;

/** The lines in "za Oktoba tu" (only those of October). */
function linesOfMonth(words: string, { rows }: ExpenseImportSession): readonly number[] {
  const [month, another] = words.match(MONTH) ?? [];
  const rest = words.replace(MONTH, ' ').replace(ONLY, ' ').replace(BESIDE_MONTH, ' ').replace(BOOKS, '');
  const day = month && !another && rest === '' ? readReplyDate(`1 ${month}`) : null;
  return day ? rows.flatMap(({ file }, at) => (file.expenseDate.slice(5, 7) === day.slice(5, 7) ? at + 1 : [])) : [];
}

/** "Weka za tarehe 17 tu" (book only those of the 17th) leaves out all other lines. */
function onlyThese(words: string, open: ExpenseImportSession): readonly string[] {
  const isOfKind = PUTS.test(words) && ALL.test(words);
  if (words.search(ONLY) < 0 && !isOfKind) return [];
  const count = NUMBERS.findIndex((first) => first.test(words)) + 2;
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line) && !open.rows[line - 1]?.isSkipped);
  if (count > 1) return lines.slice(count).map(({ line }) => `mstari ${line} ruka`);
  const ofMonth = linesOfMonth(words, open);
  if (ofMonth.length > 0) {
    const others = lines.filter(({ line }) => !ofMonth.includes(line));
    return others.length > 0 ? others.map(({ line }) => `mstari ${line} ruka`) : ['post zote'];
  }
  const [named] = findMentionedLines(words.replace(ONLY, ' ').replace(isOfKind ? ALL : /$^/, ' '), lines).filter(
    ({ rest }) => rest.replace(BOOKS, '') === '',
  );
  // "Toll tu ndo hazipo" (only the tolls are missing) may name all lines that are left.
  if (named && named.lines.length === lines.length) return ['post zote'];
  return named ? lines.flatMap(({ line }) => (named.lines.includes(line) ? [] : `mstari ${line} ruka`)) : [];
}

/** The supplier in "hii ya Ulinzi Escort Services ni mstari 1 tu" (only line 1 is from Ulinzi Escort Services). */
const WHOSE =
  /^(?:(?:hii|hiyo)\s+)?(?:(?:ni\s+)?(?:ya|za)\s+(?:supplier\s+|msambazaji\s+)?|(?:supplier|msambazaji)\s+(?:ni\s+)?)([a-z][^\d,;]+?)\s+(?:(?:ni|iwe)(?:\s+(?:ya|wa|kwa))?|kwa)\s+(?:mstari|line|row)\s+(\d{1,5})(?:\s+(?:tu|pekee|peke yake|only))?\W*$/i;
/** "Namba 3 siyo …" (number 3 isn't …) is about line 3. */
const NUMBERED = /^(?:namba|number|no\.?|#)\s*(?=\d{1,3}\s+\p{L})/iu;
const OWNER = /^(?:ni|iwe)\s+(?:ya|wa)\s+(?!supplier\b|msambazaji\b)([a-z][^\d,;]+)$/i;

/** "Weka ya 748 tu" (book only 748) is about a truck, because the file has fewer lines. */
function withNumbers(words: string, { rows }: ExpenseImportSession): string {
  const numbered = replaceOrdinalsByLineNumbers(words);
  const lines = numbered.match(/(?<=\bmstari )\d+/g) ?? [];
  return lines.some((line) => Number(line) > rows.length) ? words : numbered;
}

/**
 * Turns a message into a command: "subiri, ya pili iwe 30,000" (wait, the second should be 30,000) into "mstari 2 jumla
 * 30,000" (line 2, total 30,000).
 */
export function convertToLineCommand(words: string, open: ExpenseImportSession): string {
  const plain = removeYesBeforeCorrection(words);
  if (isQuestionMessage(plain)) return plain;
  const said = readReplyOpening(plain).rest;
  const numbered = withNumbers(said, open).replace(NUMBERED, 'mstari ');
  const [, supplier, ofLine] = WHOSE.exec(numbered) ?? [];
  if (supplier) return `mstari ${ofLine} supplier ${supplier}`;
  const line = readLineNumber(numbered);
  const asSaid = plain === words ? withNumbers(plain, open) : plain;
  if (!line) {
    return truckReplyToCommand(said, open) ?? byWords(said, open) ?? readSingleLineCommand(words, said, open) ?? asSaid;
  }
  if (!line.rest) return asSaid;
  // While we ask for the type, "ni ya parking" (it's for parking) names the type, and otherwise the supplier.
  const row = open.rows[line.line - 1];
  const owner = row?.expenseTypeId ? OWNER.exec(line.rest)?.[1] : undefined;
  return `mstari ${line.line} ${owner ? `supplier ${owner}` : (readCorrectionCommand(line.rest, row && readOriginalFigures(row)) ?? line.rest)}`;
}

/** "Hapana, T 221 DVF usiweke" (no, don't book T 221 DVF) names a truck, so it doesn't end the import. */
export function mentionsLineOrPlate(words: string): boolean {
  return (
    /\b(?:mstari|mistari|line|row)\s*#?\d/i.test(replaceOrdinalsByLineNumbers(words)) || platesIn(words).length > 0
  );
}

const ALL =
  /\b(?:kwa\s+|for\s+|ya\s+|za\s+)?(?:(?:mistari|lines)\s+)?(?:zote|yote|all(?:\s+of\s+them|\s+lines)?|both)(?:\s+(?:mbili|tatu|nne|tano|two|three|four))?\b/i;

/** "Bei ni 3,060 kwa zote mbili" (the price is 3,060 for both) changes all lines that aren't booked yet. */
function ofAllLines(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const order = ALL.test(words) ? readCorrectionCommand(words.replace(ALL, ' ')) : null;
  if (!order || !(isRowEdit(order) || readPayerCommand(order))) return [];
  return rows.flatMap((row, at) => (isRowAlreadyPosted(row) || row.isSkipped ? [] : `mstari ${at + 1} ${order}`));
}

const CORRECTS =
  /^(?:(?:hapana|no|samahani|sorry|pole|ah|oh|oops)[\s,.!]+)+(?:(?:ni|it'?s|it was|ilikuwa)\s+)?(\d[\d,.]*\d|\d)(?:\s+(?:(?:ilikuwa|ndiyo|ndio|ni|was|is)\s+)?(?:sahihi|right|correct))?\W*$/i;

/** "Hapana samahani, 520 ilikuwa sahihi" (no, sorry, 520 was right) changes the last figure again. */
function corrected(words: string, { lastOrder }: ExpenseImportSession): readonly string[] {
  const figure = CORRECTS.exec(words)?.[1];
  return figure && lastOrder ? [lastOrder.replace(/\d[\d,.]*$/, figure)] : [];
}

/** The commands that `readCorrectionCommand` returns. */
const ORDER = /^(?:ruka|rudisha|idadi|lori|aina|tarehe|lita|jumla|bei|malipo|supplier|maelezo|ni gharama)\b/;

/** "Mstari 2 wamekosea namba" (the number in line 2 is wrong) isn't a command. */
export function isLineCommand(command: string): boolean {
  return ORDER.test(readLineNumber(command)?.rest ?? '');
}

const CLAUSES =
  /[,;.]\s+(?:(?:na|and|lakini|but|halafu|kisha|then)\s+)?|\s+(?:na|and|lakini|but|halafu|kisha|then)\s+/i;

/** Splits "mstari 2 ni 25,000 na mstari 3 usiweke" (line 2 is 25,000, and don't book line 3) into two orders. */
export function splitLineCommands(words: string, open: ExpenseImportSession): readonly string[] {
  const several = [
    heldOrders(words, open),
    corrected(words, open),
    withoutThese(words, open),
    onlyThese(words, open),
    ofTheseLines(words, open),
    ofAllLines(words, open),
  ].find(({ length }) => length > 0);
  if (several) return several;
  const orders = words.split(CLAUSES).map((part) => convertToLineCommand(part, open));
  const isOrder = (order: string) => Boolean(readLineNumber(order)?.rest);
  if (orders.length < 2 || !orders.some(isOrder)) return [words];
  // Clauses with a figure stay even if we don't understand them, so that the reply can say so.
  const told = orders.filter((order) => isOrder(order) || (/\d/.test(order) && !/^(?:si|sio|siyo|not)\b/i.test(order)));
  return told.length > 1 ? told : [words];
}
