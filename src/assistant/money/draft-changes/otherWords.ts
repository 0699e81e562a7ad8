import { atStart, literally, tidy } from '@/assistant/language/phrases';
import type { MoneyKind } from '@/assistant/money/moneyKind';
import { PARTY_SORTS, type PartyNames, type PartySort } from '@/assistant/money/names/knownNames';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { mayBePurpose, namesApart, withPurpose } from '@/assistant/reading/words-left/mayBePurpose';
import { endOfPurpose, readNote } from '@/assistant/reading/words-left/readNote';
import { leftOver, namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import { isPolite } from '@/assistant/reading/yes-no/readAnswer';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readCorrection } from './corrections';
import type { Reading } from './moneyReadings';

/** Figures and days need no label, a note would take anything, and verbs say what to do with a name. */
const NO_NAME = atStart(
  'kiasi, amount, tarehe, date, maelezo, note, notes, month, mwezi, tzs, usd, transfer date, expense name, jina la gharama, name it, call it, iitwe, ' +
    'iondoe, ondoa, ongeza, toa, add, remove, include, exclude, magari yote',
);
/** Of labels that say the same, the first is enough. */
const ALIKE = [
  ['kutoka', 'from', 'chanzo'],
  ['kwenda', 'to'],
  ['benk', 'bank', 'akaunti', 'account'],
  ['mmiliki', 'truck owner', 'owner'],
  ['invoice', 'ankara', 'namba'],
].map((labels) => new Set(labels));
const NAMES_SORT: Readonly<Record<string, PartySort>> = { benk: 'account', supplier: 'supplier', mmiliki: 'owner' };

/** "Nuru Tunduma" is a supplier's name: no account is looked for that resembles it. */
function mayName(label: string, name: string, parties: PartyNames): boolean {
  const [sort, said] = [NAMES_SORT[label], name.toLowerCase()];
  if (isParty(said, parties)) return !sort || parties[sort].has(said);
  // Nobody is called "bora": it only stands amid "Chakula Bora Drivers Canteen".
  return ![...parties.supplier].some((each) => each.includes(` ${said} `));
}

const isParty = (name: string, parties: PartyNames) => PARTY_SORTS.some((sort) => parties[sort].has(name));

/** They take any words: only "sio Insurance ni Permit" is tried as one. */
const FREE_LABELS: readonly string[] = ['expense name'];

/** "Kwa matibabu", "for tyres", "kununua spana": whatever stands there may be what the money is for. */
function purposesIn(words: string): readonly string[] {
  const { rest, note } = readNote(words);
  if (note !== null) return [];
  return [
    ...rest.matchAll(
      /\b(?:kwa ajili ya|kwa|ya|za|for)\s+(?=\S)|\s[–—-]\s+(?=[a-z])|\b(?=ku(?!toka\b|pitia\b|elekea\b|mi\b)[a-z]{4,}\b)/gi,
    ),
  ].map(({ 0: joining, index }) => {
    const from = index + joining.length;
    // "Kwa benki ya Pwani" names an account: such a label ends the purpose before it begins.
    const to = endOfPurpose(rest, from - 1);
    const purpose = tidy(rest.slice(from, to));
    return purpose && tidy(`${rest.slice(0, index)} ${rest.slice(to)} maelezo ${purpose}`);
  });
}

const SAYS_MORE =
  /^(?:na|and|plus|au|or|ama|pia|also|kisha|then)\b|\b(?:kutoka|from|kwenda|to|benki?|bank|akaunti|account|supplier|usd|tzs|tsh|dola|dollars?)\b/i;
/** "Jana, mafuta" is a day first. */
const beginsWithDay = (words: string) => dayPlacesIn(words)[0]?.from === 0;
const isMoney = ({ isDoubtful }: NamedAmount) => !isDoubtful;

/** Words that name no amount, no day and none of the order's own parts. */
const saysNoFact = (words: string) =>
  /^\p{L}/u.test(words) &&
  platePlacesIn(words)[0]?.from !== 0 &&
  invoiceRefsIn(words).length === 0 &&
  !SAYS_MORE.test(words) &&
  !beginsWithDay(words) &&
  !readNamedAmounts(words).some(isMoney);

/** "Kwenda Ulinzi, escort ya mzigo mpana": a comma ends the name. */
export function behindComma(words: string): string {
  const { rest, note } = readNote(words);
  const [, order = '', purpose = ''] = /^(.*\S)\s*[,;]\s+(\S[^,;]*)$/s.exec(rest) ?? [];
  return note === null && saysNoFact(purpose) && !isPolite(purpose) ? withPurpose(order, purpose) : '';
}

/** "NMB mafuta ya T 103 DQC": what follows the last name is the note. */
function afterName(words: string, names: ReadonlySet<string>): string {
  const { rest, note } = readNote(words);
  const end = Math.max(0, ...namePlacesIn(rest, names).map(({ to }) => to));
  const purpose = tidy(rest.slice(end));
  return note === null && end > 0 && saysNoFact(purpose) ? withPurpose(rest.slice(0, end), purpose) : '';
}

/** Of "Pendo Tarimo", only the second word is left over where the draft has a Pendo Shirima. */
function nameAround(left: string, words: string, names: ReadonlySet<string>): string {
  const at = words.indexOf(left);
  const whole = namePlacesIn(words, names)
    .filter(({ from, to }) => from <= at && at + left.length <= to)
    .toSorted((a, b) => b.to - b.from - (a.to - a.from))[0];
  return whole ? words.slice(whole.from, whole.to) : left;
}

/** "Kwa CRDB" and "value date 16 Oct" say no purpose: a name and a day have their own places. */
export function notesOthers(
  reworded: string,
  words: string,
  { names, parties }: Pick<OfWords, 'names' | 'parties'>,
): boolean {
  const { note } = readNote(reworded);
  if (note === null || readNote(words).note !== null) return false;
  const isName = (each: ReadonlySet<string>) =>
    namePlacesIn(note, each).some(({ from, to }) => from === 0 && to === note.length);
  return (
    !mayBePurpose(note) ||
    dayPlacesIn(note).length > 0 ||
    namesApart(note, names) ||
    PARTY_SORTS.some((sort) => isName(parties[sort]))
  );
}

/** "Chakula Bora 250000 chakula cha madereva": the note begins behind the amount, though a name has its first word. */
function beforeNote(words: string, left: number, names: ReadonlySet<string>): string {
  const places = [...namePlacesIn(words, names), ...readNamedAmounts(words), ...dayPlacesIn(words)];
  const end = Math.max(0, ...places.flatMap(({ to }) => (to <= left ? to : [])));
  const between = words.slice(end, left);
  const isOfNote = end > 0 && leftOver(between, { result: {}, vocabulary: '' }).length > 0;
  return words.slice(0, isOfNote ? end : left);
}

/** An error quotes the name that wasn't found. */
function quotedIn(error: string, words: string): string | undefined {
  return [...error.matchAll(/"([^"]+)"/g)].map(([, name = '']) => name).find((name) => words.includes(name));
}

/** What the company's records know of the words of a text. */
export interface NamesSaid {
  readonly names: ReadonlySet<string>;
  readonly parties: PartyNames;
  /** Towns that are only told. */
  readonly places: ReadonlySet<string>;
}

export interface OfWords extends NamesSaid {
  readonly mayBeNoted: boolean;
  readonly isDenying: boolean;
}

/** Of the words with which a draft is changed, those behind which somebody may be named. */
function labelsOf(changeWords: readonly string[], isDenying: boolean): readonly string[] {
  const names = changeWords.filter((word) => !NO_NAME.test(word));
  const labels = names.filter((word) => {
    const alike = ALIKE.find((each) => each.has(word));
    return !alike || [...alike].find((each) => names.includes(each)) === word;
  });
  return [...labels, ...(isDenying ? FREE_LABELS.filter((label) => changeWords.includes(label)) : [])];
}

/** What is left at the end of a text, as its note. */
function lastNoted({ turn: { words }, left }: Reading<unknown>, { mayBeNoted, names }: OfWords): string {
  const last = left.at(-1);
  if (!mayBeNoted || !last?.isPlain || !last.text || !words.endsWith(last.text)) return '';
  const before = beforeNote(words, words.length - last.text.length, names);
  return before !== '' && readNote(words).note === null ? withPurpose(before, words.slice(before.length)) : '';
}

/** Names of which it isn't clear whose they are. */
function unclearIn({ turn: { words }, left, found }: Reading<unknown>, { names, places }: OfWords): readonly string[] {
  const unknown = found.errors.flatMap((error) => quotedIn(error, words) ?? []);
  return [...left.map(({ text }) => nameAround(text, words, names)), ...unknown].filter(
    (text) => /\p{L}/u.test(text) && words.includes(text) && !places.has(text),
  );
}

/** The same text with a label before what is left, or with its purpose as the note. */
export function otherWordsFor<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  reading: Reading<Draft>,
  ofWords: OfWords,
): readonly string[] {
  const { words } = reading.turn;
  const { draft } = reading.found;
  const labels = labelsOf(kind.changeWords, ofWords.isDenying);
  const unclear = unclearIn(reading, ofWords);
  const labelled = (base: string) =>
    unclear.flatMap((text) => [
      ...(base === text ? (kind.mayMean?.(draft, text) ?? []) : []),
      ...labels
        .filter((label) => mayName(label, text, ofWords.parties))
        .map((label) =>
          base.replace(new RegExp(`(?:\\b(?:kwa|ya|for|to)\\s+)?${literally(text)}`), `${label} ${text}`),
        ),
    ]);
  const { meant, denied } = readCorrection(words);
  // "300000 kwa PUMA na 200000 kwa Kibaha": with a second amount, nobody knows what belongs to which.
  const isOfOne = !draft.untaken;
  const noteBehind = ofWords.mayBeNoted && isOfOne ? afterName(words, ofWords.names) : '';
  const tried = new Set([
    ...(denied ? [meant] : []),
    ...(isOfOne ? [...purposesIn(words), lastNoted(reading, ofWords)] : []),
    noteBehind,
    ...labelled(words),
    // "Esther Swai 50000 CRDB ada ya shule"
    ...(noteBehind ? labelled(noteBehind) : []),
  ]);
  return [...tried].filter((each) => each && each !== words && !notesOthers(each, words, ofWords));
}
