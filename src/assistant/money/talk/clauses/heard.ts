import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import type { MoneyKind } from '@/assistant/money/moneyKind';
import type { PartyNames } from '@/assistant/money/names/knownNames';
import type { LeftWords } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import type { JsonRecord } from '@/core/json/jsonRecord';

/** A reply of one or several clauses to what is shown. */
export interface Reply<Draft extends JsonRecord> {
  readonly kind: MoneyKind<Draft>;
  /** As it was shown. */
  readonly draft: Draft;
  readonly turn: Turn;
  readonly clauses: readonly string[];
  readonly isSeveral: boolean;
  readonly names: PartyNames;
  readWords(draft: Draft, turn: Turn): Promise<ReadReply<Draft>>;
}

/** What its clauses have said so far. */
export interface Heard<Draft> {
  /** The draft with them. */
  readonly merged: Draft;
  readonly left: readonly LeftWords[];
  /** Records that it isn't. */
  readonly denied: readonly string[];
  /** Those that the clause before names. */
  readonly before: readonly string[];
  /** Something has to stay out of it. */
  readonly isLeftAlone: boolean;
  /** Clauses that call something wrong. */
  readonly wrong: readonly string[];
  readonly notes: readonly string[];
  readonly saysNote: boolean;
  /** A clause says what is shown already. */
  readonly confirms: boolean;
}

/** With such a clause, the reply can't be read clause by clause. */
export const UNCLEAR = 'unclear';
/** What is heard with one more clause; null where it says no such thing. */
export type Hearing<Draft> = Heard<Draft> | typeof UNCLEAR | null;

export const withLeft = <Draft>(heard: Heard<Draft>, ...left: readonly LeftWords[]): Heard<Draft> => ({
  ...heard,
  left: [...heard.left, ...left],
});

export function withNote<Draft extends JsonRecord>(
  heard: Heard<Draft>,
  note: string,
  { kind, turn }: Reply<Draft>,
): Heard<Draft> {
  return { ...heard, merged: kind.merge(heard.merged, { ...turn, words: note, text: note }), saysNote: true };
}
