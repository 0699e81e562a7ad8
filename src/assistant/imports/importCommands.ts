import { normalizeAssistantText } from '@/records/matching/assistantText';

import { beginsWithRequest } from '../language/commandWords';
import { createPhraseRegex, createPoliteExactPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { readReplyOpening, readYesOrNo } from '../reading/readYesOrNo';
import { isCancelText, isConfirmText, removeLeadingYes } from '../reading/replyWords';
import { isOnlyBookingRequest } from '../uploads/fileBookingRequest';
import { isCustomerExpenseStart } from './customer-expense/customerExpenseStart';

const IMPORT = createPhraseRegex(
  'expense file, expense import, kagua expense, check expenses, post expenses from file, pakia expense, import expense, ' +
    'excel expense, pdf expense, kagua matumizi, pakia matumizi, diesel excel, diesel file, kagua diesel, pakia diesel, ' +
    'diesel expense, diesel expenses, gharama ya diesel, post diesel',
);
const UPLOADS = createStartPhraseRegex('upload, pakia');
const HANDS_OVER = createPoliteExactPhraseRegex('upload, upload file, pakia faili, expense file, diesel expense');
const ONE_BY_ONE = createPhraseRegex('mstari mmoja, one by one, moja moja, row by row, kagua moja moja');
const BULK = createPhraseRegex(
  'post zote, post all, chapisha zote, chapisha all, weka zote, post missing, post zisizokuwa, weka zisizokuwa',
);
const START = createPhraseRegex('diesel expense, diesel expenses, gharama ya diesel, post diesel, kagua diesel');
const BEGIN = createPoliteExactPhraseRegex('anza, start, begin, anza ukaguzi, anza kupost');
const GOES_ON = createStartPhraseRegex('endelea');
const LOOKS = createStartPhraseRegex('kagua, check');
const SUBJECT = createPhraseRegex('expense, expenses, diesel, matumizi, gharama, mstari');
const SKIP = createStartPhraseRegex('ruka, skip, next, endelea, continue');
const POST = createStartPhraseRegex('post, chapisha, ndio, ndiyo, yes, posti');
const CORRECT = createStartPhraseRegex('sahihi, correct');
const CHECK = createPoliteExactPhraseRegex(
  'ipo, je ipo, je expense ipo, expense ipo, haipo, imepost, je imepost, check, kagua, angalia, tafuta, exists, ' +
    'kagua hii, angalia hii, check hii, kagua mstari huu, angalia mstari huu',
);
const DO_IT = createPoliteExactPhraseRegex('fanya, fanya hivyo, fanya yote');
const PUTS_IN = createPoliteExactPhraseRegex(
  'weka, ziweke, iweke, weka kwenye mfumo, ziweke kwenye mfumo, rekodi, zirekodi, ingiza, ziingize, book them, save them, post them',
);
const LINE = /^(?:mstari|line|row)\s*(?:namba\s*|no\.?\s*|#\s*)?(\d{1,5})\b[\s:,–-]*/i;
const SUPPLIER = /(?:^|\s)(?:supplier|wasambazaji|msambazaji)\s+(?:ni\s+|iwe\s+|is\s+)?(.*?)(?=\s+(?:kwa|for)|$)/i;
const SUPPLIER_FIRST = /^(?:(?:badilisha|rekebisha|weka|change|set)\s+)?(?:supplier|wasambazaji|msambazaji)\s/i;

/**
 * "Diesel expense" alone asks to upload a file. "Diesel expense mwezi huu" (diesel expenses this month) asks for costs.
 */
export function isExpenseUploadRequest(text: string): boolean {
  return HANDS_OVER.test(text.trim());
}

export function isExpenseImportStart(text: string): boolean {
  const isOfFile = IMPORT.test(text) || isExpenseUploadRequest(text) || (UPLOADS.test(text) && SUBJECT.test(text));
  return isOfFile && !isQuestionMessage(text) && !isCustomerExpenseStart(text);
}

const BUT = /^(?:(?:lakini|ila|but)\b[\s,:]*)+/i;

/** "Ndiyo, lakini mstari 3 bei 2600" (yes, but line 3 costs 2600) is only a correction. */
export function removeYesBeforeCorrection(words: string): string {
  const isHalf = isConfirmText(words) && !isImportConfirmation(words) && readYesOrNo(words) === null;
  return isHalf ? removeLeadingYes(words).replace(BUT, '') : words;
}

const ALL_OF_THEM = /(?<=\p{L})[\s,]+(?:zote|yote|all)(?:\s+(?:of them|\p{L}{3,5}|\d{1,3}))?\W*$/iu;

/** "Ndio, zote tano" (yes, all five) is also a yes. */
export function isImportConfirmation(text: string): boolean {
  return readYesOrNo(text.replace(ALL_OF_THEM, '')) === 'yes' || DO_IT.test(text.trim());
}

/** True if the user asks to book the lines. If no review is on screen, it is shown first. */
export function isBookLinesRequest(text: string): boolean {
  return PUTS_IN.test(text.trim()) || isOnlyBookingRequest(text);
}

const SUM = /^(?:(?:na|so|and)\s+)?(?:jumla|total|what(?:'s| is) the total)\b[^\d]{0,30}\W*$/i;

/** "Jumla inakuwa ngapi?" (what's the total?) is answered by the review. */
export function isTotalQuestion(text: string): boolean {
  return SUM.test(text.trim()) && !/\b(?:ya|za|of|for)\s+(?!zote\b|yote\b|all\b)/i.test(text);
}

/** Ends the whole import, because no line is named. */
const CALLS_OFF = createPoliteExactPhraseRegex(
  'futa, ifute, zifute, futa zote, zifute zote, iache, ziache, acha, iondoe, ziondoe, delete it, drop it, leave it',
);

export function isImportCancellation(text: string): boolean {
  return (
    isCancelText(text) ||
    CALLS_OFF.test(text.trim()) ||
    (readReplyOpening(text).answer === 'wait' && readYesOrNo(text) === 'no')
  );
}

export function isOneByOneIntent(text: string): boolean {
  return ONE_BY_ONE.test(text);
}

export function isStartReview(text: string): boolean {
  const goesOn = GOES_ON.test(text) || LOOKS.test(text);
  return START.test(text) || BEGIN.test(text) || (goesOn && SUBJECT.test(text) && !CHECK.test(text));
}

/** True if the user asks to post all lines, not just the current one. */
export function isPostAllIntent(text: string): boolean {
  return !ONE_BY_ONE.test(text) && (BULK.test(text) || isBookLinesRequest(text));
}

export function isBulkPostIntent(text: string): boolean {
  return isPostAllIntent(text) || (!ONE_BY_ONE.test(text) && isStartReview(text));
}

export function isSkipText(text: string): boolean {
  return SKIP.test(text);
}

export function isPostIntent(text: string): boolean {
  return POST.test(text) || /\bpost\b/i.test(text);
}

export function isRouteAckText(text: string): boolean {
  return isImportConfirmation(text) || CORRECT.test(text);
}

export function isExpenseCheckIntent(text: string): boolean {
  return CHECK.test(text.trim());
}

/** Splits "mstari 3 bei 2600" (line 3, price 2600) into the line, from 1, and the rest. */
export function readLineNumber(text: string): { readonly line: number; readonly rest: string } | null {
  const [start, line] = LINE.exec(text.trim()) ?? [];
  return start && line ? { line: Number(line), rest: text.trim().slice(start.length) } : null;
}

const NUMBERS = String.raw`\d{1,5}(?:(?:\s*(?:,|&|\bna\b|\band\b)\s*)+\d{1,5})*`;
const LINES = '(?:mstari|mistari|lines?|rows?)';
const LEAVE = '(?:ruka|skip|acha|iache|ondoa|usipost|usiweke|usirekodi|usichapishe|isipokuwa|kasoro|except)';
/** "Toa 50000" (take out 50000) is about money, so these verbs need a word for "line". */
const TAKE_OUT = '(?:toa|futa|remove|delete)';
const UNWANTED = new RegExp(
  String.raw`\b(?:(?:${LEAVE}\s+(?:${LINES}\s+)?|${TAKE_OUT}\s+${LINES}\s+)(${NUMBERS})|${LINES}\s+(${NUMBERS})[\s,:–-]+(?:${LEAVE}|(?:ni|is)\s+(?:jumla|total)))[.!]?$`,
  'i',
);

/** The lines to leave out, from 1: "ruka mstari 3 na 5" (skip lines 3 and 5). */
export function readLinesToSkip(text: string): readonly number[] {
  const [, after, before = ''] = UNWANTED.exec(text.trim()) ?? [];
  return (after ?? before).match(/\d+/g)?.map(Number) ?? [];
}

/** The beginning of "zote ni za supplier Iringa Garage" (all are from Iringa Garage). */
const ALL_OF =
  /^(?:(?:mistari )?(?:zote|yote)|hizi(?: zote)?|all)\s+(?:ni\s+|are\s+)?(?:za|ya|of|from)\s+(?=supplier|msambazaji|wasambazaji)/;

export function readSupplierCommand(text: string): string | null {
  const said = normalizeAssistantText(text).replace(ALL_OF, '');
  if (!SUPPLIER_FIRST.test(said) || beginsWithRequest(said)) return null;
  const name = SUPPLIER.exec(said)?.[1]?.trim() ?? '';
  return name.length >= 2 ? name : null;
}

/** The account in "malipo petty cash Tunduma" (paid from petty cash Tunduma). */
export function readPayerCommand(text: string): string | null {
  return /^malipo\s+(?!ya\b)(\D+)$/i.exec(text.trim())?.[1] ?? null;
}

const TYPE =
  /^(?:(?:badilisha|rekebisha|weka|change|set)\s+)?(?:aina|type)\b(?:\s+(?:ya|gharama|matumizi|yake|ni|iwe|to|is)\b)*[\s:]+(?=\S)(.+)$/i;
const IS = /^(?:(?:hii|huu|hiyo)\s+)?ni\s+(.+)$/i;

/** The type in "aina Tyres" (type Tyres). "Ni matairi" (it's tyres) counts only while we ask for the type. */
export function readTypeCommand(text: string, isAwaited: boolean): string | null {
  return (TYPE.exec(text.trim()) ?? (isAwaited ? IS.exec(text.trim()) : null))?.[1] ?? null;
}
