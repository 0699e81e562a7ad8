import model from '@tesseract.js-data/eng/package.json';
import type { Bbox, Worker } from 'tesseract.js';
import reader from 'tesseract.js/package.json';
import core from 'tesseract.js-core/package.json';

import { canvasPng, createCanvas } from './canvas';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';
import type { RecognisedWord, TextRecognition } from './textRecognition';

/** A slip is read as well as in full size, in a fraction of the time. */
const LONGEST_SIDE = 1600;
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
    const small = await shrunk(picture);
    const worker = await runningReader();
    try {
      const { data } = await worker.recognize(small, { rotateAuto: true }, { text: true, blocks: true });
      const blocks = (data.blocks ?? []).map(({ paragraphs }) => ({
        lines: paragraphs.flatMap(({ lines }) =>
          lines.map((line) => ({ ...wordOf(line), elements: line.words.map(wordOf) })),
        ),
      }));
      return { text: data.text, blocks };
    } finally {
      endWhenIdle();
    }
  },
};

function wordOf({ text, bbox: { x0, y0, x1, y1 } }: { readonly text: string; readonly bbox: Bbox }): RecognisedWord {
  return { text, frame: { left: x0, top: y0, width: x1 - x0, height: y1 - y0 } };
}

/** The picture as it is seen, however the camera was held. */
async function shrunk(file: PickedFile): Promise<Blob> {
  const picture = await createImageBitmap(new Blob([await readAssetArrayBuffer(file)]));
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height));
  const [width, height] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)));
  const { canvas, context } = createCanvas(width ?? 1, height ?? 1);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  return canvasPng(canvas);
}
