import { OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { oddsOf, type Weights } from './oddsOf';
import WEIGHTS from './weightsOfHeads.json';

/** Endings differ, and photos spoil them. */
const LONGEST_STEM = 6;
const stemsOf = (text: string): readonly string[] =>
  (text.toLowerCase().match(/[a-z]{2,}/g) ?? []).map((word) => word.slice(0, LONGEST_STEM));

const NUMBER = /\b[a-z]{0,4}[-/]?\d{4,}\b/gi;
const MONEY = /\d,\d{3}\b|\d\.\d\d\b/g;
const TIME = /\b\d{1,2}:\d\d\b/g;
const MARKS = Object.entries({ day: DAY_IN_LINE, time: TIME, number: NUMBER, money: MONEY });
const marksOf = (text: string) => MARKS.flatMap(([name, mark]) => (text.match(mark) ? name : []));

/** So many lines tell a head. */
const HEAD = 6;
const MOST = 8;

/** What speaks for or against another paper that begins with a line: its words, those around it, and what stands there once more. */
function signsOfHead(lines: readonly string[], at: number): ReadonlySet<string> {
  const [first = '', ...next] = lines.slice(at, at + HEAD);
  const head = [first, ...next].join('\n');
  const above = lines.slice(0, at).join('\n');
  const before = lines[at - 1] ?? '';
  const [own, all, known, top] = [first, head, above, lines.slice(0, 2).join(' ')].map(
    (text) => new Set(stemsOf(text)),
  );
  const inBoth = (some = new Set<string>(), others = new Set<string>()) =>
    [...some].filter((stem) => others.has(stem)).length;
  const numbers = head.match(NUMBER) ?? [];
  const marks = marksOf(above);
  return new Set([
    'head',
    `again: ${Math.min(inBoth(all, known), MOST)}`,
    `share: ${Math.round((4 * inBoth(all, known)) / Math.max(1, all?.size ?? 0))}`,
    `of top: ${Math.min(inBoth(own, top), 3)}`,
    `above: ${Math.min(Math.floor(at / 4), MOST)}`,
    `below: ${Math.min(Math.floor((lines.length - at) / 4), MOST)}`,
    `words: ${Math.min(own?.size ?? 0, MOST)}`,
    ...(first === first.toUpperCase() ? ['capitals'] : []),
    ...(numbers.length > 0 ? [numbers.some((number) => above.includes(number)) ? 'one number' : 'own number'] : []),
    ...stemsOf(first).map((stem) => `first: ${stem}`),
    ...stemsOf(next.slice(0, 3).join(' ')).map((stem) => `next: ${stem}`),
    ...marksOf(first).map((mark) => `first has ${mark}`),
    ...marksOf(before).map((mark) => `before has ${mark}`),
    ...marksOf(next.join('\n')).map((mark) => `next has ${mark}${marks.includes(mark) ? ' again' : ''}`),
  ]);
}

export const NO_HEAD: ReadonlySet<string> = new Set(['none']);

/** Other texts are too short for two papers. */
export const LEAST_LINES = 8;
/** The first lines are the head of the first paper. */
export const LEAST_ABOVE = 3;

/** For each line below the first ones */
export const signsOfHeads = (lines: readonly string[]) =>
  lines.slice(LEAST_ABOVE, -2).map((_, at) => signsOfHead(lines, at + LEAST_ABOVE));

/** Some pictures show one paper, and look like two. */
const LEAST_CHANCE = 0.9;
/** Where a gap parts the head from what stands above it, too */
const LEAST_AT_BREAK = 0.7;

/** What stands above the head of a second paper, and what follows; nothing for what looks like a single one. */
export function partedAtHead(text: string, weights: Weights = WEIGHTS): readonly [string, string] | undefined {
  const lines = text.split(/[\n\f]/);
  if (lines.length < LEAST_LINES) return undefined;
  const odds = signsOfHeads(lines).map((signs) => oddsOf(signs, weights));
  const none = oddsOf(NO_HEAD, weights);
  const chance = 1 - none / odds.reduce((sum, each) => sum + each, none);
  const ends = [...text.matchAll(/[\n\f]/g)].map(({ index }) => index);
  const end = ends[odds.indexOf(Math.max(...odds)) + LEAST_ABOVE - 1] ?? 0;
  const isLikely = chance > (text[end] === OCR_DOCUMENT_BREAK ? LEAST_AT_BREAK : LEAST_CHANCE);
  return isLikely ? [text.slice(0, end), text.slice(end + 1)] : undefined;
}
