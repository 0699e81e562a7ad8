import type { Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import { onlyTells } from './askedApart';
import { NEEDS } from './clauses';
import { isTold } from './story';

const QUESTION_FIRST = /^(?<asked>[^?]*\p{L}\s[^?]*\?)[?!\s]*\s(?<tale>[^?]+)$/su;
/** "Sio ya jana", "na ya Twiga", "I mean …": it says more of what is asked. */
const SAYS_MORE =
  /^\W*(?:na|and|pia|also|au|or|lakini|but|ila|sio|siyo|not|bila|yaani|(?:i )?mean|(?:na|nili)maanisha)\b/i;

/** "Petty cash ya Tunduma imebaki ngapi? Jana tumetoa posho pale": what only tells, behind a question, limits nothing. */
export async function questionBeforeTale(turn: Turn): Promise<string | null> {
  const { asked = '', tale = '' } = QUESTION_FIRST.exec(turn.words.trim())?.groups ?? {};
  if (!tale || NEEDS.test(tale) || SAYS_MORE.test(tale)) return null;
  const [first, told] = [await readPart(turn, asked), await readPart(turn, tale)];
  return isTold(first) && first.left.length === 0 && onlyTells(told) ? asked : null;
}
