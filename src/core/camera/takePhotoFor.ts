import { documentCamera } from '@/platform/documentCamera';
import { keyValueStore } from '@/platform/keyValueStore';
import { pictureCropper } from '@/platform/pictureCropper';

const OPENED_FOR = 'harbo.cameraOpenedFor';

/** Sharp enough to read a document, and only about 0.4 MB for slow connections. */
const LONGEST_SIDE = 1600;

export interface TakenPhoto {
  readonly name: string;
  readonly location: string;
}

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
  const photo = await documentCamera.takePicture('camera', '');
  await isNoted;
  await keyValueStore.remove(OPENED_FOR).catch(() => {});
  return photo && { name: photo.name, location: photo.uri };
}

/** The photo that was taken for `purpose` when the phone closed the app. */
export async function loadInterruptedPhoto(purpose: string): Promise<TakenPhoto | null> {
  try {
    if ((await keyValueStore.get(OPENED_FOR)) !== purpose) return null;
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
