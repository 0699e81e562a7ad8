import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { trucksAskedFor } from '@/assistant/imports/trucks/likelyTruck';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { wrapped } from '@/core/text/wrapped';

type Open = ExpenseImportSession;

/** Of one truck, supplier and day */
export function areOfOneBill(rows: Open['rows']): boolean {
  return new Set(rows.map((row) => [plateOfLine(row.file), row.supplierId, row.file.expenseDate].join())).size === 1;
}

/** The only truck that a yes can mean: "Ni T 103 DQC?" */
export function truckAsked({ rows, awaitingBulkConfirm }: Open): string | null {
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

const SAYS_NO =
  /^\W*(?:(?:hapana|no|nope|si|sio|siyo|not)(?:\W+|$))+(?:(?:hiyo|hilo|hii|hili|lori|gari|yetu|that|this|it|one|truck)(?:\W+|$))*$/i;
/** A no to the truck that was asked about ends nothing. */
export const deniesTruck = (words: string, open: Open) => truckAsked(open) !== null && SAYS_NO.test(words);
