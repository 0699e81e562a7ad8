import { withoutWay } from '../exports/handOutRequest';
import { handOutLastAnswer } from '../exports/lastAnswer';
import { namesFileFormat, reportFormatFromText } from '../language/reportFormats';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { countedParts } from './question-frame/countedParts';
import { answerAlone } from './severalAnswers';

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
  if (!parts && (asked === '' || namesFileFormat(asked))) return null;
  const told = await (parts ? answerAlone(parts, turn, answer) : answer({ ...turn, words: asked }));
  const lists = told?.session.lastDataSnapshot;
  const isOfSeveral = lists !== session.lastDataSnapshot && (lists?.beside ?? lists?.lacking ?? []).length > 0;
  const way = `toa ${WORD_FOR[reportFormatFromText(words)]}`;
  return told && isOfSeveral ? handOutLastAnswer({ ...turn, words: way, session: told.session }) : null;
}
