import { isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { findNameRanges } from '../reading/findUnexplainedWords';
import { mentionsFixedCost } from '../reading/fixedCosts';
import { findFullBalanceRange } from '../reading/fullBalance';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { hasMoneyVerb } from '../reading/moneyVerbs';
import { readNote } from '../reading/readNote';
import { platesIn } from '../reading/readReplyPlate';
import { standardizeMoneyWords } from '../reading/standardizeMoneyWords';
import type { Turn } from '../turn/turn';
import { PARTY_TYPES, type PartyNames } from './knownNames';

const HAS_PAID =
  /\b(?:(?:ka|(?:a|wa)me)lipa|(?:ka|(?:a|wa)me)maliz(?:a|ia)|(?:i|zi)(?:me|li)(?:sha)?lipwa|(?:ya|zi)me(?:fika|ingia)|settled|cleared)\b/i;
const PAYS = /lip|maliz|\bpa(?:y|id)|receiv|poke/i;
const IS_OWED = /\bha\w{0,3}ja\w*lip|\bunpaid\b|\bnot (?:yet )?(?:been )?paid\b/i;
const NAMES_PART = /\b(?:nusu|robo|half|quarter)\b/i;
const NAMES_INVOICE = /\b[a-z]{1,6}-\d{2,}/i;

/** Does the text pay an invoice without an amount, like "HL-0382 imelipwa yote" (HL-0382 was paid in full)? */
export function isInvoicePayment(words: string, names: PartyNames): boolean {
  const isPart = findFullBalanceRange(words) !== null || NAMES_PART.test(words);
  const hasAccount = findNameRanges(words, names.account).length > 0;
  const isPayment = HAS_PAID.test(words) || [isPart, PAYS.test(words), hasAccount].filter(Boolean).length > 1;
  return NAMES_INVOICE.test(words) && isPayment && !IS_OWED.test(words);
}

const PAYS_FIRST = new RegExp(`^${buildVerbPattern('lip-, pay, hamish-, top.?up, withdraw')}\\s`, 'i');
/** "Waongezee" (add to their balance), but not "ongeza supplier …" (add a supplier) */
const ADDS_TO_THEM =
  /\b(?:u|tu|ni|m)?(?:wa|mw?|mu)(?:ongez|wek|jaz)(?:e|ee|ea)\b|\b(?:i|zi)(?:ongez|wek|jaz)(?:e|ew|ee|ea)we\b/i;
/** A truck owner's revenue or expense: "ongeza mapato ya Omary Bakari" (add a revenue of Omary Bakari). */
const NAMES_PERSONAL =
  /^(?:ongeza|weka|ingiza|andika|rekodi|add|record|book|post)\s+(?:(?:a|the)\s+)?(?:personal\s+)?(?:mapato|matumizi|revenue|expense)\b(?!s)/i;
/** Is this a payment without an amount, like "lipa Gurudumu" (pay Gurudumu)? */
export function isPartyPayment(words: string, names: PartyNames): boolean {
  const isNamed = PARTY_TYPES.some((sort) => findNameRanges(words, names[sort]).length > 0);
  const isMeant = PAYS_FIRST.test(words) || ADDS_TO_THEM.test(words) || NAMES_PERSONAL.test(words);
  return isMeant && (isNamed || platesIn(words).length > 0);
}

const RECORDS = new RegExp(
  `^${buildVerbPattern('wek-, wekee-, andik-, ingiz-, ongez-, rekodi, add, book, record')}\\s`,
  'i',
);
/** Does the text record a truck's cost, like "weka bima ya T 229 DFC" (record the insurance of T 229 DFC)? */
export function isTruckCostCommand(words: string): boolean {
  return RECORDS.test(words) && mentionsFixedCost(words) && platesIn(words).length > 0;
}

/** "Toa milioni CRDB" (withdraw a million from CRDB), but not "milioni hizo" (those millions) */
const NAMES_UNIT = /\b(?:elfu|laki|milioni)\b(?!\s+h(?:iz|iy)o\b)/i;
/** A price for each: "matairi mawili @720,000" (two tyres at 720,000). */
const NAMES_PRICE = /@\s*\d{3}/;

export function mentionsAmount(words: string): boolean {
  if ((NAMES_UNIT.test(words) && hasMoneyVerb(words)) || NAMES_PRICE.test(words)) return true;
  return readMentionedAmounts(words).some(({ value, isDoubtful }) => !isDoubtful && (value === null || value >= 100));
}

/** "Invoice zaidi ya 5,000,000" (invoices above 5,000,000) is a search. */
export const COMPARISON_WORDS =
  /\b(?:zaidi|chini|juu|kuanzia|above|over(?=\s+(?:tzs\s+)?\d)|under|below|more|less|least|most|between|\p{L}*zidi\p{L}*)\b/iu;
/** "Invoice za milioni 5" (invoices of 5 million) is a search. */
const LISTS = /^(?:invoices?|ankara|transactions?|deposits?|withdraw(?:al)?s?|orders?)\s+(?:za|zote|of|with|zenye)\b/i;
/** An order with a condition: "If PUMA is below 10 million, top them up …" */
export const STARTS_WITH_CONDITION =
  /^(?:if|kama(?! (?:ile|hiyo|hizo|hii|\w*vyo\w*|ya|kawaida)\b)|ikiwa|endapo|iwapo|when|once|unless)\b.*[,;]/i;
const SETTLES = /\b(?:settled|cleared|paid|(?:ya|zi)me(?:fika|ingia))\b|lip|maliz/i;

/** Does the message tell an amount or a paid invoice, without asking for records? */
export function isPaymentMessage({ typedText, normalizedText }: Pick<Turn, 'typedText' | 'normalizedText'>): boolean {
  const { rest } = readNote(standardizeMoneyWords(typedText));
  const isAsking =
    isQuestionMessage(typedText) ||
    LISTS.test(rest) ||
    isRecordViewRequest({ typedText, normalizedText }) ||
    (COMPARISON_WORDS.test(rest) && !STARTS_WITH_CONDITION.test(rest));
  return !isAsking && (mentionsAmount(rest) || (NAMES_INVOICE.test(rest) && SETTLES.test(rest)));
}

/** Does the text order a payment? It needs no amount if a slip comes with it. */
export function isPaymentCommand(words: string): boolean {
  const order = standardizeMoneyWords(words);
  return (hasMoneyVerb(order) || PAYS.test(order)) && !isQuestionMessage(order);
}
