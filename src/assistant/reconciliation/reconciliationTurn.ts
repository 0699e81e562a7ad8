import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo, isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { agree, postWhatIsNamed } from '@/assistant/reconciliation/answering/agreeing';
import {
  type Answering,
  type Heard,
  holding,
  NOTHING_ASKED,
  showMenu,
} from '@/assistant/reconciliation/answering/answering';
import {
  answerAboutLine,
  explainLine,
  explainSeveral,
  postAllBut,
  postSome,
  takeLineBack,
} from '@/assistant/reconciliation/answering/explaining';
import { formatPaymentPaperAnalysis, parsePaymentPaperText } from '@/assistant/reconciliation/answering/paymentPaper';
import { afterWriting, clean, compareAgain } from '@/assistant/reconciliation/answering/rerunning';
import { draftAfter, draftIn } from '@/assistant/reconciliation/line-fixes/paymentInHand';
import { postCharges, postMissingLines, sumUpAgain, wantsLines } from '@/assistant/reconciliation/posting/postMissing';
import { linesSpokenOf } from '@/assistant/reconciliation/several-lines/toldByFacts';
import { isRemark } from '@/assistant/reconciliation/which-line/lineSaid';
import { askWhatWasSaid } from '@/assistant/reconciliation/which-line/whichLine';
import { askWhereToBook } from '@/assistant/reconciliation/whole-statement/closedAccount';
import { withoutItsDays } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { askWhatWasMeant, mayTellOfLines, OF_NO_LINE } from '@/assistant/uploads/line-orders/unheard';
import { anywhere } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, EndedDraft, Turn } from '../turn/turn';
import {
  bankReconWantsShowLines,
  besideGrant,
  isAutonomousPostGrant,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
  isPaymentPaperCommand,
  lineFixIn,
  resolvePrimaryBankReconCommand,
  SUM_UP,
} from './reconciliationCommands';
import {
  apart,
  bankReconSuggestions,
  CLEAN_FIRST,
  countOf,
  findingAt,
  formatReviewableLines,
  hasPendingBankCharges,
  lineText,
  MANY_UNKNOWN,
  reviewableFindings,
} from './reconciliationReport';
import { runReconciliation } from './reconciliationRun';
import { type BankReconDraft, findingKey, isReconDraft } from './reconciliationTypes';

export { putAccountRight } from '@/assistant/reconciliation/whole-statement/accountPutRight';
export { bookElsewhere } from '@/assistant/reconciliation/whole-statement/closedAccount';
export { dateAll } from '@/assistant/reconciliation/whole-statement/dayOfAll';

export const RECONCILIATION_TEXTS = {
  signIn: 'Tafadhali ingia tena.',
  refusal: 'Huna ruhusa ya bank reconciliation.',
} as const;
export const RECONCILIATION_MODULES = ['banks', 'cash-withdraws'] as const;

const ACKNOWLEDGED =
  '✓ Nimepokea ruhusa yako — nitapendekeza na kuweka rekodi (bank charges, nk.) baada ya kukujulisha, na uthibitisho wa Face ID kwa malipo.';
const LESS = anywhere(
  "usi, sitaki, don't, dont, do not, not, sio, siyo, si, hapana, lakini, ila, isipokuwa, kasoro, except, but, without",
);
const NOTHING_DONE =
  'Sijaweka wala kufuta kitu, kwa sababu ombi lina sharti au swali. Kuacha mstari mmoja sema kwanza "mstari 3 puuza", kisha "Ilinganisha salio".';
const PAPER_WORDS = /\b(?:INV|invoice|payment|malipo|voucher)\b/i;
const NOTHING_CHANGED = 'Sawa, hiyo haibadilishi mstari wowote.';
const LONG_TEXT = 80;
/** More are rather the file than lines of it. */
const MOST_SPOKEN_OF = 3;

export function grantPosting({ session }: Turn): AssistantTurnResult {
  return { message: ACKNOWLEDGED, session: { ...session, autonomousPostEnabled: true }, suggestions: [] };
}

/** The statement, held against the books once its lines are others. */
export async function compareAfresh(draft: BankReconDraft, { options }: Turn): Promise<BankReconDraft> {
  return (await runReconciliation(options.token ?? '', draft)).draft;
}

/** Something was said of the lines, and nobody knows of which: above them, it is asked. */
export function askAboutLines(said: string, before: BankReconDraft, session: AssistantSession): AssistantTurnResult {
  const draft = { ...before, ...NOTHING_ASKED, orderedFirst: undefined };
  return {
    message: apart(askWhatWasMeant(said), formatReviewableLines(draft)),
    session: { ...session, bankReconDraft: draft },
    suggestions: [OF_NO_LINE, 'Onyesha mistari'],
    unheard: said,
  };
}

const ONLY_NO = /^\W*(?:hapana|no|nope|nah)\W*$/i;
const STAYS_OPEN = 'Sawa, sijaweka kitu, na statement bado iko wazi. Kuiacha, sema **Ghairi**.';

/** "Hapana, irudishe luku" says no to one thing, and ends nothing. */
const endWork: Answering = ({ command, askedLine, turn, draft, proposal, orderedFirst }) => {
  // Below the answer to a question, it refuses nothing of the statement.
  if (ONLY_NO.test(turn.words) && turn.session.lineAsked !== null && !(proposal ?? orderedFirst))
    return { message: STAYS_OPEN, session: holding(turn, draft), suggestions: ['Post zote', 'Ghairi'] };
  const rest = afterNo(command);
  // "Iache", below a question about a line, is said of that line.
  const isNo = isCancelText(command) || (askedLine === undefined && readAnswer(command) === 'no');
  const isEnd = isNo && (rest === '' || readAnswer(rest) === 'no') && !lineFixIn(turn.words);
  return isEnd ? { message: 'Bank reconciliation imeghairiwa.', session: holding(turn, null) } : null;
};

const refuse: Answering = ({ draft, turn }) => {
  const refusal = moneyRefusal(turn, RECONCILIATION_MODULES, RECONCILIATION_TEXTS);
  return refusal ? { message: refusal, session: holding(turn, draft) } : null;
};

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

/** "Ruhusa yangu" allows posting; what is ordered beside it, or was before it, is done at once. */
const allow: Answering = async ({ command, draft, proposal, orderedFirst, turn }) => {
  const isGrant = isAutonomousPostGrant(command);
  const beside = besideGrant(turn.words);
  const isForOrder = orderedFirst !== undefined && (isGrant ? beside === '' : readAnswer(command) === 'yes');
  if (!isGrant && !isForOrder) return null;
  const granted = acknowledge(draft, turn);
  const order = isForOrder ? orderedFirst : beside;
  const allowed = { ...turn, words: order, session: granted.session };
  const done =
    isForOrder && proposal
      ? await postMissingLines(order, draft, allowed, proposal)
      : order && (await handleBankReconciliationTurn(allowed));
  return done ? { ...done, message: apart(granted.message, done.message) } : granted;
};

/** Commands with a condition, and questions about them, write nothing. */
const refuseCondition: Answering = ({ command, draft, turn }) => {
  const isWriting = isBankReconDedupeCommand(command) || wantsLines(command, draft) || isBankReconPostCommand(command);
  return isWriting && (hasQuestionWord(command) || LESS.test(command))
    ? { message: NOTHING_DONE, session: holding(turn, draft), suggestions: ['Onyesha mistari', 'ghairi'] }
    : null;
};

const postAll: Answering = ({ command, draft, turn }) => {
  if (wantsLines(command, draft)) return postMissingLines(command, draft, turn);
  return command === SUM_UP ? sumUpAgain(draft, turn) : null;
};

const showLines: Answering = ({ command, draft, turn }) => {
  if (!bankReconWantsShowLines(command)) return null;
  // A yes to the list sums up what it would post.
  const session = holding(turn, { ...draft, awaitingConfirmation: true });
  return { message: formatReviewableLines(draft), session, suggestions: bankReconSuggestions(draft) };
};

/** A payment voucher that was pasted */
const readPaper: Answering = ({ draft, turn }) => {
  const { words } = turn;
  if (!isPaymentPaperCommand(words) && !(words.length > LONG_TEXT && PAPER_WORDS.test(words))) return null;
  const analysis = parsePaymentPaperText(words);
  const hasCharge = analysis.costs.some(({ kind }) => kind === 'bank_charge');
  return {
    message: formatPaymentPaperAnalysis(analysis),
    session: holding(turn, draft),
    suggestions: hasCharge ? ['Post bank charges', 'Ruhusa yangu'] : ['Onyesha mistari', 'Post bank charges'],
  };
};

const postOnlyCharges: Answering = ({ draft, turn }) =>
  isBankReconPostCommand(turn.words) ? postCharges(draft, turn) : null;

/** "Mishahara usiguse", where no line has that name: with the next order it would be booked. Only lines that are named wait. */
const askWhichLine: Answering = async ({ draft, turn, proposal, orderedFirst }) => {
  if (!mayTellOfLines(turn.words) || !draft.findings.some(({ bankLine }) => bankLine)) return null;
  const lines = await linesSpokenOf(turn, draft);
  // "Usd acc", "benki imetuma kwa Kifaransa leo": neither a figure nor what shall be left out.
  if (lines.length === 0 && isRemark(withoutItsDays(turn.words, draft))) {
    // What was summed up above the remark still waits for its yes.
    const isSummedUp = (orderedFirst ?? proposal?.areAll) !== undefined;
    const ordered = proposal?.areSome ? proposal : undefined;
    const again = isSummedUp ? await sumUpAgain(draft, turn, orderedFirst, ordered) : null;
    if (again) return { ...again, message: apart(NOTHING_CHANGED, again.message) };
    const message = `${NOTHING_CHANGED} Sema **Post zote** kuiweka.`;
    return { message, session: holding(turn, draft), suggestions: ['Post zote', 'Onyesha mistari'] };
  }
  if (lines.length === 0 || lines.length > MOST_SPOKEN_OF) return askAboutLines(turn.words, draft, turn.session);
  const keys = lines.flatMap((line) => findingAt(draft, line) ?? []).map(findingKey);
  const unheard = [...new Set([...(draft.unheard ?? []), ...keys])];
  const { message, suggestions } = askWhatWasSaid(lines, draft);
  return { message, suggestions, session: holding(turn, { ...draft, unheard }) };
};

/** The first that understands a message answers it: whoever ends or allows something is heard before any order. */
const ANSWERING: readonly Answering[] = [
  endWork,
  refuse,
  askWhereToBook,
  answerAboutLine,
  allow,
  agree,
  postWhatIsNamed,
  explainSeveral,
  postAllBut,
  refuseCondition,
  clean,
  compareAgain,
  postAll,
  showLines,
  takeLineBack,
  postSome,
  explainLine,
  readPaper,
  postOnlyCharges,
  askWhichLine,
];

/** Answers every message while a reconciliation is open. */
export async function handleBankReconciliationTurn(turn: Turn): Promise<AssistantTurnResult | null> {
  const open = draftIn(turn.session);
  if (!open) return null;
  const { proposal, askedLine, orderedFirst, ...draft } = open;
  const command = resolvePrimaryBankReconCommand(turn.words);
  const heard: Heard = { turn, command, draft, proposal, askedLine, orderedFirst };
  for (const answer of ANSWERING) {
    const told = await answer(heard);
    if (told) return told;
  }
  // Whoever agrees to nothing that was asked wants the lines in the books.
  return readAnswer(command) === 'yes' ? sumUpAgain(draft, turn) : showMenu(draft, turn);
}

/** A payment that was started from a line has ended, or something else was booked meanwhile. */
export async function goOnAfter(ended: EndedDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const draft = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : null;
  const settled = draftAfter(ended, session);
  if (!draft || !settled) return { message: '', session };
  const { inHand } = draft;
  const isExplained = inHand !== undefined && settled.said[inHand]?.kind === 'pays';
  // What was booked, here or by somebody else, is in the ledger now.
  const isRead = isExplained || ended.outcome !== 'cancelled';
  const next = isRead ? (await afterWriting(settled, turn)).draft : settled;
  const suggestions = bankReconSuggestions(next);
  const left = { ...session, bankReconDraft: { ...next, ...NOTHING_ASKED } };
  // The statement's costs of trucks have a list of their own.
  if (ended.slot === 'expenseImport') return { message: formatReviewableLines(next), session: left, suggestions };
  const open = inHand && next.findings.find((finding) => findingKey(finding) === inHand);
  const back = open ? `Mstari wa benk umerudi kwenye ukaguzi${isExplained ? `:\n${lineText(open)}\n` : '. '}` : '';
  return {
    message: `${back}Bank reconciliation inaendelea: mistari ${reviewableFindings(next.findings).length} ya ukaguzi.`,
    session: left,
    suggestions,
  };
}
