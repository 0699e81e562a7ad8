import type { AnswerSubjects } from '../answers/records/recordsAnswer';
import type { ActionKind, AssistantAction } from '../requests/assistantAction';
import type { AssistantTurnOptions } from '../turn/turn';
import type { AssistantDataSnapshot } from './dataSnapshot';

export interface AssistantActionResult {
  readonly message: string;
  readonly suggestions?: readonly string[];
  readonly navigated?: boolean;
  readonly exported?: boolean;
  /** Rows that the user may export with a later request. */
  readonly dataSnapshot?: AssistantDataSnapshot;
  /** Who or what the answer is about, for the next question. */
  readonly told?: AnswerSubjects;
  /** The action that the message offers. It runs if the user says yes. */
  readonly proposal?: AssistantAction;
  /** The action failed or is unconfirmed, and waits for another yes. A retry never saves it twice. */
  readonly waitsOn?: true;
}

export interface ActionOptions extends AssistantTurnOptions {
  /** The user's request, also if the action runs after a yes. */
  readonly userText?: string;
  /** The rows that were shown last. */
  readonly shown?: AssistantDataSnapshot | null;
}

/** Says what the action will do, or why it can't. */
export interface ActionPreview {
  readonly ok: boolean;
  readonly message: string;
}

export interface ActionHandler<Kind extends ActionKind> {
  /** An action without a preview runs at once, even if its kind needs a yes. */
  preview?(action: AssistantAction<Kind>, options: ActionOptions): Promise<ActionPreview>;
  run(action: AssistantAction<Kind>, options: ActionOptions): Promise<AssistantActionResult>;
}
