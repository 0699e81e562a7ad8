import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { MONTHS, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { DISPUTED, leaves } from './sortedLines';

const MONTH = new RegExp(String.raw`(?<!\p{L})(?:${MONTHS})(?!\p{L})`, 'giu');

const monthOf = (name: string) => readReplyDate(`1 ${name}`)?.slice(5, 7) ?? '';

/** All figures of a line, whatever they count: a reply may name it by a part of any of them. */
const figuresOf = ({ line, words, amount, dollars, litres, truck, day, number }: SpokenLine) =>
  [line, words, amount, dollars, litres, truck, day, number].join(' ').replace(/(?<=\d),(?=\d)/g, '');

/** "Hiyo claim ya 120", "ya januari": a figure or a month that no line has. */
function namesNoLine(words: string, lines: readonly SpokenLine[]): boolean {
  const figures = words.replace(/(?<=\d),(?=\d)/g, '').match(/\d+/g) ?? [];
  const months = (words.match(MONTH) ?? []).map(monthOf);
  return (
    figures.length + months.length > 0 &&
    figures.every((figure) => !lines.some((line) => figuresOf(line).includes(figure))) &&
    months.every((month) => !lines.some(({ day }) => day.slice(5, 7) === month)) &&
    linesNamedIn(words, lines).length === 0
  );
}

/** "Na pia toa 120,000 petty cash Dar", where no line has so much, takes money, and leaves out nothing. */
function takesMoney(words: string): boolean {
  const [amount] = readNamedAmounts(words);
  const isTaken = /^\W*(?:(?:na|pia|and|also|halafu|then)\s+)*(?:toa|withdraw|take)\s+$/i.test(
    words.slice(0, amount?.from),
  );
  return amount !== undefined && isTaken && /^\s+\p{L}{3}/u.test(words.slice(amount.to));
}

/** Whoever leaves out what no list has, or one of `others` that nothing is made of, holds back none of its lines. */
export function leavesOutNone(
  words: string,
  lines: readonly SpokenLine[],
  others: readonly { readonly number: string }[] = [],
): boolean {
  const [clause = '', ...reasons] = words.split(/[,;.]\s+/);
  const other = others.find(({ number }) => number && clause.toLowerCase().includes(number.toLowerCase()));
  const isOfNone = other
    ? linesNamedIn(clause.toLowerCase().replace(other.number.toLowerCase(), ' '), lines).length === 0
    : namesNoLine(clause, lines);
  // "…, bado tunabishana nao" tells why, and "…, za Kopa hawajakubali" leaves out others.
  const onlyTellsWhy = (reason: string) =>
    !/\d/.test(reason) && (!leaves(reason) || (DISPUTED.test(reason) && linesNamedIn(reason, lines).length === 0));
  return leaves(clause) && isOfNone && !takesMoney(clause) && reasons.every(onlyTellsWhy);
}
