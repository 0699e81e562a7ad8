import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { NAMES_KIND } from '../followUp';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { EVERYBODY } from '../settled/people';
import { AMONG, type FollowUp, IS_OF, isBrief } from '../talkBefore';

export const ASKS_SUM: readonly Meaning[] = ['count', 'amount', 'which', 'who'];

/** "Which invoices?" below payments */
export const ONLY_WHICH_OF =
  /^\W*(?:na\s+|and\s+)?(?:ni\s+)?(?:[yzwl]a\s+|(?:of|for)\s+)?(?:(?:which|what)\s+\w+|\w+\s+(?:gani|zipi|yapi|[iu]pi|lipi|yupi))\W*$/i;

export const GROUPS: readonly Meaning[] = [...NAMES_KIND, 'trucks', 'companies', 'months', 'days', 'trips'];

/** They ask something new of whoever was spoken of: "dereva wake nani?" */
const OWN: readonly Meaning[] = [
  'trips',
  'drivers',
  'owners',
  'trucks',
  'trailers',
  'customers',
  'suppliers',
  'companies',
  'contact',
  'call',
];

export const asksOwn = ({ subject }: FollowUp) => subject.length > 0 && subject.every((said) => OWN.includes(said));

/** "Mteja ni nani?" below one trip, "dereva je?" below one truck. */
export function asksWhoseItIs(talk: FollowUp): boolean {
  const { read, before, subject, wasOfNobody, pointsBack } = talk;
  const wasOfThing = before.plates.length + before.numbers.length === 1;
  const asksForAll = read.says.has('count') || EVERYBODY.test(read.words);
  const isOfThing = wasOfThing && !asksForAll && read.periods.length === 0;
  // "Ya kwanza ni ya mteja gani?" asks about one of those that were listed.
  const asksItsOwn = (isOfThing || (pointsBack && !wasOfNobody)) && !read.nth && asksOwn(talk);
  return asksItsOwn || (isOfThing && read.says.has('who') && subject.length === 0);
}

/** "Za gari gani?", "ile ya Kigali": it asks for some of the records that were told, or whose these are. */
export const pointsAmong = ({ words, says, pointsBack }: ReadRequest): boolean =>
  pointsBack || says.has('that') || [ONLY_WHICH_OF, IS_OF, AMONG].some((form) => form.test(words));

/** "Mteja gani amelipa zaidi?", "invoice ngapi?" below what is owed: only whose they are, how they rank or how many. */
export function asksOfRecords(talk: FollowUp, list: string | undefined): boolean {
  const isOfThem = (said: Meaning) =>
    OF_RECORDS.includes(said) || repeats(said, talk) || (said === list && isBrief(talk.read));
  return talk.subject.length > 0 && talk.subject.every(isOfThem);
}

const PAYING: readonly Meaning[] = ['took', 'received', 'payments', 'paid', 'paidOut', 'expenses', 'money'];
const PAID: readonly Meaning[] = [...PAYING, 'topUps', 'withdrawals', 'transfers', 'wentOut'];

/** "Yameingia account gani?", "gari gani imelipa zaidi?": the verb only says again what was spoken of. */
export function repeats(said: Meaning, { saidBefore, subject }: FollowUp): boolean {
  const wasPaid =
    !saidBefore.includes('unpaid') &&
    saidBefore.some((word) => PAID.includes(word) || COST_TYPES.some((type) => type === word));
  return subject.length > 1 && PAYING.includes(said) && wasPaid;
}

const OF_RECORDS: readonly Meaning[] = [
  ...NAMES_KIND,
  'trucks',
  'companies',
  'kinds',
  'departments',
  'months',
  'most',
  'least',
  'each',
  'share',
  'average',
];
