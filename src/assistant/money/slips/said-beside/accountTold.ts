import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import { sideOfAccount } from '@/assistant/money/names/namedParties';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import type { OwnSides } from '@/assistant/money/orders/bookedElsewhere';
import { isInFull, longestPlacesIn } from '@/assistant/money/slips/on-papers/namesOnSlips';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { DraftSlot } from '@/assistant/turn/draftSlots';
import type { Turn } from '@/assistant/turn/turn';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { tellsWhereabouts } from '@/assistant/uploads/told/whereabouts';
import { purposeSaid } from './slipPurpose';

type Party = Extract<Fact, { is: 'party' }>;

/** Whose money leaves an account, or reaches one. */
export const HAVE_ACCOUNT: readonly DraftSlot[] = [
  'personalFinanceDraft',
  'cashWithdrawDraft',
  'supplierTopupDraft',
  'invoicePaymentDraft',
];

/** "Kilimo" may be a bank, and "QIM" a supplier: of all that such a name may be, an account is at least as likely. */
const isLikelyAccount = ({ named: { account, ...others } }: Party) =>
  account !== undefined && Object.values(others).every(({ doubt }) => account.doubt <= doubt);

/**
 * "Nimenunua kwa app ya Kilimo, hela imekatwa kwenye akaunti ya QIM collections": the account that a sentence names, where it tells
 * nothing else of the money.
 */
export async function accountTold(turn: Turn, isKnown = false): Promise<string | null> {
  const { words } = turn;
  if (hasQuestionWord(words) || readAnswer(words) !== null) return null;
  const told = factsIn(words, await readRecordNames(turn), []);
  const asked = isKnown ? null : 'account';
  const said = told.facts.filter((fact) => !fact.isDenied && !tellsWhereabouts(fact, words, asked));
  const parties = said.filter((fact): fact is Party => fact.is === 'party');
  const isOnly = said.every((fact) => fact.is === 'paid' || (fact.is === 'party' && fact.named.account));
  if (!isOnly || !parties.some(isLikelyAccount) || restMatters(told, false)) return null;
  return onlyRecord(parties.map(({ named }) => named.account?.records ?? []))?.label ?? null;
}

/** "Ziwa Grain wamelipa" names a customer, and no account at Ziwa Commercial Bank. */
function accountPlacesIn(text: string, { account, customers }: PartyNames): ReturnType<typeof longestPlacesIn> {
  const theirs = longestPlacesIn(text, customers);
  const isTheirs = (one: (typeof theirs)[number]) =>
    theirs.some(({ from, to }) => from <= one.from && to >= one.to && to - from > one.to - one.from);
  return longestPlacesIn(text, account).filter((place) => !isTheirs(place));
}

const accountsIn = (text: string, names: PartyNames) =>
  accountPlacesIn(text, names).map(({ from, to }) => text.slice(from, to));

/** The only account that a text names in full, as the one that has paid, or by itself: "withdraw ya operations, stationery"; else nothing. */
export function accountNamed(text: string, names: PartyNames): string {
  const places = accountPlacesIn(text, names);
  const nameAt = ({ from, to }: (typeof places)[number]) => text.slice(from, to);
  const inFull = places.filter((place) => isInFull(nameAt(place)));
  const payers = places.filter(
    (place) => sideOfAccount(text.slice(0, place.from)) === 'from' && !names.supplier.has(nameAt(place).toLowerCase()),
  );
  const alone = text.split(/[,;]\s/).filter((clause) => purposeSaid(clause, names) === '');
  const clear = [inFull, payers].find((found) => found.length > 0)?.map(nameAt);
  const [name = '', another] = clear ?? alone.flatMap((clause) => accountsIn(clause, names));
  return another ? '' : name;
}

/** "Cheki yao, nimeipeleka benki asubuhi, akaunti ya operations": of what came in, any account that is named has got it. */
export function onlyAccountIn(text: string, names: PartyNames): string {
  const [name = '', another] = new Set(accountsIn(text, names));
  return another ? '' : name;
}

const WHERE_IT_IS =
  /\b(?:(?:pesa|hela|fedha|money)\s+)?(?:iko|ipo|(?:ime|ili)\w+|is|went|came)\s+(?:(?:kwenye|katika|in|into|to)\s+)?$/i;

/** "Wamelipa QT-0378, hela iko QIM collections": the account that has got it, as an order names it. */
export function withAccountLabelled(said: string, names: PartyNames): string {
  const account = accountNamed(said, names);
  const at = account ? said.toLowerCase().indexOf(account.toLowerCase()) : -1;
  const before = said.slice(0, Math.max(0, at));
  return WHERE_IT_IS.test(before) ? `${before.replace(WHERE_IT_IS, 'benk ')}${said.slice(at)}` : said;
}

/** The company's account that has paid all of them, as people call it */
export function payingAccount(items: readonly SlipBatchItem[]): string {
  return onlyAccount(items.map(({ from }) => from));
}

/** With the one into which all of them have come */
export function ownSidesOf(items: readonly SlipBatchItem[]): OwnSides {
  return { from: payingAccount(items), into: onlyAccount(items.map(({ into }) => into)) };
}

function onlyAccount(accounts: readonly (string | undefined)[]): string {
  const [account = '', another] = new Set(accounts.map((label) => label?.split(' · ').at(-1)));
  return another ? '' : account;
}
