import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { accountNames, accountQuery, findAccount, type NamedAccount } from '@/assistant/money/names/accounts';
import { isTill } from '@/assistant/reading/names/till';
import { withOtherSides } from '@/assistant/reconciliation/booked-as/otherSides';
import { withTrucksNamed } from '@/assistant/reconciliation/booked-as/trucksNamed';
import { parseBankReconLineFixCommand } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { readsRight, turnedRound, withSidesOpen } from '@/assistant/reconciliation/matching/mirroredLines';
import { withSideByBooks, withSidesOfParties } from '@/assistant/reconciliation/matching/sideByBooks';
import { sortedOf } from '@/assistant/reconciliation/several-lines/sortedLines';
import { withSuppliersSaid } from '@/assistant/reconciliation/several-lines/suppliersSaid';
import { accountIn, maskedNumberIn } from '@/assistant/reconciliation/statement-file/accountByNumber';
import type { AccountInDoubt } from '@/assistant/reconciliation/statement-file/accountColumn';
import { scoreAccount } from '@/assistant/reconciliation/statement-file/accountSaid';
import { isOfSelcom, tellOfSelcom } from '@/assistant/reconciliation/statement-file/selcomStatement';
import {
  type BankFile,
  type BankStatement,
  readBankStatementFromAsset,
} from '@/assistant/reconciliation/statement-file/statementFile';
import { proofText } from '@/assistant/reconciliation/statement-file/statementProof';
import { balancesAround } from '@/assistant/reconciliation/statement-file/statementRows';
import { ofWaitingLines, withLineSaid } from '@/assistant/reconciliation/which-line/lineSaid';
import { CLOSED, isClosed } from '@/assistant/reconciliation/whole-statement/closedAccount';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { currenciesIn } from '@/core/money/namedCurrency';
import { businessDay } from '@/core/time/businessTime';
import type { BankStatementMetadata } from '@/records/documents/slips/bankStatementHeader';
import { namesPhoneMoney } from '@/records/statements/phoneMoney';
import { normalizeStatementCurrency } from '@/records/treasury/accountCurrency';
import { plainNumber } from '@/records/treasury/accountNumbers';
import { loadBanks } from '../lists/moneyLists';
import { openDraft } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { tellOfLeft } from '../uploads/leftParts';
import type { Upload, UploadedFile, UploadResult } from '../uploads/upload';
import {
  extractBankQueryFromReconCommand,
  isBankReconciliationCommand,
  lineFixIn,
  resolveBankQueryForRecon,
  saysAllAccounts,
} from './reconciliationCommands';
import { apart, bankReconSuggestions } from './reconciliationReport';
import { runReconciliation, uploadReport } from './reconciliationRun';
import { handleBankReconciliationTurn, RECONCILIATION_MODULES, RECONCILIATION_TEXTS } from './reconciliationTurn';
import { type BankReconDraft, type BankReconLine, isReconDraft } from './reconciliationTypes';

type Rows = readonly JsonRecord[];

const NO_NAME = 'Sikupata jina la benk kwenye statement — andika mfano "Bank reconciliation NMB" au "CRDB".';

const WHOSE_PHONE = 'Pesa ya simu hii inatoka akaunti gani? Andika jina lake, mfano "petty cash Dar".';

type Chosen = { readonly account: NamedAccount } | { readonly question: string; readonly names: readonly string[] };

/** The number as the company writes it. */
function withKnownNumber(statement: BankStatement, accounts: Rows): BankStatement {
  const account = accountIn(statement, accounts);
  if (!account) return statement;
  return { ...statement, metadata: { ...statement.metadata, accountNumber: plainNumber(account.account_number) } };
}

/** A telephone's money comes out of a till, whoever's name it is in. */
const mayBeOfPhone = ({ bank_name, account_name }: JsonRecord) =>
  isTill(fieldText(bank_name)) || namesPhoneMoney([bank_name, account_name].map(fieldText));

/** The number in the statement decides. A name that fits several accounts, or another one, is asked about. */
export function chooseAccount(
  all: Rows,
  metadata: BankStatementMetadata,
  fileName: string,
  command: string,
  reply?: string,
  marks: readonly string[] = [],
  balances: readonly number[] = [],
): Chosen {
  const number = plainNumber(metadata.accountNumber);
  const numbered = number && all.find((account) => plainNumber(account.account_number) === number);
  const typed = reply ? resolveBankQueryForRecon(reply) : extractBankQueryFromReconCommand(command);
  const isOfPhone = !numbered && !typed && namesPhoneMoney([fileName, ...marks]);
  const accounts = isOfPhone ? all.filter(mayBeOfPhone) : all;
  const bestOf = (query: string) => {
    const most = Math.max(0, ...accounts.map((account) => scoreAccount(account, query)));
    return most > 0 ? accounts.filter((account) => scoreAccount(account, query) === most) : [];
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
  // What stands in the statement itself tells where its user doesn't, or of several that he may mean.
  const [bySaid, byFile] = [query ?? '', reply ? '' : marks.join(' ')].map(bestOf);
  const inBoth = bySaid?.filter((account) => byFile?.includes(account)) ?? [];
  // "Harbo" and "Pwani" stand above many lists: of those that are named at all, the balance tells.
  const hasBalance = ({ current_balance }: JsonRecord) =>
    readableAmount(current_balance) > 0 && balances.includes(readableAmount(current_balance));
  const isUnsaid = !reply && !typed && (!command.trim() || isBankReconciliationCommand(command));
  const byBalance = isUnsaid
    ? accounts.filter((account) => hasBalance(account) && scoreAccount(account, marks.join(' ')) > 0)
    : [];
  const best =
    [byBalance.length === 1 ? byBalance : [], inBoth, bySaid, byFile].find((found) => found && found.length > 0) ?? [];
  if (isOfPhone && best.length !== 1) return { question: WHOSE_PHONE, names: accountNames(accounts) };
  if (!query && best.length === 0) return { question: NO_NAME, names: accountNames(accounts) };
  const inCurrency = best.filter(({ currency }) => normalizeStatementCurrency(currency) === metadata.currency);
  const likely = inCurrency.length > 0 ? inCurrency : best;
  const proven = likely.filter(({ current_balance }) => balances.includes(readableAmount(current_balance)));
  const fitting = proven.length === 1 ? proven : likely;
  const [first, another] = fitting;
  const account = first && named(first);
  if (!account) {
    const question = `Sikupata akaunti ya benk "${accountQuery(query ?? '')}". Andika jina — mfano NMB, CRDB.`;
    return { question, names: accountNames(accounts) };
  }
  if (metadata.currency && inCurrency.length === 0 && !reply) {
    const question = `Statement ni ya ${metadata.currency}, lakini **${account.label}** ni akaunti ya ${account.currency}. Ni akaunti gani?`;
    return { question, names: accountNames(accounts) };
  }
  if (another) return { question: `"${query ?? fileName}" ni akaunti gani?`, names: accountNames(fitting) };
  const printed = metadata.accountNumber ?? maskedNumberIn(marks);
  const isOther = printed && plainNumber(first.account_number) && !reply;
  if (!isOther) return { account };
  const question =
    `Statement ni ya akaunti ${printed}, ambayo haipo kwenye mfumo. ` +
    `Karibu nayo ni **${account.label}** (${fieldText(first.account_number)}). Ni akaunti gani?`;
  return { question, names: [account.label] };
}

function askWhichAccounts(inDoubt: readonly AccountInDoubt[]) {
  const names = [...new Set(inDoubt.flatMap(({ accounts }) => accountNames(accounts)))];
  const asked = inDoubt.map(({ called, accounts }) => `"${called}": ${accountNames(accounts).join(' au ')}?`);
  const example = `"${inDoubt[0]?.called} ni ${names[0]}"`;
  return { question: [`Ni akaunti gani? Mfano ${example}.`, ...asked].join('\n'), names };
}

interface ChosenStatements {
  readonly statements: readonly BankStatement[];
  /** The other accounts in the file. */
  readonly left: readonly string[];
}

const ONLY = /\b(?:tu|pekee|only|just)\b/i;

/**
 * A file may hold the statements of several accounts: those that were named, else all that the company has. Where nobody
 * knows any of them, it is the first, and the reply names the others.
 */
function chooseStatements(
  { others, ...first }: BankFile,
  accounts: Rows,
  said: string,
  areWanted: boolean,
): ChosenStatements {
  const query = resolveBankQueryForRecon(said) ?? '';
  const all = [first, ...others].map((read) => {
    const statement = withKnownNumber(read, accounts);
    const number = plainNumber(statement.metadata.accountNumber);
    const account = accounts.find((each) =>
      statement.accountId
        ? findAccount([each], '')?.id === statement.accountId
        : number && plainNumber(each.account_number) === number,
    );
    const name = findAccount(account ? [account] : [], '')?.label ?? (number || statement.title);
    const isNamed = [number, plainNumber(name)].some((each) => each && plainNumber(said).includes(each));
    const currency = normalizeStatementCurrency(account?.currency);
    // Of the accounts in one file, "ya dola" can be enough.
    const isInCurrency = currenciesIn(said).some((each) => each === currency);
    const score = account ? scoreAccount(account, query) || (isInCurrency ? 0.5 : 0) : 0;
    return { statement, name, isKnown: account !== undefined, score: isNamed ? Number.POSITIVE_INFINITY : score };
  });
  const most = Math.max(...all.map(({ score }) => score));
  // In a book of several accounts, naming them tells what its column calls them.
  const areAll = areWanted || saysAllAccounts(said) || (first.accountId !== undefined && !ONLY.test(said));
  const likely = all.filter(({ isKnown, score }) => (most > 0 && !areAll ? score === most : isKnown));
  const fitting = likely.length > 0 ? likely : all.slice(0, 1);
  const left = all.filter((each) => !fitting.includes(each)).map(({ name }) => name);
  return { statements: fitting.map(({ statement }) => statement), left };
}

/** An account in dollars never moves so much at once. */
const LEAST_IN_SHILLINGS = 500_000;

const currencyBySize = (lines: readonly BankReconLine[]) =>
  lines.some(({ debit, credit }) => Math.max(debit, credit) >= LEAST_IN_SHILLINGS) ? 'TZS' : undefined;

const FEW = 4;

/** Lines that the balances disprove wait for their user, unless these bear out too few to be trusted. */
const disprovedIn = ({ lines, proof: { breaks } }: BankStatement): readonly string[] =>
  breaks.length * FEW <= lines.length ? breaks.map(({ id }) => id) : [];

/** A draft for one of the statements; a question where nobody knows its account. */
async function draftOf(
  statement: BankStatement,
  accounts: Rows,
  { files: [file], words, name, part, session, options }: Upload,
): Promise<BankReconDraft | Extract<Chosen, { question: string }>> {
  const token = options.token ?? '';
  const { metadata, marks } = statement;
  const lines = await withSidesOfParties(await withTrucksNamed(statement.lines, token), token);
  const inCurrency = { ...metadata, currency: metadata.currency ?? currencyBySize(lines) };
  const own = accounts.flatMap((each) => findAccount([each], '') ?? []).find(({ id }) => id === statement.accountId);
  const chosen = own
    ? { account: own }
    : chooseAccount(accounts, inCurrency, file.name, words, part ?? name, marks, balancesAround(lines));
  if ('question' in chosen) return chosen;
  const { id: accountId, label: accountLabel, currency } = chosen.account;
  const isOfClosed = await isClosed(accountId, token);
  const disproved = disprovedIn({ ...statement, lines });
  const before = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  return {
    accountId,
    accountLabel,
    currency,
    fileName: file.name,
    ...(isOfClosed && { isClosed: true }),
    readOn: businessDay(),
    statementMetadata: metadata,
    uploadedLines: lines,
    besides: statement.proof.left,
    ...(statement.proof.lacksLines && { lacksLines: true }),
    ...(disproved.length > 0 && { disproved, unheard: disproved }),
    findings: [],
    // The same file again: what was said of its lines holds.
    said: before?.accountId === accountId && before.fileName === file.name ? before.said : {},
    awaitingConfirmation: true,
  };
}

/** Holds one of the statements against the books. */
async function readAccount(statement: BankStatement, draft: BankReconDraft, { words, name, session, options }: Upload) {
  const token = options.token ?? '';
  const { proof } = statement;
  const { currency, uploadedLines: lines } = draft;
  const first = await runReconciliation(token, draft);
  const way = proof.mayBeMirrored ? readsRight(statement, first.ledger, currency) : 'as it is';
  const other = way === 'open' ? withSidesOpen(lines) : turnedRound(lines);
  const sided = way === 'as it is' ? withSideByBooks(first) : other;
  const isAsRead = way === 'as it is' && sided === first.draft.uploadedLines;
  const read = isAsRead ? first : await runReconciliation(token, { ...draft, uploadedLines: sided });
  const told = await withSuppliersSaid(
    read.draft,
    createTurn([words, name].filter(Boolean).join('. '), session, options),
  );
  const run = told === read.draft ? read : await runReconciliation(token, told);
  return {
    draft: run.draft,
    report: [
      proofText({ ...statement, lines: sided }),
      uploadReport(run.draft, run.report),
      ...(draft.isClosed ? [CLOSED] : []),
    ].join('\n\n'),
  };
}

/** "Ops ya wiki hii. Usiweke ya insurance", "weka zote, ila ya cheque subiri": lines that are left out beside their file. */
async function withoutLinesSaid(said: string, opened: AssistantSession, options: Upload['options']) {
  const draft = opened.bankReconDraft;
  if (!isReconDraft(draft)) return { session: opened, texts: [], wordsLeft: said };
  const words = ofWaitingLines(said, draft);
  const unheard = { session: opened, texts: [], wordsLeft: words };
  const { later = [] } = sortedOf(words, draft) ?? {};
  const leftOutBy = (order: string) => {
    const fix = parseBankReconLineFixCommand(order);
    return fix?.kind === 'ignored' && !fix.ref ? [fix.lineIndex, ...(lineFixIn(order)?.others ?? [])] : [];
  };
  const sentences = words
    .split(/(?<=[.;!])\s+/)
    .map((text) => ({ text, lines: leftOutBy(withLineSaid(text.replace(/[.;!]$/, ''), draft) ?? '') }));
  const lines = [...sentences.flatMap((sentence) => sentence.lines), ...later];
  if (lines.length === 0) return unheard;
  const told = await handleBankReconciliationTurn(
    createTurn(`mstari ${[...new Set(lines)].join(' na ')} iache`, opened, options),
  );
  const texts = told?.message.split('\n').filter((line) => line.startsWith('✓')) ?? [];
  return {
    session: told?.session ?? opened,
    texts: texts.length > 0 ? [texts.join('\n')] : [],
    wordsLeft:
      later.length > 0
        ? ''
        : joinFilled(
            sentences.map((each) => each.lines.length === 0 && each.text),
            ' ',
          ),
  };
}

/** Each account may have a file of its own. What tells none, or goes on with one, waits for its turn. */
async function readFiles(files: Upload['files'], accounts: Rows, said: string) {
  const read = await Promise.all(files.map((file) => readBankStatementFromAsset(file, { accounts, said })));
  const known = read.map((statement) => accountIn(statement, accounts));
  const isRead = (_: unknown, at: number) => at === 0 || (known[0] && known[at] && known.indexOf(known[at]) === at);
  const [first, ...more] = read.filter(isRead);
  if (!first) throw new Error(NO_NAME);
  const others = more.flatMap((each) => [each, ...each.others]);
  return {
    read: { ...first, others: [...first.others, ...others], leftOut: read.flatMap(({ leftOut }) => leftOut) },
    waiting: files.filter((file, at) => !isRead(file, at)),
  };
}

const tellWaiting = (files: readonly UploadedFile[]) =>
  files.length > 0
    ? `Inasubiri: ${files.map(({ name }) => name).join(', ')}. Ukimaliza hii, sema "bank reconciliation".`
    : '';

/** Reads a bank's statement and holds it against the books. The file waits while nobody knows its account. */
export async function reconcileUpload(upload: Upload): Promise<UploadResult> {
  const { files, words, name, part, session, options } = upload;
  const [file] = files;
  const said = `Uploaded bank statement: ${files.map((each) => each.name).join(', ')}`;
  const refusal = moneyRefusal(createTurn('', session, options), RECONCILIATION_MODULES, RECONCILIATION_TEXTS);
  if (refusal) return { said, message: refusal, session };
  const accounts = await loadBanks(options.token ?? '');
  const { read, waiting } = await readFiles(files, accounts, joinFilled([words, name, part], '. '));
  if (read.inDoubt.length > 0) {
    const { question: message, names } = askWhichAccounts(read.inDoubt);
    return { said, message, suggestions: names.slice(0, 4), session, asksForName: true };
  }
  const ofSelcom = isOfSelcom(read, { said: part ?? name ?? words, title: file.name }, accounts)
    ? await tellOfSelcom(read, options.token ?? '')
    : null;
  if (ofSelcom) {
    const others = files.slice(1);
    const message = [ofSelcom, tellWaiting(others)].filter(Boolean).join('\n\n');
    const held = others.length > 0 && { waiting: others };
    return { said, message, session: { ...session, selcomReport: ofSelcom }, isOrderDone: true, ...held };
  }
  const found = chooseStatements(read, accounts, part ?? name ?? words, files.length > 1);
  const unmatched: BankReconDraft[] = [];
  for (const statement of found.statements) {
    const account = await draftOf(statement, accounts, upload);
    if ('question' in account) {
      return { said, message: account.question, suggestions: account.names.slice(0, 4), session, asksForName: true };
    }
    unmatched.push(account);
  }
  const drafts: BankReconDraft[] = [];
  const reports: string[] = [];
  for (const [at, account] of withOtherSides(unmatched).entries()) {
    const statement = found.statements[at];
    if (!statement) continue;
    const { draft, report } = await readAccount(statement, account, upload);
    drafts.push(draft);
    reports.push(report);
  }
  const [draft, ...next] = drafts;
  if (!draft) throw new Error(NO_NAME);
  const { note, chips, left } = tellOfLeft({ are: 'Akaunti', parts: found.left });
  const { leftOut } = read;
  const unread = leftOut.length > 0 ? `⚠️ Karatasi hizi za faili hazikusomwa: ${leftOut.join(', ')}.` : '';
  const closed = closedDraftNote(closing(createTurn('', session, options), 'work'));
  const all = { ...draft, ...(next.length > 0 && { next }) };
  const heard = await withoutLinesSaid(words, openDraft(session, 'bankReconDraft', all), options);
  return {
    said: `${said} · mistari ${drafts.reduce((sum, { uploadedLines }) => sum + uploadedLines.length, 0)}`,
    message:
      [apart(...reports, ...heard.texts), unread, tellWaiting(waiting), note].filter(Boolean).join('\n\n') + closed,
    session: heard.session,
    suggestions: [...bankReconSuggestions(draft), ...chips],
    left,
    ...(waiting.length > 0 && { waiting }),
    wordsLeft: heard.wordsLeft,
  };
}
