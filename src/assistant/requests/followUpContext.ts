import type { NameKind, NameMention } from '@/records/matching/mentions';
import { COST_TYPES } from '../answers/records/expenses';
import { DOCUMENT_TYPE_WORDS } from '../answers/records/papers';
import { TRIP_STAGES } from '../answers/records/trips';
import type { PreviousQuestion } from '../turn/conversationMemory';
import { adjustMeaningsToContext } from './adjustMeaningsToContext';
import { PARTY_TYPE_MEANINGS } from './followUp';
import type { Meaning } from './meanings';
import { isPlace } from './placeRoles';
import { findAnswer } from './question-frame/findAnswer';
import type { UnderstoodRequest } from './readRequest';

/** A message, together with the previous question that it may continue. */
export interface FollowUp {
  readonly read: UnderstoodRequest;
  readonly before: PreviousQuestion;
  /** Names, trucks and numbers in the previous question. */
  readonly was: Pick<UnderstoodRequest, 'names' | 'plates' | 'numbers'>;
  readonly saidBefore: readonly Meaning[];
  /** True if the previous question named nobody and nothing. */
  readonly wasOfNobody: boolean;
  readonly pointsBack: boolean;
  readonly isNamed: boolean;
  readonly asked: readonly Meaning[];
  /** The meanings without question words such as "how many". */
  readonly subject: readonly Meaning[];
}

/**
 * Completes a follow-up with the previous question. Null if the message doesn't continue it, undefined if the next step
 * should try.
 */
export type FollowUpStep = (talk: FollowUp) => UnderstoodRequest | null | undefined;

/** Meanings that ask something, but don't say about what. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or', 'compare'];

export const FOLLOW_UP_DELIVERY_MEANINGS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];

const ON_THE_WAY: readonly Meaning[] = ['crossed', 'standing', ...TRIP_STAGES, 'underWay'];

const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

export const FILTER_MEANINGS: readonly Meaning[] = [
  'unpaid',
  'paid',
  'late',
  'isOpen',
  'closed',
  'expired',
  'most',
  'longest',
  'last',
  'when',
  'howLong',
  'began',
  'returning',
  'free',
  'noTrip',
  ...ON_THE_WAY,
  ...DECIDED,
];

export const FILTER_AND_TRUCK_MEANINGS: readonly Meaning[] = [...FILTER_MEANINGS, 'trucks'];

/** Groups of meanings that replace each other: "paid?" after "unpaid invoices" asks for paid ones. */
export const EXCLUSIVE_MEANING_GROUPS: readonly (readonly string[])[] = [
  COST_TYPES,
  DOCUMENT_TYPE_WORDS,
  ['unpaid', 'paid'],
  ['banks', 'selcom'],
  ['underWay', 'noTrip', 'free'],
  ON_THE_WAY,
  DECIDED,
  PARTY_TYPE_MEANINGS,
  ['most', 'least', 'longest'],
];

const LONGEST = 9;

/** True for a short message. A name counts as one word. */
export function isShortExceptNames({ words, names, plates }: UnderstoodRequest): boolean {
  const named = [...names.map(({ from, to }) => words.slice(from, to)), ...plates];
  const within = named.reduce((sum, name) => sum + name.trim().split(/\s+/).length - 1, 0);
  return words.trim().split(/\s+/).length - within <= LONGEST;
}

export const NAME_KIND_MEANINGS: { readonly [Kind in NameKind]?: Meaning } = {
  customer: 'customers',
  supplier: 'suppliers',
  owner: 'owners',
  driver: 'drivers',
  bank: 'banks',
};

const PLACES_AND_JOBS: readonly NameKind[] = ['job', 'item', 'place', 'origin', 'destination'];

/** True if the previous question was about a person, a company, or a single truck or record. */
export function isAboutSpecificSubject({ says, names, plates, numbers }: PreviousQuestion): boolean {
  if (says.length === 0) return false;
  return plates.length + numbers.length > 0 || names.some(({ kind }) => !PLACES_AND_JOBS.includes(kind));
}

const OF_ALL = /\b(?:wote|zote|yote|kampuni|jumla|all|every|total|tuna\w*|we)\b/i;

const FEW_WORDS = 4;

export function isBriefQuestion({ words }: UnderstoodRequest): boolean {
  return words.trim().split(/\s+/).length <= FEW_WORDS && !OF_ALL.test(words);
}

/** "Who is on leave?" isn't about the employee named before. */
export const isGeneralWhoQuestion = ({ read, before }: FollowUp) =>
  /^\W*(?:nani|who)\s/i.test(read.words) &&
  !read.says.has('contact') &&
  !read.pointsBack &&
  before.names.some(({ kind }) => !isPlace(kind));

export function findRecordTopic(read: UnderstoodRequest): string | undefined {
  const found = findAnswer(read, 'loosely');
  return found && 'action' in found && found.action.kind === 'tell_records' ? found.action.about : undefined;
}

/** The other filters of the previous question. */
export function readOtherFilters(
  before: PreviousQuestion,
): Pick<UnderstoodRequest, 'currency' | 'limit' | 'except' | 'leftOut'> {
  const { currency, limit, except = [], leftOut = [] } = before;
  return { currency, limit, except, leftOut };
}

export const FOLLOW_UP_WORDS =
  /^(?:na|and|je|samahani|sorry|namaanisha|nilimaanisha|i mean|i meant|what about|how about|vipi|pia|also|kwa|ya|za|hapana|no|only)\b|\b(?:je|tu|only|pekee|peke yake|nayo|nazo|nao|naye)\W*$/i;

export const hasNewQuestionPart = ({ read, subject, isNamed }: FollowUp) =>
  isNamed ||
  read.periods.length > 0 ||
  subject.length > 0 ||
  read.except.length + read.leftOut.length > 0 ||
  read.says.has('compare') ||
  [read.currency, read.first, read.limit, read.nth, read.search].some((chosen) => chosen !== undefined);

export const isOnlyTotalQuestion = ({ read: { says }, subject, isNamed }: FollowUp) =>
  subject.length === 0 && !isNamed && (says.has('count') || says.has('amount'));

/** The meanings of the previous question, after those of the new message have replaced or joined them. */
export function mergeMeanings(talk: FollowUp): ReadonlySet<Meaning> {
  const { read, subject, saidBefore } = talk;
  const replaced = EXCLUSIVE_MEANING_GROUPS.filter((kind) => subject.some((meaning) => kind.includes(meaning))).flat();
  // "And batteries?" after tyres, "and the turn boys?" after drivers
  const isNow = (kind: NameKind) => read.names.some(({ meant }) => meant.some((name) => name.kind === kind));
  const ofGoods = [...(isNow('item') ? COST_TYPES : []), ...(isNow('job') ? PARTY_TYPE_MEANINGS : [])];
  // "Who paid?" after "which account received most?"
  const asksPayer = read.says.has('who') && saidBefore.includes('banks');
  const ofWhom = asksPayer ? ['banks', 'most', 'least'] : [];
  const ofMeasure = hasNewMeasure(talk) ? MEASURES : [];
  // "The yard's?" after the rent of the office
  const ofBill = read.search ? ['office'] : [];
  const dropped: readonly string[] = [...ofMeasure, ...ofBill, ...ofWhom, ...replaced, ...ofGoods];
  const kept = saidBefore.filter((said) => !dropped.includes(said));
  const asks: readonly Meaning[] = [
    ...(read.says.has('compare') ? (['compare'] as const) : []),
    ...(read.says.has('amount') ? (['amount'] as const) : []),
    ...(read.says.has('which') ? (['which'] as const) : []),
    ...(asksPayer ? (['who'] as const) : []),
  ];
  const says = new Set([...kept, ...subject, ...asks]);
  return adjustMeaningsToContext(read.words, says);
}

export const ENDS_WITH_ONLY = /\b(?:tu|pekee|only|peke yake)\W*$/i;

export const AMONG_THEM = /\bkati ya\b|\b(?:of|among) (?:them|these|those)\b/i;

export const STARTS_WITH_POSSESSIVE =
  /^\W*(?:ile\s+|lile\s+|zile\s+)?[ywzl]a\s|^\W*(?:and\s+|na\s+)?(?:(?:for|of|from|to|in|into)\s+(?:which|what|whom?)\b|kwa\s+\w+\s+(?:gani|ipi|zipi)\b)/i;

const isOfPlace = ({ meant }: NameMention) => meant.some(({ kind }) => isPlace(kind));

/** The names in a follow-up. If a name fits several records, the one of the same kind as before is meant. */
export function mergeMentionedNames({ read: { words, names }, before, was }: FollowUp): UnderstoodRequest['names'] {
  const kinds = before.names.map(({ kind }) => kind);
  const [end] = kinds.filter(isPlace);
  const alike = names.map((mention) => {
    const meant = [...mention.meant, ...(mention.also ?? [])].filter(({ kind }) => kinds.includes(kind));
    if (meant.length > 0) return { ...mention, meant };
    // "Lilongwe" after "those to Lubumbashi?" asks for trips to Lilongwe.
    const places = mention.meant.filter(({ kind }) => kind === 'place');
    return end && places.length > 0 ? { ...mention, meant: places.map((name) => ({ ...name, kind: end })) } : mention;
  });
  // "Of truck 221 only" narrows the previous answer.
  const areAlike = names.some(({ meant }) => meant.some(({ kind }) => kinds.includes(kind)));
  // "Ya Nyota dereva nani?" (who is the driver for Nyota?) after the trips to Mwanza is about one of these trips.
  const isOfPlaces = kinds.length > 0 && kinds.every(isPlace) && !alike.some(isOfPlace);
  // "How many of them go to Lubumbashi?" narrows the previous answer.
  const isOfRoad = before.names.length > 0 && !kinds.every(isPlace) && alike.every(isOfPlace);
  const isAmong = ((isOfPlaces || isOfRoad) && STARTS_WITH_POSSESSIVE.test(words)) || AMONG_THEM.test(words);
  const narrows = (ENDS_WITH_ONLY.test(words) || isAmong) && !areAlike;
  return narrows ? [...was.names, ...alike] : alike;
}

/** Earnings and costs. A follow-up about another of these is about the same period. */
const MEASURES: readonly string[] = ['profit', 'loss', 'income', 'expenses'];
const isMeasure = (said: string) => MEASURES.includes(said) || COST_TYPES.some((type) => type === said);

/** "Its costs?" after the profit of a month. */
export const hasNewMeasure = ({ subject, saidBefore }: FollowUp) =>
  subject.some(isMeasure) && saidBefore.some((said) => MEASURES.includes(said));

export function mergePeriods(
  { says, periods }: UnderstoodRequest,
  before: PreviousQuestion,
): UnderstoodRequest['periods'] {
  // "Compared with last month?" needs both periods. "The difference?" after two questions about different months
  // compares these.
  const earlier = periods.length === 0 && before.periods.length === 1 ? (before.after?.periods ?? []) : [];
  if (says.has('compare')) return [...earlier, ...before.periods, ...periods];
  // "When was the last time?" isn't limited to the period mentioned before.
  return periods.length > 0 || says.has('last') ? periods : before.periods;
}
