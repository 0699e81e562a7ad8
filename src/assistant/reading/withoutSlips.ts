import { readNamedAmounts } from './namedAmounts';
import { dayPlacesIn } from './readReplyDate';
import { platePlacesIn } from './readReplyPlate';

/** In the middle of an order it takes back what stands before it; "cheque no 4455" doesn't. */
const TAKES_BACK =
  /(?:[\s,]+(?:hapana|sorry|samahani|yaani|i mean|(?:nili|na)maanisha|au tuseme|nimekosea)|,\s*(?:no|actually))\b[\s,]*(?:(?:ni|iwe|fanya|make it|let'?s say|tuseme)\s+)?/gi;
const SIDES = ['kutoka|from', 'kwenda|to|kwa', 'benki?|bank|akaunti|account', 'tarehe|date'];
const eachOf = (words: string) => new RegExp(`\\b(?:${words})\\b`, 'gi');
const LATER = /^\s+(?:kwenda|hadi|mpaka|to|iwe)\s+$/i;

/** Where the part of an order begins that `right` takes the place of; -1 where nobody can tell. */
function placeOfSlip(before: string, right: string): number {
  const amounts = readNamedAmounts(before);
  if (readNamedAmounts(right)[0]?.from === 0) return amounts.at(-1)?.from ?? -1;
  const [day] = dayPlacesIn(right).filter(({ from }) => from === 0);
  if (day) return dayPlacesIn(before).at(-1)?.from ?? -1;
  if (platePlacesIn(right)[0]?.from === 0) return platePlacesIn(before).at(-1)?.from ?? -1;
  const side = SIDES.find((words) => right.search(eachOf(words)) === 0);
  if (side) return [...before.matchAll(eachOf(side))].at(-1)?.index ?? before.length;
  const label = [...before.matchAll(eachOf(SIDES.join('|')))].at(-1);
  return Math.max(label ? label.index + label[0].length : -1, amounts.at(-1)?.to ?? -1);
}

const ONLY_NUMBER = /^\d{1,3}(?:\.\d+)?(?=[\s.!]*$|,)/;
const WITH_UNIT =
  /^\D*\d+(?:\.\d+)?\s?(?:k|m|elfu|laki|milioni|million|thousand)$|^(?:elfu|laki|milioni)\s?\d+(?:\.\d+)?$/i;

/** "3 million …, no, let's say 2": the unit stays. */
function withUnitBefore(before: string, right: string): string {
  const amount = readNamedAmounts(before).at(-1);
  const said = before.slice(amount?.from, amount?.to);
  return amount && WITH_UNIT.test(said)
    ? right.replace(ONLY_NUMBER, (number) => said.replace(/\d+(?:\.\d+)?/, number))
    : right;
}

/** "To Fundi, I mean Iringa", "laki tatu hapana laki nne": what was corrected in the same breath is out. */
export function withoutSlips(words: string): string {
  let meant = words;
  for (const { 0: sign } of words.matchAll(TAKES_BACK)) {
    const at = meant.indexOf(sign);
    const before = meant.slice(0, at);
    const right = withUnitBefore(before, meant.slice(at + sign.length));
    const [amount, wrong] = [readNamedAmounts(right)[0], readNamedAmounts(before).at(-1)];
    const place = at > 0 && right ? placeOfSlip(before, right) : -1;
    // "Topup Gurudumu 3m from operations, no, 2m": what stands between is as it was.
    if (place >= 0 && amount?.from === 0 && wrong) {
      meant = before.slice(0, wrong.from) + right.slice(0, amount.to) + before.slice(wrong.to) + right.slice(amount.to);
    } else if (place >= 0) meant = `${before.slice(0, place).trimEnd()} ${right}`.trim();
  }
  // "Kiasi kutoka 500000 kwenda 520000"
  const [old, now] = readNamedAmounts(meant);
  const isChange = old && now && /\b(?:kutoka|from)\s+$/i.test(meant.slice(0, old.from));
  return isChange && LATER.test(meant.slice(old.to, now.from))
    ? meant.slice(0, old.from).replace(/(?:kutoka|from)\s+$/i, '') + meant.slice(now.from)
    : meant;
}
