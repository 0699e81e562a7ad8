import { normalizeAssistantText } from '@/records/matching/assistantText';

import { collapseWhitespace, createPhraseRegex, createStartPhraseRegex, phrasePattern } from '../../language/phrases';
import { isQuestionMessage } from '../../language/questionChecks';
import { buildVerbPattern } from '../../reading/buildVerbPattern';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { findAllInvoiceReferences, parseInvoiceRef } from '../../reading/readInvoiceReference';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { removeDates } from '../../reading/readReplyDate';
import { readReplyOpening } from '../../reading/readYesOrNo';
import { readTextAfterNo } from '../../reading/replyWords';
import { standardizeMoneyWords } from '../../reading/standardizeMoneyWords';
import type { Turn } from '../../turn/turn';

export interface BatchPayRequest {
  readonly customerQuery?: string;
  /** The company that issued the invoices, if neither a customer nor a source could be told apart. */
  readonly supplierQuery?: string;
  /** A supplier's name, or the words for a bank account. */
  readonly sourceQuery?: string;
  /** Only invoices with at most this unpaid amount. */
  readonly maxAmount?: number;
  /** The invoices that the user lists: "HL-0372 na HL-0370" (HL-0372 and HL-0370). */
  readonly numbers?: readonly string[];
  /** Invoices that must not be paid. */
  readonly leftOut?: readonly string[];
}

const PAYS = '(?:lipa|pay|clear)';
const INVOICES = '(?:invoices?|ankara)';
const REQUESTS: readonly RegExp[] = [
  new RegExp(`\\b${PAYS} (?:all )?${INVOICES} (?:zote|all|of|za|ya)\\b`),
  /\bclear all invoices?\b/,
  /\b(?:pay|lipa) all \S+ invoices?\b/,
];

/** As in "Nyota wamelipa invoice zao zote" (Nyota have paid all their invoices). */
const PAYS_OR_PAID = /\b(?:lipa|pay)\b|^(?!wateja\b|customers?\b)\S.*\s(?:wamelipa|amelipa|paid)\b/;

/** Also true for some requests about a single invoice, such as "lipa invoice ya KOPEL" (pay KOPEL's invoice). */
export function isBatchInvoicePayRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  const paysAll = PAYS_OR_PAID.test(said) && /\b(?:zote|all)\b/.test(said) && /\binvoice|\bankara\b/.test(said);
  return paysAll || REQUESTS.some((request) => request.test(said));
}

const NUMBER = String.raw`(?:(?:invoice|ankara|namba|ya|za)\s+)*[a-z]{1,6}-?\d[\w/-]*`;
/** As in "isipokuwa HL-0347 na HL-0359" (except HL-0347 and HL-0359). */
const LEAVES_OUT = new RegExp(
  String.raw`[\s,]*\b(?:isipokuwa|ispokuwa|except(?:\s+for)?|excluding|(?:but\s+)?not|bila|without|kasoro|usi\w+|(?!kondoa\b)\w{0,5}ondo(?:a|e)|ukiacha|sio|siyo|ila|lakini|but)\s+${NUMBER}(?:(?:[\s,&]|\b(?:na|and)\b)+${NUMBER})*`,
  'gi',
);

function withoutLeftOut(words: string): string {
  return words.replace(LEAVES_OUT, ' ').trim();
}

const EACH_NUMBER = new RegExp(NUMBER, 'gi');
/**
 * "Wametuma hela za HC-0375" (they have sent the money for …) is a payment. "Tuma HC-0375 kwa mteja" (send … to the
 * customer) sends a document.
 */
const PAYS_THEM = new RegExp(
  `\\b(?:${buildVerbPattern('lip-, zilizolipwa, pay, paid, clear')}|(?:a|wa|i|zi)(?:me|li)(?:tum|ingi|wek|malizi?)\\w*|settled|cleared|received)`,
  'i',
);
const IN_FULL = /\b(?:zote|yote|mbili|tatu|zimelipwa|in full|full|all|both)\b/gi;
const LEADS_TO_SOURCE = /^(?:(?:kutoka|toka|from|kwa|into|via|through|kupitia|kwenye|supplier)\s+)+/i;

const SEVERAL = createPhraseRegex('zote, all, invoices, za');
const OTHERS_FIRST = createStartPhraseRegex('open, show, fungua, export, nitumie, toa, nipe');

/** Invoices that the text pays in full. Empty if there is an amount, because nobody knows which invoice it's for. */
function numbersIn(words: string): readonly string[] {
  const numbers = findAllInvoiceReferences(withoutLeftOut(words)).filter((number) => /[a-z]/i.test(number));
  const isInFull = readMentionedAmounts(words.replace(EACH_NUMBER, ' ')).length === 0;
  return numbers.length > 1 && isInFull && PAYS_THEM.test(words) ? numbers : [];
}

/** A request with a single invoice number is a normal payment. */
export function isBatchPaymentStart({
  typedText,
  normalizedText,
}: Pick<Turn, 'typedText' | 'normalizedText'>): boolean {
  if (OTHERS_FIRST.test(typedText) || isQuestionMessage(typedText) || /\?\s*$/.test(typedText)) return false;
  if (numbersIn(standardizeMoneyWords(typedText)).length > 0) return true;
  if (parseInvoiceRef(withoutLeftOut(typedText))) return false;
  return [typedText, normalizedText].some((said) => isBatchInvoicePayRequest(said) && SEVERAL.test(said));
}

const WHOSE = '(?:za|ya|wa|of|for)';
const OF_CUSTOMER = '(mteja|customer|wateja)';
/** As in "lipa invoice zote za mteja KOPEL …" (pay all invoices of customer KOPEL …). */
const AFTER_INVOICES = new RegExp(
  `\\b${INVOICES}\\s+(?:(?:zote|all)\\s+)?${WHOSE}\\s+(?:${OF_CUSTOMER}\\s+)?(.+)$`,
  'i',
);
const BEFORE_INVOICES = new RegExp(`\\b(?:pay|lipa)\\s+all\\s+(?!${INVOICES}\\b)(.+?)\\s+invoices?\\b(.*)$`, 'i');
const SOURCE = new RegExp(
  `(?:^|\\s)(?:${phrasePattern('kutoka, toka, from, kwa, to, into, via, through, kupitia, kwenye, kwenda, supplier, wasambazaji, imeingia, zimeingia, pesa imeingia, hela imeingia')}\\s+|(?=(?:benki?|akaunti)\\s))(.+)$`,
  'i',
);
const AFTER_NAME = new RegExp(
  `(?:^|\\s)${phrasePattern('zenye, with, chini, below, under, less than, kiasi, max, mteja, customer, invoice, ankara')}\\b.*$`,
  'i',
);
const OTHER_SOURCE = /^(?:(?:lakini|badilisha|weka)\s+)?(?:(?:kutoka|from|supplier)\s+|(?=(?:benki?|akaunti)\s))(.+)$/i;
const NO_SOURCE = /^(?:(?:kwa|supplier|wasambazaji)\s+)+/i;
const NO_NAME = /[^\w&.)-]+$/;

function nameIn(text: string | undefined): string | undefined {
  return collapseWhitespace((text ?? '').replace(AFTER_NAME, '').replace(NO_NAME, '')) || undefined;
}

function maxAmountIn(text: string): number | undefined {
  const limit = /\b(?:chini ya|below|under|less than)\s+(.+)/i.exec(text)?.[1];
  const isNamed = limit !== undefined || /\b(?:chini|below|under|max|kiasi)\b/i.test(text);
  return isNamed ? (readReplyAmount(limit ?? text) ?? undefined) : undefined;
}

/**
 * Reads an order to pay several invoices. In "KOPEL SELCOM", the last word may be the source: `splitCustomerAndSource`
 * checks that.
 */
export function parseBatchInvoicePayRequest(text: string): BatchPayRequest | null {
  const order = standardizeMoneyWords(text);
  const numbers = numbersIn(order);
  const last = numbers.at(-1);
  if (last) {
    const behind = removeDates(order.slice(order.lastIndexOf(last) + last.length)).replace(IN_FULL, ' ');
    const sourceQuery = nameIn(
      behind.replace(/^(?:[\s,.;:]+|(?:na|and)\s+|(?:wa|a|i|zi)(?:me|li)\w+)+/i, '').replace(LEADS_TO_SOURCE, ''),
    );
    return { numbers, ...(sourceQuery && { sourceQuery }) };
  }
  if (!isBatchInvoicePayRequest(text)) return null;
  const leftOut = (text.match(LEAVES_OUT) ?? []).flatMap((said) => findAllInvoiceReferences(said));
  const typed = removeDates(withoutLeftOut(text));
  const [, before, rest = ''] = BEFORE_INVOICES.exec(typed) ?? [];
  const [, ofCustomer, after = ''] = (!before && AFTER_INVOICES.exec(typed)) || [];
  const told = before ? `${before}${rest}` : after;
  const source = SOURCE.exec(told || typed);
  const sourceQuery = nameIn(source?.[1]?.replace(NO_SOURCE, ''));
  const name = nameIn(told?.slice(0, source?.index));
  const isCustomer = before || ofCustomer || sourceQuery;
  return {
    ...(name && (isCustomer ? { customerQuery: name } : { supplierQuery: name })),
    ...(sourceQuery && { sourceQuery }),
    maxAmount: maxAmountIn(typed),
    ...(leftOut.length > 0 && { leftOut }),
  };
}

const STAND_IN = 'Zz';

/**
 * Reads an order with a stand-in for the customer's name. The words in "Mteja Kwanza" (first customer) would otherwise
 * count, and the order would be for all customers.
 */
export function parseBatchRequestWithCustomers(text: string, customers: ReadonlySet<string>): BatchPayRequest | null {
  const [range] = findNameRanges(text, customers).toSorted((a, b) => b.to - b.from - (a.to - a.from));
  if (!range) return parseBatchInvoicePayRequest(text);
  const request = parseBatchInvoicePayRequest(text.slice(0, range.from) + STAND_IN + text.slice(range.to));
  const withName = (query: string | undefined) => query?.replace(STAND_IN, () => text.slice(range.from, range.to));
  return (
    request && {
      ...request,
      customerQuery: withName(request.customerQuery),
      supplierQuery: withName(request.supplierQuery),
      sourceQuery: withName(request.sourceQuery),
    }
  );
}

/** The new source for a batch that isn't confirmed yet: "hapana, kutoka QIM" (no, from QIM). */
export function readNewPaymentSource(words: string): string | undefined {
  const source = OTHER_SOURCE.exec(removeDates(readTextAfterNo(words) || readReplyOpening(words).rest));
  return nameIn(source?.[1]?.replace(NO_SOURCE, ''));
}
