/*
 * Answers what would still be owed once one record is paid, by telling the money list above anew
 * without it. The message has to speak both of paying and of what is left; both phrases are cut
 * out, and the rest must point at exactly one record. Otherwise the result is null.
 */
import { wrapped } from '@/core/text/wrapped';
import { isOfMoney } from '../../answers/records/tellRecords';
import type { AskedBefore } from '../../turn/conversationMemory';
import type { Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { type ListAbove, type ListWorkedOn, toldAnew } from './listAbove';

/** "Tukilipa", "wakimaliza", "if we pay", "after paying" */
const WHEN_PAID = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|ni|wa|a|u)ki(?:i|zi|li|wa|m)?(?:lip|maliz)\p{L}+|
      (?:if|once|after)\s+(?:we|i|they|he|she)?\s*(?:pay|pays|paid|paying|settle|clear)
    )(?!\p{L})
  `,
  'giu',
);
const WHAT_IS_LEFT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|ya|li|tu|wa|a)(?:ta|na|me)?(?:baki|salia)\p{L}*(?:\s+na)?|
      (?:how much |what )?(?:will |would |do we |do they )?(?:be |is |have )?(?:left|remain\p{L}*)
    )(?!\p{L})
  `,
  'giu',
);

/**
 * search starts at the beginning whatever lastIndex says, so the "g" that replace needs can't make
 * a second call miss a match, as test could.
 */
const found = (form: RegExp, words: string) => words.search(form) >= 0;

/** Which of the records on screen it names, points at or counts. */
function recordMeant({ numbers, nth, says }: ReadRequest, { told, shown }: AskedBefore): string | undefined {
  const [named, another] = numbers;
  if (named) return another ? undefined : named;
  if (nth) return shown?.records?.[nth - 1]?.number;
  // "That" counts only if a single number was told: of two, neither is picked.
  const [one, more] = told?.numbers ?? [];
  return says.has('that') && !more ? one : undefined;
}

/** "Tukilipa hiyo tu itabaki sh ngapi?" below what is owed: all of it without that one. */
export async function tellLeftWhenPaid(turn: Turn, list: ListAbove, before: AskedBefore): Promise<ListWorkedOn | null> {
  const { words } = turn;
  if (!isOfMoney(list.about) || !found(WHEN_PAID, words) || !found(WHAT_IS_LEFT, words)) return null;
  // "Tukilipa hiyo tu itabaki sh ngapi?" is read as "hiyo tu sh ngapi?".
  const part = await readPart(
    turn,
    words.replace(WHEN_PAID, ' ').replace(WHAT_IS_LEFT, ' ').replace(/\s+/g, ' ').trim(),
  );
  const name = part.amounts.length + part.left.length === 0 ? recordMeant(part, before) : undefined;
  if (!name) return null;
  const paid = { from: 0, to: 0, meant: [{ kind: 'number' as const, name, id: '' }] };
  // With a rank, nth or first kept, the sum could be held to the top few, not all that stays owed.
  const ranks = ['most', 'least', 'longest', 'last'];
  const says = new Set([...list.read.says].filter((said) => !ranks.includes(said)));
  const read = { ...list.read, says, nth: undefined, first: undefined, leftOut: [...list.read.leftOut, paid] };
  return toldAnew(list, read, undefined);
}
