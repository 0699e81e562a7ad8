import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';

import { isTown } from '../../answers/logistics/places';
import { hasQuestionWord } from '../../language/questionTests';
import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { readNote } from '../../reading/readNote';
import { dayPlacesIn, isWeekday } from '../../reading/readReplyDate';
import { namePlacesIn, tellsDeed } from '../../reading/wordAccount';
import { readCorrection } from '../corrections';
import type { PartyNames } from '../knownNames';
import { piecesIn } from '../namedParties';
import { orderWordAt } from '../order-frame/orderWords';
import type { Open } from './heldDrafts';

const NOTES = ['notes', 'description'];
const noteOf = (draft: JsonRecord) => NOTES.map((field) => fieldText(draft[field])).find(Boolean) ?? '';

/** "Ya chai", "kwa ajili ya …", "kununua …" */
const SAYS_WHAT_FOR =
  /^(?:(?:ni|ilikuwa|it was|its|it's)\s+)?(?:ya|za|wa|kwa ajili ya|for|ku(?!toka|wenda)[a-z]{4,})\s+\p{L}{3}/iu;

/** "Andika ni deni la septemba", "and mention it is for the Tunduma office" */
const ASKS_TO_NOTE =
  /^(?:(?:na|and|pia|also|please|tafadhali)\s+)*(?:andika|taja|ongeza|mention|write|say|add|note)\s+(?:(?:kuwa|kwamba|that)\s+)?(?:ni|ilikuwa|it(?:['’]s| is| was))\s+(?:(?:for|[yz]a)\s+)?(?=\p{L}{3})/iu;

export function asksToNote(reply: string): boolean {
  const said = reply.replace(ASKS_TO_NOTE, '');
  return said !== reply && mayBePurpose(said) && dayPlacesIn(said).length === 0 && readNamedAmounts(said).length === 0;
}

/** "Ada ya shule" */
const NAMES_GOODS = /^\p{L}{3,}\s+(?:[yzlw]a|cha|vya)\s+\p{L}{3}/u;

const LISTS_GOODS = /^\p{L}{3,}(?:\s*,\s*\p{L}{3,})*\s+(?:na|and)\s+\p{L}{3,}$/u;

/** Whether that is so is seen with the names of the records. */
export const mayListGoods = (reply: string) => LISTS_GOODS.test(reply.trim());

/** "Stempu na bahasha", where no record is called so. */
function listsGoods(reply: string, names: PartyNames): boolean {
  const words = reply.split(/[\s,]+/).filter((word) => !/^(?:na|and)$/i.test(word));
  return (
    LISTS_GOODS.test(reply) &&
    namePlacesIn(reply, names.customers).length === 0 &&
    piecesIn(reply, names).every(({ is }) => is !== 'party') &&
    words.every((word) => orderWordAt(word, 0) === null && !tellsDeed(word) && !isWeekday(word) && !isTown(word))
  );
}

/** May what nobody has called a note be one? Only where the summary has none yet. */
export function mayBeNoted(remark: string, open: Pick<Open<JsonRecord>, 'draft' | 'isWaiting'>): boolean {
  return asNote(remark, open) !== null || (noteOf(open.draft) === '' && NAMES_GOODS.test(remark));
}

/**
 * A reply that only says what the money of a summary is for: "chakula cha mafundi" where it has no note yet, and "sio
 * stempu, ni ya courier" where it says something else.
 */
export function asNote(
  reply: string,
  { draft, isWaiting }: Pick<Open<JsonRecord>, 'draft' | 'isWaiting'>,
  names?: PartyNames,
): string | null {
  if (!isWaiting || hasQuestionWord(reply) || readNote(reply).note !== null) return null;
  if (asksToNote(reply)) {
    return `maelezo ${[noteOf(draft), purposeIn(reply.replace(ASKS_TO_NOTE, ''))].filter(Boolean).join(', ')}`;
  }
  const before = noteOf(draft).toLowerCase();
  const { denied, meant } = readCorrection(reply);
  const isOther = denied !== '' && before.includes(denied.toLowerCase());
  const [first = ''] = reply.trim().split(/\s+/);
  const saysGoods =
    isOrdinaryWord(first) || SAYS_WHAT_FOR.test(reply) || (names !== undefined && listsGoods(reply.trim(), names));
  const isFirst = before === '' && denied === '' && saysGoods;
  const purpose = purposeIn(isOther ? meant : reply);
  const isClear = mayBePurpose(purpose) && readNamedAmounts(purpose).length === 0;
  return (isOther || isFirst) && isClear ? `maelezo ${purpose}` : null;
}
