import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';

import { createStartPhraseRegex, escapeRegExp } from '../language/phrases';
import { buildVerbPattern } from '../reading/buildVerbPattern';
import { canBePurpose, mentionsPartyOrTruck, readPurposeText, withPurpose } from '../reading/canBePurpose';
import { findNameRanges, findUnexplainedWords, type UnexplainedText } from '../reading/findUnexplainedWords';
import { findUnusedClauses } from '../reading/findUnusedClauses';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { readNote } from '../reading/readNote';
import { findDateRanges } from '../reading/readReplyDate';
import type { Turn } from '../turn/turn';
import { readCorrection } from './corrections';
import { knownNames, loadPartyNames, PARTY_TYPES, type PartyNames, type PartyType } from './knownNames';
import type { MoneyConversationConfig, ResolvedDraft } from './moneyConversationConfig';
import { findMonthRanges } from './monthly-expense/months';

/** How one kind of payment understands a text, before anything is asked or shown. */
export interface DraftReading<Draft> {
  /** The wording that was read. It may not be the user's own. */
  readonly turn: Turn;
  readonly merged: Draft;
  readonly found: ResolvedDraft<Draft>;
  readonly left: readonly UnexplainedText[];
}

/** These labels are never tried before an unknown name: they stand for amounts, dates, notes and actions. */
const NO_NAME = createStartPhraseRegex(
  'kiasi, amount, tarehe, date, maelezo, note, notes, month, mwezi, tzs, usd, transfer date, expense name, jina la gharama, ' +
    'iondoe, ondoa, ongeza, toa, add, remove, include, exclude, magari yote',
);
/** Labels that mean the same. Only the first one is tried. */
const ALIKE = [
  ['kutoka', 'from', 'chanzo'],
  ['kwenda', 'to'],
  ['benk', 'bank', 'akaunti', 'account'],
  ['mmiliki', 'truck owner', 'owner'],
  ['invoice', 'ankara', 'namba'],
].map((labels) => new Set(labels));
const NAMES_SORT: Readonly<Record<string, PartyType>> = { benk: 'account', supplier: 'supplier', mmiliki: 'owner' };

/** Is it worth trying a label before a name? "Nuru Tunduma" is a supplier, so it's not tried as an account. */
function mayName(label: string, name: string, parties: PartyNames): boolean {
  const [sort, said] = [NAMES_SORT[label], name.toLowerCase()];
  // "Diesel" and "for tyres" tell what the money is for. They don't mean a company such as Gurudumu Tyres.
  if (readPurposeText(name).split(' ').every(isOrdinaryWord) && !parties.supplier.has(said)) return false;
  return !sort || !isParty(said, parties) || parties[sort].has(said);
}

const isParty = (name: string, parties: PartyNames) => PARTY_TYPES.some((sort) => parties[sort].has(name));

/**
 * Any text fits behind these labels. They are only tried for corrections such as "sio Insurance ni Permit" (not
 * Insurance but Permit).
 */
const FREE_LABELS: readonly string[] = ['expense name'];

const SAYS_MORE =
  /^(?:na|and|plus|au|or|ama|pia|also|kisha|then)\b|\b(?:kutoka|from|kwenda|to|benki?|bank|akaunti|account|supplier|usd|tzs|tsh|dola|dollars?)\b/i;
/**
 * The whole name that a leftover word belongs to. If the draft has Pendo Shirima, only "Tarimo" is left over from
 * "Pendo Tarimo".
 */
function nameAround(left: string, words: string, names: ReadonlySet<string>): string {
  const at = words.indexOf(left);
  const whole = findNameRanges(words, names)
    .filter(({ from, to }) => from <= at && at + left.length <= to)
    .toSorted((a, b) => b.to - b.from - (a.to - a.from))[0];
  return whole ? words.slice(whole.from, whole.to) : left;
}

/**
 * Does the new wording have a name or a date as its note? "Kwa CRDB" (for CRDB) and "value date 16 Oct" are no purpose.
 */
function notesOthers(reworded: string, words: string, { names, parties }: Pick<OfWords, 'names' | 'parties'>): boolean {
  const { note } = readNote(reworded);
  if (note === null || readNote(words).note !== null) return false;
  const isName = (each: ReadonlySet<string>) =>
    findNameRanges(note, each).some(({ from, to }) => from === 0 && to === note.length);
  return (
    !canBePurpose(note) ||
    findDateRanges(note).length > 0 ||
    mentionsPartyOrTruck(note, names) ||
    PARTY_TYPES.some((sort) => isName(parties[sort]))
  );
}

/** Makes a note of the words after the last name, amount or date: "mafuta" (fuel) in "NMB mafuta". */
function withEndNoted(words: string, names: ReadonlySet<string>): string {
  const amounts = readMentionedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const places = [...findNameRanges(words, names), ...amounts, ...findMonthRanges(words), ...findDateRanges(words)];
  const end = Math.max(0, ...places.map(({ to }) => to));
  const said = words.slice(end).trim();
  const isNote = end > 0 && /^\p{L}/u.test(said) && !SAYS_MORE.test(said) && readNote(words).note === null;
  return isNote ? withPurpose(words.slice(0, end), said) : '';
}

/** The unknown name that an error quotes. */
function quotedIn(error: string, words: string): string | undefined {
  return [...error.matchAll(/"([^"]+)"/g)].map(([, name = '']) => name).find((name) => words.includes(name));
}

/** Does the error quote a name from this text? Small words may be missing: "lunch ofisi" for "lunch ya ofisi". */
function isAboutName(error: string, words: string): boolean {
  const said = new Set(words.toLowerCase().split(/[^\p{L}\d]+/u));
  return [...error.matchAll(/"([^"]+)"/g)].some(([, name = '']) =>
    name
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .every((word) => said.has(word)),
  );
}

/** "Gurudumu" ni supplier gani? (which supplier is "Gurudumu"?) */
export const isAmbiguousNameError = (error: string) => /^".+" ni .+ gani\?/.test(error);

const NOTES: readonly string[] = ['description', 'notes', 'note', 'expenseName'];

/** The fields that say what the money is for. */
export const readNoteFields = (draft: JsonRecord) =>
  Object.fromEntries(Object.entries(draft).filter(([field, value]) => NOTES.includes(field) && value));

/** Are two drafts the same, apart from what the money is for? */
export function isSameExceptNotes(one: JsonRecord, other: JsonRecord): boolean {
  const withoutNotes = (draft: JsonRecord) =>
    Object.fromEntries(Object.entries(draft).filter(([field]) => !NOTES.includes(field)));
  return isSameData(withoutNotes(one), withoutNotes(other));
}

/** Leaves out notes from before the reply. "Gurudumu" in a slip's note doesn't explain "Gurudumu" in the reply. */
function withoutNotesOf(open: JsonRecord | null, draft: JsonRecord, words: string): JsonRecord {
  if (!open || readNote(words).note !== null) return draft;
  return Object.fromEntries(
    Object.entries(draft).filter(([field, value]) => !NOTES.includes(field) || value !== open[field]),
  );
}

interface OfWords {
  readonly mayBeNoted: boolean;
  readonly isDenying: boolean;
  readonly names: ReadonlySet<string>;
  readonly parties: PartyNames;
}

const MOST_READINGS = 24;
/** With more words left over, the text is probably a pasted table. Then no other wording is tried. */
const MOST_LEFT = 12;
const MOST_FAULTS = 40;

export interface MoneyTextReader<Draft> {
  /** False if the text has only filler words. */
  says(words: string): boolean;
  /** The words that the draft doesn't explain. */
  leaves(words: string, draft: Draft): readonly UnexplainedText[];
  /** The clauses of a message that the draft ignores. `order` is the part that the draft was read from. */
  passesOver(message: string, order: string, draft: Draft): readonly UnexplainedText[];
  /**
   * Reads a text as it stands (`first`), and in other wordings. `good` has the readings that leave no word over, one
   * for each meaning. `clean` leaves no word over either, but `isMeant` rejects it. `nearly` lacks only an unknown
   * name.
   */
  readWell(
    open: Draft | null,
    turn: Turn,
    isMeant: (reading: DraftReading<Draft>, first: DraftReading<Draft>) => boolean,
    isDenying?: boolean,
  ): Promise<{
    readonly first: DraftReading<Draft> | null;
    readonly good: readonly DraftReading<Draft>[];
    readonly clean?: DraftReading<Draft>;
    readonly nearly?: DraftReading<Draft>;
  }>;
}

/** How one kind of payment understands orders and replies. Reading never changes or checks anything in the books. */
export function createMoneyTextReader<Draft extends JsonRecord>(
  kind: MoneyConversationConfig<Draft>,
): MoneyTextReader<Draft> {
  const vocabulary = [kind.vocabulary ?? '', ...kind.changeWords, ...(kind.loneWords ?? [])].join(', ');
  const verbs = kind.verbs ? new RegExp(`^${buildVerbPattern(kind.verbs)}$`, 'i') : undefined;
  const names = kind.changeWords.filter((word) => !NO_NAME.test(word));
  const labels = names.filter((word) => {
    const alike = ALIKE.find((each) => each.has(word));
    return !alike || [...alike].find((each) => names.includes(each)) === word;
  });

  /** Null if the text isn't meant for this kind. */
  async function read(open: Draft | null, turn: Turn): Promise<DraftReading<Draft> | null> {
    const merged = open ? kind.merge(open, turn) : kind.start(turn);
    const found = await kind.resolve(merged, turn);
    if (!found) return null;
    const said = kind.besides?.(turn.typedText, found.draft) ?? turn.typedText;
    const explanation = { result: withoutNotesOf(open, found.draft, turn.typedText), vocabulary, verbs };
    // The names are needed only if words are left over.
    const isAllTaken = findUnexplainedWords(said, explanation).length === 0;
    const names = isAllTaken ? undefined : await knownNames(turn);
    return { turn, merged, found, left: isAllTaken ? [] : findUnexplainedWords(said, { ...explanation, names }) };
  }

  const faultsOf = ({ found, left }: DraftReading<Draft>) =>
    2 * found.errors.length + left.reduce((sum, { text }) => sum + text.split(' ').length, 0);
  const isClean = ({ found, left }: DraftReading<Draft>) => found.errors.length === 0 && left.length === 0;
  /**
   * Is an unknown or ambiguous name the only problem? No other wording can solve it, so we ask for the name and take
   * the rest.
   */
  const onlyLacksName = ({ found, left }: DraftReading<Draft>, first: DraftReading<Draft>) =>
    found.errors.length > 0 &&
    found.errors.every((error) => first.found.errors.includes(error)) &&
    left.every(({ text }) => found.errors.some((error) => error.includes(`"${text}"`)));

  /** Other wordings of a text: with labels before the leftover words, or with its end as the note. */
  function otherWords(
    { turn, left, found }: DraftReading<Draft>,
    { mayBeNoted, isDenying, names, parties }: OfWords,
  ): readonly string[] {
    const { typedText } = turn;
    const unknown = found.errors.flatMap((error) => quotedIn(error, typedText) ?? []);
    const unclear = [...left.map(({ text }) => nameAround(text, typedText, names)), ...unknown].filter(
      (text) => /\p{L}/u.test(text) && typedText.includes(text),
    );
    const free = isDenying ? FREE_LABELS.filter((label) => kind.changeWords.includes(label)) : [];
    const tried = [...labels, ...free];
    const labelled = (base: string) =>
      unclear.flatMap((text) => [
        ...(base === text ? (kind.mayMean?.(found.draft, text) ?? []) : []),
        ...tried
          .filter((label) => mayName(label, text, parties))
          .map((label) =>
            base.replace(new RegExp(`(?:\\b(?:kwa|ya|for|to)\\s+)?${escapeRegExp(text)}`), `${label} ${text}`),
          ),
      ]);
    const { meant, denied } = readCorrection(typedText);
    // With two amounts, we can't tell which name belongs to which.
    const isOfOne = !found.draft.untaken;
    const noted = mayBeNoted && isOfOne ? withEndNoted(typedText, names) : '';
    return [
      // "Esther Swai 50000 CRDB ada ya shule" (school fees) needs labels and a note.
      ...new Set([...(denied ? [meant] : []), noted, ...labelled(typedText), ...(noted ? labelled(noted) : [])]),
    ].flatMap((each) => (each && each !== typedText && !notesOthers(each, typedText, { names, parties }) ? each : []));
  }

  const isRefused = ({ turn, found }: DraftReading<Draft>) =>
    found.errors.some((error) => !isAboutName(error, turn.typedText));

  return {
    says: (words) => findUnexplainedWords(words, { result: {}, vocabulary: '' }).length > 0,
    leaves: (words, result) => findUnexplainedWords(words, { result, vocabulary: '' }),
    passesOver: (message, order, draft) =>
      findUnusedClauses(message, (clause) =>
        order.includes(clause) ? [] : findUnexplainedWords(clause, { result: { ...draft, order }, vocabulary, verbs }),
      ),
    async readWell(open, turn, isMeant, isDenying = false) {
      const known = async () => ({ names: await knownNames(turn), parties: await loadPartyNames(turn) });
      const first = await read(open, turn);
      // In a new order, an error about anything but its names is final. In an open draft, it may be about an earlier
      // message.
      const isTable = first && (first.left.length > MOST_LEFT || faultsOf(first) > MOST_FAULTS);
      if (!first || isTable || (open === null && isRefused(first))) return { first, good: [] };
      if (isClean(first) && isMeant(first, first)) return { first, good: [first] };
      const good: DraftReading<Draft>[] = [];
      const asking: DraftReading<Draft>[] = [];
      let clean: DraftReading<Draft> | undefined;
      const lists = await known();
      const tried = new Set([turn.typedText]);
      const add = (reading: DraftReading<Draft>) => {
        const isKnown = good.some((each) => isSameData(each.found.draft, reading.found.draft));
        if (!isClean(reading) || isKnown) return;
        if (isMeant(reading, first)) good.push(reading);
        else clean ??= reading;
      };
      /** Needs two rounds if one leftover word is the purpose and another one a name. */
      const tryOthers = async (from: DraftReading<Draft>): Promise<readonly DraftReading<Draft>[]> => {
        const better: DraftReading<Draft>[] = [];
        for (const words of otherWords(from, {
          mayBeNoted: open === null && from === first,
          isDenying,
          ...lists,
        })) {
          if (tried.has(words) || tried.size > MOST_READINGS) continue;
          tried.add(words);
          const other = await read(open, { ...turn, typedText: words, normalizedText: words });
          if (other) add(other);
          if (other && open === null && onlyLacksName(other, first) && isMeant(other, first)) asking.push(other);
          if (other && faultsOf(other) < faultsOf(from)) better.push(other);
        }
        return better;
      };
      const better = await tryOthers(first);
      const nearest = good.length > 0 ? [] : [...better].sort((a, b) => faultsOf(a) - faultsOf(b));
      for (const each of nearest) if (good.length === 0) await tryOthers(each);
      const [nearly] = asking;
      const isWhich = nearly?.found.errors.every(isAmbiguousNameError) === true;
      return { first, good: nearly && isWhich && good.length === 0 ? [nearly] : good, clean, nearly };
    },
  };
}
