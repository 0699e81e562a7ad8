import { suggestAssistantFollowUps } from '../language/followUpChips';
import type { ActionOptions, AssistantActionResult } from './actionResult';

/** A reply with the chips that follow from it. */
export function withSuggestions(message: string, { userText }: ActionOptions): AssistantActionResult {
  return { message, suggestions: suggestAssistantFollowUps(userText, message) };
}
