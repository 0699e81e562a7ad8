import type { TextWord } from '@/records/matching/mentions';
import { DOCUMENT_TYPE_WORDS } from '../answers/records/papers';
import { readFirstMeaning } from './wordMeanings';

const PEOPLE: readonly string[] = [
  'who',
  'customers',
  'suppliers',
  'owners',
  'drivers',
  'staff',
  'debtors',
  'companies',
];
const THINGS: readonly string[] = [
  'invoices',
  'orders',
  'trips',
  'trailers',
  'payments',
  'requests',
  'papers',
  ...DOCUMENT_TYPE_WORDS,
];
/** Verbs about these have the prefix for things or the one for people. */
const ANY: readonly string[] = ['trucks', 'money'];
/** Money goes into banks and out of them, but a bank isn't the subject of these verbs. */
const PLACES: readonly string[] = ['banks'];
const NOUNS: readonly string[] = [...PEOPLE, ...THINGS, ...ANY, ...PLACES];

/**
 * The prefix of a Swahili verb shows its subject: "wa-melipa" (they have paid) is about people, "zi-melipwa" (they are
 * paid) about things.
 */
const DOES = /^(?:ha)?(?:(?<person>a|wa|yu)|i|zi|li|ya|ki|vi)(?:(?:me|mesha|li|na|ja)[a-z]{3,}|(?<has>na)|[kp]o)$/;
const BEFORE_IT = /^(?:na|je|lakini|ila|hivi|sasa|pia|bado|kwani|leo|jana)$/;

/** True if the message doesn't name the subject of its verb, as in "zina trela?" (do they have trailers?). */
export function hasUnnamedSubject(words: readonly TextWord[]): boolean {
  const [verb, ...rest] = words.slice(words.findIndex(({ word }) => !BEFORE_IT.test(word)));
  const does = DOES.exec(verb?.word ?? '')?.groups;
  if (!does) return false;
  const nouns = rest.flatMap((_, at) => {
    const said = readFirstMeaning(rest.slice(at).map(({ word }) => word))?.says;
    return said && NOUNS.includes(said) ? said : [];
  });
  if (nouns.length === 0) return false;
  // "Zina trela?" (do they have trailers?) only names the object, "zina trela magari yote?" (do all trucks have
  // trailers?) also the subject.
  if (does.has) return nouns.length === 1;
  const agreeing = [...ANY, ...(does.person ? PEOPLE : THINGS)];
  return !nouns.some((noun) => agreeing.includes(noun));
}

/** True if a noun says what the question is about. */
export const mentionsSubject = ({ says }: { readonly says: ReadonlySet<string> }) =>
  NOUNS.some((noun) => says.has(noun));

const THINGS_DO = /^\W*(?:na\s+)?(?:ha)?(?:i|zi|li|ya|ki|vi)(?:me|mesha|li|na|ja)[a-z]{3,}/i;

/** True for "yamenunuliwa lini?" (when were they bought?), which doesn't say what "they" are. */
export function isAboutUnnamedThing({
  words,
  says,
}: {
  readonly words: string;
  readonly says: ReadonlySet<string>;
}): boolean {
  return THINGS_DO.test(words) && !NOUNS.some((noun) => says.has(noun));
}

const ONE_DOES = /^\W*(?:i|li|ki)(?:me|mesha|li|na|ja)[a-z]{3,}/i;

/**
 * True for "imefika?" (has it arrived?), which is about a single unnamed thing. False for "imeingia ngapi leo?" (how
 * much came in today?), which is about money.
 */
export function isAboutOneUnnamedThing(read: Parameters<typeof isAboutUnnamedThing>[0]): boolean {
  const asksSum = read.says.has('count') || read.says.has('amount');
  return ONE_DOES.test(read.words) && !asksSum && isAboutUnnamedThing(read);
}
