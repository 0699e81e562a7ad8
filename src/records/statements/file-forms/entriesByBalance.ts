import type { Cell } from '@/records/documents/sheets/sheetCells';
import { DAY_AMONG_WORDS, DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { SAYS_SUM } from '@/records/statements/balance-proof/settleLines';
import { AMOUNT } from '@/records/statements/printed-lines/printedAmounts';
import { ONLY_DAY } from '@/records/statements/printed-lines/printedDays';
import { printedFigure } from '@/records/statements/printedFigure';
import type { Row } from '@/records/statements/tableHeadings';
import { narrationIn, sideOfMessage } from './bankMessages';

const CENT = 0.011;
/** So many figures may stand between two balances. */
const MOST_BETWEEN = 6;
const LEAST_ENTRIES = 3;
const HEADINGS = ['Date', 'Details', 'Amount', 'Balance'];

interface Figure {
  readonly size: number;
  readonly line: number;
}

/** What moved the account, from the line of its amount to that of the balance behind it. */
interface Entry {
  readonly amount: number;
  readonly balance: number;
  readonly from: number;
  readonly to: number;
}

/** The next balance that follows from the one before with a figure that stands between them. */
function entryAfter(figures: readonly Figure[], before: number): { readonly entry: Entry; readonly at: number } | null {
  const held = figures[before]?.size ?? 0;
  for (let at = before + 2; at <= before + MOST_BETWEEN; at += 1) {
    const balance = figures[at];
    if (!balance) return null;
    const change = Math.abs(balance.size - held);
    const amount = figures.slice(before + 1, at).findLast(({ size }) => size > 0 && Math.abs(size - change) < CENT);
    if (amount) {
      const entry = { amount: amount.size, balance: balance.size, from: amount.line, to: balance.line };
      return { entry, at };
    }
  }
  return null;
}

type Chain = readonly [Figure, ...Entry[]];

function chainFrom(
  figures: readonly Figure[],
  start: number,
): { readonly entries: readonly Entry[]; readonly last: number } {
  const entries: Entry[] = [];
  let last = start;
  for (let next = entryAfter(figures, last); next; next = entryAfter(figures, last)) {
    entries.push(next.entry);
    last = next.at;
  }
  return { entries, last };
}

/** One account after the other: its first balance, and all entries that lead on from it. */
function chainsIn(figures: readonly Figure[]): readonly Chain[] {
  const chains: Chain[] = [];
  for (let start = 0; start < figures.length; start += 1) {
    const { entries, last } = chainFrom(figures, start);
    // Of "1,350,000 114,561,500", either may seem to be the balance from which the next one follows.
    const opening = figures[start];
    if (!opening || entries.length < LEAST_ENTRIES || chainFrom(figures, start + 1).entries.length >= entries.length)
      continue;
    chains.push([opening, ...entries]);
    start = last;
  }
  return chains;
}

/** How many lines above each entry, and below it, belong to it: all entries have the same shape; null where they don't. */
function shapeOf(entries: readonly Entry[], opening: number, isText: (line: number) => boolean) {
  const gaps = entries.slice(1).map(({ from }, at) => from - (entries[at]?.to ?? 0) - 1);
  const usual = gaps.toSorted((a, b) => a - b)[Math.floor((gaps.length - 1) / 2)] ?? 0;
  if (usual === 0) return { above: 0, below: 0 };
  const above = (entries[0]?.from ?? 0) - opening - 1;
  const end = entries.at(-1)?.to ?? 0;
  const below = usual - above;
  const isWhole = Array.from({ length: Math.max(0, below) }, (_, at) => end + 1 + at).every(isText);
  return gaps.every((gap) => gap === usual) && below >= 0 && isWhole ? { above, below } : null;
}

/** Outside of what leads from one balance to the next stand only balances and sums: else a line would be lost. */
function losesLines(figures: readonly Figure[], chains: readonly Chain[], lines: readonly string[]): boolean {
  const parts = chains.map(([opening, ...entries]) => [opening.line, entries.at(-1)?.to ?? 0] as const);
  const balances = new Set(chains.flatMap(([opening, ...entries]) => [opening.size, entries.at(-1)?.balance]));
  return figures.some(
    ({ line, size }) =>
      !parts.some(([from, to]) => line >= from && line <= to) &&
      !balances.has(size) &&
      !SAYS_SUM.test(lines[line] ?? ''),
  );
}

const MONEY = new RegExp(AMOUNT, 'gi');
/** "***6980" */
const ACCOUNT = /[*x•]{2,}\d{3,}/i;
const NAMES_BALANCE = /\b(?:salio|bal(?:ance)?)\b/gi;
const dayIn = (text: string) => text.match(DAY_IN_LINE)?.[0] ?? DAY_AMONG_WORDS.exec(text)?.[0] ?? '';

/**
 * An entry may run over several lines, with its day only in the head of the file: what leads from one balance to the next
 * is one. As a table for each account; null where no balances lead on.
 */
export function entriesByBalance(printed: readonly string[]): readonly Row[] | null {
  let above = '';
  const dayAbove: string[] = [];
  // "16 Oktoba 2026", alone above its lines, is none of them.
  const lines = printed.filter((text) => {
    const isDay = ONLY_DAY.test(text);
    above = isDay ? dayIn(text) : above;
    if (!isDay) dayAbove.push(above);
    return !isDay;
  });
  const figures = lines.flatMap((text, line) =>
    (text.match(MONEY) ?? []).flatMap((figure) => {
      const size = printedFigure(figure)?.size;
      return size === undefined ? [] : { size, line };
    }),
  );
  const chains = chainsIn(figures);
  if (losesLines(figures, chains, lines)) return null;
  const [dayOfHead = '', another] = new Set(lines.slice(0, chains[0]?.[0].line).join('\n').match(DAY_IN_LINE));
  const withMoney = new Set(figures.map(({ line }) => line));
  const isText = (line: number) => line < lines.length && !withMoney.has(line);
  let written = 0;
  const rows: Row[] = [];
  for (const [opening, ...entries] of chains) {
    const shape = shapeOf(entries, opening.line, isText);
    if (!shape) return null;
    const rowOf = (from: number, to: number, amount: Cell, balance: number): Row => {
      const text = lines.slice(from, to + 1).join('\n');
      const words = narrationIn(text.replace(MONEY, ' '), [ACCOUNT, DAY_AMONG_WORDS, NAMES_BALANCE]);
      return [dayIn(text) || dayAbove[to] || (another ? '' : dayOfHead), words, amount, balance];
    };
    const first = lines[opening.line] ?? '';
    const [amount, behind] = figures.filter(({ line }) => line === opening.line);
    const moved = amount && behind ? ['-', '', '+'][sideOfMessage(first) + 1] + String(amount.size) : '';
    const moves = entries.map(({ from, to, amount, balance }) =>
      rowOf(from - shape.above, to + shape.below, amount, balance),
    );
    const [day, ...held] = rowOf(opening.line, opening.line, moved, opening.size);
    // What was there before may have no day.
    const read = [[day || moves[0]?.[0], ...held], ...moves];
    if (!read.every(([day]) => day)) return null;
    const account = ACCOUNT.exec(first)?.[0];
    const head = [...lines.slice(written, opening.line), ...(account ? [`A/C ${account}`] : [])];
    rows.push(...head.map((text) => [text]), HEADINGS, ...read);
    written = (entries.at(-1)?.to ?? 0) + shape.below + 1;
  }
  return rows.length > 0 ? rows : null;
}
