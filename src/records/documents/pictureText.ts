import { HARDLY_SEEN } from '@/platform/bothReadings';
import type { PickedFile } from '@/platform/pickedFile';
import { textRecognition } from '@/platform/textRecognition';
import { withLostDigits } from '@/records/documents/photo-text/lostDigits';
import { linearizeOcrBlocks, OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { papersBeside } from '@/records/documents/photo-text/papersBeside';
import { withWholeStamps } from '@/records/documents/photo-text/spoiledWords';
import { levelText, uprightText } from '@/records/documents/photo-text/uprightText';
import { withWholeCells } from '@/records/documents/photo-text/wrappedCells';
import { arePapersBeside, OF_PHONE } from '@/records/documents/slips/slipsInText';
import { LETTERS_OF_PLATE, withPlatesBegun } from '@/records/documents/truck-papers/fleetPlates';

/** False where this build has no reader, and after a browser couldn't load it: the next picture tries again. */
export function isOcrNativeAvailable(): boolean {
  return textRecognition.isAvailable();
}

/** Readers take seconds for a picture, and several want to know what stands on it. */
const readBefore = new WeakMap<Blob, Promise<string>>();

/** The words of a picture as people read them; empty for one that can't be read. */
export async function recognizeTextFromImageUri(uri: string, file?: Blob): Promise<string> {
  const reading = (file && readBefore.get(file)) ?? readPicture({ uri, file });
  if (file) readBefore.set(file, reading);
  const text = await reading;
  // The next try may find the reader.
  if (file && !text) readBefore.delete(file);
  return text;
}

/** Readers take a logo, or a stamp over a letter, for one: a currency has its amount beside it. "£4008" was "$6400?". */
const NO_CURRENCY = /[£€](?!\s?(?:\d\.\d\d|(?!\d{4})\d{2}[\d,.]*)(?![a-z\d]))/gi;

/** "Gari Na. T928 DVC_": what is written on a form stands on its lines. */
const LINES_OF_FORM = /(?<![a-z\d])_+|_+(?![a-z\d])/gi;

/** "T 103" at the end of a narrow column, with "DQC", or a speck and "i DQC", on its next line */
const PARTED_PLATE = new RegExp(String.raw`(?<=\bT ?\d{3})\n((?:(?:\d{1,2}|[a-z]) )?)(${LETTERS_OF_PLATE})`, 'g');

/** "27112/2027": the first stroke of a day was taken for a 1. */
const STROKE_AS_ONE = /(?<![\d.,/-])(0[1-9]|[12]\d|3[01])1(0[1-9]|1[0-2])\/(?=20[2-4]\d(?!\d))/g;

/** "Inaisha 2711212027": both strokes were, and no telephone begins so. */
const BOTH_STROKES = /(?<=\p{L}\W{1,3})([12]\d|3[01])1(0[1-9]|1[0-2])1(?=20[2-4]\d(?!\d))/gu;

/** "2,7 00,000": thousands have three digits, whatever gap a photo has seen between them. */
const TORN_THOUSANDS = /(?<=(?<![\d,.])\d{1,3}(?:,\d{3})*,)(?:(\d) (\d\d)|(\d\d) (\d))(?=,\d{3}(?!\d))/g;

async function readPicture(picture: PickedFile): Promise<string> {
  if (!picture.file && !picture.uri.trim()) return '';
  try {
    const { blocks: seen, text } = await textRecognition.recognise(picture);
    const blocks = withLostDigits(uprightText(seen));
    const papers = papersBeside(blocks, arePapersBeside);
    const seenAsLines = papers
      .map((paper) => linearizeOcrBlocks(withWholeCells(levelText(paper)), text))
      .join(OCR_DOCUMENT_BREAK)
      .replace(LINES_OF_FORM, ' ')
      .replace(STROKE_AS_ONE, '$1/$2/')
      .replace(BOTH_STROKES, '$1/$2/')
      .replace(TORN_THOUSANDS, '$1$2$3$4')
      .replace(NO_CURRENCY, 'E');
    const read = withPlatesBegun(withWholeStamps(seenAsLines)).replace(PARTED_PLATE, ' $2\n$1');
    // Nothing lies over what a phone shows, however faint it is.
    return OF_PHONE.test(read) ? read.replaceAll(HARDLY_SEEN, '') : read;
  } catch {
    return '';
  }
}
