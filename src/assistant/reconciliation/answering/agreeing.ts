/*
 * Turns a yes in an open reconciliation into postings, in two steps. A yes with no proposal before
 * it makes one: the postings are planned, told to the user and kept in the session's draft. A yes
 * to a kept proposal goes on to post, by the route that the proposal's flags choose. An order to
 * post the named lines enters at the first step, without a yes. Whatever isn't understood here
 * gives null, so that another answering can take the message.
 */
import { canAccessModule } from '@/assistant/actions/moduleAccess';
import { INVOICE_TEXTS } from '@/assistant/money/invoice/scannedInvoice';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { planCharges, planNamed, withoutWaiting } from '@/assistant/reconciliation/posting/postingPlans';
import { postedTexts, postLines } from '@/assistant/reconciliation/posting/postLines';
import {
  isAutonomousPostActive,
  noted,
  planMissing,
  postCharges,
  postMissingLines,
} from '@/assistant/reconciliation/posting/postMissing';
import { asProposed, formatProposal, proposalOf } from '@/assistant/reconciliation/posting/proposal';
import {
  isBankReconContinueDepositsCommand,
  isPostNamedCommand,
} from '@/assistant/reconciliation/reconciliationCommands';
import {
  apart,
  bankReconSuggestions,
  formatReviewableLines,
  hasPendingBankCharges,
  nothingToPost,
} from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, Proposal } from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { type Answering, holding, NOTHING_ASKED } from './answering';

/** "Endelea" is a command of its own, once the charges are posted. */
function isYes(command: string, { findings }: BankReconDraft): boolean {
  // With charges pending, a command to continue with deposits still counts as a yes if it reads as
  // one. Without them it is no yes here, and agree returns null.
  return (
    readAnswer(command) === 'yes' && (hasPendingBankCharges(findings) || !isBankReconContinueDepositsCommand(command))
  );
}

const namedIn = (draft: BankReconDraft) => planNamed(withoutWaiting(draft.findings, draft), draft.currency).postings;

/**
 * The same postings must suit both the text shown and the proposal kept, so that a later yes
 * refers to what the user has read.
 */
type Postings = Parameters<typeof proposalOf>[0] & Parameters<typeof formatProposal>[0];

function proposed(postings: Postings, isCharges: boolean, draft: BankReconDraft, turn: Turn): AssistantTurnResult {
  return {
    message: formatProposal(postings, isCharges, draft),
    session: holding(turn, { ...draft, proposal: proposalOf(postings, isCharges) }),
    suggestions: ['ndio', 'Onyesha mistari'],
  };
}

const proposeNamed = (draft: BankReconDraft, turn: Turn) => proposed(namedIn(draft), false, draft, turn);

/** Only lines are left of which a yes says nothing. */
function tellWhatIsLeft(draft: BankReconDraft, turn: Turn): AssistantTurnResult {
  // Findings without a bank line are left out of the text only; the session keeps the whole draft.
  const lines = draft.findings.filter(({ bankLine }) => bankLine);
  const left = `Hakuna kingine kinachosubiri ndio.\n\n${formatReviewableLines({ ...draft, findings: lines })}`;
  return {
    message: lines.length > 0 ? left : nothingToPost(draft),
    session: holding(turn, { ...draft, ...NOTHING_ASKED }),
    suggestions: bankReconSuggestions(draft),
  };
}

/** A yes to a report or a list names nothing that it posts: that is summed up first. */
async function propose(draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  if (!isAutonomousPostActive(turn)) return postMissingLines('ilinganisha salio', draft, turn);
  // Charges come before named lines, and those before deposits. With one charge pending and two
  // lines named, this yes sums up the charge alone.
  const isCharges = hasPendingBankCharges(draft.findings);
  if (!isCharges && namedIn(draft).length > 0) return proposeNamed(draft, turn);
  const { postings } = isCharges
    ? planCharges(withoutWaiting(draft.findings, draft), draft.currency)
    : await planMissing('deposits', draft, turn)(draft.findings);
  // Charges may be pending and the plan still empty, as withoutWaiting is applied only for the
  // plan.
  return postings.length === 0 ? tellWhatIsLeft(draft, turn) : proposed(postings, isCharges, draft, turn);
}

/** Only what was summed up, as the books are now. */
async function postNamed(draft: BankReconDraft, turn: Turn, proposal: Proposal): Promise<AssistantTurnResult> {
  const { token, role, showAllModules } = turn.options;
  const held = holding(turn, draft);
  // One invoice among the named lines holds back all of them if the role can't open invoices, and
  // this is settled before anything is posted.
  const hasInvoice = namedIn(draft).some(({ invoice }) => invoice);
  if (hasInvoice && !canAccessModule('invoices', role, showAllModules)) {
    return { message: INVOICE_TEXTS.refusal, session: held };
  }
  // The plan is made anew from the findings that postLines hands in, then narrowed to the
  // proposal.
  const posted = await postLines(token ?? '', draft, (findings) =>
    asProposed(planNamed(findings, draft.currency), proposal),
  );
  // A string is a message in place of a result, so the draft stays as it was. After this, only
  // posted.draft is up to date.
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session, note } = noted(posted, holding(turn, posted.draft), turn);
  const texts = [...postedTexts(posted.lines, draft.currency), ...(posted.cutOff ? ['', `⚠️ ${posted.cutOff}`] : [])];
  return {
    message: apart(texts.join('\n') + note, formatReviewableLines(posted.draft)),
    session,
    suggestions: bankReconSuggestions(posted.draft),
  };
}

/** A yes posts what was summed up above it, and nothing else. */
export const agree: Answering = ({ command, draft, proposal, turn }) => {
  if (!isYes(command, draft)) return null;
  if (!proposal) return draft.awaitingConfirmation ? propose(draft, turn) : null;
  // The order matters: areAll and areNamed are tested first, so isCharges decides only when
  // neither is set.
  if (proposal.areAll) return postMissingLines('ilinganisha salio', draft, turn, proposal);
  if (proposal.areNamed) return postNamed(draft, turn, proposal);
  return proposal.isCharges ? postCharges(draft, turn, proposal) : postMissingLines(command, draft, turn, proposal);
};

/**
 * Posts nothing itself. With no named line to plan it gives null, even if the command was
 * recognised.
 */
export const postWhatIsNamed: Answering = ({ draft, turn }) =>
  isPostNamedCommand(turn.words) && namedIn(draft).length > 0 ? proposeNamed(draft, turn) : null;
