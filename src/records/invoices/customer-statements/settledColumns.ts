import { wrapped } from '@/core/text/wrapped';
import {
  amountColumns,
  findColumnSum,
  isDayCell,
  moneyIn,
  runningColumns,
} from '@/records/documents/columns/figureColumns';
import { saysWhether } from '@/records/documents/columns/lineStatus';
import {
  type Cell,
  cellAmount,
  cellText,
  currencyIn,
  isNothing,
  normalizeHeader,
} from '@/records/documents/sheets/sheetCells';
import { dayReader } from '@/records/documents/sheets/sheetDays';
import { printedFigure } from '@/records/statements/printedFigure';

type Rows = readonly (readonly Cell[])[];

/** "Paid", "This payment", "Net paid": what the customer has sent for each invoice. */
const PAID = new RegExp(wrapped`
  \b(?:
    paid|payments?|(?:tu|wa|a|i|zi|ki|ya)(?:me|li)(?:cho|zo|yo|vyo|ye)?(?:sha)?lip(?:a|wa)|malipo|settled|cleared|
    remitted|paye|regle
  )\b(?!.*\b(?:refs?|reference|no|number|namba|mode|method|terms?|status|by|on)\b)
`);
/** "Paying now", "tunalipa leo", "payé ce jour": what comes with this very list */
export const PAYS_NOW = new RegExp(
  wrapped`
    \b(?:
      (?:pay|paying|paid|payments?|payable|sent|sending|transferred|settled|amount|(?:tu|wa|i|zi)na(?:yo|zo|cho)?(?:lip|tum)w?a|
      (?:tu|wa)me(?:lip|tum)a|kiasi|malipo|montant|pay[eé]|pay[eé]e?s?|r[eé]gl[eé]e?s?|vers[eé]e?s?|vir[eé]e?s?|paiement)
      (?:[ _](?:in|on|du|de|ya|cha))?[ _]
      (?:now|today|leo|sasa|ce jour|aujourd[ '’]hui|maintenant|this (?:run|time|batch|week|transfer))|
      (?:now|today) (?:paying|paid|sent)|this (?:run|payment|transfer|batch)
    )\b
  `,
  'i',
);
const NOT_PAID =
  /\b(?:un|under|over|not |short |part |to be |yet to be )paid\b|\b(?:left|after|before|baada|kabla|baki)\b|\b(?:haija|hazija)lipwa\b|\b(?:date|tarehe|last|lini|when)\b/;
const SO_FAR = /\b(?:to date|up to date|hadi (?:leo|sasa))\b/;
/** Beside the tax that was kept back, this reached the bank. */
const SENT = /\b(?:net|this|actual)\b/;
const PAID_ON =
  /\b(?:pay|paid|payment|clear(?:ed|ing))\b.*\b(?:on|date)\b|\b(?:date|day|when) paid\b|\bvalue date\b|\btarehe ya (?:malipo|kulipa)\b|\bdate (?:de |du )?paiement\b/;
/** They say so only above amounts: an invoice may be sent, too. */
const ALSO_PAID =
  /\b(?:sent|transferred|received|deposits?|advances?|paiements?|acomptes?|verses?|recus?|zilizotumwa)\b/;
const OWED = new RegExp(wrapped`
  \b(?:
    ow(?:e|ed|es|ing)|outstanding|balance|unpaid|remain(?:s|ing|der)|left|open|(?:over)?due|payable|short|to (?:be )?(?:pay|paid|settle|clear)|
    salio|(?:i|zi|ya|li|u)?(?:me|li[yz]o)?baki|(?:ma)?deni|\w*daiw\w+|(?:haija|hazija)lipwa|solde|reste|restant|impaye|a payer
  )\b
`);
/** It was taken off the invoice, and never sent. */
export const TAKEN_OFF =
  /\b(?:vat|tax|wht|kodi|discount|punguzo|claims?|shortages?|credits?|charges?|fees?|retention|retained|disput\w*|hold|current|deduct\w*|makato|less|penalty|remise|retenue)\b/;

/** Above days */
const SETTLED =
  /^(?!.*\b(?:due|terms?|plan\w*|expected|next|un\w+|to be|not|before|kabla|itakayo\w*)\b).*\b(?:paid|settled|cleared|remitted|pay[eé]e?s?|regle|(?:i|zi|ya|tu|wa)(?:me|li)(?:yo|zo)?(?:sha)?lip(?:a|wa))\b/;

export function isPaidHeading(cell: Cell): boolean {
  const words = normalizeHeader(cell).replace(SO_FAR, '');
  return (PAID.test(words) || PAYS_NOW.test(words)) && !NOT_PAID.test(words) && printedFigure(cell) === null;
}

const ACCOUNT = /(?<![\d.,])\d{8,}(?![\d.,])/;
/** "Benki ya Pwani 06619236980", below "Paid to": where the money went, and no amount */
export function areAccounts(lines: Rows, at: number): boolean {
  const cells = lines.map((row) => row[at]).filter((cell) => !isNothing(cell));
  const isAccount = (cell: Cell) =>
    ACCOUNT.test(cellText(cell)) && (/^0/.test(cellText(cell)) || printedFigure(cell) === null);
  return cells.length > 0 && cells.every(isAccount);
}

/** "Paid before", "déjà payé", "previous payments" */
const PAID_BEFORE =
  /\b(?:paid|payments?|malipo|lipwa|paye) (?:before|earlier|previously|already|to date|awali|kabla|(?:ya )?(?:awali|nyuma))\b|\b(?:previous(?:ly)?|earlier|prior|already|deja) (?:paid|payments?|paye|regle)\b/;

export const isPaidBefore = (heading: Cell) => PAID_BEFORE.test(normalizeHeader(heading));

/** The columns beside the amount of each invoice. */
export interface SettledColumns {
  /** What was paid on it; a list in two currencies has one for each. */
  readonly paid: readonly number[];
  /** What was paid on it earlier. */
  readonly before?: number;
  /** What is left of it. */
  readonly owed?: number;
  /** Whether it was paid, where that has a column; else -1. */
  readonly whether: number;
  /** When it was paid; -1 where nothing tells. */
  readonly day: number;
}

/** The cells tell days from amounts, and what an amount can be; the heading tells which of these it is. `wholes` are the invoices' own. */
export function settledColumns(headings: readonly Cell[], lines: Rows, wholes: readonly number[]): SettledColumns {
  const words = headings.map((cell) => normalizeHeader(cell).replace(SO_FAR, ''));
  const sizeAt = (row: Rows[number], at: number) => printedFigure(row[at])?.size ?? 0;
  const areDays = (at: number) => {
    const cells = lines.map((row) => row[at]).filter((cell) => !isNothing(cell));
    return cells.length > 0 && cells.every(isDayCell);
  };
  const amounts = amountColumns(headings, lines).filter((at) => !areDays(at));
  const running = runningColumns(amounts, lines);
  const isWhole = (at: number) => lines.every((row, line) => Math.abs(sizeAt(row, at) - (wholes[line] ?? 0)) < 1);
  const hasWhole = (but: number) => amounts.some((at) => at !== but && isWhole(at));
  const isPart = (at: number) => lines.every((row, line) => sizeAt(row, at) < (wholes[line] ?? 0) + 1);
  const parts = amounts.filter((at) => !running.includes(at) && hasWhole(at) && isPart(at));
  const isSaid = (at: number) => saysWhether(lines.map((row) => row[at]));
  // "Paid to", above the names of companies
  const areNames = (at: number) =>
    lines.some((row) => /\p{L}{3}/u.test(cellText(row[at]))) && lines.every((row) => sizeAt(row, at) === 0);
  const isOther = (at: number) => areDays(at) || isSaid(at) || areAccounts(lines, at) || areNames(at);
  const headed = headings.flatMap((cell, at) => (isPaidHeading(cell) && !isOther(at) ? at : []));
  const [paidAt, anotherPaid] = headed;
  // "Bado": whatever it is called, it is what the payments leave.
  const isLeft = (at: number) =>
    paidAt !== undefined &&
    anotherPaid === undefined &&
    lines.some((row) => sizeAt(row, paidAt) > 0) &&
    lines.every((row, line) => Math.abs(sizeAt(row, at) + sizeAt(row, paidAt) - (wholes[line] ?? 0)) < 1);
  const isOwed = (at: number) => OWED.test(words[at] ?? '') || (isLeft(at) && !TAKEN_OFF.test(words[at] ?? ''));
  const [owed, another] = parts.filter((at) => !headed.includes(at) && isOwed(at));
  const isRest = (at: number) =>
    owed !== undefined &&
    lines.every((row, line) => Math.abs(sizeAt(row, at) + sizeAt(row, owed) - (wholes[line] ?? 0)) < 1);
  const others = parts.filter((at) => ![OWED, TAKEN_OFF].some((test) => test.test(words[at] ?? '')) && !isWhole(at));
  // Of "Total due", overdue is only a part.
  const isOfDebt = amounts.some((at) => isWhole(at) && OWED.test(words[at] ?? ''));
  const unheaded = isOfDebt ? undefined : others.find((at) => ALSO_PAID.test(words[at] ?? '') || isRest(at));
  const paid = headed.length > 0 ? sentColumns(headings, headed) : unheaded === undefined ? [] : [unheaded];
  // "Short paid" and "net payable" may both be left of it.
  const whether = headings.findIndex((cell, at) => isPaidHeading(cell) && isSaid(at));
  // Beside "Tunalipa leo", "Tumeshalipa" tells of earlier money.
  const isNow = paid.some((at) => PAYS_NOW.test(normalizeHeader(headings[at])));
  const before = parts.find(
    (at) => !paid.includes(at) && (isPaidBefore(headings[at]) || (isNow && isPaidHeading(headings[at]))),
  );
  return {
    paid,
    ...(before !== undefined && paid.length > 0 && { before }),
    owed: another === undefined ? owed : undefined,
    whether,
    day: dayColumn(headings, lines, paid, areDays),
  };
}

function sentColumns(headings: readonly Cell[], found: readonly number[]): readonly number[] {
  const now = found.filter((at) => PAYS_NOW.test(normalizeHeader(headings[at])));
  const sent = now.length > 0 ? now : found.filter((at) => SENT.test(normalizeHeader(headings[at])));
  const areOfCurrencies = found.every((at) => currencyIn(cellText(headings[at])) !== null);
  return (sent.length > 0 ? sent : found).slice(0, areOfCurrencies ? undefined : 1);
}

/** Under whichever heading, a day stands there only beside what was paid. */
function dayColumn(
  headings: readonly Cell[],
  lines: Rows,
  paidAt: readonly number[],
  areDays: (at: number) => boolean,
): number {
  const words = headings.map((cell) => normalizeHeader(cell).replace(SO_FAR, ''));
  const named = words.findIndex((each) => PAID_ON.test(each));
  // "Réglé le", "Imelipwa tarehe"
  const headed = headings.findIndex((_, at) => SETTLED.test(words[at] ?? '') && areDays(at));
  if (named >= 0 || headed >= 0 || paidAt.length === 0) return Math.max(named, headed);
  const isPaid = (row: Rows[number]) => paidAt.some((at) => cellAmount(row[at]) > 0);
  return headings.findIndex((_, at) => {
    const filled = lines.filter((row) => cellText(row[at]) !== '');
    const dayOf = dayReader(filled.map((row) => row[at]));
    // "25", below "Bank charges", is no day of the month.
    const mayBeDay = (cell: Cell) => isDayCell(cell) || printedFigure(cell) === null;
    const areOfPaid = filled.every((row) => isPaid(row) && mayBeDay(row[at]) && dayOf(row[at]) !== null);
    return at > Math.max(...paidAt) && filled.length > 0 && areOfPaid;
  });
}

/** It comes on top of the net amount, and is paid with it. */
const PAID_ON_TOP = /\b(?:vat|tva)\b(?!.*\b(?:with|kept|held|retained)\b)/;

/**
 * What a list of payments has sent, where no heading says so: the column that comes to its total, or "net" of "gross,
 * deduction, net", in whichever order.
 */
export function resultColumn(headings: readonly Cell[], lines: Rows, totals: readonly number[]): number | undefined {
  const amounts = amountColumns(headings, lines).toSorted((one, other) => moneyIn(other, lines) - moneyIn(one, lines));
  const totalled = amounts.filter((at) => totals.some((total) => Math.abs(total - moneyIn(at, lines)) < 1));
  const sum = findColumnSum(amounts, lines);
  if (sum?.parts.some((at) => PAID_ON_TOP.test(normalizeHeader(headings[at])))) return sum.whole;
  const parts = sum?.parts ?? totalled.slice(totalled.length > 1 ? 1 : 0);
  const isSent = (at: number) => ![OWED, TAKEN_OFF].some((words) => words.test(normalizeHeader(headings[at])));
  return amounts.find((at) => parts.includes(at) && isSent(at)) ?? sum?.whole;
}
