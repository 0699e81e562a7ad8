import { recordFailedTurn, recordTurn } from '../audit/turnOutcome';
import { afterReply } from '../turn/draftSlots';
import type { Upload, UploadIntent, UploadResult } from './upload';
import { uploadTable } from './uploadTable';
import { intentTexts } from './uploadTexts';

/** Hands files over; the reply brings the session for the next message. */
export async function runUpload(intent: UploadIntent, upload: Upload): Promise<UploadResult> {
  const { files, session, options } = upload;
  const handedOver = `${intentTexts[intent].label}: ${files.map(({ name }) => name).join(', ')}`;
  try {
    const read = await uploadTable[intent].run(upload);
    const result = { ...read, session: afterReply(session, read.session, read.suggestions) };
    recordTurn(handedOver, session, result, options);
    return result;
  } catch (error) {
    recordFailedTurn(handedOver, error, options);
    throw error;
  }
}
