import model from '@tesseract.js-data/eng/package.json';
import type { Bbox, Page, PSM, Worker } from 'tesseract.js';
import reader from 'tesseract.js/package.json';
import core from 'tesseract.js-core/package.json';

import {
  hasMatchingWord,
  isAmountWord,
  joinSplitAmounts,
  type LineWithConfidence,
  mergeOcrReadings,
  type WordWithConfidence,
} from './mergeOcrReadings';
import { type PictureTransform, type PreparedPicture, preparePictureForOcr } from './preparePictureForOcr';
import type { RecognisedText, TextRecognition } from './textRecognition';

/** In pixels. Slips are recognised as well as in full size, in a fraction of the time. */
const LONGEST_SIDE = 1600;
/** In pixels. Enough to see which way up a picture is. */
const GLANCE_SIDE = 800;
/** Confidence from 0 to 100. From this value on, the picture is the right way up. */
const SURE = 70;
/** Below this confidence, the recognised letters are only noise. */
const LETTERS = 40;

/**
 * What counts as ink: pixels that are darker than the paper around them, or all dark pixels of the picture. The second
 * also finds bright letters on a dark screen.
 */
const INK = { aroundIt: '2', inPicture: '0' } as const;

interface Reading extends PictureTransform {
  readonly ink: (typeof INK)[keyof typeof INK];
  readonly isInEvenLight?: boolean;
  /** Finds only bright letters on a dark background, as in the heading of an invoice. */
  readonly isOnDark?: boolean;
}

/** Once the shadows are gone, all dark pixels of the picture are ink. */
const IN_EVEN_LIGHT = { ink: INK.inPicture, isInEvenLight: true } as const;
const UPRIGHT: Reading = { turn: 0, longestSide: LONGEST_SIDE, ink: INK.aroundIt };
/**
 * Other ways to read a picture if the first one fails. The last three turn it, in case the user held the phone
 * sideways.
 */
const OTHER_VIEWS: readonly Reading[] = [
  { ...UPRIGHT, ...IN_EVEN_LIGHT },
  { ...UPRIGHT, ink: INK.inPicture },
  // Photos taken in poor light have noise that looks like letters. A slight blur removes it.
  { ...UPRIGHT, isBlurred: true },
  ...[90, 270, 180].map((turn) => ({ ...UPRIGHT, turn, longestSide: GLANCE_SIDE })),
];

/** The text recognition uses some 100 MB, so it ends when idle. */
const IDLE_MS = 60_000;

let running: Promise<Worker> | undefined;
let couldLoad = true;
let end: ReturnType<typeof setTimeout> | undefined;

/** Its files come with the app: `scripts/readerFiles.js` puts them in place. */
async function startReader(): Promise<Worker> {
  const { createWorker } = await import('tesseract.js');
  const at = (name: string, { version }: { readonly version: string }) =>
    `${globalThis.location.origin}/readers/${name}-${version}`;
  const modelFolder = `${at('@tesseract.js-data/eng', model)}/4.0.0_best_int`;
  const worker = await createWorker('eng', undefined, {
    workerPath: `${at('tesseract.js', reader)}/dist/worker.min.js`,
    workerBlobURL: false,
    corePath: at('tesseract.js-core', core),
    langPath: modelFolder,
    cachePath: modelFolder,
    // Errors also reject the promises.
    errorHandler: () => {},
  });
  // Without these settings, the text recognition logs a warning for each picture and for each stroke that is too thin.
  await worker.setParameters({ user_defined_dpi: '300', debug_file: '/dev/null' });
  return worker;
}

async function runningReader(): Promise<Worker> {
  clearTimeout(end);
  running ??= startReader();
  try {
    const started = await running;
    couldLoad = true;
    return started;
  } catch (error) {
    couldLoad = false;
    running = undefined;
    throw error;
  }
}

function endWhenIdle(): void {
  clearTimeout(end);
  end = setTimeout(() => {
    const ended = running;
    running = undefined;
    void ended?.then((worker) => worker.terminate());
  }, IDLE_MS);
}

export const textRecognition: TextRecognition = {
  isAvailable: () => couldLoad,
  async recognise(picture) {
    const worker = await runningReader();
    const { PSM } = await import('tesseract.js');
    const read = async (
      sight: PreparedPicture,
      { ink, isInEvenLight, isOnDark }: Reading,
      mode: PSM = PSM.SINGLE_BLOCK,
    ) => {
      const seen = isInEvenLight ? await sight.inEvenLight(isOnDark) : sight.picture;
      await worker.setParameters({ tessedit_pageseg_mode: mode, thresholding_method: ink });
      return (await worker.recognize(seen, {}, { text: true, blocks: true })).data;
    };
    const look = async (view: Reading) => {
      const sight = await preparePictureForOcr(picture, view);
      return { view, sight, page: await read(sight, view) };
    };
    try {
      let best = await look(UPRIGHT);
      for (const view of OTHER_VIEWS) {
        if (best.page.confidence >= SURE) break;
        const next = await look(view);
        if (next.page.confidence > best.page.confidence) best = next;
      }
      // Small letters can only be recognised in full size.
      if (best.view.longestSide < LONGEST_SIDE) best = await look({ ...best.view, longestSide: LONGEST_SIDE });
      const { view, sight, page } = best;
      // Reading the picture as one block misses text in tables, and reading it in pieces misses single words. So we do
      // both, and try up to two more ways until each amount was found twice.
      const pieces = await read(sight, { ...view, ...IN_EVEN_LIGHT }, PSM.SPARSE_TEXT);
      const others = view.isInEvenLight ? [] : [page];
      for (const ink of [INK.aroundIt, INK.inPicture]) {
        if (areSeenTwice([pieces, ...others])) break;
        others.push(await read(sight, { ...view, ink, isInEvenLight: false }, PSM.SPARSE_TEXT));
      }
      // Only this reading finds bright letters on a coloured bar, such as "TRANSFER FAILED" on red.
      others.push(await read(sight, { ...view, ...IN_EVEN_LIGHT, isOnDark: true }, PSM.SPARSE_TEXT));
      return textOf(pieces, others, sight);
    } finally {
      endWhenIdle();
    }
  },
};

function allLinesOf({ blocks }: Page): readonly (LineWithConfidence & WordWithConfidence)[] {
  return (blocks ?? [])
    .flatMap(({ paragraphs }) => paragraphs.flatMap(({ lines }) => lines))
    .map((line) => ({ ...wordOf(line), elements: joinSplitAmounts(line.words.map(wordOf)) }));
}

function allWordsOf(page: Page): readonly WordWithConfidence[] {
  return allLinesOf(page).flatMap(({ elements }) => elements);
}

/** Whether each amount appears in at least two readings. Otherwise it may be wrong. */
function areSeenTwice(pages: readonly Page[]): boolean {
  const readings = pages.map(allWordsOf);
  return (
    readings.length > 1 &&
    readings.every((words) => {
      const others = readings.filter((reading) => reading !== words).flat();
      return words.every((word) => !isAmountWord(word) || hasMatchingWord(others, word));
    })
  );
}

/** Four digits or more, such as an amount or a date. Noise never gives the same digits twice. */
const IS_FIGURE = /(?:\d\D*){4}/;

/** Leaves out lines with a low confidence, unless they contain digits and another reading agrees. */
function linesOf(page: Page, others: readonly WordWithConfidence[]): readonly LineWithConfidence[] {
  const known = page.confidence < LETTERS ? [] : allLinesOf(page);
  const isSeen = (words: readonly WordWithConfidence[]) =>
    words.some(({ text }) => IS_FIGURE.test(text)) && words.every((word) => hasMatchingWord(others, word));
  return known.filter(({ confidence, elements }) => confidence >= LETTERS || isSeen(elements));
}

/** The average confidence is higher than this for pictures that people can read. */
const LEGIBLE = 85;
const IS_WORD = /[a-z\d]{2}/i;

/** If the average confidence is low, some words with a high confidence are wrong too. */
function isPoor(lines: readonly LineWithConfidence[]): boolean {
  const words = lines.flatMap(({ elements }) => elements).filter(({ text }) => IS_WORD.test(text));
  // Counts letters, because a row of short words may just be a border.
  const letters = words.reduce((sum, { text }) => sum + text.length, 0);
  return words.reduce((sum, { text, confidence }) => sum + text.length * confidence, 0) < LEGIBLE * letters;
}

function textOf(pieces: Page, others: readonly Page[], { isCutOff }: PreparedPicture): RecognisedText {
  const seen = linesOf(pieces, others.flatMap(allWordsOf));
  const words = others.flatMap((page) => linesOf(page, allWordsOf(pieces)).flatMap(({ elements }) => elements));
  const lines = mergeOcrReadings(seen, words, isPoor(seen) ? () => true : isCutOff);
  return { text: lines.map(({ text }) => text.trim()).join('\n'), blocks: [{ lines }] };
}

function wordOf({
  text,
  confidence,
  bbox,
}: Omit<WordWithConfidence, 'frame'> & { readonly bbox: Bbox }): WordWithConfidence {
  const { x0, y0, x1, y1 } = bbox;
  return { text, confidence, frame: { left: x0, top: y0, width: x1 - x0, height: y1 - y0 } };
}
