import { HARDLY_SEEN } from '@/platform/bothReadings';
import type { RecognisedText, RecognisedWord } from '@/platform/textRecognition';
import { UNREADABLE } from '@/platform/writtenOver';
import { median } from './ocrGlyphs';

type Blocks = RecognisedText['blocks'];

const AMOUNT = /^\d{1,3}(?:,\d{3})+(?:\.\d\d)?$/;
/** So many words show that all letters of a paper are equally wide. */
const LEAST_WORDS = 15;
const SHORTEST = 4;
const MOSTLY = 0.8;
const ABOUT = 0.05;
const NEARLY_ONE = 0.3;

const plain = ({ text }: RecognisedWord) => text.replaceAll(HARDLY_SEEN, '');

/** How wide each letter is that a till has printed as high as this word; nothing where they differ. */
function letterWidth(height: number, words: readonly RecognisedWord[]): number | undefined {
  const widths = words.flatMap((word) => {
    const { frame } = word;
    const isAsHigh = frame && Math.abs(frame.height - height) <= Math.max(2, height * 0.1);
    return isAsHigh && plain(word).length >= SHORTEST ? frame.width / plain(word).length : [];
  });
  const usual = median(widths);
  const alike = widths.filter((width) => Math.abs(width - usual) <= ABOUT * usual);
  return widths.length >= LEAST_WORDS && alike.length >= MOSTLY * widths.length ? usual : undefined;
}

/** "1 ,000" was read as "1,000": an amount that takes the room of one more digit has lost it, below a stripe or a fold. */
export function withLostDigits(blocks: Blocks): Blocks {
  const words = blocks.flatMap(({ lines }) => lines.flatMap(({ elements }) => elements));
  const lost = words.filter((word) => {
    const width = AMOUNT.test(plain(word)) && word.frame ? letterWidth(word.frame.height, words) : undefined;
    return width && word.frame && Math.abs(word.frame.width / width - plain(word).length - 1) < NEARLY_ONE;
  });
  if (lost.length === 0) return blocks;
  const marked = (text: string) => text.replace(',', `${UNREADABLE},`);
  return blocks.map((block) => ({
    ...block,
    lines: block.lines.map((line) => ({
      ...line,
      text: line.elements.reduce(
        (text, word) => (lost.includes(word) ? text.replace(word.text, marked(word.text)) : text),
        line.text,
      ),
      elements: line.elements.map((word) => (lost.includes(word) ? { ...word, text: marked(word.text) } : word)),
    })),
  }));
}
