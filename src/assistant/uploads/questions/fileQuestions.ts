import { anywhere, literally } from '@/assistant/language/phrases';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Meaning } from '@/assistant/requests/meanings';
import { readRequest } from '@/assistant/requests/readRequest';
import { currencyGroupsIn } from '@/assistant/uploads/which-line/currencyGroup';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { withTrucksOfFile } from '@/assistant/uploads/which-line/trucksByPart';
import { currenciesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { tellTimes } from './accountQuestions';
import { asksWhetherBooked, comparisonAsked, wantsToHear } from './comparedWithBooks';
import { entryText, type FileEntry, listed, summedUp } from './fileEntries';
import { asksWhatTheyLack } from './leftOffTheirList';
import { ASKS_SUM, isBesideNames, linesAskedFor, ordersSum } from './linesAskedFor';
import { countAsked, linesLacking } from './linesChosen';
import { tellRanked } from './rankAsked';
import { linesOfDay, linesSummedUp, meansAllLines } from './sumAsked';
import { asksOfAllLines, balanceAsked } from './wholeFileAsked';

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
  /** A customer's own: the books know what is open of an invoice, and so may the list. */
  readonly listsInvoices?: true;
  readonly entries: readonly FileEntry[];
  /** Of the account, before and after its lines. */
  readonly balances?: Balances;
  /** What the books have, and the file should. */
  readonly notListed?: readonly Omit<FileEntry, 'isInBooks'>[];
}

const SAYS_FILE = new RegExp(
  wrapped`
    \b(?:
      statement|faili|file|mistari|mstari|humu|lines|rows|safu|columns?|own list|(?:orodha|list|taarifa|karatasi|sheet) (?:hii|hiyo|yao)|
      (?:hii|hiyo|this|that|their) (?:orodha|list|taarifa|karatasi|sheet)|
      (?:bill|bili|paper|invoice|ankara|risiti|receipt) (?:hii|hiyo)|
      (?:hii|hiyo|this) (?:bill|bili|paper|invoice|ankara|risiti|receipt)
    )\b
  `,
  'i',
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
const OF_DEBT: readonly Meaning[] = ['balance', 'unpaid', 'debt', 'owed'];
const OF_LINE = anywhere(
  'lori, gari, truck, tarehe, siku, lini, date, kiasi, amount, shilingi, dola, bei, ngapi, ipo, iko, haipo, imepost, haijapost, posted',
);
const MISSING = new RegExp(
  wrapped`
    \b(?:
      hawaja\w+|(?:wao|wenyewe) hawana|hawana (?:wao|kwao)|ha(?:i|zi|ya)(?:ja)?lingan\w*|
      (?:do not|don'?t|doesn'?t) (?:match|agree)|they (?:lack|left out|missed|don'?t|(?:do )?not)|
      ha(?:zi|i)ja(?:post|wek|rekod|ing)\w*|ha(?:zi|i)po|zisizo(?:kuwa|post\w*)|hatuna|hatuja\w+|tofauti|
      differen\w+|we (?:lack|don'?t have)|zimebaki|zilizobaki|missing|not posted|zimekosekana
    )\b
  `,
  'i',
);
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
  /\b(?:(?:z?i|ya|li)(?:me|li|na)\w*toka|tu(?:me|li)(?:wa)?lipa|(?:wa|a)(?:me|li)lipwa|withdrawals|went out|debits)\b/gi;
/** Said of the lines of a bank's statement: "jumla ya zilizoingia". */
const OF_LINES = anywhere('zilizoingia, zilizotoka');
const LAST_BALANCE = /\b(?:salio|balance)\b/i;
const LARGEST = anywhere('kubwa, kubwa zaidi, largest, biggest, highest');

/** "Nani amelipa kubwa hapo?", "which invoices do these payments settle?", while nothing else was spoken of. */
const POINTS =
  /\b(?:hapo|hapa|humo|here|these|those|them|(?:malipo|pesa|miamala|deposits?) (?:hizi|hizo|haya|hayo))\b/i;
const MOST_DIFFERENCES = 25;
/** "Does their list agree with ours?" */
const AGREES = /\bdo(?:es)?\b[^.?!]*\b(?:agree|match|tally)\b|\b(?:i|zi|ya)nalingana\b[^.!]*\?/i;
const DIFFERS = /\b(?:tofauti|differ\w*|ha(?:i|zi|ya)(?:ja)?lingan\w*|(?:do not|don'?t|doesn'?t) (?:match|agree))\b/i;

/** "Kati ya hiyo 410,500": what all lines come to */
function namesSum(words: string, entries: readonly FileEntry[]): boolean {
  const sum = entries.reduce((left, { amount = 0 }) => left + amount, 0);
  return readNamedAmounts(words).some(({ value }) => value !== null && value === sum);
}

/** 1 for what came in, -1 for what went out, 0 for both. */
const sideAsked = (words: string) =>
  Math.sign(Number(words.search(CAME_IN) >= 0) - Number(words.search(WENT_OUT) >= 0));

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

const LINE_NUMBER = /\b(?:mstari|line|row)\s+(\d{1,3})\b/gi;
/** The lines that a question names by number or truck. */
function namedIn(words: string, entries: readonly FileEntry[], isOfFile: boolean): readonly FileEntry[] {
  const numbers = [...words.matchAll(LINE_NUMBER)].map(([, number]) => Number(number));
  const ofLines = entries.filter(({ line }) => line !== undefined && numbers.includes(line));
  if (ofLines.length > 0) return ofLines;
  const byNumber = numberedIn(words, entries);
  if (byNumber.length > 0) return OF_LINE.test(words) || isOfFile ? byNumber : [];
  return isOfFile ? entries.filter((entry) => isOfTruck(words, entry)) : [];
}

const isOfTruck = (words: string, { truck = '', trailer = '' }: FileEntry) =>
  platesIn(words).some((plate) => truckPlatesMatch(plate, truck) || truckPlatesMatch(plate, trailer));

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
  const unseen = readRequest(words).left.filter(
    (word) => !/^\d+$/.test(word) && !text.includes(word) && !SAYS_FILE.test(word) && !isBesideNames(word),
  );
  return unseen.length > 0 ? `Hakuna mstari wenye "${unseen.join(' ')}". Hii ni mistari yote.\n` : '';
}

/** "Zainabu nilimtumia 240 sio 270? Angalia file inasemaje": the lines that have what is left of a question about the file */
function linesCalled(words: string, title: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  const own = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
  const has = ({ name, words: more = '' }: FileEntry, word: string) => own(`${name} ${more}`).includes(word);
  const names = readRequest(words).left.filter(
    (word) => /\p{L}{3}/u.test(word) && !own(title).includes(word) && entries.some((entry) => has(entry, word)),
  );
  return names.length > 0 ? entries.filter((entry) => names.every((word) => has(entry, word))) : [];
}

const ASKS_OWED =
  /\b(?:wa|a|tu)(?:me|na|li)?(?:tu)?(?:baki\w*|dai(?:wa)?)\b|\bha(?:wa|i|zi|ki|ya|li)?ja(?:tu)?lipw?a\b|\b(?:not paid|unpaid|outstanding)\b/i;
const ASKS_PAID = /\b(?:wa|a)(?:me|li)(?:sha)?(?:tu)?lipa\b|\b(?:they|have|has) (?:they )?paid\b/i;

/** "Kwa hii list wamebakiza dola ngapi?": by the list itself, which may lack what the books have, and have what they lack. */
function tellSettled(words: string, title: string, entries: readonly FileEntry[]): string | null {
  const { says } = readRequest(words);
  const isOwed = ASKS_OWED.test(words) || OF_DEBT.some((meaning) => says.has(meaning));
  if (!isOwed && !ASKS_PAID.test(words)) return null;
  const parts = entries.flatMap((entry) => {
    const { amount = 0, owed } = entry;
    const part = isOwed ? owed : amount - (owed ?? amount);
    return part ? { ...entry, amount: part } : [];
  });
  const currencies = currenciesIn(words);
  const named = namedIn(words, parts, true);
  const meant = (named.length > 0 ? named : parts).filter(
    ({ currency }) => currencies.length === 0 || currencies.some((each) => each === currency),
  );
  return meant.length > 0 ? summedUp(`Kwenye ${title}`, meant, isOwed ? 'ambayo haijalipwa' : 'iliyolipwa') : null;
}

const tellBalance = (end: 'opening' | 'closing', balances: Balances, title: string) =>
  `Salio la ${end === 'opening' ? 'mwanzo' : 'mwisho'} kwenye ${title}: ${balances[end]}.`;

/** "Gari ngapi zipo kwenye hii orodha?": in the file, whatever the books have. */
const IN_FILE =
  /\b(?:zi|i|ya)[pmk]o\s+(?:(?:kwenye|katika)\s+(?:hii|hiyo|orodha|faili|list|statement|karatasi)|humu|hapa|hapo)\b/gi;

const THEY_PAID = /(?<!\p{L})(?:(?:a|wa)(?:me|li)(?:sha)?(?:tu)?lipa|(?:has|have|did)\s.*\bpa(?:id|y))(?!\p{L})/iu;

/** "Pwani wamelipa invoice gani?": only people pay, so that the lines which have their name are asked for, and not those of a bank. */
function paidByNamed(words: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  const names = THEY_PAID.test(words) ? readRequest(words).left : [];
  const textOf = ({ name, words: more = '' }: FileEntry) => `${name} ${more}`.toLowerCase();
  const named = entries.filter((entry) => names.some((name) => textOf(entry).includes(name)));
  return named.length > 0 ? named : entries;
}

/** The lines of the state and the side that a question names: "zilizoingia ambazo hazipo kwenye mfumo". */
function linesChosen(asked: string, all: readonly FileEntry[]) {
  const words = asked.replace(IN_FILE, ' ');
  const entries = paidByNamed(words, all);
  const isLacking = MISSING.test(words) || AGREES.test(words);
  const inBooks = isLacking ? false : THERE.test(words) ? true : null;
  const sides = sideAsked(words);
  const meant = entries.filter(
    ({ isInBooks, inBooks: other, amount = 0 }) =>
      (inBooks === null || (isInBooks && !other) === inBooks) && (sides === 0 || amount * sides > 0),
  );
  return { inBooks, sides, meant };
}

function tellDifferences(
  title: string,
  count: number,
  lacking: readonly FileEntry[],
  notListed: NonNullable<OpenFile['notListed']>,
): string {
  const others = notListed.map((entry) => ({ ...entry, isInBooks: true, inBooks: 'haipo kwenye orodha hii' }));
  const texts = [...lacking, ...others].map((entry) => `• ${entryText(entry)}`);
  const more = texts.length > MOST_DIFFERENCES ? [`… na nyingine ${texts.length - MOST_DIFFERENCES}.`] : [];
  return texts.length === 0
    ? `Kwenye ${title}: hakuna tofauti, mistari yote ${count} ni sawa na mfumo.`
    : [`Tofauti kwenye ${title}: ${texts.length}.`, ...texts.slice(0, MOST_DIFFERENCES), ...more].join('\n');
}

/** How file and books differ, or that they don't; null where that isn't asked. */
function tellOfState(words: string, { title, entries, notListed = [] }: OpenFile): string | null {
  const { inBooks, meant } = linesChosen(words, entries);
  if (DIFFERS.test(words) || AGREES.test(words)) return tellDifferences(title, entries.length, meant, notListed);
  if (inBooks !== false || meant.length > 0) return null;
  // The payments of these invoices may be another matter.
  const all = entries.every(({ isNumber }) => isNumber) ? 'invoice zote' : 'mistari yote';
  return `Kwenye ${title}: ${all} ${entries.length} ${all === 'invoice zote' ? 'zipo' : 'ipo'} kwenye mfumo tayari.`;
}

function tellChosen(words: string, { title, entries }: OpenFile): string {
  const { inBooks, sides, meant } = linesChosen(words, linesOfDay(words, entries));
  const [largest] = meant.toSorted((a, b) => Math.abs(b.amount ?? 0) - Math.abs(a.amount ?? 0));
  if (LARGEST.test(words) && largest) return `Kwenye ${title}: ${entryText(largest)}`;
  const what = [
    sides > 0 ? 'zilizoingia' : sides < 0 ? 'zilizotoka' : '',
    inBooks === null ? '' : inBooks ? 'ambazo zipo kwenye mfumo' : 'ambazo hazipo kwenye mfumo',
  ].filter(Boolean);
  return summedUp(`Kwenye ${title}`, meant, what.join(' '));
}

/** "Nani amelipa ambaye hatujamwandika?" asks for no money that went out. */
const WHO_PAID = /(?<!\p{L})(?:nani|who)(?!\p{L}).*(?:lip[ae]|paid|pays?|sent|tum[ae])(?!\p{L})/iu;

/** Which lines the books lack, or have with another amount; null where nobody has looked, or there are none. */
function tellCompared(words: string, { title, isSpokenOf, isOfAccount, entries }: OpenFile): string | null {
  const asked = isSpokenOf === false ? null : comparisonAsked(words, isOfAccount);
  const onlyCameIn = isOfAccount && WHO_PAID.test(words);
  const isOther = ({ isInBooks, inBooks, amount = 0 }: FileEntry) =>
    (asked === 'different' ? inBooks : !isInBooks && !inBooks) && !(onlyCameIn && amount < 0);
  const meant = asked && entries.some(({ isInBooks }) => isInBooks !== undefined) ? entries.filter(isOther) : [];
  if (meant.length === 0) return null;
  return asked === 'different'
    ? listed(`Kwenye ${title}:`, meant)
    : summedUp(`Kwenye ${title}`, meant, 'ambazo hazipo kwenye mfumo');
}

const THESE =
  /\b(?:hizi|hizo|these|those)\b(?:\s+(?!(?:za|ya|to|from|for|of)\b)\p{L}+)?(?:\s+(?:za|ya|to|from|for|of)\s+(\p{L}{3,}))?/iu;

/** "Hizi safari", "hizi safari za Kigali": all lines, or those that have the word. */
function pointedAt(words: string, entries: readonly FileEntry[]): readonly FileEntry[] {
  const [these, word = ''] = THESE.exec(words) ?? [];
  const has = ({ name, words: more = '' }: FileEntry) => `${name} ${more}`.toLowerCase().includes(word.toLowerCase());
  return these === undefined ? [] : entries.filter(has);
}

/** "Ya T 105 DYL ilishaingizwa au bado?", "hizi safari zina invoice tayari?" */
function tellWhetherBooked(words: string, { isSpokenOf, isOfAccount, entries }: OpenFile): string | null {
  if (isOfAccount || !asksWhetherBooked(words)) return null;
  const byName = namedIn(words, entries, true);
  const arePointedAt = byName.length === 0 && platesIn(words).length === 0 && isSpokenOf !== false;
  const named = arePointedAt ? pointedAt(words, entries) : byName;
  if (named.length === 0 || named.some(({ isInBooks }) => isInBooks === undefined)) return null;
  const there = named.filter(({ isInBooks }) => isInBooks).length;
  const some = there === 0 ? 'Bado, haipo kwenye mfumo' : `Kwenye mfumo ipo ${there} kati ya ${named.length}`;
  return listed(there === named.length ? 'Tayari ipo kwenye mfumo:' : `${some}:`, named);
}

/** "Zile za dola ni ngapi?" asks the same of these lines alone; null where they are none or all of them. */
function ofCurrencyNamed(asked: string, file: OpenFile) {
  const [group, another] = currencyGroupsIn(asked);
  const entries = file.entries.filter(({ currency }) => currency === group?.currency);
  if (!group || another || entries.length === 0 || entries.length === file.entries.length) return null;
  return { words: `${asked.slice(0, group.from)} ${asked.slice(group.to)}`, those: { ...file, entries } };
}

/** "Cash iliyopo Dar ni ngapi?", "petty cash Dar ina shilingi ngapi?", "how much cash is in Dar?": what a till holds, the books tell. */
const OF_TILL = new RegExp(
  wrapped`
    (?<!\p{L})(?:cash|keshi|hela|pesa|money|float)\s(?:[^?,;]*\s)?
    (?:(?:i|zi)li(?:yo|zo)(?:po|mo|ko)|[iz]+na|is|are)(?!\p{L})(?!\s+(?:for|from|ya|za)\s)
  `,
  'iu',
);
export const asksWhatTillHolds = (words: string) => OF_TILL.test(words) && !POINTS.test(words);

/** What the lines of a truck, a day or a kind of cost come to, in whatever words that is asked; null where it isn't. */
export function tellSum(asked: string, file: OpenFile): string | null {
  const { title, isSpokenOf, entries } = file;
  if (asksWhatTillHolds(asked)) return null;
  const group = ofCurrencyNamed(asked, file);
  if (group) {
    const summed = isSpokenOf === false ? [] : linesSummedUp(group.words, group.those, true);
    return summed.length > 0 ? summedUp(`Kwenye ${title}`, summed) : null;
  }
  const words = withTrucksOfFile(asked, entries);
  const isNamed = isAbout(words, title) || POINTS.test(words) || meansAllLines(words, file);
  const lines = isNamed || isSpokenOf !== false ? linesSummedUp(words, file, isNamed) : [];
  return lines.length > 0 ? summedUp(`Kwenye ${title}`, lines) : null;
}

/** Answers a question about the file that lies open from the file itself; null for any other. */
export function tellOfFile(asked: string, file: OpenFile): string | null {
  if (!file.isOfAccount && asksWhatTillHolds(asked)) return null;
  const group = ofCurrencyNamed(asked, file);
  if (group) {
    // "Zipi ziko kwa dola?"
    const asksWhich = file.isSpokenOf !== false && !/\p{L}/u.test(group.words);
    return asksWhich
      ? summedUp(`Kwenye ${file.title}`, group.those.entries)
      : (tellSum(asked, file) ?? tellOfFile(group.words, group.those));
  }
  const { title, isSpokenOf, isOfAccount, entries, balances } = file;
  const words = withTrucksOfFile(asked, entries);
  const isOfOthers = isSpokenOf === false && !isAbout(words, title) && !POINTS.test(words);
  const times = isOfOthers || isOfAccount ? null : tellTimes(words, { title, lines: entries });
  if (times) return times;
  const isMeant = !isOfAccount && (isSpokenOf !== false || isAbout(words, title) || POINTS.test(words));
  const areAllInBooks = entries.every(({ isInBooks }) => isInBooks);
  if (file.notListed && isMeant && asksWhatTheyLack(words, areAllInBooks))
    return tellDifferences(title, entries.length, [], file.notListed);
  const ranked = isMeant ? tellRanked(words, file) : null;
  if (ranked) return ranked;
  const isOfFileItself = isAbout(words, title) || POINTS.test(words);
  if (!isOfAccount && !balances && isOfFileItself && (asksOfLines(words) || ASKS_SUM.test(words))) {
    const settled = tellSettled(words, title, entries);
    if (settled) return settled;
  }
  const summedAll = isOfAccount ? null : tellSum(words, file);
  if (summedAll) return summedAll;
  const compared = tellWhetherBooked(words, file) ?? tellCompared(words, file);
  if (compared) return compared;
  const asksWhetherThere = IN_BOOKS.test(words) && (MISSING.test(words) || THERE.test(words));
  const isOfBooks = OF_BOOKS.test(asksWhetherThere ? words.replace(IN_BOOKS, ' ') : words);
  const isAsked = asksOfLines(words) || WHICH.test(words) || ordersSum(words);
  if (!(isAsked || (wantsToHear(words) && isAbout(words, title))) || isOfBooks) return null;
  const end = isSpokenOf || LAST_BALANCE.test(words) ? balanceAsked(words) : null;
  if (balances && end && balances[end]) return tellBalance(end, balances, title);
  if (asksWhatIsPaid(words, entries)) return null;
  const count = countAsked(words, entries);
  if (count) return listed(`${count.answer}, kwenye ${title}:`, count.counted);
  const lacking = isSpokenOf === false ? null : linesLacking(words, entries);
  if (lacking) return lacking.length > 0 ? listed(`Kwenye ${title}:`, lacking) : `Kwenye ${title}: hakuna.`;
  const isOfFile =
    isAbout(words, title) ||
    namesSum(words, entries) ||
    (POINTS.test(words) && entries.some((entry) => isOfTruck(words, entry))) ||
    (isOfAccount && OF_LINES.test(words)) ||
    (isSpokenOf === true && (asksOfAllLines(words, isOfAccount) || POINTS.test(words)));
  const summed = isOfFile || isSpokenOf || !isOfAccount ? linesToSum(words, entries, isOfAccount) : [];
  if (summed.length > 0) return summedUp(`Kwenye ${title}`, summed);
  const named = namedIn(words, entries, isOfFile);
  // "Kwenye hii bili gari lake limetumia shilingi ngapi?"
  const isSum = named.length > 1 && ASKS_SUM.test(words) && platesIn(words).length > 0;
  if (named.length > 0) return isSum ? summedUp(`Kwenye ${title}`, named) : listed(`Kwenye ${title}:`, named);
  const isAboutState = MISSING.test(words) || AGREES.test(words) || asksWhetherThere;
  if (!isOfFile && (!isAboutState || WHOSE.test(words) || asksForFunds(words, title))) return null;
  if (platesIn(words).length > 0) return `${platesIn(words).join(', ')} haipo kwenye ${title}.`;
  if (balances && LAST_BALANCE.test(words)) return tellBalance('closing', balances, title);
  const called = isAboutState || sideAsked(words) !== 0 ? [] : linesCalled(words, title, entries);
  if (called.length > 0 && called.length < entries.length) return listed(`Kwenye ${title}:`, called);
  const unseen = isAboutState ? '' : tellUnseen(words, title, entries);
  return tellOfState(words, file) ?? unseen + tellChosen(words, file);
}
