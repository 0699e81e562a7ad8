import { documentPicker } from './documentPicker';
import type { PickedFile } from './pickedFile';

/** `readPickedFileBase64` reads it. */
export interface PickedWorkbook extends PickedFile {
  readonly name: string;
}

const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Lets the user choose an Excel workbook; null when cancelled. `unnamed` is what one without a name is called. */
export function pickWorkbook(unnamed: string): Promise<PickedWorkbook | null> {
  return documentPicker.choose([WORKBOOK], { name: unnamed, mime: WORKBOOK });
}
