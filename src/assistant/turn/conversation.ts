import type { DraftSlot } from './draftSlots';
import type { AssistantTurnResult, EndedDraft, Turn } from './turn';

/** Whatever stays open between messages: a posting that is filled in, an import, a reconciliation. */
export interface Conversation<Draft> {
  readonly slot: DraftSlot | 'pendingAction';
  /** For work with code of its own, which must be there before an open draft is asked for anything else. */
  fetch?(): Promise<unknown>;
  /** Does the text begin it? */
  starts(turn: Turn): boolean;
  /** Is the text meant for the open draft? Asked before anybody else looks at it. */
  continues(draft: Draft, turn: Turn): boolean;
  /** Does the reply begin with one of its words for a change? Such a reply goes past the work behind it. */
  changes?(draft: Draft, turn: Turn): boolean;
  /** For work: an order for all of it, with the draft that was started from it. It goes first, though it begins with a yes. */
  ordersAll?(turn: Turn): boolean;
  /** The answer to a text that fits the open draft, though it doesn't begin like a reply; null where it doesn't. */
  takes?(turn: Turn): Promise<AssistantTurnResult | null>;
  /** With an open draft, or for a text that starts it; null leaves the text to others. */
  answer(turn: Turn): Promise<AssistantTurnResult | null>;
  /** For work: what follows the reply with which a draft that stood before it has ended. The turn has no words. */
  goesOn?(ended: EndedDraft, turn: Turn): Promise<AssistantTurnResult>;
}

/** Work on files, as code of its own: `workWithFiles.ts` knows its slot, and what begins it. */
export type WorkWithFiles = Omit<Conversation<unknown>, 'slot' | 'starts'>;
