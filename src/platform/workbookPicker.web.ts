import { EXCEL_FILE_ACCEPT, openBrowserFilePicker } from './browserFilePicker';
import type { PickedWorkbook } from './workbookPicker';

export async function pickWorkbook(unnamed: string): Promise<PickedWorkbook | null> {
  const file = await openBrowserFilePicker(EXCEL_FILE_ACCEPT);
  return file && { name: file.name || unnamed, uri: '', file };
}
