import { acceptedFiles, validateWebUploadIntent } from './fileNames';
import type { UploadedFile, UploadIntent } from './upload';

/** We can also read these kinds, although the upload button doesn't offer them. */
const ALSO_READ: Partial<Readonly<Record<UploadIntent, UploadedFile['kind']>>> = {
  expense: 'image',
  bank_statement: 'image',
  customer_expense: 'excel',
};

/** Why the files can't be read for this intent. Null if they can. */
export function unreadableFilesMessage(
  intent: UploadIntent,
  files: readonly Pick<UploadedFile, 'name' | 'kind'>[],
): string | null {
  const [usual = 'other'] = acceptedFiles[intent].kinds;
  return validateWebUploadIntent(
    intent,
    files.map((file) => (file.kind === ALSO_READ[intent] ? { ...file, kind: usual } : file)),
  );
}
