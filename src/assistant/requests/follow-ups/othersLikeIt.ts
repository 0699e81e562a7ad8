import { choicesIn } from '@/assistant/answers/records/tellRecords';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import type { Meaning } from '@/assistant/requests/meanings';
import { findAnswer } from '@/assistant/requests/question-frame/findAnswer';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import {
  alternativesTo,
  askedAgain,
  CHOOSES,
  NO_SUBJECT,
  PLACES_AND_JOBS,
  restOf,
  type Step,
} from '@/assistant/requests/talkBefore';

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

const ITS_OWN = /^\W*(?:(?:na|je|and)\s+)*(?:(?:[ai]|li)na|(?:does|has) (?:it|he))\s/i;

/** "Nyingine zisizo na dereva ni zipi?" below one truck: all that are so. */
export const othersLikeIt: Step = ({ read, before, subject, isNamed }) => {
  const states = subject.filter((said) => said !== 'others' && said !== 'trucks');
  const choices: readonly string[] = [...CHOOSES, ...choicesIn('trucks').flat()];
  const areStates = states.length > 0 && states.every((said) => choices.includes(said));
  const areOfPapers = states.some((said) => said === 'papers' || PAPER_TYPES.includes(said));
  const [plate, another] = before.plates;
  if (!subject.includes('others') || !(areStates || areOfPapers) || isNamed || !plate || another) return undefined;
  const says = new Set<Meaning>([...(areOfPapers ? [] : (['trucks'] as const)), 'which', ...states]);
  // "Ana hati nyingine iliyoisha?" asks for its own.
  if (areOfPapers && ITS_OWN.test(read.words)) return { ...read, pointsBack: false, says, plates: before.plates };
  // "Nani wengine bima imeisha?" asks for the papers of all but this one.
  const thatOne = { from: 0, to: 0, meant: [{ kind: 'truck' as const, name: plate, id: '' }] };
  const leftOut = areOfPapers ? [...read.leftOut, thatOne] : read.leftOut;
  const whole = { ...read, pointsBack: false, says, leftOut };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

const THEIRS = /(?<!\p{L})(?:[zy]a(?:o|ke)|their|his|her)(?!\p{L})/iu;

/** "Na zingine zao?" below one invoice: all that its customer has, but for this one. */
export const othersOfTheirs: Step = ({ read, before, subject, isNamed }) => {
  const [number, another] = before.numbers;
  const parties = before.told?.names.filter(({ kind }) => kind === 'customer' || kind === 'supplier') ?? [];
  const kind = /^[a-z]/i.test(number ?? '') ? (seriesOf(number)?.says ?? 'invoices') : undefined;
  const states = subject.filter((said) => said !== 'others' && said !== kind);
  const isOfTheirs = subject.includes('others') && states.every((said) => CHOOSES.includes(said));
  // "Invoice zingine za Twiga" below one of Twiga's
  const isOfParty = isNamed
    ? read.names.every(({ meant }) => meant.some(({ name }) => name === parties[0]?.name)) && read.plates.length === 0
    : THEIRS.test(read.words);
  if (!isOfTheirs || !isOfParty || another || !kind || parties.length !== 1) return undefined;
  const names = parties.map((name) => ({ from: 0, to: 0, meant: [name] }));
  const whole = { ...read, pointsBack: false, names, says: new Set([kind, ...states, 'which'] as const) };
  return findAnswer(whole, 'loosely') ? whole : undefined;
};

const OTHER_PEOPLE = /\b(?:wengine|others|(?:who|any(?:body|one)) else)\b/i;

/** "Wengine walioomba ni nani?" below what one of them has asked for: the same, of all but him. */
export const othersThanThat: Step = ({ read, before, subject, saidBefore, isNamed }) => {
  const [name, another] = before.names;
  const what = subject.filter((said) => said !== 'others');
  const areOthers = subject.includes('others') && (what.length > 0 || OTHER_PEOPLE.test(read.words));
  // "Kuna wengine wanaosubiri?" below the request of one who waits
  const states: readonly Meaning[] = what.filter((said) => CHOOSES.includes(said) && !saidBefore.includes(said));
  const isSame = areOthers && what.every((said) => saidBefore.includes(said) || states.includes(said));
  const isOfOne = name && !another && !PLACES_AND_JOBS.includes(name.kind) && before.plates.length === 0;
  if (!isOfOne || isNamed) return undefined;
  const leftOut = [...(before.leftOut ?? []), { from: 0, to: 0, meant: [name] }];
  // "Nani mwingine kalipa leo?" below what one customer still owes says itself what it asks.
  const whole = {
    ...read,
    pointsBack: false,
    says: new Set([...read.says].filter((said) => said !== 'others')),
    leftOut,
  };
  if (!isSame) return what.length > 0 && subject.includes('others') && findAnswer(whole) ? whole : undefined;
  const replaced = states.length > 0 ? alternativesTo(states, { read, before }) : [];
  const kept = [...saidBefore, ...states].filter(
    (said) => !NO_SUBJECT.includes(said) && (states.includes(said) || !replaced.includes(said)),
  );
  const rest = restOf(before, read);
  const periods = read.periods.length > 0 ? read.periods : before.periods;
  const same = { ...read, ...rest, pointsBack: false, says: new Set([...kept, 'which'] as const), periods, leftOut };
  return findAnswer(same, 'loosely') ? same : undefined;
};
