import { normalizeAssistantText } from '@/records/matching/assistantText';

import { createPhraseRegex, createStartPhraseRegex } from '../../language/phrases';
import { isAssistantChitchat } from '../../language/smallTalk';
import { createReplyPartsReader } from '../../reading/replyParts';

const OPENINGS =
  'rekodi malipo, record payment, lipa invoice, pay invoice, lipa bili, malipo ya invoice, malipo ya ankara, ' +
  'fanya malipo, andika malipo, post payment, invoice payment, lipa ankara';
const STARTS = createPhraseRegex(OPENINGS);
const OTHERS_FIRST = createStartPhraseRegex('open, show, fungua, export, nitumie, payment advice, naweza, ninaweza');
const PAYS = createPhraseRegex('lipa, pay, kulipa, kalipa, amelipa, wamelipa');
const NAMES_INVOICE = /\binvoice|ankara|bili\b|\binv[-_]?\d|\b[a-z]{1,6}-\d\d/;
/** "Invoice HL-0372 has been paid in full" is a payment. Without a number, the user wants a list. */
const [IS_PAID, NUMBER] = [/\bpaid\b/, /\b[a-z]{1,6}-\d\d/];
const PAYMENT = createPhraseRegex('malipo');
const NAMES_ITS_INVOICE = /\binvoice|ankara\b/;
const ABOUT_ALL_PAYMENTS = createPhraseRegex('payment advice, malipo leo, nilipe nini, nisaidie');

const IS_OWED = /\bnot (?:yet )?(?:been )?paid\b|\bunpaid\b/;

export function isInvoicePaymentStart(text: string): boolean {
  const said = normalizeAssistantText(text);
  if (OTHERS_FIRST.test(said) || IS_OWED.test(said)) return false;
  if (STARTS.test(said) || (PAYS.test(said) && NAMES_INVOICE.test(said)) || (IS_PAID.test(said) && NUMBER.test(said)))
    return true;
  return PAYMENT.test(said) && NAMES_ITS_INVOICE.test(said) && !ABOUT_ALL_PAYMENTS.test(said);
}

export interface PaymentSource {
  /** Undefined if the name alone doesn't tell. */
  readonly paymentType?: 'bank' | 'supplier';
  readonly label?: string;
}

const partsOf = createReplyPartsReader(
  OPENINGS,
  ['bank', 'kutoka benk, kutoka bank, kutoka akaunti, kwa benk, kwa bank, benk, bank, akaunti, account'],
  ['supplier', 'kutoka supplier, kwa supplier, supplier, wasambazaji, msambazaji'],
  ['either', 'kutoka, from, into, kupitia, via, through'],
  ['invoice', 'invoice, ankara, namba, number'],
);
export const PAYMENT_PHRASES = partsOf.vocabulary;

/** Who received the money, if the reply says it: "benk NMB TZS" (bank NMB TZS), "kutoka SELCOM" (from SELCOM). */
export function parsePaymentSource(text: string): PaymentSource {
  const { opening, bare, named } = partsOf(text);
  const otherwise = named.either || (opening ? undefined : bare) || undefined;
  if (named.bank !== undefined) return { paymentType: 'bank', label: named.bank || otherwise };
  if (named.supplier !== undefined) return { paymentType: 'supplier', label: named.supplier || otherwise };
  return { label: named.either || undefined };
}

const LONGEST_NAME = 5;

/** The name in a reply that contains nothing else, except perhaps an amount. */
export function readSourceWithoutLabel(text: string): string | null {
  const { opening, bare, tail } = partsOf(text);
  const name = opening || isAssistantChitchat(text) ? '' : bare || tail;
  return name && name.split(' ').length <= LONGEST_NAME ? name : null;
}
