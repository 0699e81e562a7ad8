import { importIn } from '@/assistant/imports/importState';
import { fileOf as costsAsked } from '@/assistant/imports/questions/askedFile';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { isRemark } from '@/assistant/reconciliation/which-line/lineSaid';
import { fileOf as statementAsked } from '@/assistant/reconciliation/whole-statement/askedOfStatement';
import { tellLeftInBank } from '@/assistant/reconciliation/whole-statement/leftInBank';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { fileOf as listAsked } from '@/assistant/statements/questions/statementQuestions';
import { openStatement } from '@/assistant/statements/statementDraft';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import type { OpenFile } from '@/assistant/uploads/questions/fileQuestions';
import { asksWhatIsLeftThen } from '@/assistant/uploads/questions/leftThen';
import { tellOfLines } from '@/assistant/uploads/questions/linesAsRecords';
import { isKnownTo, tellNearly } from '@/assistant/uploads/questions/nearlyAsked';
import { tellWhollyAsked } from '@/assistant/uploads/questions/whollyAsked';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { answerFromRecords, besideSaid } from './askedOfRecords';
import { isOfAllLines, namesOpenLine } from './linesOpen';
import type { Answer } from './orderBesideRemark';

/** The file that lies open, or the costs that were booked right above. */
function fileSpokenOf(session: AssistantSession): OpenFile | null {
  const { bankReconDraft: bank, lastOrder } = session;
  if (isReconDraft(bank)) return statementAsked(bank);
  const isJustBooked = lastOrder?.isNew === true && lastOrder.isBooked && lastOrder.slot === 'expenseImport';
  const list = openStatement(session);
  if (list) return listAsked(list);
  const costs = importIn(isJustBooked ? { ...session, expenseImport: lastOrder.draft } : session);
  const file = costs && costsAsked(costs, session);
  if (!file || !isJustBooked) return file;
  // How they stood before it says nothing now.
  return { ...file, entries: file.entries.map((entry) => ({ ...entry, isInBooks: undefined, inBooks: undefined })) };
}

/**
 * What is asked while a file lies open: of its lines, before anybody looks for an account in "hapo", where they can tell it, and else
 * of the company's records.
 */
export async function answerAskedBelowFile(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const file = isOnlyWorkOpen(session) ? fileSpokenOf(session) : null;
  if (!file) return null;
  const ofRecords = await answerFromRecords(turn, file);
  // What a customer's list says of its invoices, and of who has paid them, it tells itself.
  if (ofRecords || file.listsInvoices) return ofRecords;
  // An account that was only named is no answer to something else.
  const open = { ...file, isSpokenOf: !session.conversationMemory.lastAsked?.says?.length };
  const message = tellWhollyAsked(words, open) ?? (await tellLinesAsked(turn, open)) ?? (await tellLeftInBank(turn));
  return message ? { message, session, suggestions: ['Onyesha mistari'] } : null;
}

/** What is asked last, and what stands before it: a whole sentence, or only "Ulinzi tumewapa ya nini, wana salio gani kwetu?" */
const BEHIND = /^(?<before>.*\p{L}.*?)(?:(?<end>[.!;?])|,)\s+(?:(?:na|and)\s+)?(?<question>[^.!;,]*\p{L}[^.!;,]*)$/su;

/** Behind a remark, a question is asked alone; behind an order or another question, both are answered. */
export async function hearAskedApart(turn: Turn, hear: Answer): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const file = isOnlyWorkOpen(session) ? fileSpokenOf(session) : null;
  const { before = '', end, question = '' } = (file && BEHIND.exec(words)?.groups) || {};
  if (!file || !hasQuestionWord(question) || readAnswer(before) !== null) return null;
  const isSecond = hasQuestionWord(before);
  const asked = createTurn(question, await besideSaid(turn, before), options);
  // "Ya Nuru, jumla ngapi?" is one question, and about their lines.
  const told = await (end && !isSecond ? answerAskedBelowFile(asked) : answerFromRecords(asked, file));
  if (!told) return null;
  const namesLine = (said: string) => namesOpenLine(said, session);
  const isOrder = beginsWithCommand(before) || goAheadIn(before, isOfAllLines(session), namesLine) !== null;
  if (!isSecond && !isOrder && isRemark(before) && !namesLine(before)) return told;
  const heard = await hear(before, session);
  const both = isSecond ? [heard, told] : [told, heard];
  return { ...heard, message: both.map(({ message }) => message).join('\n\n') };
}

async function tellLinesAsked(turn: Turn, file: OpenFile): Promise<string | null> {
  const isAsked = hasQuestionWord(turn.words) && !beginsWithCommand(turn.words) && !asksWhatIsLeftThen(turn.words);
  return isAsked ? tellOfLines(await readMessage(turn), file) : null;
}

/** Its lines of the days and trucks that a question names; null where it names somebody whom none of them has. */
function withLinesNamed(file: OpenFile, { words, names, plates, periods }: ReadRequest): OpenFile | null {
  const knowsAll = names.every(({ from, to }) => isKnownTo(file, words.slice(from, to)));
  const entries = file.entries.filter(
    ({ day = '', truck = '' }) =>
      periods.every(({ from, to }) => from <= day && day <= to) &&
      (plates.length === 0 || plates.some((plate) => truckPlatesMatch(plate, truck))),
  );
  return knowsAll && entries.length > 0 ? { ...file, entries } : null;
}

const ASKS_SERVER = ['ask_question', 'smart_query'];

/** What would only go to the company's server may be asked of the file: "peage ndio nini?", "how much did we lose in fees?" */
export async function answerNearlyOfFile(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const file = fileSpokenOf(session);
  if (!file || !ASKS_SERVER.includes(understandRequest(words, session.conversationMemory).action.kind)) return null;
  const meant = withLinesNamed(file, await readMessage(turn));
  const message = meant && tellNearly(words, meant);
  return message ? { message, session } : null;
}
