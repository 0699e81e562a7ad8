/*
 * Hands out the last answer once more, as a file, over WhatsApp or by mail. The session's handsOut
 * says what there is to give: a voucher, rows kept in lastDataSnapshot, or an action that fileOf
 * can turn into an export. The checks run in a fixed order: something to hand out, a sign-in, a
 * single invoice's paper, an older list, a mail, and then the file itself. Where no file can be
 * made, the user is told which list could be shown instead. A file made here sets handsOut again,
 * so the same answer can be asked for in another format.
 */
import { namesFileFormat, reportFormatFromText } from '@/assistant/language/report-requests/reportFormats';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { wantsWhatsAppShareFromText } from '@/reports/sharing/whatsAppExport';
import type { AssistantActionResult } from '../actions/actionResult';
import { runAssistantAction } from '../actions/actionTable';
import { assistantErrorMessage } from '../actions/askActions';
import { moduleTitle } from '../actions/moduleAccess';
import { handleLastPersonalFinanceExport } from '../money/personal/lastPersonalFinance';
import { handleLastBalanceTransferExport } from '../money/transfer/lastTransferExport';
import { confirmOrRun, showFirst } from '../requests/answerRequest';
import type { AssistantAction, ReportFormat } from '../requests/assistantAction';
import { writtenOut } from '../requests/written-out/writtenOut';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { HandOut } from '../turn/handOut';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withWay } from './exportRow';
import { fileOf, formatOf } from './fileOf';
import { asksForMail, handOutIn } from './handOutRequest';
import { exportAssistantDataSnapshot } from './moduleExports';
import type { ModuleRequest } from './moduleRows';

const NOTHING_READ = 'Hakuna data niliyosoma bado. Sema kwanza unachotaka, mfano "Nipe data ya wasambazaji".';
const NO_ROWS = 'Jibu la mwisho halina orodha ya kutuma, kwa hiyo sijatuma chochote.';

/**
 * Put above the summary in showOlder, so the user sees that the list belongs to an earlier
 * question.
 */
const IS_OLDER = 'Ulichouliza mwisho sikukijibu, kwa hiyo nina orodha ya kabla yake tu.';

/** People say "karatasi" for a spreadsheet when rows are before them. Null where no format is named. */
function exportFormatFromText(typed: string): ReportFormat | null {
  const text = writtenOut(typed);
  // "Karatasi" wins over any other format in the text except CSV.
  if (/\bkaratasi\b/.test(normalizeAssistantText(text)) && reportFormatFromText(text) !== 'csv') return 'xlsx';
  // Null lets the callers fall back to the format of the last answer instead of a guessed one.
  return namesFileFormat(text) ? reportFormatFromText(text) : null;
}

/** "Toa Excel" hands out what was answered last. A text that names another list isn't meant. */
export async function handOutLastAnswer(asked: Turn): Promise<AssistantTurnResult | null> {
  const words = handOutIn(asked.words);
  if (words === null) return null;
  // From here on the words are the bare order, without the reason given for it, so the reason
  // can't be read as a format or a target.
  const turn = { ...asked, words };
  const { session, options } = turn;
  // Null returns the turn to the caller as not meant for here; a result ends it.
  const { handsOut } = session;
  // "Ndiyo, weka" may still agree to something else.
  if (!handsOut) return readAnswer(asked.words) === 'yes' ? null : tellWhatCouldBe(turn);
  // Stands before every step that reads or shares data, as those need the token.
  if (!options.token) return { message: 'Tafadhali ingia tena ili ku-export.', session };
  const paper = invoiceShown(handsOut);
  if (paper) return confirmOrRun(paper, turn);
  // Comes before the mail check, because showOlder handles mails too, through mailOrFile. Vouchers
  // are left out of both steps and go on to fileOfAnswer.
  if (handsOut.isOlder && handsOut.kind !== 'voucher') return showOlder(handsOut, turn);
  if (asksForMail(words) && handsOut.kind !== 'voucher') return mailAnswer(handsOut, turn);
  try {
    const handed = await fileOfAnswer(handsOut, turn);
    if (!handed) return tellWhatCouldBe(turn);
    // withWay is applied to an answer that really exported something; a message without a file
    // passes unchanged.
    return handed.exported ? withWay(handed, { userText: words }) : handed;
  } catch (error) {
    // It can be asked for again.
    return { message: assistantErrorMessage(error), session: { ...session, handsOut: { ...handsOut } } };
  }
}

/** The paper of a single invoice comes from its page. */
function invoiceShown(handsOut: HandOut): AssistantAction | null {
  // Without a number there is no single invoice to open, and the usual path goes on.
  if (handsOut.kind !== 'tell_records' || handsOut.about !== 'invoice' || !handsOut.number) return null;
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: handsOut.number, hint: 'invoice_pdf' };
}

/**
 * Vouchers have no action or rows to build a file from, so the helpers for mails and older lists
 * don't accept them.
 */
type AnswerOrList = Exclude<HandOut, { kind: 'voucher' }>;

function mailOrFile(handsOut: AnswerOrList, { words }: Turn): AssistantAction | null {
  const isMail = asksForMail(words);
  // "Send that to my email as well" means the same file.
  const shown = handsOut.kind !== 'rows' && handsOut.kind.startsWith('export_') ? formatOf(handsOut) : undefined;
  // The format named in the words comes first, then that of the export last made, then Excel for a
  // mail and PDF for a file. "Email it" below an invoice picture mails the picture; below plain
  // rows it mails an Excel.
  const format = exportFormatFromText(words) ?? shown ?? (isMail ? 'xlsx' : 'pdf');
  const file = handsOut.kind === 'rows' ? ({ kind: 'export_shown', format } as const) : fileOf(handsOut, format);
  // Null from fileOf stays null, so no mail is built around a missing file.
  return file && isMail ? { kind: 'email_file', file } : file;
}

/** A mail leaves the company: it is shown first, as any other one. */
async function mailAnswer(handsOut: AnswerOrList, turn: Turn): Promise<AssistantTurnResult> {
  const mail = mailOrFile(handsOut, turn);
  return mail ? confirmOrRun(mail, turn) : tellWhatCouldBe(turn);
}

/** What was asked for last has no answer: which list would leave in its place is told first. */
async function showOlder(handsOut: AnswerOrList, turn: Turn): Promise<AssistantTurnResult> {
  const action = mailOrFile(handsOut, turn);
  // Goes through showFirst even for a plain file, so an older list isn't sent unseen.
  const summary = action && (await showFirst(action, turn));
  return summary ? { ...summary, message: `${IS_OLDER}\n${summary.message}` } : tellWhatCouldBe(turn);
}

/** "Fanya PDF badala yake" below an Excel: "na ya T 403 DGH pia" wants a PDF, too. */
function inFormatSpokenOf({ session }: Turn, format: ReportFormat | null): ConversationMemory {
  const { conversationMemory: memory } = session;
  const { lastAsked } = memory;
  // Memory is copied, not changed in place, and stays as it is unless a format was named and the
  // last question had one.
  return format && lastAsked?.format ? { ...memory, lastAsked: { ...lastAsked, format } } : memory;
}

async function fileOfAnswer(handsOut: HandOut, turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  if (handsOut.kind === 'voucher') return handOutVoucher(turn);
  const named = exportFormatFromText(words);
  // Shared ending of both paths: drops any pending action and records what was just handed out as
  // the next thing to hand out.
  const after = ({ message, exported, suggestions }: AssistantActionResult, next: HandOut): AssistantTurnResult => ({
    message,
    exported,
    suggestions,
    session: { ...session, pendingAction: null, handsOut: next, conversationMemory: inFormatSpokenOf(turn, named) },
  });
  if (handsOut.kind !== 'rows') {
    // With no format named, the answer keeps its own: a picture stays a picture.
    const file = fileOf(handsOut, named ?? formatOf(handsOut));
    const shown = session.lastDataSnapshot;
    return file && after(await runAssistantAction(file, { ...options, userText: words, shown }), file);
  }
  const { lastDataSnapshot: snapshot } = session;
  if (!snapshot) return null;
  // The format used last is kept in handsOut, so rows once given as Excel come as Excel again.
  const format = named ?? handsOut.format ?? 'pdf';
  const share = () => exportAssistantDataSnapshot(snapshot, format);
  // The share is passed as a function, so that it starts inside the WhatsApp wrapper and not
  // before it.
  const shared = await (wantsWhatsAppShareFromText(words) ? withWhatsAppShareTarget(share) : share());
  return after(shared, { kind: 'rows', format });
}

async function handOutVoucher(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  // The handlers get a fixed command such as "Export voucher xlsx" in place of the user's words.
  // The WhatsApp wish is lost in it, so that is read from the original words below.
  const asked = { ...turn, words: `Export voucher ${reportFormatFromText(words)}` };
  // The transfer voucher is tried when the personal one answers null.
  const share = async () => (await exportPersonalVoucher(asked)) ?? exportTransferVoucher(asked);
  return wantsWhatsAppShareFromText(words) ? withWhatsAppShareTarget(share) : share();
}

/** The voucher can be handed out once more. */
function stillAtHand(answer: (turn: Turn) => Promise<AssistantTurnResult | null>) {
  return async (turn: Turn): Promise<AssistantTurnResult | null> => {
    const result = await answer(turn);
    // Null passes through untouched, which lets handOutVoucher try the next handler.
    return result && { ...result, session: { ...result.session, handsOut: { kind: 'voucher' } } };
  };
}

export const exportPersonalVoucher = stillAtHand(handleLastPersonalFinanceExport);
export const exportTransferVoucher = stillAtHand(handleLastBalanceTransferExport);

/** The list that an answer has opened, or worked with. */
function listBehind(handsOut: HandOut | null): ModuleRequest | null {
  if (handsOut?.kind === 'navigate_module') return handsOut;
  // Spending of today has no list of its own in the action, so the expenses module stands for it.
  return handsOut?.kind === 'ceo_intel' && handsOut.topic === 'spent_today' ? { moduleId: 'expenses' } : null;
}

/** Nothing leaves that isn't on view: a chip shows the list first. */
function tellWhatCouldBe({ session }: Turn): AssistantTurnResult {
  const { handsOut, lastDataSnapshot, conversationMemory } = session;
  // The list behind the answer goes before the snapshot, which may come from another question.
  const list = listBehind(handsOut) ?? lastDataSnapshot;
  if (!list) {
    // With an earlier command in memory, the user hears that its answer has no list; otherwise
    // that nothing was read yet.
    const message = conversationMemory.lastUserCommand ? `${NO_ROWS} Mfano "Nipe data ya wasambazaji".` : NOTHING_READ;
    return { message, session, suggestions: ['Nipe data ya wasambazaji'] };
  }
  const { moduleId, searchQuery = '' } = list;
  // Without a search the name is the bare module title; trim removes the space left behind it.
  const name = `${moduleTitle(moduleId)} ${searchQuery}`.trim();
  const message = `${NO_ROWS} Naweza kutuma ${name}: ione kwanza.`;
  return { message, session: { ...session, handsOut }, suggestions: [`Nipe data ya ${name}`] };
}
