import { beginsWithCommand } from '../language/commandWords';
import { parsePersonalBriefRequest } from '../language/personalBrief';
import { hasQuestionWord, isAssistantQuestion } from '../language/questionTests';
import { isAssistantChitchat } from '../language/smallTalk';
import { readAnswer } from '../reading/readAnswer';
import type { UploadedFile, UploadIntent } from './upload';
import { inferWebUploadIntent, suggestWebUploadIntentFromFiles, validateWebUploadIntent } from './uploadIntents';
import { uploadIntents } from './uploadTable';

type Files = readonly UploadedFile[];

/** Files that wait until their user says what they are for. */
export interface HeldFiles {
  readonly files: Files;
  readonly suggested: UploadIntent | null;
}

/** Read already, but nobody knows whose statement it is. */
export interface NamelessFiles {
  readonly intent: UploadIntent;
  readonly files: Files;
}

export interface HandedOver extends NamelessFiles {
  readonly words: string;
  readonly name?: string;
}

export const CHOOSE_ACTION =
  'Chagua kitendo kutoka vitufe hapa chini, au andika: "balance transfer from QIM to cash yard total amount", ' +
  '"personal expense to Tuvi kutoka supplier QIM", "scan invoice", "slip", "expense".';

/** With the intent that was chosen, else the likeliest one. */
export function holdFiles(files: Files, chosen?: UploadIntent): HeldFiles | null {
  if (files.length === 0) return null;
  const fits = (intent: UploadIntent) => validateWebUploadIntent(intent, files) === null;
  const others: readonly UploadIntent[] = ['slip', ...uploadIntents];
  return { files, suggested: chosen ?? suggestWebUploadIntentFromFiles(files) ?? others.find(fits) ?? null };
}

/** A lone file that looks like one, or any that suits while one is expected. Of several, none may vanish. */
export function isBankStatement(files: Files, isExpected: boolean): boolean {
  const isMeant = isExpected || suggestWebUploadIntentFromFiles(files) === 'bank_statement';
  return isMeant && validateWebUploadIntent('bank_statement', files) === null;
}

/** The answer to another question, a question, another request, a greeting. */
function isAboutSomethingElse(words: string): boolean {
  const asks = hasQuestionWord(words) || isAssistantQuestion(words) || parsePersonalBriefRequest(words) !== null;
  return asks || readAnswer(words) !== null || beginsWithCommand(words) || isAssistantChitchat(words);
}

/** What a message makes of the held files: null when it doesn't tell, nothing when it is about something else. */
export function intentFor(words: string, { files, suggested }: HeldFiles): UploadIntent | null | undefined {
  const named = inferWebUploadIntent(words, files);
  if (named) return named;
  return isAboutSomethingElse(words) ? undefined : suggested;
}

/** Is it an answer to "Ni supplier gani?"? "Supplier statement QIM" is one, too. */
export function mayBeName(words: string, { intent, files }: NamelessFiles): boolean {
  return !isAboutSomethingElse(words) || inferWebUploadIntent(words, files) === intent;
}
