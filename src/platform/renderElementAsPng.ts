import { canvasToPng, createCanvas } from './canvas';
import { loadDrawablePicture } from './loadDrawablePicture';
import { type BoxMark, type RgbColour, readPageMarks, type TextMark } from './pageMarks';

/** Pixels for each CSS pixel, on every screen, so that the picture is sharp on phones. */
const SHARPNESS = 2;
/** Safari draws nothing on a larger canvas. */
const MOST_PIXELS = 16_000_000;

/** Draws an element of the page as a PNG picture, which browsers can't do by themselves. */
export async function renderElementAsPng(element: HTMLElement): Promise<Blob> {
  const { width, height } = element.getBoundingClientRect();
  const scale = Math.min(SHARPNESS, Math.sqrt(MOST_PIXELS / (width * height)));
  const { canvas, context } = createCanvas(Math.floor(width * scale), Math.floor(height * scale));
  context.scale(scale, scale);
  for (const mark of readPageMarks(element)) {
    const picture = mark.kind === 'picture' && (await loadDrawablePicture(mark.picture));
    if (picture) context.drawImage(picture, mark.left, mark.top, mark.width, mark.height);
    else if (mark.kind !== 'picture') drawMark(context, mark);
  }
  return canvasToPng(canvas);
}

function drawMark(context: CanvasRenderingContext2D, mark: BoxMark | TextMark): void {
  const { left, top, width, height } = mark;
  if (mark.kind === 'text') {
    context.font = `${mark.weight} ${mark.size}px ${mark.family}`;
    context.letterSpacing = `${mark.letterSpacing}px`;
    context.fillStyle = cssColour(mark.colour);
    const { fontBoundingBoxAscent: ascent, fontBoundingBoxDescent: descent } = context.measureText(mark.text);
    context.fillText(mark.text, left, top + (height - ascent - descent) / 2 + ascent);
    return;
  }
  const { fill, outline, radius } = mark;
  const inset = (outline?.width ?? 0) / 2;
  context.beginPath();
  context.roundRect(left + inset, top + inset, width - 2 * inset, height - 2 * inset, Math.max(0, radius - inset));
  if (fill) {
    context.fillStyle = cssColour(fill);
    context.fill();
  }
  if (outline) {
    context.strokeStyle = cssColour(outline.colour);
    context.lineWidth = outline.width;
    context.setLineDash(outline.dashed ? [6, 4] : []);
    context.stroke();
  }
}

function cssColour([red, green, blue]: RgbColour): string {
  return `rgb(${red}, ${green}, ${blue})`;
}
