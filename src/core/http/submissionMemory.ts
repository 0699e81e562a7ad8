import { createStoredEntries } from '@/core/caches/storedEntries';
import { scopedStorageKey, subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { createListeners } from '@/platform/listeners';
import { notifyOtherTabs, watchOtherTabs } from '@/platform/otherTabs';

import { mutateAuthedResource } from './authedCalls';
import { isClearRefusal, isRefusedSubmission, newRequestKey } from './submissionKey';
import {
  claimSubmission,
  findChangesSince,
  hasLatestContent,
  markUnanswered,
  matchesSentContent,
  mayStillBeAnswered,
  type NewSubmission,
  type RecordName,
  readUnconfirmedSubmissions,
  removeSettledRecords,
  type SubmissionClaim,
  toStoredContent,
  type UnconfirmedSubmission,
} from './unconfirmedSubmission';

/** Options of `mutateAuthedResource` for a write that must be booked only once. */
export interface SendOnceOptions {
  readonly idempotencyKey: string;
  readonly skipAutoRetry: true;
  /** An earlier try may already be booked, with the values that it had. */
  readonly isRetry: boolean;
}

/** What an answer means for a submission. */
export type SubmissionVerdict =
  /** The books contain exactly what was sent now. */
  | 'booked'
  /** The books contain an earlier record with this key, and nothing new. */
  | 'booked before'
  /** The server has received the submission, but not finished it. The submission stays open. */
  | 'pending'
  /** The server has answered, but booked nothing. */
  | 'refused'
  /** The booked values, under the field names of `content`. Fields that are missing here aren't compared. */
  | { readonly bookedFields: JsonRecord };

export interface Submission {
  readonly path: string;
  /**
   * Everything that is posted, as plain data. Equal contents count as one submission. The device stores this, so leave
   * out secrets, and describe files with `describeFile`.
   */
  readonly content: JsonRecord;
  /** Describes the submission when the user is offered to send it again. */
  readonly title?: string;
  /** The records that this pays. Nothing else can pay them before there is a clear answer. */
  readonly records?: readonly RecordName[];
  /** Names the open form, so that changed values still count as the same submission. */
  readonly form?: string;
  /**
   * For `confirmPossibleDuplicate`: the fields by which users recognise the submission, such as account, day and
   * amount.
   */
  readonly identifyingFields?: readonly string[];
  /** For `saveOnce`: ids of similar records that already exist. */
  readonly known?: readonly string[];
  /** For keys that are built by a rule. By default, the key is random. */
  readonly newKey?: string;
  readonly timeoutMs?: number;
  /** Replaces the plain POST of `content`. It may do nothing except send. */
  send?(once: SendOnceOptions): Promise<unknown>;
  /** The server ignores keys here, so nobody may send this again while it is unconfirmed. */
  readonly blocksResend?: boolean;
  /** The server ignores keys here, but the reloaded record shows whether this was saved. See `sendStepOnce`. */
  readonly isConfirmedByReload?: boolean;
  /** For money, if the server may ignore the key: for two minutes, the submission may still be carried out. */
  readonly mayComeLate?: boolean;
  /** The id of the user whose personal request this is. Other users of the device don't see it. */
  readonly user?: string;
  /**
   * Finds out what was booked. `contents` is everything sent with the key, the latest last. By default, the record in
   * the answer is compared with them.
   */
  judge?(answer: unknown, contents: readonly JsonRecord[]): SubmissionVerdict;
}

export type SubmissionOutcome =
  /** Booked as it was sent. If it was sent twice, it was still booked only once. */
  | { readonly status: 'booked'; readonly answer: unknown; readonly isRepeat: boolean }
  /**
   * The books contain an earlier record instead. `holds` has its values, if known, and `changes` what a correction
   * would have to send.
   */
  | {
      readonly status: 'booked before';
      readonly answer: unknown;
      readonly bookedFields: JsonRecord | null;
      readonly changes: JsonRecord;
    }
  /** Nothing was booked now. After a repeat, the user should check the records: an earlier try may be the reason. */
  | { readonly status: 'refused'; readonly answer?: unknown; readonly error?: unknown; readonly isRepeat: boolean }
  /** Unconfirmed. The submission stays open. */
  | {
      readonly status: 'unknown';
      readonly unconfirmed: UnconfirmedSubmission;
      readonly answer?: unknown;
      readonly error?: unknown;
    }
  /** Nothing was sent, because this other submission pays one of the same records. Offer to send that one again. */
  | { readonly status: 'held'; readonly unconfirmed: UnconfirmedSubmission };

const TIMEOUT_MS = 25_000;
const CHANGED = 'submissions';

const notes = createStoredEntries('harbo.open-submissions.v1', readUnconfirmedSubmissions);
const followers = createListeners();
let known: readonly UnconfirmedSubmission[] = [];

/**
 * The last submission whose answer was lost and whose repeat was refused, by path. The refusal may come from the first
 * try, which is then in the books. So `confirmPossibleDuplicate` asks before the same is sent once more.
 */
export const refusedRepeats = new Map<string, UnconfirmedSubmission>();

/** The live service and the review service have separate submissions. */
const place = () => scopedStorageKey('open');

function know(next: readonly UnconfirmedSubmission[] | null): void {
  if (isSameData(next ?? [], known)) return;
  known = next ?? [];
  followers.tell();
}

async function change(
  next: (open: readonly UnconfirmedSubmission[]) => readonly UnconfirmedSubmission[],
): Promise<void> {
  const changed = await notes.change(place(), (kept) => {
    const open = next(kept ?? []);
    return open.length > 0 ? open : null;
  });
  know(changed);
  notifyOtherTabs(CHANGED);
}

/** Loads all unconfirmed submissions from the device. */
export async function loadUnconfirmedSubmissions(): Promise<readonly UnconfirmedSubmission[]> {
  know(await notes.get(place()));
  return known;
}

watchOtherTabs((news) => {
  if (news === CHANGED) void loadUnconfirmedSubmissions();
});
subscribeApiEnvironment(() => void loadUnconfirmedSubmissions());
void loadUnconfirmedSubmissions();

/** The unconfirmed submissions. `subscribeSubmissions` tells when they change, even in another tab. */
export function getUnconfirmedSubmissions(): readonly UnconfirmedSubmission[] {
  return known;
}

export const subscribeSubmissions = followers.add;

/**
 * Sends something that must be booked only once. The device remembers it until there is a clear answer, even after a
 * restart and for the next user. Never throws: handle every outcome, or use `requireBooked`.
 */
export async function submitOnce(token: string, submission: Submission): Promise<SubmissionOutcome> {
  const { path, content, timeoutMs = TIMEOUT_MS, judge } = submission;
  const post = (once: SendOnceOptions) =>
    mutateAuthedResource('POST', path, token, content, { ...once, timeoutMs, max429Retries: 0 });
  const { open, isRepeat, isHeld } = await note(submission);
  if (isHeld) return { status: 'held', unconfirmed: open };

  const tried = await send(open, isRepeat, submission.send ?? post);
  if ('error' in tried) {
    const { error, isRefused } = tried;
    if (isRefused && isRepeat) refusedRepeats.set(path, open);
    return isRefused ? { status: 'refused', error, isRepeat } : { status: 'unknown', unconfirmed: open, error };
  }
  const { answer } = tried;
  const verdict =
    judge?.(answer, open.contents) ?? (hasLatestContent(answer, open.contents) ? 'booked' : 'booked before');
  if (verdict === 'pending') {
    await endTry(open, false);
    return { status: 'unknown', unconfirmed: open, answer };
  }
  await closeSubmission(open.key);
  if (verdict === 'refused') return { status: 'refused', answer, isRepeat };
  const holds = typeof verdict === 'object' ? verdict.bookedFields : null;
  const latest = toStoredContent(content);
  if (holds ? matchesSentContent(holds, latest) : verdict === 'booked') return { status: 'booked', answer, isRepeat };
  const changes = findChangesSince([...open.contents, ...(holds ? [{ ...latest, ...holds }] : [])], latest);
  return { status: 'booked before', answer, bookedFields: holds, changes };
}

/** Sends the latest content of an unconfirmed submission again, from any screen. */
export async function resendSubmission(
  token: string,
  submission: UnconfirmedSubmission,
  judge?: Submission['judge'],
): Promise<SubmissionOutcome> {
  if (submission.resend !== 'anywhere') return { status: 'held', unconfirmed: submission };
  // The key stays the same, even if another tab has received the answer meanwhile: then the server repeats this answer.
  return submitOnce(token, { ...submission, content: submission.contents.at(-1) ?? {}, newKey: submission.key, judge });
}

/** Call this when the server's records, or a user who has checked them, have settled the submission. */
export function closeSubmission(sentKey: string): Promise<void> {
  return change((kept) => kept.filter(({ key }) => key !== sentKey));
}

/** Saves whether the lists contain the records, by key. The submissions stay open and can be sent again. */
export function saveListedStates(listed: ReadonlyMap<string, boolean>): Promise<void> {
  return change((kept) => kept.map((open) => ({ ...open, isListed: listed.get(open.key) ?? open.isListed })));
}

/**
 * Closes payments whose result the server has reported. Payments that were still being sent at `requestedAt` stay open.
 */
export function closeSettledPayments(records: readonly RecordName[], requestedAt: number): Promise<void> {
  return change((kept) =>
    kept.flatMap((open) =>
      open.resend !== 'never' || mayStillBeAnswered(open, requestedAt) ? open : removeSettledRecords(open, records),
    ),
  );
}

/** Call this when the books show these records as paid. Others of the same submission stay open. */
export function closePaidRecords(records: readonly RecordName[]): Promise<void> {
  return change((kept) => kept.flatMap((open) => removeSettledRecords(open, records)));
}

async function note(submission: Submission): Promise<SubmissionClaim> {
  const {
    path,
    title = '',
    records = [],
    form = '',
    known = [],
    timeoutMs = TIMEOUT_MS,
    newKey,
    blocksResend,
    isConfirmedByReload,
    mayComeLate = false,
    user = '',
  } = submission;
  const next: NewSubmission = {
    key: newKey ?? newRequestKey(),
    path,
    content: toStoredContent(submission.content),
    title,
    records,
    form,
    known,
    timeoutMs,
    mayComeLate,
    user,
    resend: isConfirmedByReload ? 'once read' : blocksResend ? 'never' : submission.send ? 'its form' : 'anywhere',
  };
  const claims: SubmissionClaim[] = [];
  await change((kept) => {
    const claim = claimSubmission(kept, next, Date.now());
    claims.push(claim);
    return claim.isHeld ? kept : [...kept.filter(({ key }) => key !== claim.open.key), claim.open];
  });
  const [claim] = claims;
  if (!claim) throw new Error("Nothing was sent, because this device couldn't save it first.");
  return claim;
}

type Tried = { readonly answer: unknown } | { readonly error: unknown; readonly isRefused: boolean };

/** Sends a submission. Closes it if it is refused, and keeps it open if it is unconfirmed. */
async function send(
  open: UnconfirmedSubmission,
  isRetry: boolean,
  write: (once: SendOnceOptions) => Promise<unknown>,
): Promise<Tried> {
  try {
    return { answer: await write({ idempotencyKey: open.key, skipAutoRetry: true, isRetry }) };
  } catch (error) {
    // If the server is busy now, that says nothing about an earlier try.
    const isRefused = isRetry ? isRefusedSubmission(error) : isClearRefusal(error);
    await endTry(open, isRefused);
    return { error, isRefused };
  }
}

/** If another tab has sent the submission again meanwhile, the answer to that try decides. */
function endTry({ key, awaitedUntil }: UnconfirmedSubmission, isRefused: boolean): Promise<void> {
  return change((kept) =>
    kept.flatMap((open) => {
      if (open.key !== key || open.awaitedUntil > awaitedUntil) return open;
      return isRefused ? [] : markUnanswered(open);
    }),
  );
}
