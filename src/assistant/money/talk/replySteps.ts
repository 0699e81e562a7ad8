import type { Readings } from '@/assistant/money/draft-changes/moneyReadings';
import type { ReadReply } from '@/assistant/money/draft-changes/readReply';
import type { ReadPlainReply } from '@/assistant/money/talk/changes-nothing/plainReply';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { MoneyKind } from '../moneyKind';
import type { Endings } from './endings';
import type { HeldDrafts, Open } from './heldDrafts';
import type { NextStep } from './nextStep';

/** A reply, with the draft that it is said to. */
export interface OpenReply<Draft> {
  readonly open: Open<Draft>;
  readonly turn: Turn;
  /** The user's own, with the records that he only points at. */
  readonly words: string;
}

/** How a kind of money reads replies, and what may follow them. */
export interface ReplySteps<Draft extends JsonRecord> {
  readonly kind: MoneyKind<Draft>;
  readonly drafts: HeldDrafts<Draft>;
  readonly readings: Readings<Draft>;
  readonly readReply: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft>>;
  /** Null where it has only one, or one that isn't understood. */
  readonly readClauses: (draft: Draft, turn: Turn) => Promise<ReadReply<Draft> | null>;
  readonly readPlainReply: ReadPlainReply<Draft>;
  readonly goOn: NextStep<Draft>;
  readonly endings: Endings<Draft>;
}

/** Null is a result, too: the words were meant for somebody else. */
export interface Answered {
  readonly result: AssistantTurnResult | null;
}

/** The same turn with other words; without any, the draft asks on, or sums up. */
export const saying = (turn: Turn, words = ''): Turn => ({ ...turn, words, text: words });
