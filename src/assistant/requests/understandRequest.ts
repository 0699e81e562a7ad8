import { matchBareModulePhrase } from '../language/modulePhrases';
import { planIn } from '../schedules/planIn';
import type { ConversationMemory } from '../turn/conversationMemory';
import type { AssistantAction } from './assistantAction';
import { stripExecuteCommandPrefix } from './confirmationRules';
import { type ResolvedIntent, resolveIntent } from './intentResolution';
import { openRequest } from './openRequest';
import { inOwnWords } from './ownWords';
import { readRequest } from './readRequest';
import { parseAssistantRequest } from './requestParser';

/** What a message may ask for that no reader has understood to its end: whoever runs it holds it to account first. */
export function understandRequest(words: string, memory: ConversationMemory): ResolvedIntent {
  const plan = planIn(words);
  if (plan) return { action: plan };
  const opened = openRequest(readRequest(words));
  if (opened) return { action: opened };
  const own = parseAssistantRequest(words);
  // "nitumie" asks for a mail, however near a file is, and an owner's report is no list of owners.
  if (own.kind.startsWith('email_') || own.kind === 'export_truck_owner_report') {
    return { action: inOwnWords(own, words) };
  }
  const { action, guessedFrom } = resolveWithoutPrefix(words, memory);
  const named = matchBareModulePhrase(words);
  if (named && soundsLikeQuestion(action)) {
    return { action: { kind: 'navigate_module', moduleId: named.moduleId, hint: 'bare_module_name' } };
  }
  return { action: inOwnWords(action, words), guessedFrom };
}

/** Names of modules such as "Document types" and "Cargo jobs" hold words that questions are known by. */
function soundsLikeQuestion(action: AssistantAction): boolean {
  if (action.kind === 'ops_brief') return action.topic === 'documents' && action.query !== '';
  return action.kind === 'ask_question' || action.kind === 'fleet_ops';
}

/** "fanya" and the like hide a command only where they aren't part of it. */
function resolveWithoutPrefix(words: string, memory: ConversationMemory): ResolvedIntent {
  const resolved = resolveIntent(words, undefined, memory);
  const bare = stripExecuteCommandPrefix(words);
  if (resolved.action.kind !== 'ask_question' || bare === words) return resolved;
  const command = resolveIntent(bare, undefined, memory);
  return command.action.kind === 'ask_question' ? resolved : command;
}
