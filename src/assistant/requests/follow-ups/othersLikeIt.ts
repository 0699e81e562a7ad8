import { RANKS } from '@/assistant/answers/records/recordList';
import { isMeaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import { askedAgain, CHOOSES, DEBTS, PLACES_AND_JOBS, type Step, topicOf } from '@/assistant/requests/talkBefore';
import type { NameKind } from '@/records/matching/mentions';
import { withChanges } from './withChanges';

/** "Na zile nyingine?", "the other accounts?" below those in dollars are those in shillings. */
export const othersInMoney: Step = ({ read, before, subject, saidBefore, wasOfNobody, isNamed }) => {
  const areSame = subject.every((said) => said === 'others' || saidBefore.includes(said));
  if (!before.currency || !subject.includes('others') || !areSame || !wasOfNobody || isNamed) return undefined;
  const currency = before.currency === 'USD' ? 'TZS' : 'USD';
  return { ...askedAgain(read, before), currency, pointsBack: false };
};

/** "Na shilingi ngapi?", "what about shillings", but no "in shillings?", which wants the same sum once more. */
const AND_SHILLINGS =
  /^\W*(?:(?:(?:na|and|sasa|then|vipi|(?:what|how) about)\s+)+|(?=shilingi\s+ngapi\W*$))(?:how (?:much|many)\s+)?(?:shilingi|shillings?|tzs|tsh)\b(?:\s+(?:ni|zipo|kuna|do we have|are there|\w*ngapi|kiasi gani|how much|jumla|in total))*\W*$/i;

/** "Na shilingi ngapi?" below what was told in dollars. */
export const shillingsBesideDollars: Step = ({ read, before, isNamed }) =>
  before.currency !== undefined && !read.pointsBack && !isNamed && AND_SHILLINGS.test(read.words)
    ? { ...askedAgain(read, before), currency: 'TZS' }
    : undefined;

type Named = ReadRequest['names'][number];
const named = (kind: NameKind, name: string): Named => ({ from: 0, to: 0, meant: [{ kind, name, id: '' }] });

/** "Ana hati nyingine iliyoisha?" asks for more of its own. */
const ITS_OWN = /^\W*(?:(?:na|je|and)\s+)*(?:(?:[ai]|li|wa|zi|ya)na|(?:does|do|has|have) (?:it|s?he|they))\s/i;

/**
 * "Na vituo vingine?", "nyingine zisizo na dereva?", "wengine walioomba ni nani?": the same list, without whom or what was
 * told of it; or another one, where that says itself what it is about.
 */
export const othersInList: Step = (talk) => {
  const { read, before, was, subject } = talk;
  // "Kitu gani kingine kimebaki kidogo?" is none of those that were told, and "oda nyingine?" are more of the same goods.
  const ranks = RANKS.some((rank) => read.says.has(rank));
  const parties = before.names.filter(({ kind }) => !PLACES_AND_JOBS.includes(kind) || (ranks && kind === 'item'));
  const numbers = before.numbers.map((number) => named('number', number));
  const owners = [
    ...parties.map(({ kind, name }) => named(kind, name)),
    ...before.plates.map((plate) => named('truck', plate)),
  ];
  const isItsOwn = ITS_OWN.test(read.words);
  // "Invoice zao nyingine" are of whoever was told.
  const isOfThat = (read.pointsBack || read.says.has('that')) && !isItsOwn;
  // Of one invoice alone, all others are everybody's.
  if (!subject.includes('others') || isOfThat || owners.length === 0) return undefined;
  const plain = {
    ...read,
    pointsBack: false,
    says: new Set([...read.says].filter((said) => said !== 'others' && said !== 'that')),
  };
  const out = { leftOut: [...read.leftOut, ...numbers, ...(isItsOwn ? [] : owners)] };
  const whole = withChanges({ ...talk, read: plain, subject: subject.filter((said) => said !== 'others') });
  const whose = isItsOwn ? { names: was.names, plates: was.plates } : { names: read.names, plates: read.plates };
  const alone = { ...plain, ...whose, ...out };
  if (isItsOwn && findAnswer(alone, 'loosely')) return alone;
  const others = { ...whole, ...whose, ...out, numbers: read.numbers, pointsBack: false };
  const list = before.answered?.about ?? topicOf(askedAgain(read, before));
  // "Nyingine iliyo free?" below one truck: trucks.
  const says = list && isMeaning(list) ? new Set([...plain.says, list]) : plain.says;
  if (findAnswer(others, 'loosely', list)) return others;
  // "Who else paid?" below the payments of a day
  const inSameDays = { ...alone, periods: others.periods };
  if (findAnswer(inSameDays, 'closely', list)) return inSameDays;
  return [alone, { ...alone, says }].find((whole) => findAnswer(whole));
};

const THEIRS = /(?<!\p{L})(?:[zy]a(?:o|ke)|their|his|her|they)(?!\p{L})/iu;

/** "Na zingine zao?" below one invoice: all that its customer has, but for this one. */
export const othersOfTheirs: Step = ({ read, before, subject, isNamed }) => {
  const [number, another] = before.numbers;
  const parties = before.told?.names.filter(({ kind }) => kind === 'customer' || kind === 'supplier') ?? [];
  const kind = /^[a-z]/i.test(number ?? '') ? (seriesOf(number)?.says ?? 'invoices') : undefined;
  const states = subject.filter((said) => said !== 'others' && said !== kind);
  const isOfTheirs = subject.includes('others') && states.every((said) => [...CHOOSES, ...DEBTS].includes(said));
  // "Invoice zingine za Twiga" below one of Twiga's
  const isOfParty = isNamed
    ? read.names.every(({ meant }) => meant.some(({ name }) => name === parties[0]?.name)) && read.plates.length === 0
    : THEIRS.test(read.words);
  if (!isOfTheirs || !isOfParty || another || !kind || parties.length !== 1) return undefined;
  const names = parties.map((name) => ({ from: 0, to: 0, meant: [name] }));
  const whole = { ...read, pointsBack: false, names, says: new Set([kind, ...states, 'which'] as const) };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};
