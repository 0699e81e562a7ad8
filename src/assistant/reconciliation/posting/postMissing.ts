/*
 * Turns the user's words into postings of the statement lines that the books lack. The words give
 * a mode, the mode gives a plan, and `postLines` carries it out if the session has leave to post;
 * otherwise the lines are summed up and kept in the draft as a proposal that a yes can book. After
 * a full sync the turn goes on to the file's other accounts and to truck costs. Bank charges have
 * their own entry, `postCharges`, which may hand the remaining lines to `postMissingLines`. The
 * session travels through all of this and holds one open draft, with the other accounts under its
 * `next`.
 */
import { canAccessModule } from '@/assistant/actions/moduleAccess';
import { isConfirmText } from '@/assistant/reading/yes-no/replyWords';
import { withHandOpen } from '@/assistant/reconciliation/line-fixes/paymentInHand';
import { SLIP_CLOSED } from '@/assistant/reconciliation/line-fixes/settleLines';
import {
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDepositsOnlyCommand,
  isBankReconPostCommand,
  isBankReconSyncBalanceCommand,
  isBankReconWithdrawsOnlyCommand,
  OWNER_COMMAND_PHRASE,
} from '@/assistant/reconciliation/reconciliationCommands';
import {
  apart,
  bankReconSuggestions,
  formatReviewableLines,
  hasPendingBankCharges,
  nothingToPost,
  reportTail,
  reviewableFindings,
} from '@/assistant/reconciliation/reconciliationReport';
import { readBeforeWriting, runReconciliation } from '@/assistant/reconciliation/reconciliationRun';
import {
  type BankReconDraft,
  findingKey,
  isReconDraft,
  type Proposal,
} from '@/assistant/reconciliation/reconciliationTypes';
import { noteInTrail } from '@/assistant/turn/finishTurn';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  type Posting,
  type PostingMode,
  type PostingPlan,
  planCharges,
  planLines,
  planNamed,
  withoutWaiting,
} from './postingPlans';
import {
  countPosted,
  formatAutoPostSummary,
  type PostedLine,
  type PostedSeries,
  postedTexts,
  postLines,
  tellLeft,
} from './postLines';
import { asProposed, listedCosts, listedLeft, listedPostings, proposalOf, YES_TO_ALL } from './proposal';
import { besideTruckCosts, reviewTruckCosts, truckCostsIn, withoutTruckCosts, withTruckCosts } from './truckCosts';

const GRANT_FIRST: Readonly<Record<PostingMode, string>> = {
  sync: 'Sema kwanza **"Ruhusa yangu"** ili niweke mistari yote ya benk iliyokosekana kwenye mfumo (salio liendelee kulingana).',
  deposits: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits za wateja kwenye mfumo (jina la mteja tu).',
  withdrawals: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
  all: 'Sema kwanza **"Ruhusa yangu"** ili niweke deposits na withdraws kwenye mfumo kutoka statement.',
};
/** Of the lines that stand below. */
const YES_IS_ENOUGH = 'Ndio moja inatosha: inatoa ruhusa na kuweka mistari hii.';
const WAITS = '⏳ Mstari uliosema ni malipo ya invoice au supplier **bado haujawekwa**: unasubiri ndio yake.';
export const TO_GRANT = ['Ruhusa yangu', 'Onyesha mistari', 'ghairi'];

/** May the reconciliation post without being told to for each line? */
export function isAutonomousPostActive({ session, options }: Turn): boolean {
  // Voice and admin must both be exactly `true`; a missing value counts as no.
  return session.autonomousPostEnabled || (options.voiceVerified === true && options.userContext?.isAdmin === true);
}

/** What becomes of the lines that the books lack, for the customers as they are now. */
export function planMissing(mode: PostingMode, draft: BankReconDraft, { options }: Turn) {
  const { currency } = draft;
  const { token = '', role, showAllModules } = options;
  const mayPayInvoices = canAccessModule('invoices', role, showAllModules);
  // Kept between calls of the returned function, so that planning again for the same series
  // doesn't load the customers again. If loading throws, this stays unset and the next call tries
  // once more.
  let known: readonly JsonRecord[] | undefined;
  return async (all: BankReconDraft['findings']): Promise<PostingPlan> => {
    const findings = withoutWaiting(all, draft);
    const customers = () => fetchAuthedResource('/customers', token ?? '').then(normalizeApiListResponse);
    known ??= await readBeforeWriting('Orodha ya wateja haikusomeka', customers(), 'kilichorekodiwa');
    const lines = planLines(findings, known, mode, currency);
    const charges = mode === 'sync' ? planCharges(findings, currency).postings : [];
    // Invoices need access to their module and are left out of `withdrawals`; the other named
    // payments are left out of `deposits`. The modes `sync` and `all` take both.
    const named = planNamed(findings, currency).postings.filter(({ invoice }) =>
      invoice ? mayPayInvoices && mode !== 'withdrawals' : mode !== 'deposits',
    );
    // Named lines no longer wait for work by hand. They are counted by finding, since one line may
    // pay two invoices: with 5 manual lines and three named postings from two findings, 3 remain.
    const manual = Math.max(0, lines.manual - new Set(named.map(({ finding }) => finding)).size);
    // What a till pays out may have come in on the same day.
    const isOut = ({ list }: Posting) => Number(list === '/cash-withdraw');
    // The sort is stable, so within deposits and within withdrawals the planned order stays.
    // Charges are put in front afterwards and take no part in it.
    const postings = [...lines.postings, ...named].toSorted((a, b) => isOut(a) - isOut(b));
    return { ...lines, manual, postings: [...charges, ...postings] };
  };
}

export function wantsLines(command: string, { findings, awaitingConfirmation, offersRest }: BankReconDraft): boolean {
  const hasCharges = hasPendingBankCharges(findings);
  // This has to come before the auto-post test: while charges are pending, a command that passes
  // both tests means the charges.
  if (hasCharges && isBankReconPostCommand(command)) return false;
  if (isBankReconAutoPostCommand(command)) return true;
  if (hasCharges) return false;
  // A plain "continue" needs something to continue: lines that await a yes, or the rest offered by
  // `postCharges`.
  return isBankReconContinueDepositsCommand(command) && (awaitingConfirmation || offersRest === true);
}

/**
 * The first match wins, so the order matters. A bare yes must not reach further than customers'
 * deposits, while words that merely mention withdrawals, without being one of the known commands,
 * give `all`.
 */
function modeOf(text: string, { findings }: BankReconDraft): PostingMode {
  const hasCharges = hasPendingBankCharges(findings);
  if (isBankReconSyncBalanceCommand(text)) return 'sync';
  if (!hasCharges && isBankReconContinueDepositsCommand(text)) return 'sync';
  if (isBankReconWithdrawsOnlyCommand(text)) return 'withdrawals';
  if (isBankReconDepositsOnlyCommand(text) || (isConfirmText(text) && !hasCharges)) return 'deposits';
  return /\b(?:withdraws?|kutoa)\b/i.test(text) ? 'all' : 'deposits';
}

const namedAccount = ({ accountLabel }: BankReconDraft) => `🏦 ${accountLabel}`;

/** The file's other accounts that were summed up with this one: one yes posts them all, each with its trucks' costs. */
async function withAccountsBeside(
  done: AssistantTurnResult,
  draft: BankReconDraft,
  turn: Turn,
  ordered: Proposal,
): Promise<AssistantTurnResult> {
  // `next` is split off so that the accounts don't end up nested in one another; the list is built
  // anew below.
  const { next = [], ...own } = draft;
  let { message, session } = await withTruckCosts(done, own, turn, ordered);
  // Collects what is left of each account. Costs that were part of the order are taken out of this
  // one, as they have just been dealt with.
  const drafts = [ordered.truckCosts ? withoutTruckCosts(own, turn, ordered) : own];
  for (const account of next) {
    const summedUp = ordered.others?.[account.accountId];
    // The yes didn't cover this account, so it is kept as it was.
    if (!summedUp) {
      drafts.push(account);
      continue;
    }
    const proposal: Proposal = { isCharges: false, areAll: true, ...summedUp };
    // The session of the previous account is handed on, or its trail would be lost. This proposal
    // has no `others`, so the inner call doesn't come back to this function.
    const posted = await postMissingLines('ilinganisha salio', account, { ...turn, session }, proposal);
    // The session has room for one draft, and the next account would replace it. So it is picked
    // up here.
    const { bankReconDraft: after } = posted.session;
    // Costs that can't be booked yet wait with their account.
    if (isReconDraft(after)) drafts.push(after);
    else if (!summedUp.truckCosts) drafts.push(account);
    [message, session] = [apart(message, namedAccount(account), posted.message), posted.session];
  }
  // Accounts with nothing left to look at are dropped. The first of the others becomes the open
  // draft and the rest go under `next`; if none is left, this account stays open.
  const open = drafts.filter(({ findings }) => reviewableFindings(findings).length > 0);
  const [first = own, ...left] = open;
  const held = { ...first, ...(left.length > 0 && { next: left }) };
  return { message, session: { ...session, bankReconDraft: held }, suggestions: bankReconSuggestions(held) };
}

/** The next account of the file that has something to post: a yes posts it. What is left of this one stays open behind it. */
async function withNextAccount(
  done: AssistantTurnResult,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const { next = [], ...own } = draft;
  // Goes to the end of the new `next`, and only if it still has lines to look at.
  const left = reviewableFindings(own.findings).length > 0 ? [own] : [];
  for (const [at, account] of next.entries()) {
    // Matched again first, so that the proposal rests on the books of this moment and not on those
    // from when the file was read.
    const run = await runReconciliation(turn.options.token ?? '', account);
    const { postings } = await planMissing('sync', run.draft, turn)(run.draft.findings);
    if (postings.length === 0) continue;
    // Skipped accounts stay in the list. If A of A, B and C has nothing to post and B does, B is
    // opened with A, C and then the account just finished behind it.
    const others = [...next.filter((_, place) => place !== at), ...left];
    const proposal: Proposal = { ...proposalOf(postings, false), areAll: true };
    const opened = {
      ...run.draft,
      proposal,
      ...(others.length > 0 && { next: others }),
      // The yes to these lines is the leave for them, too.
      ...(!isAutonomousPostActive(turn) && { orderedFirst: 'ilinganisha salio' }),
    };
    const texts = [namedAccount(account), listedPostings(postings, account), YES_TO_ALL];
    return {
      message: apart(done.message, texts.join('\n\n')),
      session: { ...done.session, bankReconDraft: opened },
      suggestions: ['ndio', 'Onyesha mistari'],
    };
  }
  // Callers compare the result with what they passed in to learn whether another account was
  // opened. So this must be the same object, not a copy.
  return done;
}

/** What a yes would book, as the books are now; a part of it where only some lines were ordered. */
async function summedUp(mode: PostingMode, before: BankReconDraft, turn: Turn, ordered?: Proposal) {
  const { draft } = await runReconciliation(turn.options.token ?? '', before);
  const { postings } = asProposed(await planMissing(mode, draft, turn)(draft.findings), ordered);
  // Costs of trucks belong to a full sync; in the other modes the list stays empty.
  const costs = mode === 'sync' ? truckCostsIn(draft, turn, ordered) : [];
  const truckCosts = await reviewTruckCosts(costs, draft, turn);
  // Callers take an empty `listed` to mean that there is nothing to say yes to. The draft goes
  // back without a new proposal.
  if (postings.length + truckCosts.length === 0) return { draft, listed: [] };
  // If only some lines were ordered, neither the other accounts nor the lines left over are
  // brought up.
  const isWhole = mode === 'sync' && !ordered;
  const beside = isWhole ? await besideSummedUp(draft, turn) : [];
  const { lines, ...own } = proposalOf(postings, false);
  // The keys of the costs join those of the postings, so that the yes covers both. `others` is
  // keyed by account id, which is how `withAccountsBeside` looks it up.
  const proposal: Proposal = {
    ...own,
    lines: [...lines, ...costs.map(findingKey)],
    areAll: true,
    ...(ordered && { areSome: true }),
    ...(beside.length > 0 && { others: Object.fromEntries(beside.map(({ id, ...summed }) => [id, summed.proposal])) }),
    ...(truckCosts.length > 0 && { truckCosts }),
  };
  const listed = [
    ...(postings.length > 0 ? [listedPostings(postings, draft)] : []),
    ...listedCosts(costs, draft.currency, truckCosts),
    ...(isWhole ? listedLeft(draft, [...postings.map(({ finding }) => finding), ...costs]) : []),
  ];
  // The account is named only when others are listed below it.
  const named = beside.length > 0 ? [namedAccount(draft), ...listed] : listed;
  return { draft: { ...draft, proposal }, listed: [...named, ...beside.flatMap(({ texts }) => texts), YES_TO_ALL] };
}

/** What the file's other accounts lack. */
async function besideSummedUp({ next = [] }: BankReconDraft, turn: Turn) {
  const accounts = [];
  for (const account of next) {
    const { draft } = await runReconciliation(turn.options.token ?? '', account);
    const { postings } = await planMissing('sync', draft, turn)(draft.findings);
    // Costs alone don't bring another account into the summary; it needs at least one posting.
    if (postings.length === 0) continue;
    const costs = truckCostsIn(draft, turn);
    const truckCosts = await reviewTruckCosts(costs, draft, turn);
    const texts = [
      namedAccount(draft),
      listedPostings(postings, draft),
      ...listedCosts(costs, draft.currency, truckCosts),
      ...listedLeft(draft, [...postings.map(({ finding }) => finding), ...costs]),
    ];
    const { lines } = proposalOf(postings, false);
    // Only the lines and costs are kept. `withAccountsBeside` adds the other fields of the
    // proposal when it posts them.
    accounts.push({ id: draft.accountId, proposal: { lines, ...(truckCosts.length > 0 && { truckCosts }) }, texts });
  }
  return accounts;
}

/** Leave is asked for with what it is for: a yes posts these lines, and no others. */
async function askForLeave(
  text: string,
  mode: PostingMode,
  before: BankReconDraft,
  turn: Turn,
  ordered?: Proposal,
): Promise<AssistantTurnResult> {
  const { draft, listed } = await summedUp(mode, before, turn, ordered);
  // With nothing to book, leave isn't asked for.
  if (listed.length === 0) {
    const none = {
      message: nothingToPost(draft),
      session: { ...turn.session, bankReconDraft: draft },
      suggestions: bankReconSuggestions(draft),
    };
    if (mode !== 'sync') return none;
    // An order for certain lines doesn't open another account. Truck costs are looked at only if
    // none was opened.
    const next = ordered ? none : await withNextAccount(none, draft, turn);
    return next === none ? withTruckCosts(none, draft, turn, ordered) : next;
  }
  // The command is kept as `orderedFirst`, because the mode is read from its words and a later yes
  // doesn't contain them.
  return {
    message: [`${GRANT_FIRST[mode]} ${YES_IS_ENOUGH}`, ...listed].join('\n\n'),
    session: { ...turn.session, bankReconDraft: { ...draft, orderedFirst: text } },
    suggestions: ['ndio', ...TO_GRANT],
  };
}

/** What waited for a yes, once more has been said of its lines: a yes books it as it is now. */
export async function sumUpAgain(
  before: BankReconDraft,
  turn: Turn,
  text = 'ilinganisha salio',
  ordered?: Proposal,
): Promise<AssistantTurnResult> {
  // Without leave, `postMissingLines` posts nothing: it asks for leave with the same summary.
  if (!isAutonomousPostActive(turn)) return postMissingLines(text, before, turn, ordered);
  const session = withHandOpen(before, turn.session);
  const open = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : before;
  const { draft, listed } = await summedUp('sync', open, { ...turn, session }, ordered);
  const summary = {
    message: listed.join('\n\n'),
    session: { ...session, bankReconDraft: draft },
    suggestions: ['ndio', 'Onyesha mistari'],
  };
  // With nothing listed, the summary's message is empty. Truck costs may still fill it; if they
  // don't, the next line says that there is nothing to post.
  const told = listed.length > 0 ? summary : await withTruckCosts(summary, draft, turn, ordered);
  return told.message ? told : { ...told, message: nothingToPost(draft), suggestions: bankReconSuggestions(draft) };
}

/**
 * Does the posting for a command or for a yes. `proposal` narrows the plan to what was summed up;
 * without it, everything that the mode allows is posted. Without leave, the same call ends in a
 * question and books nothing.
 */
export async function postMissingLines(
  text: string,
  before: BankReconDraft,
  turn: Turn,
  proposal?: Proposal,
): Promise<AssistantTurnResult> {
  const mode = modeOf(text, before);
  const token = turn.options.token ?? '';
  const held = mode === 'sync' ? withHandOpen(before, turn.session) : { ...turn.session, bankReconDraft: before };
  const draft = isReconDraft(held.bankReconDraft) ? held.bankReconDraft : before;
  if (!isAutonomousPostActive(turn)) return askForLeave(text, mode, draft, { ...turn, session: held }, proposal);
  const plan = planMissing(mode, draft, turn);
  // The proposal is applied inside the callback, so it holds for every plan that `postLines` asks
  // for, not just the first.
  const posted = await postLines(token, draft, async (findings) => asProposed(await plan(findings), proposal));
  // A text instead of a result is an error message. The draft stays open as it was, so the command
  // can be given again.
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session: next, note } = noted(posted, { ...held, bankReconDraft: posted.draft }, turn);
  // Looks at the draft from before the posting, in which the payment was still in hand.
  const waits = draft.inHand ? `\n\n${WAITS}` : '';
  const told = mode === 'sync' && !posted.cutOff ? besideTruckCosts(posted, turn, proposal) : posted;
  // Only costs of trucks were summed up: their own report tells what became of them.
  const areCosts = proposal?.truckCosts !== undefined && posted.plan.postings.length + posted.lines.length === 0;
  const summary = formatAutoPostSummary(told, mode) + note + waits;
  const done = {
    message: areCosts ? tellLeft(told) : apart(...[summary, reportTail(posted.report)].filter(Boolean)),
    session: next,
    suggestions: bankReconSuggestions(posted.draft),
  };
  // After an early stop, nothing more is started: no other account and no truck costs.
  if (mode !== 'sync' || posted.cutOff) return done;
  const followed = proposal?.others
    ? await withAccountsBeside(done, posted.draft, turn, proposal)
    : await withNextAccount(done, posted.draft, turn);
  // The same object means that no other account followed, and this one's truck costs are still to
  // be handled. `withAccountsBeside` has already done so for its own.
  return followed === done ? withTruckCosts(done, posted.draft, turn, proposal) : followed;
}

/** The session after postings, with a line in the trail, and what is to be told of a slip that one of them has booked. */
export function noted({ lines, draft }: PostedSeries, held: AssistantSession, { options }: Turn) {
  // An `unknown` outcome counts as well: the line may have been saved, and an open withdrawal
  // draft could then book the money a second time.
  const isOfSlip = ({ posting, outcome }: PostedLine) =>
    outcome !== 'refused' && findingKey(posting.finding) === draft.slipLine;
  // Its withdrawal would be the same money again.
  const isClosed = held.cashWithdrawDraft !== null && lines.some(isOfSlip);
  const session = isClosed ? { ...held, cashWithdrawDraft: null } : held;
  // Lines that were `there` already don't count, so a run that books nothing leaves no trace in
  // the trail.
  const count = countPosted(lines, 'booked');
  const text = `Bank reconciliation ${draft.accountLabel}: ${count}`;
  return {
    session: count > 0 ? noteInTrail(session, text, 'bank_reconciliation', 'executed', options) : session,
    note: isClosed ? `\n\n${SLIP_CLOSED}` : '',
  };
}

function goesOnAfterCharges(text: string): boolean {
  const tests = [isBankReconSyncBalanceCommand, isBankReconDepositsOnlyCommand, isBankReconContinueDepositsCommand];
  // The pattern finds these words inside a longer sentence too: "post bank charges, endelea" goes
  // on to the other lines.
  return tests.some((test) => test(text)) || /\b(?:weka deposits?|ilinganisha salio|endelea)\b/i.test(text);
}

/**
 * Posts the bank charges alone and then goes on with the rest, closes the reconciliation or shows
 * what is left, depending on the words and the remaining findings.
 */
export async function postCharges(
  draft: BankReconDraft,
  turn: Turn,
  proposal?: Proposal,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const held = { ...session, bankReconDraft: draft };
  // Here the explicit command is leave enough for the charges, even if the session has none.
  if (!isAutonomousPostActive(turn) && !isBankReconPostCommand(words)) {
    const message = `Sema kwanza "Ruhusa yangu" au "${OWNER_COMMAND_PHRASE} — post bank charges" ili naweze kuweka rekodi kwa niaba yako.`;
    const asking = { ...session, bankReconDraft: { ...draft, orderedFirst: 'post bank charges' } };
    return { message, session: asking, suggestions: TO_GRANT };
  }
  // Planned from the findings that `postLines` passes in, not from those of the draft, which may
  // have changed by then.
  const posted = await postLines(options.token ?? '', draft, (findings) =>
    asProposed(planCharges(withoutWaiting(findings, draft), draft.currency), proposal),
  );
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { lines, cutOff } = posted;
  // `offersRest` lets `wantsLines` accept a plain "continue" although the draft no longer awaits
  // confirmation.
  const left = { ...posted.draft, awaitingConfirmation: false, offersRest: true };
  const { session: next, note } = noted(posted, { ...session, bankReconDraft: left }, turn);
  const texts = [...postedTexts(lines, draft.currency), ...(cutOff ? ['', `⚠️ ${cutOff}`] : [])];
  const said = (texts.join('\n') || 'Hakuna bank charges za kupost.') + note;
  // One unconfirmed charge is reason enough to stop, as the lines after it would probably meet the
  // same fate.
  const isCutOff = cutOff !== '' || countPosted(lines, 'unknown') > 0;
  if (left.findings.length > 0 && !isCutOff && goesOnAfterCharges(words)) {
    // The command covered the charges only. `postMissingLines` checks the leave for the other
    // lines itself and may answer with a question.
    const rest = await postMissingLines(words, left, { ...turn, session: next });
    return { ...rest, message: apart(said, rest.message) };
  }
  // Nothing is left to look at, so the draft is removed from the session and the reconciliation
  // ends.
  if (reviewableFindings(left.findings).length === 0) {
    const message = `${said}\n\nReconciliation imekamilika kwa bank charges.`;
    return { message, session: { ...next, bankReconDraft: null }, suggestions: ['Salio la {supplier}?'] };
  }
  // Refused charges may still be pending, and then they are offered again before the other lines.
  const again = hasPendingBankCharges(left.findings) ? 'Post bank charges' : 'ENDELEA';
  return {
    message: `${said}\n\n${formatReviewableLines(left)}`,
    session: next,
    suggestions: ['Ilinganisha salio', 'Onyesha mistari', again],
  };
}
