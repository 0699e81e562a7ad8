import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { businessDay } from '@/core/time/businessTime';
import type { BankStatementMetadata } from '@/records/documents/bankStatementHeader';
import { scoreBankAccountMatch } from '@/records/matching/bankAccounts';

import { loadBanks } from '../lists/moneyLists';
import { accountNames, accountQuery, findAccount, type NamedAccount } from '../money/accounts';
import { moneyRefusal } from '../money/moneyRights';
import { openDraft } from '../turn/draftSlots';
import { createTurn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import type { Upload, UploadResult } from '../uploads/upload';
import { extractBankQueryFromReconCommand, resolveBankQueryForRecon } from './reconciliationCommands';
import { runReconciliation, uploadReport } from './reconciliationRun';
import { bankReconSuggestions, RECONCILIATION_MODULES, RECONCILIATION_TEXTS } from './reconciliationTurn';
import { type BankReconDraft, isReconDraft } from './reconciliationTypes';
import { readBankStatementFromAsset } from './statementFile';

type Rows = readonly JsonRecord[];

const NO_NAME = 'Sikupata jina la benk kwenye statement — andika mfano "Bank reconciliation NMB" au "CRDB".';

type Chosen = { readonly account: NamedAccount } | { readonly question: string; readonly names: readonly string[] };

function plainNumber(number: unknown): string {
  return fieldText(number)
    .replace(/[^a-z0-9]/gi, '')
    .toUpperCase();
}

/** The number in the statement decides. A name that fits several accounts, or another one, is asked about. */
export function chooseAccount(
  accounts: Rows,
  metadata: BankStatementMetadata,
  fileName: string,
  command: string,
  reply?: string,
): Chosen {
  const number = plainNumber(metadata.accountNumber);
  const numbered = number && accounts.find((account) => plainNumber(account.account_number) === number);
  const typed = reply ? resolveBankQueryForRecon(reply) : extractBankQueryFromReconCommand(command);
  const score = (account: JsonRecord, query: string) => scoreBankAccountMatch(account, query);
  const bestOf = (query: string) => {
    const most = Math.max(0, ...accounts.map((account) => score(account, query)));
    return most > 0 ? accounts.filter((account) => score(account, query) === most) : [];
  };
  const named = (account: JsonRecord): NamedAccount | null => findAccount([account], '');

  if (numbered) {
    const account = named(numbered);
    const others = typed ? bestOf(typed) : [];
    const [other] = others;
    if (!account) return { question: NO_NAME, names: accountNames(accounts) };
    if (!other || others.includes(numbered)) return { account };
    const question =
      `Statement hii ni ya **${account.label}** (${metadata.accountNumber}), lakini umetaja **${named(other)?.label}**. ` +
      'Niendelee na akaunti ya statement? Andika jina lake, au pakia statement nyingine.';
    return { question, names: [account.label] };
  }
  const query = typed || resolveBankQueryForRecon(reply ?? command, fileName, metadata);
  if (!query) return { question: NO_NAME, names: accountNames(accounts) };
  const best = bestOf(query);
  const inCurrency = best.filter((account) => fieldText(account.currency) === metadata.currency);
  const fitting = inCurrency.length > 0 ? inCurrency : best;
  const [first, another] = fitting;
  const account = first && named(first);
  if (!account) {
    const question = `Sikupata akaunti ya benk "${accountQuery(query)}". Andika jina — mfano NMB, CRDB.`;
    return { question, names: accountNames(accounts) };
  }
  if (another) return { question: `"${query}" ni akaunti gani?`, names: accountNames(fitting) };
  const isOther = number && plainNumber(first.account_number) && !reply;
  if (!isOther) return { account };
  const question =
    `Statement ni ya akaunti ${metadata.accountNumber}, ambayo haipo kwenye mfumo. ` +
    `Karibu nayo ni **${account.label}** (${fieldText(first.account_number)}). Ni akaunti gani?`;
  return { question, names: [account.label] };
}

/** Reads a bank's statement and holds it against the books. The file waits while nobody knows its account. */
export async function reconcileUpload({ files, words, name, session, options }: Upload): Promise<UploadResult> {
  const [file] = files;
  const said = `Uploaded bank statement: ${file.name}`;
  const refusal = moneyRefusal(createTurn('', session, options), RECONCILIATION_MODULES, RECONCILIATION_TEXTS);
  if (refusal) return { said, message: refusal, session };
  const token = options.token ?? '';
  const [{ lines, metadata, leftOut }, accounts] = await Promise.all([
    readBankStatementFromAsset(file),
    loadBanks(token),
  ]);
  const chosen = chooseAccount(accounts, metadata, file.name, words, name);
  if ('question' in chosen) {
    return { said, message: chosen.question, suggestions: chosen.names.slice(0, 4), session, asksForName: true };
  }
  const { id: accountId, label: accountLabel, currency } = chosen.account;
  const before = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  const draft: BankReconDraft = {
    accountId,
    accountLabel,
    currency,
    fileName: file.name,
    readOn: businessDay(),
    statementMetadata: metadata,
    uploadedLines: lines,
    findings: [],
    // The same file again: what was said of its lines holds.
    said: before?.accountId === accountId && before.fileName === file.name ? before.said : {},
    awaitingConfirmation: true,
  };
  const run = await runReconciliation(token, draft);
  const others = leftOut.length > 0 ? `\n\n⚠️ Karatasi hizi za faili hazikusomwa: ${leftOut.join(', ')}.` : '';
  const closed = closedDraftNote(closing(createTurn('', session, options)));
  return {
    said: `${said} · mistari ${lines.length}`,
    message: uploadReport(run.draft, run.report) + others + closed,
    session: openDraft(session, 'bankReconDraft', run.draft),
    suggestions: bankReconSuggestions(run.draft),
  };
}
