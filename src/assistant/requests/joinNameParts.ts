/*
 * Corrects the list of names found in a message by looking at the text between neighbours.
 * Mentions carry offsets into `words`, with `to` exclusive. One pass merges mentions that belong
 * to one name, the other takes out pairs that name an unknown person. The latter compares
 * neighbours in the list, so it needs them in text order, as the former returns them.
 */
import type { NamedEntity, NameKind, NameMention } from '@/records/matching/mentions';

/** "Collections ya QIM" (QIM's collections account): of all accounts called "collections", the one of that company. */
function withItsCompany(account: NameMention, next: NameMention, words: string): readonly NamedEntity[] {
  // In "Collections ya QIM" the owner is "qim", so "QIM Collections" stays. The space after the
  // owner keeps out names that merely begin with the same letters.
  const owner = words.slice(next.from, next.to).toLowerCase();
  const isBeside = /^\s*(?:ya|za|of)\s*$/i.test(words.slice(account.to, next.from));
  return isBeside
    ? account.meant.filter(({ kind, name }) => kind === 'bank' && name.toLowerCase().startsWith(`${owner} `))
    : [];
}

/** Joins the parts of one name, such as the misspelt "Twga" and "Tiles". */
export function joinNameParts(mentions: readonly NameMention[], words: string): readonly NameMention[] {
  const all: NameMention[] = [];
  // Sorts a copy, since the caller's list must stay as it is.
  for (const next of [...mentions].sort((a, b) => a.from - b.from)) {
    const before = all.at(-1);
    // What both mentions could mean; an empty result keeps them apart.
    const both = before?.meant.filter(({ kind, name }) =>
      next.meant.some((other) => other.kind === kind && other.name === name),
    );
    if (before && both && both.length > 0 && /^\W*(?:and|na)?\W*$/i.test(words.slice(before.to, next.from))) {
      // Replaces the last entry, so a third part can join the merged name.
      all[all.length - 1] = { from: before.from, to: next.to, meant: both };
      continue;
    }
    const own = before ? withItsCompany(before, next, words) : [];
    if (before && own.length > 0) all[all.length - 1] = { from: before.from, to: next.to, meant: own };
    else all.push(next);
  }
  return all;
}

const PEOPLE: readonly NameKind[] = ['owner', 'driver', 'employee'];

/** "Charles Minja" is a stranger if we only know some other Charles and some other Minja. */
export function separateUnknownPeople(
  mentions: readonly NameMention[],
  words: string,
): { readonly names: readonly NameMention[]; readonly strangers: readonly string[] } {
  const isPerson = ({ meant }: NameMention) => meant.every(({ kind }) => PEOPLE.includes(kind));
  // "Charles" has 7 letters, fewer than any full name it could mean; a name said in full is no
  // part.
  const isPart = ({ from, to, meant }: NameMention) => meant.every(({ name }) => name.length > to - from);
  const areOne = (first: NameMention | undefined, last: NameMention | undefined) =>
    first !== undefined &&
    last !== undefined &&
    /^ $/.test(words.slice(first.to, last.from)) &&
    [first, last].every((name) => isPerson(name) && isPart(name));
  // Checks both neighbours, so both halves of a pair are taken out.
  const strangers = mentions.filter(
    (mention, at) => areOne(mention, mentions[at + 1]) || areOne(mentions[at - 1], mention),
  );
  return {
    names: mentions.filter((mention) => !strangers.includes(mention)),
    strangers: strangers.map(({ from, to }) => words.slice(from, to).toLowerCase()),
  };
}
