import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { PAPER_TYPES } from '@/assistant/answers/records/trucks-trips/papers';
import { TRIP_STAGES } from '@/assistant/answers/records/trucks-trips/tripsMeant';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import type { Turn } from '@/assistant/turn/turn';
import { clausesIn, isReason, isWhatIsLeft, type TurnedDown, turnedDownIn } from './leftOut';

const STATES = ['paid', 'unpaid', 'returning', 'expired', 'late'];
const PARTS: readonly string[] = [...COST_TYPES, ...PAPER_TYPES, ...TRIP_STAGES, ...STATES, 'salaries'];

/** Does it name somebody, or a part of what is asked for? */
export const namesPart = ({
  says,
  names,
  plates,
  numbers,
  periods,
  currency,
  limit,
  except,
  leftOut,
}: ReadRequest): boolean =>
  [names, plates, numbers, periods, except, leftOut].some(({ length }) => length > 0) ||
  (currency !== undefined && !limit) ||
  [...says].some((said) => PARTS.includes(said));

const namesOne = ({ names, plates, numbers }: ReadRequest) => names.length + plates.length + numbers.length > 0;

const ONLY = /(?<!\p{L})(?:tu|pekee|peke yake|only|just)(?!\p{L})/iu;
const ELSE = /\s+else(?!\p{L})/iu;
const ALREADY = /(?<!\p{L})(?:tayari|already)(?!\p{L})/iu;
/** "Closed but not invoiced" says how they stand, "not those of Kopa" whom to leave out. */
const MAY_BE_STATE =
  /^\W*(?:(?:ila|lakini|but|na|and)\s+)*(?:sio|siyo|si|not|wala)\s+(?!(?:any|those|the\s+ones|ones|(?:zile|wale|yale|ile|yule|lile)\s+[ywzl]a|of|from|at|in|for|by|to|with|going)\s)/i;

/** "Trela hazihitajiki", "drivers not needed": of each row, nobody wants to hear that. */
const NOT_NEEDED =
  /(?<!\p{L})(?:(?:si|hatu)\p{L}*hitaji|ha\p{L}+hitajik\p{L}*|not\s+(?:needed|necessary|required))\W*$/iu;
const TOLD_OF_EACH: readonly string[] = [
  'trailers',
  'drivers',
  'owners',
  'contact',
  'mail',
  'where',
  'when',
  'details',
];
const isToldOfEach = ({ says }: ReadRequest) => says.size > 0 && [...says].every((said) => TOLD_OF_EACH.includes(said));

/** What a message asks, apart from what its answer shall do without. */
export interface AskedWithout {
  readonly asked: string;
  readonly out: string;
}

/** What a clause leaves out, with what it asks besides; null where it asks or tells something else. */
async function leftOutOf(
  turn: Turn,
  { way, out, rest, next }: TurnedDown,
  clause: string,
  kept: string,
  isAskedOfOthers: boolean,
): Promise<AskedWithout | null> {
  const read = (words: string) => readPart(turn, words);
  const isPart = async (words = '') => words !== '' && namesPart(await read(words));
  if (way === 'excepted') return null;
  if (way === 'taken off') {
    const off = next && (await read(next));
    // "Invoice za Oktoba toa gharama" leaves the profit.
    const isTakenOff = off && (namesPart(off) || off.says.has('expenses')) && (await read(out)).says.size > 0;
    return isTakenOff ? { asked: out, out: next } : null;
  }
  if (next && (await isPart(next))) return { asked: out, out: next };
  if (!(await isPart(out))) {
    const isUnneeded = kept !== '' && NOT_NEEDED.test(clause) && isToldOfEach(await read(out));
    return isUnneeded ? { asked: '', out: '' } : null;
  }
  // "Kopa nimeongea nao, wanadaiwa ngapi?" is about him, and so may be "T 105 DYL iko wapi, Kopa nimeongea nao".
  const isMeant = {
    'left out': true,
    denied: kept !== '' && !MAY_BE_STATE.test(clause),
    settled: ALREADY.test(clause) || isAskedOfOthers || (kept !== '' && !namesOne(await read(kept))),
  };
  return isMeant[way] ? { asked: rest, out } : null;
}

/**
 * People say in endless ways what they don't want to hear: "Kopa niachie mimi", "mbali na Twiga", "diesel tayari ninazo".
 * All of them are "bila …" behind what is asked, as every list understands it.
 */
export async function askedWithout(turn: Turn): Promise<AskedWithout | null> {
  const clauses = clausesIn(turn.words);
  const found = clauses.map((clause, at) => turnedDownIn(clause, at === 0, clauses[at + 1]));
  const kept: string[] = [];
  const out: string[] = [];
  let isLeftOut = false;
  for (const [at, clause] of clauses.entries()) {
    const turnedDown = found[at];
    const next = clauses[at + 1] ?? '';
    const isAskedOfOthers = next !== '' && isWhatIsLeft(next);
    const without = turnedDown && (await leftOutOf(turn, turnedDown, clause, kept.join(' '), isAskedOfOthers));
    isLeftOut ||= Boolean(without);
    if (without?.out) out.push(without.out);
    const asked = without ? without.asked : clause;
    // Why it is left out, asks nothing.
    const isAside = found.slice(0, at + 1).some(Boolean) && !ONLY.test(asked) && isReason(asked);
    isLeftOut ||= isAside && found.slice(0, at).some((each) => each?.way === 'taken off');
    if (asked && !isAside) kept.push(asked);
  }
  if (!isLeftOut) return null;
  const asked = kept
    .filter((each) => !isWhatIsLeft(each))
    .join(' ')
    .replace(ELSE, '')
    .replace(/[\s,.;!?]+$/, '');
  // "Ondoa mteja Kopa Ridge" without a list changes a record.
  if (!asked && !turn.session.conversationMemory.lastAsked) return null;
  // "Bima tu, latra achana nazo" says it twice.
  return { asked, out: ONLY.test(asked) ? '' : out.join(' na ') };
}

/** "… kabla sijaenda benki" is no part of what is asked. */
const REASON_BEHIND = /(?:[\s,]+(?:kabla|ili|maana|kwa sababu|before|because|since|so that)\s.*)?$/is;

export const withLeftOut = (asked: string, out: string) =>
  out ? asked.replace(REASON_BEHIND, (reason) => ` bila ${out}${reason}`).trim() : asked;
