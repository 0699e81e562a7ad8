/*
 * Answers chat messages while a bank reconciliation is open, and picks the reconciliation up again
 * when a payment started from one of its lines ends. A message runs through an ordered chain of
 * checks, and the first branch that fits gives the reply, so the order of the branches is part of
 * the behaviour. The state between messages is the draft in `session.bankReconDraft`: findings,
 * explanations given so far and what the last reply asked. Posting usually takes two messages: one
 * reply lists the postings and stores them as `proposal`, and a yes in the next message posts from
 * that list. After a deletion or a booked payment the reconciliation is run again, so later
 * replies work on fresh findings.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { canAccessModule } from '../actions/moduleAccess';
import { createPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isCancelText, readTextAfterNo } from '../reading/replyWords';
import { withAuditEntry } from '../turn/finishTurn';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../turn/turn';
import { cleanDuplicates } from './cleanDuplicates';
import {
  askForLineExplanation,
  isLineExplanation,
  parseBankReconLineFixCommand,
  restoreLeftOutLine,
} from './lineFixes';
import { formatPaymentPaperAnalysis, parsePaymentPaperText } from './paymentPaper';
import { readSupplierTopupRate } from './paymentPurposes';
import { planCharges, planIdentifiedPayments } from './postingPlans';
import {
  createPostingPlanner,
  GRANT_PERMISSION_SUGGESTIONS,
  isAutonomousPostActive,
  isPostLinesCommand,
  NOTHING_TO_POST_MESSAGE,
  postCharges,
  postMissingLines,
  proposePostings,
  updateSessionAfterPosting,
} from './postMissingLines';
import { formatPostedLines, postStatementLines } from './postStatementLines';
import { buildProposal, formatProposal, limitPlanToProposal } from './proposal';
import {
  bankReconWantsShowLines,
  isAutonomousPostGrant,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
  isBankReconRerunCommand,
  isPaymentPaperCommand,
  isPostIdentifiedCommand,
  readCommandAfterGrant,
  readLineToRestore,
  resolvePrimaryBankReconCommand,
  SHOW_PROPOSAL_COMMAND,
  splitLineFix,
} from './reconciliationCommands';
import {
  bankReconSuggestions,
  CLEANUP_SUGGESTIONS,
  countFindings,
  findNumberedFinding,
  formatReviewableLines,
  hasPendingBankCharges,
  joinReplies,
  MANY_UNMATCHED_ENTRIES,
  numberedFindingKeys,
  readReportAdvice,
  reviewableFindings,
} from './reconciliationReport';
import { runReconciliation } from './reconciliationRun';
import { readReconciliationSides } from './reconciliationSides';
import { type BankReconDraft, findingKey, isReconDraft, type Proposal } from './reconciliationTypes';
import { fixLine, fixLines } from './settleLines';
import { LINE_EXCEPTIONS, readLineExceptions, readSeveralLineFixes } from './severalLines';

export const RECONCILIATION_TEXTS = {
  signIn: 'Tafadhali ingia tena.',
  refusal: 'Huna ruhusa ya bank reconciliation.',
} as const;
export const RECONCILIATION_MODULES = ['banks', 'cash-withdraws'] as const;

/**
 * Shared by both ways of giving permission, with and without an open reconciliation.
 */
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
/**
 * One of these words in a command that would write is enough to stop it, because the condition
 * itself is not understood. Exceptions that name line numbers are read earlier in the turn and
 * don't get this far.
 */
const LESS = createPhraseRegex(
  "usi, sitaki, don't, dont, do not, not, sio, siyo, si, hapana, lakini, ila, isipokuwa, kasoro, except, but, without",
);
const NOTHING_DONE =
  'Sijaweka wala kufuta kitu, kwa sababu umeweka sharti au umeuliza swali. Kama unataka kuacha mstari mmoja, sema kwanza "mstari 3 puuza", kisha "Ilinganisha salio".';
/**
 * Spread last over a draft, it clears what a following yes could refer to. Spread first, the
 * draft's own values would win.
 */
const NOTHING_ASKED = { awaitingConfirmation: false, offersRest: false, proposal: undefined };
/** "Rudisha mstari 2 na uipost" (bring back line 2 and post it) */
const POSTS_IT = /\b(?:na|kisha|and|then)\s+(?:u?ipost\w*|u?iweke|post|weka)\b/i;
/** "Weka mstari 1 tu" (post only line 1) */
const POSTS_SOME =
  /^(?:weka|post|posti|rekodi)\s+(?:mstari|mistari|lines?)\s*#?\s*(\d{1,3}(?:\s*(?:,|&|na|and)\s*\d{1,3})*)(?:\s+(?:tu|pekee|peke yake|only|kwanza))*\W*$/i;
const PAPER_WORDS = /\b(?:INV|invoice|payment|malipo|voucher)\b/i;
/**
 * In characters. A pasted payment paper is recognised without a command only if it is longer than
 * this and also contains one of the paper words, so a short sentence about an invoice is not taken
 * for one.
 */
const LONG_TEXT = 80;

/**
 * Findings without a bank line exist only in the books and give nothing to post. The menu of
 * posting commands is therefore shown only if at least one finding has a bank line.
 */
const menuOf = ({ findings }: BankReconDraft) =>
  findings.some(({ bankLine }) => bankLine) ? MENU : NOTHING_TO_POST_MESSAGE;

/** "Hapana, irudishe luku" (no, bring luku back) doesn't end the reconciliation. */
function endsWork(command: string, isLineAsked: boolean): boolean {
  // What follows the no decides: empty text or a second no ends the work, while any other text is
  // left for the later branches to read as a command.
  const rest = readTextAfterNo(command);
  // After a question about a line, "iache" (leave it) is about this line.
  const isNo = isCancelText(command) || (!isLineAsked && readYesOrNo(command) === 'no');
  return isNo && (rest === '' || readYesOrNo(rest) === 'no');
}

/**
 * Only sets the session flag and leaves a reconciliation draft alone. `acknowledge` is the
 * counterpart that also updates an open draft.
 */
export function grantPosting({ session }: Turn): AssistantTurnResult {
  return { message: ACKNOWLEDGED, session: { ...session, autonomousPostEnabled: true }, suggestions: [] };
}

/** If the payment that was started from a line was dropped, this line is open again. */
function draftIn({ session }: Turn): BankReconDraft | null {
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  // Either payment draft counts as the line still being paid. Only when both are null while
  // `inHand` is set has the payment been dropped.
  const isPaying = session.invoicePaymentDraft !== null || session.supplierTopupDraft !== null;
  return draft?.inHand && !isPaying ? withLineBack(draft) : draft;
}

/**
 * Undoes what was done to the line in `inHand`: its explanation goes, and the finding and uploaded
 * line return to the state saved in `before`. Without a saved state the finding and the uploaded
 * line stay as they are.
 */
function withLineBack(draft: BankReconDraft): BankReconDraft {
  const { inHand, before, findings } = draft;
  const said = Object.fromEntries(Object.entries(draft.said).filter(([key]) => key !== inHand));
  const restored = findings.map((finding) => (before && findingKey(finding) === inHand ? before : finding));
  // `inHand` serves both as finding key and as uploaded line id, so both lists must be restored
  // together or they would disagree about the line.
  const uploadedLines = draft.uploadedLines.map((line) => (line.id === inHand ? (before?.bankLine ?? line) : line));
  return { ...draft, uploadedLines, findings: restored, said, inHand: undefined, before: undefined };
}

/** Answers every message while a reconciliation is open. */
export async function handleBankReconciliationTurn(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  const open = draftIn(turn);
  // Null tells the caller that no reconciliation is open, as opposed to a reply.
  if (!open) return null;
  // A yes only confirms a summary that comes right before it.
  const { proposal, askedLine, orderedFirst, ...draft } = open;
  const command = resolvePrimaryBankReconCommand(typedText);
  const token = options.token ?? '';
  // Null closes the reconciliation; other session fields stay.
  const holding = (next: BankReconDraft | null): AssistantSession => ({ ...session, bankReconDraft: next });
  const say = (message: string, suggestions?: readonly string[]) => ({ message, session: holding(draft), suggestions });

  /** If all lines to post were just listed, an explanation of some of them lists them again. */
  const explain = async (fixed: Promise<AssistantTurnResult>): Promise<AssistantTurnResult> => {
    const told = await fixed;
    const next = told.session.bankReconDraft;
    // The list is repeated only if a command was waiting for permission or the last proposal
    // covered all lines. If the fix closed the draft, there is nothing left to list.
    if (!(orderedFirst ?? proposal?.areAll) || !isReconDraft(next)) return told;
    // If the user had picked some lines, that choice is passed on so that the new list doesn't
    // grow to all lines.
    const ordered = proposal?.areSome && proposal;
    const again = await proposePostings(next, { ...turn, session: told.session }, orderedFirst, ordered);
    // Only the first line of the explanation's reply is kept, since the new list replaces the
    // rest.
    return { ...again, message: joinReplies(told.message.split('\n')[0] ?? '', again.message) };
  };

  // Stands before the permission check, so somebody without access can still close the
  // reconciliation. A message that names a line is kept out, as its no may belong to the
  // explanation.
  if (endsWork(command, askedLine !== undefined) && !splitLineFix(typedText))
    return { message: 'Bank reconciliation imeghairiwa.', session: holding(null) };
  const refusal = missingPermissionMessage(turn, RECONCILIATION_MODULES, RECONCILIATION_TEXTS);
  if (refusal) return say(refusal);
  // The reply to a question about one line carries no number, so the number is put in front for
  // the normal parser. With `askedLine` 3, "ni luku" is parsed as "mstari 3 ni luku".
  const answer =
    askedLine && isLineExplanation(typedText) && parseBankReconLineFixCommand(`mstari ${askedLine} ${typedText}`);
  if (answer) return explain(fixLine(answer, draft, turn));
  const isGrant = isAutonomousPostGrant(command);
  // True when a command was held back for permission and this message releases it: either a grant
  // with nothing after it, or a plain yes. A grant followed by its own command runs that command
  // instead of the waiting one.
  const isLeave =
    orderedFirst !== undefined && (isGrant ? readCommandAfterGrant(typedText) === '' : readYesOrNo(command) === 'yes');
  if (isGrant || isLeave) {
    // The permission must be in the session before the order runs, which is why `allowed` is built
    // from `granted.session`.
    const granted = acknowledge(draft, turn);
    const order = isLeave ? orderedFirst : readCommandAfterGrant(typedText);
    const allowed = { ...turn, typedText: order, session: granted.session };
    // With a stored proposal the waiting order posts that list. Otherwise the order goes through
    // this function again as if typed; the draft saved by `acknowledge` has no `orderedFirst`, so
    // the waiting order isn't released twice. An empty order leaves just the acknowledgement.
    const done =
      isLeave && proposal
        ? await postMissingLines(order, draft, allowed, proposal)
        : order && (await handleBankReconciliationTurn(allowed));
    return done ? { ...done, message: joinReplies(granted.message, done.message) } : granted;
  }
  // A yes with neither a proposal nor `awaitingConfirmation` falls through, and the later branches
  // may still read it as a command.
  if (isYes(command, draft)) {
    // The yes itself names no task, so the full posting command is passed in its place, together
    // with the list that was confirmed.
    if (proposal?.areAll) return postMissingLines('ilinganisha salio', draft, turn, proposal);
    if (proposal?.areNamed) return postNamed(draft, turn, proposal);
    if (proposal)
      return proposal.isCharges ? postCharges(draft, turn, proposal) : postMissingLines(command, draft, turn, proposal);
    // The last reply asked for a go-ahead without showing exact postings, so this yes leads to a
    // list and needs another yes.
    if (draft.awaitingConfirmation) return propose(draft, turn);
  }
  if (isPostIdentifiedCommand(typedText) && hasNamed(draft)) return proposeNamed(draft, turn);
  const rate = readSupplierTopupRate(typedText, draft);
  // The rate changes the amounts, so it is stored in the draft and the postings are listed again.
  // A command waiting for permission keeps waiting.
  if (rate) return proposePostings({ ...draft, rate }, turn, orderedFirst);
  // Only the numbers of unclear lines are accepted here, so money in or out can't be set this way
  // for a line whose direction is known.
  const sides = readReconciliationSides(typedText, unclearNumbers(draft));
  const [first, ...others] = [...sides].map(([lineIndex, kind]) => ({ lineIndex, kind }));
  if (first) return explain(fixLines([first, ...others], draft, turn));
  // Needs at least two explained lines. A single one goes on to the branch further down, which
  // first rules out questions.
  const [one, ...more] = readSeveralLineFixes(typedText);
  if (one && more.length > 0) return explain(fixLines([one, ...more], draft, turn));
  // Has to come before the `saysLess` check, which would refuse the same message because of words
  // such as "isipokuwa".
  const leftOut = isPostLinesCommand(command, draft) ? readLineExceptions(typedText) : [];
  if (leftOut.length > 0) {
    const keys = numberedFindingKeys(draft).filter((_, at) => !leftOut.includes(at + 1));
    return postMissingLines(command.replace(LINE_EXCEPTIONS, ''), draft, turn, { isCharges: false, lines: keys });
  }
  const isWriting =
    isBankReconDedupeCommand(command) || isPostLinesCommand(command, draft) || isBankReconPostCommand(command);
  // Stands ahead of the cleaning and general posting branches, so a conditional command or a
  // question ends here with the draft unchanged.
  if (isWriting && saysLess(command)) return say(NOTHING_DONE, ['Onyesha mistari', 'ghairi']);
  if (isBankReconDedupeCommand(command)) return clean(draft, turn);
  if (isBankReconRerunCommand(command)) {
    try {
      // The new draft is saved only if the run succeeds. On failure the reply keeps the old one,
      // so the user can try again without losing explanations.
      const run = await runReconciliation(token, draft);
      const lines = bankReconWantsShowLines(typedText) ? [formatReviewableLines(run.draft)] : [];
      const suggestions = bankReconSuggestions(run.draft);
      return { message: joinReplies(run.report, ...lines), session: holding(run.draft), suggestions };
    } catch (error) {
      return say(parseApiError(error, 'Imeshindikana kulinganisha tena.'), ['Linganisha tena', 'ghairi']);
    }
  }
  if (isPostLinesCommand(command, draft)) return postMissingLines(command, draft, turn);
  if (command === SHOW_PROPOSAL_COMMAND) return proposePostings(draft, turn);
  if (bankReconWantsShowLines(command)) {
    // A yes to this list shows what would be posted.
    const asked = holding({ ...draft, awaitingConfirmation: true });
    return { message: formatReviewableLines(draft), session: asked, suggestions: bankReconSuggestions(draft) };
  }
  const back = readLineToRestore(typedText);
  if (back) {
    const { draft: next, message } = restoreLeftOutLine(draft, back);
    // Looked up in the restored draft `next`, not in `draft`, because the line has only just been
    // brought back there.
    const finding = POSTS_IT.test(typedText) && findNumberedFinding(next, back);
    if (finding) {
      const posted = await postMissingLines('ilinganisha salio', next, turn, {
        isCharges: false,
        lines: [findingKey(finding)],
      });
      return { ...posted, message: joinReplies(message, posted.message) };
    }
    return { message, session: holding(next), suggestions: bankReconSuggestions(next) };
  }
  // The pattern covers the whole message, so a line number followed by an explanation doesn't
  // match. "Weka mstari 1 na 4 tu" captures "1 na 4" and gives 1 and 4.
  const wanted = POSTS_SOME.exec(typedText)?.[1]?.match(/\d+/g) ?? [];
  // Numbers without a finding are dropped silently. If none is left, the message goes on to the
  // branches below.
  const some = wanted.flatMap((number) => findNumberedFinding(draft, Number(number)) ?? []);
  if (some.length > 0) {
    return postMissingLines('ilinganisha salio', draft, turn, { isCharges: false, lines: some.map(findingKey) });
  }
  // "Mstari 2 ni ya nani?" (whose is line 2?) is a question, not an explanation.
  const fix = isQuestionMessage(typedText) ? null : parseBankReconLineFixCommand(typedText);
  const line = splitLineFix(typedText);
  if (fix) {
    // One explanation can cover several lines: it is copied for each further number, and the
    // copies differ only in `lineIndex`.
    const others = (line?.others ?? []).map((lineIndex) => ({ ...fix, lineIndex }));
    return explain(fixLines([fix, ...others], draft, turn));
  }
  // A line was named but the rest couldn't be read as an explanation. `askedLine` is saved so that
  // the next message can explain it without repeating the number.
  if (line) {
    const asking = holding({ ...draft, askedLine: line.lineIndex });
    return { ...askForLineExplanation(draft, line.lineIndex), session: asking };
  }
  // Comes late because the paper words also occur in ordinary commands and line explanations,
  // which the branches above take first. The text is only analysed and summarised; this branch
  // posts nothing.
  if (isPaymentPaperCommand(typedText) || (typedText.length > LONG_TEXT && PAPER_WORDS.test(typedText))) {
    const analysis = parsePaymentPaperText(typedText);
    const hasCharge = analysis.costs.some(({ kind }) => kind === 'bank_charge');
    const suggestions = hasCharge ? ['Post bank charges', 'Ruhusa yangu'] : ['Onyesha mistari', 'Post bank charges'];
    return say(formatPaymentPaperAnalysis(analysis), suggestions);
  }
  if (isBankReconPostCommand(typedText)) return postCharges(draft, turn);
  // The menu isn't a question, so a yes to it posts nothing.
  const message = { message: menuOf(draft), suggestions: bankReconSuggestions(draft) };
  // Also clears `awaitingConfirmation` left over from an earlier reply, which would otherwise turn
  // the next yes into a request for a list.
  return { ...message, session: holding({ ...draft, ...NOTHING_ASKED }) };
}

/** Numbers of the lines whose money may have come in or gone out. */
function unclearNumbers(draft: BankReconDraft): readonly number[] {
  const unclear = new Set(draft.findings.filter(({ status }) => status === 'unclear').map(findingKey));
  // Turns keys into the numbers the user sees, which are positions plus one. If the second of
  // three numbered keys is unclear, the result is 2.
  return numberedFindingKeys(draft).flatMap((key, at) => (unclear.has(key) ? at + 1 : []));
}

/** Commands with a condition, and questions about them, must not change anything. */
function saysLess(command: string): boolean {
  return isQuestionMessage(command) || LESS.test(command);
}

/**
 * Stores the permission in the session and keeps the draft open. With many entries that exist only
 * in the books it advises removing duplicates before posting.
 */
function acknowledge(draft: BankReconDraft, { session }: Turn): AssistantTurnResult {
  const hasMany = countFindings(draft.findings, 'unmatched_system') >= MANY_UNMATCHED_ENTRIES;
  const warning =
    '\n\n⚠️ Kuna rekodi nyingi **mfumo tu** — sema **Safisha duplicate** kwanza kabla ya ENDELEA / Post bank charges.';
  // Pending charges are suggested first, and the full posting only once there are none.
  const first = hasPendingBankCharges(draft.findings) ? 'Post bank charges' : 'Ilinganisha salio';
  return {
    message: hasMany ? ACKNOWLEDGED + warning : ACKNOWLEDGED,
    // The report suggests "endelea" (continue) next.
    session: { ...session, bankReconDraft: { ...draft, offersRest: true }, autonomousPostEnabled: true },
    suggestions: hasMany ? CLEANUP_SUGGESTIONS : [first, 'Safisha duplicate', 'Onyesha mistari'],
  };
}

async function clean(draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { typedText, session, options } = turn;
  // Deleting needs the permission given in this session. Without it the draft is kept and nothing
  // is removed.
  if (!isAutonomousPostActive(turn)) {
    const message =
      'Sema kwanza **"Ruhusa yangu"** ili nifute duplicate kwenye akaunti hii ya benk (deposit/withdraw zilizorudiwa).';
    return { message, session: { ...session, bankReconDraft: draft }, suggestions: GRANT_PERMISSION_SUGGESTIONS };
  }
  const cleaned = await cleanDuplicates(options.token ?? '', draft);
  // The books are compared again only if something was deleted or the same message asks for it;
  // otherwise the old findings still hold.
  const isRerun = cleaned.hasDeleted || isBankReconRerunCommand(typedText);
  const after = isRerun ? await afterWriting(draft, turn) : { draft, tail: '' };
  const lines = bankReconWantsShowLines(typedText) ? formatReviewableLines(after.draft) : '';
  const held = { ...session, bankReconDraft: after.draft };
  return {
    message: joinReplies(...[cleaned.message, after.tail, lines].filter(Boolean)),
    session: cleaned.hasDeleted
      ? withAuditEntry(held, `${typedText} · ${draft.accountLabel}`, 'bank_reconciliation', 'executed', options)
      : held,
    suggestions: ['Linganisha tena', 'Onyesha mistari', 'Salio la QIM?'],
  };
}

/** Even if the books can't be reloaded, the reply says what was changed. */
async function afterWriting(draft: BankReconDraft, { options }: Turn) {
  try {
    const run = await runReconciliation(options.token ?? '', draft);
    // `shown` carries the keys in the order they had before the rerun, because the user may still
    // refer to lines by the numbers already seen.
    return { draft: { ...run.draft, shown: numberedFindingKeys(draft) }, tail: readReportAdvice(run.report) };
  } catch {
    return { draft, tail: '' };
  }
}

/** Once the charges are posted, "endelea" (continue) is a command and not a yes. */
function isYes(command: string, { findings }: BankReconDraft): boolean {
  // While charges are pending, a continue word still counts as a yes. Without them it is excluded
  // here and is left to the command branches.
  return (
    readYesOrNo(command) === 'yes' && (hasPendingBankCharges(findings) || !isBankReconContinueDepositsCommand(command))
  );
}

/**
 * Builds the full plan just to see if it is empty, so the answer can't differ from what
 * `proposeNamed` would list for the same findings.
 */
function hasNamed({ findings, currency }: BankReconDraft): boolean {
  return planIdentifiedPayments(findings, currency).postings.length > 0;
}

/**
 * Lists and remembers the identified payments without posting them. The stored proposal limits
 * what a later yes may post.
 */
function proposeNamed(draft: BankReconDraft, { session }: Turn): AssistantTurnResult {
  const { postings } = planIdentifiedPayments(draft.findings, draft.currency);
  return {
    message: formatProposal(postings, false, draft.currency),
    session: { ...session, bankReconDraft: { ...draft, proposal: buildProposal(postings, false) } },
    suggestions: ['ndio', 'Onyesha mistari'],
  };
}

/** Posts the listed lines that the books still lack. */
async function postNamed(draft: BankReconDraft, turn: Turn, proposal: Proposal): Promise<AssistantTurnResult> {
  const { session, options } = turn;
  const held = { ...session, bankReconDraft: draft };
  const { token = '', role, showAllModules } = options;
  // Paying an invoice needs access to the invoices module on top of the reconciliation right. One
  // invoice in the plan is enough to refuse the whole posting, so nothing is posted halfway.
  const hasInvoice = planIdentifiedPayments(draft.findings, draft.currency).postings.some(({ invoice }) => invoice);
  if (hasInvoice && !canAccessModule('invoices', role, showAllModules)) {
    return { message: INVOICE_TEXTS.refusal, session: held };
  }
  // The plan is made afresh from the findings handed to the callback and then cut down to the
  // confirmed list, so a payment identified since then isn't posted unseen.
  const posted = await postStatementLines(token ?? '', draft, (findings) =>
    limitPlanToProposal(planIdentifiedPayments(findings, draft.currency), proposal),
  );
  // A string is a message for the user in place of a posting result. The draft then stays as it
  // was before the attempt.
  if (typeof posted === 'string') return { message: posted, session: held, suggestions: bankReconSuggestions(draft) };
  const { session: next, note } = updateSessionAfterPosting(posted, { ...session, bankReconDraft: posted.draft }, turn);
  const texts = [
    ...formatPostedLines(posted.lines, draft.currency),
    ...(posted.cutOff ? ['', `⚠️ ${posted.cutOff}`] : []),
  ];
  return {
    message: joinReplies(texts.join('\n') + note, formatReviewableLines(posted.draft)),
    session: next,
    suggestions: bankReconSuggestions(posted.draft),
  };
}

/** A report doesn't say what a yes would post. So the yes first lists it. */
async function propose(draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  if (!isAutonomousPostActive(turn)) return postMissingLines('ilinganisha salio', draft, turn);
  // One kind is listed at a time: pending charges first, then identified payments, then deposits.
  // Each kind gets its own yes.
  const isCharges = hasPendingBankCharges(draft.findings);
  if (!isCharges && hasNamed(draft)) return proposeNamed(draft, turn);
  const { postings } = isCharges
    ? planCharges(draft.findings, draft.currency)
    : await createPostingPlanner('deposits', draft, turn)(draft.findings);
  // Clearing the flags matters here: with `awaitingConfirmation` still set, another yes would come
  // back to this function and find nothing again.
  if (postings.length === 0) {
    const held = { ...session, bankReconDraft: { ...draft, ...NOTHING_ASKED } };
    return { message: menuOf(draft), session: held, suggestions: bankReconSuggestions(draft) };
  }
  return {
    message: formatProposal(postings, isCharges, draft.currency),
    session: { ...session, bankReconDraft: { ...draft, proposal: buildProposal(postings, isCharges) } },
    suggestions: ['ndio', 'Onyesha mistari'],
  };
}

/** A payment that was started from a line has ended, or something else was booked in between. */
export async function continueReconciliation({ slot, outcome }: EndedDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  // The empty message means that no reconciliation was waiting for the payment.
  if (!draft) return { message: '', session };
  // Only a booked invoice payment or supplier top-up settles the line. A cancelled one, or another
  // kind of draft booked meanwhile, makes `isPaid` false, and a line still in hand goes back into
  // the review.
  const isPaid = (slot === 'invoicePaymentDraft' || slot === 'supplierTopupDraft') && outcome === 'booked';
  const isBack = draft.inHand !== undefined && !isPaid;
  const settled = isBack ? withLineBack(draft) : { ...draft, inHand: undefined, before: undefined };
  // The ledger now has what was booked, here or by a colleague.
  const next = outcome === 'cancelled' ? settled : (await afterWriting(settled, turn)).draft;
  const count = reviewableFindings(next.findings).length;
  const back = isBack ? 'Mstari wa benk umerudi kwenye ukaguzi. ' : '';
  return {
    message: `${back}Bank reconciliation inaendelea: mistari ${count} ya ukaguzi.`,
    session: { ...session, bankReconDraft: { ...next, ...NOTHING_ASKED } },
    suggestions: bankReconSuggestions(next),
  };
}
