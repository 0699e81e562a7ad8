import type { ModuleId } from '@/core/navigation/moduleIds';
import type { RoleNames } from '@/core/roles/roles';
import type { MainTabName } from '@/navigation/roles/workspaces';

import { prepareAssistantUserText } from '../language/textPreparation';
import type { VoiceProfile } from '../voice/voiceProfile';
import type { AssistantSession } from './session';
import type { AssistantUserContext } from './userContext';

/** Lets the assistant open parts of the app. */
export interface AssistantNavigation {
  openTab(tab: MainTabName): void;
  openModule(moduleId: ModuleId, shown: { readonly query?: string; readonly invoiceFilter?: string }): void;
}

/** An earlier message of the chat. */
export interface EarlierMessage {
  readonly role: 'user' | 'assistant';
  readonly text: string;
}

export interface AssistantTurnOptions {
  readonly token: string | null;
  readonly role: RoleNames;
  readonly showAllModules: boolean;
  readonly userId?: string;
  readonly userEmail?: string;
  readonly userContext?: AssistantUserContext;
  readonly navigation?: AssistantNavigation;
  /** Newest last. */
  readonly conversationContext?: readonly EarlierMessage[];
  /**
   * Saves the session before the answer is complete, so that a record isn't booked again if the app is closed
   * meanwhile.
   */
  readonly saveSession?: (session: AssistantSession) => Promise<void>;
  readonly fromVoice?: boolean;
  /** The microphone opened by itself (hands-free), so a "ndio" (yes) may not have been meant for the assistant. */
  readonly isHandsFree?: boolean;
  /** Whether the message contained the user's voice phrase. */
  readonly voiceVerified?: boolean;
  readonly voiceProfile?: VoiceProfile | null;
  /** Describes how the user speaks, for the company's server. */
  readonly speechStyleHint?: string;
}

/**
 * A message that is being answered. Use `normalizedText` to find out what the user wants, and `typedText` to read
 * names, notes, numbers and dates.
 */
export interface Turn {
  /** The message as the user wrote it. */
  readonly typedText: string;
  /** The message with standard words for commands. */
  readonly normalizedText: string;
  readonly session: AssistantSession;
  readonly options: AssistantTurnOptions;
  /**
   * Identifies the message. It stays the same when the assistant tries other wordings, so that data is loaded only
   * once.
   */
  readonly messageIdentity: object;
  /** The request has nothing to do with the open draft, so the messages about the draft don't complete it. */
  readonly isBeside?: true;
  /** Name of the draft that this request has closed. */
  readonly closedDraft?: string;
  /** The closed draft was sent to the server without an answer, so it may have been saved. */
  readonly isClosedDraftUnconfirmed?: boolean;
}

export interface AssistantTurnResult {
  readonly message: string;
  readonly session: AssistantSession;
  /** Chips below the reply. If undefined, the screen chooses some. An empty list shows none. */
  readonly suggestions?: readonly string[];
  readonly navigated?: boolean;
  readonly exported?: boolean;
  readonly answeredBy?: string;
  /** Set when the user has just set up voice recognition. */
  readonly voiceProfile?: VoiceProfile;
  /** Set when a draft has ended with this reply, so that the work that it was started from can continue. */
  readonly ended?: EndedDraft;
}

/** The result of a draft that was started from other work, such as a reconciliation. */
export interface EndedDraft {
  readonly slot: keyof AssistantSession;
  readonly draft: unknown;
  /** "Not needed" means that a colleague had already recorded it, so nothing was booked. */
  readonly outcome: 'booked' | 'cancelled' | 'not needed';
}

const BLANKS = /[^\S\n\t]+/g;
const SMILEYS = /\p{Extended_Pictographic}|[\u200d\ufe0f\u{1f3fb}-\u{1f3ff}]/gu;
const BULLET = /^[•*–—-]+\s*(?=\p{L})/u;
const QUOTED = /^["“„]([^"“”„]*)["“”]$/;
/** Matches thanks at the end of a message, but not in "ibada ya shukrani" (thanksgiving service). */
const THANKS =
  /(?<=\S)(?<!\b(?:[yzwl]a|cha|of))[\s,.;!]+(?:asante(?:ni)?|ahsante(?:ni)?|shukrani|thanks|thank you)(?: (?:sana|mno|a lot|very much))?[\s.!]*$/i;

/** Removes emojis, thanks and extra blanks. Pasted tables keep their lines and columns. */
function plainly(words: string): string {
  const typed = words.trim();
  if (typed.includes('\n')) return typed;
  const plain = typed.replace(SMILEYS, ' ').replace(BLANKS, ' ').trim().replace(BULLET, '').replace(QUOTED, '$1');
  return plain ? plain.replace(THANKS, '') : typed;
}

export function createTurn(typed: string, session: AssistantSession, options: AssistantTurnOptions): Turn {
  const words = plainly(typed);
  return {
    typedText: words,
    normalizedText: prepareAssistantUserText(words).primary,
    session,
    options,
    messageIdentity: {},
  };
}

/**
 * Whether a message contains one of these phrases. Checks both forms, because `normalizedText` may have other words for
 * a phrase.
 */
export function mentionsPhrase(turn: Pick<Turn, 'typedText' | 'normalizedText'>, phrases: RegExp): boolean {
  return phrases.test(turn.normalizedText) || phrases.test(turn.typedText);
}
