import { matchBareModulePhrase } from '../language/modulePhrases';
import { readScheduleRequest } from '../schedules/readScheduleRequest';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { AssistantAction } from './assistantAction';
import { stripExecuteCommandPrefix } from './confirmationRules';
import { type ResolvedIntent, resolveIntent } from './intentResolution';
import { readOpenRequest } from './readOpenRequest';
import { readRequest } from './readRequest';
import { parseAssistantRequest } from './requestParser';
import { restoreTypedNames } from './restoreTypedNames';

/**
 * What the older rules propose for a message. They may ignore words, so callers check the action with
 * `isEveryWordExplained`.
 */
export function understandRequest(words: string, memory: ConversationMemory): ResolvedIntent {
  const plan = readScheduleRequest(words);
  if (plan) return { action: plan };
  const opened = readOpenRequest(readRequest(words));
  if (opened) return { action: opened };
  const own = parseAssistantRequest(words);
  // "Nitumie" (send me) asks for a mail, even if a file is named. And an owner's report isn't the list of owners.
  if (own.kind.startsWith('email_') || own.kind === 'export_truck_owner_report') {
    return { action: restoreTypedNames(own, words) };
  }
  const { action, guessedFrom } = resolveWithoutPrefix(words, memory);
  const named = matchBareModulePhrase(words);
  if (named && soundsLikeQuestion(action)) {
    return { action: { kind: 'navigate_module', moduleId: named.moduleId, hint: 'bare_module_name' } };
  }
  return { action: restoreTypedNames(action, words), guessedFrom };
}

/**
 * True if the name of a module may have been mistaken for a question. "Document types", for example, has words that
 * questions have, too.
 */
function soundsLikeQuestion(action: AssistantAction): boolean {
  if (action.kind === 'ops_brief') return action.topic === 'documents' && action.query !== '';
  return action.kind === 'ask_question' || action.kind === 'fleet_ops';
}

/**
 * If the message isn't understood, tries again without words such as "fanya" (do), which may be part of the command.
 */
function resolveWithoutPrefix(words: string, memory: ConversationMemory): ResolvedIntent {
  const resolved = resolveIntent(words, undefined, memory);
  const bare = stripExecuteCommandPrefix(words);
  if (resolved.action.kind !== 'ask_question' || bare === words) return resolved;
  const command = resolveIntent(bare, undefined, memory);
  return command.action.kind === 'ask_question' ? resolved : command;
}
