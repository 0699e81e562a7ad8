import { UNCERTAIN_AMOUNT_MARK } from '@/platform/mergeOcrReadings';
import type { RecognisedLine, RecognisedText, TextFrame } from '@/platform/textRecognition';

/** A piece of text and its place in the picture, in pixels. */
export interface OcrGlyph extends TextFrame {
  readonly text: string;
}

/** Height of a line if OCR doesn't say where it is. */
const PLAIN_HEIGHT = 16;

/** Upper case, letters and digits only. */
export function compactGlyph({ text }: { readonly text: string }): string {
  return text.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

const BLANKS = new RegExp(`[^\\S${UNCERTAIN_AMOUNT_MARK}]+`, 'g');

/** Includes single characters that OCR saw beside a line without adding them to its text. */
export function glyphsIn(blocks: RecognisedText['blocks']): readonly OcrGlyph[] {
  return blocks.flatMap(({ lines }) => lines.flatMap(glyphsOfLine));
}

function glyphsOfLine(line: RecognisedLine): readonly OcrGlyph[] {
  const text = line.text.replace(BLANKS, ' ').replace(/^ | $/g, '');
  const { top = 0, left = 0 } = line.frame ?? {};
  const height = line.frame?.height || PLAIN_HEIGHT;
  const width = line.frame?.width || Math.max(0.6 * height, text.length * height * 0.55);
  const known = compactGlyph({ text });
  const lone = line.elements.flatMap((element) => {
    const character = compactGlyph(element);
    if (character.length !== 1 || known.includes(character)) return [];
    const at = element.frame ?? { top, left, height, width: 0 };
    const tall = at.height || PLAIN_HEIGHT;
    return { text: character, top: at.top, left: at.left, height: tall, width: at.width || tall };
  });
  return text ? [{ text, top, left, height, width }, ...lone] : lone;
}

const LOOKALIKES: Readonly<Record<string, string>> = { O: '0', Q: '0', I: '1', L: '1', S: '5', B: '8' };

/** Replaces letters by the digits that they look like, such as "O" by "0". */
export function correctOcrDigits(text: string): string {
  return text.toUpperCase().replace(/[OQILSB]/g, (letter) => LOOKALIKES[letter] ?? letter);
}

/** Replaces digits by the letters that they look like. `stroke` is the letter for "1". */
export function correctOcrLetters(text: string, stroke: 'I' | 'L'): string {
  return text.toUpperCase().replace(/0/g, 'O').replace(/1/g, stroke).replace(/5/g, 'S').replace(/6/g, 'G');
}

/** True for a plate, even if its end is missing. */
export function isPlateFragment(glyph: OcrGlyph): boolean {
  const text = compactGlyph(glyph);
  const likely = correctOcrDigits(text);
  return /^.{4,10}$/.test(text) && /^[A-Z]{1,3}\d{2,4}[A-Z0-9]{0,4}$/.test(likely);
}

export function horizontalGap(text: TextFrame, glyph: TextFrame): number {
  return glyph.left - (text.left + text.width);
}

export function verticalCenter({ top, height }: TextFrame): number {
  return top + height / 2;
}

export function mergeFrames(glyphs: readonly TextFrame[]): TextFrame {
  const top = Math.min(...glyphs.map((glyph) => glyph.top));
  const left = Math.min(...glyphs.map((glyph) => glyph.left));
  const bottom = Math.max(...glyphs.map((glyph) => glyph.top + glyph.height));
  const right = Math.max(...glyphs.map((glyph) => glyph.left + glyph.width));
  return { top, left, height: bottom - top, width: right - left };
}

export function median(numbers: readonly number[]): number {
  const sorted = [...numbers].sort((a, b) => a - b);
  const half = Math.floor(sorted.length / 2);
  const upper = sorted[half] ?? 0;
  return sorted.length % 2 === 1 ? upper : ((sorted[half - 1] ?? 0) + upper) / 2;
}
