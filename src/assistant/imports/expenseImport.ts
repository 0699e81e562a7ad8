import { formatMoneyWhole } from '@/core/money/moneyText';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { beginsWithCommand } from '../language/commandWords';
import { barely } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { moneyRefusal } from '../money/moneyRights';
import { supplierTopup } from '../money/topup/supplierTopup';
import { readAnswer } from '../reading/readAnswer';
import { withoutHalfNo } from '../statements/besideWork';
import type { WorkWithFiles } from '../turn/conversation';
import { openDrafts } from '../turn/draftSlots';
import { noteInTrail } from '../turn/finishTurn';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraftNoted } from '../turn/waitingAnswers';
import { answerFromFile } from '../uploads/fileQuestions';
import type { Upload, UploadResult } from '../uploads/upload';
import { rateFor } from './dollarLines';
import { chipsFor, importIn, sessionWithImport } from './importState';
import type { ExpenseImportSession, ImportReply } from './importTypes';
import {
  asksForSum,
  isBulkPostIntent,
  isConfirm,
  isExpenseCheckIntent,
  isOneByOneIntent,
  isPostAllIntent,
  isRouteAckText,
  isSkipText,
  readLineNumber,
  readSupplierCommand,
  readTypeCommand,
  readUnwantedLines,
  startsImport,
} from './importWords';
import { commandIn, FORBIDS, isLineOrder, ordersIn, speaksOfLine, unclearOrder } from './lineCommand';
import { skipWithdrawnCost } from './officeCosts';
import { ordersForFile, PAID_BY, POST_ALL } from './ordersForFile';
import { returnsToFile } from './returnsToFile';
import { isRowEdit } from './rowEdits';
import { receiptsIn, topupOf } from './supplierReceipts';
import { LIMITS } from './wordsOfFile';

const HOW_TO =
  'Pakia faili ya Excel/PDF ya diesel/expenses (kitufe "Expense file" au buruta faili). Baada ya kusoma sema ' +
  '"diesel expense" — nitakagua zote kwa pamoja, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const MODULES = ['expenses'] as const;
const TEXTS = {
  signIn: 'Please sign in again.',
  refusal: 'Role yako hairuhusu kuingiza expenses. / Your role may not import expenses.',
};

/** Loaded with the first file. */
const files = lazyCode(async () => await import('./handOver'));
const turns = lazyCode(async () => await import('./importTurn'));

const ONLY_POST = barely('post, posti, chapisha, zipost, ipost');
const ADDS = /^(?:ongeza|add)\s+(?:na|pia|also|ya|za|ile|the)\b/i;

/**
 * While the review is on screen, a message about one of its lines is for the import, even if we don't understand it.
 */
function isAboutLine(open: ExpenseImportSession, { words, session }: Turn): boolean {
  const isOther = hasQuestionWord(words) || beginsWithCommand(words) || session.isSummaryPast;
  return !isOther && (speaksOfLine(words, open) || ADDS.test(words));
}

function isMeant(open: ExpenseImportSession, turn: Turn): boolean {
  const words = commandIn(turn.words, open);
  if (returnsToFile(turn.words, open) || ordersForFile(turn.words, open)) return true;
  if (words === '' || isConfirm(words) || readAnswer(words) !== null || ordersIn(turn.words, open)[0] !== turn.words)
    return true;
  if (!beginsWithCommand(turn.words) && unclearOrder(turn.words, open)) return true;
  const isHeard = open.awaitingBulkConfirm || FORBIDS.test(words);
  if (isHeard && (asksForSum(words) || isAboutLine(open, turn))) return true;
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

/** Says that all lines are paid: "zote zimelipwa na petty cash" (all were paid from petty cash). */
const ARE_PAID =
  /\b(?:zote|yote|hizi|all)\b.*\b(?:zime(?:sha)?lipwa|ime(?:sha)?lipwa|tume(?:sha)?lipa|(?:were|are|been) paid)\b/i;
const PAID_WITH =
  'Zimelipwa kutoka akaunti gani? Sema mf. "zote zimelipwa na petty cash Tunduma", au "mstari 3 umelipwa na …". Usiposema, zitabaki kuwa deni.';

/** Answers a question about the open file. Null for other messages. */
function tellOf({ fileName, rows, missingCredits = [] }: ExpenseImportSession, words: string): string | null {
  if (ARE_PAID.test(words)) return PAID_WITH;
  return answerFromFile(words, {
    title: fileName,
    entries: [
      ...rows.map(({ file, status, maybeBooked, systemTotal = 0 }) => ({
        ...{ name: file.description, day: file.expenseDate, truck: file.truckHint, amount: file.total },
        ...{ currency: file.currency ?? 'TZS', isInBooks: status === 'posted_ok' },
        ...(maybeBooked && { inBooks: `vitabu vina ${maybeBooked}` }),
        ...(systemTotal &&
          Math.abs(systemTotal - file.total) > 1 && { inBooks: `mfumo ${formatMoneyWhole(systemTotal)}` }),
      })),
      ...receiptsIn(missingCredits).map(({ day, amount }) => ({
        ...{ name: 'Malipo waliyopokea', day, amount, currency: 'TZS', isInBooks: false },
      })),
    ],
  });
}

export const expenseImport: WorkWithFiles = {
  continues: (_, turn) => {
    const open = importIn(turn.session);
    // A number or account alone answers the draft that has asked for it.
    const isBare =
      /^\d+$/.test(turn.words) || (open !== null && ordersForFile(turn.words, open)?.[0]?.startsWith(PAID_BY));
    const isOfOther = isBare && openDrafts(turn.session)[0] !== 'expenseImport';
    const isOwn = open !== null && (isMeant(open, turn) || topupOf(turn.words, open) !== null);
    return open !== null && !isOfOther && (isOwn || tellOf(open, turn.words) !== null);
  },
  async answer(said) {
    const open = importIn(said.session);
    const turn = withoutHalfNo(said, (rest) => open !== null && isMeant(open, rest));
    const { words, session, options } = turn;
    const refusal = moneyRefusal(turn, MODULES, TEXTS);
    if (!open) {
      if (!startsImport(words)) return null;
      return { message: refusal ?? HOW_TO, session, suggestions: ['Diesel expense', 'Expense file', 'Unaweza nini?'] };
    }
    // If another preview was shown since, a yes or no is for that preview.
    if (readAnswer(words) !== null && session.pendingAction) return null;
    const topup = isMeant(open, turn) ? null : topupOf(words, open);
    if (topup) return supplierTopup.answer(createTurn(topup, session, options));
    const told = isMeant(open, turn) ? null : tellOf(open, words);
    if (told) return { message: told, session, suggestions: chipsFor(open) };
    if (!isMeant(open, turn)) return null;
    if (refusal) return { message: refusal, session: { ...session, expenseImport: null } };

    if (ordersForFile(words, open)?.length === 0 && !isBulkPostIntent(words) && !returnsToFile(words, open)) {
      const message = `Sawa: ${open.fileName} imesomwa. Sema "post zote" kuona gharama zitakazorekodiwa.`;
      return { message, session: { ...session, isSummaryPast: true }, suggestions: chipsFor(open) };
    }
    const { handleExpenseImportTurn } = await turns.load();
    const isSummedUp = open.awaitingBulkConfirm && !session.isSummaryPast;
    const isOfAll = asksForSum(words) || (returnsToFile(words, open) && !ordersForFile(words, open)?.length);
    const isOfSeveral = ordersForFile(words, open) !== null || ordersIn(words, open).every(isLineOrder);
    const asked = isOfAll ? POST_ALL : isOfSeveral ? words : commandIn(words, open);
    // "Post zote isipokuwa parking" (post all except parking) isn't a yes.
    const isYes = (isPostAllIntent(words) && !LIMITS.test(words)) || ONLY_POST.test(words);
    const command = isSummedUp && isYes ? 'ndio' : asked;
    const reply = await handleExpenseImportTurn(command, open, options.token ?? '', async (now) =>
      options.keepSession?.(sessionWithImport(session, now)),
    );
    return afterTurn(turn, open, reply);
  },
  async goesOn(ended, { session }) {
    const held = importIn(session);
    if (!held) return { message: '', session };
    const open = skipWithdrawnCost(held, ended);
    const message = `Bado hatujamaliza faili ya expense ${open.fileName}. Sema "post zote" kuendelea.`;
    return { message, session: { ...session, expenseImport: open }, suggestions: chipsFor(open) };
  },
};

function afterTurn(
  { session, options }: Turn,
  { fileName }: ExpenseImportSession,
  { message, session: open, booked = 0 }: ImportReply,
): AssistantTurnResult {
  const next = open ? sessionWithImport(session, open) : { ...session, expenseImport: null };
  const noted = booked > 0 ? noteInTrail(next, `${fileName}: ${booked}`, 'expense_import', 'executed', options) : next;
  return { message, session: noted, suggestions: open ? chipsFor(open) : undefined };
}

type Runner = (upload: Upload) => Promise<UploadResult>;

/** Reads a file if the user's role may import expenses, and says which open draft it has closed. */
function readsFile(choose: (code: Awaited<ReturnType<typeof files.load>>) => Runner): Runner {
  return async (upload) => {
    const turn = createTurn('', upload.session, upload.options);
    const refusal = moneyRefusal(turn, MODULES, TEXTS);
    if (refusal) throw new Error(refusal);
    const result = await choose(await files.load())(upload);
    const isOpened = result.session !== upload.session;
    return isOpened
      ? { ...result, message: result.message + closedDraftNote(withClosedDraftNoted(turn, 'work')) }
      : result;
  };
}

export const handOverExpenses = readsFile(({ importExpenseFile }) => importExpenseFile);
export const handOverSupplierStatement = readsFile(({ importSupplierStatement }) => importSupplierStatement);
