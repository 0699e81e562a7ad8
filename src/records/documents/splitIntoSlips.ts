import { formatMoneyWhole } from '@/core/money/moneyText';

import { createWholeWordRegex } from './documentWords';
import { OCR_DOCUMENT_BREAK } from './ocrLines';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';
import { WALLET_MESSAGE_START } from './slipFields';
import { parseSlipHintsFromText, type SlipHints } from './slipHints';

/** True for an amount with a date or a number. Labels alone, or values alone, aren't a slip. */
export function isSlipText(text: string): boolean {
  const { amount, amountsFound = [], isFailed, date, reference } = parseSlipHintsFromText(text);
  return Boolean((amount || amountsFound.length > 0 || isFailed) && (date || reference));
}

/** The label before a value, with or without a colon. */
const LABEL = /^\W*([a-z][a-z .]*?)\W*(?:(?:tzs|tsh|usd)\W*)?(?:\d|:)/i;

function labelsIn(lines: readonly string[]): readonly string[] {
  return lines.map((line) => LABEL.exec(line)?.[1]?.toLowerCase() ?? '');
}

/** If so many labels occur twice, the text contains two slips of the same kind. */
const EQUAL_LABELS = 3;

/** The line where the second of two similar slips begins. 0 for a single slip. */
function secondSlipAt(lines: readonly string[]): number {
  const labels = labelsIn(lines);
  const repeated = labels.filter((label, place) => label && labels.indexOf(label) < place);
  const first = labels.findIndex((label) => repeated.includes(label));
  if (new Set(repeated).size < EQUAL_LABELS) return 0;
  // Both slips have as many lines above their first label.
  return Math.max(0, labels.indexOf(labels[first] ?? '', first + 1) - first);
}

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/;

const BILL = createWholeWordRegex('invoice, ankara, cover note, policy, premium, licen[cs]e, leseni');

/** Bills and insurances don't count, because receipts name them, and they have several dates. */
function areDated(one: SlipHints, other: SlipHints): boolean {
  return [one, other].every(({ amount, date, rawText = '' }) => amount && date && !BILL.test(rawText));
}

/** Two payments have different numbers and times. */
function areOwnPayments(one: SlipHints, other: SlipHints): boolean {
  const [moment, another] = [one, other].map(({ date, rawText = '' }) => `${date} ${TIME.exec(rawText)?.[0]}`);
  const areNumbered = Boolean(one.reference && other.reference) && one.reference !== other.reference;
  const areSure = !one.isAmountGuessed && !other.isAmountGuessed;
  return areSure && areDated(one, other) && areNumbered && moment !== another;
}

/** Figures that add up belong to a single payment. */
function isUnsure(text: string): boolean {
  return parseSlipHintsFromText(text).amountNeedsReview === true;
}

function areTwoSlips(one: string, other: string): boolean {
  const [read, next] = [one, other].map(parseSlipHintsFromText);
  if (!read || !next || !isSlipText(one) || !isSlipText(other)) return false;
  // The first attempt was declined, and the second one was paid.
  if (read.isFailed !== next.isFailed && read.reference !== next.reference) return true;
  // If the amounts are the same, a till and its card reader may each have printed a part of one receipt.
  const areOthers = areDated(read, next) && read.amount !== next.amount;
  if (areOthers && ((read.truckPlate && next.truckPlate) || isUnsure(`${one}\n${other}`))) return true;
  const [labels, others] = [one, other].map((text) => labelsIn(text.split('\n')).filter(Boolean));
  const shared = labels?.filter((label) => others?.includes(label)) ?? [];
  const isOfOther = Boolean(read.sourceLabel && next.sourceLabel) && read.sourceLabel !== next.sourceLabel;
  return isOfOther || new Set(shared).size >= EQUAL_LABELS;
}

/** A longer text is a statement. */
const MOST_LINES = 60;

function hasSeveralMoments(text: string): boolean {
  return [new RegExp(TIME, 'g'), DATE_IN_TEXT_PATTERN].some((moment) => new Set(text.match(moment)).size > 1);
}

/** The line where a second, different payment begins. 0 if we can't tell. */
function secondPaymentAt(lines: readonly string[], mayBeEqual = false): number {
  const text = lines.join('\n');
  if (lines.length > MOST_LINES || !hasSeveralMoments(text) || !(mayBeEqual || isUnsure(text))) return 0;
  return Math.max(
    0,
    lines.findIndex((_, at) => {
      const [one, other] = halvesOf(lines, at, '\n').map(parseSlipHintsFromText);
      return one && other && areOwnPayments(one, other) && (mayBeEqual || one.amount !== other.amount);
    }),
  );
}

const SAYS = String.raw`\b(?:ume(?:tuma|lipa|pokea|toa|weka)|samahani|sorry|you have (?:successfully )?[a-z]+)\b`;
/** Messages that begin with the number of the payment, as in "CI261017.1402.K10021 Confirmed. You have sent …". */
const NUMBERED = String.raw`\b(?:(?:muamala|txn|trans(?:action)?)\W*(?:no|na|id|namba)\W+(?=\S*\d)\S+|[a-z]{2}\d{6}\.\d{4}\.\w+)\W+(?:confirmed\W+|imethibitishwa\W+)?${SAYS}`;
const EACH_MESSAGE = new RegExp(`(?=${WALLET_MESSAGE_START.source}|${NUMBERED}|${SAYS})`, 'gi');
const IS_MESSAGE = new RegExp(String.raw`${SAYS}[^.]{0,60}?\d[\d,]{2,}`, 'i');

/** A bank's message, such as "Dear customer, TZS 90,000 has been debited from your account". */
const OF_BANK =
  /(?:\b(?:dear|ndugu)\b[^.\n]{0,40})?(?:tzs|tshs?|usd)\W?[\d,.]+\s+(?:has|have)\s+been\s+(?:debited|credited)\b/i;
/** Words that occur in messages about payments, but not in what users ask the assistant to do. */
const TELLS_STATE = /\b(?:salio|bal(?:ance)?|ref(?:erence)?|kumbukumbu|ada|fee|charges?)\b/i;

/** Where a copied message of a wallet or bank begins in a text. -1 if there is none. */
export function findPaymentMessageStart(text: string): number {
  const start = [WALLET_MESSAGE_START, OF_BANK, IS_MESSAGE]
    .map((message) => text.search(message))
    .find((place) => place >= 0);
  const { amount, isFailed, amountsFound = [] } = start === undefined ? {} : parseSlipHintsFromText(text.slice(start));
  const isOne = start !== undefined && TELLS_STATE.test(text.slice(start)) && /\d,\d{3}/.test(text);
  return isOne && (amount || isFailed || amountsFound.length > 0) ? start : -1;
}

/** Splits the text of a screen into messages. Text between two messages belongs to the second one. */
function messagesIn(text: string): readonly string[] {
  const messages: string[] = [];
  let begun = '';
  const starts = [...text.matchAll(EACH_MESSAGE)].map(({ index }) => index);
  for (const [at, start] of [0, ...starts].entries()) {
    begun += text.slice(start, starts[at]);
    if (!IS_MESSAGE.test(begun) && !(WALLET_MESSAGE_START.test(begun) && /\d,\d{3}/.test(begun))) continue;
    messages.push(begun);
    begun = '';
  }
  const last = messages.pop();
  return last === undefined ? [] : [...messages, last + begun];
}

/** Splits a text into its payment slips. Returns it whole if they can't be separated safely. */
export function splitIntoSlips(text: string): readonly string[] {
  const messages = messagesIn(text);
  if (messages.length > 1) return messages;
  const papers = text.split(OCR_DOCUMENT_BREAK);
  const apart = papers.findIndex(
    (_, place) => place > 0 && areTwoSlips(...halvesOf(papers, place, OCR_DOCUMENT_BREAK)),
  );
  if (apart > 0) return halvesOf(papers, apart, OCR_DOCUMENT_BREAK).flatMap(splitIntoSlips);
  const lines = text.split(/[\n\f]/);
  const second = secondSlipAt(lines) || secondPaymentAt(lines);
  const halves = halvesOf(lines, second, '\n');
  return second > 0 && halves.every(isSlipText) ? halves.flatMap(splitIntoSlips) : [text];
}

function halvesOf(pieces: readonly string[], place: number, between: string): readonly [string, string] {
  return [pieces.slice(0, place).join(between), pieces.slice(place).join(between)];
}

/** True if the picture may show a second payment, so that the user should check it. */
export function mayShowSecondPayment(text: string): boolean {
  const slips = text.split(OCR_DOCUMENT_BREAK).filter(isSlipText).map(parseSlipHintsFromText);
  return new Set(slips.map(({ amount }) => amount)).size > 1 || secondPaymentAt(text.split(/[\n\f]/), true) > 0;
}

export function formatSlipFacts({ amount, currency, date, reference }: SlipHints): string {
  return [amount && formatMoneyWhole(amount, currency), date, reference && `ref ${reference}`]
    .filter(Boolean)
    .join(' · ');
}
