import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isClearRefusal, isRefusedSubmission } from '@/core/http/submissionKey';
import { writeFailureTitle } from '@/core/http/unclearWrite';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { showAlert } from '@/platform/dialogs';
import type { ReadAgain } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import type { FieldErrors, SentForm } from './recordForms';

interface SendingState {
  /** Something is being written. Buttons that would write too are off, and a press that comes through sends nothing. */
  readonly isSending: boolean;
}

export const sendingSlice: ListSlice<SendingState> = { id: 'sending', first: () => ({ isSending: false }) };

export function isSending(list: OpenList): boolean {
  return list.read(sendingSlice).isSending;
}

export interface ExplainedFailure {
  readonly title: string;
  readonly message: string;
  /** For the form, in place of the server's. */
  readonly errors?: FieldErrors;
}

export interface Sending<Reply> {
  /** The key names the open form to what must be booked once; without a form it is empty. */
  send(token: string, key: string): Promise<Reply>;
  /** Out of which it is sent: `forms.at(list, id)`. */
  readonly form?: SentForm;
  /** What the server calls the form's fields, where it doesn't use the form's names. */
  readonly fieldNames?: Readonly<Record<string, string>>;
  /** Right after the write: what the reply already tells, such as the record as it is now. */
  saved?(reply: Reply): void;
  /** The list itself when absent. */
  readonly readAgain?: ReadAgain;
  /** What the user reads, as title and sentence; nothing when absent. */
  success?(reply: Reply): readonly [title: string, message: string] | undefined;
  /** The title, and the sentence for when the server gives none. */
  readonly failure: readonly [title: string, message: string];
  /** For a failure that calls for words of its own; nothing for all others. */
  explain?(error: unknown): ExplainedFailure | undefined;
  /** For who shows the outcome beside the form too. */
  failed?(sentence: string): void;
}

/**
 * The one way in which a list writes: one at a time, each reported once. A refusal shows the server's sentence,
 * and its messages under their fields. When nobody knows whether it was saved, the user reads just that, and the
 * list is read again. The form stays in both cases. True once the write is done.
 */
export async function sendForm<Reply>(list: OpenList, sending: Sending<Reply>): Promise<boolean> {
  const { token } = list.opening().session;
  if (!token || isSending(list)) return false;
  list.write(sendingSlice, { isSending: true });
  try {
    return await sendOnce(list, token, sending);
  } finally {
    list.write(sendingSlice, { isSending: false });
  }
}

async function sendOnce<Reply>(list: OpenList, token: string, sending: Sending<Reply>): Promise<boolean> {
  const session = currentAuthSessionEpoch();
  const { form, readAgain = list.reload } = sending;
  let reply: Reply;
  try {
    reply = await sending.send(token, form?.key ?? '');
  } catch (error) {
    if (!authSessionWasReplaced(session)) await tellFailure(error, sending, readAgain);
    return false;
  }
  if (authSessionWasReplaced(session)) return true;
  form?.finish();
  sending.saved?.(reply);
  await readAgain();
  list.opening().props.onListMutated?.();
  const told = sending.success?.(reply);
  if (told) void showAlert(...told);
  return true;
}

async function tellFailure<Reply>(error: unknown, sending: Sending<Reply>, readAgain: ReadAgain): Promise<void> {
  const [title, fallback] = sending.failure;
  const sentence = parseApiError(error, fallback);
  const own = sending.explain?.(error);
  if (isRefusedSubmission(error)) {
    sending.form?.refuse({ ...errorsByField(error, sending.fieldNames), ...own?.errors });
  }
  sending.failed?.(own?.message ?? sentence);
  if (own) void showAlert(own.title, own.message);
  else void showAlert(writeFailureTitle(error, title), sentence);
  // A server that broke down over it may have saved it all the same.
  if (!isClearRefusal(error)) await readAgain();
}

function errorsByField(error: unknown, names: Readonly<Record<string, string>> = {}): FieldErrors {
  const messages = Object.entries(parseApiValidationFieldMap(error));
  return Object.fromEntries(messages.map(([field, message]) => [names[field] ?? field, message]));
}
