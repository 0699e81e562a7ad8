import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isClearRefusal, isRefusedSubmission } from '@/core/http/submissionKey';
import { writeEndListeners } from '@/core/http/trackWrite';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { parseApiValidationFieldMap } from '@/core/http/validationMessages';
import { ChangedByColleagueError, changedByColleagueText } from '@/core/json/mergeWithLatest';
import { showAlert } from '@/platform/dialogs';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';

import type { FieldErrors, SendableForm } from './recordForms';

interface SendingState {
  /** A write is running. Buttons that write are disabled, and `sendForm` ignores further presses. */
  readonly isSending: boolean;
  /** The write hasn't ended. Afterwards the list reloads, which takes minutes on a bad connection. */
  readonly isAwaitingAnswer: boolean;
}

export const sendingSlice: ListSlice<SendingState> = {
  id: 'sending',
  createInitialState: () => ({ isSending: false, isAwaitingAnswer: false }),
};

export function isSending(list: OpenList): boolean {
  return list.read(sendingSlice).isSending;
}

/** While this is true, the server may still refuse a form, so the form has to stay open. */
export function isAwaitingAnswer(list: OpenList): boolean {
  return list.read(sendingSlice).isAwaitingAnswer;
}

export interface ExplainedFailure {
  readonly title: string;
  readonly message: string;
  /** Error messages by form field. They replace the server's messages for the same fields. */
  readonly errors?: FieldErrors;
}

export interface SendFormOptions<Reply> {
  /** `key` is the form's key, under which its records are booked only once. Empty without a form. */
  send(token: string, key: string): Promise<Reply>;
  /** Get it with `forms.getForm(list, id)`. */
  readonly form?: SendableForm;
  /** The form's field names by the server's, where they differ. */
  readonly fieldNames?: Readonly<Record<string, string>>;
  /** Runs right after the write, for example to show the record from the reply. */
  saved?(reply: Reply): void;
  /** By default, the list is reloaded. */
  readonly reload?: ReloadHandler;
  /** Shown after saving. By default, no message is shown. */
  success?(reply: Reply): readonly [title: string, message: string] | undefined;
  /** The message is used if the server doesn't send one. */
  readonly failure: readonly [title: string, message: string];
  /** Returns a better message for certain failures. Undefined keeps the default. */
  explain?(error: unknown): ExplainedFailure | undefined;
  /** Also gets the failure message, for screens that show it next to the form. */
  failed?(sentence: string): void;
}

/**
 * The only way in which a list writes, one write at a time. If the server refuses, its messages appear under their
 * fields. If no answer came, the user reads that it may not have been saved, and the list is reloaded. The form stays
 * open in both cases. Returns true if the write succeeded.
 */
export async function sendForm<Reply>(list: OpenList, sending: SendFormOptions<Reply>): Promise<boolean> {
  const { token } = list.getSetup().session;
  if (!token || isSending(list)) return false;
  list.write(sendingSlice, { isSending: true, isAwaitingAnswer: true });
  try {
    return await sendOnce(list, token, sending);
  } finally {
    list.write(sendingSlice, { isSending: false });
  }
}

async function sendOnce<Reply>(list: OpenList, token: string, sending: SendFormOptions<Reply>): Promise<boolean> {
  const session = currentAuthSessionEpoch();
  const { form, reload = list.reload } = sending;
  let reply: Reply;
  try {
    reply = await sending
      .send(token, form?.key ?? '')
      .finally(() => list.write(sendingSlice, { isAwaitingAnswer: false }));
  } catch (error) {
    if (!authSessionWasReplaced(session)) await tellFailure(list, error, { ...sending, reload });
    return false;
  }
  if (authSessionWasReplaced(session)) return true;
  form?.closeAndReset();
  sending.saved?.(reply);
  await reload();
  list.getSetup().props.onListMutated?.();
  const told = sending.success?.(reply);
  if (told) void showAlert(...told);
  return true;
}

async function tellFailure<Reply>(
  list: OpenList,
  error: unknown,
  sending: SendFormOptions<Reply> & { readonly reload: ReloadHandler },
): Promise<void> {
  const [title, fallback] = sending.failure;
  const sentence = parseApiError(error, fallback);
  const own = changedByColleague(error) ?? sending.explain?.(error);
  if (isRefusedSubmission(error) || error instanceof ChangedByColleagueError) {
    sending.form?.showRefusal({ ...errorsByField(error, sending.fieldNames), ...own?.errors });
  }
  sending.failed?.(own?.message ?? sentence);
  if (own) void showAlert(own.title, own.message);
  else void showAlert(writeFailureTitle(error, title), sentence);
  // Reloads everything that shows the colleague's old values. Unlike `reload`, this keeps all loaded pages.
  if (error instanceof ChangedByColleagueError) writeEndListeners.tell(list.getSetup().props.endpoint);
  // Without a clear refusal it may have been saved, so reload the list to show that.
  else if (!isClearRefusal(error)) await sending.reload();
}

function changedByColleague(error: unknown): ExplainedFailure | undefined {
  if (!(error instanceof ChangedByColleagueError)) return undefined;
  const errors = Object.fromEntries(
    Object.entries(error.newValues).map(([field, value]) => [field, changedByColleagueText(value)]),
  );
  return { title: 'Changed by a colleague', message: error.message, errors };
}

function errorsByField(error: unknown, names: Readonly<Record<string, string>> = {}): FieldErrors {
  const messages = Object.entries(parseApiValidationFieldMap(error));
  return Object.fromEntries(messages.map(([field, message]) => [names[field] ?? field, message]));
}
