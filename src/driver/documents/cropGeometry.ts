import type { PictureArea, PictureSize } from '@/platform/pictureCropper';

/** Position and size of the page on its photo, as fractions of the photo's width and height. */
export interface DocumentCrop {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** The part of the crop box that is dragged: its inside, or a corner, such as north-west. */
export type CropHandle = 'move' | 'nw' | 'ne' | 'sw' | 'se';

export interface Point {
  readonly x: number;
  readonly y: number;
}

export const DEFAULT_DOCUMENT_CROP: DocumentCrop = { x: 0.08, y: 0.08, w: 0.84, h: 0.72 };
/** Diameter in points, large enough for a thumb. */
export const CROP_HANDLE_SIZE = 48;
const HANDLE_INSET = CROP_HANDLE_SIZE / 2;
const SMALLEST = 0.18;

function between(least: number, value: number, most: number): number {
  return Math.min(most, Math.max(least, value));
}

/** Limits the size before the position, so that a box too far out is moved back and not made smaller. */
export function clampCrop({ x, y, w, h }: DocumentCrop): DocumentCrop {
  const width = between(SMALLEST, w, 1);
  const height = between(SMALLEST, h, 1);
  return { x: between(0, x, 1 - width), y: between(0, y, 1 - height), w: width, h: height };
}

/** `start` is the box before the drag. `dx` and `dy` are the finger's way since, as fractions of the shown photo. */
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

/** Converts the box to whole pixels. The result is never empty, and never outside the photo. */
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

/** Position and size of a photo that is fitted into a view without being cropped. */
export function containedImageRect(view: PictureSize, photo: PictureSize): DocumentCrop {
  if (Math.min(view.width, view.height, photo.width, photo.height) <= 0) {
    return { x: 0, y: 0, w: Math.max(1, view.width), h: Math.max(1, view.height) };
  }
  const scale = Math.min(view.width / photo.width, view.height / photo.height);
  const w = photo.width * scale;
  const h = photo.height * scale;
  return { x: (view.width - w) / 2, y: (view.height - h) / 2, w, h };
}

/** Centre of a corner's handle on the shown photo. The whole handle stays on the photo. */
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

/** The area that moves the whole box: its inside, without the edge that belongs to the corners. */
export function cropMoveHitRect({ x, y, w, h }: DocumentCrop, image: Pick<DocumentCrop, 'w' | 'h'>) {
  return {
    left: x * image.w + HANDLE_INSET,
    top: y * image.h + HANDLE_INSET,
    width: Math.max(1, w * image.w - CROP_HANDLE_SIZE),
    height: Math.max(1, h * image.h - CROP_HANDLE_SIZE),
  };
}
