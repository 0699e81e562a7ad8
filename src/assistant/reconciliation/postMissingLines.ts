/*
 * Carries out the user's orders to post missing bank lines and bank charges, or asks for leave
 * first. An order is turned into a mode, the mode into a plan, and the plan either becomes a
 * listed proposal that waits for a yes or goes to the posting step. The draft in the session
 * carries the state between turns: the proposal, the order to resume, the line whose payment is in
 * hand and the accounts still to come. After a full sync, the next account with something to post
 * is opened, or else truck costs are proposed.
 */
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { canAccessModule } from '../actions/moduleAccess';
import { isConfirmText } from '../reading/replyWords';
import { continueAfterSaving } from '../turn/continueAfterSaving';
import { withAuditEntry } from '../turn/finishTurn';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import {
  type Posting,
  type PostingMode,
  type PostingPlan,
  planCharges,
  planDepositsAndWithdrawals,
  planIdentifiedPayments,
} from './postingPlans';
import {
  countPosted,
  formatAutoPostSummary,
  formatPostedLines,
  type LinePostingResult,
  type PostedLine,
  postStatementLines,
} from './postStatementLines';
import { buildProposal, formatPostingList, limitPlanToProposal } from './proposal';
import { proposeTruckCosts } from './proposeTruckCosts';
import {
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDepositsOnlyCommand,
  isBankReconPostCommand,
  isBankReconSyncBalanceCommand,
  isBankReconWithdrawsOnlyCommand,
  OWNER_COMMAND_PHRASE,
} from './reconciliationCommands';
import {
  ALL_LINES_BOOKED_MESSAGE,
  bankReconSuggestions,
  formatReviewableLines,
  hasPendingBankCharges,
  joinReplies,
  numberedFindingKeys,
  readReportAdvice,
  reviewableFindings,
} from './reconciliationReport';
import { loadOrExplainFailure, runReconciliation } from './reconciliationRun';
import { type BankReconDraft, findingKey, isReconDraft, type Proposal } from './reconciliationTypes';
import { restoreStartedPayment, SLIP_CLOSED } from './settleLines';

const GRANT_FIRST: Readonly<Record<PostingMode, string>> = {
  sync: 'Sema kwanza **"Ruhusa yangu"** ili niweke mistari yote ya benk iliyokosekana kwenye mfumo (salio liendelee kulingana).',
  deposits: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits za wateja kwenye mfumo (jina la mteja tu).',
  withdrawals: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
  all: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
};
/** "Mistari hii" (these lines) are listed below this text. */
const YES_IS_ENOUGH = 'Ukijibu **ndio**, unanipa ruhusa ya kurekodi mistari hii.';
const WAITS = '⏳ Mstari uliosema ni malipo ya invoice au supplier **bado haujawekwa**. Unasubiri uuthibitishe.';
export const NOTHING_TO_POST_MESSAGE = `${ALL_LINES_BOOKED_MESSAGE} Hakuna cha kuweka.`;
export const GRANT_PERMISSION_SUGGESTIONS = ['Ruhusa yangu', 'Onyesha mistari', 'ghairi'];

/**
 * A verified voice isn't enough by itself: the user must be an admin, too. The session's own
 * switch works without either.
 */
export function isAutonomousPostActive({ session, options }: Turn): boolean {
  return session.autonomousPostEnabled || (options.voiceVerified === true && options.userContext?.isAdmin === true);
}

/** Returns a function that plans how to post the missing lines. It loads the customers once. */
export function createPostingPlanner(mode: PostingMode, { currency, inHand }: BankReconDraft, { options }: Turn) {
  const { token = '', role, showAllModules } = options;
  // Checked once when the planner is made. Without access to invoices, payments matched to an
  // invoice are left out of the plan, and their lines stay for the user.
  const mayPayInvoices = canAccessModule('invoices', role, showAllModules);
  let known: readonly JsonRecord[] | undefined;
  return async (all: BankReconDraft['findings']): Promise<PostingPlan> => {
    // The payment for this line waits for its own yes.
    const findings = all.filter((finding) => findingKey(finding) !== inHand);
    const customers = () => fetchAuthedResource('/customers', token ?? '').then(normalizeApiListResponse);
    // Kept for later calls of the same planner. If loading fails, nothing is kept, and the next
    // call tries again.
    known ??= await loadOrExplainFailure('Sikuweza kufungua orodha ya wateja', customers(), 'kilichorekodiwa');
    const lines = planDepositsAndWithdrawals(findings, known, mode, currency);
    // Charges join the plan in a sync alone. The other modes leave them to postCharges.
    const charges = mode === 'sync' ? planCharges(findings, currency).postings : [];
    // Postings with an invoice are money in, so they don't belong to an order for withdrawals.
    // Those without one are left out when only deposits were ordered.
    const named = planIdentifiedPayments(findings, currency).postings.filter(({ invoice }) =>
      invoice ? mayPayInvoices && mode !== 'withdrawals' : mode !== 'deposits',
    );
    // One line may pay several invoices, so findings are counted, not postings: with 5 lines left
    // for manual work and one of them paying two invoices, 4 remain.
    const manual = Math.max(0, lines.manual - new Set(named.map(({ finding }) => finding)).size);
    // A till may pay out what it got on the same day, so deposits come first.
    const isOut = ({ list }: Posting) => Number(list === '/cash-withdraw');
    // The sort is stable, so within deposits and within withdrawals the planned order stays.
    const postings = [...lines.postings, ...named].toSorted((a, b) => isOut(a) - isOut(b));
    return { ...lines, manual, postings: [...charges, ...postings] };
  };
}

/**
 * Pending charges take precedence: an order to post them is not an order for lines, and a bare
 * "continue" doesn't count while they wait. Once they are gone, "continue" counts if the draft
 * awaits confirmation or has offered the rest.
 */
export function isPostLinesCommand(
  command: string,
  { findings, awaitingConfirmation, offersRest }: BankReconDraft,
): boolean {
  const hasCharges = hasPendingBankCharges(findings);
  if (hasCharges && isBankReconPostCommand(command)) return false;
  if (isBankReconAutoPostCommand(command)) return true;
  if (hasCharges) return false;
  return isBankReconContinueDepositsCommand(command) && (awaitingConfirmation || offersRest === true);
}

/**
 * The first test that fits decides, so the order matters. A bare yes without pending charges means
 * deposits, and words like "continue" mean a sync. Where no command fits, a mention of withdrawals
 * gives "all", anything else "deposits", the narrower choice.
 */
function modeOf(text: string, { findings }: BankReconDraft): PostingMode {
  const hasCharges = hasPendingBankCharges(findings);
  if (isBankReconSyncBalanceCommand(text)) return 'sync';
  if (!hasCharges && isBankReconContinueDepositsCommand(text)) return 'sync';
  if (isBankReconWithdrawsOnlyCommand(text)) return 'withdrawals';
  if (isBankReconDepositsOnlyCommand(text) || (isConfirmText(text) && !hasCharges)) return 'deposits';
  return /\b(?:withdraws?|kutoa)\b/i.test(text) ? 'all' : 'deposits';
}

/** Opens the next account of the file that has something to post. Lines that are left here stay open behind it. */
async function withNextAccount(
  done: AssistantTurnResult,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  // The queue is taken off the finished draft, so that it can be put behind the next account
  // without carrying a queue of its own.
  const { next = [], ...own } = draft;
  const left = reviewableFindings(own.findings).length > 0 ? [own] : [];
  for (const [at, account] of next.entries()) {
    const run = await runReconciliation(turn.options.token ?? '', account);
    const { postings } = await createPostingPlanner('sync', run.draft, turn)(run.draft.findings);
    if (postings.length === 0) continue;
    // Accounts that were passed over stay in the queue. With A, B and C waiting and nothing to
    // post in A, B is opened and A, C and the finished account, if it has lines left, wait behind
    // it.
    const others = [...next.filter((_, place) => place !== at), ...left];
    const proposal: Proposal = { ...buildProposal(postings, false), areAll: true };
    const opened = { ...run.draft, proposal, ...(others.length > 0 && { next: others }) };
    return {
      message: joinReplies(
        done.message,
        `🏦 ${account.accountLabel}\n\n${formatPostingList(postings, account.currency)}`,
      ),
      session: { ...done.session, bankReconDraft: opened },
      suggestions: ['ndio', 'Onyesha mistari'],
    };
  }
  // The same object, not a copy: postMissingLines compares it to learn that no account was opened.
  return done;
}

/** Lists what a yes would post. `ordered` limits the list to lines that the user has chosen. */
async function summedUp(mode: PostingMode, before: BankReconDraft, turn: Turn, ordered?: Proposal) {
  // The list must show what is missing now, so the reconciliation runs again before anything is
  // proposed.
  const { draft } = await runReconciliation(turn.options.token ?? '', before);
  const { postings } = limitPlanToProposal(await createPostingPlanner(mode, draft, turn)(draft.findings), ordered);
  const proposal: Proposal = { ...buildProposal(postings, false), areAll: true, ...(ordered && { areSome: true }) };
  // The shown keys come from the draft before the new run, not from the new findings. A proposal
  // is added only if there is something to post, so a later yes has nothing empty to confirm.
  return {
    draft: { ...draft, shown: numberedFindingKeys(before), ...(postings.length > 0 && { proposal }) },
    listed: postings.length > 0 ? [formatPostingList(postings, draft.currency)] : [],
  };
}

/** Asks for permission to post. A yes posts the listed lines and no others. */
async function askForLeave(
  text: string,
  mode: PostingMode,
  before: BankReconDraft,
  turn: Turn,
  ordered?: Proposal,
): Promise<AssistantTurnResult> {
  const { draft, listed } = await summedUp(mode, before, turn, ordered);
  // Nothing to post means no leave is needed. Lines that the plan can't handle are shown for the
  // user to settle, and the message that all is booked appears only when no finding has a bank
  // line.
  if (listed.length === 0) {
    const message = draft.findings.some(({ bankLine }) => bankLine)
      ? formatReviewableLines(draft)
      : NOTHING_TO_POST_MESSAGE;
    return { message, session: { ...turn.session, bankReconDraft: draft }, suggestions: bankReconSuggestions(draft) };
  }
  // The order is kept in the draft, so that it is still known after the user has given permission.
  return {
    message: [`${GRANT_FIRST[mode]} ${YES_IS_ENOUGH}`, ...listed].join('\n\n'),
    session: { ...turn.session, bankReconDraft: { ...draft, orderedFirst: text } },
    suggestions: ['ndio', ...GRANT_PERMISSION_SUGGESTIONS],
  };
}

/** Lists again what a yes would post, after the user has said more about the lines. */
export async function proposePostings(
  before: BankReconDraft,
  turn: Turn,
  text = 'ilinganisha salio',
  ordered?: Proposal,
): Promise<AssistantTurnResult> {
  // Without leave, postMissingLines lists the lines and asks for it. With leave, this function
  // still posts nothing: it lists the lines and waits for a yes.
  if (!isAutonomousPostActive(turn)) return postMissingLines(text, before, turn, ordered);
  const session = restoreStartedPayment(before, turn.session);
  const open = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : before;
  // Planned as a sync whatever the text says. The text matters only on the way through
  // postMissingLines above.
  const { draft, listed } = await summedUp('sync', open, { ...turn, session }, ordered);
  const message = listed[0] ?? NOTHING_TO_POST_MESSAGE;
  return { message, session: { ...session, bankReconDraft: draft }, suggestions: ['ndio', 'Onyesha mistari'] };
}

export async function postMissingLines(
  text: string,
  before: BankReconDraft,
  turn: Turn,
  proposal?: Proposal,
): Promise<AssistantTurnResult> {
  const mode = modeOf(text, before);
  const token = turn.options.token ?? '';
  // A sync covers all lines, so a payment started from one of them is handed back first. In the
  // other modes it stays in hand, and the planner leaves its line out.
  const held =
    mode === 'sync' ? restoreStartedPayment(before, turn.session) : { ...turn.session, bankReconDraft: before };
  // Read back from the session, because restoring the payment may have replaced the draft. From
  // here on, using the earlier one would bring back the old state of that line.
  const draft = isReconDraft(held.bankReconDraft) ? held.bankReconDraft : before;
  if (!isAutonomousPostActive(turn)) return askForLeave(text, mode, draft, { ...turn, session: held }, proposal);
  const plan = createPostingPlanner(mode, draft, turn);
  // The plan is made from the findings that the posting step hands over, not from those in the
  // draft. The proposal then narrows it, so that lines which turned up since the user's yes aren't
  // added.
  const posted = await postStatementLines(token, draft, async (findings) =>
    limitPlanToProposal(await plan(findings), proposal),
  );
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session: next, note } = updateSessionAfterPosting(posted, { ...held, bankReconDraft: posted.draft }, turn);
  // Still set only if the payment in hand wasn't handed back above.
  const waits = draft.inHand ? `\n\n${WAITS}` : '';
  const done = {
    message: joinReplies(
      ...[formatAutoPostSummary(posted, mode) + note + waits, readReportAdvice(posted.report)].filter(Boolean),
    ),
    session: next,
    suggestions: bankReconSuggestions(posted.draft),
  };
  // Going on is for a complete sync. After a series that was cut off, the user sees its result
  // before anything else is opened.
  if (mode !== 'sync' || posted.cutOff) return done;
  const followed = await continueAfterSaving(done, withNextAccount(done, posted.draft, turn));
  // Getting the same object back means no further account was opened, so truck costs get their
  // turn. Otherwise the user already has a proposal to answer, and a second one would leave
  // unclear what a yes means.
  return followed === done ? continueAfterSaving(done, proposeTruckCosts(done, posted.draft, turn)) : followed;
}

/** Updates the session after posting. If a slip had started a withdrawal for one of the lines, its draft is closed. */
export function updateSessionAfterPosting(
  { lines, draft }: LinePostingResult,
  held: AssistantSession,
  { options }: Turn,
) {
  // An unknown outcome counts, too, since the line may have been booked. After a refusal the
  // slip's withdrawal stays open, as the money isn't in the books through this line.
  const isOfSlip = ({ posting, outcome }: PostedLine) =>
    outcome !== 'refused' && findingKey(posting.finding) === draft.slipLine;
  // The withdrawal would book the same money again.
  const isClosed = held.cashWithdrawDraft !== null && lines.some(isOfSlip);
  const session = isClosed ? { ...held, cashWithdrawDraft: null } : held;
  // Lines that were there already don't count, so a series that booked nothing leaves no audit
  // entry.
  const count = countPosted(lines, 'booked');
  const text = `Bank reconciliation ${draft.accountLabel}: ${count}`;
  return {
    session: count > 0 ? withAuditEntry(session, text, 'bank_reconciliation', 'executed', options) : session,
    note: isClosed ? `\n\n${SLIP_CLOSED}` : '',
  };
}

/**
 * Tells whether the order reached beyond the charges, so that the user needn't repeat it once they
 * are posted.
 */
function goesOnAfterCharges(text: string): boolean {
  const tests = [isBankReconSyncBalanceCommand, isBankReconDepositsOnlyCommand, isBankReconContinueDepositsCommand];
  return tests.some((test) => test(text)) || /\b(?:weka deposits?|ilinganisha salio|endelea)\b/i.test(text);
}

export async function postCharges(
  draft: BankReconDraft,
  turn: Turn,
  proposal?: Proposal,
): Promise<AssistantTurnResult> {
  const { typedText, session, options } = turn;
  const held = { ...session, bankReconDraft: draft };
  // An explicit order to post bank charges is enough for them. Leave to post other lines is
  // checked separately when postMissingLines takes over below.
  if (!isAutonomousPostActive(turn) && !isBankReconPostCommand(typedText)) {
    const message = `Sema kwanza "Ruhusa yangu" au "${OWNER_COMMAND_PHRASE} — post bank charges" ili naweze kuweka rekodi kwa niaba yako.`;
    const asking = { ...session, bankReconDraft: { ...draft, orderedFirst: 'post bank charges' } };
    return { message, session: asking, suggestions: GRANT_PERMISSION_SUGGESTIONS };
  }
  const posted = await postStatementLines(options.token ?? '', draft, (findings) =>
    limitPlanToProposal(planCharges(findings, draft.currency), proposal),
  );
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { lines, cutOff } = posted;
  // With the rest on offer, a plain "continue" in the next turn is accepted by isPostLinesCommand
  // once no charges are pending.
  const left = { ...posted.draft, awaitingConfirmation: false, offersRest: true };
  const { session: next, note } = updateSessionAfterPosting(posted, { ...session, bankReconDraft: left }, turn);
  const texts = [...formatPostedLines(lines, draft.currency), ...(cutOff ? ['', `⚠️ ${cutOff}`] : [])];
  const said = (texts.join('\n') || 'Hakuna bank charges za kupost.') + note;
  const isCutOff = cutOff !== '' || countPosted(lines, 'unknown') > 0;
  // The session from the first step is passed on, so its audit entry and a closed slip aren't
  // lost. After a cut-off or an unknown line nothing further is sent in this turn.
  if (left.findings.length > 0 && !isCutOff && goesOnAfterCharges(typedText)) {
    const rest = await postMissingLines(typedText, left, { ...turn, session: next });
    return { ...rest, message: joinReplies(said, rest.message) };
  }
  // With no line left to look at, the draft is cleared, which ends the reconciliation in this
  // session.
  if (reviewableFindings(left.findings).length === 0) {
    const message = `${said}\n\nReconciliation imekamilika kwa bank charges.`;
    return { message, session: { ...next, bankReconDraft: null }, suggestions: ['Salio la QIM?'] };
  }
  // Charges may remain, for instance after a refusal. They have to be offered again first, because
  // "ENDELEA" isn't taken as an order for lines while they are pending.
  const again = hasPendingBankCharges(left.findings) ? 'Post bank charges' : 'ENDELEA';
  return {
    message: `${said}\n\n${formatReviewableLines(left)}`,
    session: next,
    suggestions: ['Ilinganisha salio', 'Onyesha mistari', again],
  };
}
