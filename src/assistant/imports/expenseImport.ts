import { formatMoneyWhole } from '@/core/money/moneyText';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { beginsWithCommand } from '../language/commandWords';
import { createPoliteExactPhraseRegex } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { missingPermissionMessage } from '../money/missingPermissionMessage';
import { supplierTopupConversation } from '../money/topup/supplierTopupConversation';
import { readYesOrNo } from '../reading/readYesOrNo';
import { removeNoBeforeCommand } from '../statements/invoiceListReplies';
import type { FileConversation } from '../turn/conversation';
import { findOpenDraftSlots } from '../turn/draftSlots';
import { withAuditEntry } from '../turn/finishTurn';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { closedDraftNote, withClosedDraft } from '../turn/waitingAnswers';
import { answerFromFile } from '../uploads/fileQuestions';
import type { Upload, UploadResult } from '../uploads/upload';
import { LIMITING_WORDS } from './bookFileRequest';
import {
  isBulkPostIntent,
  isExpenseCheckIntent,
  isExpenseImportStart,
  isImportConfirmation,
  isOneByOneIntent,
  isPostAllIntent,
  isRouteAckText,
  isSkipText,
  isTotalQuestion,
  readLineNumber,
  readLinesToSkip,
  readSupplierCommand,
  readTypeCommand,
} from './importCommands';
import { readImportExchangeRate } from './importExchangeRates';
import { expenseImportSuggestions, readExpenseImport, withExpenseImport } from './importState';
import type { ExpenseImportSession, ImportReply } from './importTypes';
import { isReturnToImport } from './isReturnToImport';
import {
  convertToLineCommand,
  findAmbiguousLineCommand,
  isLineCommand,
  mentionsImportLine,
  PROHIBITION_WORDS,
  splitLineCommands,
} from './lineCommand';
import { skipWithdrawnCost } from './officeCosts';
import { PAYER_COMMAND_PREFIX, POST_ALL_COMMAND, readFileCommands } from './readFileCommands';
import { isRowEdit } from './rowEdits';
import { readSupplierReceipts, readTopupCommand } from './supplierReceipts';

const HOW_TO =
  'Pakia faili ya Excel/PDF ya diesel/expenses (kitufe "Expense file" au buruta faili). Baada ya kusoma sema ' +
  '"diesel expense" — nitakagua zote kwa pamoja, kisha **ndio** moja tu kuchapisha zisizokuwa.';
const MODULES = ['expenses'] as const;
const TEXTS = {
  signIn: 'Please sign in again.',
  refusal: 'Role yako hairuhusu kuingiza expenses. / Your role may not import expenses.',
};

/** Loaded with the first file. */
const files = lazyCode(async () => await import('./importExpenseFile'));
const turns = lazyCode(async () => await import('./importTurn'));

const ONLY_POST = createPoliteExactPhraseRegex('post, posti, chapisha, zipost, ipost');
const ADDS = /^(?:ongeza|add)\s+(?:na|pia|also|ya|za|ile|the)\b/i;

/**
 * While the review is on screen, a message about one of its lines is for the import, even if we don't understand it.
 */
function isAboutLine(open: ExpenseImportSession, { typedText, session }: Turn): boolean {
  const isOther = isQuestionMessage(typedText) || beginsWithCommand(typedText) || session.isSummaryPast;
  return !isOther && (mentionsImportLine(typedText, open) || ADDS.test(typedText));
}

function isMeant(open: ExpenseImportSession, turn: Turn): boolean {
  const words = convertToLineCommand(turn.typedText, open);
  if (isReturnToImport(turn.typedText, open) || readFileCommands(turn.typedText, open)) return true;
  if (
    words === '' ||
    isImportConfirmation(words) ||
    readYesOrNo(words) !== null ||
    splitLineCommands(turn.typedText, open)[0] !== turn.typedText
  )
    return true;
  if (!beginsWithCommand(turn.typedText) && findAmbiguousLineCommand(turn.typedText, open)) return true;
  const isHeard = open.awaitingBulkConfirm || PROHIBITION_WORDS.test(words);
  if (isHeard && (isTotalQuestion(words) || isAboutLine(open, turn))) return true;
  if (readImportExchangeRate(turn.typedText, open) !== null) return true;
  const row = open.rows[open.index];
  if (/^\d{1,5}$/.test(words)) return Boolean(open.heldEdit ?? open.heldWords ?? row?.routeCandidates);
  if (readLinesToSkip(words).length > 0) return true;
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
      ...readSupplierReceipts(missingCredits).map(({ day, amount }) => ({
        ...{ name: 'Malipo waliyopokea', day, amount, currency: 'TZS', isInBooks: false },
      })),
    ],
  });
}

export const expenseImport: FileConversation = {
  belongsToDraft: (_, turn) => {
    const open = readExpenseImport(turn.session);
    // A number or account alone answers the draft that has asked for it.
    const isBare =
      /^\d+$/.test(turn.typedText) ||
      (open !== null && readFileCommands(turn.typedText, open)?.[0]?.startsWith(PAYER_COMMAND_PREFIX));
    const isOfOther = isBare && findOpenDraftSlots(turn.session)[0] !== 'expenseImport';
    const isOwn = open !== null && (isMeant(open, turn) || readTopupCommand(turn.typedText, open) !== null);
    return open !== null && !isOfOther && (isOwn || tellOf(open, turn.typedText) !== null);
  },
  async answer(said) {
    const open = readExpenseImport(said.session);
    const turn = removeNoBeforeCommand(said, (rest) => open !== null && isMeant(open, rest));
    const { typedText, session, options } = turn;
    const refusal = missingPermissionMessage(turn, MODULES, TEXTS);
    if (!open) {
      if (!isExpenseImportStart(typedText)) return null;
      return { message: refusal ?? HOW_TO, session, suggestions: ['Diesel expense', 'Expense file', 'Unaweza nini?'] };
    }
    // If another preview was shown since, a yes or no is for that preview.
    if (readYesOrNo(typedText) !== null && session.pendingAction) return null;
    if (!isMeant(open, turn)) {
      const topup = readTopupCommand(typedText, open);
      if (topup) return supplierTopupConversation.answer(createTurn(topup, session, options));
      const told = tellOf(open, typedText);
      return told ? { message: told, session, suggestions: expenseImportSuggestions(open) } : null;
    }
    if (refusal) return { message: refusal, session: { ...session, expenseImport: null } };

    if (
      readFileCommands(typedText, open)?.length === 0 &&
      !isBulkPostIntent(typedText) &&
      !isReturnToImport(typedText, open)
    ) {
      const message = `Sawa: ${open.fileName} imesomwa. Sema "post zote" kuona gharama zitakazorekodiwa.`;
      return { message, session: { ...session, isSummaryPast: true }, suggestions: expenseImportSuggestions(open) };
    }
    const { handleExpenseImportTurn } = await turns.load();
    const isSummedUp = open.awaitingBulkConfirm && !session.isSummaryPast;
    const isOfAll =
      isTotalQuestion(typedText) || (isReturnToImport(typedText, open) && !readFileCommands(typedText, open)?.length);
    const isOfSeveral =
      readFileCommands(typedText, open) !== null || splitLineCommands(typedText, open).every(isLineCommand);
    const asked = isOfAll ? POST_ALL_COMMAND : isOfSeveral ? typedText : convertToLineCommand(typedText, open);
    // "Post zote isipokuwa parking" (post all except parking) isn't a yes.
    const isYes = (isPostAllIntent(typedText) && !LIMITING_WORDS.test(typedText)) || ONLY_POST.test(typedText);
    const command = isSummedUp && isYes ? 'ndio' : asked;
    const reply = await handleExpenseImportTurn(command, open, options.token ?? '', async (now) =>
      options.saveSession?.(withExpenseImport(session, now)),
    );
    return afterTurn(turn, open, reply);
  },
  async goesOn(ended, { session }) {
    const held = readExpenseImport(session);
    if (!held) return { message: '', session };
    const open = skipWithdrawnCost(held, ended);
    const message = `Bado hatujamaliza faili ya expense ${open.fileName}. Sema "post zote" kuendelea.`;
    return { message, session: { ...session, expenseImport: open }, suggestions: expenseImportSuggestions(open) };
  },
};

function afterTurn(
  { session, options }: Turn,
  { fileName }: ExpenseImportSession,
  { message, session: open, booked = 0 }: ImportReply,
): AssistantTurnResult {
  const next = open ? withExpenseImport(session, open) : { ...session, expenseImport: null };
  const noted =
    booked > 0 ? withAuditEntry(next, `${fileName}: ${booked}`, 'expense_import', 'executed', options) : next;
  return { message, session: noted, suggestions: open ? expenseImportSuggestions(open) : undefined };
}

type Runner = (upload: Upload) => Promise<UploadResult>;

/** Reads a file if the user's role may import expenses, and says which open draft it has closed. */
function readsFile(choose: (code: Awaited<ReturnType<typeof files.load>>) => Runner): Runner {
  return async (upload) => {
    const turn = createTurn('', upload.session, upload.options);
    const refusal = missingPermissionMessage(turn, MODULES, TEXTS);
    if (refusal) throw new Error(refusal);
    const result = await choose(await files.load())(upload);
    const isOpened = result.session !== upload.session;
    return isOpened ? { ...result, message: result.message + closedDraftNote(withClosedDraft(turn, 'work')) } : result;
  };
}

export const handleExpenseUpload = readsFile(({ importExpenseFile }) => importExpenseFile);
export const handleSupplierStatementUpload = readsFile(({ importSupplierStatement }) => importSupplierStatement);
