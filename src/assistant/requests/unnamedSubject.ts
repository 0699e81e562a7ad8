import type { TextWord } from '@/records/matching/mentions';
import { PAPER_TYPES } from '../answers/records/papers';
import { meaningAt } from './askedWords';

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
  ...PAPER_TYPES,
];
/** People say of trucks what they say of their drivers. */
const ANY: readonly string[] = ['trucks', 'money'];
/** Money comes into them and leaves them: they do nothing themselves. */
const PLACES: readonly string[] = ['banks'];
const NOUNS: readonly string[] = [...PEOPLE, ...THINGS, ...ANY, ...PLACES];

/** A verb names its subject by a letter or two: "wa-melipa" are people, "zi-melipwa" are things. */
const DOES = /^(?:ha)?(?:(?<person>a|wa|yu)|i|zi|li|ya|ki|vi)(?:(?:me|mesha|li|na|ja)[a-z]{3,}|(?<has>na)|[kp]o)$/;
const BEFORE_IT = /^(?:na|je|lakini|ila|hivi|sasa|pia|bado|kwani|leo|jana)$/;

/** "Yameingia account gani?", "zina trela?": something was spoken of, and no word here says what. */
export function hasUnnamedSubject(words: readonly TextWord[]): boolean {
  const [verb, ...rest] = words.slice(words.findIndex(({ word }) => !BEFORE_IT.test(word)));
  const does = DOES.exec(verb?.word ?? '')?.groups;
  if (!does) return false;
  const nouns = rest.flatMap((_, at) => {
    const said = meaningAt(rest.slice(at).map(({ word }) => word))?.says;
    return said && NOUNS.includes(said) ? said : [];
  });
  if (nouns.length === 0) return false;
  // "Zina trela" has its object, "zina trela magari yote?" also its subject.
  if (does.has) return nouns.length === 1;
  const agreeing = [...ANY, ...(does.person ? PEOPLE : THINGS)];
  return !nouns.some((noun) => agreeing.includes(noun));
}

/** A noun says what is asked about. */
export const namesSubject = ({ says }: { readonly says: ReadonlySet<string> }) => NOUNS.some((noun) => says.has(noun));

const THINGS_DO = /^\W*(?:na\s+)?(?:ha)?(?:i|zi|li|ya|ki|vi)(?:me|mesha|li|na|ja)[a-z]{3,}/i;

/** "Yamenunuliwa lini?": some things, of which no word says what they are. */
export function isOfUnnamedThing({
  words,
  says,
}: {
  readonly words: string;
  readonly says: ReadonlySet<string>;
}): boolean {
  return THINGS_DO.test(words) && !NOUNS.some((noun) => says.has(noun));
}

const ONE_DOES = /^\W*(?:i|li|ki)(?:me|mesha|li|na|ja)[a-z]{3,}/i;

/** "Imefika?", "imechelewa siku ngapi?" with nothing before it; "imeingia ngapi leo?" speaks of money. */
export function isOfOneUnnamed(read: Parameters<typeof isOfUnnamedThing>[0]): boolean {
  const asksSum = read.says.has('count') || read.says.has('amount');
  return ONE_DOES.test(read.words) && !asksSum && isOfUnnamedThing(read);
}
