import model from '@tesseract.js-data/eng/package.json';
import type { Bbox, Page, PSM, Worker } from 'tesseract.js';
import reader from 'tesseract.js/package.json';
import core from 'tesseract.js-core/package.json';

import { isAmount, isSeenIn, joinedReadings, type SeenLine, type SeenWord, withWholeAmounts } from './bothReadings';
import { lookAt, type Sight, type View } from './pictureView';
import type { RecognisedText, TextRecognition } from './textRecognition';

/** A slip is read as well as in full size, in a fraction of the time. */
const LONGEST_SIDE = 1600;
/** Enough to see which way up a picture is. */
const GLANCE_SIDE = 800;
/** From 0 to 100, how sure the reader is of a picture that lies the right way up. */
const SURE = 70;
/** Below it the reader saw letters in what is none. */
const LETTERS = 40;
/** In poor light, cameras take pictures with a grain, in which the reader sees letters. */
const WITHOUT_GRAIN = 'blur(1px)';

/**
 * What is ink: all that is darker than the paper around it, whatever its colour and its shadows, or all that is dark in
 * the whole picture, where the letters may also be bright ones on a dark screen.
 */
const INK = { aroundIt: '2', inPicture: '0' } as const;

interface Reading extends View {
  readonly ink: (typeof INK)[keyof typeof INK];
  readonly isInEvenLight?: boolean;
  /** Only bright letters on dark ground, as in the head of an invoice. */
  readonly isOnDark?: boolean;
}

/** Without shadows, ink is what is dark in the whole picture. */
const IN_EVEN_LIGHT = { ink: INK.inPicture, isInEvenLight: true } as const;
const UPRIGHT: Reading = { turn: 0, longestSide: LONGEST_SIDE, ink: INK.aroundIt };
/** Held by its side, a phone may have taken the picture so. */
const OTHER_VIEWS: readonly Reading[] = [
  { ...UPRIGHT, ...IN_EVEN_LIGHT },
  { ...UPRIGHT, ink: INK.inPicture },
  { ...UPRIGHT, filter: WITHOUT_GRAIN },
  ...[90, 270, 180].map((turn) => ({ ...UPRIGHT, turn, longestSide: GLANCE_SIDE })),
];

/** It holds some 100 MB while it runs. */
const IDLE_MS = 60_000;

let running: Promise<Worker> | undefined;
let couldLoad = true;
let end: ReturnType<typeof setTimeout> | undefined;

/** Its files come with the app: scripts/readerFiles.js puts them there. */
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
    // Its failures come with the promises.
    errorHandler: () => {},
  });
  // Without them the reader notes for each picture that it has to guess, and each stroke that is too thin for a letter.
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
    const read = async (sight: Sight, { ink, isInEvenLight, isOnDark }: Reading, mode: PSM = PSM.SINGLE_BLOCK) => {
      const seen = isInEvenLight ? await sight.inEvenLight(isOnDark) : sight.picture;
      await worker.setParameters({ tessedit_pageseg_mode: mode, thresholding_method: ink });
      return (await worker.recognize(seen, {}, { text: true, blocks: true })).data;
    };
    const look = async (view: Reading) => {
      const sight = await lookAt(picture, view);
      return { view, sight, page: await read(sight, view) };
    };
    try {
      let best = await look(UPRIGHT);
      for (const view of OTHER_VIEWS) {
        if (best.page.confidence >= SURE) break;
        const next = await look(view);
        if (next.page.confidence > best.page.confidence) best = next;
      }
      // Small letters are only known in full size.
      if (best.view.longestSide < LONGEST_SIDE) best = await look({ ...best.view, longestSide: LONGEST_SIDE });
      const { view, sight, page } = best;
      // As one block, the reader passes over what stands in a table; piece by piece, over a word here and there. Amounts
      // count as seen once it has read them alike in both kinds of light.
      const pieces = await read(sight, { ...view, ...IN_EVEN_LIGHT }, PSM.SPARSE_TEXT);
      const others = view.isInEvenLight ? [] : [page];
      for (const ink of [INK.aroundIt, INK.inPicture]) {
        if (areSeenTwice([pieces, ...others])) break;
        others.push(await read(sight, { ...view, ink, isInEvenLight: false }, PSM.SPARSE_TEXT));
      }
      // "TRANSFER FAILED" on a red bar: no other reading sees it.
      others.push(await read(sight, { ...view, ...IN_EVEN_LIGHT, isOnDark: true }, PSM.SPARSE_TEXT));
      return textOf(pieces, others, sight);
    } finally {
      endWhenIdle();
    }
  },
};

function allLinesOf({ blocks }: Page): readonly (SeenLine & SeenWord)[] {
  return (blocks ?? [])
    .flatMap(({ paragraphs }) => paragraphs.flatMap(({ lines }) => lines))
    .map((line) => ({ ...wordOf(line), elements: withWholeAmounts(line.words.map(wordOf)) }));
}

function allWordsOf(page: Page): readonly SeenWord[] {
  return allLinesOf(page).flatMap(({ elements }) => elements);
}

/** Whether another reading has each amount, too: one that only a single reading has may be wrong. */
function areSeenTwice(pages: readonly Page[]): boolean {
  const readings = pages.map(allWordsOf);
  return (
    readings.length > 1 &&
    readings.every((words) => {
      const others = readings.filter((reading) => reading !== words).flat();
      return words.every((word) => !isAmount(word) || isSeenIn(others, word));
    })
  );
}

/** An amount, a day or a code: no noise has the same digits twice. */
const IS_FIGURE = /(?:\d\D*){4}/;

/** What the reader only guessed is left out, unless it did so twice: nobody wants it in a note. */
function linesOf(page: Page, others: readonly SeenWord[]): readonly SeenLine[] {
  const known = page.confidence < LETTERS ? [] : allLinesOf(page);
  const isSeen = (words: readonly SeenWord[]) =>
    words.some(({ text }) => IS_FIGURE.test(text)) && words.every((word) => isSeenIn(others, word));
  return known.filter(({ confidence, elements }) => confidence >= LETTERS || isSeen(elements));
}

/** On a picture that people can read, the reader is surer of its words on average. */
const LEGIBLE = 85;
const IS_WORD = /[a-z\d]{2}/i;

/** Where the reader is unsure of many words, it has also misread some of which it is sure. */
function isPoor(lines: readonly SeenLine[]): boolean {
  const words = lines.flatMap(({ elements }) => elements).filter(({ text }) => IS_WORD.test(text));
  // A strip of short ones may be a border.
  const letters = words.reduce((sum, { text }) => sum + text.length, 0);
  return words.reduce((sum, { text, confidence }) => sum + text.length * confidence, 0) < LEGIBLE * letters;
}

function textOf(pieces: Page, others: readonly Page[], { isCutOff }: Sight): RecognisedText {
  const seen = linesOf(pieces, others.flatMap(allWordsOf));
  const words = others.flatMap((page) => linesOf(page, allWordsOf(pieces)).flatMap(({ elements }) => elements));
  const lines = joinedReadings(seen, words, isPoor(seen) ? () => true : isCutOff);
  return { text: lines.map(({ text }) => text.trim()).join('\n'), blocks: [{ lines }] };
}

function wordOf({ text, confidence, bbox }: Omit<SeenWord, 'frame'> & { readonly bbox: Bbox }): SeenWord {
  const { x0, y0, x1, y1 } = bbox;
  return { text, confidence, frame: { left: x0, top: y0, width: x1 - x0, height: y1 - y0 } };
}
