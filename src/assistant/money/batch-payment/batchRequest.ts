import { normalizeAssistantText } from '@/records/matching/assistantText';

import { anywhere, atStart, oneOf, tidy } from '../../language/phrases';
import { hasQuestionWord } from '../../language/questionTests';
import { asMeant } from '../../reading/moneyWords';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { readOpening } from '../../reading/readAnswer';
import { invoiceRefsIn, parseInvoiceRef } from '../../reading/readInvoiceReference';
import { readReplyAmount } from '../../reading/readReplyAmount';
import { withoutDays } from '../../reading/readReplyDate';
import { afterNo } from '../../reading/replyWords';
import { verbForms } from '../../reading/verbStems';
import type { Turn } from '../../turn/turn';

/** Many invoices that shall be paid one after another. */
export interface BatchPayRequest {
  readonly customerQuery?: string;
  /** The registration name, where neither a customer nor a source is told apart. */
  readonly supplierQuery?: string;
  /** Where the money comes from: a supplier, or the words of a bank account. */
  readonly sourceQuery?: string;
  /** No invoice that owes more. */
  readonly maxAmount?: number;
  /** Those that were named: "HL-0372 na HL-0370". */
  readonly numbers?: readonly string[];
  /** Numbers that are not to be paid. */
  readonly leftOut?: readonly string[];
}

const PAYS = '(?:lipa|pay|clear)';
const INVOICES = '(?:invoices?|ankara)';
const REQUESTS: readonly RegExp[] = [
  new RegExp(`\\b${PAYS} (?:all )?${INVOICES} (?:zote|all|of|za|ya)\\b`),
  /\bclear all invoices?\b/,
  /\b(?:pay|lipa) all \S+ invoices?\b/,
];

/** "Nyota wamelipa invoice zao zote" */
const PAYS_OR_PAID = /\b(?:lipa|pay)\b|^(?!wateja\b|customers?\b)\S.*\s(?:wamelipa|amelipa|paid)\b/;

/** Wide: it also takes "lipa invoice ya KOPEL". */
export function isBatchInvoicePayRequest(text: string): boolean {
  const said = normalizeAssistantText(text);
  const paysAll = PAYS_OR_PAID.test(said) && /\b(?:zote|all)\b/.test(said) && /\binvoice|\bankara\b/.test(said);
  return paysAll || REQUESTS.some((request) => request.test(said));
}

const NUMBER = String.raw`(?:(?:invoice|ankara|namba|ya|za)\s+)*[a-z]{1,6}-?\d[\w/-]*`;
/** "Isipokuwa HL-0347 na HL-0359" */
const LEAVES_OUT = new RegExp(
  String.raw`[\s,]*\b(?:isipokuwa|ispokuwa|except(?:\s+for)?|excluding|(?:but\s+)?not|bila|without|kasoro|usi\w+|(?!kondoa\b)\w{0,5}ondo(?:a|e)|ukiacha|sio|siyo|ila|lakini|but)\s+${NUMBER}(?:(?:[\s,&]|\b(?:na|and)\b)+${NUMBER})*`,
  'gi',
);

function withoutLeftOut(words: string): string {
  return words.replace(LEAVES_OUT, ' ').trim();
}

const EACH_NUMBER = new RegExp(NUMBER, 'gi');
/** "Wametuma hela za HC-0375 na QT-0369", but "tuma HC-0375 na QT-0369 kwa mteja" sends papers. */
const PAYS_THEM = new RegExp(
  `\\b(?:${verbForms('lip-, zilizolipwa, pay, paid, clear')}|(?:a|wa|i|zi)(?:me|li)(?:tum|ingi|wek|malizi?)\\w*|settled|cleared|received)`,
  'i',
);
const IN_FULL = /\b(?:zote|yote|mbili|tatu|zimelipwa|in full|full|all|both)\b/gi;
const LEADS_TO_SOURCE = /^(?:(?:kutoka|toka|from|kwa|into|via|through|kupitia|kwenye|supplier)\s+)+/i;

const SEVERAL = anywhere('zote, all, invoices, za');
const OTHERS_FIRST = atStart('open, show, fungua, export, nitumie, toa, nipe');

/** "Lipa HL-0372 na HL-0370 kutoka NMB": several in full, since nobody knows to which of them an amount belongs. */
function numbersIn(words: string): readonly string[] {
  const numbers = invoiceRefsIn(withoutLeftOut(words)).filter((number) => /[a-z]/i.test(number));
  const isInFull = readNamedAmounts(words.replace(EACH_NUMBER, ' ')).length === 0;
  return numbers.length > 1 && isInFull && PAYS_THEM.test(words) ? numbers : [];
}

/** One with a number is a single payment. */
export function startsBatchPayment({ words, text }: Pick<Turn, 'words' | 'text'>): boolean {
  if (OTHERS_FIRST.test(words) || hasQuestionWord(words) || /\?\s*$/.test(words)) return false;
  if (numbersIn(asMeant(words)).length > 0) return true;
  if (parseInvoiceRef(withoutLeftOut(words))) return false;
  return [words, text].some((said) => isBatchInvoicePayRequest(said) && SEVERAL.test(said));
}

const WHOSE = '(?:za|ya|wa|of|for)';
const OF_CUSTOMER = '(mteja|customer|wateja)';
/** "Lipa invoice zote za mteja KOPEL …" */
const AFTER_INVOICES = new RegExp(
  `\\b${INVOICES}\\s+(?:(?:zote|all)\\s+)?${WHOSE}\\s+(?:${OF_CUSTOMER}\\s+)?(.+)$`,
  'i',
);
/** "Pay all KOPEL invoices …" */
const BEFORE_INVOICES = new RegExp(`\\b(?:pay|lipa)\\s+all\\s+(?!${INVOICES}\\b)(.+?)\\s+invoices?\\b(.*)$`, 'i');
const SOURCE = new RegExp(
  `(?:^|\\s)(?:${oneOf('kutoka, toka, from, kwa, to, into, via, through, kupitia, kwenye, kwenda, supplier, wasambazaji, imeingia, zimeingia, pesa imeingia, hela imeingia')}\\s+|(?=(?:benki?|akaunti)\\s))(.+)$`,
  'i',
);
const AFTER_NAME = new RegExp(
  `(?:^|\\s)${oneOf('zenye, with, chini, below, under, less than, kiasi, max, mteja, customer, invoice, ankara')}\\b.*$`,
  'i',
);
const OTHER_SOURCE = /^(?:(?:lakini|badilisha|weka)\s+)?(?:(?:kutoka|from|supplier)\s+|(?=(?:benki?|akaunti)\s))(.+)$/i;
const NO_SOURCE = /^(?:(?:kwa|supplier|wasambazaji)\s+)+/i;
const NO_NAME = /[^\w&.)-]+$/;

function nameIn(text: string | undefined): string | undefined {
  return tidy((text ?? '').replace(AFTER_NAME, '').replace(NO_NAME, '')) || undefined;
}

function maxAmountIn(text: string): number | undefined {
  const limit = /\b(?:chini ya|below|under|less than)\s+(.+)/i.exec(text)?.[1];
  const isNamed = limit !== undefined || /\b(?:chini|below|under|max|kiasi)\b/i.test(text);
  return isNamed ? (readReplyAmount(limit ?? text) ?? undefined) : undefined;
}

/** The user's own words. Whoever looks names up sees whether the end of one is a source: "KOPEL SELCOM". */
export function parseBatchInvoicePayRequest(text: string): BatchPayRequest | null {
  const order = asMeant(text);
  const numbers = numbersIn(order);
  const last = numbers.at(-1);
  if (last) {
    const behind = withoutDays(order.slice(order.lastIndexOf(last) + last.length)).replace(IN_FULL, ' ');
    const sourceQuery = nameIn(
      behind.replace(/^(?:[\s,.;:]+|(?:na|and)\s+|(?:wa|a|i|zi)(?:me|li)\w+)+/i, '').replace(LEADS_TO_SOURCE, ''),
    );
    return { numbers, ...(sourceQuery && { sourceQuery }) };
  }
  if (!isBatchInvoicePayRequest(text)) return null;
  const leftOut = (text.match(LEAVES_OUT) ?? []).flatMap((said) => invoiceRefsIn(said));
  const typed = withoutDays(withoutLeftOut(text));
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

/** "Hapana, kutoka QIM": where the money of a previewed batch shall come from instead. */
export function otherSourceIn(words: string): string | undefined {
  const source = OTHER_SOURCE.exec(withoutDays(afterNo(words) || readOpening(words).rest));
  return nameIn(source?.[1]?.replace(NO_SOURCE, ''));
}
