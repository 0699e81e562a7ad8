import type { AssistantMessage } from './chatMessage';

/** What the user said, with all that came in reply. */
export interface Exchange {
  readonly id: string;
  readonly messages: readonly AssistantMessage[];
}

export function exchangesOf(messages: readonly AssistantMessage[]): readonly Exchange[] {
  const exchanges: { id: string; messages: AssistantMessage[] }[] = [];
  for (const message of messages) {
    const current = exchanges.at(-1);
    // Help comes without a question, also after an answered one.
    const isReply = message.role === 'assistant' && current?.messages.at(-1)?.role === 'user';
    if (current && isReply) current.messages.push(message);
    else exchanges.push({ id: message.id, messages: [message] });
  }
  return exchanges;
}
