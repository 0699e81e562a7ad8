import { suggestAssistantFollowUps } from '../language/followUpChips';
import type { ActionOptions, AssistantActionResult } from './actionResult';

export function withSuggestions(message: string, { userText }: ActionOptions): AssistantActionResult {
  return { message, suggestions: suggestAssistantFollowUps(userText, message) };
}
