import { documentCamera } from '@/platform/documentCamera';
import { keyValueStore } from '@/platform/keyValueStore';
import { pictureCutter } from '@/platform/pictureCutter';

const OPENED_FOR = 'harbo.cameraOpenedFor';

/** Sharp enough to read a paper, and some 0.4 MB: a weak line carries that. */
const LONGEST_SIDE = 1600;

export interface TakenPhoto {
  readonly name: string;
  readonly location: string;
}

/** The user doesn't let the app use the camera. */
export class CameraRefused extends Error {}

/**
 * Opens the camera; null when cancelled. A phone may end the app meanwhile: `place` is how the part of the app that
 * asked is found again.
 */
export async function takePhotoFor(place: string): Promise<TakenPhoto | null> {
  if (!(await documentCamera.requestAccess('camera'))) throw new CameraRefused('The camera is not allowed.');
  await keyValueStore.set(OPENED_FOR, place).catch(() => {});
  const photo = await documentCamera.takePicture('camera', '');
  await keyValueStore.remove(OPENED_FOR).catch(() => {});
  return photo && { name: photo.name, location: photo.uri };
}

/** The photo that was taken for this place when the phone ended the app. */
export async function photoLeftFor(place: string): Promise<TakenPhoto | null> {
  try {
    if ((await keyValueStore.get(OPENED_FOR)) !== place) return null;
    await keyValueStore.remove(OPENED_FOR);
    const photo = await documentCamera.leftPicture();
    return photo && { name: photo.name, location: photo.uri };
  } catch {
    return null;
  }
}

/** The photo small enough for a weak line; as it is where the device can't do that. */
export async function lightPhoto(location: string): Promise<string> {
  try {
    return (await pictureCutter.cut(location, null, LONGEST_SIDE)).location;
  } catch {
    return location;
  }
}
