import { paysAll } from '@/assistant/imports/debts/allOwedPaid';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { areOfOneBill } from '@/assistant/imports/whole-file/saidOfBill';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import { payerPlacesIn } from './linePayer';

/** "Za jana", "those of yesterday": lines are called by their day. */
const OF_DAY = /(?<!\p{L})(?:[yzlw]a|of|from|for|dated|on)\s+(?:the\s+)?$/iu;

/** "Petty cash ya ofisi", "office cash": whose till it is says nothing of what was bought. */
const OFFICE_TILL =
  /(?<=(?<!\p{L})(?:cash|keshi|till|kasha))\s+(?:ya|of|la)\s+(?:the\s+)?(?:ofisi(?:ni)?|office)(?!\p{L})|(?<!\p{L})(?:the\s+)?office\s+(?=(?:petty\s+)?(?:cash|till)(?!\p{L}))/giu;

const CASH = /(?<!\p{L})(?:keshi|cashier(?:\s+wa)?|kashia)(?!\p{L})/giu;
/** "Subiri, mizani imelipwa …": what follows is what there was to wait for. */
const WAIT = /^\W*(?:subiri|ngoja|wait|hold on)(?:\s+(?:kidogo|kwanza|a (?:bit|minute|moment)))?[\s,.;!–-]+(?=\S)/iu;

/** "…, siyo akaunti hii", "…, not this one": beside the account that has paid, this denies no more than what stood there. */
const NOT_THIS_ONE = new RegExp(
  wrapped`
    [\s,;]+(?:na\s+|and\s+)?(?:si|sio|siyo|not|wala)\s+(?:(?:kwenye|kutoka|kwa|ya|from|by|in|out|of)\s+)*
    (?:(?:akaunti|account)(?:\s+(?:hii|hiyo|this|that|yenyewe))?|hii|hiyo|(?:this|that)(?:\s+(?:one|account))?)\W*$
  `,
  'iu',
);

/** "Hatujalipa hata moja", "bado hatujamlipa hata mmoja" */
const NOT_ONE = /(?<=(?<!\p{L})ha\p{L}*ja\p{L}*lip\p{L}*(?:\s+bado)?)\s+hata\s+m?moja(?!\p{L})/giu;

/**
 * "Ya 726 niliilipa leo kwa petty cash Dar, siyo akaunti hii": of a list whose lines have their days, the one beside the only account
 * that is named tells when that has paid. Neither it nor what else is said of the account names any lines.
 */
export function withoutBesidesPayer(heard: string, { rows, payers = [] }: ExpenseImportSession): string {
  const typed = heard.replace(NOT_ONE, ' zote');
  const words = typed.replace(OFFICE_TILL, '');
  const [payer, another] = payerPlacesIn(words.replace(CASH, 'cash'), payers);
  if (!(payer ?? paysAll(words)) || another || typed.includes('?') || hasQuestionWord(typed)) return typed;
  const plain = words.replace(NOT_THIS_ONE, '').replace(WAIT, '');
  if (areOfOneBill(rows) || rows.some(({ file }) => file.isUndated)) return plain;
  return dayPlacesIn(plain)
    .filter(({ from }) => !OF_DAY.test(plain.slice(0, from)))
    .reduceRight((left, { from, to }) => `${left.slice(0, from).trimEnd()}${left.slice(to)}`, plain)
    .replace(/(?<=\S)\s+(?:na|and)(?=\W*$)/iu, '')
    .trim();
}
