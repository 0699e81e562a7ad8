import { hasQuestionWord } from '../../language/questionTests';
import type { Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import { tellsSomething } from './clauses';
import { tellsPaid } from './story';

/** "… umefika, na bado wanadaiwa?", "… at Ndola and is its insurance valid?" */
const BOTH =
  /^([^.?!]*\S)(?:,\s+(?:na|and)|\s+(?:na|and)(?=\s+(?:bado|still|is|are|has|have|do|does|did)\s))\s+([^,.?!]+)\?\W*$/isu;

/**
 * "Mzigo wa Safina umefika, na bado wanadaiwa?" asks whether both are so: what stands before a question that only goes on
 * is no story, where the records can tell it. That somebody has paid, what he still owes tells.
 */
export async function askedIfBothSo(turn: Turn): Promise<readonly [string, string] | null> {
  const [, first = '', next = ''] = BOTH.exec(turn.words) ?? [];
  if (!tellsSomething(first) || hasQuestionWord(first) || hasQuestionWord(next)) return null;
  const read = await readPart(turn, first);
  const isOfRecords = read.names.length + read.plates.length + read.numbers.length > 0 && read.says.size > 0;
  return isOfRecords && read.left.length === 0 && !tellsPaid(read) ? [`${first}?`, `${next}?`] : null;
}
