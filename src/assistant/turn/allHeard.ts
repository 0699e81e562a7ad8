import { holdFillsOf } from '../imports/customer-expense/laterFills';
import { importIn } from '../imports/importState';
import { onlyTells } from '../imports/onlyTells';
import { askWhatWasPaid, isPayerTold, namesPayer } from '../imports/payerUnheard';
import { holdCostsOf } from '../imports/remarkHeld';
import { PAID_BY, saidOfFile } from '../imports/saidOfFile';
import { isDollarRate } from '../lists/lastRate';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readAnswer } from '../reading/readAnswer';
import { withoutBesidesLeftOut } from '../reconciliation/besidesLeftOut';
import { withoutKindAgain } from '../reconciliation/kindSaidAgain';
import { isRemark } from '../reconciliation/lineSaid';
import { SUM_UP } from '../reconciliation/reconciliationCommands';
import { isReconDraft } from '../reconciliation/reconciliationTypes';
import { holdInvoicesOf } from '../statements/linesSaid';
import { withoutWhatIsBeside } from '../uploads/besideLines';
import { matters } from '../uploads/eachClause';
import { goAheadIn, saysNoChange, staysOwed, withoutIfNeeded } from '../uploads/goAhead';
import { looksFirst } from '../uploads/looksFirst';
import { POST_ALL } from '../uploads/saysPutIn';
import { leaves } from '../uploads/sortedLines';
import { LEAST_AMOUNT } from '../uploads/spokenLine';
import { askWhatWasMeant, isOfNoLine, mayTellOfLines, OF_NO_LINE, type Unheard } from '../uploads/unheard';
import { isOnlyWorkOpen, openDrafts } from './draftSlots';
import { leavesUnknownLine } from './lineAskedAbout';
import {
  amountsOpen,
  isOfAllLines,
  leavesOutNoOpenLine,
  namesOpenLine,
  openLineToldAgain,
  pointsAtOpenLine,
} from './linesOpen';
import type { AssistantSession } from './session';
import type { AssistantTurnResult } from './turn';

const BESIDE_LINES = 'Sawa. Hiyo si mstari wa faili, kwa hiyo haibadilishi kitu.';
const NOT_YET = 'Sawa, sijaweka kitu. Ukiwa tayari, sema **Post zote**.';
const SAME_LINES = 'Sawa, hiyo haibadilishi mistari inayosubiri.';
const NO_CHANGE = `${SAME_LINES} Sema **Post zote** kuiweka.`;
const LEFT_OUT_ALREADY = '✓ Haimo kwenye zitakazowekwa, kwa hiyo haitawekwa.';

type Answer = (words: string, session: AssistantSession) => Promise<AssistantTurnResult>;

const hasOnlyLine = (session: AssistantSession) => importIn(session)?.rows.length === 1;

/** Of costs, also which lines were paid by the account that was named. */
function askOf(said: string, session: AssistantSession): string {
  const costs = importIn(session);
  return (costs && askWhatWasPaid(said, costs)) ?? askWhatWasMeant(said, hasOnlyLine(session));
}

function askAgain(said: string, order: string, session: AssistantSession): AssistantTurnResult {
  return {
    message: `${askOf(said, session)} Kabla ya hapo siweki kitu.`,
    session: { ...session, unheard: { said, order } },
    suggestions: [OF_NO_LINE, 'Ghairi'],
  };
}

/** What is asked behind it is answered all the same. */
async function askWhichToLeave(
  { order, rest }: { readonly order: string; readonly rest: string },
  session: AssistantSession,
  answer: Answer,
): Promise<AssistantTurnResult> {
  const asked = { ...session, unheard: { said: order } };
  const beside = rest ? await answer(rest, asked) : null;
  const message = [beside?.message, askWhatWasMeant(order)].filter(Boolean).join('\n\n');
  return { suggestions: [OF_NO_LINE, 'Ghairi'], ...beside, message, session: beside?.session ?? asked };
}

/** Whoever speaks of no line lets the order go on that was waiting for him to say so. */
async function withoutUnheard(session: AssistantSession, answer: Answer): Promise<AssistantTurnResult> {
  const order = session.unheard?.order;
  const settled = { ...session, unheard: null };
  return order ? answer(order, settled) : { message: 'Sawa.', session: settled, suggestions: ['Post zote'] };
}

/** What a bank's lines moved, no remark changes, and neither does what a customer still owes. */
const mayBePassedAtBank = ({ said }: Unheard) => !leaves(said) || staysOwed(said);

const namesOpenPayer = (said: string, session: AssistantSession) => {
  const costs = importIn(session);
  return costs !== null && namesPayer(said, costs);
};

/**
 * What may have to be left out of a list is never passed over, nor is who has paid some of it. Anything else is, once its user has been asked, and at once where
 * it has neither a figure nor a word of any line.
 */
const mayBePassed = (unheard: Unheard, session: AssistantSession) =>
  session.bankReconDraft !== null
    ? mayBePassedAtBank(unheard)
    : !leaves(unheard.said) &&
      !namesOpenPayer(unheard.said, session) &&
      (unheard.order !== undefined || !(matters(unheard.said) || namesOpenLine(unheard.said, session)));

/** Whoever orders it all the same reads the lines as they are, below what hasn't changed them: only the next yes books them. */
async function sumUpUnchanged(said: string, order: string, session: AssistantSession, answer: Answer) {
  const summary = await answer(order, { ...session, unheard: null, isSummaryPast: true });
  return { ...summary, message: `❔ Sijabadilisha kitu kwa "${said}".\n\n${summary.message}` };
}

/** "Kila mtu alilipa mwenyewe isipokuwa tubes" speaks of all the others. */
const SPEAKS_OF_OTHERS = /(?<!\p{L})(?:isipokuwa|kasoro|except|apart from|other than)(?!\p{L})/iu;

/**
 * Nobody has understood what was said of some lines that lie open: these wait, and the others don't. Of invoices and fuel, their
 * own lists have seen to it, unless the message went past them.
 */
function holdSpokenOf(said: string, session: AssistantSession, isLost: boolean) {
  if (SPEAKS_OF_OTHERS.test(said)) return null;
  return holdCostsOf(said, session) ?? (isLost ? (holdInvoicesOf(said, session) ?? holdFillsOf(said, session)) : null);
}

/** Whoever has allowed a reconciliation to post reads first, all the same, what a go-ahead in other words would book. */
function orderToBook({ bankReconDraft: bank, isSummaryPast }: AssistantSession): string {
  return isReconDraft(bank) && (isSummaryPast || !bank.proposal) ? SUM_UP : POST_ALL;
}

/** A remark that changes nothing takes no yes away: the costs that were summed up above it stand below it, too. */
async function tellUnchanged(session: AssistantSession, answer: Answer): Promise<AssistantTurnResult> {
  const settled = { ...session, unheard: null };
  if (importIn(session)?.awaitingBulkConfirm !== true)
    return { message: NO_CHANGE, session: settled, suggestions: ['Post zote'] };
  const summary = await answer(POST_ALL, { ...settled, isSummaryPast: true });
  return { ...summary, message: `${SAME_LINES}\n\n${summary.message}` };
}

/** "One more, we sent 3,000,000 to Mizani, add it": money that no line has, and no rate, is an order of its own. */
function isOfOtherMoney(said: string, session: AssistantSession): boolean {
  const sums = readNamedAmounts(said).flatMap(({ value }) => (value && !isDollarRate(value) ? value : []));
  const open = amountsOpen(session);
  return sums.some((sum) => sum >= LEAST_AMOUNT && !open.includes(sum)) && !namesOpenLine(said, session);
}

/**
 * "Sawa weka, Safina walikatwa 100": what is said beside the order to book is heard by itself. What nobody understands of it
 * holds back the lines that it names, and is named above the summary of the others.
 */
async function goAheadPast(
  rest: string,
  session: AssistantSession,
  answer: Answer,
): Promise<AssistantTurnResult | null> {
  if (isOfOtherMoney(rest, session)) return null;
  const before = { ...session, unheard: null };
  const told = await answer(rest, before);
  // "We sent 3,000,000 to Mizani …, add it" is an order of its own.
  if (!told.isPassedOn && openDrafts(told.session).length > openDrafts(before).length) return told;
  const isHeard = !told.isPassedOn && told.unheard === undefined && !told.navigated && isOnlyWorkOpen(told.session);
  const mayLeaveOut = leaves(rest) && !staysOwed(rest) && !leavesOutNoOpenLine(rest, session);
  if (!isHeard && (mayLeaveOut || namesOpenPayer(rest, session)) && !namesOpenLine(rest, session)) return null;
  const held = isHeard ? null : holdSpokenOf(rest, before, true);
  const from = isHeard ? told.session : (held?.session ?? before);
  const past = { ...from, unheard: null, isSummaryPast: true };
  const summary = await answer(orderToBook(past), past);
  const note = isHeard
    ? (told.message.split('\n')[0] ?? '')
    : (held?.message ?? `❔ Sijabadilisha kitu kwa "${rest}".`);
  return summary.message.startsWith(note) ? summary : { ...summary, message: `${note}\n\n${summary.message}` };
}

/** Has a bank's statement taken what was said of its lines, without summing any up? */
function isOnlyHeard({ session, isPassedOn, unheard, navigated }: AssistantTurnResult): boolean {
  const { bankReconDraft: next } = session;
  const isSummedUp = !isReconDraft(next) || (next.proposal ?? next.orderedFirst) !== undefined;
  return !isPassedOn && unheard === undefined && !navigated && !isSummedUp && isOnlyWorkOpen(session);
}

/** What the list has understood since may have cleared it up. */
function unheardAfter(words: string, before: AssistantSession, { session }: AssistantTurnResult) {
  const [slot] = openDrafts(session);
  const isChanged = slot !== undefined && session[slot] !== before[slot];
  // Who has paid all of them clears up no figure.
  const open = importIn(before);
  const onlyPays = open !== null && saidOfFile(words, open)?.every((order) => order.startsWith(PAID_BY)) === true;
  const said = before.unheard?.said ?? '';
  const now = importIn(session);
  const lacksPayer = open !== null && now !== null && namesPayer(said, open) && !isPayerTold(open, now);
  const isLeft = lacksPayer || (onlyPays && matters(said));
  return isChanged && !isLeft && mayTellOfLines(words) ? null : before.unheard;
}

/**
 * Below a file's lines, a message is understood, or remembered: the next order to book them first asks what was meant.
 * Another request that was passed on is none of it.
 */
export async function answerBelowLines(
  words: string,
  session: AssistantSession,
  ordersToBook: boolean,
  answer: Answer,
): Promise<AssistantTurnResult> {
  const { unheard } = session;
  const isBelow = isOnlyWorkOpen(session);
  const { bankReconDraft: bank } = session;
  const needed = isBelow ? withoutIfNeeded(words) : words;
  const told = isReconDraft(bank) ? withoutBesidesLeftOut(withoutKindAgain(needed, bank), bank) : needed;
  const ofLines = isBelow ? withoutWhatIsBeside(told, (clause) => namesOpenLine(clause, session)) : words;
  if (isBelow && looksFirst(words)) return { message: NOT_YET, session, suggestions: ['Post zote'] };
  if (words !== '' && ofLines === '') return { message: BESIDE_LINES, session, suggestions: ['Post zote'] };
  if (ofLines !== words) return answerBelowLines(ofLines, session, ordersToBook, answer);
  if (unheard && isBelow && isOfNoLine(words)) return withoutUnheard(session, answer);
  const unknown = leavesUnknownLine(words, session);
  if (unknown) return askWhichToLeave(unknown, session, answer);
  const ahead = isBelow ? goAheadIn(words, isOfAllLines(session), (clause) => namesOpenLine(clause, session)) : null;
  if (ahead?.rest === '') {
    // Costs are summed up once more below whatever was told with the order.
    const isPast = importIn(session) !== null && ahead.saysMore;
    return answerBelowLines(orderToBook(session), isPast ? { ...session, isSummaryPast: true } : session, true, answer);
  }
  const apart = ahead?.isApart ? await goAheadPast(ahead.rest, session, answer) : null;
  if (apart) return apart;
  if (unheard && isBelow && ordersToBook) {
    const isYes = readAnswer(words) === 'yes';
    const order = isYes ? (unheard.order ?? orderToBook({ ...session, isSummaryPast: true })) : words;
    return mayBePassed(unheard, session)
      ? sumUpUnchanged(unheard.said, order, session, answer)
      : askAgain(unheard.said, order, session);
  }
  const result = await answer(words, session);
  if (ahead && isReconDraft(bank) && !bank.proposal && isOnlyHeard(result)) {
    // "Cheque ya Fundi ni advance. Sasa post zilizobaki": the order behind it is carried out, too.
    const summary = await answer(SUM_UP, { ...result.session, unheard: null });
    return { ...summary, message: `${result.message.split('\n')[0]}\n\n${summary.message}` };
  }
  if (openDrafts(result.session).length === 0) return { ...result, session: { ...result.session, unheard: null } };
  const isLost =
    isBelow &&
    result.isPassedOn === true &&
    (ahead !== null || mayTellOfLines(words) || namesOpenPayer(words, session));
  const said = result.unheard ?? (isLost ? words : undefined);
  if (said === undefined) {
    return { ...result, session: { ...result.session, unheard: unheardAfter(words, session, result) } };
  }
  const past = ahead && (await goAheadPast(ahead.rest, session, answer));
  if (past) return past;
  if (saysNoChange(said, isOfAllLines(session), (clause) => namesOpenLine(clause, session)))
    return tellUnchanged(session, answer);
  // Whatever a customer still owes, the bank's amount stands.
  if (isReconDraft(bank) && staysOwed(said) && !pointsAtOpenLine(said, session)) {
    const summary = bank.proposal ? await answer(SUM_UP, { ...session, unheard: null }) : null;
    return summary
      ? { ...summary, message: `${SAME_LINES}\n\n${summary.message}` }
      : { message: NO_CHANGE, session, suggestions: ['Post zote'] };
  }
  const costs = importIn(session);
  if (costs && onlyTells(said, costs)) return answer(POST_ALL, { ...session, unheard: null, isSummaryPast: true });
  // "Kuna sehemu sikumaliza kujaza": the list names its gaps itself.
  if (costs && isLost && !hasOnlyLine(session) && isRemark(said) && mayBePassed({ said }, session))
    return tellUnchanged(session, answer);
  if (leavesOutNoOpenLine(said, session)) {
    return { ...result, message: LEFT_OUT_ALREADY, session: { ...session, unheard: null }, suggestions: ['Post zote'] };
  }
  const known = isLost ? openLineToldAgain(said, session) : null;
  if (known) {
    const message = `✓ ${known}: ndivyo ilivyo, hakuna cha kubadilisha.`;
    return { ...result, message, session: result.session, suggestions: ['Post zote'] };
  }
  const held = holdSpokenOf(said, result.session, isLost);
  if (held) return { ...result, ...held };
  const message = isLost ? askOf(said, session) : result.message;
  const suggestions = isLost ? [OF_NO_LINE, 'Ghairi'] : result.suggestions;
  return { ...result, message, suggestions, session: { ...result.session, unheard: { said } } };
}
