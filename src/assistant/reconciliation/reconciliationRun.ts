import { mapInSlices } from '@/core/actions/runInSlices';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { fetchBankAccountStatementRows, peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readIsoDay } from '@/core/time/readIsoDay';
import { formatBankStatementMetadataSummary } from '@/records/documents/bankStatementHeader';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';

import { loadInvoicePayments, loadStockOrders, loadUnpaidInvoices } from '../answers/reading/companyLists';
import { loadLastDollarRate } from '../lists/lastDollarRate';
import { loadList } from '../lists/listCache';
import { loadSuppliersForAssistant } from '../lists/supplierLists';
import { createCustomerIdFinder } from './depositCustomer';
import { findUnrelatedEntries, readCurrentBalance } from './findUnrelatedEntries';
import { withExplainedSide, withExplanations } from './lineFixes';
import { markPossibleWithdrawalParts } from './markPossibleWithdrawalParts';
import { matchCombinedAmounts } from './matchCombinedAmounts';
import { buildUnclearFinding, buildUnmatchedEntryFinding, reconcileBankStatement } from './matchStatement';
import { markHalfBookedTransfer, markTransferOrOrderPayment, mentionsStockOrder } from './ownTransfers';
import { createPaidInvoiceFinder, isPossibleInvoicePayment } from './paidInvoices';
import {
  arePaidByDifferentCustomers,
  buildDoubtfulPairFinding,
  type CustomerIdFinder,
  groupBy,
  MOST_DAYS_APART,
  pairEqualAmounts,
} from './pairEntries';
import {
  createPaidSupplierFinder,
  markAsInvoicePayment,
  markAsSupplierTopup,
  markAsTruckCost,
  markPaymentToPerson,
  markPurposeUnknown,
} from './paymentPurposes';
import { formatReconciliationReport, reviewableFindings } from './reconciliationReport';
import type {
  BankReconDraft,
  BankReconFinding,
  BankReconLine,
  BankReconSystemLine,
  Ledger,
} from './reconciliationTypes';
import { markReversedPayments } from './reversedLines';
import { closingBalanceFromUpload, withDebitOrCredit } from './statementRows';
import { inferRemainingSides } from './statementSides';

const ID = fieldList('id', 'reference');
const DATE = fieldList('date', 'transaction_date', 'value_date');
const NARRATION = fieldList('description', 'narration', 'recipient', 'reference', 'customer_name', 'category');
const OUT = fieldList('debit', 'withdrawal');
const INTO = fieldList('credit', 'deposit');
const AMOUNT = fieldList('amount', 'transaction_amount');
const KIND = fieldList('type', 'transaction_type', 'category');
const CATEGORY = fieldList('category', 'type');

/** Below 0 if money left the account. */
function readSystemLineAmount(row: JsonRecord): number {
  const [out, into] = [OUT, INTO].map((fields) => Math.abs(amountOrZero(firstPresent(row, fields))));
  if (into) return into;
  if (out) return -out;
  const amount = amountOrZero(firstPresent(row, AMOUNT));
  return /withdraw|payment|debit/i.test(firstPresentText(row, KIND)) ? -Math.abs(amount) : amount;
}

function systemLine(row: JsonRecord, index: number): BankReconSystemLine {
  const date = readIsoDay(firstPresent(row, DATE));
  return {
    id: firstFilledText(row, ID) || `sys-${index}-${date}`,
    reference: firstFilledText(row, fieldList('reference')),
    date,
    narration: firstFilledText(row, NARRATION) || 'Transaction',
    amount: readSystemLineAmount(row),
    category: firstFilledText(row, CATEGORY),
  };
}

/** Loads the entries around the days of a statement. Throws if this fails. */
async function readLedger(token: string, accountId: string, lines: readonly BankReconLine[]): Promise<Ledger> {
  const days = lines.map(({ date }) => date).sort();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const later = { from: addCalendarDays(last, 1), to: addCalendarDays(last, MOST_DAYS_APART) };
  const period = { from: addCalendarDays(first, -MOST_DAYS_APART), to: last };
  const after = await fetchBankAccountStatementRows(token, accountId, later);
  // Only the balance of the latest request is kept, so the statement's own days come last.
  const rows = await fetchBankAccountStatementRows(token, accountId, period);
  const summary = peekBankStatementSummary(accountId, period);
  const closing = summary && firstPresent(summary, fieldList('closing_balance'));
  const entries = (await enrichBankStatementRowsForExport(token, [...rows, ...after])).map(systemLine);
  return {
    entries: [...new Map(entries.map((entry) => [entry.id, entry])).values()],
    closingBalance: closing === undefined || closing === null ? null : amountOrZero(closing),
  };
}

type Entries = readonly BankReconSystemLine[];

/** If the books have the payment, they tell whether its money came in or went out. */
function pairUnclear(lines: readonly BankReconLine[], entries: Entries, currency: AccountCurrency) {
  const findings: BankReconFinding[] = [];
  let left = entries;
  for (const side of ['credit', 'debit'] as const) {
    const known = new Set(findings.map(({ bankLine }) => bankLine?.id));
    const asked = lines.filter(({ id }) => !known.has(id)).map((line) => withDebitOrCredit(line, side));
    const matched = pairEqualAmounts(asked, left, currency).findings.filter(({ status }) => status === 'matched');
    const used = new Set(matched.map(({ systemLine: entry }) => entry?.id));
    findings.push(...matched);
    left = left.filter(({ id }) => !used.has(id));
  }
  const known = new Set(findings.map(({ bankLine }) => bankLine?.id));
  const open = lines.filter(({ id }) => !known.has(id)).map((line) => buildUnclearFinding(line, currency));
  return { findings: [...open, ...findings], entries: left };
}

export function matchWithBooks(
  { uploadedLines, currency }: Pick<BankReconDraft, 'uploadedLines' | 'currency'>,
  entries: Entries,
  payerIn?: CustomerIdFinder,
): readonly BankReconFinding[] {
  const paired = pairEqualAmounts(uploadedLines, entries, currency, payerIn);
  const unclear = pairUnclear(
    uploadedLines.filter((line) => line.unclear),
    paired.entries,
    currency,
  );
  // A duplicate entry must not match a line that is only similar.
  const keyOf = ({ date, amount, narration }: BankReconSystemLine) => `${date} ${amount} ${narration}`;
  const known = new Set(paired.findings.flatMap(({ systemLine: entry }) => (entry ? keyOf(entry) : [])));
  const isTwin = (entry: BankReconSystemLine) => known.has(keyOf(entry));
  return [
    ...unclear.findings,
    ...paired.findings,
    ...reconcileBankStatement(
      paired.lines,
      unclear.entries.filter((entry) => !isTwin(entry)),
      currency,
      payerIn && ((line, entry) => arePaidByDifferentCustomers(line, entry, payerIn)),
    ),
    ...unclear.entries.filter(isTwin).map((entry) => buildUnmatchedEntryFinding(entry, currency)),
  ];
}

/** Two customers may pay the same amount on one day. The user has to say whose payment is missing. */
function withPayerDoubted(finding: BankReconFinding, payerIn: CustomerIdFinder): BankReconFinding {
  const { status, bankLine, systemLine: entry } = finding;
  if (status !== 'matched' || !bankLine || !entry || bankLine.credit <= 0) return finding;
  const [paid, booked] = [payerIn(bankLine.narration), payerIn(entry.narration)];
  return paid && booked && paid !== booked ? buildDoubtfulPairFinding(bankLine, entry) : finding;
}

/** The other account may already have its part of a transfer as a plain deposit or withdrawal. */
async function withOtherSides(findings: readonly BankReconFinding[], token: string) {
  const accounts = groupBy(
    findings.filter(({ transfer, bankLine }) => transfer && bankLine),
    ({ transfer }) => transfer?.id ?? '',
  );
  const ledgers = new Map<string, Ledger | null>();
  for (const [id, own] of accounts) {
    const lines = own.flatMap(({ bankLine }) => bankLine ?? []);
    ledgers.set(id, await readLedger(token, id, lines).catch(() => null));
  }
  return findings.map((finding) => markHalfBookedTransfer(finding, ledgers.get(finding.transfer?.id ?? '') ?? null));
}

export interface ReconciliationRun {
  readonly draft: BankReconDraft;
  readonly ledger: Ledger;
  readonly report: string;
}

/** Compares the statement with the current books. What the user has said about lines still counts. */
export async function runReconciliation(token: string, draft: BankReconDraft): Promise<ReconciliationRun> {
  const ledger = await readLedger(token, draft.accountId, draft.uploadedLines);
  // Loaded after the ledger. Otherwise an entry that a colleague books in between would seem to be missing.
  const accounts = await loadList(token, '/bank-accounts')().catch(() => []);
  const told = inferRemainingSides(draft.uploadedLines, draft.said);
  const uploadedLines = told.map((line) => {
    const fix = draft.said[line.id];
    return { ...withExplainedSide(line, fix), date: fix?.day ?? line.date };
  });
  // If two lines are equal, the explained one gets the entry, and a left-out one gets none.
  const rankOf = ({ id }: BankReconLine) => (draft.said[id]?.kind === 'ignored' ? 2 : draft.said[id]?.ref ? 0 : 1);
  const wantedFirst = uploadedLines.toSorted((a, b) => rankOf(a) - rankOf(b));
  const customers = await loadList(token, '/customers')().catch(() => []);
  const payerIn = createCustomerIdFinder(customers);
  const balance = readCurrentBalance(accounts, draft.accountId);
  const unrelatedIds = draft.apart ?? findUnrelatedEntries(uploadedLines, ledger.entries, balance, draft.currency);
  const others = new Set(unrelatedIds);
  const entries = ledger.entries.filter(({ id }) => !others.has(id));
  const compared = markReversedPayments(matchWithBooks({ ...draft, uploadedLines: wantedFirst }, entries, payerIn));
  const matched = markPossibleWithdrawalParts(matchCombinedAmounts(compared, draft.currency, payerIn)).map((finding) =>
    withPayerDoubted(finding, payerIn),
  );
  const lacking = matched.flatMap(({ status, bankLine }) => (status === 'unmatched_bank' && bankLine ? bankLine : []));
  const invoices = lacking.some((line) => isPossibleInvoicePayment(line, payerIn))
    ? await loadUnpaidInvoices(token).catch(() => [])
    : [];
  const payments = invoices.length > 0 ? await loadInvoicePayments(token).catch(() => null) : null;
  const invoicesOf = createPaidInvoiceFinder(invoices, draft, payerIn, payments);
  const isPaidOut = lacking.some(({ debit }) => debit > 0);
  const suppliers = isPaidOut ? await loadSuppliersForAssistant(token).catch(() => []) : [];
  const supplierOf = createPaidSupplierFinder(suppliers);
  const rate = isPaidOut && draft.currency === 'USD' ? (draft.rate ?? (await loadLastDollarRate(token))) : 0;
  const orders = isPaidOut && lacking.some(mentionsStockOrder) ? await loadStockOrders(token).catch(() => []) : [];
  const ownMovement = (finding: BankReconFinding) =>
    finding.bankLine && finding.bankLine.credit > 0 && payerIn(finding.bankLine.narration)
      ? finding
      : markTransferOrOrderPayment(finding, draft, { accounts, orders, suppliers });
  const explained = withExplanations(
    await mapInSlices(matched, (finding) => {
      const { bankLine: line } = finding;
      const fix = line && draft.said[line.id];
      const pays = fix && (fix.kind === 'pays' || fix.supplier) ? fix : undefined;
      const own = pays ? { ...finding, isDoubtful: false } : ownMovement(finding);
      if (!line || own.status !== 'unmatched_bank') return own;
      // The user has only said what the payment isn't.
      const isDenied = pays && !pays.ref && !pays.supplier;
      if (isDenied) return markPurposeUnknown(own);
      if (line.debit > 0)
        return markPaymentToPerson(
          markAsTruckCost(
            markAsSupplierTopup(own, pays?.supplier ? [pays.supplier] : supplierOf(line), draft.currency, rate),
          ),
        );
      return markAsInvoicePayment({ ...own, about: pays?.ref }, invoicesOf(line, pays?.ref));
    }),
    draft.said,
  );
  const findings = await withOtherSides(explained, token);
  const report = formatReconciliationReport(findings, {
    bankLabel: draft.accountLabel,
    currency: draft.currency,
    statementClosingBalance: closingBalanceFromUpload(uploadedLines),
    systemBalance: unrelatedIds.length > 0 ? balance : ledger.closingBalance,
  });
  const open = reviewableFindings(findings);
  const asked = { awaitingConfirmation: open.length > 0, offersRest: false, shown: undefined };
  const known = unrelatedIds.length > 0 && { apart: unrelatedIds };
  return { draft: { ...draft, uploadedLines, findings: open, ...asked, ...known }, ledger, report };
}

/** If the books can't be loaded, the error says that nothing was changed. */
export async function runReconciliationBeforeChanges(
  token: string,
  draft: BankReconDraft,
  undone: string,
): Promise<ReconciliationRun> {
  return loadOrExplainFailure('Sikuweza kufungua ledger ya akaunti', runReconciliation(token, draft), undone);
}

export async function loadOrExplainFailure<Read>(
  failure: string,
  reading: Promise<Read>,
  undone: string,
): Promise<Read> {
  try {
    return await reading;
  } catch (error) {
    throw new Error(`${failure}, kwa hiyo hakuna ${undone}. ${parseApiError(error, '')}`.trim());
  }
}

export function formatUploadReport(
  { statementMetadata, uploadedLines, currency }: BankReconDraft,
  report: string,
): string {
  const isNamed = statementMetadata?.bankName || statementMetadata?.accountNumber;
  const head = isNamed && formatBankStatementMetadataSummary(statementMetadata, uploadedLines.length, currency);
  return [head, report].filter(Boolean).join('\n\n');
}
