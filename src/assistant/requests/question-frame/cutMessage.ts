import type { Turn } from '../../turn/turn';
import { readPart } from '../readMessage';
import type { ReadRequest } from '../readRequest';
import { type Clause, clausesIn } from './clauses';

/** A message with the places at which it may be cut. */
export interface CutMessage {
  readonly words: string;
  readonly clauses: readonly Clause[];
  /** From the beginning of one clause to the end of another. Each part is read once. */
  readPart(first: Clause, last: Clause): Promise<ReadRequest>;
}

export function cutMessage(turn: Turn, words: string, isFreely: boolean): CutMessage {
  const reads = new Map<string, Promise<ReadRequest>>();
  return {
    words,
    clauses: clausesIn(words, isFreely),
    readPart(first, last) {
      const text = words.slice(first.from, last.to);
      const read = reads.get(text) ?? readPart(turn, text);
      reads.set(text, read);
      return read;
    },
  };
}
