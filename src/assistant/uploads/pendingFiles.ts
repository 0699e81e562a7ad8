import { suggestWebUploadIntentFromFiles, validateWebUploadIntent } from './fileNames';
import type { UnreadParts } from './unreadParts';
import type { FileHints, UploadedFile, UploadIntent } from './upload';
import { uploadIntents } from './uploadTexts';

type Files = readonly UploadedFile[];
type IsCustomer = FileHints['isCustomer'];

/** Files that wait until the user says what they are for, or whose statement they are. */
export interface PendingFiles {
  readonly files: Files;
  readonly suggested: UploadIntent | null;
  /** We know what the file is for, but not whose statement it is. */
  readonly awaitsName?: true;
  /** Sheets or accounts that aren't read yet. */
  readonly left?: UnreadParts;
  readonly isCustomer?: IsCustomer;
  /** What the content shows that the files are for. Undefined if we haven't looked. */
  readonly holds?: UploadIntent | null;
}

export interface UploadRequest {
  readonly intent: UploadIntent;
  readonly files: Files;
  readonly words: string;
  readonly name?: string;
  readonly part?: string;
  /** The user has asked to book everything in the files. */
  readonly isOrdered?: boolean;
}

export const CHOOSE_UPLOAD_ACTION_MESSAGE =
  'Chagua kitendo kutoka vitufe hapa chini, au andika: "balance transfer from QIM to cash yard total amount", ' +
  '"personal expense to Tuvi kutoka supplier QIM", "scan invoice", "slip", "expense".';

/** False if only a name, or the choice of a sheet or account, is missing. */
export function needsFilePurpose({ awaitsName, left }: Pick<PendingFiles, 'awaitsName' | 'left'>): boolean {
  return !awaitsName && !left;
}

/** Suggests the chosen intent, or else the likeliest one. */
export function buildPendingFiles(
  files: Files,
  chosen?: UploadIntent,
  { isCustomer, holds }: FileHints = {},
): PendingFiles | null {
  if (files.length === 0) return null;
  const fits = (intent: UploadIntent) => validateWebUploadIntent(intent, files) === null;
  const others: readonly UploadIntent[] = ['slip', ...uploadIntents];
  const likely = holds ?? suggestWebUploadIntentFromFiles(files, isCustomer) ?? others.find(fits) ?? null;
  return { files, suggested: chosen ?? likely, isCustomer, holds };
}

/** True for a single file that looks like a bank statement. While we wait for one, any suitable file counts. */
export function isBankStatementUpload(files: Files, isExpected: boolean): boolean {
  const isMeant = isExpected || suggestWebUploadIntentFromFiles(files) === 'bank_statement';
  return isMeant && validateWebUploadIntent('bank_statement', files) === null;
}

/** True if only the customers' names can show what the files are for. */
export function needsCustomerNames(files: Files): boolean {
  return suggestWebUploadIntentFromFiles(files, () => true) !== suggestWebUploadIntentFromFiles(files);
}

/** The only file, if its name doesn't say what it is for. */
export function findFileWithUnclearName(files: Files, isCustomer?: IsCustomer): UploadedFile | undefined {
  const [only, another] = files;
  const suggested = suggestWebUploadIntentFromFiles(files, isCustomer);
  return !another && (suggested === 'expense' || suggested === 'customer_expense') ? only : undefined;
}

export function haveClearFileNames(files: Files): boolean {
  return !needsCustomerNames(files) && !findFileWithUnclearName(files);
}
