import { printedCells } from '@/records/documents/sheets/printedColumns';
import { normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { MONTH_OF_YEAR } from '@/records/documents/sheets/sheetDays';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { isBalanceLabel } from '@/records/statements/balanceLabel';
import { isHeadingAgain, sideInWords } from '@/records/statements/tableHeadings';
import { readBalanceRow } from '@/records/statements/tables/balanceRows';
import type { Tail } from './printedAmounts';
import { type BeginOf, wordBefore } from './printedDays';

const PAGE = /\b(?:page|ukurasa)\W*\d/i;

/** A payment as it is printed. */
export interface Text {
  readonly row: number;
  readonly day: string;
  readonly words: string;
  /** Without its day and the amounts at its end. */
  readonly narration: string;
  readonly tail: readonly string[];
  /** The row of its amounts. */
  readonly tailRow: number;
  /** What stands below the amounts: the rest of a long narration, or the foot of the page. */
  readonly below: readonly string[];
  /** The next page begins below it. */
  readonly isAtPageEnd?: true;
  /** The rest of its narration, which stood below the amounts */
  readonly end?: string;
}

/** Does a line begin where a word behind the day of the one above does? There its narration goes on. */
function goesOn(printed: string, above: string): boolean {
  const [first, another] = printedCells(printed);
  return first !== undefined && !another && first.from > 0 && /\s\S$/.test(above.slice(0, first.from + 1));
}

/** Each line with its amounts; a narration may run over several of them. */
export function textsIn(
  lines: readonly string[],
  { whole, each }: Tail,
  beginOf: BeginOf,
  printed: readonly string[],
  head: readonly string[],
): readonly Text[] {
  const texts: Text[] = [];
  for (const [row, line] of lines.entries()) {
    if (!line) continue;
    const day = beginOf(line);
    const rest = line.slice(day?.[0].length ?? 0);
    const found = whole.exec(rest);
    const tail = found?.[1]?.match(each) ?? [];
    const narration = [day ? wordBefore(day) : '', (found ? rest.slice(0, found.index) : rest).trim()]
      .filter(Boolean)
      .join(' ');
    const before = texts.at(-1);
    if (day || !before) {
      texts.push({ row, day: day?.[1] ?? '', words: line, narration, tail, tailRow: row, below: [] });
    } else if (before.tail.length === 0 && before.day) {
      const joined = [before.narration, narration].filter(Boolean).join(' ');
      texts[texts.length - 1] = { ...before, words: `${before.words} ${line}`, narration: joined, tail, tailRow: row };
    } else if (tail.length > 0) {
      texts.push({ row, day: '', words: line, narration, tail, tailRow: row, below: [] });
    } else if (before.day && before.below.length === 0 && goesOn(printed[row] ?? '', printed[before.row] ?? '')) {
      const joined = [before.narration, line].filter(Boolean).join(' ');
      texts[texts.length - 1] = { ...before, words: `${before.words} ${line}`, narration: joined, end: line };
    } else if (isHeadingAgain([line]) || PAGE.test(line)) {
      texts[texts.length - 1] = { ...before, isAtPageEnd: true };
    } else {
      texts[texts.length - 1] = { ...before, below: [...before.below, line] };
    }
  }
  return withWrapped(texts, lines, head);
}

const FEW_LINES = 3;

/** "TOTAL DEBITS 58,782,600.00 (11)", "DEPOSITS AND CREDITS", "March 2026", a stroke: there the words of the line above end. */
const endsWords = (line: string): boolean =>
  !/\w/.test(line.replace(MONTH_OF_YEAR, '')) ||
  SAYS_SUM.test(line) ||
  readBalanceRow([line]) !== null ||
  isSection(line);

/** "Withdrawals and other debits" */
const isSection = (line: string) =>
  !/\d/.test(line) && /(?:bit|edit|al|sit|ment|ipt)s\b/i.test(line) && sideInWords(normalizeHeader(line)) !== 0;

const firstWord = (line = '') => /\w+/.exec(line)?.[0];

/**
 * What stands between two payments is said of the first one, save the head and foot of a page. Below the last one stands
 * the foot of the file, unless a third of the others go on, too, or one began as this does: "BEN …".
 */
function wordsBelow(texts: readonly Text[], lines: readonly string[], head: readonly string[]) {
  const isOfPage = (line: string) =>
    lines.indexOf(line) !== lines.lastIndexOf(line) ||
    head.some((text) => /[a-z]{3}/i.test(text) && line.toLowerCase().includes(text.toLowerCase()));
  const words = texts.map(({ narration, below, isAtPageEnd }) => {
    if (isBalanceLabel(narration)) return [];
    const foot = below.findIndex(endsWords);
    const own = foot < 0 ? below : below.slice(0, foot);
    return own.filter((line) => !head.includes(line) && !(isAtPageEnd && isOfPage(line)));
  });
  const counts = words.flatMap(({ length }) => length || []).toSorted((a, b) => a - b);
  const areMany = counts.length >= FEW_LINES && counts.length * 3 >= texts.length;
  const usual = areMany ? (counts[Math.floor(counts.length / 2)] ?? 0) : 0;
  const last = words.at(-1) ?? [];
  const others = new Set(words.slice(0, -1).flat().map(firstWord));
  const known = last.findLastIndex((line) => others.has(firstWord(line))) + 1;
  return words.with(-1, last.slice(0, Math.max(usual, known)));
}

/** Each payment with the words below it; where some stand above the first one, nobody knows whose the others are. */
function withWrapped(texts: readonly Text[], lines: readonly string[], head: readonly string[]): readonly Text[] {
  const top = head.findLastIndex((line) => isHeadingAgain([line]) || readBalanceRow([line]) !== null) + 1;
  const areAbove = top > 0 && head.slice(top).some((line) => /[a-z]{4}/i.test(line));
  if (texts.length === 0 || areAbove) return texts;
  const words = wordsBelow(texts, lines, head);
  return texts.map((text, at) => {
    const joined = (own = '') => [own, ...(words[at] ?? [])].filter(Boolean).join(' ');
    return { ...text, words: joined(text.words), narration: joined(text.narration), end: joined(text.end) };
  });
}
