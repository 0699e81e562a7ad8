import type { ConversationMemory } from '@/assistant/turn/conversationMemory';

const IN_IT =
  /^\W*(?:(?:sasa|basi|now)\s+)?(?:u?ni)?(?:tafut(?:a|ie)|search(?:\s+for)?|find|look\s+for)\s+(.+?)\s+(?:humo(?:humo)?|hapo(?:hapo)?|ndani\s+yake|(?:in\s+|on\s+)?(?:there|it|that\s+page))\W*$/i;

/** "Tafuta Gurudumu humo", behind "nifungulie stock orders": that page is searched, and no other. */
export function withPageMeant(words: string, { lastActionKind, lastUserCommand = '' }: ConversationMemory): string {
  const sought = IN_IT.exec(words)?.[1];
  return sought && lastActionKind === 'navigate_module' && lastUserCommand ? `${lastUserCommand} ${sought}` : words;
}
