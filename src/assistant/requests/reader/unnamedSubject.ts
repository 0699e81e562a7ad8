import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import type { TextWord } from '@/records/matching/mentions';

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

/** A verb names its subject by a letter or two: "wa-melipa" are people, "zi-melipwa" are things, and so is "li-katumia". */
const DOES =
  /^(?:ha)?(?:(?<person>a|wa|yu)|i|zi|li|ya|ki|vi)(?:(?:me|mesha|li|na|ja|(?<!^a)ka)[a-z]{3,}|(?<has>na)|[kp]o)$/;
const EARNS = /^(?:i|zi|li|ya)(?:me|mesha|li|na)(?:kusanya|ingiza|leta|zalisha)$/;
/** No trip makes itself. */
const TRAVELS = /^(?:i|zi|li|ya)(?:me|mesha|li|na)(?:fanya|enda|piga|maliza)$/;
const BEFORE_IT = /^(?:na|je|lakini|ila|hivi|sasa|pia|bado|kwani|leo|jana)$/;

/** "Akaunti gani?": something came into it, or left it. */
const WHICH_ACCOUNT =
  /^(?:(?:na|ni|kwenye|kwa|into|from) )*(?:(?:akaunti|account|benki|bank|benk) (?:gani|ipi)|which (?:account|bank))$/;

/** "Yameingia account gani?", "zina trela?": something was spoken of, and no word here says what. */
export function hasUnnamedSubject(words: readonly TextWord[]): boolean {
  if (WHICH_ACCOUNT.test(words.map(({ word }) => word).join(' '))) return true;
  const [verb, ...rest] = words.slice(words.findIndex(({ word }) => !BEFORE_IT.test(word)));
  const does = DOES.exec(verb?.word ?? '')?.groups;
  if (!does) return false;
  const nouns = rest.flatMap((_, at) => {
    const said = meaningAt(rest.slice(at).map(({ word }) => word))?.says;
    return said && NOUNS.includes(said) ? said : [];
  });
  // "Ina baki yoyote?"
  if (nouns.length === 0) return does.has !== undefined;
  // "Zina trela", "ilikuwa na safari gani?" have their object, "zina trela magari yote?" also its subject.
  if (does.has || (verb?.word.endsWith('kuwa') && rest[0]?.word === 'na')) return nouns.length === 1;
  // "Ilikusanya invoice ngapi?" says what something else has earned.
  // So does "imefanya safari ngapi?"
  const agreeing = EARNS.test(verb?.word ?? '')
    ? ['trucks', 'trips']
    : TRAVELS.test(verb?.word ?? '')
      ? ['trucks']
      : [...ANY, ...(does.person ? PEOPLE : THINGS)];
  return !nouns.some((noun) => agreeing.includes(noun));
}

const THINGS_DO = /^\W*(?:na\s+)?(?:ha)?(?:i|zi|li|ya|ki|vi)(?:me|mesha|li|na|ja|ka)[a-z]{3,}/i;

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

const IS_RECORDED =
  /(?<!\p{L})(?:ha)?(?:i|zi|ya|li)(?:me(?:sha)?|li|ja)(?:ingiz|lip|rekodi|andik|idhinish|wek)\p{L}*wa(?!\p{L})/iu;

/** "…, angalia kama imeingizwa": what is recorded or paid is no truck, and no word here says what it is. */
export function isOfUnnamedRecord({ words, says }: Parameters<typeof isOfUnnamedThing>[0]): boolean {
  const nouns = [...THINGS, ...ANY, ...PLACES, 'expenses', ...COST_TYPES];
  return IS_RECORDED.test(words) && !nouns.some((noun) => says.has(noun));
}

const WHAT_IS_WRONG =
  /\b(?:tatizo|shida)\s+(?:ni\s+)?(?:nini|gani)\b|\bwhat(?:['’]?s| is) (?:the )?(?:wrong|problem|matter)\b/i;

/** "Tatizo nini?" behind a tale asks about what that one speaks of, be it a printer. */
export function asksWhatIsWrong({ words, says }: Parameters<typeof isOfUnnamedThing>[0]): boolean {
  return WHAT_IS_WRONG.test(words) && !NOUNS.some((noun) => says.has(noun));
}

const ONE_DOES = /^\W*(?!kilicho)(?:i|li|ki)(?:me|mesha|li|na|ja|ka)[a-z]{3,}/i;

/** "Imefika?", "imechelewa siku ngapi?" with nothing before it; "imeingia ngapi leo?" and "kimeingia nini leo?" speak of money. */
export function isOfOneUnnamed(read: Parameters<typeof isOfUnnamedThing>[0]): boolean {
  const asksSum = read.says.has('count') || read.says.has('amount');
  const asksWhatCame = read.says.has('received') && read.says.has('which');
  return ONE_DOES.test(read.words) && !asksSum && !asksWhatCame && isOfUnnamedThing(read);
}

const SOMEBODY_DOES =
  /^\W*(?:(?:na|je|sasa|and)\s+)*(?:(?:ile|lile|hilo|yule|huyo)\s+\p{L}+ngine\s|(?:ha)?(?:yu[kp]o|a(?:me(?:sha)?|na|li|ta)(?!yo\p{L}|ye\p{L})\p{L}{3,}))/iu;

/** "Anarudi Dar au anaenda?", "lile lingine liko safari?" behind a question that nobody has understood: one of whom no word says who he is. */
export const isOfSomebodyUnnamed = ({ words, says }: Parameters<typeof isOfUnnamedThing>[0]): boolean =>
  SOMEBODY_DOES.test(words) && !['who', 'which'].some((asks) => says.has(asks));
