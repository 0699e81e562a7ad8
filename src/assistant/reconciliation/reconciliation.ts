/*
 * Takes what a user says to open a bank statement or about the open one, and turns it into a reply
 * and a changed session. The text is rewritten step by step into plain commands with line numbers,
 * such as "Post zote", which the lazily loaded turn code carries out. `hears` tries corrections,
 * splits and facts, and returns null for what it doesn't recognise; `answer` breaks a message into
 * parts or treats it as one. All state is in the session's `bankReconDraft`, so each step has to
 * work on the session that the step before it returned.
 */
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { isCancelText } from '@/assistant/reading/yes-no/replyWords';
import { rateSaid } from '@/assistant/reconciliation/booked-as/namedPayments';
import { dayBeside } from '@/assistant/reconciliation/line-fixes/lineDetails';
import { whySettled } from '@/assistant/reconciliation/line-fixes/lineFixes';
import { withAmountCorrected } from '@/assistant/reconciliation/line-fixes/ownSheet';
import { correctsPayment } from '@/assistant/reconciliation/line-fixes/paymentInHand';
import { leavingWord, saysWhatLineIs } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { saysSides } from '@/assistant/reconciliation/several-lines/sidesSaid';
import { sortedOf } from '@/assistant/reconciliation/several-lines/sortedLines';
import {
  isPartOf,
  type SplitTold,
  saidOfParts,
  splitTold,
  withLineSplit,
} from '@/assistant/reconciliation/several-lines/splitLine';
import { toldAtOnce } from '@/assistant/reconciliation/several-lines/toldAtOnce';
import { type ToldByFacts, toldByFacts, withDaysNamed } from '@/assistant/reconciliation/several-lines/toldByFacts';
import { toldOfLines } from '@/assistant/reconciliation/several-lines/toldOfLines';
import {
  accountsLeavingOut,
  accountsOrdered,
  withAccountMeant,
} from '@/assistant/reconciliation/which-line/accountSpokenOf';
import { withAmountsFirst } from '@/assistant/reconciliation/which-line/amountsFirst';
import { askMeantLine, lineNumbersIn, withoutSurely } from '@/assistant/reconciliation/which-line/askMeantLine';
import { withEqualsNumbered } from '@/assistant/reconciliation/which-line/equalAmounts';
import { linesByWords } from '@/assistant/reconciliation/which-line/lineFacts';
import {
  lineAskedFor,
  lineWantedBack,
  ofWaitingLines,
  withEachSentence,
  withKindSaid,
  withLineSaid,
  withOtherTruckSaid,
  withoutOwnQuestion,
} from '@/assistant/reconciliation/which-line/lineSaid';
import { asksAboutLines, spoken, withChequeNamed } from '@/assistant/reconciliation/which-line/lineWords';
import {
  cameInFor,
  fundsTold,
  otherSideTold,
  saidOtherwise,
  transferTold,
} from '@/assistant/reconciliation/which-line/movedTold';
import { toldByRecords } from '@/assistant/reconciliation/which-line/toldByRecords';
import { askWhatWasSaid, askWhichLine, type Told } from '@/assistant/reconciliation/which-line/whichLine';
import { tellByFacts, tellOf } from '@/assistant/reconciliation/whole-statement/askedOfStatement';
import { allToldAgain, withLinesOfMonth } from '@/assistant/reconciliation/whole-statement/saidOfAll';
import {
  namesOnlyAccount,
  ordersAllOfAccount,
  ordersOnlyOne,
  takesStatementUp,
} from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { isForOthers, withoutHalfNo } from '@/assistant/statements/meantForOthers';
import { DOES_NOT_KNOW, leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { asksWhatIsLeft } from '@/assistant/uploads/questions/whatIsLeft';
import { withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { withEndsNumbered, withNumbersSaid } from '@/assistant/uploads/which-line/numbersSaid';
import { withLoneUnits, withThousandsMeant } from '@/assistant/uploads/which-line/shortAmounts';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { JOINING } from '../language/commandWords';
import { anywhere } from '../language/phrases';
import { asksForRecords, hasQuestionWord } from '../language/questionTests';
import type { Conversation } from '../turn/conversation';
import type { AssistantSession } from '../turn/session';
import { type AssistantTurnResult, says, type Turn } from '../turn/turn';
import {
  asksForLacking,
  isAutonomousPostGrant,
  isBankReconciliationCommand,
  isBankReconPostCommand,
  isReconciliationCommand,
  lineFixIn,
  lineToTakeIn,
  ordersAll,
  SUM_UP,
} from './reconciliationCommands';
import { apart, findingAt, lineText } from './reconciliationReport';
import { type BankReconDraft, isReconDraft } from './reconciliationTypes';

/**
 * The tests that decide whether a text starts or continues this conversation are synchronous, so
 * they must do without this code; only the answers load it.
 */
const code = lazyCode(() => import('./reconciliationTurn'));

/** What people also say before there is a statement. */
const OF_A_STATEMENT = anywhere(
  'ilinganisha salio, linganisha salio, safisha duplicate, ruhusa yangu, post bank charge, post bank charges, ' +
    'karatasi ya malipo, mstari',
);
const HAND_OVER =
  'Pakia bank statement (Excel/PDF) hapa chini. Andika benk — mfano "Bank reconciliation NMB" au "Linganisha benk CRDB".';

/**
 * A question starts nothing. A direct command counts in either `words` or `text`, while the looser
 * phrases of OF_A_STATEMENT count only if the turn doesn't ask for records.
 */
function starts(turn: Turn): boolean {
  const { words, text } = turn;
  if (hasQuestionWord(words)) return false;
  if ([words, text].some((said) => isBankReconciliationCommand(said) || isAutonomousPostGrant(said))) return true;
  return says(turn, OF_A_STATEMENT) && !asksForRecords(turn);
}

const OTHERS = /\b(?:others?|rest|remaining|(?:ny|z)ingine|(?:zili|ili)(?:zo|yo)?baki\w*)\b/i;

/** "Ndio, post zote", below the list of them, is a yes to it. */
function isOfSummary({ words, session: { bankReconDraft: draft, isSummaryPast } }: Turn): boolean {
  const proposal = isReconDraft(draft) ? draft.proposal : undefined;
  // "The other two" are those that it leaves out.
  const isWhole = proposal?.areAll === true && !(proposal.areSome && OTHERS.test(words));
  // Below a summary of all lines, the order itself is enough. If the summary covers only a part,
  // or leaves some out and the words speak of "the rest", it takes a real yes. Once the summary is
  // past, nothing confirms it any more.
  return proposal !== undefined && !isSummaryPast && (isWhole || readAnswer(words) === 'yes');
}

/** "Mstari wa Mkuki" is known by that name. */
const LINE_OF = /\b(?:mi?stari|lines?|rows?)\s+(?:wa|ya|za|of|for|with)\s+(?!\d)/i;

/** "Mstari 1 na 3 weka, 2 subiri": only these are ordered. */
const BOOKS_THESE = new RegExp(
  wrapped`
    ^(?:mi?stari|lines?)\s+([\d\s,]+(?:(?:na|and|&)\s+\d+\s*)*)(?:tu\s+)?
    (?:i?wek[ae]|ziweke|posti?|ipost|zipost|book|ingiza)(?:\s+tu)?(?:
      [\s,]+(?:(?:na|but|lakini|ila)\s+)?(?:mstari\s+)?(?:[\d\s,]|na\s)*(?:nyingine|zingine|others?)?\s*
      (?:subiri|zisubiri|isubiri|bado|ngoja|acha|iache|ziache|wait|later|baadaye)
    )?\W*$
  `,
  'i',
);
/**
 * "Mstari 1 na 3 weka, 2 subiri" becomes "weka mstari 1 na 3 tu". The waiting part can go, because
 * "tu" (only) already leaves out the other lines.
 */
const orderedFirst = (words: string) =>
  words.replace(BOOKS_THESE, (_, numbers: string) => `weka mstari ${numbers.trim()} tu`);

/** "Ya nne ni mauzo" is about line 4, "ya umoja ni malipo ya HC-0375" about the one with that name. */
function numbered(turn: Turn): Turn {
  // The rewrites below are tried in a fixed order and the first that fits ends the method, so
  // moving one changes which meaning an ambiguous sentence gets.
  const words = orderedFirst(withLineNumbers(turn.words).replace(LINE_OF, 'ya '));
  const { bankReconDraft: draft } = turn.session;
  const isOrder =
    ordersAll(words) || (isReconDraft(draft) && (ordersAllOfAccount(words, draft) || ordersOnlyOne(words, draft)));
  // "ndio" confirms the proposal as it was listed. "Post zote" is a new order that doesn't lean on
  // a summary.
  if (isOrder) return { ...turn, words: isOfSummary(turn) ? 'ndio' : 'Post zote' };
  if (asksForLacking(words) || asksWhatIsLeft(words)) return { ...turn, words: 'Onyesha mistari' };
  const some = isReconDraft(draft) ? (lineWantedBack(words, draft) ?? lineAskedFor(words, draft)) : null;
  if (some) return { ...turn, words: some };
  // A question about lines isn't taken apart into sentences, since its parts could then be read as
  // statements that change lines.
  const each = isReconDraft(draft) && !asksAboutLines(words) ? withEachSentence(words, draft) : null;
  if (each) return { ...turn, words: each };
  // Words that already hold a line fix, a question about lines or a known command go on as they
  // are; the guesses below would only put another command in their place.
  const isNamed = !isReconDraft(draft) || lineFixIn(words) !== null || asksAboutLines(words);
  if (isNamed || isReconciliationCommand(words)) return { ...turn, words };
  // Being told that lines are right changes none of them, so the list is shown instead of a fix
  // being looked for.
  const order = SAYS_RIGHT.test(words)
    ? 'Onyesha mistari'
    : (withLineSaid(words, draft) ?? withOtherTruckSaid(words, draft));
  if (order) return { ...turn, words: order };
  if (takesStatementUp(words, draft)) return { ...turn, words: SUM_UP };
  // Where nothing fitted, the turn goes back with the words it came with, not with the numbered
  // ones.
  return namesOnlyAccount(words, draft) ? { ...turn, words: 'Onyesha mistari' } : turn;
}

/** "Post zote na uniambie kama kuna kitu kimebaki": what was booked comes with it anyway. */
const ASKS_WHAT_IS_LEFT = new RegExp(
  wrapped`
    (?<=\S)[\s,]+(?:na|halafu|alafu|kisha|and|then)\s+
    (?:(?:u?(?:ni|tu)(?:ambi|elez|julish|onyesh)\w*)|tell (?:me|us)|let (?:me|us) know|show (?:me|us))\s[^.;?]*\b\w*
    (?:baki|kosek|left|missing|remain)\w*\W*$
  `,
  'i',
);

/** "Sijui ni ya nini" asks nothing. */
const NOT_KNOWN_WHAT = new RegExp(
  String.raw`(${DOES_NOT_KNOW}|\b(?:don'?t know|not sure))(?:\s+(?:bado|ni|ya|za|wa|kwa|nini|nani|gani|what|who|whose|it'?s?|is|for|this|that|from)\b)+`,
  'gi',
);

/** "Ile laki ni ya wakala" */
function withAmountsWhole(turn: Turn): Turn {
  const { bankReconDraft: draft } = turn.session;
  // Without an open draft there are no lines, so the amounts in the text have nothing to be
  // compared with.
  const lines = isReconDraft(draft) ? draft.uploadedLines.map(spoken) : [];
  const amounts = lines.map(({ amount }) => amount);
  // The rewrites build on each other: withEqualsNumbered sees the words first, and withLoneUnits
  // gets what the other two have made of them.
  const told = isReconDraft(draft) ? withEqualsNumbered(turn.words, draft) : turn.words;
  const words = withLoneUnits(withThousandsMeant(told, lines), amounts);
  return words === turn.words ? turn : { ...turn, words };
}

/** What is said of the statement's lines, with their numbers, and what is asked where a number doesn't fit the words beside it. */
function heardAs(heard: Turn) {
  // Of the result, `said` is the turn to go on with, `told` is a question asked in place of an
  // answer, and `unheard` is a question put above the answer to `said`. Callers must look at
  // `told` and `unheard` before they use `said`.
  const said = withAccountMeant(withAmountsWhole(heard));
  const { bankReconDraft } = said.session;
  if (!isReconDraft(bankReconDraft)) return { said, told: null };
  // "Post zote na uniambie kama kuna kitu kimebaki" is cut to "Post zote", and "not sure what it
  // is for" to "not sure". Left in, those endings would make an order or a remark look like a
  // question.
  const typed = withChequeNamed(withKindSaid(withDaysNamed(said.words.replace(JOINING, ''), bankReconDraft)))
    .replace(ASKS_WHAT_IS_LEFT, '')
    .replace(NOT_KNOWN_WHAT, '$1');
  const told = withAmountsFirst(
    withLinesOfMonth(ofWaitingLines(typed, bankReconDraft), bankReconDraft),
    bankReconDraft,
  );
  // Something said of the lines as a whole is settled before single lines are looked for in the
  // same words.
  const again = allToldAgain(told, bankReconDraft);
  if (again) return { said, told: again };
  // Clauses that were understood become commands joined by "na". The others are asked about beside
  // them, or alone if there is no command at all.
  const each = toldOfLines(told, bankReconDraft);
  if (each) {
    const unheard = each.unheard.length > 0 ? askWhatWasSaid(each.unheard, bankReconDraft) : undefined;
    return each.commands.length > 0
      ? { said: { ...said, words: each.commands.join(' na ') }, told: null, unheard }
      : { said, told: unheard ?? null };
  }
  const command = toldByRecords(told, bankReconDraft);
  if (command) return { said: { ...said, words: command }, told: null };
  const plain = withLineNumbers(told);
  // The numbers are sorted so that the two ends of the list are the lowest and the highest line
  // number, whatever order the lines are stored in.
  const numbers = bankReconDraft.uploadedLines.map(({ number }) => number).sort((a, b) => a - b);
  const words = withEndsNumbered(withNumbersSaid(withoutOwnQuestion(plain, bankReconDraft), numbers), numbers);
  // The question is worked out from the words as they are before withoutSurely changes them,
  // whereas the turn goes on with the changed ones.
  return { said: { ...said, words: withoutSurely(words) }, told: askMeantLine(words, bankReconDraft) };
}

/** The next question is about its lines, too, and a yes sums up anew what it would post. */
function spokenOf(session: AssistantSession): AssistantSession {
  const { bankReconDraft: draft } = session;
  if (!isReconDraft(draft)) return session;
  const { proposal: _, orderedFirst: __, askedLine: ___, ...left } = draft;
  return { ...session, bankReconDraft: { ...left, awaitingConfirmation: true } };
}

/**
 * People speak of lines by number, but the draft remembers them by id. A number that no line has
 * is dropped without a word, so the result can be shorter than the list given.
 */
const keysOf = (numbers: readonly number[], { uploadedLines }: BankReconDraft) =>
  uploadedLines.filter(({ number }) => numbers.includes(number)).map(({ id }) => id);

/** Lines of which something was said that isn't clear are kept from being booked as they are. */
function keptBack(session: AssistantSession, lines: readonly number[]): AssistantSession {
  const { bankReconDraft: draft } = session;
  if (!isReconDraft(draft)) return session;
  // The Set keeps a line from being listed twice when it is held back again.
  const unheard = [...new Set([...(draft.unheard ?? []), ...keysOf(lines, draft)])];
  return { ...session, bankReconDraft: { ...draft, unheard } };
}

/**
 * The lines in question are taken out of the answer and held back in the session. spokenOf runs
 * first, so the summary given before the question can no longer be confirmed.
 */
const asked = ({ lines = [], ...told }: Told, before: AssistantSession): AssistantTurnResult => ({
  ...told,
  session: keptBack(spokenOf(before), lines),
});

/** "Ile 700,000 mbona kubwa hivi": whoever wonders about a line, and asks nothing, doubts it. */
const DOUBTS = /\bmbona\b(?!.*\?)/i;

/** "Mstari 6 ni nini?" waits for its answer, unless its user has only asked about the line himself. */
function withAskedKeptBack(result: AssistantTurnResult, said: string): AssistantTurnResult {
  const { bankReconDraft: draft } = result.session;
  // "Ile 700,000 mbona kubwa hivi" doubts the line, which is then held back. With a question mark
  // at the end it is a mere question and holds nothing back, unless the text also says to leave
  // the line.
  const isOnlyQuestion = (hasQuestionWord(said) || /\?\s*$/.test(said)) && !DOUBTS.test(said) && !leaves(said);
  const line = isReconDraft(draft) && !isOnlyQuestion ? draft.askedLine : undefined;
  return line === undefined ? result : { ...result, session: keptBack(result.session, [line]) };
}

/** What is said of them with their number, or answers what was asked of one, is heard. */
function withLinesHeard(turn: Turn): Turn {
  const { words, session } = turn;
  const { bankReconDraft: draft } = session;
  if (!isReconDraft(draft) || !draft.unheard) return turn;
  // An answer such as "ni mafuta" has no number, so it is taken for the line that was asked about
  // last, provided that it says what a line is.
  const answered = draft.askedLine !== undefined && saysWhatLineIs(words) ? [draft.askedLine] : [];
  const heard = keysOf([...lineNumbersIn(words), ...answered], draft);
  // A line that was heard leaves both lists in one go. An absent `putOff` stays undefined.
  const [unheard, putOff] = [draft.unheard, draft.putOff].map((keys) => keys?.filter((key) => !heard.includes(key)));
  return { ...turn, session: { ...session, bankReconDraft: { ...draft, unheard, putOff } } };
}

/** "Ulinzi na Tanganyika ziko sawa" changes nothing of these lines. */
const SAYS_RIGHT =
  /\b(?:(?:i|zi|ya)ko|ni|yote|zote|is|are|looks?|seems?)\s+(?:sawa|sahihi|vizuri|fine|right|ok|okay|correct|good)\W*$/i;

/**
 * What answerParts works through: the entries of `said` in their order, and then `order`. Without
 * `isOrder`, the last entry of `said` takes the place of the order and `order` isn't looked at.
 */
interface Parts {
  /** What is said of lines, as commands. */
  readonly said: readonly string[];
  /** Nobody knows which lines are left out by them. */
  readonly unknown: readonly string[];
  /** Beside it, all lines are ordered. */
  readonly isOrder: boolean;
  /** Only these lines are. */
  readonly order?: string;
}

/**
 * "Irudishe ya cash, ni posho ya walinzi" gives "Irudishe ya cash" and "ni posho ya walinzi". A
 * "hapana" or "no" in front is left out of the first group.
 */
const SAYS_MORE = /^(?:(?:hapana|no)[\s,]+)?(.+?)[,;]\s+((?:ni|ilikuwa|it'?s|it was)\s.+)$/i;

/**
 * Splits only where "mstari" or "line" is followed by a number and then a word. In "Rudisha mstari
 * 1, mstari 2 ndio wa kuacha" the cut falls at the comma; right after "rudisha", "restore" or
 * "back" there is none, so the verb keeps its line.
 */
const LINE_BEGINS =
  /[,;.]?\s+(?:(?:na|and|halafu|then)\s+)?(?=(?:mstari|line)\s+\d+\s+\p{L})(?<!\b(?:rudisha|restore|back)\s+)/iu;

/** "Irudishe ya cash, ni posho ya walinzi": a line comes back with what it was. */
function backWithWords({ words, session: { bankReconDraft: draft } }: Turn): Parts | null {
  const clauses = words.split(LINE_BEGINS);
  // "Rudisha mstari 1, mstari 2 ndio wa kuacha"
  if (clauses.length > 1 && clauses.some(lineToTakeIn)) return { said: clauses, unknown: [], isOrder: false };
  const [, first = '', more = ''] = SAYS_MORE.exec(words) ?? [];
  const back = isReconDraft(draft) && first ? lineWantedBack(first, draft) : null;
  const line = back && lineToTakeIn(back);
  // The second command speaks of the line that the first one brings back, so they have to stay in
  // this order.
  return back && line ? { said: [back, `mstari ${line} ${more}`], unknown: [], isOrder: false } : null;
}

/** "Weka zote, ya Fundi iache": whoever orders all lines says more of some of them. */
function partsOf(turn: Turn): Parts | null {
  const { words, session } = turn;
  const back = backWithWords(turn);
  if (back) return back;
  // Grants and complete posting commands are understood as a whole by the turn code, so they
  // aren't sorted into lines here.
  const isCommand = isAutonomousPostGrant(words) || isBankReconPostCommand(words);
  const sorted = !isCommand && isReconDraft(session.bankReconDraft) ? sortedOf(words, session.bankReconDraft) : null;
  if (sorted) {
    const { now, later, told, unknown } = sorted;
    const waiting = later.join(' na ');
    if (now === 'all') {
      return { unknown, isOrder: true, said: told, ...(waiting && { order: `weka zote isipokuwa ${waiting}` }) };
    }
    // With 1 and 2 ordered and 4 waiting, `said` ends with "mstari 4" and the word for leaving it,
    // and the order is "weka mstari 1 na 2 tu". If no line is ordered, `isOrder` is false and that
    // order is never used.
    const left = waiting ? [`mstari ${waiting} ${leavingWord(words)}`] : [];
    return { unknown, isOrder: now.length > 0, said: [...told, ...left], order: `weka mstari ${now.join(' na ')} tu` };
  }
  return null;
}

/** The lines first, then the order: one summary has all of it. */
async function answerParts(
  // What was said with the order is read before it is booked.
  { said, unknown, isOrder, order = said.length > 0 ? SUM_UP : 'Post zote' }: Parts,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const texts = unknown.map((clause) => `Sikuelewa "${clause}".`);
  // Whoever leaves out a line that nobody finds would have it booked by a yes. An amount that no line has is a remark.
  if (unknown.some((clause) => readNamedAmounts(clause).length === 0)) {
    // This returns before any command has run, so the rest of the message takes no effect either
    // until the question is cleared up.
    const { askAboutLines } = await code.load();
    const { bankReconDraft: draft } = turn.session;
    return isReconDraft(draft) ? askAboutLines(unknown.join(', '), draft, turn.session) : null;
  }
  let { session } = turn;
  // Without an order, the last command is kept for the end, because its whole reply is shown and
  // not just the first line.
  const commands = isOrder ? said : said.slice(0, -1);
  // The commands run one after another, never side by side, since each works on the draft that the
  // one before has left. Only the first line of each reply is kept. A command without an answer
  // adds no text and leaves the session as it was.
  for (const words of commands) {
    const told = await answerOne({ ...turn, words, session });
    texts.push(told?.message.split('\n')[0] ?? '');
    session = told?.session ?? session;
  }
  // When no order was spelled out, the default is a summary if something was said of lines, which
  // gives the user a look at the changes before a yes, and "Post zote" if nothing was.
  const last = isOrder ? order : (said.at(-1) ?? '');
  const ordered = await answerOne({ ...turn, words: last, session });
  return ordered && { ...ordered, message: [...texts, ordered.message].filter(Boolean).join('\n\n') };
}

const BANK_SAYS = 'Kiasi cha benki hakibadiliki, kwa hiyo mstari umebaki ulivyo.';
const ON_NO_LINE =
  'Statement haina mstari huo kati ya zinazosubiri, kwa hiyo hautawekwa. Kama umeshawekwa, bado upo kwenye vitabu: hapa haufutwi.';

/** What changes lines is answered by their commands, and of those that are as it was said, it is told how they are. */
async function answerFacts(
  { commands, asTheyAre, isOfBank, unheard }: ToldByFacts,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const asked = keysOf(asTheyAre, draft);
  // Lines confirmed as they are stop being held back here, and the unclear ones are added below.
  // In this order, a line that is in both lists stays held back.
  const left = { ...draft, unheard: draft.unheard?.filter((key) => !asked.includes(key)) };
  const texts = asTheyAre.map((number) => {
    const finding = findingAt(draft, number);
    const text = finding && lineText(finding);
    // What still waits for an answer isn't settled.
    return text ? `${text.endsWith('?') ? '❔' : '✓'} ${text}` : whySettled(draft, number);
  });
  const unknown = unheard.length > 0 ? askWhatWasSaid(unheard, draft).message : '';
  const session = keptBack({ ...turn.session, bankReconDraft: left }, unheard);
  const next = { ...turn, session };
  // What was summed up waits on for its yes.
  const again = draft.proposal?.areAll ? [SUM_UP] : [];
  // Without commands, a standing summary of all lines is given anew. Otherwise spokenOf would drop
  // the proposal, and the next yes would have nothing to confirm.
  const said = commands.length > 0 ? commands : again;
  const done = said.length > 0 ? await answerParts({ said, unknown: [], isOrder: false }, next) : null;
  const told = done ?? { message: '', session: spokenOf(session), suggestions: ['Post zote', 'Onyesha mistari'] };
  const bank = isOfBank ? [BANK_SAYS] : [];
  const message = apart(...[[...bank, ...texts].join('\n'), unknown, told.message].filter(Boolean));
  // The message is empty when no line, no question and no command came of what was said, and then
  // the user is told that no waiting line fits.
  return { ...told, message: message || ON_NO_LINE };
}

/** Each part is told by itself, and a line whose parts don't come to it waits. */
async function answerSplit(split: SplitTold, draft: BankReconDraft, turn: Turn): Promise<AssistantTurnResult | null> {
  const { line, parts, rest } = split;
  // An empty list of parts means that they don't come to the line's amount. Nothing is split then:
  // the line is held back and the user is asked for each part.
  if (parts.length === 0) {
    const finding = findingAt(draft, line.number);
    // `||` passes over a zero debit and takes the credit, so the sum shown is right for money
    // going out and for money coming in.
    const open = `Sehemu ulizosema hazifiki ${formatWithCents(line.debit || line.credit)}, kwa hiyo mstari huu unasubiri. Kila sehemu ni kiasi gani, na ya nini?`;
    const message = [open, ...(finding ? [lineText(finding)] : [])].join('\n');
    return { message, session: keptBack(spokenOf(turn.session), [line.number]), suggestions: ['Onyesha mistari'] };
  }
  // The parts become lines of their own only by the new comparison, so their numbers must be read
  // from `next`. The old draft doesn't have them.
  const next = await (await code.load()).compareAfresh(withLineSplit(draft, split), turn);
  const numbers = next.uploadedLines.flatMap(({ id, number }) => (isPartOf(line, id) ? number : []));
  const texts = saidOfParts(split, draft);
  // Texts and numbers are paired by position: with numbers 7 and 8 and a text for the first alone,
  // the only command is "mstari 7 ni …". saidOfParts therefore has to keep the order that the
  // parts have in `uploadedLines`.
  const said = texts.flatMap((text, at) => (text ? `mstari ${numbers[at]} ni ${text}` : []));
  const isOrder = rest !== '' && ordersAll(rest);
  // What nobody has seen yet is summed up before it is booked.
  const asked = isOrder ? { ...next, proposal: undefined, orderedFirst: undefined } : next;
  const told = numbers.filter((_, at) => texts[at]);
  // Parts with a text are held back before their commands run. Each command names its line, which
  // lets withLinesHeard release it; a part whose command never gets that far stays held back.
  const session = keptBack({ ...turn.session, bankReconDraft: asked }, told);
  // An order in the rest isn't run as a text of its own. It sets `isOrder`, so it comes after the
  // parts have been told.
  const before = rest && !isOrder ? [rest] : [];
  const answer = await answerParts({ said: [...before, ...said], unknown: [], isOrder }, { ...turn, session });
  // Parts of which nothing was said are shown above the answer, as they still need a word from the
  // user.
  const left = numbers.flatMap((number, at) => (texts[at] ? [] : (findingAt(next, number) ?? []))).map(lineText);
  return answer && { ...answer, message: apart(...left, answer.message) };
}

/** What is said of lines by their words, where no single one that waits is meant. */
function askWhich({ words, session: { bankReconDraft: draft } }: Turn) {
  // Anything that can be read as a question, a fix or a command has its own way, so asking which
  // line is meant is left for words that fit none of these.
  const isOther = !isReconDraft(draft) || asksAboutLines(words) || lineFixIn(words) || isReconciliationCommand(words);
  return isOther ? null : askWhichLine(words, draft);
}

/** Does the text tell what to do with the statement that lies open? */
function isOwn({ words, session }: Turn): boolean {
  const asked = session.bankReconDraft?.askedLine;
  // After a question about a line, a short reply counts as meant for the statement even without a
  // number or a command in it.
  const isAnswer = typeof asked === 'number' && saysWhatLineIs(words);
  return (
    isAnswer ||
    (isReconDraft(session.bankReconDraft) && rateSaid(words, session.bankReconDraft) !== null) ||
    saysSides(words) ||
    isCancelText(words) ||
    readAnswer(words) !== null ||
    isReconciliationCommand(words)
  );
}

/** A message that says one thing. */
async function answerOne(heard: Turn): Promise<AssistantTurnResult | null> {
  // The order of the steps decides who answers: facts asked of the statement, then questions about
  // unclear words, then the turn code, and last the start of a new statement. An earlier step ends
  // the method, so a later one never sees those words.
  const fact = tellByFacts(heard);
  if (fact) return { message: fact, session: spokenOf(heard.session), suggestions: ['Post zote', 'Onyesha mistari'] };
  const { said, told: counted, unheard } = heardAs(heard);
  if (unheard) {
    // The understood commands are answered first. The question is then put above that answer, and
    // its lines are held back in the session that the answer left, so that the commands' changes
    // aren't lost.
    const result = await answerOne(said);
    const session = result && keptBack(result.session, unheard.lines ?? []);
    return session && { ...result, message: apart(unheard.message, result.message), session };
  }
  if (counted) return asked(counted, said.session);
  const which = askWhich(numbered(said));
  if (which) return asked(which, said.session);
  const turn = withoutHalfNo(said.session.bankReconDraft ? numbered(said) : said, isOwn);
  const told = isOwn(turn) ? null : tellOf(turn);
  if (told)
    return { message: told, session: spokenOf(turn.session), suggestions: ['Onyesha mistari', 'Ilinganisha salio'] };
  // Null means that this conversation doesn't take the text, although a draft is open.
  if (turn.session.bankReconDraft && !isOwn(turn) && isForOthers(turn)) return null;
  const { handleBankReconciliationTurn, grantPosting } = await code.load();
  // Lines that the text speaks of are released before the turn code runs, so that it already
  // counts them as settled.
  const result = await handleBankReconciliationTurn(withLinesHeard(turn));
  // The words as first heard decide whether the user was only asking, since the rewritten ones may
  // no longer show it. The line to hold back is the one that the new reply asks about.
  if (result) return withAskedKeptBack(result, heard.words);
  if (!starts(turn)) return null;
  if (isAutonomousPostGrant(turn.words)) return grantPosting(turn);
  const { selcomReport } = turn.session;
  // A `selcomReport` in the session is shown again, unless the words ask for a bank reconciliation
  // outright.
  if (selcomReport && !isBankReconciliationCommand(turn.words)) return { message: selcomReport, session: turn.session };
  const suggestions = ['Bank reconciliation {account}', 'Ruhusa yangu'];
  return { message: HAND_OVER, session: turn.session, suggestions };
}

const NAMES_ALL = /\b(?:zote|yote|all|everything)\b/i;

/** One account of a file by itself, and the others behind it again. */
function withoutOthers(session: AssistantSession): AssistantSession {
  // `next` holds the other accounts of the file. Without it, an answer can only touch the account
  // in front.
  const { bankReconDraft: draft } = session;
  return isReconDraft(draft) ? { ...session, bankReconDraft: { ...draft, next: undefined } } : session;
}

/**
 * `before` has to be the session from just before withoutOthers, because that one still has the
 * other accounts. If no draft is left after the answer, the session stays as it is.
 */
function withOthers(session: AssistantSession, before: AssistantSession): AssistantSession {
  const [draft, whole] = [session.bankReconDraft, before.bankReconDraft];
  return isReconDraft(draft) && isReconDraft(whole)
    ? { ...session, bankReconDraft: { ...draft, next: whole.next } }
    : session;
}

/** A bank's statement is held against the books until they agree, or the user ends it. */
export const bankReconciliation: Conversation<unknown> = {
  slot: 'bankReconDraft',
  starts,
  continues: (_, heard) => {
    // This comes first because the tests below could claim the same words. `hears` steps back for
    // such corrections too.
    if (correctsPayment(heard.words, heard.session)) return false;
    const { said: turn, told } = heardAs(heard);
    // These are the readings that `answer` goes by, run without changing anything. A new kind of
    // sentence there needs its test here as well, or it won't count as going on with the
    // statement.
    return (
      told !== null ||
      tellByFacts(heard) !== null ||
      partsOf(turn) !== null ||
      isOwn(numbered(turn)) ||
      tellOf(turn) !== null ||
      askWhich(turn) !== null
    );
  },
  speaksOf: (_, { words, session: { bankReconDraft: draft } }) =>
    isReconDraft(draft) &&
    mayChangeLine(words) &&
    !asksAboutLines(words) &&
    linesByWords(words, draft.uploadedLines, draft).length > 0,
  async hears(_, heard) {
    const several = accountsLeavingOut(heard);
    const texts: string[] = [];
    let { session } = heard;
    // Each account is brought to the front, answered without the others, and then gets them back
    // before the next one's turn. If one can't be answered, null is returned and the sessions
    // gathered so far are dropped.
    for (const id of several) {
      const own = withAccountMeant({ ...heard, session }, id);
      const alone = { ...own, session: withoutOthers(own.session) };
      const told = (await this.hears?.(_, alone)) ?? (await this.answer(alone));
      if (!told) return null;
      texts.push(told.message.split('\n')[0] ?? '');
      session = withOthers(told.session, own.session);
    }
    if (several.length > 0) {
      // The accounts' replies are cut to their first lines, and a single summary follows for all
      // of them.
      const summary = await answerOne({ ...heard, words: SUM_UP, session });
      return summary && { ...summary, message: apart(texts.join('\n'), summary.message) };
    }
    const ordered = accountsOrdered(heard);
    if (ordered) {
      const { first, chosen, others } = ordered;
      // If the accounts A and C are ordered out of A, B and C, the summary is made with A in front
      // and only C behind it.
      const alone = { ...heard.session, bankReconDraft: { ...first, ...(chosen.length > 0 && { next: chosen }) } };
      const summary = await answerOne({ ...heard, words: SUM_UP, session: alone });
      const left = summary?.session.bankReconDraft ?? null;
      if (!summary || !isReconDraft(left)) return summary;
      // The accounts that weren't ordered go back to the end of the queue, so they come after the
      // chosen ones and aren't lost.
      const bankReconDraft = { ...left, next: [...(left.next ?? []), ...others] };
      return { ...summary, session: { ...summary.session, bankReconDraft } };
    }
    const turn = withAccountMeant(withAmountsWhole(heard));
    const { bankReconDraft: draft } = turn.session;
    if (!isReconDraft(draft) || correctsPayment(turn.words, turn.session)) return null;
    // From here on, the first reader that recognises something answers, so a reader placed earlier
    // takes the words from those below it. Booking elsewhere is tried only for a closed draft.
    const elsewhere = draft.isClosed ? await (await code.load()).bookElsewhere(turn, draft) : null;
    if (elsewhere) return elsewhere;
    const dated = await (await code.load()).dateAll(turn, draft);
    if (dated) return dated;
    const ofOther = await (await code.load()).putAccountRight(turn, draft);
    if (ofOther) return ofOther;
    const corrected = withAmountCorrected(turn.words, draft);
    if (corrected) {
      // A corrected amount can change what the line matches, so the comparison runs anew before
      // the rest of the message is answered on the new draft.
      const next = await (await code.load()).compareAfresh(corrected.draft, turn);
      const session = spokenOf({ ...turn.session, bankReconDraft: next });
      const also = corrected.rest ? await answerOne({ ...turn, words: corrected.rest, session }) : null;
      const told = also ?? { session, suggestions: ['Post zote', 'Onyesha mistari'], message: '' };
      return { ...told, message: apart(...[corrected.message, told.message].filter(Boolean)) };
    }
    const each = toldAtOnce(turn.words, draft);
    if (each.length > 0) return answerParts({ said: each, unknown: [], isOrder: false }, turn);
    const split = splitTold(turn.words, draft);
    if (split) return answerSplit(split, draft, turn);
    const told = await toldByFacts(turn, draft);
    if (told) return answerFacts(told, draft, turn);
    // `??` stops at the first reader that gives a command, so those below it aren't even called.
    const command =
      (await fundsTold(turn, draft)) ??
      (await transferTold(turn, draft)) ??
      (await otherSideTold(turn, draft)) ??
      cameInFor(turn.words, draft) ??
      saidOtherwise(turn.words, draft);
    if (!command) return null;
    const line = draft.uploadedLines.find(({ number }) => lineNumbersIn(command).includes(number));
    // A day said beside the line becomes a command of its own in front of the other. The line is
    // looked up by the number in the command; if none has it, dayBeside gets neither number nor
    // date.
    const said = [...dayBeside(turn.words, line?.number, line?.date), command];
    return said.length > 1
      ? answerParts({ said, unknown: [], isOrder: false }, turn)
      : answerOne({ ...turn, words: command });
  },
  // While a proposal stands, a no counts here just like a yes. With `inHand` set, the words must
  // be an order for all and also name them, as "zote" or "all" does.
  ordersAll: ({ words, session: { bankReconDraft: draft } }) =>
    isReconDraft(draft) &&
    // What it has just summed up is what a yes is for, whatever waits since before.
    ((draft.proposal !== undefined && readAnswer(words) !== null) ||
      (draft.inHand !== undefined && NAMES_ALL.test(words) && ordersAll(words))),
  async answer(heard) {
    const { said, told } = heardAs(heard);
    // If a question is due, no parts are looked for. answerOne gets the words as they were heard,
    // reads them again and comes to the same question by itself.
    const parts = told ? null : partsOf(said);
    return parts ? answerParts(parts, said) : answerOne(heard);
  },
  goesOn: async (ended, turn) => (await code.load()).goOnAfter(ended, turn),
};
