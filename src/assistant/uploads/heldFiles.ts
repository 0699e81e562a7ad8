import { suggestWebUploadIntentFromFiles, validateWebUploadIntent } from './fileNames';
import type { LeftParts } from './leftParts';
import type { KnownOfFiles, UploadedFile, UploadIntent } from './upload';
import { uploadIntents } from './uploadTexts';

type Files = readonly UploadedFile[];
type IsCustomer = KnownOfFiles['isCustomer'];

/** Files of which their user has still to say something: what they are for, or whose they are. */
export interface HeldFiles {
  readonly files: Files;
  readonly suggested: UploadIntent | null;
  /** Read already for what is suggested, but nobody knows whose statement it is. */
  readonly awaitsName?: true;
  /** Read already, but for these parts. */
  readonly left?: LeftParts;
  readonly isCustomer?: IsCustomer;
  /** What they are for by what stands in them; nothing while nobody has looked. */
  readonly holds?: UploadIntent | null;
}

export interface HandedOver {
  readonly intent: UploadIntent;
  readonly files: Files;
  readonly words: string;
  readonly name?: string;
  readonly part?: string;
  /** It was said that all of it is to be booked. */
  readonly isOrdered?: boolean;
}

export const CHOOSE_ACTION =
  'Chagua kitendo kutoka vitufe hapa chini, au andika: "balance transfer from QIM to cash yard total amount", ' +
  '"personal expense to Tuvi kutoka supplier QIM", "scan invoice", "slip", "expense".';

/** Else only the name, or another part, is missing. */
export function asksPurpose({ awaitsName, left }: Pick<HeldFiles, 'awaitsName' | 'left'>): boolean {
  return !awaitsName && !left;
}

/** With the intent that was chosen, else the likeliest one. */
export function holdFiles(
  files: Files,
  chosen?: UploadIntent,
  { isCustomer, holds }: KnownOfFiles = {},
): HeldFiles | null {
  if (files.length === 0) return null;
  const fits = (intent: UploadIntent) => validateWebUploadIntent(intent, files) === null;
  const others: readonly UploadIntent[] = ['slip', ...uploadIntents];
  const likely = holds ?? suggestWebUploadIntentFromFiles(files, isCustomer) ?? others.find(fits) ?? null;
  return { files, suggested: chosen ?? likely, isCustomer, holds };
}

/** A lone file that looks like one, or any that suits while one is expected. Of several, none may vanish. */
export function isBankStatement(files: Files, isExpected: boolean): boolean {
  const isMeant = isExpected || suggestWebUploadIntentFromFiles(files) === 'bank_statement';
  return isMeant && validateWebUploadIntent('bank_statement', files) === null;
}

/** Does it depend on the names of the customers what the files seem to be for? */
export function mayBeOfCustomer(files: Files): boolean {
  return suggestWebUploadIntentFromFiles(files, () => true) !== suggestWebUploadIntentFromFiles(files);
}

/** A lone list or paper whose name says nothing. */
export function unnamedList(files: Files, isCustomer?: IsCustomer): UploadedFile | undefined {
  const [only, another] = files;
  const suggested = suggestWebUploadIntentFromFiles(files, isCustomer);
  return !another && (suggested === 'expense' || suggested === 'customer_expense') ? only : undefined;
}

export function areKnownByName(files: Files): boolean {
  return !mayBeOfCustomer(files) && !unnamedList(files);
}
