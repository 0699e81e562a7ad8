import { readVehiclePlates } from '@/records/documents/fleetPlates';
import { correctOcrDigits } from '@/records/documents/ocrGlyphs';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';
import { mentionsSlipReference } from '@/records/documents/slipReversals';
import { formatSlipFacts } from '@/records/documents/splitIntoSlips';

import { createPhraseRegex } from '../../language/phrases';
import { withOpenDraft } from '../../turn/draftSlots';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult } from '../../turn/turn';
import type { SlipBatchDraft, SlipBatchItem } from './slipBatch';

/** The facts that distinguish payments. */
type SlipFacts = Pick<
  SlipHints,
  'reference' | 'amount' | 'amountsFound' | 'date' | 'payer' | 'beneficiary' | 'rawText'
>;

const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;

function timesIn({ rawText = '' }: SlipFacts): ReadonlySet<string> {
  return new Set(rawText.match(TIME));
}

/** Pairs of digits that are easily confused in a photo. */
const ALIKE = ['06', '08', '14', '17', '27', '35', '38', '49', '56', '68', '89'];

/**
 * Whether two characters may be the same one, misread. Last digits that differ by 1 don't count: they may come from
 * consecutive receipts.
 */
function looksAlike(one: string, other: string, isLast: boolean): boolean {
  if (/\D/.test(one + other)) return true;
  const pair = [one, other].sort().join('');
  return ALIKE.includes(pair) && !(isLast && Math.abs(Number(one) - Number(other)) === 1);
}

/** Whether two texts differ by at most one character that was misread, lost or added. */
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

/** Whether two names have no word in common. */
export function haveNoCommonWord(one: string | undefined, other: string | undefined): boolean {
  const words = (name = ''): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];
  return Boolean(one && other) && !words(one).some((word) => words(other).includes(word));
}

/** The paid amount, or all that are possible. */
export function possibleSlipAmounts({ amount, amountsFound = [] }: SlipFacts): readonly number[] {
  return amount ? [amount] : amountsFound;
}

/**
 * Whether two slips share a number. A slip has several, and each photo may have given a different one as the reference.
 */
function shareNumber(one: SlipFacts, other: SlipFacts): boolean {
  const [reference, second] = [one, other].map((slip) => correctOcrDigits(slip.reference ?? ''));
  return (
    (Boolean(reference) && reference === second) ||
    mentionsSlipReference(one, other) ||
    mentionsSlipReference(other, one)
  );
}

/**
 * Whether two slips may show the same payment. Photos of one payment may differ in a letter, and two payments only in
 * their number, so the user is asked.
 */
export function mayBeSamePayment(one: SlipFacts, other: SlipFacts): boolean {
  const [amounts, others] = [one, other].map(possibleSlipAmounts);
  if (!amounts?.length || !others?.length) return false;
  const [times, otherTimes] = [timesIn(one), timesIn(other)];
  const areAtOtherTimes = times.size > 0 && otherTimes.size > 0 && ![...times].some((time) => otherTimes.has(time));
  const [truck, another] = [one, other].map(({ rawText = '' }) => readVehiclePlates(rawText).truckPlate);
  const areOfOtherTrucks = truck && another && !isMisread(correctOcrDigits(truck), correctOcrDigits(another));
  if (areAtOtherTimes || areOfOtherTrucks) return false;
  if (haveNoCommonWord(one.payer, other.payer) || haveNoCommonWord(one.beneficiary, other.beneficiary)) return false;
  if (one.date && other.date && one.date !== other.date) return false;
  if (shareNumber(one, other)) return true;
  const [reference, second] = [one, other].map((slip) => correctOcrDigits(slip.reference ?? ''));
  const isSameAmount = amounts.some((amount) => others.includes(amount));
  return isSameAmount && (!reference || !second || isMisread(reference, second));
}

/**
 * The key of a slip in a draft. Without a reference, the slip's place makes it unique, because an equal slip may be
 * another payment.
 */
export function uniqueSlipKey(slip: SlipHints, place: number): string | null {
  return slipKey(slip) ?? slipKey({ ...slip, reference: `?${place}` });
}

/** The facts that a stored key contains. */
export function readFactsFromSlipKey(key: string): SlipFacts {
  const [reference = '', amount, date] = key.split(' ');
  return { reference: reference.startsWith('?') ? undefined : reference, amount: Number(amount), date };
}

/** Marks the slips that may show the same payment as an earlier one. */
export function markDuplicateSlips(
  slips: readonly SlipBatchItem[],
  earlier: readonly SlipBatchItem[],
): readonly SlipBatchItem[] {
  return slips.map((slip, place) => {
    const twin = [...earlier, ...slips.slice(0, place)].find(({ hints }) => mayBeSamePayment(hints, slip.hints));
    return twin ? { ...slip, like: twin.label } : slip;
  });
}

/** Merges two photos of one payment. If they show different amounts, the user is asked which one was paid. */
export function mergeDuplicateSlips(kept: SlipBatchItem, other: SlipBatchItem): SlipBatchItem {
  const amounts = [...new Set([kept, other].flatMap(({ hints }) => possibleSlipAmounts(hints)))];
  const { amount = other.hints.amount, amountNeedsReview, amountsFound, ...hints } = { ...other.hints, ...kept.hints };
  const isClear = amount && amounts.length === 1 && !hints.isUnpaid;
  const paid: SlipHints = isClear ? { amount } : { amountNeedsReview: true, amountsFound: amounts };
  return { ...kept, hints: { ...hints, ...paid } };
}

const SAME = createPhraseRegex('moja, mara moja, ileile, ile ile, hiyo hiyo, hiyohiyo, same, one');
const OTHER = createPhraseRegex('mawili, mbili, tofauti, nyingine, mengine, different, two, both');

const TWIN_QUESTION = 'Ni malipo moja, au ni tofauti?';
const TWIN_CHIPS = ['Ni malipo moja', 'Ni malipo mawili'];

/** Asks whether two similar slips show the same payment, before it could be counted twice. */
export function askAboutDuplicateSlips(batch: SlipBatchDraft, session: AssistantSession): AssistantTurnResult | null {
  const { label, like, hints } = batch.items.find((item) => item.like) ?? {};
  const earlier = batch.items.find((item) => item.label === like && item.hints !== hints);
  if (!label || !hints || !earlier) return null;
  return {
    message: [
      '⚠️ Slip hizi zinafanana sana:',
      `• ${earlier.label}: ${formatSlipFacts(earlier.hints)}`,
      `• ${label}: ${formatSlipFacts(hints)}`,
      TWIN_QUESTION,
    ].join('\n'),
    suggestions: TWIN_CHIPS,
    session: withOpenDraft(session, 'slipBatchDraft', batch),
  };
}

/** Whether the reply says that both slips show the same payment. Null if it's unclear. */
export function readDuplicateAnswer(words: string): boolean | null {
  const [isSame, isOther] = [SAME.test(words), OTHER.test(words)];
  return isSame === isOther ? null : isSame;
}

/** Merges two similar slips, or keeps both, as the user has answered. */
export function applyDuplicateAnswer(batch: SlipBatchDraft, isSame: boolean): SlipBatchDraft {
  const asked = batch.items.find(({ like }) => like);
  const earlier = batch.items.find((item) => item !== asked && item.label === asked?.like);
  const items = batch.items.flatMap((item) => {
    if (item === asked) return isSame ? [] : { ...item, like: undefined };
    if (isSame && asked && item === earlier) return mergeDuplicateSlips(item, asked);
    // A third photo that resembles the removed slip is now compared with the one that stays.
    return isSame && item.like === asked?.label ? { ...item, like: asked?.like } : item;
  });
  return { ...batch, items };
}
