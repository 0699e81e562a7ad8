/*
 * Tells whether the summary already answers a question, by checking that the draft's values and a
 * fixed vocabulary account for all its words.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { askedOfDraft } from '@/assistant/money/pointed-at/askedOfDraft';
import { leftOver } from '@/assistant/reading/words-left/wordAccount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { asksWhatWillBeLeft } from './tellOfPaid';

/**
 * A word missing here and in the draft is left over, and the question then no longer counts as one
 * about the summary.
 */
const ASKED_OF_DRAFT =
  'je, gani, nani, ngapi, nini, ipi, lini, wapi, tena, kweli, what, which, who, whom, how, much, when, where, again, ' +
  'akaunti, account, benk, bank, supplier, mmiliki, owner, tarehe, siku, date, day, kutoka, kwenda, from, to, inatoka, inaenda, ' +
  'itatoka, itaenda, inaingia, itaingia, inalipwa, analipwa, anapata, anapokea, gets, get, paid, money, pesa, hela, umeweka, umeandika, nimeweka, nimeandika, does, did, will, was, have, come, go, going, you, i, put, write, on, one, ' +
  'hizo, hizi, za, mwezi, month, jumla, total, kiasi, sh, tsh, shilingi, yote, zote, pamoja, all, together, altogether';
/** The summary of a transfer says what its giver has left. */
const ASKED_OF_GIVER = `${ASKED_OF_DRAFT}, itabaki, itabakiwa, watabaki, watabakiwa, atabaki, atabakiwa, be, left, remain, at, in, with, after, afterwards, then, there, this, baada, baadaye`;

/** Where a truck is, and what an account holds */
const OF_RECORD =
  /(?<!\p{L})(?:(?:where|whose|wapi|ya nani)(?!\p{L}).*\bT \d|T \d.*(?<!\p{L})(?:wapi|ya nani)(?!\p{L})|how much(?!\p{L}).*\s(?:in|on)\s)/iu;

/** "Hii inatoka akaunti gani?": the summary says so. */
export function isAskedOfSummary(words: string, draft: JsonRecord): boolean {
  // "How much is in petty cash" asks for a balance on record, so it is turned away before the
  // vocabulary is tried.
  if (!hasQuestionWord(words) || OF_RECORD.test(words)) return false;
  const explains = (result: JsonRecord, vocabulary: string) => leftOver(words, { result, vocabulary }).length === 0;
  // The receiver is taken out for questions about what will be left, since the summary tells that
  // of the giver. A receiver's name found in no other field stays unexplained.
  const { toSupplierLabel, ...giver } = draft;
  return (
    (askedOfDraft(words, draft) === words && explains(draft, ASKED_OF_DRAFT)) ||
    (Boolean(toSupplierLabel) && asksWhatWillBeLeft(words) && explains(giver, ASKED_OF_GIVER))
  );
}
