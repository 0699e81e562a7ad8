import { documentCamera } from '@/platform/documentCamera';
import { keyValueStore } from '@/platform/keyValueStore';
import { pictureCropper } from '@/platform/pictureCropper';
import { pictureStore } from '@/platform/pictureStore';

const OPENED_FOR = 'harbo.cameraOpenedFor';
/** The purpose and the location of the photo that the user is working on, in two lines. */
const OPEN_PHOTO = 'harbo.openPhoto';

/** Sharp enough to read a document, and only about 0.4 MB for slow connections. */
const LONGEST_SIDE = 1600;

export interface TakenPhoto {
  readonly name: string;
  readonly location: string;
}

/** While the camera is open, the form that opened it still waits for the photo, so the photo isn't interrupted. */
let isCameraOpen = false;

/** The user hasn't allowed the app to use the camera. */
export class CameraAccessDenied extends Error {}

/**
 * Opens the camera. Null if the user cancels. A phone may close the app while the camera is open: afterwards,
 * `loadInterruptedPhoto` finds the photo by the same `purpose`.
 */
export async function takePhotoFor(purpose: string): Promise<TakenPhoto | null> {
  if (!(await documentCamera.requestAccess('camera')))
    throw new CameraAccessDenied("You haven't allowed the app to use the camera.");
  // Safari opens the camera only during a press, so this doesn't wait for the storage.
  const isNoted = keyValueStore.set(OPENED_FOR, purpose).catch(() => {});
  isCameraOpen = true;
  const photo = await documentCamera.takePicture('camera', '').finally(() => {
    isCameraOpen = false;
  });
  await isNoted;
  await keyValueStore.remove(OPENED_FOR).catch(() => {});
  return photo && { name: photo.name, location: photo.uri };
}

/** Locations of the photos that are open on a screen. */
const openPhotos = new Set<string>();

/**
 * Call this while the user works on a photo that isn't saved yet, because a phone may close the app meanwhile.
 * `loadInterruptedPhoto` then finds the photo. Call the returned function when the user is done with it.
 */
export function rememberOpenPhoto(purpose: string, location: string): () => void {
  // A photo survives only one restart. If it is too large for the phone, it would close the app again and again.
  if (!openPhotos.has(location)) void keyValueStore.set(OPEN_PHOTO, `${purpose}\n${location}`).catch(() => {});
  openPhotos.add(location);
  return () => {
    openPhotos.delete(location);
    void keyValueStore.remove(OPEN_PHOTO).catch(() => {});
  };
}

/** The photo that was taken for `purpose` when the phone closed the app, or that the user was working on. */
export async function loadInterruptedPhoto(purpose: string): Promise<TakenPhoto | null> {
  try {
    const [openFor, location = ''] = (await keyValueStore.get(OPEN_PHOTO))?.split('\n') ?? [];
    // A second screen for the same purpose doesn't open the photo too.
    if (openFor === purpose && !openPhotos.has(location)) {
      openPhotos.add(location);
      await keyValueStore.remove(OPEN_PHOTO);
      if (await pictureStore.find(location)) return { name: '', location };
    }
    if (isCameraOpen || (await keyValueStore.get(OPENED_FOR)) !== purpose) return null;
    await keyValueStore.remove(OPENED_FOR);
    const photo = await documentCamera.leftPicture();
    return photo && { name: photo.name, location: photo.uri };
  } catch {
    return null;
  }
}

/** Makes a photo small enough for slow connections, if the device can. */
export async function shrinkPhoto(uri: string): Promise<string> {
  try {
    return (await pictureCropper.cut(uri, null, LONGEST_SIDE)).location;
  } catch {
    return uri;
  }
}
