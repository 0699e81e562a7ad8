/*
 * Opens the browser's file picker straight away, without asking for a source first, and lets
 * `webFilesFromFileList` describe the files.
 */
import { openBrowserFilePicker, openBrowserMultiFilePicker } from '@/platform/browserFilePicker';

import type { ChooseFiles } from './chooseFiles';
import { webFilesFromFileList } from './uploadedFiles';

/**
 * Lists extensions beside MIME types, because not every system knows the type of such files.
 */
const ACCEPTED =
  'image/*,application/pdf,.pdf,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet,.xlsx,.xls,application/vnd.ms-excel,.csv,text/csv';

/** In the browser, only slips may be several files. */
export const chooseFiles: ChooseFiles = async (intent) => {
  if (intent === 'slip') return webFilesFromFileList(await openBrowserMultiFilePicker(ACCEPTED));
  const file = await openBrowserFilePicker(ACCEPTED);
  return webFilesFromFileList(file ? [file] : []);
};
