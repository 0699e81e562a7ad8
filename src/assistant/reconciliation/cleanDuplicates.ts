/*
 * Deletes entries of one bank account that were booked more often than the statement shows them,
 * and answers with a Swahili report. A cleaning goes through the account's queue and
 * confirmAndPost, then reconciles again, because the fresh findings decide which entries lack a
 * bank line. If the balances already agree, it ends there. Otherwise both lists of entries are
 * read before the first deletion, and deposits are cleaned before withdrawals, with one shared
 * flag that stops both after a deletion whose outcome is unknown.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { newSubmissionId } from '@/core/http/submissionKey';
import { isUnconfirmedWriteError } from '@/core/http/unconfirmedWrite';
import { addCalendarDays } from '@/core/time/calendarDays';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import type { CashEntryPath } from '@/records/treasury/saveCashEntry';

import { createPhraseRegex } from '../language/phrases';
import { confirmAndPost } from '../money/confirmAndPost';
import { type BankEntry, countBy, entryKey, fetchEntryRows, readEntries } from './bankEntries';
import { bankLineAmount } from './matchStatement';
import { MOST_DAYS_APART, roundForCurrency } from './pairEntries';
import { loadOrExplainFailure, type ReconciliationRun, runReconciliationBeforeChanges } from './reconciliationRun';
import type { BankReconDraft } from './reconciliationTypes';
import { runInAccountQueue } from './runInAccountQueue';
import { closingBalanceFromUpload } from './statementRows';

const CHARGED = createPhraseRegex('bank charges');
/**
 * Only the first group is tied to the start of the text; the other phrases count wherever they
 * stand. The patterns are in lower case without a case flag, so they are meant for normalized
 * text, not for raw notes.
 */
const POSTED =
  /^(?:(?:mapokezi|malipo) benk\b|benk —[a-z0-9])|charge:|vat\s*\(\s*18\s*%\s*\)|value added tax|encash charge|balance enq|statement charges|stationery cheque|ib ft to|simapp ft to|tellerp cardless|tellerp cashwithdraw|crdb cash cheque|gepg bil/;

export function isLikelyReconciliationAutoPost(notes: string): boolean {
  const said = normalizeAssistantText(notes);
  return CHARGED.test(said) || POSTED.test(said);
}

/**
 * Entries of the same moment are ordered by id, so that the same one stays in whatever order the
 * rows arrive.
 */
const oldestFirst = (a: BankEntry, b: BankEntry) => a.createdAt - b.createdAt || (a.id < b.id ? -1 : 1);

/** Finds duplicates among entries with the same day and amount. The oldest stays. */
function repeated(sameDay: readonly BankEntry[]): readonly BankEntry[] {
  const inOrder = sameDay.toSorted(oldestFirst);
  // When all of them read like automatic posts, differences in the notes don't matter and all but
  // the oldest are repeats. A single entry in other words is enough to let the notes decide.
  if (inOrder.every(({ notes }) => isLikelyReconciliationAutoPost(notes))) return inOrder.slice(1);
  const said = new Set<string>();
  return inOrder.filter(({ notes }) => {
    // Notes that differ only after 40 characters count as the same. Of "kopel", "juma" and
    // "kopel", just the second "kopel" is returned.
    const key = normalizeAssistantText(notes).slice(0, 40);
    const isRepeated = said.has(key);
    said.add(key);
    return isRepeated;
  });
}

export interface Duplicates {
  /** Number of days and amounts with duplicates. */
  readonly groups: number;
  /**
   * Repeats far enough from the ends of the statement. cleanAccount tries to delete these and
   * merely lists the doubtful ones.
   */
  readonly entries: readonly BankEntry[];
  /**
   * Possible duplicates near the ends of the statement. They may belong to a day outside it, so the user has to check
   * them.
   */
  readonly doubtful: readonly BankEntry[];
}

/**
 * Finds entries that were booked twice. As many stay as the statement has lines with this day and amount. Other amounts
 * stay, and so do days that weren't over when the statement was read.
 */
export function findDuplicates(list: CashEntryPath, entries: readonly BankEntry[], draft: BankReconDraft): Duplicates {
  const { accountId, currency, uploadedLines, findings, readOn } = draft;
  // Entries of both lists count with positive amounts, while amounts of lines and findings carry a
  // sign. The sign picks the side that suits the list, and the key is made without it.
  const sign = list === '/cash-deposit' ? 1 : -1;
  const keysOf = (rows: readonly { readonly date: string; readonly amount: number }[]) =>
    countBy(
      rows
        .filter(({ amount }) => amount * sign > 0)
        .map(({ date, amount }) => entryKey({ date, amount: roundForCurrency(Math.abs(amount), currency) })),
    );
  const onStatement = keysOf(uploadedLines.map((line) => ({ date: line.date, amount: bankLineAmount(line) })));
  // Counts the entries that the reconciliation left without a bank line, under the same keys as
  // the lines.
  const withoutLine = keysOf(
    findings.flatMap(({ status, systemLine }) => (status === 'unmatched_system' && systemLine ? systemLine : [])),
  );
  // An entry without an id can't be deleted, and one without a date can't be set beside a day of
  // the statement.
  const own = entries.filter((entry) => entry.id && entry.accountId === accountId && entry.date && entry.amount > 0);
  const days = new Map<string, BankEntry[]>();
  for (const entry of own) days.set(entryKey(entry), [...(days.get(entryKey(entry)) ?? []), entry]);

  const dates = uploadedLines.map(({ date }) => date).sort();
  // Without lines both ends are empty, but then no key has a line either and nothing is found.
  const [first = '', last = ''] = [dates[0], dates.at(-1)];
  // People may book an entry some days late or early.
  const isInside = ({ date }: BankEntry) =>
    addCalendarDays(date, -MOST_DAYS_APART) >= first && addCalendarDays(date, MOST_DAYS_APART) <= last;

  const found = [...days].flatMap(([key, sameDay]) => {
    const lines = onStatement.get(key) ?? 0;
    const isOver = (sameDay[0]?.date ?? '') < readOn;
    // At least as many entries stay as there are lines. With 4 entries, 2 lines and 1 entry left
    // unmatched, min(1, 4 - 2) allows 1 deletion. A day and amount without a line allow none.
    const most = lines > 0 && isOver ? Math.min(withoutLine.get(key) ?? 0, sameDay.length - lines) : 0;
    // The newest repeats go. The test for zero is needed, because slice(-0) would return the whole
    // list.
    const extra = most > 0 ? repeated(sameDay).slice(-most) : [];
    return extra.length > 0 ? [extra] : [];
  });
  const extra = found.flat();
  return {
    groups: found.length,
    entries: extra.filter(isInside),
    doubtful: extra.filter((entry) => !isInside(entry)),
  };
}

/** True if the books reach the bank's balance once the missing lines are posted. Then there are no duplicates. */
function agreesWithBank({ draft, ledger }: ReconciliationRun): boolean {
  const closing = closingBalanceFromUpload(draft.uploadedLines);
  // An unknown balance proves nothing, so the cleaning goes on.
  if (closing === null || ledger.closingBalance === null) return false;
  const lacking = draft.findings.flatMap(({ bankLine, systemLine }) =>
    bankLine && !systemLine ? bankLineAmount(bankLine) : [],
  );
  // Amounts are signed: books at 1,000 that lack a credit of 300 and a debit of 5 are expected at
  // 1,295. A difference below 1 counts as equal.
  const expected = lacking.reduce((sum, amount) => sum + amount, ledger.closingBalance);
  return Math.abs(expected - closing) < 1;
}

interface Cleaned {
  readonly groups: number;
  readonly deleted: readonly BankEntry[];
  /**
   * Entries of the account in this list that weren't deleted, whether they have duplicates or not.
   */
  readonly kept: number;
  readonly doubtful: readonly BankEntry[];
}

/**
 * The order must be that of deposits and withdraws in the report, where the index picks the name.
 */
const LISTS: readonly CashEntryPath[] = ['/cash-deposit', '/cash-withdraw'];
const NAMES: Readonly<Record<CashEntryPath, string>> = { '/cash-deposit': 'Deposit', '/cash-withdraw': 'Withdraw' };
const UNDONE = 'kilichofutwa';
const AGREES = 'Salio la mfumo na la benk yanalingana, kwa hiyo hakuna kilichofutwa.';
const DOUBTFUL =
  '⚠️ Sijafuta hizi: ziko karibu na mwanzo au mwisho wa statement, kwa hiyo huenda ni za siku ambazo statement haina. Ziangalie mwenyewe:';
/**
 * This limit and the next shorten only the report. Its totals count everything, and doubtful
 * entries are all listed.
 */
const SAMPLES = 8;
const ERRORS = 5;

export interface CleanedAccount {
  readonly message: string;
  readonly hasDeleted: boolean;
}

export function cleanDuplicates(token: string, before: BankReconDraft): Promise<CleanedAccount> {
  return runInAccountQueue(before.accountId, () => cleanAccount(token, before));
}

/**
 * Decisions rest on the draft of the new run. The old one only starts that run and gives the
 * report its label and currency.
 */
async function cleanAccount(token: string, before: BankReconDraft): Promise<CleanedAccount> {
  const id = newSubmissionId();
  const cleaned = await confirmAndPost({ token, id, deviceCheck: 'cash_withdraw' }, async (sendOnce) => {
    const run = await runReconciliationBeforeChanges(token, before, UNDONE);
    // Throwing leaves the callback before any entry is read or deleted.
    if (agreesWithBank(run)) throw new Error(AGREES);
    const { draft } = run;
    const read = async (list: CashEntryPath) => {
      const failure = `Sikuweza kufungua orodha ya ${NAMES[list].toLowerCase()}s`;
      return readEntries(await loadOrExplainFailure(failure, fetchEntryRows(token, list), UNDONE), draft.currency);
    };
    // Both lists are read first, so that a failed read of the withdrawals can't come after
    // deposits have been deleted.
    const entries = { '/cash-deposit': await read('/cash-deposit'), '/cash-withdraw': await read('/cash-withdraw') };
    const errors: string[] = [];
    // Shared by both calls of clean: after an unconfirmed deletion of a deposit, no withdrawal is
    // tried either.
    let isCutOff = false;
    const clean = async (list: CashEntryPath): Promise<Cleaned> => {
      const { groups, entries: extra, doubtful } = findDuplicates(list, entries[list], draft);
      const deleted: BankEntry[] = [];
      for (const entry of extra) {
        if (isCutOff) break;
        const path =
          list === '/cash-deposit' ? apiPath`/cash-deposit/${entry.id}` : apiPath`/cash-withdraw/${entry.id}`;
        try {
          await sendOnce.book(
            entry.notes,
            async () => {
              await mutateAuthedResource('DELETE', path, token);
              return { record: {} };
            },
            path,
          );
          deleted.push(entry);
        } catch (error) {
          // Any other error concerns one entry, and the loop goes on with the next. After an
          // unconfirmed one it stops, as that entry may or may not be gone.
          isCutOff = isUnconfirmedWriteError(error);
          const reason = isCutOff
            ? 'hatuna uhakika kama imefutwa, kwa sababu mfumo haukujibu. Nimeishia hapa.'
            : parseApiError(error, 'Imeshindikana');
          errors.push(`${entryText(list, entry, draft.currency)}: ${reason}`);
        }
      }
      // An entry whose deletion failed or stayed unconfirmed still counts as kept. With 10 entries
      // and 2 deleted, 8 are reported.
      const own = entries[list].filter(({ accountId }) => accountId === draft.accountId).length;
      return { groups, deleted, kept: own - deleted.length, doubtful };
    };
    const deposits = await clean('/cash-deposit');
    // Starts only after the deposits are done, since both calls use isCutOff and errors.
    return { deposits, withdraws: await clean('/cash-withdraw'), errors };
  });
  if (cleaned.status === 'not confirmed') return { message: cleaned.message, hasDeleted: false };
  if (cleaned.status !== 'done') {
    return { message: parseApiError(cleaned.error, 'Imeshindikana kusafisha duplicate.'), hasDeleted: false };
  }
  const { deposits, withdraws, errors } = cleaned.done;
  const listed = (which: 'deleted' | 'doubtful') =>
    [deposits, withdraws].flatMap((cleanedList, index) =>
      cleanedList[which].map((entry) => `• ${entryText(LISTS[index] ?? '/cash-deposit', entry, before.currency)}`),
    );
  const [samples, doubtful] = [listed('deleted'), listed('doubtful')];
  const message = [
    `🧹 **Safisha duplicate — ${before.accountLabel}**`,
    '',
    `• Makundi ya duplicate: deposits **${deposits.groups}**, withdraws **${withdraws.groups}**`,
    `• Imefutwa: deposits **${deposits.deleted.length}**, withdraws **${withdraws.deleted.length}**`,
    `• Imebaki: deposits **${deposits.kept}**, withdraws **${withdraws.kept}**`,
    ...(samples.length > 0 ? ['', 'Mifano iliyofutwa:', ...samples.slice(0, SAMPLES)] : []),
    ...(samples.length > SAMPLES ? [`• … na ${samples.length - SAMPLES} zaidi`] : []),
    ...(doubtful.length > 0 ? ['', DOUBTFUL, ...doubtful] : []),
    ...(errors.length > 0 ? ['', `⚠️ Makosa ${errors.length} (baadhi hazikufutwa):`, ...errors.slice(0, ERRORS)] : []),
    '',
    'Sema **Linganisha tena** kuona reconciliation baada ya kusafisha.',
  ].join('\n');
  // One deletion is enough, even if others failed.
  return { message, hasDeleted: samples.length > 0 };
}

function entryText(list: CashEntryPath, { amount, date, notes }: BankEntry, currency: string): string {
  return `${NAMES[list]} ${currency} ${amount} (${date}) — ${notes.slice(0, 45)}`;
}
