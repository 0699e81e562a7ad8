import type { AssistantMessage } from './chatMessage';

/** A message of the user and the replies to it. */
export interface ChatExchange {
  readonly id: string;
  readonly messages: readonly AssistantMessage[];
}

export function groupIntoExchanges(messages: readonly AssistantMessage[]): readonly ChatExchange[] {
  const exchanges: { id: string; messages: AssistantMessage[] }[] = [];
  for (const message of messages) {
    const current = exchanges.at(-1);
    // Some messages, such as help, don't answer a question. They begin an exchange of their own.
    const isReply = message.role === 'assistant' && current?.messages.at(-1)?.role === 'user';
    if (current && isReply) current.messages.push(message);
    else exchanges.push({ id: message.id, messages: [message] });
  }
  return exchanges;
}
