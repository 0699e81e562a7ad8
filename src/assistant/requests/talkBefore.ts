import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';
import { choicesIn } from '../answers/records/tellRecords';
import type { AskedBefore } from '../turn/conversationMemory';
import { NAMES_KIND } from './followUp';
import { isMeaning, type Meaning } from './meanings';
import { findAnswer, listOf } from './question-frame/findAnswer';
import { IN_DOLLARS } from './question-frame/heeding';
import type { ReadRequest } from './readRequest';

/** A message beside the request that it may go on with. */
export interface FollowUp {
  readonly read: ReadRequest;
  readonly before: AskedBefore;
  /** Whom and what the request before it named. */
  readonly was: Pick<ReadRequest, 'names' | 'plates' | 'numbers' | 'currency'>;
  readonly saidBefore: readonly Meaning[];
  /** The request before it was about nobody in particular. */
  readonly wasOfNobody: boolean;
  readonly pointsBack: boolean;
  readonly isNamed: boolean;
  readonly asked: readonly Meaning[];
  /** Without words that only ask, such as "how many". */
  readonly subject: readonly Meaning[];
}

/** The whole request; null for what follows nothing, and undefined where another step may know. */
export type Step = (talk: FollowUp) => ReadRequest | null | undefined;

/** How many a message or a question names. */
export const countNamed = ({
  names,
  plates,
  numbers,
}: { readonly [Named in 'names' | 'plates' | 'numbers']: readonly unknown[] }) =>
  names.length + plates.length + numbers.length;

/** They ask about something, but name no subject. */
export const NO_SUBJECT: readonly Meaning[] = ['that', 'count', 'amount', 'which', 'who', 'or', 'compare'];

export const SENDS: readonly Meaning[] = ['mail', 'whatsapp', 'file'];

const ON_THE_WAY: readonly Meaning[] = ['crossed', 'standing', ...TRIP_STAGES, 'underWay'];

const DECIDED: readonly Meaning[] = ['approved', 'unapproved', 'rejected', 'waiting'];

export const CHOOSES: readonly Meaning[] = [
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
  'assigned',
  'hasDriver',
  'hasTrailer',
  ...ON_THE_WAY,
  ...DECIDED,
];

export const STATES: readonly Meaning[] = [...CHOOSES, 'trucks'];

/** Whatever the list: what was paid for, and whether it was, whose they are, how they are ranked, and what was left. */
const OF_ANY_LIST: readonly (readonly string[])[] = [
  COST_TYPES,
  PAPER_TYPES,
  ['unpaid', 'paid'],
  NAMES_KIND,
  ['most', 'least', 'longest'],
  ['noDriver', 'noTrailer'],
  ['profit', 'loss'],
];

/** Whoever asks for trucks without a driver asks for no drivers, and which ones have arrived needs no place. */
const IN_PLACE_OF: readonly (readonly [said: readonly Meaning[], before: Meaning])[] = [
  [['noDriver', 'hasDriver'], 'drivers'],
  [['noTrailer', 'hasTrailer'], 'trailers'],
  [TRIP_STAGES, 'where'],
];

export const GOT_MONEY: readonly string[] = ['owners', 'staff', 'drivers', 'suppliers'];
const WENT_OUT: readonly Meaning[] = ['paidOut', 'wentOut', 'withdrawals', 'movements'];

/** "Kutoka akaunti zipi?" below what the owners got asks where their money came from: it is still theirs. */
const asksFromWhere = (subject: readonly Meaning[], { says }: AskedBefore) =>
  subject.includes('banks') && WENT_OUT.some((said) => says.includes(said));

/** Of these words, a new one takes the place of the one before: the list that was told last knows which. */
export function alternativesTo(
  subject: readonly Meaning[],
  { read, before }: Pick<FollowUp, 'read' | 'before'>,
): readonly string[] {
  const list = topicOf(askedAgain(read, before));
  const isSaidIn = (words: readonly string[]) => subject.some((said) => words.includes(said));
  const stays = asksFromWhere(subject, before) ? GOT_MONEY : [];
  return [
    ...[...OF_ANY_LIST, ...choicesIn(list)].filter(isSaidIn).flat(),
    ...IN_PLACE_OF.flatMap(([words, replaced]) => (isSaidIn(words) ? replaced : [])),
  ].filter((said) => !stays.includes(said));
}

/** English says with several words what Swahili says with one. */
const SMALL = /^(?:is|are|was|were|do|does|did|has|have|the|an?|of)$/i;
export const saidIn = (words: string) =>
  words
    .trim()
    .split(/\s+/)
    .filter((word) => !SMALL.test(word));

const LONGEST = 9;

/** A name is one word, however long it is, and so is an amount. */
export function isShort({ words, names, plates, limit }: ReadRequest): boolean {
  const amount = limit?.exactly === undefined ? [] : [limit.name];
  const named = [...names.map(({ from, to }) => words.slice(from, to)), ...plates, ...amount];
  const within = named.reduce((sum, name) => sum + name.trim().split(/\s+/).length - 1, 0);
  return saidIn(words).length - within <= LONGEST;
}

export const KIND_OF_NAME: { readonly [Kind in NameKind]?: Meaning } = {
  customer: 'customers',
  supplier: 'suppliers',
  owner: 'owners',
  driver: 'drivers',
  bank: 'banks',
  employee: 'staff',
};

export const DEBTS: readonly Meaning[] = ['owing', 'owed', 'debt'];

export const wasOfDebt = ({ saidBefore }: Pick<FollowUp, 'saidBefore'>) =>
  saidBefore.some((said) => DEBTS.includes(said));

/** They name nobody. */
export const PLACES_AND_JOBS: readonly NameKind[] = ['job', 'item', 'place', 'origin', 'destination'];

/** Somebody, or one truck, was spoken of. */
export function isOfParty({ says, names, plates, numbers }: AskedBefore): boolean {
  if (says.length === 0) return false;
  return plates.length + numbers.length > 0 || names.some(({ kind }) => !PLACES_AND_JOBS.includes(kind));
}

/** "Invoice kubwa kuliko zote" is the largest, of whomever the talk is. */
const OF_ALL =
  /\b(?:(?<!\b(?:kuliko|kupita|of|than)\s+)(?:wote|zote|yote|all)|kampuni|jumla|every|total|tuna\w*|we)\b/i;
export const isOfAll = ({ words }: ReadRequest) => OF_ALL.test(words);

const FEW_WORDS = 4;

export const isBrief = ({ words }: ReadRequest): boolean =>
  saidIn(words.replace(ONLY, '')).length <= FEW_WORDS && !OF_ALL.test(words);

/** "Nani yuko likizo?" isn't about the one whose leave was asked for. */
export const asksAnybody = ({ read, before }: FollowUp) =>
  /^\W*(?:(?:nani|who)\s|tuna[a-z]+ na nani\b)/i.test(read.words) &&
  !read.says.has('contact') &&
  !read.pointsBack &&
  before.names.some(({ kind }) => !isPlace(kind));

/** "Akaunti ya dola ya Benki ya Pwani" is one account, and the bank has others; "HARBO LOGISTICS dollars" says so itself. */
export const currencyOfAccount = ({ names, currency }: AskedBefore) =>
  names.length > 0 && names.every(({ kind, name }) => kind === 'bank' && !IN_DOLLARS.test(name)) ? currency : undefined;

/** Whom a request named: a name that several have is one, whoever was meant. */
export function mentionsOf({ names, choices }: Pick<AskedBefore, 'names' | 'choices'>): readonly Mention[] {
  return choices ? [{ from: 0, to: 0, meant: names }] : names.map((name) => ({ from: 0, to: 0, meant: [name] }));
}

/** The request before, as if it were asked once more. */
export function askedAgain(read: ReadRequest, before: AskedBefore): ReadRequest {
  return {
    ...read,
    ...restOf(before),
    says: new Set(before.says.filter(isMeaning)),
    names: mentionsOf(before),
    plates: before.plates,
    numbers: before.numbers,
    periods: before.periods,
    // "Leo na jana" were told beside each other.
    comparesTimes: read.comparesTimes || before.periods.length > 1,
    search: before.search,
  };
}

export const AMONG_THEM = /\bkati yao\b|\b(?:of|between) them\b/i;

const AMONG_CALLED =
  /\b(?:kati ya (?:hizo|hizi|hao|hawa|hayo|haya)|(?:of|between|among) (?:those|these|the)(?: two)?)\s+(\p{L}+)/iu;
const COMPANY = /^(?:ma)?kampuni$|^companies$/i;

/** "Kati ya hizo kampuni", "of those customers": it says what they are who were asked for one by one. */
function callsThose(words: string, { kind }: CompanyName): boolean {
  const [, noun = ''] = AMONG_CALLED.exec(words) ?? [];
  const said = meaningAt([noun.toLowerCase()])?.says;
  return (
    (said !== undefined && said !== null && said === KIND_OF_NAME[kind]) || (kind === 'company' && COMPANY.test(noun))
  );
}

/** "Kati yao nani amelipa?" below one customer, after another: one of these two. */
export function asksWhichOfTwo({ words, says }: ReadRequest, { names, after }: AskedBefore): boolean {
  const [one, more] = names;
  const [other, others] = after?.names ?? [];
  const areAlike = one !== undefined && one.kind === other?.kind && one.name !== other.name;
  const isOfThem = areAlike && ((says.has('who') && AMONG_THEM.test(words)) || callsThose(words, one));
  return isOfThem && !more && !others;
}

export const topicOf = (read: ReadRequest) => listOf(findAnswer(read, 'loosely'));

/** What else a request chose. */
export function restOf(
  before: AskedBefore,
  own?: ReadRequest,
): Pick<ReadRequest, 'currency' | 'limit' | 'except' | 'leftOut' | 'takenOut' | 'broughtIn' | 'columns' | 'orderedBy'> {
  const { currency, limit, except = [], leftOut = [] } = before;
  return {
    currency: own?.currency ?? currency,
    limit: own?.limit ?? limit,
    except: [...new Set([...except, ...(own?.except ?? [])])],
    leftOut: [...leftOut, ...(own?.leftOut ?? [])],
    takenOut: before.takenOut,
    broughtIn: before.broughtIn,
    columns: before.columns,
    orderedBy: before.orderedBy,
  };
}

export const FOLLOWS = new RegExp(
  wrapped`
    ^(?:
      na|and|je|samahani|sorry|namaanisha|nilimaanisha|i mean|i meant|what about|how about|vipi|pia|also|kwa|ya|za|
      hapana|no|only|just
    )\b|\b(?:je|tu|only|pekee|peke yake|nayo|nazo|nao|naye)\W*$|\bpeke yake\b
  `,
  'i',
);

export const changesIt = ({ read, subject, isNamed }: FollowUp) =>
  isNamed ||
  read.periods.length > 0 ||
  subject.length > 0 ||
  read.except.length + read.leftOut.length > 0 ||
  read.says.has('compare') ||
  [read.currency, read.first, read.limit, read.nth, read.search].some((chosen) => chosen !== undefined);

export const asksSum = ({ read: { says }, subject, isNamed }: FollowUp) =>
  subject.length === 0 && !isNamed && (says.has('count') || says.has('amount'));

export const ONE_RECORD: readonly Meaning[] = ['last', 'most', 'least', 'longest'];

/** "Jumla yake?" is that of the one that was told. */
const OF_WHOLE =
  /^(?!.*\b(?:yake|its)\b).*(?:\b(?:nzima|whole|altogether)\b|\b(?:jumla|total)\b.*\b(?:[yz]ote|[yz]ao|all)\b)/i;
export const SUM = /\b(?:jumla|total)\b/i;

const asksHowMuch = ({ words, says }: ReadRequest) => SUM.test(words) || says.has('count') || says.has('amount');

/**
 * "Jumla yao october nzima", "wamelipa ngapi mwezi huu?" below somebody's last payment: whoever asks for the sum asks for
 * no single one.
 */
export const asksWholeOfOne = ({ read, before, subject, saidBefore }: FollowUp) =>
  (OF_WHOLE.test(read.words) || (read.periods.length > 0 && asksHowMuch(read))) &&
  before.names.length > 0 &&
  saidBefore.some((said) => ONE_RECORD.includes(said)) &&
  !subject.some((said) => ONE_RECORD.includes(said));

export const ONLY = /\b(?:tu|pekee|only|peke yake)\W*$/i;

/** "Fuel stations only, and their total", "just the garages" */
export const NARROWS = /^\W*(?:just|only)\s|(?<!\p{L})(?:tu|pekee|only|peke yake)(?=\s*(?:,|\W*$))/iu;

/** "The one carrying for Twiga", "yapi hayo yanaelekea Lubumbashi?" */
export const AMONG = new RegExp(
  wrapped`
    \bkati ya\b|\b(?:of|among) (?:them|these|those)\b|\b(?:ipi|zipi|yapi|lipi|yupi) (?:hizo|hayo|hao)\b|\bthe ones? (?:that|which|who|to|from|\w+ing)\b|
    \b(?:ile|lile|yule) (?:ina|lina|ana)(?:yo|lo|ye)\w+|^\W*(?:ina|lina|ana)(?:yo|lo|ye)[a-z]{3,}|
    ^\W*(?:na\s+)?(?:hiyo|hilo|hizo|hayo)\s+[ywzl]a\s
  `,
  'i',
);

/** "Yule wa Bujumbura", "the one to Bujumbura", "the Bujumbura one, since when?", "for which truck?" */
export const IS_OF = new RegExp(
  wrapped`
    ^\W*(?:ni\s+)?(?:(?:ile|lile|zile|yale|yule|wale|hiyo|hizo)\s+)?[ywzl]a\s|
    ^\W*(?:(?:and|na)\s+)?(?:
      the\s+ones?\s+(?:for|of|from|to|in|at)\s|the\s+(?:[\w-]+\s+){1,3}ones?(?=\W*$|\W+(?:since|how|when|where|who|what|are|is|have|has|did)\b)|(?:for|of|from|to|in|into)\s+(?:which|what|whom?)\b|
      kwa\s+\w+\s+(?:gani|ipi|zipi)\b
    )
  `,
  'i',
);

/** What was earned or spent: each is asked of the same days as the one before it. */
export const MEASURES: readonly string[] = ['profit', 'loss', 'income', 'expenses'];
export const isMeasure = (said: string) => MEASURES.includes(said) || COST_TYPES.some((type) => type === said);

/** "Posho je?", and then "ukitoa dizeli jumla ni ngapi?": what is no part of the one kind is taken off all of them. */
export function ofKindsWithout(says: readonly Meaning[], except: readonly Meaning[]): readonly Meaning[] {
  const isKind = (said: Meaning) => COST_TYPES.some((type) => type === said);
  const isOfOthers = says.some(isKind) && except.some((said) => isKind(said) && !says.includes(said));
  return isOfOthers ? [...says.filter((said) => !isKind(said)), 'expenses'] : says;
}

/** What was invoiced in some time is what it has brought in. */
export const BILLED: readonly Meaning[] = ['invoices', 'made'];
const OF_SOME_BILLS: readonly Meaning[] = ['unpaid', 'paid', ...ONE_RECORD];

/** "Gharama zake?" after the profit of a month, "and costs?" below what was invoiced in two */
export function isOtherMeasure({ before, subject, saidBefore }: FollowUp): boolean {
  const wasBilled =
    before.periods.length > 0 &&
    saidBefore.includes('invoices') &&
    !saidBefore.some((said) => OF_SOME_BILLS.includes(said));
  return (
    subject.some(isMeasure) &&
    (saidBefore.some((said) => MEASURES.includes(said)) ||
      (wasBilled && subject.every((said) => MEASURES.includes(said))))
  );
}
