import type { PartyNames } from '@/assistant/money/names/knownNames';
import { sideOfAccount } from '@/assistant/money/names/namedParties';
import {
  isInFull,
  isSamePayee,
  longestPlacesIn,
  namesIn,
  supplierOn,
  withNamesOfPapers,
} from '@/assistant/money/slips/on-papers/namesOnSlips';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { slipFlows } from '@/assistant/money/slips/slipFlows';
import { type CashWithdrawDraft, PAID_OUT } from '@/assistant/money/withdrawal/withdrawalDraft';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { standingCostPlacesIn } from '@/assistant/reading/costs/standingCosts';
import { isPaidFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { purposeIn } from '@/assistant/reading/words-left/mayBePurpose';
import { inferSlipActionFromHints, referenceToNote, type SlipHints } from '@/records/documents/slipHints';
import { formatPlateForDisplay } from '@/records/trucks/plates';
import { accountNamed, payingAccount } from './accountTold';
import { purposeSaid } from './slipPurpose';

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

/** The company's own people have taken out cash. */
export function wereTakenOut(items: readonly SlipBatchItem[], names: PartyNames): boolean {
  const from = payingAccount(items).toLowerCase();
  // Whoever holds the account is nobody else.
  const isOfHolder = ({ payer = '' }: SlipHints) => from.startsWith(payer.toLowerCase());
  const isCash = items.every(({ hints }) => hints.transactionKind === 'withdraw' && isOfHolder(hints));
  return isCash && !supplierOn(items, names);
}

/** "Itoke kwenye salio letu Bima Salama" names no insurance, but whose funds pay. */
function withoutHolderOfFunds(said: string, { supplier }: PartyNames): string {
  const holders = isPaidFromFunds(said) ? longestPlacesIn(said, supplier) : [];
  return holders.reduce((rest, { from, to }) => rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to), said);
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
  const [cost] = slipFlows.personal_expense.phrases.test(said)
    ? []
    : standingCostPlacesIn(withoutHolderOfFunds(said, names));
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

/** A payment that follows another one is ordered in words: nothing else waits behind a yes. */
export function factsToOrder({ hints, from, into }: SlipBatchItem): string {
  const account = (from ?? into ?? '').split(' · ').at(-1);
  const number = hints.reference ? ` maelezo ref ${referenceToNote(hints)}` : '';
  return `${account && ` kutoka benk ${account}`}${hints.date ? ` tarehe ${hints.date}` : ''}${number}`;
}
