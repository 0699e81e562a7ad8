import { withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { wantsWhatsAppShareFromText } from '@/reports/sharing/whatsAppExport';
import { runAssistantAction } from '../actions/actionHandlers';
import type { AssistantActionResult } from '../actions/actionResult';
import { assistantErrorMessage } from '../actions/askActions';
import { moduleTitle } from '../actions/moduleAccess';
import { exportFormatFromText, reportFormatFromText } from '../language/reportFormats';
import { handleLastPersonalFinanceExport } from '../money/personal/lastPersonalFinance';
import { handleLastBalanceTransferExport } from '../money/transfer/lastTransferExport';
import { confirmOrRun } from '../requests/answerRequest';
import type { ExportableAnswer } from '../turn/exportableAnswer';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { buildFileAction, readFileFormat } from './buildFileAction';
import { isLastAnswerExportRequest, isMailRequest } from './exportRequest';
import { exportAssistantDataSnapshot } from './moduleExports';
import type { ModuleRequest } from './moduleRows';

const NOTHING_READ = 'Bado hakuna data ya kutuma. Sema kwanza unachotaka, mfano "Nipe data ya wasambazaji".';
const NO_ROWS = 'Jibu la mwisho halina orodha ya kutuma, kwa hiyo sijatuma chochote.';

/**
 * Exports the last answer after a request such as "toa Excel" (export to Excel). Returns null if the text names another
 * list.
 */
export async function exportLastAnswer(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  if (!isLastAnswerExportRequest(typedText)) return null;
  const { handsOut } = session;
  if (!handsOut) return tellWhatCouldBe(turn);
  if (!options.token) return { message: 'Tafadhali ingia tena ili ku-export.', session };
  if (isMailRequest(typedText) && handsOut.kind !== 'voucher') return mailAnswer(handsOut, turn);
  try {
    return (await fileOfAnswer(handsOut, turn)) ?? tellWhatCouldBe(turn);
  } catch (error) {
    // The user can ask for the same file again.
    return { message: assistantErrorMessage(error), session: { ...session, handsOut: { ...handsOut } } };
  }
}

/** Like all mails, this one is sent only after a preview and a yes. */
async function mailAnswer(
  handsOut: Exclude<ExportableAnswer, { kind: 'voucher' }>,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const named = exportFormatFromText(turn.typedText);
  const format = named ?? 'xlsx';
  const file =
    handsOut.kind === 'rows' ? ({ kind: 'export_shown', format } as const) : buildFileAction(handsOut, format);
  return file ? confirmOrRun({ kind: 'email_file', file }, turn) : tellWhatCouldBe(turn);
}

async function fileOfAnswer(handsOut: ExportableAnswer, turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText, session, options } = turn;
  if (handsOut.kind === 'voucher') return handOutVoucher(turn);
  const named = exportFormatFromText(typedText);
  const after = (
    { message, exported, suggestions }: AssistantActionResult,
    next: ExportableAnswer,
  ): AssistantTurnResult => ({
    message,
    exported,
    suggestions,
    session: { ...session, pendingAction: null, handsOut: next },
  });
  if (handsOut.kind !== 'rows') {
    const file = buildFileAction(handsOut, named ?? readFileFormat(handsOut));
    return file && after(await runAssistantAction(file, { ...options, userText: typedText }), file);
  }
  const { lastDataSnapshot: snapshot } = session;
  if (!snapshot) return null;
  const format = named ?? handsOut.format ?? 'pdf';
  const share = () => exportAssistantDataSnapshot(snapshot, format);
  const shared = await (wantsWhatsAppShareFromText(typedText) ? withWhatsAppShareTarget(share) : share());
  return after(shared, { kind: 'rows', format });
}

async function handOutVoucher(turn: Turn): Promise<AssistantTurnResult | null> {
  const { typedText } = turn;
  const asked = { ...turn, typedText: `Export voucher ${reportFormatFromText(typedText)}` };
  const share = async () => (await exportPersonalVoucher(asked)) ?? exportTransferVoucher(asked);
  return wantsWhatsAppShareFromText(typedText) ? withWhatsAppShareTarget(share) : share();
}

/** Lets the user export the same voucher again. */
function stillAtHand(answer: (turn: Turn) => Promise<AssistantTurnResult | null>) {
  return async (turn: Turn): Promise<AssistantTurnResult | null> => {
    const result = await answer(turn);
    return result && { ...result, session: { ...result.session, handsOut: { kind: 'voucher' } } };
  };
}

export const exportPersonalVoucher = stillAtHand(handleLastPersonalFinanceExport);
export const exportTransferVoucher = stillAtHand(handleLastBalanceTransferExport);

/** The list that the last answer opened or was based on. */
function listBehind(handsOut: ExportableAnswer | null): ModuleRequest | null {
  if (handsOut?.kind === 'navigate_module') return handsOut;
  return handsOut?.kind === 'ceo_intel' && handsOut.topic === 'spent_today' ? { moduleId: 'expenses' } : null;
}

/** Only what the user has seen is exported. Otherwise, a suggestion offers to show the list first. */
function tellWhatCouldBe({ session }: Turn): AssistantTurnResult {
  const { handsOut, lastDataSnapshot, conversationMemory } = session;
  const list = listBehind(handsOut) ?? lastDataSnapshot;
  if (!list) {
    const message = conversationMemory.lastUserCommand ? `${NO_ROWS} Mfano "Nipe data ya wasambazaji".` : NOTHING_READ;
    return { message, session, suggestions: ['Nipe data ya wasambazaji'] };
  }
  const { moduleId, searchQuery = '' } = list;
  const name = `${moduleTitle(moduleId)} ${searchQuery}`.trim();
  const message = `${NO_ROWS} Naweza kutuma ${name}: ione kwanza.`;
  return { message, session: { ...session, handsOut }, suggestions: [`Nipe data ya ${name}`] };
}
