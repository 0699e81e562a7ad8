import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatWithCents } from '@/core/money/moneyText';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import { type CashEntryPath, closeBookedCashSubmissions, saveCashEntry } from '@/records/treasury/saveCashEntry';

import { confirmAndPost, type SendOnce } from '../money/confirmAndPost';
import { findDraftResendTime } from '../money/unconfirmedMessages';
import { type BankEntry, entryKey, fetchEntryRows, findEntriesMissingFromLedger, readEntries } from './bankEntries';
import { bookIdentifiedPayment } from './bookIdentifiedPayment';
import { buildStatementLineKeys } from './buildStatementLineKeys';
import { bankLineAmount } from './matchStatement';
import { isIdentifiedPayment, type Posting, type PostingPlan } from './postingPlans';
import { findNumberedFinding, formatFinding, numberedFindingKeys } from './reconciliationReport';
import { loadOrExplainFailure, type ReconciliationRun, runReconciliationBeforeChanges } from './reconciliationRun';
import { type BankReconDraft, type BankReconFinding, findingKey } from './reconciliationTypes';
import { runInAccountQueue } from './runInAccountQueue';

export interface PostedLine {
  readonly posting: Posting;
  /** `there`: the books already have the line. `unknown`: the answer got lost, so nobody knows whether it was saved. */
  readonly outcome: 'booked' | 'there' | 'refused' | 'unknown';
  readonly reason: string;
  /** The time after which an unconfirmed line may be sent again. Undefined if it may be sent now. */
  readonly resendTime?: string;
  /** Id of the entry in the server's answer. */
  readonly entryId?: string;
}

export interface LinePostingResult {
  /** The draft after the last run, without the lines that are in the books now. */
  readonly draft: BankReconDraft;
  /** Report of the last run. Empty if it may be out of date. */
  readonly report: string;
  /** Why posting stopped early. Otherwise empty. */
  readonly cutOff: string;
  readonly plan: PostingPlan;
  readonly lines: readonly PostedLine[];
}

type PlanFor = (findings: readonly BankReconFinding[]) => Promise<PostingPlan> | PostingPlan;

const NOTHING_DONE = 'kilichorekodiwa';
const NO_MORE_DONE = 'kingine kilichorekodiwa';
/** Prefix for the submission ids of all reconciliations. */
const STATEMENT_LINES = 'statement-line-';
/** Colleagues may be posting the same statement, so the books are reloaded after this time. */
const READ_AGAIN_MS = 5_000;
const MOST_TRIES = 4;
const DELETED_OFTEN = 'imefutwa mara nyingi, kwa hiyo siwezi kuirekodi tena hapa. Iandike mwenyewe kwenye orodha yake';
const LIST_NAMES: Readonly<Record<CashEntryPath, string>> = {
  '/cash-deposit': 'cash deposits',
  '/cash-withdraw': 'cash withdraws',
};

/** A cash list as it was loaded, with what has been booked since. */
interface OpenList {
  rows: readonly JsonRecord[];
  /** True if an answer didn't say which record it created, so that the list has to be reloaded. */
  isOld: boolean;
  /** Entries that the ledger doesn't show. */
  readonly beside: BankEntry[];
}

interface Books {
  readonly run: ReconciliationRun;
  readonly plan: PostingPlan;
  readonly lists: ReadonlyMap<CashEntryPath, OpenList>;
}

/** Colleagues, slips and requests with a lost answer may have booked some lines by now. */
async function readBooks(token: string, before: BankReconDraft, planFor: PlanFor, undone: string): Promise<Books> {
  const run = await runReconciliationBeforeChanges(token, before, undone);
  const plan = await planFor(run.draft.findings);
  const lists = new Map<CashEntryPath, OpenList>();
  for (const list of new Set(plan.postings.flatMap((posting) => (isIdentifiedPayment(posting) ? [] : posting.list)))) {
    lists.set(list, await openList(token, list, run, undone));
  }
  return { run, plan, lists };
}

async function openList(
  token: string,
  list: CashEntryPath,
  { draft, ledger }: ReconciliationRun,
  undone: string,
): Promise<OpenList> {
  const { accountId, currency } = draft;
  const failure = `Sikuweza kufungua orodha ya ${LIST_NAMES[list]}`;
  const rows = await loadOrExplainFailure(failure, fetchEntryRows(token, list), undone);
  await closeBookedCashSubmissions(list, rows, STATEMENT_LINES);
  const own = readEntries(rows, currency).filter((entry) => !entry.accountId || entry.accountId === accountId);
  return { rows, isOld: false, beside: [...findEntriesMissingFromLedger(own, ledger.entries, list, currency)] };
}

/**
 * Checks a line that was posted but still seems to be missing. To a key that it knows, the server answers with the
 * earlier entry. If that was deleted or belongs to an equal line, this line is still missing. If it was corrected, it
 * isn't.
 */
function entryNow(
  { posting, entryId }: PostedLine,
  now: Posting,
  { run, lists }: Books,
): 'its own' | 'corrected' | 'none' {
  // If the invoice owes as much as before, its payment was deleted.
  if (now.invoice) return now.invoice.owed === posting.invoice?.owed ? 'none' : 'its own';
  if (!entryId) return 'its own';
  const rows = lists.get(posting.list)?.rows.filter((row) => readBankFlowId(row) === entryId) ?? [];
  const [entry] = readEntries(rows, run.draft.currency);
  if (!entry) return 'none';
  if (entryKey(entry) !== entryKey(posting)) return 'corrected';
  const isOfAnother = run.ledger.entries.some(({ id, reference }) => id === entryId || reference === entryId);
  return isOfAnother ? 'none' : 'its own';
}

function takeBeside(posting: Posting, { lists }: Books): boolean {
  const beside = lists.get(posting.list)?.beside ?? [];
  const there = beside.findIndex((entry) => entryKey(entry) === entryKey(posting));
  if (there >= 0) beside.splice(there, 1);
  return there >= 0;
}

async function postLine(
  token: string,
  posting: Posting,
  name: string,
  { run, lists }: Books,
  sendOnce: SendOnce,
): Promise<PostedLine> {
  if (isIdentifiedPayment(posting)) {
    try {
      return { posting, ...(await bookIdentifiedPayment(token, posting, name, run.draft, sendOnce)) };
    } catch (error) {
      const outcome = isUnconfirmedWriteError(error) ? 'unknown' : 'refused';
      return { posting, outcome, reason: parseApiError(error, 'Imeshindikana') };
    }
  }
  const { list, amount, date, method, notes } = posting;
  const open = lists.get(list);
  let isFirstLook = !open?.isOld;
  const readList = async () => {
    const rows = isFirstLook && open ? open.rows : await fetchEntryRows(token, list);
    isFirstLook = false;
    if (open) open.rows = rows;
    return rows;
  };
  const cash = { account_id: run.draft.accountId, amount, date, method, notes };
  try {
    const { record } = await sendOnce.book(notes, (form) => saveCashEntry(token, list, form, cash, readList), name);
    const entryId = readBankFlowId(record);
    if (open) {
      open.rows = [...open.rows, { ...cash, ...record }];
      open.isOld = !entryId;
    }
    return { posting, outcome: 'booked', reason: '', entryId };
  } catch (error) {
    const outcome = isUnconfirmedWriteError(error) ? 'unknown' : 'refused';
    const resendTime = findDraftResendTime(`${sendOnce.id}:${name}`);
    return { posting, outcome, reason: parseApiError(error, 'Imeshindikana'), resendTime };
  }
}

/** A line with the number of attempts to post it. */
interface Tried extends PostedLine {
  readonly tries: number;
}

/** Posts missing lines for a few seconds. Returns true if the books have to be reloaded. */
async function postSome(
  token: string,
  books: Books,
  nameOf: (posting: Posting) => string,
  tried: Map<string, Tried>,
  sendOnce: SendOnce,
): Promise<boolean> {
  const until = Date.now() + READ_AGAIN_MS;
  const lacking = books.plan.postings.filter((posting) => {
    const isThere = takeBeside(posting, books);
    const earlier = tried.get(nameOf(posting));
    const isBooked = earlier?.outcome === 'booked';
    const entry = isBooked && !isThere ? entryNow(earlier, posting, books) : null;
    if (entry === 'corrected' || (isThere && !isBooked)) {
      tried.set(nameOf(posting), { posting, outcome: 'there', reason: '', tries: 0 });
    }
    return isBooked ? entry === 'none' : !isThere && (earlier?.outcome ?? 'new') === 'new';
  });
  let hasBooked = false;
  for (const posting of lacking) {
    if (Date.now() > until) return true;
    const name = nameOf(posting);
    // If the server answers with an old entry, the line is sent again with the next key, the same for all users.
    const tries = (tried.get(name)?.tries ?? 0) + 1;
    const line: PostedLine =
      tries > MOST_TRIES
        ? { posting, outcome: 'refused', reason: DELETED_OFTEN }
        : await postLine(token, posting, tries > 1 ? `${name}:${tries}` : name, books, sendOnce);
    tried.set(name, { ...line, tries });
    // Without a connection, all further lines would be unconfirmed, too.
    if (line.outcome === 'unknown') return false;
    hasBooked ||= line.outcome === 'booked';
  }
  return hasBooked;
}

async function postSeries(
  token: string,
  before: BankReconDraft,
  planFor: PlanFor,
  sendOnce: SendOnce,
): Promise<LinePostingResult> {
  const names = buildStatementLineKeys(before.uploadedLines);
  const nameOf = ({ finding, invoice, supplier }: Posting) => {
    const name = names.get(findingKey(finding)) ?? findingKey(finding);
    // On the same day, another file of the account may have the same amount for somebody else.
    const paid = invoice?.number ?? supplier?.id;
    return paid ? `${name}:${paid}` : name;
  };
  const tried = new Map<string, Tried>();
  let books = await readBooks(token, before, planFor, NOTHING_DONE);
  const { plan } = books;
  let [isRead, cutOff] = [true, ''];
  while (isRead && (await postSome(token, books, nameOf, tried, sendOnce))) {
    try {
      books = await readBooks(token, books.run.draft, planFor, NO_MORE_DONE);
    } catch (error) {
      isRead = false;
      const isThrough = books.plan.postings.every((posting) => tried.has(nameOf(posting)));
      cutOff = isThrough ? '' : parseApiError(error, '');
    }
  }
  const lines = [...tried.values()];
  const isDone = ({ outcome }: PostedLine) => outcome === 'booked' || outcome === 'there';
  const keyOf = ({ posting }: PostedLine) => findingKey(posting.finding);
  // If a line pays two invoices, one of them may have been refused.
  const left = new Set(lines.filter((line) => !isDone(line)).map(keyOf));
  const done = new Set(lines.map(keyOf).filter((key) => !left.has(key)));
  const { draft, report } = books.run;
  const findings = draft.findings.filter((finding) => !done.has(findingKey(finding)));
  const awaitingConfirmation = findings.length > 0;
  const isCurrent = isRead && !lines.some(({ outcome }) => outcome === 'unknown');
  const shown = numberedFindingKeys(before);
  return {
    draft: { ...draft, findings, shown, awaitingConfirmation },
    report: isCurrent ? report : '',
    cutOff,
    plan,
    lines,
  };
}

/**
 * Posts the lines that the books lack. Everybody who posts this statement sends the same keys, so nothing is booked
 * twice. Returns an error text if the device check fails or the books can't be loaded.
 */
export async function postStatementLines(
  token: string,
  before: BankReconDraft,
  planFor: PlanFor,
): Promise<LinePostingResult | string> {
  const { accountId } = before;
  const posted = await confirmAndPost(
    { token, id: `${STATEMENT_LINES}${accountId}`, deviceCheck: 'cash_withdraw' },
    (sendOnce) => runInAccountQueue(accountId, () => postSeries(token, before, planFor, sendOnce)),
  );
  switch (posted.status) {
    case 'done':
      return posted.done;
    case 'not confirmed':
      return posted.message;
    default:
      return parseApiError(posted.error, `Imeshindikana: hakuna ${NOTHING_DONE}.`);
  }
}

export function countPosted(
  lines: readonly PostedLine[],
  outcome: PostedLine['outcome'],
  list?: CashEntryPath,
): number {
  return lines.filter((line) => line.outcome === outcome && (!list || line.posting.list === list)).length;
}

const LISTED = 25;
const NOT_KNOWN =
  'hatuna uhakika kama imerekodiwa, kwa sababu mfumo haukujibu. Nimeishia hapa. Ukiniambia niendelee, nitaangalia vitabu kwanza';

/** Lists the first lines, and all that failed. */
export function formatPostedLines(lines: readonly PostedLine[], currency: string): readonly string[] {
  const shown = lines.filter(({ outcome }, place) => place < LISTED || outcome === 'refused' || outcome === 'unknown');
  const others = lines.length - shown.length;
  const texts = shown.map((line) => postedText(line, currency));
  return others > 0 ? [...texts, '', `… na mengine ${others}.`] : texts;
}

function postedText({ posting, outcome, reason, resendTime }: PostedLine, currency: string): string {
  const { finding, list, amount, date, notes } = posting;
  const isCharge = finding.status === 'bank_charge';
  const name = isIdentifiedPayment(posting)
    ? posting.transfer
      ? 'Uhamisho'
      : 'Malipo'
    : isCharge
      ? 'Bank charge'
      : list === '/cash-deposit'
        ? 'Deposit'
        : 'Withdraw';
  const stated = Math.abs(finding.bankLine ? bankLineAmount(finding.bankLine) : amount);
  const cents = Math.abs(stated - amount) < 1 && stated !== amount ? `, benk ${formatWithCents(stated)}` : '';
  const money = `${name} ${currency} ${formatWithCents(amount)} (${date}${cents})`;
  const said = isCharge ? ` — ${notes.slice(0, 40)}` : ` · ${list === '/cash-deposit' ? notes : notes.slice(0, 45)}`;
  switch (outcome) {
    case 'booked':
      return `✓ ${money}${said}${reason && ` ⚠️ ${reason}`}`;
    case 'there':
      return `↷ ${money}${list === '/cash-deposit' ? said : ''} (tayari)`;
    case 'refused':
      return `✗ ${money} · ${reason}`;
    case 'unknown':
      return `❔ ${money} · ${NOT_KNOWN}${resendTime ? `, na nitaituma tena baada ya saa ${resendTime} tu` : ''}.`;
  }
}

const MOST_LEFT = 8;

function leftTexts(draft: BankReconDraft): readonly string[] {
  const left = numberedFindingKeys(draft).flatMap((_, place) => {
    const finding = findNumberedFinding(draft, place + 1);
    return finding?.bankLine && (finding.isDoubtful || finding.status === 'unclear') ? [{ finding, place }] : [];
  });
  if (left.length === 0) return [];
  const more = left.length > MOST_LEFT ? [`… na mengine ${left.length - MOST_LEFT}.`] : [];
  return [
    '',
    `❔ Sijaziweka, zinakusubiri (sema mfano "mstari ${(left[0]?.place ?? 0) + 1} ni malipo mengine"):`,
    ...left.slice(0, MOST_LEFT).map(({ finding, place }) => formatFinding(finding, place)),
    ...more,
  ];
}

const NOTHING_BOOKED = '⚖️ **Hakuna mstari mpya uliowekwa kwenye mfumo**';
const TITLES = {
  sync: '⚖️ **Ilinganisha salio — nimepost mistari ya benk iliyo missing kwenye mfumo**',
  deposits: '📥 **Deposits za wateja (jina la mteja tu)**',
  withdrawals: '📥 **Auto-post kutoka statement**',
  all: '📥 **Auto-post kutoka statement**',
};

export function formatAutoPostSummary(
  { plan, lines, draft, cutOff }: LinePostingResult,
  mode: keyof typeof TITLES,
): string {
  const [refused, unknown] = [countPosted(lines, 'refused'), countPosted(lines, 'unknown')];
  const texts = formatPostedLines(lines, draft.currency);
  return [
    countPosted(lines, 'booked') > 0 ? TITLES[mode] : NOTHING_BOOKED,
    '',
    `• Deposits (mapokezi): **${countPosted(lines, 'booked', '/cash-deposit')}**`,
    ...(mode === 'deposits' ? [] : [`• Withdraws (kutoa): **${countPosted(lines, 'booked', '/cash-withdraw')}**`]),
    `• Imepita (tayari/tozo): **${plan.skipped + countPosted(lines, 'there')}**`,
    `• Inabaki kwa ukaguzi wa mkono: **${plan.manual}**`,
    ...(refused > 0 ? [`• Makosa: **${refused}**`] : []),
    ...(unknown > 0 ? [`• Hatuna uhakika: **${unknown}**`] : []),
    ...(texts.length > 0 ? ['', ...texts] : []),
    ...(cutOff ? ['', `⚠️ ${cutOff}`] : []),
    ...leftTexts(draft),
    '',
    'Sema **"Linganisha tena"** kuona matching mpya.',
  ].join('\n');
}
