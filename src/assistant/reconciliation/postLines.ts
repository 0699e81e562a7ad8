/*
 * Books the missing statement lines as cash deposits and withdrawals, one after the other, and
 * words the outcome for the chat. The reconciliation is run anew first, the plan is made from its
 * findings, and the cash lists concerned are read before the first line is sent. Each posting is
 * then checked against what its list has beside the ledger, and either counted as there or sent.
 * All postings to a list share one OpenList, which changes with every booking, so they have to run
 * in sequence.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatWithCents } from '@/core/money/moneyText';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import { type CashList, saveCash, settleCash } from '@/records/treasury/saveWithdrawal';

import { postOnce, type SendOnce } from '../money/postOnce';
import { type BankEntry, entryKey, fetchEntryRows, lackingInLedger, readEntries } from './bankEntries';
import type { Posting, PostingPlan } from './postingPlans';
import { type Ledger, readBeforeWriting, runBeforeWriting } from './reconciliationRun';
import type { BankReconDraft, BankReconFinding } from './reconciliationTypes';

export interface PostedLine {
  readonly posting: Posting;
  /** There: the list has it, though the ledger doesn't show it yet. Unknown: no answer came. */
  readonly outcome: 'booked' | 'there' | 'refused' | 'unknown';
  readonly reason: string;
}

export interface PostedSeries {
  /** After a new run, without what is in the books now. */
  readonly draft: BankReconDraft;
  /**
   * Made from the findings of the new run, so it may differ from what the user was shown earlier.
   */
  readonly plan: PostingPlan;
  readonly lines: readonly PostedLine[];
}

const UNDONE = 'kilichorekodiwa';
/** Names the postings of all reconciliations. */
const ITEM = 'statement-line-';
const LIST_NAMES: Readonly<Record<CashList, string>> = {
  '/cash-deposit': 'cash deposits',
  '/cash-withdraw': 'cash withdraws',
};

/** A list as it was read, with what has been booked since. */
interface OpenList {
  rows: readonly JsonRecord[];
  /** An answer didn't say which record it made: only the list can. */
  isOld: boolean;
  /** What the ledger doesn't show. */
  readonly beside: BankEntry[];
}

async function openList(
  token: string,
  list: CashList,
  { accountId, currency }: BankReconDraft,
  { entries }: Ledger,
): Promise<OpenList> {
  const failure = `Orodha ya ${LIST_NAMES[list]} haikusomeka`;
  const rows = await readBeforeWriting(failure, fetchEntryRows(token, list), UNDONE);
  // The suffix is built from the same ITEM that names the postings in postLine. The two have to
  // stay alike.
  await settleCash(list, rows, `:${ITEM}`);
  // An entry without an account is kept, as it can't be ruled out that it belongs to this one.
  const own = readEntries(rows, currency).filter((entry) => !entry.accountId || entry.accountId === accountId);
  // Copied into an array of its own, because postLine removes entries from it.
  return { rows, isOld: false, beside: [...lackingInLedger(own, entries, list, currency)] };
}

async function postLine(
  token: string,
  posting: Posting,
  place: number,
  accountId: string,
  open: OpenList,
  sendOnce: SendOnce,
): Promise<PostedLine> {
  const { list, amount, date, method, notes } = posting;
  // A match is used up. If two postings share a key and the list has one such entry, the first
  // counts as there and the second is sent; without the splice both would be skipped.
  const there = open.beside.findIndex((entry) => entryKey(entry) === entryKey(posting));
  if (there >= 0) {
    open.beside.splice(there, 1);
    return { posting, outcome: 'there', reason: '' };
  }
  // The first look can use the rows in hand, unless the last booking left them old. Any further
  // look during the same posting fetches the list again.
  let isFirstLook = !open.isOld;
  const readList = async () => {
    if (!isFirstLook) open.rows = await fetchEntryRows(token, list);
    isFirstLook = false;
    return open.rows;
  };
  const cash = { account_id: accountId, amount, date, method, notes };
  try {
    const { record } = await sendOnce.book(
      notes,
      (form) => saveCash(token, list, form, cash, readList),
      `${ITEM}${place}`,
    );
    // Later postings must see this one in the list without fetching it again. Fields of the
    // server's record win over those that were sent.
    open.rows = [...open.rows, { ...cash, ...record }];
    // Without an id in the answer, the row just added can't be told from others, so the next
    // posting has to read the list itself.
    open.isOld = !readBankFlowId(record);
    return { posting, outcome: 'booked', reason: '' };
  } catch (error) {
    // A refused line leaves the others to go on, whereas an unknown one ends the series in
    // postLines.
    const outcome = isUnclearWriteError(error) ? 'unknown' : 'refused';
    return { posting, outcome, reason: parseApiError(error, 'Imeshindikana') };
  }
}

/**
 * Posts what the books lack. It looks anew what that is: colleagues, slips and lost answers may have booked some of it.
 * Gives the reply for a refused device check, and for books that can't be read.
 */
export async function postLines(
  token: string,
  before: BankReconDraft,
  planFor: (findings: readonly BankReconFinding[]) => Promise<PostingPlan> | PostingPlan,
): Promise<PostedSeries | string> {
  const id = newSubmissionId();
  const posted = await postOnce({ token, id, deviceCheck: 'cash_withdraw' }, async (sendOnce) => {
    const { draft, ledger } = await runBeforeWriting(token, before, UNDONE);
    const plan = await planFor(draft.findings);
    const lists = new Map<CashList, OpenList>();
    // Every list is opened before the first posting goes out, so an error while reading comes when
    // this order hasn't sent any line yet.
    for (const list of new Set(plan.postings.map((posting) => posting.list))) {
      lists.set(list, await openList(token, list, draft, ledger));
    }
    const lines: PostedLine[] = [];
    for (const [place, posting] of plan.postings.entries()) {
      const open = lists.get(posting.list);
      // The loop above has opened the list of every posting, so this is there for the type.
      if (!open) continue;
      const line = await postLine(token, posting, place, draft.accountId, open, sendOnce);
      lines.push(line);
      // Without a line to the server, each of the others would be in doubt, too.
      if (line.outcome === 'unknown') break;
    }
    // Findings are compared as objects. The plan has to carry the very findings it was given:
    // copies would not be found here, and booked lines would stay in the draft.
    const done = new Set(
      lines.filter(({ outcome }) => outcome === 'booked' || outcome === 'there').map(({ posting }) => posting.finding),
    );
    const findings = draft.findings.filter((finding) => !done.has(finding));
    return { draft: { ...draft, findings, awaitingConfirmation: false, offersRest: true }, plan, lines };
  });
  // Callers tell the two results apart by type: a string is a finished reply, an object is a
  // series that ran.
  switch (posted.status) {
    case 'done':
      return posted.done;
    case 'not confirmed':
      return posted.message;
    default:
      return parseApiError(posted.error, `Imeshindikana: hakuna ${UNDONE}.`);
  }
}

export function countPosted(lines: readonly PostedLine[], outcome: PostedLine['outcome'], list?: CashList): number {
  return lines.filter((line) => line.outcome === outcome && (!list || line.posting.list === list)).length;
}

const LISTED = 25;
const NOT_KNOWN =
  'haijulikani kama imerekodiwa: jibu la server halikufika. Nimesimama hapa; amri ijayo itaangalia vitabu kwanza';

/** The first ones, and all that went wrong. */
export function postedTexts(lines: readonly PostedLine[], currency: string): readonly string[] {
  // Of 40 booked lines, with number 31 refused, the first 25 and the refused one are shown, and
  // the last line tells of 14 others.
  const shown = lines.filter(({ outcome }, place) => place < LISTED || outcome === 'refused' || outcome === 'unknown');
  const others = lines.length - shown.length;
  const texts = shown.map((line) => postedText(line, currency));
  return others > 0 ? [...texts, '', `… na mengine ${others}.`] : texts;
}

function postedText({ posting, outcome, reason }: PostedLine, currency: string): string {
  const { finding, list, amount, date, notes } = posting;
  const isCharge = finding.status === 'bank_charge';
  const name = isCharge ? 'Bank charge' : list === '/cash-deposit' ? 'Deposit' : 'Withdraw';
  const money = `${name} ${currency} ${formatWithCents(amount)} (${date})`;
  // Deposits keep their whole notes, while charges are cut at 40 characters and withdrawals at 45.
  const said = isCharge ? ` — ${notes.slice(0, 40)}` : ` · ${list === '/cash-deposit' ? notes : notes.slice(0, 45)}`;
  switch (outcome) {
    case 'booked':
      return `✓ ${money}${said}`;
    case 'there':
      return `↷ ${money}${list === '/cash-deposit' ? said : ''} (tayari)`;
    case 'refused':
      return `✗ ${money} · ${reason}`;
    case 'unknown':
      return `❔ ${money} · ${NOT_KNOWN}.`;
  }
}

const TITLES = {
  sync: '⚖️ **Ilinganisha salio — nimepost mistari ya benk iliyo missing kwenye mfumo**',
  deposits: '📥 **Deposits za wateja (jina la mteja tu)**',
  withdrawals: '📥 **Auto-post kutoka statement**',
  all: '📥 **Auto-post kutoka statement**',
};
export function formatAutoPostSummary({ plan, lines, draft }: PostedSeries, mode: keyof typeof TITLES): string {
  // Unknown lines count as failures here, so that the totals don't present them as booked.
  const failed = countPosted(lines, 'refused') + countPosted(lines, 'unknown');
  const texts = postedTexts(lines, draft.currency);
  return [
    TITLES[mode],
    '',
    `• Deposits (mapokezi): **${countPosted(lines, 'booked', '/cash-deposit')}**`,
    ...(mode === 'deposits' ? [] : [`• Withdraws (kutoa): **${countPosted(lines, 'booked', '/cash-withdraw')}**`]),
    `• Imepita (tayari/tozo): **${plan.skipped + countPosted(lines, 'there')}**`,
    `• Inabaki kwa ukaguzi wa mkono: **${plan.manual}**`,
    ...(failed > 0 ? [`• Makosa: **${failed}**`] : []),
    ...(texts.length > 0 ? ['', ...texts] : []),
    '',
    'Sema **"Linganisha tena"** kuona matching mpya.',
  ].join('\n');
}
