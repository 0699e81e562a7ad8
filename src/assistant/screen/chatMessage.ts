/*
 * Creates chat messages and restores saved ones. The chat storage passes each saved entry through
 * the reader here and drops those that come back as null. The welcome message has one fixed id, by
 * which the time formatter recognises it and returns a greeting instead of a time.
 */
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

export interface AssistantMessage {
  readonly id: string;
  readonly role: 'user' | 'assistant';
  /** May contain marks for records, which the chat shows as links. See `evidence.ts`. */
  readonly text: string;
  readonly createdAt: string;
  readonly suggestions?: readonly string[];
}

export const WELCOME_MESSAGE_ID = 'welcome';

export function createChatMessage(
  role: AssistantMessage['role'],
  text: string,
  suggestions?: readonly string[],
): AssistantMessage {
  // Two messages can be created in the same millisecond, so a random part follows the time. The
  // storage looks up the newest message by this id.
  const id = `${Date.now()}-${Math.random().toString(36).slice(2, 8)}`;
  return { id, role, text, createdAt: new Date().toISOString(), suggestions };
}

export function createWelcomeMessage(text: string, suggestions: readonly string[]): AssistantMessage {
  return { ...createChatMessage('assistant', text, suggestions), id: WELCOME_MESSAGE_ID };
}

/** Reads a saved message. Null if it's damaged. */
export function readStoredMessage(stored: unknown): AssistantMessage | null {
  if (!isJsonRecord(stored)) return null;
  const { id, role, text, suggestions } = stored;
  if (typeof id !== 'string' || typeof text !== 'string' || (role !== 'user' && role !== 'assistant')) return null;
  const chips: readonly unknown[] = Array.isArray(suggestions) ? suggestions : [];
  // A chip that isn't text is dropped alone; the message itself is kept.
  const shown = chips.filter((chip) => typeof chip === 'string');
  return {
    id,
    role,
    text,
    createdAt: fieldText(stored.createdAt),
    ...(suggestions !== undefined && { suggestions: shown }),
  };
}

/** The time on the device's clock, such as "14:05". */
export function formatMessageTime({ id, createdAt }: AssistantMessage): string {
  if (id === WELCOME_MESSAGE_ID) return 'Karibu';
  const at = new Date(createdAt);
  // Without this check, an unreadable date would be shown as "NaN:NaN".
  if (Number.isNaN(at.getTime())) return '';
  return [at.getHours(), at.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
}
