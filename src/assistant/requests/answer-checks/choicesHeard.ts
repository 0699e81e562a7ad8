import type { Meaning } from '@/assistant/requests/meanings';
import { readPart } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { settled } from '@/assistant/requests/settled/settledMeanings';
import type { Turn } from '@/assistant/turn/turn';

/** They choose among the records, whatever these are; those of one row choose nearly the same. */
const CHOOSING: readonly (readonly Meaning[])[] = [
  ['unpaid', 'owing', 'owed', 'debt', 'half', 'balance'],
  // What a paper will cost is told by what was paid for the last one.
  ['paid', 'received', 'paidOut', 'payments', 'half', 'willCost'],
  ['last', 'when', 'most', 'least', 'longest', 'willCost'],
  ['expired', 'closed'],
  ['approved'],
  ['rejected'],
];

/** Whether an answer has kept each word of its own question that chooses: without one, it tells of other records. */
export async function hearsChoices(turn: Turn, asked: ReadRequest): Promise<boolean> {
  const said = await readPart(turn, asked.words);
  // "Imelipwa au bado?" of an invoice asks how it stands, and chooses nothing.
  const together = settled(asked.words, new Set([...asked.says, ...said.says]));
  const isKept = (word: Meaning) => {
    const alike = CHOOSING.filter((words) => words.includes(word));
    return asked.says.has(word) || alike.length === 0 || alike.flat().some((other) => asked.says.has(other));
  };
  return (
    [...said.says].filter((word) => together.has(word)).every(isKept) &&
    (!said.currency || said.currency === asked.currency) &&
    (!said.limit || asked.limit !== undefined) &&
    (!said.first || asked.first !== undefined)
  );
}
