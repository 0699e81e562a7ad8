import { onlyTruckIn } from '@/records/documents/fleetPlates';
import { inferSlipActionFromHints } from '@/records/documents/slipHints';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { tidy } from '../../language/phrases';
import { purposeIn } from '../../reading/mayBePurpose';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { platesIn } from '../../reading/readReplyPlate';
import { standingCostPlacesIn } from '../../reading/standingCosts';
import { namePlacesIn } from '../../reading/wordAccount';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { invoicesOfTotal } from '../invoice-payment/customerPayment';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { type PartyNames, partyNames } from '../knownNames';
import { listSlips, type SlipBatchDraft, type SlipBatchItem, slipShillings } from './slipBatch';
import type { SlipBatchAction } from './slipFlows';
import { amountsOf } from './slipTwins';

/** A truck's own cost is that of the truck on all slips, unless the user names another one. */
export function truckOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !onlyTruckIn(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

/** "Iingie kwenye balance yao", "add this to their float" */
const INTO_BALANCE = /\b(?:balance|salio|float|deposit|advance|account|akaunti|akiba)\b/i;

/** "Details of payment: FUEL DEPOSIT ISAKA OCT" */
const PAID_AHEAD =
  /\b(?:fuel|diesel|mafuta|supplier) (?:deposit|advance|float|balance)\b|\btop-? ?up\b|\bprepa(?:id|y\w*)\b/i;

function isToSupplier({ hints }: SlipBatchItem, { supplier }: PartyNames): boolean {
  return namesIn(hints.beneficiary ?? '', supplier).some(isInFull);
}

/** Whether money has left an account of the company for a supplier */
export function paidSupplier(slip: SlipBatchItem, names: PartyNames): boolean {
  return slip.from !== undefined && !slip.into && isToSupplier(slip, names);
}

/** Whether it is said to be for the balance of the supplier who got it. */
export function isForBalance(slip: SlipBatchItem, said: string, names: PartyNames): boolean {
  return paidSupplier(slip, names) && (INTO_BALANCE.test(said) || PAID_AHEAD.test(slip.hints.narration ?? ''));
}

/** What a slip is recorded as, by what the company's records know of it or by its own words. */
export function likelyActionOf(slip: SlipBatchItem, names: PartyNames): SlipBatchAction | null {
  const { hints, invoices = [], into } = slip;
  if (invoices.length === 1) return 'invoice_payment';
  const action = slipShillings(hints) > 0 && !into ? inferSlipActionFromHints(hints) : null;
  // Where a receipt masks the number, a deposit may be the company's own: only a supplier who is named has got it.
  return action === 'supplier_topup' && !isToSupplier(slip, names) ? null : action;
}

/** The only invoice that the slips name is paid, unless the user names another one. */
export function invoiceOf({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && invoiceRefsIn(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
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

const PARTIES: Partial<Record<SlipBatchAction, readonly [sort: 'owner' | 'supplier', label: string]>> = {
  personal_expense: ['owner', 'mmiliki'],
  personal_revenue: ['owner', 'mmiliki'],
  supplier_topup: ['supplier', 'kwenda supplier'],
};

/** "Nimelipa Gurudumu", beside the slip: whoever was named there gets the money, unless the user names another one. */
export function partyOf(
  { said = '', items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): string {
  const [sort, label] = PARTIES[action] ?? [];
  if (!sort || namePlacesIn(reply, names[sort]).length > 0) return '';
  const places = namePlacesIn(said, names[sort]);
  const [whole] = places.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const isOnly = whole && places.every(({ from, to }) => from >= whole.from && to <= whole.to);
  const name = isOnly ? said.slice(whole.from, whole.to) : '';
  // "Mkuki" is short for the one that its slip names in full.
  const isOnSlip = items.some(({ hints }) => hints.beneficiary?.toLowerCase().includes(name.toLowerCase()));
  return name && !isOnSlip ? ` ${label} ${name}` : '';
}

/** The names that a text has, each as long as it stands there. */
function namesIn(text: string, names: ReadonlySet<string>): readonly string[] {
  const places = namePlacesIn(text, names);
  const isWithin = (one: (typeof places)[number]) =>
    places.some(({ from, to }) => from <= one.from && to >= one.to && to - from > one.to - one.from);
  return places.filter((place) => !isWithin(place)).map(({ from, to }) => text.slice(from, to));
}

/** The only account that a text names in full; else nothing. */
export function accountNamed(text: string, { account }: PartyNames): string {
  const [name = '', another] = namesIn(text, account).filter(isInFull);
  return another ? '' : name;
}

/** Names of one word may stand in any text. */
const isInFull = (name: string) => /\S\s+\S/.test(name);

function onPapers(items: readonly SlipBatchItem[], names: ReadonlySet<string>): readonly string[] {
  const found = items.flatMap(({ hints }) => namesIn(hints.rawText ?? '', names)).filter(isInFull);
  return found.filter((name, at) => found.findIndex((other) => isSamePayee(other, name)) === at);
}

/** "Pesa imetoka petty cash" */
const CAME_FROM =
  /[\s,]+(?:(?:pesa|hela|fedha|money|it)\s+)?(?:(?:i|zi)(?:me|li)toka|(?:came|paid|is)\s+from)\s+(?:kwa\s+)?/gi;

/** The company's account that has paid all of them, as people call it */
function payingAccount(items: readonly SlipBatchItem[]): string {
  const [from = '', another] = new Set(items.map((slip) => slip.from?.split(' · ').at(-1)));
  return another ? '' : from;
}

/** "…, imetoka petty cash Dar", "kutoka salary account" */
const LEADS_TO_ACCOUNT =
  /[\s,;]*(?:\b(?:pesa|hela|fedha|(?:i|zi)?(?:me)?toka|kutoka|from|paid|by|kwa|kwenye|benki?|bank|ya)\b\s*)*$/i;
const CURRENCY = /(?:\b(?:ya|kwa|in|of)\s+)?\b(?:dola|dollars?|usd|shilingi|tzs)\b/gi;

/** What words say that money was for: neither the account that has paid, nor how much it was. */
function purposeSaid(said: string, { account }: PartyNames): string {
  const [place] = namePlacesIn(said, account).toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const rest = place ? `${said.slice(0, place.from).replace(LEADS_TO_ACCOUNT, '')} ${said.slice(place.to)}` : said;
  const amounts = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  const words = amounts.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), rest);
  return purposeIn(tidy(words.replace(CURRENCY, ' ')).replace(/^[^\p{L}\d]+/u, ''));
}

/** How money left the bank, in the words of a withdrawal */
const WAYS: readonly (readonly [way: string, printed: RegExp])[] = [
  ['cheque', /\b(?:cheque|chq|hundi)\b/i],
  ['cash', /\b(?:cash withdraw\w*|kutoa fedha|teller|atm)\b/i],
];

/** "Withdrawal, marekebisho ya ofisi": the words beside a slip say what the money was for, and the slip knows the rest. */
export function withdrawalOf({ items, narration }: SlipBatchDraft, said: string, names: PartyNames): string {
  const from = accountNamed(said, names) || payingAccount(items);
  if (!from) return '';
  const { rawText = '', narration: printed = '' } = items[0]?.hints ?? {};
  const [way] = WAYS.find(([, words]) => words.test(said) || words.test(rawText)) ?? ['bank'];
  // The first lines are the bank's.
  const isOfPaper = rawText.split('\n').slice(2).join('\n').includes(printed);
  const purpose = narration ?? (purposeSaid(said, names) || (isOfPaper ? printed : ''));
  return `kutoka ${from} njia ${way}${purpose && ` maelezo ${purpose}`}`;
}

/** "Dawa za Abdallah Athumani, andika ni matumizi yake": money that went out for an owner; empty where others are named. */
export function ownerExpenseOf({ items }: SlipBatchDraft, said: string, amount: number, names: PartyNames): string {
  const [owner, another] = namesIn(said, names.owner).filter(isInFull);
  const account = accountNamed(said, names) || payingAccount(items);
  if (!owner || another || !account || namesIn(said, names.supplier).some(isInFull)) return '';
  // What comes behind only says how to record it.
  const [about = ''] = purposeSaid(said, names).split(/[,.;]\s+/);
  return `personal expense ya ${owner} ${amount} kutoka ${account} maelezo ${about || owner}`;
}

const EACH = /\b(?:each|kila (?:moja|mmoja|lori|gari)|kwa kila)\b/i;

/** "T 676 DLG and T 976 DKF, 470k each" comes to what the slip says. */
export function isSumOfEach(said: string, amount: number, total: number): boolean {
  return EACH.test(said) && amount * platesIn(said).length === total;
}

/** What is said beside slips is an order like any other: they fill in what it leaves open. */
export function orderOfSlips(batch: SlipBatchDraft, words: string, amount: number, names: PartyNames): string {
  const { items } = batch;
  const { account, supplier, owner } = names;
  const said = withNamesOfPapers(batch, words, names);
  const from = payingAccount(items);
  const accounts = namesIn(said, account);
  const payee = payeesOn(items).find((name) => namesIn(name, supplier).some(isInFull));
  const isOther = from !== '' && accounts.some((name) => !isSamePayee(name, from));
  const isCash = items.every(({ hints }) => hints.transactionKind === 'withdraw' && !hints.payer) && !payee;
  // "Nimetoa cash kwa ajili ya petty cash": the account that has paid is the one whose slip it is.
  if (isCash && isOther) return `cash withdraw ${amount} kutoka ${from} maelezo ${words}`;
  const [cost] = standingCostPlacesIn(said);
  const [named, another] = platesIn(said);
  // With what each of them has cost, it says all.
  if (cost && another && EACH.test(said)) return said;
  const truck = named ?? items[0]?.hints.truckPlate;
  // "Bima ya gari ya Juma, cash ya petty cash": with its slip, it is paid.
  if (cost && truck) return `lipa ${said.slice(cost.from, cost.to)} ya ${formatPlateForDisplay(truck)} ${amount}`;
  const isNamed = [account, supplier, owner].some((known) => namesIn(said, known).length > 0);
  const isSaid = readNamedAmounts(said).some(({ isDoubtful }) => !isDoubtful);
  return [
    said,
    isSaid ? '' : amount,
    from && accounts.length === 0 && `kutoka ${from}`,
    !isNamed && payee && `kwenda ${payee}`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** A reply with the names that its slips have in full: "mkuki" is the one of the two that the paper names. */
export function withNamesOfPapers({ items }: SlipBatchDraft, reply: string, { supplier }: PartyNames): string {
  const known = onPapers(items, supplier);
  const said = reply.replace(CAME_FROM, ' kutoka ');
  const short = namesIn(said, supplier);
  return said.replace(/[\p{L}]{3,}/gu, (word) => {
    const [meant, another] = known.filter((name) => wordsOf(name)[0] === word.toLowerCase());
    const isWhole = short.some((name) => isInFull(name) && wordsOf(name)[0] === word.toLowerCase());
    return meant && !another && !isWhole ? meant : word;
  });
}

/** Whom the papers of a transfer or of an owner's money name, where nobody has said it. */
export function partiesOnPapers({ items }: SlipBatchDraft, action: SlipBatchAction, names: PartyNames): string {
  if (action === 'balance_transfer') {
    const [{ payer = '', beneficiary = '' } = {}, another] = items.map(({ hints }) => hints);
    const areSuppliers = [payer, beneficiary].every((name) => namesIn(name, names.supplier).some(isInFull));
    return areSuppliers && !another ? ` kutoka ${payer} kwenda ${beneficiary}` : '';
  }
  const [sort, label] = PARTIES[action] ?? [];
  const [owner, another] = sort === 'owner' ? onPapers(items, names.owner) : [];
  return owner && !another ? ` ${label} ${owner}` : '';
}

const wordsOf = (name: string): readonly string[] => name.toLowerCase().match(/[a-z]{3,}/g) ?? [];

/** "Gurudumu Tyres Ltd" is Gurudumu Tyres, and Nuru Isaka isn't Nuru Tunduma. */
export function isSamePayee(one = '', other = ''): boolean {
  const [shorter = [], longer = []] = [wordsOf(one), wordsOf(other)].toSorted((a, b) => a.length - b.length);
  return shorter.length > 0 && shorter.every((word) => longer.includes(word));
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

/** Each supplier gets his own money: those on the slips whom a reply may mean. Nobody, where it names another one, or a total. */
export function payeesMeant(
  { items, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  { supplier }: PartyNames,
): readonly string[] {
  const payees = payeesOn(items);
  const isForOne = payees.length + items.filter(({ hints }) => !hints.beneficiary).length < 2;
  if (action !== 'supplier_topup' || totalAmount || payees.length === 0 || isForOne) return [];
  const said = wordsOf(reply);
  const shared = (payee: string) => wordsOf(payee).filter((word) => said.includes(word)).length;
  const most = Math.max(...payees.map(shared));
  const isOther = most === 0 && namesIn(reply, supplier).some((name) => !isOnPapers(items, name));
  return isOther ? [] : payees.filter((payee) => shared(payee) === most);
}

/** One topup goes to one supplier. */
export function askPayee(
  { items }: SlipBatchDraft,
  payees: readonly string[],
  label: string,
  session: AssistantSession,
): AssistantTurnResult {
  return {
    message: `${listSlips(items)}\n\nSlip hizi ni za wapokeaji tofauti, kila mmoja anarekodiwa peke yake. Tuanze na nani? Andika "topup" na jina lake.`,
    suggestions: payees.map((payee) => `${label} ${payee}`),
    session,
  };
}

/** A payment that follows another one is ordered in words: nothing else waits behind a yes. */
function withFactsOf({ hints, from, into }: SlipBatchItem): string {
  const account = (from ?? into ?? '').split(' · ').at(-1);
  const number = hints.reference ? ` maelezo ref ${hints.reference}` : '';
  return `${account && ` kutoka benk ${account}`}${hints.date ? ` tarehe ${hints.date}` : ''}${number}`;
}

/** A topup for each supplier; null while the amount or the account of one isn't sure. */
export function topupsOf({ items }: SlipBatchDraft): readonly string[] | null {
  const isSure = ({ hints, from }: SlipBatchItem) =>
    slipShillings(hints) > 0 && !hints.isAmountGuessed && hints.beneficiary && hints.date && from;
  return items.every(isSure)
    ? items.map((slip) => `topup ${slip.hints.beneficiary} ${slip.hints.amount}${withFactsOf(slip)}`)
    : null;
}

/** "Total remitted 5,600: HL-0349, HL-0380": invoices that come to what was paid are each paid in full. */
export async function paymentsOf({ items }: SlipBatchDraft, turn: Turn): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const { invoices = [], hints = {} } = slip ?? {};
  if (!slip || another || invoices.length < 2) return null;
  const names = await partyNames(turn);
  const isNamed = invoiceRefsIn(turn.words).length > 0;
  // The parts stand there, too.
  for (const amount of isNamed ? [] : amountsOf(hints)) {
    const all = `${invoices.join(', ')} ${amount}`;
    const payments = await invoicesOfTotal(all, names, () => unpaidInvoicesFor(turn));
    if (payments) return payments.map((payment) => payment + withFactsOf(slip));
  }
  return null;
}
