import { formatWithCents } from '@/core/money/moneyText';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { isQuestionMessage } from '../language/questionChecks';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isCancelText } from '../reading/replyWords';
import { isUnrelatedRequest, removeNoBeforeCommand } from '../statements/invoiceListReplies';
import type { FileConversation } from '../turn/conversation';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { answerFromFile } from '../uploads/fileQuestions';
import { replaceOrdinalsByLineNumbers } from '../uploads/lineOrdinals';
import { EXCLUSION_WORDS, isLineExplanation } from './lineFixes';
import { isLineQuestion } from './lineWords';
import { readSupplierTopupRate } from './paymentPurposes';
import {
  isAutonomousPostGrant,
  isMissingLinesQuestion,
  isPostAllMissingCommand,
  isReconciliationFollowUp,
  readLineToRestore,
  SHOW_PROPOSAL_COMMAND,
  splitLineFix,
} from './reconciliationCommands';
import { mentionsReconciliationSide } from './reconciliationSides';
import { isReconciliationStart } from './reconciliationStart';
import { type BankReconLine, isReconDraft } from './reconciliationTypes';
import {
  askWhichLine,
  findUnknownException,
  isOnlyAccountName,
  isReturnToStatement,
  readExcludeChargesCommand,
  readLineQuestion,
  readPartialPostCommand,
  readRestoreCommand,
  replaceNameByLineNumber,
} from './statementLineCommands';
import { closingBalanceFromUpload } from './statementRows';

const code = lazyCode(() => import('./reconciliationTurn'));

const HAND_OVER =
  'Pakia bank statement (Excel/PDF) hapa chini. Andika benk — mfano "Bank reconciliation NMB" au "Linganisha benk CRDB".';

/** Answers a question about the open statement. Null if it's about something else. */
function tellOf({ typedText, session: { bankReconDraft: draft } }: Turn): string | null {
  if (!isReconDraft(draft)) return null;
  const { uploadedLines, findings, accountLabel, currency } = draft;
  const open = new Map(findings.map((finding) => [finding.bankLine?.id, finding]));
  const nameOf = ({ id, narration }: BankReconLine) => {
    const [first, ...others] = open.get(id)?.invoices ?? [];
    return first ? `${first.party} · ${[first, ...others].map(({ number }) => number).join(', ')}` : narration;
  };
  const closing = closingBalanceFromUpload(uploadedLines);
  return answerFromFile(typedText, {
    title: `statement ya ${accountLabel}`,
    // Nothing else was discussed since.
    isSpokenOf: draft.awaitingConfirmation,
    entries: uploadedLines.map((line) => ({
      ...{ name: nameOf(line), day: line.date, amount: line.credit - line.debit, currency },
      isInBooks: !open.has(line.id),
    })),
    ...(closing !== null && { closing: `${currency} ${formatWithCents(closing)}` }),
  });
}

/** "Ndio, post zote" (yes, post all) confirms the list above it. */
function isOfSummary({ typedText, session: { bankReconDraft: draft, isSummaryPast } }: Turn): boolean {
  const proposal = isReconDraft(draft) ? draft.proposal : undefined;
  const isWhole = proposal?.areAll === true && !proposal.areSome;
  return proposal !== undefined && !isSummaryPast && (isWhole || readYesOrNo(typedText) === 'yes');
}

/** "Mstari wa Mkuki" (the Mkuki line) names a line by a word in its text. */
const LINE_OF = /\b(?:mi?stari|lines?|rows?)\s+(?:wa|ya|za|of|for|with)\s+(?!\d)/i;

/**
 * Rewrites a message with line numbers. "Ya nne ni mauzo" (the fourth is a sale) is about line 4, "ya umoja ni malipo"
 * (the Umoja one is a payment) about the line with this name.
 */
function numbered(turn: Turn): Turn {
  const words = replaceOrdinalsByLineNumbers(turn.typedText).replace(LINE_OF, 'ya ');
  const { bankReconDraft: draft } = turn.session;
  if (isPostAllMissingCommand(words)) return { ...turn, typedText: isOfSummary(turn) ? 'ndio' : 'Post zote' };
  if (isMissingLinesQuestion(words)) return { ...turn, typedText: 'Onyesha mistari' };
  const some = isReconDraft(draft)
    ? (readExcludeChargesCommand(words, draft) ??
      readRestoreCommand(words, draft) ??
      readPartialPostCommand(words, draft) ??
      readLineQuestion(words, draft))
    : null;
  if (some) return { ...turn, typedText: some };
  const isNamed = !isReconDraft(draft) || splitLineFix(words) !== null || isLineQuestion(words);
  if (isNamed || isReconciliationFollowUp(words)) return { ...turn, typedText: words };
  const order = SAYS_RIGHT.test(words) ? 'Onyesha mistari' : replaceNameByLineNumber(words, draft);
  if (order) return { ...turn, typedText: order };
  if (isReturnToStatement(words, draft)) return { ...turn, typedText: SHOW_PROPOSAL_COMMAND };
  return isOnlyAccountName(words, draft) ? { ...turn, typedText: 'Onyesha mistari' } : turn;
}

/** The next question is about the statement, too, and a yes lists again what would be posted. */
function spokenOf(session: AssistantSession): AssistantSession {
  const { bankReconDraft: draft } = session;
  if (!isReconDraft(draft)) return session;
  const { proposal: _, orderedFirst: __, askedLine: ___, ...left } = draft;
  return { ...session, bankReconDraft: { ...left, awaitingConfirmation: true } };
}

/** "Ulinzi ziko sawa" (security is right) changes nothing about this line. */
const SAYS_RIGHT =
  /\b(?:(?:i|zi|ya)ko|ni|yote|zote|is|are|looks?|seems?)\s+(?:sawa|sahihi|vizuri|fine|right|ok|okay|correct|good)\W*$/i;
const UPI = 'Mstari upi uachwe? Sema mfano "weka zote isipokuwa 2".';
const CLAUSES = /[,.;!]+\s+|\s+(?:and|na|then|kisha)\s+(?=\S*(?:post|book|enter|wek|ingiz|rekod))/i;

interface Parts {
  /** What the message says about lines, as commands. */
  readonly said: readonly string[];
  /** Parts of the message about lines that can't be found. */
  readonly unknown: readonly string[];
  /** True if the message also orders all lines to be posted. */
  readonly isOrder: boolean;
}

const SAYS_MORE = /^(?:(?:hapana|no)[\s,]+)?(.+?)[,;]\s+((?:ni|ilikuwa|it'?s|it was)\s.+)$/i;

/** "Irudishe ya cash, ni posho" (bring back the cash one, it's an allowance) restores a line and explains it. */
function backWithWords({ typedText, session: { bankReconDraft: draft } }: Turn): Parts | null {
  const [, first = '', more = ''] = SAYS_MORE.exec(typedText) ?? [];
  const back = isReconDraft(draft) && first ? readRestoreCommand(first, draft) : null;
  const line = back && readLineToRestore(back);
  return back && line ? { said: [back, `mstari ${line} ${more}`], unknown: [], isOrder: false } : null;
}

/** "Weka zote, ya Fundi iache" (post all, leave out the Fundi one) is about all lines and about one of them. */
function partsOf(turn: Turn): Parts | null {
  const { typedText, session } = turn;
  const back = backWithWords(turn);
  if (back) return back;
  const exception = isReconDraft(session.bankReconDraft) && findUnknownException(typedText, session.bankReconDraft);
  if (exception) return { said: [], unknown: [exception], isOrder: true };
  const clauses = typedText.split(CLAUSES).filter((clause) => clause.trim());
  const others = clauses.filter((clause) => !isPostAllMissingCommand(clause));
  const isOrder = others.length < clauses.length && others.length > 0 && !isPostAllMissingCommand(typedText);
  if (!isOrder || !isReconDraft(session.bankReconDraft) || isQuestionMessage(typedText)) return null;
  const told = others
    .filter((clause) => !SAYS_RIGHT.test(clause))
    .map((clause) => ({ clause, command: numbered({ ...turn, typedText: clause }).typedText }));
  const isOfLine = ({ command }: (typeof told)[number]) => splitLineFix(command) !== null;
  return {
    isOrder: true,
    said: told.filter(isOfLine).map(({ command }) => command),
    unknown: told.filter((each) => !isOfLine(each) && EXCLUSION_WORDS.test(each.clause)).map(({ clause }) => clause),
  };
}

/** Applies what is said about single lines first, so that one summary shows everything. */
async function answerParts({ said, unknown, isOrder }: Parts, turn: Turn): Promise<AssistantTurnResult | null> {
  const texts = unknown.map((clause) => `Sikupata mstari unaosubiri kwa maneno "${clause}".`);
  // A yes would post a line that should be left out but can't be found. So the user is asked first. An amount that no
  // line has is only a remark.
  if (unknown.some((clause) => readMentionedAmounts(clause).length === 0)) {
    const asked = await bankReconciliationConversation.answer({ ...turn, typedText: 'Onyesha mistari' });
    return asked && { ...asked, message: [...texts, UPI, asked.message].join('\n\n') };
  }
  let { session } = turn;
  let suggestions: AssistantTurnResult['suggestions'];
  for (const words of said) {
    const told = await bankReconciliationConversation.answer({ ...turn, typedText: words, session });
    texts.push(told?.message.split('\n')[0] ?? '');
    session = told?.session ?? session;
    suggestions = told?.suggestions;
  }
  if (!isOrder) return { message: texts.filter(Boolean).join('\n'), session, suggestions };
  const ordered = await bankReconciliationConversation.answer({ ...turn, typedText: 'Post zote', session });
  return ordered && { ...ordered, message: [...texts, ordered.message].filter(Boolean).join('\n\n') };
}

/** Asks which line is meant, if the words don't fit exactly one open line. */
function askWhich({ typedText, session: { bankReconDraft: draft } }: Turn) {
  const isOther =
    !isReconDraft(draft) || isLineQuestion(typedText) || splitLineFix(typedText) || isReconciliationFollowUp(typedText);
  return isOther ? null : askWhichLine(typedText, draft);
}

function isOwn({ typedText, session }: Turn): boolean {
  const asked = session.bankReconDraft?.askedLine;
  const isAnswer = typeof asked === 'number' && isLineExplanation(typedText);
  return (
    isAnswer ||
    (isReconDraft(session.bankReconDraft) && readSupplierTopupRate(typedText, session.bankReconDraft) !== null) ||
    mentionsReconciliationSide(typedText) ||
    isCancelText(typedText) ||
    readYesOrNo(typedText) !== null ||
    isReconciliationFollowUp(typedText)
  );
}

const NAMES_ALL = /\b(?:zote|yote|all|everything)\b/i;

export const bankReconciliationConversation: FileConversation = {
  belongsToDraft: (_, turn) =>
    partsOf(turn) !== null || isOwn(numbered(turn)) || tellOf(turn) !== null || askWhich(turn) !== null,
  isCommandForAll: ({ typedText, session: { bankReconDraft: draft } }) =>
    isReconDraft(draft) &&
    // A yes or no right after a summary is about this summary.
    ((draft.proposal !== undefined && readYesOrNo(typedText) !== null) ||
      (draft.inHand !== undefined && NAMES_ALL.test(typedText) && isPostAllMissingCommand(typedText))),
  async answer(said) {
    const parts = partsOf(said);
    if (parts) return answerParts(parts, said);
    const which = askWhich(numbered(said));
    if (which) return { ...which, session: said.session };
    const turn = removeNoBeforeCommand(said.session.bankReconDraft ? numbered(said) : said, isOwn);
    const told = isOwn(turn) ? null : tellOf(turn);
    if (told)
      return { message: told, session: spokenOf(turn.session), suggestions: ['Onyesha mistari', 'Ilinganisha salio'] };
    if (turn.session.bankReconDraft && !isOwn(turn) && isUnrelatedRequest(turn)) return null;
    const { handleBankReconciliationTurn, grantPosting } = await code.load();
    const result = await handleBankReconciliationTurn(turn);
    if (result || !isReconciliationStart(turn)) return result;
    if (isAutonomousPostGrant(turn.typedText)) return grantPosting(turn);
    const suggestions = ['Bank reconciliation NMB', 'Ruhusa yangu', 'Benk statement CRDB'];
    return { message: HAND_OVER, session: turn.session, suggestions };
  },
  goesOn: async (ended, turn) => (await code.load()).continueReconciliation(ended, turn),
};
