import { recordFailedTurn, recordTurn } from '../audit/turnOutcome';
import { afterReply } from '../turn/draftSlots';
import { answerOpenQuestion } from '../turn/openQuestion';
import { createTurn } from '../turn/turn';
import { isFileOrdered } from './asksToBook';
import type { Upload, UploadIntent, UploadResult } from './upload';
import { uploadTable } from './uploadTable';
import { intentTexts } from './uploadTexts';

/** Reads uploaded files. The result contains the session for the next message. */
export async function runUpload(intent: UploadIntent, upload: Upload): Promise<UploadResult> {
  const { files, session, options } = upload;
  const handedOver = `${intentTexts[intent].label}: ${files.map(({ name }) => name).join(', ')}`;
  try {
    const read = await withOrder(intent, await uploadTable[intent].run(upload), upload);
    const result = { ...read, session: afterReply(session, read.session, read.suggestions) };
    recordTurn(handedOver, session, result, options);
    return result;
  } catch (error) {
    recordFailedTurn(handedOver, error, options);
    throw error;
  }
}

export const POST_ALL = 'Post zote';

/** "Weka hizi gharama" (book these costs) beside a file also shows what a yes will book. */
async function withOrder(intent: UploadIntent, read: UploadResult, upload: Upload): Promise<UploadResult> {
  const { files, options } = upload;
  // Users photograph receipts because they want to book them.
  const isReceipt = intent === 'expense' && files.every(({ kind }) => kind === 'image');
  const isOrder = isReceipt || isFileOrdered(upload);
  if (read.asksForName || read.isOrderDone || !isOrder) return read;
  const next = await answerOpenQuestion(createTurn(POST_ALL, read.session, options));
  return next ? { ...read, ...next, message: `${read.message}\n\n—\n\n${next.message}` } : read;
}
