import type { DraftSlot } from './draftSlots';
import type { AssistantTurnResult, EndedDraft, Turn } from './turn';

/** Something that stays open over several messages: a draft that the user fills in, an import or a reconciliation. */
export interface Conversation<Draft> {
  readonly slot: DraftSlot | 'pendingAction';
  /**
   * Loads the code of work on files. It must be there before `belongsToDraft` or `answer` are called for an open draft.
   */
  fetch?(): Promise<unknown>;
  /** Whether the message begins this conversation. */
  isStart(turn: Turn): boolean;
  /** Whether the message belongs to the open draft. Open drafts are asked before anything else. */
  belongsToDraft(draft: Draft, turn: Turn): boolean;
  /**
   * Whether the reply begins with a word for changing this draft. Such a reply goes to the draft, not to the work that
   * it was started from.
   */
  changes?(draft: Draft, turn: Turn): boolean;
  /**
   * For work on files: whether the message is an order for all of it, including the open draft. Such an order is
   * answered first, even if it begins with a yes.
   */
  isCommandForAll?(turn: Turn): boolean;
  /** Answers a message that fits the open draft, although it doesn't begin like a reply. Null if it doesn't fit. */
  takes?(turn: Turn): Promise<AssistantTurnResult | null>;
  /** Answers a message that starts this conversation or belongs to it. Null passes the message on. */
  answer(turn: Turn): Promise<AssistantTurnResult | null>;
  /** For work on files: what to do next, once a draft that was started from it has ended. `turn.words` is empty. */
  goesOn?(ended: EndedDraft, turn: Turn): Promise<AssistantTurnResult>;
}

/**
 * Work on files, whose code is loaded separately. `lazyFileConversations.ts` defines its slot and the messages that
 * begin it.
 */
export type FileConversation = Omit<Conversation<unknown>, 'slot' | 'isStart'>;
