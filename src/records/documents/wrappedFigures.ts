import type { RecognisedLine, RecognisedText } from '@/platform/textRecognition';

/** "12,400," and "1,180." go on below: no amount ends so. */
const BEGUN = /^\d{1,3}(?:,\d{3})*[,.]$/;
const WHOLE = /^\d{1,3}(?:,\d{3})*(?:\.\d\d)?$/;

/** Right below the first one, and beginning where it does */
function isBelow({ frame }: RecognisedLine, { frame: above }: RecognisedLine): boolean {
  if (!frame || !above) return false;
  const sinks = frame.top - above.top;
  return Math.abs(frame.left - above.left) < above.height && sinks > 0.5 * above.height && sinks < 2.5 * above.height;
}

/** In a narrow column of a table, an amount breaks off and goes on in the next line of its cell. */
export function withWholeFigures(blocks: RecognisedText['blocks']): RecognisedText['blocks'] {
  const lines = blocks.flatMap((block) => block.lines);
  const ends = new Map(
    lines.flatMap((line) => {
      const isEnd = (other: RecognisedLine) => WHOLE.test(line.text + other.text) && isBelow(other, line);
      const end = BEGUN.test(line.text) ? lines.find(isEnd) : undefined;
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
