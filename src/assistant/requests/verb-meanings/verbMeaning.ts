import type { Verb, VerbRoot } from '@/assistant/language/swahiliVerbs';
import { OF_ASKING } from './ofAsking';
import { OF_MONEY } from './ofMoney';
import { OF_PAPERS } from './ofPapers';
import { OF_ROAD } from './ofRoad';
import { always, type SaidVerb, type VerbMeanings, type VerbSays } from './saidVerb';

const MEANINGS: VerbMeanings = { ...OF_MONEY, ...OF_ROAD, ...OF_PAPERS, ...OF_ASKING };

/** What these say of whoever hasn't done so is known. */
const ALSO_NOT: readonly VerbRoot[] = [
  'dai',
  'lip',
  'wek',
  'fung',
  'ish',
  'idhinish',
  'thibitish',
  'jib',
  'tok',
  'soge',
  'kusany',
  'maliz',
  'posti',
  'fik',
  'ingi',
  'to',
  'shush',
  'pelek',
  'tum',
  'vuk',
  'gus',
  'pitish',
  'pa',
  'rudish',
  'safiri',
  'tembe',
  'sasish',
];

const MOVES: readonly VerbRoot[] = ['tok', 'fik', 'rudi', 'ingi', 'simam', 'chelew'];
const TALK: readonly VerbRoot[] = ['sem', 'on', 'ju', 'ambi', 'angali'];

/** "Hazijapewa", "hayajapangiwa", "hazijafungiwa": somebody or something hasn't got what is named next. */
export const NOT_GIVEN = /^ha.*ja(?:pe|weke|pangi|fungi|kabidhi|tafuti|andiki|unganishi)wa$/;

/** "Watalipa", "gari litafika lini?": of what is still to come, only this is known. */
const TO_COME: VerbMeanings = {
  fik: always('arrives'),
  ingi: always('arrives'),
  lip: ({ by, isPassive }) => (isPassive || by === 'us' ? undefined : 'willPay'),
  gharim: always('willCost'),
  // "Tutamtoza kiasi gani kwenda Lusaka?"
  toz: ({ by, isPassive }) => (by === 'us' && !isPassive ? 'income' : undefined),
};
/** "Ukilinganisha", "ukijumlisha" ask by themselves; "Karanga wakilipa …" no record tells. */
const ALSO_SUPPOSED: readonly VerbRoot[] = ['lingan', 'jumlish', 'pelek'];

/** "Usilipe", "tusitume": what shall not be done tells of no record. */
const FORBIDS = /^(?:u|tu|m)si(?!ku)\p{L}+e(?:ni)?$/u;

/** What a verb says of the company's records; null for one that only asks to be told, undefined for any other. */
export function meaningOfVerb(verb: Verb, word: string): VerbSays {
  const { root, isNegative, isPassive, isDone, isSupposed, isToCome } = verb;
  const said: SaidVerb = { ...verb, word, isInfinitive: word.startsWith('ku') };
  // "Boss anauliza", "sikumbuki", "naona": they tell how somebody came to ask.
  if (TALK.includes(root)) return null;
  if (FORBIDS.test(word)) return undefined;
  // "Anakatwaje kwa mwezi?", "atakatwa ngapi?": each month's part of a loan is known.
  if (root === 'kat' && !isNegative && (isPassive || word.endsWith('je'))) return 'deducted';
  if (isToCome && root !== 'ish') return isNegative ? undefined : TO_COME[root]?.(said);
  if (isSupposed && !ALSO_SUPPOSED.includes(root)) return undefined;
  // "Hazijapakia" are all but those that load: no list tells of them.
  if (isNegative && !ALSO_NOT.includes(root)) return undefined;
  // "Nimetoka kuongea na meneja": that is the one who asks, and no truck.
  if (MOVES.includes(root) && /^(?:ni|si)/.test(word) && isDone) return null;
  const saysOf = MEANINGS[root];
  return saysOf ? saysOf(said) : verb.isWish ? null : undefined;
}
