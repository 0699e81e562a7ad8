import { choicesIn } from '../../answers/records/tellRecords';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { AssistantAction, RecordTopic } from '../assistantAction';
import type { Meaning } from '../meanings';
import { findAnswer, listOf } from '../question-frame/findAnswer';
import { type ReadRequest, readRequest } from '../readRequest';
import { askedAgain, SENDS } from '../talkBefore';

/** The rows that were told last, as a request for them. */
export interface ListAbove {
  readonly about: RecordTopic;
  readonly read: ReadRequest;
}

/** What somebody makes of them. */
export interface ListWorkedOn {
  readonly found: { readonly action: AssistantAction };
  readonly read: ReadRequest;
  /** Said above them, where they are the same as before. */
  readonly note?: string;
}

/** Other answers tell the rows of a list, too: the trucks that are free are some of all trucks. */
export function listAbove(before: AskedBefore): ListAbove | null {
  if (before.says.length === 0) return null;
  const again = askedAgain(readRequest(''), before);
  const says = new Set([...again.says].filter((said) => !SENDS.includes(said)));
  const read = { ...again, says, first: before.first };
  const about = listOf(findAnswer(read, 'loosely')) ?? listOf(findAnswer(read, 'loosely', 'any'));
  if (about) return { about, read };
  // "Nani anatudai?" tells what each comes to.
  const ranked = { ...read, says: new Set([...says, 'most' as const]) };
  const summed = listOf(findAnswer(ranked, 'loosely'));
  return summed ? { about: summed, read: ranked } : null;
}

/** The same list with what has changed; as a file, where it was handed out as one. Null where it can't heed that. */
export function toldAnew(
  { about }: ListAbove,
  read: ReadRequest,
  format: AskedBefore['format'],
): (ListWorkedOn & { readonly found: { readonly action: AssistantAction<'tell_records' | 'export_records'> } }) | null {
  const found = findAnswer({ ...read, format: undefined }, 'loosely', about);
  if (!found || !('action' in found) || found.action.kind !== 'tell_records') return null;
  const { kind, ...asked } = found.action;
  const action = format ? ({ kind: 'export_records', format, ...asked } as const) : found.action;
  return { found: { action }, read: { ...read, format } };
}

/** The words by which its rows are chosen. */
export const chosenBy = (about: RecordTopic, said: Meaning) => choicesIn(about).some((words) => words.includes(said));
