import { formatWithCents } from '@/core/money/moneyText';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { anywhere, literally } from '../language/phrases';
import { platesIn } from '../reading/readReplyPlate';
import type { Meaning } from '../requests/meanings';
import { readRequest } from '../requests/readRequest';

import { countAsked } from './countQuestions';
import { asksOfLines } from './eachClause';
import { linesAskedFor } from './linesAskedFor';
import { asksOfAllLines, balanceAsked } from './wholeFile';

/** A line of a file that lies open, as far as questions ask for it. */
export interface FileEntry {
  /** The number of an invoice, or what the line says. */
  readonly name: string;
  readonly isNumber?: boolean;
  /** All that stands in it. */
  readonly words?: string;
  readonly day?: string;
  readonly truck?: string;
  /** Below 0 for money that went out. */
  readonly amount?: number;
  readonly currency: string;
  /** Of fuel. */
  readonly litres?: number;
  /** Undefined where nobody has looked. */
  readonly isInBooks?: boolean;
  /** What the books have in its place. */
  readonly inBooks?: string;
}

interface Balances {
  /** Where each line tells what it moved. */
  readonly opening?: string;
  readonly closing: string;
}

export interface OpenFile {
  readonly title: string;
  /** The last reply was about it: "how much came in?" asks for its lines. */
  readonly isSpokenOf?: boolean;
  /** A bank's statement: its lines may name anybody, and tell who has paid. */
  readonly isOfAccount?: true;
  readonly entries: readonly FileEntry[];
  /** Of the account, before and after its lines. */
  readonly balances?: Balances;
  /** What the books have, and the file should. */
  readonly notListed?: readonly Omit<FileEntry, 'isInBooks'>[];
}

const SAYS_FILE = anywhere(
  'statement, faili, file, mistari, mstari, humu, lines, rows, orodha hii, taarifa hii, karatasi hii, this list, this sheet',
);
/** "Statement ya KOPEL" while that of DELTA lies open. */
const WHOSE =
  /\b(?:statement|faili|file)\s+(?:ya|za|of|for)\s+(?!(?:hii|hiyo|mteja|benki?|bank|customer|supplier|leo)\b)([a-z][\w&-]{2,})/i;
/** What only the books know. */
const OF_BOOKS = anywhere(
  'mfumo, mfumoni, vitabu, books, system, deni, madeni, imelipwa, zimelipwa, haijalipwa, hazijalipwa, paid, unpaid',
);
/** What is paid of an invoice, and what is left: its line tells neither. */
const OF_PAYMENT: readonly Meaning[] = ['balance', 'unpaid', 'paid', 'payments', 'received', 'debt', 'owed'];
const OF_LINE = anywhere(
  'lori, gari, truck, tarehe, siku, lini, date, kiasi, amount, shilingi, dola, bei, ngapi, ipo, iko, haipo, imepost, haijapost, posted',
);
const MISSING =
  /\b(?:hawaja\w+|(?:wao|wenyewe) hawana|hawana (?:wao|kwao)|ha(?:i|zi|ya)(?:ja)?lingan\w*|(?:do not|don'?t|doesn'?t) (?:match|agree)|they (?:lack|left out|missed|don'?t|(?:do )?not)|ha(?:zi|i)ja(?:post|wek|rekod|ing)\w*|ha(?:zi|i)po|zisizo(?:kuwa|post\w*)|hatuna|hatuja\w+|tofauti|differen\w+|we (?:lack|don'?t have)|zimebaki|zilizobaki|missing|not posted|zimekosekana)\b/i;
const THERE =
  /\b(?:zi(?:me|li|lizo)post\w*|zi[pk]o|zimewekwa|tayari tu(?:me|li)\w+|already (?:there|in|booked|posted)|posted)\b/i;
/** "Ngapi hazipo kwenye mfumo?" */
const IN_BOOKS = /\b(?:(?:kwenye|katika|in)\s+(?:the\s+|our\s+)?(?:mfumo|vitabu|books|system)|mfumoni)\b/i;
/** "Ipi haipo kwetu", "onyesha tofauti" */
const WHICH =
  /\b(?:ipi|zipi|yapi)\b|^(?:ni|tu)?(?:onyesh|oneshe|show|list)\w*\s+(?:me\s+)?(?:the\s+)?(?:tofauti|differen\w+|missing|ambazo|zisizo\w+|zilizo\w+|zile)\b/i;
const CAME_IN =
  /\b(?:(?:a[ml]e|ka|ali|wa(?:me|li))lipa|\w+tulipa|settle|(?:z?i|ya|li)(?:me|li|na)\w*ingia|mapokezi|deposits|came in|credits)\b/gi;
const WENT_OUT =
  /\b(?:(?:z?i|ya|li)(?:me|li|na)\w*toka|tu(?:me|li)(?:wa)?lipa|wa(?:me|li)lipwa|withdrawals|went out|debits)\b/gi;
/** Said of the lines of a bank's statement: "jumla ya zilizoingia". */
const OF_LINES = anywhere('zilizoingia, zilizotoka');
const LAST_BALANCE = /\b(?:salio|balance)\b/i;
const LARGEST = anywhere('kubwa, kubwa zaidi, largest, biggest, highest');

/** "Zipi hawajaweka?": what stands in the books, and not on their list. */
const THEY_LACK =
  /\bhawaja\w+|\b(?:wao|wenyewe) hawana\b|\bhawana (?:wao|kwao)\b|\b(?:ha(?:zi|i)po|hakuna)\s+(?:kwao|kwenye (?:orodha|list|statement) yao)\b|\bthey\s+(?:lack|left out|missed|(?:don'?t|(?:do )?not) (?:have|list|show))\b/i;
/** "Nani amelipa kubwa hapo?", "which invoices do these payments settle?", while nothing else was spoken of. */
const POINTS = /\b(?:hapo|humo|these|those|them|(?:malipo|pesa|miamala|deposits?) (?:hizi|hizo|haya|hayo))\b/i;
const LISTED = 10;
const MOST_DIFFERENCES = 25;
/** "Does their list agree with ours?" */
const AGREES = /\bdo(?:es)?\b[^.?!]*\b(?:agree|match|tally)\b|\b(?:i|zi|ya)nalingana\b[^.!]*\?/i;
const DIFFERS = /\b(?:tofauti|differ\w*|ha(?:i|zi|ya)(?:ja)?lingan\w*|(?:do not|don'?t|doesn'?t) (?:match|agree))\b/i;

function sumText(entries: readonly FileEntry[]): string {
  const sums = new Map<string, number>();
  for (const { amount = 0, currency } of entries) sums.set(currency, (sums.get(currency) ?? 0) + Math.abs(amount));
  return [...sums].map(([currency, sum]) => `${currency} ${formatWithCents(sum)}`).join(' + ');
}

/** What came in and what went out are no single sum. */
function sidesText(entries: readonly FileEntry[]): string {
  const cameIn = sumText(entries.filter(({ amount = 0 }) => amount >= 0));
  const wentOut = sumText(entries.filter(({ amount = 0 }) => amount < 0));
  return cameIn && wentOut ? `${cameIn}, zilizotoka ${wentOut}` : cameIn || wentOut || '0';
}

/** 1 for what came in, -1 for what went out, 0 for both. */
const sideAsked = (words: string) =>
  Math.sign(Number(words.search(CAME_IN) >= 0) - Number(words.search(WENT_OUT) >= 0));

function entryText({ name, day, truck, amount, currency, litres, isInBooks, inBooks }: FileEntry): string {
  const money = amount === undefined ? '' : `${currency} ${formatWithCents(Math.abs(amount))}`;
  const side = amount !== undefined && amount < 0 ? 'imetoka' : '';
  const isThere = isInBooks ? 'ipo kwenye mfumo' : 'haipo kwenye mfumo';
  const state = inBooks ?? (isInBooks === undefined ? '' : isThere);
  const ofFuel = litres ? `${formatWithCents(litres)} L` : '';
  return [name.slice(0, 60), ofFuel, money, side, truck, day, state].filter(Boolean).join(' · ');
}

function isAbout(words: string, title: string): boolean {
  const whose = WHOSE.exec(words)?.[1]?.toLowerCase() ?? '';
  return SAYS_FILE.test(words) && title.toLowerCase().includes(whose);
}

const numberedIn = (words: string, entries: readonly FileEntry[]) =>
  entries.filter(
    ({ name, isNumber }) => isNumber && new RegExp(`(?<![\\w-])${literally(name)}(?![\\w-])`, 'i').test(words),
  );

/** "HL-0359 imebaki ngapi?" */
function asksWhatIsPaid(words: string, entries: readonly FileEntry[]): boolean {
  if (numberedIn(words, entries).length === 0) return false;
  const { says } = readRequest(words);
  return OF_PAYMENT.some((meaning) => says.has(meaning));
}

/** "QIM dollars zimebaki ngapi?" names what is none of the file's: no lines are left of that, but money. */
function asksForFunds(words: string, title: string): boolean {
  const { says, left, currency } = readRequest(words);
  return says.has('balance') && (currency !== undefined || left.some((word) => !title.toLowerCase().includes(word)));
}

/** The lines that a question names by number or truck. */
function namedIn(words: string, entries: readonly FileEntry[], isOfFile: boolean): readonly FileEntry[] {
  const byNumber = numberedIn(words, entries);
  if (byNumber.length > 0) return OF_LINE.test(words) || isOfFile ? byNumber : [];
  return isOfFile ? entries.filter((entry) => isOfTruck(words, entry)) : [];
}

const isOfTruck = (words: string, { truck = '' }: FileEntry) =>
  platesIn(words).some((plate) => truckPlatesMatch(plate, truck));

/** Lines that a question is about; what several of them come to stands below. */
function listed(head: string, entries: readonly FileEntry[]): string {
  const sum = entries.length > 1 ? [`Jumla: ${sumText(entries)}.`] : [];
  return [head, ...entries.map((entry) => `• ${entryText(entry)}`), ...sum].join('\n');
}

/** How many they are, what they come to, and the first of them. */
function summedUp(where: string, entries: readonly FileEntry[], what = ''): string {
  const litres = entries.reduce((sum, entry) => sum + (entry.litres ?? 0), 0);
  const ofFuel = litres > 0 ? `, lita ${formatWithCents(litres)}` : '';
  return [
    `${where}: mistari ${entries.length}${what && ` ${what}`}${ofFuel}, jumla ${sidesText(entries)}.`,
    ...entries.slice(0, LISTED).map((entry) => `• ${entryText(entry)}`),
    ...(entries.length > LISTED ? [`… na mingine ${entries.length - LISTED}.`] : []),
  ].join('\n');
}

/** "Mlima Steel wamelipa ngapi?": of an account, only what came in. Elsewhere, no line tells who has paid. */
function linesToSum(words: string, entries: readonly FileEntry[], isOfAccount = false): readonly FileEntry[] {
  const side = isOfAccount ? sideAsked(words) : 0;
  const asked = words.replace(POINTS, ' ');
  const named = side === 0 ? asked : asked.replace(CAME_IN, ' ').replace(WENT_OUT, ' ');
  return linesAskedFor(named, entries).filter(({ amount = 0 }) => side === 0 || amount * side > 0);
}

/** "Kopa wamelipa ngapi kwenye statement hii?", where no line has Kopa: what all of them come to is no answer by itself. */
function tellUnseen(words: string, title: string, entries: readonly FileEntry[]): string {
  const text = [title, ...entries.map(({ name, words: more = '' }) => `${name} ${more}`)].join(' ').toLowerCase();
  const unseen = readRequest(words).left.filter((word) => !text.includes(word) && !SAYS_FILE.test(word));
  return unseen.length > 0 ? `Hakuna mstari wenye "${unseen.join(' ')}". Hii ni mistari yote.\n` : '';
}

const tellBalance = (end: 'opening' | 'closing', balances: Balances, title: string) =>
  `Salio la ${end === 'opening' ? 'mwanzo' : 'mwisho'} kwenye ${title}: ${balances[end]}.`;

/** The lines of the state and the side that a question names: "zilizoingia ambazo hazipo kwenye mfumo". */
function linesChosen(words: string, entries: readonly FileEntry[]) {
  const isLacking = MISSING.test(words) || AGREES.test(words);
  const inBooks = isLacking ? false : THERE.test(words) ? true : null;
  const sides = sideAsked(words);
  const meant = entries.filter(
    ({ isInBooks, inBooks: other, amount = 0 }) =>
      (inBooks === null || (isInBooks && !other) === inBooks) && (sides === 0 || amount * sides > 0),
  );
  return { inBooks, sides, meant };
}

/** How file and books differ, or that they don't; null where that isn't asked. */
function tellOfState(words: string, { title, entries, notListed = [] }: OpenFile): string | null {
  const { inBooks, meant } = linesChosen(words, entries);
  const theyLack = THEY_LACK.test(words);
  if (DIFFERS.test(words) || AGREES.test(words) || theyLack) {
    const other = notListed.map((entry) => ({ ...entry, isInBooks: true, inBooks: 'haipo kwenye orodha hii' }));
    const texts = [...(theyLack ? [] : meant), ...other].map((entry) => `• ${entryText(entry)}`);
    const more = texts.length > MOST_DIFFERENCES ? [`… na nyingine ${texts.length - MOST_DIFFERENCES}.`] : [];
    return texts.length === 0
      ? `Kwenye ${title}: hakuna tofauti, mistari yote ${entries.length} ni sawa na mfumo.`
      : [`Tofauti kwenye ${title}: ${texts.length}.`, ...texts.slice(0, MOST_DIFFERENCES), ...more].join('\n');
  }
  if (inBooks !== false || meant.length > 0) return null;
  // The payments of these invoices may be another matter.
  const all = entries.every(({ isNumber }) => isNumber) ? 'invoice zote' : 'mistari yote';
  return `Kwenye ${title}: ${all} ${entries.length} ${all === 'invoice zote' ? 'zipo' : 'ipo'} kwenye mfumo tayari.`;
}

function tellChosen(words: string, { title, entries }: OpenFile): string {
  const { inBooks, sides, meant } = linesChosen(words, entries);
  const [largest] = meant.toSorted((a, b) => Math.abs(b.amount ?? 0) - Math.abs(a.amount ?? 0));
  if (LARGEST.test(words) && largest) return `Kwenye ${title}: ${entryText(largest)}`;
  const what = [
    sides > 0 ? 'zilizoingia' : sides < 0 ? 'zilizotoka' : '',
    inBooks === null ? '' : inBooks ? 'ambazo zipo kwenye mfumo' : 'ambazo hazipo kwenye mfumo',
  ].filter(Boolean);
  return summedUp(`Kwenye ${title}`, meant, what.join(' '));
}

/** Answers a question about the file that lies open from the file itself; null for any other. */
export function tellOfFile(words: string, file: OpenFile): string | null {
  const { title, isSpokenOf, isOfAccount, entries, balances } = file;
  const asksWhetherThere = IN_BOOKS.test(words) && (MISSING.test(words) || THERE.test(words));
  const isOfBooks = OF_BOOKS.test(asksWhetherThere ? words.replace(IN_BOOKS, ' ') : words);
  if (!(asksOfLines(words) || WHICH.test(words)) || isOfBooks) return null;
  const end = isSpokenOf || LAST_BALANCE.test(words) ? balanceAsked(words) : null;
  if (balances && end && balances[end]) return tellBalance(end, balances, title);
  if (asksWhatIsPaid(words, entries)) return null;
  const count = countAsked(words, entries);
  if (count) return listed(`${count.answer}, kwenye ${title}:`, count.counted);
  const isOfFile =
    isAbout(words, title) ||
    (POINTS.test(words) && entries.some((entry) => isOfTruck(words, entry))) ||
    (isOfAccount && OF_LINES.test(words)) ||
    (isSpokenOf === true && (asksOfAllLines(words, isOfAccount) || POINTS.test(words)));
  const summed = isOfFile || isSpokenOf || !isOfAccount ? linesToSum(words, entries, isOfAccount) : [];
  if (summed.length > 0) return summedUp(`Kwenye ${title}`, summed);
  const named = namedIn(words, entries, isOfFile);
  if (named.length > 0) return listed(`Kwenye ${title}:`, named);
  const isAboutState = MISSING.test(words) || AGREES.test(words) || asksWhetherThere;
  if (!isOfFile && (!isAboutState || WHOSE.test(words) || asksForFunds(words, title))) return null;
  if (platesIn(words).length > 0) return `${platesIn(words).join(', ')} haipo kwenye ${title}.`;
  if (balances && LAST_BALANCE.test(words)) return tellBalance('closing', balances, title);
  const unseen = isAboutState ? '' : tellUnseen(words, title, entries);
  return tellOfState(words, file) ?? unseen + tellChosen(words, file);
}
