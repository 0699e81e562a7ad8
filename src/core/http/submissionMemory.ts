import { createKeptEntries } from '@/core/caches/keptEntries';
import { scopedStorageKey, subscribeApiEnvironment } from '@/core/environment/apiEnvironment';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { createListeners } from '@/platform/listeners';
import { onOtherTabs, tellOtherTabs } from '@/platform/otherTabs';

import { mutateAuthedResource } from './authedCalls';
import {
  type Claim,
  changesSince,
  claimSubmission,
  holdsLatest,
  isAwaited,
  isWhatWasSent,
  type NewSubmission,
  type OpenSubmission,
  type RecordName,
  readOpenSubmissions,
  storedForm,
  withoutAnswer,
  withoutRecords,
} from './openSubmission';
import { isClearRefusal, isRefusedSubmission, newRequestKey } from './submissionKey';

/** How a write goes out that the server books once: the options of `mutateAuthedResource`, and what it should know. */
export interface KeyedOnce {
  readonly idempotencyKey: string;
  readonly sentOnce: true;
  /** An earlier try may be in the books already, with what was sent then. */
  readonly isRetry: boolean;
}

/** What an answer says of a submission. */
export type Verdict =
  /** The books hold just what was sent now. */
  | 'booked'
  /** They hold an earlier record under this key, and nothing new. */
  | 'booked before'
  /** The server has it and knows no end yet: the submission stays open. */
  | 'pending'
  /** Answered, but nothing was done. */
  | 'refused'
  /** What the books hold, as the content would have it: that is compared. What is left out here isn't. */
  | { readonly holds: JsonRecord };

export interface Submission {
  /** Where it is posted. */
  readonly path: string;
  /**
   * Everything that is posted, as plain data: it tells this submission from any other. It lies on the device: files are
   * told by `fileFacts`, and secrets stay out.
   */
  readonly content: JsonRecord;
  /** In the user's words, for whoever is offered to send it again. */
  readonly title?: string;
  /** What it pays. Nothing else pays these before a clear answer. */
  readonly records?: readonly RecordName[];
  /** Names the open form: its changed values are still the same submission. */
  readonly form?: string;
  /** For `isAnother`: the fields by which its user knows it again, such as account, day and amount. */
  readonly recognisedBy?: readonly string[];
  /** For `storeOnce`: the ids of records that look like it already. */
  readonly known?: readonly string[];
  /** For a key that is built by a rule. */
  readonly newKey?: string;
  readonly timeoutMs?: number;
  /** For what is no plain POST of the content. It does nothing but send. */
  send?(once: KeyedOnce): Promise<unknown>;
  /** The server heeds no key here: as long as the end isn't known, nobody may send it again. */
  readonly neverAgain?: boolean;
  /** Nor here, but its record tells what became of it: see `takeStep`. */
  readonly untilRead?: boolean;
  /** It moves money, and the server may heed no key: for two minutes nobody takes it for lost. `isAwaited` tells. */
  readonly mayComeLate?: boolean;
  /** The user's id for what he asks for himself: nobody else is answered with it. */
  readonly user?: string;
  /**
   * `contents` is everything that went out under the key, the latest last. Without a judge, the record in the answer
   * is compared in the fields in which these differ.
   */
  judge?(answer: unknown, contents: readonly JsonRecord[]): Verdict;
}

export type Outcome =
  /** In the books, as it was sent. A repeat is there once, with its earlier try. */
  | { readonly status: 'booked'; readonly answer: unknown; readonly isRepeat: boolean }
  /**
   * The books hold an earlier record and not this one. `holds` tells which, where the answer does, and `changes` what
   * a correction of it would say.
   */
  | {
      readonly status: 'booked before';
      readonly answer: unknown;
      readonly holds: JsonRecord | null;
      readonly changes: JsonRecord;
    }
  /** Nothing was booked now. After a repeat the earlier try may be why: look at the records. */
  | { readonly status: 'refused'; readonly answer?: unknown; readonly error?: unknown; readonly isRepeat: boolean }
  /** Nobody knows. The submission stays open. */
  | { readonly status: 'unknown'; readonly open: OpenSubmission; readonly answer?: unknown; readonly error?: unknown }
  /** Nothing was sent: this other submission pays one of the records. Offer to send that one again. */
  | { readonly status: 'held'; readonly open: OpenSubmission };

const TIMEOUT_MS = 25_000;
const CHANGED = 'submissions';

const notes = createKeptEntries('harbo.open-submissions.v1', readOpenSubmissions);
const followers = createListeners();
let known: readonly OpenSubmission[] = [];

/** The live service and the review service have submissions of their own. */
const place = () => scopedStorageKey('open');

function know(next: readonly OpenSubmission[] | null): void {
  if (isSameData(next ?? [], known)) return;
  known = next ?? [];
  followers.tell();
}

async function change(next: (open: readonly OpenSubmission[]) => readonly OpenSubmission[]): Promise<void> {
  const changed = await notes.change(place(), (kept) => {
    const open = next(kept ?? []);
    return open.length > 0 ? open : null;
  });
  know(changed);
  tellOtherTabs(CHANGED);
}

/** Everything without a clear answer, as the device has it now. */
export async function readSubmissions(): Promise<readonly OpenSubmission[]> {
  know(await notes.get(place()));
  return known;
}

onOtherTabs((news) => {
  if (news === CHANGED) void readSubmissions();
});
subscribeApiEnvironment(() => void readSubmissions());
void readSubmissions();

/** What is known at the moment; `followSubmissions` tells when it changes, also in another tab. */
export function openSubmissions(): readonly OpenSubmission[] {
  return known;
}

export const followSubmissions = followers.add;

/**
 * Sends what must be booked once. It is noted before it goes out and until a clear answer, in every tab, after a
 * restart and for whoever signs in next. Never fails: every end is an outcome. Handle each of them, or let
 * `requireBooked` fail where the books don't hold what was sent.
 */
export async function submitOnce(token: string, submission: Submission): Promise<Outcome> {
  const { path, content, timeoutMs = TIMEOUT_MS, judge } = submission;
  const post = (once: KeyedOnce) =>
    mutateAuthedResource('POST', path, token, content, { ...once, timeoutMs, max429Retries: 0 });
  const { open, isRepeat, isHeld } = await note(submission);
  if (isHeld) return { status: 'held', open };

  const tried = await send(open, isRepeat, submission.send ?? post);
  if ('error' in tried) {
    const { error, isRefused } = tried;
    return isRefused ? { status: 'refused', error, isRepeat } : { status: 'unknown', open, error };
  }
  const { answer } = tried;
  const verdict = judge?.(answer, open.contents) ?? (holdsLatest(answer, open.contents) ? 'booked' : 'booked before');
  if (verdict === 'pending') {
    await endTry(open, false);
    return { status: 'unknown', open, answer };
  }
  await closeSubmission(open.key);
  if (verdict === 'refused') return { status: 'refused', answer, isRepeat };
  const holds = typeof verdict === 'object' ? verdict.holds : null;
  const latest = storedForm(content);
  if (holds ? isWhatWasSent(holds, latest) : verdict === 'booked') return { status: 'booked', answer, isRepeat };
  const changes = changesSince([...open.contents, ...(holds ? [{ ...latest, ...holds }] : [])], latest);
  return { status: 'booked before', answer, holds, changes };
}

/** Sends the latest content of an open submission again, from wherever it is offered. */
export async function sendAgain(token: string, open: OpenSubmission, judge?: Submission['judge']): Promise<Outcome> {
  if (open.resend !== 'anywhere') return { status: 'held', open };
  // With its own key, also when another tab has had the answer meanwhile: then the server gives that one again.
  return submitOnce(token, { ...open, content: open.contents.at(-1) ?? {}, newKey: open.key, judge });
}

/** Once something else than its answer has told the end: the server's records, or a user who has looked at them. */
export function closeSubmission(sentKey: string): Promise<void> {
  return change((kept) => kept.filter(({ key }) => key !== sentKey));
}

/** What a list says of them, by their keys. They stay open: the same may still be sent again. */
export function noteListed(listed: ReadonlyMap<string, boolean>): Promise<void> {
  return change((kept) => kept.map((open) => ({ ...open, isListed: listed.get(open.key) ?? open.isListed })));
}

/**
 * The server has named the end of these payments. It was asked at `askedAt`: what was still being sent then may have
 * reached it later, and stays open.
 */
export function hearEnds(records: readonly RecordName[], askedAt: number): Promise<void> {
  return change((kept) =>
    kept.flatMap((open) =>
      open.resend !== 'never' || isAwaited(open, askedAt) ? open : withoutRecords(open, records),
    ),
  );
}

/** The books have these as paid. What went out together with them may still be under way, and stays open. */
export function hearPaid(records: readonly RecordName[]): Promise<void> {
  return change((kept) => kept.flatMap((open) => withoutRecords(open, records)));
}

async function note(submission: Submission): Promise<Claim> {
  const {
    path,
    title = '',
    records = [],
    form = '',
    known = [],
    timeoutMs = TIMEOUT_MS,
    newKey,
    neverAgain,
    untilRead,
    mayComeLate = false,
    user = '',
  } = submission;
  const next: NewSubmission = {
    key: newKey ?? newRequestKey(),
    path,
    content: storedForm(submission.content),
    title,
    records,
    form,
    known,
    timeoutMs,
    mayComeLate,
    user,
    resend: untilRead ? 'once read' : neverAgain ? 'never' : submission.send ? 'its form' : 'anywhere',
  };
  const claims: Claim[] = [];
  await change((kept) => {
    const claim = claimSubmission(kept, next, Date.now());
    claims.push(claim);
    return claim.isHeld ? kept : [...kept.filter(({ key }) => key !== claim.open.key), claim.open];
  });
  const [claim] = claims;
  if (!claim) throw new Error('The submission was not noted.');
  return claim;
}

type Tried = { readonly answer: unknown } | { readonly error: unknown; readonly isRefused: boolean };

/** A submission that was refused is over; one whose end nobody knows stays noted. */
async function send(
  open: OpenSubmission,
  isRetry: boolean,
  write: (once: KeyedOnce) => Promise<unknown>,
): Promise<Tried> {
  try {
    return { answer: await write({ idempotencyKey: open.key, sentOnce: true, isRetry }) };
  } catch (error) {
    // That the server was busy now says nothing of an earlier try.
    const isRefused = isRetry ? isRefusedSubmission(error) : isClearRefusal(error);
    await endTry(open, isRefused);
    return { error, isRefused };
  }
}

/** When another tab has sent it again since, that try's answer decides. */
function endTry({ key, awaitedUntil }: OpenSubmission, isRefused: boolean): Promise<void> {
  return change((kept) =>
    kept.flatMap((open) => {
      if (open.key !== key || open.awaitedUntil > awaitedUntil) return open;
      return isRefused ? [] : withoutAnswer(open);
    }),
  );
}
