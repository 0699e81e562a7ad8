import { readMentionedAmounts } from './mentionedAmounts';
import { findDateRanges } from './readReplyDate';
import { findPlateRanges } from './readReplyPlate';

/** Matches words that correct what stands before them, such as "sorry" or "hapana" (no). */
const TAKES_BACK =
  /(?:[\s,]+(?:hapana|sorry|samahani|yaani|i mean|(?:nili|na)maanisha|au tuseme|nimekosea)|,\s*(?:no|actually))\b[\s,]*(?:(?:ni|iwe|fanya|make it|let'?s say|tuseme)\s+)?/gi;
const SIDES = ['kutoka|from', 'kwenda|to|kwa', 'benki?|bank|akaunti|account', 'tarehe|date'];
const eachOf = (words: string) => new RegExp(`\\b(?:${words})\\b`, 'gi');
const LATER = /^\s+(?:kwenda|hadi|mpaka|to|iwe)\s+$/i;

/** Index where the part begins that the correction `right` replaces, or -1 if that's unclear. */
function placeOfSlip(before: string, right: string): number {
  const amounts = readMentionedAmounts(before);
  if (readMentionedAmounts(right)[0]?.from === 0) return amounts.at(-1)?.from ?? -1;
  const [day] = findDateRanges(right).filter(({ from }) => from === 0);
  if (day) return findDateRanges(before).at(-1)?.from ?? -1;
  if (findPlateRanges(right)[0]?.from === 0) return findPlateRanges(before).at(-1)?.from ?? -1;
  const side = SIDES.find((words) => right.search(eachOf(words)) === 0);
  if (side) return [...before.matchAll(eachOf(side))].at(-1)?.index ?? before.length;
  const label = [...before.matchAll(eachOf(SIDES.join('|')))].at(-1);
  return Math.max(label ? label.index + label[0].length : -1, amounts.at(-1)?.to ?? -1);
}

const ONLY_NUMBER = /^\d{1,3}(?:\.\d+)?(?=[\s.!]*$|,)/;
const WITH_UNIT =
  /^\D*\d+(?:\.\d+)?\s?(?:k|m|elfu|laki|milioni|million|thousand)$|^(?:elfu|laki|milioni)\s?\d+(?:\.\d+)?$/i;

/** Keeps the unit of the first amount: "3 million …, no, let's say 2" means 2 million. */
function withUnitBefore(before: string, right: string): string {
  const amount = readMentionedAmounts(before).at(-1);
  const said = before.slice(amount?.from, amount?.to);
  return amount && WITH_UNIT.test(said)
    ? right.replace(ONLY_NUMBER, (number) => said.replace(/\d+(?:\.\d+)?/, number))
    : right;
}

/** Applies corrections within a message: "laki tatu hapana laki nne" (300,000, no, 400,000) becomes "laki nne". */
export function applyCorrections(words: string): string {
  let meant = words;
  for (const { 0: sign } of words.matchAll(TAKES_BACK)) {
    const at = meant.indexOf(sign);
    const before = meant.slice(0, at);
    const right = withUnitBefore(before, meant.slice(at + sign.length));
    const [amount, wrong] = [readMentionedAmounts(right)[0], readMentionedAmounts(before).at(-1)];
    const place = at > 0 && right ? placeOfSlip(before, right) : -1;
    // "Topup Gurudumu 3m from operations, no, 2m": only the amount changes, and the words after it stay.
    if (place >= 0 && amount?.from === 0 && wrong) {
      meant = before.slice(0, wrong.from) + right.slice(0, amount.to) + before.slice(wrong.to) + right.slice(amount.to);
    } else if (place >= 0) meant = `${before.slice(0, place).trimEnd()} ${right}`.trim();
  }
  // "Kiasi kutoka 500000 kwenda 520000" (the amount from 500000 to 520000): only the new amount counts.
  const [old, now] = readMentionedAmounts(meant);
  const isChange = old && now && /\b(?:kutoka|from)\s+$/i.test(meant.slice(0, old.from));
  return isChange && LATER.test(meant.slice(old.to, now.from))
    ? meant.slice(0, old.from).replace(/(?:kutoka|from)\s+$/i, '') + meant.slice(now.from)
    : meant;
}
