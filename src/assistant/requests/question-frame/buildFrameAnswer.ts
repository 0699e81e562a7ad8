import { businessDay } from '@/core/time/businessTime';
import type { NamedEntity, NameKind, NameMention } from '@/records/matching/mentions';
import type { AssistantAction } from '../assistantAction';
import type { Meaning } from '../meanings';
import { isPlace } from '../placeRoles';
import type { UnderstoodRequest } from '../readRequest';
import type { AnswerFrame, RequestedAnswer } from './answerFrame';

/** Question words that every answer accepts, unless its frame says otherwise. */
export const GENERAL_QUESTION_WORDS: readonly Meaning[] = ['count', 'amount', 'which', 'who'];
/** These may only say what kind of name stands next to them, as in "customer Twiga". */
const LABELS: readonly (readonly [Meaning, NameKind])[] = [
  ['customers', 'customer'],
  ['suppliers', 'supplier'],
  ['banks', 'bank'],
  ['owners', 'owner'],
  ['drivers', 'driver'],
  ['staff', 'employee'],
  ['stock', 'item'],
];

export type FrameAnswer =
  | { readonly action: AssistantAction; readonly asked: RequestedAnswer }
  /** Several records have this name, so the user is asked which one. */
  | { readonly unsure: NameMention };

const TELLS_OF_MANY: readonly AssistantAction['kind'][] = ['tell_records', 'export_records', 'email_file'];

const split = (list = '') => list.split(' ').filter(Boolean);

/** The frame's answer to a request. Null if it would ignore a word. */
export function buildFrameAnswer(frame: AnswerFrame, read: UnderstoodRequest): FrameAnswer | null {
  // Showing the figures for two names is already a comparison.
  const comparing = read.names.length > 1 && frame.tellsAll ? (['compare'] as const) : [];
  const heeded = [...split(frame.heeds), ...(frame.asks ?? GENERAL_QUESTION_WORDS), ...comparing];
  const names = read.names.map((mention) => ({ mention, meant: whoIsMeant(mention, frame.names ?? [], read) }));
  const labels = LABELS.flatMap(([label, kind]) => (names.some(({ meant }) => meant[0]?.kind === kind) ? label : []));
  const [plate, otherPlate] = read.plates;
  const [number, otherNumber] = read.numbers;
  const [period, otherPeriod] = read.periods;
  const today = businessDay();
  const has = { name: names.length > 0, plate: plate !== undefined, number: number !== undefined };
  const leftOut = read.leftOut.map((mention) =>
    whoIsMeant(mention, frame.excepts === undefined ? [] : (frame.names ?? []), read),
  );
  const fits =
    [...read.says].every((said) => heeded.includes(said) || labels.includes(said)) &&
    names.every(({ meant }) => meant.length > 0) &&
    leftOut.every((meant) => meant.length > 0) &&
    (!frame.about || has[frame.about]) &&
    (frame.about === 'number' || frame.ofNumber || !has.number) &&
    (frame.about === 'plate' || frame.ofTruck || !has.plate) &&
    read.except.every((meaning) => split(frame.excepts).includes(meaning)) &&
    (frame.limited || !read.limit || (frame.isList && read.limit.isCount)) &&
    (frame.limited || frame.isList || !read.first) &&
    (frame.inDollars || read.currency !== 'USD') &&
    // Comparing the trips of one truck has an answer of its own.
    !(read.says.has('compare') && plate && !otherPlate && !period) &&
    (!frame.isList || !read.says.has('compare') || holdsTwo(frame, read)) &&
    (frame.isList || !(otherPlate || otherNumber || read.search || read.nth)) &&
    (!otherPeriod || (frame.isList === true && read.comparesTimes)) &&
    (frame.ofDays || !period || (period.from === today && period.to === today)) &&
    (read.format === undefined || heeded.includes('file') || frame.about === 'number');
  if (!fits) return null;
  const isOneKind = (meant: readonly NamedEntity[]) => meant.every(({ kind }) => kind === meant[0]?.kind);
  const isOneName = (meant: readonly NamedEntity[]) =>
    isOneKind(meant) && meant.every(({ name }) => name === meant[0]?.name);
  const unsure = names.find(
    ({ meant }) => !(isOneName(meant) || frame.tellsAll === 'anybody' || (frame.tellsAll && isOneKind(meant))),
  );
  if (unsure) return { unsure: { ...unsure.mention, meant: unsure.meant } };
  const asked: RequestedAnswer = {
    says: [...read.says],
    except: read.except,
    leftOut: leftOut.flat(),
    names: names.flatMap(({ meant }) => meant),
    plate,
    number,
    period,
    ...(otherPlate && { plates: read.plates }),
    ...(otherNumber && { numbers: read.numbers }),
    ...(otherPeriod && { periods: read.periods }),
    ...(read.search && { search: read.search }),
    ...(read.nth && { nth: read.nth }),
    currency: read.currency,
    limit: read.limit,
    first: read.first,
    format: read.format,
    isByMail: read.isByMail,
  };
  const action = frame.answer(asked);
  // Only answers from the records can cover several names.
  return action && (read.names.length < 2 || TELLS_OF_MANY.includes(action.kind)) ? { action, asked } : null;
}

const IN_DOLLARS = /\b(?:dollars|usd)\b/i;
const AT_SOMEBODY = /\b(?:kwa|with)\s*$/i;

/**
 * "Tuna dola ngapi QIM?" (how many dollars do we have at QIM?) means the account "QIM TRANSPORT dollars". "Kwa QIM"
 * (with QIM) would mean the supplier.
 */
function dollarAccounts(
  { from, also = [] }: NameMention,
  { words, currency }: UnderstoodRequest,
): readonly NamedEntity[] {
  if (currency !== 'USD' || AT_SOMEBODY.test(words.slice(0, from))) return [];
  return also.filter(({ kind, name }) => kind === 'bank' && IN_DOLLARS.test(name));
}

/** True if there are two periods, trucks, names or kinds of records to compare. */
function holdsTwo({ excepts }: AnswerFrame, { says, periods, plates, names }: UnderstoodRequest): boolean {
  const states = split(excepts).filter((state) => [...says].some((said) => said === state));
  return [periods, plates, names, states].some(({ length }) => length > 1);
}

/** Drivers are employees, too. This leaves one entry for each person. */
function asOnePerson(meant: readonly NamedEntity[]): readonly NamedEntity[] {
  const isDriver = (name: string) => meant.some((other) => other.kind === 'driver' && other.name === name);
  return meant.filter(({ kind, name }) => kind !== 'employee' || !isDriver(name));
}

const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'drivers'];
const SEVERAL_TRUCKS = /\b(?:magari|malori|vyuma|trucks|lorries)\s+(?:ya|of)\b/i;
const THEIR_OWN: readonly Meaning[] = ['trucks', 'owners', 'trailers', 'money'];

function whoIsMeant(mention: NameMention, kinds: readonly NameKind[], read: UnderstoodRequest): readonly NamedEntity[] {
  const { says } = read;
  const accounts = kinds.includes('bank') ? dollarAccounts(mention, read) : [];
  if (accounts.length > 0) return accounts;
  // In "trucks have left Dar", Dar is the town, not the cash account there.
  const places = mention.meant.filter(({ kind }) => isPlace(kind));
  if (places.length > 0 && ON_ROAD.some((said) => says.has(said)))
    return places.filter(({ kind }) => kinds.includes(kind));
  // If an owner and a driver have the same name, the driver is the one on the road.
  const drivers = mention.meant.filter(({ kind }) => kind === 'driver');
  const isOwnerToo = drivers.length > 0 && mention.meant.some(({ kind }) => kind === 'owner');
  if (isOwnerToo && says.has('where') && !THEIR_OWN.some((said) => says.has(said)))
    return drivers.filter(({ kind }) => kinds.includes(kind));
  // "Trucks of Kassim Kessy" means the owner, because a driver has only one.
  if (isOwnerToo && SEVERAL_TRUCKS.test(read.words) && !says.has('drivers'))
    return mention.meant.filter(({ kind }) => kind === 'owner' && kinds.includes(kind));
  const labelled = LABELS.flatMap(([label, kind]) => (says.has(label) ? kind : []));
  // "Salary of driver Kassim Kessy": drivers are employees, too.
  const isCalled = ({ kind }: NamedEntity) =>
    labelled.includes(kind) || (kind === 'employee' && labelled.includes('driver') && kinds.includes(kind));
  const whole = mention.meant.filter(isCalled);
  // "Accounts of QIM" means the company QIM TRANSPORT, not the supplier QIM.
  const called = whole.length > 0 ? whole : (mention.also ?? []).filter(isCalled);
  const fitting = (called.length > 0 ? called : mention.meant).filter(({ kind }) => kinds.includes(kind));
  // "Trucks of QIM" means the company QIM TRANSPORT, although a supplier is called QIM. "Orders of Kibaha" means the
  // supplier in that town.
  const isOnlyPlace = mention.meant.every(({ kind }) => kind === 'place');
  const others = (mention.also ?? []).filter(({ kind }) => (isOnlyPlace || kind === 'company') && kinds.includes(kind));
  // "Dereva wa T 476 DMU, ana leseni?" (does its driver have a licence?): drivers are employees, too.
  const staff = kinds.includes('employee')
    ? drivers.map((name) => ({ ...name, kind: 'employee' as const, id: '' }))
    : [];
  return fitting.length > 0 ? asOnePerson(fitting) : staff.length > 0 ? staff : called.length > 0 ? [] : others;
}
