import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import {
  commandIn,
  isLineOrder,
  linesInBooks,
  linesMeant,
  ordersIn,
  someNamed,
} from '@/assistant/imports/line-orders/lineCommand';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { payerPlacesIn } from './linePayer';

type Orders = readonly string[];

const BESIDE_PAYER =
  /(?<!\p{L})(?:bado|still|zote|yote|all|both|kwa|kutoka|from|by|with|paid|were|was|are|is|ni|(?!ha)\p{L}*(?:lipw|tok)[ae])(?!\p{L})/giu;
/** "Zote zimetoka petty cash Dar. Ya T 379 DMG …": the truck is none of the first sentence. */
const SENTENCES = /[.;!]\s+/;

/** "Ya T 632 DFU bado haijalipwa", "za T 160 DXJ zote zimelipwa na QIM": of these lines, and of no others. */
export function payersOfSome(words: string, open: ExpenseImportSession): Orders | null {
  const [place, another] = payerPlacesIn(words, open.payers ?? []);
  if (!place || another || hasQuestionWord(words) || SENTENCES.test(words)) return null;
  const besides = `${words.slice(0, place.from)} ${words.slice(place.to)}`.replace(BESIDE_PAYER, ' ');
  const lines = someNamed(besides, open);
  return lines.length > 0 ? lines.map((line) => `mstari ${line} malipo ${words.slice(place.from, place.to)}`) : null;
}

const CLAUSES = /[.;!]\s+|[\s,]+(?:ila|lakini|isipokuwa|kasoro|but|except(?: for)?)\s+|,\s+/i;

/** What is said beside the payers, of lines of its own: "pancha hazikuwepo, toa". What nobody understands goes on as it is. */
function ordersBeside(clauses: readonly string[], open: ExpenseImportSession): Orders {
  const orders = ordersIn(clauses.join(', '), open).map((order) => commandIn(order, open));
  if (orders.every(isLineOrder)) return orders;
  return clauses.flatMap((clause) => {
    const [order = '', ...others] = ordersIn(clause, open).map((each) => commandIn(each, open));
    if (isLineOrder(order)) return [order, ...others];
    const there = linesInBooks(clause, open);
    if (there.length > 0) return [`ruka mstari ${there.join(', ')}`];
    return linesMeant(clause, open).length > 0 || matters(clause) || leaves(clause) ? [clause] : [];
  });
}

/** The clauses that name who has paid, and the others. */
function clausesIn(words: string, { payers = [] }: ExpenseImportSession) {
  const clauses = words.split(CLAUSES).filter((clause) => clause.trim());
  const paying = clauses.filter((clause) => payerPlacesIn(clause, payers).length > 0);
  return { paying, besides: clauses.filter((clause) => !paying.includes(clause)) };
}

/** "Zote petty cash Dar. Posho ya T 379 DMG tuliweka jana": is more said than who has paid, or not the same of all? */
export function saysOfSome(words: string, open: ExpenseImportSession): boolean {
  const { paying, besides } = clausesIn(words, open);
  const own = paying.filter((clause) => payersOfSome(clause, open));
  const isOfLine = (clause: string) => linesInBooks(clause, open).length + linesMeant(clause, open).length > 0;
  return paying.length > 0 && (besides.some(isOfLine) || (own.length > 0 && own.length < paying.length));
}

/**
 * "Zote petty cash Dar, ila parking ya T 636 DEX ni petty cash Tunduma": each clause holds for the lines that it names itself.
 * `read` hears what is said of all the others.
 */
export function eachPaid(
  words: string,
  open: ExpenseImportSession,
  read: (words: string) => Orders | null,
): Orders | null {
  const { paying, besides } = clausesIn(words, open);
  const ofSome = paying.map((clause) => payersOfSome(clause, open));
  const ofAll = paying.filter((_, at) => !ofSome[at]).join(', ');
  if (ofAll === words || hasQuestionWord(words) || besides.some(beginsWithCommand)) return null;
  const said = ofAll ? read(ofAll) : [];
  const ofOthers = besides.length > 0 ? ordersBeside(besides, open) : [];
  return said && [...said, ...ofSome.flatMap((orders) => orders ?? []), ...ofOthers];
}
