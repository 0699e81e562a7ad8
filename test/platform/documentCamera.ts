import type { DocumentCamera } from '../../src/platform/documentCamera';
import type { PickedDocument } from '../../src/platform/documentPicker';

let taken = 0;

function photo(): PickedDocument {
  taken += 1;
  return { name: `photo-${taken}.jpg`, mime: 'image/jpeg', uri: `file:///cache/photo-${taken}.jpg`, addTo() {} };
}

/** A camera that takes a different photo each time. */
export const documentCamera: DocumentCamera = {
  requestAccess: async () => true,
  takePicture: async () => photo(),
  leftPicture: async () => null,
  takeClip: async () => ({ name: 'clip.mp4', duration: 12_000, size: 2_097_152 }),
};
