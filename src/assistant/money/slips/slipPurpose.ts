import { wrapped } from '@/core/text/wrapped';
import { onlyTruckIn } from '@/records/documents/fleetPlates';
import { inferSlipActionFromHints, referenceToNote, type SlipHints } from '@/records/documents/slipHints';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { purposeIn } from '../../reading/mayBePurpose';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { withoutDays } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { namesStandingCost, standingCostPlacesIn } from '../../reading/standingCosts';
import { isPaidFromFunds, withFundsNamed } from '../../reading/supplierFunds';
import { namePlacesIn } from '../../reading/wordAccount';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { OwnSides } from '../bookedElsewhere';
import { invoicesOfTotal } from '../invoice-payment/customerPayment';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { type PartyNames, partyNames } from '../knownNames';
import { sideOfAccount } from '../namedParties';
import { ordersIn } from '../severalOrders';
import { type CashWithdrawDraft, PAID_OUT } from '../withdrawal/withdrawalDraft';
import { lessThanBilled } from './invoicesPaid';
import type { PartyOnPapers } from './orderOnPapers';
import { listSlips, type SlipBatchDraft, type SlipBatchItem, slipShillings } from './slipBatch';
import { type SlipBatchAction, slipFlows } from './slipFlows';
import { amountsOf } from './slipTwins';

/** A truck's own cost is that of the truck on all slips, unless the user names another one. */
export function truckOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !onlyTruckIn(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

/** What a slip is recorded as, by what the company's records know of it or by its own words. */
export function likelyActionOf({ hints, invoices = [], into }: SlipBatchItem): SlipBatchAction | null {
  if (invoices.length === 1) return 'invoice_payment';
  const isOwn = slipShillings(hints) > 0 && !into;
  return isOwn ? inferSlipActionFromHints(hints) : null;
}

/** The only invoice that the slips name is paid, unless the user names another one. */
export function invoiceOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && invoiceRefsIn(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
}

const DENIED_INVOICE = /\b(?:si|sio|siyo|not)\s+(?:(?:ya|for)\s+)?[a-z]{1,6}-\d+/gi;

/** "HC-0306 hakuna, ni HC-0360": the only one that a reply names of those that the slips may pay. */
export function invoiceAmong({ items }: SlipBatchDraft, reply: string): string {
  const said = invoiceRefsIn(reply.replace(DENIED_INVOICE, ' ')).map((number) => number.toUpperCase());
  const named = items.flatMap(({ invoices = [] }) => invoices).filter((invoice) => said.includes(invoice));
  const [invoice = '', another] = new Set(named);
  return another ? '' : invoice;
}

/** One deposit may be for several invoices: those on the slips that a payment of one of them leaves open. */
export function otherInvoicesOn({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): readonly string[] {
  const named = items.flatMap(({ hints, invoices = [] }) => {
    const printed = invoiceNumbersIn(hints.rawText ?? '');
    return invoices.filter((number) => printed.includes(number));
  });
  const isPaid = (number: string) => reply.toUpperCase().includes(number);
  return action === 'invoice_payment' && named.some(isPaid) ? named.filter((number) => !isPaid(number)) : [];
}

const PARTIES: Partial<Record<SlipBatchAction, Omit<PartyOnPapers, 'name'>>> = {
  personal_expense: { sort: 'owner' },
  personal_revenue: { sort: 'owner' },
  supplier_topup: { sort: 'supplier', side: 'to' },
};

/** "Nimelipa Gurudumu", beside the slip: whoever was named there gets the money, unless the user names another one. */
export function partyOf(
  { said = '', items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): readonly PartyOnPapers[] {
  const party = PARTIES[action];
  if (!party || namePlacesIn(reply, names[party.sort]).length > 0) return [];
  const places = namePlacesIn(said, names[party.sort]);
  const [whole] = places.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const isOnly = whole && places.every(({ from, to }) => from >= whole.from && to <= whole.to);
  const name = isOnly ? said.slice(whole.from, whole.to) : '';
  // "Mkuki" is short for the one that its slip names in full.
  const isOnSlip = items.some(({ hints }) => hints.beneficiary?.toLowerCase().includes(name.toLowerCase()));
  return name && !isOnSlip ? [{ ...party, name }] : [];
}

/** Where a text has a name, each as long as it stands there. */
export function longestPlacesIn(text: string, names: ReadonlySet<string>): ReturnType<typeof namePlacesIn> {
  const places = namePlacesIn(text, names);
  const isWithin = (one: (typeof places)[number]) =>
    places.some(({ from, to }) => from <= one.from && to >= one.to && to - from > one.to - one.from);
  return places.filter((place) => !isWithin(place));
}

export const namesIn = (text: string, names: ReadonlySet<string>): readonly string[] =>
  longestPlacesIn(text, names).map(({ from, to }) => text.slice(from, to));

/** The only account that a text names in full, as the one that has paid, or by itself: "withdraw ya operations, stationery"; else nothing. */
export function accountNamed(text: string, names: PartyNames): string {
  const places = longestPlacesIn(text, names.account);
  const nameAt = ({ from, to }: (typeof places)[number]) => text.slice(from, to);
  const inFull = places.filter((place) => isInFull(nameAt(place)));
  const payers = places.filter(
    (place) => sideOfAccount(text.slice(0, place.from)) === 'from' && !names.supplier.has(nameAt(place).toLowerCase()),
  );
  const alone = text.split(/[,;]\s/).filter((clause) => purposeSaid(clause, names) === '');
  const clear = [inFull, payers].find((found) => found.length > 0)?.map(nameAt);
  const [name = '', another] = clear ?? alone.flatMap((clause) => namesIn(clause, names.account));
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

/** Names of one word may stand in any text. */
export const isInFull = (name: string) => /\S\s+\S/.test(name);

function onPapers(items: readonly SlipBatchItem[], names: ReadonlySet<string>): readonly string[] {
  const found = items
    .flatMap(({ hints }) => namesIn((hints.rawText ?? '').replace(/\s+/g, ' '), names))
    .filter(isInFull);
  return found.filter((name, at) => found.findIndex((other) => isSamePayee(other, name)) === at);
}

/** "Pesa imetoka petty cash" */
const CAME_FROM =
  /[\s,]+(?:(?:pesa|hela|fedha|money|it)\s+)?(?:(?:(?:i|zi)(?:me|li))?toka|(?:came|paid|is)\s+from)\s+(?:kwa\s+)?/gi;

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

/** "…, imetoka petty cash Dar", "kutoka salary account", "tulilipa cash petty cash Dar" */
const LEADS_TO_ACCOUNT = new RegExp(
  wrapped`
    [\s,;]*(?:
      \b(?:
        pesa|hela|fedha|cash|(?:tu|ni)(?:me|li)(?:sha)?(?:i|zi)?lipi?a|(?:i|zi|ya)(?:me|li)(?:sha)?lipwa(?: na)?|
        (?:i|zi)?(?:me)?toka|kutoka|[yz]ote|from|we|paid|it|all|in full|by|kwa|kwenye|benki?|bank|akaunti|account|ya|out|
        of|the|our
      )\b\s*
    )*$
  `,
  'i',
);
const CURRENCY = /(?:\b(?:ya|kwa|in|of)\s+)?\b(?:dola|dollars?|usd|shilingi|tzs)\b/gi;

/** What words say that money was for: neither the account that has paid, nor when or how much it was. */
export function purposeSaid(said: string, { account }: PartyNames): string {
  const [place] = namePlacesIn(said, account).toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const rest = place ? `${said.slice(0, place.from).replace(LEADS_TO_ACCOUNT, '')} ${said.slice(place.to)}` : said;
  const amounts = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  const words = amounts.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), rest);
  return purposeIn(withoutDays(words.replace(CURRENCY, ' ')).replace(/^[^\p{L}\d]+/u, ''));
}

/** How money left the bank */
const WAYS: readonly (readonly [method: CashWithdrawDraft['method'], printed: RegExp])[] = [
  ['check', /\b(?:cheque|chq|hundi)\b/i],
  ['cash', PAID_OUT],
];

/** What was withdrawn has left the account of its slip: the one that is named beside it may be where the cash went. */
function withdrawnFrom(items: readonly SlipBatchItem[], said: string, names: PartyNames): string {
  const named = accountNamed(said, names);
  const side = sideOfAccount(said.slice(0, said.indexOf(named)));
  if (named && side === 'from') return named;
  return payingAccount(items) || (side === 'to' ? '' : named);
}

/** "Withdrawal, marekebisho ya ofisi": the words beside a slip say what the money was for, and the slip knows the rest. */
export function withdrawalOf(
  { items, narration }: SlipBatchDraft,
  said: string,
  names: PartyNames,
): Partial<CashWithdrawDraft> | null {
  const accountLabel = withdrawnFrom(items, said, names);
  if (!accountLabel) return accountNamed(said, names) ? { notes: said } : null;
  const { hints = {} } = items[0] ?? {};
  const { rawText = '', narration: printed = '', beneficiary = '' } = hints;
  const isCash = inferSlipActionFromHints(hints) === 'cash_withdraw';
  const [method] = WAYS.find(([, words]) => words.test(said) || words.test(rawText)) ?? [isCash ? 'cash' : 'bank'];
  // The first lines are the bank's.
  const isOfPaper = rawText.split('\n').slice(2).join(' ').includes(printed);
  const taker = beneficiary && `Kwa ${beneficiary}`;
  const notes = narration ?? (purposeSaid(said, names) || (isOfPaper ? printed : taker));
  return { accountLabel, method, notes };
}

/** "Dawa za Abdallah Athumani, andika ni matumizi yake": money that went out for an owner; empty where others are named. */
export function ownerExpenseOf({ items }: SlipBatchDraft, said: string, amount: number, names: PartyNames): string {
  const [owner, another] = namesIn(said, names.owner).filter(isInFull);
  const account = accountNamed(said, names) || payingAccount(items);
  if (!owner || another || !account || namesIn(said, names.supplier).some(isInFull)) return '';
  // What comes behind only says how to record it.
  const clauses = purposeSaid(said.replace(slipFlows.personal_expense.phrases, ''), names).split(/[,.;]\s+/);
  const about = clauses.find((clause) => purposeIn(clause.replace(owner, '')) !== '');
  return `personal expense ya ${owner} ${amount} kutoka ${account} maelezo ${about || owner}`;
}

const EACH = /\b(?:each|kila (?:moja|mmoja|lori|gari)|kwa kila)\b/i;

/** "T 676 DLG and T 976 DKF, 470k each" comes to what the slip says. */
export function isSumOfEach(said: string, amount: number, total: number): boolean {
  return EACH.test(said) && amount * platesIn(said).length === total;
}

/** The supplier who has given all of it from the company's balance, where words name only who got it. */
function supplierGiving(items: readonly SlipBatchItem[], said: string, { supplier }: PartyNames): string {
  const [giver = '', another] = new Set(items.map(({ hints }) => hints.payer ?? ''));
  const named = namesIn(said, supplier);
  const isOpen = named.length < 2 && !named.some((name) => isSamePayee(name, giver));
  return !another && isOpen && namesIn(giver, supplier).some(isInFull) ? giver : '';
}

const supplierOn = (items: readonly SlipBatchItem[], { supplier }: PartyNames) =>
  payeesOn(items).find((name) => namesIn(name, supplier).some(isInFull));

/** The company's own people have taken out cash. */
export function wereTakenOut(items: readonly SlipBatchItem[], names: PartyNames): boolean {
  const from = payingAccount(items).toLowerCase();
  // Whoever holds the account is nobody else.
  const isOfHolder = ({ payer = '' }: SlipHints) => from.startsWith(payer.toLowerCase());
  const isCash = items.every(({ hints }) => hints.transactionKind === 'withdraw' && isOfHolder(hints));
  return isCash && !supplierOn(items, names);
}

/** What is said beside slips is an order like any other: they fill in what it leaves open. */
export function orderOfSlips(batch: SlipBatchDraft, words: string, amount: number, names: PartyNames): string {
  const { items } = batch;
  const { account, supplier, owner } = names;
  const said = withNamesOfPapers(batch, words, names);
  const from = payingAccount(items);
  const giver = from || supplierGiving(items, said, names);
  const accounts = namesIn(said, account);
  const payee = supplierOn(items, names);
  const isOther = from !== '' && accounts.some((name) => !isSamePayee(name, from));
  // "Petty cash ilikuwa haina kitu": the account that has paid is the one whose slip it is.
  if (isOther && wereTakenOut(items, names)) return `cash withdraw ${amount} kutoka ${from} maelezo ${words}`;
  // "Personal expense ya Agnes Maro, bima" is no cost of the truck on her paper.
  const [cost] = slipFlows.personal_expense.phrases.test(said) ? [] : standingCostPlacesIn(said);
  const [named, another] = platesIn(said);
  // With what each of them has cost, it says all.
  if (cost && another && EACH.test(said)) return said;
  const truck = named ?? items[0]?.hints.truckPlate;
  // "Bima ya gari ya Juma, cash ya petty cash": with its slip, it is paid.
  if (cost && truck) {
    const payer = isPaidFromFunds(said) ? '' : accountNamed(said, names) || from;
    const order = `lipa ${said.slice(cost.from, cost.to)} ya ${formatPlateForDisplay(truck)} ${amount}`;
    return payer ? `${order} kutoka ${payer}` : order;
  }
  const isNamed = [account, supplier, owner].some((known) => namesIn(said, known).length > 0);
  const isSaid = readNamedAmounts(said).some(({ isDoubtful }) => !isDoubtful);
  return [
    said,
    isSaid ? '' : amount,
    giver && accounts.length === 0 && `kutoka ${giver}`,
    !isNamed && payee && `kwenda ${payee}`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** "Toa balance ya Bima", "kwa Bima"; "bima ya Mariam" is what was paid, whoever is called so. */
const LEADS_TO_SUPPLIER =
  /\b(?:balance|salio|float|deposit|funds?|kwa|(?:ku|ime|ili)?toka|from|to|at|with|supplier)\s+(?:(?:y?etu|ya|la|za|kwa|of|with|the)\s+)*$/i;

/** A reply with the names that its slips have in full: "mkuki" is the one of the two that the paper names. */
export function withNamesOfPapers({ items }: SlipBatchDraft, reply: string, { supplier }: PartyNames): string {
  const known = onPapers(items, supplier);
  const said = reply.replace(CAME_FROM, ' kutoka ');
  const short = namesIn(said, supplier);
  return said.replace(/[\p{L}]{3,}/gu, (word, at: number) => {
    if (namesStandingCost(word) && !LEADS_TO_SUPPLIER.test(said.slice(0, at))) return word;
    const [meant, another] = known.filter((name) => wordsOf(name)[0] === word.toLowerCase());
    const isWhole = short.some((name) => isInFull(name) && wordsOf(name)[0] === word.toLowerCase());
    return meant && !another && !isWhole ? meant : word;
  });
}

/** Whom the papers of a transfer or of an owner's money name, where nobody has said it. */
export function partiesOnPapers(
  { items }: SlipBatchDraft,
  action: SlipBatchAction,
  names: PartyNames,
): readonly PartyOnPapers[] {
  if (action === 'balance_transfer') {
    const [{ payer = '', beneficiary = '' } = {}, another] = items.map(({ hints }) => hints);
    const supplierIn = (name: string) => (another ? [] : namesIn(name, names.supplier).filter(isInFull).slice(0, 1));
    // Where it names only one side, the other one is asked for.
    return [
      ...supplierIn(payer).map((name) => ({ sort: 'supplier', side: 'from', name }) as const),
      ...supplierIn(beneficiary).map((name) => ({ sort: 'supplier', side: 'to', name }) as const),
    ];
  }
  const party = PARTIES[action];
  const [name, another] = party?.sort === 'owner' ? onPapers(items, names.owner) : [];
  return party && name && !another ? [{ ...party, name }] : [];
}

const SAYS_WAY = /\b(?:(?:ku|ime|ili)?toka|(?:kw|ime|ili)enda|kwa|from|to|into|out)\b/i;

/**
 * "Hiyo ya Kibaha Tyre", beside a paper that says who gave and who got: a lone name turns nothing round, but it may be the side
 * that the paper leaves open. Null where the words say more, or the paper nothing.
 */
export function transferOnPapers(
  batch: SlipBatchDraft,
  reply: string,
  names: PartyNames,
): { readonly reply: string; readonly parties: readonly PartyOnPapers[] } | null {
  const parties = partiesOnPapers(batch, 'balance_transfer', names);
  const [name, another] = namesIn(reply, names.supplier);
  if (parties.length === 0 || !name || another || SAYS_WAY.test(reply)) return null;
  const isOnPaper = batch.items.some(({ hints }) =>
    [hints.payer, hints.beneficiary].some((party) => isSamePayee(party, name)),
  );
  const open = (['from', 'to'] as const).find((side) => parties.every((party) => party.side !== side));
  const others = reply.split(/[,;]\s+/).filter((clause) => !clause.includes(name));
  const added = isOnPaper || !open ? [] : [{ sort: 'supplier', side: open, name } as const];
  return isOnPaper || open ? { reply: others.join(', '), parties: [...parties, ...added] } : null;
}

const wordsOf = (name: string): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];

/** "Gurudumu Tyres Ltd" is Gurudumu Tyres, and Nuru Isaka isn't Nuru Tunduma. */
export function isSamePayee(one = '', other = ''): boolean {
  const [shorter = [], longer = []] = [wordsOf(one), wordsOf(other)].toSorted((a, b) => a.length - b.length);
  return shorter.length > 0 && shorter.every((word) => longer.includes(word));
}

/** The known supplier whom all of the slips have paid. */
export function supplierPaid(items: readonly SlipBatchItem[], { supplier }: PartyNames): string | undefined {
  const [payee = '', another] = payeesOn(items);
  const [name, other] = namesIn(payee, supplier).filter(isInFull);
  return other || another ? undefined : name;
}

/** "Imelipwa kwa balance yao" says what has paid a cost, and not what it is called: the other words, and whether it does. */
export function withoutFunds(
  { items, isFromFunds }: SlipBatchDraft,
  said: string,
  names: PartyNames,
): { readonly rest: string; readonly isFromFunds?: true } {
  const supplier = supplierPaid(items, names);
  const rest = supplier ? withFundsNamed(said, supplier, '') : said;
  return { rest, isFromFunds: rest !== said || isFromFunds || undefined };
}

/** Each once. */
export function payeesOn(items: readonly SlipBatchItem[]): readonly string[] {
  const named = items.flatMap(({ hints }) => hints.beneficiary ?? []);
  return named.filter((payee, at) => named.findIndex((other) => isSamePayee(other, payee)) === at);
}

function isOnPapers(items: readonly SlipBatchItem[], name: string): boolean {
  return items.some(({ hints }) => isSamePayee(name, hints.rawText));
}

/** Does a text name an account, a supplier or an owner whom the slips don't name? */
export function namesOthers({ items }: Pick<SlipBatchDraft, 'items'>, text: string, names: PartyNames): boolean {
  const named = [names.account, names.supplier, names.owner].flatMap((known) => namesIn(text, known));
  return named.some((name) => !isOnPapers(items, name));
}

/** Of several names, those that a text may mean: "nuru isaka" is not Nuru Tunduma. */
export function namesMeant(names: readonly string[], text: string): readonly string[] {
  const said = wordsOf(text);
  const shared = names.map((name) => wordsOf(name).filter((word) => said.includes(word)));
  const isPart = (one: readonly string[]) =>
    shared.some((other) => other.length > one.length && one.every((word) => other.includes(word)));
  return names.filter((_, at) => !isPart(shared[at] ?? []) && (shared[at] ?? []).length > 0);
}

/**
 * Each supplier gets his own money: those on the slips whom a reply may mean, and '' for each slip that doesn't say whom it has
 * paid. Nobody, where it names another one, or a total.
 */
export function payeesMeant(
  { items, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  { supplier }: PartyNames,
): readonly string[] {
  const payees = payeesOn(items);
  const others = items.filter(({ hints }) => !hints.beneficiary).map(() => '');
  const isForOne = payees.length + others.length < 2;
  if (action !== 'supplier_topup' || totalAmount || payees.length === 0 || isForOne) return [];
  const meant = namesMeant(payees, reply);
  const isOther = meant.length === 0 && namesIn(reply, supplier).some((name) => !isOnPapers(items, name));
  return isOther || meant.length > 0 ? meant : [...payees, ...others];
}

/** One topup goes to one supplier; the account that has paid them all lets them go on together. */
export function askPayee(
  { items }: SlipBatchDraft,
  payees: readonly string[],
  label: string,
  session: AssistantSession,
): AssistantTurnResult {
  const from = items.every((slip) => slip.from)
    ? ''
    : ' Au zote zimetoka akaunti moja? Andika mf. "zote petty cash Tunduma".';
  return {
    message: `${listSlips(items)}\n\nSlip hizi ni za wapokeaji tofauti, kila mmoja anarekodiwa peke yake. Tuanze na nani? Andika "topup" na jina lake.${from}`,
    suggestions: payees.filter(Boolean).map((payee) => `${label} ${payee}`),
    session,
  };
}

/** A payment that follows another one is ordered in words: nothing else waits behind a yes. */
export function factsToOrder({ hints, from, into }: SlipBatchItem): string {
  const account = (from ?? into ?? '').split(' · ').at(-1);
  const number = hints.reference ? ` maelezo ref ${referenceToNote(hints)}` : '';
  return `${account && ` kutoka benk ${account}`}${hints.date ? ` tarehe ${hints.date}` : ''}${number}`;
}

/** A topup for each supplier; null while the amount or the account of one isn't sure. Who isn't named is asked for at last. */
export function topupsOf({ items }: SlipBatchDraft): readonly string[] | null {
  const isSure = ({ hints, from }: SlipBatchItem) =>
    slipShillings(hints) > 0 && !hints.isAmountGuessed && hints.date && from;
  const inOrder = items.toSorted((one, other) => Number(!one.hints.beneficiary) - Number(!other.hints.beneficiary));
  return items.every(isSure)
    ? inOrder.map(
        (slip) => ['topup', slip.hints.beneficiary, slip.hints.amount].filter(Boolean).join(' ') + factsToOrder(slip),
      )
    : null;
}

/** "Pembejeo, Frank Mtui na Frank Shirima nusu nusu": an order for each owner with his part of the slip. */
export async function partsOfOwners(
  { items }: SlipBatchDraft,
  opening: string,
  { reply, turn }: { readonly reply: string; readonly turn: Turn },
): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const names = await partyNames(turn);
  const owners = namesIn(reply, names.owner).filter(isInFull);
  if (!slip || another || owners.length < 2 || slipShillings(slip.hints) === 0) return null;
  const words = `${opening} ${reply} ${slipShillings(slip.hints)}`;
  const parts = await ordersIn({ ...turn, words, text: words, message: {} });
  const purposes = reply.split(/[,;]\s+/).filter((clause) => namesIn(clause, names.owner).length === 0);
  const purpose = purposes.map((clause) => purposeSaid(clause, names)).filter(Boolean);
  const note = [...purpose, slip.hints.reference && `ref ${referenceToNote(slip.hints)}`].filter(Boolean).join(', ');
  const day = slip.hints.date ? ` tarehe ${slip.hints.date}` : '';
  return parts.length === owners.length ? parts.map((part) => `${part}${day}${note && ` maelezo ${note}`}`) : null;
}

/** Slips that lie side by side, each with an invoice of its own, pay one each. */
function eachForItsInvoice(items: readonly SlipBatchItem[]): readonly string[] | null {
  const numbers = new Set(items.flatMap(({ invoices = [] }) => invoices));
  const isClear = ({ hints, into, invoices = [] }: SlipBatchItem) =>
    into !== undefined && invoices.length === 1 && hints.amount !== undefined && !hints.isAmountGuessed;
  if (numbers.size < items.length || !items.every(isClear)) return null;
  return items.map((slip) => {
    const { amount, currency = 'TZS' } = slip.hints;
    return `lipa invoice ${slip.invoices?.[0]} ${currency} ${amount}${factsToOrder(slip)}`;
  });
}

/** "Total remitted 5,600: HL-0349, HL-0380": invoices that come to what was paid are each paid in full. */
export async function paymentsOf({ items }: SlipBatchDraft, turn: Turn): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const { invoices = [], hints = {} } = slip ?? {};
  if (another && invoiceRefsIn(turn.words).length === 0) return eachForItsInvoice(items);
  if (!slip || another || invoices.length < 2) return null;
  const names = await partyNames(turn);
  const isNamed = invoiceRefsIn(turn.words).length > 0;
  const ofTotal = (amount: number) => `${invoices.join(', ')} ${amount}`;
  const lessTax = isNamed ? null : await lessThanBilled(invoices, hints, turn);
  // The parts stand there, too.
  for (const all of isNamed ? [] : [...amountsOf(hints).map(ofTotal), ...(lessTax ? [lessTax] : [])]) {
    const payments = await invoicesOfTotal(all, names, () => unpaidInvoicesFor(turn));
    if (payments) return payments.map((payment) => payment + factsToOrder(slip));
  }
  return null;
}
