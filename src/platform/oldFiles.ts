import { Directory, File, Paths } from 'expo-file-system';

import { fileStore } from './fileStore';
import { createSlicePause } from './pauseForTaps';

/** Where the camera and the gallery, the file picker, the picture cutter and the printer leave their files. */
const FOLDERS = ['ImagePicker', 'DocumentPicker', 'ImageManipulator', 'Print'];
/** Copies of files that are part of the app, such as the logo. */
const PARTS_OF_THE_APP = 'ExponentAsset-';
/** Another app may still read a file that was shared right before this start. */
const KEPT_MS = 24 * 60 * 60_000;

/**
 * Deletes temporary files of earlier days: photos, chosen documents, cropped pictures and exported files. Call this
 * only when the app starts, because no form holds such a file then. Pictures that wait for the office are in
 * `pictureStore`.
 */
export async function removeOldFiles(): Promise<void> {
  const folders = [Paths.cache, ...FOLDERS.map((name) => new Directory(Paths.cache, name))];
  const files = folders.flatMap((folder) => (folder.exists ? folder.list() : []));
  const pause = createSlicePause();
  for (const file of files) {
    await pause();
    if (!(file instanceof File) || file.name.startsWith(PARTS_OF_THE_APP)) continue;
    if ((file.lastModified ?? 0) < Date.now() - KEPT_MS) await fileStore.removeCopy(file.uri);
  }
}
