import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldText } from '@/core/json/jsonRecord';

import { hasQuestionWord } from '../../language/questionTests';
import { mayBePurpose, purposeIn } from '../../reading/mayBePurpose';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { readNote } from '../../reading/readNote';
import { readCorrection } from '../corrections';
import type { Open } from './heldDrafts';

const NOTES = ['notes', 'description'];
const noteOf = (draft: JsonRecord) => NOTES.map((field) => fieldText(draft[field])).find(Boolean) ?? '';

/** "Ya chai", "kwa ajili ya …", "kununua …" */
const SAYS_WHAT_FOR =
  /^(?:(?:ni|ilikuwa|it was|its|it's)\s+)?(?:ya|za|wa|kwa ajili ya|for|ku(?!toka|wenda)[a-z]{4,})\s+\p{L}{3}/iu;

/**
 * A reply that only says what the money of a summary is for: "chakula cha mafundi" where it has no note yet, and "sio
 * stempu, ni ya courier" where it says something else.
 */
export function asNote(
  reply: string,
  { draft, isWaiting }: Pick<Open<JsonRecord>, 'draft' | 'isWaiting'>,
): string | null {
  if (!isWaiting || hasQuestionWord(reply) || readNote(reply).note !== null) return null;
  const before = noteOf(draft).toLowerCase();
  const { denied, meant } = readCorrection(reply);
  const isOther = denied !== '' && before.includes(denied.toLowerCase());
  const [first = ''] = reply.trim().split(/\s+/);
  const isFirst = before === '' && denied === '' && (isOrdinaryWord(first) || SAYS_WHAT_FOR.test(reply));
  const purpose = purposeIn(isOther ? meant : reply);
  const isClear = mayBePurpose(purpose) && readNamedAmounts(purpose).length === 0;
  return (isOther || isFirst) && isClear ? `maelezo ${purpose}` : null;
}
