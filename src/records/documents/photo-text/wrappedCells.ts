import type { RecognisedLine, RecognisedText, TextFrame } from '@/platform/textRecognition';

import { withWholeFields } from './narrowScreen';
import { frameOf, gapAfter, median } from './ocrGlyphs';

interface Piece extends TextFrame {
  readonly text: string;
}

/** "12,400," and "1,180." go on below: no amount ends so. */
const IS_BEGUN = /^\d{1,3}(?:,\d{3})*[,.]$/;
const IS_WHOLE = /^\d{1,3}(?:,\d{3})*(?:\.\d\d)?$/;
const IS_AMOUNT = /\b(?:amount|kiasi)\b/i;
/** "From A", in a column that has no room for more */
const CUT_ACCOUNT = /(?<=^(?:from|to) )ac?c?o?u?n?$/i;
const IS_EDGE = /^[^\p{L}\d]+$/u;
const LEAST_COLUMNS = 5;

/** Words that stand right behind each other, without the edges of their table. */
function piecesOf(lines: readonly RecognisedLine[]): readonly Piece[] {
  return lines.flatMap(({ elements }) => {
    const pieces: Piece[] = [];
    for (const { text, frame } of elements) {
      if (!frame || IS_EDGE.test(text)) continue;
      const last = pieces.at(-1);
      if (last && gapAfter(last, frame) < frame.width / text.length) {
        pieces[pieces.length - 1] = { ...frameOf([last, frame]), text: `${last.text} ${text}` };
      } else pieces.push({ ...frame, text });
    }
    return pieces;
  });
}

/** "12,400," and "000.00", but "DEPOSIT" and "CLEARING" */
const joined = (cell: string, { text }: Piece) =>
  (/[\d,.-]$/.test(cell) && /^\d/.test(text) ? cell : `${cell} `) + text;

/**
 * A bank's screen with one payment in a row of narrow columns, where each cell goes on below: its cells whole, one below the
 * other behind the headings. Only an amount that breaks off proves such a row.
 */
function withWholeRow(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
  const lines = blocks.flatMap((block) => block.lines);
  const pieces = piecesOf(lines);
  const [begun, another] = pieces.filter(({ text }) => IS_BEGUN.test(text) && text.endsWith(','));
  if (!begun || another) return blocks;
  const height = median(pieces.map((piece) => piece.height));
  const isUnder = (piece: Piece, { left }: Piece) => Math.abs(piece.left - left) < height;
  const first = begun.top - 1.5 * height;
  const sorted = pieces.toSorted((one, other) => one.top - other.top);
  const below = sorted.filter(({ top }) => top >= first);
  const end = below.findIndex(({ top }, at) => top - (below[at - 1]?.top ?? top) > 2 * height);
  const row = below.slice(0, end < 0 ? below.length : end);
  const columns = row.filter((piece, at) => !row.slice(0, at).some((other) => isUnder(piece, other)));
  const heads = sorted.filter(({ top }) => top < first && top > first - 4 * height);
  const cells = columns
    .toSorted((one, other) => one.left - other.left)
    .map((column) => {
      const own = heads.filter((piece) => isUnder(piece, column)).flatMap(({ text }) => text.match(/\p{L}+/gu) ?? []);
      const [start, ...rest] = row.filter((piece) => isUnder(piece, column));
      return { head: own.join(' '), text: rest.reduce(joined, start?.text ?? '') };
    })
    // Without a heading, it would go on what stands above it.
    .toSorted((one, other) => Number(one.head !== '') - Number(other.head !== ''));
  const isTable = cells.filter(({ head }) => head !== '').length >= LEAST_COLUMNS;
  if (!isTable || !cells.some(({ head, text }) => IS_AMOUNT.test(head) && IS_WHOLE.test(text) && text.includes(',')))
    return blocks;
  const table = frameOf([...heads, ...row]);
  const step = table.height / cells.length;
  const isOfTable = ({ frame }: RecognisedLine) =>
    frame !== undefined && frame.top >= table.top - height / 2 && frame.top <= table.top + table.height;
  const whole = cells.map(({ head, text }, at) => ({
    text: head ? `${head.replace(CUT_ACCOUNT, 'account')}: ${text}` : text,
    elements: [],
    frame: { ...table, top: table.top + at * step, height: step / 2 },
  }));
  return [{ lines: [...lines.filter((line) => !isOfTable(line)), ...whole] }];
}

/** Right below the first one, and beginning where it does */
function isBelow({ frame }: RecognisedLine, { frame: above }: RecognisedLine): boolean {
  if (!frame || !above) return false;
  const sinks = frame.top - above.top;
  return Math.abs(frame.left - above.left) < above.height && sinks > 0.5 * above.height && sinks < 2.5 * above.height;
}

/** In a narrow column of a table, an amount breaks off and goes on in the next line of its cell. */
function withWholeFigures(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
  const lines = blocks.flatMap((block) => block.lines);
  const ends = new Map(
    lines.flatMap((line) => {
      const isEnd = (other: RecognisedLine) => IS_WHOLE.test(line.text + other.text) && isBelow(other, line);
      const end = IS_BEGUN.test(line.text) ? lines.find(isEnd) : undefined;
      return end ? [[line, end] as const] : [];
    }),
  );
  if (ends.size === 0) return blocks;
  const taken = new Set(ends.values());
  return blocks.map((block) => ({
    lines: block.lines
      .filter((line) => !taken.has(line))
      .map((line) => ({ ...line, text: line.text + (ends.get(line)?.text ?? '') })),
  }));
}

/** In a narrow column of a table, a cell breaks off and goes on in the next line: its words as if there was room for them. */
export const withWholeCells = (blocks: RecognisedText['blocks']) =>
  withWholeFigures(withWholeFields(withWholeRow(blocks)));
