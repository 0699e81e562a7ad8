import { PanResponder, type PanResponderInstance } from 'react-native';
import type { StoreApi } from 'zustand/vanilla';

import { applyCropHandle, type CropHandle, clampCrop, type DocumentCrop } from './cropGeometry';

export interface CropState {
  readonly box: DocumentCrop;
  /** Position and size of the photo on the screen, in points. */
  readonly image: DocumentCrop;
  readonly isDragging: boolean;
}

/**
 * Handles dragging the crop box or one of its corners. The page doesn't scroll meanwhile, and a corner wins over the
 * inside of the box.
 */
export function createCropPanResponder(
  { getState, setState }: StoreApi<CropState>,
  handle: CropHandle,
): PanResponderInstance {
  let start = getState().box;
  const end = () => setState(({ box }) => ({ box: clampCrop(box), isDragging: false }));
  const isCorner = () => handle !== 'move';
  return PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onStartShouldSetPanResponderCapture: isCorner,
    onMoveShouldSetPanResponder: () => true,
    onMoveShouldSetPanResponderCapture: isCorner,
    onPanResponderTerminationRequest: () => false,
    onShouldBlockNativeResponder: () => true,
    onPanResponderGrant() {
      start = getState().box;
      setState({ isDragging: true });
    },
    onPanResponderMove(_event, { dx, dy }) {
      const { image } = getState();
      setState({ box: applyCropHandle(start, handle, image.w ? dx / image.w : 0, image.h ? dy / image.h : 0) });
    },
    onPanResponderRelease: end,
    onPanResponderTerminate: end,
  });
}
