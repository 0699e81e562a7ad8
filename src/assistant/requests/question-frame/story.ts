import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { Period } from '@/assistant/language/periods/calendarPeriods';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import { businessDay } from '@/core/time/businessTime';
import { type CompanyName, type Mention, textWords } from '@/records/matching/mentions';
import { isTown } from '../../answers/logistics/places';
import type { Meaning } from '../meanings';
import type { ReadRequest } from '../readRequest';
import { KINDS_OF_PAPER, PAYABLE } from '../settled/settling';
import { isOfThingTold, PAID_FOR } from './lastSentence';
import { isParty } from './standsAlone';

/** What a message has told before it asks. */
export interface Story {
  readonly names: readonly Mention[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  /** "Wanasema wamelipa leo": only what is asked of payments is asked of that day. */
  readonly paidOn: readonly Period[];
  /** What has a day of its own: "invoice yao ya tarehe 10". */
  readonly dated: readonly Meaning[];
  /** "Anasema hajapewa posho", "wamemkamata kwa latra" */
  readonly costs: readonly Meaning[];
  readonly towns: readonly string[];
  /** "Anataka kulipa kwa dola" */
  readonly currency?: ReadRequest['currency'];
  /** "Kuna oda hatujamlipa": which of them are spoken of. */
  readonly things: readonly Meaning[];
}

export const NOTHING_TOLD: Story = {
  names: [],
  plates: [],
  numbers: [],
  periods: [],
  paidOn: [],
  dated: [],
  costs: [],
  towns: [],
  things: [],
};

/** "Polisi wamemkamata kwa latra, imeisha?": its question needn't name it again. */
const TOLD_ONCE: readonly Meaning[] = [...new Set([...PAID_FOR, ...KINDS_OF_PAPER])];
const STANDS: readonly Meaning[] = ['unpaid', 'owing', 'owed', 'paid', 'half'];
const IS_OPEN: readonly Meaning[] = ['owing', 'owed'];
const POINTS_BACK = /\b(?:hizo|hiyo|hizi|hayo|those|these|they)\b/i;

/** "Kuna oda hatujamlipa, ni oda zipi hizo?": of the same things, only those are asked for of which the tale speaks. */
function standingIn({ things }: Story, { words, says }: ReadRequest): readonly Meaning[] {
  const isSame = PAYABLE.some((thing) => things.includes(thing) && says.has(thing));
  const isChosen = STANDS.some((state) => says.has(state));
  if (!isSame || isChosen || !POINTS_BACK.test(words)) return [];
  return things.flatMap((said) => (IS_OPEN.includes(said) ? 'unpaid' : STANDS.includes(said) ? said : []));
}

/** Does a tale, or a question, name anything of the records? */
export const isTold = ({
  names,
  plates,
  numbers,
}: { readonly [Kind in 'names' | 'plates' | 'numbers']: readonly unknown[] }) =>
  names.length + plates.length + numbers.length > 0;

/** "Yao ya tarehe 10", "ya T 636 DEX tarehe 13": no verb stands between a thing and its day. */
const BESIDE_ITS_DAY =
  /^(?:\s+(?:mara\s+\w+|[zywl]a|yao|zao|yake|zake|of|from|dated|on|safari|siku|tarehe|their|his|her|for|the))*\s*$/i;
const HAVE_DAYS: readonly Meaning[] = ['invoices', 'orders', 'expenses', ...COST_TYPES];

/** "Invoice yao ya tarehe 10", "diesel ya T 636 DEX tarehe 13": the day is that of the thing, and not of the tale. */
function datedIn({ words, names, plates }: ReadRequest): Pick<Story, 'periods' | 'dated'> {
  const all = textWords(words);
  const found = periodPlacesIn(words).flatMap(({ period, from }) => {
    const at = all.findLastIndex(
      (word) => word.to <= from && HAVE_DAYS.some((said) => said === meaningAt([word.word])?.says),
    );
    const thing = meaningAt([all[at]?.word ?? ''])?.says;
    const whose = [...names.map((name) => words.slice(name.from, name.to)), ...plates];
    const between = whose.reduce((text, name) => text.replace(name, ''), words.slice(all[at]?.to, from));
    return thing && BESIDE_ITS_DAY.test(between) ? { period, thing } : [];
  });
  return { periods: found.map(({ period }) => period), dated: found.map(({ thing }) => thing) };
}

/** Nothing is recorded yet of days to come. */
const isOfRecords = ({ from, to }: Period) => from !== to && from <= businessDay();

/** "Wametuma pesa leo", "they paid today" */
export const tellsPaid = ({ says }: Pick<ReadRequest, 'says'>) => says.has('received') || says.has('paid');

const daysPaid = (read: ReadRequest) => (tellsPaid(read) ? read.periods.filter(({ from, to }) => from === to) : []);

/** What is told once a further part of the message only tells something, too. */
export function toldWith(story: Story, read: ReadRequest): Story {
  const own = datedIn(read);
  return {
    names: [...story.names, ...read.names.filter(isParty)],
    plates: [...story.plates, ...read.plates],
    numbers: [...story.numbers, ...read.numbers],
    // "Jana" is only when somebody called, and "wiki ijayo" when he will pay.
    periods: [...story.periods, ...(own.dated.length > 0 ? own.periods : read.periods.filter(isOfRecords))],
    paidOn: [...story.paidOn, ...(own.dated.length === 0 ? daysPaid(read) : [])],
    dated: [...story.dated, ...own.dated],
    currency: read.currency ?? story.currency,
    things: [...story.things, ...read.says],
    costs: [...story.costs, ...TOLD_ONCE.filter((type) => read.says.has(type))],
    towns: [...story.towns, ...textWords(read.words).flatMap(({ word }) => (isTown(word) ? word : []))],
  };
}

/** "Gari zinajaza Tunduma, hela yetu pale kwa Nuru ni ngapi?": of its branches, the one in that town. */
function atTownOf({ towns }: Story, read: ReadRequest): ReadRequest {
  const isThere = ({ name }: CompanyName) => textWords(name).some(({ word }) => towns.includes(word));
  const names = read.names.map((mention) => {
    const [branch, another] = mention.meant.filter(isThere);
    return branch && !another ? { ...mention, meant: [branch] } : mention;
  });
  return { ...read, names };
}

/** "Mteja anataka kulipa kwa dola, nipe account number": the one that takes dollars. */
const forPayment = ({ currency }: Story, read: ReadRequest): ReadRequest =>
  read.says.has('contact') && read.says.has('banks') ? { ...read, currency: read.currency ?? currency } : read;

/** A question with what the story says of those whom it names. */
export const asToldOf = (story: Story, read: ReadRequest) => forPayment(story, atTownOf(story, read));

/** A question that names nobody, asked of those in the story; `isOfDays` says that its days may be theirs. */
export function askedOfStory(story: Story, read: ReadRequest, isOfDays: boolean): ReadRequest {
  const { names, plates, numbers, dated, costs } = story;
  const periods = read.says.has('received') ? [...story.periods, ...story.paidOn] : story.periods;
  const own = new Set([...read.says].filter((said) => said !== 'that'));
  const things = isOfDays && dated.length > 0 ? dated : isOfThingTold({ says: new Set(costs) }, read) ? costs : [];
  const more = [...things, ...standingIn(story, read)];
  return {
    ...read,
    names,
    plates,
    numbers,
    pointsBack: false,
    says: more.length > 0 ? settled(read.words, new Set([...more, ...own])) : own,
    periods: isOfDays ? periods : read.periods,
  };
}
