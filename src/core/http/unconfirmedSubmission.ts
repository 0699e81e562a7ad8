import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord, readRecords } from '@/core/json/jsonRecord';
import { formatBusinessTime } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';

type RecordKind =
  | 'stock-order'
  | 'request'
  | 'invoice'
  | 'expense'
  | 'monthly-expense'
  | 'personal-expense'
  | 'rent'
  | 'staff-expense'
  | 'transfer-request'
  | 'diesel-request'
  | 'mileage-stage'
  | 'payroll-period'
  | 'salary'
  | 'employee'
  | 'cost-group'
  | 'cost-month'
  | 'loan'
  | 'salary-import'
  | 'trip';

/** A record that a submission pays or changes. Order 7 and request 7 need different names. */
export type RecordName = `${RecordKind}:${string}`;

/** Who may send a submission again while it is unconfirmed. */
type Resend =
  /** Any screen, because the submission is one plain POST. */
  | 'anywhere'
  /** Only the form that the submission came from. */
  | 'its form'
  /** Nobody. The server is asked whether the submission was booked. */
  | 'never'
  /** Nobody. The submission is closed as soon as its record has been reloaded. */
  | 'once read';

/** A submission that has no clear answer yet. */
export interface UnconfirmedSubmission {
  readonly key: string;
  readonly path: string;
  /** Describes the submission to users, such as "3 orders · TZS 1,900,000". */
  readonly title: string;
  readonly records: readonly RecordName[];
  /** Names the open form, which keeps the key when its values change. Empty if there is no form. */
  readonly form: string;
  /** Everything that was sent with the key, the latest last. The server has booked one of these contents, or none. */
  readonly contents: readonly JsonRecord[];
  readonly sentAt: number;
  /** Until this time, the last try may still be answered or carried out. */
  readonly awaitedUntil: number;
  readonly timeoutMs: number;
  readonly resend: Resend;
  /**
   * For money, if the server may ignore the key: it may still carry out the submission long after the app stopped
   * waiting.
   */
  readonly mayComeLate: boolean;
  /**
   * The id of the user whose personal request this is. Other users of the device don't see it. Empty for company
   * business.
   */
  readonly user: string;
  /** Ids of similar records that existed before this was sent. Any other similar record comes from this submission. */
  readonly known: readonly string[];
  /** Whether the last loaded list contained the record. Null if none was loaded since the last try. */
  readonly isListed: boolean | null;
}

export type NewSubmission = Omit<UnconfirmedSubmission, 'contents' | 'sentAt' | 'awaitedUntil' | 'isListed'> & {
  readonly content: JsonRecord;
};

export interface SubmissionClaim {
  /** The submission as it is now saved on the device, or the other submission that blocks it. */
  readonly open: UnconfirmedSubmission;
  /** The submission was sent before and may already be booked. */
  readonly isRepeat: boolean;
  /** An unconfirmed submission for the same record blocks this one. */
  readonly isHeld: boolean;
}

/** How long after the timeout the device may need to notice that no answer came. */
const SLACK_MS = 10_000;
/** After this time, even a busy server has finished its work on a request. */
const SERVER_MS = 120_000;

function longestWait({ timeoutMs, mayComeLate }: Pick<UnconfirmedSubmission, 'timeoutMs' | 'mayComeLate'>): number {
  return Math.max(timeoutMs + SLACK_MS, mayComeLate ? SERVER_MS : 0);
}

/**
 * Whether the last try may still be answered or carried out after `time`. An `awaitedUntil` too far ahead comes from a
 * wrong clock and doesn't count.
 */
export function mayStillBeAnswered(submission: UnconfirmedSubmission, time = Date.now()): boolean {
  return submission.awaitedUntil > time && submission.awaitedUntil <= Date.now() + longestWait(submission);
}

/**
 * For money that the server may still book although no answer came: the time, as HH:MM, after which it may be sent
 * again. Null if it may be sent again now.
 */
export function findResendTime(open: UnconfirmedSubmission): string | null {
  // Rounded up to the next minute.
  return open.mayComeLate && mayStillBeAnswered(open) ? formatBusinessTime(open.awaitedUntil + 60_000) : null;
}

/** The submission after a try without an answer. If the server may still carry it out, the app goes on waiting. */
export function markUnanswered(open: UnconfirmedSubmission): UnconfirmedSubmission {
  return open.mayComeLate ? open : { ...open, awaitedUntil: Date.now() };
}

export function belongsToUser({ user }: Pick<UnconfirmedSubmission, 'user'>, userId = ''): boolean {
  return user === '' || user === userId;
}

function mayGoAgain({ resend }: UnconfirmedSubmission): boolean {
  return resend === 'anywhere' || resend === 'its form';
}

/** Removes records whose payment is settled. Returns no submission if none of its records are left. */
export function removeSettledRecords(
  open: UnconfirmedSubmission,
  ended: readonly RecordName[],
): readonly UnconfirmedSubmission[] {
  const records = open.records.filter((name) => !ended.includes(name));
  if (records.length === open.records.length) return [open];
  return records.length > 0 ? [{ ...open, records }] : [];
}

/**
 * Decides which key the next submission gets. Equal content keeps the key of its earlier try, and so does an open form.
 * Other submissions for an unconfirmed record are blocked.
 */
export function claimSubmission(
  notes: readonly UnconfirmedSubmission[],
  next: NewSubmission,
  now: number,
): SubmissionClaim {
  const { content, ...facts } = next;
  const ofPath = notes.filter((note) => note.path === next.path && belongsToUser(note, next.user));
  const same = ofPath.find(({ contents }) => contents.some((sent) => isSameData(sent, content)));
  const own = same ?? ofPath.find(({ form }) => form !== '' && form === next.form);
  const other = notes.find(
    (note) => (note !== own || !mayGoAgain(note)) && note.records.some((name) => next.records.includes(name)),
  );
  const held = other ?? (own?.mayComeLate && mayStillBeAnswered(own, now) ? own : undefined);
  if (held) return { open: held, isRepeat: false, isHeld: true };
  const awaitedUntil = now + longestWait(next);
  // A key that is built by a rule can occur again. The server then takes both submissions for one.
  const earlier = own ?? ofPath.find(({ key }) => key === next.key);
  if (!earlier) {
    const open = { ...facts, contents: [content], sentAt: now, awaitedUntil, isListed: null };
    return { open, isRepeat: false, isHeld: false };
  }
  const contents = [...earlier.contents.filter((sent) => !isSameData(sent, content)), content];
  const records = [...new Set([...earlier.records, ...next.records])];
  // Similar records that exist before the changed content is sent don't come from this submission either.
  const known = same ? earlier.known : [...earlier.known, ...next.known];
  const open = { ...earlier, title: next.title, contents, records, known, awaitedUntil, isListed: null };
  return { open, isRepeat: true, isHeld: false };
}

/** Compares a booked record with what was sent: every field that the record has, not only the amount. */
export function matchesSentContent(bookedFields: JsonRecord, content: JsonRecord): boolean {
  return Object.entries(bookedFields).every(([name, value]) => value === undefined || isSameFact(value, content[name]));
}

/** The given fields of a booked record, as a form would send them. Missing fields are left out and not compared. */
export function readBookedFields(record: unknown, names: readonly string[]): JsonRecord {
  const held = isJsonRecord(record) ? record : {};
  const told = names.filter((name) => name in held);
  return Object.fromEntries(told.map((name) => [name, name.endsWith('_date') ? readIsoDay(held[name]) : held[name]]));
}

/**
 * True if the record in the answer has the content that was sent last. Only the fields in which the contents differ can
 * show this. If the record has none of these fields, it may come from an earlier try.
 */
export function hasLatestContent(answer: unknown, contents: readonly JsonRecord[]): boolean {
  const latest = contents.at(-1) ?? {};
  const record = isJsonRecord(answer) ? answer : (readRecords(answer)[0] ?? {});
  return contents.slice(0, -1).every((earlier) => {
    const telling = changedNames(earlier, latest).filter((name) => record[name] !== undefined);
    return telling.length > 0 && telling.every((name) => isSameFact(record[name], latest[name]));
  });
}

/**
 * The fields that differ between earlier contents and the latest one, with their latest values. Null for emptied
 * fields.
 */
export function findChangesSince(earlier: readonly JsonRecord[], latest: JsonRecord): JsonRecord {
  const names = new Set(earlier.flatMap((content) => changedNames(content, latest)));
  return Object.fromEntries([...names].map((name) => [name, latest[name] ?? null]));
}

function changedNames(earlier: JsonRecord, latest: JsonRecord): readonly string[] {
  return Object.keys({ ...earlier, ...latest }).filter((name) => !isSameFact(earlier[name], latest[name]));
}

const DAY = /^\d{4}-\d\d-\d\d$/;

/**
 * Servers may return 1900 as "1900.00", an empty text as null and a day with its midnight, and add fields of their own.
 */
function isSameFact(held: unknown, sent: unknown): boolean {
  if (isSameData(held ?? '', sent ?? '')) return true;
  if (Array.isArray(held) && Array.isArray(sent)) {
    return held.length === sent.length && sent.every((part, at) => isSameFact(held[at], part));
  }
  if (isJsonRecord(held) && isJsonRecord(sent)) {
    return Object.entries(sent).every(([name, part]) => held[name] === undefined || isSameFact(held[name], part));
  }
  const [one, other] = [fieldText(held), fieldText(sent)];
  if (one === '' || other === '') return false;
  return one === other || Number(one) === Number(other) || (DAY.test(other) && readIsoDay(one) === other);
}

/** The content as the device stores it: plain data, without undefined fields. */
export function toStoredContent(content: JsonRecord): JsonRecord {
  return parseJsonRecord(JSON.stringify(content)) ?? {};
}

/** Describes a file in a submission, because the file itself isn't stored. */
export function describeFile(file: { readonly name: string; readonly mime: string; readonly size?: number } | null) {
  return file && { name: file.name, type: file.mime, size: file.size };
}

export function readUnconfirmedSubmissions(stored: unknown): readonly UnconfirmedSubmission[] | null {
  const notes = readRecords(stored).flatMap((note) => readNote(note) ?? []);
  return notes.length > 0 ? notes : null;
}

const RESENDS: readonly Resend[] = ['anywhere', 'never', 'once read'];

/** Accepts any kind, because a newer version of the app may have saved one that this version doesn't know. */
function isRecordName(name: unknown): name is RecordName {
  return /^[a-z-]+:/.test(fieldText(name));
}

function readNote(note: JsonRecord): UnconfirmedSubmission | null {
  const [key, path, contents] = [fieldText(note.key), fieldText(note.path), readRecords(note.contents)];
  if (!key || !path || contents.length === 0) return null;
  return {
    // Fields of a newer version stay. Otherwise, a tab with this version would delete them for all tabs.
    ...note,
    key,
    path,
    title: fieldText(note.title),
    records: Array.isArray(note.records) ? note.records.filter(isRecordName) : [],
    form: fieldText(note.form),
    contents,
    sentAt: Number(note.sentAt) || 0,
    awaitedUntil: Number(note.awaitedUntil) || 0,
    timeoutMs: Number(note.timeoutMs) || 0,
    resend: RESENDS.find((resend) => resend === note.resend) ?? 'its form',
    mayComeLate: note.mayComeLate === true,
    user: fieldText(note.user),
    known: Array.isArray(note.known) ? note.known.map(fieldText) : [],
    isListed: typeof note.isListed === 'boolean' ? note.isListed : null,
  };
}
