import { isSameData } from '@/core/json/isSameData';
import { businessClock, businessDay } from '@/core/time/businessTime';
import { askChoice } from '@/platform/dialogs';

import { isWhatWasSent, type OpenSubmission, storedForm } from './openSubmission';
import { readSubmissions, type Submission } from './submissionMemory';

/** The lines of one series, `id:line`, tell each other apart. */
const seriesOf = (form: string) => form.split(':', 1)[0];

/**
 * One without an answer out of another form, which says the same in fields and notes of its own, so that the memory
 * takes the two for different ones. What is just the same, it knows by itself.
 */
async function lostLike({
  path,
  content,
  form = '',
  recognisedBy = [],
}: Submission): Promise<OpenSubmission | undefined> {
  if (recognisedBy.length === 0) return undefined;
  const latest = storedForm(content);
  const facts = Object.fromEntries(recognisedBy.map((name) => [name, latest[name]]));
  return (await readSubmissions()).find(
    (open) =>
      open.path === path &&
      seriesOf(open.form) !== seriesOf(form) &&
      !open.contents.some((sent) => isSameData(sent, latest)) &&
      open.contents.some((sent) => isWhatWasSent(facts, sent)),
  );
}

/** Before it goes out: false when its user thinks that it may be in the books already. */
export async function isAnother(submission: Submission): Promise<boolean> {
  const lost = await lostLike(submission);
  if (!lost) return true;
  const sent = `${businessDay(lost.sentAt)} at ${businessClock(lost.sentAt)}`;
  return askChoice(
    'Recorded before?',
    `${lost.title} was sent on ${sent} and had no clear answer. It may be in the books: look there before you record another one like it.`,
    [
      { label: 'Cancel', value: false, tone: 'cancel' },
      { label: 'Record another', value: true, tone: 'pays' },
    ],
  );
}

/** For who tells all failures in one way. */
export async function requireAnother(submission: Submission): Promise<void> {
  if (!(await isAnother(submission))) throw new Error('Nothing was sent: it may be in the books already.');
}
