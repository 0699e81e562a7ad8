import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { isHeldInRecords } from '@/assistant/answers/records/tellRecords';
import { literally } from '@/assistant/language/phrases';
import type { NamedAmount } from '@/assistant/reading/amounts-days/namedAmounts';
import type { Meaning } from '@/assistant/requests/meanings';
import { NEGATES } from '@/assistant/requests/question-frame/untaken';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import { type Understood, understand } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import type { Turn } from '@/assistant/turn/turn';
import { countWord } from '@/core/money/numberWords';
import { type TextWord, textWords } from '@/records/matching/mentions';

const MOST_SOUGHT = 3;
const SHORTEST_SOUGHT = 3;

/** "1095", "tairi 315", "368 ya Jengo": by a number that nothing else explains. */
async function soughtByNumber(
  turn: Turn,
  read: ReadRequest,
  before: AskedBefore | undefined,
): Promise<Understood | null> {
  const spaced = spacedNumber(read);
  const ofSpaced = spaced && (await heldInRecords(spaced, before, turn));
  const number = read.left.find((word) => NUMBER.test(word));
  if (ofSpaced || !number) return ofSpaced;
  const others = read.left.filter((word) => word !== number);
  const calledBy = (written: string) => heldInRecords(withNumber(read, written, number, others), before, turn);
  const ofText = { ...withoutAmount(read, number), left: [], search: read.left };
  return (
    (await calledBy(number)) ??
    // "Tairi 315"
    (await heldInRecords(ofText, before, turn)) ??
    // "368 ya Jengo" is HC-0368.
    calledBy(number.padStart(DIGITS, '0'))
  );
}

/** What was sold cost nothing. */
function goodsSold({ says, left }: ReadRequest): readonly Meaning[] {
  // "Hela ya tairi kuukuu": nobody buys these.
  const isOfOldThings = says.has('money') && left.some((word) => /^(?:kuukuu|chakavu)$/.test(word));
  const isSale = says.has('income') || (says.has('received') && left.length > 0) || isOfOldThings;
  return isSale ? COST_TYPES.filter((type) => says.has(type)) : [];
}

/** "Ile ya 17.68m" */
function withExactly(read: ReadRequest, amount: NamedAmount): ReadRequest {
  const currency = amount.currency === 'USD' ? ({ currency: 'USD' } as const) : {};
  const name = read.words.slice(amount.from, amount.to);
  const limit = amount.value ? { exactly: amount.value, name, ...currency } : read.limit;
  // "Ile ya Twiga ya 17m imelipwa?" asks about the invoice, and not for payments of so much.
  const isOfInvoice =
    read.says.has('paid') && read.names.every(({ meant }) => meant.every(({ kind }) => kind === 'customer'));
  // "Hii dola 4,900 iliyoingia leo" says itself which one it is.
  const isThis = /\b(?:hii|hizi|hiyo|hizo|ile|zile|this|that|these|those)\s+$/i.test(read.words.slice(0, amount.from));
  const says = [...read.says].filter((said) => !(isThis && said === 'that'));
  const pointsBack = read.pointsBack && !isThis;
  return { ...read, limit, pointsBack, says: new Set(isOfInvoice ? [...says, 'invoices' as const] : says) };
}

/** "Pesa ya kiwanja imeidhinishwa?", "hela za ada ya shule Mariam alishapewa?": somebody has asked for it. */
const ARE_GRANTED: readonly Meaning[] = ['took', 'approved', 'unapproved', 'rejected', 'waiting', 'paid', 'unpaid'];

function otherCosts(read: ReadRequest): readonly Meaning[] {
  const requests = ARE_GRANTED.some((said) => read.says.has(said)) ? (['requests'] as const) : [];
  if (read.says.has('owners') || isOfOwner(read)) return [...requests, 'personal'];
  return isOfCosts(read) ? ['office', 'monthly'] : requests;
}

/** "Uniform zimegharimu nini?" may be a cost of offices, or one of each month, and "hospitali za owners" their own. */
async function soughtInOtherCosts(
  turn: Turn,
  read: ReadRequest,
  before: AskedBefore | undefined,
): Promise<Understood | null> {
  for (const cost of otherCosts(read)) {
    const ofOthers = { ...read, says: settled(read.words, new Set([...read.says, cost])) };
    const found = await heldInRecords(ofOthers, before, turn);
    if (found) return found;
  }
  return null;
}

/** "Matairi chakavu yameingiza ngapi?": the money that came in for them tells it. */
async function soughtInSales(
  turn: Turn,
  read: ReadRequest,
  goods: readonly Meaning[],
  before: AskedBefore | undefined,
): Promise<Understood | null> {
  const isGoods = ({ word }: TextWord) => goods.some((type) => type === meaningAt([word])?.says);
  const sold = textWords(read.words).filter(isGoods);
  if (sold.length === 0) return null;
  // "Used" tells how they were.
  const others = [...read.says].filter((said) => !['income', 'expenses', ...goods].includes(said));
  const says = new Set([...others, 'movements', 'received'] as const);
  return heldInRecords(
    { ...read, says, search: [...(read.search ?? []), ...sold.map(({ word }) => word)] },
    before,
    turn,
  );
}

/**
 * "Nani ameomba matumizi ya welding gas?", "ile ya 17.68m": words that nobody knows, but the records that the rest of the
 * question speaks of.
 */
export async function understandWithRecords(
  turn: Turn,
  read: ReadRequest,
  before: AskedBefore | undefined,
): Promise<Understood | null> {
  const ofNumber = await soughtByNumber(turn, read, before);
  if (ofNumber) return ofNumber;
  const { left, words, amounts } = read;
  const [amount, another] = amounts;
  const written = amounts.map(({ from, to }) => words.slice(from, to));
  const search = left.filter((word) => !written.includes(word));
  const isSought = search.every(
    (word) => word.length >= SHORTEST_SOUGHT && !isVerb(word) && !countWord(word) && !NEGATES.test(word),
  );
  const goods = goodsSold(read);
  if (left.length + goods.length === 0 || search.length > MOST_SOUGHT || !isSought || another) return null;
  const sought = search.length > 0 ? withEither(search, words) : undefined;
  const rest = { ...(amount ? withExactly(read, amount) : read), left: [], amounts: [], search: sought };
  const found =
    (amount?.value === null ? null : await heldInRecords(rest, before, turn)) ??
    (sought ? await soughtInOtherCosts(turn, rest, before) : null) ??
    (await soughtInSales(turn, rest, goods, before));
  if (found || !amount) return found;
  // "Deni lao ni dola 27,550, sio?" only guesses how much it is.
  if (GUESSES.test(words) && search.length === 0)
    return understand({ ...read, left: [], amounts: [] }, before, 'loosely');
  // "Tairi ya 12.00" is called so.
  return heldInRecords({ ...rest, limit: read.limit, search: left }, before, turn);
}

/** "Nassoro Nyerenda hospitali katumia ngapi?" */
const isOfOwner = ({ names }: ReadRequest) =>
  names.length > 0 && names.every(({ meant }) => meant.every(({ kind }) => kind === 'owner'));

/** "Umeme na maji": either of them. */
function withEither(search: readonly string[], words: string): readonly string[] {
  const sought: string[] = [];
  for (const [at, word] of search.entries()) {
    const [before, next] = [search[at - 1] ?? '', word].map(literally);
    const isOther = new RegExp(`\\b${before}(?:\\s*,\\s*|\\s+(?:na|and|au|or)\\s+)${next}\\b`, 'i').test(words);
    sought.push(isOther ? `${sought.pop()}/${word}` : word);
  }
  return sought;
}

export const GUESSES = /\b(?:sio|siyo|si ndio|right|correct|ni kweli)\W*$/i;

/** "Umeme okt ngapi?" asks for a cost, too. */
const isOfCosts = ({ says, periods }: ReadRequest) =>
  (['expenses', 'paid', 'unpaid', 'paidOut', 'owing'] as const).some((said) => says.has(said)) ||
  (says.size + periods.length > 0 && [...says].every((said) => said === 'count' || said === 'amount'));

const LETTERS_AND_DIGITS = /\b([a-z]{2,3})[\s-]?(\d{1,4})\b/gi;
const DIGITS = 4;

/** "Pr 16", "inv hl 347": in the records they are PR-0016 and HL-0347. */
export function spacedNumber(read: ReadRequest): ReadRequest | null {
  for (const [, letters = '', digits = ''] of read.words.matchAll(LETTERS_AND_DIGITS)) {
    const parts = [letters.toLowerCase(), digits];
    // "So" is also English.
    const isOneWord = read.left.includes(parts.join(''));
    if (!isOneWord && !parts.every((part) => read.left.includes(part) || part === 'so')) continue;
    const number = `${letters.toUpperCase()}-${digits.padStart(DIGITS, '0')}`;
    const left = read.left.filter((word) => ![...parts, parts.join('')].includes(word));
    return withNumber(read, number, digits, left);
  }
  return null;
}

/** "1095" may be a trip, or an invoice. */
const NUMBER = /^\d{3,5}(?:-\d)?$/;

/** What it names by that number needs nobody who was spoken of before. */
function withNumber(read: ReadRequest, number: string, typed: string, left: readonly string[]): ReadRequest {
  const says = new Set([...read.says].filter((said) => said !== 'that'));
  return { ...withoutAmount(read, typed), left, says, pointsBack: false, numbers: [...read.numbers, number] };
}

function withoutAmount(read: ReadRequest, number: string): ReadRequest {
  return { ...read, amounts: read.amounts.filter(({ from, to }) => read.words.slice(from, to) !== number) };
}

/** Whatever the message goes on with, what it seeks has to be sought there: the last order is none of "12.00" tyres. */
const seeksStill = ({ search, limit }: ReadRequest, whole: ReadRequest) =>
  (!search || whole.search !== undefined) && (!limit || whole.limit !== undefined);

async function heldInRecords(
  read: ReadRequest,
  before: AskedBefore | undefined,
  { options }: Turn,
): Promise<Understood | null> {
  const understood = understand(read, before, 'loosely');
  const action = understood && 'action' in understood.found ? understood.found.action : undefined;
  if (!understood || !action || !('about' in action) || !seeksStill(read, understood.read)) return null;
  const about = action.about === 'invoice' ? 'invoices' : action.about;
  return (await isHeldInRecords({ ...action, about }, options.token ?? '')) ? understood : null;
}
