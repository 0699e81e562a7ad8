import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { meaningAt } from '@/assistant/requests/said-with/askedWords';
import { choosesThere } from '@/assistant/requests/said-with/choosingWords';
import { type Mention, type TextWord, textWords } from '@/records/matching/mentions';
import { STANDINGS } from '../../answers/records/recordList';
import type { Meaning } from '../meanings';
import { PAYABLE } from '../settled/settling';
import { NOT_GIVEN } from '../verb-meanings/verbMeaning';
import { WITH } from './meantNames';
import { isInside, type Place, type PlacedText } from './places';

/** "Lori bila dereva": what is lacking is no subject. */
const LACKS: { readonly [Word in Meaning]?: Meaning } = {
  drivers: 'noDriver',
  trailers: 'noTrailer',
  trucks: 'noTruck',
  suppliers: 'noSupplier',
  trips: 'noTrip',
  underWay: 'noTrip',
  invoices: 'noInvoice',
  // "Toa zilizolipwa"
  paid: 'unpaid',
  // "Bila kufungwa"
  kinds: 'noKind',
  closed: 'isOpen',
  approved: 'unapproved',
  debt: 'noDebt',
};

/** "Dereva gani hana simu?", "wateja bila TIN" */
const LACKED_CONTACTS: readonly (readonly [written: RegExp, says: Meaning])[] = [
  [/^(?:simu|phone|namba|number|contact)/, 'noPhone'],
  [/mail/, 'noEmail'],
  [/^tin$/, 'noTin'],
  [/^(?:anwani|address)/, 'noAddress'],
];

/** What is said by a word of what somebody or something lacks. */
function lackOf(said: Meaning, { word }: TextWord): Meaning | undefined {
  return said === 'contact' || said === 'mail'
    ? LACKED_CONTACTS.find(([written]) => written.test(word))?.[1]
    : LACKS[said];
}

function meansNothing(between: string): boolean {
  return textWords(between).every(({ word }) => ['trucks', null].includes(meaningAt([word])?.says ?? null));
}

export function isCostType(said: Meaning): boolean {
  return COST_TYPES.some((type) => type === said);
}

/** How something stands, where no word of its own says that it doesn't. */
const STATES: readonly Meaning[] = [
  ...TRIP_STAGES,
  ...(['returning', 'notOffloaded', 'crossed', 'passed', 'standing', 'notPosted', 'free', 'noTrip'] as const),
  ...(['expired', 'expiring', 'inactive', 'suspended', 'unpaid', 'half', 'unapproved', 'rejected'] as const),
  ...(['noTrailer', 'hasTrailer', 'noDriver', 'hasDriver', 'noTruck'] as const),
];

/** "Ukiacha diesel", "bila zinazopakia", "vibali isipokuwa bima": trucks without it have none. */
const isPartLeftOut = (said: Meaning, says: ReadonlySet<Meaning>) =>
  isCostType(said) || STATES.includes(said) || (says.has('papers') && PAPER_TYPES.includes(said));

/** "Wafanyakazi isipokuwa madereva" have others; only "bila" and "hawana" say what they lack. */
const IS_BUT = /^(?:isipokuwa|ispokuwa|kasoro|minus|except|exclud\w+|(?:uki|tuki|niki)(?:to|ach|ondo)a|apart|other)$/;

/** The words from one on up to the next name, day or amount: no phrase goes on behind it. */
function together(all: readonly TextWord[], at: number, words: string): readonly TextWord[] {
  const isParted = ({ from }: TextWord, index: number) =>
    index > at && /[\p{L}\d]/u.test(words.slice(all[index - 1]?.to, from));
  const end = all.findIndex(isParted);
  return all.slice(at, end < 0 ? undefined : end);
}

const JOINS = /^\s*(?:,|(?:,\s*)?(?:na|and|wala|au|or|nor))\s+(?:(?:[ywzl]a|of|for)\s+)?$/i;

/** "Hazina dereva wala trela" */
const NOR = /^\s*(?:wala|nor|or|au)\s+(?:an?\s+|the\s+)?$/i;

const IS_NOT = /^(?:sio|siyo|not)$/;

const PAUSE = /[,.;:?!]/;

const WITH_THESE = new RegExp(WITH, 'i');

const OF_ALL_COSTS: readonly Meaning[] = ['expenses', 'trucks', 'trips', 'count', 'amount', 'which', 'each'];

/** "Gharama zote pamoja na diesel", "invoice pamoja na zilizolipwa": what is a part of all chooses nothing. */
function isPartOfAll(said: Meaning, says: ReadonlySet<Meaning>): boolean {
  if (isCostType(said)) return says.has('expenses') && [...says].every((each) => OF_ALL_COSTS.includes(each));
  return (said === 'paid' || said === 'unpaid') && PAYABLE.some((thing) => says.has(thing));
}

/** What the words of a message say, one by one. */
export interface Heard {
  readonly says: Set<Meaning>;
  readonly except: Meaning[];
  readonly leftOut: Mention[];
  /** What is known and still chooses something that no meaning tells. */
  readonly left: string[];
  /** What nobody knows. */
  readonly unknown: TextWord[];
}

/** What stands between the words that are heard. */
interface Beside {
  readonly words: string;
  readonly mentions: readonly Mention[];
  readonly plates: readonly PlacedText[];
}

/** What earlier words have begun: "bila …", "sio …", "pamoja na …". */
interface Begun {
  lacking: TextWord | null;
  isButLacking: boolean;
  isNot: Place | null;
  lastExcept: TextWord | null;
  lastLack: TextWord | null;
  lastPart: TextWord | null;
}

/** "Mwenye gari, sio dereva", but not "sio za Kopa, nani anadaiwa?" */
function isDenied(isNot: Place, here: TextWord, { words, mentions }: Beside): boolean {
  const between = { from: isNot.to, to: here.from };
  return (
    !mentions.some((mention) => isInside([between], mention)) && !/[,.;?]/.test(words.slice(between.from, between.to))
  );
}

function hearDenied(said: Meaning, { word }: TextWord, { says, left, except }: Heard): void {
  // "Closed but not invoiced": how they stand, and nothing that could be left aside.
  const isState = word.endsWith('ed') || said === 'late' || STANDINGS.includes(said);
  const lacks = isState ? LACKS[said] : undefined;
  if (lacks) says.add(lacks);
  else if (isPartLeftOut(said, says)) except.push(said);
  else if (isState) left.push('not');
}

const isNextTo =
  (here: TextWord, words: string) =>
  ({ from }: Place) =>
    from > here.to && meansNothing(words.slice(here.to, from));

/** "Sio za Kopa", "si Nyota, Baobab": anywhere else, "si" may ask for a yes. */
const turnsDown = (here: TextWord, { words, mentions, plates }: Beside) =>
  IS_NOT.test(here.word) || (here.word === 'si' && [...mentions, ...plates].some(isNextTo(here, words)));

export const asMention = ({ text, from, to }: PlacedText): Mention => ({
  from,
  to,
  meant: [{ kind: 'truck', name: text.toUpperCase(), id: '' }],
});

/** Leaves out whoever and whichever truck is named behind "bila" or "isipokuwa", and tells whether any was. */
function leavesOutNamed(here: TextWord, { words, mentions, plates }: Beside, { leftOut }: Heard): boolean {
  const isNext = isNextTo(here, words);
  for (const mention of [...mentions, ...plates.map(asMention)].sort((a, b) => a.from - b.from)) {
    // "Isipokuwa Kopa Ridge na Twiga"
    const last = leftOut.findLast(({ from }) => from > here.to);
    if (last ? JOINS.test(words.slice(last.to, mention.from)) : isNext(mention)) leftOut.push(mention);
  }
  return leftOut.length > 0;
}

function hear(said: Meaning, here: TextWord, words: string, { says, except }: Heard, begun: Begun): void {
  const goesOn = (last: TextWord | null) => last !== null && JOINS.test(words.slice(last.to, here.from));
  // "Without border fees"
  if (said === 'fees' && begun.lastExcept && isNextTo(begun.lastExcept, words)(here)) return;
  if (isCostType(said) && begun.lacking && NOT_GIVEN.test(begun.lacking.word)) {
    // "Madereva gani hawajapewa posho?" asks who got none.
    says.add(said).add('nothing');
  } else if (
    (isPartLeftOut(said, says) && (begun.lacking || goesOn(begun.lastExcept))) ||
    (begun.lacking && IS_BUT.test(begun.lacking.word) && (said === 'drivers' || said === 'trailers'))
  ) {
    // "Ukiacha diesel na matairi"
    except.push(said);
    begun.lastExcept = here;
  } else if (isPartOfAll(said, says) && (WITH_THESE.test(words.slice(0, here.from)) || goesOn(begun.lastPart))) {
    begun.lastPart = here;
    for (const state of ['paid', 'unpaid'] as const) says.delete(state);
    return;
  } else {
    const isLackedToo = begun.lastLack !== null && NOR.test(words.slice(begun.lastLack.to, here.from));
    const lacks = (begun.lacking || isLackedToo) && lackOf(said, here);
    if (begun.lacking && !lacks) says.add('without');
    if (lacks) begun.lastLack = here;
    // "Madereva isipokuwa wasio na safari"
    if (lacks && begun.isButLacking) except.push(lacks);
    else says.add(lacks || said);
  }
  begun.lacking = null;
  begun.isButLacking = false;
}

/** What people say aside, where it chooses. */
function choosingAside(phrase: readonly TextWord[], { words, mentions }: Beside): readonly string[] {
  const said = phrase.map(({ word }) => word);
  // "Ripoti ya mama Mariam Shayo"
  const isTitle = mentions.some(({ from }) => from === (phrase.at(-1)?.to ?? 0) + 1);
  return !isTitle && choosesThere(said.join(' '), words.slice(0, phrase[0]?.from)) ? said : [];
}

/** Hears the words of a message that are no names or figures. */
export function heardIn(others: readonly TextWord[], beside: Beside): Heard {
  const { words } = beside;
  const heard: Heard = { says: new Set(), except: [], leftOut: [], left: [], unknown: [] };
  const begun: Begun = {
    lacking: null,
    isButLacking: false,
    isNot: null,
    lastExcept: null,
    lastLack: null,
    lastPart: null,
  };
  let behindFiller = -1;
  for (let at = 0, here = others[at]; here; here = others[at]) {
    const meant = meaningAt(together(others, at, words).map(({ word }) => word));
    const said = meant?.says;
    const length = meant?.length ?? 1;
    const next = others[at + 1];
    // "Trucks not washed": no word says that of them.
    if (here.word === 'not' && next?.from === here.to + 1 && next.word.endsWith('ed') && meant?.length === 1) {
      heard.left.push(next.word);
      at += 2;
      continue;
    }
    if (length === 1 && turnsDown(here, beside)) {
      begun.isNot = here;
      at += 1;
      continue;
    }
    if (begun.isNot && said) {
      const denied = isDenied(begun.isNot, here, beside);
      begun.isNot = null;
      if (denied) {
        hearDenied(said, here, heard);
        at += length;
        continue;
      }
    }
    // "Hesabu haziko sawa, nataka mafuta na posho": what isn't there ends with its clause.
    if (begun.lacking && PAUSE.test(words.slice(begun.lacking.to, here.from))) {
      heard.says.add('without');
      begun.lacking = null;
    }
    begun.isButLacking ||= said === 'without' && begun.lacking !== null && isNextTo(begun.lacking, words)(here);
    if (said === 'without') begun.lacking = leavesOutNamed(here, beside, heard) ? null : here;
    else if (said) hear(said, here, words, heard, begun);
    if (!meant) heard.unknown.push(here);
    if (said === null && at !== behindFiller) heard.left.push(...choosingAside(others.slice(at, at + length), beside));
    at += length;
    // "Kwa ajili ya mkurugenzi" chooses nothing.
    if (said === null && length > 1) behindFiller = at;
  }
  if (begun.lacking) heard.says.add('without');
  return heard;
}
