/*
 * Puts several answers into one file, either for a message that asks for them together or for one
 * that points back at two earlier answers. Both ways first have the answers told without a file
 * format, then hand out the resulting session with a short "toa" request naming the format. The
 * session has to be passed along from step to step, because the hand-out works from the last
 * answer in it. Null means the message isn't such a request.
 */
import { withoutWay } from '../exports/handOutRequest';
import { handOutLastAnswer } from '../exports/lastAnswer';
import { namesFileFormat, reportFormatFromText } from '../language/reportFormats';
import type { AskedBefore } from '../turn/conversationMemory';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { OF_TWO, requestsBefore } from './follow-ups/allOfThem';
import { countedParts } from './question-frame/countedParts';
import { readPart } from './readMessage';
import { answerAlone, asOneReply } from './severalAnswers';
import { NO_SUBJECT, SENDS } from './talkBefore';

const WORD_FOR = { pdf: 'pdf', xlsx: 'excel', csv: 'csv', picture: 'picha' };
const HAS_PARTS = /[,.;:]\s|\s(?:na|and|pamoja)\s/i;

/** "Madeni ya wateja, na salio la benki, vyote kwa excel": one file holds the answers to all that was asked for. */
export async function answerInOneFile(
  turn: Turn,
  answer: (turn: Turn) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  if (!namesFileFormat(words) || !HAS_PARTS.test(words)) return null;
  const parts = await countedParts(turn);
  const asked = withoutWay(words);
  // Uncounted parts are asked as one message, which needs words left once the format is taken out.
  if (!parts && (asked === '' || namesFileFormat(asked))) return null;
  const told = await (parts ? answerAlone(parts, turn, answer) : answer({ ...turn, words: asked }));
  const lists = told?.session.lastDataSnapshot;
  // A snapshot that is still the same object comes from an earlier turn, so it doesn't count as an
  // answer to this one.
  const isOfSeveral = lists !== session.lastDataSnapshot && (lists?.beside ?? lists?.lacking ?? []).length > 0;
  const way = `toa ${WORD_FOR[reportFormatFromText(words)]}`;
  return told && isOfSeveral ? handOutLastAnswer({ ...turn, words: way, session: told.session }) : null;
}

/** "Hizo mbili kwenye excel moja" below one answer and then another: one file holds both, as they were told. */
export async function bothInOneFile(
  turn: Turn,
  before: AskedBefore,
  tell: (turn: Turn, asked: AskedBefore) => Promise<AssistantTurnResult | null>,
): Promise<AssistantTurnResult | null> {
  const { words } = turn;
  // "Printer imefufuka, nipe hayo mawili kwa pdf"
  const asked = words.split(/[,.;]\s+/).at(-1) ?? words;
  if (!namesFileFormat(asked) || !OF_TWO.test(asked)) return null;
  const { says, names, plates, numbers, periods, left } = await readPart(turn, asked);
  const isOnlySent = [...says].every((said) => SENDS.includes(said) || NO_SUBJECT.includes(said));
  // A name, plate, number, period or leftover word means the clause asks for something itself and
  // doesn't just point back.
  if (!isOnlySent || names.length + plates.length + numbers.length + periods.length + left.length > 0) return null;
  const first = requestsBefore(before).at(-1);
  const one = first && (await tell(turn, { ...first, format: undefined }));
  // Starts from the session the first answer left, so the order of the two calls matters.
  const other = one && (await tell({ ...turn, session: one.session }, { ...before, format: undefined }));
  if (!one || !other) return null;
  const { session } = asOneReply([one, other], other, turn);
  return handOutLastAnswer({ ...turn, words: `toa ${WORD_FOR[reportFormatFromText(words)]}`, session });
}
