import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import { changesIt, MEASURES, restOf, SENDS, type Step, topicOf } from '../talkBefore';
import { monthsAsked } from './askedTogether';
import { ASKS_SUM, GROUPS } from './ofRecords';

/** "List them", "nitajie" */
const LISTS_THEM =
  /\b(?:majina|names|list|show|(?:ni)?onyesh[ae]|(?:ni)?orodhesh(?:a|ee)|(?:ni)?taj(?:a|ie)|(?:ni|tu)?(?:zi|ya|wa|vi)(?:taji?e|orodheshe+))\b/i;

/** "Yapi?", "za akina nani?" */
const ONLY_WHICH =
  /^\W*(?:(?:na|ni)\s+)?(?:[zyw]a\s+(?=a?kina))?(?:zipi|yapi|which(?: ones?)?|akina nani|kina nani)(?:\s+(?:hizo|hayo|hao))?\W*$/i;

export const whichTheyAre: Step = (talk) => {
  const { read, before, was, asked, saidBefore } = talk;
  const asksThem = asked.length === 0 ? LISTS_THEM.test(read.words) : ONLY_WHICH.test(read.words);
  // "Nionyeshe zile za juzi" wants others.
  if (!asksThem || changesIt(talk) || saidBefore.length === 0) return undefined;
  const shown = saidBefore.filter((said) => !['count', 'amount'].includes(said));
  return { ...read, ...was, says: new Set([...shown, 'which']), periods: before.periods, currency: before.currency };
};

/** "List them with the driver", "yataje pamoja na madereva", "zitaje na wateja wake" */
const WITH_THEIR =
  /\b(?:with|including|pamoja na)\s+(?:(?:the|their|its)\s+)?\p{L}+|\bna\s+\p{L}+\s+[wyzl]a(?:ke|o)(?!\p{L})/iu;
const ONES = /\bones\b/i;
const IN_EACH_ROW: readonly Meaning[] = [...GROUPS, 'contact', 'hasDriver', 'that', 'which'];

/** The rows that were told or counted, where each shall tell whose it is: nothing is counted by that. */
export const withWhoseTheyAre: Step = (talk) => {
  const { read, before, was, asked, saidBefore, isNamed } = talk;
  const isListed = LISTS_THEM.test(read.words) && WITH_THEIR.test(read.words);
  const isOfRows = asked.length > 0 && asked.every((said) => IN_EACH_ROW.includes(said));
  // "List this month's ones with the driver": the same of other days
  const areDated = read.periods.length > 0;
  if (!isListed || !isOfRows || isNamed || (areDated && !ONES.test(read.words)) || saidBefore.length === 0)
    return undefined;
  const shown = saidBefore.filter((said) => !ASKS_SUM.includes(said));
  const rows = { ...restOf(before, read), periods: areDated ? read.periods : before.periods, search: before.search };
  const told = { ...read, ...was, ...rows, pointsBack: false };
  // What was told from no list tells it only where it is asked for.
  const wholes = [['which'] as const, asked].map((more) => ({ ...told, says: new Set<Meaning>([...shown, ...more]) }));
  return wholes.find((whole) => topicOf(whole) !== undefined);
};

const THOSE =
  /\b(?:hizo|hizi|hiyo|hii|hao|hawa|hayo|haya|those|these|(?:zile|yale|wale)(?=\s+[zyw]a))\b|\b(?:ile|that|the) (?:list|lista|orodha)\b/i;

/** "Hizo za Twiga" are among those that were told: of that name, or of everybody. */
function areAmongThem({ meant }: Mention, { names }: AskedBefore): boolean {
  const alike = names.filter(({ kind }) => meant.some((name) => name.kind === kind));
  return alike.length === 0 || alike.some(({ name }) => meant.some((each) => each.name === name));
}

/** "Yale ya QIM" below the trucks of our company QIM TRANSPORT: that one, whoever else is called so. */
function asToldBefore(mention: Mention, { names }: AskedBefore): Mention {
  const called = [...mention.meant, ...(mention.also ?? [])];
  const told = names.find(({ kind, name }) => called.some((each) => each.kind === kind && each.name === name));
  return told ? { ...mention, meant: [told] } : mention;
}

/** "Nipe pdf ya hizo ankara" below those that aren't paid: these, and no others. */
export const thoseInFile: Step = ({ read, before, was: all, subject, saidBefore }) => {
  const isSent = SENDS.some((said) => read.says.has(said));
  const nouns = subject.filter((said) => !SENDS.includes(said));
  const named = read.names.map((name) => asToldBefore(name, before));
  const isOfThem = named.every((name) => areAmongThem(name, before)) && read.plates.length === 0;
  if (!isSent || !THOSE.test(read.words) || !isOfThem || read.numbers.length + read.periods.length > 0)
    return undefined;
  const isOther = ({ meant: [name] }: Mention) => !named.some(({ meant }) => meant[0]?.kind === name?.kind);
  const was = { ...all, names: [...all.names.filter(isOther), ...named] };
  const rows = { ...restOf(before, read), periods: before.periods, search: before.search };
  const told = { ...read, ...was, ...rows, format: undefined, isByMail: false };
  const same = { ...told, says: new Set(saidBefore) };
  const topic = topicOf(same);
  const isOfThose = topic !== undefined && topicOf({ ...told, says: new Set([...saidBefore, ...nouns]) }) === topic;
  const sent = [...read.says].filter((said) => SENDS.includes(said));
  return isOfThose ? { ...read, ...was, ...rows, says: new Set([...saidBefore, ...sent]) } : undefined;
};

const BREAKS_DOWN = new RegExp(
  wrapped`
    \b(?:
      \w*changanu\w*|breakdown|broken down|kila|each|every|by|per|kwa (?:gari|mteja|supplier|kampuni|mwezi|aina)|
      (?:kwenye|kwa|katika) nini|(?:on|for) what|what (?:on|for)
    )\b
  `,
  'i',
);

const ON_WHAT = /\b(?:kwenye|kwa|katika) nini\b|\b(?:on|for) what\b|\bwhat (?:on|for)\b/i;

/** "Mchanganuo kwa gari, excel" below a sum is that sum by truck, and no list of trucks. */
export const brokenDown: Step = ({ read, before, was, subject, saidBefore, isNamed }) => {
  // "Gharama za trips kwa aina"
  const isByKind = subject.includes('expenses') && subject.includes('kinds');
  const by = isByKind ? [] : subject.filter((said) => GROUPS.includes(said));
  // "Kwenye nini zaidi?" below what each truck has cost
  const ranks: readonly Meaning[] = ON_WHAT.test(read.words) && subject.includes('most') ? ['most'] : [];
  // "Just repairs, per truck" below all costs, or those of another kind
  const costTypes: readonly string[] = COST_TYPES;
  const chosen = by.length > 0 && saidBefore.some((said) => said === 'expenses' || costTypes.includes(said));
  const ofChosen = chosen ? subject.filter((said) => costTypes.includes(said)) : [];
  const isOnlyThat = subject.every((said) =>
    [...GROUPS, ...SENDS, ...ranks, ...ofChosen, 'kinds', 'each', 'expenses'].includes(said),
  );
  const isOfSum = saidBefore.some((said) => !GROUPS.includes(said) && !ASKS_SUM.includes(said));
  if (!BREAKS_DOWN.test(read.words) || !isOnlyThat || !isOfSum || isNamed) return undefined;
  // "Gharama zote kwa aina" below those of one kind
  const ofKind: readonly string[] = isByKind
    ? costTypes
    : ofChosen.length > 0
      ? [...costTypes, 'kinds', 'expenses']
      : [];
  // "Break down the costs by type" below what was earned and spent
  const ofMeasures =
    isByKind && saidBefore.some((said) => said !== 'expenses' && MEASURES.includes(said)) ? MEASURES : [];
  const dropped = [...ASKS_SUM, ...(by.length + ranks.length > 0 ? GROUPS : []), ...ofKind, ...ofMeasures];
  const kept = saidBefore.filter((said) => !dropped.includes(said));
  const sent = subject.filter((said) => SENDS.includes(said));
  const holdsMonths = before.periods.length > 1 ? (['compare'] as const) : [];
  const costs = ofMeasures.length > 0 ? (['expenses', ...holdsMonths] as const) : [];
  const grouped = by.length > 0 ? by : (['kinds'] as const);
  const says = new Set<Meaning>([...kept, ...ofChosen, ...costs, ...grouped, ...ranks, 'each', ...sent]);
  const asked = by.includes('months') ? monthsAsked(before) : before.periods;
  const periods = read.periods.length > 0 ? read.periods : asked;
  const comparesTimes = periods.length > 1;
  const whole = { ...read, ...was, ...restOf(before, read), periods, comparesTimes, search: before.search, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

const REASON: readonly Meaning[] = ['details', 'why'];

/** "What reason did Stella give?" below some requests: her own of these, and nothing of her truck. */
export const reasonOfOne: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const asksReason = subject.length > 0 && subject.every((said) => REASON.includes(said));
  if (!asksReason || !isNamed || !saidBefore.includes('requests')) return undefined;
  return { ...read, ...restOf(before, read), periods: before.periods, says: new Set([...saidBefore, 'details']) };
};
