import { acceptedFiles, validateWebUploadIntent } from './fileNames';
import type { UploadedFile, UploadIntent } from './upload';

/** Their readers take more than their buttons ask for. */
const ALSO_READ: Partial<Readonly<Record<UploadIntent, UploadedFile['kind']>>> = {
  expense: 'image',
  bank_statement: 'image',
  customer_expense: 'excel',
};

/** Why these files can't be read for it; null when they can. */
export function complaintAbout(
  intent: UploadIntent,
  files: readonly Pick<UploadedFile, 'name' | 'kind'>[],
): string | null {
  const [usual = 'other'] = acceptedFiles[intent].kinds;
  return validateWebUploadIntent(
    intent,
    files.map((file) => (file.kind === ALSO_READ[intent] ? { ...file, kind: usual } : file)),
  );
}
