import { asksToHandOut } from '@/assistant/exports/handOutRequest';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { spokenOfInOrder } from '@/assistant/money/pointed-at/spokenOfInOrder';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { NONE } from '@/assistant/requests/answer-checks/unknownTrucks';
import { answerAsked } from '@/assistant/requests/answerAsked';
import { isAnswerOf } from '@/assistant/requests/asked-around/askedOfStory';
import type { RecordTopic } from '@/assistant/requests/assistantAction';
import { spokenOf } from '@/assistant/requests/followUp';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { type Understood, understand } from '@/assistant/requests/understand';
import type { AskedBefore } from '@/assistant/turn/conversationMemory';
import { openDrafts } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { type AssistantTurnResult, createTurn, type Turn } from '@/assistant/turn/turn';
import type { OpenFile } from '@/assistant/uploads/questions/fileQuestions';
import { asksWhatIsLeftThen } from '@/assistant/uploads/questions/leftThen';
import { isWiderThan, pointsAtFile } from '@/assistant/uploads/questions/linesAsRecords';
import { isKnownTo } from '@/assistant/uploads/questions/nearlyAsked';

/** What no line of a file tells: how things stand on the road, and with whom we have funds. */
const NEVER_LISTED: ReadonlySet<RecordTopic> = new Set([
  ...(['trips', 'trucks', 'drivers', 'trailers', 'borderStays', 'idleTrucks', 'cargoJobs', 'breakdowns'] as const),
  ...(['papers', 'stock', 'staff', 'customers', 'owners', 'result'] as const),
]);

const IS_OWED = ['unpaid', 'owed', 'debt'] as const;

/** Does a question name an invoice or somebody that no line has? */
const namesOther = ({ words, names, numbers }: ReadRequest, file: OpenFile) =>
  [...numbers, ...names.map(({ from, to }) => words.slice(from, to))].some((name) => !isKnownTo(file, name));

/** Only the records can tell it. */
function isOfRecords({ found, read }: Understood, file: OpenFile, isNamed: boolean, isOther: boolean): boolean {
  if (!('action' in found)) return false;
  const { action } = found;
  if (action.kind !== 'tell_records') return action.kind === 'truck_location';
  if (isOther) return true;
  const isOfDebt = action.about === 'invoices' && IS_OWED.some((said) => read.says.has(said)) && !file.listsInvoices;
  // What the account of a statement holds, that one may tell.
  const isOfTill = action.about === 'banks' && read.names.length > 0;
  // "Chalinze peke yake ni ngapi?" may be what their lines come to.
  const isOfFunds =
    action.about === 'supplierFunds' && (!isNamed || read.says.has('balance') || read.says.has('money'));
  return NEVER_LISTED.has(action.about) || isOfFunds || isOfDebt || isOfTill;
}

/** Where they are of one truck, "it" is that one, as if somebody had asked where it is. */
function truckIn(plates: readonly string[]): AskedBefore | undefined {
  const [truck, another] = new Set(plates);
  return truck && !another ? { says: ['where'], names: [], plates: [truck], numbers: [], periods: [] } : undefined;
}

/** What is asked right behind something else is about the truck, the supplier or the customer that this names. */
export async function besideSaid({ session, options }: Turn, said: string): Promise<AssistantSession> {
  const lastAsked = truckIn(platesIn(said)) ?? spokenOf(await readMessage(createTurn(said, session, options)));
  // Nothing was asked of it yet: the file is still what is spoken of.
  return lastAsked
    ? { ...session, conversationMemory: { ...session.conversationMemory, lastAsked: { ...lastAsked, says: [] } } }
    : session;
}

/**
 * What no line of the open file can tell, the records do, as if none lay open; what a question names only by "kwao" or "gari
 * hili" is the supplier or the truck of the file.
 */
export async function answerFromRecords(turn: Turn, file: OpenFile): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const isAsked = hasQuestionWord(words) && !beginsWithCommand(words) && !asksToHandOut(words);
  if (!options.token || !isAsked || pointsAtFile(words) || asksWhatIsLeftThen(words)) return null;
  const { conversationMemory } = session;
  const { lastAsked } = conversationMemory;
  const alone = await readMessage(turn);
  const isNamed = alone.names.length + alone.plates.length + alone.numbers.length > 0;
  const isOther = (isNamed && namesOther(alone, file)) || isWiderThan(file, alone);
  const [slot] = openDrafts(session);
  const ofFile = isNamed
    ? []
    : [truckIn(file.entries.flatMap(({ truck }) => truck || [])), await spokenOfInOrder(turn, slot && session[slot])];
  for (const before of [lastAsked, ...ofFile]) {
    if (!before && !isNamed) continue;
    const asked = createTurn(
      words,
      { ...session, conversationMemory: { ...conversationMemory, lastAsked: before } },
      options,
    );
    const understood = understand(await readMessage(asked), before);
    const isMeant = understood && isOfRecords(understood, file, isNamed, isOther);
    const answer = isMeant ? await answerAsked(asked) : null;
    const isOfIt = isNamed || (answer && isAnswerOf(answer.session, before) && !NONE.test(answer.message));
    if (answer && isOfIt) return { ...answer, answeredBy: 'request' };
  }
  return null;
}
