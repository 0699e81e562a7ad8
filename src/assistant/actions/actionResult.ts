import type { ToldOf } from '../answers/records/recordsAnswer';
import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import type { AssistantTurnOptions } from '../turn/turn';
import type { AssistantDataSnapshot } from './dataSnapshot';

export interface AssistantActionResult {
  readonly message: string;
  readonly suggestions?: readonly string[];
  readonly navigated?: boolean;
  readonly exported?: boolean;
  /** Rows that a later request may export. */
  readonly dataSnapshot?: AssistantDataSnapshot;
  /** Who or what the answer came down to. */
  readonly told?: ToldOf;
  /** What the message asks about: a yes carries it out. */
  readonly proposal?: AssistantAction;
  /** Nobody knows whether it was done: it waits for another yes, which does it once all the same. */
  readonly waitsOn?: true;
}

export interface ActionOptions extends AssistantTurnOptions {
  /** What the user asked with, also when it runs after a yes. */
  readonly userText?: string;
  /** The rows that were shown last. */
  readonly shown?: AssistantDataSnapshot | null;
}

/** What will be done, or why it can't be. */
export interface ActionPreview {
  readonly ok: boolean;
  readonly message: string;
}

export interface ActionRow<Kind extends ActionKind> {
  /** Where an action that has to be confirmed has none yet, it runs at once and says what it can't do. */
  preview?(action: AssistantAction<Kind>, options: ActionOptions): Promise<ActionPreview>;
  run(action: AssistantAction<Kind>, options: ActionOptions): Promise<AssistantActionResult>;
}
