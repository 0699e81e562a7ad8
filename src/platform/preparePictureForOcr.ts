import { canvasToPng, createCanvas } from './canvas';
import { enhanceTextContrast } from './enhanceTextContrast';
import { eraseRuledLines, isWordCutOff, measureTextTilt } from './eraseRuledLines';
import { type PickedFile, readAssetArrayBuffer } from './pickedFile';
import type { TextFrame } from './textRecognition';

/** How to turn, scale and blur a picture. */
export interface PictureTransform {
  /** In degrees, clockwise. */
  readonly turn: number;
  readonly longestSide: number;
  readonly isBlurred?: boolean;
}

/** A picture prepared for text recognition: its lines of text are level, and the lines of tables are erased. */
export interface PreparedPicture {
  readonly picture: Blob;
  /**
   * The same picture without shadows, and with faint letters in black. With `isOnDark`, only bright letters on dark
   * backgrounds.
   */
  inEvenLight(isOnDark?: boolean): Promise<Blob>;
  /** Whether the paper ends right behind this place, or something covers what follows. */
  isCutOff(place: TextFrame): boolean;
}

/**
 * Draws the picture turned by these degrees. `ground` fills the corners: white next to a dark picture would make its
 * letters harder to read.
 */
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

export async function preparePictureForOcr(
  file: PickedFile,
  { turn, longestSide, isBlurred }: PictureTransform,
): Promise<PreparedPicture> {
  const picture = await createImageBitmap(new Blob([await readAssetArrayBuffer(file)]));
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const [width = 1, height = 1] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)));
  const { canvas, context } = turned(picture, width, height, turn);
  picture.close();
  const pixels = context.getImageData(0, 0, canvas.width, canvas.height);
  const tilt = measureTextTilt(await eraseRuledLines(pixels));
  context.putImageData(pixels, 0, 0);
  if (isBlurred) {
    // Safari has no filters for canvases. Mixing each pixel with its neighbours blurs the picture by one pixel.
    context.resetTransform();
    context.globalAlpha = 0.5;
    for (const step of [1, -1, 1, -1]) {
      context.drawImage(canvas, step, 0);
      context.drawImage(canvas, 0, step);
    }
  }
  const corner = `rgb(${pixels.data.slice(0, 3).join()})`;
  const level = turned(canvas, canvas.width, canvas.height, -tilt, corner);
  return {
    picture: await canvasToPng(level.canvas),
    inEvenLight: async (isOnDark) => {
      const lit = createCanvas(level.canvas.width, level.canvas.height);
      const evened = level.context.getImageData(0, 0, lit.canvas.width, lit.canvas.height);
      await enhanceTextContrast(evened, isOnDark);
      lit.context.putImageData(evened, 0, 0);
      return canvasToPng(lit.canvas);
    },
    isCutOff: (place) =>
      isWordCutOff((left, top, across, down) => level.context.getImageData(left, top, across, down), place),
  };
}
