import { documentPicker } from './documentPicker';
import type { PickedFile } from './pickedFile';

/** Read it with `readPickedFileBase64`. */
export interface PickedWorkbook extends PickedFile {
  readonly name: string;
}

const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Lets the user choose an Excel workbook. Null if cancelled. `unnamed` is the name for a file without one. */
export function pickWorkbook(unnamed: string): Promise<PickedWorkbook | null> {
  return documentPicker.choose([WORKBOOK], { name: unnamed, mime: WORKBOOK });
}
