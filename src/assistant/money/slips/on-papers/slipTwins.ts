import { anywhere } from '@/assistant/language/phrases';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { openDraft } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { withDetailsOf } from '@/records/documents/payment-proof/billBesidePayment';
import { paperStateOf } from '@/records/documents/payment-proof/paperState';
import { inDigits } from '@/records/documents/photo-text/ocrGlyphs';
import { parseSlipHintsFromText, type SlipHints, slipKey } from '@/records/documents/slipHints';
import {
  amountsOfCopies,
  areAtOtherTimes,
  areCopies,
  areOfOnePurchase,
  differInAmount,
  haveOneTime,
  isCopy,
  isPaidBy,
} from '@/records/documents/slips/copiesOfSlip';
import { factsOfSlip } from '@/records/documents/slips/slipsInText';
import { namesSlip } from '@/records/documents/slips/takenBack';
import { vehiclesIn } from '@/records/documents/truck-papers/fleetPlates';
import { levenshtein } from '@/records/matching/editDistance';

/** What tells one payment from another. */
type SlipFacts = Pick<
  SlipHints,
  'reference' | 'amount' | 'amountsFound' | 'date' | 'payer' | 'beneficiary' | 'rawText'
>;

/** Digits that a photo takes for each other. */
const ALIKE = ['06', '08', '14', '17', '27', '35', '38', '49', '56', '68', '89'];

/** Any letter may have been misread; of two digits, the last ones also count on from receipt to receipt. */
function looksAlike(one: string, other: string, isLast: boolean): boolean {
  if (/\D/.test(one + other)) return true;
  const pair = [one, other].sort().join('');
  return ALIKE.includes(pair) && !(isLast && Math.abs(Number(one) - Number(other)) === 1);
}

/** At most one character was misread, lost or added. */
function isMisread(one: string, other: string): boolean {
  const [shorter, longer] = one.length <= other.length ? [one, other] : [other, one];
  if (longer.length - shorter.length > 1) return false;
  const start = [...shorter].findIndex((character, place) => character !== longer[place]);
  if (start < 0) return true;
  const isSameLength = shorter.length === longer.length;
  const rest = longer.slice(start + 1);
  if (shorter.slice(isSameLength ? start + 1 : start) !== rest) return false;
  return !isSameLength || looksAlike(shorter.charAt(start), longer.charAt(start), rest === '');
}

/** Two photos of one number may differ in a letter. */
export function isSameNumber(one: string, other: string): boolean {
  return isMisread(inDigits(one), inDigits(other));
}

/** Of a long number, a dim photo spoils several characters: the minute of the payment then says that it is the same. */
function isSpoiled(one: SlipFacts, other: SlipFacts): boolean {
  const [number = '', second = ''] = [one, other].map(({ reference = '' }) => inDigits(reference));
  const hasLetters = [number, second].every((each) => /[A-Z]/.test(each));
  const most = Math.floor(Math.max(number.length, second.length) / 4);
  return hasLetters && haveOneTime(one, other) && levenshtein(number, second, most) <= most;
}

/** Two names that have no word in common. */
export function areOthers(one: string | undefined, other: string | undefined): boolean {
  const words = (name = ''): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];
  return Boolean(one && other) && !words(one).some((word) => words(other).includes(word));
}

/** What it says that was paid, or may have been. */
export function amountsOf({ amount, amountsFound = [] }: SlipFacts): readonly number[] {
  return amount ? [amount] : amountsFound;
}

/** A paper has several numbers: of one photo this one was read as its reference, of the other that one. */
function shareNumber(one: SlipFacts, other: SlipFacts): boolean {
  const [reference, second] = [one, other].map((slip) => inDigits(slip.reference ?? ''));
  return (Boolean(reference) && reference === second) || namesSlip(one, other) || namesSlip(other, one);
}

/** One number is one payment, whoever keeps the paper. */
function haveOneNumber(one: SlipFacts, other: SlipFacts): boolean {
  const [number, second] = [one, other].map(({ reference = '' }) => inDigits(reference));
  return number !== undefined && /\d{3}/.test(number) && number === second;
}

/** Two photos of one payment may differ in a letter, and two payments only in their number: the user says which. */
export function mayBeSamePayment(one: SlipFacts, other: SlipFacts): boolean {
  const [amounts, others] = [one, other].map(amountsOf);
  // Of one, a photo has lost the amount.
  if (!amounts?.length || !others?.length) return haveOneNumber(one, other) && haveOneTime(one, other);
  const [truck, another] = [one, other].map(({ rawText = '' }) => vehiclesIn(rawText).truckPlate);
  const areOfOtherTrucks = truck && another && !isMisread(inDigits(truck), inDigits(another));
  if (areAtOtherTimes(one, other) || areOfOtherTrucks) return false;
  if (one.date && other.date && one.date !== other.date) return false;
  // What stands beside an account's stars is easily misread as a name.
  if (haveOneNumber(one, other)) return true;
  if (areOthers(one.payer, other.payer) || areOthers(one.beneficiary, other.beneficiary)) return false;
  if (shareNumber(one, other)) return true;
  const isSameAmount = amounts.some((amount) => others.includes(amount));
  const isNumberless = !one.reference || !other.reference;
  return isSameAmount && (isNumberless || isSameNumber(one.reference, other.reference) || isSpoiled(one, other));
}

/** "Ya kwanza haikutoka vizuri, nikapiga tena", "ni risiti ileile" */
const TAKEN_AGAIN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:pig|scan)\p{L}*(?: \p{L}+){0,2} (?:tena|upya|mara mbili|again|twice)|
      (?:took|taken|shot|snapped)(?: \p{L}+){0,4} (?:again|twice)|retook|retaken|
      (?:slip|risiti|receipt|payment|malipo|muamala|karatasi)(?: ni)? (?:moja|ile ?ile|hiyo ?hiyo|yale ?yale)|
      (?:one|same) (?:slip|receipt|payment|paper)
    )(?!\p{L})
  `,
  'iu',
);

export const saysSamePaper = (words: string): boolean => TAKEN_AGAIN.test(words);

const ROUND = 1000;
const hasOwnFacts = ({ reference, date }: SlipFacts) => reference !== undefined || date !== undefined;

/** Of a dark photo only "1,030,260" can be read: another one of just that sum is of the same payment, as none so odd comes twice. */
const isOnlySumSeen = (one: SlipFacts, other: SlipFacts) =>
  !(hasOwnFacts(one) && hasOwnFacts(other)) && amountsOf(one).every((amount) => amount % ROUND > 0);

/**
 * Nobody pays the same sum twice in a minute, and whoever says that he took a photo again has said which they are. On one
 * picture, messages of a minute may be of several payments: there only their number tells, or what a copy is called.
 */
export function isSamePayment(one: SlipFacts, other: SlipFacts, words: string, areOnOnePicture = false): boolean {
  if (areOfOnePurchase(one, other)) return true;
  const [amounts, others] = [amountsOf(one), amountsOf(other)];
  const isSameAmount = amounts.some((amount) => others.includes(amount));
  // Of a torn copy, names and numbers may be misread. A paper whose amount is covered may be another one.
  if (areOnOnePicture && (isSameAmount || differInAmount(one, other)) && areCopies(one, other)) return true;
  const isAmountLost = amounts.length === 0 || others.length === 0;
  if (!(isSameAmount || isAmountLost) || !mayBeSamePayment(one, other)) return false;
  if (haveOneNumber(one, other) || saysSamePaper(words) || (isSameAmount && isOnlySumSeen(one, other))) return true;
  return haveOneTime(one, other) && (!areOnOnePicture || isCopy(one) || isCopy(other));
}

/** The bill tells what its payment was for, as long as that still proves it. */
function withBillOf(payment: SlipBatchItem, { hints: bill }: SlipBatchItem): SlipBatchItem {
  const { rawText = '' } = payment.hints;
  const hints = parseSlipHintsFromText(withDetailsOf(bill.rawText ?? '', rawText));
  const isProven =
    hints.amount === payment.hints.amount && !hints.isUnpaid && paperStateOf(hints.rawText ?? '') === null;
  return isProven ? { ...payment, hints: { ...hints, ...payment.hints, rawText: hints.rawText } } : payment;
}

/** The slips without bills that others have paid, without further photos of one payment, and what their user reads of that. */
export function withoutPhotosAgain(slips: readonly SlipBatchItem[], words: string) {
  const kept: SlipBatchItem[] = [];
  const again: string[] = [];
  const billOf = ({ hints }: SlipBatchItem) => slips.find((bill) => isPaidBy(bill.hints, hints));
  const bills = slips.map(billOf);
  for (const [place, read] of slips.entries()) {
    if (bills.includes(read)) continue;
    const bill = bills[place];
    const slip = bill ? withBillOf(read, bill) : read;
    if (bill) again.push(`${bill.label} ni bili ya malipo ya ${read.label}: nimeyahesabu mara moja.`);
    const at = kept.findIndex(
      ({ hints, uri, label }) =>
        // The same file again is left out where it joins the others.
        !(uri === slip.uri && label === slip.label) &&
        isSamePayment(hints, slip.hints, words, uri === slip.uri && !slip.isListed),
    );
    const first = kept[at];
    if (first) {
      kept[at] = hasOwnFacts(first.hints) ? asOnePayment(first, slip) : asOnePayment(slip, first);
      again.push(`${slip.label} inaonyesha malipo yale yale ya ${first.label}: nimeyahesabu mara moja.`);
    } else kept.push(slip);
  }
  return { kept, told: again.join('\n') };
}

/** A slip without a number is kept under a name of its own: an equal one may be another payment. */
export function keptKey(slip: SlipHints, place: number): string | null {
  return slipKey(slip) ?? slipKey({ ...slip, reference: `?${place}` });
}

/** What a draft knows of the slips that it has taken. */
export function factsOfKey(key: string): SlipFacts {
  const [reference = '', amount, date] = key.split(' ');
  return { reference: reference.startsWith('?') ? undefined : reference, amount: Number(amount), date };
}

/** The slips, each with the name of an earlier one that may be of the same payment. */
export function withTwins(
  slips: readonly SlipBatchItem[],
  earlier: readonly SlipBatchItem[],
): readonly SlipBatchItem[] {
  return slips.map((slip, place) => {
    const twin = [...earlier, ...slips.slice(0, place)].find(({ hints }) => mayBeSamePayment(hints, slip.hints));
    return twin ? { ...slip, like: twin.label } : slip;
  });
}

/** The day that one of them shows for certain */
function dayOfBoth(photos: readonly SlipHints[]): Pick<SlipHints, 'date' | 'isDateGuessed'> {
  const { date, isDateGuessed } = photos.find((photo) => photo.date && !photo.isDateGuessed) ?? photos[0] ?? {};
  return { date, isDateGuessed };
}

/** A sum that stands on both, and no other figure beside it, is what was paid. */
const isOnlyFigure = ({ rawText = '' }: SlipHints) =>
  new Set(figuresIn(rawText).map(({ amount }) => amount)).size === 1;

/** One of two photos may have been misread: which of two amounts was paid, the user says. */
export function asOnePayment(kept: SlipBatchItem, other: SlipBatchItem): SlipBatchItem {
  const amounts = amountsOfCopies(kept.hints, other.hints);
  const day = dayOfBoth([kept.hints, other.hints]);
  const both = { ...other.hints, ...kept.hints, ...day };
  const { amount = other.hints.amount, amountNeedsReview, amountsFound, ...hints } = both;
  const isClear = amount && amounts.length === 1 && !hints.isUnpaid;
  const photos = [kept.hints, other.hints];
  const isProven =
    photos.every((photo) => photo.amount === amount && isOnlyFigure(photo)) ||
    (amounts.length === 1 && photos.some((photo) => photo.amount === amounts[0] && !photo.isAmountGuessed));
  const paid: SlipHints = {
    ...(isClear ? { amount } : { amountNeedsReview: true, amountsFound: amounts }),
    ...(isProven && { isAmountGuessed: undefined }),
  };
  // The first one lies there, too.
  const isCopy = kept.hints.isCopy && other.hints.isCopy;
  return { ...kept, isTwice: true, hints: { ...hints, ...paid, isCopy } };
}

const SAME = anywhere('moja, mara moja, ileile, ile ile, hiyo hiyo, hiyohiyo, same, one');
const OTHER = anywhere('mawili, mbili, tofauti, nyingine, mengine, different, two, both');

const TWIN_QUESTION = 'Ni malipo moja, au ni tofauti?';
const TWIN_CHIPS = ['Ni malipo moja', 'Ni malipo mawili'];

/** Before all else: a payment that was photographed twice must not count twice. */
export function askOfTwins(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const { label, like, hints } = batch.items.find((item) => item.like) ?? {};
  const earlier = batch.items.find((item) => item.label === like && item.hints !== hints);
  if (!label || !hints || !earlier) return null;
  return {
    message: [
      '⚠️ Slip hizi zinafanana sana:',
      `• ${earlier.label}: ${factsOfSlip(earlier.hints)}`,
      `• ${label}: ${factsOfSlip(hints)}`,
      TWIN_QUESTION,
    ].join('\n'),
    suggestions: TWIN_CHIPS,
    session: openDraft(session, 'slipBatchDraft', batch),
  };
}

/** Whether two slips are of one payment; null for a reply that doesn't say. */
export function readTwinAnswer(words: string): boolean | null {
  const [isSame, isOther] = [SAME.test(words), OTHER.test(words)];
  return isSame === isOther ? null : isSame;
}

/** The slips without the second of two that are one payment, or with both. */
export function withTwinAnswer(batch: SlipBatchDraft, isSame: boolean): SlipBatchDraft {
  const asked = batch.items.find(({ like }) => like);
  const earlier = batch.items.find((item) => item !== asked && item.label === asked?.like);
  const items = batch.items.flatMap((item) => {
    if (item === asked) return isSame ? [] : { ...item, like: undefined };
    if (isSame && asked && item === earlier) return asOnePayment(item, asked);
    // A third photo may be like the second one.
    return isSame && item.like === asked?.label ? { ...item, like: asked?.like } : item;
  });
  return { ...batch, items };
}
