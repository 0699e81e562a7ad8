import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { COLUMNS_STAY } from '@/assistant/requests/small-talk/remarks';
import { isAnythingOpen } from '../../turn/draftSlots';
import { withAnswerAtHand } from '../../turn/handOut';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import { run } from '../runAsked';
import { NO_SUBJECT, SENDS } from '../talkBefore';
import { ADDED, addTo, countNamed, withColumn } from './addTo';
import { type ListWorkedOn, listAbove } from './listAbove';
import { orderOf } from './orderOf';

const SAYS_COLUMN = /(?<!\p{L})(?:columns?|kolamu|safu)(?!\p{L})/iu;
/** "Add trip mpya" */
const IS_NEW = /(?<!\p{L})(?:m?pya|new)(?!\p{L})/iu;

/**
 * "Ongeza supplier", "sort by customer" right below a file: the same one with this column, or in this order, and nothing new
 * in the records. What its rows don't tell is never left out in silence.
 */
export async function changeFile(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const { handsOut, conversationMemory } = session;
  const { lastAsked } = conversationMemory;
  if (!lastAsked || !options.token || isAnythingOpen(session) || hasMoney(words) || namesFileFormat(words)) return null;
  const format = lastAsked.format ?? (handsOut && 'format' in handsOut ? handsOut.format : undefined);
  const before = { ...lastAsked, format };
  const list = listAbove(before);
  // Its format has been named, and it leaves at once.
  const again = ({ found, read }: ListWorkedOn) =>
    run(found.action, { ...turn, words: `${words} ${format ?? ''}`.trim() }, read, true);
  const ordered = format && list ? await orderOf(turn, list, before) : null;
  if (ordered) return again(ordered);
  const said = ADDED.exec(words)?.[1];
  if (!said || IS_NEW.test(said) || !(format || SAYS_COLUMN.test(said))) return null;
  const part = await readPart(turn, said);
  const isOfColumns =
    part.left.length + countNamed(part) === 0 &&
    [...part.says].some((each) => !NO_SUBJECT.includes(each) && !SENDS.includes(each));
  if (!isOfColumns && !SAYS_COLUMN.test(said)) return null;
  // How many there are of something is a sum, and no column of the rows.
  const asksForSum = part.says.has('count') || part.says.has('amount');
  const worked = list && isOfColumns && !asksForSum ? withColumn(list, before, part) : null;
  if (worked) return again(worked);
  // "Ongeza na matairi" below the diesel wants more rows.
  const isOfRows = list && !asksForSum && (await addTo(turn, list, before)) !== null;
  return isOfRows ? null : { message: COLUMNS_STAY, session: withAnswerAtHand(session) };
}
