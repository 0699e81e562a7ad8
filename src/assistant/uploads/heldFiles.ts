import { isSupplierStatementImportCommand } from '@/assistant/imports/suppliers/statementWords';
import { isOnlyWord } from '@/assistant/imports/told/told';
import { isAssistantChitchat } from '@/assistant/language/beside-requests/smallTalk';
import { parsePersonalBriefRequest } from '@/assistant/language/report-requests/personalBrief';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { namesTruckCost } from '@/assistant/money/slips/led-elsewhere/ledElsewhere';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { linesOpen } from '@/assistant/turn/open-file/linesOpen';
import { startsConversation } from '@/assistant/turn/what-waits/openQuestion';
import { hasBalances, isOfPhone, purposeInFile } from '@/assistant/uploads/file-kinds/purposeInFile';
import { asPhoto, asSeen } from '@/assistant/uploads/file-kinds/singlePapers';
import {
  acceptedFiles,
  inferWebUploadIntent,
  isSheetOfBank,
  suggestWebUploadIntentFromFiles,
  validateWebUploadIntent,
} from '@/assistant/uploads/file-kinds/uploadIntents';
import { ordersFile, ordersThis, saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { nameTold, saysMoreThanName, tellsOfLine, tellsWhereItWent } from '@/assistant/uploads/said-beside/nameTold';
import { customersByName, isStatementName } from '@/assistant/uploads/said-beside/statementNames';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { fieldText } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { recognizeDocumentTextFromAsset } from '@/records/documents/documentText';
import { onlyTruckIn, TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { formatPlateForDisplay, truckPlatesMatch } from '@/records/trucks/plates';
import { isPostAllIntent } from '../imports/importWords';
import { beginsWithCommand } from '../language/commandWords';
import { asksForRecords, hasQuestionWord, isAssistantQuestion } from '../language/questionTests';
import { asksForLacking, saysAllAccounts } from '../reconciliation/reconciliationCommands';
import { isReconDraft } from '../reconciliation/reconciliationTypes';
import { isAnythingOpen } from '../turn/draftSlots';
import type { Turn } from '../turn/turn';
import { turnStages } from '../turn/turnStages';
import { type LeftParts, partRequest } from './leftParts';
import type { KnownOfFiles, UploadedFile, UploadIntent } from './upload';
import { uploadIntents } from './uploadTable';

type Files = readonly UploadedFile[];
type IsCustomer = KnownOfFiles['isCustomer'];

/** Files of which their user has still to say something: what they are for, or whose they are. */
export interface HeldFiles {
  readonly files: Files;
  readonly suggested: UploadIntent | null;
  /** Read already for what is suggested, but nobody knows whose statement it is. */
  readonly awaitsName?: true;
  /** Told of its lines before anybody has named it. */
  readonly told?: string;
  /** Read already, but for these parts. */
  readonly left?: LeftParts;
  readonly isCustomer?: IsCustomer;
  /** What they are for by what stands in them; nothing while nobody has looked. */
  readonly holds?: UploadIntent | null;
}

export interface HandedOver {
  readonly intent: UploadIntent;
  readonly files: Files;
  readonly words: string;
  readonly asked?: string;
  readonly name?: string;
  readonly part?: string;
  readonly isOwnMoney?: boolean;
  /** It was said that all of it is to be booked. */
  readonly isOrdered?: boolean;
}

export const CHOOSE_ACTION =
  'Chagua kitendo kutoka vitufe hapa chini, au andika: "balance transfer from QIM to cash yard total amount", ' +
  '"personal expense to Tuvi kutoka supplier QIM", "scan invoice", "slip", "expense".';

/** Else only the name, or another part, is missing. */
export function asksPurpose({ awaitsName, left }: Pick<HeldFiles, 'awaitsName' | 'left'>): boolean {
  return !awaitsName && !left;
}

/** With the intent that was chosen, else the likeliest one. */
export function holdFiles(
  handed: Files,
  chosen?: UploadIntent,
  { files = handed, isCustomer, holds }: KnownOfFiles = {},
): HeldFiles | null {
  if (files.length === 0) return null;
  const fits = (intent: UploadIntent) => validateWebUploadIntent(intent, files) === null;
  const others: readonly UploadIntent[] = ['slip', ...uploadIntents];
  const likely = holds ?? suggestWebUploadIntentFromFiles(files, isCustomer) ?? others.find(fits) ?? null;
  return { files, suggested: chosen ?? likely, isCustomer, holds };
}

/** A lone file that looks like one, or any that suits while one is expected. Of several, none may vanish. */
export function isBankStatement(files: Files, isExpected: boolean): boolean {
  const isMeant = isExpected || suggestWebUploadIntentFromFiles(files) === 'bank_statement';
  return isMeant && validateWebUploadIntent('bank_statement', files) === null;
}

/** Does it depend on the names of the customers what the files seem to be for? */
function mayBeOfCustomer(files: Files): boolean {
  return suggestWebUploadIntentFromFiles(files, () => true) !== suggestWebUploadIntentFromFiles(files);
}

/** Nobody hands over the statements of more accounts at once. */
const MOST_STATEMENTS = 6;

/** What stands in lists or papers tells more than their names. */
const toLookInto = (files: Files): Files =>
  files.length <= MOST_STATEMENTS && files.every(({ kind }) => kind === 'excel' || kind === 'pdf') ? files : [];

export function areKnownByName(files: Files): boolean {
  return !mayBeOfCustomer(files) && toLookInto(files).length === 0 && files.every(({ kind }) => kind !== 'pdf');
}

/** Only where a file doesn't tell what it is, its name does. */
export async function knownOfFiles(handed: Files, token: string): Promise<KnownOfFiles> {
  const files = await Promise.all(handed.map((file) => asSeen(file, token)));
  const isCustomer = mayBeOfCustomer(files) ? await customersByName(token) : undefined;
  const found = await Promise.all(toLookInto(files).map((file) => purposeInFile(file, token).catch(() => null)));
  // Of several, only the statements of accounts are read together.
  const [own, another] = found;
  const areStatements = another !== undefined && found.every((each) => each === 'bank_statement');
  const isNamedSo = isBankStatement(files, false);
  const holds = areStatements || (!own && isNamedSo) ? 'bank_statement' : another === undefined ? own : undefined;
  // A PDF that is no list of anything is a paper, whatever stands on it.
  const isPaper = files.length === 1 && files[0]?.kind === 'pdf' && !holds;
  return { isCustomer, holds, files: isPaper ? files.map(asPhoto) : files };
}

/** The answer to another question, a question, another request, a greeting. */
function isAboutSomethingElse(words: string): boolean {
  const asks = hasQuestionWord(words) || isAssistantQuestion(words) || parsePersonalBriefRequest(words) !== null;
  return asks || readAnswer(words) !== null || beginsWithCommand(words) || isAssistantChitchat(words);
}

const NAMES_CONTENT = /^(?:matumizi|gharama|malipo|ripoti|report|taarifa|expenses?)\b/i;

/** In as many words: "matumizi ya leo" may also say what a file holds, and "create what is not there" asks nothing. */
function isRequest(words: string): boolean {
  if (words.split(/[,.;]\s+/).some((part) => saysPutIn(part)) && !words.includes('?')) return false;
  const isOrder = beginsWithCommand(words) && !NAMES_CONTENT.test(words);
  return hasQuestionWord(words) || readAnswer(words) !== null || isOrder || isAssistantChitchat(words);
}

const conversations = turnStages.flatMap((stage) => ('conversation' in stage ? stage.conversation : []));

function isForOpenDraft(turn: Turn): boolean {
  return conversations.some((conversation) => {
    const draft = turn.session[conversation.slot];
    return draft && (conversation.changes?.(draft, turn) || conversation.continues(draft, turn));
  });
}

/** For a sheet it is never the purpose. */
function ordersMoney(turn: Turn): boolean {
  return conversations.some((conversation) => 'answerFit' in conversation && conversation.starts(turn));
}

/** An order whose amount, day and number stand in its picture. */
function pictureFills(turn: Turn, purpose: UploadIntent | null): boolean {
  return conversations.some((conversation) => {
    const isFilled = 'takeSlip' in conversation && conversation.takeSlip !== undefined;
    const isOfPurpose = (conversation.slot === 'invoiceCreateDraft') === (purpose === 'invoice');
    return isFilled && isOfPurpose && conversation.starts(turn);
  });
}

/** Wants to know or see something, with words that could also be a file's purpose: "Salio la supplier QIM". */
function wantsRecords(turn: Turn): boolean {
  const { words, session } = turn;
  if (hasQuestionWord(words) || asksForRecords({ text: words, words: '' })) return true;
  if (understandRequest(words, session.conversationMemory).action.kind === 'fetch_data') return true;
  return isAssistantQuestion(words) && !startsConversation(turn) && !isSupplierStatementImportCommand(words);
}

/** Of a picture without a name, only the words tell what it is for. */
const ANY_PICTURE = { name: '', kind: 'image' } as const;

/** What the words say that the files are for; null when they are about something else. */
function purposeIn(turn: Turn, { files, isCustomer, holds }: HeldFiles, isAsked: boolean): UploadIntent | null {
  const { words } = turn;
  if (isAsked && isSheetOfBank(words, files) && !hasQuestionWord(words) && !ordersMoney(turn)) return 'bank_statement';
  // "Topup Gurudumu kutoka NMB", with the slip that has the amount. One that is typed beside the picture is of it, too.
  const isPicture = files.every(({ kind }) => kind === 'image');
  const isOfPicture = isPicture && (isAsked || readNamedAmounts(words).length === 0);
  const isOrder = ordersMoney(turn) || (isAsked && movesOrPays(words));
  const isSlip = isOfPicture && isOrder && !hasQuestionWord(words);
  const named = inferWebUploadIntent(words, [ANY_PICTURE]) ?? (isSlip ? 'slip' : null);
  // In answer to what the file is for, "taarifa ya benki" asks for none.
  const lacksAmount = isSlip && readNamedAmounts(words).length === 0 && pictureFills(turn, named);
  if (!named || (isAsked ? !lacksAmount && isRequest(words) : wantsRecords(turn))) return null;
  if (files.every(({ kind }) => kind === 'excel') && ordersMoney(turn)) return null;
  const purpose = inferWebUploadIntent(words, files, isCustomer) ?? named;
  // "Wakate kwenye invoice" says nothing of a sheet: what it holds does.
  const isGuess = purpose !== named && purpose === inferWebUploadIntent('', files, isCustomer);
  if (isGuess && holds) return null;
  // A sheet has its own amounts: another one belongs to an order.
  const isOfSheet = acceptedFiles[purpose].kinds.includes('excel') && !isPicture;
  return isOfSheet && readNamedAmounts(words).length > 0 ? null : purpose;
}

/** "Topup Makambako 5m", right behind the picture that says so: what it tells of the payment counts. */
async function isOrderOfPicture(turn: Turn, { files }: HeldFiles): Promise<boolean> {
  const amounts = readNamedAmounts(turn.words).flatMap(({ value }) => value ?? []);
  const isOrder = pictureFills(turn, 'slip') || movesOrPays(turn.words);
  if (amounts.length === 0 || !isOrder || files.some(({ kind }) => kind !== 'image')) return false;
  const texts = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
  return texts.flatMap(figuresIn).some(({ amount }) => amounts.includes(amount));
}

/** "Ukaguzi wa 676", beside a picture of a paper of T 676 DLG, is said of it. */
async function namesTruckOfPicture({ words }: Turn, { files }: HeldFiles): Promise<boolean> {
  const said = words.match(/(?<![\d,.])\d{3}(?!\d|[,.]\d)/g) ?? [];
  if (said.length === 0 || hasQuestionWord(words) || files.some(({ kind }) => kind !== 'image')) return false;
  const texts = await Promise.all(files.map((file) => recognizeDocumentTextFromAsset(file).catch(() => '')));
  const plates = texts.flatMap((text) => text.match(TANZANIAN) ?? []);
  return said.every((digits) => plates.some((plate) => plate.includes(digits)));
}

const LONGEST_QUESTION = 4;

const OF_WAY = /fik|ondok|pakua|shush|\b(?:wapi|where|arriv|reach|deliver|offload)/i;

/**
 * "Imelipwa?", right behind a picture of an invoice, is asked of that one, and "imefika?" of the truck on a waybill: the
 * question with its number or plate.
 */
export async function askedOfPicture({ words }: Turn, { files }: HeldFiles): Promise<string | null> {
  const [file, another] = files;
  const isShort = words.split(/\s+/).length <= LONGEST_QUESTION && invoiceNumbersIn(words).length === 0;
  if (!file || another || file.kind !== 'image' || !isShort || !hasQuestionWord(words)) return null;
  const text = await recognizeDocumentTextFromAsset(file).catch(() => '');
  if (OF_WAY.test(words)) {
    const truck = onlyTruckIn(text);
    return truck ? `${formatPlateForDisplay(truck)} ${words}` : null;
  }
  const [number, other] = invoiceNumbersIn(text);
  return number && !other ? `${number} ${words}` : null;
}

async function isBankStatementOf(words: string, { files }: HeldFiles, token: string): Promise<boolean> {
  const [file] = files;
  const fits = file && validateWebUploadIntent('bank_statement', files) === null;
  return fits ? (await isStatementName('bank_statement', words, token)) && hasBalances(file) : false;
}

const TAKES = /^(?:nime|tume)?toa\s+/i;

/** "Toa petty cash dar", right behind a picture, names the account that has paid, and asks for no statement. */
async function payerOfPicture({ words, options }: Turn, { files }: HeldFiles): Promise<string | null> {
  if (!TAKES.test(words) || files.some(({ kind }) => kind !== 'image')) return null;
  const account = words.replace(TAKES, '');
  return (await isStatementName('bank_statement', account, options.token ?? '')) ? account : null;
}

/** "T 952 DZX haijavuka bado, itoe", where no open line is that truck's: so it is left out of the list that waits; else null. */
export function leftOutOfHeld({ words, session }: Turn): string | null {
  const plates = platesIn(words);
  const trucks = linesOpen(session).flatMap(({ truck, trailer = '' }) => [truck, trailer]);
  const isOther = !trucks.some((truck) => plates.some((plate) => truckPlatesMatch(truck, plate)));
  const isLeftOut = plates.length > 0 && trucks.length > 0 && isOther && leaves(words) && !hasQuestionWord(words);
  return isLeftOut ? plates.map((plate) => `${formatPlateForDisplay(plate)} itoe`).join('. ') : null;
}

/** "Cheque ya Mto Copper haijaiva, iache", before a bank's statement is read: one of its lines, and not the file. */
async function namesPayment(turn: Turn): Promise<boolean> {
  const { facts } = factsIn(turn.words, await readRecordNames(turn), []);
  return facts.some(
    (fact) => fact.is === 'figure' || (fact.is === 'party' && !fact.named.account && !isOnlyWord(fact)),
  );
}

type HeldReply = Omit<HandedOver, 'files'> | 'let go' | 'not told' | 'not named';

/**
 * What a message makes of the held files; null when it is about something else. `isAsked` says that the reply above it
 * was their question: later, whatever is open comes first.
 */
export async function replyToFiles(turn: Turn, held: HeldFiles, isAsked: boolean): Promise<HeldReply | null> {
  const { words, session, options } = turn;
  const { suggested, awaitsName, left } = held;
  const said = readAnswer(words);
  const isFree = !isAnythingOpen(session);
  const token = options.token ?? '';
  // "Hapana, ile ya collections" names another one.
  const renamed = isAsked && awaitsName && suggested && said === 'no' ? await nameTold(words, suggested, token) : null;
  if (renamed && suggested) return { intent: suggested, ...renamed };
  if (said === 'no' && isAsked && awaitsName && suggested === 'bank_statement' && (await namesPayment(turn)))
    return 'not named';
  if (said === 'no') return isFree ? 'let go' : null;
  if (left && suggested) {
    const isAll = saysAllAccounts(words) && !isForOpenDraft(turn);
    const part = isAll
      ? words
      : left.parts.find((each) => partRequest(left, each).toLowerCase() === words.trim().toLowerCase());
    return part === undefined ? null : { intent: suggested, words: '', name: left.name, part };
  }
  const areAll = isAsked && awaitsName && suggested === 'bank_statement' && saysAllAccounts(words);
  if (said === 'yes' && (!isFree || awaitsName) && !areAll) return null;
  if (!isAsked && isForOpenDraft(turn)) return null;

  const purpose = purposeIn(turn, held, isAsked);
  if (awaitsName && suggested) {
    const isAlone = areAll || (await isStatementName(suggested, words, token));
    const saysMore = !isAlone || tellsWhereItWent(words) || saysMoreThanName(words);
    const told = isAsked && saysMore ? await nameTold(words, suggested, token) : null;
    if (told) return { intent: suggested, ...told };
    // "Nimelipa haya Mbeya", "kwa mpesa yangu": whoever names no account has paid with his own money.
    const isOwnMoney = isAsked && suggested === 'bank_statement' && !isAlone && !isAboutSomethingElse(words);
    if (isOwnMoney && held.files[0] && (await isOfPhone(held.files[0])))
      return { intent: 'expense', words, isOwnMoney };
    const isOfLines = isPostAllIntent(words) || tellsOfLine(words) || ordersFile(words);
    const isName =
      !tellsWhereItWent(words) &&
      (purpose === suggested ||
        areAll ||
        (isAsked && !isOfLines && !isAboutSomethingElse(words)) ||
        (isFree && isAlone));
    const isOfFile = isFree && (isPostAllIntent(words) || saysPutIn(words) || (isAsked && isOfLines));
    if (isOfFile && !isName) return 'not named';
    return isName ? { intent: suggested, words: '', name: words } : null;
  }
  if (purpose) return { intent: purpose, words };
  const payer = isAsked ? await payerOfPicture(turn, held) : null;
  if (payer) return { intent: 'slip', words: `cash withdraw ${payer}` };
  if (isAsked && (await isOrderOfPicture(turn, held))) return { intent: 'slip', words };
  if (isAsked && (await namesTruckOfPicture(turn, held))) {
    // "Mafuta 938": the receipt is a cost of that truck's trip.
    return { intent: namesTruckCost(words) ? 'expense' : 'slip', words };
  }
  // "Hii ya Congo ni nini? Iweke kwenye gari husika": what it is, its review tells.
  const isPicture = held.files.every(({ kind }) => kind === 'image');
  const ordered = isAsked && isFree && isPicture ? ordersThis(words) : null;
  if (ordered) return { intent: 'slip', words: ordered };
  // The name of an account, in answer to what the file is for, says whose statement it is.
  if (isAsked && (await isBankStatementOf(words, held, options.token ?? ''))) {
    return { intent: 'bank_statement', words: '', name: words };
  }
  // "Post zote" is said of what stands in it.
  const isOfFile = isAsked && (isPostAllIntent(words) || describesFile(turn, held));
  const isOther = isAboutSomethingElse(words) && !isOfFile;
  if (said === null && (!isFree || !isAsked || isOther)) return null;
  // Once the list before it is done, a yes goes on with the next one.
  if ((!isAsked && said !== 'yes') || !suggested) return 'not told';
  const likely = await purposeOfHeld(held, options.token ?? '');
  const isBare = said === 'yes' || isPostAllIntent(words);
  // "Mafuta 938": the receipt is a cost of that truck's trip.
  const [only, another] = held.files;
  if (only?.kind === 'image' && !another && namesTruckCost(words)) return { intent: 'expense', words };
  return likely ? { intent: likely, words: isBare ? '' : words, isOrdered: isPostAllIntent(words) } : 'not told';
}

/** Somebody may have answered before the file could be looked into. What a paper is, nobody guesses. */
async function purposeOfHeld({ files, suggested, holds }: HeldFiles, token: string): Promise<UploadIntent | null> {
  const [only, another] = files;
  const isGuess = !holds && only && !another && suggested === suggestWebUploadIntentFromFiles(files);
  const found = isGuess ? await purposeInFile(only, token).catch(() => null) : null;
  return found ?? (isGuess && only.kind === 'pdf' ? null : suggested);
}

const OF_FILE = new RegExp(
  wrapped`
    \b(?:
      statement|taarifa|stmt|fail[ie]|files?|pages?|ukurasa|karatasi|list|orodha|ledger|ag(?:e)?ing|ripoti|report|form|fomu|mafuta|diesel|
      fuel|gharama|matumizi|expenses?|costs?|invoices?|ankara|bili|bills?|madeni|deni|charges|benki?|bank|akaunti|
      account|miamala|mpesa|wallet|hii|hizi|this|these|yao|yake|their|wametuma|wamelipa|watalipa|wanadai|sent|wiki|
      week|mwezi|month|leo|today
    )\b
  `,
  'i',
);

/** "Wateja wa Bujumbura. Zilizolipwa tu ziingie": whose file it is, before what shall become of it */
const OF_PARTY =
  /^\W*(?:(?:m|wa)teja|customers?|(?:m|wa)sambazaji|suppliers?|wakala|agents?)\s+(?:wa|of|from|in)\s+\p{L}+(?:\s\p{L}+)?[.;,]\s+\p{L}/iu;

/** Right behind a file, what is no request and has no amount only says what the file is. */
export function describesFile(turn: Turn, { files }: HeldFiles): boolean {
  const { words } = turn;
  const names = files.map(({ name }) => name.toLowerCase());
  const isNamed = words
    .split(/[^\p{L}\d]+/u)
    .some((word) => word.length > 3 && names.some((name) => name.includes(word.toLowerCase())));
  return (
    !isRequest(words) &&
    readNamedAmounts(words).length === 0 &&
    !isForOpenDraft(turn) &&
    (isNamed || OF_FILE.test(words) || OF_PARTY.test(words))
  );
}

const LONGEST_NAME = 6;

/** "Page ya mwisho ya collections. Nani amelipa ambaye hatujamwandika?": which file it is, is no part of the question. */
export function askedBehindName(words: string): string {
  const [name = '', ...others] = words.split(/(?<=[.!;])\s+/);
  const isName = name.split(/\s+/).length <= LONGEST_NAME && OF_FILE.test(name) && !isRequest(name);
  const asked = others.join(' ');
  return isName && hasQuestionWord(asked) && asked.includes(' ') ? asked : words;
}

/** What only a paper about one payment is for. */
const OF_ONE_PAYMENT: readonly UploadIntent[] = ['slip', 'balance_transfer', 'personal_expense', 'personal_revenue'];

/** What is said right behind a file that was read at once, as far as it is what the file is, or whose. */
export async function saidOfRead(turn: Turn, read: HeldFiles): Promise<Omit<HandedOver, 'files'> | null> {
  const { words, options } = turn;
  const { suggested } = read;
  const said = await replyToFiles(turn, read, false);
  // "Expenses za trip" and "supplier payments za wiki hii" say nothing against what stands in it.
  const isSame = said && typeof said === 'object' && (said.intent === 'expense' || (read.holds && !said.name));
  // "Tulipe zote leo qim collections" is said of a list's lines.
  const isOfLines = said && typeof said === 'object' && OF_ONE_PAYMENT.includes(said.intent);
  if (isOfLines) return null;
  if (said && typeof said === 'object' && !isSame) return said;
  if (said !== null || !suggested || isForOpenDraft(turn)) return null;
  // What was read has left nothing open: it is held against the books once more.
  if (suggested === 'bank_statement' && asksForLacking(words)) return { intent: suggested, words: '' };
  if (isOfReadParty(turn)) return null;
  if (await isStatementName(suggested, words, options.token ?? '')) return { intent: suggested, words };
  const told = mayTellAccount(turn) ? await nameTold(words, 'bank_statement', options.token ?? '') : null;
  // "Petty cash Dar jana na leo", behind what was read as that till's
  const isKnown = told && fieldText(turn.session.bankReconDraft?.accountLabel).endsWith(told.name);
  return told && !isKnown ? { intent: 'bank_statement', ...told } : null;
}

const MOVES =
  /(?<!\p{L})(?:\p{L}*(?:end[ae]|to[ak]a|tum[aiw]\p{L}*|hami\p{L}+|pele\p{L}+|ingi[aza]\p{L}*|lip\p{L}+)|went|goes|sent|moved|paid|came|from|to)(?!\p{L})/iu;

/**
 * "Tunaihesabu kwenye Petty cash Dar", of a till without a number of the company's: who names no money that has moved tells in
 * which account it is kept, whatever stands above its lines.
 */
function mayTellAccount({ words, session: { bankReconDraft: draft } }: Turn): boolean {
  return isReconDraft(draft) && !draft.statementMetadata?.accountNumber && !MOVES.test(words) && !tellsOfLine(words);
}

/** "Kibaha", behind what was read as the statement of Kibaha Tyre Centre. */
function isOfReadParty({ words, session }: Turn): boolean {
  const { expenseImport, customerInvoiceStatementDraft: statement, bankReconDraft } = session;
  const parties = [expenseImport?.supplierLabel, statement?.customerLabel, bankReconDraft?.accountLabel];
  const said = words.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
  return parties.some((party) => said.every((word) => fieldText(party).toLowerCase().includes(word)));
}
