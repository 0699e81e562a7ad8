import { withAmountPut } from '@/assistant/imports/amounts/amountPut';
import { rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { withProductSaid } from '@/assistant/imports/amounts/productSaid';
import { ratesOfLines } from '@/assistant/imports/amounts/ratesOfLines';
import { withoutPaid } from '@/assistant/imports/cost-kinds/officeCosts';
import { withoutFeesWithin } from '@/assistant/imports/cost-kinds/tillCharges';
import { withAllOwedOpen } from '@/assistant/imports/debts/allOwedPaid';
import { ordersOtherCost, paysBooked, paysOwed } from '@/assistant/imports/debts/payOrders';
import { leftOutLater, paidLater } from '@/assistant/imports/line-orders/afterBooking';
import { withListNumbers } from '@/assistant/imports/line-orders/fileNumbers';
import {
  commandIn,
  FORBIDS,
  isLineOrder,
  ordersIn,
  sortedIn,
  speaksOfLine,
  spokenLines,
  surelyNamesLine,
  unclearOrder,
} from '@/assistant/imports/line-orders/lineCommand';
import { withOthersBehind } from '@/assistant/imports/line-orders/lineOrderedAlone';
import { isRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { shortAnswer } from '@/assistant/imports/line-orders/shortAnswers';
import { withoutBesidesPayer } from '@/assistant/imports/payers/besidesPayer';
import { withDayPaid } from '@/assistant/imports/payers/dayPaid';
import { withExceptionLast } from '@/assistant/imports/payers/exceptionLast';
import { withFundsPointedAt } from '@/assistant/imports/payers/fundsSaid';
import { saysPartPaid } from '@/assistant/imports/payers/linePayer';
import { tellPaidInPart } from '@/assistant/imports/payers/paidInPart';
import { tellWhetherAddsUp } from '@/assistant/imports/questions/addsUp';
import { fileOf } from '@/assistant/imports/questions/askedFile';
import { tellStillOwed, tellWhetherPaid } from '@/assistant/imports/questions/askedIfPaid';
import { tellAskedOfPaper } from '@/assistant/imports/questions/askedOfPaper';
import { tellLeftInAccount } from '@/assistant/imports/questions/leftInAccount';
import { tellOwedOnStatement } from '@/assistant/imports/questions/owedOnStatement';
import { withBillSaid } from '@/assistant/imports/split-join/billSaid';
import { withOthersHeld } from '@/assistant/imports/split-join/oneCost';
import { sharersNamed, splitsIn } from '@/assistant/imports/split-join/sharedCost';
import { kindsOfLine } from '@/assistant/imports/split-join/splitLine';
import { tellAgreement, tellLeftOut } from '@/assistant/imports/suppliers/notOnPaper';
import { isSupplierStatementImportCommand } from '@/assistant/imports/suppliers/statementWords';
import { tellReceived, topupApart, topupOf, withTopupAsked } from '@/assistant/imports/suppliers/supplierReceipts';
import { saysNoTrip } from '@/assistant/imports/trucks/noTripSaid';
import { tellOthersTrucks } from '@/assistant/imports/trucks/othersTrucks';
import { withLeftHeld } from '@/assistant/imports/unheard/leftOfSaid';
import { deniesTruck } from '@/assistant/imports/whole-file/saidOfBill';
import { PAID_BY, POST_ALL, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { takesUp } from '@/assistant/imports/whole-file/takesUp';
import { moneyRefusal } from '@/assistant/money/booking/moneyRights';
import { saysFunds } from '@/assistant/reading/costs/supplierFunds';
import { withoutIfPossible } from '@/assistant/reading/left-out/withoutIfPossible';
import { leavesItBe } from '@/assistant/reading/yes-no/leavesItBe';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { tellsOwnPayment, withoutHalfNo } from '@/assistant/statements/meantForOthers';
import { closedDraftNote, closing } from '@/assistant/turn/what-waits/waitingAnswers';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { listed } from '@/assistant/uploads/questions/fileEntries';
import { tellOfFile, tellSum } from '@/assistant/uploads/questions/fileQuestions';
import { asksWhatIsLeft, asksWhatWasLeftOut } from '@/assistant/uploads/questions/whatIsLeft';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { withNumbersSaid } from '@/assistant/uploads/which-line/numbersSaid';
import { withSameLeftOut } from '@/assistant/uploads/which-line/sameLine';
import { wrapped } from '@/core/text/wrapped';
import { lazyCode } from '@/ui/lazy/lazyCode';
import { beginsWithCommand } from '../language/commandWords';
import { barely } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { readRecordNames } from '../money/order-frame/recordNames';
import { paragraphs } from '../money/talk/moneyTexts';
import { supplierTopup } from '../money/topup/supplierTopup';
import type { Conversation } from '../turn/conversation';
import { openDrafts } from '../turn/draftSlots';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { tellsKind } from '../uploads/told/costPlaces';
import { restMatters } from '../uploads/told/restMatters';
import type { Upload, UploadResult } from '../uploads/upload';
import { afterTurn } from './afterTurn';
import { heardOfCosts, letsGo } from './heardOfCosts';
import { chipsFor, holdImport, importIn } from './importState';
import { type ExpenseImportSession, lineAt } from './importTypes';
import {
  asksForReview,
  isBulkPostIntent,
  isConfirm,
  isExpenseCheckIntent,
  isOneByOneIntent,
  isPutIn,
  isRouteAckText,
  isSkipText,
  readLineNumber,
  readSupplierCommand,
  readTypeCommand,
  readUnwantedLines,
  startsImport,
} from './importWords';
import { toldOfWholeList } from './told/ofWholeList';
import { sellerTold } from './told/sellerTold';
import { ordersTold } from './told/told';

const HOW_TO =
  'Pakia faili ya Excel/PDF ya diesel/expenses (kitufe "Expense file" au buruta faili). Baada ya kusoma sema ' +
  '"diesel expense" — nitakagua zote kwa pamoja, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const LEFT_OPEN = 'Sawa. Sijarekodi kitu: karatasi inabaki wazi, sema "post zote" ukiwa tayari.';
const MODULES = ['expenses'];
const TEXTS = {
  signIn: 'Please sign in again.',
  refusal: 'Role yako hairuhusu kuingiza expenses. / Your role may not import expenses.',
};

/** They come with the first file. */
const files = lazyCode(async () => await import('@/assistant/imports/from-files/handOver'));
const turns = lazyCode(async () => await import('./importTurn'));

const ONLY_POST = barely('post, posti, chapisha, zipost, ipost');
const ADDS = /^(?:ongeza|add)\s+(?:na|pia|also|ya|za|ile|the)\b/i;

/** "… ni 62,000", "… sio 2" */
const SAYS_OTHERWISE =
  /\b(?:ni|iwe|ziwe|ilikuwa|zilikuwa|yalikuwa|si|sio|siyo|is|are|was|were|not)\s+(?:\p{L}+\s+)?(?:\d|elfu|laki|mili)|\d[\s,]+(?:si|sio|siyo|not)\s/iu;

/** "Ile ya Ndola …", "the second one …" */
const POINTS = new RegExp(
  wrapped`
    ^\W*(?:(?:na|lakini|ila|but|and|also|pia|no|hapana)\W+)*(?:
      (?:ile|lile|zile|hiyo|hizo|ya|la) (?:ya|za|la|kwanza|pili|tatu|nne|tano|mwisho)\b|(?:that|the) (?:\w+ )?one\b|
      (?:mstari|line)\b
    )
  `,
  'i',
);

/** Whatever is said of one of its lines is about it, if only to be told that it isn't understood. */
function isAboutLine(open: ExpenseImportSession, { words, session }: Turn): boolean {
  if (asksOfLines(words) || ordersOtherCost(words, open)) return false;
  if (namesLineNumber(words)) return true;
  const isSure = surelyNamesLine(words, open);
  const isOther = beginsWithCommand(words) || (tellsOwnPayment(words) && !isSure) || session.isSummaryPast;
  const isSaid = [FORBIDS, SAYS_OTHERWISE, POINTS].some((test) => test.test(words));
  const isHeard = open.awaitingBulkConfirm || isSaid || isSure;
  return isHeard && !isOther && (speaksOfLine(words, open) || ADDS.test(words) || POINTS.test(words));
}

/** "Paid 100k from petty cash Dar, balance next week", below a receipt of more, orders no withdrawal. */
const tellsPart = (words: string, open: ExpenseImportSession) =>
  saysPartPaid(words, open) || (open.rows.length === 1 && tellPaidInPart(words, open.rows) !== '');

/** Is the text one of the import's own commands? */
function isMeant(open: ExpenseImportSession, turn: Turn): boolean {
  if (paysOwed(turn.words, open) || ordersOtherCost(turn.words, open)) return false;
  if (letsGo(turn.words, open)) return true;
  if (sharersNamed(turn.words, open)) return true;
  if (tellsPart(turn.words, open) || deniesTruck(turn.words, open)) return true;
  const words = commandIn(turn.words, open);
  if (splitsIn(turn.words, open).length + ratesOfLines(turn.words, open).length > 0) return true;
  if (takesUp(turn.words, open) || saidOfFile(turn.words, open) || saysNoTrip(turn.words, open)) return true;
  if (sortedIn(turn.words, open) || withBillSaid(open, turn.words).open !== open) return true;
  if (words === '' || isConfirm(words) || readAnswer(words) !== null || ordersIn(turn.words, open)[0] !== turn.words)
    return true;
  if (open.awaitingBulkConfirm && saysFunds(turn.words)) return true;
  if (!beginsWithCommand(turn.words) && unclearOrder(turn.words, open)) return true;
  if (asksForReview(words)) return true;
  if (rateFor(turn.words, open) !== null) return true;
  const row = open.rows[open.index];
  if (/^\d{1,5}$/.test(words)) return Boolean(open.heldEdit ?? open.heldWords ?? row?.routeCandidates);
  if (readUnwantedLines(words).length > 0) return true;
  if (open.awaitingRouteConfirm && isRouteAckText(words)) return true;
  if (readTypeCommand(words, false) !== null) return true;
  const isPost = /^(?:post|posti|chapisha)\b/i.test(words) && !beginsWithCommand(words);
  const isCommand = [isOneByOneIntent, isBulkPostIntent, isExpenseCheckIntent, isRowEdit].some((test) => test(words));
  return (
    isPost || isCommand || isSkipText(words) || readLineNumber(words) !== null || readSupplierCommand(words) !== null
  );
}

/** "Zote zimelipwa na petty cash" */
const ARE_PAID =
  /\b(?:zote|yote|hizi|all)\b.*\b(?:zime(?:sha)?lipwa|ime(?:sha)?lipwa|tume(?:sha)?lipa|(?:were|are|been) paid)\b/i;
const PAID_WITH =
  'Zimelipwa kutoka akaunti gani? Sema mf. "zote zimelipwa na petty cash Tunduma", au "mstari 3 umelipwa na …". Bila hivyo zitabaki kuwa deni.';

const WHICH_ARE_ONE =
  'Ni mistari ipi iwe mmoja? Sema namba zake, mf. "mstari 4 na 5 ziwe mstari mmoja". Lazima iwe ya lori moja.';

/** What a question asks of the file that lies open. */
function tellOf(open: ExpenseImportSession, { words, session }: Turn): string | null {
  if (ARE_PAID.test(words) && !words.includes('?')) return PAID_WITH;
  const file = fileOf(open, session);
  const leftOut = file.entries.filter(({ isLeftOut }) => isLeftOut);
  if (leftOut.length > 0 && asksWhatWasLeftOut(words)) return listed(`Kwenye ${file.title}:`, leftOut);
  return (
    tellAgreement(words, open, file) ??
    tellWhetherAddsUp(words, open) ??
    tellOthersTrucks(words, open, file) ??
    tellAskedOfPaper(words, open) ??
    tellReceived(words, open) ??
    tellLeftInAccount(words, open) ??
    tellLeftOut(words, open) ??
    tellWhetherPaid(words, open) ??
    tellStillOwed(words, open) ??
    tellSum(words, file) ??
    tellOwedOnStatement(words, open) ??
    tellOfFile(asksWhatIsLeft(words) ? 'zipi hazijaingia?' : words, file)
  );
}

/** "4 ni ya T 103 DQC, 6 usiweke": its lines as "mstari 4" and "mstari 6". An answer gets whole words. */
function numbered(turn: Turn): Turn {
  const before = importIn(turn.session);
  if (!before) return turn;
  const pointed = withFundsPointedAt(withExceptionLast(turn.words, before), before, turn.session.spokenOf);
  const { open: told, words: named, isSettled } = heardOfCosts(pointed, before);
  // "Zikatwe humo" says where the money is, and not that what the books have is to be paid as well.
  const open = withAllOwedOpen(told, turn.words);
  // Whoever only says what is so already reads the summary again: he hasn't agreed to it.
  const expenseImport = { ...turn.session.expenseImport, rows: open.rows };
  const session = { ...turn.session, expenseImport, ...(isSettled && { isSummaryPast: true }) };
  const answered = shortAnswer(named, open);
  if (answered) return { ...turn, session, words: answered };
  const ordered = withoutFeesWithin(withoutIfPossible(withoutBesidesPayer(named, open)), open);
  const numbers = open.rows.map((_, at) => lineAt(open.rows, at));
  const words = withProductSaid(withNumbersSaid(withAmountPut(ordered, spokenLines(open)), numbers), open);
  return { ...turn, session, words: withSameLeftOut(words, spokenLines(open)) };
}

/** A supplier's sheet or statement on its way into the books: reviewed at once, corrected line by line. */
export const expenseImport: Conversation<unknown> = {
  slot: 'expenseImport',
  starts: (turn) => (startsImport(turn.words) && !hasQuestionWord(turn.words)) || leftOutLater(turn) !== null,
  continues: (_, said) => {
    const turn = numbered(said);
    const open = importIn(turn.session);
    // A bare number or account is for the draft that has asked.
    const isBare =
      /^\d+$/.test(turn.words) || (open !== null && saidOfFile(turn.words, open)?.[0]?.startsWith(PAID_BY));
    const isOfOther = isBare && openDrafts(turn.session)[0] !== 'expenseImport';
    const isOwn = open !== null && (isMeant(open, turn) || topupOf(turn.words, open) !== null);
    return open !== null && !isOfOther && (isOwn || tellOf(open, turn) !== null);
  },
  speaksOf(_, turn) {
    const open = importIn(turn.session);
    return open !== null && isAboutLine(open, numbered(turn));
  },
  async hearsOfAll(_, turn) {
    const open = importIn(turn.session);
    // What a supplier has received was sent from there, and has paid no line.
    const isOfLines = open !== null && !topupApart(turn.words, open) && !moneyRefusal(turn, MODULES, TEXTS);
    const told = isOfLines ? await toldOfWholeList(turn, open) : null;
    if (!open || !told) return null;
    const { carryOut, notesAbove } = await turns.load();
    const dated = withDayPaid(told.open, turn.words, told.orders);
    const reply = await carryOut(told.orders, dated, turn.options.token ?? '');
    const { rest: stillTold, unclear: unheard } = told;
    if (!(stillTold ?? unheard) || !reply.session) return afterTurn(turn, open, reply);
    // Nobody has seen its summary yet.
    const session = { ...reply.session, awaitingBulkConfirm: false };
    const held = afterTurn(turn, open, { message: notesAbove(reply.message), session, unheard });
    return unheard ? held : { ...held, stillTold };
  },
  async hears(_, heard) {
    const held = importIn(heard.session);
    // Of what is summed up, "iache" leaves out the line.
    const isAsked = held?.rows.length === 1 && !held.awaitingBulkConfirm;
    if (held && isAsked && !letsGo(heard.words, held) && leavesItBe(heard.words)) {
      const session = holdImport(heard.session, { ...held, awaitingBulkConfirm: false });
      return { message: LEFT_OPEN, session, suggestions: chipsFor(held) };
    }
    const turn = numbered(heard);
    const open = importIn(turn.session);
    const apartStill = open && withBillSaid(open, turn.words).open === open && withOthersHeld(open, turn.words);
    if (apartStill)
      return { message: WHICH_ARE_ONE, session: holdImport(turn.session, apartStill), suggestions: chipsFor(open) };
    const apart = open && topupApart(heard.words, open);
    if (apart) {
      const rest = createTurn(apart.rest, heard.session, heard.options);
      const told = apart.rest ? ((await this.hears?.(_, rest)) ?? (await this.answer(rest))) : null;
      const now = importIn(told?.session ?? heard.session);
      if (!now || (apart.rest && !told)) return null;
      // The summary of the top-up is what a yes is for.
      const session = holdImport(told?.session ?? heard.session, {
        ...withTopupAsked(apart.topup, now),
        awaitingBulkConfirm: false,
      });
      const sent = await supplierTopup.answer(createTurn(apart.topup, session, heard.options));
      // What of the lines wasn't understood is told above it.
      const unknown = told?.unheard === undefined ? '' : (told.message.split('\n')[0] ?? '');
      return sent && { ...sent, message: paragraphs(unknown, sent.message) };
    }
    const kinds = open && kindsOfLine(turn.words, open);
    if (kinds) {
      const { tellKinds } = await turns.load();
      return afterTurn(turn, open, await tellKinds(kinds, turn.words, open, turn.options.token ?? ''));
    }
    const whose = open && sellerTold(turn.words, await readRecordNames(turn), open);
    const { carryOut } = await turns.load();
    if (whose) {
      const reply = await carryOut([`supplier ${whose.seller}`], open, turn.options.token ?? '');
      const named = afterTurn(turn, open, reply);
      if (hasQuestionWord(whose.rest)) return { ...named, stillAsked: whose.rest };
      const rest = createTurn(whose.rest, named.session, turn.options);
      const now = importIn(named.session);
      if (!whose.rest || !now) return named;
      const told = await this.hears?.(_, rest);
      return told ?? (mayChangeLine(whose.rest) || isMeant(now, numbered(rest)) ? await this.answer(rest) : named);
    }
    const orders = open && !paysBooked(turn.words, open) ? await ordersTold(turn, open) : null;
    if (!open || !orders) return null;
    const { session, options } = turn;
    const meant = withDayPaid(withOthersBehind(orders, turn.words, open), heard.words, orders);
    const reply = await carryOut(orders, meant, options.token ?? '', async (now) =>
      options.keepSession?.(holdImport(session, now)),
    );
    return afterTurn(turn, meant, await withLeftHeld(heard, meant, reply));
  },
  async answer(heard) {
    const said = numbered(heard);
    const open = importIn(said.session);
    const asOne = open && withBillSaid(open, said.words);
    if (asOne && asOne.open !== open) {
      const words = asOne.rest || POST_ALL;
      const joined = { ...asOne.open, awaitingBulkConfirm: open.awaitingBulkConfirm && asOne.rest !== '' };
      const session = holdImport(said.session, joined);
      const rest = { ...said, words, text: words, session };
      const answered = (asOne.rest ? await this.hears?.(open, rest) : null) ?? (await this.answer(rest));
      // "Juma ametuma za Zambia, ni kwacha": what else was said may only tell how they came.
      return answered || restMatters({ facts: [], rest: words }, true)
        ? answered
        : this.answer({ ...said, words: POST_ALL, text: POST_ALL, session });
    }
    const turn = withoutHalfNo(said, (rest) => open !== null && isMeant(open, rest));
    const { words, session, options } = turn;
    const refusal = moneyRefusal(turn, MODULES, TEXTS);
    const later = open ? null : (paidLater(turn) ?? leftOutLater(turn));
    if (later && !refusal) {
      const { handleExpenseImportTurn } = await turns.load();
      return afterTurn(turn, later, await handleExpenseImportTurn(POST_ALL, later, options.token ?? ''));
    }
    if (!open) {
      if (!startsImport(words)) return null;
      return { message: refusal ?? HOW_TO, session, suggestions: ['Diesel expense', 'Expense file', 'Unaweza nini?'] };
    }
    // What was previewed since then is what a yes or no is for.
    if (readAnswer(words) !== null && session.pendingAction) return null;
    const topup = isMeant(open, turn) ? null : topupOf(words, open);
    if (topup) {
      return supplierTopup.answer(createTurn(topup, holdImport(session, withTopupAsked(topup, open)), options));
    }
    // "Mstari 3 ni wa gari gani?" asks, and opens no line.
    const asksOfLine = namesLineNumber(words) && asksOfLines(words);
    const isForLines = isMeant(open, turn) && !asksOfLine;
    const ofLines = isForLines ? tellSum(words, fileOf(open, session)) : tellOf(open, turn);
    const told = tellAskedOfPaper(said.words, open) ?? tellWhetherAddsUp(said.words, open) ?? ofLines;
    // Below an answer, a yes brings the summary back.
    const chips = chipsFor(open).filter((chip) => readAnswer(chip) !== 'yes');
    if (told) return { message: told, session, suggestions: chips };
    if (!isMeant(open, turn) && !isAboutLine(open, turn)) return null;
    if (refusal) return { message: refusal, session: { ...session, expenseImport: null } };

    const isOnlyNamed = saidOfFile(words, open)?.length === 0 && !isBulkPostIntent(words) && !takesUp(words, open);
    const { handleExpenseImportTurn } = await turns.load();
    const isSummedUp = open.awaitingBulkConfirm && !session.isSummaryPast;
    const ofFile = saidOfFile(words, open);
    // A yes below it has to stand below the summary.
    const isOfSeveral =
      saysNoTrip(words, open) ||
      ofFile !== null ||
      sharersNamed(words, open) !== null ||
      ordersIn(words, open).some(isLineOrder);
    const isOfAll =
      isOnlyNamed ||
      (open.awaitingBulkConfirm && ONLY_POST.test(words)) ||
      asksForReview(words) ||
      (takesUp(words, open) && !ofFile?.length) ||
      (tellsPart(words, open) && !isOfSeveral);
    const listed = withListNumbers(words, open);
    const isOfLine = !isOfSeveral && listed.unclear.length === 0;
    const asked = isOfAll ? POST_ALL : isOfLine ? commandIn(listed.words, open) : words;
    // "Mstari 3 ruka, post zote" is summed up anew.
    const isOneClause = !/[,;.]\s/.test(words);
    const onlyPosts =
      isPutIn(words) || ONLY_POST.test(words) || (isOneClause && ofFile?.length === 1 && ofFile[0] === POST_ALL);
    // "Hizo tatu", of four, doesn't say which.
    const isClear = !sortedIn(words, open)?.unknown.length;
    const isYes = isSummedUp && onlyPosts && isClear && !tellsKind(words);
    const command = letsGo(words, open) ? words : isYes ? 'ndio' : asked;
    const reply = await handleExpenseImportTurn(
      command,
      withDayPaid(open, heard.words, ofFile ?? []),
      options.token ?? '',
      async (now) => options.keepSession?.(holdImport(session, now)),
    );
    return afterTurn(turn, open, await withLeftHeld(heard, open, reply));
  },
  async goesOn(ended, { session }) {
    const held = importIn(session);
    if (!held) return { message: '', session };
    const open = withoutPaid(held, ended);
    if (!open) return { message: '', session: { ...session, expenseImport: null } };
    const message = `Faili ya matumizi ${open.fileName} bado iko wazi — sema "post zote" kuendelea.`;
    return { message, session: { ...session, expenseImport: open }, suggestions: chipsFor(open) };
  },
};

/** Without a file, a statement is only asked for. */
export async function askForSupplierStatement({ words, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!isSupplierStatementImportCommand(words)) return null;
  return {
    message:
      'Pakia supplier statement (Excel/PDF/picha) hapa chini. Nitalinganisha na expenses za mfumo — sema jina la ' +
      'supplier kama "Supplier statement QIM".',
    session,
    suggestions: ['Supplier statement {supplier}', 'Kagua statement', 'Unaweza nini?'],
  };
}

type Runner = (upload: Upload) => Promise<UploadResult>;

/** Reads a handed file for whoever may import it. What was open is closed, with a word about it. */
function readsFile(choose: (code: Awaited<ReturnType<typeof files.load>>) => Runner): Runner {
  return async (upload) => {
    const turn = createTurn('', upload.session, upload.options);
    const refusal = moneyRefusal(turn, MODULES, TEXTS);
    if (refusal) throw new Error(refusal);
    const result = await choose(await files.load())(upload);
    const isOpened = result.session !== upload.session;
    return isOpened ? { ...result, message: result.message + closedDraftNote(closing(turn, 'work')) } : result;
  };
}

export const handOverExpenses = readsFile(({ importExpenseFile }) => importExpenseFile);
export const handOverSupplierStatement = readsFile(({ importSupplierStatement }) => importSupplierStatement);
