import type { PageArea } from '@/platform/pageMarks';
import type { PageMargins } from '../pageLayout';

/** A sheet of paper in CSS pixels (96 per inch). */
export interface Paper {
  readonly width: number;
  readonly height: number;
  /** The area inside the margins. */
  readonly content: PageArea;
}

const PIXELS_PER_MILLIMETRE = 96 / 25.4;

export function measurePaper(size: { readonly width: number; readonly height: number }, margins: PageMargins): Paper {
  const pixels = (millimetres: number) => Math.round(millimetres * PIXELS_PER_MILLIMETRE);
  const [width, height] = [pixels(size.width), pixels(size.height)];
  const [left, top] = [pixels(margins.left), pixels(margins.top)];
  const content = {
    left,
    top,
    width: width - left - pixels(margins.right),
    height: height - top - pixels(margins.bottom),
  };
  return { width, height, content };
}
