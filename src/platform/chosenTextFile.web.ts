import { openBrowserFilePicker } from './browserFilePicker';
import type { ReadChosenFile } from './chosenTextFile';

export const readChosenFile: ReadChosenFile = async (accept, read) => {
  const file = await openBrowserFilePicker(accept);
  return file && read(file);
};
