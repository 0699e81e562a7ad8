import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { SlipHints } from '@/records/documents/slipHints';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { supplierDisplayName } from '@/records/matching/suppliers';

import { loadBanks } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { findOnlyMentionedName } from '../../reading/findUnexplainedWords';
import { mentionsAccountNumber, normalizeAccountNumber } from '../../reconciliation/accountNumbers';
import type { Turn } from '../../turn/turn';
import { readAccountAliases } from '../accounts';
import { hasExactUnpaidAmount, loadUnpaidInvoicesOnce } from '../invoice-payment/unpaidInvoices';
import type { SlipBatchItem } from './slipBatch';

type Rows = readonly JsonRecord[];

/** A name of one word may also be part of another name. */
const isWhole = (name: string) => name.includes(' ');

function isCalled(name: string, party = ''): boolean {
  return isWhole(name) && normalizeAssistantText(party).includes(normalizeAssistantText(name));
}

function isCalledSo({ account_name }: JsonRecord, party?: string): boolean {
  return isCalled(fieldText(account_name), party);
}

/** The account's full label, such as "Benki ya Pwani · HARBO LOGISTICS operations". */
function labelOf(account: JsonRecord | undefined): string | undefined {
  return account && readAccountAliases(account)[0];
}

function isIncoming({ transactionKind, isReceived }: SlipHints): boolean {
  return transactionKind === 'deposit' || isReceived === true;
}

interface OwnSides {
  /** The company's account that has paid. */
  readonly from?: JsonRecord;
  /** The company's account that has received the money. */
  readonly into?: JsonRecord;
}

const SIDES = /\b(?:(credit(?:ed)?|to|into|kwenda)|debit(?:ed)?|from|kutoka)\b/gi;

/**
 * In "debited 03481764389, credited 06619236980", the last such word before an account's number tells whether it has
 * paid or received.
 */
function sideOf({ account_number }: JsonRecord, text: string): 'from' | 'into' | undefined {
  const number = normalizeAccountNumber(account_number).replace(/^0+/, '');
  const [before = '', behind] = number ? text.split(number) : [];
  const said = behind === undefined ? undefined : [...before.matchAll(SIDES)].at(-1);
  return said && (said[1] ? 'into' : 'from');
}

/** Finds the company's accounts on a slip by their numbers. If a number is incomplete, the account's name counts. */
function ownSides({ rawText = '', ...hints }: SlipHints, accounts: Rows, isIncome: boolean): OwnSides {
  const { accountNumber = '', payer, beneficiary } = hints;
  const named = accounts.filter(({ account_number }) =>
    mentionsAccountNumber(rawText, normalizeAccountNumber(account_number)),
  );
  const payers = accounts.filter((account) => isCalledSo(account, payer));
  const receivers = accounts.filter((account) => isCalledSo(account, beneficiary));
  const [first, second] = named;
  if (first && second) {
    const isOwn = ({ account_number }: JsonRecord) =>
      mentionsAccountNumber(accountNumber, normalizeAccountNumber(account_number));
    const [one, other] = [sideOf(first, rawText), sideOf(second, rawText)];
    const isTurned = one === other ? !isOwn(first) && isOwn(second) : one === 'into' || other === 'from';
    return isTurned ? { from: second, into: first } : { from: first, into: second };
  }
  const into = receivers.length === 1 ? receivers[0] : undefined;
  const from = payers.length === 1 ? payers[0] : undefined;
  // One account may be found by its name, the other one by its number.
  const numbered = first === from || first === into ? undefined : first;
  if (from ?? into) return { from: from ?? numbered, into: into ?? numbered };
  const [called, another] = accounts.filter((account) => account !== first && isCalledSo(account, rawText));
  // As in "kutoka HARBO LOGISTICS operations, kwenda Fuel float 08206021411" (from …, to …).
  if (first && called && !another && sideOf(first, rawText) === 'into') return { from: called, into: first };
  // If the number can't be read, the name is enough: "FROM A/C FUEL FLOAT".
  const own = first ?? (another ? undefined : called);
  return isIncome ? { into: own } : { from: own };
}

/** Unpaid invoices of the customer on a deposit slip: those over the same amount, or else all of them. */
function invoicesOfPayer({ rawText = '', amount = 0 }: SlipHints, unpaid: Rows): Rows {
  const text = normalizeAssistantText(rawText);
  const theirs = unpaid.filter((invoice) => {
    const customer = normalizeAssistantText(readInvoiceParty(invoice));
    return isWhole(customer) && text.includes(customer);
  });
  const ofAmount = theirs.filter((invoice) => hasExactUnpaidAmount(invoice, amount));
  return ofAmount.length > 0 ? ofAmount : theirs;
}

/** The company's unpaid invoices that a slip is for. */
async function invoicesOn(hints: SlipHints, turn: Turn): Promise<readonly string[]> {
  const numbers = findInvoiceNumbers(hints.rawText ?? '');
  const cameIn = isIncoming(hints);
  if (numbers.length === 0 && !cameIn) return [];
  const unpaid = await loadUnpaidInvoicesOnce(turn).catch(() => []);
  const named = unpaid.filter((invoice) => numbers.includes(readInvoiceNumber(invoice)));
  return (named.length > 0 || !cameIn ? named : invoicesOfPayer(hints, unpaid)).map(readInvoiceNumber);
}

/** Adds what the company's records know about a slip: its accounts, its supplier and its invoices. */
export async function withMatchingRecords(slip: SlipBatchItem, turn: Turn): Promise<SlipBatchItem> {
  const { hints } = slip;
  if (hints.isFailed || hints.isUnpaid || !hints.rawText) return slip;
  const token = turn.options.token ?? '';
  const [accounts, suppliers, invoices] = await Promise.all([
    loadBanks(token).catch(() => []),
    loadSuppliersForAssistant(token).catch(() => []),
    invoicesOn(hints, turn),
  ]);
  const supplier = findOnlyMentionedName(hints.rawText, suppliers.map(supplierDisplayName).filter(isWhole));
  // Money for a supplier doesn't come from a customer, even if the slip says "deposit".
  const isForSupplier = supplier !== undefined && !isCalled(supplier, hints.payer) && !hints.isReceived;
  const isIncome = (isIncoming(hints) && !isForSupplier) || invoices.length > 0;
  const { from, into } = ownSides(hints, accounts, isIncome);
  const closed = [from, into].find((account) => account?.status === 'inactive');
  const own = labelOf(from ?? into);
  const isOut = invoices.length === 0 && !hints.isReceived;
  const paid = { ...hints, beneficiary: hints.beneficiary ?? (isOut ? supplier : undefined) };
  return {
    ...slip,
    // The account's name as in the records, however it is printed on the slip.
    hints: own ? { ...paid, bankQuery: own, sourceKind: 'bank', sourceLabel: own } : paid,
    from: labelOf(from),
    into: labelOf(into),
    closed: labelOf(closed),
    invoices,
  };
}
