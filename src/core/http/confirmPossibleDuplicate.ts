import { isSameData } from '@/core/json/isSameData';
import { businessDay, formatBusinessTime } from '@/core/time/businessTime';
import { showChoiceDialog } from '@/platform/dialogs';
import { loadUnconfirmedSubmissions, refusedRepeats, type Submission } from './submissionMemory';
import { matchesSentContent, toStoredContent, type UnconfirmedSubmission } from './unconfirmedSubmission';

/** The lines of one form, `id:line`, are never duplicates of each other. */
const seriesOf = (form: string) => form.split(':', 1)[0];

/**
 * Finds a submission that may be booked and seems to be the same, although fields such as the note differ: one whose
 * repeat was refused, or an unconfirmed one from another form. `submitOnce` itself recognises identical content of those.
 */
async function lostLike({
  path,
  content,
  form = '',
  identifyingFields = [],
}: Submission): Promise<UnconfirmedSubmission | undefined> {
  if (identifyingFields.length === 0) return undefined;
  const latest = toStoredContent(content);
  const facts = Object.fromEntries(identifyingFields.map((name) => [name, latest[name]]));
  const isAlike = ({ contents }: UnconfirmedSubmission) => contents.some((sent) => matchesSentContent(facts, sent));
  const refused = refusedRepeats.get(path);
  if (refused && isAlike(refused)) return refused;
  return (await loadUnconfirmedSubmissions()).find(
    (open) =>
      open.path === path &&
      seriesOf(open.form) !== seriesOf(form) &&
      !open.contents.some((sent) => isSameData(sent, latest)) &&
      isAlike(open),
  );
}

/** Asks the user before a possible duplicate is sent. False if the user cancels. */
export async function confirmPossibleDuplicate(submission: Submission): Promise<boolean> {
  const lost = await lostLike(submission);
  if (!lost) return true;
  const sent = `${businessDay(lost.sentAt)} at ${formatBusinessTime(lost.sentAt)}`;
  const isAnother = await showChoiceDialog(
    'Recorded before?',
    `${lost.title} was sent on ${sent}, but never confirmed. It may already be recorded. Check the records before you add another one like it.`,
    [
      { label: 'Cancel', value: false, tone: 'cancel' },
      { label: 'Record another', value: true, tone: 'pays' },
    ],
  );
  if (isAnother) refusedRepeats.delete(submission.path);
  return isAnother;
}

/** Like `confirmPossibleDuplicate`, but throws if the user cancels. */
export async function requireNoDuplicate(submission: Submission): Promise<void> {
  if (!(await confirmPossibleDuplicate(submission)))
    throw new Error('Nothing was recorded. Check first whether it is already in the records.');
}
