import { isSameData } from '@/core/json/isSameData';
import { fieldText, isJsonRecord, type JsonRecord, parseJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { leadingDay } from '@/core/time/leadingDay';

const RECORD_KINDS = [
  'stock-order',
  'request',
  'invoice',
  'expense',
  'monthly-expense',
  'personal-expense',
  'rent',
  'staff-expense',
  'transfer-request',
  'diesel-request',
  'mileage-stage',
  'payroll-period',
  'salary',
  'employee',
  'cost-group',
  'cost-month',
  'loan',
  'salary-import',
  'trip',
] as const;

/** What a submission pays or changes, by its kind and whole id: an order 7 is no request 7. */
export type RecordName = `${(typeof RECORD_KINDS)[number]}:${string}`;

/** Who may send a submission again while nobody knows its end. */
type Resend =
  /** Every place: it is one plain POST. */
  | 'anywhere'
  /** Only the form that it came from. */
  | 'its form'
  /** Nobody. The server is asked what became of it. */
  | 'never'
  /** Nobody, and the record itself tells: once it was read again, the submission is over. */
  | 'once read';

/** Something that was sent and has had no clear answer yet. */
export interface OpenSubmission {
  readonly key: string;
  readonly path: string;
  /** In the user's words, such as "3 orders · TZS 1,900,000". */
  readonly title: string;
  readonly records: readonly RecordName[];
  /** The open form that keeps the key when its values change; empty for none. */
  readonly form: string;
  /** Everything that went out under the key, the latest last: the server has booked one of them, or none. */
  readonly contents: readonly JsonRecord[];
  readonly sentAt: number;
  /** Until then, the end of the last try may still come, or it was waited for. */
  readonly awaitedUntil: number;
  readonly timeoutMs: number;
  readonly resend: Resend;
  /** It moves money and the server may heed no key: long after its answer was given up, it may still be carried out. */
  readonly mayComeLate: boolean;
  /** Who asked for it himself: for everybody else on the device it isn't there. Empty for the company's own business. */
  readonly user: string;
  /** Records that looked like it before it was sent: whatever else does so now is this one. */
  readonly known: readonly string[];
  /** Whether the list has it, by the latest reading since its last try; null before that. */
  readonly isListed: boolean | null;
}

export type NewSubmission = Omit<OpenSubmission, 'contents' | 'sentAt' | 'awaitedUntil' | 'isListed'> & {
  readonly content: JsonRecord;
};

export interface Claim {
  /** The submission as it is noted now; the other one while it is held back. */
  readonly open: OpenSubmission;
  /** It went out before, and may be in the books. */
  readonly isRepeat: boolean;
  /** Another submission pays one of the records: nothing may be sent. */
  readonly isHeld: boolean;
}

/** Past its time-out an answer is lost, but for what the device needs to notice that. */
const SLACK_MS = 10_000;
/** After that, a busy server has surely ended its work on what was sent, however it went. */
const SERVER_MS = 120_000;

function longestWait({ timeoutMs, mayComeLate }: Pick<OpenSubmission, 'timeoutMs' | 'mayComeLate'>): number {
  return Math.max(timeoutMs + SLACK_MS, mayComeLate ? SERVER_MS : 0);
}

/**
 * Whether its end may still come after `time`. Nobody waits longer than that: what says so was noted before the
 * device's clock was put right.
 */
export function isAwaited(open: OpenSubmission, time = Date.now()): boolean {
  return open.awaitedUntil > time && open.awaitedUntil <= Date.now() + longestWait(open);
}

/** No answer comes any more. What the server may still be at work on is waited for all the same. */
export function withoutAnswer(open: OpenSubmission): OpenSubmission {
  return open.mayComeLate ? open : { ...open, awaitedUntil: Date.now() };
}

export function isKnownTo({ user }: Pick<OpenSubmission, 'user'>, asked = ''): boolean {
  return user === '' || user === asked;
}

function mayGoAgain({ resend }: OpenSubmission): boolean {
  return resend === 'anywhere' || resend === 'its form';
}

/** What is left of a submission once the end of these payments is known: nothing, or the others. */
export function withoutRecords(open: OpenSubmission, ended: readonly RecordName[]): readonly OpenSubmission[] {
  const records = open.records.filter((name) => !ended.includes(name));
  if (records.length === open.records.length) return [open];
  return records.length > 0 ? [{ ...open, records }] : [];
}

/**
 * Finds the key of what is about to be sent. The same content has the key of its earlier try, wherever that came
 * from. An open form keeps its key. Whatever else names a record that waits for an answer is held back.
 */
export function claimSubmission(notes: readonly OpenSubmission[], next: NewSubmission, now: number): Claim {
  const { content, ...facts } = next;
  const ofPath = notes.filter((note) => note.path === next.path && isKnownTo(note, next.user));
  const same = ofPath.find(({ contents }) => contents.some((sent) => isSameData(sent, content)));
  const own = same ?? ofPath.find(({ form }) => form !== '' && form === next.form);
  const other = notes.find(
    (note) => (note !== own || !mayGoAgain(note)) && note.records.some((name) => next.records.includes(name)),
  );
  const held = other ?? (own?.mayComeLate && isAwaited(own, now) ? own : undefined);
  if (held) return { open: held, isRepeat: false, isHeld: true };
  const awaitedUntil = now + longestWait(next);
  // A rule may build the key of an earlier one again: to the server it is that one.
  const earlier = own ?? ofPath.find(({ key }) => key === next.key);
  if (!earlier) {
    const open = { ...facts, contents: [content], sentAt: now, awaitedUntil, isListed: null };
    return { open, isRepeat: false, isHeld: false };
  }
  const contents = [...earlier.contents.filter((sent) => !isSameData(sent, content)), content];
  const records = [...new Set([...earlier.records, ...next.records])];
  // What looks like a changed content before that goes out is none of its tries either.
  const known = same ? earlier.known : [...earlier.known, ...next.known];
  const open = { ...earlier, title: next.title, contents, records, known, awaitedUntil, isListed: null };
  return { open, isRepeat: true, isHeld: false };
}

/** Compares what the books hold with what was sent, as far as they tell: in every field, not the amount alone. */
export function isWhatWasSent(held: JsonRecord, content: JsonRecord): boolean {
  return Object.entries(held).every(([name, value]) => value === undefined || isSameFact(value, content[name]));
}

/** What the books say of these fields, as a form would send them. What they don't say isn't compared. */
export function heldFields(record: unknown, names: readonly string[]): JsonRecord {
  const held = isJsonRecord(record) ? record : {};
  const told = names.filter((name) => name in held);
  return Object.fromEntries(told.map((name) => [name, name.endsWith('_date') ? leadingDay(held[name]) : held[name]]));
}

/**
 * Whether the books hold what was sent last, by the record in an answer. They hold one of the contents whole: the
 * fields in which these differ tell which, as far as the record has them. One that tells nothing may be an earlier one.
 */
export function holdsLatest(answer: unknown, contents: readonly JsonRecord[]): boolean {
  const latest = contents.at(-1) ?? {};
  const record = isJsonRecord(answer) ? answer : (recordsIn(answer)[0] ?? {});
  return contents.slice(0, -1).every((earlier) => {
    const telling = changedNames(earlier, latest).filter((name) => record[name] !== undefined);
    return telling.length > 0 && telling.every((name) => isSameFact(record[name], latest[name]));
  });
}

/** What a record of an earlier content lacks, as it was sent last; null for what was emptied since. */
export function changesSince(earlier: readonly JsonRecord[], latest: JsonRecord): JsonRecord {
  const names = new Set(earlier.flatMap((content) => changedNames(content, latest)));
  return Object.fromEntries([...names].map((name) => [name, latest[name] ?? null]));
}

function changedNames(earlier: JsonRecord, latest: JsonRecord): readonly string[] {
  return Object.keys({ ...earlier, ...latest }).filter((name) => !isSameFact(earlier[name], latest[name]));
}

const DAY = /^\d{4}-\d\d-\d\d$/;

/** Servers write 1900 as "1900.00", nothing as null, and a day with its midnight; they add fields of their own. */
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
  return one === other || Number(one) === Number(other) || (DAY.test(other) && leadingDay(one) === other);
}

/** Plain data as the device stores it: fields without a value are none. */
export function storedForm(content: JsonRecord): JsonRecord {
  return parseJsonRecord(JSON.stringify(content)) ?? {};
}

/** Stands for a file in a content: the file itself isn't kept. */
export function fileFacts(file: { readonly name: string; readonly mime: string; readonly size?: number } | null) {
  return file && { name: file.name, type: file.mime, size: file.size };
}

export function readOpenSubmissions(stored: unknown): readonly OpenSubmission[] | null {
  const notes = recordsIn(stored).flatMap((note) => readNote(note) ?? []);
  return notes.length > 0 ? notes : null;
}

const RESENDS: readonly Resend[] = ['anywhere', 'never', 'once read'];

function isRecordName(name: unknown): name is RecordName {
  return RECORD_KINDS.some((kind) => fieldText(name).startsWith(`${kind}:`));
}

function readNote(note: JsonRecord): OpenSubmission | null {
  const [key, path, contents] = [fieldText(note.key), fieldText(note.path), recordsIn(note.contents)];
  if (!key || !path || contents.length === 0) return null;
  return {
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
