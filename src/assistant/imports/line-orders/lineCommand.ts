import { rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { officeSaid } from '@/assistant/imports/cost-kinds/officeCosts';
import {
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
  rowOf,
  writtenCurrency,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { readLineNumber, readPayerCommand, withoutHalfYes } from '@/assistant/imports/importWords';
import { addsToFile } from '@/assistant/imports/split-join/addedCosts';
import { lineOfLikelyTruck } from '@/assistant/imports/trucks/likelyTruck';
import { plateOfLine, routeById } from '@/assistant/imports/trucks/routeResolution';
import { putsIn } from '@/assistant/imports/whole-file/wordsOfFile';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { forbidsTwice } from '@/assistant/uploads/line-orders/goAhead';
import { linesAlone, linesLeft, type SortedLines, sortedLines } from '@/assistant/uploads/line-orders/sortedLines';
import { asksOfLines, hearClauses, type ListReader, SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber, withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { orderOfNumbered, readerOfLines } from '@/assistant/uploads/which-line/readerOfLines';
import {
  commandForLine,
  LEAST_AMOUNT,
  linesNamedIn,
  orderForSome,
  type SpokenLine,
  type UnclearOrder,
} from '@/assistant/uploads/which-line/spokenLine';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { IS_THERE, orderIn } from './orderInWords';
import { orderOfLine, orderOfOnlyLine } from './orderOfLine';
import { isRowEdit, readRowEdit } from './readRowEdit';
import { isSaidAgain } from './saidAgain';

export function spokenLines({ rows, routesCatalog }: ExpenseImportSession): readonly SpokenLine[] {
  return rows.map((row, at) => {
    const { file, expenseTypeLabel, supplierLabel = '', routeId, dollars } = row;
    const kind = costKindIn(expenseTypeLabel) ?? costKindIn(file.description);
    return {
      line: lineAt(rows, at),
      words: [
        ...[file.description, expenseTypeLabel, file.routeHint, supplierLabel, file.beside, file.letterhead],
        // "DUMU - JENERETA", where others have their truck
        plateOfLine(file) ? '' : file.truckHint,
        fieldText(routeId && routeById(routesCatalog, routeId)?.driver_name),
      ].join(' '),
      kind,
      amount: file.total,
      dollars: dollars?.total ?? (file.currency === 'USD' ? file.total : undefined),
      currency: writtenCurrency(row),
      ...(kind === 'fuel' && { litres: file.qty }),
      truck: file.truckHint,
      trailer: file.trailerHint,
      day: file.expenseDate,
      number: file.documentNumber,
    };
  });
}

/** The lines that are still to be booked and that a text names, as few as it can mean. */
export function linesMeant(words: string, open: ExpenseImportSession): readonly number[] {
  const named = linesNamedIn(words, waitingIn(open)).filter(({ isPointed }) => isPointed);
  return named.toSorted((a, b) => a.lines.length - b.lines.length)[0]?.lines ?? [];
}

/** "Pancha hazikuwepo" tells of all lines that have that word, or are of that kind. */
export function linesToldOf(words: string, open: ExpenseImportSession): readonly number[] {
  const waiting = waitingIn(open);
  const [fewest] = linesNamedIn(words, waiting).toSorted((a, b) => a.lines.length - b.lines.length);
  return fewest && fewest.lines.length < waiting.length ? fewest.lines : [];
}

/** The same of the lines at some places, whatever the others say. */
export function linesToldAmong(words: string, open: ExpenseImportSession, places: readonly number[]) {
  const rows = open.rows.map((row, at) => (places.includes(at) ? row : { ...row, isSkipped: true as const }));
  return linesToldOf(words, { ...open, rows });
}

/** "Posho ya T 379 DMG tuliweka jana", where the books have it: whatever else is said of it, nothing is booked again. */
export function linesInBooks(words: string, open: ExpenseImportSession): readonly number[] {
  const named = linesNamedIn(words, spokenLines(open)).filter(({ isPointed }) => isPointed);
  const [best] = named.toSorted((a, b) => a.lines.length - b.lines.length);
  return best?.lines.every((line) => !isOpenAt(open, line)) && !/\d/.test(best.rest) ? best.lines : [];
}

function isOpenAt({ rows }: ExpenseImportSession, line: number): boolean {
  const row = rowOf(rows, line);
  return row !== undefined && !isRowAlreadyPosted(row);
}

/** "Toa ile ya repair", "ya T 977 DCF ni 30,000": the only line that says so, first of those that are still to be booked. */
function byWords(words: string, open: ExpenseImportSession): string | null {
  const lines = spokenLines(open);
  const orderOf = orderOfLine(open);
  return (
    commandForLine(
      words,
      lines.filter(({ line }) => isOpenAt(open, line)),
      orderOf,
    ) ?? commandForLine(words, lines, orderOf)
  );
}

/** "Parking ni 10,000" where several lines are parking. */
export function unclearOrder(words: string, open: ExpenseImportSession): UnclearOrder | null {
  const said = readOpening(withoutHalfYes(words)).rest;
  const isClear = asksOfLines(words) || ordersIn(words, open)[0] !== words || commandIn(words, open) !== words;
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line) && !rowOf(open.rows, line)?.isSkipped);
  return isClear ? null : orderForSome(said, lines, orderOfLine(open));
}

const ONLY_POINTS = /\b(?:ni|ile|hiyo|ya|za|wa|the|one|it'?s|mstari|line|kwa|for)\b|[^\p{L}\d]+/giu;

/** What was held back until its line is named: "3", "ya Mbeya", "zote mbili". */
function heldOrders(words: string, open: ExpenseImportSession): readonly string[] {
  const { heldEdit, heldWords, heldLines = [] } = open;
  if (!heldEdit && !heldWords) return [];
  /** What was said may mean something else of each line. */
  const orderFor = (line: number): readonly string[] => {
    const own = spokenLines(open).filter((each) => each.line === line);
    const order = heldWords ? commandForLine(heldWords, own, orderOfLine(open)) : `mstari ${line} ${heldEdit}`;
    return order ? [order] : [];
  };
  const number = /^(?:(?:ni|ya)\s+)?(?:(?:mstari|line|row)\s+)?(\d{1,5})$/i.exec(withLineNumbers(words).trim())?.[1];
  if (number) return orderFor(Number(number));
  if (words.replace(ALL, '').replace(ONLY_POINTS, '') === '') return heldLines.flatMap(orderFor);
  const lines = spokenLines(open).filter(({ line }) => heldLines.includes(line));
  const named = linesNamedIn(words, lines).find((each) => each.rest.replace(ONLY_POINTS, '') === '');
  const [only, another] = named?.lines ?? [];
  return only !== undefined && another === undefined ? orderFor(only) : [];
}

/** Does the text speak of a line of the list, whatever it says of it? */
export function speaksOfLine(words: string, open: ExpenseImportSession): boolean {
  return linesNamedIn(words, spokenLines(open)).some(({ isPointed }) => isPointed || FORBIDS.test(words));
}

/** "T 402 DAB ya lita 150 dereva alilipa": whatever it says, it is one of these lines. */
export const surelyNamesLine = (words: string, open: ExpenseImportSession) =>
  linesNamedIn(words, waitingIn(open)).some(({ isSure }) => isSure);

/** What is not to be done must never go by unheard. */
export const FORBIDS = /\b(?:usi(?!ku\b)\p{L}{3,}|tusi\p{L}{3,}|don'?t|do not|exclude)\b/iu;

/** Those that would be booked now. */
export const waitingIn = (open: ExpenseImportSession) =>
  spokenLines(open).filter(({ line }) => isOpenAt(open, line) && !rowOf(open.rows, line)?.isSkipped);

/** The lines that are all that words name, unless these are all that there are. */
export function someNamed(words: string, open: ExpenseImportSession): readonly number[] {
  const waiting = waitingIn(open);
  const lines = linesAlone(words, waiting);
  return lines.length < waiting.length ? lines : [];
}

/** "Everything except the repair", "weka za tarehe 17 tu, nyingine ngoja" */
export function sortedIn(words: string, open: ExpenseImportSession): SortedLines | null {
  const sorted = sortedLines(words, {
    lines: waitingIn(open),
    meansAll: (clause) => putsIn(clause, open),
    commandFor(clause) {
      const command = commandIn(clause, open);
      return isLineOrder(command) ? command : null;
    },
  });
  const isChoice = sorted !== null && sorted.now !== 'all' && sorted.now.length > 0;
  return isChoice && addsToFile(words) ? { ...sorted, now: [], unknown: [words] } : sorted;
}

/** As commands, the lines that an order leaves out. */
export function skipsIn(sorted: SortedLines, open: ExpenseImportSession): readonly string[] {
  return linesLeft(sorted, waitingIn(open)).map((line) => `mstari ${line} ruka`);
}

/** "Futa mistari miwili ya kwanza", "weka parking zote": the others are left out. */
function chosenIn(words: string, open: ExpenseImportSession): readonly string[] {
  const sorted = sortedIn(words, open);
  if (!sorted || sorted.unknown.length + sorted.told.length > 0) return [];
  const skips = skipsIn(sorted, open);
  // "Toll tu ndo hazipo" may be all that is left.
  return skips.length > 0 || sorted.now === 'all' ? skips : ['post zote'];
}

/** What several lines may have in common. */
const SHARED = /^(?:tarehe|lori|supplier|malipo|ruka|rudisha)\b/;

const NUMBERED_LINES = new RegExp(
  wrapped`
    \b(?:mistari|mstari|lines?|rows?)\s+(?:(?:ya|wa|namba|numbers?|no\.?)\s+)*(
      \d{1,3}
      (?:(?:\s*(?:,|&)\s*|\s+(?:na|and)\s+|\s*,\s*(?:na|and)\s+)(?:(?:ya|wa|mstari|line)\s+)*\d{1,3}(?![\d,.]*\d))+
    )(?=[\s.,!]|$)
  `,
  'i',
);

/** "Mstari 7 na 10 zifute": the same of each. */
function ofNumberedLines(words: string, { rows }: ExpenseImportSession): readonly string[] {
  const [named, numbers = ''] = NUMBERED_LINES.exec(words) ?? [];
  const lines = numbers.match(/\d+/g) ?? [];
  const order = named && lines.every((line) => rowOf(rows, Number(line))) ? orderIn(words.replace(named, ' ')) : null;
  return order ? lines.map((line) => `mstari ${line} ${order}`) : [];
}

/** "T 321 DVG iweke tarehe 16", "posho zote usiweke": all lines of that truck, day or kind. */
function ofTheseLines(words: string, open: ExpenseImportSession): readonly string[] {
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line));
  const areAll = ALL.test(words);
  // "Parking ya T 103 DQC iache" has more words for one of them.
  if (!areAll && byWords(words, open)) return [];
  const said = words.replace(ALL, ' ');
  const orders = linesNamedIn(said, lines).flatMap(({ lines: named, name, rest, isPointed }) => {
    const isGroup = areAll || (isPointed && !readNamedAmounts(name).some(({ value }) => (value ?? 0) >= LEAST_AMOUNT));
    const order = isGroup && named.length > (areAll ? 0 : 1) ? orderIn(rest) : null;
    return order && (areAll || SHARED.test(order)) ? [{ named, order }] : [];
  });
  const [only, another] = orders;
  return only && !another ? only.named.map((line) => `mstari ${line} ${only.order}`) : [];
}

/** "Hii ya Ulinzi Escort Services ni mstari 1 tu": the supplier of that line. */
const WHOSE = new RegExp(
  wrapped`
    ^(?:(?:hii|hiyo)\s+)?
    (?:(?:ni\s+)?(?:ya|za)\s+(?:supplier\s+|msambazaji\s+)?|(?:supplier|msambazaji)\s+(?:ni\s+)?)([a-z][^\d,;]+?)\s+
    (?:(?:ni|iwe)(?:\s+(?:ya|wa|kwa))?|kwa)\s+(?:mstari|line|row)\s+(\d{1,5})(?:\s+(?:tu|pekee|peke yake|only))?\W*$
  `,
  'i',
);
/** "Namba 3 siyo …" */
const NUMBERED = /^(?:namba|number|no\.?|#)\s*(?=\d{1,3}\s+\p{L})/iu;
const OWNER = /^(?:ni|iwe)\s+(?:ya|wa)\s+(?!supplier\b|msambazaji\b)([a-z][^\d,;]+)$/i;

/** "Weka ya 748 tu" is about a truck: so many lines there aren't. */
function withNumbers(words: string, { rows }: ExpenseImportSession): string {
  const numbered = withLineNumbers(words);
  const lines = numbered.match(/(?<=\bmstari )\d+/g) ?? [];
  return lines.some((line) => !rowOf(rows, Number(line))) ? words : numbered;
}

/** "Bei ya 977 ni hiyo hiyo 3080": as on other lines. */
const THE_SAME = /(?<!\p{L})(?:hiyo ?hiyo|ile ?ile|vile ?vile|the same),?\s+(?=\d)/iu;

/**
 * What a reply orders of the import: "subiri, ya pili iwe 30,000" is "mstari 2 jumla 30,000". A bare figure is what the line
 * shall cost.
 */
export function commandIn(words: string, open: ExpenseImportSession): string {
  const plain = withoutHalfYes(words).replace(THE_SAME, '');
  if (asksOfLines(plain)) return plain;
  const said = readOpening(plain).rest;
  const numbered = withNumbers(said, open).replace(NUMBERED, 'mstari ');
  const [, supplier, ofLine] = WHOSE.exec(numbered) ?? [];
  if (supplier) return `mstari ${ofLine} supplier ${supplier}`;
  const line = readLineNumber(numbered);
  const asSaid = plain === words ? withNumbers(plain, open) : plain;
  if (!line) {
    const byName = lineOfLikelyTruck(said, open) ?? byWords(said, open) ?? orderOfOnlyLine(words, said, open);
    const inside = byName ? null : readerOfLines(spokenLines(open), orderOfLine(open)).orderOfLine(said);
    return byName ?? (inside ? `mstari ${inside.line} ${inside.order}` : asSaid);
  }
  if (!line.rest) return asSaid;
  // While its type is asked for, "ni ya parking" answers that.
  const row = rowOf(open.rows, line.line);
  const owner = row?.expenseTypeId ? OWNER.exec(line.rest)?.[1] : undefined;
  if (owner) return `mstari ${line.line} supplier ${owner}`;
  const named = spokenLines(open).find((each) => each.line === line.line);
  const order = orderIn(line.rest, row && writtenFigures(row)) ?? orderOfNumbered(line.rest, named, orderOfLine(open));
  return `mstari ${line.line} ${order ?? line.rest}`;
}

/** Whoever names a line or a truck means that, and ends nothing: "hapana, T 221 DVF usiweke". */
export function namesLine(words: string): boolean {
  return namesLineNumber(words) || platesIn(words).length > 0;
}

/** "Zile za SO-0119 na SO-0123 ni oda za store, tayari zipo": whatever else they are called. */
function ofThoseThere(words: string, open: ExpenseImportSession): readonly string[] {
  const named = words.replace(IS_THERE, '');
  const name = named.replace(/\s+(?:ni|are|is|were|was)\s.*$/i, '');
  const lines = named === words ? [] : linesAlone(name, spokenLines(open));
  return lines.length > 1 ? lines.map((line) => `mstari ${line} ruka`) : [];
}

/** "… nadhani tuliweka jana, angalia" */
const MAY_BE_THERE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|ni)(?:li|me)(?:sha)?(?:i|zi)?(?:wek|ingiz|rekod|post|lip)\p{L}+|
      (?:we|i)(?: have| had)? (?:already )?(?:booked|entered|recorded|posted|paid)|
      (?:tayari\s+)?(?:zi|i|ya)(?:(?:me|li)(?:sha)?(?:ingi|wek|rekod|post|andik)\p{L}+|po|mo|ko)|
      (?:are|is|were|was|have been|has been) (?:already )?(?:in|there|booked|entered|recorded|posted)
    )(?!\p{L})
  `,
  'iu',
);
const SUPPOSES =
  /(?<!\p{L})(?:nadhani|naona|nafikiri|nahisi|labda|huenda|i (?:think|guess|believe)|maybe|probably)(?!\p{L})/giu;

/** "Mbili za kwanza nadhani ziliingia tayari, angalia usirudie": lines by their place, where the books have them. */
function placesInBooks(words: string, open: ExpenseImportSession): readonly number[] {
  const [told = '', ...others] = words.split(/[,;.]\s+/);
  const name = told.slice(0, MAY_BE_THERE.exec(told)?.index ?? 0).replace(SUPPOSES, ' ');
  const lines = others.every(forbidsTwice) ? linesAlone(name, spokenLines(open)) : [];
  return lines.every((line) => !isOpenAt(open, line)) ? lines : [];
}

/** Where the books have it, that is so, and nothing is left to do. */
function ofOneThere(words: string, open: ExpenseImportSession): readonly string[] {
  if (!MAY_BE_THERE.test(words) || asksOfLines(words)) return [];
  const placed = placesInBooks(words, open);
  const lines = placed.length > 0 ? placed : linesInBooks(words, open);
  return lines.length > 0 ? [`ruka mstari ${lines.join(', ')}`] : [];
}

const ALL =
  /\b(?:kwa\s+|for\s+|ya\s+|za\s+)?(?:(?:mistari|lines)\s+)?(?:zote|yote|wote|all(?:\s+of\s+them|\s+lines)?|both)(?:\s+(?:mbili|tatu|nne|tano|two|three|four))?\b/i;

const isOpen = (row: ExpenseImportSession['rows'][number]) => !isRowAlreadyPosted(row) && !row.isSkipped;

/** A station's form, which has only litres: whatever price is told is that of all. */
function lacksPrices({ rows }: ExpenseImportSession): boolean {
  const open = rows.filter(isOpen);
  return open.length > 0 && open.every(({ file: { qty, total, doubt } }) => doubt === 'amount' && qty > 1 && !total);
}

/** "Bei ni 3,060 kwa zote mbili": the same of every line that is still to be booked. */
function ofAllLines(words: string, open: ExpenseImportSession): readonly string[] {
  const { rows } = open;
  const said = words.replace(ALL, ' ');
  const told = orderIn(said);
  const isOfAll = said !== words || (lacksPrices(open) && (readRowEdit(told ?? '')?.unitPrice ?? 0) > 0);
  const order = isOfAll ? told : null;
  // "Parking zote" are some of them.
  if (linesNamedIn(said, spokenLines(open)).some(({ lines }) => lines.length < rows.length)) return [];
  if (!order || !(isRowEdit(order) || readPayerCommand(order))) return [];
  return rows.flatMap((row, at) => (isOpen(row) ? `mstari ${lineAt(rows, at)} ${order}` : []));
}

const CORRECTS = new RegExp(
  wrapped`
    ^(?:(?:hapana|no|samahani|sorry|pole|ah|oh|oops)[\s,.!]+)+(?:(?:ni|it'?s|it was|ilikuwa)\s+)?(\d[\d,.]*\d|\d)
    (?:\s+(?:(?:ilikuwa|ndiyo|ndio|ni|was|is)\s+)?(?:sahihi|right|correct))?\W*$
  `,
  'i',
);

const SAYS_NO = /^\W*(?:hapana|no|samahani|sorry|pole|ah|oh|oops|subiri|wait)(?!\p{L})/iu;

/** "Hapana samahani, 520 ilikuwa sahihi", "hapana, nimepata sms yao, 130": the figure that was just changed. */
function corrected(words: string, open: ExpenseImportSession): readonly string[] {
  const { lastOrder } = open;
  const [opening = '', ...clauses] = words.split(/[,;.!]\s+/);
  const last = clauses.pop() ?? '';
  const told = [opening, ...clauses].join(', ');
  const isOfLast = !/\d/.test(told) && linesMeant(told, open).length === 0 && !FORBIDS.test(told);
  const said = isOfLast && SAYS_NO.test(opening) ? `hapana, ${last}` : words;
  const figure = CORRECTS.exec(said)?.[1];
  return figure && lastOrder ? [lastOrder.replace(/\d[\d,.]*$/, figure)] : [];
}

/** As `orderIn` says it. */
const ORDER = /^(?:ruka|rudisha|idadi|lori|aina|tarehe|lita|jumla|bei|malipo|supplier|maelezo|ni gharama)\b/;

/** "Mstari 2 wamekosea namba" tells of a line, and orders nothing. */
export function isLineOrder(command: string): boolean {
  return ORDER.test(readLineNumber(command)?.rest ?? '');
}

function readerOf(open: ExpenseImportSession): ListReader {
  const lines = spokenLines(open).filter(({ line }) => isOpenAt(open, line));
  return {
    ...readerOfLines(lines, orderOfLine(open)),
    orderOfLine(clause) {
      const { line = 0, rest = '' } = readLineNumber(commandIn(clause, open)) ?? {};
      return ORDER.test(rest) ? { line, order: rest } : null;
    },
  };
}

/** "Vocha usiiweke. Parking ilikuwa ya T 103 DQC": each sentence is about the line that it names itself. */
function ofSentences(words: string, open: ExpenseImportSession): readonly string[] {
  const sentences = words.split(SENTENCES);
  if (sentences.length < 2) return [];
  const orders = sentences.flatMap((sentence) => ordersIn(sentence, open).map((each) => commandIn(each, open)));
  return orders.every(isLineOrder) ? orders : [];
}

/** "Mstari 2 ni 25,000 na mstari 3 usiweke", "T 103 DNG ni lita 210, na ya T 919 DBP itoe" are two orders. */
export function ordersIn(words: string, open: ExpenseImportSession): readonly string[] {
  const several = [
    heldOrders(words, open),
    corrected(words, open),
    ofSentences(words, open),
    chosenIn(words, open),
    ofNumberedLines(words, open),
    ofThoseThere(words, open),
    ofOneThere(words, open),
    officeSaid(words, open),
    ofTheseLines(words, open),
    ofAllLines(words, open),
  ].find(({ length }) => length > 0);
  if (several) return several;
  const heard = hearClauses(words, readerOf(open));
  if (!heard) return [words];
  // What isn't understood comes last: no yes is for anything then. "Dola weka kwa 2600" is said of all that are in dollars.
  const isOfNone = (clause: string) => namesLineNumber(clause) || rateFor(clause, open) !== null;
  const unread = heard.unread.map(({ line, clause }) =>
    line === undefined || isOfNone(clause) ? clause : `mstari ${line} ${clause}`,
  );
  const orders = heard.orders.filter((each) => !isSaidAgain(each, heard.orders));
  return [...orders.map(({ line, order }) => `mstari ${line} ${order}`), ...unread];
}
