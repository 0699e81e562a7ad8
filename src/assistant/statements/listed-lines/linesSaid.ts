import { readLineNumber } from '@/assistant/imports/importWords';
import { orderIn } from '@/assistant/imports/line-orders/orderInWords';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, readReplyDate, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { tellsOwnPayment } from '@/assistant/statements/meantForOthers';
import { saysAgreed } from '@/assistant/statements/statementCommands';
import {
  type CustomerStatementDraft,
  numbersThatAre,
  openStatement,
  summed,
} from '@/assistant/statements/statementDraft';
import type { AssistantSession } from '@/assistant/turn/session';
import { isWordOf, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { leavesOutNone } from '@/assistant/uploads/line-orders/namesNoLine';
import { DISPUTED, leaves, linesLeft, sortedLines } from '@/assistant/uploads/line-orders/sortedLines';
import { asksOfLines, type Heard, hearOrders, type Unread } from '@/assistant/uploads/which-line/eachClause';
import { numberFirst, withLineNumbers, withOwnPlaces } from '@/assistant/uploads/which-line/lineOrdinals';
import { linesTouched, readerOfLines } from '@/assistant/uploads/which-line/readerOfLines';
import type { SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import {
  type CustomerStatementLine,
  creditsOf,
  type StatementPart,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { entriesIn, spokenLines, unnumberedIn, WITHOUT_PLACE, withLines, withUnnumbered } from './listedLines';
import { corrected, orderOf } from './saidOfLine';
import { lacksPrice, partText } from './statementInvoice';

export interface SaidOfInvoices {
  readonly draft: CustomerStatementDraft;
  /** What has become of them, and what nobody has understood. */
  readonly told: string;
  readonly isAllHeard: boolean;
}

const CLAUSES = /[,;.]\s+|\s+(?:na|and)\s+/i;

/** "T 249 DGQ ni QT-0384": a trip without an invoice gets its number, and is one of the list then. */
function withNumbersGiven(words: string, draft: CustomerStatementDraft): SaidOfInvoices | null {
  const theirs = draft.lines.filter(({ isTheirs }) => isTheirs);
  const parts: readonly ListedTrip[] = [...unnumberedIn(draft), ...theirs];
  const clauses = parts.length > 0 ? words.split(CLAUSES) : [];
  const numbered = parts.flatMap((part) => {
    const clause = clauses.find((each) =>
      platesIn(each).some((plate) => truckPlatesMatch(plate, part.truckHint ?? '')),
    );
    const [invoiceNumber, another] = invoiceNumbersIn(clause ?? '');
    // "Ile KRM-PO-2291 ni ya T 103 DQC" names the trip as its customer does.
    const isOurs = [part.words, ...theirs.map((line) => line.invoiceNumber)].every(
      (own = '') => !own.toUpperCase().includes(invoiceNumber?.toUpperCase() ?? ''),
    );
    return invoiceNumber && !another && isOurs ? { ...part, part, invoiceNumber } : [];
  });
  return numbered.length > 0 ? numberedAs(numbered, draft) : null;
}

const OF_ALL = String.raw`(?:\s+(?:ya|za|of|on|for|the|invoices?|ankara|zote|all|hizi|hizo|mpya|new|zao))*`;
/** "Tarehe ya invoice iwe leo", "ziwe na tarehe ya leo", "date the invoices today", but not "invoice za tarehe 12" */
const SAYS_DAY = new RegExp(
  wrapped`
    \b(?:
      (?:tarehe|dates?)${OF_ALL}\s+(?:z?iwe|ni|(?:should|must|to)\s+be|is)|
      (?:tumia|weka|andika|z?iwe|use|put)(?:\s+(?:na|the))?\s+(?:tarehe\s+ya|date\s+of|today's\s+date)|
      date\s+(?:them|(?:all\s+)?(?:the\s+)?invoices)
    )\b
  `,
  'i',
);

const BESIDE_DAY =
  /^(?:invoices?|ankara|zote|all|ya|za|na|the|of|on|for|as|hizi|hizo|mpya|new|please|tafadhali|basi|sawa|ok)$/;
/** "Iwe na tarehe ya leo" is one clause. */
const PARTS = /[,;.]\s+|(?<!\bz?iwe)\s+(?:na|and)\s+/i;

/** All that are still to be written get the day that somebody tells, whenever their trips were. */
function withDayGiven(words: string, draft: CustomerStatementDraft): SaidOfInvoices | null {
  const isOfInvoices = draft.asks === 'invoices' || /\b(?:invoices?|ankara)\b/i.test(words);
  const clauses = isOfInvoices && draft.asks !== 'payments' ? words.split(PARTS) : [];
  const isOfCustomer = isWordOf(draft.customerLabel);
  const saysNothingElse = (clause: string) =>
    (
      withoutDays(clause.replace(SAYS_DAY, ' '))
        .toLowerCase()
        .match(/[\p{L}\d]+/gu) ?? []
    ).every((word) => BESIDE_DAY.test(word) || isOfCustomer(word));
  const said = clauses.find(
    (clause) => SAYS_DAY.test(clause) && dayPlacesIn(clause).length === 1 && saysNothingElse(clause),
  );
  const writtenOn = said ? readReplyDate(said) : null;
  const missing = numbersThatAre(draft, 'not_posted');
  const parts = unnumberedIn(draft);
  if (!writtenOn || missing.length + parts.length === 0) return null;
  const lines = withUnnumbered(
    draft.lines.map((line) => (missing.includes(line.invoiceNumber) ? { ...line, writtenOn } : line)),
    parts.map((part) => ({ ...part, writtenOn })),
  );
  const dated = { draft: withLines(draft, lines), told: `✓ Tarehe ya invoice mpya: ${writtenOn}.`, isAllHeard: true };
  const others = saidOfInvoices(clauses.filter((clause) => clause !== said).join(', '), dated.draft);
  return others ? { ...others, told: `${dated.told}\n${others.told}` } : dated;
}

export type ListedTrip = StatementPart | CustomerStatementLine;

/** Trips of the list with the numbers that they get. */
export function numberedAs(
  numbered: readonly (ListedTrip & { readonly part: ListedTrip; readonly invoiceNumber: string })[],
  draft: CustomerStatementDraft,
): SaidOfInvoices {
  const isLeft = (part: ListedTrip) => numbered.every((each) => each.part !== part);
  const added = numbered.map(({ part: _, ...line }, at) => ({ ...line, rowIndex: -at - 1, isTheirs: undefined }));
  const lines = [...withUnnumbered(draft.lines.filter(isLeft), unnumberedIn(draft).filter(isLeft)), ...added];
  const rows = added.map(({ invoiceNumber: query }) => ({ query, status: 'not_posted' as const, matches: [] }));
  const now = withLines({ ...draft, result: summed([...draft.result.rows, ...rows]) }, lines);
  const told = added.map((line) => `✓ ${line.invoiceNumber}: ${partText(line)}.`);
  return { draft: now, told: told.join('\n'), isAllHeard: true };
}

const NUMBERED = /\b(?:mstari|mistari|line|row)\s+\d/i;

/** "HC-0375 iache kama ilivyo kwetu, zingine weka": what the books have isn't booked anyway. */
function leavesBooked(clause: string, open: readonly SpokenLine[], all: readonly SpokenLine[]): boolean {
  const { line, order } = readerOfLines(all, orderOf(all)).orderOfLine(clause) ?? {};
  return order === 'ruka' && open.every((each) => each.line !== line);
}

/** "Wamekubali zote isipokuwa HC-0822", "ya pili ngoja, nyingine weka": the second of those that are missing. */
function sortedIn(
  words: string,
  open: readonly SpokenLine[],
  all: readonly SpokenLine[],
  customer: string,
): Heard | null {
  const lines = NUMBERED.test(words) ? open : open.map((each, at) => ({ ...each, line: at + 1 }));
  const reader = readerOfLines(lines, orderOf(lines));
  const sorted = sortedLines(words, {
    lines,
    meansAll: (clause) => saysPutIn(clause, isWordOf(customer)),
    commandFor: (clause) => (reader.orderOfLine(clause) ? clause : null),
  });
  if (!sorted) return null;
  const { now, told } = sorted;
  const unknown = sorted.unknown.filter((clause) => !leavesBooked(clause, open, all));
  const skips = linesLeft(sorted, lines).map((line) => ({ line, order: 'ruka' }));
  // A single line is left out by what is said of it.
  const isOfOne = now.length === 0 && skips.length === 1;
  if (unknown.length === 0 && (skips.length === 0 || isOfOne)) return null;
  const ownLine = (line: number) => open[lines.findIndex((each) => each.line === line)]?.line ?? line;
  const orders = [...skips, ...told.flatMap((clause) => reader.orderOfLine(clause) ?? [])].map(({ line, order }) => ({
    line: ownLine(line),
    order,
  }));
  const isOnList = orders.every(({ line }) => all.some((each) => each.line === line));
  return { orders: isOnList ? orders : [], unread: (isOnList ? unknown : [words]).map((clause) => ({ clause })) };
}

/** "Toa mstari 6, hiyo gari sio yetu", "ya januari usiweke": what isn't among the lines that were read is never booked. */
function leftOutAlready(
  words: string,
  draft: CustomerStatementDraft,
  lines: readonly SpokenLine[],
  isNumbered: boolean,
): SaidOfInvoices | null {
  if (leavesOutNone(words, lines, creditsOf(draft.lines)))
    return { draft, told: '✓ Haimo kwenye zitakazowekwa.', isAllHeard: true };
  const { line, rest = '' } = (isNumbered && readLineNumber(numberFirst(words))) || {};
  if (!line || lines.some((each) => each.line === line) || orderIn(rest) !== 'ruka') return null;
  return { draft, told: `✓ Mstari ${line} haumo kwenye zitakazowekwa.`, isAllHeard: true };
}

/** "Hiyo 20 ni siku waliyopokea mzigo", of a line of the 20th: what it had before explains why it changes. */
function onlyTellsBefore({ line, clause }: Unread, lines: readonly SpokenLine[]): boolean {
  const { day = '', amount, dollars } = lines.find((each) => each.line === line) ?? {};
  const before = [...day.split('-').map(Number), amount, dollars];
  const figures = clause.match(/\d[\d,.]*/g)?.map((figure) => Number(figure.replace(/,/g, ''))) ?? [];
  return figures.length > 0 && figures.every((figure) => before.includes(figure)) && !leaves(clause);
}

const BESIDE_PRICE =
  /\b(?:bei|price|yake|its|ni|iwe|is|weka|ile|ya|ambayo|isiyo|haina|na|the|one|without|with no|a)\b/gi;

/** "Bei ni dola 500", while a single trip waits for its price, is of that one. */
function withTripNamed(words: string, draft: CustomerStatementDraft): string {
  // A dollar's rate, or what was paid, may be asked for just then.
  if (draft.askedRate !== undefined || draft.asks === 'payments') return words;
  const [only, another] = unnumberedIn(draft).filter(lacksPrice);
  const [price, second] = readNamedAmounts(words);
  if (!only?.truckHint || another || !price || second) return words;
  const rest = words.slice(0, price.from) + words.slice(price.to);
  const saysMore = /[\p{L}\d]/u.test(rest.replace(BESIDE_PRICE, ' '));
  return saysMore ? words : `${only.truckHint} bei ni ${words.slice(price.from, price.to)}`;
}

/**
 * What a message orders of the invoices on a list, each named by its number, truck, day or amount: first of those that are
 * missing. Where the list doesn't number its lines, "mstari 2" names none.
 */
export function saidOfInvoices(typed: string, draft: CustomerStatementDraft): SaidOfInvoices | null {
  const words = withTripNamed(withOwnPlaces(typed), draft);
  if (asksOfLines(words) || tellsOwnPayment(words)) return null;
  const known = withDayGiven(words, draft) ?? withNumbersGiven(words, draft);
  if (known) return known;
  const all = spokenLines(draft);
  // "Ya pili" may be the second of those that are missing.
  const isNumbered = all.some(({ line }) => line < WITHOUT_PLACE) && NUMBERED.test(words);
  const said = isNumbered ? words : withLineNumbers(words).replace(/\b(?:mstari|line|row)\s+\d+\b[\s:,–-]*/gi, ' ');
  const missing = new Set(numbersThatAre(draft, 'not_posted'));
  const isInBooks = (number = '') => all.some((each) => each.number === number) && !missing.has(number);
  const open = all.filter(({ number }) => number === undefined || missing.has(number));
  // "HC-0375 ni 6,800" is about that one, and not about a trip for 6,800 that is missing.
  const isOfBooked = invoiceNumbersIn(words).some((number) => isInBooks(number));
  const heard =
    sortedIn(words, open, all, draft.customerLabel) ??
    (isOfBooked ? null : hearOrders(said, readerOfLines(open, orderOf(all)))) ??
    hearOrders(said, readerOfLines(all, orderOf(all)));
  if (!heard) return leftOutAlready(words, draft, all, isNumbered);
  const told: string[] = [];
  const leftOut = [...(draft.leftOut ?? [])];
  const unclear = heard.unread.filter((each) => !onlyTellsBefore(each, all) && !leavesOutNone(each.clause, all));
  const unread = unclear.map(({ clause }) => `"${clause}"`);
  const placeOf = new Map(entriesIn(draft).map(({ entry, line }) => [entry, line]));
  /** Empty where it is left out. */
  const asSaid = <Line extends StatementPart & Partial<CustomerStatementLine>>(line: Line): readonly Line[] => {
    const orders = heard.orders.flatMap((each) => (each.line === placeOf.get(line) ? each.order : []));
    const name = line.invoiceNumber ?? partText(line);
    const stays = `✓ ${name} inabaki kama ilivyo kwenye vitabu.`;
    if (orders.includes('ruka')) {
      const isDone = isInBooks(line.invoiceNumber);
      if (!isDone) leftOut.push(name);
      told.push(isDone ? stays : `✓ ${name} imeachwa nje.`);
      return [];
    }
    const unheard = unclear.find((each) => each.line === placeOf.get(line))?.clause;
    if (orders.includes('rudisha') && isInBooks(line.invoiceNumber)) {
      told.push(stays);
      return [line];
    }
    let now = line;
    for (const order of orders) {
      const next = corrected(now, order);
      if (!next) unread.push(`"${name}: ${order}" (shilingi au dola?)`);
      now = next ?? now;
    }
    if (now !== line) told.push(`✓ ${[line.invoiceNumber, partText(now)].filter(Boolean).join(': ')}.`);
    return [unheard ? { ...now, unheard } : now];
  };
  const lines = withUnnumbered(draft.lines.flatMap(asSaid), unnumberedIn(draft).flatMap(asSaid));
  const left = unread.map((clause) => `❔ Sikuelewa ${clause}: sijabadilisha kitu kwa hilo.`);
  const changed = withLines(draft, lines);
  return {
    draft: { ...changed, leftOut, agreedToPost: draft.agreedToPost || saysAgreed(words.replace(DISPUTED, '')) },
    told: [...told, ...left].join('\n'),
    isAllHeard: unread.length === 0,
  };
}

/** "HL-0388 ni 4,200", of a line that wasn't read */
export const unreadNamed = (words: string, { unread = [] }: CustomerStatementDraft) =>
  invoiceNumbersIn(words).find((number) => unread.includes(number));

/** Nobody has understood what was said: the lines that it names wait until that is cleared up, and the others don't. */
export function notHeard(words: string, draft: CustomerStatementDraft): SaidOfInvoices {
  const unread = unreadNamed(words, draft);
  if (unread) {
    const told = `❔ Sikusoma mstari wa ${unread} kwenye statement: sijabadilisha kitu. Kuiweka peke yake, sema "unda invoice ${unread}".`;
    return { draft, told, isAllHeard: false };
  }
  const touched = linesTouched(words, spokenLines(draft));
  const meant = entriesIn(draft).flatMap(({ entry, line }) => (touched.includes(line) ? entry : []));
  const asSaid = <Line extends StatementPart>(each: Line): Line =>
    meant.includes(each) ? { ...each, unheard: words } : each;
  const lines = withUnnumbered(draft.lines.map(asSaid), unnumberedIn(draft).map(asSaid));
  const missing = numbersThatAre(draft, 'not_posted');
  const waiting = meant.flatMap((entry) => {
    const { invoiceNumber } = entry;
    return invoiceNumber === undefined || missing.includes(invoiceNumber) ? (invoiceNumber ?? partText(entry)) : [];
  });
  const waits = waiting.length > 0 ? `, kwa hiyo ${waiting.join(', ')} inasubiri` : ': sijabadilisha kitu';
  return { draft: { ...draft, lines }, told: `❔ Sikuelewa "${words}"${waits}.`, isAllHeard: false };
}

/** The same, where others were asked first, and didn't know it either; null where it names no line. */
export function holdInvoicesOf(said: string, session: AssistantSession) {
  const open = openStatement(session);
  const heard = open && notHeard(said, open);
  if (!heard || entriesIn(heard.draft).every(({ entry }) => entry.unheard !== said)) return null;
  const message = `${heard.told} Mingine: "post zote".`;
  return { message, session: { ...session, customerInvoiceStatementDraft: heard.draft }, suggestions: ['Post zote'] };
}
