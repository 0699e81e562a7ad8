import type { Turn } from '../../turn/turn';
import { isHalf } from '../followUp';
import type { Meaning } from '../meanings';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';

const SENTENCES = /(?<=[.!?])\s+/;
const ASKS =
  /\?|(?<!\p{L})(?:(?:ni|tu)?na?(?:taka|omba|hitaji) (?:ku(?:jua|ona|pata)|ni\p{L}+e)|u?ni(?:pe|patie|onyeshe|ambie|tumie)|(?:show|tell|give|send) (?:me|us)|i (?:need|want|would like) to (?:know|see))(?!\p{L})/iu;
const GOES_ON = /^\W*(?:na|and|au|or|then|halafu|kisha|lakini|but|ila|sio|siyo|not|bila)\b/i;
/** As it stands now, whatever time the tale was about. */
const STANDS: readonly Meaning[] = ['unpaid', 'owed', 'owing', 'debt', 'balance', 'isOpen', 'where', 'open'];

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;

/**
 * "Gurudumu wanataka tulipe …, na sikumbuki bei. SO-0122 ni ngapi?" only asks with its last sentence. Null where that one
 * needs the tale before it, which may say whose or when.
 */
export async function questionBehindTale(turn: Turn): Promise<string | null> {
  const sentences = turn.words.trim().split(SENTENCES);
  const last = sentences.at(-1) ?? '';
  const tale = sentences.slice(0, -1).join(' ');
  if (!tale || ASKS.test(tale) || GOES_ON.test(last)) return null;
  const [told, asked] = [await readPart(turn, tale), await readPart(turn, last)];
  if (asked.left.length > 0 || asked.pointsBack || isHalf(asked) || asked.says.size === 0) return null;
  const asksWho = asked.says.has('who') && asked.says.has('most');
  const isOfTold = isNamed(told) && !isNamed(asked) && !asksWho && !asked.says.has('open');
  const isThen =
    told.periods.length > 0 &&
    asked.periods.length + asked.numbers.length === 0 &&
    !STANDS.some((said) => asked.says.has(said));
  return isOfTold || isThen ? null : last;
}
