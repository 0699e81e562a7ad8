import type { Meaning } from '@/assistant/requests/meanings';
import type { CompanyName, Mention, NameKind } from '@/records/matching/mentions';
import { isPlace } from './placeRoles';

const PEOPLE: readonly NameKind[] = ['owner', 'driver', 'employee'];

/** "Collections ya QIM": whose account it is, and nobody else. */
function withItsCompany(account: Mention, next: Mention, words: string): readonly CompanyName[] {
  const owner = words.slice(next.from, next.to).toLowerCase();
  const isBeside = /^\s*(?:ya|za|of)\s*$/i.test(words.slice(account.to, next.from));
  return isBeside
    ? account.meant.filter(({ kind, name }) => kind === 'bank' && name.toLowerCase().startsWith(`${owner} `))
    : [];
}

/** "The Tunduma petty cash": of several that are called so, the one there. */
function inTownBefore(town: Mention, next: Mention, words: string): Mention | undefined {
  const towns = town.meant.every(({ kind }) => isPlace(kind)) ? town.meant.map(({ name }) => name) : [];
  const [there, another] = next.meant.filter(({ name }) => towns.some((each) => name.endsWith(` ${each}`)));
  const isBeside = /^\s*$/.test(words.slice(town.to, next.from));
  return isBeside && there && !another ? { from: town.from, to: next.to, meant: [there] } : undefined;
}

const ASKS_NUMBER = /\b(?:simu?|namba|phone|number|e-?mail|contacts?|mawasiliano)\b/i;
const OF_CUSTOMER = /^\s*(?:wa|of|from|at|kutoka|pale|hapo)\s*$/i;

/** "Juma", where there is a Juma Mwinyi */
const isPartOfName = ({ from, to, meant }: Mention) => meant.every(({ name }) => name.length > to - from);

/** "Juma wa Mto Copper amepiga simu", but "safari za Juma wa Mto Copper" */
const speaksFirst = (person: Mention, words: string) =>
  isPartOfName(person) && /(?:^|[,.;:!?])\s*$/.test(words.slice(0, person.from));

/** "Simu ya Charles Fungo wa Mto Copper" lies with the customer, whoever else is called so. */
function isContactOf(person: Mention, next: Mention, words: string): boolean {
  return (
    (ASKS_NUMBER.test(words) || speaksFirst(person, words)) &&
    !/\b(?:dereva|driver)\b/i.test(words) &&
    OF_CUSTOMER.test(words.slice(person.to, next.from)) &&
    person.meant.every(({ kind }) => PEOPLE.includes(kind)) &&
    next.meant.every(({ kind }) => kind === 'customer')
  );
}

/** "Petty cash yetu ya Tunduma": of all that the one name may mean, the other tells which. */
function withOneOfThem(mentions: readonly Mention[], words: string): readonly Mention[] {
  const isOneOf = (one: Mention, all: Mention) =>
    one.meant.length < all.meant.length &&
    one.meant.every(({ kind, name }) => all.meant.some((each) => each.kind === kind && each.name === name));
  const isJoined = (one: Mention, all: Mention) =>
    /^\s*(?:,|(?:na|and|au|or|kuliko|than)\b)/i.test(
      words.slice(Math.min(one.to, all.to), Math.max(one.from, all.from)),
    );
  return mentions.filter((all) => !mentions.some((one) => isOneOf(one, all) && !isJoined(one, all)));
}

type Place = Pick<Mention, 'from' | 'to'>;

const RECIPIENTS = [
  // "… kwa Omary Pallangyo, whatsapp"
  /(?<=\b(?:\w*tum(?:a|e|ie|ia)|\w*pelek[a-z]+|send|forward|share)\b.*\s(?:kwa|to)\s+)(?!whats)(?:\p{L}+\s+){0,4}\p{L}+(?=\W+(?:(?:kwa|on|via|by)\s+)?whats\s?app\b)/iu,
  // "Email list ya madeni kwa Elisha"
  /(?<=\b(?:e-?mail|barua pepe|whats\s?app)\b.*\s(?:kwa|to)\s+)(?!whats|e-?mail)(?:\p{L}+\s+){0,2}\p{L}+(?=\W*$)/iu,
  // "… whatsapp kwa Omary Pallangyo", "kwa whatsapp ya Grace"
  /(?<=\bwhats\s?app\s+(?:kwa|to|ya)\s+)(?:\p{L}+\s+){0,4}\p{L}+(?=\W*$)/iu,
];

/** "Email Grace the unpaid orders", "mtumie Grace …" */
const SENDS_TO =
  /^\W*(?:(?:please|tafadhali|naomba|hebu)\W+)?(?:e-?mail|send|forward|(?:u?m|wa)(?:tumi|peleke)e|tuma)\s+(?:(?:kwa|to)\s+)?$/i;

/** What lists hold of those who work here. */
const OF_STAFF: readonly Meaning[] = [
  ...(['staff', 'salaries', 'loans', 'deducted', 'leave', 'licences', 'guarantors', 'contracts', 'advance'] as const),
  ...(['contact', 'call', 'requests', 'tasks', 'activity', 'roles', 'papers', 'monthly', 'nssf'] as const),
];

/**
 * "Tuma za Twiga kwa Omary Pallangyo wa Twiga, whatsapp": whose it is was said before, and who gets it chooses nothing.
 * Of "tuma invoice kwa Twiga, whatsapp", those of Twiga are meant, but none are those of a colleague.
 */
export function recipientIn(
  named: readonly (Place & Partial<Mention>)[],
  words: string,
  says: ReadonlySet<Meaning>,
): readonly Place[] {
  const isOfStaff = OF_STAFF.some((said) => says.has(said));
  const colleagues = named.filter(
    ({ meant = [] }) => !isOfStaff && meant.length > 0 && meant.every(({ kind }) => kind === 'employee'),
  );
  const first = colleagues.filter(({ from }) => SENDS_TO.test(words.slice(0, from)));
  const others = RECIPIENTS.flatMap((form) => {
    const { 0: text = '', index: from = 0 } = form.exec(words) ?? {};
    const isOfOthers = colleagues.some((each) => each.from === from);
    return text && (isOfOthers || named.some(({ to }) => to < from)) ? [{ from, to: from + text.length }] : [];
  });
  return [...first, ...others];
}

/** "Twga Tiles": what was known at once and what was found by its sound are one name. */
export function joinedNames(mentions: readonly Mention[], words: string): readonly Mention[] {
  const all: Mention[] = [];
  for (const next of [...mentions].sort((a, b) => a.from - b.from)) {
    const before = all.at(-1);
    const both = before?.meant.filter(({ kind, name }) =>
      next.meant.some((other) => other.kind === kind && other.name === name),
    );
    if (before && both && both.length > 0 && /^\W*(?:and|na)?\W*$/i.test(words.slice(before.to, next.from))) {
      all[all.length - 1] = { from: before.from, to: next.to, meant: both };
      continue;
    }
    const own = before ? withItsCompany(before, next, words) : [];
    const branch = before && inTownBefore(before, next, words);
    if (branch) all[all.length - 1] = branch;
    else if (before && isContactOf(before, next, words)) all[all.length - 1] = { ...next, from: before.from };
    else if (before && own.length > 0) all[all.length - 1] = { from: before.from, to: next.to, meant: own };
    else all.push(next);
  }
  return withOneOfThem(all, words);
}

/** "Charles Minja", where there are a Charles and a Minja, but nobody who is called both: nobody known is meant. */
export function withoutStrangers(
  mentions: readonly Mention[],
  words: string,
): { readonly names: readonly Mention[]; readonly strangers: readonly string[] } {
  const isPerson = ({ meant }: Mention) => meant.every(({ kind }) => PEOPLE.includes(kind));
  const areOne = (first: Mention | undefined, last: Mention | undefined) =>
    first !== undefined &&
    last !== undefined &&
    /^ $/.test(words.slice(first.to, last.from)) &&
    [first, last].every((name) => isPerson(name) && isPartOfName(name));
  const strangers = mentions.filter(
    (mention, at) => areOne(mention, mentions[at + 1]) || areOne(mentions[at - 1], mention),
  );
  return {
    names: mentions.filter((mention) => !strangers.includes(mention)),
    strangers: strangers.map(({ from, to }) => words.slice(from, to).toLowerCase()),
  };
}
