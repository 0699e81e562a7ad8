import { ledgerEntry } from '@/assistant/money/booking/ledgerEntries';
import { MOST_DAYS_APART } from '@/assistant/money/booking/paymentsInBooks';
import { withDues } from '@/assistant/reconciliation/booked-as/duesOfStatement';
import { lackingLineReader } from '@/assistant/reconciliation/booked-as/lackingLines';
import { onOneSide } from '@/assistant/reconciliation/booked-as/ownTransfers';
import { readParties, type StatementParties } from '@/assistant/reconciliation/booked-as/statementParties';
import { withExplanations, withSaidSide } from '@/assistant/reconciliation/line-fixes/explainedLines';
import { withinTill } from '@/assistant/reconciliation/matching/cashOfTill';
import { balanceNow, entriesApart } from '@/assistant/reconciliation/matching/entriesApart';
import { withFeesBeside } from '@/assistant/reconciliation/matching/feesBeside';
import {
  reconcileBankStatement,
  unclearFinding,
  unknownToBank,
} from '@/assistant/reconciliation/matching/matchStatement';
import { withSidesTold } from '@/assistant/reconciliation/matching/mirroredLines';
import {
  areOfOthers,
  doubtedPair,
  groupBy,
  type PayerIn,
  pairEqual,
} from '@/assistant/reconciliation/matching/pairEntries';
import { withoutReversed } from '@/assistant/reconciliation/matching/reversedLines';
import { withPartsDoubted, withSumsMatched } from '@/assistant/reconciliation/matching/sumsInBooks';
import { closingBalanceFromUpload, onSide } from '@/assistant/reconciliation/statement-file/statementRows';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { fetchBankAccountStatementRows, peekBankStatementSummary } from '@/core/server-calls/bankStatementRows';
import { addCalendarDays } from '@/core/time/calendarDays';
import { formatBankStatementMetadataSummary } from '@/records/documents/slips/bankStatementHeader';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { enrichBankStatementRowsForExport } from '@/reports/bank/statementEnrichment';
import { loadList } from '../lists/listCache';
import { formatReconciliationReport, reviewableFindings } from './reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconSystemLine,
  findingKey,
  type Ledger,
} from './reconciliationTypes';

const LONGEST_ENTRY = 40;

/** What the books hold for the days of a statement. Fails when they can't be read. */
async function readLedger(token: string, accountId: string, lines: readonly BankReconLine[]): Promise<Ledger> {
  const days = lines.map(({ date }) => date).sort();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const later = { from: addCalendarDays(last, 1), to: addCalendarDays(last, MOST_DAYS_APART) };
  const period = { from: addCalendarDays(first, -MOST_DAYS_APART), to: last };
  const after = await fetchBankAccountStatementRows(token, accountId, later);
  // The last one read leaves its balance.
  const rows = await fetchBankAccountStatementRows(token, accountId, period);
  const summary = peekBankStatementSummary(accountId, period);
  const closing = summary && firstPresent(summary, fieldList('closing_balance'));
  const entries = (await enrichBankStatementRowsForExport(token, [...rows, ...after])).map(ledgerEntry);
  return {
    entries: [...new Map(entries.map((entry) => [entry.id, entry])).values()],
    closingBalance: closing === undefined || closing === null ? null : readableAmount(closing),
  };
}

type Entries = readonly BankReconSystemLine[];

/** The books may know which way the money of an unclear line went. */
function pairUnclear(lines: readonly BankReconLine[], entries: Entries, currency: AccountCurrency) {
  const findings: BankReconFinding[] = [];
  let left = entries;
  for (const side of ['credit', 'debit'] as const) {
    const known = new Set(findings.map(({ bankLine }) => bankLine?.id));
    const asked = lines.filter(({ id }) => !known.has(id)).map((line) => onSide(line, side));
    const matched = pairEqual(asked, left, currency).findings.filter(({ status }) => status === 'matched');
    const used = new Set(matched.map(({ systemLine: entry }) => entry?.id));
    findings.push(...matched);
    left = left.filter(({ id }) => !used.has(id));
  }
  const known = new Set(findings.map(({ bankLine }) => bankLine?.id));
  const open = lines.filter(({ id }) => !known.has(id)).map((line) => unclearFinding(line, currency));
  return { findings: [...open, ...findings], entries: left };
}

/** Holds the lines of a statement against the entries of the books. */
export function matchWithBooks(
  { uploadedLines, currency }: Pick<BankReconDraft, 'uploadedLines' | 'currency'>,
  entries: Entries,
  payerIn?: PayerIn,
): readonly BankReconFinding[] {
  const paired = pairEqual(uploadedLines, entries, currency, payerIn);
  const unclear = pairUnclear(
    uploadedLines.filter((line) => line.unclear),
    paired.entries,
    currency,
  );
  // What was booked twice must not pass for a line that only resembles it.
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
      payerIn && ((line, entry) => areOfOthers(line, entry, payerIn)),
    ),
    ...unclear.entries.filter(isTwin).map((entry) => unknownToBank(entry, currency)),
  ];
}

/** Two customers may pay as much on one day: only a person knows whose payment the books lack. */
function withPayerDoubted(finding: BankReconFinding, payerIn: PayerIn): BankReconFinding {
  const { status, bankLine, systemLine: entry } = finding;
  if (status !== 'matched' || !bankLine || !entry || bankLine.credit <= 0) return finding;
  const [paid, booked] = [payerIn(bankLine.narration), payerIn(entry.narration)];
  return paid && booked && paid !== booked ? doubtedPair(bankLine, entry) : finding;
}

/** Each other account may hold its side of a transfer already, as a plain deposit or withdrawal. */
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
  return findings.map((finding) => onOneSide(finding, ledgers.get(finding.transfer?.id ?? '') ?? null));
}

export interface Run {
  readonly draft: BankReconDraft;
  readonly ledger: Ledger;
  readonly report: string;
}

/** Reconciles anew, as the books are now. What the user has said of single lines stays said. */
export async function runReconciliation(token: string, draft: BankReconDraft): Promise<Run> {
  const ledger = await readLedger(token, draft.accountId, draft.uploadedLines);
  // Later than the ledger: what a colleague books meanwhile must not seem to lack.
  const accounts = await loadList(token, '/bank-accounts')().catch(() => []);
  const asTold = { ...draft, uploadedLines: linesAsTold(draft) };
  const parties = await readParties(token, asTold, ledger.entries);
  const balance = balanceNow(accounts, draft.accountId);
  const apart = draft.apart ?? entriesApart(asTold.uploadedLines, ledger.entries, balance, draft.currency);
  const others = new Set(apart);
  const entries = ledger.entries.filter(({ id }) => !others.has(id));
  const matched = matchParties(asTold, entries, parties);
  const bookedLine = await lackingLineReader({ token, draft: asTold, accounts, parties }, matched);
  const explained = withExplanations(matched.map(bookedLine), draft.said);
  const findings = await withDues(await withOtherSides(explained, token), asTold, token);
  const report = formatReconciliationReport(findings, {
    bankLabel: draft.accountLabel,
    currency: draft.currency,
    statementClosingBalance: closingBalanceFromUpload(asTold.uploadedLines),
    systemBalance: apart.length > 0 ? balance : ledger.closingBalance,
  });
  const known = apart.length > 0 && { apart };
  return { draft: { ...asTold, ...outcomeOf(findings), ...known }, ledger, report };
}

/** The lines with the day, the side and the truck that the user has told of them. */
function linesAsTold({ uploadedLines, said }: BankReconDraft): readonly BankReconLine[] {
  return withSidesTold(uploadedLines, said).map((line) => {
    const fix = said[line.id];
    const truck = plateNamedIn('', fix?.ref ?? '') || line.truck;
    return { ...withSaidSide(line, fix), ...(truck && { truck }), date: fix?.day ?? line.date, told: fix?.ref };
  });
}

/** Holds the statement against the books, and doubts what they have of somebody else or of other parts. */
function matchParties(
  draft: BankReconDraft,
  entries: Entries,
  { payerIn, payeeIn }: StatementParties,
): readonly BankReconFinding[] {
  // Of two equal lines, the one that was explained is what was booked, and none that is left out. Costs of trucks are booked last.
  const rankOf = ({ id, truck }: BankReconLine) => {
    const kind = draft.said[id]?.kind;
    if (kind === 'ignored') return 3;
    return truck ? 2 : kind === undefined || kind === 'dated' ? 1 : 0;
  };
  const wantedFirst = draft.uploadedLines.toSorted((a, b) => rankOf(a) - rankOf(b));
  const partyIn: PayerIn = (text, isPaidOut) => (isPaidOut ? payeeIn(text) : payerIn(text));
  const compared = withoutReversed(
    matchWithBooks({ ...draft, uploadedLines: wantedFirst }, entries, partyIn),
    payeeIn,
    draft.said,
  );
  const moved = compared.map((finding) => withinTill(finding, draft));
  const summed = withSumsMatched(moved, draft.currency, payerIn);
  return withPartsDoubted(withFeesBeside(summed, draft.currency)).map((finding) => withPayerDoubted(finding, payerIn));
}

const entryText = ({ date, narration, truck }: BankReconSystemLine) =>
  [date, narration.slice(0, LONGEST_ENTRY), ...(truck ? [formatSystemTruckPlate(truck)] : [])].join(' ');

/** What the user is asked about, and what the next run has to know of this one. */
function outcomeOf(findings: readonly BankReconFinding[]) {
  const open = reviewableFindings(findings);
  const bookedAs = findings.flatMap(({ status, bankLine, systemLine: entry }) =>
    status === 'matched' && bankLine && entry ? [[bankLine.id, entryText(entry)] as const] : [],
  );
  return {
    findings: open,
    awaitingConfirmation: open.length > 0,
    offersRest: false,
    undone: findings.flatMap((finding) => (finding.isUndone ? findingKey(finding) : [])),
    bookedAs: Object.fromEntries(bookedAs),
  };
}

/** The same before something is written: when the books can't be read, the failure says that nothing was. */
export async function runBeforeWriting(token: string, draft: BankReconDraft, undone: string): Promise<Run> {
  return readBeforeWriting('Daftari la akaunti halikusomeka', runReconciliation(token, draft), undone);
}

export async function readBeforeWriting<Read>(failure: string, reading: Promise<Read>, undone: string): Promise<Read> {
  try {
    return await reading;
  } catch (error) {
    throw new Error(`${failure}, kwa hiyo hakuna ${undone}. ${parseApiError(error, '')}`.trim());
  }
}

export function uploadReport({ statementMetadata, uploadedLines, currency }: BankReconDraft, report: string): string {
  const isNamed = statementMetadata?.bankName || statementMetadata?.accountNumber;
  const head = isNamed && formatBankStatementMetadataSummary(statementMetadata, uploadedLines.length, currency);
  return [head, report].filter(Boolean).join('\n\n');
}
