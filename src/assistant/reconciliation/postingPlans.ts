/*
 * Turns the findings of a bank reconciliation into cash entries to be posted, without saving
 * anything itself. Three planners share the `PostingPlan` shape: one for bank charges, one for
 * lines tied to an invoice, supplier or own account, and one for plain deposits and withdrawals.
 * The last two divide the lines by `isDoubtful`, so neither takes a finding that the other
 * accepts. Plain lines are first classified by amount and narration, then withdrawals sharing a
 * reference are reduced to one, and lastly payer, method and notes are worked out.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatWithCents } from '@/core/money/moneyText';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import type { CashEntryPath } from '@/records/treasury/saveCashEntry';

import { isFeeOrVatSibling } from './bankCharges';
import { extractCustomerLabelFromCreditNarration, resolveDepositCustomerName } from './depositCustomer';
import { roundForCurrency } from './pairEntries';
import { findingsForBankChargePost } from './reconciliationReport';
import type { BankReconFinding, BankReconLine, OwnTransfer, PaidInvoice, PaidSupplier } from './reconciliationTypes';

/**
 * `sync` posts every missing line, `deposits` only customers' payments, `withdrawals` only clear cash withdrawals, and
 * `all` both of these.
 */
export type PostingMode = 'sync' | 'deposits' | 'withdrawals' | 'all';

/**
 * One entry to be written, kept with the finding it came from. `list` carries the direction, so
 * `amount` has no sign. Several postings can share a finding, as when one line pays two invoices.
 */
export interface Posting {
  readonly finding: BankReconFinding;
  readonly list: CashEntryPath;
  readonly amount: number;
  readonly date: string;
  readonly method: string;
  readonly notes: string;
  /** The invoice that the line pays. */
  readonly invoice?: PaidInvoice;
  /** The supplier whose funds the line tops up. */
  readonly supplier?: PaidSupplier;
  /** The company's other account, for a transfer. */
  readonly transfer?: OwnTransfer;
}

/** A line with an invoice, a supplier or a transfer is never posted as a plain deposit or withdrawal. */
export const isIdentifiedPayment = ({
  invoice,
  supplier,
  transfer,
}: Pick<Posting, 'invoice' | 'supplier' | 'transfer'>) => (invoice ?? supplier ?? transfer) !== undefined;

export interface PostingPlan {
  readonly postings: readonly Posting[];
  /** Number of lines that the user has to check. */
  readonly manual: number;
  /** Number of lines that are parts of a larger withdrawal. */
  readonly skipped: number;
}

type LineKind = 'customer_deposit' | 'cash_withdraw' | 'manual';

const PAID_IN = /FROM|CREDIT|RECEIPT|DEPOSIT|TRANSFER|MALIPO|PAYMENT|INWARD|INCOMING/i;
const INTERNAL = /\bIB FT FROM HARBO LOGI|\bIB BATCH:|\bGePG\s+BIL\b|\bSTAMPDUTY\b|\bSIMAPP TIPS/i;
const CASH =
  /IB FT TO TIGOPESA|TO TIGOPE|TO MPESA|SIMAPP FT TO|CASH W\/DRAW|CASH CHEQUE|TELLERP CARDLESS|TELLERP CASHWITHDRAW|CARDLESSWITHDRAW/i;
const LARGE_DEPOSIT = 200_000;
const LEAST_CASH = 50_000;

/**
 * Any credit makes the line a deposit, so the rules for withdrawals apply only without one.
 * Outside sync mode, a credit of 200,000 passes on its size alone, while 150,000 needs a
 * customer's name or a word from `PAID_IN`.
 */
export function classifyLineForAutoPost({ debit, credit, narration }: BankReconLine, syncMode = false): LineKind {
  if (credit > 0) {
    const isPaidIn = syncMode || extractCustomerLabelFromCreditNarration(narration) || PAID_IN.test(narration);
    return isPaidIn || credit >= LARGE_DEPOSIT ? 'customer_deposit' : 'manual';
  }
  // This stands before the fee check, so sync mode also takes fees and small debits as
  // withdrawals.
  if (syncMode) return 'cash_withdraw';
  // Small fees were already recognised as bank charges.
  if (isFeeOrVatSibling(narration, debit)) return 'manual';
  // `INTERNAL` overrides `CASH`: a narration that matches both stays manual. "TO MPESA" with a
  // debit of 50,000 is a withdrawal, with 49,999 it is not.
  return !INTERNAL.test(narration) && debit >= LEAST_CASH && CASH.test(narration) ? 'cash_withdraw' : 'manual';
}

/**
 * The order decides, because the first match wins: a narration with both MPESA and ATM gives
 * `mobile`.
 */
const METHODS = [
  ['mobile', /TIGOPESA|MPESA|TIGOPE|MOBILE/i],
  ['check', /CHEQUE|CHQ\.|CASH W\/DRAW/i],
  ['cash', /CARDLESS|TELLERP|ATM/i],
] as const;

export function withdrawMethodFromNarration(narration: string): string {
  return METHODS.find(([, words]) => words.test(narration))?.[0] ?? 'bank';
}

const REFERENCE = /\bREF:?([0-9a-f]{8,})\b/i;

/** If withdrawals have the same reference, the largest is the withdrawal, and the others are its parts. */
function isPartOfAnother({ bankLine }: BankReconFinding, all: readonly BankReconFinding[]): boolean {
  // Lower case lets the same hexadecimal reference match however the bank wrote it.
  const referenceOf = (line?: BankReconLine) => REFERENCE.exec(line?.narration ?? '')?.[1]?.toLowerCase();
  const reference = referenceOf(bankLine);
  if (!reference || !bankLine) return false;
  const same = all.flatMap(({ bankLine: line }) => (line && referenceOf(line) === reference ? line : []));
  const most = Math.max(...same.map(({ debit }) => debit));
  // Compares by identity, so `all` must hold the very same line objects. On equal debits `find`
  // settles on the first, which leaves exactly one of the group to be posted.
  return same.find(({ debit }) => debit === most) !== bankLine;
}

export function planCharges(findings: readonly BankReconFinding[], currency: AccountCurrency): PostingPlan {
  const postings = findingsForBankChargePost(findings).map((finding): Posting => {
    const { postAmount = 0, postNotes, bankLine } = finding;
    return {
      finding,
      list: '/cash-withdraw',
      amount: roundForCurrency(postAmount, currency),
      date: bankLine?.date ?? '',
      method: 'bank',
      notes: postNotes ?? 'BANK CHARGES',
    };
  });
  return { postings, manual: 0, skipped: 0 };
}

const topupNotes = ({ label, order, rate }: PaidSupplier) =>
  (order ? `Order ${order.number} · ${label}` : `Topup ${label}`) + (rate ? ` · rate ${formatWithCents(rate)}` : '');

/** Plans the lines that name an invoice, a supplier or another account. Each invoice is paid only once. */
export function planIdentifiedPayments(findings: readonly BankReconFinding[], currency: AccountCurrency): PostingPlan {
  // Shared by all findings of this call, so the earliest line that names an invoice gets it.
  const paid = new Set<string>();
  const postings = findings.flatMap((finding): Posting | readonly Posting[] => {
    const { bankLine: line, invoices = [], supplier, transfer, isDoubtful } = finding;
    if (!line || !isDoubtful) return [];
    const posting = { finding, date: line.date, method: 'bank' };
    // A transfer is tried first, then a supplier, then invoices; a finding with more than one of
    // them is posted only as the first.
    if (transfer) {
      const isOut = line.debit > 0;
      return {
        ...posting,
        ...{ amount: roundForCurrency(line.debit || line.credit, currency), transfer },
        list: isOut ? '/cash-withdraw' : '/cash-deposit',
        notes: `Uhamisho ${isOut ? 'kwenda' : 'kutoka'} ${transfer.label}`,
      };
    }
    if (supplier) {
      const amount = roundForCurrency(line.debit, currency);
      return { ...posting, amount, list: '/cash-withdraw', notes: topupNotes(supplier), supplier };
    }
    // One invoice already taken drops the whole line. This has to run before the `map` below,
    // which adds the line's own invoices to `paid`.
    if (invoices.some(({ id }) => paid.has(id))) return [];
    return invoices.map((invoice) => {
      paid.add(invoice.id);
      // Takes the share received for this invoice, not the line's credit: shares of 300,000 and
      // 200,000 become two postings.
      const amount = roundForCurrency(invoice.received, currency);
      return {
        ...posting,
        amount,
        list: '/cash-deposit',
        notes: `Invoice ${invoice.number} · ${invoice.party}`,
        invoice,
      };
    });
  });
  return { postings, manual: 0, skipped: 0 };
}

/** Plans plain deposits and withdrawals, deposits first. `planCharges` plans the charges. */
export function planDepositsAndWithdrawals(
  findings: readonly BankReconFinding[],
  customers: readonly JsonRecord[],
  mode: PostingMode,
  currency: AccountCurrency,
): PostingPlan {
  const isSync = mode === 'sync';
  const lacking = findings.filter(({ status }) => status === 'unmatched_bank');
  const kindOf = ({ bankLine, isDoubtful }: BankReconFinding) =>
    bankLine && !isDoubtful ? classifyLineForAutoPost(bankLine, isSync) : 'manual';
  const deposits = mode === 'withdrawals' ? [] : lacking.filter((each) => kindOf(each) === 'customer_deposit');
  const withdrawals = mode === 'deposits' ? [] : lacking.filter((each) => kindOf(each) === 'cash_withdraw');
  // Sync mode keeps every withdrawal, even those with a common reference.
  const whole = isSync ? withdrawals : withdrawals.filter((each) => !isPartOfAnother(each, withdrawals));

  const postings = [...deposits, ...whole].flatMap((finding): Posting | readonly Posting[] => {
    const { bankLine, about } = finding;
    if (!bankLine) return [];
    const { credit, debit, date } = bankLine;
    // For a withdrawal, the words in `about` go before the bank's and so can also decide the
    // method. For a deposit they replace the bank's words when the payer is looked up.
    const narration = about && !credit ? `${about} — ${bankLine.narration}` : about || bankLine.narration;
    const amount = roundForCurrency(credit || debit, currency);
    if (amount === 0) return [];
    if (!credit) {
      const notes = narration.slice(0, 120).trim() || 'Bank withdrawal';
      return { finding, list: '/cash-withdraw', amount, date, method: withdrawMethodFromNarration(narration), notes };
    }
    const payer = resolveDepositCustomerName(narration, customers, isSync ? { amount, currency } : undefined);
    // A deposit without a payer is not posted, but still counts as manual below in the `sync` and
    // `all` modes.
    if (!payer) return [];
    const notes = about && !payer.customerId ? `${about} — ${bankLine.narration}`.slice(0, 120) : payer.depositNotes;
    return { finding, list: '/cash-deposit', amount, date, method: 'bank', notes };
  });
  const skipped = withdrawals.length - whole.length;
  const isAll = isSync || mode === 'all';
  // Each finding gives at most one posting here, so subtraction works: 10 missing lines, 6 posted
  // and 1 skipped leave 3 to check. The narrower modes report 0, as they pass over the other kind
  // on purpose.
  return { postings, skipped, manual: isAll ? lacking.length - postings.length - skipped : 0 };
}
