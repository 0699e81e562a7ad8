/*
 * Turns an uploaded bank statement into an open reconciliation draft and a reply. After a
 * permission check the file and the company's accounts are loaded together, the statements to work
 * on are picked, and each is tied to one account and reconciled in turn. Whenever an account is
 * unclear, a question with suggested names comes back as a plain value and the session is returned
 * as it came, so no draft opens until every chosen statement has its account. The first draft then
 * becomes the open one and carries any further ones in next.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { findCurrencies } from '@/core/money/currencyMentions';
import { businessDay } from '@/core/time/businessTime';
import type { BankStatementMetadata } from '@/records/documents/bankStatementHeader';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';

import { loadBanks } from '../lists/moneyLists';
import { accountNameSuggestions, accountQuery, findAccount, type NamedAccount } from '../money/accounts';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import { withOpenDraft } from '../turn/draftSlots';
import { createTurn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { isFileBookingRequested } from '../uploads/fileBookingRequest';
import { offerUnreadParts } from '../uploads/unreadParts';
import type { Upload, UploadResult } from '../uploads/upload';
import { findAccountByNumber, normalizeAccountNumber } from './accountNumbers';
import { applyBankReconLineFix } from './lineFixes';
import { proposePostings } from './postMissingLines';
import {
  extractBankQueryFromReconCommand,
  mentionsAllAccounts,
  resolveBankQueryForRecon,
} from './reconciliationCommands';
import { bankReconSuggestions, joinReplies } from './reconciliationReport';
import { formatUploadReport, runReconciliation } from './reconciliationRun';
import { RECONCILIATION_MODULES, RECONCILIATION_TEXTS } from './reconciliationTurn';
import { type BankReconDraft, isReconDraft } from './reconciliationTypes';
import { scoreAccountMention } from './scoreAccountMention';
import { isSelcomStatement, loadSelcomComparison } from './selcomStatement';
import { type BankFile, type BankStatement, readBankStatementFromAsset } from './statementFile';
import { readExclusionFixes } from './statementLineCommands';
import { formatStatementProof } from './statementProof';
import { detectStatementSides, markSidesUnclear, swapDebitAndCredit } from './statementSides';

type Rows = readonly JsonRecord[];

const NO_NAME = 'Sikupata jina la benk kwenye statement — andika mfano "Bank reconciliation NMB" au "CRDB".';

/**
 * Callers tell the two shapes apart with 'question' in the value, and the names become the
 * suggestions under the question.
 */
type Chosen = { readonly account: NamedAccount } | { readonly question: string; readonly names: readonly string[] };

/** The number in the file may have hidden digits, the one in the company's records doesn't. */
function withKnownNumber(statement: BankStatement, accounts: Rows): BankStatement {
  // Later comparisons need equal normalized numbers, so one with hidden digits would match no
  // account there. A statement that fits no account keeps the number it was read with.
  const account = findAccountByNumber(statement, accounts);
  if (!account) return statement;
  return {
    ...statement,
    metadata: { ...statement.metadata, accountNumber: normalizeAccountNumber(account.account_number) },
  };
}

/** The account number decides. If the user names another account, or if a name fits several, the user is asked. */
export function chooseStatementAccount(
  accounts: Rows,
  metadata: BankStatementMetadata,
  fileName: string,
  command: string,
  reply?: string,
  marks: readonly string[] = [],
): Chosen {
  const number = normalizeAccountNumber(metadata.accountNumber);
  // Without the check on number, a statement that has none could match an account that has none.
  const numbered = number && accounts.find((account) => normalizeAccountNumber(account.account_number) === number);
  // Once there is a reply, the command is no longer searched for a bank name.
  const typed = reply ? resolveBankQueryForRecon(reply) : extractBankQueryFromReconCommand(command);
  const bestOf = (query: string) => {
    // Gives every account that shares the top score, so a tie stays visible to the caller: scores
    // 2, 2 and 1 return the first two, while 0, 0 and 0 return none. The leading 0 keeps an empty
    // account list from yielding -Infinity.
    const most = Math.max(0, ...accounts.map((account) => scoreAccountMention(account, query)));
    return most > 0 ? accounts.filter((account) => scoreAccountMention(account, query) === most) : [];
  };
  const named = (account: JsonRecord): NamedAccount | null => findAccount([account], '');

  if (numbered) {
    const account = named(numbered);
    const others = typed ? bestOf(typed) : [];
    const [other] = others;
    if (!account) return { question: NO_NAME, names: accountNameSuggestions(accounts) };
    // A tie that includes the statement's own account counts as agreement. If the user says "NMB"
    // and two NMB accounts score alike, one of them the numbered one, no question is asked.
    if (!other || others.includes(numbered)) return { account };
    const question =
      `Statement hii ni ya **${account.label}** (${metadata.accountNumber}), lakini umetaja **${named(other)?.label}**. ` +
      'Niendelee na akaunti ya statement? Andika jina lake, au pakia statement nyingine.';
    return { question, names: [account.label] };
  }
  const query = typed || resolveBankQueryForRecon(reply ?? command, fileName, metadata);
  // If the user's words fit no account or several, the statement's own texts decide.
  const [bySaid, byFile] = [query ?? '', reply ? '' : marks.join(' ')].map(bestOf);
  // The narrowest set that isn't empty wins: accounts that fit both the words and the marks, then
  // the words alone, then the marks alone. If the words fit A and B and the marks fit B and C,
  // only B is left. A reply puts the marks aside.
  const inBoth = bySaid?.filter((account) => byFile?.includes(account)) ?? [];
  const best = [inBoth, bySaid, byFile].find((found) => found && found.length > 0) ?? [];
  if (!query && best.length === 0) return { question: NO_NAME, names: accountNameSuggestions(accounts) };
  const inCurrency = best.filter(({ currency }) => normalizeStatementCurrency(currency) === metadata.currency);
  // Currency narrows the choice but doesn't empty it. For a USD statement, a TZS and a USD account
  // leave the USD one; if neither is in USD, both stay, so that the currency question below has an
  // account to name.
  const fitting = inCurrency.length > 0 ? inCurrency : best;
  const [first, another] = fitting;
  const account = first && named(first);
  if (!account) {
    const question = `Sikupata akaunti ya benk "${accountQuery(query ?? '')}". Andika jina — mfano NMB, CRDB.`;
    return { question, names: accountNameSuggestions(accounts) };
  }
  // Asked once only: after a reply the user's choice stands despite the other currency, otherwise
  // the same question would come back.
  if (metadata.currency && inCurrency.length === 0 && !reply) {
    const question = `Statement ni ya ${metadata.currency}, lakini **${account.label}** ni akaunti ya ${account.currency}. Ni akaunti gani?`;
    return { question, names: accountNameSuggestions(accounts) };
  }
  if (another) return { question: `"${query ?? fileName}" ni akaunti gani?`, names: accountNameSuggestions(fitting) };
  // At this point no account has the statement's number, so a number recorded for the chosen
  // account must be a different one and the user is asked. An account without a recorded number is
  // accepted, and so is one that the user gave in a reply.
  const isOther = number && normalizeAccountNumber(first.account_number) && !reply;
  if (!isOther) return { account };
  const question =
    `Statement ni ya akaunti ${metadata.accountNumber}, ambayo haipo kwenye mfumo. ` +
    `Inayofanana nayo ni **${account.label}** (${fieldText(first.account_number)}). Ni akaunti gani?`;
  return { question, names: [account.label] };
}

interface ChosenStatements {
  /**
   * Holds at least one statement, since chooseStatements falls back to the first of the file.
   */
  readonly statements: readonly BankStatement[];
  /** Other accounts in the file. */
  readonly left: readonly string[];
}

/**
 * If the user names no account of the file, the only one that belongs to the company is read. If none does, it's the
 * first, and the reply names the others.
 */
function chooseStatements(
  { others, ...first }: BankFile,
  accounts: Rows,
  said: string,
): ChosenStatements | { readonly names: readonly string[] } {
  const query = resolveBankQueryForRecon(said) ?? '';
  const all = [first, ...others].map((read) => {
    const statement = withKnownNumber(read, accounts);
    const number = normalizeAccountNumber(statement.metadata.accountNumber);
    const account = accounts.find((each) => number && normalizeAccountNumber(each.account_number) === number);
    // What the user sees for this statement: the account's label, else the number in the file,
    // else the statement's title.
    const name = findAccount(account ? [account] : [], '')?.label ?? (number || statement.title);
    // The check for an empty text matters, because includes('') is true for every string and would
    // mark the statement as named. A number or label found in the message scores infinity and so
    // beats any score by words.
    const isNamed = [number, normalizeAccountNumber(name)].some(
      (each) => each && normalizeAccountNumber(said).includes(each),
    );
    const currency = normalizeStatementCurrency(account?.currency);
    // Within one file, "ya dola" (the dollar one) can be enough.
    const isInCurrency = findCurrencies(said).some((each) => each === currency);
    // The half point counts only where the words score nothing. With a TZS and a USD account and
    // "ya dola", the scores are 0 and 0.5, so the dollar statement alone is picked.
    const score = account ? scoreAccountMention(account, query) || (isInCurrency ? 0.5 : 0) : 0;
    return { statement, name, isKnown: account !== undefined, score: isNamed ? Number.POSITIVE_INFINITY : score };
  });
  const most = Math.max(...all.map(({ score }) => score));
  const areAll = mentionsAllAccounts(said);
  // Where something scored and the user didn't ask for all, only the top score counts; otherwise
  // every statement of a known account does. Scores of 2, 0 and 2 leave two, which leads to the
  // question below, and that lists all the names of the file, not just these two.
  const likely = all.filter(({ isKnown, score }) => (most > 0 && !areAll ? score === most : isKnown));
  const fitting = likely.length > 0 ? likely : all.slice(0, 1);
  if (fitting.length !== 1 && !areAll) return { names: all.map(({ name }) => name) };
  const left = all.filter((each) => !fitting.includes(each)).map(({ name }) => name);
  return { statements: fitting.map(({ statement }) => statement), left };
}

interface ReadAccount {
  readonly draft: BankReconDraft;
  readonly report: string;
}

/** Returns a question if the statement's account isn't clear. */
async function readAccount(
  statement: BankStatement,
  accounts: Rows,
  { files: [file], words, name, part, session, options }: Upload,
): Promise<ReadAccount | Extract<Chosen, { question: string }>> {
  const token = options.token ?? '';
  const { lines, metadata, proof, marks } = statement;
  // The answer about a part of the file goes before the name, and either one serves as the reply.
  // The words of the upload serve as the command.
  const chosen = chooseStatementAccount(accounts, metadata, file.name, words, part ?? name, marks);
  if ('question' in chosen) return chosen;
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
    // If the same file is uploaded again, the user's explanations still count.
    said: before?.accountId === accountId && before.fileName === file.name ? before.said : {},
    awaitingConfirmation: true,
  };
  // The ledger that detectStatementSides compares with comes out of this run, so the lines are
  // reconciled as they were read before their sides are judged.
  const first = await runReconciliation(token, draft);
  const way = proof.mayBeMirrored ? detectStatementSides(statement, first.ledger, currency) : 'as it is';
  const other = way === 'open' ? markSidesUnclear(lines) : swapDebitAndCredit(lines);
  // Starts again from draft and not from first.draft, so the findings made with the earlier sides
  // don't carry over.
  const run = way === 'as it is' ? first : await runReconciliation(token, { ...draft, uploadedLines: other });
  const report = [formatStatementProof(statement), formatUploadReport(run.draft, run.report)].join('\n\n');
  // Exclusions given along with the upload are applied one after another, each to the draft that
  // the one before left. The report gains just the first line of each message.
  return readExclusionFixes(words, run.draft).reduce(
    (read: ReadAccount, fix) => {
      const left = applyBankReconLineFix(read.draft, fix);
      return { draft: left.draft, report: `${read.report}\n\n${left.message.split('\n')[0]}` };
    },
    { draft: run.draft, report },
  );
}

/** If the account isn't clear, the file waits for the user's answer. */
export async function handleBankStatementUpload(upload: Upload): Promise<UploadResult> {
  const { files, words, name, part, session, options } = upload;
  const [file] = files;
  const said = `Uploaded bank statement: ${file.name}`;
  const refusal = missingPermissionMessage(
    createTurn('', session, options),
    RECONCILIATION_MODULES,
    RECONCILIATION_TEXTS,
  );
  // Returns before the file or the accounts are loaded.
  if (refusal) return { said, message: refusal, session };
  const [read, accounts] = await Promise.all([readBankStatementFromAsset(file), loadBanks(options.token ?? '')]);
  // A Selcom statement with a comparison ends here and opens no bank draft. If
  // loadSelcomComparison gives nothing, the file goes on as a bank statement.
  const ofSelcom = isSelcomStatement(read) ? await loadSelcomComparison(read, options.token ?? '') : null;
  if (ofSelcom) return { said, message: ofSelcom, session, isOrderDone: true };
  const found = chooseStatements(read, accounts, part ?? name ?? words);
  if ('names' in found) {
    const message = `Faili hii ina statement za akaunti ${found.names.length}: ${found.names.join(', ')}. Nianze na ipi?`;
    // At most four suggestions: with five accounts the message names all five, while the buttons
    // show three and "Zote" (all).
    const suggestions = [...found.names.slice(0, 3), 'Zote'];
    return { said, message, suggestions, session, asksForName: true };
  }
  const drafts: BankReconDraft[] = [];
  const reports: string[] = [];
  // One question stops the loop, and drafts already made for earlier statements are dropped with
  // it, because the session returned is still the one that came in.
  for (const statement of found.statements) {
    const account = await readAccount(statement, accounts, upload);
    if ('question' in account) {
      return { said, message: account.question, suggestions: account.names.slice(0, 4), session, asksForName: true };
    }
    drafts.push(account.draft);
    reports.push(account.report);
  }
  const [draft, ...next] = drafts;
  // Each chosen statement has either given a draft or returned a question above, so this mainly
  // assures the type checker that draft exists.
  if (!draft) throw new Error(NO_NAME);
  const { note, chips, left } = offerUnreadParts({ are: 'Akaunti', parts: found.left });
  const { leftOut } = read;
  const unread = leftOut.length > 0 ? `⚠️ Sheet hizi za faili hazikusomeka: ${leftOut.join(', ')}.` : '';
  // Worked out from the session as it came in, so the note is about the work that was open before
  // and not about the draft opened below.
  const closed = closedDraftNote(withClosedDraft(createTurn('', session, options), 'work'));
  const all = { ...draft, ...(next.length > 0 && { next }) };
  const opened = withOpenDraft(session, 'bankReconDraft', all);
  // The user hasn't seen the lines yet. So they are listed first, even if posting is permitted.
  const ordered = isFileBookingRequested(upload) ? await proposePostings(all, createTurn('', opened, options)) : null;
  // If postings were proposed, their session and suggestions take the place of the plain ones,
  // while the chips for unread accounts follow in both cases. The line count covers all drafts: 40
  // and 25 lines show as 65.
  return {
    said: `${said} · mistari ${drafts.reduce((sum, { uploadedLines }) => sum + uploadedLines.length, 0)}`,
    message:
      [joinReplies(...reports, ...(ordered ? [ordered.message] : [])), unread, note].filter(Boolean).join('\n\n') +
      closed,
    session: ordered?.session ?? opened,
    suggestions: [...(ordered?.suggestions ?? bankReconSuggestions(draft)), ...chips],
    left,
    ...(ordered && { isOrderDone: true }),
  };
}
