import {
  applyCropHandle,
  type CropHandle,
  clampCrop,
  containedImageRect,
  cropHandleCenter,
  cropPixels,
  DEFAULT_DOCUMENT_CROP,
} from './cropGeometry';

it.each<[CropHandle, number, number, readonly number[]]>([
  ['move', 0.5, 0, [0.16, 0.08, 0.84, 0.72]],
  ['se', -0.8, -0.8, [0.08, 0.08, 0.18, 0.18]],
  ['nw', 0.9, 0, [0.82, 0.08, 0.18, 0.72]],
  ['ne', 0.02, 0.1, [0.08, 0.18, 0.86, 0.62]],
])('dragging %s by %p, %p', (handle, dx, dy, [x = 0, y = 0, w = 0, h = 0]) => {
  const box = applyCropHandle(DEFAULT_DOCUMENT_CROP, handle, dx, dy);
  expect([box.x, box.y, box.w, box.h].map((side) => side.toFixed(4))).toEqual(
    [x, y, w, h].map((side) => side.toFixed(4)),
  );
});

it('pushes a box that lies too far out back into the photo', () => {
  expect(clampCrop({ x: 0.9, y: 0, w: 0.5, h: 0.5 })).toEqual({ x: 0.5, y: 0, w: 0.5, h: 0.5 });
  expect(clampCrop({ x: -0.1, y: 0.5, w: 1.3, h: 0.1 })).toEqual({ x: 0, y: 0.5, w: 1, h: 0.18 });
});

it('cuts whole pixels that lie inside the photo', () => {
  expect(cropPixels({ width: 1000, height: 800 }, DEFAULT_DOCUMENT_CROP)).toEqual({
    originX: 80,
    originY: 64,
    width: 840,
    height: 576,
  });
  expect(cropPixels({ width: 1, height: 1 }, DEFAULT_DOCUMENT_CROP)).toEqual({
    originX: 0,
    originY: 0,
    width: 1,
    height: 1,
  });
});

it('keeps the corners on the shown photo', () => {
  const image = containedImageRect({ width: 360, height: 600 }, { width: 3000, height: 4000 });
  expect(image).toEqual({ x: 0, y: 60, w: 360, h: 480 });
  expect(cropHandleCenter({ x: 0, y: 0, w: 1, h: 1 }, image, 'nw')).toEqual({ x: 24, y: 24 });
});
