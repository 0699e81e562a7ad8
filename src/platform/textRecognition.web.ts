import model from '@tesseract.js-data/eng/package.json';
import type { Bbox, Page, PSM, Worker } from 'tesseract.js';
import reader from 'tesseract.js/package.json';
import core from 'tesseract.js-core/package.json';

import { joinedReadings, type SeenLine, type SeenWord } from './bothReadings';
import { canvasPng, createCanvas } from './canvas';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';
import { eraseRuledLines, tiltOf } from './pictureInk';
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

interface View {
  /** In degrees. */
  readonly turn: number;
  readonly longestSide: number;
  readonly filter?: string;
}

const UPRIGHT: View = { turn: 0, longestSide: LONGEST_SIDE };
/** Held by its side, a phone may have taken the picture so. */
const OTHER_VIEWS: readonly View[] = [
  { ...UPRIGHT, filter: WITHOUT_GRAIN },
  ...[90, 270, 180].map((turn) => ({ turn, longestSide: GLANCE_SIDE })),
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
  // Without it the reader notes for each picture that it has to guess.
  await worker.setParameters({ user_defined_dpi: '300' });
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
    const read = async (view: View, mode: PSM = PSM.SINGLE_BLOCK) => {
      await worker.setParameters({ tessedit_pageseg_mode: mode });
      const { data } = await worker.recognize(await seen(picture, view), {}, { text: true, blocks: true });
      return data;
    };
    try {
      let best = { view: UPRIGHT, page: await read(UPRIGHT) };
      for (const view of OTHER_VIEWS) {
        if (best.page.confidence >= SURE) break;
        const page = await read(view);
        if (page.confidence > best.page.confidence) best = { view, page };
      }
      // Small letters are only known in full size.
      const view = { ...best.view, longestSide: LONGEST_SIDE };
      const page = best.view.longestSide === LONGEST_SIDE ? best.page : await read(view);
      // As one block, the reader passes over what stands in a table; piece by piece, over a word here and there.
      return textOf(await read(view, PSM.SPARSE_TEXT), page);
    } finally {
      endWhenIdle();
    }
  },
};

/** What the reader only guessed is left out: nobody wants it in a note. */
function linesOf({ confidence, blocks }: Page): readonly SeenLine[] {
  const known = confidence < LETTERS ? [] : (blocks ?? []);
  return known
    .flatMap(({ paragraphs }) => paragraphs.flatMap(({ lines }) => lines))
    .filter((line) => line.confidence >= LETTERS)
    .map((line) => ({ ...wordOf(line), elements: line.words.map(wordOf) }));
}

function textOf(pieces: Page, block: Page): RecognisedText {
  const lines = joinedReadings(
    linesOf(pieces),
    linesOf(block).flatMap(({ elements }) => elements),
  );
  return { text: lines.map(({ text }) => text.trim()).join('\n'), blocks: [{ lines }] };
}

function wordOf({ text, confidence, bbox }: Omit<SeenWord, 'frame'> & { readonly bbox: Bbox }): SeenWord {
  const { x0, y0, x1, y1 } = bbox;
  return { text, confidence, frame: { left: x0, top: y0, width: x1 - x0, height: y1 - y0 } };
}

/** The picture turned by so many degrees. A white sheet around a dim one would hide its letters: `ground` goes on with it. */
function turned(picture: CanvasImageSource, width: number, height: number, degrees: number, ground = 'white') {
  const angle = (degrees * Math.PI) / 180;
  const [sine, cosine] = [Math.abs(Math.sin(angle)), Math.abs(Math.cos(angle))];
  const { canvas, context } = createCanvas(
    Math.round(width * cosine + height * sine),
    Math.round(width * sine + height * cosine),
  );
  context.fillStyle = ground;
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate(angle);
  context.drawImage(picture, -width / 2, -height / 2, width, height);
  return { canvas, context };
}

/** The picture as it is seen, however the camera was held: its lines are level, and none keeps the reader from words. */
async function seen(file: PickedFile, { turn, longestSide, filter }: View): Promise<Blob> {
  const picture = await createImageBitmap(new Blob([await readAssetArrayBuffer(file)]));
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const [width = 1, height = 1] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)));
  const { canvas, context } = turned(picture, width, height, turn);
  picture.close();
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height);
  const tilt = tiltOf(eraseRuledLines(pixels));
  context.putImageData(pixels, 0, 0);
  if (filter) {
    context.resetTransform();
    context.filter = filter;
    context.drawImage(canvas, 0, 0);
  }
  const corner = `rgb(${pixels.data.slice(0, 3).join()})`;
  return canvasPng(turned(canvas, canvas.width, canvas.height, -tilt, corner).canvas);
}
