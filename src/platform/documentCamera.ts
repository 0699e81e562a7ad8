import {
  getPendingResultAsync,
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';

import { createPickedDocument, type PickedDocument } from './documentPicker';
import { openOnce } from './openOnce';
import { photoLibrary } from './photoLibrary';

export type PictureSource = 'camera' | 'gallery';

export interface DocumentCamera {
  /** Asks for permission, which browsers always have. */
  requestAccess(source: PictureSource): Promise<boolean>;
  /**
   * Takes or chooses a picture of a document. Null if cancelled. `nameless` is the file name for a picture without one.
   */
  takePicture(source: PictureSource, nameless?: string): Promise<PickedDocument | null>;
  /** The picture from the camera, if Android has closed the app while the camera was open. */
  leftPicture(): Promise<PickedDocument | null>;
  /** Records a short video. Null if cancelled. */
  takeClip(longestSeconds: number): Promise<CameraClip | null>;
}

export interface CameraClip {
  readonly name: string;
  /** In milliseconds, but in seconds on some devices. */
  readonly duration: number;
  /** In bytes. Null if the device doesn't say. */
  readonly size: number | null;
}

const OPTIONS = { mediaTypes: ['images'], quality: 0.85, allowsEditing: false } as const;

const launch = { camera: openOnce(launchCameraAsync), gallery: openOnce(launchImageLibraryAsync) };

export const documentCamera: DocumentCamera = {
  async requestAccess(source) {
    if (source === 'gallery') return photoLibrary.requestAccess();
    return (await requestCameraPermissionsAsync()).granted;
  },
  async takePicture(source, nameless) {
    const taken = await launch[source]({ ...OPTIONS, mediaTypes: ['images'] });
    const [picture] = taken?.assets ?? [];
    return picture?.uri ? chosenPicture(picture, nameless) : null;
  },
  async leftPicture() {
    const left = await getPendingResultAsync();
    const picture = left && 'assets' in left ? left.assets?.[0] : undefined;
    return picture?.uri ? chosenPicture(picture) : null;
  },
  async takeClip(longestSeconds) {
    const taken = await launch.camera({
      mediaTypes: ['videos'],
      allowsEditing: false,
      videoMaxDuration: longestSeconds,
      quality: 0.4,
    });
    const [clip] = taken?.assets ?? [];
    return clip
      ? { name: clip.fileName?.trim() || 'clip.mp4', duration: clip.duration ?? 0, size: clip.fileSize || null }
      : null;
  },
};

function chosenPicture(
  { uri, fileName, mimeType, fileSize, file }: ImagePickerAsset,
  nameless = `truck-document-${Date.now()}.jpg`,
): PickedDocument {
  const given = fileName?.trim() || nameless;
  // Android turns HEIC photos into JPEG, but still reports their old name and type.
  const isConverted = mimeType !== undefined && mimeType !== 'image/jpeg' && /\.jpe?g$/i.test(uri);
  const name = isConverted ? given.replace(/(?:\.\w+)?$/, '.jpg') : given;
  const mime = isConverted ? 'image/jpeg' : mimeType || 'image/jpeg';
  return createPickedDocument({ name, mime, uri, size: fileSize }, file);
}
