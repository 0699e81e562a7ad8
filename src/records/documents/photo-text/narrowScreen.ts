/*
 * Joins labels and values that a narrow screen has broken into one line for each field. An amount
 * that ends in a comma, with its other digits in the next value, gives both the right edge of the
 * values and the distance within which parts belong together. Without that proof, or with too few
 * fields, the blocks come back unchanged.
 */
import type { RecognisedLine, RecognisedText, TextFrame } from '@/platform/textRecognition';

import { frameOf, median } from './ocrGlyphs';

type Blocks = RecognisedText['blocks'];
type SeenLine = RecognisedLine & { readonly frame: TextFrame };

/** "TZS 3,250," above "000.00" */
const BREAKS_OFF = /\d,$/;
const GOES_ON = /^\d{3}(?:,\d{3})*(?:\.\d\d)?$/;
const LEAST_FIELDS = 3;

const isSeen = (line: RecognisedLine): line is SeenLine => line.frame !== undefined;
const endOf = ({ frame }: SeenLine) => frame.left + frame.width;
const textOf = (lines: readonly SeenLine[], between: string) => lines.map(({ text }) => text).join(between);

/** Lines whose tops are further apart than that belong to two fields. */
function partedBy(room: number, lines: readonly SeenLine[]): readonly (readonly SeenLine[])[] {
  const parts: SeenLine[][] = [];
  for (const line of lines) {
    const above = parts.at(-1)?.at(-1);
    // Measured from the line just above, not from the first of the part, so a field can have more
    // than two lines.
    if (above && line.frame.top - above.frame.top < room) parts.at(-1)?.push(line);
    else parts.push([line]);
  }
  return parts;
}

/**
 * A narrow screen breaks its labels ("Benefi-", "ciary") and what stands at its right edge ("RUSUMO BOR", "DER SERVICES")
 * anywhere: each field on one line. Only an amount that breaks off proves that words do so, too.
 */
export function withWholeFields(blocks: Blocks): Blocks {
  const all = blocks.flatMap((block) => block.lines);
  const lines = all.filter(isSeen).toSorted((one, other) => one.frame.top - other.frame.top);
  const begun = lines.find(({ text }) => BREAKS_OFF.test(text));
  if (!begun) return blocks;
  const height = median(lines.map(({ frame }) => frame.height));
  const values = lines.filter((line) => Math.abs(endOf(line) - endOf(begun)) < height / 2);
  const end = values[values.indexOf(begun) + 1];
  if (!end || !GOES_ON.test(end.text)) return blocks;
  const start = Math.min(...values.map(({ frame }) => frame.left));
  const fields = partedBy(end.frame.top - begun.frame.top + height / 4, values).flatMap((value) => {
    const { top, height: tall } = frameOf(value.map(({ frame }) => frame));
    const isBeside = ({ frame }: SeenLine) => frame.top > top - height / 2 && frame.top < top + tall;
    // A value with no label beside it makes no field, and its lines stay as they were.
    const label = lines.filter((line) => endOf(line) < start && isBeside(line));
    return label.length > 0 ? [{ label, value }] : [];
  });
  if (fields.length < LEAST_FIELDS) return blocks;
  const broken = new Set<RecognisedLine>(fields.flatMap(({ label, value }) => [...label, ...value]));
  const place = frameOf(lines.filter((line) => broken.has(line)).map(({ frame }) => frame));
  // Joined lines must not overlap: 220 pixels for three fields give steps of about 73, half of
  // each left empty.
  const step = place.height / fields.length;
  const whole = fields.map(({ label, value }, at) => ({
    text: `${textOf(label, ' ').replaceAll('- ', '')}: ${textOf(value, '')}`,
    elements: [],
    frame: { ...place, top: place.top + at * step, height: step / 2 },
  }));
  return [{ lines: [...all.filter((line) => !broken.has(line)), ...whole] }];
}
