import { beginsWithVerb } from '../language/commandWords';
import type { AskedBefore } from '../turn/conversationMemory';
import type { Turn } from '../turn/turn';
import { CLOSE_ROWS } from './findAnswer';
import { toRemember } from './followUp';
import { readPart } from './readMessage';
import type { ReadRequest } from './readRequest';
import { asks } from './storyQuestion';
import { TELLS, type Understood, understand } from './understand';

const JOINT = /(?:,\s*|\s+)(?:na|and|halafu|kisha|then)\s+|[?.;!]\s+|,\s+|\s+(?=je\b)/gi;
const MOST_QUESTIONS = 4;
const MOST_JOINTS = 8;

/** "Mteja amepiga simu" */
const TELLS_WHAT_HAPPENED = /\b(?:ni|u|a|tu|m|wa)(?:me|li|na)[a-z]{3,}/i;

const isNamed = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;

/** Of no record, of nobody, and of no day. */
function saysNothing({ says, names, plates, numbers, periods, left }: ReadRequest): boolean {
  return says.size + names.length + plates.length + numbers.length + periods.length + left.length === 0;
}

/**
 * "Ana magari mangapi, na yameingiza faida gani?": the questions of one message, each understood to its end. A later one
 * goes on with those before it, as if they had been asked one after the other.
 */
export async function questionsIn(
  turn: Turn,
  words: string,
  before: AskedBefore | undefined,
  rows = CLOSE_ROWS,
  most = MOST_QUESTIONS,
): Promise<readonly Understood[] | null> {
  const joints = [...words.matchAll(JOINT)];
  if (joints.length > MOST_JOINTS || most < 2) return null;
  // The longest that is understood comes first: a name may have an "and" of its own.
  for (const { index, 0: joint } of joints.toReversed()) {
    const read = await readPart(turn, words.slice(0, index));
    const isAsked =
      asks(read) || beginsWithVerb(read.words) || (read.names.length > 0 && !TELLS_WHAT_HAPPENED.test(read.words));
    const first = isAsked ? toldOf(understand(read, before, rows)) : null;
    if (!first) continue;
    const rest = words.slice(index + joint.length);
    const behind = await readPart(turn, rest);
    if (saysNothing(behind)) return [first];
    const going = toldOf(understand(behind, toRemember(first.read), rows));
    // "Trip ya Kigali inagharimu ngapi, na tunalipwa ngapi?" is no question about everybody's payments.
    const isOfSame = isNamed(behind) || !isNamed(first.read) || going?.isCompleted;
    const next = isOfSame ? going : null;
    const others = next ? [next] : await questionsIn(turn, rest, toRemember(first.read), rows, most - 1);
    // "Ngapi zimelipwa na ngapi bado mwezi wa tisa?": the month is that of both.
    const days = next?.isCompleted && read.periods.length === 0 ? behind.periods : [];
    const ofDays = days.length > 0 ? toldOf(understand({ ...read, periods: days }, before, rows)) : null;
    if (others) return [ofDays ?? first, ...others];
  }
  return null;
}

function toldOf(understood: Understood | null): Understood | null {
  return understood && 'action' in understood.found && TELLS.includes(understood.found.action.kind) ? understood : null;
}
