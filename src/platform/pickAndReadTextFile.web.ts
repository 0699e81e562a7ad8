import { openBrowserFilePicker } from './browserFilePicker';
import type { PickAndReadTextFile } from './pickAndReadTextFile';

export const pickAndReadTextFile: PickAndReadTextFile = async (accept, read) => {
  const file = await openBrowserFilePicker(accept);
  return file && read(file);
};
