import type { PictureArea, PictureSize } from '@/platform/pictureCutter';

/** The page in its photo, in fractions of the photo's width and height. */
export interface DocumentCrop {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** What a finger holds: the inside of the box, or the corner between two edges, such as north and west. */
export type CropHandle = 'move' | 'nw' | 'ne' | 'sw' | 'se';

export interface Point {
  readonly x: number;
  readonly y: number;
}

export const DEFAULT_DOCUMENT_CROP: DocumentCrop = { x: 0.08, y: 0.08, w: 0.84, h: 0.72 };
/** Across, in points: as wide as a thumb. */
export const CROP_HANDLE_SIZE = 48;
const HANDLE_INSET = CROP_HANDLE_SIZE / 2;
const SMALLEST = 0.18;

function between(least: number, value: number, most: number): number {
  return Math.min(most, Math.max(least, value));
}

/** Size before place: a box that lies too far out is pushed back, not cut. */
export function clampCrop({ x, y, w, h }: DocumentCrop): DocumentCrop {
  const width = between(SMALLEST, w, 1);
  const height = between(SMALLEST, h, 1);
  return { x: between(0, x, 1 - width), y: between(0, y, 1 - height), w: width, h: height };
}

/** `start` is the box when the drag began; the finger has moved this far since, in fractions of the shown photo. */
export function applyCropHandle(start: DocumentCrop, handle: CropHandle, dx: number, dy: number): DocumentCrop {
  if (handle === 'move') return clampCrop({ ...start, x: start.x + dx, y: start.y + dy });
  const isWest = handle.includes('w');
  const isNorth = handle.includes('n');
  return clampCrop({
    x: isWest ? start.x + dx : start.x,
    w: isWest ? start.w - dx : start.w + dx,
    y: isNorth ? start.y + dy : start.y,
    h: isNorth ? start.h - dy : start.h + dy,
  });
}

/** The box in whole pixels; never empty, and never outside the photo. */
export function cropPixels({ width, height }: PictureSize, box: DocumentCrop): PictureArea {
  const { x, y, w, h } = clampCrop(box);
  const originX = between(0, Math.round(x * width), width - 1);
  const originY = between(0, Math.round(y * height), height - 1);
  return {
    originX,
    originY,
    width: between(1, Math.round(w * width), width - originX),
    height: between(1, Math.round(h * height), height - originY),
  };
}

/** Where a photo lies that is shown whole in a view. */
export function containedImageRect(view: PictureSize, photo: PictureSize): DocumentCrop {
  if (Math.min(view.width, view.height, photo.width, photo.height) <= 0) {
    return { x: 0, y: 0, w: Math.max(1, view.width), h: Math.max(1, view.height) };
  }
  const scale = Math.min(view.width / photo.width, view.height / photo.height);
  const w = photo.width * scale;
  const h = photo.height * scale;
  return { x: (view.width - w) / 2, y: (view.height - h) / 2, w, h };
}

/** Where a corner is drawn on the shown photo: the whole disc stays on it. */
export function cropHandleCenter(
  { x, y, w, h }: DocumentCrop,
  image: Pick<DocumentCrop, 'w' | 'h'>,
  handle: Exclude<CropHandle, 'move'>,
): Point {
  const inside = (value: number, size: number) =>
    between(HANDLE_INSET, value, Math.max(HANDLE_INSET, size - HANDLE_INSET));
  return {
    x: inside((handle.includes('e') ? x + w : x) * image.w, image.w),
    y: inside((handle.includes('s') ? y + h : y) * image.h, image.h),
  };
}

/** What moves the whole box: its inside, without the band that belongs to the corners. */
export function cropMoveHitRect({ x, y, w, h }: DocumentCrop, image: Pick<DocumentCrop, 'w' | 'h'>) {
  return {
    left: x * image.w + HANDLE_INSET,
    top: y * image.h + HANDLE_INSET,
    width: Math.max(1, w * image.w - CROP_HANDLE_SIZE),
    height: Math.max(1, h * image.h - CROP_HANDLE_SIZE),
  };
}
