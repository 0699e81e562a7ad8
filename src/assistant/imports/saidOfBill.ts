import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

import { hasQuestionWord } from '../language/questionTests';
import { isPayoutWallet } from '../money/accounts';
import { clausesOf } from '../money/talk/clausesOf';
import { readAnswer, readOpening } from '../reading/readAnswer';
import { platesIn } from '../reading/readReplyPlate';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { rateFor } from './dollarLines';
import { withOwnFunds } from './fundsSaid';
import { type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';
import { trucksAskedFor } from './likelyTruck';
import { lacksPayer, payerNamed, payerPlacesIn, possiblePayers } from './linePayer';
import { saysPart } from './paidInPart';
import { plateOfLine } from './routeResolution';
import { isOfFile, LIMITS } from './wordsOfFile';

type Open = ExpenseImportSession;

/** Of one truck, supplier and day */
export function areOfOneBill(rows: Open['rows']): boolean {
  return new Set(rows.map((row) => [plateOfLine(row.file), row.supplierId, row.file.expenseDate].join())).size === 1;
}

/** The only truck that a yes can mean: "Ni T 103 DQC?" */
function truckAsked({ rows, awaitingBulkConfirm }: Open): string | null {
  const [only, another] = new Set(rows.flatMap(trucksAskedFor));
  return only && !another && !awaitingBulkConfirm ? only : null;
}

const PAID = wrapped`
  (?:
    (?:i|zi|ya|tu|ni|wa|a)(?:me|li)(?:sha)?(?:i|zi|wa)?(?:lip(?:w?a)|toka)|
    (?:(?:it|we|they|he|i)\s+)?(?:(?:was|were|is|have|has)\s+)?(?:already\s+)?paid
  )
`;
/** "Akaunti ya dola": one of several, and it isn't said which. */
const SOME_ACCOUNT = wrapped`
  (?:akaunti|account)(?:\s+(?:[yz]etu|ya|za))*(?:\s+(?:dola|shilingi|benki|kampuni|ofisi))?|
  (?:(?:the|our|an?)\s+)*(?:(?:dollars?|usd|shillings?|company|bank|office)\s+)?account
`;
const HOW = `(?:cash|keshi|taslimu|pesa taslimu|${SOME_ACCOUNT}|benki|bank|simu|mobile|m-?pesa|cheque|hundi)`;
/** "Tumelipa cash", "zote zimelipwa benki": that it was paid, and perhaps how, but not from where */
const ONLY_PAID = new RegExp(
  wrapped`
    ^\W*(?:
      (?:(?:hizi|hizo|zote|yote|these|they|all)\s+)*${PAID}(?:\s+(?:tayari|yote|zote|already|all|in full))*
      (?:\s+(?:(?:kwa|na|kutoka|toka|kwenye|in|by|from|through|kupitia)\s+)?(?<how>${HOW}))?|
      (?:(?:ni|kwa|it was|in)\s+)?(?<alone>cash|keshi|taslimu)
    )(?:\s+(?:leo|jana|today|yesterday|tayari|already))?[^\p{L}\d?]*$
  `,
  'iu',
);
const IN_NOTES = /^(?:cash|keshi|taslimu|pesa taslimu)$/i;

interface PaidSomehow {
  /** "Cash" alone only tells how. */
  readonly isSaid: boolean;
  readonly isInCash: boolean;
}

/** How costs were paid, where somebody says only that; null for any other text. */
export function paidSomehow(words: string): PaidSomehow | null {
  const said = ONLY_PAID.exec(words)?.groups;
  return said ? { isSaid: !said.alone, isInCash: IN_NOTES.test(said.how ?? said.alone ?? '') } : null;
}

/** "Samahani nimekosea": what is right stands beside it. */
const OWNS_UP =
  /^\W*(?:(?:samahani|pole|sorry|oops|aah?|ah)\W+)*(?:ni(?:me|li)(?:kosea|changanya|sahau)|my mistake|i was wrong|my bad)\W*$/i;
/** "Mkopo wa siku 14", "30 days credit": for how long changes nothing of what is owed. */
const ON_CREDIT = new RegExp(
  wrapped`
    (?<!\p{L})(?:mkopo|credit|deni)(?!\p{L}).*(?:(?:siku|wiki|miezi)\s+\d{1,3}|\d{1,3}\s+(?:days?|weeks?|months?))|
    \d{1,3}[\s-]+(?:days?|weeks?|months?)['’]?\s+(?:\p{L}+\s+)?credit
  `,
  'iu',
);
/** "Tutalipa mwisho wa mwezi", "we'll pay on Friday" */
const PAID_LATER =
  /(?<!\p{L})(?:(?:tu|ni|i|zi|wa)ta(?:wa|i|zi|m)?lip(?:w?a)|(?:will|['’]ll) (?:be )?(?:pa(?:y|id)|settle))(?!\p{L})/iu;
const IS_OWED = 'ni deni';
/** "Ilitoka petty cash ya Tunduma, sio deni" */
const NOT_OWED = /[\s,]+(?:si|sio|siyo|not)\s+(?:(?:on|kwa|ya|a)\s+)?(?:deni|mkopo|credit|debt|owed)(?!\p{L})/iu;

/** "Dereva amesema ni kweli", "nimeangalia, iko sawa" */
const AGREES = /(?<!\p{L})(?:kweli|sahihi|sawa|true|right|correct|ok(?:ay)?|fine)\W*$/iu;
const SHOW_AGAIN = 'onyesha muhtasari';

const SAYS_NO =
  /^\W*(?:(?:hapana|no|nope|si|sio|siyo|not)(?:\W+|$))+(?:(?:hiyo|hilo|hii|hili|lori|gari|yetu|that|this|it|one|truck)(?:\W+|$))*$/i;
/** A no to the truck that was asked about ends nothing. */
export const deniesTruck = (words: string, open: Open) => truckAsked(open) !== null && SAYS_NO.test(words);

const OTHER_PAYER =
  /^\W*(?:si|sio|siyo|not)\s+([\p{L}\s]+?)[\s,]+(?:ni|bali|but|it was|its|it's)\s+([\p{L}\s]+?)\W*$/iu;

/** "Si Dar, ni Tunduma", where a till of Dar is shown to have paid */
function payerInstead(clause: string, { rows, payers = [] }: Open): string | undefined {
  const [, wrong = '', right = ''] = OTHER_PAYER.exec(clause) ?? [];
  const shown = rows.find(({ paidBy }) => paidBy)?.paidBy;
  const own = payers.filter(({ id }) => id === shown?.id);
  const others = payers.filter((payer) => !own.includes(payer));
  return payerNamed(own, wrong) && payerNamed(others, right)?.label;
}

/** "Tunduma", where it is known that somebody has paid; else that may be where it was bought, but "operations" is an account. */
function payerAlone(clause: string, { rows, payers = [] }: Open): string | undefined {
  if (payerPlacesIn(clause, payers).length > 0 || costKindIn(clause) !== null) return undefined;
  const waiting = rows.find((row) => !isRowAlreadyPosted(row) && lacksPayer(row));
  if (waiting && isPayoutWallet(clause)) return clause;
  const isPaid = rows.some(({ file, paidBy }) => file.isPaid && !paidBy);
  const possible = waiting ? possiblePayers(waiting, payers) : payers.filter(({ isCash }) => isPaid || !isCash);
  return payerNamed(possible, clause)?.label;
}

/** What a clause says of the bill, as an order that its lines know; empty where it says nothing. */
function plainClause(clause: string, open: Open, isPayerNamed: boolean): string {
  // "Ndio kwenye account yetu ya Mkuki" agrees to no debt.
  if (withOwnFunds(clause, open) !== clause) return clause;
  const truck = truckAsked(open);
  const { says, rest } = readOpening(clause);
  const isYes = readAnswer(clause) === 'yes' || (says === 'yes' && platesIn(rest).length === 0 && isOfFile(rest, open));
  if (truck && isYes) return `${open.rows.length > 1 ? 'zote ' : ''}lori ${truck}`;
  const payer = payerInstead(clause, open) ?? payerAlone(clause, open);
  if (payer) return `imelipwa na ${payer}`;
  if (ON_CREDIT.test(clause) || (PAID_LATER.test(clause) && !/\d/.test(clause))) return IS_OWED;
  const isSure = open.rows.every(({ file }) => file.doubt === undefined);
  const agrees = isSure && (isYes || AGREES.test(clause)) && !/\d/.test(clause) && !LIMITS.test(clause);
  if (agrees || OWNS_UP.test(clause) || (isPayerNamed && paidSomehow(clause))) return '';
  if (says === 'yes' && paidSomehow(rest)) return rest;
  return isPayerNamed ? clause.replace(NOT_OWED, '') : clause;
}

/**
 * "Ndio hiyo, cash ya Tunduma", "samahani nimekosea, ni mkopo wa siku 14": of a single bill each clause is about all of it,
 * whichever of its lines. What answers a question is said as an order, and what tells nothing is left out.
 */
export function inPlainWords(words: string, open: Open): string {
  const isOther = hasQuestionWord(words) || saysPart(words) || namesLineNumber(words);
  // A yes alone may book it.
  const isYes = readAnswer(words) === 'yes' && truckAsked(open) === null;
  if (!areOfOneBill(open.rows) || isOther || isYes) return words;
  const clauses = clausesOf(words);
  const isPayerNamed = payerPlacesIn(words, open.payers ?? []).length > 0;
  const plain = clauses.map((clause) => (rateFor(clause, open) ? clause : plainClause(clause, open, isPayerNamed)));
  if (plain.every((clause, at) => clause === clauses[at])) return words;
  return plain.filter(Boolean).join(', ') || SHOW_AGAIN;
}
