import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import type { NameKind } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { findAnswer } from '../question-frame/findAnswer';
import { BOUGHT } from '../reader/besideNames';
import { askedAgain, isBrief, isOfAll, KIND_OF_NAME, mentionsOf, type Step, topicOf } from '../talkBefore';
import { asksOwn } from './ofRecords';

const THAT_OF =
  /(?:^\W*(?:na\s+)?|\b[ywzl]a\s+)(?:ile|lile|ule|yule|zile|yale|hizo|hayo|hizi|that|those)\s+(?:ones?\s+)?(?:[ywluz]a|of)\s|\bthe one (?:of|for)\s/i;

/** "Ile ya Thomas ni lita ngapi?" is one of those that were just listed. */
export const thatOfSomebody: Step = ({ read, before, saidBefore, wasOfNobody, isNamed }) => {
  if (!THAT_OF.test(read.words) || !isNamed || !wasOfNobody || saidBefore.length === 0) return undefined;
  // "Account number ya ile ya QIM"
  const field = read.says.has('contact') ? (['contact'] as const) : [];
  const says = new Set([...saidBefore.filter((said) => said !== 'count'), ...field]);
  const whole = { ...read, periods: read.periods.length > 0 ? read.periods : before.periods, says };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

const STORED: readonly Meaning[] = ['tyres', 'spares'];

/** "Tuliagiza lini mara ya mwisho?" below one item of the store */
export const ofThatItem: Step = ({ read, before, was, asked, subject, saidBefore, isNamed }) => {
  const wasOfItem = before.names.length > 0 && before.names.every(({ kind }) => kind === 'item');
  if (isNamed || subject.length === 0) return undefined;
  // "Matairi?" below the brake pads in the store
  if (subject.every((said) => STORED.includes(said)) && isBrief(read))
    return wasOfItem || saidBefore.includes('stock')
      ? { ...read, says: new Set<Meaning>(['stock', ...asked]) }
      : undefined;
  // "Mara ya mwisho tulinunua kwa nani?" asks who sold what lies there.
  const isOrdered = BOUGHT.test(read.words) && (wasOfItem || saidBefore.includes('stock'));
  const says = isOrdered ? asked.map((said) => (said === 'expenses' ? ('orders' as const) : said)) : asked;
  const whole = { ...read, ...was, search: before.search, says: new Set(says) };
  return (wasOfItem || isOrdered) && findAnswer(whole, 'loosely') ? whole : undefined;
};

const PEOPLE: readonly NameKind[] = ['owner', 'driver', 'employee'];

/** "Turn boy", "yule dereva" below several people of one name: what he is tells which of them is meant. */
export const oneOfNamesakes: Step = ({ read, before, saidBefore, subject }) => {
  const [first, ...others] = before.names;
  const isOfOneName =
    others.every(({ name }) => name === first?.name) && before.names.every(({ kind }) => PEOPLE.includes(kind));
  if (!first || !isOfOneName || !isBrief(read) || read.says.has('count')) return undefined;
  const whole = { ...read, pointsBack: false, says: new Set(saidBefore) };
  const isJob = read.names.length === 1 && read.names[0]?.meant.every(({ kind }) => kind === 'job');
  const colleague = { from: 0, to: 0, meant: [{ kind: 'employee' as const, name: first.name, id: '' }] };
  if (isJob && subject.length === 0) return { ...whole, names: [...read.names, colleague] };
  const meant = before.names.filter(({ kind }) => subject.length === 1 && KIND_OF_NAME[kind] === subject[0]);
  const isChosen = read.names.length === 0 && meant.length > 0 && meant.length < before.names.length;
  return isChosen ? { ...whole, names: [{ from: 0, to: 0, meant }] } : undefined;
};

/** "Dereva wake?" below a list is that of one of them, and never everybody. */
export const ofOneInList: Step = (talk) =>
  asksOwn(talk) && talk.read.says.has('that') && !talk.isNamed && talk.wasOfNobody ? null : undefined;

/** "Invoice ya zamani zaidi ni ipi?" below what one customer owes is one of his. */
export const oldestOfTheirs: Step = ({ read, before, was, asked, subject, isNamed }) => {
  const isOldest = subject.includes('longest') && subject.includes('invoices') && read.periods.length === 0;
  const [name, another] = before.names;
  if (!isOldest || isNamed || isOfAll(read) || another || name?.kind !== 'customer') return undefined;
  const list = topicOf(askedAgain(read, before));
  return list === 'invoices' ? { ...read, ...was, says: new Set(asked) } : undefined;
};

const PARTIES: readonly NameKind[] = ['customer', 'supplier'];

/** "Sasa ile ya tarehe 16" below one invoice is another one of the same customer: its number was that of the first. */
export const theirsOfAnotherDay: Step = ({ read, before, subject, isNamed }) => {
  const [day, another] = read.periods;
  const isOnlyDay = day !== undefined && !another && day.from === day.to && subject.length === 0 && !isNamed;
  const [number = '', more] = before.numbers;
  const party = [...before.names, ...(before.told?.names ?? [])].find(({ kind }) => PARTIES.includes(kind));
  if (!isOnlyDay || !/^[a-z]/i.test(number) || more || !party) return undefined;
  const noun = seriesOf(number)?.says ?? 'invoices';
  return { ...read, pointsBack: false, says: new Set([noun]), names: mentionsOf({ names: [party] }) };
};
