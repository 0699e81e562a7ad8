import { importIn } from '@/assistant/imports/importState';
import { withAccountPointedAt } from '@/assistant/imports/payers/accountPointedAt';
import { tellsOnlyWhatIs } from '@/assistant/imports/told/onlyWhatIs';
import { onlyTells } from '@/assistant/imports/unheard/onlyTells';
import { holdsCosts } from '@/assistant/imports/unheard/remarkHeld';
import { withoutReceivedFrom } from '@/assistant/imports/unheard/soAlready';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { SUM_UP } from '@/assistant/reconciliation/reconciliationCommands';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { withoutBesidesLeftOut } from '@/assistant/reconciliation/which-line/besidesLeftOut';
import { isRemark } from '@/assistant/reconciliation/which-line/lineSaid';
import { withoutKindAgain } from '@/assistant/reconciliation/whole-statement/kindSaidAgain';
import { withoutFileShown, withoutSideAgain } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { namesPaper } from '@/assistant/statements/payments/claimedPayments';
import { openStatement } from '@/assistant/statements/statementDraft';
import { isOnlyWorkOpen, openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { answerToldOfAll, showAgain } from '@/assistant/turn/what-waits/openQuestion';
import { POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import {
  type GoAhead,
  goAheadIn,
  saysNoChange,
  staysOwed,
  withoutIfNeeded,
} from '@/assistant/uploads/line-orders/goAhead';
import { looksFirst } from '@/assistant/uploads/line-orders/looksFirst';
import { withoutWhatIsBeside } from '@/assistant/uploads/line-orders/paperNotes';
import { askWhatWasMeant, isOfNoLine, mayTellOfLines, OF_NO_LINE } from '@/assistant/uploads/line-orders/unheard';
import { withoutTalk } from '@/assistant/uploads/told/talk';
import { leavesOnlySettled } from './leaveOut';
import { leavesUnknownLine } from './lineAskedAbout';
import {
  isOfAllLines,
  leavesOutNoOpenLine,
  linesOpen,
  namesOpenLine,
  openLineToldAgain,
  pointsAtOpenLine,
} from './linesOpen';
import { type Answer, changedNothing, notedAbove, orderToBook, sumUpBehind, sumUpBeside } from './orderBesideRemark';
import { askOf, hasOnlyLine, holdSpokenOf, isOfKind, mayBePassed, namesOpenPayer, unheardAfter } from './remarkUnheard';

const BESIDE_LINES = 'Sawa. Hiyo si mstari wa faili, kwa hiyo haibadilishi kitu.';
const NOT_YET = 'Sawa, sijaweka kitu. Ukiwa tayari, sema **Post zote**.';
const SAME_LINES = 'Sawa, hiyo haibadilishi mistari inayosubiri.';
const NO_CHANGE = `${SAME_LINES} Sema **Post zote** kuiweka.`;
const LEFT_OUT_ALREADY = '✓ Haimo kwenye zitakazowekwa, kwa hiyo haitawekwa.';

const BOOKS_ALL = ['Post zote'];
const CLEARS_UP = [OF_NO_LINE, 'Ghairi'];

/** A message below the lines of a file. */
interface SaidBelow {
  readonly words: string;
  readonly session: AssistantSession;
  readonly ordersToBook: boolean;
  /** The order to book them, where it stands among other things. */
  readonly ahead: GoAhead | null;
  readonly options: AssistantTurnOptions;
  readonly answer: Answer;
}

/** What nobody has understood of it. */
interface Lost extends SaidBelow {
  readonly said: string;
  /** No list has heard it at all. */
  readonly isLost: boolean;
  readonly result: AssistantTurnResult;
}

/** Null: the next step sees to it. */
type Step<Said> = (said: Said) => AssistantTurnResult | null | Promise<AssistantTurnResult | null>;

async function firstOf<Said>(steps: readonly Step<Said>[], said: Said): Promise<AssistantTurnResult | null> {
  for (const step of steps) {
    const result = await step(said);
    if (result) return result;
  }
  return null;
}

/** Whoever speaks of no line lets the order go on that was waiting for him to say so. */
async function goOnWithoutUnheard({ words, session, answer }: SaidBelow) {
  if (!session.unheard || !isOfNoLine(words)) return null;
  const { order } = session.unheard;
  const settled = { ...session, unheard: null };
  return order ? answer(order, settled) : { message: 'Sawa.', session: settled, suggestions: BOOKS_ALL };
}

/** "Ok leave that one. Which customers paid?": what is asked behind it is answered all the same. */
async function askWhichToLeave({ words, session, answer }: SaidBelow) {
  const unknown = leavesUnknownLine(words, session);
  if (!unknown) return null;
  const { order, rest } = unknown;
  const asked = { ...session, unheard: { said: order } };
  const beside = rest ? await answer(rest, asked) : null;
  const message = [beside?.message, askWhatWasMeant(order)].filter(Boolean).join('\n\n');
  return { suggestions: CLEARS_UP, ...beside, message, session: beside?.session ?? asked };
}

/** "Sawa, post hizo mpya, nitawapigia kesho": costs are summed up, and `agreesToShown` knows whether they were so above it. */
function bookAll({ session, ahead, options, answer }: SaidBelow) {
  if (ahead?.rest !== '') return null;
  const before = importIn(session) ? { ...session, isSummaryPast: true } : session;
  return answerBelowLines(createTurn(orderToBook(session), before, options), true, answer);
}

const bookBesideRemark = ({ session, ahead, answer }: SaidBelow) =>
  ahead?.isApart ? sumUpBeside(ahead.rest, session, answer) : null;

/**
 * What nobody has understood is asked about before anything is booked. Whoever orders it all the same reads the lines as they
 * are, below what hasn't changed them: only the next yes books them.
 */
async function clearUpFirst({ words, session, ordersToBook, answer }: SaidBelow) {
  const { unheard } = session;
  if (!unheard || !ordersToBook) return null;
  const isYes = readAnswer(words) === 'yes';
  const order = isYes ? (unheard.order ?? orderToBook({ ...session, isSummaryPast: true })) : words;
  const { said } = unheard;
  if (mayBePassed(unheard, session))
    return notedAbove(changedNothing(said), await answer(order, { ...session, unheard: null, isSummaryPast: true }));
  return {
    message: `${askOf(said, session)} Kabla ya hapo siweki kitu.`,
    session: { ...session, unheard: { said, order } },
    suggestions: CLEARS_UP,
  };
}

/** Before the file's own list hears it. */
const BEFORE_LIST: readonly Step<SaidBelow>[] = [
  goOnWithoutUnheard,
  askWhichToLeave,
  bookAll,
  bookBesideRemark,
  clearUpFirst,
];

/** A remark that changes nothing takes no yes away: the costs that were summed up above it stand below it, too. */
async function tellUnchanged({ session, answer }: SaidBelow): Promise<AssistantTurnResult> {
  const settled = { ...session, unheard: null };
  if (importIn(session)?.awaitingBulkConfirm !== true)
    return { message: NO_CHANGE, session: settled, suggestions: BOOKS_ALL };
  return notedAbove(SAME_LINES, await answer(POST_ALL, { ...settled, isSummaryPast: true }));
}

/** Whatever people tell beside the lines leaves what was summed up as it is, and waiting for its yes. */
export async function hearWithoutTalk(turn: Turn, hear: Answer, answer: Answer): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const costs = importIn(session);
  const said = costs ? withoutReceivedFrom(words, costs) : words;
  const told = isOnlyWorkOpen(session) ? withoutTalk(said, linesOpen(session)) : words;
  if (told === words) return null;
  if (told !== '') return hear(told, session);
  if (costs && !costs.oneByOneMode)
    return notedAbove(SAME_LINES, await answer(POST_ALL, { ...session, isSummaryPast: true }));
  const summary = costs ? null : await showAgain(turn);
  return summary ? notedAbove(SAME_LINES, summary) : { message: NO_CHANGE, session, suggestions: BOOKS_ALL };
}

/** An order that stands apart has been tried before. */
const bookPastRemark = ({ session, ahead, answer }: Lost) =>
  ahead && !ahead.isApart ? sumUpBeside(ahead.rest, session, answer) : null;

const passNoChange = (lost: Lost) => {
  const { said, session } = lost;
  const isNone = saysNoChange(said, isOfAllLines(session), (clause) => namesOpenLine(clause, session));
  return isNone ? tellUnchanged(lost) : null;
};

/** Whatever a customer still owes, the bank's amount stands. */
async function passStillOwed({ said, session, answer }: Lost) {
  const { bankReconDraft: bank } = session;
  if (!isReconDraft(bank) || !staysOwed(said) || pointsAtOpenLine(said, session)) return null;
  return bank.proposal
    ? notedAbove(SAME_LINES, await answer(SUM_UP, { ...session, unheard: null }))
    : { message: NO_CHANGE, session, suggestions: BOOKS_ALL };
}

/** What a bank's lines moved is certain: whatever else is said of them stands above the summary of what a yes books. */
async function passAtBank({ said, session, answer }: Lost) {
  const { bankReconDraft: bank } = session;
  if (!isReconDraft(bank) || !mayBePassed({ said }, session)) return null;
  return notedAbove(changedNothing(said), await answer(SUM_UP, { ...session, unheard: null }));
}

function passOnlyTold({ said, session, answer }: Lost) {
  const costs = importIn(session);
  return costs && onlyTells(said, costs) ? answer(POST_ALL, { ...session, unheard: null, isSummaryPast: true }) : null;
}

/** "Kuna sehemu sikumaliza kujaza": the list names its gaps itself. */
function passRemark(lost: Lost) {
  const { said, session, isLost } = lost;
  const isOfCosts = isLost && importIn(session) !== null && !hasOnlyLine(session);
  const isOfNone = isOfKind(said, session) || (isRemark(said) && mayBePassed({ said }, session));
  return isOfCosts && isOfNone ? tellUnchanged(lost) : null;
}

const tellLeftOut = ({ said, session, result }: Lost) =>
  leavesOutNoOpenLine(said, session) || leavesOnlySettled(said, session)
    ? { ...result, message: LEFT_OUT_ALREADY, session: { ...session, unheard: null }, suggestions: BOOKS_ALL }
    : null;

function tellKnown({ said, session, isLost, result }: Lost) {
  const known = isLost ? openLineToldAgain(said, session) : null;
  const message = `✓ ${known}: ndivyo ilivyo, hakuna cha kubadilisha.`;
  return known ? { ...result, message, suggestions: BOOKS_ALL } : null;
}

function holdItsLines({ said, isLost, result }: Lost) {
  const held = holdSpokenOf(said, result.session, isLost);
  return held && { ...result, ...held };
}

function askWhatIsMeant({ said, session, isLost, result }: Lost): AssistantTurnResult {
  const asked = isLost ? { ...result, message: askOf(said, session), suggestions: CLEARS_UP } : result;
  return { ...asked, session: { ...result.session, unheard: { said } } };
}

/** Once nobody has understood it: what changes no line is passed, and anything else holds back its lines, or is remembered. */
const OF_LOST: readonly Step<Lost>[] = [
  bookPastRemark,
  passNoChange,
  passStillOwed,
  passOnlyTold,
  passRemark,
  tellLeftOut,
  tellKnown,
  passAtBank,
  holdItsLines,
  askWhatIsMeant,
];

/** What nobody has understood. Another request that was passed on is none of it. */
function lostOf({ words, session, ahead }: SaidBelow, { unheard, isPassedOn }: AssistantTurnResult) {
  const mayBeOfLines = ahead !== null || mayTellOfLines(words) || namesOpenPayer(words, session);
  const isLost = isOnlyWorkOpen(session) && isPassedOn === true && mayBeOfLines;
  const said = unheard ?? (isLost ? words : undefined);
  return said === undefined ? null : { said, isLost };
}

/** What is left of a message without what changes no line of the file anyway, its accounts by their names. */
function saidOfLines(words: string, session: AssistantSession): string {
  const { bankReconDraft: bank } = session;
  const list = openStatement(session);
  if (list && namesPaper(words, list)) return '';
  const needed = withoutIfNeeded(importIn(session) ? withAccountPointedAt(words, session) : words);
  const told = isReconDraft(bank)
    ? withoutBesidesLeftOut(withoutKindAgain(withoutSideAgain(withoutFileShown(needed, bank), bank), bank), bank)
    : needed;
  return withoutWhatIsBeside(told, (clause) => namesOpenLine(clause, session));
}

/** "Hizi ni za T 402 DAB, zimetoka petty cash Tunduma": whatever else may lie in such words, they are said of the file. */
export async function hearOfAllLines(turn: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  const told = await answerToldOfAll(turn);
  if (!told) return null;
  if (told.stillTold) {
    const next = await hear(told.stillTold, told.session);
    return { ...next, message: [told.message, next.message].filter(Boolean).join('\n\n') };
  }
  const { unheard: said, session } = told;
  if (!said) return { ...told, session: { ...session, unheard: unheardAfter(turn.words, turn.session, told) } };
  const message = [told.message, askWhatWasMeant(said)].filter(Boolean).join('\n\n');
  return { ...told, message, session: { ...session, unheard: { said } }, suggestions: CLEARS_UP };
}

/** Below a file's lines, a message is understood, or remembered: the next order to book them first asks what was meant. */
export async function answerBelowLines(
  { words, session, options }: Turn,
  ordersToBook: boolean,
  answer: Answer,
): Promise<AssistantTurnResult> {
  const isBelow = isOnlyWorkOpen(session);
  if (isBelow && looksFirst(words)) return { message: NOT_YET, session, suggestions: BOOKS_ALL };
  const ofLines = isBelow ? saidOfLines(words, session) : words;
  if (words !== '' && ofLines === '') return { message: BESIDE_LINES, session, suggestions: BOOKS_ALL };
  if (ofLines !== words) return answerBelowLines(createTurn(ofLines, session, options), ordersToBook, answer);

  const ahead = isBelow ? goAheadIn(words, isOfAllLines(session), (clause) => namesOpenLine(clause, session)) : null;
  const below = { words, session, ordersToBook, ahead, options, answer };
  const before = isBelow ? await firstOf(BEFORE_LIST, below) : null;
  if (before) return before;

  const result = await answer(words, session);
  const summary = ahead && (await sumUpBehind(session, result, answer));
  if (summary) return summary;
  const lost = openDrafts(result.session).length > 0 ? lostOf(below, result) : null;
  if ((lost || holdsCosts(session, result.session)) && (await tellsOnlyWhatIs(createTurn(words, session, options))))
    return tellUnchanged(below);
  const told = lost && (await firstOf(OF_LOST, { ...below, ...lost, result }));
  return told ?? { ...result, session: { ...result.session, unheard: unheardAfter(words, session, result) } };
}
