import { fieldText } from '@/core/json/jsonRecord';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { findOnlyTruckPlate, TANZANIAN_PLATE } from '@/records/documents/fleetPlates';
import { readPrintedFigures } from '@/records/documents/printedFigures';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { splitIntoNameWords } from '@/records/matching/assistantText';
import { formatPlateForDisplay } from '@/records/trucks/plates';

import { isPostAllIntent } from '../imports/importCommands';
import { readExceptionText } from '../imports/lineCommand';
import { isSupplierStatementImportCommand } from '../imports/supplierStatementRequest';
import { beginsWithCommand } from '../language/commandWords';
import { parsePersonalBriefRequest } from '../language/personalBrief';
import { createStartPhraseRegex } from '../language/phrases';
import { isAssistantQuestion, isQuestionMessage, isRecordViewRequest } from '../language/questionChecks';
import { isAssistantChitchat } from '../language/smallTalk';
import { isPaymentCommand } from '../money/commandChecks';
import { mentionsOnlyTruckCost } from '../money/slips/truckCostRequests';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isMissingLinesQuestion, mentionsAllAccounts } from '../reconciliation/reconciliationCommands';
import { understandRequest } from '../requests/understandRequest';
import { hasOpenDraftOrAction } from '../turn/draftSlots';
import {
  expenseImport,
  lazyBankReconciliation,
  lazyCustomerExpense,
  lazyCustomerStatement,
} from '../turn/lazyFileConversations';
import { isConversationStart, loadOpenConversationCode } from '../turn/openConversations';
import type { Turn } from '../turn/turn';
import { turnStages } from '../turn/turnStages';
import { detectFilePurpose, hasStatementBalances } from './detectFilePurpose';
import { isOnlyBookingRequest } from './fileBookingRequest';
import { acceptedFiles, suggestWebUploadIntentFromFiles, validateWebUploadIntent } from './fileNames';
import { findFileWithUnclearName, needsCustomerNames, type PendingFiles, type UploadRequest } from './pendingFiles';
import { createCustomerFileCheck, isStatementPartyName } from './statementNames';
import { buildPartRequest } from './unreadParts';
import type { FileHints, UploadedFile, UploadIntent } from './upload';
import { inferWebUploadIntent, isBankSheetUpload } from './uploadIntents';

/** Opens a file only if its name doesn't say what it is for. */
export async function loadFileHints(files: readonly UploadedFile[], token: string): Promise<FileHints> {
  const isCustomer = needsCustomerNames(files) ? await createCustomerFileCheck(token) : undefined;
  const list = findFileWithUnclearName(files, isCustomer);
  return { isCustomer, holds: list && (await detectFilePurpose(list, token).catch(() => null)) };
}

function isAboutSomethingElse(words: string): boolean {
  const asks = isQuestionMessage(words) || isAssistantQuestion(words) || parsePersonalBriefRequest(words) !== null;
  return asks || readYesOrNo(words) !== null || beginsWithCommand(words) || isAssistantChitchat(words);
}

const NAMES_CONTENT = /^(?:matumizi|gharama|malipo|ripoti|report|taarifa|expenses?)\b/i;

/** "Matumizi ya leo" (today's expenses) may describe a file, and "create what is not there" asks to book it. */
function isRequest(words: string): boolean {
  if (words.split(/[,.;]\s+/).some((part) => isOnlyBookingRequest(part)) && !words.includes('?')) return false;
  const isOrder = beginsWithCommand(words) && !NAMES_CONTENT.test(words);
  return isQuestionMessage(words) || readYesOrNo(words) !== null || isOrder || isAssistantChitchat(words);
}

const HANDS_OVER = createStartPhraseRegex('pakia, upload, import, scan, skana, chambua');
const FILE_WORK = [lazyBankReconciliation, lazyCustomerStatement, expenseImport, lazyCustomerExpense];

/** "Linganisha benk CRDB" (reconcile bank CRDB) asks to upload a file. If one waits already, that file is meant. */
function asksForFile(turn: Turn): boolean {
  const { typedText } = turn;
  if (isQuestionMessage(typedText) || isRecordViewRequest(turn)) return false;
  const isWork = isSupplierStatementImportCommand(typedText) || FILE_WORK.some(({ isStart }) => isStart(turn));
  return isWork || HANDS_OVER.test(typedText);
}

const conversations = turnStages.flatMap((stage) => ('conversation' in stage ? stage.conversation : []));

function isForOpenDraft(turn: Turn): boolean {
  return conversations.some((conversation) => {
    const draft = turn.session[conversation.slot];
    return draft && (conversation.changes?.(draft, turn) || conversation.belongsToDraft(draft, turn));
  });
}

/** An order for a payment never says what a spreadsheet is for. */
function ordersMoney(turn: Turn): boolean {
  return conversations.some((conversation) => 'answerFit' in conversation && conversation.isStart(turn));
}

/** True for an order whose amount, date and number are in the picture. */
function pictureFills(turn: Turn, purpose: UploadIntent | null): boolean {
  return conversations.some((conversation) => {
    const isFilled = 'takeSlip' in conversation && conversation.takeSlip !== undefined;
    const isOfPurpose = (conversation.slot === 'invoiceCreateDraft') === (purpose === 'invoice');
    return isFilled && isOfPurpose && conversation.isStart(turn);
  });
}

/**
 * "Salio la supplier QIM" (balance of the supplier QIM) asks for records, although the words could also describe a
 * file.
 */
function wantsRecords(turn: Turn): boolean {
  const { typedText, session } = turn;
  if (isQuestionMessage(typedText) || isRecordViewRequest({ normalizedText: typedText, typedText: '' })) return true;
  if (understandRequest(typedText, session.conversationMemory).action.kind === 'fetch_data') return true;
  return isAssistantQuestion(typedText) && !isConversationStart(turn) && !isSupplierStatementImportCommand(typedText);
}

/** Without the file's name, only the user's words count. */
const ANY_PICTURE = { name: '', kind: 'image' } as const;

/** What the message says the files are for. Null if it is about something else. */
function purposeIn(turn: Turn, { files, isCustomer, holds }: PendingFiles, isAsked: boolean): UploadIntent | null {
  const { typedText } = turn;
  if (isAsked && isBankSheetUpload(typedText, files) && !isQuestionMessage(typedText) && !ordersMoney(turn))
    return 'bank_statement';
  // "Topup Gurudumu kutoka NMB" (top up Gurudumu from NMB) takes its amount from the slip in the picture.
  const isPicture = files.every(({ kind }) => kind === 'image');
  const isOfPicture = isPicture && (isAsked || readMentionedAmounts(typedText).length === 0);
  const isOrder = ordersMoney(turn) || (isAsked && isPaymentCommand(typedText));
  const isSlip = isOfPicture && isOrder && !isQuestionMessage(typedText);
  const named = inferWebUploadIntent(typedText, [ANY_PICTURE]) ?? (isSlip ? 'slip' : null);
  // "Taarifa ya benki" (bank statement) answers what the file is for, and doesn't ask for a statement.
  const lacksAmount = isSlip && readMentionedAmounts(typedText).length === 0 && pictureFills(turn, named);
  const isOther = isAsked ? !lacksAmount && isRequest(typedText) && !asksForFile(turn) : wantsRecords(turn);
  if (!named || isOther) return null;
  if (files.every(({ kind }) => kind === 'excel') && ordersMoney(turn)) return null;
  const purpose = inferWebUploadIntent(typedText, files, isCustomer) ?? named;
  // "Wakate kwenye invoice" (they should deduct it from the invoice) doesn't describe a spreadsheet.
  const isGuess = purpose !== named && purpose === inferWebUploadIntent('', files, isCustomer);
  if (isGuess && holds) return null;
  // A spreadsheet has its own amounts, so another amount belongs to another request.
  const isOfSheet = acceptedFiles[purpose].kinds.includes('excel') && !isPicture;
  return isOfSheet && readMentionedAmounts(typedText).length > 0 ? null : purpose;
}

/** "Topup Makambako 5m" (top up Makambako with 5m) is about the picture, if the picture has that amount. */
async function isOrderOfPicture(turn: Turn, { files }: PendingFiles): Promise<boolean> {
  const amounts = readMentionedAmounts(turn.typedText).flatMap(({ value }) => value ?? []);
  const isOrder = pictureFills(turn, 'slip') || isPaymentCommand(turn.typedText);
  if (amounts.length === 0 || !isOrder || files.some(({ kind }) => kind !== 'image')) return false;
  const texts = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
  return texts.flatMap(readPrintedFigures).some(({ amount }) => amounts.includes(amount));
}

/** "Ukaguzi wa 676" (inspection of 676) is about a picture that names T 676 DLG. */
async function namesTruckOfPicture({ typedText }: Turn, { files }: PendingFiles): Promise<boolean> {
  const said = typedText.match(/(?<![\d,.])\d{3}(?!\d|[,.]\d)/g) ?? [];
  if (said.length === 0 || isQuestionMessage(typedText) || files.some(({ kind }) => kind !== 'image')) return false;
  const texts = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
  const plates = texts.flatMap((text) => text.match(TANZANIAN_PLATE) ?? []);
  return said.every((digits) => plates.some((plate) => plate.includes(digits)));
}

const LONGEST_QUESTION = 4;

const OF_WAY = /fik|ondok|pakua|shush|\b(?:wapi|where|arriv|reach|deliver|offload)/i;

/** Adds the picture's invoice number or truck to "imelipwa?" (is it paid?) or "imefika?" (has it arrived?). */
export async function completePictureQuestion({ typedText }: Turn, { files }: PendingFiles): Promise<string | null> {
  const [file, another] = files;
  const isShort = typedText.split(/\s+/).length <= LONGEST_QUESTION && findInvoiceNumbers(typedText).length === 0;
  if (!file || another || file.kind !== 'image' || !isShort || !isQuestionMessage(typedText)) return null;
  const text = await recognizeDocumentTextFromAsset(file).catch(() => '');
  if (OF_WAY.test(typedText)) {
    const truck = findOnlyTruckPlate(text);
    return truck ? `${formatPlateForDisplay(truck)} ${typedText}` : null;
  }
  const [number, other] = findInvoiceNumbers(text);
  return number && !other ? `${number} ${typedText}` : null;
}

async function isBankStatementOf(words: string, { files }: PendingFiles, token: string): Promise<boolean> {
  const [file] = files;
  const fits = file && validateWebUploadIntent('bank_statement', files) === null;
  return fits ? (await isStatementPartyName('bank_statement', words, token)) && hasStatementBalances(file) : false;
}

const TAKES = /^(?:nime|tume)?toa\s+/i;

/** "Toa petty cash dar" (take it from petty cash Dar) names the account that has paid what is in the picture. */
async function payerOfPicture({ typedText, options }: Turn, { files }: PendingFiles): Promise<string | null> {
  if (!TAKES.test(typedText) || files.some(({ kind }) => kind !== 'image')) return null;
  const account = typedText.replace(TAKES, '');
  return (await isStatementPartyName('bank_statement', account, options.token ?? '')) ? account : null;
}

type HeldReply = Omit<UploadRequest, 'files'> | 'let go' | 'not told';

/**
 * What a message says about waiting files. Null if it is about something else. `isAsked` is true if the last reply was
 * our question about them.
 */
export async function readReplyAboutFiles(turn: Turn, held: PendingFiles, isAsked: boolean): Promise<HeldReply | null> {
  await loadOpenConversationCode(turn);
  const { typedText, session, options } = turn;
  const { suggested, awaitsName, left } = held;
  const said = readYesOrNo(typedText);
  const isFree = !hasOpenDraftOrAction(session);
  if (said === 'no') return isFree ? 'let go' : null;
  if (left && suggested) {
    const isAll = mentionsAllAccounts(typedText) && !isForOpenDraft(turn);
    const part = isAll
      ? typedText
      : left.parts.find((each) => buildPartRequest(left, each).toLowerCase() === typedText.trim().toLowerCase());
    return part === undefined ? null : { intent: suggested, words: '', name: left.name, part };
  }
  const areAll = isAsked && awaitsName && suggested === 'bank_statement' && mentionsAllAccounts(typedText);
  if (said === 'yes' && (!isFree || awaitsName) && !areAll) return null;
  if (!isAsked && isForOpenDraft(turn)) return null;

  const purpose = purposeIn(turn, held, isAsked);
  if (awaitsName && suggested) {
    const isName =
      purpose === suggested ||
      areAll ||
      (isAsked && !isAboutSomethingElse(typedText)) ||
      (isFree && (await isStatementPartyName(suggested, typedText, options.token ?? '')));
    return isName ? { intent: suggested, words: '', name: typedText } : null;
  }
  if (purpose) return { intent: purpose, words: typedText };
  const payer = isAsked ? await payerOfPicture(turn, held) : null;
  if (payer) return { intent: 'slip', words: `cash withdraw ${payer}` };
  if (isAsked && (await isOrderOfPicture(turn, held))) return { intent: 'slip', words: typedText };
  if (isAsked && (await namesTruckOfPicture(turn, held))) {
    // "Mafuta 938" (fuel 938) books the receipt as a cost of truck 938.
    return { intent: mentionsOnlyTruckCost(typedText) ? 'expense' : 'slip', words: typedText };
  }
  // If the user answers with the name of an account, the file is this account's statement.
  if (isAsked && (await isBankStatementOf(typedText, held, options.token ?? ''))) {
    return { intent: 'bank_statement', words: '', name: typedText };
  }
  // "Post zote" (post all) is about what is in the file.
  const isOfFile = isAsked && (isPostAllIntent(typedText) || isFileDescription(turn, held));
  const isOther = isAboutSomethingElse(typedText) && !isOfFile;
  if (said === null && (!isFree || !isAsked || isOther)) return null;
  if (!isAsked || !suggested) return 'not told';
  const likely = await purposeOfHeld(held, options.token ?? '');
  // "Weka zote isipokuwa parking" (book all except parking) says more than a yes.
  const isBare = said === 'yes' || (isPostAllIntent(typedText) && !readExceptionText(typedText));
  // "Mafuta 938" (fuel 938) books the receipt as a cost of truck 938.
  const [only, another] = held.files;
  if (only?.kind === 'image' && !another && mentionsOnlyTruckCost(typedText))
    return { intent: 'expense', words: typedText };
  return likely
    ? { intent: likely, words: isBare ? '' : typedText, isOrdered: isPostAllIntent(typedText) }
    : 'not told';
}

/** The user may have answered before we could open the file. We don't guess what a PDF is for. */
async function purposeOfHeld({ files, suggested, holds }: PendingFiles, token: string): Promise<UploadIntent | null> {
  const [only, another] = files;
  const isGuess = !holds && only && !another && suggested === suggestWebUploadIntentFromFiles(files);
  const found = isGuess ? await detectFilePurpose(only, token).catch(() => null) : null;
  return found ?? (isGuess && only.kind === 'pdf' ? null : suggested);
}

const OF_FILE =
  /\b(?:statement|taarifa|stmt|fail[ie]|files?|list|orodha|ledger|ag(?:e)?ing|ripoti|report|form|fomu|mafuta|diesel|fuel|gharama|matumizi|expenses?|costs?|invoices?|ankara|bili|bills?|madeni|deni|charges|benki?|bank|akaunti|account|miamala|mpesa|wallet|hii|hizi|this|these|yao|yake|their|wametuma|wamelipa|watalipa|wanadai|sent|wiki|week|mwezi|month|leo|today)\b/i;

/** Right after an upload, a message that asks for nothing and has no amount only describes the file. */
export function isFileDescription(turn: Turn, { files }: PendingFiles): boolean {
  const { typedText } = turn;
  const names = files.map(({ name }) => name.toLowerCase());
  const isNamed = typedText
    .split(/[^\p{L}\d]+/u)
    .some((word) => word.length > 3 && names.some((name) => name.includes(word.toLowerCase())));
  return (
    !isRequest(typedText) &&
    readMentionedAmounts(typedText).length === 0 &&
    !isForOpenDraft(turn) &&
    (isNamed || OF_FILE.test(typedText))
  );
}

/** Right after we have read a file, a message may correct what it is for, or whose it is. */
export async function readUploadCorrection(
  turn: Turn,
  read: PendingFiles,
): Promise<Omit<UploadRequest, 'files'> | null> {
  const { typedText, options } = turn;
  const { suggested } = read;
  // "Weka matumizi haya" (book these expenses) leaves out the money that came in.
  const areCosts = isOnlyBookingRequest(typedText) && /\b(?:matumizi|gharama|expenses?|costs?)\b/i.test(typedText);
  if (suggested === 'bank_statement' && areCosts) return { intent: 'expense', words: typedText };
  const said = await readReplyAboutFiles(turn, read, false);
  // "Expenses za trip" (the trip's expenses) only repeats how we have read the file.
  const isSame = said && typeof said === 'object' && said.intent === 'expense' && suggested === 'expense';
  if (said && typeof said === 'object' && !isSame) return said;
  if (said !== null || !suggested || isForOpenDraft(turn)) return null;
  // If the user asks what is missing, we compare the statement again.
  if (suggested === 'bank_statement' && isMissingLinesQuestion(typedText)) return { intent: suggested, words: '' };
  const isNamed = !isOfReadParty(turn) && (await isStatementPartyName(suggested, typedText, options.token ?? ''));
  return isNamed ? { intent: suggested, words: typedText } : null;
}

/** "Kibaha" only repeats the name after the statement of Kibaha Tyre Centre. */
function isOfReadParty({ typedText, session }: Turn): boolean {
  const { expenseImport, customerInvoiceStatementDraft: statement, bankReconDraft } = session;
  const parties = [expenseImport?.supplierLabel, statement?.customerLabel, bankReconDraft?.accountLabel];
  const said = splitIntoNameWords(typedText);
  return parties.some((party) => said.every((word) => fieldText(party).toLowerCase().includes(word)));
}
