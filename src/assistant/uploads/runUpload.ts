import { answerMoneyOrder } from '@/assistant/money/orders/moneyOrders';
import { withRecordsDictated } from '@/assistant/money/pointed-at/recordsDictated';
import { withTillsNamed } from '@/assistant/reading/names/till';
import { withDaysAsRead } from '@/assistant/reading/spelling/typedDays';
import { withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { answerOpenQuestion } from '@/assistant/turn/what-waits/openQuestion';
import { ledToPayroll } from '@/assistant/uploads/file-kinds/salaries';
import { asSeen } from '@/assistant/uploads/file-kinds/singlePapers';
import { isFileOrdered, POST_ALL } from '@/assistant/uploads/line-orders/bookingOrders';
import { recordFailedTurn, recordTurn } from '../audit/turnOutcome';
import { chipsBelow } from '../turn/chipsBelow';
import { afterReply, isWork, onlyOpenWork, waitingIn } from '../turn/draftSlots';
import type { AssistantSession } from '../turn/session';
import { spokenOfAfter } from '../turn/spokenOf';
import { type AssistantTurnResult, createTurn, type Turn } from '../turn/turn';
import { moneyStages } from '../turn/turnStages';
import type { Upload, UploadIntent, UploadResult } from './upload';
import { uploadTable } from './uploadTable';
import { intentTexts } from './uploadTexts';

/** Hands files over; the reply brings the session for the next message. */
export async function runUpload(intent: UploadIntent, handed: Upload): Promise<UploadResult> {
  const { files, session, options } = handed;
  const handedOver = `${intentTexts[intent].label}: ${files.map(({ name }) => name).join(', ')}`;
  try {
    // "Tar 19", "hl0296", as in the chat
    const said = withTillsNamed(withDaysAsRead(withoutShortForms(handed.words)));
    const [first, ...others] = await Promise.all(files.map((file) => asSeen(file, options.token ?? '')));
    const words = await withRecordsDictated(said, options.token);
    const upload: Upload = { ...handed, files: [first ?? files[0], ...others], words };
    const led = intent === 'bank_statement' ? null : await ledToPayroll(upload);
    const read = led ?? (await withOrder(intent, await uploadTable[intent].run(upload), upload));
    const next = afterReply(session, read.session, read.suggestions);
    // What was said below another list isn't about this one.
    const isOfOther = intent !== 'slip' && next.unheard === session.unheard;
    const after = isOfOther ? { ...next, unheard: null } : next;
    // "Tuna balance ngapi kwao?", right below a supplier's file, means him.
    const named = { ...after, spokenOf: spokenOfAfter(session, after, upload.words, read) };
    const result = { ...read, session: named, suggestions: await chipsBelow(read, named, options.token) };
    recordTurn(handedOver, session, result, options);
    return result;
  } catch (error) {
    recordFailedTurn(handedOver, error, options);
    throw error;
  }
}

/** "Weka hizi gharama", said with the file: below what it holds stands what a yes will book. */
async function withOrder(intent: UploadIntent, read: UploadResult, upload: Upload): Promise<UploadResult> {
  const { files, session, options } = upload;
  const paid = read.payment ? await payOwed(createTurn(read.payment, onlyOpenWork(session), options)) : null;
  if (paid) return { ...read, ...paid };
  // Whoever photographs a receipt wants it in the books.
  const isReceipt = intent === 'expense' && files.every(({ kind }) => kind === 'image');
  const isOrder = isReceipt || isFileOrdered(upload);
  if (read.asksForName || read.isOrderDone || !isOrder || sumsUp(read, session)) return read;
  const next = await answerOpenQuestion(createTurn(POST_ALL, read.session, options));
  return next ? { ...read, ...next, message: `${read.message}\n\n—\n\n${next.message}` } : read;
}

/** "Tengeneza invoice, kiasi 2,700,000": the invoice of a paper waits for its own yes, and an order to book a list is none. */
function sumsUp(read: UploadResult, before: AssistantSession): boolean {
  const waiting = waitingIn(read.session);
  return (
    waiting !== null && waiting !== 'pendingAction' && !isWork(waiting) && read.session[waiting] !== before[waiting]
  );
}

/** Null where an order isn't whole: then its file tells how to pay. */
async function payOwed(turn: Turn): Promise<AssistantTurnResult | null> {
  const paid = await answerMoneyOrder(turn, moneyStages(), { start: () => false, ask: () => false });
  return paid?.session.monthlyExpenseDraft?.awaitingConfirmation ? paid : null;
}
