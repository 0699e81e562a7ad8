import { asPaymentOfOwed } from '@/assistant/imports/debts/owedCostPaid';
import { agreesToShown, changedByOrder } from '@/assistant/imports/unheard/agreesToShown';
import { withMonthNamed } from '@/assistant/language/periods/namedMonths';
import { changesAmount } from '@/assistant/money/draft-changes/corrections';
import { answerOtherKind } from '@/assistant/money/orders/orderInMessages';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { askedOfDraft, invoicesIn } from '@/assistant/money/pointed-at/askedOfDraft';
import { withPointedOut } from '@/assistant/money/pointed-at/pointedOut';
import { withNumbersOfOpen, withRecordsDictated } from '@/assistant/money/pointed-at/recordsDictated';
import { spokenOfInOrder } from '@/assistant/money/pointed-at/spokenOfInOrder';
import { ordersCostBeside } from '@/assistant/money/several-orders/costBeside';
import { layBehind } from '@/assistant/money/several-orders/laidBehind';
import { payInvoicesNamed, payTogether } from '@/assistant/money/several-orders/paidTogether';
import { asPlainYes, type SaidOfLater, saidOfLater } from '@/assistant/money/several-orders/saidOfLater';
import { beginsOrder, ordersIn } from '@/assistant/money/several-orders/severalOrders';
import { orderWantedFirst } from '@/assistant/money/several-orders/wantedFirst';
import { pastedSlipsIn } from '@/assistant/money/slips/on-papers/pastedSlip';
import { asksOnlyOfPaid } from '@/assistant/money/talk/changes-nothing/tellOfPaid';
import {
  withoutCanYou,
  withoutThanks,
  withoutThanksBut,
  withoutWellThen,
} from '@/assistant/reading/left-out/withoutPoliteness';
import { withCommonWordsSpelt } from '@/assistant/reading/spelling/commonWords';
import { withDaysAsRead } from '@/assistant/reading/spelling/typedDays';
import { withoutSmileys } from '@/assistant/reading/spelling/withoutSmileys';
import { withHasteSpelt } from '@/assistant/reading/spelling/writtenForms';
import { asksIfRight } from '@/assistant/reading/yes-no/asksIfRight';
import { doesOtherwise, readAnswer, readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { afterNo } from '@/assistant/reading/yes-no/replyWords';
import { withPlanBelow } from '@/assistant/reconciliation/answering/planBelow';
import { asBankWrote } from '@/assistant/reconciliation/line-fixes/asBankWrote';
import { apart } from '@/assistant/reconciliation/reconciliationReport';
import { withInvoiceOnStatement } from '@/assistant/reconciliation/whole-statement/invoiceOnStatement';
import { withoutNameOfStatement } from '@/assistant/reconciliation/whole-statement/nameOfStatement';
import { stripAnnouncement } from '@/assistant/requests/action-rules/confirmationRules';
import {
  rowsPointedAt,
  withItsNumber,
  withLineNamed,
  withPlaceNamed,
  withRecordNamed,
} from '@/assistant/requests/rows-shown/rowNamed';
import { HEARD, onlyThanks } from '@/assistant/requests/small-talk/remarks';
import { listPassedBy, withListPassedBy } from '@/assistant/requests/spoken-of/listPassedBy';
import { withQuestionMeant } from '@/assistant/requests/spoken-of/oneAskedBeside';
import { asksForPayments } from '@/assistant/statements/payments/paidByCustomer';
import { answerBelowLines, hearOfAllLines, hearWithoutTalk } from '@/assistant/turn/open-file/answerBelowLines';
import { hearAskedBesideTold } from '@/assistant/turn/open-file/askedBesideTold';
import { answerAskedBelowFile, hearAskedApart } from '@/assistant/turn/open-file/askedOfFile';
import { ordersAsSummedUp, summedUpAfter, withAllOrdered } from '@/assistant/turn/open-file/lastSummary';
import { leaveOut, leaveOutAndPost } from '@/assistant/turn/open-file/leaveOut';
import { lineAskedAbout, withLineAsked } from '@/assistant/turn/open-file/lineAskedAbout';
import { withOpenLinesNumbered } from '@/assistant/turn/open-file/linesOpen';
import {
  answerOrderOfItsOwn,
  answerPaymentOfItsOwn,
  hearOrderApart,
  orderBesideFile,
  payDebtBesideFile,
} from '@/assistant/turn/open-file/orderBesideFile';
import { notedAbove, sumUpPayerFirst } from '@/assistant/turn/open-file/orderBesideRemark';
import { hearPayerApart } from '@/assistant/turn/open-file/payerApart';
import { hearAnswerFirst } from '@/assistant/turn/what-waits/answerThenAsked';
import { tellPassedBy, withLaidAside } from '@/assistant/turn/what-waits/laidAside';
import { asOfferedTruck } from '@/assistant/turn/what-waits/offeredTruck';
import {
  answerOpenQuestion,
  answerSpokenOf,
  answerTold,
  asksBeside,
  asksForBalance,
  bringSummaryBack,
  letWorkGoOn,
  showAgain,
} from '@/assistant/turn/what-waits/openQuestion';
import { answerBesideOthers } from '@/assistant/turn/what-waits/saidOfOthers';
import { answerSeveral, goOnWith } from '@/assistant/turn/what-waits/severalRequests';
import { type AnswerKept, answerTogether } from '@/assistant/turn/what-waits/summedUpTogether';
import { closedDraftNote, closing, withPreviewKept } from '@/assistant/turn/what-waits/waitingAnswers';
import { withAnswersNamed } from '@/assistant/turn/what-waits/yesToQuestion';
import { withoutReasonOfLine } from '@/assistant/uploads/line-orders/reasonOfLine';
import { announcementIn } from '@/assistant/uploads/said-beside/announcedFile';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { shareFinishedFile } from '@/reports/sharing/nativeShareSheet';
import { recordFailedTurn, recordTurn } from '../audit/turnOutcome';
import { asksToHandOut } from '../exports/handOutRequest';
import { onlyTells } from '../exports/useOfFile';
import { isConfirm, isPutIn } from '../imports/importWords';
import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { asOrderOfList } from '../language/spelling';
import { withLetteredPlates, withWholePlates } from '../lists/wholePlates';
import {
  isAutonomousPostGrant,
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
} from '../reconciliation/reconciliationCommands';
import { readMessage } from '../requests/readMessage';
import { passedOnIfAstray } from '../requests/taught/astray';
import { speaksOfPosting } from '../statements/postRequest';
import { openStatement } from '../statements/statementDraft';
import { invoiceOfHeldPaper } from '../uploads/invoiceRunner';
import { chipsBelow } from './chipsBelow';
import {
  afterReply,
  besideDrafts,
  describeActiveAssistantDraft,
  isAnythingOpen,
  isOnlyWorkOpen,
  openDraft,
  openDrafts,
  workBehind,
} from './draftSlots';
import { handOutAfter, withAnswerAtHand, withOlderAtHand } from './handOut';
import { askOfOpen, isNoOrder, isToldOfOpen } from './saidOfOpen';
import type { AssistantSession, LaterRequest } from './session';
import { spokenOfAfter } from './spokenOf';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from './turn';
import { moneyStages, slips, type TurnStage, turnStages } from './turnStages';

/** What has checks and reconciliations write to the books, without a "ndio" after it. */
const POSTS =
  /\b(?:posti?|chapisha|ruhusa|tume ?kubaliana|ame ?kubali\w*|safisha|i?linganisha|weka (?:zote|yote|kila|hizi|zisizokuwa|deposits?|withdraws?))\b/i;

/** What an open reconciliation writes, in words of its own. */
const RECONCILES = [
  isAutonomousPostGrant,
  isBankReconAutoPostCommand,
  isBankReconContinueDepositsCommand,
  isBankReconDedupeCommand,
  isBankReconPostCommand,
];

/** One message with what the talk holds so far; the reply brings the session for the next. */
export async function runAssistantTurn(
  typed: string,
  session: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  try {
    const heard = withNumbersOfOpen(
      await withRecordsDictated(
        withDaysAsRead(withHasteSpelt(withCommonWordsSpelt(withoutSmileys(typed)))),
        options.token,
      ),
      session,
    );
    const ordered = withAllOrdered(asPlainYes(heard, session), session);
    const meant = withLineAsked(asOfferedTruck(ordered, session), session);
    const words = asBankWrote(meant, session);
    const turn = createTurn(words, session, options);
    const ofLater = (await asksForBalance(turn)) ? null : await saidOfLater(session.laterRequests, turn);
    const later = session.laterRequests.filter((request) => !(ofLater?.isOut && ofLater.requests.includes(request)));
    const said = ofLater?.isOpenOut ? 'ghairi' : ofLater ? (ofLater.isOfAll ? ofLater.said : '') : words;
    const alone = { ...session, laterRequests: [], areLaterSummedUp: false };
    const hear = (order: string, now: AssistantSession) => hearMessage(createTurn(order, now, options));
    const first = withLastOrder(session, await withPlanBelow(said, alone, await hear(said, alone), hear));
    const summedUp = session.areLaterSummedUp ? later.filter(({ kept }) => kept) : [];
    const ofOthers = ofLater?.isOut === false ? ofLater : null;
    const reply = {
      before: session,
      words: ofLater ? (ofOthers?.said ?? '') : words,
      spokenOf: ofOthers?.requests ?? [],
    };
    const together =
      summedUp.length > 0 ? await answerTogether({ ...reply, first, later: summedUp }, answerKept(options)) : null;
    const next = await goOnWith(
      together ? later.filter((request) => !summedUp.includes(request)) : later,
      heard,
      together ? withLastOrder(first.session, together) : first,
      answerEach(options),
    );
    const isHeard = together !== null && reply.spokenOf.length > 0;
    const answered =
      ofLater && !ofLater.isOpenOut && !isHeard
        ? { ...next, message: `${tellOfLater(ofLater)}\n\n${next.message}` }
        : next;
    const replied = withLaidAside(words, afterReply(session, answered.session, answered.suggestions));
    const lastAsked = await spokenOfInOrder(turn, answered.ended?.draft);
    const listAbove = await listPassedBy(turn, replied.conversationMemory);
    const after = {
      ...replied,
      summedUp: summedUpAfter(words, session, replied),
      spokenOf: spokenOfAfter(session, replied, words, answered),
      conversationMemory: lastAsked
        ? { ...replied.conversationMemory, lastAsked, lastActionKind: undefined }
        : { ...replied.conversationMemory, lastAsked: listAbove ?? replied.conversationMemory.lastAsked },
    };
    const behind = besideWork(session, answered);
    // A draft that waits behind another answer comes back with a tap.
    const comesBack = after.isSummaryPast && !after.unheard && !options.isOverheard;
    const chips = await chipsBelow(answered, after, options.token);
    const suggestions = comesBack ? ['ndio', ...chips] : chips;
    const asksYes = answered.suggestions?.some((chip) => readAnswer(chip) === 'yes') === true;
    const waits = behind
      ? `${behind} bado iko wazi${comesBack ? ': andika ndio kuona muhtasari' : ''}.`
      : tellPassedBy(session, after, asksYes);
    const message = waits ? `${answered.message}\n\n(${waits})` : answered.message;
    const pointsTo = { announced: announcementIn(words), lineAsked: lineAskedAbout(words, after) };
    const told = { ...answered, message, session: { ...after, ...pointsTo }, suggestions };
    const result = withAnswersNamed(words, told, options);
    for (const file of result.files ?? []) await shareFinishedFile(file);
    recordTurn(words, session, result, options);
    return result;
  } catch (error) {
    recordFailedTurn(typed, error, options);
    throw error;
  }
}

/** What one message alone says, of whatever is open. */
export async function hearMessage(turn: Turn): Promise<AssistantTurnResult> {
  const answer = (order: string, before: AssistantSession) => answerMessage(order, before, turn.options);
  const hear = async (said: string, before: AssistantSession) =>
    await hearMessage(createTurn(said, before, turn.options));
  const { words, session } = turn;
  const heard =
    (await hearWithoutTalk(turn, hear, answer)) ??
    (await sumUpPayerFirst(turn, answer)) ??
    (await hearAskedApart(turn, hear)) ??
    (await leaveOut(turn, hear)) ??
    (await leaveOutAndPost(turn, hear)) ??
    (await hearAskedBesideTold(turn, hear)) ??
    (await payDebtBesideFile(turn)) ??
    (await hearOfAllLines(turn, hear)) ??
    (await answerBesideOthers(turn, hear)) ??
    (await hearPayerApart(words, session, hear)) ??
    (await answerPaymentOfItsOwn(turn)) ??
    (await hearAnswerFirst(words, session, hear)) ??
    (await hearOrderApart(turn, hear)) ??
    (await answerOrderOfItsOwn(turn)) ??
    (await answerBelowLines(turn, ordersToBook(turn), answer));
  if (agreesToShown(words, session, heard.session)) return hear('ndio', session);
  const changed = changedByOrder(words, session, heard.session);
  if (ordersAsSummedUp(words, session, heard)) {
    const booked = await hear('ndio', { ...heard.session, isSummaryPast: false });
    // What was told of a bank's lines stands above their summary.
    const [told = ''] = heard.message.split(apart('', ''));
    const note = changed || (told.startsWith('✓') ? told : '');
    return note ? notedAbove(note, booked) : booked;
  }
  const result = changed ? notedAbove(changed, heard) : heard;
  if (!result.isUnanswered) return result;
  if (!isAnythingOpen(session) && onlyThanks(await readMessage(turn)))
    return { message: HEARD, session: withAnswerAtHand(session) };
  const asksOther = beginsWithCommand(words) || !onlyTells(words);
  const atHand = asksOther ? withOlderAtHand : withAnswerAtHand;
  return { ...result, session: atHand({ ...result.session, handsOut: session.handsOut }) };
}

/** Work that goes on behind an answer to something else. */
function besideWork(before: AssistantSession, { session, answeredBy }: AssistantTurnResult): string | undefined {
  const work = workBehind(before, session);
  const stage = turnStages.find(({ name }) => name === answeredBy);
  const isItsOwn = !stage || ('conversation' in stage && stage.conversation.slot === work?.name);
  return isItsOwn ? undefined : work?.called;
}

const ONE_BY_ONE = 'Sijabadilisha kitu: sema moja moja, mfano "ya pili iwe 500000".';

function tellOfLater({ requests, isOut }: SaidOfLater): string {
  if (requests.length === 0) return ONE_BY_ONE;
  const named = requests.map(({ words }) => `"${words}"`).join(', ');
  return isOut
    ? `Sawa, nimeacha: ${named}.`
    : `Hiyo inafuata baada ya hii, kwa hiyo sijabadilisha kitu: ${named}. Kuiacha, andika "acha" na jina lake.`;
}

async function answerMessage(
  words: string,
  before: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const session = isAnythingOpen(before)
    ? before
    : await withListPassedBy(createTurn(words, withQuestionMeant(words, before), options));
  const plated = isOnlyWorkOpen(session) ? await withLetteredPlates(words, options.token) : words;
  const spelt = isOnlyWorkOpen(session)
    ? await asPaymentOfOwed(
        createTurn(
          withInvoiceOnStatement(
            withoutNameOfStatement(withOpenLinesNumbered(asOrderOfList(withoutWellThen(plated)), session), session),
            session,
          ),
          session,
          options,
        ),
      )
    : words;
  const said = isAnythingOpen(session)
    ? withoutReasonOfLine(withoutCanYou(withoutThanksBut(spelt)))
    : withoutThanks(words);
  const ofFile = await answerAskedBelowFile(createTurn(said, session, options));
  if (ofFile) return ofFile;
  const { lastAsked } = session.conversationMemory;
  const { shown, periods = [] } = lastAsked ?? {};
  const onScreen = isAnythingOpen(session) ? undefined : shown;
  const ofPlace = isAnythingOpen(session) ? said : withPlaceNamed(said, session.conversationMemory.placesTold);
  const ofRecord = onScreen && lastAsked ? withItsNumber(withRecordNamed(ofPlace, onScreen), lastAsked) : ofPlace;
  const pointed = await withPointedOut(createTurn(ofRecord, session, options));
  const rows = onScreen && lastAsked && rowsPointedAt(pointed, lastAsked);
  const named = rows ? withLineNamed(pointed, rows) : pointed;
  const turn = createTurn(isAnythingOpen(session) ? named : withMonthNamed(named, periods), session, options);
  if (options.isOverheard && isAnythingOpen(session) && ordersToBook(turn)) {
    const answer = readAnswer(turn.words) === 'yes' ? 'ndio' : turn.words;
    return { message: sayItByHand(answer), session, suggestions: [answer, 'ghairi'] };
  }
  const pasted = pastedSlipsIn(turn.words);
  if (pasted) return slips.takeSlips(pasted.slips, createTurn(pasted.words, session, options));
  const laidAnew = (await invoiceOfHeldPaper(turn)) ?? (await slips.chooseAgain(turn));
  if (laidAnew) return laidAnew;
  const lookedAt = asksIfRight(turn.words) ? await showAgain(turn) : null;
  if (lookedAt) return lookedAt;
  const told = await answerTold(turn);
  if (told?.stillAsked) {
    const answered = await answerBeside(told.stillAsked, told.session, options);
    return { ...answered, message: `${told.message}\n\n${answered.message}` };
  }
  if (told) return letWorkGoOn(told, options);
  const order = orderBehindNo(turn.words);
  if (order && asksToHandOut(order) && !isAnythingOpen(session)) return answerMessage(order, session, options);
  if (order && isAnythingOpen(session)) {
    const ended = await answerMessage('ghairi', session, options);
    const next = await answerMessage(order, ended.session, options);
    return { ...next, message: `${ended.message}\n\n${next.message}` };
  }
  const question = (await asksForBalance(turn)) ? turn.words : questionBehind(turn.words);
  if (question && isAnythingOpen(session)) return answerBeside(question, session, options);
  if (await ordersCostBeside(turn)) return answerBeside(turn.words, session, options);
  const sooner = await orderWantedFirst(turn, moneyStages());
  if (sooner) return answerBeside(sooner, session, options);
  const behind = isAnythingOpen(session) ? await layBehind(turn, moneyStages()) : null;
  if (behind && !(agreesFirst(turn.words) && !session.isSummaryPast && !options.isOverheard)) return behind;
  if (behind) {
    const { laterRequests } = behind.session;
    const booked = await answerMessage('ndio', { ...behind.session, laterRequests: [] }, options);
    return goOnWith(laterRequests, 'ndio', withLastOrder(session, booked), answerEach(options));
  }
  const ofInvoices = await payInvoicesNamed(turn, moneyStages());
  if (ofInvoices) return ofInvoices;
  const otherKind = isAnythingOpen(session) ? await answerOtherKind(turn, moneyStages()) : null;
  if (otherKind) return letWorkGoOn(otherKind, options);
  const isYes = readAnswer(turn.words) === 'yes';
  const again = isYes ? await bringSummaryBack(turn) : null;
  const answered = again ?? (await answerOpenQuestion(turn));
  const ordered = answered || isYes ? null : await orderBesideFile(turn);
  const { says, rest } = readOpening(turn.words);
  if (!answered && !ordered && says && isAnythingOpen(session) && beginsWithCommand(rest))
    return answerBeside(rest, session, options);
  const besideFile = ordered ?? (answered || isYes ? null : await answerSpokenOf(turn));
  const result = answered ?? besideFile ?? (isYes ? null : await bringSummaryBack(turn));
  if (result) return letWorkGoOn(result, options);
  const request = stripAnnouncement(turn.words);
  if (asksBeside(turn)) return answerBeside(request, session, options);
  const requests = isAnythingOpen(session) ? [request] : await ordersIn(createTurn(request, session, options));
  const answerOne = answerEach(options);
  return requests.length > 1
    ? answerAll(requests, session, options)
    : withPreviewKept(await answerOne({ words: request }, session), session);
}

function withLastOrder(before: AssistantSession, result: AssistantTurnResult): AssistantTurnResult {
  const { ended, session } = result;
  const isBooked = ended?.outcome === 'booked';
  const earlier = before.lastOrder && { ...before.lastOrder, isNew: false };
  const lastOrder =
    ended && isJsonRecord(ended.draft) ? { slot: ended.slot, draft: ended.draft, isBooked, isNew: true } : earlier;
  return { ...result, session: { ...session, lastOrder } };
}

async function answerAll(requests: readonly string[], session: AssistantSession, options: AssistantTurnOptions) {
  const together = await payTogether(requests, createTurn('', session, options), moneyStages());
  return (
    together ??
    answerSeveral(
      requests.map((words) => ({ words })),
      session,
      answerEach(options),
    )
  );
}

function answerEach(options: AssistantTurnOptions) {
  return ({ words, kept }: LaterRequest, session: AssistantSession) =>
    kept ? answerKept(options)(kept, '', session) : answerRequestOf(createTurn(words, session, options));
}

function answerKept(options: AssistantTurnOptions): AnswerKept {
  return async ({ slot, draft }, words, session) => {
    const conversation = moneyStages().find((stage) => stage.conversation.slot === slot)?.conversation;
    const result =
      conversation &&
      (await conversation.answer(createTurn(words, openDraft(session, conversation.slot, draft), options)));
    if (!result) throw new Error(`Nobody answers for ${slot}.`);
    return letWorkGoOn(result, options);
  };
}

const ONLY_NO = /^\W*(?:hapana|no|nope|nah)\W*$/i;
/** "Cancel. Badala yake gurudumu 2m": whoever gets it instead needs no verb. */
const INSTEAD = /^(?:badala yake|instead)[\s,]+|\s+(?:badala yake|instead)(?=\W*$|,)/i;

const FORBIDS = /^\W*(?:usi\p{L}{2,}|don['’]?t|do not)\s/iu;

/** "Acha hiyo, toa 50000 NMB" and "hapana usiweke hiyo, weka …" end one and begin another; "hapana, toa 50000" changes it. */
function orderBehindNo(words: string): string | null {
  const [ending = '', order = ''] = (afterNo(words) || words).split(/(?<=^[^,.;]*)[,.;]\s+/);
  // "Hapana, toa 50000" may change what is open, "acha hiyo, …" can't.
  const isEnded = !ONLY_NO.test(ending);
  const isInstead =
    isEnded && INSTEAD.test(order) && /\p{L}{3}/u.test(order.replace(INSTEAD, '')) && !doesOtherwise(words);
  const isBegun = beginsOrder(order) || isInstead;
  const isOrder = isBegun && (hasMoney(order) || (isEnded && /\d{3}/.test(order))) && !changesAmount(order);
  // "Hapana usitume kwa email, nipe file tu"
  if (FORBIDS.test(ending) && asksToHandOut(order)) return order;
  const isQuestion = hasQuestionWord(order);
  return readAnswer(ending) === 'no' && (isQuestion ? isEnded : isOrder) ? order.replace(INSTEAD, '') : null;
}

/** "Ndio. Halafu Zainabu Minja …", "ndio, na makato pia": the yes stands by itself, and another order follows. */
function agreesFirst(words: string): boolean {
  const [first = '', next] = words.split(
    /[.;!]\s+|[\s,]+(?=(?:halafu|alafu|kisha|(?:and )?then)\s)|,\s*(?=(?:na|and|plus|pia|also)\s)/i,
  );
  return next !== undefined && readAnswer(first) === 'yes';
}

/** "Ndio, PUMA ina salio gani?" */
function questionBehind(words: string): string | null {
  const { says, rest } = readOpening(words);
  // "Sina uhakika kama haijalipwa" is asked of the draft.
  return says && hasQuestionWord(rest) && !(says === 'wait' && asksOnlyOfPaid(words)) ? rest : null;
}

/** What is open waits on, and the reply names it. A new order of money takes its place. */
async function answerBeside(
  said: string,
  session: AssistantSession,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const beside = besideDrafts(session);
  const [slot] = openDrafts(session);
  const draft = (slot && session[slot]) ?? {};
  const request = askedOfDraft(await withWholePlates(said, options.token), draft);
  const asked = createTurn(request, beside.session, options);
  const lastAsked = await spokenOfInOrder(asked, draft);
  const { conversationMemory } = beside.session;
  const known = lastAsked
    ? { ...beside.session, conversationMemory: { ...conversationMemory, lastAsked } }
    : beside.session;
  const turn: Turn = { ...createTurn(request, known, options), isBeside: true };
  const requests = await ordersIn(turn);
  const result =
    requests.length > 1 ? await answerAll(requests, known, options) : await letWorkGoOn(await askStages(turn), options);
  const label = describeActiveAssistantDraft(session);
  const { next, isBack } = beside.backIn(result.session);
  // "What else do they owe us?"
  const paid = invoicesIn(draft).filter((number) => result.message.includes(number) && !request.includes(number));
  const isPaid = paid.length > 0 ? ` ${paid.join(', ')} hapo juu ndiyo inayolipwa sasa.` : '';
  const waits = label ? `\n\n(${label} bado inasubiri: andika ndio kuona muhtasari.${isPaid})` : '';
  const note = isBack ? waits : closedDraftNote(closing({ ...turn, session }));
  return { ...result, message: result.message + note, session: next };
}

/** Does a message order to book what is open? */
export function ordersToBook(turn: Turn): boolean {
  const { words, session } = turn;
  const reconciles = session.bankReconDraft !== null && RECONCILES.some((test) => test(words));
  const statement = openStatement(session);
  const pays = statement !== null && asksForPayments(words, statement);
  return reconciles || pays || isConfirm(words) || isPutIn(words) || POSTS.test(words) || speaksOfPosting(turn);
}

const sayItByHand = (said: string) =>
  `Nimesikia "${said}", lakini mic ilijifungua yenyewe. Gusa "${said}" hapa chini au iandike ili nithibitishe.`;

async function answerRequestOf(turn: Turn): Promise<AssistantTurnResult> {
  return letWorkGoOn(await askStages(turn), turn.options);
}

async function askStages(asked: Turn): Promise<AssistantTurnResult> {
  const ofOpen = isToldOfOpen(asked) ? await askOfOpen(asked) : null;
  const answered = await firstAnswer(asked, ofOpen ? turnStages.filter(({ looksUp }) => !looksUp) : turnStages);
  const isOfSlips = answered?.isUnanswered === true && asked.session.slipBatchDraft !== null;
  const isNone = isOfSlips || (answered !== null && isNoOrder(asked, answered));
  const result = (isNone ? await askOfOpen(asked) : null) ?? answered ?? ofOpen;
  if (!result) throw new Error('The last stage answers everything.');
  return result;
}

async function firstAnswer(asked: Turn, stages: readonly TurnStage[]): Promise<AssistantTurnResult | null> {
  let turn = asked;
  for (const stage of stages) {
    if ('change' in stage) {
      turn = await stage.change(turn);
      continue;
    }
    const told = await answerOf(stage, turn);
    const result = told && stage.looksUp ? await passedOnIfAstray(told, turn, stage.name) : told;
    if (result) {
      const note = closedDraftNote(stage.noted ? turn : { ...turn, closedDraft: undefined });
      // A message may hold several requests, and each is an answer of its own.
      const session = { ...result.session, handsOut: handOutAfter(asked.session, result.session) };
      return { ...result, session, answeredBy: result.answeredBy ?? stage.name, message: result.message + note };
    }
  }
  return null;
}

async function answerOf(
  stage: Exclude<TurnStage, { change: unknown }>,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  if ('answer' in stage) return stage.answer(turn);
  const { conversation } = stage;
  return turn.session[conversation.slot] || conversation.starts(turn) ? conversation.answer(turn) : null;
}
