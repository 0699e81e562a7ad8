import { findOnlyTruckPlate } from '@/records/documents/fleetPlates';
import { inferSlipActionFromHints } from '@/records/documents/slipHints';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { collapseWhitespace } from '../../language/phrases';
import { readPurposeText } from '../../reading/canBePurpose';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { findFixedCostRanges } from '../../reading/fixedCosts';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../../reading/readInvoiceReference';
import { platesIn } from '../../reading/readReplyPlate';
import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { splitPaymentAcrossInvoices } from '../invoice-payment/splitPaymentAcrossInvoices';
import { loadUnpaidInvoicesOnce } from '../invoice-payment/unpaidInvoices';
import { loadPartyNames, type PartyNames } from '../knownNames';
import { possibleSlipAmounts } from './duplicateSlips';
import { formatSlipList, type SlipBatchDraft, type SlipBatchItem, slipShillings } from './slipBatch';
import type { SlipBatchAction } from './slipFlows';

/** For a monthly expense, the truck on the slips, unless the user names one. */
export function buildTruckPhrase({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [truck, another] = new Set(items.map(({ hints }) => hints.truckPlate));
  const isItsOwn = action === 'monthly_expense' && truck && !another && !findOnlyTruckPlate(reply);
  return isItsOwn ? ` truck ${formatPlateForDisplay(truck)}` : '';
}

const INTO_BALANCE = /\b(?:balance|salio|float|deposit|advance|account|akaunti|akiba)\b/i;

const PAID_AHEAD =
  /\b(?:fuel|diesel|mafuta|supplier) (?:deposit|advance|float|balance)\b|\btop-? ?up\b|\bprepa(?:id|y\w*)\b/i;

function isToSupplier({ hints }: SlipBatchItem, { supplier }: PartyNames): boolean {
  return namesIn(hints.beneficiary ?? '', supplier).some(isInFull);
}

/** Whether one of the company's accounts has paid a supplier. */
export function isSupplierPayment(slip: SlipBatchItem, names: PartyNames): boolean {
  return slip.from !== undefined && !slip.into && isToSupplier(slip, names);
}

/** Whether the user or the slip says that the payment is for the supplier's balance. */
export function isForSupplierBalance(slip: SlipBatchItem, said: string, names: PartyNames): boolean {
  return isSupplierPayment(slip, names) && (INTO_BALANCE.test(said) || PAID_AHEAD.test(slip.hints.narration ?? ''));
}

/** The likely purpose of a slip, from the company's records or from its text. */
export function findLikelySlipAction(slip: SlipBatchItem, names: PartyNames): SlipBatchAction | null {
  const { hints, invoices = [], into } = slip;
  if (invoices.length === 1) return 'invoice_payment';
  const action = slipShillings(hints) > 0 && !into ? inferSlipActionFromHints(hints) : null;
  // The receiver may be the company itself, if the receipt hides part of the account number. So it's only a top-up if a
  // supplier is named.
  return action === 'supplier_topup' && !isToSupplier(slip, names) ? null : action;
}

/** The invoice on the slips, if there is only one and the user names none. */
export function buildInvoicePhrase({ items }: SlipBatchDraft, action: SlipBatchAction, reply: string): string {
  const [invoice, another] = new Set(items.flatMap(({ invoices }) => invoices ?? []));
  const isMeant = action === 'invoice_payment' && invoice && !another && findAllInvoiceReferences(reply).length === 0;
  return isMeant ? ` ${invoice}` : '';
}

/** The other invoices on the slips, if only some of them are being paid. */
export function findOtherSlipInvoices(
  { items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
): readonly string[] {
  const named = items.flatMap(({ hints, invoices = [] }) => {
    const printed = findInvoiceNumbers(hints.rawText ?? '');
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

/**
 * The party that the user named earlier, as in "nimelipa Gurudumu" (I have paid Gurudumu), unless the reply names
 * another one.
 */
export function buildPartyPhrase(
  { said = '', items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): string {
  const [sort, label] = PARTIES[action] ?? [];
  if (!sort || findNameRanges(reply, names[sort]).length > 0) return '';
  const places = findNameRanges(said, names[sort]);
  const [whole] = places.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const isOnly = whole && places.every(({ from, to }) => from >= whole.from && to <= whole.to);
  const name = isOnly ? said.slice(whole.from, whole.to) : '';
  // The slip has the full name, which is better than a short one such as "Mkuki".
  const isOnSlip = items.some(({ hints }) => hints.beneficiary?.toLowerCase().includes(name.toLowerCase()));
  return name && !isOnSlip ? ` ${label} ${name}` : '';
}

/** The known names in a text, without those that are part of a longer one. */
function namesIn(text: string, names: ReadonlySet<string>): readonly string[] {
  const places = findNameRanges(text, names);
  const isWithin = (one: (typeof places)[number]) =>
    places.some(({ from, to }) => from <= one.from && to >= one.to && to - from > one.to - one.from);
  return places.filter((place) => !isWithin(place)).map(({ from, to }) => text.slice(from, to));
}

/** The account that a text names in full. Empty if there are several. */
export function readFullAccountName(text: string, { account }: PartyNames): string {
  const [name = '', another] = namesIn(text, account).filter(isInFull);
  return another ? '' : name;
}

/** Names of one word may appear in a text by chance. */
const isInFull = (name: string) => /\S\s+\S/.test(name);

function onPapers(items: readonly SlipBatchItem[], names: ReadonlySet<string>): readonly string[] {
  const found = items.flatMap(({ hints }) => namesIn(hints.rawText ?? '', names)).filter(isInFull);
  return found.filter((name, at) => found.findIndex((other) => isSamePayee(other, name)) === at);
}

const CAME_FROM =
  /[\s,]+(?:(?:pesa|hela|fedha|money|it)\s+)?(?:(?:i|zi)(?:me|li)toka|(?:came|paid|is)\s+from)\s+(?:kwa\s+)?/gi;

/** The company's account that has paid all slips, by its usual name. */
function payingAccount(items: readonly SlipBatchItem[]): string {
  const [from = '', another] = new Set(items.map((slip) => slip.from?.split(' · ').at(-1)));
  return another ? '' : from;
}

/** Words before the account that belong to it, as in "…, imetoka petty cash Dar" (it came from petty cash Dar). */
const LEADS_TO_ACCOUNT =
  /[\s,;]*(?:\b(?:pesa|hela|fedha|(?:i|zi)?(?:me)?toka|kutoka|from|paid|by|kwa|kwenye|benki?|bank|ya)\b\s*)*$/i;
const CURRENCY = /(?:\b(?:ya|kwa|in|of)\s+)?\b(?:dola|dollars?|usd|shilingi|tzs)\b/gi;

/** What the money was for, without the account and the amount. */
function purposeSaid(said: string, { account }: PartyNames): string {
  const [place] = findNameRanges(said, account).toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const rest = place ? `${said.slice(0, place.from).replace(LEADS_TO_ACCOUNT, '')} ${said.slice(place.to)}` : said;
  const amounts = readMentionedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  const words = amounts.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), rest);
  return readPurposeText(collapseWhitespace(words.replace(CURRENCY, ' ')).replace(/^[^\p{L}\d]+/u, ''));
}

/** How the money left the bank, in the words that withdrawals use. */
const WAYS: readonly (readonly [way: string, printed: RegExp])[] = [
  ['cheque', /\b(?:cheque|chq|hundi)\b/i],
  ['cash', /\b(?:cash withdraw\w*|kutoa fedha|teller|atm)\b/i],
];

/** An order for a withdrawal: the user says what the money was for, the slip has the rest. */
export function buildWithdrawalCommand({ items, narration }: SlipBatchDraft, said: string, names: PartyNames): string {
  const from = readFullAccountName(said, names) || payingAccount(items);
  if (!from) return '';
  const { rawText = '', narration: printed = '' } = items[0]?.hints ?? {};
  const [way] = WAYS.find(([, words]) => words.test(said) || words.test(rawText)) ?? ['bank'];
  // The first two lines are the bank's header.
  const isOfPaper = rawText.split('\n').slice(2).join('\n').includes(printed);
  const purpose = narration ?? (purposeSaid(said, names) || (isOfPaper ? printed : ''));
  return `kutoka ${from} njia ${way}${purpose && ` maelezo ${purpose}`}`;
}

/**
 * An order for an owner's personal expense: "dawa za Abdallah Athumani" (medicine for Abdallah Athumani). Empty if
 * somebody else is named, too.
 */
export function buildOwnerExpenseCommand(
  { items }: SlipBatchDraft,
  said: string,
  amount: number,
  names: PartyNames,
): string {
  const [owner, another] = namesIn(said, names.owner).filter(isInFull);
  const account = readFullAccountName(said, names) || payingAccount(items);
  if (!owner || another || !account || namesIn(said, names.supplier).some(isInFull)) return '';
  // The rest often only tells how to record it.
  const [about = ''] = purposeSaid(said, names).split(/[,.;]\s+/);
  return `personal expense ya ${owner} ${amount} kutoka ${account} maelezo ${about || owner}`;
}

const EACH = /\b(?:each|kila (?:moja|mmoja|lori|gari)|kwa kila)\b/i;

/** In "T 676 DLG and T 976 DKF, 470k each", both amounts together are the total of the slip. */
export function isAmountPerTruck(said: string, amount: number, total: number): boolean {
  return EACH.test(said) && amount * platesIn(said).length === total;
}

/** Completes what the user said about the slips with facts from them, so that it can be read like any other order. */
export function buildSlipCommand(batch: SlipBatchDraft, words: string, amount: number, names: PartyNames): string {
  const { items } = batch;
  const { account, supplier, owner } = names;
  const said = expandSupplierNames(batch, words, names);
  const from = payingAccount(items);
  const accounts = namesIn(said, account);
  const payee = findSlipPayees(items).find((name) => namesIn(name, supplier).some(isInFull));
  const isOther = from !== '' && accounts.some((name) => !isSamePayee(name, from));
  const isCash = items.every(({ hints }) => hints.transactionKind === 'withdraw' && !hints.payer) && !payee;
  // "Nimetoa cash kwa ajili ya petty cash" (I withdrew cash for petty cash): the account on the slip has paid, not
  // petty cash.
  if (isCash && isOther) return `cash withdraw ${amount} kutoka ${from} maelezo ${words}`;
  const [cost] = findFixedCostRanges(said);
  const [named, another] = platesIn(said);
  // An amount for each truck is a complete order.
  if (cost && another && EACH.test(said)) return said;
  const truck = named ?? items[0]?.hints.truckPlate;
  // "Bima ya gari ya Juma" (the insurance of Juma's truck) is paid already, because there is a slip.
  if (cost && truck) return `lipa ${said.slice(cost.from, cost.to)} ya ${formatPlateForDisplay(truck)} ${amount}`;
  const isNamed = [account, supplier, owner].some((known) => namesIn(said, known).length > 0);
  const isSaid = readMentionedAmounts(said).some(({ isDoubtful }) => !isDoubtful);
  return [
    said,
    isSaid ? '' : amount,
    from && accounts.length === 0 && `kutoka ${from}`,
    !isNamed && payee && `kwenda ${payee}`,
  ]
    .filter(Boolean)
    .join(' ');
}

/** Replaces a supplier's short name, such as "mkuki", by the full name on the slips. */
export function expandSupplierNames({ items }: SlipBatchDraft, reply: string, { supplier }: PartyNames): string {
  const known = onPapers(items, supplier);
  const said = reply.replace(CAME_FROM, ' kutoka ');
  const short = namesIn(said, supplier);
  return said.replace(/[\p{L}]{3,}/gu, (word) => {
    const [meant, another] = known.filter((name) => wordsOf(name)[0] === word.toLowerCase());
    const isWhole = short.some((name) => isInFull(name) && wordsOf(name)[0] === word.toLowerCase());
    return meant && !another && !isWhole ? meant : word;
  });
}

/** The parties on the slips, if the user has named nobody: both suppliers of a transfer, or the owner. */
export function buildSlipPartiesPhrase({ items }: SlipBatchDraft, action: SlipBatchAction, names: PartyNames): string {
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

/** "Gurudumu Tyres Ltd" and "Gurudumu Tyres" are the same. "Nuru Isaka" and "Nuru Tunduma" aren't. */
export function isSamePayee(one = '', other = ''): boolean {
  const [shorter = [], longer = []] = [wordsOf(one), wordsOf(other)].toSorted((a, b) => a.length - b.length);
  return shorter.length > 0 && shorter.every((word) => longer.includes(word));
}

/** Everyone who received money, without duplicates. */
export function findSlipPayees(items: readonly SlipBatchItem[]): readonly string[] {
  const named = items.flatMap(({ hints }) => hints.beneficiary ?? []);
  return named.filter((payee, at) => named.findIndex((other) => isSamePayee(other, payee)) === at);
}

function isOnPapers(items: readonly SlipBatchItem[], name: string): boolean {
  return items.some(({ hints }) => isSamePayee(name, hints.rawText));
}

/** Whether a text names an account, a supplier or an owner who isn't on the slips. */
export function mentionsOtherParty({ items }: Pick<SlipBatchDraft, 'items'>, text: string, names: PartyNames): boolean {
  const named = [names.account, names.supplier, names.owner].flatMap((known) => namesIn(text, known));
  return named.some((name) => !isOnPapers(items, name));
}

/**
 * The suppliers on the slips who may be meant by a top-up. Empty if the reply names another one, or if there is a typed
 * total.
 */
export function findTopupPayees(
  { items, totalAmount }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  { supplier }: PartyNames,
): readonly string[] {
  const payees = findSlipPayees(items);
  const isForOne = payees.length + items.filter(({ hints }) => !hints.beneficiary).length < 2;
  if (action !== 'supplier_topup' || totalAmount || payees.length === 0 || isForOne) return [];
  const said = wordsOf(reply);
  const shared = (payee: string) => wordsOf(payee).filter((word) => said.includes(word)).length;
  const most = Math.max(...payees.map(shared));
  const isOther = most === 0 && namesIn(reply, supplier).some((name) => !isOnPapers(items, name));
  return isOther ? [] : payees.filter((payee) => shared(payee) === most);
}

/** Asks which supplier comes first, because each one needs a separate top-up. */
export function askWhichPayeeFirst(
  { items }: SlipBatchDraft,
  payees: readonly string[],
  label: string,
  session: AssistantSession,
): AssistantTurnResult {
  return {
    message: `${formatSlipList(items)}\n\nSlip hizi ni za wapokeaji tofauti, kila mmoja anarekodiwa peke yake. Tuanze na nani? Andika "topup" na jina lake.`,
    suggestions: payees.map((payee) => `${label} ${payee}`),
    session,
  };
}

/**
 * Account, date and reference of a slip, in the words of an order. Payments that wait for an earlier one are stored as
 * such orders.
 */
function withFactsOf({ hints, from, into }: SlipBatchItem): string {
  const account = (from ?? into ?? '').split(' · ').at(-1);
  const number = hints.reference ? ` maelezo ref ${hints.reference}` : '';
  return `${account && ` kutoka benk ${account}`}${hints.date ? ` tarehe ${hints.date}` : ''}${number}`;
}

/** One top-up order for each supplier. Null if a slip's amount, date, account or receiver is unclear. */
export function buildTopupCommands({ items }: SlipBatchDraft): readonly string[] | null {
  const isSure = ({ hints, from }: SlipBatchItem) =>
    slipShillings(hints) > 0 && !hints.isAmountGuessed && hints.beneficiary && hints.date && from;
  return items.every(isSure)
    ? items.map((slip) => `topup ${slip.hints.beneficiary} ${slip.hints.amount}${withFactsOf(slip)}`)
    : null;
}

/**
 * If the invoices on a slip add up to its amount, each one is paid in full: "total remitted 5,600: HL-0349, HL-0380".
 */
export async function buildInvoicePaymentCommands(
  { items }: SlipBatchDraft,
  turn: Turn,
): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const { invoices = [], hints = {} } = slip ?? {};
  if (!slip || another || invoices.length < 2) return null;
  const names = await loadPartyNames(turn);
  const isNamed = findAllInvoiceReferences(turn.typedText).length > 0;
  // The slip may also show the single amounts, so each figure is tried as the total.
  for (const amount of isNamed ? [] : possibleSlipAmounts(hints)) {
    const all = `${invoices.join(', ')} ${amount}`;
    const payments = await splitPaymentAcrossInvoices(all, names, () => loadUnpaidInvoicesOnce(turn));
    if (payments) return payments.map((payment) => payment + withFactsOf(slip));
  }
  return null;
}
