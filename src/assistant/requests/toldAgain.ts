import { buildAssistantContext } from '../language/completion';
import type { AssistantTurnResult, Turn } from '../turn/turn';

export const lastReply = ({ options }: Pick<Turn, 'options'>): string | undefined =>
  options.conversationContext?.findLast(({ role }) => role === 'assistant')?.text;

/** Is the reply the one that was given last? */
export function isToldAgain({ message }: Pick<AssistantTurnResult, 'message'>, turn: Pick<Turn, 'options'>): boolean {
  const [told] = buildAssistantContext([{ id: '', role: 'assistant', text: message }]);
  return told !== undefined && told.text === lastReply(turn);
}
