import { isTown } from '@/assistant/answers/logistics/places';
import type { MoneyKind, Resolved } from '@/assistant/money/moneyKind';
import { knownNames, partyNames } from '@/assistant/money/names/knownNames';
import { readOrderInPieces } from '@/assistant/money/order-frame/readOrder';
import { verbForms } from '@/assistant/reading/verbStems';
import { clausesLeftOut } from '@/assistant/reading/words-left/clausesLeftOut';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { type LeftWords, leftOver } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { behindComma, type NamesSaid, notesOthers, otherWordsFor } from './otherWords';

/** What a kind of money makes of a text, before anything is asked or shown. */
export interface Reading<Draft> {
  /** Perhaps in other words than the user's. */
  readonly turn: Turn;
  readonly merged: Draft;
  readonly found: Resolved<Draft>;
  readonly left: readonly LeftWords[];
}

/** Is an error about a name of the text? It may quote only what was looked for: "lunch ofisi" of "lunch ya ofisi". */
function isAboutName(error: string, words: string): boolean {
  const said = new Set(words.toLowerCase().split(/[^\p{L}\d]+/u));
  return [...error.matchAll(/"([^"]+)"/g)].some(([, name = '']) =>
    name
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .every((word) => said.has(word)),
  );
}

/** "Gurudumu" ni supplier gani? Wapo 2 … */
export const asksWhich = (error: string) => /^".+" ni .+ gani\?/.test(error);

const NOTES: readonly string[] = ['description', 'notes', 'note', 'expenseName'];

/** What a draft says of what it is for. */
export const notesIn = (draft: JsonRecord) =>
  Object.fromEntries(Object.entries(draft).filter(([field, value]) => NOTES.includes(field) && value));

/** What is booked of a draft: it also keeps how its values were found. */
const bookedOf = (draft: JsonRecord) =>
  Object.entries(draft).filter(([, value]) => typeof value !== 'boolean' && value !== undefined);

export const booksSame = (one: JsonRecord, other: JsonRecord) =>
  isSameData(Object.fromEntries(bookedOf(one)), Object.fromEntries(bookedOf(other)));

/** Do two drafts book the same, but for what it is for? */
export function isSameButNotes(one: JsonRecord, other: JsonRecord): boolean {
  const withoutNotes = (draft: JsonRecord) =>
    Object.fromEntries(bookedOf(draft).filter(([field]) => !NOTES.includes(field)));
  return isSameData(withoutNotes(one), withoutNotes(other));
}

/** What a slip has noted before explains no word of a reply: "Gurudumu" may stand there, and be the supplier. */
function withoutNotesOf(open: JsonRecord | null, draft: JsonRecord, words: string): JsonRecord {
  if (!open || readNote(words).note !== null) return draft;
  return Object.fromEntries(
    Object.entries(draft).filter(([field, value]) => !NOTES.includes(field) || value !== open[field]),
  );
}

const MOST_READINGS = 24;

/** "Gari iko Tunduma" only tells where it is, though somebody is called so. */
async function placesTold(turn: Turn): Promise<ReadonlySet<string>> {
  const { words, pieces } = await readOrderInPieces(turn, turn.words).catch(() => ({ words: '', pieces: [] }));
  return new Set(
    pieces.flatMap(({ is, from, to }) => {
      const text = words.slice(from, to);
      return is === 'plain' && isTown(text) ? text : [];
    }),
  );
}

export interface Readings<Draft> {
  /** Has the text more than words that say nothing? */
  says(words: string): boolean;
  /** What a draft doesn't hold of some words. */
  leaves(words: string, draft: Draft): readonly LeftWords[];
  /** Has a text nothing but words of the draft, its labels and what it is called? */
  knows(words: string, draft: Draft): boolean;
  /** The clauses of a message that its draft has passed over. `order` are the words that it was read from. */
  passesOver(message: string, order: string, draft: Draft): readonly LeftWords[];
  /**
   * The text as it stands, and the readings that leave nothing over, each with another result: that same one, or else
   * some in other words. `clean` is one that leaves nothing either, and isn't meant; `nearly` lacks only a name that
   * isn't known.
   */
  readWell(
    open: Draft | null,
    turn: Turn,
    isMeant: (reading: Reading<Draft>, first: Reading<Draft>) => boolean,
    isDenying?: boolean,
  ): Promise<{
    readonly first: Reading<Draft> | null;
    readonly good: readonly Reading<Draft>[];
    readonly clean?: Reading<Draft>;
    readonly nearly?: Reading<Draft>;
  }>;
}

/** A text that is to be read, and which readings of it count. */
interface Search<Draft extends JsonRecord> {
  readonly kind: MoneyKind<Draft>;
  readonly open: Draft | null;
  readonly turn: Turn;
  readonly isDenying: boolean;
  isMeant(reading: Reading<Draft>, first: Reading<Draft>): boolean;
  /** Null where the text is meant for somebody else. */
  read(turn: Turn): Promise<Reading<Draft> | null>;
}

type Found<Draft> = Awaited<ReturnType<Readings<Draft>['readWell']>>;

const faultsOf = ({ found, left }: Reading<unknown>) =>
  2 * found.errors.length + left.reduce((sum, { text }) => sum + text.split(' ').length, 0);
const isClean = ({ found, left }: Reading<unknown>) => found.errors.length === 0 && left.length === 0;
const isRefused = ({ turn, found }: Reading<unknown>) => found.errors.some((error) => !isAboutName(error, turn.words));

/** A name that isn't known, or may mean several, is asked about in any words: all others are taken all the same. */
const onlyLacksName = ({ found, left }: Reading<unknown>, first: Reading<unknown>) =>
  found.errors.length > 0 &&
  found.errors.every((error) => first.found.errors.includes(error)) &&
  left.every(({ text }) => found.errors.some((error) => error.includes(`"${text}"`)));

const namesSaidIn = async (turn: Turn): Promise<NamesSaid> => ({
  names: await knownNames(turn),
  parties: await partyNames(turn),
  places: await placesTold(turn),
});

/** "Kwenda Ulinzi, escort ya mzigo mpana": an order with what stands behind its comma as the note. */
async function readAsNoted<Draft extends JsonRecord>({
  open,
  turn,
  read,
}: Search<Draft>): Promise<Reading<Draft> | null> {
  const noted = open === null ? behindComma(turn.words) : '';
  if (!noted || notesOthers(noted, turn.words, await namesSaidIn(turn))) return null;
  return read({ ...turn, words: noted, text: noted });
}

/** Reads a text in other words until one of them leaves nothing over. */
async function readInOtherWords<Draft extends JsonRecord>(
  first: Reading<Draft>,
  search: Search<Draft>,
): Promise<Found<Draft>> {
  const { kind, open, turn, isDenying, isMeant, read } = search;
  const namesSaid = await namesSaidIn(turn);
  const good: Reading<Draft>[] = [];
  const tried = new Set([turn.words]);
  let clean: Reading<Draft> | undefined;
  let nearly: Reading<Draft> | undefined;

  function add(reading: Reading<Draft>): void {
    const isKnown = good.some((each) => isSameData(each.found.draft, reading.found.draft));
    if (isClean(reading) && !isKnown) {
      if (isMeant(reading, first)) good.push(reading);
      else clean ??= reading;
    }
    if (open === null && onlyLacksName(reading, first) && isMeant(reading, first)) nearly ??= reading;
  }

  /** Returns those that are better than the one from which they come. */
  async function tryOthers(from: Reading<Draft>): Promise<readonly Reading<Draft>[]> {
    const better: Reading<Draft>[] = [];
    const mayBeNoted = open === null && from === first;
    for (const words of otherWordsFor(kind, from, { ...namesSaid, mayBeNoted, isDenying })) {
      if (tried.has(words) || tried.size > MOST_READINGS) continue;
      tried.add(words);
      const other = await read({ ...turn, words, text: words });
      if (!other) continue;
      add(other);
      if (faultsOf(other) < faultsOf(from)) better.push(other);
    }
    return better;
  }

  const better = await tryOthers(first);
  // Of two words that are left, one may be the purpose and the other a name.
  const nearest = good.length > 0 ? [] : better.toSorted((a, b) => faultsOf(a) - faultsOf(b));
  for (const each of nearest) if (good.length === 0) await tryOthers(each);
  const isWhich = nearly?.found.errors.every(asksWhich) === true;
  return { first, good: nearly && isWhich && good.length === 0 ? [nearly] : good, clean, nearly };
}

async function readWell<Draft extends JsonRecord>(search: Search<Draft>): Promise<Found<Draft>> {
  const { open, turn, isMeant, read } = search;
  const asNoted = await readAsNoted(search);
  if (asNoted && isClean(asNoted) && isMeant(asNoted, asNoted)) return { first: asNoted, good: [asNoted] };
  const first = await read(turn);
  // While a draft is open, the error may be about a name that was said before.
  if (!first || (open === null && isRefused(first))) return { first, good: [] };
  if (isClean(first) && isMeant(first, first)) return { first, good: [first] };
  return readInOtherWords(first, search);
}

/** How a kind of money understands orders and replies. It writes nothing, and asks for no funds. */
export function readingsOf<Draft extends JsonRecord>(kind: MoneyKind<Draft>): Readings<Draft> {
  const vocabulary = [kind.vocabulary ?? '', ...kind.changeWords, ...(kind.loneWords ?? [])].join(', ');
  // "Wamelipa zote" may be more than the summary has.
  const ownWords = [kind.action.replaceAll('_', ', '), ...kind.changeWords].join(', ');
  const verbs = kind.verbs ? new RegExp(`^${verbForms(kind.verbs)}$`, 'i') : undefined;

  async function read(open: Draft | null, turn: Turn): Promise<Reading<Draft> | null> {
    const merged = open ? kind.merge(open, turn) : kind.start(turn);
    const found = await kind.resolve(merged, turn);
    if (!found) return null;
    const said = kind.besides?.(turn.words, found.draft) ?? turn.words;
    const explanation = { result: withoutNotesOf(open, found.draft, turn.words), vocabulary, verbs };
    // Only a word that is left, or stands in a note, may be somebody's name.
    const isAllTaken = leftOver(said, explanation).length === 0;
    const names = isAllTaken ? undefined : await knownNames(turn);
    return { turn, merged, found, left: isAllTaken ? [] : leftOver(said, { ...explanation, names }) };
  }

  return {
    says: (words) => leftOver(words, { result: {}, vocabulary: '' }).length > 0,
    leaves: (words, result) => leftOver(words, { result, vocabulary: '' }),
    knows: (words, result) => leftOver(words, { result, vocabulary: ownWords, verbs, names: new Set() }).length === 0,
    passesOver: (message, order, draft) =>
      clausesLeftOut(message, (clause) =>
        order.includes(clause) ? [] : leftOver(clause, { result: { ...draft, order }, vocabulary, verbs }),
      ),
    readWell: (open, turn, isMeant, isDenying = false) =>
      readWell({ kind, open, turn, isMeant, isDenying, read: (said) => read(open, said) }),
  };
}
