import type { RoleNames } from '@/core/roles/roles';
import type { MainTabName } from '@/navigation/roles/workspaces';

import { prepareAssistantUserText } from '../language/textPreparation';
import type { VoiceProfile } from '../voice/voiceProfile';
import type { AssistantSession } from './session';
import type { AssistantUserContext } from './userContext';

/** Where the assistant leads its users; the screen knows how. */
export interface AssistantNavigation {
  openTab(tab: MainTabName): void;
  openModule(moduleId: string, shown: { readonly query?: string; readonly invoiceFilter?: string }): void;
}

/** An earlier message of the talk. */
export interface ContextEntry {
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
  /** The newest last. */
  readonly conversationContext?: readonly ContextEntry[];
  /** Stores the session before the turn ends: what is in the books must not be sent again after a restart. */
  readonly keepSession?: (session: AssistantSession) => Promise<void>;
  readonly fromVoice?: boolean;
  /** Hands-free had opened the microphone by itself, and no device check follows: a "ndio" is asked for again. */
  readonly isOverheard?: boolean;
  /** The message carried the user's own voice phrase. */
  readonly voiceVerified?: boolean;
  readonly voiceProfile?: VoiceProfile | null;
  /** For the server that answers questions: how the user speaks. */
  readonly speechStyleHint?: string;
}

/**
 * One message on its way. What is asked stands in `text`; what it is about, such as names, notes, numbers and dates,
 * is read from `words`.
 */
export interface Turn {
  /** The user's own. */
  readonly words: string;
  /** Prepared: canonical command words. */
  readonly text: string;
  readonly session: AssistantSession;
  readonly options: AssistantTurnOptions;
  /** The same while other words for one message are tried: what was read for it isn't read again. */
  readonly message: object;
  /** Said beside a draft: what was said before it is about that, and completes nothing. */
  readonly isBeside?: true;
  /** The label of the draft that this request has closed. */
  readonly closedDraft?: string;
  /** It had gone out, and nobody knows whether it is in the books. */
  readonly mayBeBooked?: boolean;
}

export interface AssistantTurnResult {
  readonly message: string;
  readonly session: AssistantSession;
  /** Without them the screen finds its own; an empty list shows none. */
  readonly suggestions?: readonly string[];
  readonly navigated?: boolean;
  readonly exported?: boolean;
  /** The stage that answered. */
  readonly answeredBy?: string;
  /** The user has enrolled. */
  readonly voiceProfile?: VoiceProfile;
  /** A draft has ended with this reply: the work behind it goes on. */
  readonly ended?: EndedDraft;
}

/** What became of a draft that was started from a piece of work. */
export interface EndedDraft {
  readonly slot: keyof AssistantSession;
  readonly draft: unknown;
  /** Not needed: somebody else had done it, and nothing was booked now. */
  readonly outcome: 'booked' | 'cancelled' | 'not needed';
}

const BLANKS = /[^\S\n\t]+/g;
const SMILEYS = /\p{Extended_Pictographic}|[\u200d\ufe0f\u{1f3fb}-\u{1f3ff}]/gu;
const BULLET = /^[•*–—-]+\s*(?=\p{L})/u;
const QUOTED = /^["“„]([^"“”„]*)["“”]$/;
/** At the end, but for "ibada ya shukrani". */
const THANKS =
  /(?<=\S)(?<!\b(?:[yzwl]a|cha|of))[\s,.;!]+(?:asante(?:ni)?|ahsante(?:ni)?|shukrani|thanks|thank you)(?: (?:sana|mno|a lot|very much))?[\s.!]*$/i;

/** What is typed kindly or in a hurry means the same. The columns and lines of a pasted table stay apart. */
function plainly(words: string): string {
  const typed = words.trim();
  if (typed.includes('\n')) return typed;
  const plain = typed.replace(SMILEYS, ' ').replace(BLANKS, ' ').trim().replace(BULLET, '').replace(QUOTED, '$1');
  return plain ? plain.replace(THANKS, '') : typed;
}

export function createTurn(typed: string, session: AssistantSession, options: AssistantTurnOptions): Turn {
  const words = plainly(typed);
  return { words, text: prepareAssistantUserText(words).primary, session, options, message: {} };
}

/** For phrase lists: some hold words that the preparation replaces, such as "magari yote". */
export function says(turn: Pick<Turn, 'words' | 'text'>, phrases: RegExp): boolean {
  return phrases.test(turn.text) || phrases.test(turn.words);
}
