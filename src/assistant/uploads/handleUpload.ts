import { logFailedTurn, logTurn } from '../audit/turnOutcome';
import { updateSessionAfterReply } from '../turn/draftSlots';
import { answerOpenConversation } from '../turn/openConversations';
import { createTurn } from '../turn/turn';
import { isFileBookingRequested } from './fileBookingRequest';
import type { Upload, UploadIntent, UploadResult } from './upload';
import { uploadHandlers } from './uploadHandlers';
import { uploadIntentTexts } from './uploadTexts';

/** Reads uploaded files. The result contains the session for the next message. */
export async function handleUpload(intent: UploadIntent, upload: Upload): Promise<UploadResult> {
  const { files, session, options } = upload;
  const handedOver = `${uploadIntentTexts[intent].label}: ${files.map(({ name }) => name).join(', ')}`;
  try {
    const read = await withOrder(intent, await uploadHandlers[intent].run(upload), upload);
    const result = { ...read, session: updateSessionAfterReply(session, read.session, read.suggestions) };
    logTurn(handedOver, session, result, options);
    return result;
  } catch (error) {
    logFailedTurn(handedOver, error, options);
    throw error;
  }
}

export const BOOK_ALL_LINES_COMMAND = 'Post zote';

/** "Weka hizi gharama" (book these costs) beside a file also shows what a yes will book. */
async function withOrder(intent: UploadIntent, read: UploadResult, upload: Upload): Promise<UploadResult> {
  const { files, options } = upload;
  // Users photograph receipts because they want to book them.
  const isReceipt = intent === 'expense' && files.every(({ kind }) => kind === 'image');
  const isOrder = isReceipt || isFileBookingRequested(upload);
  if (read.asksForName || read.isOrderDone || !isOrder) return read;
  const next = await answerOpenConversation(createTurn(BOOK_ALL_LINES_COMMAND, read.session, options));
  return next ? { ...read, ...next, message: `${read.message}\n\n—\n\n${next.message}` } : read;
}
