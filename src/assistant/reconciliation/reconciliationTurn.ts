import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/invoiceNumberMatch';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { canAccessModule, moduleTitle } from '../actions/moduleAccess';
import { readList } from '../imports/books';
import { supplierInWords, supplierNamed } from '../imports/importSession';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { loadBanks } from '../lists/moneyLists';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { formatTzsVatPairExplainer, netInvoiceAmountFromBankGross } from '../money/invoice-payment/bankVat';
import { invoicePayment, unpaidInvoicesFor } from '../money/invoice-payment/invoicePayment';
import { moneyRefusal } from '../money/moneyRights';
import { supplierTopup } from '../money/topup/supplierTopup';
import { readAnswer } from '../reading/readAnswer';
import { isCancelText, isConfirmText } from '../reading/replyWords';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../turn/turn';
import { cleanDuplicates } from './cleanDuplicates';
import {
  applyBankReconLineFix,
  askWhatLineIs,
  parseBankReconLineFixCommand,
  saysWhatLineIs,
  takeInLine,
  withSaidSide,
} from './lineFixes';
import { bankLineAmount } from './matchStatement';
import { otherAccountSaid } from './ownTransfers';
import { formatPaymentPaperAnalysis, parsePaymentPaperText } from './paymentPaper';
import { type PostingMode, type PostingPlan, planCharges, planLines, planNamed } from './postingPlans';
import {
  countPosted,
  formatAutoPostSummary,
  type PostedLine,
  type PostedSeries,
  postedTexts,
  postLines,
} from './postLines';
import { asProposed, formatProposal, proposalOf } from './proposal';
import {
  bankReconWantsShowLines,
  besideGrant,
  isAutonomousPostGrant,
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconDepositsOnlyCommand,
  isBankReconPostCommand,
  isBankReconRerunCommand,
  isBankReconSyncBalanceCommand,
  isBankReconWithdrawsOnlyCommand,
  isPaymentPaperCommand,
  isPostNamedCommand,
  lineFixIn,
  lineToTakeIn,
  OWNER_COMMAND_PHRASE,
  POST_NAMED,
  resolvePrimaryBankReconCommand,
} from './reconciliationCommands';
import {
  countOf,
  findingAt,
  formatReviewableLines,
  hasPendingBankCharges,
  keysByNumber,
  MANY_UNKNOWN,
  reportTail,
  reviewableFindings,
} from './reconciliationReport';
import { readBeforeWriting, runReconciliation } from './reconciliationRun';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
  type Proposal,
} from './reconciliationTypes';
import { readSides } from './sidesSaid';

export const RECONCILIATION_TEXTS = {
  signIn: 'Tafadhali ingia tena.',
  refusal: 'Huna ruhusa ya bank reconciliation.',
} as const;
export const RECONCILIATION_MODULES = ['banks', 'cash-withdraws'] as const;

const ACKNOWLEDGED =
  '✓ Nimepokea ruhusa yako — nitapendekeza na kuweka rekodi (bank charges, nk.) baada ya kukujulisha, na uthibitisho wa Face ID kwa malipo.';
const MENU = [
  'Ninasubiri maamuzi yako kwa reconciliation hii.',
  '',
  '• **Post bank charges** — rekodi tozo za benk (kwanza sema "Ruhusa yangu" ikiwa bado)',
  '• **Ilinganisha salio** — weka kila mstari ya benk iliyokosekana (deposits + withdraws)',
  '• **Weka deposits** — mapokezi ya wateja tu',
  '• **mstari 3 ni malipo ya invoice INV-3017** — eleza mstari mmoja',
  '• **Safisha duplicate** — futa deposit/withdraw zilizorudiwa kwenye akaunti hii',
  '• **Onyesha mistari** — orodha kamili ya ukaguzi',
  '• **ghairi** — acha reconciliation',
].join('\n');
const GRANT_FIRST: Readonly<Record<PostingMode, string>> = {
  sync: 'Sema kwanza **"Ruhusa yangu"** ili niweke mistari yote ya benk iliyokosekana kwenye mfumo (salio liendelee kulingana).',
  deposits: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits za wateja kwenye mfumo (jina la mteja tu).',
  withdrawals: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
  all: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
};
const LESS = anywhere(
  "usi, sitaki, don't, dont, do not, not, sio, siyo, si, hapana, lakini, ila, isipokuwa, kasoro, except, but, without",
);
const NOTHING_DONE =
  'Sijaweka wala kufuta kitu, kwa sababu ombi lina sharti au swali. Kuacha mstari mmoja sema kwanza "mstari 3 puuza", kisha "Ilinganisha salio".';
const ONE_BY_ONE = 'Eleza mstari mmoja mmoja: kila mmoja una malipo yake.';
const PAYMENTS: readonly BankReconLineFix['kind'][] = ['invoice_payment', 'supplier_payment', 'about'];
const NOTHING_ASKED = { awaitingConfirmation: false, offersRest: false, proposal: undefined };
const OTHERS_FOLLOW = '✓ Sasa inajulikana pesa ya mistari yote ilienda upande gani.';
const WAITS = '⏳ Mstari uliosema ni malipo ya invoice au supplier **bado haujawekwa**: unasubiri ndio yake.';
const SLIP_CLOSED = 'Cash withdraw ya slip imefungwa: ni pesa hiyo hiyo.';
/** "Rudisha mstari 2 na uipost" */
const POSTS_IT = /\b(?:na|kisha|and|then)\s+(?:u?ipost\w*|u?iweke|post|weka)\b/i;
/** "Weka mstari 1 tu" */
const POSTS_ONE =
  /^(?:weka|post|posti|rekodi)\s+(?:mstari|line)\s*#?\s*(\d{1,3})(?:\s+(?:tu|pekee|peke yake|only|kwanza))*\W*$/i;
const TO_GRANT = ['Ruhusa yangu', 'Onyesha mistari', 'ghairi'];
const CLEAN_FIRST = ['Safisha duplicate', 'Linganisha tena', 'Onyesha mistari'];
const MANY_FOR_CHIPS = 20;
const PAPER_WORDS = /\b(?:INV|invoice|payment|malipo|voucher)\b/i;
const LONG_TEXT = 80;

const apart = (...texts: readonly string[]) => texts.join('\n\n—\n\n');

export function bankReconSuggestions({ findings }: BankReconDraft): readonly string[] {
  if (countOf(findings, 'unmatched_system') >= MANY_FOR_CHIPS) return CLEAN_FIRST;
  const named = findings.some(({ invoice, supplier, isDoubtful }) => (invoice ?? supplier) && isDoubtful)
    ? [POST_NAMED]
    : [];
  return hasPendingBankCharges(findings)
    ? ['Post bank charges', ...named, 'Ilinganisha salio', 'Onyesha mistari']
    : [...named, 'Ilinganisha salio', 'Safisha duplicate', 'Linganisha tena'];
}

/** May the reconciliation post without being told to for each line? */
export function isAutonomousPostActive({ session, options }: Turn): boolean {
  return session.autonomousPostEnabled || (options.voiceVerified === true && options.userContext?.isAdmin === true);
}

export function grantPosting({ session }: Turn): AssistantTurnResult {
  return { message: ACKNOWLEDGED, session: { ...session, autonomousPostEnabled: true }, suggestions: [] };
}

/** The draft as it stands. A line whose payment was dropped on the way is open again. */
function draftIn({ session }: Turn): BankReconDraft | null {
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  const isPaying = session.invoicePaymentDraft !== null || session.supplierTopupDraft !== null;
  return draft?.inHand && !isPaying ? withLineBack(draft) : draft;
}

function withLineBack(draft: BankReconDraft): BankReconDraft {
  const { inHand, before, findings } = draft;
  const said = Object.fromEntries(Object.entries(draft.said).filter(([key]) => key !== inHand));
  const restored = findings.map((finding) => (before && findingKey(finding) === inHand ? before : finding));
  const uploadedLines = draft.uploadedLines.map((line) => (line.id === inHand ? (before?.bankLine ?? line) : line));
  return { ...draft, uploadedLines, findings: restored, said, inHand: undefined, before: undefined };
}

/** Answers every message while a reconciliation is open. */
export async function handleBankReconciliationTurn(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const open = draftIn(turn);
  if (!open) return null;
  // Whatever is said next, it isn't summed up any more.
  const { proposal, askedLine, orderedFirst, ...draft } = open;
  const command = resolvePrimaryBankReconCommand(words);
  const token = options.token ?? '';
  const holding = (next: BankReconDraft | null): AssistantSession => ({ ...session, bankReconDraft: next });
  const say = (message: string, suggestions?: readonly string[]) => ({ message, session: holding(draft), suggestions });

  if (isCancelText(command) && !lineFixIn(words))
    return { message: 'Bank reconciliation imeghairiwa.', session: holding(null) };
  const refusal = moneyRefusal(turn, RECONCILIATION_MODULES, RECONCILIATION_TEXTS);
  if (refusal) return say(refusal);
  const answer = askedLine && saysWhatLineIs(words) && parseBankReconLineFixCommand(`mstari ${askedLine} ${words}`);
  if (answer) return fixLine(answer, draft, turn);
  const isLeave = orderedFirst !== undefined && readAnswer(command) === 'yes';
  if (isAutonomousPostGrant(command) || isLeave) {
    const granted = acknowledge(draft, turn);
    const order = isLeave ? orderedFirst : besideGrant(words);
    const done = order && (await handleBankReconciliationTurn({ ...turn, words: order, session: granted.session }));
    return done ? { ...done, message: apart(granted.message, done.message) } : granted;
  }
  if (isYes(command, draft)) {
    if (proposal?.areNamed) return postNamed(draft, turn, proposal);
    if (proposal)
      return proposal.isCharges ? postCharges(draft, turn, proposal) : postMissingLines(command, draft, turn, proposal);
    if (draft.awaitingConfirmation) return propose(draft, turn);
  }
  if (isPostNamedCommand(words) && hasNamed(draft)) return proposeNamed(draft, turn);
  const sides = readSides(words, unclearNumbers(draft));
  const [first, ...others] = [...sides].map(([lineIndex, kind]) => ({ lineIndex, kind }));
  if (first) return fixLines([first, ...others], draft, turn);
  const [one, ...more] = fixesIn(words);
  if (one && more.length > 0) return fixLines([one, ...more], draft, turn);
  const leftOut = wantsLines(command, draft) ? linesLeftOut(words) : [];
  if (leftOut.length > 0) {
    const keys = keysByNumber(draft).filter((_, at) => !leftOut.includes(at + 1));
    return postMissingLines(command.replace(EXCEPT, ''), draft, turn, { isCharges: false, lines: keys });
  }
  const isWriting = isBankReconDedupeCommand(command) || wantsLines(command, draft) || isBankReconPostCommand(command);
  if (isWriting && saysLess(command)) return say(NOTHING_DONE, ['Onyesha mistari', 'ghairi']);
  if (isBankReconDedupeCommand(command)) return clean(draft, turn);
  if (isBankReconRerunCommand(command)) {
    try {
      const run = await runReconciliation(token, draft);
      const lines = bankReconWantsShowLines(words) ? [formatReviewableLines(run.draft)] : [];
      const suggestions = bankReconSuggestions(run.draft);
      return { message: apart(run.report, ...lines), session: holding(run.draft), suggestions };
    } catch (error) {
      return say(parseApiError(error, 'Imeshindikana kulinganisha tena.'), ['Linganisha tena', 'ghairi']);
    }
  }
  if (wantsLines(command, draft)) return postMissingLines(command, draft, turn);
  if (bankReconWantsShowLines(command)) return say(formatReviewableLines(draft), bankReconSuggestions(draft));
  const back = lineToTakeIn(words);
  if (back) {
    const { draft: next, message } = takeInLine(draft, back);
    const finding = POSTS_IT.test(words) && findingAt(next, back);
    if (finding) {
      const posted = await postMissingLines('ilinganisha salio', next, turn, {
        isCharges: false,
        lines: [findingKey(finding)],
      });
      return { ...posted, message: apart(message, posted.message) };
    }
    return { message, session: holding(next), suggestions: bankReconSuggestions(next) };
  }
  const lone = findingAt(draft, Number(POSTS_ONE.exec(words)?.[1]));
  if (lone) {
    const proposal = { isCharges: lone.status === 'bank_charge', lines: [findingKey(lone)] };
    return proposal.isCharges
      ? postCharges(draft, turn, proposal)
      : postMissingLines('ilinganisha salio', draft, turn, proposal);
  }
  // "Mstari 2 ni ya nani?" is shown the line.
  const fix = hasQuestionWord(words) ? null : parseBankReconLineFixCommand(words);
  const line = lineFixIn(words);
  if (fix) return fixLines([fix, ...(line?.others ?? []).map((lineIndex) => ({ ...fix, lineIndex }))], draft, turn);
  if (line) {
    const asking = holding({ ...draft, askedLine: line.lineIndex });
    return { ...askWhatLineIs(draft, line.lineIndex), session: asking };
  }
  if (isPaymentPaperCommand(words) || (words.length > LONG_TEXT && PAPER_WORDS.test(words))) {
    const analysis = parsePaymentPaperText(words);
    const hasCharge = analysis.costs.some(({ kind }) => kind === 'bank_charge');
    const suggestions = hasCharge ? ['Post bank charges', 'Ruhusa yangu'] : ['Onyesha mistari', 'Post bank charges'];
    return say(formatPaymentPaperAnalysis(analysis), suggestions);
  }
  if (isBankReconPostCommand(words)) return postCharges(draft, turn);
  // A yes to all of this would be none.
  const message = { message: MENU, suggestions: bankReconSuggestions(draft) };
  return { ...message, session: holding({ ...draft, ...NOTHING_ASKED }) };
}

/** "Mstari 4 ni malipo ya Kibaha na mstari 5 ni mteja Safina" */
function fixesIn(words: string): readonly BankReconLineFix[] {
  if (hasQuestionWord(words)) return [];
  const parts = words.split(
    /[,;.]?\s+(?:na|and)\s+(?=(?:mstari|line)\s+\d+\s+\w)|[,;.]\s*(?=(?:mstari|line)\s+\d+\s+\w)/i,
  );
  const fixes = parts.map((part) => {
    const fix = parseBankReconLineFixCommand(part);
    return fix ? [fix, ...(lineFixIn(part)?.others ?? []).map((lineIndex) => ({ ...fix, lineIndex }))] : [];
  });
  return fixes.length > 1 && fixes.every(({ length }) => length > 0) ? fixes.flat() : [];
}

const EXCEPT =
  /\b(?:isipokuwa|kasoro|ila|except|bila)\s+(?:(?:mistari|mstari|lines?)\s+)*((?:\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*(?:mstari\s+)?)*)+)\W*$/i;

/** "Weka zote isipokuwa 2 na 3" */
function linesLeftOut(words: string): readonly number[] {
  return EXCEPT.exec(words)?.[1]?.match(/\d+/g)?.map(Number) ?? [];
}

/** The numbers of the lines of which nobody knows which way the money went. */
function unclearNumbers(draft: BankReconDraft): readonly number[] {
  const unclear = new Set(draft.findings.filter(({ status }) => status === 'unclear').map(findingKey));
  return keysByNumber(draft).flatMap((key, at) => (unclear.has(key) ? at + 1 : []));
}

/** Commands with a condition, and questions about them, write nothing. */
function saysLess(command: string): boolean {
  return hasQuestionWord(command) || LESS.test(command);
}

function acknowledge(draft: BankReconDraft, { session }: Turn): AssistantTurnResult {
  const hasMany = countOf(draft.findings, 'unmatched_system') >= MANY_UNKNOWN;
  const warning =
    '\n\n⚠️ Kuna rekodi nyingi **mfumo tu** — sema **Safisha duplicate** kwanza kabla ya ENDELEA / Post bank charges.';
  const first = hasPendingBankCharges(draft.findings) ? 'Post bank charges' : 'Ilinganisha salio';
  return {
    message: hasMany ? ACKNOWLEDGED + warning : ACKNOWLEDGED,
    // "Endelea" is what the report proposes next.
    session: { ...session, bankReconDraft: { ...draft, offersRest: true }, autonomousPostEnabled: true },
    suggestions: hasMany ? CLEAN_FIRST : [first, 'Safisha duplicate', 'Onyesha mistari'],
  };
}

async function clean(draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  if (!isAutonomousPostActive(turn)) {
    const message =
      'Sema kwanza **"Ruhusa yangu"** ili nifute duplicate kwenye akaunti hii ya benk (deposit/withdraw zilizorudiwa).';
    return { message, session: { ...session, bankReconDraft: draft }, suggestions: TO_GRANT };
  }
  const cleaned = await cleanDuplicates(options.token ?? '', draft);
  const isRerun = cleaned.hasDeleted || isBankReconRerunCommand(words);
  const after = isRerun ? await afterWriting(draft, turn) : { draft, tail: '' };
  const lines = bankReconWantsShowLines(words) ? formatReviewableLines(after.draft) : '';
  const held = { ...session, bankReconDraft: after.draft };
  return {
    message: apart(...[cleaned.message, after.tail, lines].filter(Boolean)),
    session: cleaned.hasDeleted
      ? noteInTrail(held, `${words} · ${draft.accountLabel}`, 'bank_reconciliation', 'executed', options)
      : held,
    suggestions: ['Linganisha tena', 'Onyesha mistari', 'Salio la QIM?'],
  };
}

/** What was written is reported also when the books can't be read again. */
async function afterWriting(draft: BankReconDraft, { options }: Turn) {
  try {
    const run = await runReconciliation(options.token ?? '', draft);
    return { draft: { ...run.draft, shown: keysByNumber(draft) }, tail: reportTail(run.report) };
  } catch {
    return { draft, tail: '' };
  }
}

/** "Endelea" is a command of its own, once the charges are posted. */
function isYes(command: string, { findings }: BankReconDraft): boolean {
  return (
    readAnswer(command) === 'yes' && (hasPendingBankCharges(findings) || !isBankReconContinueDepositsCommand(command))
  );
}

function hasNamed({ findings, currency }: BankReconDraft): boolean {
  return planNamed(findings, currency).postings.length > 0;
}

function proposeNamed(draft: BankReconDraft, { session }: Turn): AssistantTurnResult {
  const { postings } = planNamed(draft.findings, draft.currency);
  return {
    message: formatProposal(postings, false, draft.currency),
    session: { ...session, bankReconDraft: { ...draft, proposal: proposalOf(postings, false) } },
    suggestions: ['ndio', 'Onyesha mistari'],
  };
}

/** Only what was summed up, as the books are now. */
async function postNamed(draft: BankReconDraft, turn: Turn, proposal: Proposal): Promise<AssistantTurnResult> {
  const { session, options } = turn;
  const held = { ...session, bankReconDraft: draft };
  const { token = '', role, showAllModules } = options;
  const hasInvoice = planNamed(draft.findings, draft.currency).postings.some(({ invoice }) => invoice);
  if (hasInvoice && !canAccessModule('invoices', role, showAllModules)) {
    return { message: INVOICE_TEXTS.refusal, session: held };
  }
  const posted = await postLines(token ?? '', draft, (findings) =>
    asProposed(planNamed(findings, draft.currency), proposal),
  );
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session: next, note } = noted(posted, { ...session, bankReconDraft: posted.draft }, turn);
  const texts = [...postedTexts(posted.lines, draft.currency), ...(posted.cutOff ? ['', `⚠️ ${posted.cutOff}`] : [])];
  return {
    message: apart(texts.join('\n') + note, formatReviewableLines(posted.draft)),
    session: next,
    suggestions: bankReconSuggestions(posted.draft),
  };
}

/** A yes to a report or a list names nothing that it posts: that is summed up first. */
async function propose(draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session, options } = turn;
  const isCharges = hasPendingBankCharges(draft.findings);
  if (!isCharges && hasNamed(draft)) return proposeNamed(draft, turn);
  if (!isAutonomousPostActive(turn)) {
    return isCharges ? postCharges(draft, turn) : postMissingLines(turn.words, draft, turn);
  }
  const { postings } = isCharges
    ? planCharges(draft.findings, draft.currency)
    : await planMissing(options.token ?? '', 'deposits', draft)(draft.findings);
  if (postings.length === 0) {
    const held = { ...session, bankReconDraft: { ...draft, ...NOTHING_ASKED } };
    return { message: MENU, session: held, suggestions: bankReconSuggestions(draft) };
  }
  return {
    message: formatProposal(postings, isCharges, draft.currency),
    session: { ...session, bankReconDraft: { ...draft, proposal: proposalOf(postings, isCharges) } },
    suggestions: ['ndio', 'Onyesha mistari'],
  };
}

/** What becomes of the lines that the books lack, for the customers as they are now. */
function planMissing(token: string, mode: PostingMode, { currency, inHand }: BankReconDraft) {
  let known: readonly JsonRecord[] | undefined;
  return async (all: BankReconDraft['findings']): Promise<PostingPlan> => {
    // Its payment waits for a yes of its own.
    const findings = all.filter((finding) => findingKey(finding) !== inHand);
    const customers = () => fetchAuthedResource('/customers', token).then(normalizeApiListResponse);
    known ??= await readBeforeWriting('Orodha ya wateja haikusomeka', customers(), 'kilichorekodiwa');
    const lines = planLines(findings, known, mode, currency);
    const charges = mode === 'sync' ? planCharges(findings, currency).postings : [];
    return { ...lines, postings: [...charges, ...lines.postings] };
  };
}

function wantsLines(command: string, { findings, awaitingConfirmation, offersRest }: BankReconDraft): boolean {
  const hasCharges = hasPendingBankCharges(findings);
  if (hasCharges && isBankReconPostCommand(command)) return false;
  if (isBankReconAutoPostCommand(command)) return true;
  if (hasCharges) return false;
  return isBankReconContinueDepositsCommand(command) && (awaitingConfirmation || offersRest === true);
}

function modeOf(text: string, { findings }: BankReconDraft): PostingMode {
  const hasCharges = hasPendingBankCharges(findings);
  if (isBankReconSyncBalanceCommand(text)) return 'sync';
  if (!hasCharges && isBankReconContinueDepositsCommand(text)) return 'sync';
  if (isBankReconWithdrawsOnlyCommand(text)) return 'withdrawals';
  if (isBankReconDepositsOnlyCommand(text) || (isConfirmText(text) && !hasCharges)) return 'deposits';
  return /\b(?:withdraws?|kutoa)\b/i.test(text) ? 'all' : 'deposits';
}

async function postMissingLines(
  text: string,
  draft: BankReconDraft,
  turn: Turn,
  proposal?: Proposal,
): Promise<AssistantTurnResult> {
  const { session, options } = turn;
  const mode = modeOf(text, draft);
  const token = options.token ?? '';
  const held = { ...session, bankReconDraft: draft };
  if (!isAutonomousPostActive(turn)) {
    const asking = { ...session, bankReconDraft: { ...draft, orderedFirst: text } };
    return { message: GRANT_FIRST[mode], session: asking, suggestions: TO_GRANT };
  }
  const plan = planMissing(token, mode, draft);
  const posted = await postLines(token, draft, async (findings) => asProposed(await plan(findings), proposal));
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session: next, note } = noted(posted, { ...session, bankReconDraft: posted.draft }, turn);
  const waits = draft.inHand ? `\n\n${WAITS}` : '';
  return {
    message: apart(...[formatAutoPostSummary(posted, mode) + note + waits, reportTail(posted.report)].filter(Boolean)),
    session: next,
    suggestions: bankReconSuggestions(posted.draft),
  };
}

/** The session after postings, with a line in the trail, and what is to be told of a slip that one of them has booked. */
function noted({ lines, draft }: PostedSeries, held: AssistantSession, { options }: Turn) {
  const isOfSlip = ({ posting, outcome }: PostedLine) =>
    outcome !== 'refused' && findingKey(posting.finding) === draft.slipLine;
  // Its withdrawal would be the same money again.
  const isClosed = held.cashWithdrawDraft !== null && lines.some(isOfSlip);
  const session = isClosed ? { ...held, cashWithdrawDraft: null } : held;
  const count = countPosted(lines, 'booked');
  const text = `Bank reconciliation ${draft.accountLabel}: ${count}`;
  return {
    session: count > 0 ? noteInTrail(session, text, 'bank_reconciliation', 'executed', options) : session,
    note: isClosed ? `\n\n${SLIP_CLOSED}` : '',
  };
}

function goesOnAfterCharges(text: string): boolean {
  const tests = [isBankReconSyncBalanceCommand, isBankReconDepositsOnlyCommand, isBankReconContinueDepositsCommand];
  return tests.some((test) => test(text)) || /\b(?:weka deposits?|ilinganisha salio|endelea)\b/i.test(text);
}

async function postCharges(draft: BankReconDraft, turn: Turn, proposal?: Proposal): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const held = { ...session, bankReconDraft: draft };
  if (!isAutonomousPostActive(turn) && !isBankReconPostCommand(words)) {
    const message = `Sema kwanza "Ruhusa yangu" au "${OWNER_COMMAND_PHRASE} — post bank charges" ili naweze kuweka rekodi kwa niaba yako.`;
    const asking = { ...session, bankReconDraft: { ...draft, orderedFirst: 'post bank charges' } };
    return { message, session: asking, suggestions: TO_GRANT };
  }
  const posted = await postLines(options.token ?? '', draft, (findings) =>
    asProposed(planCharges(findings, draft.currency), proposal),
  );
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { lines, cutOff } = posted;
  const left = { ...posted.draft, awaitingConfirmation: false, offersRest: true };
  const { session: next, note } = noted(posted, { ...session, bankReconDraft: left }, turn);
  const texts = [...postedTexts(lines, draft.currency), ...(cutOff ? ['', `⚠️ ${cutOff}`] : [])];
  const said = (texts.join('\n') || 'Hakuna bank charges za kupost.') + note;
  const isCutOff = cutOff !== '' || countPosted(lines, 'unknown') > 0;
  if (left.findings.length > 0 && !isCutOff && goesOnAfterCharges(words)) {
    const rest = await postMissingLines(words, left, { ...turn, session: next });
    return { ...rest, message: apart(said, rest.message) };
  }
  if (reviewableFindings(left.findings).length === 0) {
    const message = `${said}\n\nReconciliation imekamilika kwa bank charges.`;
    return { message, session: { ...next, bankReconDraft: null }, suggestions: ['Salio la QIM?'] };
  }
  const again = hasPendingBankCharges(left.findings) ? 'Post bank charges' : 'ENDELEA';
  return {
    message: `${said}\n\n${formatReviewableLines(left)}`,
    session: next,
    suggestions: ['Ilinganisha salio', 'Onyesha mistari', again],
  };
}

/** Several lines of which something was said. Each payment is a conversation of its own, and the others wait for its end. */
async function fixLines(
  fixes: readonly [BankReconLineFix, ...BankReconLineFix[]],
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const [fix, ...others] = fixes;
  const areOne = others.some(({ kind, ref }) => kind === fix.kind && ref === fix.ref);
  if (areOne && (fix.kind === 'invoice_payment' || fix.amount !== undefined)) {
    return { message: ONE_BY_ONE, session: { ...turn.session, bankReconDraft: draft } };
  }
  const mayBePaid = ({ kind }: BankReconLineFix) => PAYMENTS.includes(kind);
  const inOrder = [...fixes.filter((each) => !mayBePaid(each)), ...fixes.filter(mayBePaid)];
  const said: string[] = [];
  let result: AssistantTurnResult = { message: '', session: { ...turn.session, bankReconDraft: draft } };
  for (const [at, next] of inOrder.entries()) {
    const { session } = result;
    const left = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : draft;
    if (left.inHand && left.inHand !== draft.inHand) {
      const later = inOrder.slice(at).map(({ lineIndex }) => lineIndex);
      return {
        ...result,
        message: [...said, result.message, `Kisha nieleze tena mstari ${later.join(', ')}.`].join('\n\n'),
      };
    }
    if (at > 0) said.push(result.message.split('\n')[0] ?? '');
    result = await fixLine(next, left, { ...turn, session });
  }
  return { ...result, message: [...said, result.message].join('\n') };
}

/** What is said of one line may tell which way the money of all others went. */
async function fixLine(fix: BankReconLineFix, before: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const finding = findingAt(before, fix.lineIndex);
  const isForAll = finding?.bankLine?.unclear?.asRead && !withSaidSide(finding.bankLine, fix).unclear;
  if (!isForAll) return settleLine(fix, before, turn);
  const said = { ...before.said, [findingKey(finding)]: fix };
  const { draft, report } = await runReconciliation(turn.options.token ?? '', { ...before, said });
  const told = { ...draft, shown: keysByNumber(before) };
  const rest = findingAt(told, fix.lineIndex) ? await settleLine(fix, told, turn) : null;
  const session = rest?.session ?? { ...turn.session, bankReconDraft: told };
  const message = apart(`${OTHERS_FOLLOW}\n\n${report}`, ...(rest ? [rest.message] : []));
  return { message, session, suggestions: rest?.suggestions ?? bankReconSuggestions(told) };
}

const MAY_NAME_ACCOUNT: readonly BankReconLineFix['kind'][] = ['about', 'came_in', 'went_out', 'supplier_payment'];

/** "Mstari 2 imeenda petty cash dar" is a transfer, and no payment. */
async function withOtherAccount(fix: BankReconLineFix, draft: BankReconDraft, { options }: Turn) {
  const { kind, said = '' } = fix;
  if (!said || !MAY_NAME_ACCOUNT.includes(kind)) return fix;
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  return otherAccountSaid(said, draft, accounts) ? { ...fix, kind: 'ignored' as const, ref: 'cash-transfers' } : fix;
}

async function settleLine(said: BankReconLineFix, before: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const fix = await withOtherAccount(said, before, turn);
  const { draft, message, finding } = applyBankReconLineFix(before, fix);
  const held = { ...session, bankReconDraft: draft };
  if (!finding) return { message, session: held, suggestions: ['Onyesha mistari'] };
  const isLeftOut = fix.kind === 'ignored';
  const done = [
    ...(isLeftOut && fix.ref ? [`Fungua ${moduleTitle(fix.ref)}`] : []),
    ...(isLeftOut ? [`Rudisha mstari ${fix.lineIndex}`] : []),
    ...['Post bank charges', 'Onyesha mistari', 'ndio'],
  ];
  const key = findingKey(finding);
  if (fix.kind === 'bank_charge' && key === draft.slipLine && session.cashWithdrawDraft) {
    // Its slip had begun a withdrawal of the same money.
    const closed = { ...held, cashWithdrawDraft: null, bankReconDraft: { ...draft, slipLine: undefined } };
    return {
      message: `${message}\n\n${SLIP_CLOSED}`,
      session: closed,
      suggestions: done,
    };
  }
  const { bankLine } = finding;
  const topup = bankLine && (await topupOf(fix, finding, draft, turn));
  if (topup) return { ...topup, message: `${message.split('\n')[0]}\n\n${topup.message}` };
  if (fix.kind !== 'invoice_payment' || !fix.ref || !bankLine) return { message, session: held, suggestions: done };

  const amount = bankLineAmount(bankLine);
  const paid = await paidOnInvoice(fix.ref, Math.abs(amount), draft, turn);
  const started = await invoicePayment.goOn(
    {
      invoiceQuery: fix.ref,
      typedAmount: paid,
      netOfVat: paid === Math.abs(amount) ? undefined : paid,
      typedCurrency: draft.currency === 'USD' ? 'usd' : 'tzs',
      paymentType: 'bank',
      accountId: draft.accountId,
      accountLabel: draft.accountLabel,
      paymentDate: bankLine.date || businessDay(),
      note: `Bank reconciliation — ${fix.ref}`,
    },
    { ...turn, session: { ...session, bankReconDraft: { ...draft, inHand: key, before: finding } } },
  );
  return {
    ...started,
    message: [
      message,
      ...(amount < 0 ? ['⚠️ Mstari huu ni pesa iliyotoka benk, lakini malipo ya invoice ni pesa inayoingia.'] : []),
      'Nimekuanzishia malipo ya invoice kutoka mstari wa benk:',
      ...(paid === Math.abs(amount) ? [] : [formatTzsVatPairExplainer(Math.abs(amount), paid)]),
      started.message,
    ].join('\n\n'),
  };
}

const PAID_TO = /^(?:malipo|payment|pesa|transfer|topup)\s+(?:kwa|ya|za|to|for|of|kwenda)\s+/i;

/** Money that went to one of the company's suppliers tops up their funds. */
async function topupOf(
  { kind, ref = '' }: BankReconLineFix,
  finding: BankReconFinding,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { bankLine, status } = finding;
  const explained = draft.findings.find((each) => findingKey(each) === findingKey(finding));
  // While the books may hold it, it isn't paid a second time.
  const isOut = bankLine && bankLine.debit > 0 && status === 'unmatched_bank' && !explained?.isDoubtful;
  if (!isOut || draft.currency !== 'TZS' || (kind !== 'supplier_payment' && kind !== 'about')) return null;
  const suppliers = await readList(turn.options.token ?? '', '/suppliers');
  // "Ni topup ya supplier": which one, the bank says.
  const name = ref.replace(PAID_TO, '');
  const { supplierId, supplierLabel } = name
    ? supplierNamed(suppliers, name)
    : supplierInWords(suppliers, bankLine.narration);
  if (!supplierId) return null;
  return supplierTopup.goOn(
    {
      fromAccountId: draft.accountId,
      fromAccountLabel: draft.accountLabel,
      supplierId,
      supplierLabel,
      amount: bankLine.debit,
      date: bankLine.date || businessDay(),
      description: bankLine.narration.slice(0, 120),
    },
    {
      ...turn,
      session: { ...turn.session, bankReconDraft: { ...draft, inHand: findingKey(finding), before: finding } },
    },
  );
}

/** Customers pay with VAT what invoices in shillings state without it, unless the whole balance came just so. */
async function paidOnInvoice(number: string, gross: number, { currency }: BankReconDraft, turn: Turn): Promise<number> {
  const [found] = findInvoicesByNumberQueryStrict(await unpaidInvoicesFor(turn), number);
  const isInShillings = currency === 'TZS' && (!found || readInvoiceRowCurrency(found.row) === 'tzs');
  const isBalance = found && Math.round(parseMoneyDigitsOnly(found.row.unpaid_amount)) === Math.round(gross);
  return isInShillings && !isBalance ? netInvoiceAmountFromBankGross(gross).net : gross;
}

/** A payment that was started from a line has ended, or something else was booked meanwhile. */
export async function goOnAfter({ slot, outcome }: EndedDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  if (!draft) return { message: '', session };
  const isPaid = (slot === 'invoicePaymentDraft' || slot === 'supplierTopupDraft') && outcome === 'booked';
  const isBack = draft.inHand !== undefined && !isPaid;
  const settled = isBack ? withLineBack(draft) : { ...draft, inHand: undefined, before: undefined };
  // What was booked, here or by somebody else, is in the ledger now.
  const next = outcome === 'cancelled' ? settled : (await afterWriting(settled, turn)).draft;
  const count = reviewableFindings(next.findings).length;
  const back = isBack ? 'Mstari wa benk umerudi kwenye ukaguzi. ' : '';
  return {
    message: `${back}Bank reconciliation inaendelea: mistari ${count} ya ukaguzi.`,
    session: { ...session, bankReconDraft: { ...next, ...NOTHING_ASKED } },
    suggestions: bankReconSuggestions(next),
  };
}
